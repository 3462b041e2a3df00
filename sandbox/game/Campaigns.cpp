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
    game->TapCount =
        std::clamp(request.TapCount, game->TapCount,
                   std::max(game->TapCount, CampaignConstants::CharacterBirthdayPresentTapCountLimit));

    RewardCategoryInfo changed;
    const auto give = [&](bool isEarned, bool& isReceived, DirectRewardGroupId rewards) {
        if (isEarned && !std::exchange(isReceived, true))
            Grant(call, player, rewards, changed);
    };
    give(true, game->ReceivedRewardDay1, birthday->TapRewardDay1);
    give(call.now >= birthday->StartTimeDay2, game->ReceivedRewardDay2, birthday->TapRewardDay2);
    give(call.now >= birthday->StartTimeDay3, game->ReceivedRewardDay3, birthday->TapRewardDay3);
    give(game->TapCount >= CampaignConstants::CharacterBirthdayPresentTapCountLimit,
         game->ReceivedRewardSecretPin, birthday->TapRewardSecretPin);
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
