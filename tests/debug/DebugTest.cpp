/*
 * Drives the debug menu through the running game, by taps, typing and waits as a player would.
 * DebugScreens switches the menu on for each test, and its helpers build on one another: Reveal
 * scrolls a control into view, Choose taps it, and Use or Watch then waits for what it does. The
 * member screen names the screen whose list is scrolled, so it has to follow each change of
 * screen. Uses gives each menu entry a short visit, which the test of all entries runs in turn.
 * Other tests check that the screens put back what they change, stay shut without the option, and
 * can send a report to a local server.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/models/LipSyncManager.h"
#include "client/models/PuppetManager.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Finally.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "game/debug/DebugFields.h"
#include "game/debug/ProblemReport.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "schema/ITable.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

#include <httplib.h>

#include <functional>
#include <map>
#include <set>
#include <thread>

using namespace k7n;

namespace {

struct DebugScreens : GameTest
{
    // The settings are shared by the whole process, so the flag is taken back afterwards and does
    // not reach tests that expect no menu.
    DebugScreens() { Settings::Get().hasDebugMenu = true; }
    ~DebugScreens() override { Settings::Get().hasDebugMenu = false; }

    // Without an account it goes from the title straight to the menu, where entries may then be
    // disabled. With one, the tutorial progress is set before the menu opens.
    void OpenMenu(bool hasAccount = true)
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        if (hasAccount) {
            LogIn();
            Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
        }
        Tap("DebugButton");
        WaitForScene("DebugHomeScene");
        Wait(0.5);
    }
    /// The menu's that can be opened, but for the puzzle's prototype, which leads to the title.
    std::vector<std::string> Entries() const
    {
        std::vector<std::string> entries;
        for (const auto* button : Find("DebugHomeScene/Fields")->AllInChildren<MainButton>())
            if (button->IsEnabled() && button->GetNode().Name() != "PuzzleStageSelect")
                entries.push_back(button->GetNode().Name());
        return entries;
    }
    void OpenScreen(const std::string& scene)
    {
        Reveal("DebugHomeScene/" + scene);
        Tap("DebugHomeScene/" + scene);
        WaitForScene(scene, 30);
        // Set only now, because Reveal above still had to scroll the menu's list and not that of
        // the new screen.
        screen = scene;
        Wait(0.5);
    }
    void Leave()
    {
        Screenshot(screen);
        // Back is looked for on the screen itself, so a visit that went on to other scenes must
        // have returned before this is called.
        Tap(screen + "/BackButton");
        WaitForScene("DebugHomeScene", 30);
        screen = "DebugHomeScene";
        Wait(0.3);
    }
    void Reveal(const Target& target)
    {
        for (int i = 0; i < 150; ++i) {
            // Looked up anew in each round, so the pointer is never kept across a Wait in which
            // the list may change.
            const engine::Node* node = Find(target);
            const float y = engine::LocalToScreen(*node, node->LocalRect().Center()).y;
            // The centre has to lie between 50 and 770 to count as visible. After 150 rounds the
            // search ends even if it does not.
            if (y > 50 && y < 770)
                break;
            // Within the range the loop has already ended, so the 150 merely tells above from
            // below: a centre at 20 scrolls by -3, one at 900 by 3.
            Scroll(screen + "/Fields", y < 150 ? -3.0F : 3.0F);
            Wait(0.05);
        }
        Wait(1); // A touch would only stop the list while it runs.
    }
    void Choose(const std::string& caption)
    {
        Reveal(WithText(caption));
        Tap(WithText(caption));
    }
    void Fill(const std::string& field, std::string_view text)
    {
        Reveal(field);
        Tap(field);
        // Selects the old text so that typing replaces it instead of adding to it.
        Press("Ctrl+A");
        Type(text);
        Press("Return");
    }
    /// Presses a button of the column and waits for the answer.
    void Use(const std::string& caption)
    {
        // Taken before the tap, so that an answer that comes at once is not missed. Only a changed
        // text ends the wait: a button that repeats the message already shown would let it run
        // out.
        const std::string before = TextOf("MessageText");
        Choose(caption);
        WaitUntil(caption, [&] { return TextOf("MessageText") != before; });
    }
    /// Lets it work for a while, and looks at that.
    void Watch(const std::string& caption, double seconds = 1.5)
    {
        Choose(caption);
        Wait(seconds);
        Screenshot(screen + "-" + caption);
    }
    static std::string StoredSettings()
    {
        // Writes what is still held in memory, as otherwise the file could lag behind and two
        // readings could agree wrongly.
        engine::Store::Get().Flush();
        return engine::ReadTextFile(engine::Folders::Get().data / "settings");
    }
    std::string screen = "DebugHomeScene";
    IUserData& Player() { return Service<IUserData>(); }
    std::map<std::string, std::function<void()>> Uses();
};

/// What each screen of the menu is for.
std::map<std::string, std::function<void()>> DebugScreens::Uses()
{
    // The captions are copied into the returned function, which is called after this one has
    // ended. It also keeps this, so the map must not outlive the fixture.
    const auto uses = [this](std::vector<const char*> captions) {
        return [this, captions] {
            for (const char* caption : captions)
                Use(caption);
        };
    };
    const auto watch = [this](std::vector<const char*> captions) {
        return [this, captions] {
            for (const char* caption : captions)
                Watch(caption);
        };
    };
    const auto look = [this] { Wait(2); };
    // The keys are the names that Entries returns. A new entry in the menu needs a line here, or
    // AreAllOfUse stops at it. Each visit has to end on the screen on which it began, since Leave
    // follows.
    return {
        {"DebugCheatScene", uses({"すべて設定"})},
        {"DebugCheatOtherItemScene", uses({"ピンを付与"})},
        {"DebugCardScene",
         [this] {
             // The card is given first, because strengthening it and reading its row below both
             // need the player to own it.
             Use("付与する");
             Fill("SPスキルレベル/Input", "3");
             Use("強化する");
             EXPECT_EQ(Player().UserCharacterCardTable->FindById(CharacterCardId{1})->SpSkillLevel,
                       SpSkillLevel{3});
         }},
        {"DebugRankScene", uses({"経験値を足す", "ランクを設定"})},
        {"DebugNiceScene",
         [this] {
             Tap("キャラクター/Dropdown");
             Wait(0.3);
             Screenshot("choices");
             // Counted from zero, so this is the third choice, Character03, whose row is checked
             // below.
             Tap("Item[2]");
             Use("設定");
             EXPECT_EQ(Player().UserCharacterTable->FindById(CharacterId::Character03)->NiceCount, 100U);
         }},
        {"DebugZembriScene", uses({"足す"})},
        {"DebugStaminaScene", uses({"設定"})},
        {"DebugTutorialScene", uses({"設定"})},
        {"DebugShopScene", uses({"交換所の交換回数をリセット", "ショップの購入回数をリセット"})},
        {"DebugUnlockStoryScene", uses({"解放"})},
        {"DebugPlayStoryScene",
         [this] {
             Choose("再生");
             WaitForScene("StoryScene", 30);
             // Up to 20 rounds of a second each: the opening is tapped away wherever it asks for a
             // touch, until the menu button shows that the story itself has begun.
             for (int i = 0; i < 20 && !IsVisible("ShowMenuButton"); ++i) { // The chapter's opening.
                 if (IsVisible("TouchScreen"))
                     Tap("TouchScreen");
                 Wait(1);
             }
             SkipStory();
             WaitForScene("DebugPlayStoryScene", 30);
             Wait(2);
         }},
        {"StoryUnlockTestScene",
         [this] {
             Choose("開く");
             WaitForScene("StoryUnlockScene");
             Wait(2);
             Tap("OkButton");
             WaitForScene("StoryUnlockTestScene");
         }},
        {"DebugCheatPuzzleClearStatusScene", uses({"記録する"})},
        {"DebugVoicePopupScene", watch({"再生"})},
        {"DebugPuzzleVoiceScene", look},
        {"DebugCostumeScene", watch({"カードの衣装を表示"})},
        {"DebugPuppetAdjustmentScene", uses({"保存 1"})},
        {"PuppetLipSyncScene", watch({"台詞を話す", "無音で話す"})},
        {"PuppetMotionVoiceCheckScene", uses({"リストに追加"})},
        {"PuppetFilmingScene",
         [this] {
             Watch("再生", 2);
             Tap("StopButton");
             Wait(0.5);
         }},
        {"TimeLineTestScene", look},
        {"SkeletalSimulationScene", watch({"持たせる", "ステージを表示", "スロットを当てる"})},
        {"SpinMiniCharaDirectingTestScene", watch({"演出を再生", "スナップを表示", "頭上の演出を再生"})},
        {"SpinSnapListTestScene", watch({"スナップを作る", "ここから続けて作る"})},
        {"MovieTestHomeScene", watch({"再生", "次のムービー", "カードを表示"})},
        {"AudioVisualizeScene", watch({"再生"})},
        {"AudioManagerCheckScene", uses({"マップ1〜3の曲を順に再生"})},
        {"BackgroundMusicScene",
         [this] {
             // The status has to read as stopped before play is pressed, which may take up to 30
             // seconds. Only then does the change to playing come from this tap.
             WaitUntil(
                 "the song", [this] { return TextOf("StatusText").find("停止中") != std::string::npos; }, 30);
             Tap("PlayButton");
             WaitUntil("music", [this] { return TextOf("StatusText").find("再生中") != std::string::npos; });
         }},
        {"JukeboxTopScene",
         [this] {
             Wait(2);
             Tap(WithText("閉じる")); // What the first visit explains.
             Wait(1);
         }},
        {"DebugCardDetailsScene",
         [this] {
             Fill("CardIdInput", "2");
             Fill("PosXInput", "900");
             Wait(1);
         }},
        {"SoundCheckScene", watch({"SEとして再生"})},
        {"UiGallery", look},
        {"PopUpTestScene",
         [this] {
             Watch("TestPopUp_00を開く", 0.7);
             // Opens the second popup over the first. They are then closed from the top down, each
             // after the time its movement takes.
             Tap("TestPopUp_00/OtherButton");
             Wait(0.7);
             Tap("TestPopUp_01/CloseButton");
             Wait(0.7);
             Tap("TestPopUp_00/CloseButton");
             Wait(0.7);
             Choose("入れ替わる画面");
             WaitForScene("TestPopupSingleScene", 30);
             // Lies over the screen before it, so going back takes two steps: first to the single
             // screen, then to the one with the popups.
             Choose("上に重なる画面");
             WaitForScene("TestPopupAddScene");
             Tap("TestPopupAddScene/BackButton");
             WaitForScene("TestPopupSingleScene");
             Tap("TestPopupSingleScene/BackButton");
             WaitForScene("PopUpTestScene", 30);
             Wait(2);
         }},
        {"TestFadeInContentLoopHorizontalScene",
         [this] {
             // The tapped item must vanish from the list. Moving to 20 then shows that an item far
             // down can be reached by its number.
             Tap(WithText("Index: 1"));
             Wait(1);
             EXPECT_FALSE(IsVisible(WithText("Index: 1")));
             Fill("Index/InputField", "20");
             Watch("そこまで動かす", 1);
             EXPECT_TRUE(IsVisible(WithText("Index: 20")));
         }},
        {"TestMultiSizeContentLoopScene", watch({"両方に並べる", "右のリストに1つ足す"})},
        {"AutoSwipeTestScene", watch({"すぐにめくる"})},
        {"TestUILayoutScene",
         [this] {
             Choose("お知らせのページを開く");
             WaitForScene("NewsOverviewScene");
             Wait(2);
             Tap("NewsOverviewScene/BackButton");
             WaitForScene("TestUILayoutScene");
         }},
        {"EmojiCheckScene", look},
        {"TestScene",
         [this] {
             Use("10秒後と15秒後の通知");
             Reveal("前の限界突破回数/Dropdown");
             // Opened after scrolling down to it, to have a picture of the choices in that place.
             // The first of them is then taken for the show below.
             Tap("前の限界突破回数/Dropdown");
             Wait(0.3);
             Screenshot("choices-above");
             Tap("Item[0]");
             Watch("限界突破の演出", 4);
             Tap("Curtain");
             Wait(1);
         }},
        {"DebugTimeScaleScene", uses({"適用"})},
        {"DebugTimeMachineScene", look},
        {"DebugScreenShotSettingsScene", look},
        {"CrashReportScene", uses({"最新のレポート", "すべてのレポート", "レポートを削除"})},
        {"WebRequestCheckScene", uses({"すぐに取り消し"})},
        {"TestRefundScene", look},
        {"DataDeleteScene", look},
        {"GyroCheckScene", watch({"ここを中心にする"})},
        {"OrderPrototypeScene",
         [this] {
             // Goes through one whole order, from the map over the list and the team to the
             // result. Each tap needs the panel that the one before has opened, so the steps
             // cannot change places.
             Tap("OrderBtn");
             Wait(0.7);
             Screenshot("order-map");
             Tap("Spot1");
             Wait(0.7);
             Screenshot("order-list");
             Tap("Btn[0]");
             Wait(0.7);
             Tap("RandomBtn");
             Wait(0.7);
             Screenshot("order-team");
             Tap("StartOrderBtn");
             Wait(2);
             Screenshot("order-running");
             Tap("EndBtn");
             Wait(0.7);
             Screenshot("order-result");
             Tap("CloseBtn");
             Wait(0.7);
         }},
    };
}

} // namespace

TEST_F(DebugScreens, GiveThePlayerWhateverTheyAreAskedFor)
{
    OpenMenu();
    Screenshot("menu");
    OpenScreen("DebugCheatScene");
    Use("設定");
    EXPECT_EQ(Player().UserItemTable->FindById(ItemId{1})->ItemCount, 100U);
    Leave();

    OpenScreen("DebugRankScene");
    // One step up must lead to rank 2, so this counts on the field standing one below it at the
    // start.
    Tap("ランク/IncrementButton");
    Use("ランクを設定");
    EXPECT_EQ(Service<IParamUtil>().GetRank(), 2U);
    Leave();
}

/// Each one opens from the menu, does what it is for, and leads back.
TEST_F(DebugScreens, AreAllOfUse)
{
    OpenMenu();
    const auto uses = Uses();
    // Guards the loop below, which would pass without having tested anything if the menu were
    // empty.
    EXPECT_GT(Entries().size(), 40U);
    for (const std::string& entry : Entries()) {
        SCOPED_TRACE(entry);
        OpenScreen(entry);
        // Ends the test here, as the call of at below would throw for an entry that has no visit.
        ASSERT_TRUE(uses.contains(entry));
        // Read after the screen has opened, so that only what its use and the way back store is
        // compared.
        const std::string settings = StoredSettings();
        uses.at(entry)();
        Leave();
        // Asked after each entry, so that the trace names the screen from which an error came.
        CheckErrors();
        // The game's own screens remember things.
        if (entry != "DebugPlayStoryScene" && entry != "JukeboxTopScene")
            EXPECT_EQ(StoredSettings(), settings);
    }
}

TEST_F(DebugScreens, OpenBeforeTheLogin)
{
    OpenMenu(false);
    Screenshot("menu");
    const auto entries = Entries();
    EXPECT_GT(entries.size(), 10U);
    for (const std::string& entry : entries) {
        SCOPED_TRACE(entry);
        OpenScreen(entry);
        Leave();
        CheckErrors();
    }
    // The visits must not have enabled, disabled or removed an entry.
    EXPECT_EQ(Entries(), entries);
}

// Adds the name of a scene to the fixture, for scenes that the game can start with directly.
struct FirstScreen : DebugScreens, testing::WithParamInterface<const char*>
{
};

TEST_P(FirstScreen, LeadsToTheTitle)
{
    const std::string scene = GetParam();
    Start(scene);
    WaitForScene(scene);
    Wait(1);
    // No screen lies before this one and the menu was never opened, so the way back has to end at
    // the title.
    Tap(scene + "/BackButton");
    WaitForScene("TitleScene");
}
INSTANTIATE_TEST_SUITE_P(OfTheMakers, FirstScreen,
                         testing::Values("GyroCheckScene", "OrderPrototypeScene", "TimeLineTestScene",
                                         "UiGallery"));

TEST_F(DebugScreens, ChangeTheHomeBelow)
{
    Start("TitleScene");
    WaitForScene("TitleScene");
    LogIn();
    SeeNews();
    Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
    WaitForScene("HomeScene", 30);
    Wait(4);
    // Makes sure that the number is not there beforehand. Otherwise finding it after the cheat
    // would prove nothing.
    EXPECT_FALSE(IsVisible(WithText("100")));
    Tap("DebugButton");
    WaitForScene("DebugHomeScene");
    Wait(0.5);
    OpenScreen("DebugCheatScene");
    Use("すべて設定");
    Leave();
    // The home was there below the menu all the time and is not loaded again by the test, so it
    // has to take over the new amounts by itself.
    Tap("DebugHomeScene/BackButton");
    WaitForScene("HomeScene");
    WaitFor(WithText("100"));
    // Shows that the home also reacts to touches again.
    Tap("GlobalMenuButton");
    WaitForScene("GlobalMenuScene");
}

/// All buttons are pressed at once, and the screen goes while that is under way.
TEST_F(DebugScreens, BearHaste)
{
    OpenMenu();
    // Left out, as several of these open further scenes, which can be seen in Uses. With all
    // buttons pressed at once, the return below would no longer start from the entry's own screen.
    const std::set<std::string> leadingOn{"DebugCardDetailsScene",
                                          "DebugPlayStoryScene",
                                          "JukeboxTopScene",
                                          "OrderPrototypeScene",
                                          "PopUpTestScene",
                                          "StoryUnlockTestScene",
                                          "TestScene",
                                          "TestUILayoutScene",
                                          "TimeLineTestScene",
                                          "UiGallery"};
    AllowErrors("can't play the movie"); // Its download was given up.
    for (const std::string& entry : Entries()) {
        if (leadingOn.contains(entry))
            continue;
        SCOPED_TRACE(entry);
        Reveal("DebugHomeScene/" + entry);
        Tap("DebugHomeScene/" + entry);
        WaitForScene(entry, 30);
        for (auto* button : Find(entry + "/Fields")->AllInChildren<MainButton>()) {
            if (button->IsEnabled())
                button->OnClick();
        }
        // Leaves without any wait after the last button. The task is let go because the arrival in
        // the menu is waited for by name.
        HistoryManager::ReturnScene(false, true).Forget();
        WaitForScene("DebugHomeScene", 30);
        Wait(0.3);
        CheckErrors();
    }
}

TEST_F(DebugScreens, LeaveNothingBehind)
{
    OpenMenu();
    // Kept as a pointer to compare which table it is: after the visit the player's own table must
    // be back, and one with equal rows would not do.
    const auto* own = Player().UserStoryTable.Get();
    OpenScreen("StoryUnlockTestScene");
    Uses().at("StoryUnlockTestScene")();
    Leave();
    EXPECT_EQ(Player().UserStoryTable.Get(), own);

    // The player's place in a story is still there when a maker has played it.
    Util::SaveDictValue(Story::BookmarksKey, StoryTypeCode::Main,
                        Story::BookmarkData{.storyTargetBaseId = StoryTargetBaseId{1},
                                            .storyTargetChapterId = StoryTargetChapterId{1},
                                            .storyTargetSectionNo = StoryTargetSectionNo{1}});
    OpenScreen("DebugPlayStoryScene");
    Uses().at("DebugPlayStoryScene")();
    Leave();
    // Read back from what was saved, not from memory kept by the test. It only has to be there
    // still; its section is not compared.
    const auto bookmarks = Util::LoadDict<StoryTypeCode, Story::BookmarkData>(Story::BookmarksKey);
    EXPECT_TRUE(bookmarks.Find(StoryTypeCode::Main));

    OpenScreen("PuppetLipSyncScene");
    Wait(3);
    Reveal(WithText("最後の1秒だけ"));
    Tap("Switch");
    Choose("台詞を話す");
    Wait(0.5);
    // Half a second into the line, the status must not say that the mouth is open by 0.00, so the
    // voice does move it.
    EXPECT_EQ(TextOf("StatusText").find("口の開き 0.00"), std::string::npos);
    Leave();
    // Both belong to no screen and would stay set for the models shown elsewhere, so leaving has
    // to reset them.
    EXPECT_FALSE(LipSyncManager::IsCheckScene());
    EXPECT_FALSE(LipSyncAnalyzerManager::IsVoiceEndOption);

    const auto music = [] {
        // There may be no music at the moment, which reads as an empty name and so differs from
        // any song.
        const SoundPlayerInfo* info = AudioManager::Instance->CurrentMusic();
        return info ? info->CueName : std::string();
    };
    const std::string song = music();
    EXPECT_EQ(song, "title_bgm");
    OpenScreen("AudioVisualizeScene");
    Watch("再生");
    EXPECT_NE(music(), song);
    Leave();
    // The old music does not have to be back at the moment the menu is, so this waits for it
    // instead of checking once.
    WaitUntil("the music of before", [&] { return music() == song; });

    const auto size = [] { return PuppetManager::GetOrMake().GetSizeOffset(PuppetScene::Story); };
    const float before = size();
    OpenScreen("DebugPuppetAdjustmentScene");
    Tap("IncrementButton[0]");
    EXPECT_NE(size(), before);
    Leave();
    // Compares exactly, so the old value has to be put back as it was. The changed one has not
    // been saved in between.
    EXPECT_EQ(size(), before);
}

TEST_F(DebugScreens, TwoModelsSpeakAtOnceAndAThirdReplacesTheFirst)
{
    OpenMenu();
    OpenScreen("PuppetLipSyncScene");
    // Counted from zero, so this chooses two models.
    Get<DebugMode::DebugChoice>("モデル数").SetValue(1);
    Wait(3);
    const auto voices = [](const char* cue) {
        return AudioManager::Instance->GetSoundPlayerList(cue).size();
    };
    Reveal(WithText("台詞を話す"));
    // The lines follow each other after 0.3 s, while the earlier ones still sound. The first two
    // take one model each, and the third takes the first model again, so the first voice has to
    // stop and two remain.
    for (const int line : {0, 1, 2}) {
        Get<DebugMode::DebugChoice>("台詞").SetValue(line);
        Tap(WithText("台詞を話す"));
        Wait(0.3);
    }
    EXPECT_EQ(voices("sora_019"), 0U);
    EXPECT_EQ(voices("kohaku_038"), 1U);
    EXPECT_EQ(voices("akane_008"), 1U);
}

TEST_F(DebugScreens, StayShutWithoutTheStartOption)
{
    // Takes back what the fixture's constructor has set, before the game starts.
    Settings::Get().hasDebugMenu = false;
    Start("TitleScene");
    WaitForScene("TitleScene");
    EXPECT_FALSE(IsVisible("DebugButton"));
    for (const std::string scene :
         {"DebugCheatScene", "GyroCheckScene", "OrderPrototypeScene", "TimeLineTestScene"}) {
        // Announced before the scene is loaded, so that the message counts as expected when it
        // comes.
        ExpectError("need the start option");
        // Goes past the menu, whose button is missing anyway: the scenes have to refuse by
        // themselves.
        Service<ISceneLoader>().LoadSceneAsync(scene, LoadSceneMode::Additive).Forget();
        Wait(1);
        EXPECT_FALSE(IsVisible(scene + "/BackButton"));
    }
}

TEST_F(DebugScreens, PlayAPuzzleWithCardsThatNobodyOwns)
{
    OpenMenu();
    // Opened by hand, as Entries leaves this one out: it leads back to the title and not to the
    // menu.
    Reveal("DebugHomeScene/PuzzleStageSelect");
    Tap("DebugHomeScene/PuzzleStageSelect");
    WaitForScene("PuzzleStageSelect", 30);
    Wait(2);
    Screenshot("prototype");
    Tap(WithText("START"));
    WaitForScene("PuzzleScene", 60);
    // Also their skills are as they were set.
    const Puzzle::PuzzleParty& party = Puzzle::PuzzleManager::Instance()->play->party;
    for (std::size_t place = 0; place < Puzzle::PuzzleParty::OwnCards; ++place) {
        EXPECT_EQ(party.cards[place].autoSkill.passiveSkillType, Puzzle::PassiveSkillType::Score);
        EXPECT_EQ(party.cards[place].autoSkill.values[1], 40);
    }
    // Compares the strength with and without skills: more than three times as much cannot come
    // from the cards alone.
    EXPECT_GT(party.Aura[1], 3 * party.AuraWithoutSkillEffect[1]) << "leader and supporter raise it";
    Wait(8);
    Screenshot("puzzle");
    // A report shows the play as it stands, and takes nothing of it away.
    const double ticks = Puzzle::PuzzleManager::Instance()->play->session->Ticks();
    DebugMode::TaskPostController::Find()->SetActive(true);
    Tap("ReportButton");
    WaitForScene("DebugScreenShotPostScene");
    Wait(20);
    // Twenty seconds have passed under the report, but the play may have moved by at most 4 ticks,
    // so it is being held.
    EXPECT_NEAR(Puzzle::PuzzleManager::Instance()->play->session->Ticks(), ticks, 4);
    Tap("DebugScreenShotPostScene/BackButton");
    WaitUntilGone("DebugScreenShotPostScene");
    DebugMode::TaskPostController::Find()->SetActive(false);
    Wait(3);
    // Three seconds after the report the play has passed the 4 ticks allowed above, so it really
    // goes on and was not merely slow.
    EXPECT_GT(Puzzle::PuzzleManager::Instance()->play->session->Ticks(), ticks + 4);
    Tap("PauseButton");
    Wait(1);
    Tap("RetireButton");
    Wait(1);
    Tap("OkBtn");
    WaitForScene("PuzzleStageSelect", 30);
    Wait(1);
    // The volumes were only borrowed.
    AudioManager& audio = *AudioManager::Instance;
    const float before = audio.GetVoiceVolume(VolumeType::Puzzle);
    // Set by hand because OpenScreen was not used. Reveal would otherwise scroll the menu's list.
    screen = "PuzzleStageSelect";
    Reveal(WithText("ボイス %"));
    Tap("ボイス %/DecrementButton");
    EXPECT_NE(audio.GetVoiceVolume(VolumeType::Puzzle), before);
    Tap("PuzzleStageSelect/BackButton");
    WaitForScene("TitleScene", 30);
    // The lowered volume holds only for the prototype, and leaving it brings the former one back.
    EXPECT_FLOAT_EQ(audio.GetVoiceVolume(VolumeType::Puzzle), before);
}

TEST_F(DebugScreens, ReportAProblemWithAPicture)
{
    httplib::Server tracker;
    // The server answers in a thread of its own, so both its handler and the checks at the end
    // take this lock before they touch the list.
    std::mutex lock;
    std::vector<std::string> got;
    tracker.Post(".*", [&](const httplib::Request& request, httplib::Response& response) {
        const std::scoped_lock held(lock);
        got.push_back(
            request.path + " " + request.get_header_value("Authorization") + " " +
            (request.is_multipart_form_data() ? request.get_file_value("file").filename : request.body));
        // The first request, which makes the task, is answered with 201 and the later ones with
        // 200. The number in the body has to turn up in the path of the second request.
        response.status = got.size() == 1 ? 201 : 200;
        response.set_content(R"({"data":{"gid":"4711"}})", "application/json");
    });
    // Lets the system choose a free port, so that a port already in use does not break the test.
    // It is known before the thread starts to listen.
    const int port = tracker.bind_to_any_port("127.0.0.1");
    std::thread serving([&] { tracker.listen_after_bind(); });
    // Runs on each way out, also when an ASSERT ends the test early. The thread must be joined
    // before it, the server and the list are destroyed, and the shared settings must forget the
    // server.
    const engine::Finally end([&] {
        tracker.stop();
        serving.join();
        Settings::Get().trackerUrl.clear();
    });
    // Nothing is sent before the server is running.
    while (!tracker.is_running())
        std::this_thread::yield();
    Settings::Get().trackerUrl = "http://127.0.0.1:" + std::to_string(port) + "/";

    OpenMenu();
    OpenScreen("DebugScreenShotSettingsScene");
    Tap("DebugScreenShotSettingsScene/Input[0]");
    // This text has to come back in the Authorization header of both requests.
    Type("secret");
    Press("Return");
    Tap("DebugScreenShotSettingsScene/Switch");
    Wait(0.5);
    Leave();
    // Written before the report is opened, since the report has to carry the log up to that
    // moment.
    engine::LogInfo("what happened before");
    Tap("ReportButton");
    WaitForScene("DebugScreenShotPostScene");
    Wait(0.5);
    Screenshot("report");
    Tap(WithText("送信"));
    WaitUntilGone("DebugScreenShotPostScene");
    // Declared after the clean-up above and so released before it, which lets the server's thread
    // finish while it is being joined.
    const std::scoped_lock held(lock);
    // Must hold before the entries are read by index: one request makes the task and one attaches
    // the picture.
    ASSERT_EQ(got.size(), 2U);
    // The task is named after the screen from which the report was made, not after the report's
    // own.
    EXPECT_TRUE(got[0].starts_with("/api/1.0/tasks Bearer secret {\"data\":{\"name\":\"DebugHomeScene\""))
        << got[0];
    EXPECT_NE(got[0].find("what happened before"), std::string::npos);
    EXPECT_EQ(got[1], "/api/1.0/tasks/4711/attachments Bearer secret screenshot.png");
}
