#pragma once

#include "client/frame/services/Shops.h"
#include "schema/master/Items.h"

namespace k7n {
class ITable;
class IUserData;
} // namespace k7n

/// What is sold for money: crystals, sets and the season's pass.
namespace k7n::Shop::Purchase {

/// How much of an item a product holds.
struct PurchaseRewardInfo
{
    const MstItem* itemData = nullptr;
    MstDirectReward rewardData; ///< A copy, with the count of all rows for this item.
    void AddRewardCount(std::uint32_t count) { rewardData.RewardCount += count; }
};

struct PurchaseProductData : engine::Object
{
    PurchaseProductId id{};
    PurchaseProductType type{};
    RecommendTagCode tagCode{};
    std::string name;
    std::int32_t price = 0; ///< In yen.
    std::int32_t stock = 0; ///< Left for this player; -1 without a limit.
    bool isSoldOut = false;
    std::uint32_t sortOrder = 0;
    std::string productFileName;
    engine::DateTime startTime;
    engine::DateTime endTime;
    std::vector<PurchaseRewardInfo> rewardMap; ///< An entry for each item, in their first order.

    std::uint32_t CountOf(ItemId item) const;
};
using PaidProduct = Own<PurchaseProductData>;

class PurchaseProducts
{
public:
    /// What can be bought now, then what is sold out.
    std::vector<PaidProduct> Goods() const;
    /// None outside of its time.
    PaidProduct GetGoodsPurchaseProductData(const MstPurchaseProduct& product) const;
    /// The pass of the season that runs; none without one.
    PaidProduct GetZembriPassPurchaseProductData() const;
    PaidProduct Find(const MstPurchaseProduct& product) const;
    const MstZembriPass* ActivePass() const;

    bool IsZembriPassUser() const;
    /// What the player may still spend this month; -1 without a limit.
    std::int32_t PurchaseLimit() const;
    bool HasLimit() const { return PurchaseLimit() != -1; }
    bool IsWithinLimit(const PurchaseProductData& product) const
    {
        return !HasLimit() || product.price <= PurchaseLimit();
    }

    static std::vector<PaidProduct> Order(std::vector<PaidProduct> products);
    static std::vector<PurchaseRewardInfo>
    Contents(const std::vector<std::pair<const MstItem*, const MstDirectReward*>>& rows);

private:
    PaidProduct Make(const MstPurchaseProduct& product, DirectRewardGroupId contents) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
};

} // namespace k7n::Shop::Purchase
