/*
 * Opens the system windows directly through the error manager, with no API call behind them, and
 * checks their look, size, answers and the places they lead to. A test shows a window, waits about
 * half a second until it takes taps, and then taps a button or has everything closed. Answers are
 * gathered as digits of one number and opened scenes in the recorder, so a missing, doubled or
 * misplaced answer changes what is compared.
 */
#include "client/frame/Settings.h"
#include "client/net/Errors.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "client/windows/ErrorLog.h"
#include "client/windows/ErrorManager.h"
#include "engine/draw/Image.h"
#include "schema/enums/System.h"
#include "tests/net/NetTest.h"

namespace k7n {

namespace {

struct SystemWindows : NetTest
{
    IErrorManager& errors = client.Get<IErrorManager>();
    int answered = 0;

    PopUpWinInfo::Action Count(int value)
    {
        // Appends a digit: 2 and then 3 give 23, so order and repetition both show.
        return engine::Lasting([this, value] { answered = answered * 10 + value; });
    }
    // Calls the curtain's handler directly, so the place of the window on the screen doesn't
    // matter.
    void TapBeside() { Get<MainButton>("CurtainBtn").OnClick(); }
};

TEST_F(SystemWindows, LookAsTheyShould)
{
    errors.ShowWindow(PopUpType::Default,
                      {.titleText = "設定の変更",
                       .wintext = "変更した内容を保存しますか？\n保存しない場合、変更は失われます。",
                       .Button1Text = "戻る",
                       .Button2Text = "保存する",
                       .Button3Text = "破棄する"});
    Wait(0.5);
    Screenshot("default");
    // Everything is closed before the next window opens, so that a picture shows one alone and
    // lookups by name find the right one.
    errors.CloseAllErrorWin();
    errors.ShowWindow(PopUpType::Default, {.titleText = "100回、お祝いしました",
                                           .wintext = "新しい言葉が聞けるようになりました！",
                                           .Button1Text = "閉じる"});
    Wait(0.5);
    Screenshot("notice");
    errors.CloseAllErrorWin();
    // The task isn't awaited, since nobody is going to answer; the same goes for the errors below.
    errors.ShowDownloadWin(12.3F, {}, {}, false).Forget();
    Wait(0.5);
    Screenshot("download");
    errors.CloseAllErrorWin();
    errors.CheckApiStatusCode(ErrorStatusCode::BadUserData);
    Wait(0.5);
    Screenshot("error");
    errors.CloseAllErrorWin();
    errors.ShowError(std::make_exception_ptr(std::runtime_error("any"))).Forget();
    Wait(0.5);
    Screenshot("warning");
    // Compares the loaded sprite itself and reads from the window that is open now, so it has to
    // be called before that is closed.
    const auto isTold = [this] {
        return Get<engine::Image>("Person").GetSprite() == engine::Sprite::Load("windows/telling").Get();
    };
    // A plain failure uses another picture than windows that merely tell something, such as the
    // new day or a purchase that the player cancelled.
    EXPECT_FALSE(isTold());
    errors.CloseAllErrorWin();
    errors.CheckApiStatusCode(ErrorStatusCode::DayOverTitleBack);
    Wait(0.5);
    Screenshot("new_day");
    EXPECT_TRUE(isTold());
    errors.CloseAllErrorWin();
    errors.ShowError(std::make_exception_ptr(PurchaseUserCancelledException())).Forget();
    Wait(0.5);
    EXPECT_TRUE(isTold()) << "nothing is asked";
    errors.CloseAllErrorWin();
    EXPECT_FALSE(IsVisible("Description"));
}

TEST_F(SystemWindows, OneIsTakenBackWhileOthersStay)
{
    engine::CancellationSource own;
    // Bound to the token, so cancelling takes back this window alone; the other has none and
    // stays.
    errors.ShowWindow(PopUpType::Default, {.wintext = "mine", .closeToken = own.Token()});
    errors.ShowWindow(PopUpType::Error, {.wintext = "another"});
    Wait(0.5);
    own.Cancel();
    Wait(0.1);
    EXPECT_FALSE(IsVisible(WithText("mine")));
    EXPECT_TRUE(IsVisible(WithText("another")));
    errors.CloseAllErrorWin();
}

TEST_F(SystemWindows, MessagesPileUpAndGo)
{
    // The message log belongs to the concrete manager and not to the interface. The cast to a
    // reference throws if another class is registered.
    auto& manager = dynamic_cast<ErrorManager&>(errors);
    for (const char* text : {"one", "two"})
        manager.errorLog()->SetWindow(text, 1);
    Wait(0.6);
    Screenshot("messages");
    // Messages are stacked 60 apart instead of covering each other.
    EXPECT_EQ(Find("ErrorLog[0]")->WorldPosition().y, Find("ErrorLog[1]")->WorldPosition().y + 60);
    // They go by themselves; nothing has been tapped.
    WaitUntilGone("ErrorLog");
}

TEST_F(SystemWindows, OneAnswerCountsOnce)
{
    errors.ShowWindow(PopUpType::Default, {.wintext = "?",
                                           .func1 = Count(1),
                                           .func2 = Count(2),
                                           .curtainCallBack = Count(4),
                                           .Button1Text = "a",
                                           .Button2Text = "b"});
    Wait(0.5);
    // No text was given for the third button, so it is hidden.
    EXPECT_FALSE(IsVisible("Button3"));
    // Three clicks in a row, with no frame in between for the window to close. Just the first may
    // count; otherwise the number would be 241.
    Get<MainButton>("Button2").OnClick();
    Get<MainButton>("CurtainBtn").OnClick();
    Get<MainButton>("Button1").OnClick();
    WaitUntilGone("Description");
    EXPECT_EQ(answered, 2);
}

TEST_F(SystemWindows, HaveTheSizeThatIsAskedForWithinTheScreen)
{
    errors.ShowWindow(PopUpType::Default, {.wintext = "?", .WindowSize = PopUpSize::MM});
    EXPECT_EQ(Find("Window")->Size(), (engine::Vec2{1120, 668}));
    errors.CloseAllErrorWin();
    // Asks for 500 by 1000 and gets 700 by 900: the width is raised and the height cut. It is
    // handed over by pointer and outlives the window.
    PopUpWindowExtension extension{{500, 1000}};
    errors.ShowWindow(PopUpType::Default, {.wintext = "?"}, &extension);
    EXPECT_EQ(Find("Window")->Size(), (engine::Vec2{700, 900}));
    errors.CloseAllErrorWin();

    // A window without a size is a mistake in the calling code. The call throws, and the player
    // still sees a window with a code.
    ExpectError("no window has the size 0");
    EXPECT_THROW(errors.ShowWindow(PopUpType::Default, {.WindowSize = PopUpSize::None}),
                 std::invalid_argument);
    WaitFor(WithText("エラーコード：50003"));
}

TEST_F(SystemWindows, ATapBesideAnswersLikeTheSecondButton)
{
    // No callback is given for the curtain, so the second button's one runs.
    errors.ShowWindow(PopUpType::Error, {.wintext = "?", .func2 = Count(2), .Button2Text = "b"});
    Wait(0.5);
    TapBeside();
    WaitUntilGone("Description");
    EXPECT_EQ(answered, 2);

    // Nothing but a button can close this one, so it has one, whatever it was given.
    errors.ShowWindow(PopUpType::WarningError, {.wintext = "?", .func2 = Count(3), .DisableCurtain = true});
    Wait(0.5);
    TapBeside();
    Wait(0.5);
    // The tap beside did nothing, so the number is still 2.
    EXPECT_EQ(answered, 2);
    // No button text was given either, and still there is one to tap. It runs the second callback,
    // which turns 2 into 23.
    Answer("閉じる");
    WaitUntilGone("Description");
    EXPECT_EQ(answered, 23);
}

TEST_F(SystemWindows, WorkWhileTouchesAreBlocked)
{
    // Held until the end of the test, so the window has to take its tap in spite of the block.
    const TouchBlock::Hold hold;
    Wait(0.1);
    errors.CheckOtherStatusCode(OtherStatusCode::Session);
    Answer("タイトルへ");
    WaitUntil("the title", [&] { return scenes.opened == std::vector<std::string>{"TitleScene"}; });
}

TEST_F(SystemWindows, AQuestionThatIsTakenAwayIsAnsweredWithNo)
{
    const auto answer = errors.ShowError(std::make_exception_ptr(TimeoutException()));
    Wait(0.5);
    // Closing must finish the waiting task with false. Left unanswered, it would keep its caller
    // waiting for good.
    errors.CloseAllErrorWin();
    EXPECT_FALSE(Await(answer));
    EXPECT_TRUE(scenes.opened.empty());
}

TEST_F(SystemWindows, AFullDiskIsToldInPlainWords)
{
    // Built from the portable std::errc, so the test doesn't depend on the error number of one
    // platform.
    const auto full = std::make_error_code(std::errc::no_space_on_device);
    const auto answer = errors.ShowError(std::make_exception_ptr(std::system_error(full)));
    WaitFor(WithText("ストレージの空き容量が足りません"));
    Answer("タイトルへ");
    EXPECT_FALSE(Await(answer));
}

/// Each status has its window, and a way out that leads to the right place.
TEST_F(SystemWindows, AnswerEveryStatus)
{
    struct Case
    {
        int status;
        std::string text;
        std::string button;
        // Empty where no scene may open, as for a window that just closes or leads to the store.
        std::string scene;
    };
    const Case cases[] = {
        {10007, "エラーコード：10007", "タイトルへ", "TitleScene"},
        {10009, "App Store", "ストアへ", ""},
        {10014, "エラーコード：10014", "ホームへ", "HomeScene"},
        {12345, "エラーコード：12345", "タイトルへ", "TitleScene"},
        {20008, "エラーコード：20008", "閉じる", ""},
        {30001, "別の端末に引き継がれました", "タイトルへ", "TitleScene"},
        {30000, "ただいまメンテナンス中です", "タイトルへ", "TitleScene"},
        {30005, "これ以上スタミナを回復できません", "閉じる", ""},
        {40001, "データの更新があります", "ホームへ", "HomeScene"},
    };
    // Needed before the loop, as the case of status 10009 opens this page.
    Settings::Get().storePageIos = "https://store.example/ios";
    for (const Case& c : cases) {
        SCOPED_TRACE(c.status);
        // Each case is compared with its own scene, so those of the case before must go.
        scenes.opened.clear();
        errors.CheckApiStatusCode(static_cast<ErrorStatusCode>(c.status));
        WaitFor(WithText(c.text));
        Answer(c.button);
        // The same buttons come up again in later cases, so the old window has to be gone first.
        WaitUntilGone("Description");
        EXPECT_EQ(scenes.opened, c.scene.empty() ? std::vector<std::string>() : std::vector{c.scene});
    }
    // Counted over all cases: the store opens once, for the one status that asks for it.
    EXPECT_EQ(std::ranges::count(phone->Take(), "OpenUrl(https://store.example/ios)"), 1);
    // This status shows no window at all.
    errors.CheckApiStatusCode(ErrorStatusCode::FriendSelfSearch);
    Wait(0.5);
    EXPECT_FALSE(IsVisible("Description"));
    // A callback may be given along with the status and runs when the window is answered. Nothing
    // was counted before it, so the number is 7.
    errors.CheckApiStatusCode(ErrorStatusCode::FriendFollowLimitExceeded, Count(7));
    Answer("閉じる");
    WaitUntilGone("Description");
    EXPECT_EQ(answered, 7);
}

} // namespace

} // namespace k7n
