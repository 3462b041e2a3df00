/*
 * Walks through the exchange shop and the crystal shop on two screen shapes of equal height and
 * takes screenshots along the way. Each fixture hands its width down to the app's settings, and
 * LookAround then takes the same route for both. Apart from the scenes it waits for, the walk
 * states no expectations.
 */
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

using Shop::Purchase::ShopState;

/// Both shops on screens that are no television.
struct ShapesTest : ShopsTest
{
    // The date is spelt out again because the settings come after it in ShopsTest's constructor,
    // so its default can't be used here.
    explicit ShapesTest(int width)
        : ShopsTest(engine::DateTime::FromDate(2026, 12, 23, 18), {.width = width, .height = 900})
    {
    }
    void LookAround()
    {
        Enter();
        Screens().OpenExchangeTerminal(false, {}, false);
        WaitForScene("ExchangeShopHomeScene", 30);
        Wait(2);
        Screenshot("Hall");
        Tap("S7");
        WaitForScene("ExchangeShopScene", 30);
        Wait(1);
        Screenshot("Shelves");
        Tap("Products/ContentBasePrefab");
        WaitForScene("ExchangeShopPurchaseScene");
        Wait(1);
        Screenshot("Question");
        Screens().OpenCrystalShopScene(ShopState::Normal);
        WaitForScene("CrystalShopHome", 30);
        Wait(1);
        Screenshot("Crystals");
        Tap("SubscShopButton");
        Wait(1);
        Screenshot("Pass");
        Screens().OpenCrystalShop(ShopState::Normal);
        WaitForScene("AgeVerificationScene", 30);
        Wait(1);
        Tap("DateField");
        Wait(1);
        Screenshot("Wheels");
    }
};

struct OnTabletTest : ShapesTest
{
    OnTabletTest() : ShapesTest(1200) {}
};
TEST_F(OnTabletTest, NothingIsInTheWay)
{
    LookAround();
}

struct OnLongPhoneTest : ShapesTest
{
    OnLongPhoneTest() : ShapesTest(2100) {}
};
TEST_F(OnLongPhoneTest, NothingIsInTheWay)
{
    LookAround();
}

} // namespace
