/*
 * Tests the life of an account, from sign-up through transfer and deletion to being killed
 * halfway. A Device runs the real client on its own data folder, while one Sandbox plays the
 * server and outlives every device, so starting a device again with the same name finds both its
 * files and its account. Tests run client tasks through Await(), which steps the app until they
 * are done. Faults set on the sandbox decide which request fails, and the checks then compare what
 * the client holds with what the server has stored.
 */
#include "schema/messages/Account.h"

#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "engine/core/Strings.h"
#include "sandbox/game/Player.h"
#include "schema/enums/System.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Profile.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/net/NetTest.h"

#include <filesystem>

namespace k7n {

namespace {

namespace fs = std::filesystem;
using Cut = SandboxFault::Cut;

/// A phone with the app running on it. All that a kill leaves is what had been written by then.
class Device
{
public:
    Device(const fs::path& folder, const Sandbox& sandbox)
        : folder(folder),
          app({.data = folder,
               .isHeadless = true,
               .isStepped = true,
               .drawing = engine::App::Drawing::Never,
               .makePhone = [] { return Own<engine::Phone>(engine::New<engine::PhoneRecorder>()); }}),
          client(std::in_place, sandbox)
    {
        // The master data is loaded here, so that a test can use the client as soon as the device
        // exists.
        client->LoadMasterData();
    }
    // The client goes first, while the app it runs on is still whole.
    ~Device() { client.reset(); }

    template <class T>
    T Await(const Task<T>& task)
    {
        // The app is stepped, so a task gets on only through these frames. One that isn't done
        // after 600 of them gives T(), which for a bool reads as a failure; a request that stays
        // without an answer therefore can't hang the test.
        for (int i = 0; i < 600 && !task.IsDone(); ++i)
            app.StepFrames(1);
        return task.IsDone() ? task.Result() : T();
    }
    template <class T>
    T& Get()
    {
        return client->Get<T>();
    }
    IAccountUtil& Account() { return Get<IAccountUtil>(); }
    IUserData& User() { return Get<IUserData>(); }

private:
    fs::path folder;
    engine::App app;
    std::optional<Client> client;
};

struct Accounts : testing::Test
{
    static constexpr auto IsReady = "is_ready";
    TemporaryFolder folder;
    fs::path players = folder / "players";
    std::optional<Sandbox> sandbox;
    std::optional<Device> device;

    Accounts()
    {
        fs::create_directories(folder);
        sandbox.emplace(SandboxOptions{.dataFile = players, .clock = Noon});
    }
    ~Accounts() override
    {
        // The client was built on the sandbox, so the device has to go before it.
        device.reset();
        sandbox.reset();
    }

    void Start(const std::string& name)
    {
        // The old app shuts down fully before the next one opens, which matters when both use the
        // same folder. A name not used before gives an empty device.
        device.reset();
        device.emplace(folder / name, *sandbox);
    }
    void Kill(const std::string& name)
    {
        const fs::path left = folder / "left";
        // The copy is made while the app still runs, so it holds just what has been written so
        // far. Whatever the orderly shutdown below writes is then removed with the folder, and the
        // copy takes its place. Afterwards no device is running until Start().
        fs::copy(folder / name, left, fs::copy_options::recursive);
        device.reset();
        fs::remove_all(folder / name);
        fs::rename(left, folder / name);
    }

    /// From an empty device to the home screen's door, as the title screen does it. Gives false where a step
    /// gets no answer.
    Task<bool> BeginToPlay()
    {
        // Without the flag the whole registration runs again from SignUp(), even if an earlier try
        // got part of the way; the steps must bear being repeated.
        if (!Util::LoadBool(IsReady) && !co_await Register())
            co_return false;
        const auto session = co_await device->Account().Login(false);
        co_return static_cast<bool>(session.result);
    }
    Task<bool> Register()
    {
        IAccountUtil& account = device->Account();
        if (!co_await account.SignUp())
            co_return false;
        for (const auto step :
             {TutorialProgressCode::ProfileConfirmationWindow, TutorialProgressCode::SelectAndReceiveSRCard,
              TutorialProgressCode::ProloguePartB, TutorialProgressCode::TutorialPuzzle,
              TutorialProgressCode::ProloguePartC}) {
            if (!co_await account.ReportTutorial(step))
                co_return false;
        }
        if (!co_await account.SetInitialData("はる", "ひな", CharacterId(5)))
            co_return false;
        // Set only after the initial data has been accepted. Were it saved earlier, a kill in
        // between would leave an account that skips its missing steps.
        Util::SaveBool(IsReady, true);
        Util::Save();
        co_return true;
    }
    void ExpectFullState()
    {
        IUserData& user = device->User();
        ASSERT_TRUE(user.ProfileInfo && user.DeviceInfo);
        // The name that Register() gives, so this check fits only until the profile is changed.
        EXPECT_EQ(user.ProfileInfo->UserName, "はる");
        EXPECT_FALSE(user.DeviceInfo->InquiryUserId.empty());
        EXPECT_FALSE(user.UserCharacterCardTable->GetAllData().empty());
        EXPECT_TRUE(user.TeamSpinInfo && user.HomeSettingInfo && user.SettingInfo && user.LoginInfo);
        EXPECT_NE(user.LastLoginTime, DateTime());
    }
    /// Without those with whom the sandbox peoples its world.
    int CountAccounts() const
    {
        // Read anew from the sandbox's file at each call, so it counts what is stored, not what a
        // client believes.
        const sandbox::Players all(players);
        return static_cast<int>(
            std::ranges::count_if(all.All(), [](const auto& player) { return !player->deviceId.empty(); }));
    }
};

TEST_F(Accounts, BeginOnAnEmptyDeviceAndMoveToAnother)
{
    Start("first");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    ExpectFullState();
    const std::string id = device->User().DeviceInfo->InquiryUserId;
    const std::string uid = Util::Uid();
    ASSERT_TRUE(device->Await(device->Account().SetTransferPassword("Password1")));
    EXPECT_TRUE(device->User().DeviceInfo->HasSetTransferPw);

    Start("second");
    EXPECT_EQ(Util::Uid(), "");
    // A wrong password is refused and leaves the account open: the right one works straight
    // afterwards, even with the id in lower case.
    EXPECT_EQ(device->Await(device->Account().TakeOver(id, "Password2")).status,
              ErrorStatusCode::InvalidPostParameter);
    ASSERT_TRUE(device->Await(device->Account().TakeOver(engine::ToLower(id), "Password1")));
    EXPECT_EQ(Util::Uid(), uid);
    ASSERT_TRUE(device->Await(device->Account().Login(false)).result);
    ExpectFullState();

    Start("first");
    // The first device still has its files, but its account now belongs to the second one, and the
    // login has to say so.
    EXPECT_EQ(device->Await(device->Account().Login(true)).result.status,
              ErrorStatusCode::AlreadyTransferred);
}

/// A device with a player takes another id for the next one. Without an answer, the first one stays.
TEST_F(Accounts, StayWhenNoOtherComes)
{
    Start("first");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    const std::string id = device->User().DeviceInfo->InquiryUserId;
    ASSERT_TRUE(device->Await(device->Account().SetTransferPassword("Password1")));

    Start("second");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    // One TakeOver() uses up both faults: the duplicate id makes it ask again, and that second
    // request fails. The later call succeeds without the faults being cleared.
    sandbox->Fail("api/TransferExec", {.status = ErrorStatusCode::DuplicateDeviceId});
    sandbox->Fail("api/TransferExec", {.status = ErrorStatusCode::UnknownError});
    EXPECT_FALSE(device->Await(device->Account().TakeOver(id, "Password1")));
    // The failed transfer must not have touched the player who was here before.
    EXPECT_TRUE(device->Await(device->Account().Login(false)).result);
    EXPECT_TRUE(device->Await(device->Account().TakeOver(id, "Password1")));
    EXPECT_TRUE(device->Await(device->Account().Login(false)).result);
    EXPECT_EQ(std::string(device->User().DeviceInfo->InquiryUserId), id);

    // His own account comes to the new id as well, and may have ended this play elsewhere.
    Util::SaveString("spin_intermediate_data", "a play");
    auto& teams = *device->User().UserTeamPuzzleTable;
    ASSERT_FALSE(teams.GetAllTeams().empty());
    // A copy is changed and kept as unsaved, and the true leader is remembered first. The device
    // now holds a local change that the server doesn't know.
    const engine::Shared<TeamPuzzleInfo> team{*teams.GetAllTeams().front()};
    const CharacterCardId leader = team->TeamLeader;
    team->TeamLeader = CharacterCardId{9999};
    teams.KeepUnsaved(team);
    sandbox->Fail("api/TransferExec", {.status = ErrorStatusCode::DuplicateDeviceId});
    // The device already plays this account. Taking it over again succeeds at the second request,
    // and both the stored play and the unsaved leader must give way to the server's state.
    EXPECT_TRUE(device->Await(device->Account().TakeOver(id, "Password1")));
    EXPECT_FALSE(Util::CheckPP("spin_intermediate_data"));
    EXPECT_TRUE(device->Await(device->Account().Login(false)).result);
    EXPECT_EQ(teams.GetAllTeams().front()->TeamLeader, leader);
}

TEST_F(Accounts, ChangeProfileSettingsAndFriends)
{
    Start("device");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    const auto send = [this](Own<ApiCall> call) {
        return device->Await(device->Get<IApiManager>().Send(std::move(call), {}));
    };
    IUserData& user = device->User();
    EXPECT_TRUE(send(engine::New<ProfileEditAPI>(
        ProfileEditInParam{.ProfileSettings = ProfileSettings{.UserName = "なつ", .Comment = "hello"}})));
    EXPECT_EQ(user.ProfileInfo->UserName, "なつ");

    const auto stranger = std::ranges::find_if(
        user.FriendInfos, [](const auto& player) { return player->FriendStatus == FriendStatus::Guest; });
    ASSERT_NE(stranger, user.FriendInfos.end());
    // Copied before the request, since the answer may change the list and leave the iterator
    // invalid; the player is then looked up again by number.
    const engine::Text number = (*stranger)->FriendNo;
    EXPECT_TRUE(send(engine::New<FriendFollowAPI>(FriendFollowInParam{number})));
    const auto followed =
        std::ranges::find(user.FriendInfos, number, [](const auto& f) { return f->FriendNo; });
    ASSERT_NE(followed, user.FriendInfos.end());
    EXPECT_EQ((*followed)->FriendStatus, FriendStatus::Follow);

    EXPECT_TRUE(device->Await(device->Account().Delete()));
    EXPECT_EQ(CountAccounts(), 0);
}

/// An app that is under review plays on another server, with players of its own.
TEST_F(Accounts, AreOthersOnTheStagingServer)
{
    Start("phone");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    const std::string uid = Util::Uid();
    const std::string did = Util::Did();
    Util::SetFileVer(7);
    // Both servers are the same sandbox here, so the two accounts can be counted in one file.
    Settings::Get().staging = Settings::Get().production;
    sandbox->Fail("api/Login", {.status = ErrorStatusCode::SandboxAppVersion});
    EXPECT_FALSE(device->Await(device->Account().Login(false)).result);
    // The refused login itself leaves the first account, so BeginToPlay() below registers a second
    // one.
    EXPECT_EQ(Util::Uid(), "");
    ASSERT_TRUE(device->Await(BeginToPlay()));
    ExpectFullState();
    EXPECT_NE(Util::Uid(), uid);
    EXPECT_EQ(CountAccounts(), 2);

    Start("phone");
    // The change of server doesn't outlast the run: a new start finds the first account with both
    // its ids. The file version was set to 7 above, so the 0 shows that it was reset.
    EXPECT_EQ(Util::Uid(), uid);
    EXPECT_EQ(Util::Did(), did);
    EXPECT_EQ(Util::FileVer(), 0) << "the files are compared anew";
}

/// Whatever the moment, the next start goes on with the account that was begun.
TEST_F(Accounts, SurviveAKillAtEveryStep)
{
    const std::string_view steps[] = {"api/SignUp", "api/TutorialProgressCheck", "api/InitialDataSet",
                                      "api/Login", "api/GameInfo"};
    int accounts = 0;
    for (const std::string_view step : steps) {
        for (const Cut cut : {Cut::BeforeWork, Cut::AfterWork}) {
            SCOPED_TRACE(std::string(step) + (cut == Cut::AfterWork ? ", answer lost" : ", request lost"));
            // The count grows by one per round, so each round gets a name, and thus an empty
            // device, of its own.
            const std::string name = "device" + std::to_string(accounts);
            // The fault stays until it is cleared, so that asking again within the same run can't
            // get past it.
            sandbox->Fail(step, {.cut = cut, .times = -1});
            Start(name);
            EXPECT_FALSE(device->Await(BeginToPlay()));
            Kill(name);
            sandbox->ClearFaults();
            Start(name);
            EXPECT_TRUE(device->Await(BeginToPlay()));
            ExpectFullState();
            // Exactly one more, even where the server had done the work and its answer was lost:
            // the second sign-up has to find the account already made, not add another.
            EXPECT_EQ(CountAccounts(), ++accounts);
        }
    }
}

TEST(TransferPassword, HasARule)
{
    // Eight characters are enough, other signs and scripts may be among them, and the full-width
    // digit counts as the digit that is needed.
    for (const char* good : {"Password1", "aB3!!!!!", "ぱすわーどaB6", "Password１"})
        EXPECT_TRUE(IAccountUtil::IsTransferPassword(good)) << good;
    // In turn: only seven characters, no capital, no small letter, no digit, a space, a no-break
    // space, and nothing at all.
    for (const char* bad :
         {"Passwo1", "password1", "PASSWORD1", "Passwords", "Pass word1", "Pass\u00A0word1", ""})
        EXPECT_FALSE(IAccountUtil::IsTransferPassword(bad)) << bad;
}

} // namespace

} // namespace k7n
