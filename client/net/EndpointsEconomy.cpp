// Gacha, shops, missions, presents, costumes and everything that makes cards better.

#include "client/net/EndpointTable.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Home.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Shops.h"

namespace k7n {

ONCE_ENDPOINT(api, GachaRun)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
    user.UserGachaTable->UpdateGachaHistoryInfos(out.GachaHistoryInfos);
    // The rewards are written last here, after the cards and items that the answer lists itself.
    // PuzzleClear does it the other way round for cards, so don't copy the order from one to the
    // other.
    user.UpdateRewards(out.RewardCategoryInfo);
}
ONCE_ENDPOINT(api, GachaPtConvert)
{
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}

ONCE_ENDPOINT(api, ExchangeBuy)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserExchangeTable->UpdateInfos(out.ExchangeInfo);
}
/// The store hands out a receipt until the server has taken it; it grants each one once.
ENDPOINT(api, PurchaseProduct)
{
    // The rewards reach the player's tables first, then both purchase parts go into their shared
    // table.
    user.UpdateRewards(out.RewardCategoryInfo);
    user.PurchaseTable->UpdateInfos(out.PurchaseInfo);
    user.PurchaseTable->UpdateInfos(out.PurchaseProductInfos);
}
ENDPOINT(api, PurchaseBirthdaySet)
{
    // Only the purchase state changes; this answer brings no rewards to merge.
    user.PurchaseTable->UpdateInfos(out.PurchaseInfo);
}

// Missions, presents and honors.

ENDPOINT(api, MissionComplete) {}
ONCE_ENDPOINT(api, MissionGetReward)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserMissionTable->UpdateInfos(out.MissionInfos);
}
ONCE_ENDPOINT(api, BeginnerMissionComplete)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    // The parameters follow the rewards, so the answer's own ParamInfo has the last word on them.
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}
ONCE_ENDPOINT(api, BeginnerMissionGetReward)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    // The answer carries one info for the beginner missions, not a list, hence UpdateInfo.
    user.UserBeginnerMissionTable->UpdateInfo(out.BeginnerMissionInfo);
}
ONCE_ENDPOINT(api, ZembriPassMissionGetReward)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserZembriPassMissionTable->UpdateInfos(out.ZembriPassMissionInfos);
}
ONCE_ENDPOINT(api, PresentReceive)
{
    // The rewards are all that is merged; no list of presents is kept in step here.
    user.UpdateRewards(out.RewardCategoryInfo);
}
ONCE_ENDPOINT(api, HonorGetReward)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserHonorTable->UpdateInfos(out.HonorInfo);
}
ONCE_ENDPOINT(api, NiceBonusGetReward)
{
    // The character goes in before the rewards, the reverse of the other reward calls in this
    // group. Whatever the rewards write is therefore the later state.
    user.UserCharacterTable->UpdateInfos(out.CharacterInfo);
    user.UpdateRewards(out.RewardCategoryInfo);
}

// Costumes, home and profile.

ENDPOINT(api, CostumeMiniSet) {}
// An empty body merges nothing: the local user data stays as it was after this call.
ENDPOINT(api, CostumeModelSet) {}
ENDPOINT(api, HomeSettingSet) {}
// The answer isn't read at all. The four ids are copied from the request, so the profile held here
// shows what was sent.
ENDPOINT(api, RecommendCardSet)
{
    // Without a loaded profile there is nothing to keep in step.
    if (!user.ProfileInfo)
        return;
    // The slots are matched by number and all four are overwritten. A request that changes only
    // two of them must still carry the present ids of the others, or those are replaced too.
    user.ProfileInfo->RecommendCharacterCardId1 = in.CharacterCardId1;
    user.ProfileInfo->RecommendCharacterCardId2 = in.CharacterCardId2;
    user.ProfileInfo->RecommendCharacterCardId3 = in.CharacterCardId3;
    user.ProfileInfo->RecommendCharacterCardId4 = in.CharacterCardId4;
}

// Cards.

ONCE_ENDPOINT(api, CardLevelExpGiveWithItem)
{
    // Both sides of the trade come from the answer: the raised card and the items that paid for
    // it. Leaving one out would show the player a new level with old item counts, or the reverse.
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ONCE_ENDPOINT(api, CardStoryLevelExpGiveWithItem)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
    // Raising this level can also change the card's stories, so their list is merged as a third
    // part.
    user.UserStoryTable->UpdateCharacterCardStoryInfos(out.CharacterCardStoryInfos);
}
ONCE_ENDPOINT(api, CardAutoSkillLevelUp)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ONCE_ENDPOINT(api, CardSpSkillLevelUp)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ONCE_ENDPOINT(api, CardCombinationLevelUp)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ONCE_ENDPOINT(api, CardLimitBreakWithItem)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfo);
}
ONCE_ENDPOINT(api, CardLimitBreakWithCharacterCard)
{
    // No item list is merged, unlike after CardLimitBreakWithItem.
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
}
ONCE_ENDPOINT(api, CardRevision)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
    // The rewards come after the card and the items, so they are the last to write to any table
    // they share.
    user.UpdateRewards(out.RewardCategoryInfo);
}
ONCE_ENDPOINT(api, CardConvert)
{
    // This answer holds a list of cards, where the level calls above bring a single info.
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
    user.UserItemTable->UpdateInfos(out.ItemInfo);
}
ONCE_ENDPOINT(api, CardFavorite)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
}

} // namespace k7n
