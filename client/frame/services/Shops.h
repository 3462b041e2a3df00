#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Shops.h"
#include "engine/core/DateTime.h"
#include "engine/draw/Texture.h"
#include "schema/Forward.h"
#include "schema/enums/Items.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Label;
}

namespace k7n {

/// Which shop a text speaks of.
enum class ShopType : std::int32_t
{
    None = -1,
    Crystal = 0,
    Exchange = 1
};

namespace Shop::Exchange {

/// One of the exchange's shops.
struct ExchangeShopInfo : engine::Object
{
    ExchangeShopInfo() = default;
    ExchangeShopInfo(ExchangeId id, ItemId costItemId, std::uint32_t sortOrder, std::string fileName)
        : shopId(id), costItemId(costItemId), sortOrder(sortOrder), fileName(std::move(fileName))
    {
    }
    ExchangeId shopId{};
    engine::DateTime limit; ///< When something about it changes next.
    ItemId costItemId{};
    std::uint32_t sortOrder = 0;
    std::string fileName; ///< Its banner.
};

/// What a shop of the exchange sells.
struct ExchangeProductInfo : engine::Object
{
    ExchangeId exchangeId{};
    DirectRewardGroupId directRewardGroupId{};
    RecommendTagCode tagCode{};
    ExchangeProductNo productId{};
    ExchangeCategoryCode categoryCode{};
    std::string productName;
    Own<engine::Sprite> costIcon;
    ItemId costItemId{};
    std::uint32_t cost = 0;        ///< Of one, without a sale.
    std::uint32_t totalAmount = 0; ///< 0, here and in the next one: no limit.
    std::uint32_t monthAmount = 0;
    std::uint32_t sortId = 0;
    std::string productDescription;
    std::string productFileName;
    engine::DateTime endTime;
    std::vector<const MstDirectReward*> rewardsList;
    bool isSoldOut = false;
    std::int32_t stock = 0; ///< As its row shows it; -1 for one without limits.
};

} // namespace Shop::Exchange

/// The rules that the exchange and the crystal shop share.
class IShopUtil : public engine::Object
{
public:
    using ProductInfo = Shop::Exchange::ExchangeProductInfo;
    using ShopInfo = Shop::Exchange::ExchangeShopInfo;
    using Sprite = Own<engine::Sprite>;
    using Label = engine::Label;
    using DateTime = engine::DateTime;

    static constexpr std::string_view ExchangeBgmCueSheetName = "local_bgm";
    static constexpr std::string_view ExchangeBgmMenu = "shop_bgm";
    /// Stands for all shops of a category.
    static constexpr ExchangeId EXCHANGE_ID_ALL{9999999};
    /// The shop for which the puzzle's maps open the exchange.
    static constexpr ExchangeId EXCHANGE_ID_CARD{999};

    // Fetches pictures and movies ahead.
    virtual Task<> ExchangeResourceLoad() = 0;
    virtual Task<> PurchaseResourceLoad(Delegate<void()> SuccessCallBack) = 0;

    // Icons of what is paid with. The exchange's screen gives those that stand in when an item has none, one
    // for each category.
    virtual void SetGeneralCostIcons(std::vector<Sprite> icons) = 0;
    virtual Task<Sprite> GetSpriteByItemId(ItemId exchangeCostId) = 0;
    /// At once, of the pictures that are on this device.
    virtual Sprite FindByExchangeCategoryCode(ExchangeCategoryCode, ItemId exchangeCostId) = 0;
    /// Whether the player has anything to pay with in this category.
    virtual bool IsCostItem(ExchangeCategoryCode) = 0;

    /// The shops of a category that are open now.
    virtual std::vector<Own<ShopInfo>> FindExchangeShopInfoByExchangeCategoryCode(ExchangeCategoryCode) = 0;

    // What a purchase does to the player's means. Crystals are counted together, paid and free ones.
    struct Balance
    {
        std::int32_t have = 0;
        std::int32_t after = 0; ///< Below zero when it doesn't suffice.
    };
    virtual Balance CalcCost(const ProductInfo&, std::uint32_t cost, std::int32_t purchaseCount) = 0;
    /// What is left for this player; 999 without a limit.
    virtual std::uint32_t CalcStock(const ProductInfo&) = 0;
    /// How many the player can pay for.
    virtual std::int32_t CalcMaxPurchase(std::uint32_t stock, std::int32_t currentHaveCostValue,
                                         std::uint32_t cost) = 0;
    /// In percent.
    virtual std::uint32_t DiscountRate(std::uint32_t price, std::uint32_t salePrice) = 0;
    /// Shows the discount of a product. False when it isn't on sale.
    virtual bool ApplyCalcSaleDisplayPrice(Label*, const ProductInfo&) = 0;

    // Things that one can have only once.
    virtual bool CheckSingleItem(const MstDirectReward&) = 0;
    virtual bool CheckSingleItemHave(const MstDirectReward*) = 0;

    virtual Shop::Purchase::ShopState ConvertPurchaseProductTypeToShopState(PurchaseProductType) = 0;

    // Shows how much time is left: until a product changes, or until an end.
    virtual void ApplyDisplayLimitTime(Label*, const ProductInfo&) = 0;
    virtual void ApplyDisplayLimitTime(Label*, DateTime endTime) = 0;
    /// When a shop changes next; the last day of all when it never does.
    virtual DateTime GetExchangeRelatedEndTimes(const ShopInfo&, bool isLimitTime) = 0;
    virtual DateTime FindEarliestFutureDate(std::span<const DateTime> dates, bool isLimitTime) = 0;

    /// A text's number: that of the shop, with its last digits replaced.
    virtual std::string GetShopTextId(ShopType, std::string_view diffId) = 0;
};

} // namespace k7n
