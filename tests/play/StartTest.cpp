/*
 * Plays the opening of the game and the layers drawn over its scenes: logo, warning, stacked
 * windows, a transition, a balloon and curtains. Each test calls Start, lets game time pass in
 * measured waits, and then looks at the scene history, at what is visible or at what sounds. The
 * order of waits and taps is the test itself, since a tap too early must do nothing and the same
 * tap later must lead on.
 */
#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct StartTest : GameTest
{
    const PlainHome home;
    /// Whether anybody of the cast says this line.
    static bool IsSaid(localVoiceType line)
    {
        // The cue's name depends on the character, and the test doesn't know who speaks, so ids 1
        // to 21 are tried until one cue has a player.
        for (std::uint32_t id = 1; id <= 21; ++id) {
            const std::string cue = Util::GetLocalVoiceFileName(line, static_cast<CharacterId>(id));
            if (!AudioManager::Instance->GetSoundPlayerList(cue).empty())
                return true;
        }
        return false;
    }
};

} // namespace

TEST_F(StartTest, TheLogoLeadsToTheTitle)
{
    Start();
    Wait(1.2);
    Screenshot("logo");
    EXPECT_FALSE(IsSaid(localVoiceType::Wexo));
    // Checked at 1.2 and at 1.7 seconds, so the voice has to begin between the two.
    Wait(0.5);
    EXPECT_TRUE(IsSaid(localVoiceType::Wexo));
    Wait(3.5);
    EXPECT_TRUE(IsVisible("WaringMessageCanvasGroup"));
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "Splash");
    WaitForScene("TitleScene", 4);
}

TEST_F(StartTest, ATapLeadsToTheWarningAndOn)
{
    Start();
    // The waits add up, so these taps fall at about 0.1 and 1.0 seconds.
    for (const double time : {0.1, 0.9}) {
        Wait(time);
        Tap("SkipButton"); // The warning isn't there yet.
    }
    Wait(3);
    Tap("SkipButton"); // To where it has come up.
    Wait(0.5);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "Splash");
    Tap("SkipButton");
    WaitForScene("TitleScene", 1);
    EXPECT_EQ(HistoryManager::Entries().size(), 2U);
}

TEST_F(StartTest, ScreensOpenOverOneAnotherAndClose)
{
    Start("HomeScene");
    auto& facade = Service<SceneLoaderManager>();
    facade.OpenScene("BlankScene", LoadSceneMode::Single);
    Wait(0.2);
    Screenshot("curtain");
    WaitForScene("BlankScene");
    facade.OpenScene("BlankWindowScene", LoadSceneMode::Additive);
    WaitForScene("BlankWindowScene");
    // Forget leaves the return running by itself, and the wait below sees it through. The window
    // on top closes first, and only the second return brings the home screen back.
    HistoryManager::ReturnScene().Forget();
    WaitForScene("BlankScene");
    HistoryManager::ReturnScene().Forget();
    WaitForScene("HomeScene");
}

TEST_F(StartTest, ATransitionCoversTheChange)
{
    Start("HomeScene");
    int calls = 0;
    Service<SceneLoaderManager>().OpenTargetSceneWithAdditiveTransition(engine::Lasting([&] {
        ++calls;
        Screenshot("covered");
    }));
    // At 0.3 seconds the transition is on record but the callback hasn't run. By 2.3 seconds it
    // must have run exactly once.
    Wait(0.3);
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "AdditiveSceneTransitionAnimationScene");
    Wait(2);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "HomeScene"); // Nothing else has opened.
}

TEST_F(StartTest, ABalloonTellsAboutWhatIsHeld)
{
    Start("HomeScene");
    auto& balloons = Service<IOverScenePopUp>();
    const OverScenePopUpData drink{
        "ひとくちドリンク", "スタミナが30回復する、さわやかなドリンク。",
        OverScenePopUpData::ItemDetailC_Dash{9'999'999, engine::DateTime::FromDate(2030, 1, 5)}};
    const auto placeOf = [&](engine::Vec2 touch) {
        balloons.OpenOverScenePopUp(touch, drink);
        Wait(0.5);
        return Find("Balloon")->LocalPosition();
    };
    EXPECT_NEAR(placeOf({1500, 450}).x, 400, 0.1); // 700 from the middle, less 300.
    EXPECT_EQ(TextOf("PosessionText"), "9,999,999+");
    Screenshot("balloon");
    balloons.CloseOverScenePopUp();
    WaitUntilGone("Balloon");
    // The mirror of the first touch: 100 is 700 left of the middle at 800, and 300 back gives
    // -400.
    const engine::Vec2 low = placeOf({100, 10});
    EXPECT_NEAR(low.x, -400, 0.1);
    EXPECT_GT(low.y, -250);
    balloons.CloseOverScenePopUp();
    WaitUntilGone("Balloon");

    // The third argument is the object being held. Nobody closes this balloon: it must go when the
    // scene change takes that object away.
    balloons.OpenOverScenePopUp({800, 450}, drink, Find("CloseButton"));
    Service<SceneLoaderManager>().OpenScene("BlankScene", engine::LoadSceneMode::Single);
    WaitForScene("BlankScene"); // The finger is still down, but what it held is gone.
    WaitUntilGone("Balloon");
    Wait(1);
    Tap("CloseButton");
}

TEST_F(StartTest, EveryCurtainRisesAndFalls)
{
    Start("HomeScene");
    auto& overlay = Service<IShortDownLoadView>();
    using Type = ShortDownLoadType;
    const std::pair<Type, std::string> kinds[]{
        {Type::Tips_Loading, "Tips"}, {Type::LoadingBar, "Bar"}, {Type::Loading, "Loading"}};
    for (const auto& [type, name] : kinds) {
        overlay.Show(type, true).Forget();
        overlay.ProgressBar(0.4F, type == Type::LoadingBar, true);
        Wait(1);
        Screenshot(name);
        // One overlay serves all three kinds, so its bar is put back before the next turn.
        overlay.ProgressBar(0, false, false);
        overlay.Show(type, false).Forget();
        Wait(1);
        Tap("CloseButton"); // Of the home screen, which is in reach again.
    }
}
