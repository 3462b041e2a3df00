/*
 * Builds what the shop sells for money from the master tables and the player's purchase record.
 * Make turns a product row and a group of rewards into PurchaseProductData, with Contents merging
 * the rows; goods then get their detail and stock, while the pass takes its contents from the
 * running season. Goods collects all that can be made and lets Order arrange it. Nothing is kept
 * between calls, so times and stock are those of the moment of the call.
 */
#include "game/shops/PurchaseProducts.h"

#include "client/frame/TimeManager.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/messages/Shops.h"

#include <algorithm>
#include <tuple>

namespace k7n::Shop::Purchase {

// The first match is the whole amount, because Contents leaves one entry for each item.
std::uint32_t PurchaseProductData::CountOf(ItemId item) const
{
    const auto found = std::ranges::find_if(
        rewardMap, [item](const PurchaseRewardInfo& entry) { return entry.itemData->ItemId == item; });
    return found == rewardMap.end() ? 0 : found->rewardData.RewardCount;
}

// What the player may spend

std::int32_t PurchaseProducts::PurchaseLimit() const
{
    const auto info = userData->PurchaseTable->PurchaseInfo;
    // Without PurchaseInfo the answer is also -1, which HasLimit reads as no limit.
    return info ? info->PurchaseLimit : -1;
}

bool PurchaseProducts::IsZembriPassUser() const
{
    const auto info = userData->PurchaseTable->PurchaseInfo;
    return info && info->IsZembriPassUser;
}

// Products

std::vector<PurchaseRewardInfo>
PurchaseProducts::Contents(const std::vector<std::pair<const MstItem*, const MstDirectReward*>>& rows)
{
    // Merges rows of the same item and keeps the order of their first appearance: A 100, B 1, A 50
    // becomes A 150, B 1. The reward is copied into the entry, so adding to it leaves the master
    // row alone.
    std::vector<PurchaseRewardInfo> contents;
    for (const auto& [item, reward] : rows) {
        const auto same = std::ranges::find(
            contents, item->ItemId, [](const PurchaseRewardInfo& entry) { return entry.itemData->ItemId; });
        if (same == contents.end())
            contents.push_back({item, *reward});
        else
            same->AddRewardCount(reward->RewardCount);
    }
    return contents;
}

PaidProduct PurchaseProducts::Make(const MstPurchaseProduct& product, DirectRewardGroupId contents) const
{
    auto data = engine::New<PurchaseProductData>();
    data->id = product.PurchaseProductId;
    data->type = product.PurchaseProductType;
    data->name = product.Name;
    data->price = product.Price;
    // No limit, until GetGoodsPurchaseProductData finds a stock. The tag, sort order and picture
    // file also keep their defaults here and are filled in there.
    data->stock = -1;
    data->startTime = product.StartTime;
    data->endTime = product.EndTime;
    std::vector<std::pair<const MstItem*, const MstDirectReward*>> rows;
    for (const MstDirectReward& reward : table->MstDirectRewardTable->FindByDirectRewardGroupId(contents)) {
        // Rewards whose target isn't a known item are left out, so rewardMap can end up empty.
        if (const MstItem* item =
                table->MstItemTable->TryFindByItemId(static_cast<ItemId>(reward.RewardTargetId)))
            rows.emplace_back(item, &reward);
    }
    data->rewardMap = Contents(rows);
    return data;
}

PaidProduct PurchaseProducts::GetGoodsPurchaseProductData(const MstPurchaseProduct& product) const
{
    if (!TimeManager::ValidTimeCheck(product.StartTime, product.EndTime))
        return nullptr;
    const auto* detail =
        table->MstPurchaseProductDetailTable->TryFindByPurchaseProductId(product.PurchaseProductId);
    PaidProduct data = detail ? Make(product, detail->DirectRewardGroupId) : nullptr;
    // Past this point detail can't be null: without it there is no data either.
    if (!data || data->rewardMap.empty()) {
        engine::LogWarning("a product that holds nothing isn't sold");
        return nullptr;
    }
    data->tagCode = detail->RecommendTagCode;
    data->sortOrder = detail->SortOrder;
    data->productFileName = detail->PurchaseProductFileName;
    // A stock of 0 in the table means unlimited, and the -1 from Make stays. Otherwise, with 3 in
    // stock and 1 bought, 2 are left; with 4 bought the difference of -1 is raised to 0 and the
    // product is sold out.
    if (detail->ProductStock != 0) {
        const auto bought = userData->PurchaseTable->FindById(product.PurchaseProductId);
        data->stock = std::max(detail->ProductStock - (bought ? bought->PurchaseCount : 0), 0);
        data->isSoldOut = data->stock == 0;
    }
    return data;
}

// The first running season decides; later ones aren't tried, even if it has no pass.
const MstZembriPass* PurchaseProducts::ActivePass() const
{
    for (const MstZembriPassMission& season : table->MstZembriPassMissionTable->All()) {
        if (TimeManager::ValidTimeCheck(season.StartTime, season.EndTime))
            return table->MstZembriPassTable->TryFindByZembriPassMissionId(season.ZembriPassMissionId);
    }
    return nullptr;
}

// Both the season and the product row have to be in their time. What the pass holds comes from the
// season's pass row, not from the product's detail.
PaidProduct PurchaseProducts::GetZembriPassPurchaseProductData() const
{
    const MstZembriPass* pass = ActivePass();
    if (!pass)
        return nullptr;
    for (const MstPurchaseProduct& product : table->MstPurchaseProductTable->All()) {
        if (product.PurchaseProductType == PurchaseProductType::ZembriPass &&
            TimeManager::ValidTimeCheck(product.StartTime, product.EndTime))
            return Make(product, pass->DirectRewardGroupId);
    }
    return nullptr;
}

// For a pass the given row only picks the path: the result is the pass on sale now, which may come
// from another row.
PaidProduct PurchaseProducts::Find(const MstPurchaseProduct& product) const
{
    return product.PurchaseProductType == PurchaseProductType::ZembriPass
               ? GetZembriPassPurchaseProductData()
               : GetGoodsPurchaseProductData(product);
}

std::vector<PaidProduct> PurchaseProducts::Order(std::vector<PaidProduct> products)
{
    // end is where the sold out ones begin. Only those before it are sorted, by sortOrder and then
    // by id; the sold out ones keep the order they came in. Orders 2, sold out, 1 become 1, 2,
    // sold out.
    const auto end = std::ranges::stable_partition(products, [](const PaidProduct& product) {
                         return !product->isSoldOut;
                     }).begin();
    std::ranges::stable_sort(products.begin(), end, {}, [](const PaidProduct& product) {
        return std::tuple(product->sortOrder, product->id);
    });
    return products;
}

std::vector<PaidProduct> PurchaseProducts::Goods() const
{
    std::vector<PaidProduct> products;
    for (const MstPurchaseProduct& row : table->MstPurchaseProductTable->All()) {
        // The pass isn't among the goods; it is asked for through
        // GetZembriPassPurchaseProductData.
        if (row.PurchaseProductType == PurchaseProductType::ZembriPass)
            continue;
        if (PaidProduct product = GetGoodsPurchaseProductData(row))
            products.push_back(std::move(product));
    }
    return Order(std::move(products));
}

} // namespace k7n::Shop::Purchase
