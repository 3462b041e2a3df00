/*
 * Tests the mission list: its tabs and badges, claiming one reward or all, its scroll position and
 * the list of a single event. The fixture logs in on the home screen. Missions are completed by a
 * server call before the list is opened, and the tests then read the first row and the tab's badge
 * to see what a claim has changed. Refused claims and lost answers are produced by the sandbox.
 * LookAtACard leaves the list for another scene and comes back, for the tests about scrolling.
 */
#include "client/frame/CardData.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "game/missions/MissionRows.h"
#include "game/missions/RewardDetail.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Missions.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct MissionListTest : GameTest
{
    const PlainHome home;
    MissionListTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)})
    {
        Start("HomeScene");
        LogIn();
    }
    // Tells the server that the mission's first step is done. The tests call it before OpenList,
    // so the list already shows the reward as ready.
    void Complete(std::uint32_t mission)
    {
        Send<MissionCompleteAPI>(
            MissionCompleteInParam{{MissionIdentifier{MissionId{mission}, MissionSequenceNo{1}}}});
    }
    void LookAtACard()
    {
        // The way back goes through the card's own button. It returns to the mission list, so the
        // list has to be open beforehand.
        Service<SceneLoaderManager>().OpenCardDetailsScene(
            engine::New<PresentBoxCardData>(CharacterCardId{12}));
        WaitForScene("CardDetailsScene", 30);
        Wait(1);
        Tap("CardDetailsScene/BackBtn");
        WaitForScene("MissionListScene");
        Wait(1.5);
    }
    void OpenList(Home::MissionSceneTab tab = Home::MissionSceneTab::None)
    {
        Service<SceneLoaderManager>().OpenMissionListScene(tab);
        WaitForScene("MissionListScene");
        Wait(1.5);
    }
};

} // namespace

TEST_F(MissionListTest, ARewardIsReceivedAndItsRowLeaves)
{
    Complete(3);
    Complete(2);
    OpenList();
    Screenshot("Daily");
    // Reads the first row anew at each call. Rows are found by position, so once a reward is taken
    // the same path names the next mission.
    const auto row = [this] { return TextOf("Missions/ContentBasePrefab[0]/TitleText"); };
    EXPECT_EQ(row(), "ログインする");
    // Two missions were completed above and the badge shows 3, so one more was ready already.
    // Taking one reward leaves 2.
    EXPECT_EQ(TextOf("DailyTab/Badge"), "3");
    Tap("Missions/ContentBasePrefab[0]/ReceiveButton");
    WaitForScene("ItemReceiveScene");
    Wait(1);
    Screenshot("Reward");
    EXPECT_EQ(TextOf("DailyTab/Badge"), "2"); // At once; the row leaves after the window.
    Tap("ItemReceiveScene/SingleOk");
    WaitUntilGone("ItemReceiveScene");
    WaitUntil("the next row", [&] { return row() != "ログインする"; });
    Wait(0.5);
    Screenshot("Received");
    Tap("MainTab");
    Wait(1);
    Screenshot("Main");
    Tap("AchievementTab");
    Wait(1);
    Screenshot("Achievement");
    Tap("SpecialTab");
    Wait(1);
    Screenshot("Special");
    Tap("Campaigns/ContentBasePrefab[0]");
    Wait(1);
    Screenshot("Campaign");
    Tap("PassTab");
    Wait(1);
    Screenshot("Pass");
}

TEST_F(MissionListTest, APinStaysARiddleUntilItIsReceived)
{
    constexpr DirectRewardGroupId pin{201};
    OpenList();
    const std::string reward = "Missions/ContentBasePrefab[0]/Reward";
    // Puts the pin into the first row by a direct call. Nothing has been received, so the question
    // mark has to cover it.
    Get<Home::MissionRewardContent>(reward).ShowReward(pin, {}, Home::HonorLook::Sign);
    EXPECT_TRUE(IsVisible(reward + "/PinIcon/Question"));
}

TEST_F(MissionListTest, WhoComesBackFindsTheListWhereItWas)
{
    OpenList(Home::MissionSceneTab::Main);
    Drag("Missions", {0, 300});
    Wait(4); // It glides on for a while.
    const auto place = [&] { return Get<Home::MissionContentLoop>("Missions").GetContentPosY(); };
    const float before = place();
    // Makes sure that the list has really moved. At the top, the comparison below would also hold
    // for a list that had forgotten its place.
    ASSERT_GT(before, 100);
    LookAtACard();
    EXPECT_EQ(place(), before);
    // Something that was done meanwhile shows, too.
    Tap("SpecialTab");
    Wait(0.5);
    Tap("Campaigns/ContentBasePrefab[0]");
    Wait(0.5);
    EXPECT_TRUE(IsVisible("Missions"));
    // Tapping the tab again while a campaign's missions are shown leads back to the list of
    // campaigns.
    Tap("SpecialTab");
    Wait(0.5);
    EXPECT_TRUE(IsVisible("Campaigns"));
}

TEST_F(MissionListTest, ACampaignOpensAtItsTop)
{
    OpenList(Home::MissionSceneTab::Main);
    Drag("Missions", {0, 300});
    Wait(4);
    Tap("SpecialTab");
    Wait(0.5);
    // The main tab was left scrolled down, and the list is then rebuilt on the special tab. The
    // remembered position must not carry over to the campaign opened next, which starts at 0.
    LookAtACard();
    Tap("Campaigns/ContentBasePrefab[0]");
    Wait(0.5);
    EXPECT_EQ(Get<Home::MissionContentLoop>("Missions").GetContentPosY(), 0);
}

TEST_F(MissionListTest, AnEventHasAListOfItsOwn)
{
    Service<SceneLoaderManager>().OpenMissionListSceneAtEvent(EventId{1});
    WaitForScene("MissionListScene");
    Wait(1.5);
    Screenshot("Event");
    // A list opened for one event leaves out the tab for special missions.
    EXPECT_FALSE(IsVisible("SpecialTab"));
    Tap("BackButton");
    WaitUntilGone("MissionListScene");
}

TEST_F(MissionListTest, AFailedClaimChangesNothingAndAllCanBeClaimedAtOnce)
{
    Complete(3);
    Complete(2);
    OpenList();
    // Here the server refuses the claim instead of losing its answer, so nothing is granted and
    // the badge stays at 3. The fault is used up by this one request, and the second try goes
    // through.
    sandbox.Fail("api/MissionGetReward", {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
    Tap("ReceiveAllButton");
    Wait(1.5);
    Screenshot("Refused");
    EXPECT_FALSE(IsVisible("ItemReceiveScene"));
    Tap(WithText("閉じる"));
    Wait(1);
    EXPECT_EQ(TextOf("DailyTab/Badge"), "3");
    Tap("ReceiveAllButton");
    WaitForScene("ItemReceiveScene");
    Wait(2);
    Screenshot("All");
    Tap(WithText("OK"));
    WaitUntilGone("ItemReceiveScene");
    Wait(1);
    Screenshot("After");
    // With all three rewards taken the badge disappears instead of showing a zero.
    EXPECT_FALSE(IsVisible("DailyTab/Badge"));
}

TEST_F(MissionListTest, AClaimWhoseAnswerIsLostShowsWhatIsLeft)
{
    Complete(3);
    Complete(2);
    OpenList();
    // The server grants the reward, but the client sees an error. No reward window can be
    // expected, and the list has to be loaded again to learn what is left.
    sandbox.Fail("api/MissionGetReward", {.cut = SandboxFault::Cut::AfterWork});
    Tap("Missions/ContentBasePrefab[0]/ReceiveButton");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Tap(WithText("閉じる"));
    // The loading sign has to be seen before its end is awaited. Otherwise the wait for it to
    // vanish could pass before the reload has begun, and the old row would be read.
    WaitFor(WithText("NOW LOADING"));
    WaitUntilGone(WithText("NOW LOADING"));
    Wait(1);
    EXPECT_NE(TextOf("Missions/ContentBasePrefab[0]/TitleText"), "ログインする");
    EXPECT_EQ(TextOf("DailyTab/Badge"), "2");
}
