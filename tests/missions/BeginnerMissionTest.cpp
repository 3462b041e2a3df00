/*
 * Plays the beginner missions, five days of tasks that each end in a reward to choose, with one
 * last reward after the fifth. The fixture logs in on 20 December with the tutorial done. Missions
 * are completed by calling the server directly, and rewards are taken either on the screen or by
 * the same kind of call. Passing to the next day takes a new clock and a new login. Two tests lose
 * an answer after the server has done its work and expect the screen to carry on.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using engine::DateTime;

namespace {

struct BeginnerMissionTest : GameTest
{
    const PlainHome home;
    BeginnerMissionTest() : GameTest({.clock = DateTime::FromDate(2026, 12, 20, 12)})
    {
        Start("HomeScene");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    }
    // Scans the master table for the missions of one day. Each gets sequence number 1, the step
    // that the calls below complete and claim.
    std::vector<MissionIdentifier> MissionsOf(std::uint8_t day)
    {
        std::vector<MissionIdentifier> missions;
        for (const MstMission& mission : Service<ITable>().MstMissionTable->All()) {
            if (mission.BeginnerMissionDay == day)
                missions.push_back({mission.MissionId, MissionSequenceNo{1}});
        }
        return missions;
    }
    /// As the server sees the player do everything that a day asks for.
    void DoMissionsOf(std::uint8_t day)
    {
        MissionCompleteInParam done;
        for (const MissionIdentifier& mission : MissionsOf(day))
            done.MissionIdentifiers.push_back(mission);
        Send<MissionCompleteAPI>(std::move(done));
    }
    // Does without the screen what a player does there: first the rewards of the day's missions,
    // then the day's own reward. The missions must have been completed before.
    void ReceiveRewardsOf(std::uint8_t day)
    {
        MissionGetRewardInParam rewards;
        for (const MissionIdentifier& mission : MissionsOf(day))
            rewards.MissionIdentifiers.push_back(mission);
        Send<MissionGetRewardAPI>(std::move(rewards));
        Send<BeginnerMissionGetRewardAPI>(BeginnerMissionGetRewardInParam{day, 1});
    }
    // Moves the sandbox's clock and the client's idea of the server time to the same moment before
    // it logs in, so that both agree on the day.
    void LogInOn(DateTime day)
    {
        sandbox.SetClock(day);
        // Else the old day's session would lead back to the title.
        TimeManager::SetServerTime(day.Format("yyyy-MM-dd HH:mm:ss"));
        Service<IGameManager>().UpdateDate();
        auto& accounts = Service<IAccountUtil>();
        const auto login = accounts.Login();
        WaitUntil("the login", [&] { return login.IsDone(); });
    }
    void OpenScreen()
    {
        Service<SceneLoaderManager>().OpenBeginnerMissionScene();
        WaitForScene("BeginnerMissionScene");
        Wait(1.5);
    }
};

} // namespace

TEST_F(BeginnerMissionTest, FiveDaysEndWithTheLastReward)
{
    for (std::uint8_t day = 1; day <= 5; ++day) {
        const std::string today = "Day" + std::to_string(day);
        DoMissionsOf(day);
        OpenScreen();
        if (day == 1)
            Screenshot("Ready");
        EXPECT_TRUE(Get<SimpleToggle>(today).IsOn()); // A day with something to take comes first.
        // Takes the rewards of the single missions. The day's own reward is not among them, as it
        // needs a choice, which follows below.
        Tap("BeginnerMissionScene/ReceiveAllButton");
        WaitFor("OkBtn");
        Wait(2);
        if (day == 1)
            Screenshot("Received");
        Tap("OkBtn");
        WaitUntilGone("OkBtn");
        Wait(1);
        Tap("Missions/Card[0]/ReceiveButton"); // The day's own reward has moved to the front.
        Wait(0.5);
        // Picks one of the rewards on offer; OkButton then confirms the choice.
        Tap("Rewards/ContentBasePrefab[1]");
        Wait(0.3);
        if (day == 1)
            Screenshot("Choice");
        Tap("OkButton");
        WaitForScene("ItemReceiveScene");
        Wait(1);
        Tap("ItemReceiveScene/SingleOk");
        WaitUntilGone("ItemReceiveScene");
        Wait(2);
        if (day == 1)
            Screenshot("Done");
        // The last day stays on the screen, where the final reward has now appeared and is
        // accepted below.
        if (day == 5)
            break;
        HistoryManager::ReturnScene().Forget();
        WaitForScene("HomeScene");
        // The first day is played on the 20th, so day 1 is followed by a login on the 21st and day
        // 4 by one on the 24th.
        LogInOn(DateTime::FromDate(2026, 12, 20 + day, 12));
    }
    Screenshot("Complete");
    Tap("Foot/OkButton");
    Wait(1);
    EXPECT_TRUE(IsVisible("Complete"));
    Screenshot("Banner");
}

TEST_F(BeginnerMissionTest, AChoiceWhoseAnswerIsLostIsMadeAllTheSame)
{
    DoMissionsOf(1);
    OpenScreen();
    Tap("BeginnerMissionScene/ReceiveAllButton");
    WaitFor("OkBtn");
    Wait(2);
    Tap("OkBtn");
    WaitUntilGone("OkBtn");
    Wait(1);
    Tap("Missions/Card[0]/ReceiveButton");
    Wait(0.5);
    Tap("Rewards/ContentBasePrefab[1]");
    Wait(0.3);
    // Set only now, so that the missions' rewards above arrive normally and just the choice loses
    // its answer.
    sandbox.Fail("api/BeginnerMissionGetReward", {.cut = SandboxFault::Cut::AfterWork});
    Tap("OkButton");
    WaitFor("Window/Button2");
    Wait(0.5);
    Tap("Window/Button2");
    WaitUntilGone("Rewards");
    Wait(1);
    Screenshot("Lost");
    // The server had already granted the reward. The card must therefore count as received and not
    // offer it a second time.
    EXPECT_FALSE(IsVisible("Missions/Card[0]/ReceiveButton"));
}

TEST_F(BeginnerMissionTest, TheLastRewardIsShownThoughItsAnswerIsLost)
{
    // All five days are settled by server calls on the starting date, so neither the clock nor the
    // screen is needed until the last reward.
    for (std::uint8_t day = 1; day <= 5; ++day) {
        DoMissionsOf(day);
        ReceiveRewardsOf(day);
    }
    // Has to be in place before the screen opens, because the request goes out during the opening,
    // without a tap. That is also why the error window is awaited here and OpenScreen is not used.
    sandbox.Fail("api/BeginnerMissionComplete", {.cut = SandboxFault::Cut::AfterWork});
    Service<SceneLoaderManager>().OpenBeginnerMissionScene();
    WaitFor("Window/Button2");
    Wait(0.5);
    Tap("Window/Button2");
    WaitFor("Foot/OkButton");
    Wait(1);
    Screenshot("LastReward");
    Tap("Foot/OkButton");
    Wait(1);
    EXPECT_TRUE(IsVisible("Complete"));
}
