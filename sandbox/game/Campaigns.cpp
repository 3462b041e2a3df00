/*
 * Counts a player's taps on a character's birthday and hands out the presents that go with them.
 * The one endpoint looks up this year's birthday, keeps the tap count in a record per character
 * and year, then tries four presents in turn. Each present has its own flag in that record, so
 * repeated calls don't give it twice.
 */
#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/Constants.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"

namespace k7n::sandbox {

namespace {

CharacterBirthdayTapCountSetOutParam
CharacterBirthdayTapCountSet(Call& call, Player& player, const CharacterBirthdayTapCountSetInParam& request)
{
    const MstCharacterBirthday* birthday =
        call.master.MstCharacterBirthdayTable().TryFindByCharacterIdAndYear(request.CharacterId,
                                                                            call.now.Year());
    if (!birthday || !IsRunning(*birthday, call.now))
        throw Refusal(ErrorStatusCode::EventExpired, "it is not this character's birthday");
    const auto game = FindOrAdd(player.state.CharacterBirthdayMiniGameInfos,
                                Key{&CharacterBirthdayMiniGameInfo::CharacterId, request.CharacterId},
                                Key{&CharacterBirthdayMiniGameInfo::Year, birthday->Year});
    // The stored count never falls: with 30 stored, a request of 20 leaves 30. The inner max keeps
    // the upper bound from lying below the lower one, which std::clamp doesn't allow.
    game->TapCount =
        std::clamp(request.TapCount, game->TapCount,
                   std::max(game->TapCount, CampaignConstants::CharacterBirthdayPresentTapCountLimit));

    RewardCategoryInfo changed;
    using namespace CampaignConstants;
    const auto give = [&](engine::DateTime since, std::uint32_t taps, bool& isReceived,
                          DirectRewardGroupId rewards) {
        // The exchange comes last, so the flag is set only when the day has come and the taps
        // suffice; put first, it would use up a present that isn't due yet.
        if (call.now >= since && game->TapCount >= taps && !std::exchange(isReceived, true))
            Grant(call, player, rewards, changed);
    };
    give(birthday->StartTime, CharacterBirthdayPresentTapCountDay1, game->ReceivedRewardDay1,
         birthday->TapRewardDay1);
    give(birthday->StartTimeDay2, CharacterBirthdayPresentTapCountDay2, game->ReceivedRewardDay2,
         birthday->TapRewardDay2);
    give(birthday->StartTimeDay3, CharacterBirthdayPresentTapCountDay3, game->ReceivedRewardDay3,
         birthday->TapRewardDay3);
    // The secret present has no day of its own and depends only on the taps from the first day on.
    give(birthday->StartTime, CharacterBirthdayPresentTapCountSecret, game->ReceivedRewardSecretPin,
         birthday->TapRewardSecretPin);
    return {.CharacterInfo = FindRecord(player.state.CharacterInfos,
                                        Key{&CharacterInfo::CharacterId, request.CharacterId}),
            .RewardCategoryInfo = changed,
            .CharacterBirthdayMiniGameInfo = game};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<CharacterBirthdayTapCountSet>("api/CharacterBirthdayTapCountSet"),
};

} // namespace

const Feature CampaignFeature{.endpoints = Rows};

} // namespace k7n::sandbox
