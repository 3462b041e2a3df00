/*
 * Runs the real game manager among stub services and checks what it asks of them. Most stubs do
 * nothing but write a word into the shared list of events, which a test empties with Take and
 * compares as a whole. The fixture registers the services first, then instantiates the manager and
 * initializes it, so its startup events are already in the list when a test begins. Tests then
 * move the clock, pause the app or load scenes. Three other classes are tested beside it: the game
 * day, the local notifications and the maintenance check.
 */
#include "client/frame/screens/GameManager.h"

#include "client/assets/DownLoadUtil.h"
#include "client/frame/LocalNotificationManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "engine/device/recorder/PhoneRecorder.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/System.h"
#include "schema/messages/Settings.h"
#include "tests/frame/StubScreens.h"
#include "tests/harness/FakeErrors.h"
#include "tests/harness/NoServices.h"
#include "tests/harness/TemporaryFolder.h"

using namespace k7n;

namespace {

/// Notes which pop-ups it was asked for.
class StubErrorManager : public FakeErrors
{
public:
    void Initialize(engine::Node*) override { events.push_back("errors"); }
    void CheckApiStatusCode(ErrorStatusCode status, Action) override
    {
        // Codes are noted as numbers, which is how the expectations below name them, such as
        // "status 30006".
        events.push_back("status " + std::to_string(static_cast<int>(status)));
    }
    void CheckApiStatusCode(ApiFunctionCode function) override
    {
        events.push_back("maintenance " + std::to_string(static_cast<int>(function)));
    }
    void CheckOtherStatusCode(OtherStatusCode status) override
    {
        events.push_back("other " + std::to_string(static_cast<int>(status)));
    }
    void CloseAllErrorWin() override { events.push_back("close errors"); }
};

class StubDownLoad : public NoDownloads
{
public:
    void SetDownLoadResourceData(Own<CharacterResourceData>) override { events.push_back("downloads"); }
};

class StubOverlay : public IShortDownLoadView
{
public:
    void Init(Container&) override { events.push_back("overlay"); }
    // Notes whether the overlay comes or goes together with the number of its type, so a test can
    // see that the same type is hidden that was shown.
    Task<> Show(ShortDownLoadType type, bool isActive) override
    {
        events.push_back((isActive ? "show " : "hide ") + std::to_string(static_cast<int>(type)));
        return {};
    }
    // Progress isn't noted, so expected lists don't depend on how often it is reported.
    void ProgressBar(float, bool, bool) override {}
    void ResetStatus() override { events.push_back("reset overlay"); }
};

class NoModels : public IPuppetManager
{
    void Initialize(bool) override {}
};

class NoTapEffects : public ITapEffectManager
{
    void Initialize() override {}
    void SetIsShowableLongPressEffect(bool) override {}
};

// Keeps a real count, as the tests check how many blockers are left and not just that they were
// asked for.
class StubTouchBlock : public ITouchBlock
{
public:
    int count = 0;
    void Initialize() override { events.push_back("touches"); }
    void AddBlocker() override { ++count; }
    // The count stops at 0, so one removal too many can't cancel out a later blocker.
    void ReduceBlocker() override { count = std::max(0, count - 1); }
    void Reset() override { count = 0; }
    void Rest() override {}
};

class StubAudio : public SilentAudio
{
public:
    void Initialize(int, std::span<const VolumeKeys>) override { events.push_back("audio"); }
    void StopAllVoices(float) override { events.push_back("hush"); }
};

// Hands out a pointer to its own settings, so a test can change a field in place and the next read
// sees it.
class StubPlayer : public NoPlayer
{
public:
    SettingSystemInfo settings;
    engine::TimeSpan stamina;
    const SettingSystemInfo* GetSettingSystemInfo() override { return &settings; }
    engine::TimeSpan FullStaminaRecoveryTime() override { return stamina; }
};

struct GameManagerTest : ScreensTest
{
    TemporaryFolder data;
    // Lies in the temporary folder and must therefore be declared after it: members are made in
    // this order and destroyed in the reverse one.
    engine::Store store{data / "store"};
    Own<engine::Renderer> renderer;
    Own<engine::PhoneRecorder> phone = engine::New<engine::PhoneRecorder>();
    StubTouchBlock* touches = nullptr;
    StubPlayer* player = nullptr;
    GameManager* manager = nullptr;

    template <class T, class I>
    T* Add()
    {
        root->Register<T, T, I>(engine::Lifetime::Single);
        return &root->Resolve<T>();
    }
    GameManagerTest()
    {
        engine::Folders::Get().content = "content";
        renderer = engine::Renderer::Make({.isHeadless = true, .isDrawing = false});
        Add<StubErrorManager, IErrorManager>();
        Add<StubDownLoad, IDownLoadUtil>();
        Add<StubOverlay, IShortDownLoadView>();
        Add<StubAudio, IFrameAudio>();
        touches = Add<StubTouchBlock, ITouchBlock>();
        player = Add<StubPlayer, IFramePlayer>();
        Add<NoResources, IFrameResources>();
        Add<NoModels, IPuppetManager>();
        Add<NoTapEffects, ITapEffectManager>();
        Add<LocalNotificationManager, ILocalNotificationManager>();
        Add<SceneLoaderManager, SceneLoaderManager>();
        // Makes the root the container in use until the constructor ends, which covers both the
        // instantiation and the initialization of the manager.
        const Container::Use use(root.Get());
        manager =
            engine::Instantiate("gameManager", scenes->Persistent().AddRoot("Frame"))->Get<GameManager>();
        manager->Initialize();
    }
    ~GameManagerTest() override { scenes->Clear(); } // While there is a store, in which it saves.
    // Passes the whole time in one frame, so an hour costs no more than a moment.
    void Pass(double seconds) { loop.Frame(seconds); }
    // Gives back what was noted so far and leaves the list empty, so each call covers just what
    // happened since the last one.
    static Names Take() { return std::exchange(events, {}); }
};

DateTime At(int month, int day, int hour, int minute = 0)
{
    return DateTime::FromDate(2025, month, day, hour, minute);
}

} // namespace

TEST(GameDay, BeginsAtFourInTheMorning)
{
    struct Case
    {
        DateTime seen;
        DateTime now;
        bool isNew;
    };
    // A day is new once a four o'clock lies between the two times. From 5:00 on the 10th to 3:30
    // on the 11th there is none, though the calendar day differs.
    const Case cases[]{
        {At(3, 10, 3, 59), At(3, 10, 4), true},
        {At(3, 10, 5), At(3, 11, 3, 30), false},
        {At(3, 10, 5), At(3, 11, 4), true},
        {At(3, 10, 1), At(3, 11, 2), true},     // Four o'clock lay between.
        {At(3, 31, 23), At(4, 1, 0, 30), true}, // A new month counts at once.
    };
    for (const Case& c : cases)
        EXPECT_EQ(GameDay{c.seen}.HasChanged(c.now), c.isNew) << c.seen.Format("MM-dd HH:mm");
    // A day that was never seen can't have changed, so a first start doesn't count as a new day.
    EXPECT_FALSE(GameDay{}.HasChanged(At(3, 10, 4)));
    EXPECT_FALSE(GameDay{At(3, 10, 5)}.HasMonthChanged(At(3, 12, 5)));
}

TEST_F(GameManagerTest, StartsItsPartsInOrder)
{
    // The whole list is compared, so a part that starts twice, too late or in addition fails as
    // well.
    EXPECT_EQ(Take(), (Names{"downloads", "errors", "overlay", "touches", "audio", "hide 4"}));
}

TEST_F(GameManagerTest, ANewDaySendsThePlayerBackOnce)
{
    TimeManager::SetServerTime("2025-03-10T03:30:00");
    EXPECT_FALSE(manager->DateChangeCheck()); // The first look only remembers.
    Take();
    // From 3:30 to 4:30, past the start of the new day.
    Pass(3600);
    // Asking this way changes nothing: the second answer is the same and no pop-up comes.
    // DateChangeCheck below shows the pop-up and remembers the new time, which is why its second
    // call says no.
    EXPECT_TRUE(manager->CheckDateIsChangedWithoutResetTime());
    EXPECT_TRUE(manager->CheckDateIsChangedWithoutResetTime());
    EXPECT_EQ(Take(), Names{});
    EXPECT_TRUE(manager->DateChangeCheck());
    EXPECT_FALSE(manager->DateChangeCheck());
    EXPECT_EQ(Take(), Names{"status 30006"});
}

TEST_F(GameManagerTest, ALongPauseEndsTheVisit)
{
    TimeManager::SetServerTime("2025-03-10T12:00:00");
    manager->DateChangeCheck();
    Take();
    // The time passes between the two notices, so the manager has to measure the pause by itself.
    const auto pause = [this](double hours) {
        scenes->NotifyAppPause(true);
        Pass(hours * 3600);
        scenes->NotifyAppPause(false);
        return Take();
    };
    // The clock goes from 12:00 to 14:58:48, then to 17:58:48, then to 5:58:48 of the next day.
    // Pauses aren't added up, exactly three hours are already too long, and the last one also
    // crosses four o'clock.
    EXPECT_EQ(pause(2.98), Names{});
    EXPECT_EQ(pause(3), Names{"other 0"});
    EXPECT_EQ(pause(12), Names{"status 30006"}); // A new day is the better reason.
}

TEST_F(GameManagerTest, ACurtainOfItsOwnKindServesOneSceneChange)
{
    // Removes the "hide 4" of the startup, which would otherwise pass the filter below and spoil
    // the first comparison.
    Take();
    const auto lookOf = [this](const std::string& scene) {
        loader->LoadSceneAsync(scene, LoadSceneMode::Single).Forget();
        Settle();
        Names told = Take();
        std::erase_if(told, [](const std::string& event) {
            return !event.starts_with("show") && !event.starts_with("hide");
        });
        return told;
    };
    // The chosen type holds for the next scene change alone: it is shown and hidden as 32, and the
    // change after that is back to 1.
    manager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
    EXPECT_EQ(lookOf("SpinScene"), (Names{"show 32", "hide 32"}));
    EXPECT_EQ(lookOf("HomeScene"), (Names{"show 1", "hide 1"}));
}

TEST_F(GameManagerTest, VoicesGoOnFromTheSpinsSelectionToTheSpin)
{
    const auto hushes = [this](const std::string& scene) {
        // Drops earlier events, so a hush from the scene before isn't counted for this one.
        Take();
        loader->LoadSceneAsync(scene, LoadSceneMode::Additive).Forget();
        Settle();
        return std::ranges::count(events, "hush") > 0;
    };
    EXPECT_TRUE(hushes("SpinSelectScene"));
    EXPECT_FALSE(hushes("SpinScene"));
    EXPECT_FALSE(hushes("HomeBannerScene"));
}

TEST_F(GameManagerTest, TheTitleTakesAwayEveryBlocker)
{
    // Two blockers less one leave one. If the title didn't reset the count, a blocker whose
    // removal never comes would keep the player from touching anything there.
    manager->SetScreenBlocker(true);
    manager->SetScreenBlocker(true);
    manager->SetScreenBlocker(false);
    EXPECT_EQ(touches->count, 1);
    loader->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
    Settle();
    EXPECT_EQ(touches->count, 0);
    EXPECT_EQ(std::ranges::count(events, "reset overlay"), 1);
}

TEST_F(GameManagerTest, StaminaIsAnnouncedAsThePlayerWants)
{
    phone->Take();
    // Going into the background is what schedules the notification. The calls made on coming back
    // are thrown away, so the next round counts its own alone.
    const auto asked = [this] {
        scenes->NotifyAppPause(true);
        const auto calls = phone->Take();
        scenes->NotifyAppPause(false);
        phone->Take();
        return std::ranges::count_if(calls, [](const auto& call) { return call.starts_with("Schedule"); });
    };
    player->stamina = engine::TimeSpan::FromHours(30 * 24);
    EXPECT_EQ(asked(), 0); // Not wanted.
    player->settings.IsStaminaRecoverNotification = true;
    EXPECT_EQ(asked(), 1);
    // With no time left the stamina is already full, and nothing is scheduled although the player
    // wants to be told.
    player->stamina = {};
    EXPECT_EQ(asked(), 0);

    auto& notifications = root->Resolve<ILocalNotificationManager>();
    player->settings.IsNoMidnightNotification = true;
    // Any recorded call counts as set. The quiet hours reach from midnight to 6:59; 7:00 is the
    // first minute that gets through.
    const auto isSet = [&](int hour, int minute) {
        notifications.SetLocalNotification(LocalNotificationType::Work, At(3, 10, hour, minute), false);
        return !phone->Take().empty();
    };
    EXPECT_FALSE(isSet(0, 0));
    EXPECT_FALSE(isSet(6, 59));
    EXPECT_TRUE(isSet(7, 0));
}

TEST_F(GameManagerTest, MaintenanceGoesByItsPeriod)
{
    Add<NoTutorials, ITutorialUtil>();
    MstMaintenance gacha;
    // The row names its function as text, which has to match the code that is asked about.
    gacha.MaintenanceFunction = "Gacha";
    gacha.StartTime = At(3, 10, 12);
    gacha.EndTime = At(3, 10, 14);
    Add<ITable, ITable>()->MstMaintenanceTable.SetData(
        std::make_shared<const MstMaintenanceTable>(Records::Of(std::vector{gacha})));
    auto* maintenance = Add<MaintenanceUtil, IMaintenanceUtil>();
    Take();
    const auto isClosed = [&](const char* time, ApiFunctionCode function) {
        TimeManager::SetServerTime(time);
        return maintenance->CheckIsMaintenance(function).Status() == engine::TaskStatus::Canceled;
    };
    // Both ends of the period belong to it: 11:59:59 is open, 12:00:00 and 14:00:00 are closed.
    // Card has no row and stays open at 13:00, so just two pop-ups are noted.
    EXPECT_FALSE(isClosed("2025-03-10T11:59:59", ApiFunctionCode::Gacha));
    EXPECT_TRUE(isClosed("2025-03-10T12:00:00", ApiFunctionCode::Gacha));
    EXPECT_TRUE(isClosed("2025-03-10T14:00:00", ApiFunctionCode::Gacha));
    EXPECT_FALSE(isClosed("2025-03-10T13:00:00", ApiFunctionCode::Card));
    EXPECT_EQ(Take(), (Names{"maintenance 2", "maintenance 2"}));
}
