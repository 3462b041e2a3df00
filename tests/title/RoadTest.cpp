/*
 * Follows the way from the title screen into the game, for a new player and for one who comes back
 * at some stage of the tutorial. RoadTest begins with nothing; ReturnTest logs in first, sets the
 * stage with OpenTitle and goes on with TapUntil. The tests of failures share one order: open the
 * title, set the fault so that it meets the tap and not the loading before it, tap, dismiss the
 * message, and wait until the title can be tapped again.
 */
#include "client/assets/FileAssetListManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "schema/messages/Errors.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using enum TutorialProgress;

namespace {

struct RoadTest : GameTest
{
    /// A few files stand for all that a new player downloads on the way.
    RoadTest() : GameTest({.catalogueLength = 150}) {}
};

} // namespace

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
    // The files are downloaded in between, hence the long limit.
    WaitFor("UserNameText", 60);
    Wait(0.5);
    EXPECT_EQ(TextOf("HeroinNameCountText"), "3/8") << "as much as the options take";
    EXPECT_FALSE(Get<MainButton>("OkBtn").IsEnabled());
    // A name is refused as a whole: the star alone would do, but with the heart behind it the
    // count still goes back to 0. The empty name is refused in the same way.
    for (const char* name : {"a b", "(^^)", "星❤", ""}) {
        SCOPED_TRACE(name);
        Tap("UserNameText");
        Type(name);
        Press("Return");
        WaitFor("Description");
        Wait(0.5);
        // The window has one button or two, depending on the message.
        Tap(IsVisible("Button2") ? "Button2" : "Button1");
        WaitUntilGone("Description");
        EXPECT_EQ(TextOf("UserNameCountText"), "0/10");
        EXPECT_FALSE(Get<MainButton>("OkBtn").IsEnabled());
    }
    Tap("UserNameText");
    Type("ほしの");
    EXPECT_EQ(TextOf("UserNameCountText"), "3/10") << "while it is typed";
    EXPECT_TRUE(Get<MainButton>("OkBtn").IsEnabled());
    // Return hasn't been pressed this time; the button takes the name as it stands in the field.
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
    // Turning back before the end must not have created an account, which is also why the title
    // asks a newcomer's question again.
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
        // Progress is a set of flags and saving adds to it, so what an earlier case has set must
        // go first, or the title would lead further than the case says.
        Tutorials().RemoveTutorialProgress(AllTutorial | TemporaryUserRegister);
        Tutorials().SaveTutorialProgress(done);
        for (const char* scene : {"HomeScene", "TitleScene"}) { // So that it is a new one.
            Service<SceneLoaderManager>().OpenScene(scene, LoadSceneMode::Single);
            // The scene asked for may be the one that is already open, so the change gets a moment
            // to begin before anybody waits for its end.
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
                // The condition acts as well as asks: whenever it finds the question about the
                // download, it runs the button's handler directly instead of tapping.
                if (IsVisible("DownloadSizeText"))
                    Get<MainButton>("OkBtn").OnClick();
                // The name alone could be that of a scene that is still loading.
                return HistoryManager::GetLastLoadedSceneName() == scene && HistoryManager::IsSceneLoadEnd();
            },
            30);
    }
    ITutorialUtil& Tutorials() { return Service<ITutorialUtil>(); }
};

} // namespace

TEST_F(ReturnTest, EverybodyGoesOnWhereTheyWere)
{
    // From the second row on, each adds the step just finished, up to the whole tutorial, and
    // names the scene of the next one. After PrologueB, for example, comes the first puzzle.
    constexpr std::pair<TutorialProgress, const char*> cases[] = {
        {UserCreate, "TutorialHomeScene"},
        {TemporaryUserRegister, "StoryScene"},
        {TemporaryUserRegister | PrologueB, "PuzzleScene"},
        {TemporaryUserRegister | PrologueB | FirstPuzzleTutorial, "StoryScene"},
        {TemporaryUserRegister | PrologueB | FirstPuzzleTutorial | PrologueC, "TitleMovieScene"},
        {AllTutorial, "HomeScene"},
    };
    for (const auto& [done, scene] : cases) {
        // StoryScene stands in two rows, so the flags tell which one failed.
        SCOPED_TRACE(static_cast<int>(done));
        OpenTitle(done);
        TapUntil(scene);
    }
    // Only the account is still to be completed: the title comes again, and then the home screen.
    const Task<bool> choice = Tutorials().SetCharacterId(CharacterId::Character07);
    WaitUntil("the choice", [&] { return choice.IsDone(); });
    OpenTitle(TemporaryUserRegister | FirstHalfTutorial);
    // TapUntil won't do here, as this tap only completes the account and leads back to the title;
    // the one at the end leads home.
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
    // Asked again, to show that cancelling has left the button working.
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
    // The end of the story is what gets reported, so the fault has to be set before this.
    SkipStory();
    WaitFor("Description");
    // The way back to the title must not run into the same fault.
    sandbox.ClearFaults();
    Wait(0.5);
    Tap(IsVisible("Button1") ? "Button1" : "Button2");
    WaitForScene("TitleScene");
    WaitUntilFree();
    // A step that the server refused is not kept on the device either, and that is why the next
    // tap leads to the same scene.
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
    // The progress decides which requests a tap leads to, so each fault comes with a stage that
    // reaches it. Some replies carry an error status, others fail as HTTP; those fail ten times,
    // so that asking again doesn't help.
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
    for (const Case& c : cases) {
        SCOPED_TRACE(c.path);
        OpenTitle(c.done);
        // The list outlives the scenes. If it were still there, the tap would have no need to
        // fetch it and the last fault would not be met.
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
    // Set after the title has opened, at a stage that still has files to fetch.
    phone->freeSpace = 1000;
    Tap("TapToStartButton");
    WaitFor(WithText("ストレージの空き容量が足りません"));
    Wait(0.5);
    Tap("Button2");
    Wait(1.5);
    WaitUntilFree();
}

/// Nobody could play what comes next, and a tap that does nothing tells nobody why.
TEST_F(ReturnTest, WithoutAListOfFilesThePlayerIsTold)
{
    AllowErrors("the file catalogue can't be used");
    for (const TutorialProgress done : {None, UserCreate}) {
        SCOPED_TRACE(static_cast<int>(done));
        OpenTitle(done);
        FileAssetListManager::Clear();
        // Nothing clears this fault, and yet the last tap of the test must get the list, so each
        // one has to be used up by the tap of its own round.
        sandbox.Fail("assets/Tables/FileAssetList.k7nwexo", {.httpStatus = 404});
        Tap("TapToStartButton");
        // Only a newcomer is asked something before the list is needed.
        if (done == None) {
            WaitFor("LongText");
            Wait(0.5);
            Tap("OkBtn");
        }
        WaitFor(WithText("エラーコード"));
        Wait(0.5);
        Tap(WithText("タイトルへ"));
        WaitUntilGone("SystemWindow");
        Wait(1.5);
        WaitUntilFree();
    }
    // The last round has left the progress at UserCreate, and this is the scene that follows it.
    TapUntil("TutorialHomeScene"); // The list is there again.
}
