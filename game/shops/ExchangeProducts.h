#pragma once

#include "client/frame/services/Shops.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/ui/lists/LoopList.h"
#include "engine/draw/Image.h"

namespace k7n {
class ITextUtil;
} // namespace k7n

namespace k7n::Shop {

/// The mark in a product's corner: new, on sale, recommended, or how long it can still be had.
class ProductTag : public engine::Component
{
    COMPONENT(ProductTag)

public:
    void Show(const Exchange::ExchangeProductInfo& product);
    /// Of a product that costs money.
    void Show(RecommendTagCode code, engine::DateTime endTime);

private:
    bool Begin(RecommendTagCode code);

    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::BoxGraphic> tagLabel;
    Ref<engine::Label> tagTitle;
    Ref<engine::Node> newMark;
};

} // namespace k7n::Shop

namespace k7n::Shop::Exchange {

using Product = Own<ExchangeProductInfo>;

/// Makes of a row of the master data what the screens show.
class ExchangeProducts
{
public:
    Product Make(const MstExchangeProduct& row, ExchangeCategoryCode category, ItemId costItemId,
                 Own<engine::Sprite> costIcon) const;
    /// The names and pictures of those without their own are those of their first reward.
    std::pair<std::string, std::string> GetProductNameInfo(const MstExchangeProduct& row) const;
    /// What one costs now.
    std::uint32_t PriceOf(const ExchangeProductInfo& product) const;
    bool IsOnSale(const ExchangeProductInfo& product) const { return FindSale(product) != nullptr; }
    /// Whether the player can pay for one.
    bool CanPay(const ExchangeProductInfo& product) const;

    /// Those of one shop: what can be had, as the makers want it, then what is sold out.
    static std::vector<Product> Order(std::vector<Product> products);

private:
    const MstExchangeProductSale* FindSale(const ExchangeProductInfo& product) const;
    bool IsOwned(const std::vector<const MstDirectReward*>& rewards) const;
    std::pair<std::string, std::string> NamesOf(const MstDirectReward& reward) const;
    std::string Fill(int textId, std::string_view name) const;

    Inject<ITable> table;
    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
};

/// A product on its shelf. All of it is one button.
class ExchangeProductContent : public LoopContentBase<Product>
{
    COMPONENT(ExchangeProductContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

protected:
    void OnEnable() override;

private:
    static std::string TitleOf(const ExchangeProductInfo& product);
    void ShowIcon(const MstDirectReward& reward);
    void ShowPrice();
    Task<> FollowTime();

    ExchangeProducts products;
    Ref<MainButton> productButton;
    Ref<ItemContent> itemContent;
    Ref<RewardContentIcon> rewardContent; ///< For all that is no item.
    Ref<engine::Node> notPurchaseMask;
    Ref<engine::Node> productAmountLabel;
    Ref<engine::Label> productAmountText;
    Ref<engine::Image> costIcon;
    Ref<engine::Label> defaultPrice; ///< Before the sale.
    Ref<engine::Label> costText;
    Ref<engine::Label> titleText;
    Ref<ProductTag> tag;
    engine::Color costColor;
    engine::Color notCostColor; ///< For who hasn't got enough.
    bool isFollowing = false;
};

class ExchangeProductContentLoop : public ShowingList<ContentLoopVertical<Product>, ExchangeProductContent>
{
    COMPONENT(ExchangeProductContentLoop)
};

} // namespace k7n::Shop::Exchange
