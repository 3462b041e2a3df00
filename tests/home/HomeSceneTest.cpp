/*
 * Plays the home screen in the running game and checks who speaks, what is shown and which scenes
 * follow. The tests log in, open the home screen through the scene loader, then tap and wait as a
 * player would. Those that expect login bonuses leave out SeeNews; the others call it before going
 * home. Moments that depend on the date or hour set the clock before the screen opens.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/draw/Graphic.h"
#include "schema/ITable.h"
#include "schema/messages/Home.h"
#include "tests/harness/Sanitizers.h"
#include "tests/harness/WorkTime.h"
#include "tests/play/GameTest.h"

#include <algorithm>
#include <array>
#include <cstdio>

using namespace k7n;
using engine::DateTime;

namespace {

class HomeSceneTest : public GameTest
{
protected:
    HomeSceneTest() : GameTest({.clock = DateTime::FromDate(2026, 12, 24, 12)}) { Start("UiGallery"); }
    void GoHome()
    {
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitFor("HomeScene", 20);
    }
    // Sets two different characters before the screen opens, so that the left and the right one
    // can both be tapped and speak.
    void GoHomeToTwo()
    {
        LogIn();
        SeeNews();
        auto& setting = *Service<IUserData>().HomeSettingInfo;
        setting.HomeSettingTypeCode = HomeSettingTypeCode::Model;
        setting.LeftCharacterId = CharacterId{1};
        setting.RightCharacterId = CharacterId{2};
        GoHome();
    }
};

} // namespace

TEST_F(HomeSceneTest, SomebodyIsAtHome)
{
    // The phone's local time is set apart from the game's clock, which stays at noon on 24
    // December.
    phone->localTime = DateTime::FromDate(2026, 4, 1, 21, 48);
    LogIn();
    SeeNews();
    GoHome();
    WaitFor("WordsRight/VoiceText", 20);
    Wait(1);
    Screenshot("Night");
}

TEST_F(HomeSceneTest, EveryCampaignIsToldAtOnce)
{
    sandbox.SetClock(DateTime::FromDate(2027, 5, 10, 12)); // The anniversary.
    LogIn();
    SeeNews();
    GoHome();
    const std::array ways = {"CardButton/Campaign", "GachaButton/Campaign", "StoryButton/Campaign",
                             "PuzzleButton/Campaign"};
    for (const char* way : ways)
        WaitFor(way, 20);
    // The waits above pass even if the signs take turns. This asks for all four at the same
    // moment.
    EXPECT_TRUE(std::ranges::all_of(ways, [this](const char* way) { return IsVisible(way); }));
    Wait(2);
    Screenshot("Campaigns");
}

TEST_F(HomeSceneTest, ATapOnTheTitleLeadsHomeInLessThanTwoSeconds)
{
    LogIn();
    SeeNews();
    GoHome();
    Wait(2); // The pictures are on the device now.
    // On a busy machine, even a thread's own time can be long: one of several rounds has to be quick.
    double least = 100;
    // Ends at the first round below 2: after 2.3 and 1.8, least is 1.8 and no third round follows.
    // It starts at 100 so that the first result replaces it. With sanitizers, one round only
    // checks that the way home works.
    for (int round = 0; round < (HasSanitizers ? 1 : 4) && least >= 2; ++round) {
        Service<SceneLoaderManager>().OpenScene("TitleScene", LoadSceneMode::Single);
        WaitForScene("TitleScene", 30);
        // Before the clocks start, so this pause isn't counted.
        Wait(8);
        Tap("TapToStartButton");
        const double started = engine::Loop::Get().UnscaledTime();
        const double work = WorkTime();
        WaitFor("WordsRight/VoiceText", 10); // Somebody is there, and greets.
        // What the player sees moving, and what the game computes meanwhile, as if the two never overlapped.
        const double shown = engine::Loop::Get().UnscaledTime() - started;
        const double computed = WorkTime() - work;
        std::printf("home after %.2f s and %.2f s of work\n", shown, computed);
        // The sum is the stricter measure: 0.9 shown and 0.7 computed count as 1.6, even if they
        // ran side by side.
        least = std::min(least, shown + computed);
    }
    if (!HasSanitizers) // With them, everything takes many times as long.
        EXPECT_LT(least, 2);
}

TEST_F(HomeSceneTest, LightFollowsTheHour)
{
    phone->localTime = DateTime::FromDate(2026, 4, 1, 8, 12);
    LogIn();
    SeeNews();
    GoHome();
    WaitFor("WordsRight/VoiceText", 20);
    Wait(1);
    Screenshot("Morning");
    // Changed while the home screen is open; the second picture is taken after it has been opened
    // again.
    phone->localTime = DateTime::FromDate(2026, 4, 1, 17, 30);
    Tap("PuppetButton");
    Wait(1);
    GoHome();
    Wait(2);
    Screenshot("Evening");
}

TEST_F(HomeSceneTest, WhoWasCutOffSpeaksAgainAfterTheSetting)
{
    LogIn();
    SeeNews();
    Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::HomeSetting).Forget();
    GoHome();
    WaitFor("WordsRight/VoiceText", 20);
    Wait(1);
    Tap("HomeSettingButton");
    WaitForScene("HomeSettingScene", 20);
    Wait(2);
    // The words must be gone first, or the last wait would be met by those from before.
    ASSERT_FALSE(IsVisible("WordsRight/VoiceText"));
    Tap("HomeSettingScene/CloseBtn");
    WaitFor("WordsRight/VoiceText", 20);
}

TEST_F(HomeSceneTest, TwoTalkButNotBelowAnotherScreen)
{
    GoHomeToTwo();
    WaitFor("LeftPuppetButton", 20);
    Wait(3);
    // Puts the stored voice state back to the same values each time, so that both rounds start
    // alike.
    const auto talk = [&] {
        Util::SaveInt("home_voice_is_greeting", 0); // It may still be to come.
        Util::SaveDictValue("home_played_voice", CharacterId{1},
                            std::pair(HomeVoiceCategory::NormalDuo, std::int32_t{0}));
        Tap("LeftPuppetButton");
        WaitFor("WordsOfLeft/VoiceText", 5);
    };
    talk();
    WaitFor("WordsOfRight/VoiceText", 15);
    // An answer left over from the first round would fail the checks below.
    WaitUntil(
        "silence", [&] { return !IsVisible("WordsOfRight/VoiceText"); }, 15);
    // The first round has shown that an answer comes, so silence in this one is due to the screen
    // above.
    talk();
    Service<SceneLoaderManager>().OpenScene("PresentBoxScene", LoadSceneMode::Additive);
    WaitForScene("PresentBoxScene", 20);
    // Watches for 40 times 0.25, which is 10 in all. A single look at the end would miss words
    // that came and went.
    for (int i = 0; i < 40; ++i) {
        Wait(0.25);
        ASSERT_FALSE(IsVisible("WordsOfRight/VoiceText"));
    }
}

TEST_F(HomeSceneTest, WhoeverIsTappedBeforeTheGreetingHasTheWord)
{
    GoHomeToTwo();
    WaitFor("RightPuppetButton", 20);
    Tap("LeftPuppetButton");
    // Waits for either one, so that a greeting from the right that comes first is caught by the
    // check below.
    WaitUntil(
        "somebody speaks",
        [&] { return IsVisible("WordsOfLeft/VoiceText") || IsVisible("WordsOfRight/VoiceText"); }, 10);
    EXPECT_TRUE(IsVisible("WordsOfLeft/VoiceText"));
}

TEST_F(HomeSceneTest, BonusesComeOneAfterAnother)
{
    LogIn();
    GoHome();
    WaitForScene("DailyLoginBonusScene", 20);
    Wait(3);
    Screenshot("Daily");
    Tap("DailyLoginBonusScene/Curtain");
    WaitFor("LoginBonusRibbon", 5);
    Wait(1);
    Screenshot("Ribbon");
    Tap("LoginBonusRibbon/Curtain");
    WaitForScene("GeneralSpecialLoginBonusScene", 20);
    Wait(3);
    Screenshot("Next");
}

TEST_F(HomeSceneTest, ThePlaceStaysHiddenUntilTheBonusesCoverIt)
{
    LogIn();
    GoHome();
    WaitFor("LoginBonusScene/Black", 20);
    const auto* black = Find("LoginBonusScene/Black")->Get<engine::Graphic>();
    // Goes frame by frame while the black fades in: the place has to be there until alpha reaches
    // 1, and gone shortly after.
    while (black->GetColor().a < 1) {
        ASSERT_TRUE(IsVisible("HomeScene/Night"));
        Wait(1 / 60.0F);
    }
    Wait(0.1F);
    EXPECT_FALSE(IsVisible("HomeScene/Night"));
}

TEST_F(HomeSceneTest, NoBonusFollowsThePlayerToTheTitle)
{
    LogIn();
    GoHome();
    WaitForScene("DailyLoginBonusScene", 20);
    Service<SceneLoaderManager>().OpenScene("TitleScene", LoadSceneMode::Single);
    WaitForScene("TitleScene");
    // Time for a bonus still under way to open late. The last loaded scene would then no longer be
    // the title.
    Wait(20);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "TitleScene");
}

TEST_F(HomeSceneTest, WhoIsReplacedLeavesTheBonusesToTheNext)
{
    LogIn();
    GoHome();
    // Replaces the first home screen while its bonuses may still be on their way.
    GoHome();
    WaitForScene("DailyLoginBonusScene", 30);
    Wait(3);
    // Two would mean that both screens opened the bonuses, none that neither did.
    EXPECT_EQ(std::ranges::count(HistoryManager::GetCurrentAdditiveSceneNameList(), "LoginBonusScene"), 1);
    Tap("DailyLoginBonusScene/SkipButton");
    Wait(1);
    Tap("LoginBonusRibbon/Curtain");
    WaitForScene("GeneralSpecialLoginBonusScene", 20);
}
