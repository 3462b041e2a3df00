#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

struct ExchangeTest : ShopsTest
{
    void OpenShop(ExchangeCategoryCode category, ExchangeId shop = {})
    {
        Screens().OpenExchange(category, shop).Forget();
        WaitForScene("ExchangeShopScene", 30);
        Wait(1);
    }
    void Choose(const Target& product)
    {
        Tap(product);
        WaitForScene("ExchangeShopPurchaseScene");
        Wait(0.6);
    }
};

TEST_F(ExchangeTest, ThreeOfAnItemAreExchangedOnce)
{
    Enter();
    Give(ItemId::Coin, 1'284'500);
    OpenShop(ExchangeCategoryCode::Coin);
    Screenshot("Coins");
    Choose(WithText("1,000"));
    Tap("PlusButton");
    Tap("PlusButton");
    Wait(0.5);
    Screenshot("Item");
    EXPECT_EQ(TextOf("ItemPurchaseBreakdown"), "3");
    EXPECT_EQ(TextOf("After"), "1,281,500");
    auto& buy = Get<MainButton>("PurchaseButton");
    buy.OnClick();
    buy.OnClick(); // Impatient.
    WaitFor("Confirm");
    Wait(0.6);
    Screenshot("Result");
    EXPECT_EQ(sandbox.CountRequests("api/ExchangeBuy"), 1);
    EXPECT_EQ(Owned(ItemId::Coin), 1'281'500);
    Tap("Confirm");
    WaitForScene("ExchangeShopScene");
    Wait(1);
    EXPECT_TRUE(IsVisible(WithText("47"))) << "what is left";
    Screenshot("After");
}

TEST_F(ExchangeTest, EveryKindHasItsWindow)
{
    Enter();
    Give(ItemId::Coin, 50'000);
    OpenShop(ExchangeCategoryCode::Coin, ExchangeId{702});
    Screenshot("Things");
    Choose("Products/ContentBasePrefab");
    Screenshot("Thing");
    Tap("PurchaseButton");
    WaitFor("Confirm");
    Wait(0.6);
    Screenshot("ThingResult");
    Tap("Confirm");
    WaitForScene("ExchangeShopScene");
    Wait(1);
    EXPECT_TRUE(IsVisible(WithText("SOLD OUT")));
    Screenshot("SoldOut");

    Tap(WithText("カードの棚"));
    Wait(1);
    Screenshot("Cards");
    Choose("Products/ContentBasePrefab");
    Screenshot("Card");
}

TEST_F(ExchangeTest, TheHallLeadsToItsShopsAndBack)
{
    Enter();
    Screens().OpenExchangeTerminal(false, {}, false);
    WaitForScene("ExchangeShopHomeScene", 30);
    Wait(2);
    Screenshot("Hall");
    Tap("S5");
    WaitForScene("ExchangeShopScene", 30);
    Wait(1);
    Screenshot("Events");
    Tap("BackButton");
    WaitForScene("ExchangeShopHomeScene");
    Wait(1);
    Tap("MovieTransform");
    WaitForScene("ExchangeShopScene", 30);
    Wait(1);
    Screenshot("Gacha");
}

} // namespace
