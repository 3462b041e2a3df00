/*
 * Plays through the account and support screens: setting a transfer password, linking an outside
 * account, sending a question, reading the news and deleting the account. Each test builds its
 * home, starts the game and logs in through OpenScreen, then taps its way on while the sandbox
 * plays the server and the fake phone records what the game asks of it. The deletion tests also
 * cut the server's answers off, to see what the client still knows about the player afterwards.
 */
#include "schema/messages/Account.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "schema/messages/Missions.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct AccountTest : GameTest
{
    AccountTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}
    // The screen is passed as a member function of SceneLoaderManager, so one helper can open the
    // account settings as well as the support menu. The scene name has to match that function, or
    // the wait for the scene never succeeds.
    void OpenScreen(void (SceneLoaderManager::*open)(), const char* name)
    {
        Start("HomeScene");
        LogIn();
        (Service<SceneLoaderManager>().*open)();
        WaitForScene(name);
        Wait(0.5);
    }
    /// Up to the field in which the player confirms it.
    void AskForDeletion()
    {
        Tap("AccountDeleteBtn");
        WaitFor("InputField");
        Wait(0.5);
        Tap("InputField");
    }
    // Looks for a part of the text in the calls made since the last look. Taking them empties the
    // list, so a second question about the same call would find nothing.
    bool WasAsked(std::string_view call)
    {
        return std::ranges::any_of(
            phone->Take(), [call](const std::string& asked) { return asked.find(call) != asked.npos; });
    }
};

} // namespace

TEST_F(AccountTest, AGoodPasswordMakesTheAccountReadyForAnotherPhone)
{
    const PlainHome home;
    OpenScreen(&SceneLoaderManager::OpenAccountSettingScene, "AccountSettingScene");
    Screenshot("Open");
    Tap("PasswordInputField");
    Type("yofukashi24");
    // Typing adds to what the field holds. "yofukashi24" has small letters and digits but no
    // capital and still draws the warning; the "Z" then makes it "yofukashi24Z", which is
    // accepted.
    EXPECT_TRUE(IsVisible("PasswordFormatWarning"));
    Type("Z");
    Wait(0.2);
    Screenshot("Typed");
    Tap("RegisterPasswordButton");
    WaitFor(WithText("yofukashi24Z"));
    Wait(0.5);
    Screenshot("Set");
    EXPECT_TRUE(Service<IUserData>().DeviceInfo->HasSetTransferPw);
    Tap("OkBtn");
    WaitFor("CopyTransferIdButton");
    Wait(0.5);
    Tap("CopyTransferIdButton");
    EXPECT_EQ(phone->clipboard, std::string_view(Service<IUserData>().DeviceInfo->InquiryUserId));
    Wait(0.5);
    Screenshot("Copied");
    EXPECT_TRUE(IsVisible("PasswordFormatWarning"));
}

TEST_F(AccountTest, AccountsElsewhereAreLinkedAndLetGo)
{
    const PlainHome home;
    OpenScreen(&SceneLoaderManager::OpenAccountSettingScene, "AccountSettingScene");
    // Without a credential the phone has no account to offer, so the sign-in ends with nothing
    // linked. The same button links once a credential is there.
    phone->credential.reset();
    Tap("Google/SignIn");
    Wait(0.5);
    EXPECT_TRUE(IsVisible("Google/NotLinked"));
    phone->credential = "desktop-games-code-1";
    Tap("Google/SignIn");
    WaitFor("Google/Linked");
    Wait(0.5);
    Screenshot("Linked");
    Tap("Google/DeleteLink");
    WaitFor(WithText("連携を解除しました"));
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("Google/NotLinked");
}

TEST_F(AccountTest, QuestionsTakeAlongWhatWasChosen)
{
    const PlainHome home;
    // Moved before the game starts. On this day no problem is known and its button stays disabled;
    // on the fixture's usual 24 December the same button leads to the news.
    sandbox.SetClock(engine::DateTime::FromDate(2026, 12, 5, 12));
    OpenScreen(&SceneLoaderManager::OpenSupportMenuScene, "SupportScene");
    Screenshot("Support");
    Tap("InquiryBtn");
    WaitFor("Terminal/Switch");
    Wait(0.5);
    Screenshot("Inquiry");
    Tap("UserId/Switch");
    Tap("OkBtn");
    WaitFor("ServiceTermsBtn");
    Wait(0.5);
    EXPECT_FALSE(Get<MainButton>("OccurringProblemBtn").IsEnabled()) << "no problem is known";
    // Version, system and model go along in the address, with spaces percent-encoded: "TestOS 1.0"
    // becomes "TestOS%201.0".
    EXPECT_TRUE(WasAsked("contact/?playerid=&appver=1.0.0&osver=TestOS%201.0&model=Test%20Phone"));
    Wait(0.5);
    Tap("ServiceTermsBtn");
    WaitFor("LongText");
    Wait(0.5);
    Screenshot("Terms");
    Tap("OkBtn");
    WaitFor("OpinionBoxBtn");
    Wait(0.5);
    Tap("OpinionBoxBtn");
    WaitFor("OkBtn");
    Wait(0.5);
    Screenshot("Opinion");
    Tap("OkBtn");
    WaitFor("CloseBtn");
    EXPECT_TRUE(WasAsked("opinion/"));
    Wait(0.5);
    Tap("CloseBtn");
    WaitUntilGone("SupportScene");
}

TEST_F(AccountTest, TheSupportStaysBehindTheNewsToWhichItLed)
{
    const PlainHome home;
    OpenScreen(&SceneLoaderManager::OpenSupportMenuScene, "SupportScene");
    Tap("OccurringProblemBtn");
    WaitForScene("NewsTopScene");
    Wait(1);
    Tap("NewsTopScene/Others");
    Wait(1);
    // Remembered from the Others tab, so that a list which came back on another tab or with other
    // notices would show.
    const std::string first = TextOf("Notices/ContentBasePrefab");
    LookElsewhere();
    Screenshot("Back");
    EXPECT_EQ(TextOf("Notices/ContentBasePrefab"), first);
    Tap("NewsTopScene/Bugs"); // Nothing covers it.
    // The news was opened from the support menu, so one step back has to uncover that menu, whose
    // own button then closes it.
    Await(HistoryManager::ReturnScene());
    Wait(1);
    Tap("CloseBtn");
    WaitUntilGone("SupportScene");
}

/// The server has done it, but the player has given up waiting for the answer.
TEST_F(AccountTest, TheNextLoginEndsADeletion)
{
    const PlainHome home;
    OpenScreen(&SceneLoaderManager::OpenSupportMenuScene, "SupportScene");
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    // Both the first request and its repeat lose their answers. The server has deleted the
    // account, but the client never hears of it and has to keep its user ID for now.
    sandbox.Fail("api/AccountDelete", {.cut = SandboxFault::Cut::AfterWork, .times = 2});
    AskForDeletion();
    Type("削除");
    Tap("OkBtn");
    // Both ways back to the title end in a window with the same button, first for the lost answer
    // and then for the deleted account.
    const auto toTitle = [this] {
        WaitFor(WithText("タイトルへ"));
        Wait(0.5);
        Tap(WithText("タイトルへ"));
        WaitForScene("TitleScene");
        Wait(4);
    };
    toTitle();
    // The ID survives the failed request, so the next start still logs in with it. That login is
    // what reveals the deletion, and after it the ID is gone.
    EXPECT_FALSE(Util::Uid().empty());
    Tap("TapToStartButton");
    WaitFor(WithText("アカウントを削除しました"));
    toTitle();
    EXPECT_TRUE(Util::Uid().empty());
    Tap("TapToStartButton");
    WaitFor("LongText"); // As on a new phone.
}

TEST_F(AccountTest, AnAccountEndsWhenThePlayerWritesIt)
{
    const PlainHome home;
    OpenScreen(&SceneLoaderManager::OpenSupportMenuScene, "SupportScene");
    AskForDeletion();
    // The word asked for is "削除". Its first half alone keeps the error message up, and the second
    // half, added to the field, takes it away.
    Type("削");
    Screenshot("Delete");
    EXPECT_TRUE(IsVisible("ErrorMessage"));
    Type("除");
    EXPECT_FALSE(IsVisible("ErrorMessage"));
    sandbox.Fail("api/AccountDelete", {.cut = SandboxFault::Cut::AfterWork}); // Sent again, it finds nobody.
    Tap("OkBtn");
    WaitFor(WithText("タイトルへ"));
    Wait(0.5);
    EXPECT_TRUE(Util::Uid().empty());
    Tap("OkBtn");
    WaitForScene("TitleScene");
}
