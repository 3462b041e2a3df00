#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "engine/text/Label.h"
#include "game/shops/ExchangeShopHomeScene.h"
#include "game/shops/ExchangeShopScene.h"
#include "game/shops/PurchaseProducts.h"
#include "schema/master/Shops.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;
using namespace k7n::Shop::Exchange;
using Shop::Purchase::PurchaseProductData;
using Shop::Purchase::PurchaseProducts;

namespace {

using engine::DateTime;
using engine::TimeSpan;

using OnOffer = Shop::Exchange::ExchangeProductInfo;
using RulesTest = ShopsTest;

TEST_F(RulesTest, WhatIsLeftAndWhatOneCanPayFor)
{
    Enter();
    auto& shops = Service<IShopUtil>();
    const ExchangeId shop{701};
    const struct
    {
        std::uint32_t total, month, exchanged, exchangedThisMonth, left;
    } stocks[] = {
        {0, 0, 50, 50, 999}, {0, 5, 5, 5, 0},   {10, 3, 9, 1, 2},
        {10, 3, 10, 1, 2},   {10, 0, 0, 0, 10}, {10, 0, 12, 0, 0},
    };
    for (const auto& row : stocks) {
        const k7n::ExchangeProductInfo exchanged{.ExchangeProductNo = ExchangeProductNo{1},
                                                 .TotalExchangedCount = row.exchanged,
                                                 .MonthExchangedCount = row.exchangedThisMonth};
        Service<IUserData>().UserExchangeTable->UpdateInfos(engine::Shared<ExchangeInfo>(
            ExchangeInfo{.ExchangeId = shop, .ExchangeProductInfos = {exchanged}}));
        OnOffer product;
        product.exchangeId = shop;
        product.productId = ExchangeProductNo{1};
        product.totalAmount = row.total;
        product.monthAmount = row.month;
        EXPECT_EQ(shops.CalcStock(product), row.left) << row.total << " " << row.month;
    }
    EXPECT_EQ(shops.CalcMaxPurchase(5, 250, 100), 2);
    EXPECT_EQ(shops.CalcMaxPurchase(0, 1000, 1), 0);
    EXPECT_EQ(shops.CalcMaxPurchase(7, 0, 0), 7);
    EXPECT_EQ(shops.DiscountRate(100, 41), 58U);
    EXPECT_EQ(shops.DiscountRate(1000, 999), 0U);

    Give(ItemId::FreeCrystal, 100);
    Give(ItemId::PaidCrystal, 50);
    Give(ItemId::Coin, 100);
    OnOffer product;
    product.categoryCode = ExchangeCategoryCode::Crystal;
    product.costItemId = ItemId::FreeCrystal;
    EXPECT_EQ(shops.CalcCost(product, 120, 0).have, 150);
    EXPECT_EQ(shops.CalcCost(product, 120, 0).after, 30);
    product.categoryCode = ExchangeCategoryCode::GuerrillaEvent; // Whichever shop takes crystals.
    EXPECT_EQ(shops.CalcCost(product, 120, 1).after, 30);
    product.costItemId = ItemId::Coin;
    EXPECT_EQ(shops.CalcCost(product, 120, 2).after, -140);
}

TEST_F(RulesTest, HowMuchTimeIsLeft)
{
    Enter();
    auto& shops = Service<IShopUtil>();
    auto& texts = Service<ITextUtil>();
    auto& label = Get<engine::Label>("UiGallery");
    constexpr auto aMoment = TimeSpan::FromSeconds(20);
    const struct
    {
        TimeSpan left;
        int text;
        const char* number;
    } rows[] = {
        {TimeSpan::FromHours(25), 100039, "1"},
        {TimeSpan::FromHours(24) - TimeSpan::FromMinutes(1), 100040, "23"},
        {TimeSpan::FromMinutes(59), 100041, "59"},
        {TimeSpan::FromSeconds(10), 100042, ""},
        {TimeSpan::FromDays(1500), 100039, "999"},
        {TimeSpan::FromDays(-1), 100042, ""},
    };
    for (const auto& row : rows) {
        shops.ApplyDisplayLimitTime(&label, TimeManager::GetActualServerTime() + row.left + aMoment);
        EXPECT_EQ(label.Text(), Util::ReplaceAll(texts.GetText(row.text), "{0}", row.number)) << row.number;
    }
    const DateTime never = DateTime::FromDate(9999, 12, 31);
    const DateTime now = TimeManager::GetActualServerTime();
    const DateTime past[] = {now - aMoment, now};
    const DateTime mixed[] = {now + TimeSpan::FromDays(2), now - aMoment, now + TimeSpan::FromDays(1)};
    EXPECT_EQ(shops.FindEarliestFutureDate({}, false), never);
    EXPECT_EQ(shops.FindEarliestFutureDate(past, false), never);
    EXPECT_EQ(shops.FindEarliestFutureDate(mixed, false), mixed[2]);
    EXPECT_EQ(shops.GetShopTextId(ShopType::Exchange, "9"), "84000009");
    EXPECT_EQ(shops.GetShopTextId(ShopType::Exchange, "123456789"), "84000000");
}

TEST(ExchangeRules, ProductsStandInTheirOrderAndWhatIsSoldOutComesLast)
{
    std::vector<Product> products;
    const struct
    {
        std::uint32_t number, sortId;
        bool isSoldOut;
    } rows[] = {{1, 0, false}, {2, 5, false}, {3, 0, false}, {4, 1, true}, {5, 1, false}};
    for (const auto& row : rows) {
        auto product = engine::New<OnOffer>();
        product->productId = ExchangeProductNo{row.number};
        product->sortId = row.sortId;
        product->isSoldOut = row.isSoldOut;
        products.push_back(std::move(product));
    }
    std::string order;
    for (const Product& product : ExchangeProducts::Order(std::move(products)))
        order += std::to_string(static_cast<int>(product->productId));
    EXPECT_EQ(order, "13524");
}

TEST(ExchangeRules, ShopsSayUntilWhenTheyAreOpen)
{
    EXPECT_EQ(ExchangeShopSceneModel::LimitText(DateTime::FromDate(2025, 5, 1, 4)), "2025.5.1 3:59");
    EXPECT_EQ(ExchangeShopSceneModel::LimitText(DateTime::FromDate(9999, 12, 31)), "");
}

TEST(ExchangeRules, AFilmsNameTellsWhereItLeads)
{
    using Controller = ExchangeBannerController;
    EXPECT_EQ(Controller::ReadName("exchange_301_3"),
              std::pair(ExchangeId{301}, ExchangeCategoryCode::GachaPt));
    for (const char* name :
         {"", "exchange", "exchange_301", "exchange_a_3", "exchange_301_", "exchange_301_3x"})
        EXPECT_EQ(Controller::ReadName(name), std::nullopt) << name;
}

TEST(CrystalShopRules, PacksStandInTheirOrderAndWhatIsSoldOutComesLast)
{
    std::vector<Shop::Purchase::PaidProduct> products;
    const struct
    {
        std::uint32_t id, sortOrder;
        bool isSoldOut;
    } rows[] = {{5, 0, false}, {1, 2, false}, {9, 1, false}, {3, 0, true}, {4, 1, false}};
    for (const auto& row : rows) {
        auto product = engine::New<PurchaseProductData>();
        product->id = PurchaseProductId{row.id};
        product->sortOrder = row.sortOrder;
        product->isSoldOut = row.isSoldOut;
        products.push_back(std::move(product));
    }
    std::string order;
    for (const auto& product : PurchaseProducts::Order(std::move(products)))
        order += std::to_string(static_cast<int>(product->id));
    EXPECT_EQ(order, "54913");
}

} // namespace
