#include "client/frame/HistoryManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/packs/Shops.h"
#include "engine/core/Finally.h"
#include "game/shops/PurchasePopUps.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

using Cut = SandboxFault::Cut;
using engine::PhoneRecorder;
using engine::PurchaseDelay;
using engine::PurchaseFailure;
using engine::StoreProduct;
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
    void Close(const Target& button)
    {
        WaitFor(button);
        Wait(0.6);
        Tap(button);
        WaitForScene("CrystalShopHome");
        Wait(0.6);
    }
    /// Paid in a run that ended too early.
    void HavePaid(const std::string& transaction, const std::string& product)
    {
        phone->unconfirmed.push_back(
            StoreProduct{.id = product,
                         .transactionId = transaction,
                         .receipt = engine::MakeReceipt("test", transaction, product, "")});
    }
    std::uint32_t Paid() { return Owned(ItemId::PaidCrystal); }
    std::uint32_t Bought(std::uint32_t product)
    {
        return Service<IUserData>().PurchaseTable->FindById(PurchaseProductId{product})->PurchaseCount;
    }
    void Allow(std::int32_t yen) { Service<IUserData>().PurchaseTable->PurchaseInfo->PurchaseLimit = yen; }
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
    Close("OkButton");
    EXPECT_EQ(TextOf("InfoBar/Paid"), "1,370");
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseProduct"), 1);
    EXPECT_TRUE(phone->unconfirmed.empty());
}

TEST_F(PurchaseTest, MakersBuyWithoutAStore)
{
    Util::SetIsPurchaseMode(false);
    const engine::Finally end([] { Util::SetIsPurchaseMode(true); });
    phone->payment = PhoneRecorder::Payment::Failed;
    Enter();
    OpenShop();
    for (int i = 0; i < 2; ++i) {
        Choose(WithText("クリスタル120個"));
        Tap("OkBtn");
        Close("OkButton");
    }
    EXPECT_EQ(Paid(), 240);
    sandbox.Fail("api/PurchaseProduct", {.status = ErrorStatusCode::ExchangeProductExpired});
    Choose(WithText("クリスタル120個"));
    Tap("OkBtn");
    Close(WithText("閉じる"));
    EXPECT_EQ(Paid(), 240);
}

TEST_F(PurchaseTest, WhatWasPaidBeforeAKillComesOnceWithTheNextVisit)
{
    Enter();
    HavePaid("never sent", "1/1");
    HavePaid("answer lost", "1/2");
    HavePaid("never sent", "1/1"); // Stores repeat themselves.
    Send<PurchaseProductAPI>({.PurchaseReceipt = phone->unconfirmed[1].receipt});
    ASSERT_EQ(Paid(), 370);
    Screens().OpenCrystalShopScene(ShopState::Normal);
    WaitForScene("ShopPurchaseScene", 30);
    Close("OkButton");
    EXPECT_EQ(Paid(), 370 + 120);
    EXPECT_EQ(Bought(1), 1);
    EXPECT_EQ(Bought(2), 1);
    EXPECT_TRUE(phone->unconfirmed.empty());

    Tap("FinishAllPurchaseButton");
    Close("OkBtn");
    WaitFor(WithText("中断した購入は見つかりませんでした。\nすでに終わっていることがあります。"), 2);
}

TEST_F(PurchaseTest, WhatSomebodyElseHasPaidOnThisDeviceWaitsForHim)
{
    Enter();
    HavePaid("his", "1/1");
    phone->unconfirmed.back().payload = "somebody else";
    OpenShop();
    Tap("FinishAllPurchaseButton");
    Close("OkBtn");
    WaitFor(WithText("閉じる"));
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseProduct"), 0);
    EXPECT_EQ(phone->unconfirmed.size(), 1U);
}

TEST_F(PurchaseTest, AnAnswerThatGetsLostChangesNothing)
{
    Enter();
    OpenShop();
    for (const Cut cut : {Cut::BeforeWork, Cut::AfterWork}) {
        sandbox.Fail("api/PurchaseProduct", {.cut = cut});
        Choose(WithText("クリスタル120個"));
        Tap("OkBtn");
        Close("OkButton");
    }
    EXPECT_EQ(Paid(), 240);
    EXPECT_EQ(Bought(1), 2);
}

TEST_F(PurchaseTest, ARefusedReceiptWaitsAndHoldsNobodyUp)
{
    Enter();
    OpenShop();
    sandbox.Fail("api/PurchaseProduct", {.status = ErrorStatusCode::ExchangeProductExpired});
    Choose(WithText("クリスタル120個"));
    Tap("OkBtn");
    Close(WithText("閉じる"));
    EXPECT_EQ(Paid(), 0);
    EXPECT_EQ(phone->unconfirmed.size(), 1U);

    sandbox.Fail("api/PurchaseProduct", {.status = ErrorStatusCode::ExchangeProductExpired});
    Choose(WithText("クリスタル400個"));
    Tap("OkBtn");
    WaitFor(WithText("閉じる")); // Of the first one, which is tried again.
    Wait(0.6);
    Screenshot("Both");
    Tap(WithText("閉じる"));
    Close("OkButton");
    EXPECT_EQ(Paid(), 370);
    EXPECT_EQ(phone->unconfirmed.size(), 1U);

    Tap("FinishAllPurchaseButton");
    WaitFor("OkBtn");
    Wait(0.6);
    Screenshot("Again");
    Tap("OkBtn");
    Close("OkButton");
    EXPECT_EQ(Paid(), 370 + 120);
    EXPECT_TRUE(phone->unconfirmed.empty());
}

/// What was refused before comes together with the next payment, perhaps for the same pack.
TEST_F(PurchaseTest, AnEarlierPaymentLeavesThePlayerHisResult)
{
    Enter();
    OpenShop();
    std::uint32_t paid = 0;
    for (const auto& [pack, crystals] : {std::pair("クリスタル120個", 120U), {"クリスタル400個", 370U}}) {
        SCOPED_TRACE(pack);
        sandbox.Fail("api/PurchaseProduct", {.status = ErrorStatusCode::ExchangeProductExpired});
        Choose(WithText("クリスタル120個"));
        Tap("OkBtn");
        Close(WithText("閉じる"));

        Choose(WithText(pack));
        Tap("OkBtn");
        WaitUntil("both", [&] { return Paid() == paid + 120 + crystals; });
        paid = Paid();
        Wait(1);
        EXPECT_TRUE(IsVisible(WithText(std::string(pack) + "を購入しました")));
        Close("OkButton");
        EXPECT_FALSE(IsVisible("OkButton"));
        EXPECT_TRUE(phone->unconfirmed.empty());
    }
}

TEST_F(PurchaseTest, WhatIsPaidComesThoughTheShopHasGone)
{
    Enter();
    OpenShop();
    sandbox.Fail("api/PurchaseProduct", {.delay = std::chrono::milliseconds(200)});
    Choose(WithText("クリスタル120個"));
    Tap("OkBtn");
    WaitUntil("the payment", [&] { return !phone->unconfirmed.empty(); });
    Screens().OpenExchangeTerminal(false, {}, false);
    WaitForScene("ExchangeShopHomeScene", 30);
    WaitUntil("the crystals", [&] { return Paid() == 120; });
    Wait(1);
    EXPECT_TRUE(phone->unconfirmed.empty());
    Tap("BackButton"); // Nothing blocks it.
    WaitUntilGone("ExchangeShopHomeScene");
}

TEST_F(PurchaseTest, HastyPlayersBreakNothing)
{
    Enter();
    OpenShop();
    for (const double seconds : {0.0, 0.05, 0.1, 0.2, 0.4}) {
        Tap(WithText("クリスタル120個"));
        Wait(seconds);
        HistoryManager::ReturnScene(false, true).Forget();
        Wait(1.5);
        if (HistoryManager::GetLastLoadedSceneName() != "CrystalShopHome")
            OpenShop();
    }
    for (const char* tab : {"SubscShopButton", "CrystalShopButton", "SubscShopButton"})
        Tap(tab);
    Wait(1);
    Screenshot("Pass");
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseProduct"), 0);
}

/// The night falls while the player looks at the packs.
TEST_F(PurchaseTest, ANewDayKeepsNoPaymentWaiting)
{
    Enter();
    OpenShop();
    Choose(WithText("クリスタル120個"));
    sandbox.SetClock(engine::DateTime::FromDate(2026, 12, 24, 5));
    Tap("OkBtn");
    WaitUntil("the crystals", [&] { return Paid() == 120; });
    EXPECT_TRUE(phone->unconfirmed.empty());
}

TEST_F(PurchaseTest, EveryFailureIsToldAndLeadsBackToTheShop)
{
    const struct
    {
        PurchaseFailure reason;
        const char* code;
    } rows[] = {
        {PurchaseFailure::PurchasingUnavailable, "60001"},
        {PurchaseFailure::ExistingPurchasePending, "60002"},
        {PurchaseFailure::ProductUnavailable, "60003"},
        {PurchaseFailure::SignatureInvalid, "60004"},
        {PurchaseFailure::UserCancelled, "60005"},
        {PurchaseFailure::PaymentDeclined, "60006"},
        {PurchaseFailure::DuplicateTransaction, "60007"},
        {PurchaseFailure::Unknown, "60008"},
    };
    Enter();
    OpenShop();
    phone->payment = PhoneRecorder::Payment::Failed;
    for (const auto& row : rows) {
        SCOPED_TRACE(row.code);
        phone->paymentFailure = row.reason;
        Choose(WithText("クリスタル120個"));
        Tap("OkBtn");
        WaitFor("Button1");
        Wait(0.5);
        Screenshot(row.code);
        Close("Button1");
    }
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseProduct"), 0);
}

TEST_F(PurchaseTest, AStoreThatCannotBeAskedHasNotSaidThatNothingWaits)
{
    phone->isStoreReachable = false;
    Enter();
    OpenShop();
    Tap("FinishAllPurchaseButton");
    WaitFor("OkBtn");
    Wait(0.6);
    Tap("OkBtn");
    WaitFor("Button1");
    Wait(0.5);
    Screenshot("Away");
    EXPECT_FALSE(IsVisible(WithText("購入の確認")));
    Close("Button1");
}

TEST_F(PurchaseTest, APurchaseThatWaitsForParentsComesLater)
{
    Enter();
    OpenShop();
    phone->payment = PhoneRecorder::Payment::Deferred;
    phone->paymentDelay = PurchaseDelay::Approval;
    Choose(WithText("クリスタル120個"));
    Tap("OkBtn");
    WaitFor("Button1");
    Wait(0.5);
    Screenshot("Waiting");
    Close("Button1");
    EXPECT_EQ(Paid(), 0);
}

TEST_F(PurchaseTest, TheMonthsLimitIsKeptToTheYen)
{
    Enter();
    OpenShop();
    Allow(479);
    Tap(WithText("クリスタル400個"));
    WaitFor("Button1");
    Wait(0.5);
    Screenshot("TooMuch");
    Close("Button1");
    Allow(480);
    Tap(WithText("クリスタル400個"));
    WaitFor("DatePopUpOkBtn");
    Wait(0.5);
    Screenshot("Consent");
    Choose("DatePopUpOkBtn");
    Tap("OkBtn");
    Close("OkButton");
    EXPECT_EQ(Paid(), 370);
}

TEST_F(PurchaseTest, SoldOutPacksComeLast)
{
    Enter();
    OpenShop();
    Drag("CrystalContentLoop", {0, 400});
    Wait(1.5);
    Choose(WithText("はじめての夜ふかしセット"));
    Screenshot("Question");
    Tap("OkBtn");
    WaitFor("OkButton");
    Wait(0.6);
    Screenshot("Result");
    Tap("OkButton");
    WaitForScene("ItemReceiveScene");
    Wait(1);
    Screenshot("Items");
    Tap(WithText("OK"));
    WaitForScene("CrystalShopHome");
    Wait(1);
    Screenshot("SoldOut");
    EXPECT_TRUE(IsVisible(WithText("SOLD OUT")));
}

TEST_F(PurchaseTest, ATicketLeadsToItsShop)
{
    Enter();
    OpenShop();
    sandbox.Fail("api/PurchaseProduct", {.delay = std::chrono::milliseconds(300)});
    Choose(WithText("SSRセレクトセット"));
    Tap("OkBtn");
    Wait(0.1);
    Screenshot("Paying");
    WaitFor("OkButton");
    Wait(0.6);
    Tap("OkButton");
    WaitForScene("ItemReceiveScene");
    Wait(1);
    Screenshot("Ticket");
    Container* rewards = Service<ISceneLoader>().FindContainer(
        [](MVPLifetimeScopeBase* open) { return open->GetScene()->Name() == "ItemReceiveScene"; });
    EXPECT_EQ(rewards->Resolve<Shop::TicketShop>().shop, ExchangeId{101});
    Tap(WithText("ほかの商品を見る"));
    WaitForScene("ExchangeShopScene", 30);
    Wait(1);
    Screenshot("Exchange");
}

TEST_F(PurchaseTest, TheFootTellsWhatTheLawAsksFor)
{
    Enter();
    OpenShop(ShopState::Subsc);
    for (const char* button : {"AgeLimitDetailButton", "FsaLowButton", "StcLowButton", "WarningButton"}) {
        Tap(button);
        WaitFor(WithText("閉じる"));
        Wait(0.6);
        Screenshot(button);
        Tap(WithText("閉じる"));
        WaitUntilGone(WithText("閉じる"));
        Wait(0.3);
    }
    Tap("DetailButton");
    WaitForScene("NewsDetailScene");
    Wait(1);
    Screenshot("Detail");
}

/// The steps that were reached before pay out at once.
TEST_F(PurchaseTest, ThePassIsBoughtAndPaysOutWhatWasReached)
{
    Enter();
    Send<ZembriAddAPI>({.ZembriCount = 250});
    Screens().OpenCrystalShopScene(ShopState::SubscWithPurchasePopUp);
    WaitForScene("ShopPurchaseScene", 30);
    Wait(0.6);
    Screenshot("Question");
    Close("CancelBtn");
    Screenshot("Pass");
    EXPECT_EQ(TextOf("PurchaseButton"), "購入する");
    Choose("PurchaseButton");
    Tap("OkBtn");
    WaitFor("OkButton");
    Wait(0.6);
    Screenshot("Result");
    EXPECT_TRUE(Purchases().IsZembriPassUser);
    const std::uint32_t before = Owned(ItemId::FreeCrystal);
    Tap("OkButton");
    WaitFor(WithText("練習ノート"));
    Wait(3);
    Screenshot("Steps");
    EXPECT_EQ(Owned(ItemId::FreeCrystal), before + 50) << "of the first step's better reward";
    EXPECT_EQ(sandbox.CountRequests("api/ZembriPassMissionGetReward"), 1);
    Tap(WithText("OK"));
    WaitForScene("ItemReceiveScene");
    Wait(0.6);
    Screenshot("Items");
    Tap(WithText("OK"));
    WaitForScene("CrystalShopHome");
    Wait(0.6);
    EXPECT_TRUE(IsVisible(WithText("購入済み")));
    EXPECT_FALSE(IsVisible("PurchaseButton"));
    Screenshot("Bought");
    Tap("AchieveBtn");
    Wait(2.5);
    Screenshot("Rewards");
}

} // namespace
