/*
 * Plays the item screens against the sandbox: the list, the details with their pages, the routes
 * to more of an item, and stamina recovery. Each test calls Enter first and then opens its scene
 * through SceneLoaderManager, not by way of the menus. From there it taps like a player and
 * compares the texts shown, or the stamina and item counts that the client's services hold.
 */
#include "client/frame/packs/Items.h"

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/io/HttpLatency.h"
#include "schema/enums/Puzzle.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct ItemsTest : GameTest
{
    void Enter()
    {
        Start("UiGallery");
        LogIn();
    }
    // Needs a row for the item in the table, as the result of the search is used unchecked.
    std::uint32_t Owned(ItemId id) { return Service<IUserData>().UserItemTable->FindById(id)->ItemCount; }
    // Asks anew at each call, so a value kept from before can be compared with a later one.
    std::uint32_t Stamina() { return Service<IParamUtil>().Stamina.Get(); }
};

TEST_F(ItemsTest, TheListShowsWhatThePlayerHas)
{
    Enter();
    Service<SceneLoaderManager>().OpenItemMenuScene();
    WaitForScene("ItemListScene", 20);
    Wait(1);
    Screenshot("Nothing");
    // The second entry, as indices start at 0.
    Tap("ItemListContentLoop/ItemContent[1]");
    Wait(0.5);
    EXPECT_EQ("ひとくちドリンク", TextOf("ItemNameText"));
    EXPECT_EQ("10", TextOf("ItemCountText"));
    Screenshot("Chosen");
    Tap("EnhanceTab");
    Wait(0.5);
    // Another tab starts with nothing chosen.
    EXPECT_FALSE(IsVisible("ItemNameText"));
    Screenshot("Growth");

    Tap("ItemListContentLoop/ItemContent");
    // Kept to see that the choice in this tab outlasts LookElsewhere.
    const std::string chosen = TextOf("ItemNameText");
    LookElsewhere();
    EXPECT_EQ(TextOf("ItemNameText"), chosen);
    Screenshot("Back");
}

TEST_F(ItemsTest, DetailsHaveAPageForEachItemAndLeadToWhereThereIsMore)
{
    Enter();
    bool isClosed = false;
    // Three items but only two required counts: the third page has none of its own and shows 0.
    Service<SceneLoaderManager>().OpenItemDetailsScene(Item::ItemDetailsSceneDataPack{
        .ItemIdList = {ItemId{36}, ItemId{41}, ItemId{18}},
        .ItemRequiredCount = {20, 5},
        .ItemDetailSceneLayout = Item::ItemDetailSceneLayout::CardEnhanceWithItemRequiredCount,
        .SelectCharacterCardIdOnOpenItemGetRouteScene = CharacterCardId{1},
        .OnCloseAction = Lasting([&] { isClosed = true; })});
    WaitForScene("ItemDetailsScene", 20);
    Wait(1);
    Screenshot("Details");
    EXPECT_FALSE(IsVisible("PreviousButton"));
    EXPECT_EQ("20", TextOf("ItemRequiredText"));
    Tap("NextButton");
    // Two steps lead from the first of three pages to the last, where there is no next one, just
    // as the first has no previous.
    Tap("NextButton");
    EXPECT_FALSE(IsVisible("NextButton"));
    EXPECT_EQ("0", TextOf("ItemRequiredText"));
    Drag("SwipeView", {300, 20}, 0.1); // Back by a page.
    // Pages are counted from 1 here: back from the third is the second.
    EXPECT_EQ("2", TextOf("PageCurrentCountText"));
    Tap("HowToGetButton");
    WaitForScene("ItemGetRouteScene", 20);
    Wait(1);
    Screenshot("Routes");
    Tap("CloseBtn");
    // The details were open below the routes all along and come back when those close.
    WaitFor("ItemDetailsScene/CloseButton");
    Wait(0.5);
    Tap("ItemDetailsScene/CloseButton");
    WaitUntil("the close action", [&] { return isClosed; });
}

/// The stages' files take their time, and the player doesn't.
TEST_F(ItemsTest, TheFirstRouteToBeSeenCanBeTaken)
{
    Enter();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    // Set only after the login, so that just the routes are slow. The first button is tapped soon
    // after it shows, while other files may still be on their way.
    engine::SetHttpLatency(2);
    Service<SceneLoaderManager>().OpenItemGetRouteScene(ItemId{41}, {});
    WaitUntil(
        "a route", [&] { return PlaceOf("ItemGetRouteBtn").has_value(); }, 20);
    Wait(0.5);
    Tap("ItemGetRouteBtn");
    WaitForScene("PuzzleMapStageScene", 30);
}

/// The way to a stage ends at once where its map is open below.
TEST_F(ItemsTest, WhoCannotBeSentAwayStaysAtTheRoutes)
{
    Enter();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    auto& screens = Service<SceneLoaderManager>();
    // Puts the map underneath first, the situation in which the route can't lead anywhere. The
    // scene is waited for, so the task is let go.
    screens.OpenPuzzleMapStageSceneAtNotReturnHome(PuzzleMapId{1}, PuzzleStageNo{1}, PuzzleType::A).Forget();
    WaitForScene("PuzzleMapStageScene", 30);
    Wait(2);
    screens.OpenItemDetailsScene(Item::ItemDetailsSceneDataPack{
        .ItemIdList = {ItemId{41}}, .ItemDetailSceneLayout = Item::ItemDetailSceneLayout::CardEnhance});
    WaitForScene("ItemDetailsScene", 20);
    Wait(1);
    Tap("HowToGetButton");
    WaitForScene("ItemGetRouteScene", 20);
    Wait(1);
    Tap("ItemGetRouteBtn");
    // Long enough for a wrong departure to show; the window of the routes must still be there with
    // its button.
    Wait(5);
    Screenshot("After");
    EXPECT_TRUE(IsVisible("CloseBtn"));
}

TEST_F(ItemsTest, DetailsOfNothingCanBeClosed)
{
    Enter();
    // No list of items is given at all. The window must still open, offer no way to get more, and
    // close.
    Service<SceneLoaderManager>().OpenItemDetailsScene(
        Item::ItemDetailsSceneDataPack{.ItemDetailSceneLayout = Item::ItemDetailSceneLayout::CardEnhance});
    WaitForScene("ItemDetailsScene", 20);
    Wait(1);
    Screenshot("Nothing");
    EXPECT_FALSE(IsVisible("HowToGetButton"));
    Tap("ItemDetailsScene/CloseButton");
    WaitUntilGone("ItemDetailsScene");
}

TEST_F(ItemsTest, StaminaComesBackForItemsAndCrystals)
{
    Enter();
    Service<SceneLoaderManager>().OpenStaminaRecoveryScene();
    WaitForScene("StaminaRecoveryHomeScene", 20);
    Wait(1);
    Screenshot("Choice");
    // The base for the checks below, as the player's stamina isn't fixed here.
    const std::uint32_t before = Stamina();

    // Goes as far as the notes on crystals and cancels, so the items that follow start from
    // unchanged stamina.
    Tap("CrystalButton");
    WaitFor("ImportantSubjectsButton");
    Wait(0.5);
    Tap("ImportantSubjectsButton");
    WaitFor(WithText("重要事項"));
    Wait(0.5);
    Tap("Close");
    WaitFor("CancelButton");
    Wait(0.5);
    Tap("CancelButton");
    WaitFor("ItemButton");
    Wait(0.5);

    Tap("ItemButton");
    WaitFor("UseButton");
    Wait(0.5);
    Screenshot("Items");
    Tap("UseButton[2]"); // The smallest comes last.
    WaitFor("AfterStaminaText");
    Wait(0.5);
    Screenshot("Recovered");
    // One of the smallest items gives 10 points and leaves 9 in stock.
    EXPECT_EQ(before + 10, Stamina());
    EXPECT_EQ(9U, Owned(ItemId::SmallStaminaRecoveryItem));
    Tap("OkButton");
    WaitFor("UseButton");
    Wait(0.5);

    // A refusal leaves everything as it was, and the player can go on.
    sandbox.Fail("api/StaminaRecover", {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
    // The fault is set without a number of times and hits this one request; the same tap goes
    // through further down.
    Tap("UseButton[2]");
    Wait(1);
    Screenshot("Refused");
    Tap(WithText("閉じる"));
    Wait(1);
    EXPECT_EQ(9U, Owned(ItemId::SmallStaminaRecoveryItem));
    Tap("UseButton[2]");
    WaitFor("AfterStaminaText");
    // Two successful uses of 10 points each; the refused one in between added nothing.
    EXPECT_EQ(before + 20, Stamina());
}

} // namespace
