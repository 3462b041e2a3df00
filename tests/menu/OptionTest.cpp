/*
 * Exercises the options screen: its switches, volumes, story voices and cache clearing.
 * OpenOptions opens a page and hands over a callback that counts closings; Leave taps a button and
 * waits for that count to rise. OK saves what was changed and Cancel brings the old volumes back.
 * The tests look at the result from outside the screen, in the user data, the audio manager and
 * the voice cache, after first building a home and logging in.
 */
#include "client/assets/Loaders.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Settings.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct OptionTest : GameTest
{
    OptionTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}
    void OpenOptions(VolumeType page = VolumeType::System)
    {
        // The callback holds on to this fixture and counts each time the screen closes, which
        // Leave relies on.
        Service<SceneLoaderManager>().OpenOptionMenuScene(page, {}, engine::Lasting([this] { ++closed; }));
        WaitForScene("OptionScene");
        Wait(0.5);
    }
    void Leave(const char* button)
    {
        // Read before the tap. A test may open the options twice, so what matters is that the
        // count grows, not that it is above zero.
        const int before = closed;
        Tap(std::string("OptionScene/") + button);
        WaitUntil("the options have closed", [&] { return closed > before; });
        EXPECT_FALSE(IsVisible("OptionScene"));
    }
    int closed = 0;
};

} // namespace

TEST_F(OptionTest, EveryOptionIsThereAfterTheNextLogin)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    // A reference into the user data, so the lambda below reads whatever is stored there at the
    // time, also after the login has replaced it.
    auto& settings = Service<IUserData>().SettingInfo;
    const auto switches = [&] {
        const SettingSystemInfo& system = *settings->SettingSystemInfo;
        const SettingPuzzleInfo& puzzle = *settings->SettingPuzzleInfo;
        return std::vector<bool>{system.IsStaminaRecoverNotification,
                                 system.IsNoMidnightNotification,
                                 system.IsSavingMode,
                                 puzzle.IsSpSkillAutoActivation,
                                 puzzle.IsSpSkillCutInOnce,
                                 puzzle.IsSpSkillGaugeFilledVibration,
                                 puzzle.IsTargetAchievedVibration,
                                 puzzle.IsPieceDarkMode,
                                 puzzle.IsVisibleHighScoreDirection};
    };
    std::vector<bool> wanted = switches();
    // All nine switches are to end up opposite to how they began, so each toggle below has to be
    // tapped exactly once, whatever its default is.
    wanted.flip();

    OpenOptions();
    Screenshot("System");
    for (const char* option :
         {"StaminaNotificationToggle", "NoNotificationInMidnightToggle", "SaveBatteryToggle"})
        Tap(std::string("OptionScene/") + option);
    Tap("OptionScene/PuzzleTab");
    // One step on from the current tone. It is saved as PieceEraseSound 2, and its name is kept to
    // compare with the reopened screen.
    Tap("OptionScene/NextButton");
    const std::string tone = TextOf("OptionScene/ToneName");
    Tap("OptionScene/PlayButton");
    Tap("OptionScene/SpSkillAutoActivationToggle");
    Tap("OptionScene/SpSkillCutInOnceToggle");
    Wait(0.5);
    Screenshot("Puzzle");
    // Brings up the lower toggles. The drag starts on a toggle and must not flip it: a second flip
    // would undo the tap above and miss the wanted value.
    Drag("OptionScene/SpSkillCutInOnceToggle", {0, 400});
    Wait(1);
    for (const char* option : {"VibrationSpSkillToggle", "VibrationTargetToggle", "PieceDarkModeToggle",
                               "HiddenHighScoreDirectionToggle"})
        Tap(std::string("OptionScene/") + option);
    Wait(0.5);
    Screenshot("PuzzleEnd");
    Tap("OptionScene/StoryTab");
    Tap("OptionScene/Fast");
    Tap("OptionScene/Input");
    Type("き");
    Leave("OkButton");

    // Wipes the client's own copy, and the name below likewise. What is found after the login must
    // therefore have come back from the server.
    settings = SettingInfo{};
    Service<IUserData>().ProfileInfo->HeroineName = "";
    const auto login = Service<IAccountUtil>().Login();
    WaitUntil("the login", [&] { return login.IsDone(); });
    EXPECT_EQ(switches(), wanted);
    EXPECT_EQ(settings->SettingPuzzleInfo->PieceEraseSound, 2);
    EXPECT_EQ(settings->SettingStoryInfo->LetterSpeed, LetterSpeed::Fast);
    EXPECT_TRUE(Service<IUserData>().ProfileInfo->HeroineName.ends_with("き"));

    OpenOptions(VolumeType::Puzzle);
    EXPECT_EQ(TextOf("OptionScene/ToneName"), tone);
    Tap("OptionScene/StoryTab");
    Wait(0.5);
    Screenshot("Story");
    Leave("OkButton");
}

TEST_F(OptionTest, VolumesAreHeardAtOnceAndComeBackWithoutSaving)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    const AudioManager& audio = *AudioManager::Instance;
    // Pulls a knob to the left to lower its volume. As the checks show, slider 0 is the music, 1
    // the voice and 2 the sound effects.
    const auto down = [this](const char* page, int slider) {
        Drag("OptionScene/" + std::string(page) + "/Slider[" + std::to_string(slider) + "]/Knob", {-120, 0});
    };
    OpenOptions();
    down("SystemPage", 0);
    down("SystemPage", 1);
    EXPECT_LT(audio.GetBGMVolume(), 0.9F);
    // Letting go of the voice slider plays a sample and counts it. The music slider, moved before
    // it, adds nothing.
    EXPECT_EQ(Util::LoadInt("sample_voice_play_count"), 1);
    Tap("OptionScene/SystemPage/Reset");
    Wait(0.5);
    EXPECT_EQ(audio.GetBGMVolume(), 1);
    down("SystemPage", 2);
    Tap("OptionScene/StoryTab");
    down("StoryPage", 0);
    EXPECT_LT(audio.GetSEVolume(), 0.9F);
    EXPECT_LT(audio.GetBGMVolume(VolumeType::Story), 0.9F);
    // Changes on two pages are pending here, made before and after a reset. Cancel has to undo
    // them all, so the three volumes of each of the three types must be back at 1.
    Leave("CancelButton");
    for (const VolumeType type : {VolumeType::System, VolumeType::Puzzle, VolumeType::Story}) {
        EXPECT_EQ(audio.GetBGMVolume(type), 1);
        EXPECT_EQ(audio.GetSEVolume(type), 1);
        EXPECT_EQ(audio.GetVoiceVolume(type), 1);
    }
}

TEST_F(OptionTest, WhoLeavesRightAfterAResetGetsTheOldVolumeBack)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    AudioManager& audio = *AudioManager::Instance;
    // Set before the screen opens, so 0.4 is the value it has to remember. Reset raises it to 1 at
    // once, and Cancel must return to 0.4 rather than to the default.
    audio.SetBGMVolume(0.4F, VolumeType::System);
    OpenOptions();
    Tap("OptionScene/SystemPage/Reset");
    EXPECT_EQ(audio.GetBGMVolume(VolumeType::System), 1);
    Leave("CancelButton");
    EXPECT_FLOAT_EQ(audio.GetBGMVolume(VolumeType::System), 0.4F);
}

TEST_F(OptionTest, TheTenthVoiceIsSpecial)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    // Nine samples count as played already, so the one from the drag below is the tenth and
    // completes the mission.
    Util::SaveInt("sample_voice_play_count", 9);
    OpenOptions();
    Drag("OptionScene/SystemPage/Slider[1]/Knob", {-120, 0});
    WaitUntil("the mission is done", [this] {
        const auto steps = Service<IUserData>().UserMissionTable->FindByMissionId(MissionId{221});
        // The table may have no step for this mission yet, so emptiness is checked before the
        // first one is read.
        return !steps.empty() && steps.front()->MissionStatus == MissionStatus::Complete;
    });
}

TEST_F(OptionTest, StoryVoicesComeAndGo)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    OpenOptions(VolumeType::Story);
    // Opened directly at the story page, the screen has no voice group. Its buttons are there when
    // the page is reached by its tab, as below.
    EXPECT_FALSE(IsVisible("OptionScene/VoiceGroup"));
    Leave("CancelButton");

    OpenOptions();
    Tap("OptionScene/StoryTab");
    Tap("OptionScene/StoryVoiceDownloadButton");
    WaitFor("OkBtn");
    Wait(0.5);
    Screenshot("Download");
    Tap("OkBtn");
    WaitFor("PercentText");
    // The button goes away during the download and returns at its end. Waiting for it to vanish
    // first keeps the next wait from being met by the button as it was before; that wait may take
    // up to 60 seconds.
    WaitUntilGone("OptionScene/StoryVoiceCacheClearButton");
    WaitFor("OptionScene/StoryVoiceCacheClearButton", 60);
    Wait(0.5);
    const auto voices = SoundLoader::GetVoiceStoryCache();
    EXPECT_FALSE(voices.empty());
    Tap("OptionScene/StoryVoiceCacheClearButton");
    WaitFor("OkBtn");
    Wait(0.5);
    Screenshot("Clear");
    Tap("OkBtn");
    WaitFor(WithText("削除が完了しました。"));
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("OptionScene/OkButton");
    EXPECT_TRUE(SoundLoader::GetVoiceStoryCache().empty());
}

TEST_F(OptionTest, WithoutItsFilesTheGameStartsAnew)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    OpenOptions();
    Tap("OptionScene/DataCacheClearButton");
    WaitFor("OkBtn");
    Wait(0.5);
    Tap("OkBtn");
    WaitFor(WithText("削除が完了しました。"));
    Wait(0.5);
    Tap("OkBtn");
    // Clearing the story voices leads back to the options, but clearing the data cache ends at the
    // title.
    WaitForScene("TitleScene");
    Wait(1);
}
