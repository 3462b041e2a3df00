/*
 * Sells the products of exchanges for items and keeps count of what each player has bought.
 * ExchangeBuy first goes through the reasons to refuse (not on offer, a bad count, too little
 * stock, owned already), then takes the price, grants the rewards and raises the counters in the
 * player's record. CatchUp makes those records for products in master data, and StartDay clears
 * the monthly counters. Feature hands the three to the server, so nothing here is called directly
 * by another feature.
 */
#include "sandbox/game/Costs.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/messages/Shops.h"

namespace k7n::sandbox {

namespace {

/// Nobody can have these twice.
bool IsOwnedOnce(const Player& player, const MstDirectReward& reward)
{
    // The id fields have enum types of their own, different from list to list, so both sides are
    // compared as plain numbers.
    const auto has = [&reward](const auto& records, auto field) {
        return std::ranges::any_of(records, [&](const auto& record) {
            return static_cast<std::uint32_t>((*record).*field) ==
                   static_cast<std::uint32_t>(reward.RewardTargetId);
        });
    };
    // Kinds without a case here give false, so owning them doesn't stop another purchase.
    const GameInfoOutParam& state = player.state;
    switch (reward.RewardTypeCode) {
    case RewardTypeCode::HomeBackground:
        return has(state.HomeBackgroundInfos, &HomeBackgroundInfo::BackgroundId);
    case RewardTypeCode::CostumeModel:
        return has(state.CostumeModelInfos, &CostumeModelInfo::CostumeModelId);
    case RewardTypeCode::CostumeMini:
        return has(state.CostumeMiniInfos, &CostumeMiniInfo::CostumeMiniId);
    case RewardTypeCode::Honor:
        return has(state.HonorInfos, &HonorInfo::HonorId);
    case RewardTypeCode::Music:
        return has(state.MusicInfos, &MusicInfo::MusicId);
    default:
        return false;
    }
}

/// A price counts as the sale says for as long as there is one.
std::uint64_t PriceOf(const Call& call, const MstExchangeProduct& product)
{
    // A sale row replaces the price outright; it isn't a discount to subtract. With 100 in the
    // product and 80 in the sale, one piece costs 80.
    const auto* sale = call.master.MstExchangeProductSaleTable().TryFindByExchangeIdAndExchangeProductNo(
        product.ExchangeId, product.ExchangeProductNo);
    return sale ? sale->CostItemCount : product.CostItemCount;
}

ExchangeBuyOutParam ExchangeBuy(Call& call, Player& player, const ExchangeBuyInParam& request)
{
    const auto* exchange = call.master.MstExchangeTable().TryFindByExchangeId(request.ExchangeId);
    const auto* product = call.master.MstExchangeProductTable().TryFindByExchangeIdAndExchangeProductNo(
        request.ExchangeId, request.ExchangeProductNo);
    constexpr auto wrong = ErrorStatusCode::InvalidPostParameter;
    // The shop and the product have their own periods, and both must be running. The null checks
    // come first because the rest dereferences the rows.
    if (!exchange || !product || !IsRunning(*exchange, call.now) || !IsRunning(*product, call.now))
        throw Refusal(wrong, "this isn't on offer");
    // The upper bound also limits the grant loop below.
    if (request.ExchangeCount == 0 || request.ExchangeCount > 999)
        throw Refusal(wrong, "nobody exchanges that many at once");

    const auto shop =
        FindOrAdd(player.state.ExchangeInfos, Key{&ExchangeInfo::ExchangeId, request.ExchangeId});
    // This is the player's own record, not a copy: the counters raised at the end stay in his
    // state.
    const auto counts = FindOrAdd(shop->ExchangeProductInfos,
                                  Key{&ExchangeProductInfo::ExchangeProductNo, request.ExchangeProductNo});
    // A monthly stock other than 0 decides alone, against this month's count. The overall stock is
    // looked at when the monthly one is 0.
    if (product->ProductMonthStock != 0)
        CheckLimit(product->ProductMonthStock, counts->MonthExchangedCount, request.ExchangeCount, wrong);
    else
        CheckLimit(product->ProductAllStock, counts->TotalExchangedCount, request.ExchangeCount, wrong);
    const auto rewards =
        call.master.MstDirectRewardTable().FindByDirectRewardGroupId(product->DirectRewardGroupId);
    // Looks at groups of exactly one reward. A bundle passes even if the player owns a part of it.
    if (std::ranges::distance(rewards) == 1 && IsOwnedOnce(player, *rewards.begin()))
        throw Refusal(wrong, "the player has it already");

    RewardCategoryInfo changed;
    // The price is 64 bits wide, so multiplying by up to 999 is done in 64 bits too. Three pieces
    // at 80 cost 240.
    Pay(player, {{exchange->CostItemId, PriceOf(call, *product) * request.ExchangeCount}}, changed);
    for (std::uint32_t i = 0; i < request.ExchangeCount; ++i)
        Grant(call, player, product->DirectRewardGroupId, changed);
    AddToMissions(call, player, MissionType::ItemGetByExchange, request.ExchangeCount);
    // Both counters rise whichever limit applied, since the monthly one starts again and the total
    // has to go on.
    counts->MonthExchangedCount += request.ExchangeCount;
    counts->TotalExchangedCount += request.ExchangeCount;
    // Tells of the one product bought, not of the whole shop, and is built after the counters have
    // risen.
    return {.ExchangeInfo = ExchangeInfo{.ExchangeId = request.ExchangeId, .ExchangeProductInfos = {counts}},
            .RewardCategoryInfo = changed};
}

void CatchUp(const Call& call, Player& player)
{
    // Runs again for players who have records already; their counts must survive, so records are
    // added where lacking and not written to.
    ForEachActive(call.master.MstExchangeProductTable(), [&](const MstExchangeProduct& product) {
        const auto exchange =
            FindOrAdd(player.state.ExchangeInfos, Key{&ExchangeInfo::ExchangeId, product.ExchangeId});
        FindOrAdd(exchange->ExchangeProductInfos,
                  Key{&ExchangeProductInfo::ExchangeProductNo, product.ExchangeProductNo});
    });
}

void StartDay(const Call&, Player& player, DayChange change)
{
    // A new day or week within the same month leaves the counters alone. TotalExchangedCount isn't
    // touched even by a new month.
    if (!change.isNewMonth)
        return;
    for (const auto& exchange : player.state.ExchangeInfos) {
        for (const auto& product : exchange->ExchangeProductInfos)
            product->MonthExchangedCount = 0;
    }
}

constexpr Endpoint Rows[] = {AnsweredBy<ExchangeBuy>("api/ExchangeBuy")};

} // namespace

const Feature ExchangeFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
