#include "client/frame/HistoryManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/net/LoginRecord.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/messages/Items.h"
#include "schema/messages/Login.h"
#include "schema/messages/Player.h"
#include "schema/messages/Profile.h"
#include "tests/play/GameTest.h"

#include <map>
#include <set>

using namespace k7n;
using engine::DateTime;

namespace {

class TenDaysTest : public GameTest
{
protected:
    TenDaysTest() : GameTest({.clock = Noon(0)}) { Start("UiGallery"); }
    static DateTime Noon(int day) { return DateTime::FromDate(2026, 12, 18 + day, 12); }

    void LogInAgain()
    {
        const auto enter = [&]() -> Task<> {
            EXPECT_TRUE((co_await Service<IAccountUtil>().Login()).result);
        };
        const Task<> entering = enter();
        WaitUntil("the login", [&] { return entering.IsDone(); });
    }
    /// Through all that is told after a login. On some days nobody waits for it.
    void GoHome(bool isImpatient)
    {
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitFor("HomeScene", 30);
        int calm = 0;
        int nextTap = 0;
        for (int i = 0; i < 600 && calm < 8; ++i) {
            Wait(0.25);
            const std::string front = HistoryManager::GetLastLoadedSceneName();
            if (front == "HomeScene") {
                ++calm;
                continue;
            }
            calm = 0;
            if (front == "LoginBonusScene" || !HistoryManager::IsSceneLoadEnd())
                continue;
            if (seenLast != front) {
                ++seen[seenLast = front];
                nextTap = std::max(nextTap, i + 6);
            }
            if (IsVisible("LoginBonusRibbon/Curtain")) {
                Tap("LoginBonusRibbon/Curtain");
                nextTap = i + 8;
                continue;
            }
            // After a tap, the ribbon or the next screen needs a moment.
            if (i < nextTap)
                continue;
            nextTap = i + 8;
            if (pictures.insert(front).second)
                Screenshot(front);
            const std::string skip = front + "/SkipButton";
            const std::string target = isImpatient && IsVisible(skip) ? skip : front + "/Curtain";
            if (IsVisible(target))
                Tap(target);
        }
        EXPECT_EQ(calm, 8) << "never home, but at " << HistoryManager::GetLastLoadedSceneName();
        seenLast.clear();
    }

    std::map<std::string, int> seen;
    std::string seenLast;
    std::set<std::string> pictures;
};

} // namespace

TEST_F(TenDaysTest, EachLoginTellsItsBonusesAndLeadsHome)
{
    LogIn();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    SeeGachas();
    Send<ProfileBirthdaySetAPI>({.BirthMonth = 12, .BirthDay = 20});

    std::size_t presents = 0;
    for (int day = 0; day < 10; ++day) {
        sandbox.SetClock(Noon(day));
        if (day > 0) {
            // Else the old day's session would lead back to the title.
            TimeManager::SetServerTime(Noon(day).Format("yyyy-MM-dd HH:mm:ss"));
            Service<IGameManager>().UpdateDate();
            LogInAgain();
        }
        GoHome(day % 3 == 1);
        const std::size_t now = Service<IUserData>().PresentBoxRewardInfos.size();
        EXPECT_GT(now, presents) << "day " << day;
        presents = now;
    }
    EXPECT_EQ(seen["DailyLoginBonusScene"], 10);
    EXPECT_EQ(seen["TotalLoginBonusScene"], 2);
    EXPECT_GE(seen["GeneralSpecialLoginBonusScene"], 10);
    EXPECT_EQ(seen["SpecialSpecialLoginBonusScene"], 3);
    EXPECT_EQ(seen["CharacterBirthdayLoginBonusScene"], 3);
    EXPECT_EQ(seen["UserBirthdayLoginBonusScene"], 1);

    // A play raises the rank.
    auto& results = Service<IResultUtil>();
    auto& params = *Service<IUserData>().ParamInfoUserTable;
    results.CacheParameter();
    ParamInfo raised = *params.ParamInfo;
    raised.RankTotalExp += 3000;
    params.SetInfo(raised);
    bool isOver = false;
    results.LoadResultProcess({ResultSceneType::RankUp}, false, engine::Lasting([&] { isOver = true; }));
    WaitForScene("RankUpScene", 20);
    Wait(2);
    Screenshot("RankUp");
    Tap("RankUpScene/Curtain");
    WaitForScene("ItemReceiveScene", 20);
    Wait(1);
    Tap("ItemReceiveScene/SingleOk");
    WaitUntil("the end", [&] { return isOver; });
}

TEST_F(TenDaysTest, BonusesThatNobodyKnowsDontHoldThePlayerUp)
{
    LogIn();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    SeeGachas();
    auto login = Util::GetObject<LoginData>(LoginRecordKey);
    login.LoginBonusDailyId = LoginBonusDailyId{999};
    Util::SetObject(LoginRecordKey, login);
    auto& results = Service<IUserData>().LoginBonusResult->LoginBonusSpecialResults;
    results.insert(results.begin(), LoginBonusSpecialResult{.LoginBonusSpecialId = LoginBonusSpecialId{999}});
    GoHome(false);
    EXPECT_GE(seen["GeneralSpecialLoginBonusScene"], 1);
}
