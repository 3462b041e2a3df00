/*
 * Lets a player log in on ten days in a row and checks which bonus screens come up, in which
 * order, and that home is reached after them. For each day the clock moves on, a new login fills
 * the stored login record, and GoHome taps through the screens and writes their names into told.
 * Changes to the record have to be made between the login and GoHome, as the screens are shown
 * after that. Further checks cover a rank-up after a play and bonuses with unknown ids.
 */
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

#include <array>
#include <set>

using namespace k7n;
using engine::DateTime;

namespace {

class TenDaysTest : public GameTest
{
protected:
    TenDaysTest() : GameTest({.clock = Noon(0)}) { Start("UiGallery"); }
    // Day 0 is 18 December and day 9 is the 27th, so the sum stays within the month. Being static,
    // it can be called for the base class before this object is built.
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
        told.clear();
        std::string last;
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
            // LoginBonusScene gets no tap and no entry in told; cut at "LoginBonusScene", its name
            // would leave nothing.
            if (front == "LoginBonusScene" || !HistoryManager::IsSceneLoadEnd())
                continue;
            // A screen is told once for as long as it stays in front. The same kind is told again
            // if another came between, as in "GeneralSpecial, SpecialSpecial, GeneralSpecial".
            if (last != front) {
                last = front;
                // "DailyLoginBonusScene" becomes "Daily". In "SupportPtScene" nothing is found,
                // find gives npos, and substr keeps the whole name.
                told += (told.empty() ? "" : ", ") + front.substr(0, front.find("LoginBonusScene"));
                // A new screen gets at least six rounds before its first tap; max keeps a longer
                // pause that a tap has already set.
                nextTap = std::max(nextTap, i + 6);
            }
            // The ribbon comes before the pause below, so it is tapped as soon as it is visible.
            if (IsVisible("LoginBonusRibbon/Curtain")) {
                Tap("LoginBonusRibbon/Curtain");
                nextTap = i + 8;
                continue;
            }
            // After a tap, the ribbon or the next screen needs a moment.
            if (i < nextTap)
                continue;
            // Set even if nothing can be tapped this time, so the next try comes eight rounds
            // later.
            nextTap = i + 8;
            // insert tells whether the name is new, so each screen is pictured once per test, over
            // all its days.
            if (pictures.insert(front).second)
                Screenshot(front);
            const std::string skip = front + "/SkipButton";
            const std::string close = front + "/CloseBtn";
            const std::string target = isImpatient && IsVisible(skip) ? skip
                                       : IsVisible(close)             ? close
                                                                      : front + "/Curtain";
            if (IsVisible(target))
                Tap(target);
        }
        EXPECT_EQ(calm, 8) << "never home, but at " << HistoryManager::GetLastLoadedSceneName();
    }

    std::string told; ///< After the last login, in its order.
    std::set<std::string> pictures;
};

} // namespace

TEST_F(TenDaysTest, EachLoginTellsItsBonusesAndLeadsHome)
{
    LogIn();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    SeeGachas();
    // 20 December is day 2, the one with "UserBirthday" in its row.
    Send<ProfileBirthdaySetAPI>({.BirthMonth = 12, .BirthDay = 20});

    constexpr std::array days{"Daily, GeneralSpecial",
                              "Daily, GeneralSpecial, SpecialSpecial, GeneralSpecial",
                              "UserBirthday, Daily, Total, GeneralSpecial, SpecialSpecial, GeneralSpecial",
                              "Daily, GeneralSpecial, SpecialSpecial, GeneralSpecial",
                              "Daily, GeneralSpecial, SupportPtScene",
                              "Daily, GeneralSpecial, CharacterBirthday",
                              "Daily, Total, GeneralSpecial, CharacterBirthday",
                              "Daily, GeneralSpecial, CharacterBirthday",
                              "Daily, GeneralSpecial",
                              "Daily, GeneralSpecial"};
    std::size_t presents = 0;
    for (int day = 0; day < 10; ++day) {
        sandbox.SetClock(Noon(day));
        // Day 0 uses the login from the start of the test.
        if (day > 0) {
            // Else the old day's session would lead back to the title.
            TimeManager::SetServerTime(Noon(day).Format("yyyy-MM-dd HH:mm:ss"));
            Service<IGameManager>().UpdateDate();
            LogInAgain();
        }
        if (day == 4) {
            // GetObject gives a value of its own, so the change counts only once SetObject has
            // stored it. It comes after the day's login, which would otherwise write over it, and
            // brings up SupportPtScene on this day.
            auto login = Util::GetObject<LoginData>(LoginRecordKey);
            login.SupportRentalCount = 2; // Others have played with the player's card.
            Util::SetObject(LoginRecordKey, login);
        }
        // Days 1, 4 and 7 are the impatient ones. Skipping must not change which screens come, so
        // the same table serves both ways.
        GoHome(day % 3 == 1);
        const std::size_t now = Service<IUserData>().PresentBoxRewardInfos.size();
        // Every login must leave more presents in the box than the day before; day 0 is measured
        // against none.
        EXPECT_GT(now, presents) << "day " << day;
        presents = now;
        EXPECT_EQ(told, days[static_cast<std::size_t>(day)]) << "day " << day;
    }

    // A play raises the rank.
    auto& results = Service<IResultUtil>();
    auto& params = *Service<IUserData>().ParamInfoUserTable;
    // Keeps the parameters from before the play, so it has to be called before the experience is
    // raised.
    results.CacheParameter();
    ParamInfo raised = *params.ParamInfo;
    raised.RankTotalExp += 3000;
    params.SetInfo(raised);
    bool isOver = false;
    // The end is reported through the callback, which sets isOver by reference; the flag therefore
    // has to live until the last wait is over.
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
    auto& results = login.LoginBonusSpecialResultList;
    // Put in front of the known ones, so a stop at the unknown bonus would also lose those behind
    // it. The unknown daily bonus leaves no entry in told either.
    results.insert(results.begin(), LoginBonusSpecialResult{.LoginBonusSpecialId = LoginBonusSpecialId{999}});
    Util::SetObject(LoginRecordKey, login);
    GoHome(false);
    EXPECT_EQ(told, "GeneralSpecial");
}
