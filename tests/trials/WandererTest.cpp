#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/io/HttpLatency.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "game/shops/Purchaser.h"
#include "game/storylists/NewCardStories.h"
#include "schema/messages/Account.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Errors.h"
#include "schema/messages/GameInfo.h"
#include "tests/harness/Sanitizers.h"
#include "tests/harness/Setting.h"
#include "tests/play/GameTest.h"
#include "tests/trials/ScreenLook.h"
#include "tests/trials/ScreenMeter.h"
#include "tests/user/SameState.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <random>

using namespace k7n;
using namespace engine;

namespace {

/// An own number for a longer trial, or another one, from any screen:
/// K7N_MINUTES=60 K7N_SEED=7 K7N_START=SpinTopScene build/tests/trials/test_trials
/// With K7N_MEASURE=1, it tells what each screen costs on a small window; with 2, also the drawing.
double Minutes()
{
    return Setting("K7N_MINUTES", HasSanitizers ? 2 : 5);
}

/// Somebody who touches whatever there is, without reading, and likes best what is new.
class WandererTest : public GameTest
{
protected:
    /// At a time when there are an event, campaigns and somebody's birthday.
    WandererTest()
        : GameTest({.catalogueLength = 150, .seed = Seed(), .clock = DateTime::FromDate(2026, 12, 24, 12)},
                   Screen()),
          random(Seed())
    {
        if (const int wish = Setting("K7N_MEASURE", 0))
            meter.emplace(wish == 2);
    }
    static App::Settings Screen()
    {
        const int wish = Setting("K7N_MEASURE", 0);
        if (wish == 0)
            return {.drawing = App::Drawing::OnDemand};
        return {.width = 1280,
                .height = 720,
                .drawing = wish == 2 ? App::Drawing::OnDemand : App::Drawing::Never};
    }
    static std::uint32_t Seed() { return static_cast<std::uint32_t>(Setting("K7N_SEED", 5)); }

    void GoHome()
    {
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitFor("HomeScene", 30);
    }

    void Wander(double minutes)
    {
        constexpr double LongestWait = 60;
        constexpr double LongestStay = 600;
        double lastChoice = 0;
        double arrival = 0;
        std::string lastScene;
        for (double time = 0; time < minutes * 60 && !HasFailure(); CheckErrors()) {
            const auto buttons = ReachableControls(app);
            if (buttons.empty()) {
                if (time - lastChoice > LongestWait) {
                    ADD_FAILURE() << "nothing can be touched any more, " << TouchBlock::Instance().Count()
                                  << " blockers are left";
                    break;
                }
            } else {
                lastChoice = time;
            }
            if (isUnlucky)
                Suffer();
            const std::string scene = HistoryManager::GetLastLoadedSceneName();
            if (scene != std::exchange(lastScene, scene)) {
                arrival = time;
                way.push_back(last.empty() ? scene : last.back() + " -> " + scene);
                before = last;
                last.clear();
            }
            if (time - arrival > LongestStay) {
                ADD_FAILURE() << "there is no way out of " << scene;
                break;
            }
            const Vec2 screen = Renderer::Get().ScreenSize();
            const auto anywhere = [&] {
                return Vec2{static_cast<float>(random() % 1000) / 1000 * screen.x,
                            static_cast<float>(random() % 1000) / 1000 * screen.y};
            };
            const auto kind = buttons.empty() ? 0 : random() % 12;
            if (kind == 0) {
                Touch(anywhere(), {}, 0.05, "somewhere");
            } else if (kind == 1) {
                Touch(anywhere(), anywhere(), 0.25, "a swipe");
            } else {
                const ReachableControl& choice = Least(buttons);
                Touch(choice.place, {}, kind == 2 ? 0.7 : 0.05, choice.name);
            }
            const double pause = static_cast<double>(random() % 8) * 0.15;
            Play(pause);
            time += pause + 0.1;
        }
        if (HasFailure())
            for (const auto& actions : {way, before, last})
                for (const std::string& action : actions)
                    std::cout << action << '\n';
        CheckState();
        if (meter)
            meter->Print();
        std::cout << "touched " << touched.size() << " kinds of buttons on " << scenes.size() << " screens:";
        for (const auto& [name, count] : scenes)
            std::cout << ' ' << name << ' ' << count;
        std::cout << '\n';
    }

    /// Keeps an account for later, and begins another one.
    void MakeSecondAccount()
    {
        EXPECT_TRUE(Await(Service<IAccountUtil>().SetTransferPassword(Password)));
        otherAccount = Service<IUserData>().DeviceInfo->InquiryUserId;
        Service<IDeleteUserUtil>().DeleteUser();
        LogIn();
    }

    /// The server often fails, in every way it can; files go, another day begins, another player takes the
    /// phone.
    bool isUnlucky = false;

private:
    /// The client knows what the server knows, whichever answers were lost.
    void CheckState()
    {
        if (!EndTroubles())
            return;
        // What was paid while the shop was closed is given out when the player asks for it.
        Await(Service<K7NPurchaserManager>().Refresh());
        Service<IErrorManager>().CloseAllErrorWin();
        auto& api = Service<IApiManager>();
        const IUserData& user = Service<IUserData>();
        // Taps whose report was lost are told with the next ones.
        CharacterTapCountSetInParam taps;
        for (const auto& character : user.UserCharacterTable->GetAllData())
            taps.TapCounts[character->CharacterId] = character->TapCount;
        const ApiResult report = Await(api.Send(engine::New<CharacterTapCountSetAPI>(std::move(taps)), {}));
        if (report.outcome == ApiOutcome::Dropped || Service<IGameManager>().DateChangeCheck())
            return; // Another day or event has begun, and the player has to log in.
        EXPECT_TRUE(report);
        // The stories of new cards are asked for when somebody wants to see them.
        Await(Story::AskForNewCardStories(api, Service<ITable>(), user));
        const State known = StateOf(user);
        EXPECT_TRUE(Await(api.Send(
            engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = GetLoginGameInfoCode()}), {})));
        ExpectSame(known, StateOf(user));
    }
    /// The player answers what he is asked, and no call fails any more. False when that leads him to the
    /// title: he has nothing until he logs in.
    bool EndTroubles()
    {
        constexpr double LongestCall = 10;
        sandbox.ClearFaults();
        Play(LongestCall);
        for (int i = 0; i < 5 && IsVisible("Button2"); ++i) {
            Tap("Button2");
            Play(LongestCall);
        }
        return !HistoryManager::GetActualSingleSceneName().starts_with("Title");
    }
    bool Happens(unsigned onceIn) { return random() % onceIn == 0; }
    /// Everything, or one feature when it is wanted, and open again after a while.
    void Maintain()
    {
        constexpr double Longest = 90;
        const double now = Loop::Get().UnscaledTime();
        if (reopening && now > *reopening) {
            Tell("all is open");
            sandbox.ClearFaults();
            reopening.reset();
        }
        if (reopening || !Happens(120))
            return;
        using enum ApiFunctionCode;
        static constexpr std::pair<ApiFunctionCode, const char*> calls[]{
            {Gacha, "api/GachaRun"},          {Puzzle, "api/PuzzleStart"},
            {Puzzle, "api/PuzzleClear"},      {Spin, "api/SpinStart"},
            {Spin, "api/SpinClear"},          {Story, "api/MainStoryRead"},
            {Card, "api/CardSpSkillLevelUp"}, {Exchange, "api/ExchangeBuy"},
            {Friend, "api/FriendFollow"},     {PresentBox, "api/PresentReceive"},
            {Purchase, "api/PurchaseProduct"}};
        reopening = now + static_cast<double>(random() % 1000) / 1000 * Longest;
        const bool isAll = Happens(3);
        Tell(isAll ? "all is closed" : "features are closed");
        if (isAll)
            return sandbox.Fail("api/", {.isClosed = true, .times = -1});
        for (const auto& [feature, call] : calls) {
            if (Happens(2))
                sandbox.Fail(call, {.maintenance = feature, .times = -1});
        }
    }
    void Suffer()
    {
        Maintain();
        if (Happens(12))
            sandbox.Fail("api/", AnyFault());
        if (Happens(40))
            sandbox.Fail("assets/", AnyFault());
        if (Happens(30))
            LoseFiles();
        if (Happens(100))
            CheckState();
        // Most of all while a screen opens.
        if (Happens(HistoryManager::IsSceneLoadEnd() ? 600 : 60)) {
            Tell("another day begins");
            sandbox.SetClock(sandbox.Now() + TimeSpan::FromDays(1));
        }
        // Who has deleted his account at the title can't write the name of a new one.
        if (Happens(HistoryManager::GetActualSingleSceneName() == "TitleScene" ? 40 : 400))
            GiveToAnotherPlayer();
    }
    void LoseFiles()
    {
        std::error_code ignored; // The game writes there meanwhile.
        for (std::filesystem::recursive_directory_iterator i(Util::CachePath(), ignored), end; i != end;
             i.increment(ignored)) {
            if (!i->is_regular_file(ignored) || !Happens(8))
                continue;
            Tell("something befalls " + i->path().filename().string());
            if (Happens(2))
                std::filesystem::remove(i->path(), ignored);
            else if (Happens(2))
                std::filesystem::resize_file(i->path(), random() % 1000, ignored);
            else
                std::ofstream(i->path(), std::ios::in) << "<html>";
        }
    }
    /// Whatever is open and under way.
    void GiveToAnotherPlayer()
    {
        if (Util::Uid().empty()) // Who has deleted his data has nothing to give.
            return;
        Tell("another player");
        sandbox.ClearFaults();
        // An attempt may find out that another day has begun, or that the master data are damaged.
        for (int i = 0; i < 5; ++i) {
            Service<SceneLoaderManager>().OpenScene("TitleScene", LoadSceneMode::Single);
            Play(10);
            // What was under way may have failed since, and keeps other calls waiting for an answer.
            Service<IErrorManager>().CloseAllErrorWin();
            if (HistoryManager::IsSceneLoadEnd() && Await(ChangeAccount()))
                return GoHome();
        }
        ADD_FAILURE() << "nobody can take over the other account";
    }
    Task<bool> ChangeAccount()
    {
        auto& accounts = Service<IAccountUtil>();
        isNewPlayer = isNewPlayer || Util::Uid().empty(); // He has deleted all that was here.
        if (isNewPlayer && !(co_await accounts.SignUp() &&
                             co_await accounts.SetInitialData("みらい", "ひかり", CharacterId::Character03)))
            co_return false;
        isNewPlayer = false;
        if (!(co_await accounts.Login()).result || !co_await accounts.SetTransferPassword(Password))
            co_return false;
        const std::string mine(Service<IUserData>().DeviceInfo->InquiryUserId);
        if (!co_await accounts.TakeOver(otherAccount, Password))
            co_return false;
        otherAccount = mine;
        co_return static_cast<bool>((co_await accounts.Login()).result);
    }

    SandboxFault AnyFault()
    {
        using Cut = SandboxFault::Cut;
        static const SandboxFault faults[]{
            {.cut = Cut::BeforeWork},
            {.cut = Cut::AfterWork},
            {.cut = Cut::AfterWork, .times = 3},
            {.cut = Cut::BeforeWork, .times = 3},
            {.status = ErrorStatusCode::InvalidPostParameter},
            {.status = ErrorStatusCode::BadUserData},
            {.httpStatus = 500},
            {.httpStatus = 404},
            {.httpStatus = 502},
            {.httpStatus = 503, .times = 3},
            {.cut = Cut::AfterWork, .httpStatus = 504},
            {.cut = Cut::AfterWork, .httpStatus = 502, .times = 3},
            {.hasWrongBytes = true},
            {.delay = std::chrono::milliseconds(20)},
        };
        return faults[random() % std::size(faults)];
    }

    static constexpr std::size_t MostToTell = 30;

    /// Of three by chance, the one that was touched least.
    const ReachableControl& Least(const std::vector<ReachableControl>& buttons)
    {
        const ReachableControl* least = nullptr;
        for (int i = 0; i < 3; ++i) {
            const ReachableControl& candidate = buttons[random() % buttons.size()];
            if (!least || touched[candidate.name] < touched[least->name])
                least = &candidate;
        }
        ++touched[least->name];
        return *least;
    }
    void Touch(Vec2 from, std::optional<Vec2> to, double seconds, const std::string& what)
    {
        ++scenes[HistoryManager::GetLastLoadedSceneName()];
        Tell(what);
        Input& input = Input::Get();
        input.PointerDown(0, from);
        Play(seconds / 2);
        if (to)
            input.PointerMove(0, *to);
        Play(seconds / 2);
        input.PointerUp(0, to.value_or(from));
        if (meter)
            meter->NoteTouch();
        Play(2.0 / 60);
    }
    void Tell(const std::string& what)
    {
        if (last.size() == MostToTell)
            last.erase(last.begin());
        last.push_back(std::to_string(Loop::Get().UnscaledTime()) + " " +
                       HistoryManager::GetLastLoadedSceneName() + ": " + what);
        if (Setting("K7N_TRACE", 0)) {
            std::cout << last.back() << " |";
            for (const auto& entry : HistoryManager::Entries())
                std::cout << ' ' << entry.sceneName;
            std::cout << std::endl;
        }
    }
    void Play(double seconds)
    {
        if (meter)
            meter->Resume();
        app.Step(seconds);
    }

    static constexpr auto Password = "Wanderer24";

    std::optional<ScreenMeter> meter;
    std::mt19937 random;
    std::string otherAccount;        ///< For another player to take over.
    std::optional<double> reopening; ///< When the maintenance ends.
    bool isNewPlayer = false;        ///< Whose account isn't complete.
    std::map<std::string, int> touched;
    std::map<std::string, int> scenes;
    std::vector<std::string> way; ///< From screen to screen.
    /// What was touched on the last two screens, for whoever looks for the reason.
    std::vector<std::string> before;
    std::vector<std::string> last;
};

} // namespace

TEST_F(WandererTest, IsLedThroughTheGuidedTutorials)
{
    Start("UiGallery");
    LogIn();
    GoHome();
    Wander(Minutes());
}

TEST_F(WandererTest, FindsAWayOnFromEverywhere)
{
    Start("UiGallery");
    LogIn();
    SkipTutorials();
    GoHome();
    if (const char* start = std::getenv("K7N_START")) {
        Service<SceneLoaderManager>().OpenScene(start, LoadSceneMode::Single);
        WaitFor(start, 30);
    }
    Wander(Minutes());
}

TEST_F(WandererTest, FindsAWayOnWhateverHappens)
{
    Start("UiGallery");
    LogIn();
    SkipTutorials();
    MakeSecondAccount();
    SkipTutorials();
    GoHome();
    isUnlucky = true;
    SetHttpLatency(0.8);
    // Each call that fails is logged, and each file that can't be read.
    for (const char* error :
         {"api/", "に失敗しました", "can't play the movie", "the file catalogue", "the compressed data"})
        AllowErrors(error);
    Wander(Minutes());
}
