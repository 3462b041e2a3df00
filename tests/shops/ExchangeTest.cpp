/*
 * Drives the exchange shops through their real screens: the hall, the shelves, the purchase window
 * and the result. Most tests first set what the player owns, then open a shop, choose a product
 * and check the screen, the balance and the number of purchase requests at the sandbox server. A
 * few hand the purchase window a product of their own, for cases that the shelves need not offer.
 * Failures, lost answers and offers that run out are played through as well.
 */
#include "game/shops/ExchangeShopPurchaseScene.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

struct ExchangeTest : ShopsTest
{
    using ShopsTest::ShopsTest;

    // The task is let go, and the test waits for the scene instead. Without a shop id the default
    // one is passed. The extra second lets the shelf settle before something is tapped.
    void OpenShop(ExchangeCategoryCode category, ExchangeId shop = {})
    {
        Screens().OpenExchange(category, shop).Forget();
        WaitForScene("ExchangeShopScene", 30);
        Wait(1);
    }
    // Expects a shelf to be open and leaves the purchase window in front of it.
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
    // Two taps on plus raise the count from 1 to 3, and 1,284,500 less 3 times 1,000 leaves
    // 1,281,500.
    EXPECT_EQ(TextOf("After"), "1,281,500");
    auto& buy = Get<MainButton>("PurchaseButton");
    // Called directly and not by Tap, so both clicks arrive with no wait between them. The first
    // must block the second before its answer is there, or the player would pay twice.
    buy.OnClick();
    buy.OnClick(); // Impatient.
    WaitFor("Confirm");
    Wait(0.6);
    Screenshot("Result");
    EXPECT_EQ(sandbox.CountRequests("api/ExchangeBuy"), 1);
    // The balance after the purchase must equal what the window announced beforehand.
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
    // The shelf must show the new state without being opened again.
    EXPECT_TRUE(IsVisible(WithText("SOLD OUT")));
    Screenshot("SoldOut");

    // Switches to another shelf inside the same scene, whose products are cards and have a window
    // of their own.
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
    // Each entrance of the hall leads into the same scene, so the way back is tried before the
    // second one is taken.
    Screenshot("Events");
    Tap("BackButton");
    WaitForScene("ExchangeShopHomeScene");
    Wait(1);
    Tap("MovieTransform");
    WaitForScene("ExchangeShopScene", 30);
    Wait(1);
    Screenshot("Gacha");
}

TEST_F(ExchangeTest, WhoHasNotEnoughBuysNothing)
{
    Enter();
    // 10 coins do not pay for one piece at 1,000.
    Give(ItemId::Coin, 10);
    OpenShop(ExchangeCategoryCode::Coin);
    Choose(WithText("1,000"));
    Screenshot("Item");
    Tap("PurchaseButton"); // Grey, also after a look at the item.
    Wait(1);
    // Opens the details over the purchase window and closes them again, since coming back could
    // wrongly enable the button.
    Tap("InfoButton");
    WaitForScene("ItemDetailsScene");
    Wait(1);
    Tap("CloseButton");
    WaitFor("PurchaseButton");
    Wait(1);
    Tap("PurchaseButton");
    Wait(1);
    // Covers both taps, the one before the details and the one after.
    EXPECT_EQ(sandbox.CountRequests("api/ExchangeBuy"), 0);
    Tap("CancelButton");
    WaitForScene("ExchangeShopScene");
    Wait(1);
    OpenShop(ExchangeCategoryCode::Crystal);
    // Emptied after the shop has opened but before the product is chosen, so the window has to
    // look at the balance of the moment and offer the way to the crystal shop.
    Give(ItemId::FreeCrystal, 0);
    Choose("Products/ContentBasePrefab");
    Screenshot("Crystals");
    Tap("TransitonCrystalShop");
    WaitForScene("AgeVerificationScene", 30);
}

TEST_F(ExchangeTest, APurchaseWhoseAnswerIsLostLeadsBackToTheShelf)
{
    Enter();
    Give(ItemId::Coin, 50'000);
    OpenShop(ExchangeCategoryCode::Coin, ExchangeId{702});
    Choose("Products/ContentBasePrefab");
    // The server completes the purchase and only its answer is cut off. The fault is set after the
    // window has opened, so that it meets the purchase itself.
    sandbox.Fail("api/ExchangeBuy", {.cut = SandboxFault::Cut::AfterWork});
    Tap("PurchaseButton");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Tap(WithText("閉じる"));
    WaitUntilGone("ExchangeShopPurchaseScene");
    Wait(1);
    // The purchase did happen, so the shelf must have been brought up to date although the client
    // saw an error.
    EXPECT_TRUE(IsVisible(WithText("SOLD OUT")));
}

TEST_F(ExchangeTest, WhoFetchesCrystalsInBetweenFindsTheShelvesUpToDate)
{
    Enter();
    // Both kinds of crystal are emptied, because either of them could otherwise pay for the
    // product.
    Give(ItemId::FreeCrystal, 0);
    Give(ItemId::PaidCrystal, 0);
    OpenShop(ExchangeCategoryCode::Crystal);
    Choose("Products/ContentBasePrefab");
    WaitFor("TransitonCrystalShop");
    // Opens on top of the purchase window, which stays behind it and has to come back with fresh
    // numbers.
    Screens().OpenCrystalShopScene(Shop::Purchase::ShopState::Normal);
    WaitForScene("CrystalShopHome", 30);
    Wait(1);
    // The balance changes while the crystal shop covers the window, as it would after buying
    // crystals there.
    Give(ItemId::FreeCrystal, 110);
    Tap("BackButton");
    WaitForScene("ExchangeShopPurchaseScene", 30);
    Wait(1);
    Screenshot("Back");
    Tap("PurchaseButton");
    WaitFor("Confirm");
    Wait(0.6);
    Tap("Confirm");
    WaitForScene("ExchangeShopScene");
    Wait(1);
    Screenshot("AfterAll");
    // 110 less the price of 25. This works only if the window noticed the new balance on its
    // return.
    EXPECT_EQ(Owned(ItemId::FreeCrystal), 85);
    EXPECT_TRUE(IsVisible(WithText("9"))) << "what is left";
    // A shelf that was refreshed for the crystals but not for the purchase would still show the
    // old amount.
    EXPECT_FALSE(IsVisible(WithText("110"))) << "what the player had";
}

TEST_F(ExchangeTest, ACardIsFoundInASetWhereverItStands)
{
    Enter();
    // Lives as long as the test, because the product below only points to it.
    const MstDirectReward pin{.RewardTypeCode = RewardTypeCode::Pin, .RewardTargetId = RewardTargetId{1}};
    // Ends up at the last card in the table. The table must hold at least one, since the pointer
    // is used below without a check.
    const MstDirectReward* card = nullptr;
    for (const MstDirectReward& reward : Service<ITable>().MstDirectRewardTable->All()) {
        if (reward.RewardTypeCode == RewardTypeCode::CharacterCard)
            card = &reward;
    }
    auto set = engine::New<Shop::Exchange::ExchangeProductInfo>();
    set->costItemId = ItemId::Coin;
    // The card stands second on purpose: a window that looked only at the first reward would find
    // the pin.
    set->rewardsList = {&pin, card};
    Service<ISceneLoader>()
        .LoadSceneAsync("ExchangeShopPurchaseScene", LoadSceneMode::Additive,
                        Shop::Exchange::ExchangeShopPurchaseSceneDataPack{set, {}, {}})
        .Forget();
    WaitFor("CardInfoButton");
    Wait(0.6);
    Screenshot("Set");
    const auto& row = Service<ITable>().MstCharacterCardTable->FindByCharacterCardId(
        static_cast<CharacterCardId>(card->RewardTargetId));
    // Searches for the name inside the text, so anything shown around it does no harm.
    EXPECT_NE(TextOf("CardName").find(row.CharacterCardName), std::string::npos) << TextOf("CardName");
}

TEST_F(ExchangeTest, AShopOfAnUnknownCategoryGivesWayToTheHall)
{
    Enter();
    // Category 99 has no name in the enum. The player should land in the hall and not in an empty
    // shop.
    Service<SceneLoaderManager>().OpenExchange(ExchangeCategoryCode{99}, ExchangeId{1}).Forget();
    WaitForScene("ExchangeShopHomeScene", 30);
}

TEST_F(ExchangeTest, AProductOfAnUnknownKindIsReported)
{
    Enter();
    // The shop must be open first, as it is the scene that should remain once the window has given
    // up.
    OpenShop(ExchangeCategoryCode::Coin);
    const MstDirectReward news{.RewardTypeCode = RewardTypeCode::Information};
    auto product = engine::New<Shop::Exchange::ExchangeProductInfo>();
    product->costItemId = ItemId::Coin;
    product->rewardsList = {&news};
    // Announced before the scene loads, because the error is raised while the window is being set
    // up.
    ExpectError("現在の設定 : Information");
    Service<ISceneLoader>()
        .LoadSceneAsync("ExchangeShopPurchaseScene", LoadSceneMode::Additive,
                        Shop::Exchange::ExchangeShopPurchaseSceneDataPack{product, {}, {}})
        .Forget();
    WaitFor(WithText("エラーコード：60000"));
    WaitForScene("ExchangeShopScene"); // Nothing empty stays in front of the shop.
    Wait(1);
    // The message has to outlive the window that caused it.
    EXPECT_TRUE(IsVisible(WithText("エラーコード：60000"))) << "the player can still read it";
}

TEST_F(ExchangeTest, ACardForATicketIsPresented)
{
    Enter();
    // Exactly one ticket, so that the purchase must bring the balance to 0.
    Give(ItemId{311}, 1);
    OpenShop(ExchangeCategoryCode::SelectTicket);
    Screenshot("Tickets");
    Choose("Products/ContentBasePrefab");
    Screenshot("Card");
    Tap("PurchaseButton");
    // A card obtained by ticket is shown like a draw, which has to be passed before the result
    // appears.
    SkipDraw();
    WaitFor(WithText("カード強化へ"), 30); // The window has come back with the shop.
    Wait(1);
    Screenshot("Result");
    EXPECT_EQ(Owned(ItemId{311}), 0);
    Tap(WithText("閉じる"));
    WaitForScene("ExchangeShopScene");
    Wait(1);
    Screenshot("After");
}

// Opens and cancels up to six products in each of five shops. Nothing is bought, so the balances
// stay high enough throughout.
TEST_F(ExchangeTest, WhateverIsSoldHasAWindowThatCanBeLeft)
{
    Enter();
    for (const int currency : {1, 8, 9, 10, 201})
        Give(ItemId(currency), 100'000);
    using enum ExchangeCategoryCode;
    for (const ExchangeCategoryCode category :
         {ExchangeCategoryCode::Crystal, PinkFeather, SupportPt, RankReward, ExchangeCategoryCode::Event}) {
        OpenShop(category);
        for (int i = 0; i < 6; ++i) {
            const std::string product = "Products/ContentBasePrefab[" + std::to_string(i) + "]";
            // A shop may show fewer than six products, and masked ones cannot be bought, so both
            // are passed over.
            if (!IsVisible(product) || IsVisible(product + "/NotPurchaseMask"))
                continue;
            // Names the product in a failure message, which the loop would otherwise hide.
            SCOPED_TRACE(product);
            Choose(product);
            Tap("CancelButton");
            WaitForScene("ExchangeShopScene");
            Wait(0.3);
        }
    }
}

TEST_F(ExchangeTest, SomeShopsHaveAWayOfTheirOwn)
{
    Enter();
    OpenShop(ExchangeCategoryCode::RankReward);
    // This shop can show how much may still be received, in a window that has to be closed before
    // the next shop opens.
    Tap(WithText("受け取り上限"));
    Wait(1);
    Screenshot("Limit");
    Tap(WithText("閉じる"));
    Wait(1);
    OpenShop(ExchangeCategoryCode::PinkFeather);
    // This one leads out of the shops altogether, into another scene.
    Tap(WithText("待機室へ"));
    WaitFor("WaittingRoomScene", 30);
}

// The same shop tests with the clock set just before an offer ends, by way of the inherited
// constructor.
struct LastMinuteTest : ExchangeTest
{
    // One minute before noon on 5 January 2027.
    LastMinuteTest() : ExchangeTest(engine::DateTime::FromDate(2027, 1, 5, 11, 59)) {}
};

TEST_F(LastMinuteTest, AnOfferThatEndsLeadsTheWayOut)
{
    Enter();
    Give(ItemId::Coin, 50'000);
    Screens().OpenExchangeTerminal(false, {}, false);
    WaitForScene("ExchangeShopHomeScene", 30);
    Wait(2);
    Tap("S9"); // The market.
    WaitForScene("ExchangeShopScene", 30);
    Choose("Products/ContentBasePrefab");
    // Lets noon pass while the purchase window is open, so the offer on display is out of date
    // when the button is tapped.
    Wait(60);
    Tap("PurchaseButton");
    WaitFor(WithText("データの更新があります"));
    Wait(0.5);
    Screenshot("Changed");
    Tap("Button1");
    WaitForScene("ExchangeShopHomeScene");
    Wait(1);
    Screenshot("Hall");
    // The client must notice the end by itself and turn back without asking the server to sell.
    EXPECT_EQ(sandbox.CountRequests("api/ExchangeBuy"), 0);
}

} // namespace
