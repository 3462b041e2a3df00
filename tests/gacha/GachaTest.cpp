/*
 * Plays the gacha screens from start to finish against a sandbox server. GachaTest logs in and
 * opens the home scene at a fixed date; DrawTest adds the steps from a draw button to the result
 * and counts requests, cards and tickets. Some tests tap through the real draw, others hand
 * made-up results straight to the result scene, and several make the server fail to see what the
 * player is shown and what is paid. Waits after a scene appears give its animations time to settle
 * before the next tap.
 */
#include "client/frame/packs/Gacha.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/ApiManager.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "game/gacha/GachaList.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct GachaTest : GameTest
{
    // The date decides which gachas are open, so the expected lists and buttons below depend on
    // it.
    GachaTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 23, 12)}) {}

    // Leaves the home scene open and at rest. A ticket, if given, is passed on to the scene, which
    // then opens at a gacha for it.
    void OpenGacha(ItemId ticket = {})
    {
        Start("UiGallery");
        LogIn();
        // The tutorial is dealt with before the scene loads, or it would get in the way of the
        // taps: the progress, the local flag and the slides.
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
        Util::SaveBool("gacha_tutorial", false);
        const Task<> slides = Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::Gacha);
        WaitUntil("the slides", [&] { return slides.IsDone(); });
        // The scene's arrival is waited for, not this task.
        const Task<> opening = Service<ISceneLoader>().LoadSceneAsync(
            "GachaHomeScene", LoadSceneMode::Additive, Gacha::GachaHomeSceneDataPack{{}, ticket}, "");
        WaitForScene("GachaHomeScene", 30);
        Wait(1);
    }
};

/// From the question to the closed curtain.
struct DrawTest : GachaTest
{
    // Takes any button that leads to the question, so it serves the home scene as well as the
    // button for another draw on the result. The half second lets the window settle before the
    // tap.
    void Confirm(const char* button)
    {
        Tap(button);
        WaitFor("GachaRunButton");
        Wait(0.5);
        Tap("GachaRunButton");
    }
    // Uses the found row without a check, so the item needs one in the table, even if its count is
    // 0.
    std::uint32_t Owned(ItemId id) { return Service<IUserData>().UserItemTable->FindById(id)->ItemCount; }
    // Counts what reached the sandbox, which tells a repeated request apart from a result shown
    // twice.
    int Draws() { return sandbox.CountRequests("api/GachaRun"); }
    // The four seconds let the cards land, as CardsShown counts only visible ones.
    void SkipToResult()
    {
        SkipDraw();
        WaitForScene("GachaResultScene", 30);
        Wait(4);
    }
    // Counts up to the first index that isn't visible: with ten cards, 0 to 9 are found and 10
    // ends it. A gap would cut the count short.
    int CardsShown()
    {
        int count = 0;
        while (IsVisible("IconParent/CardIcon[" + std::to_string(count) + "]"))
            ++count;
        return count;
    }
};

TEST_F(GachaTest, TheHomeOffersWhatIsOpen)
{
    OpenGacha();
    Screenshot("Home");
    std::vector<int> offered;
    for (const Gacha::GachaIconInfo& gacha : Get<Gacha::GachaListContentLoop>("GachaHomeScene").InfoList())
        offered.push_back(static_cast<int>(gacha.OpenGachaId));
    EXPECT_EQ(offered, (std::vector{2, 3, 1, 4, 5, 6, 7}))
        << "the new ones first, and no longer that of the summer";

    // Remembered to see that the second tap on the list button brings the banners back to the same
    // place.
    const auto list = PlaceOf("GachaBanners/Banner");
    Tap("GachaListButton");
    Wait(1);
    EXPECT_FALSE(IsVisible("GachaBanners"));
    Tap("GachaListButton");
    Wait(1);
    EXPECT_EQ(PlaceOf("GachaBanners/Banner"), list);
}

TEST_F(GachaTest, TenCardsAreDrawnByTaps)
{
    OpenGacha();
    Tap("DrawButton22");
    WaitFor("GachaRunButton");
    Wait(0.6);
    Screenshot("Confirm");
    Tap("GachaRunButton");
    WaitForScene("GachaAnimationScene", 30);
    Wait(1.5);
    Screenshot("Opening");
    Tap("Touch");
    Wait(0.5);
    Screenshot("Curtain");
    Wait(1.5);
    Screenshot("Film");
    EXPECT_TRUE(IsVisible("Movie/MoviePlayer"));
    WaitFor("Announce", 20);
    Wait(2.1);
    Screenshot("Board");
    Tap("Touch");
    // Each card waits for a tap of its own. The short pause after it keeps WaitFor from finding
    // the card that is just leaving.
    for (int i = 0; i < 10; ++i) {
        WaitFor("NewCard", 30);
        Wait(1.3);
        Screenshot("Card" + std::to_string(i));
        Tap("Touch");
        Wait(0.1);
    }
    WaitForScene("GachaResultScene", 30);
    Wait(0.6);
    Screenshot("Landing");
    Wait(5);
    Screenshot("Result");
}

TEST_F(GachaTest, TheRarestHaveFilmsOfTheirOwnAndMove)
{
    OpenGacha();
    // No draw is requested: the result is handed in, so that chance has no say in which card
    // appears.
    const Gacha::Results cards{CharacterCardGetResult{.CharacterCardId = CharacterCardId{70}, .IsNew = true}};
    Service<SceneLoaderManager>().OpenGachaResultScene(Gacha::GachaResultOpenType::Gacha, cards, {},
                                                       GachaButtonId{21}, true);
    WaitForScene("GachaAnimationScene", 30);
    Wait(1.3);
    Tap("Touch");
    Wait(0.5);
    Tap("SkipButton");
    WaitFor("Announce", 20);
    Wait(2.1);
    Tap("Touch");
    WaitFor("Movie/MoviePlayer", 10);
    // Both films play in a node of the same name. The reference turns false when the first is
    // gone, and only that together with a visible player shows that the second has begun.
    const engine::Ref<engine::Node> department = Find("Movie/MoviePlayer");
    Wait(1);
    Tap("Touch"); // A restless finger misses nothing.
    Wait(0.5);
    Screenshot("Department");
    // The extra tap must not have ended the film.
    EXPECT_TRUE(department);
    WaitUntil("the film of the card", [&] { return !department && IsVisible("Movie/MoviePlayer"); });
    Wait(2);
    Screenshot("CutIn");
    WaitFor("NewCard", 20);
    Wait(2);
    Screenshot("Card");
    EXPECT_TRUE(IsVisible("NewCard/MoviePlayer"));
    Tap("Touch");
    WaitForScene("GachaResultScene", 30);
    Wait(3);
    Screenshot("Result");
    Tap("IconParent/CardIcon");
    WaitForScene("CardDetailsScene", 30); // Neither the poster nor who stands before it takes the tap.
}

TEST_F(GachaTest, WindowsAroundTheGachaOpenAndClose)
{
    OpenGacha();
    Tap("CostumeButton");
    WaitForScene("GachaCostumeScene");
    Wait(2.6);
    Screenshot("Costume");
    // The label changes with the kind of costume shown, so it tells whether the tap took effect.
    EXPECT_EQ(TextOf("TypeButton/Text"), "ミニ衣装");
    Tap("TypeButton");
    Wait(2);
    EXPECT_EQ(TextOf("TypeButton/Text"), "モデル衣装");
    Screenshot("SmallCostume");
    Tap("GachaCostumeScene/CloseButton");
    // Each window has to be gone before the next one opens, since several share button names such
    // as CloseBtn.
    WaitUntilGone("GachaCostumeScene");

    Tap("DetailButton");
    WaitForScene("NewsDetailScene");
    Wait(0.5);
    Screenshot("Staff");
    Tap("RatesTab");
    Wait(0.5);
    Screenshot("Rates");
    Drag("PageViewport", {0, 500}, 0.4);
    Wait(1);
    Screenshot("Cards");
    Tap("CloseBtn");
    WaitUntilGone("NewsDetailScene");

    Tap("HistoryButton");
    WaitForScene("GachaHistoryScene");
    Wait(0.5);
    Screenshot("NoHistory");
    Tap("GachaHistoryScene/CloseButton");
    WaitUntilGone("GachaHistoryScene");

    // The remaining windows are opened by direct calls with arguments chosen here, so they need no
    // matching state in the gacha home.
    auto& screens = Service<SceneLoaderManager>();
    screens.OpenGachaStepUpInfoScene(GachaId{3});
    WaitForScene("GachaStepUpInfoScene");
    Wait(1);
    Screenshot("Steps");
    Tap("CloseBtn");
    WaitUntilGone("GachaStepUpInfoScene");

    screens.OpenGachaPtConfirmScene(
        5, {ItemCount{.ItemId = ItemId{301}, .Count = 12}, ItemCount{.ItemId = ItemId{302}, .Count = 3}});
    WaitForScene("GachaPtConfirmScene");
    Wait(1);
    Screenshot("Points");
    Tap("CloseBtn");
    WaitUntilGone("GachaPtConfirmScene");

    screens.OpenSpecialTicketGachaAttentionScene(
        {{GachaId{2}, "冬のガチャチケット", engine::TimeSpan::FromHours(53)}});
    WaitForScene("SpecialTicketGachaAttentionScene");
    Wait(1);
    Screenshot("Tickets");
    Tap("CloseBtn");
    WaitUntilGone("SpecialTicketGachaAttentionScene");
}

TEST_F(DrawTest, ASkippedDrawEndsWithTheSameCards)
{
    OpenGacha();
    Confirm("DrawButton22");
    SkipToResult();
    // One request brings all ten cards and uses up all ten tickets; a single draw leaves nine.
    EXPECT_EQ(1, Draws());
    EXPECT_EQ(10, CardsShown());
    EXPECT_EQ(0U, Owned(ItemId::GachaTicket));
}

TEST_F(DrawTest, TheNextStepFollowsFromTheResultAndHistoryRemembersAll)
{
    OpenGacha();
    Tap("GachaBanners/Banner");
    WaitFor("DrawButton31");
    Wait(1.5);
    Screenshot("FirstStep");
    Confirm("DrawButton31");
    SkipToResult();
    // The place is kept from the first result so that the second can be touched there at once,
    // without waiting for the button to show up.
    const auto end = PlaceOf("OkButton");
    ASSERT_TRUE(end);
    Confirm("GachaResultScene/GachaButton");
    SkipDraw();
    WaitForScene("GachaResultScene", 30);
    Touch(*end); // Whoever hurries only gets the cards at once, and still hears of the bonus.
    Wait(4);
    EXPECT_EQ(2, Draws());
    EXPECT_EQ(10, CardsShown());
    Screenshot("Bonus");
    // The bonus lies over the result and must be closed before the button beneath can be tapped.
    Tap("SingleOk");
    WaitUntilGone("ItemReceiveScene");
    Wait(1);
    Tap("OkButton");
    WaitUntilGone("GachaResultScene");
    Wait(1);
    Screenshot("ThirdStep");
    Tap("HistoryButton");
    WaitForScene("GachaHistoryScene");
    Wait(0.5);
    Tap("HistoryBtn");
    Wait(1);
    Screenshot("History");
    // Indices start at 0, so this is the second entry: both draws are listed.
    EXPECT_TRUE(IsVisible("HistoryBtn[1]"));
    EXPECT_TRUE(IsVisible("Cards/CardIcon"));
    // The entry that was opened must still show its cards afterwards.
    LookElsewhere();
    Screenshot("HistoryAgain");
    EXPECT_TRUE(IsVisible("Cards/CardIcon"));
}

TEST_F(DrawTest, TwoQuickTapsDrawOnce)
{
    OpenGacha();
    Tap("DrawButton21");
    WaitFor("GachaRunButton");
    Wait(0.5);
    // Both taps come before the scene has changed. One request, one card and one ticket less show
    // that the second did nothing.
    TapTwice("GachaRunButton");
    SkipToResult();
    EXPECT_EQ(1, Draws());
    EXPECT_EQ(1, CardsShown());
    EXPECT_EQ(9U, Owned(ItemId::GachaTicket));
}

TEST_F(DrawTest, WhatWasPaidForIsShownWhenTheAnswerGetsLost)
{
    OpenGacha();
    // The server draws and takes the ticket, but its answer is cut off. After the message is
    // closed the card must appear without a second request, so the count of draws stays at 1.
    sandbox.Fail("api/GachaRun", {.cut = SandboxFault::Cut::AfterWork});
    Confirm("DrawButton21");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Tap(WithText("閉じる"));
    SkipToResult();
    EXPECT_EQ(1, Draws());
    EXPECT_EQ(1, CardsShown());
    EXPECT_EQ(9U, Owned(ItemId::GachaTicket));
}

TEST_F(DrawTest, AMaintenanceIsToldOnce)
{
    OpenGacha();
    // Covers the whole API and not just the draw, so the title would meet the maintenance as well.
    sandbox.Fail("api/", {.isClosed = true, .times = -1});
    Confirm("DrawButton21");
    WaitFor(WithText("タイトルへ"));
    Wait(2);
    // Drops the requests made so far, so that the 0 below speaks only of what the title sends by
    // itself.
    sandbox.ForgetRequests();
    Tap(WithText("タイトルへ"));
    WaitForScene("TitleScene");
    Wait(2);
    EXPECT_EQ(sandbox.CountRequests("api/"), 0) << "it was told before the player had answered";
}

TEST_F(DrawTest, AGachaThatClosesBeforeADrawDoesNotShowAnOldOne)
{
    OpenGacha();
    Confirm("DrawButton21");
    SkipToResult();
    Tap("OkButton");
    WaitUntilGone("GachaResultScene");
    WaitFor("DrawButton21");
    Wait(1);
    // Moves the server past the end of the gacha and then fetches the game info, so that the
    // client knows of it too.
    sandbox.SetClock(engine::DateTime::FromDate(2027, 2, 1, 12));
    Await(Service<IApiManager>().Send(engine::New<GameInfoAPI>(GameInfoInParam{}), {}));
    Service<IGameManager>().UpdateDate(); // The new day alone would lead away.
    // Cut off before the server does anything: no ticket is taken, and the nine left by the first
    // draw remain. The card of that first draw must not be taken for the answer to this one.
    sandbox.Fail("api/GachaRun", {.cut = SandboxFault::Cut::BeforeWork});
    Confirm("DrawButton21");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Tap(WithText("閉じる"));
    Wait(4);
    EXPECT_FALSE(IsVisible("GachaAnimationScene"));
    // The closed gacha's button must be gone as well.
    EXPECT_FALSE(IsVisible("DrawButton21"));
    EXPECT_EQ(9U, Owned(ItemId::GachaTicket));
}

TEST_F(DrawTest, TheChosenGachaStaysAfterADrawThoughATicketHasOpenedAnother)
{
    // The ticket opens the gacha with DrawButton21, and the player then picks the one with
    // DrawButton31.
    OpenGacha(ItemId::GachaTicket);
    WaitFor("DrawButton21");
    Tap("GachaBanners/Banner");
    WaitFor("DrawButton31");
    Wait(1);
    Confirm("DrawButton31");
    SkipToResult();
    Tap("OkButton");
    WaitUntilGone("GachaResultScene");
    // The step after 31: the chosen gacha is still open and has moved on, instead of giving way to
    // the ticket's.
    WaitFor("DrawButton32");
}

TEST_F(DrawTest, MissingFilmsAndUnknownCardsHoldNobodyUp)
{
    OpenGacha();
    sandbox.Fail("assets/Movies/", {.httpStatus = 404, .times = -1});
    Gacha::Results cards;
    // The unknown 9999 stands between two others, so that going on after it is tried too.
    for (const std::uint32_t id : {1, 9999, 43})
        cards.push_back(CharacterCardGetResult{.CharacterCardId = CharacterCardId{id}, .IsNew = true});
    Service<SceneLoaderManager>().OpenGachaResultScene(Gacha::GachaResultOpenType::Gacha, cards, {},
                                                       GachaButtonId{22}, true);
    WaitForScene("GachaAnimationScene", 30);
    Wait(1);
    Screenshot("Opening");
    // Taps whenever a tap is possible until the scene changes. The limit of 100 rounds, at least
    // 60 seconds of waiting, turns a standstill into a failure of the wait below.
    for (int i = 0; i < 100 && HistoryManager::GetLastLoadedSceneName() == "GachaAnimationScene"; ++i) {
        if (IsVisible("Touch"))
            Tap("Touch");
        Wait(0.6);
        if (i < 12)
            Screenshot("Step" + std::to_string(i));
    }
    WaitForScene("GachaResultScene", 30);
    Wait(4);
    Screenshot("Result");
    // The unknown card keeps its place among the three.
    EXPECT_EQ(3, CardsShown());
}

} // namespace
