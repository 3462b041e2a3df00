#include "client/assets/TableDataManager.h"
#include "client/frame/SceneLoader.h"
#include "client/net/Endpoints.h"
#include "client/net/ErrorManager.h"
#include "schema/enums/System.h"
#include "schema/messages/Account.h"
#include "tests/play/GameTest.h"

namespace k7n {

namespace {

struct FailureTest : GameTest
{
    void AnswerWithTitle()
    {
        Wait(0.4);
        Tap(WithText("タイトルへ"));
        WaitForScene("TitleScene");
        EXPECT_FALSE(IsVisible("SystemWindow"));
    }
};

/// The curtain is down, touches are blocked and the next screen is half there.
TEST_F(FailureTest, APopUpInTheMiddleOfASceneLoadLeadsOut)
{
    Start("HomeScene");
    const auto load = Service<ISceneLoader>().LoadSceneAsync("CardListScene", LoadSceneMode::Single);
    app.StepFrames(2);
    EXPECT_FALSE(load.IsDone());
    Service<IErrorManager>().CheckOtherStatusCode(OtherStatusCode::Session);
    AnswerWithTitle();
}

TEST_F(FailureTest, ALostConnectionIsToldWithTheIndicatorOn)
{
    Start("HomeScene");
    sandbox.Fail("api/SignUp", {.cut = SandboxFault::Cut::BeforeWork, .times = 2});
    const auto call = Service<IApiManager>().Send(engine::New<SignUpAPI>(), {});
    WaitFor(WithText("通信に失敗しました"));
    Wait(0.5);
    Screenshot("lost");
    AnswerWithTitle();
    ASSERT_TRUE(call.IsDone());
    EXPECT_EQ(call.Result().outcome, ApiOutcome::Aborted);
}

TEST_F(FailureTest, TheTitleOffersTheNoticeOfAMaintenance)
{
    Start();
    Service<ISceneLoader>().LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
    WaitForScene("TitleScene");
    const auto loaded = Service<ITableDataManager>().LoadMasterData(false);
    WaitUntil(
        "master data", [&] { return loaded.IsDone(); }, 60);
    Service<IErrorManager>().CheckApiStatusCode(ErrorStatusCode::UnderServerMaintenance);
    Wait(0.4);
    Tap(WithText("お知らせ"));
    WaitForScene("NewsOverviewScene");
}

} // namespace

} // namespace k7n
