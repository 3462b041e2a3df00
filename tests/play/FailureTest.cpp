/*
 * Plays through failures of network, server, files and disk, and checks that the player always
 * finds a way on. A test sets a fault in the sandbox or reports an error itself, waits for the
 * window with its text and answers it, mostly by going back to the title. Faults must be set
 * before the action that meets them, and lasting ones cleared before the answer that should
 * succeed. UpdateTest does the same for a server with newer files and a phone without room.
 */
#include "client/assets/TableDataManager.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "schema/enums/System.h"
#include "schema/messages/Account.h"
#include "tests/play/GameTest.h"

namespace k7n {

namespace {

struct FailureTest : GameTest
{
    const PlainHome home;
    // Answers an open error window with the way to the title, and returns once the window is gone
    // and the title is there.
    void AnswerWithTitle()
    {
        Wait(0.4);
        Tap(WithText("タイトルへ"));
        WaitUntilGone("SystemWindow");
        WaitForScene("TitleScene");
    }
};

/// The curtain is down, touches are blocked and the next screen is half there.
TEST_F(FailureTest, APopUpInTheMiddleOfASceneLoadLeadsOut)
{
    Start("HomeScene");
    const auto load = Service<ISceneLoader>().LoadSceneAsync("BlankScene", LoadSceneMode::Single);
    // Two frames begin the load without finishing it, which the next check makes sure of.
    app.StepFrames(2);
    EXPECT_FALSE(load.IsDone());
    Service<IErrorManager>().CheckOtherStatusCode(OtherStatusCode::Session);
    AnswerWithTitle();
}

/// The network is back by the time at which the title is.
TEST_F(FailureTest, AScreenWhoseFilesAreGivenUpStaysAway)
{
    Start("HomeScene");
    LogIn();
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    // With -1 the fault lasts until ClearFaults instead of running out.
    sandbox.Fail("assets/", {.cut = SandboxFault::Cut::BeforeWork, .times = -1});
    const auto open = Service<SceneLoaderManager>().OpenSpinSelectScene();
    WaitFor(WithText("通信に失敗しました"), 30);
    sandbox.ClearFaults();
    AnswerWithTitle();
    // Giving up must end the waiting task, too. Five seconds later the title is still the last
    // scene and no touch block is left, so nothing of the abandoned screen came after it.
    EXPECT_TRUE(open.IsDone());
    Wait(5);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "TitleScene");
    EXPECT_FALSE(IsVisible("SystemWindow"));
    EXPECT_EQ(TouchBlock::Instance().Count(), 0);
}

TEST_F(FailureTest, ALostConnectionIsToldWithTheIndicatorOn)
{
    Start("HomeScene");
    // Two cuts are needed, as the first failure is followed by a quiet second try.
    sandbox.Fail("api/SignUp", {.cut = SandboxFault::Cut::BeforeWork, .times = 2});
    const auto call = Service<IApiManager>().Send(engine::New<SignUpAPI>(), {});
    WaitFor(WithText("通信に失敗しました"));
    Wait(0.5);
    Screenshot("lost");
    AnswerWithTitle();
    ASSERT_TRUE(call.IsDone());
    // Going to the title ends the call as aborted, so its caller is not left waiting.
    EXPECT_EQ(call.Result().outcome, ApiOutcome::Aborted);
}

/// There are no texts yet but those that ship with the app, and the title's own load waits for an answer.
TEST_F(FailureTest, AFirstStartWithoutAServerCanBeTriedAgain)
{
    constexpr auto Lost = "通信に失敗しました";
    sandbox.Fail("assets/", {.cut = SandboxFault::Cut::BeforeWork, .times = -1});
    Start("TitleScene");
    WaitFor(WithText(Lost));
    // The way to the title meets the same lost connection, so the window has to come a second time
    // before the retry is tested.
    AnswerWithTitle();
    WaitFor(WithText(Lost));
    Screenshot("lost");
    sandbox.ClearFaults();
    Wait(0.4);
    Tap(WithText("リトライ"));
    WaitUntilGone("SystemWindow");
    Wait(3);
    Tap("TapToStartButton");
    WaitFor("LongText");
}

/// The file is missing or damaged for a while.
TEST_F(FailureTest, ATitleWithoutMasterDataTriesAgain)
{
    // The errors are announced before the faults that cause them, since the log would otherwise
    // count against the test.
    for (const char* error : {"マスタデータの初期化", "ダウンロード用復号", "マスタデータの初期化"})
        ExpectError(error);
    for (const SandboxFault& fault : {SandboxFault{.httpStatus = 404}, SandboxFault{.hasWrongBytes = true}}) {
        sandbox.Fail("assets/Tables/master_data.k7n", fault);
        // Only the first round starts the game. The second uses the title to which the first
        // answer led.
        if (fault.httpStatus == 404)
            Start("TitleScene");
        WaitFor(WithText("エラーコード"));
        Screenshot("error" + std::to_string(fault.httpStatus));
        Wait(3);
        AnswerWithTitle();
    }
    Wait(3);
    Tap("TapToStartButton");
    WaitFor("LongText");
}

/// Whatever stops a login, the player may tap again, and comes home once the server is well.
TEST_F(FailureTest, AFailedLoginLeavesTheTitleReady)
{
    Start("TitleScene");
    LogIn();
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    struct Case
    {
        std::string call;
        SandboxFault fault;
        std::string text;
        std::string logged;
    };
    // A case with an empty last field expects no error in the log. Lost connections and the 502
    // come twice, to outlast the quiet second try, while the other answers are told at once.
    const Case cases[] = {
        {"api/Login", {.isClosed = true}, "ただいまメンテナンス中です", ""},
        {"api/Login", {.status = ErrorStatusCode::InvalidAccountUsing}, "ご利用いただけません", ""},
        {"api/Login", {.hasWrongBytes = true}, "エラーコード：60000", "api/Login"},
        {"api/Login", {.cut = SandboxFault::Cut::AfterWork, .times = 2}, "通信に失敗しました", ""},
        {"api/GameInfo", {.httpStatus = 502, .times = 2}, "通信に失敗しました", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        if (!c.logged.empty())
            ExpectError(c.logged);
        sandbox.Fail(c.call, c.fault);
        Wait(3);
        Tap("TapToStartButton");
        WaitFor(WithText(c.text));
        AnswerWithTitle();
    }
    // After the five failures the same title, never restarted, has to let the player in.
    Wait(3);
    Tap("TapToStartButton");
    WaitForScene("HomeScene");
}

TEST_F(FailureTest, AFullDiskKeepsNobodyOut)
{
    Start("HomeScene");
    LogIn();
    const std::filesystem::path settings = engine::Folders::Get().data / "settings";
    // A folder with a file in it takes the place of the settings file, so writing the settings
    // fails.
    std::filesystem::remove(settings);
    engine::WriteFile(settings / "in the way", "x");
    EXPECT_TRUE(Await(Service<IAccountUtil>().Login()).result);
    EXPECT_FALSE(IsVisible("SystemWindow"));
    // Who the player is must be written before the server hears of him.
    Util::SetDid("");
    // Unlike the login above, signing up must fail when nothing can be saved.
    EXPECT_THROW(Await(Service<IAccountUtil>().SignUp()), std::exception);
    // Removes the folder with its content, which a plain remove would refuse.
    std::filesystem::remove_all(settings);
}

TEST_F(FailureTest, TheTitleOffersTheNoticeOfAMaintenance)
{
    Start();
    Service<ISceneLoader>().LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
    WaitForScene("TitleScene");
    // The master data is loaded before the maintenance is reported, with up to 60 seconds for it.
    const auto loaded = Service<ITableDataManager>().LoadMasterData(false);
    WaitUntil(
        "master data", [&] { return loaded.IsDone(); }, 60);
    Service<IErrorManager>().CheckApiStatusCode(ErrorStatusCode::UnderServerMaintenance);
    Wait(0.4);
    Tap(WithText("お知らせ"));
    WaitForScene("NewsOverviewScene");
}

/// Somebody wants to take over an account meanwhile.
TEST_F(FailureTest, WindowsMakeRoomForTheNoticeOfAMaintenance)
{
    Start("TitleScene");
    Wait(3);
    Tap("MenuButton");
    Tap("DataLinkageBtn");
    WaitForScene("AccountLoginScene");
    Wait(1);
    Service<IErrorManager>().CheckApiStatusCode(ErrorStatusCode::UnderServerMaintenance);
    Wait(0.4);
    Tap(WithText("お知らせ"));
    WaitForScene("NewsOverviewScene");
    Wait(1);
    Screenshot("notice");
    Tap("NewsOverviewScene/BackButton");
    // Leaving the notice brings the maintenance window back, as the maintenance goes on.
    WaitFor(WithText("お知らせ"));
    Service<IErrorManager>().CloseAllErrorWin();
    Wait(1);
    Screenshot("back");
    // The account window was only put aside: its input is there again, and its button is still
    // off.
    EXPECT_TRUE(PlaceOf("UserIdInput"));
    EXPECT_FALSE(Get<MainButton>("InputOkBtn").IsInteractable()) << "nothing was typed";
}

/// The server has a few newer files.
struct UpdateTest : GameTest
{
    const PlainHome home;
    // The short catalogue of the base fixture's options makes the server's files differ from those
    // at hand.
    UpdateTest() : GameTest({.catalogueLength = 8}) {}
    void AcceptUpdate()
    {
        WaitFor(WithText("追加データ"), 30);
        Wait(0.4);
        Tap(WithText("タイトルへ"));
    }
};

TEST_F(UpdateTest, WaitsForRoomOnTheDisk)
{
    constexpr auto Full = "ストレージの空き容量が足りません";
    Start("HomeScene");
    LogIn();
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    // Version 0 makes the login find an update, and 1000 free bytes are too few for it.
    Util::SetFileVer(0);
    phone->freeSpace = 1000;
    // The login cannot be awaited here, because it goes on only after the taps that follow.
    Service<IAccountUtil>().Login().Forget();
    AcceptUpdate();
    WaitFor(WithText(Full));
    Wait(3);
    Tap(WithText("タイトルへ")); // Still there, for the player to read.
    WaitForScene("TitleScene");
    // An update that found no room must not raise the version, or the next login would skip it.
    EXPECT_EQ(Util::FileVer(), 0);

    phone->freeSpace = {};
    Wait(4);
    Tap("TapToStartButton");
    AcceptUpdate();
    // The first tap on the title leads to the update and raises the version; the second one leads
    // home.
    WaitUntil("the update", [] { return Util::FileVer() > 0; });
    Wait(4);
    Tap("TapToStartButton");
    WaitForScene("HomeScene");
}

} // namespace

} // namespace k7n
