#include "client/frame/packs/Shops.h"
#include "schema/messages/Missions.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

using Shop::Purchase::ShopState;

/// Money: each payment counts exactly once, whatever happens.
struct PurchaseTest : ShopsTest
{
    void OpenShop(ShopState state = ShopState::Normal)
    {
        Screens().OpenCrystalShopScene(state);
        WaitForScene("CrystalShopHome", 30);
        Wait(1);
    }
    void Choose(const Target& product)
    {
        Tap(product);
        WaitForScene("ShopPurchaseScene");
        Wait(0.6);
    }
};

TEST_F(PurchaseTest, APackIsPaidAndComes)
{
    Enter();
    Give(ItemId::PaidCrystal, 1000);
    Give(ItemId::FreeCrystal, 500);
    OpenShop();
    Screenshot("Shop");
    Choose(WithText("クリスタル400個"));
    Screenshot("Question");
    Tap("OkBtn");
    WaitFor("OkButton");
    Wait(0.6);
    Screenshot("Result");
    EXPECT_EQ(TextOf("PaidDiaCurrent"), "1,000");
    EXPECT_EQ(TextOf("PaidDiaChange"), "1,370");
    EXPECT_EQ(TextOf("FreeDiaChange"), "530");
    Tap("OkButton");
    WaitForScene("CrystalShopHome");
    EXPECT_EQ(Owned(ItemId::PaidCrystal), 1370);
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseProduct"), 1);
    EXPECT_TRUE(phone->unconfirmed.empty());
    Drag("CrystalContentLoop", {0, 400});
    Wait(1.5);
    Screenshot("End");
}

/// The steps that were reached before pay out at once.
TEST_F(PurchaseTest, ThePassIsBoughtOnce)
{
    Enter();
    Screens().OpenCrystalShopScene(ShopState::SubscWithPurchasePopUp);
    WaitForScene("ShopPurchaseScene", 30);
    Wait(0.6);
    Screenshot("Question");
    Tap("CancelBtn");
    WaitForScene("CrystalShopHome");
    Wait(0.6);
    Screenshot("Pass");
    EXPECT_EQ(TextOf("PurchaseButton"), "購入する");
    Choose("PurchaseButton");
    Tap("OkBtn");
    WaitFor("OkButton");
    Wait(0.6);
    Screenshot("Result");
    EXPECT_TRUE(Purchases().IsZembriPassUser);
    Tap("OkButton");
    WaitForScene("ItemReceiveScene");
    Wait(0.6);
    Screenshot("Items");
    Tap(WithText("OK"));
    WaitForScene("CrystalShopHome");
    Wait(0.6);
    EXPECT_EQ(TextOf("PurchaseButton"), "購入済み");
    Screenshot("Bought");
}

} // namespace
