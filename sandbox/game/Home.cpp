/*
 * Sets up a player's home screen and answers the requests that change it. CatchUp gives a player
 * without a home setting the first backgrounds and a default setting; HomeSettingSet later
 * overwrites that setting. CharacterTapCountSet keeps the highest tap total per character and
 * passes it on to the missions. HomeFeature at the end offers both endpoints and the catch-up to
 * the rest of the server.
 */
#include "schema/master/Home.h"

#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Home.h"

namespace k7n::sandbox {

namespace {

constexpr int FirstBackgroundCount = 3;

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    // The setting doubles as the mark that this has run, so a chosen background is not reset
    // later.
    if (state.HomeSettingInfo)
        return;
    int backgrounds = 0;
    // The counter runs on past the limit: with five rows it ends at 5, but only the first three
    // are added.
    ForEachActive(call.master.MstHomeBackgroundTable(), [&](const MstHomeBackground& background) {
        if (backgrounds++ < FirstBackgroundCount)
            FindOrAdd(state.HomeBackgroundInfos,
                      Key{&HomeBackgroundInfo::BackgroundId, background.BackgroundId});
    });
    // With no rows the list may be empty, so its first entry is read only when something was
    // counted.
    state.HomeSettingInfo = HomeSettingInfo{
        .HomeSettingTypeCode = HomeSettingTypeCode::Model,
        .BackgroundId = backgrounds > 0 ? state.HomeBackgroundInfos[0]->BackgroundId : BackgroundId{}};
}

HomeSettingSetOutParam HomeSettingSet(Call&, Player& player, const HomeSettingSetInParam& request)
{
    // The setting is replaced as a whole, not merged: nothing of the old one is kept.
    player.state.HomeSettingInfo = HomeSettingInfo{.HomeSettingTypeCode = request.HomeSettingTypeCode,
                                                   .BackgroundId = request.BackgroundId,
                                                   .LeftCharacterId = request.LeftCharacterId,
                                                   .RightCharacterId = request.RightCharacterId,
                                                   .CharacterCardId1 = request.CharacterCardId1,
                                                   .CharacterCardId2 = request.CharacterCardId2,
                                                   .CharacterCardId3 = request.CharacterCardId3,
                                                   .CharacterCardId4 = request.CharacterCardId4};
    return {};
}

CharacterTapCountSetOutParam CharacterTapCountSet(Call& call, Player& player,
                                                  const CharacterTapCountSetInParam& request)
{
    for (const auto& [character, count] : request.TapCounts) {
        const auto info =
            FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, character});
        // A character the player doesn't have is passed over; the other counts of the request
        // still go in.
        if (!info)
            continue;
        // Totals may overtake each other on their way.
        info->TapCount = std::max(info->TapCount, count);
        // Missions get the kept total, not the one sent, so a late, lower count can't reach them.
        SetMissions(call, player, MissionType::TapCharacter, info->TapCount,
                    {.value1 = static_cast<std::uint32_t>(character)});
    }
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<HomeSettingSet>("api/HomeSettingSet"),
    AnsweredBy<CharacterTapCountSet>("api/CharacterTapCountSet"),
};

} // namespace

const Feature HomeFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
