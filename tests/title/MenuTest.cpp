/*
 * Goes through the menu of the title screen: deleting the downloaded files or the player, getting
 * an account back by password or by a linked sign-in, and asking for support. The fixture logs in
 * on the home screen, marks the tutorial as done and then opens the title, where each test begins.
 * Most tests tap their way through the windows and then look at what the device still holds
 * through Util and the services. IDeleteUserUtil makes the device forget the player, but the
 * account can still be recovered afterwards.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "schema/enums/System.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Shops.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using enum TutorialProgress;

namespace {

constexpr std::string_view Password = "Tsuki2026";

/// The title screen of a player who has an account.
struct MenuTest : GameTest
{
    const PlainHome home;
    MenuTest() : GameTest({.catalogueLength = 10})
    {
        Start("HomeScene");
        LogIn();
        // With the whole tutorial done, a tap on the title leads to the home scene; with less, it
        // would lead back into the tutorial.
        Tutorials().SetTutorialProgress(AllTutorial);
        Service<SceneLoaderManager>().OpenScene("TitleScene", LoadSceneMode::Single);
        WaitForScene("TitleScene");
        Wait(3);
    }
    ITutorialUtil& Tutorials() { return Service<ITutorialUtil>(); }
    // The place is taken where the helper is called and handed on, so a failure names the line of
    // the test and not this one.
    void TapWhenSettled(const Target& target, std::source_location where = std::source_location::current())
    {
        WaitFor(target, 10, where);
        Wait(0.5);
        Tap(target, where);
    }
    void OpenMenu()
    {
        TapWhenSettled("MenuButton");
        WaitFor("DataLinkageBtn");
        Wait(0.5);
    }
    /// The title takes a tap again, and that leads on.
    void ExpectFree()
    {
        Wait(0.5);
        Tap("TapToStartButton");
    }
    void Enter(const char* field, std::string_view text)
    {
        Tap(field);
        Type(text);
        Press("Return");
    }
};

} // namespace

TEST_F(MenuTest, DeletesTheDownloadedFiles)
{
    // Folders don't count, so empty ones may stay behind after the deletion.
    const auto count = [] {
        const std::filesystem::recursive_directory_iterator files(ResourceManager::LocalPath());
        return std::count_if(begin(files), end(files),
                             [](const auto& entry) { return entry.is_regular_file(); });
    };
    OpenMenu();
    Screenshot("menu");
    Tap("ClearCacheBtn");
    TapWhenSettled("CancelBtn");
    TapWhenSettled("ClearCacheBtn"); // The menu is back.
    // Without this the 0 further down would prove little: it shows that there were files, and that
    // cancelling left them alone.
    EXPECT_GT(count(), 0);
    WaitFor("OkBtn");
    Wait(0.5);
    Screenshot("question");
    Tap("OkBtn");
    WaitFor(WithText("削除が完了しました。"));
    EXPECT_EQ(count(), 0);
    EXPECT_EQ(Util::FileVer(), -1);
    TapWhenSettled("OkBtn");
    ExpectFree();
    // The local folder is empty by now, so the way home gets more time.
    WaitForScene("HomeScene", 30);
}

TEST_F(MenuTest, DeletesThePlayerAfterTwoQuestions)
{
    Tutorials().SaveTutorialProgress(UserCreate | SrCardSelect);
    // Stands for whatever else is saved on the device, which has to go with the player.
    Util::SaveString("story_bookmark", "here");
    EXPECT_TRUE(IsVisible("TitleIdContent"));
    OpenMenu();
    Tap("DeleteUserDataBtn");
    TapWhenSettled("OkBtn");
    WaitFor(WithText("最後の確認"));
    // The first round stops at the second question, so one yes must not be enough to lose the
    // player.
    TapWhenSettled("CancelBtn");
    WaitUntilGone(WithText("最後の確認"));
    EXPECT_FALSE(Util::Uid().empty());

    OpenMenu();
    Tap("DeleteUserDataBtn");
    TapWhenSettled("OkBtn");
    WaitFor(WithText("最後の確認"));
    TapWhenSettled("OkBtn");
    TapWhenSettled(WithText("OK"));
    EXPECT_TRUE(Util::Uid().empty());
    EXPECT_TRUE(Util::Did().empty());
    EXPECT_FALSE(Util::CheckPP("story_bookmark"));
    EXPECT_FALSE(IsVisible("TitleIdContent"));
    // The progress doesn't fall to zero. The value is compared exactly, so a single flag too many
    // or too few fails.
    EXPECT_EQ(static_cast<int>(Tutorials().GetTutorialProgressData()), 16316);
    ExpectFree();
    // The window that a newcomer gets after the first tap.
    WaitFor("LongText");
}

TEST_F(MenuTest, TheNextPlayerBeginsWithNothingOfTheOneBefore)
{
    // The same object is read before and after the change of player, so entries that its tables
    // had kept would show below.
    const auto& player = Service<IUserData>();
    constexpr CharacterId celebrated{1};
    constexpr PurchaseProductId bought{9999};
    player.UserCampaignTable->UpdateInfo(
        CharacterBirthdayMiniGameInfo{.CharacterId = celebrated, .Year = 2026, .TapCount = 300});
    player.PurchaseTable->UpdateInfos(PurchaseProductInfo{.PurchaseProductId = bought});
    player.UserPuzzleMapTable->UpdateLastPlayedPuzzleMapId(PuzzleMapId{3});
    Util::SaveString("story_bookmark", "here");
    ASSERT_TRUE(Await(Service<IAccountUtil>().Delete()));
    LogIn();
    EXPECT_FALSE(player.UserCampaignTable->FindByCharacterIdAndYear(celebrated, 2026));
    EXPECT_FALSE(player.PurchaseTable->FindById(bought));
    // A new player may well have a map selected, just not the one set above.
    EXPECT_NE(player.UserPuzzleMapTable->LastSelectPuzzleMapId, PuzzleMapId{3});
    EXPECT_FALSE(Util::CheckPP("story_bookmark"));
}

TEST_F(MenuTest, BringsAnAccountBackByItsPassword)
{
    // Both have to be read now, as the device forgets them with the player.
    const std::string id = Util::LoadString("user_id");
    const std::string uid = Util::Uid();
    ASSERT_TRUE(Await(Service<IAccountUtil>().SetTransferPassword(std::string(Password))));
    Service<IDeleteUserUtil>().DeleteUser();

    OpenMenu();
    Tap("DataLinkageBtn");
    WaitForScene("AccountLoginScene");
    Wait(0.5);
    EXPECT_FALSE(Get<MainButton>("InputOkBtn").IsEnabled());
    // The first four characters are typed full-width, and the groups are parted once by an
    // ordinary blank and once by a full-width one. The field has to read all that as the plain id.
    Enter("UserIdInput",
          Wide(id.substr(0, 4)) + " " + id.substr(4, 4) + "　" + id.substr(8)); // As it was shown.
    Enter("PasswordInput", "wrong");
    Tap("InputOkBtn");
    WaitFor("ErrorObj");
    Screenshot("recovery");
    EXPECT_TRUE(Util::Uid().empty());
    Tap("PasswordInput");
    // Marks what the field still holds, so that the right password replaces it instead of being
    // added to it.
    Press("Ctrl+A");
    Type(Password);
    Press("Return");
    Tap("InputOkBtn");
    WaitFor(WithText("引き継ぎ完了"));
    Wait(0.5);
    Screenshot("success");
    EXPECT_EQ(Util::Uid(), uid);
    // The progress comes back with the account, though the device had forgotten it.
    EXPECT_TRUE(HasAll(Tutorials().GetTutorialProgressData(), AllTutorial));
    Tap("OkBtn");
}

TEST_F(MenuTest, ARefusedSignInIsNoSuccess)
{
    const std::string uid = Util::Uid();
    const std::string code = "desktop-games-code-1";
    ASSERT_TRUE(Await(Service<IAccountUtil>().Link(TransferType::GoogleId, code)));
    Service<IDeleteUserUtil>().DeleteUser();

    OpenMenu();
    Tap("DataLinkageBtn");
    WaitForScene("AccountLoginScene");
    Wait(0.5);
    EXPECT_FALSE(IsVisible("Apple"));
    // Three attempts on the same screen: given up, signed in with an account that no player is
    // linked to, and signed in with the right one. After each of the first two the button has to
    // take another tap, and neither may leave a player or any finished tutorial behind.
    phone->credential = std::nullopt; // The player gave up.
    Tap("Google");
    Wait(1);
    phone->credential = "desktop-games-code-2"; // Nobody's.
    Tap("Google");
    WaitFor(WithText("連携データが見つかりません"));
    Wait(0.5);
    Screenshot("refused");
    EXPECT_TRUE(Util::Uid().empty());
    EXPECT_FALSE(HasAll(Tutorials().GetTutorialProgressData(), InitializeTutorialClear));
    Tap("Button1");
    phone->credential = code;
    TapWhenSettled("Google");
    WaitFor(WithText("引き継ぎ完了"));
    EXPECT_EQ(Util::Uid(), uid);
}

TEST_F(MenuTest, TheSupportIsThereWithoutAnAccount)
{
    Service<IDeleteUserUtil>().DeleteUser();
    for (const char* entry : {"InquiryBtn", "OpinionBoxBtn"}) {
        OpenMenu();
        Tap(entry);
        WaitForScene("SupportPopUpScene");
        Wait(0.5);
        Screenshot(entry);
        // Named with its scene, since the menu is still open underneath; its own button closes it
        // afterwards, so that the next round can open it again.
        Tap("SupportPopUpScene/CancelBtn");
        WaitUntilGone("SupportPopUpScene");
        Wait(0.5);
        Tap("CloseBtn");
        Wait(0.5);
    }
    ExpectFree();
}
