/*
 * Drives the API manager against a sandbox server and checks what the player and the calling
 * screen learn when a call succeeds, fails, gets lost or is overtaken. A typical test plants a
 * fault for an endpoint's path, posts a call without awaiting it, answers the window that comes
 * up, and then awaits the task for its outcome. The callbacks add letters to one string, so a
 * single comparison shows which of them ran, how often and in what order. A fault has to be
 * planted before its call is posted, and a window that holds a call up has to be answered before
 * the task is awaited.
 */
#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/net/Errors.h"
#include "schema/enums/System.h"
#include "schema/messages/Account.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Settings.h"
#include "schema/messages/Spin.h"
#include "tests/net/NetTest.h"
#include "tests/user/SameState.h"

namespace k7n {

namespace {

using Cut = SandboxFault::Cut;

struct ApiClient : NetTest
{
    // The base class is built first, so its client is already there to resolve from.
    IApiManager& api = client.Get<IApiManager>();
    // Set before a test body can post anything; the header test finds it again as X-did.
    ApiClient() { Util::SetDid("device"); }

    /// "s" for a success callback, "f" for a failure, "f30004" for one with its status, "d" for a dropped
    /// call.
    std::string calls;

    // Hands the task back unawaited, so that a test can tap windows while the call is still under
    // way.
    Task<ApiResult> Post(Own<ApiCall> call, bool ignoreErrorPopUp = false)
    {
        return api.Post(std::move(call), engine::Lasting([this] { calls += "s"; }),
                        engine::Lasting([this](const ApiResult& result) {
                            // The letter comes first, then the status if the result has one. A
                            // DualLogin whose window was shown gives plain "f", while the same
                            // status with ignoreErrorPopUp gives "f30004".
                            calls += result.outcome == ApiOutcome::Dropped ? "d" : "f";
                            calls += result.status ? std::to_string(static_cast<int>(*result.status)) : "";
                        }),
                        {.ignoreErrorPopUp = ignoreErrorPopUp});
    }
    Task<ApiResult> SignUp() { return Post(engine::New<SignUpAPI>()); }
    Task<ApiResult> DrawGacha() { return Post(engine::New<GachaAPI>()); }

    /// Every failure must leave the way free for the next call.
    void CheckThatItGoesOn()
    {
        // The environment also expects every switch of the indicator to change it, so one left on
        // would fail again at the next call.
        EXPECT_FALSE(environment.isConnecting);
        calls.clear();
        // A fault that was planted but not used up would otherwise hit the sign-up below.
        sandbox.ClearFaults();
        EXPECT_TRUE(Await(SignUp()));
        EXPECT_EQ(calls, "s");
        // Leaves the string empty for callers that loop and compare it with "f" on their next
        // pass.
        calls.clear();
    }
};

TEST_F(ApiClient, SaysWhoCallsAndTakesOverTheServersClock)
{
    EXPECT_TRUE(Await(SignUp()));
    EXPECT_EQ(calls, "s");
    // The sign-up is what brings the uid, so the headers are read from a second request further
    // down.
    EXPECT_NE(Util::Uid(), "");
    // The sandbox was given Noon as its clock, so the client's time must now be near Noon and not
    // near that of the machine. A minute leaves room for the time the test itself takes.
    EXPECT_LT(std::abs(TimeManager::GetTimeDifference(Noon).TotalSeconds()), 60);

    EXPECT_TRUE(Send(engine::New<TutorialProgressCheckAPI>()));
    const SandboxRequest request = sandbox.Requests().back();
    const std::pair<std::string_view, std::string> headers[] = {
        {"X-did", "device"},
        {"X-uid", Util::Uid()},
        {"X-FileVersion", "-1"},
        {"X-OsCode", "3"},
        {"Content-Type", "application/x-msgpack"},
        {"Accept", "application/x-msgpack"},
        {"X-AuthHeader", Settings::Get().authorizationHeader},
        {"X-LastLoginDateTime", "0001-01-01T00:00:00"},
    };
    for (const auto& [name, value] : headers)
        EXPECT_EQ(request.Header(name), value) << name;
}

TEST_F(ApiClient, TellsThePlayerWhatWentWrong)
{
    struct Case
    {
        // What the sandbox does to one sign-up; the fields after it are what must follow from
        // that.
        SandboxFault fault;
        std::string text;
        std::string button;
        ApiOutcome outcome;
        // Part of the error that the case has to log; empty where none is expected.
        std::string logged;
    };
    using enum ApiOutcome;
    const std::string title = "タイトルへ";
    // The cut needs times = 2 because the manager repeats such a call once by itself, and one cut
    // would end in success. HTTP status 500 and bytes that can't be read are told after the first
    // attempt.
    const Case cases[] = {
        {{.status = ErrorStatusCode::DualLogin}, "別の端末でログインされた", title, Refused, ""},
        {{.maintenance = ApiFunctionCode::Gacha},
         "この機能はただいまメンテナンス中",
         "ホームへ",
         Refused,
         ""},
        {{.isClosed = true}, "ただいまメンテナンス中です", title, Refused, ""},
        {{.httpStatus = 500}, "エラーコード：50007", title, Broken, "HTTP status 500"},
        {{.hasWrongBytes = true}, "エラーコード：60000", title, Broken, "api/SignUp"},
        {{.cut = Cut::BeforeWork, .times = 2}, "通信に失敗しました", title, Aborted, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        // Announced before the call runs, and just for the cases that name a logged text.
        if (!c.logged.empty())
            ExpectError(c.logged);
        sandbox.Fail("api/SignUp", c.fault);
        // Not awaited here: the task is still waiting for the tap that follows.
        const auto task = SignUp();
        WaitFor(WithText(c.text));
        Answer(c.button);
        EXPECT_EQ(Await(task).outcome, c.outcome);
        // Several cases share a button text, so a window still closing could catch the tap meant
        // for the next one.
        WaitUntilGone("Description");
        EXPECT_EQ(calls, "f");
        CheckThatItGoesOn();
    }
}

/// An error without its record, as a server under strain may send it.
TEST_F(ApiClient, BearsARefusalThatSaysNothing)
{
    for (const std::uint8_t kind : {0, 1}) {
        SCOPED_TRACE(static_cast<int>(kind));
        ExpectError("HTTP status 400");
        // In MessagePack 0x92 opens an array of two and 0xc0 is nil, so the answer holds a kind
        // and then nothing where the record belongs. Either kind must end like a bare HTTP error,
        // with code 50007 and the outcome Broken.
        sandbox.Fail("api/SignUp", {.refusal = {0x92, kind, 0xc0}});
        const auto task = SignUp();
        WaitFor(WithText("エラーコード：50007"));
        Answer("タイトルへ");
        EXPECT_EQ(Await(task).outcome, ApiOutcome::Broken);
        EXPECT_EQ(calls, "f");
        WaitUntilGone("Description");
        CheckThatItGoesOn();
    }
}

/// A merge that ends like the task of a screen that has closed.
struct VanishingAPI : SignUpAPI
{
    // The same exception ends a task whose caller is gone. Thrown from the merge it must not pass
    // for that, or the screen would hear nothing of its call.
    void ApplyUserDataFromResponse(IUserData&) override { throw engine::OperationCanceled(); }
};
TEST_F(ApiClient, TellsOfAMergeThatWasCutShort)
{
    ExpectError("api/SignUp");
    const auto task = Post(engine::New<VanishingAPI>());
    Answer("タイトルへ");
    // The task returns a result instead of throwing, and the failure callback has run in place of
    // the one for success.
    EXPECT_EQ(Await(task).outcome, ApiOutcome::Broken);
    EXPECT_EQ(calls, "f");
    CheckThatItGoesOn();
}

TEST_F(ApiClient, LeavesAStatusToACallerWhoWantsIt)
{
    sandbox.Fail("api/SignUp", {.status = ErrorStatusCode::DualLogin});
    // With pop-ups ignored there is no window to answer, so the task can be awaited at once.
    const ApiResult result = Await(Post(engine::New<SignUpAPI>(), true));
    EXPECT_EQ(result.status, ErrorStatusCode::DualLogin);
    EXPECT_EQ(calls, "f30004");
    EXPECT_FALSE(IsVisible("Description"));
    CheckThatItGoesOn();
}

TEST_F(ApiClient, TriesAgainOnceByItselfAndThenAsks)
{
    // Each fault strikes once, so the repetition gets through: two requests, a success, and no
    // window in between. The server has already done the work in two of the three, which a sign-up
    // bears.
    for (const SandboxFault& fault :
         {SandboxFault{.cut = Cut::AfterWork}, SandboxFault{.httpStatus = 502},
          SandboxFault{.cut = Cut::AfterWork, .httpStatus = 504}}) { // A gateway's page is no answer.
        sandbox.ForgetRequests();
        sandbox.Fail("api/SignUp", fault);
        EXPECT_TRUE(Await(SignUp()));
        EXPECT_EQ(sandbox.CountRequests("api/SignUp"), 2);
    }
    // The three passes have left "sss" behind.
    calls.clear();

    sandbox.ForgetRequests();
    // Delays the first attempt and the automatic repetition, so that the manager has to ask.
    sandbox.Fail("api/SignUp", {.delay = std::chrono::seconds(60), .times = 2});
    // Shrinks the client's time limits so that the test needn't sit through them; the fixture's
    // destructor sets the factor back to 1.
    engine::SetHttpTimeFactor(0.01);
    const auto task = SignUp();
    WaitFor(WithText("サーバーからの応答がありません"));
    Answer("リトライ");
    EXPECT_TRUE(Await(task));
    // The first attempt, the automatic repetition, and the one that the player asked for.
    EXPECT_EQ(sandbox.CountRequests("api/SignUp"), 3);
    EXPECT_EQ(calls, "s");
}

TEST_F(ApiClient, NeverSpendsTwice)
{
    // Whether the cut comes before or after the work, the client sees the same silence. It can't
    // know that a repetition would be free of charge, so it makes none in either case.
    for (const SandboxFault& fault :
         {SandboxFault{.cut = Cut::AfterWork}, SandboxFault{.cut = Cut::BeforeWork},
          SandboxFault{.hasWrongBytes = true}, SandboxFault{.cut = Cut::AfterWork, .httpStatus = 502}}) {
        sandbox.ForgetRequests();
        if (fault.hasWrongBytes)
            ExpectError("api/GachaRun");
        sandbox.Fail("api/GachaRun", fault);
        // After a lost draw the manager asks for the player's state. Refusing that too shows what
        // happens when even this way is closed.
        sandbox.Fail("api/GameInfo", {.status = ErrorStatusCode::DualLogin});
        const auto task = DrawGacha();
        WaitFor(WithText("結果を受け取れませんでした"));
        Answer("閉じる");
        WaitFor(WithText("別の端末でログインされた"));
        // Takes the window away without an answer. The waiting task then ends by an exception and
        // neither callback runs, so the screen doesn't go on with a result it never got.
        client.Get<IErrorManager>().CloseAllErrorWin();
        EXPECT_THROW(Await(task), engine::OperationCanceled);
        EXPECT_EQ(calls, "");
        EXPECT_EQ(sandbox.CountRequests("api/GachaRun"), 1);
        EXPECT_EQ(sandbox.CountRequests("api/GameInfo"), 1);
        CheckThatItGoesOn();
    }
}

/// The repetition changes nothing, so its answer tells nothing of the missions that the first attempt has
/// moved.
TEST_F(ApiClient, KnowsHowFarItsMissionsAreAfterALostAnswer)
{
    // The three account steps below build on each other in this order, hence the assertions that
    // stop the test at once.
    client.LoadMasterData();
    auto& accounts = client.Get<IAccountUtil>();
    ASSERT_TRUE(Await(accounts.SignUp()));
    ASSERT_TRUE(Await(accounts.SetInitialData("みらい", "ひかり", CharacterId::Character03)));
    ASSERT_TRUE(Await(accounts.Login()).result);

    const auto& user = client.Get<IUserData>();
    const auto fan = std::ranges::find(user.FriendInfos, FriendStatus::Follower,
                                       [](const auto& info) { return info->FriendStatus; });
    // The iterator is dereferenced next, which must not happen at the end of the list.
    ASSERT_NE(fan, user.FriendInfos.end());
    // Copied, because the merges that follow may change the list that the iterator points into.
    const engine::Text number = (*fan)->FriendNo;
    sandbox.Fail("api/FriendFollow", {.cut = Cut::AfterWork});
    EXPECT_TRUE(Send(engine::New<FriendFollowAPI>(FriendFollowInParam{number})));
    // What the client believes after the repetition. The login after it fetches the state anew,
    // and both must agree, missions included.
    const State known = StateOf(user);
    ASSERT_TRUE(Await(accounts.Login()).result);
    ExpectSame(known, StateOf(user));

    // What the first attempt gave doesn't come, and nobody may count on it.
    sandbox.Fail("api/FriendUnFollow", {.cut = Cut::AfterWork});
    // Now the state can't be fetched either. The call still has to succeed, but with isRepeat
    // unset.
    sandbox.Fail("api/GameInfo", {.status = ErrorStatusCode::DualLogin});
    const ApiResult result = Send(engine::New<FriendUnFollowAPI>(FriendUnFollowInParam{number}));
    EXPECT_TRUE(result);
    EXPECT_FALSE(result.isRepeat);
}

/// Whoever doesn't ask for more can't take a lost answer for a refusal.
TEST_F(ApiClient, NobodyGoesOnWithOldData)
{
    // The sign-up gives the draw its account; its "s" is then cleared away.
    ASSERT_TRUE(Await(SignUp()));
    calls.clear();
    sandbox.Fail("api/GachaRun", {.cut = Cut::AfterWork});
    const auto task = DrawGacha();
    Answer("閉じる");
    EXPECT_THROW(Await(task), engine::OperationCanceled);
    EXPECT_EQ(calls, "");
    // Here the state could be fetched, so the environment is told once to show it. The caller's
    // own code is cut off by the exception above.
    EXPECT_EQ(environment.newStates, 1);
}

/// The server has ended the play, and refuses to end it once more.
TEST_F(ApiClient, KnowsThatAPlayHasEnded)
{
    ASSERT_TRUE(Await(SignUp()));
    calls.clear();
    // Faults for one path are used up in the order they were planted: the first attempt loses its
    // answer, and the repetition meets the refusal.
    sandbox.Fail("api/PuzzleClear", {.cut = Cut::AfterWork});
    sandbox.Fail("api/PuzzleClear", {.status = ErrorStatusCode::UnMatchInGamePlayStatus});
    // With this option the caller gets the outcome Lost and goes on by itself, so no new state is
    // shown for it. Without it the await would throw, as in the test before.
    const auto task = api.Send(engine::New<PuzzleClearAPI>(), {.findsOutWhatIsLost = true});
    WaitFor(WithText("結果を受け取れませんでした"));
    Answer("閉じる");
    EXPECT_EQ(Await(task).outcome, ApiOutcome::Lost);
    EXPECT_EQ(sandbox.CountRequests("api/GameInfo"), 1);
    EXPECT_EQ(environment.newStates, 0);

    // Refused at once, it is a refusal like any other.
    sandbox.Fail("api/PuzzleClear", {.status = ErrorStatusCode::UnMatchInGamePlayStatus});
    EXPECT_EQ(Await(Post(engine::New<PuzzleClearAPI>())).outcome, ApiOutcome::Refused);
}

TEST_F(ApiClient, FetchesNewDataWhenTheServerWantsThem)
{
    sandbox.Fail("api/SignUp", {.status = ErrorStatusCode::OlderFileVersion});
    const auto task = SignUp();
    // This status brings the offer of a download in place of an error window. Declining it refuses
    // the call and leads to the title.
    WaitFor(WithText("データのダウンロード"));
    Answer("キャンセル");
    EXPECT_EQ(Await(task).outcome, ApiOutcome::Refused);
    EXPECT_EQ(scenes.opened, std::vector<std::string>{"TitleScene"});
    CheckThatItGoesOn();
}

TEST_F(ApiClient, SendsOneAfterAnother)
{
    // Both calls are posted before either is awaited. The count inside the callback proves that
    // the second one hasn't even been sent while the first is being handled; "12" alone would show
    // just the order of the callbacks.
    const auto first = api.Post(engine::New<SignUpAPI>(), engine::Lasting([this](const SignUpOutParam&) {
                                    EXPECT_EQ(sandbox.CountRequests("api/TutorialProgressCheck"), 0);
                                    calls += "1";
                                }));
    const auto second = api.Post(engine::New<TutorialProgressCheckAPI>(),
                                 engine::Lasting([this](const auto&) { calls += "2"; }));
    Await(first);
    Await(second);
    EXPECT_EQ(calls, "12");
}

TEST_F(ApiClient, DropsWhatANewDayOrEventOvertakes)
{
    environment.isNewDay = true;
    EXPECT_EQ(Await(Post(engine::New<TutorialProgressCheckAPI>())).outcome, ApiOutcome::Dropped);
    EXPECT_EQ(calls, "d");
    EXPECT_TRUE(Await(SignUp())) << "an account is made on any day";
    // The explicit way round the date check, and the one request of this kind that the count below
    // finds.
    EXPECT_TRUE(Await(api.PostWithoutDateChangeCheck(engine::New<TutorialProgressCheckAPI>(), {})));

    environment.isNewDay = false;
    environment.hasEventOpened = true;
    EXPECT_EQ(Send(engine::New<TutorialProgressCheckAPI>()).outcome, ApiOutcome::Dropped);
    // Three such calls were made, and the two that were dropped never reached the server.
    EXPECT_EQ(sandbox.CountRequests("api/TutorialProgressCheck"), 1);
    // With both flags set, an ordinary call would be dropped twice over. No fault is planted for
    // these, so Refused instead of Dropped shows that the server was asked.
    environment.isNewDay = true;
    const Own<ApiCall> ends[] = {engine::New<PuzzleClearAPI>(),
                                 engine::New<PuzzleGiveUpAPI>(),
                                 engine::New<PuzzleWithStoryClearAPI>(),
                                 engine::New<PuzzleWithStoryGiveUpAPI>(),
                                 engine::New<SpinClearAPI>(),
                                 engine::New<SpinGiveUpAPI>()};
    // The elements are const, so Send gets a copy of the pointer and the call can still be named
    // afterwards.
    for (const auto& call : ends) {
        EXPECT_EQ(Send(call, {.ignoreErrorPopUp = true}).outcome, ApiOutcome::Refused)
            << call->Name() << ": the end of a play is told first";
    }
}

TEST_F(ApiClient, AScreenThatFailsOnItsAnswerIsToldSo)
{
    ExpectError("no such card");
    // The answer itself is fine; the exception comes from the screen's success callback. It ends
    // like an answer that can't be read: logged, Broken, and code 60000.
    const auto task = api.Post(
        engine::New<SignUpAPI>(), [](const SignUpOutParam&) { throw std::runtime_error("no such card"); },
        engine::Lasting([this](auto) { calls += "f"; }));
    // Nobody has tapped anything yet, so this outcome doesn't wait for the window, which is looked
    // for afterwards.
    EXPECT_EQ(Await(task).outcome, ApiOutcome::Broken);
    EXPECT_EQ(calls, "f");
    WaitFor(WithText("エラーコード：60000"));
}

} // namespace

} // namespace k7n
