/*
 * Gives a new player stamina, a rank reward record and a first stock of items, and answers the
 * request to recover stamina with an item. CatchUp creates the records that the other two
 * functions use without asking whether they exist, so it has to come before them. StartDay clears
 * the weekly count of rank rewards. StaminaRecover checks item, period and limit before it takes
 * payment.
 */
#include "schema/master/Items.h"

#include "sandbox/game/Costs.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stamina.h"
#include "schema/Constants.h"
#include "schema/master/System.h"
#include "schema/messages/Items.h"

namespace k7n::sandbox {

namespace {

/// Enough to try everything.
constexpr std::pair<ItemId, std::uint32_t> FirstItems[] = {{ItemId::FreeCrystal, 15'000},
                                                           {ItemId::Coin, 300'000},
                                                           {ItemId::GachaTicket, 10},
                                                           {ItemId::SmallStaminaRecoveryItem, 10},
                                                           {ItemId::MediumStaminaRecoveryItem, 5},
                                                           {ItemId::LargeStaminaRecoveryItem, 2},
                                                           {ItemId::SupportPt, 1'000},
                                                           {ItemId::StoryKey, 5},
                                                           {ItemId::CardLevelExpGainItem, 5},
                                                           {ItemId::RewardCoinGainItem, 5},
                                                           {ItemId::DropCountGainItem, 5},
                                                           {ItemId::SmallCardStoryLevelExpItem, 10}};

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    // ParamInfo marks a player who was set up already. Without this check each run would add the
    // first items again, such as another 300'000 coins.
    if (state.ParamInfo)
        return;
    state.ParamInfo = ParamInfo{.NowStamina = ConstantsOf(call.master).AutoRecoveredMaxStamina};
    state.RankRewardInfo = RankRewardInfo{};
    for (const auto& [item, count] : FirstItems)
        AddItem(player, item, count);
}

void StartDay(const Call&, Player& player, DayChange change)
{
    // DayChange also tells of a new week; on other days the count stays, since its limit is
    // weekly.
    if (change.isNewWeek)
        player.state.RankRewardInfo->GetCount = 0;
}

StaminaRecoverOutParam StaminaRecover(Call& call, Player& player, const StaminaRecoverInParam& request)
{
    const MstItemStaminaRecover* row =
        call.master.MstItemStaminaRecoverTable().TryFindByItemId(request.ItemId);
    // Only items with an active row here recover stamina; the amount comes from that row, never
    // from the request.
    if (!row || !row->IsActive)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "this item recovers no stamina");
    const MstItemLimitedTime* period = call.master.MstItemLimitedTimeTable().TryFindByItemId(request.ItemId);
    // An item without a row in this table has no time limit.
    if (period && !IsRunning(*period, call.now))
        throw Refusal(ErrorStatusCode::ItemExpired, "the item's time is over");
    const MstConstant& constants = ConstantsOf(call.master);
    ParamInfo& param = *player.state.ParamInfo;
    // Too much is refused, not cut off, so no part of an item is lost. With 90 stamina, an item of
    // 20 and a limit of 100, 110 is over and the call ends here; an item of 10 would just pass.
    if (param.NowStamina + row->RecoveryAmount > constants.RecoverableMaxStamina)
        throw Refusal(ErrorStatusCode::StaminaRecoveryOverLimit, "the player would have too much stamina");

    const bool isCrystal = request.ItemId == ItemId::FreeCrystal || request.ItemId == ItemId::PaidCrystal;
    RewardCategoryInfo changed;
    // Crystals are paid in a fixed amount, other items one at a time. Payment stands before the
    // gain, so a refusal there leaves the stamina as it was.
    Pay(player, {{request.ItemId, isCrystal ? ItemConstants::StaminaRecoveryCrystals : 1}}, changed);
    param.NowStamina += row->RecoveryAmount;
    RecoverStamina(param, call.master, call.now);
    return {.ParamInfo = player.state.ParamInfo, .ItemInfos = changed.ItemInfos};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<StaminaRecover>("api/StaminaRecover"),
};

} // namespace

const Feature ItemFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
