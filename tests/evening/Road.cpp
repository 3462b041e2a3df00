/*
 * Walks through the game chapter by chapter, from the first start to the menus and an event.
 * Nothing is handed from one chapter to the next but the state of the game itself, so their order
 * matters; from PlayFreely on, each one ends on HomeScene. The usual step is to wait for a scene
 * or a node, take a picture and tap what leads on. Where the game explains itself, FollowGuide and
 * ReadLessons take over until it is quiet again.
 */
#include "client/frame/HistoryManager.h"
#include "client/user/InAppNotification.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "tests/evening/Evening.h"

namespace k7n {

void Evening::Register()
{
    Start();
    Look("maker", 1);
    WaitForScene("TitleScene", 20);
    Look("title", 3);
    Tap("TapToStartButton");
    WaitFor("LongText");
    Look("terms");
    Tap("OkBtn");
    // Several windows in a row have an OkBtn. Waiting for something that belongs to the next
    // window keeps the tap from hitting the one that is just closing.
    WaitFor("DownloadSizeText");
    Look("download");
    Tap("OkBtn");
    // The download agreed to above comes before the names, hence the longer limit.
    WaitFor("UserNameText", 60);
    Look("names");
    Tap("UserNameText");
    Type("ほしの");
    Press("Return");
    Tap("HeroinNameText");
    Type("ん");
    Press("Return");
    Look("named");
    Tap("OkBtn");
    WaitFor("HeroinLastNameText");
    Look("confirm", 1);
    Tap("OkBtn");
    WaitFor(WithText("ようこそ、夜の街へ"));
    Look("guidance");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Look("background-download");
    Tap("OkBtn");
}

void Evening::ChoosePartner()
{
    WaitForScene("TutorialHomeScene");
    Look("departments");
    Tap(WithText("監査課"));
    WaitForScene("StoryCharacterSelectScene");
    Look("partners");
    Tap(WithText("ハルト"));
    WaitForScene("StaffDataProfileScene");
    Look("partner", 2.5);
    // TutorialHomeScene has an OkButton too, so the path names the scene whose button is meant.
    Tap("StaffDataProfileScene/OkButton");
    WaitFor("CardThumbnail");
    Look("first-card", 1);
    Tap("TutorialHomeScene/OkButton");
}

void Evening::PlayPrologue()
{
    WaitForScene("StoryScene");
    Look("prologue");
    for (int i = 0; i < 20 && !IsVisible(WithText("ひよりん")); ++i) { // Until she speaks.
        Touch(Beside);
        Wait(0.4);
    }
    // The name ends in the ん that Register typed into HeroinNameText, so this also shows that the
    // entry has reached the story.
    EXPECT_TRUE(IsVisible(WithText("ひよりん")));
    SkipStory();
    WaitForScene("PuzzleScene", 60);
    Look("first-puzzle");
    Touch(Beside);
    // The lesson is closed by hand and not left to PlayPuzzle, so that the guide's first words can
    // be checked against the board before anything else is touched.
    WaitFor("Slides", 10);
    Look("first-puzzle-lesson", 1);
    Tap("Buttons/CloseBtn");
    WaitFor("GuidedStep/Speech1", 10);
    Look("first-board");
    ExpectGuideBesideWhatSheShows();
    PlayPuzzle();
    // No result page is tapped here: this puzzle leads straight back into the story, and
    // PlayPuzzle returns once its manager is gone.
    WaitForScene("StoryScene", 60);
    Look("prologue-ends");
    SkipStory();
    WaitForScene("TitleMovieScene");
    Look("opening", 3);
    // Nothing is tapped during the opening. It runs out by itself and the title follows, so the
    // limit has to cover its whole length.
    WaitForScene("TitleScene", 60);
    Wait(3);
    Tap("TapToStartButton");
    // Looks for the node and not for the last loaded scene, because a greeting may already have
    // been loaded on top of the home screen. ComeHome taps those away.
    WaitFor("HomeScene", 60);
}

void Evening::ComeHome()
{
    GoOnTo("HomeScene"); // By all that greets newcomers.
    Look("home", 1);
}

void Evening::DrawFirstCards()
{
    FollowGuide();
    // The guide leads as far as the draw and then falls silent. GoOnTo gets past the animation
    // with its skip button.
    GoOnTo("GachaResultScene");
}

void Evening::PlaySecondPuzzle()
{
    FollowGuide(); // Back home, and on to the team.
    // The guide opens the card selector but leaves the choice to the player. So each of the two
    // rounds confirms a card and lets him lead on, first to the second selector and then to the
    // puzzle.
    for (int member = 0; member < 2; ++member) {
        WaitForScene("CardSelectorScene");
        Look("member");
        Tap("CardSelectorScene/OkBtn");
        FollowGuide();
    }
    WaitForScene("PuzzleScene");
    Look("puzzle", 5);
    PlayPuzzle();
    Look("result", 3);
    Tap("ResultParent/NextButton");
    // The guide speaks up again after the first result page, so the remaining pages are his and
    // not SeeResult's.
    FollowGuide();
}

void Evening::EndTutorials()
{
    WaitForScene("StoryScene", 30);
    SkipStory();
    WaitForScene("HomeScene");
    FollowGuide();
    WaitForScene("BeginnerMissionScene");
    Look("beginner-slide");
    Tap("CloseBtn");
    WaitForScene("GuidedTutorialEndPopupScene");
    Look("tutorials-done");
    Tap("GuidedTutorialEndPopupScene/CloseButton");
    // The same scene as before the popup: it has to be the last loaded one again before its
    // picture is taken.
    WaitForScene("BeginnerMissionScene");
    Look("beginner-missions", 1);
}

void Evening::PlayFreely()
{
    constexpr int PlaysToTheReel = 3; // The film reel opens with the third rank.
    Tap("Card/StartMissionButton");
    WaitForScene("PuzzleMapTerminalScene");
    Look("map", 1);
    Tap("MapButton");
    WaitForScene("PuzzleMapStageScene");
    Look("stages", 2);
    Tap("AchievementButton");
    WaitForScene("PuzzleMapAchievementScene");
    Look("achievements", 1);
    Tap("PuzzleMapAchievementScene/CloseBtn");
    WaitForScene("PuzzleMapStageScene");
    Tap("StageButton");
    WaitForScene("SupportCardSelectScene");
    Look("supporters", 1);
    Tap("SupportCard");
    WaitForScene("TeamSelectScene");
    Look("team", 1);
    Tap("StartButton");
    WaitForScene("PuzzleScene", 30);
    Look("puzzle-free", 20);
    for (int play = 0; play < PlaysToTheReel; ++play) {
        // StartButton has already begun the first play, so three plays need only two restarts.
        if (play > 0) {
            Tap("LastButtons/PlayAgainButton");
            WaitFor("Buttons/OkBtn");
            Wait(0.5);
            Tap("Buttons/OkBtn");
            // The old result page has to go first. FindWayOn also looks for an OkButton, so
            // PlayPuzzle could otherwise tap the one in LastButtons and leave instead of playing
            // on.
            WaitUntil(
                "another play", [&] { return !IsVisible("LastButtons"); }, 20);
        }
        PlayPuzzle();
        SeeResult();
    }
    Tap("LastButtons/OkButton");
    WaitForScene("FriendPopupScene");
    Look("supporters-thanked", 1);
    Tap(WithText("フォローする"));
    Look("followed", 1);
    Tap("BtnSS");
    Wait(1);
    if (IsVisible("FriendPopupScene/LeftButton")) // There were others.
        Tap("FriendPopupScene/LeftButton");
    WaitForScene("StoryUnlockScene");
    Look("new-stories", 2);
    Tap("StoryUnlockScene/OkButton");
    WaitForScene("PuzzleMapStageScene", 30);
    Look("stage-played", 1);
    Back("PuzzleMapTerminalScene");
    Back("BeginnerMissionScene");
    Look("beginner-progress", 1);
    EXPECT_TRUE(IsVisible(WithText("3 / 3"))) << "cleared puzzles count";
    Back("HomeScene");
}

void Evening::CollectRewards()
{
    Look("home-free", 1);
    Tap("Ways/MissionButton");
    WaitForScene("MissionListScene");
    Look("missions", 1);
    Tap("ReceiveAllButton");
    WaitForScene("ItemReceiveScene");
    Look("mission-rewards", 1);
    // Reads the group above the notices, so a notice may well exist as long as it is faded out
    // completely.
    const auto* notices = InAppNotification::Instance()->GetNode().Parent()->Get<engine::CanvasGroup>();
    EXPECT_EQ(notices->Alpha(), 0) << "notices leave rewards alone";
    // The window shows one of two buttons, depending on what was received, and either one closes
    // it.
    Tap(IsVisible("SingleOk") ? "SingleOk" : "MultiOk");
    WaitForScene("MissionListScene");
    Back("HomeScene");
    Tap("Ways/PresentButton");
    WaitForScene("PresentBoxScene");
    Look("presents", 1);
    Tap("ReceiveAllBtn");
    WaitForScene("ItemReceiveScene");
    Look("present-received", 1);
    Tap(IsVisible("SingleOk") ? "SingleOk" : "MultiOk");
    WaitForScene("PresentBoxScene");
    Look("presents-none", 1);
    Back("HomeScene");
}

void Evening::PlayReel()
{
    FollowGuide(); // The new button on the home screen.
    WaitForScene("StoryScene", 20);
    Look("reel-story", 4);
    ReadStory();
    WaitForScene("SpinTopScene", 20);
    FollowGuide();
    ReadLessons();
    Look("reel-team", 1);
    Tap("SpinStartButton");
    WaitForScene("SpinScene", 20);
    Look("reel", 4);
    constexpr int MostTaps = 200;
    int scenes = 0;
    for (int i = 0; i < MostTaps && HistoryManager::GetLastLoadedSceneName() == "SpinScene"; ++i) {
        // The counter only moves when the button is visible, so the first three sightings get a
        // picture and later ones don't.
        if (IsVisible("SnapButton") && ++scenes <= 3)
            Look("reel-scene", 0.3);
        // Looked up again, since the button may have vanished while the picture was taken.
        if (const engine::Node* button = Find("SnapButton")) // It is there for a moment only.
            Touch(engine::LocalToScreen(*button, button->LocalRect().Center()));
        // Touches the middle of the screen in every round, whether or not there was a button, to
        // keep the reel going.
        Touch(engine::Renderer::Get().ScreenSize() * 0.5F);
        Wait(2);
    }
    WaitForScene("SpinResultScene");
    Look("reel-cast", 2);
    Tap("CharacterResultOkBtn");
    SeeGifts("SpinResultScene", "AlbumButton");
    Look("reel-gains", 1);
    Visit("AlbumButton", "SpinAlbumTerminalScene");
    // The album was opened from the result, but its way back leads to the top screen of the reel.
    Back("SpinTopScene");
    Look("reel-top");
    Back("HomeScene");
    Look("home-open", 2);
}

void Evening::GrowCards()
{
    Visit("Menu/CardButton", "CardListScene");
    Visit("CardIcon", "CardEnhanceScene");
    // T1 comes last so that it is the open tab when MAX and the button in LevelView are tapped
    // below.
    for (const char* tab : {"T5", "T4", "T3", "T2", "T1"}) {
        Tap(std::string("CardEnhanceScene/") + tab);
        Wait(1);
        ReadLessons();
        Look(std::string("growth-") + tab);
    }
    Tap(WithText("MAX"));
    Look("growth-chosen");
    Tap("LevelView/OkBtn");
    Look("growth-done", 4);
    Back("CardListScene");
    Visit("WaittingRoomBtn", "WaittingRoomScene");
    Back("CardListScene");
    Back("HomeScene");
}

void Evening::ReadMainStory()
{
    Visit("Menu/StoryButton", "StorySelectScene");
    Visit("MainStory/Frame", "MainStorySelectScene");
    Visit("Chapters/ContentBasePrefab", "MainStorySubSelectScene");
    // Indices count from zero, so this is the second section.
    Tap("Sections/ContentBasePrefab[1]");
    WaitFor("NoVoiceBtn");
    Look("story-voices");
    Tap("Buttons/OkBtn");
    WaitForScene("StoryScene", 30);
    Look("story-chapter", 4);
    // Forty touches at 0.7 seconds each read on for about 28 seconds, so that the log has
    // something to show.
    for (int i = 0; i < 40; ++i) {
        Touch(Beside);
        Wait(0.7);
    }
    Look("story-scene");
    Tap("ShowMenuButton");
    Wait(0.5);
    Tap("LogButton");
    Look("story-log", 1);
    Tap("Log/CloseButton");
    Wait(0.5);
    ReadStory();
    // Rewards or other windows may follow the story, so they are tapped away until the list of
    // sections is back.
    GoOnTo("MainStorySubSelectScene");
    Look("story-read", 1);
    Back("MainStorySelectScene");
    Back("StorySelectScene");
    Back("HomeScene");
}

void Evening::DrawMoreCards()
{
    Tap("Menu/GachaButton");
    WaitForScene("GachaHomeScene");
    Look("draw-welcome", 2);
    // The welcome has to be closed before the lessons: ReadLessons only knows slides and guided
    // steps and would return at once.
    Tap("Buttons/OkBtn");
    Wait(1);
    ReadLessons();
    Look("draws", 1);
    Tap("DrawButton22");
    WaitForScene("GachaConfirmScene");
    Look("draw-confirm");
    Tap("GachaRunButton");
    WaitForScene("GachaAnimationScene", 30);
    GoOnTo("GachaResultScene");
    Look("draw-result", 3);
    Tap("GachaResultScene/OkButton");
    WaitForScene("GachaHomeScene");
    Back("HomeScene");
}

void Evening::TakeATour()
{
    constexpr std::pair<const char*, const char*> ways[] = {
        {"ShopBtn", "ExchangeShopHomeScene"},
        {"JukeboxBtn", "JukeboxTopScene"},
        {"ProfileBtn", "ProfileScene"},
        {"FriendBtn", "FriendScene"},
        {"ItemBtn", "ItemListScene"},
        {"StaffDataBtn", "StaffDataScene"},
        {"HelpBtn", "HelpScene"},
    };
    // Each screen leads back to HomeScene and not to the menu, so the menu is opened anew for
    // every entry.
    for (const auto& [button, scene] : ways) {
        SCOPED_TRACE(scene);
        Visit("GlobalMenuButton", "GlobalMenuScene");
        Visit(button, scene);
        Back("HomeScene");
    }
    constexpr std::tuple<const char*, const char*, const char*> windows[] = {
        {"SettingBtn", "OptionScene", "CancelButton"},
        {"AccountSettingBtn", "AccountSettingScene", "CloseButton"},
        {"SupportBtn", "SupportScene", "CloseBtn"},
    };
    // These open as windows with a close button of their own in place of BackButton. The scene's
    // name in the path tells it from buttons of the same name elsewhere.
    for (const auto& [button, scene, close] : windows) {
        SCOPED_TRACE(scene);
        Visit("GlobalMenuButton", "GlobalMenuScene");
        Visit(button, scene);
        Tap(scene + std::string("/") + close);
        WaitForScene("HomeScene");
    }
    Visit("Ways/NewsButton", "NewsTopScene");
    Tap("Notices/ContentBasePrefab");
    WaitForScene("NewsOverviewScene");
    Look("news", 1);
    Back("NewsTopScene");
    Back("HomeScene");
    // The banners take turns: some tell of campaigns.
    const auto isThere = [] { return HistoryManager::GetLastLoadedSceneName() == "EventHomeScene"; };
    // The tap hits whichever banner is showing. A campaign's window is closed again, and the four
    // seconds after that give the banners time to change; after eight tries the wait below
    // decides.
    for (int banner = 0; banner < 8 && !isThere(); ++banner) {
        Tap("EventBanners");
        Wait(3);
        if (IsVisible("Buttons/CloseButton")) {
            Look("campaign");
            Tap("Buttons/CloseButton");
            Wait(4);
        }
    }
    WaitForScene("EventHomeScene");
    Wait(1);
    ReadLessons();
    Look("event");
    Tap("RankingButton");
    WaitForScene("EventRankingScene");
    Wait(1);
    ReadLessons();
    Look("ranking", 1);
    Back("EventHomeScene");
    Back("HomeScene");
}

} // namespace k7n
