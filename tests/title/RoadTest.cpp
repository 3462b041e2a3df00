#include "client/assets/FileAssetListManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/session/SessionManager.h"
#include "game/puzzle/rules/skills/SpSkillController.h"
#include "schema/messages/Errors.h"
#include "tests/harness/OwnContent.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using enum TutorialProgress;

namespace {

struct RoadTest : GameTest
{
    /// A few files stand for all that a new player downloads on the way.
    RoadTest() : GameTest({.catalogueLength = 150}) {}

    void SkipStory()
    {
        WaitFor("ShowMenuButton");
        Tap("ShowMenuButton");
        Wait(0.3);
        Tap("SkipButton");
        WaitFor("MainText");
        Wait(0.3);
        Tap("OkBtn");
    }

    /// Does what the lessons ask for: reads, taps, lets the board play, and uses the skill.
    void PlayFirstPuzzle()
    {
        const auto isOver = [] { return !Puzzle::PuzzleManager::Instance(); };
        for (int second = 0; second < 400 && !isOver(); ++second) {
            const auto& play = Puzzle::PuzzleManager::Instance()->play;
            if (play && !play->isAutoPlay && play->session->isPlaying)
                Puzzle::PuzzleManager::Instance()->ChangeAutoMode(true);
            if (play && play->spSkill->CanActivate())
                play->spSkill->ActivateSpSkill().Forget();
            engine::Input& input = engine::Input::Get();
            const engine::Vec2 place = FindButton().value_or(engine::Vec2{60, 450});
            input.PointerDown(0, place);
            app.StepFrames(2);
            input.PointerUp(0, place);
            Wait(1);
        }
        EXPECT_TRUE(isOver()) << "the first puzzle never ends";
    }
    /// Where the button is that goes on, if any.
    std::optional<engine::Vec2> FindButton() const
    {
        for (const char* name : {"CloseBtn", "NextBtn", "OkBtn", "OkButton"}) {
            if (engine::Node* node = Find(name))
                return engine::LocalToScreen(*node, {});
        }
        return {};
    }
};

} // namespace

TEST_F(RoadTest, ANewPlayerComesHome)
{
    Start("TitleScene");
    Wait(3);
    Screenshot("title");
    Tap("TapToStartButton");
    WaitFor("LongText");
    Wait(0.5);
    Screenshot("terms");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("UserNameText", 60);
    Wait(0.5);
    Tap("UserNameText");
    Type("ほしの");
    Press("Return");
    Screenshot("names");
    Tap("OkBtn");
    WaitFor("HeroinLastNameText");
    Wait(1);
    Screenshot("confirm");
    Tap("OkBtn");
    WaitFor(WithText("ようこそ、夜の街へ"));
    Wait(0.5);
    Screenshot("guidance");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Screenshot("background");
    Tap("OkBtn");
    WaitForScene("TutorialHomeScene");
    Wait(0.5);
    Screenshot("departments");
    Tap(WithText("監査課"));
    WaitForScene("StoryCharacterSelectScene");
    Wait(0.5);
    Screenshot("partners");
    Tap(WithText("ハルト"));
    WaitForScene("StaffDataProfileScene");
    Wait(2.5);
    Screenshot("profile");
    Tap("StaffDataProfileScene/OkButton");
    WaitFor("CardThumbnail");
    Wait(1);
    Screenshot("card");
    Tap("TutorialHomeScene/OkButton");
    WaitForScene("StoryScene");
    Wait(0.5);
    Screenshot("story");
    SkipStory();
    WaitForScene("PuzzleScene", 60);
    Wait(0.5);
    Screenshot("puzzle");
    PlayFirstPuzzle();
    WaitForScene("StoryScene", 60);
    SkipStory();
    WaitForScene("TitleMovieScene");
    Wait(3);
    Screenshot("movie");
    WaitForScene("TitleScene", 60);
    Wait(3);
    Tap("TapToStartButton");
    // The first greeting of the home screen is the bonus for coming.
    WaitFor("HomeScene", 60);
    Wait(3);
    Screenshot("home");
}

TEST_F(RoadTest, NamesThatWontDoAreTakenOut)
{
    Start("TitleScene");
    Wait(3);
    Tap("TapToStartButton");
    WaitFor("LongText");
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("UserNameText", 60);
    Wait(0.5);
    EXPECT_EQ(TextOf("HeroinNameCountText"), "3/10");
    EXPECT_FALSE(Get<MainButton>("OkBtn").IsEnabled());
    for (const char* name : {"a b", "(^^)", "星❤", ""}) {
        SCOPED_TRACE(name);
        Tap("UserNameText");
        Type(name);
        Press("Return");
        WaitFor("Description");
        Wait(0.5);
        Tap(IsVisible("Button2") ? "Button2" : "Button1");
        WaitUntilGone("Description");
        EXPECT_EQ(TextOf("UserNameCountText"), "0/10");
        EXPECT_FALSE(Get<MainButton>("OkBtn").IsEnabled());
    }
    Tap("UserNameText");
    Type("ほしの");
    Press("Return");
    Tap("OkBtn");
    WaitFor("HeroinLastNameText");
    Wait(1);
    Tap("CancelBtn"); // Other names, from the start.
    WaitFor("UserNameCountText");
    Wait(0.5);
    EXPECT_EQ(Get<engine::InputField>("UserNameText").Text(), "");
    Tap("CancelBtn");
    Wait(0.5);
    Tap("TapToStartButton");
    WaitFor("LongText");
    EXPECT_EQ(sandbox.CountRequests("api/SignUp"), 0);
}

namespace {

/// Somebody who has an account and comes back to the title screen.
struct ReturnTest : RoadTest
{
    const PlainHome home;
    ReturnTest()
    {
        Start("HomeScene");
        LogIn();
    }
    void OpenTitle(TutorialProgress done)
    {
        Tutorials().RemoveTutorialProgress(AllTutorial | TemporaryUserRegister);
        Tutorials().SaveTutorialProgress(done);
        for (const char* scene : {"HomeScene", "TitleScene"}) { // So that it is a new one.
            Service<SceneLoaderManager>().OpenScene(scene, LoadSceneMode::Single);
            Wait(0.1);
            WaitForScene(scene);
        }
        WaitUntilFree();
    }
    void WaitUntilFree(std::source_location where = std::source_location::current())
    {
        WaitUntil(
            "a title that can be tapped",
            [&] { return IsVisible("TapToStart") && Get<engine::CanvasGroup>("TapToStart").Alpha() == 1; },
            20, where);
    }
    /// Says yes to whatever is asked on the way.
    void TapUntil(const std::string& scene)
    {
        Tap("TapToStartButton");
        WaitUntil(
            scene,
            [&] {
                if (IsVisible("DownloadSizeText"))
                    Get<MainButton>("OkBtn").OnClick();
                return HistoryManager::GetLastLoadedSceneName() == scene && HistoryManager::IsSceneLoadEnd();
            },
            30);
    }
    ITutorialUtil& Tutorials() { return Service<ITutorialUtil>(); }
};

} // namespace

TEST_F(ReturnTest, EverybodyGoesOnWhereTheyWere)
{
    constexpr std::pair<TutorialProgress, const char*> cases[] = {
        {UserCreate, "TutorialHomeScene"},
        {TemporaryUserRegister, "StoryScene"},
        {TemporaryUserRegister | PrologueB, "PuzzleScene"},
        {TemporaryUserRegister | PrologueB | FirstPuzzleTutorial, "StoryScene"},
        {TemporaryUserRegister | PrologueB | FirstPuzzleTutorial | PrologueC, "TitleMovieScene"},
        {AllTutorial, "HomeScene"},
    };
    for (const auto& [done, scene] : cases) {
        SCOPED_TRACE(static_cast<int>(done));
        OpenTitle(done);
        TapUntil(scene);
    }
    // Only the account is still to be completed: the title comes again, and then the home screen.
    const Task<bool> choice = Tutorials().SetCharacterId(CharacterId::Character07);
    WaitUntil("the choice", [&] { return choice.IsDone(); });
    OpenTitle(TemporaryUserRegister | FirstHalfTutorial);
    Tap("TapToStartButton");
    WaitUntil("the account",
              [&] { return HasAll(Tutorials().GetTutorialProgressData(), InitializeTutorialClear); });
    Wait(1);
    WaitUntilFree();
    TapUntil("HomeScene");
}

TEST_F(ReturnTest, TheMovieCanBeSeenAgainAndStopped)
{
    OpenTitle(AllTutorial);
    Tap("MovieButton");
    WaitForScene("TitleMovieScene");
    Wait(1);
    Tap("EndMovieBtn");
    WaitFor("CancelBtn");
    Wait(0.5);
    Screenshot("question");
    Tap("CancelBtn"); // The movie goes on.
    WaitUntilGone("CancelBtn");
    Wait(0.5);
    Tap("EndMovieBtn");
    WaitFor("OkBtn");
    Wait(0.5);
    Tap("OkBtn");
    WaitForScene("TitleScene");
    WaitUntilFree();
}

TEST_F(ReturnTest, AStepThatCannotBeReportedIsPlayedAgain)
{
    OpenTitle(TemporaryUserRegister);
    TapUntil("StoryScene");
    Wait(0.5);
    sandbox.Fail("api/TutorialProgressCheck", {.status = ErrorStatusCode::BadUserData});
    SkipStory();
    WaitFor("Description");
    sandbox.ClearFaults();
    Wait(0.5);
    Tap(IsVisible("Button1") ? "Button1" : "Button2");
    WaitForScene("TitleScene");
    WaitUntilFree();
    EXPECT_FALSE(HasAll(Tutorials().GetTutorialProgressData(), PrologueB));
    TapUntil("StoryScene");
}

TEST_F(ReturnTest, TheTitleIsNeverLeftBusy)
{
    struct Case
    {
        TutorialProgress done;
        const char* path;
        SandboxFault fault;
    };
    const Case cases[] = {
        {AllTutorial, "api/Login", {.status = ErrorStatusCode::BadUserData}},
        {AllTutorial, "api/GameInfo", {.httpStatus = 500, .times = 10}},
        {None, "assets/Tables/master_data.k7n", {.httpStatus = 500, .times = 10}},
        {TemporaryUserRegister | FirstHalfTutorial,
         "api/InitialDataSet",
         {.status = ErrorStatusCode::BadUserData}},
        {UserCreate, "assets/Tables/FileAssetList.k7nwexo", {.httpStatus = 500, .times = 10}},
    };
    ExpectError("api/GameInfo: HTTP status 500");
    ExpectError("there is no file catalogue");
    for (const Case& c : cases) {
        SCOPED_TRACE(c.path);
        OpenTitle(c.done);
        FileAssetListManager::Clear();
        sandbox.Fail(c.path, c.fault);
        Tap("TapToStartButton");
        WaitFor("Description", 60);
        sandbox.ClearFaults();
        Wait(0.5);
        Tap(IsVisible("Button1") ? "Button1" : "Button2"); // Not once more.
        Wait(1.5);
        WaitUntilFree();
    }
}

TEST_F(ReturnTest, WithoutRoomNothingIsDownloaded)
{
    OpenTitle(UserCreate);
    phone->freeSpace = 1000;
    Tap("TapToStartButton");
    WaitFor(WithText("ストレージの空き容量が足りません"));
    Wait(0.5);
    Tap("Button2");
    Wait(1.5);
    WaitUntilFree();
}
