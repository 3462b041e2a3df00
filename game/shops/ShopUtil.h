/*
 * Declares the one class that answers the questions of IShopUtil, about prices, stock, purchase
 * limits, sale ends, icons and texts. Tables, user data and texts are injected; the only state
 * that it keeps itself is the list of cost icons, which has to be handed in. It is registered with
 * a single lifetime, so whoever injects the interface shares that list.
 */
#pragma once

#include "client/frame/services/Shops.h"
#include "schema/Forward.h"

namespace k7n {

class ITable;
class ITextUtil;
class IUserData;

class ShopUtil : public IShopUtil
{
public:
    Task<> ExchangeResourceLoad() override;
    Task<> PurchaseResourceLoad(Delegate<void()> SuccessCallBack) override;

    // Replaces the whole list instead of adding to it. Before the first call the list is empty.
    void SetGeneralCostIcons(std::vector<Sprite> icons) override { generalCostIcons = std::move(icons); }
    Task<Sprite> GetSpriteByItemId(ItemId exchangeCostId) override;
    Sprite FindByExchangeCategoryCode(ExchangeCategoryCode type, ItemId exchangeCostId) override;
    bool IsCostItem(ExchangeCategoryCode category) override;

    std::vector<Own<ShopInfo>> FindExchangeShopInfoByExchangeCategoryCode(ExchangeCategoryCode code) override;

    Balance CalcCost(const ProductInfo& info, std::uint32_t cost, std::int32_t purchaseCount) override;
    std::uint32_t CalcStock(const ProductInfo& info) override;
    // The holding is signed while stock and cost are not. Mixed in one expression, a holding of -1
    // would turn into 4294967295, so convert before comparing.
    std::int32_t CalcMaxPurchase(std::uint32_t stock, std::int32_t currentHaveCostValue,
                                 std::uint32_t cost) override;
    std::uint32_t DiscountRate(std::uint32_t price, std::uint32_t salePrice) override;
    bool ApplyCalcSaleDisplayPrice(Label* label, const ProductInfo& info) override;

    bool CheckSingleItem(const MstDirectReward& directReward) override;
    bool CheckSingleItemHave(const MstDirectReward* directReward) override;

    Shop::Purchase::ShopState ConvertPurchaseProductTypeToShopState(PurchaseProductType type) override;

    void ApplyDisplayLimitTime(Label* label, const ProductInfo& info) override;
    void ApplyDisplayLimitTime(Label* label, DateTime endTime) override;
    DateTime GetExchangeRelatedEndTimes(const ShopInfo& info, bool isLimitTime) override;
    DateTime FindEarliestFutureDate(std::span<const DateTime> dates, bool isLimitTime) override;

    std::string GetShopTextId(ShopType type, std::string_view diffId) override;

private:
    // It has the type of a stock, so a real count of 999 would look the same.
    static constexpr std::uint32_t Unlimited = 999;

    std::uint32_t CountOf(ItemId id) const;
    Sprite Fallback(ExchangeCategoryCode type) const;
    /// When a price or a stock changes; the first day of all for never.
    DateTime GetSaleEndTime(ExchangeId exchange, ExchangeProductNo product) const;
    static DateTime GetNextMonthEndTime(std::uint32_t monthStock);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    std::vector<Sprite> generalCostIcons; ///< By category, from 1 on.
};

} // namespace k7n
