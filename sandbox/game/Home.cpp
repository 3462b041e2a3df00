#include "sandbox/game/Endpoints.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Items.h"
#include "schema/messages/Missions.h"

namespace k7n {

namespace {

constexpr std::uint32_t BirthdayTapLimit = 500;

CharacterTapCountSetOutParam CharacterTapCountSet(Call& call, Player& player,
                                                  const CharacterTapCountSetInParam& request)
{
    for (const auto& [character, count] : request.TapCounts) {
        const auto info =
            FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, character});
        if (!info)
            continue;
        // Totals may overtake each other on their way.
        info->TapCount = std::max(info->TapCount, count);
        SetMissions(call, player, MissionType::TapCharacter, info->TapCount,
                    {.value1 = static_cast<std::uint32_t>(character)});
    }
    return {};
}

CharacterBirthdayTapCountSetOutParam
CharacterBirthdayTapCountSet(Call& call, Player& player, const CharacterBirthdayTapCountSetInParam& request)
{
    const MstCharacterBirthday* birthday =
        call.master.MstCharacterBirthdayTable().TryFindByCharacterIdAndYear(request.CharacterId,
                                                                            call.now.Year());
    if (!birthday || call.now < birthday->StartTime || call.now >= birthday->EndTime)
        throw Refusal(ErrorStatusCode::EventExpired, "it is not this character's birthday");
    const auto game = FindOrAdd(player.state.CharacterBirthdayMiniGameInfos,
                                Key{&CharacterBirthdayMiniGameInfo::CharacterId, request.CharacterId},
                                Key{&CharacterBirthdayMiniGameInfo::Year, birthday->Year});
    game->TapCount = std::clamp(request.TapCount, game->TapCount, std::max(game->TapCount, BirthdayTapLimit));

    RewardCategoryInfo changed;
    const auto give = [&](bool isEarned, bool& isReceived, DirectRewardGroupId rewards) {
        if (isEarned && !std::exchange(isReceived, true))
            Grant(call, player, rewards, changed);
    };
    give(true, game->ReceivedRewardDay1, birthday->TapRewardDay1);
    give(call.now >= birthday->StartTimeDay2, game->ReceivedRewardDay2, birthday->TapRewardDay2);
    give(call.now >= birthday->StartTimeDay3, game->ReceivedRewardDay3, birthday->TapRewardDay3);
    give(game->TapCount >= BirthdayTapLimit, game->ReceivedRewardSecretPin, birthday->TapRewardSecretPin);
    return {.CharacterInfo = FindRecord(player.state.CharacterInfos,
                                        Key{&CharacterInfo::CharacterId, request.CharacterId}),
            .RewardCategoryInfo = changed,
            .CharacterBirthdayMiniGameInfo = game};
}

PresentReceiveOutParam PresentReceive(Call& call, Player& player, const PresentReceiveInParam& request)
{
    auto& box = player.state.ReceivablePresentBoxRewardInfo;
    auto& history = player.state.PresentBoxRewardHistoryInfo;
    RecordList<PresentBoxRewardInfo> entries;
    for (const PresentBoxRewardNo number : request.PresentBoxRewardNos) {
        const Key key{&PresentBoxRewardInfo::PresentBoxRewardNo, number};
        if (FindRecord(history, key))
            continue; // The answer got lost.
        const auto entry = FindRecord(box, key);
        if (!entry || entry->ReceivingEndTime <= call.now)
            throw Refusal(ErrorStatusCode::PresentExpired, "the present can't be received any more");
        entries.push_back(entry);
    }
    RewardCategoryInfo changed;
    for (const auto& entry : entries) {
        if (std::erase(box, entry) == 0)
            continue; // Named twice.
        Grant(call, player, ContentOf(*entry, call.master), changed);
        entry->ReceivedTime = call.now;
        history.push_back(entry);
    }
    return {.RewardCategoryInfo = changed};
}

MissionCompleteOutParam MissionComplete(Call& call, Player& player, const MissionCompleteInParam& request)
{
    for (const auto& step : request.MissionIdentifiers)
        CompleteMission(call, player, step->MissionId, step->MissionSequenceNo);
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<CharacterTapCountSet>("api/CharacterTapCountSet"),
    AnsweredBy<CharacterBirthdayTapCountSet>("api/CharacterBirthdayTapCountSet"),
    AnsweredBy<PresentReceive>("api/PresentReceive"),
    AnsweredBy<MissionComplete>("api/MissionComplete"),
};

} // namespace

std::span<const Endpoint> HomeEndpoints()
{
    return Rows;
}

} // namespace k7n
