/*
 * Checks the screens of events, campaigns and a birthday in a running game whose clock is set to a
 * chosen moment. The base fixture starts the game, logs in and marks the tutorials as done; the
 * fixtures derived from it change nothing but the clock, mostly to a few seconds before a phase
 * ends, so that the change happens while the screen is open. Ranks and points are written straight
 * into the player's tables, which gives the tests exact figures to look for. The last test needs
 * no game and follows the tap counter alone.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/models/PuppetController.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/models/Puppet.h"
#include "game/events/Campaign_BirthDayScene.h"
#include "schema/master/Campaigns.h"
#include "schema/messages/Characters.h"
#include "tests/events/RankingInfoGenerator.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using engine::DateTime;

namespace {

/// At the end of 2026, event 1 runs, 5 tells its results, and 6 is announced.
struct EventScreensTest : GameTest
{
    explicit EventScreensTest(DateTime clock = DateTime::FromDate(2026, 12, 24, 12))
        : GameTest({.clock = clock})
    {
        Start("UiGallery");
        LogIn();
        // With every tutorial marked as done, no guided step should come between the tests and the
        // buttons they tap.
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    }
    UserEventTable& Records() { return *Service<IUserData>().UserEventTable; }
    CharacterBirthdayMiniGameInfo Birthday()
    {
        const auto record =
            Service<IUserData>().UserCampaignTable->FindByCharacterIdAndYear(CharacterId{20}, 2026);
        // Before the first taps are saved there is no record. An empty one lets WaitUntil ask from
        // the start.
        return record ? *record : CharacterBirthdayMiniGameInfo{};
    }
    std::uint32_t Coins() { return Service<IUserData>().UserItemTable->FindById(ItemId::Coin)->ItemCount; }

    /// The player is the 1284th, between twenty others on either side.
    void MakeUpRankings(EventId id)
    {
        for (const auto type : {RankingType::HighScore, RankingType::Event}) {
            RankingInfo info = RankingInfoGenerator::GenerateRandomRankingInfo(id, type);
            info.Rank = 1284;
            info.Score = 8640;
            const auto number = [](const auto& rows, std::uint32_t first) {
                for (const auto& row : rows) {
                    // Scores follow from ranks: the first has 499,700, the fifth 498,500 and the
                    // 1285th 114,500. Tests find rows by these texts. The difference stays above
                    // zero up to rank 1666.
                    row->Score = 500'000 - first * 300;
                    row->Rank = first++;
                }
            };
            number(info.TopRankingUsers, 1);
            // Twenty rows from 1264 on end at 1283, right above the player's 1284.
            number(info.HigherNearbyRankingUsers, 1264);
            number(info.LowerNearbyRankingUsers, 1285);
            Records().UpdateInfo(engine::Shared(std::move(info)));
        }
    }
    void OpenEventHome(EventId id)
    {
        Service<SceneLoaderManager>().OpenEventHomeScene(id);
        WaitForScene("EventHomeScene", 30);
        MakeUpRankings(id);
        // Counts on the slides of a first visit. For a player who has already seen them there
        // would be no NextBtn to wait for.
        WaitFor("NextBtn");
        while (!IsVisible("CloseBtn")) {
            Tap("NextBtn");
            Wait(0.6);
        }
        Tap("CloseBtn");
        Wait(1);
    }
    void CloseWindow()
    {
        Tap("CloseButton");
        Wait(1);
    }
};

TEST_F(EventScreensTest, TheEventHomeTellsHowFarThePlayerIs)
{
    OpenEventHome(EventId{1});
    Records().UpdateInfo(engine::Shared(EventInfo{.EventId = EventId{1}, .EventItemTotalGetCount = 300}));
    // The table was changed behind the screen's back, so the screen has to be told to read it
    // again.
    Service<ISceneLoader>().FindScreen<IPresenter>()->Refresh();
    Wait(0.1);
    Screenshot("home");
    EXPECT_EQ(TextOf("Total"), "300pt");
    EXPECT_EQ(TextOf("PointsRankValue"), "1,284");
    // With 300 points collected, 700 more are missing, so the next story opens at 1,000.
    EXPECT_EQ(TextOf("NextStoryPoints"), "700pt");
    EXPECT_EQ(TextOf("NextStory/Label"), "次の物語まで");

    EXPECT_TRUE(IsVisible("BonusMark"));
    Tap("BonusButton");
    Wait(1);
    Screenshot("bonus");
    Tap("RulesTab");
    Wait(0.5);
    Screenshot("rules");
    CloseWindow();
    // The mark was there before the window was opened. Having looked at the bonus is what removes
    // it.
    EXPECT_FALSE(IsVisible("BonusMark"));
    Tap("StoryButton");
    Wait(1);
    Screenshot("stories");
    Tap(WithText("第2話"));
    Wait(0.5);
    // A tap on a locked story must not open it, so its title has to stay in view.
    EXPECT_TRUE(IsVisible(WithText("第2話"))) << "it is still locked";
    CloseWindow();
}

TEST_F(EventScreensTest, TheEventHomeLeadsToAllThatAnEventHas)
{
    OpenEventHome(EventId{1});
    const std::pair<const char*, const char*> ways[] = {{"MissionButton", "MissionListScene"},
                                                        {"ExchangeButton", "ExchangeShopScene"},
                                                        {"RankingButton", "EventRankingScene"},
                                                        {"PuzzleButton", "PuzzleMapTerminalScene"}};
    for (const auto& [button, scene] : ways) {
        Tap(std::string("EventHomeScene/") + button);
        WaitForScene(scene, 30);
        Wait(1);
        HistoryManager::ReturnScene(false, true).Forget();
        // The next button belongs to the event home below, so the scene on top has to be gone
        // before the loop goes on.
        WaitUntilGone(scene);
        Wait(0.5);
    }
    // Holds only because the loop above has been to the exchange.
    EXPECT_FALSE(IsVisible("ExchangeNew")) << "the player has seen what there is";
}

TEST_F(EventScreensTest, TheRanksOfAnEventAreToldOnce)
{
    OpenEventHome(EventId{5});
    WaitFor("RankLabel");
    EXPECT_TRUE(IsVisible(WithText("1,284")));
    Wait(4);
    Screenshot("result");
    Tap("Curtain");
    Wait(1);
    EXPECT_FALSE(IsVisible("RankLabel"));
    // The results phase still has a home screen, but no way to the puzzles any more.
    EXPECT_FALSE(IsVisible("PuzzleButton"));
    Screenshot("over");

    // The windows of events 6 and 1 are hung into the open home of event 5, as they only need a
    // container to appear in.
    auto* const windows = Find("EventHomeScene")->Get<PopUpContainer>();
    Service<IEventUtil>().OpenEventAnnouncePopup(EventId{6}, windows);
    Wait(1.5);
    Screenshot("announced");
    CloseWindow();
    bool isClosed = false;
    Service<IEventUtil>().OpenEndAnnouncePopup(EventId{1}, windows, Lasting([&] { isClosed = true; }));
    Wait(1.5);
    Screenshot("ending");
    CloseWindow();
    // The callback has to run when the window is closed, not when it is opened.
    EXPECT_TRUE(isClosed);
}

TEST_F(EventScreensTest, ARankingBeginsAboveThePlayer)
{
    // The ranks must be in the table before the screen opens, as it looks for the player's own row
    // at once.
    MakeUpRankings(EventId{1});
    Service<SceneLoaderManager>().OpenEventRankingScene(Service<IEventUtil>().GetValidEventData(
        EventId{1}, EventStartTimeType::EventStart, EventEndTimeType::EventEnd, true));
    WaitForScene("EventRankingScene", 30);
    Wait(2);
    Screenshot("mine");
    EXPECT_TRUE(IsVisible(WithText("1,284")));
    Tap(WithText("1,284")); // Oneself has no profile here.
    Wait(1);
    EXPECT_TRUE(IsVisible("EventRankingScene"));
    Tap("ScoreTab");
    Tap("AllTab");
    Wait(2);
    Screenshot("all");
    // The third crown, counted from zero: the top of the list is in view.
    EXPECT_TRUE(IsVisible("Crown[2]"));
    EXPECT_EQ(TextOf("NoteText"), "ハイスコア");
    Tap("RewardButton");
    Wait(1);
    EXPECT_TRUE(IsVisible("HonorLabel"));
    Screenshot("rewards");
    CloseWindow();

    Scroll("Ranking/ContentBasePrefab[1]", -5);
    Wait(1);
    // 499,700 is the score of the first rank. It has to be out of view now, or the last check of
    // this test would prove nothing.
    EXPECT_FALSE(IsVisible(WithText("499,700")));
    // The fifth rank: 500,000 less 5 times 300.
    Tap(WithText("498,500"));
    WaitForScene("ProfileScene", 30);
    Wait(1);
    Tap("PreviewBackButton");
    WaitForScene("EventRankingScene", 30);
    EXPECT_EQ(TextOf("NoteText"), "ハイスコア");
    Wait(1);
    Screenshot("back");
    EXPECT_FALSE(IsVisible(WithText("499,700"))) << "the list stands where it stood";
}

struct EndOfEventTest : EventScreensTest
{
    // Twenty seconds before noon, when playing ends and the counting begins.
    EndOfEventTest() : EventScreensTest(DateTime::FromDate(2027, 1, 7, 11, 59, 40)) {}
};

TEST_F(EndOfEventTest, ThePhasesAreFollowedWhileThePlayerLooksOn)
{
    OpenEventHome(EventId{1});
    EXPECT_TRUE(IsVisible("PuzzleButton"));
    WaitUntilGone("PuzzleButton", 30);
    EXPECT_TRUE(IsVisible("Counting"));
    // The button stays visible during the counting but can't be used.
    EXPECT_FALSE(Get<MainButton>("RankingButton").IsEnabled());
}

struct CountedTest : EventScreensTest
{
    // Twenty seconds before the counting ends, a day after it began.
    CountedTest() : EventScreensTest(DateTime::FromDate(2027, 1, 8, 11, 59, 40)) {}
};

TEST_F(CountedTest, WhoWaitsForTheRanksSeesTheFinalOnes)
{
    OpenEventHome(EventId{1});
    ASSERT_TRUE(IsVisible("Counting"));
    // Puts the clock right on the end of the counting, however long opening the screen has taken.
    sandbox.SetClock(DateTime::FromDate(2027, 1, 8, 12));
    WaitUntilGone("Counting", 30);
    Wait(1);
    // The made-up 1,284 existed only in the player's table. A dash shows that it has been replaced
    // by a fresh answer.
    EXPECT_EQ(TextOf("PointsRankValue"), "-") << "it is still the rank from before the counting";
}

struct OverTest : EventScreensTest
{
    // Twenty seconds before event 1 closes for good, which brings up the window that sends the
    // player away.
    OverTest() : EventScreensTest(DateTime::FromDate(2027, 1, 22, 11, 59, 40)) {}
};

TEST_F(OverTest, NobodyStaysInAnEventThatHasEnded)
{
    Service<SceneLoaderManager>().OpenEventHomeScene(EventId{1});
    WaitForScene("EventHomeScene", 30);
    WaitFor(WithText("イベント終了"), 30);
    Wait(1);
    Screenshot("over");
    Tap(WithText("OK"));
    WaitUntilGone("EventHomeScene");
}

// Campaigns

TEST_F(EventScreensTest, ACampaignTellsWhatItOffers)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{2});
    WaitForScene("CampaignScene", 30);
    Wait(2);
    Screenshot("campaign");
    Tap("DetailButton");
    Wait(1);
    EXPECT_TRUE(IsVisible(WithText("カードの経験値1.5倍")));
    EXPECT_FALSE(IsVisible("OpenButton")) << "it is open already";
    Screenshot("details");
    CloseWindow();
    EXPECT_TRUE(Service<ICampaignUtil>().CanOpenCampaignDetail(CampaignDetailDisplayScene::Spin));
    Service<ICampaignUtil>().OpenCampaignDetail(Find("CampaignScene")->Get<PopUpContainer>(),
                                                CampaignDetailDisplayScene::Puzzle);
    Wait(1);
    // The second entry in the list, which belongs to another campaign than the one in front. Its
    // period is what the next line waits for.
    Tap("OpenButton[1]");
    WaitFor(WithText("2026.12.1 4:00 - 2029.12.31 4:00"), 30);
}

TEST_F(EventScreensTest, ABannerForAnEventLeadsToItsStages)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{2});
    WaitForScene("CampaignScene", 30);
    Wait(2);
    Tap("Banner[4]");
    WaitForScene("PuzzleMapTerminalScene", 30);
}

TEST_F(EventScreensTest, OnlyBelowOthersABannerStandsInTheMiddle)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{2});
    WaitForScene("CampaignScene", 30);
    auto* const creator = Find("CampaignScene")->GetInChildren<Campaign::CampaignBannerCreator>(true);
    engine::Node& content = *Find("Banner[0]")->Parent();
    const MstCampaignBanner banner{};
    // Fills the screen anew with the given number of banners and returns how far the last one
    // stands from the middle.
    const auto placeOfLast = [&](std::size_t count) {
        creator->Initializer(std::vector(count, &banner), {});
        return content.Children().back()->AnchoredPosition().x;
    };
    // Banners stand in pairs. A single one keeps its place on the left, the second goes to the
    // right, and the third, alone below the others, moves to the middle.
    EXPECT_LT(placeOfLast(1), 0);
    EXPECT_GT(placeOfLast(2), 0);
    EXPECT_EQ(placeOfLast(3), 0);
}

struct DaysAfterABirthdayTest : EventScreensTest
{
    // The party lasts from the 23rd to the 25th, so by the 28th it is over.
    DaysAfterABirthdayTest() : EventScreensTest(DateTime::FromDate(2026, 12, 28, 12)) {}
};

TEST_F(DaysAfterABirthdayTest, ThePlayerIsToldWhenThereIsNothingToCelebrate)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitFor(WithText("誕生日の前の日から次の日までです。"));
}

TEST_F(EventScreensTest, TapsOnABirthdayBringPresents)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitForScene("Campaign_BirthDayScene", 30);
    Wait(2);
    for (int i = 0; i < 8; ++i) {
        Tap("NiceButton");
        Wait(0.1);
    }
    EXPECT_EQ(TextOf("Count"), "8");
    Screenshot("taps");
    // The first eight taps have to be saved before the fault is set, so that only the request with
    // the last two is hit.
    WaitUntil("the taps are saved", [&] { return Birthday().TapCount == 8; });
    const std::uint32_t coins = Coins();
    // The request is carried out, but its answer gets lost. The game must find out by itself that
    // the present was given.
    sandbox.Fail("api/CharacterBirthdayTapCountSet", {.cut = SandboxFault::Cut::AfterWork});
    Tap("NiceButton");
    Tap("NiceButton");
    EXPECT_EQ(TextOf("Count"), "10");
    // No further taps are taken until the present has arrived.
    EXPECT_FALSE(Get<MainButton>("NiceButton").IsEnabled()) << "a present is on its way";
    WaitForScene("ItemReceiveScene", 10);
    Wait(1);
    Screenshot("present");
    EXPECT_GT(Coins(), coins) << "the present has come, though the answer that brought it was lost";
    EXPECT_TRUE(Birthday().ReceivedRewardDay1);
    // Ten taps earn one present, and the second day's must not be marked along with it.
    EXPECT_FALSE(Birthday().ReceivedRewardDay2);
}

struct BirthdayEveTest : EventScreensTest
{
    // Fifteen seconds before the birthday itself begins.
    BirthdayEveTest() : EventScreensTest(DateTime::FromDate(2026, 12, 23, 23, 59, 45)) {}
};

TEST_F(BirthdayEveTest, TheNextPresentCanBeEarnedFromMidnightOn)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitForScene("Campaign_BirthDayScene", 10);
    EXPECT_TRUE(IsVisible("Present2/Lock"));
    WaitUntilGone("Present2/Lock", 20);
    // Midnight opens one present only; the third waits for the day after.
    EXPECT_TRUE(IsVisible("Present3/Lock"));
}

struct EndOfBirthdayTest : EventScreensTest
{
    // Fifteen seconds before the last day of the party ends.
    EndOfBirthdayTest() : EventScreensTest(DateTime::FromDate(2026, 12, 25, 23, 59, 45)) {}
};

TEST_F(EndOfBirthdayTest, ThePartyEndsForWhoeverIsStillThere)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitForScene("Campaign_BirthDayScene", 10);
    WaitFor(WithText("誕生日の前の日から次の日までです。"), 20);
    Wait(1);
    Tap(WithText("OK"));
    WaitUntilGone("Campaign_BirthDayScene");
}

TEST_F(EventScreensTest, TheCharacterCalmsDownAfterAnAnswer)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitForScene("Campaign_BirthDayScene", 30);
    Wait(2);
    const auto face = [this] {
        const auto* const puppet =
            Find("Campaign_BirthDayScene")->GetInChildren<PuppetController>(true)->GetPuppet();
        // While one face fades into another, the coming one counts. Otherwise the old face would
        // be reported until the change is complete.
        return puppet->animator->Next(1) ? puppet->animator->Next(1)->name
                                         : puppet->animator->Current(1)->name;
    };
    Tap("NiceButton");
    Wait(1);
    EXPECT_EQ(face(), "exp_smile01");
    // The smile is not meant to last: without further taps the normal face has to return within
    // this time.
    Wait(8);
    EXPECT_EQ(face(), "exp_normal01");
}

TEST_F(EventScreensTest, TapsCountForThoseWhoLeaveAtOnce)
{
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{120});
    WaitForScene("Campaign_BirthDayScene", 30);
    Wait(2);
    Tap("NiceButton");
    Tap("NiceButton");
    // Leaves before the two taps had time to be saved, so leaving must not drop them.
    Service<ICampaignUtil>().CampaignSceneTransition(CampaignId{2});
    WaitForScene("CampaignScene", 30);
    WaitUntil("the taps are saved", [&] { return Birthday().TapCount == 2; });
}

TEST(BirthdayTaps, CountToTheLastOne)
{
    Campaign::BirthdayTaps taps;
    taps.Confirm(497);
    taps.Tap();
    // Send gives the new total and not the number of fresh taps: 497 confirmed and one tapped make
    // 498.
    EXPECT_EQ(taps.Send(), 498u);
    taps.Tap(); // While that is on its way.
    EXPECT_EQ(taps.Shown(), 499u);
    taps.Confirm(498);
    // Confirming 498 settles only what was sent. The tap made in the meantime stays fresh and
    // keeps the count at 499.
    EXPECT_EQ(taps.Shown(), 499u);
    EXPECT_EQ(taps.Send(), 499u);
    taps.TakeBack(); // It didn't arrive.
    // The tap that was sent counts as fresh again, so the next Send includes it.
    EXPECT_TRUE(taps.HasFresh());
    taps.Tap();
    taps.Tap();
    // 499 and two more taps would make 501, but the count stops at 500.
    EXPECT_EQ(taps.Shown(), 500u);
    EXPECT_EQ(taps.Send(), 500u);
}

} // namespace
