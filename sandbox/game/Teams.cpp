/*
 * Gives a player default teams for puzzles, stories and spins, and answers the three requests that
 * change them. CatchUp fills the player's state once; the handlers then overwrite an entry that is
 * already there, so no request adds a team. Rows ties the handlers to their paths, and TeamFeature
 * hands out that table together with CatchUp. The handlers count on CatchUp having run for the
 * player before them.
 */
#include "schema/messages/Teams.h"

#include "sandbox/game/Cards.h"
#include "sandbox/game/Characters.h"
#include "sandbox/game/Records.h"

namespace k7n::sandbox {

namespace {

// Team numbers run from 1 to this, for each character and for the stories.
constexpr std::uint32_t TeamsInSet = 3;
/// The last is followed by the fourth, whose attribute is that of the first: the guide puts the first two in.
constexpr std::uint32_t FirstThree = 3;

/// Every character has some sets of teams, and so have the maps of events, whose character is 0.
void CatchUp(const Call&, Player& player)
{
    GameInfoOutParam& state = player.state;
    // The spin team is set last, at the end of this function. Once it is there, both lists are
    // filled too, and another run would append every team a second time.
    if (state.TeamSpinInfo)
        return;
    for (std::uint32_t character = 0; character <= CastSize; ++character) {
        // Character 0 has no card of its own, so its teams are those of character 1.
        const std::uint32_t leader = std::max(character, 1U);
        const auto member = [&](std::uint32_t place) {
            // Past the end of the cast the count goes on with the fourth character. If CastSize is
            // 21 and the leader is 20, places 1, 2 and 3 give 21, then 22 - 21 + 3 = 4, then 5.
            const std::uint32_t next = leader + place;
            return FirstRCard(next <= CastSize ? next : next - CastSize + FirstThree);
        };
        // The guide replaces the first two members. The leader's skill raises member(2), who stays.
        for (std::uint32_t team = 1; team <= TeamsInSet; ++team) {
            state.TeamPuzzleInfos.push_back(TeamPuzzleInfo{.CharacterId = static_cast<CharacterId>(character),
                                                           .TeamNo = static_cast<std::uint8_t>(team),
                                                           .TeamName = "",
                                                           .TeamLeader = member(0),
                                                           .TeamMember1 = member(1),
                                                           .TeamMember2 = member(3),
                                                           .TeamMember3 = member(2)});
        }
    }
    for (std::uint32_t team = 1; team <= TeamsInSet; ++team) {
        state.TeamStoryInfos.push_back(TeamStoryInfo{.TeamNo = static_cast<std::uint8_t>(team),
                                                     .TeamName = "",
                                                     .TeamLeader = FirstRCard(1),
                                                     .TeamMember1 = FirstRCard(2),
                                                     .TeamMember2 = FirstRCard(3),
                                                     .TeamMember3 = FirstRCard(4)});
    }
    state.TeamSpinInfo = TeamSpinInfo{.TeamMember1 = FirstRCard(1),
                                      .TeamMember2 = FirstRCard(2),
                                      .TeamMember3 = FirstRCard(3),
                                      .TeamMember4 = FirstRCard(4),
                                      .TeamMember5 = FirstRCard(5)};
}

// Serves puzzle and story teams alike, as their requests and records name these fields the same.
// The keys, such as TeamNo, are left alone.
template <class In, class Info>
void CopyMembers(const In& from, Info& to)
{
    to.TeamName = from.TeamName;
    to.TeamLeader = from.TeamLeader;
    to.TeamMember1 = from.TeamMember1;
    to.TeamMember2 = from.TeamMember2;
    to.TeamMember3 = from.TeamMember3;
}

TeamPuzzleSetOutParam TeamPuzzleSet(Call&, Player& player, const TeamPuzzleSetInParam& request)
{
    // Both keys have to match, since the team numbers repeat for each character.
    const auto team =
        FindRecord(player.state.TeamPuzzleInfos, Key{&TeamPuzzleInfo::CharacterId, request.CharacterId},
                   Key{&TeamPuzzleInfo::TeamNo, request.TeamNo});
    if (!team)
        throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such puzzle team");
    CopyMembers(request, *team);
    return {};
}

TeamStorySetOutParam TeamStorySet(Call&, Player& player, const TeamStorySetInParam& request)
{
    const auto team = FindRecord(player.state.TeamStoryInfos, Key{&TeamStoryInfo::TeamNo, request.TeamNo});
    if (!team)
        throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such story team");
    CopyMembers(request, *team);
    return {};
}

TeamSpinSetOutParam TeamSpinSet(Call&, Player& player, const TeamSpinSetInParam& request)
{
    // A player has just one spin team, so nothing is looked up; CatchUp must have set it before
    // this dereference.
    TeamSpinInfo& team = *player.state.TeamSpinInfo;
    team.TeamMember1 = request.TeamMember1;
    team.TeamMember2 = request.TeamMember2;
    team.TeamMember3 = request.TeamMember3;
    team.TeamMember4 = request.TeamMember4;
    team.TeamMember5 = request.TeamMember5;
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<TeamPuzzleSet>("api/TeamPuzzleSet"),
    AnsweredBy<TeamStorySet>("api/TeamStorySet"),
    AnsweredBy<TeamSpinSet>("api/TeamSpinSet"),
};

} // namespace

const Feature TeamFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
