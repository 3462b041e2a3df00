/*
 * Drives the screens shown while files load: the shared overlay, the profile screen over a batch
 * download, and the curtain for the spin game. The views run in the app, while game, errors,
 * server, restart and downloads are replaced in the container, so a test decides when a step ends
 * and what it answers. ScreensTest registers the common services, and its two heirs add an overlay
 * or an opened screen. Changes on screen take time, so the tests wait a little before they look.
 */
#include "client/assets/Assets.h"
#include "client/assets/ResourceManager.h"
#include "client/downloads/DownLoadStaffDetailScene.h"
#include "client/downloads/SpinDownloadView.h"
#include "client/frame/screens/GameManager.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "engine/scene/Templates.h"
#include "schema/messages/GameInfo.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/FakeErrors.h"
#include "tests/harness/NoServices.h"
#include "tests/harness/SceneRecorder.h"

using namespace engine;
using namespace k7n;
using Layer = ShortDownLoadType;

namespace {

/// Counts the blockers.
class FakeGame final : public NoGameManager
{
public:
    int blockers = 0;
    void SetScreenBlocker(bool value) override { blockers += value ? 1 : -1; }
};

class NoSpinCurtains : public ISpinTransitionManager
{
    Task<> Show(std::vector<ShortDownLoadType>) override { return {}; }
    Task<> Hide() override { return {}; }
    void RefreshProgress(float, bool) override {}
};

struct ScreensTest : AppTest
{
    Own<FakeGame> game = New<FakeGame>();
    Own<FakeErrors> errors = New<FakeErrors>();
    Own<Container> container = New<Container>();

    // Order matters: the last line resolves IDownLoadUtil, so what it needs must be registered by
    // then. Derived fixtures register theirs after this constructor has run.
    ScreensTest()
    {
        app.Scenes().SetRootContainer(container.Get());
        container->RegisterInstance<FakeGame, IGameManager>(game.Get());
        container->RegisterInstance<FakeErrors, IErrorManager>(errors.Get());
        RegisterAssets(*container);
        RegisterLoadingOverlay(*container);
        container->Register<AudioManager, AudioManager>(Lifetime::Single);
        container->Register<NoSpinCurtains, ISpinTransitionManager>(Lifetime::Single);
        container->Resolve<IDownLoadUtil>().SetDownLoadResourceData(CharacterResourceData::Load());
    }
};

struct OverlayTest : ScreensTest
{
    IShortDownLoadView& overlay = container->Resolve<IShortDownLoadView>();

    OverlayTest() { overlay.Init(*container); }
    // Waits until the overlay's task is done, then 0.6 seconds more, so that Seen meets a settled
    // state and not one in the middle of a change.
    void Show(Layer type, bool isActive)
    {
        const auto shown = overlay.Show(type, isActive);
        WaitUntil("the overlay", [&] { return shown.IsDone(); });
        Wait(0.6);
    }
    // Gives the visible parts in a fixed order, each followed by a blank, so one comparison also
    // shows that nothing else of the three is visible.
    std::string Seen() const
    {
        std::string seen;
        for (const char* part : {"TipsCanvasGroup", "BarContent", "PlainContent"})
            seen += IsVisible(part) ? std::string(part) + " " : "";
        return seen;
    }
};

} // namespace

TEST_F(OverlayTest, ShowsWhatAllLayersTogetherAskFor)
{
    EXPECT_EQ(Seen(), "");
    Show(Layer::Tips_Loading, true);
    EXPECT_EQ(Seen(), "TipsCanvasGroup PlainContent ");
    EXPECT_NE(TextOf("TipsDesc"), "");
    Screenshot("tips");

    // A share of 0.1% already reads as 1%. While the bar is active it takes the place of
    // PlainContent; the tips stay.
    overlay.ProgressBar(0.001F, true, true);
    Wait(0.2);
    EXPECT_EQ(Seen(), "TipsCanvasGroup BarContent ");
    EXPECT_EQ(TextOf("BarContent/Progress"), "1%");
    overlay.ProgressBar(0.42F, true, true);
    EXPECT_EQ(TextOf("BarContent/Progress"), "42%");
    Wait(0.5);
    Screenshot("tips and bar");

    Show(Layer::Tips_Loading, false);
    EXPECT_EQ(Seen(), "BarContent ");
    overlay.ProgressBar(1, false, true);
    Wait(0.2);
    EXPECT_EQ(Seen(), "");
    EXPECT_EQ(game->blockers, 0);
}

TEST_F(OverlayTest, ALayerStaysUntilItIsHiddenAsOftenAsItWasShown)
{
    Show(Layer::Loading, true);
    Show(Layer::Loading, true);
    EXPECT_EQ(game->blockers, 2);
    Screenshot("connecting");
    // One of two shows is taken back, so the layer stays; only the second hide clears it.
    Show(Layer::Loading, false);
    EXPECT_EQ(Seen(), "PlainContent ");
    Show(Layer::Loading, false);
    EXPECT_EQ(Seen(), "");
    Show(Layer::None, true);
    EXPECT_EQ(game->blockers, 0);
}

TEST_F(OverlayTest, QuickChangesEndInTheLastState)
{
    // The waits run from 0 to 0.06 and from 0 to 0.04 seconds, far below the 0.6 that Show grants.
    // Since 4 and 3 share no factor, 20 rounds meet all 12 pairs, those without a wait between
    // show and hide included.
    for (int i = 0; i < 20; ++i) {
        overlay.Show(Layer::Tips_Loading, true).Forget();
        Wait(0.02 * (i % 4));
        overlay.Show(Layer::Tips_Loading, false).Forget();
        Wait(0.02 * (i % 3));
    }
    Wait(0.5);
    EXPECT_EQ(Seen(), "");
    EXPECT_EQ(game->blockers, 0);
}

namespace {

// Holds the download open: report lets a test move the bar, and done ends the task when the test
// says so.
class FakeDownloads final : public NoDownloads
{
public:
    ResourceManager::UpdateProgressBar report;
    engine::CompletionSource<> done;
    Own<CharacterResourceData> data = CharacterResourceData::Load();

    Task<> StartBatchDownload(Own<FileAssetList>, ResourceManager::UpdateProgressBar progress,
                              CancellationToken token) override
    {
        report = std::move(progress);
        // The token can end the wait too, for a screen that closes before done is set.
        return engine::WithCancellation(done.GetTask(), token);
    }
    CharacterResourceData* GetCharacterResourceData() override { return data.Get(); }
};

class FakeServer final : public IApiManager
{
public:
    std::vector<std::string> calls;
    std::string refused;
    Task<ApiResult> Send(Own<ApiCall> api, Options) override
    {
        calls.emplace_back(api->Name());
        co_return ApiResult{calls.back() == refused ? ApiOutcome::Refused : ApiOutcome::Success, {}};
    }
};

class FakeRestart final : public IRestartUtil
{
public:
    bool isSpinOpen = false;
    bool isRefused = false;
    void CheckInGame(const engine::List<SkipInGameCheckCode>&, Delegate<void(Home::InGameType)> onExist,
                     Delegate<void()> onNotExist, Delegate<void()> onFailed) override
    {
        // Refusal is looked at first and hides isSpinOpen.
        if (isRefused)
            return onFailed();
        isSpinOpen ? onExist(Home::InGameType{}) : onNotExist();
    }
    void OpenRestartConfirmScene(Home::InGameType) override {}
    void OnRestart() override {}
    void OnRestartCancel() override {}
    Task<bool> ReportSpin() override { co_return true; }
};

/// The profile screen, over a download that the test holds in its hand.
struct StaffDownloadTest : ScreensTest
{
    Own<FakeDownloads> downloads = New<FakeDownloads>();
    Own<FakeServer> server = New<FakeServer>();
    Own<FakeRestart> restart = New<FakeRestart>();
    Own<SceneRecorder> scenes = New<SceneRecorder>();
    Own<ILoginUtil> login = New<NoBonuses>();

    StaffDownloadTest()
    {
        container->RegisterInstance<FakeDownloads, IDownLoadUtil>(downloads.Get());
        container->RegisterInstance<FakeServer, IApiManager>(server.Get());
        container->RegisterInstance<FakeRestart, IRestartUtil>(restart.Get());
        container->RegisterInstance<SceneRecorder, ISceneLoader>(scenes.Get());
        container->RegisterInstance<ILoginUtil>(login.Get());
        container->Register<AccountUtil, IAccountUtil>(Lifetime::Single);
        ResourceManager::Init();
        OpenScreen();
    }
    void OpenScreen()
    {
        auto pack =
            New<SceneDataPack>(Download::DownLoadStaffDetailSceneDataPack{CharacterId{1}, "HomeScene", {}});
        // Takes the pack by value, so that the pack lives as long as this function may be called.
        // The scope is a child of the container, so the pack is registered for this one screen
        // only.
        const auto makeScope = [this, pack] {
            auto scope = New<Container>(container.Get());
            scope->RegisterInstance<SceneDataPack>(pack.Get());
            return scope;
        };
        const auto opened =
            app.Scenes().LoadAsync("DownLoadStaffDetailScene", engine::LoadSceneMode::Single, makeScope);
        // On the first opening, report is empty until the screen has begun its download, so a
        // loaded scene alone isn't enough.
        WaitUntil("the screen", [&] { return opened.IsDone() && downloads->report; });
        opened.Result();
        Wait(2);
    }
};

} // namespace

TEST_F(StaffDownloadTest, PagesThroughTheCastWhileFilesCome)
{
    downloads->report(0.37F, true, true);
    EXPECT_EQ(TextOf("LoadingBar/Progress"), "37%");
    EXPECT_EQ(TextOf("CharacterName"), "アカネ");
    Wait(0.5);
    Screenshot("first");
    Tap("Right_arrow");
    Wait(2);
    EXPECT_EQ(TextOf("CharacterName"), "ミドリ");
    Screenshot("second");
    // The first tap goes back to the first person, the second wraps round to the last.
    Tap("Left_arrow");
    Tap("Left_arrow");
    Wait(2);
    EXPECT_EQ(TextOf("CharacterName"), "フジ");
    Screenshot("last");
}

TEST_F(StaffDownloadTest, LogsInAgainAndGoesOn)
{
    EXPECT_TRUE(server->calls.empty());
    downloads->done.TrySetResult();
    WaitUntil("the next scene", [&] { return !scenes->opened.empty(); });
    // Login comes before GameInfo, and HomeScene is the scene named in the data pack.
    EXPECT_EQ(server->calls, (std::vector<std::string>{"api/Login", "api/GameInfo"}));
    EXPECT_EQ(scenes->opened, std::vector<std::string>{"HomeScene"});
}

TEST_F(StaffDownloadTest, WhateverIsInTheWayLeadsToTheTitle)
{
    // Obstacles pile up, as nothing takes back the restart flags. isRefused wins over isSpinOpen,
    // and refused holds one name, so the last obstacle moves the refusal from GameInfo to Login.
    const Delegate<void()> obstacles[] = {engine::Lasting([&] { restart->isSpinOpen = true; }),
                                          engine::Lasting([&] { restart->isRefused = true; }),
                                          engine::Lasting([&] { server->refused = "api/GameInfo"; }),
                                          engine::Lasting([&] { server->refused = "api/Login"; })};
    for (const auto& addObstacle : obstacles) {
        addObstacle();
        downloads->done.TrySetResult();
        WaitUntil("the title", [&] { return !scenes->opened.empty(); });
        EXPECT_EQ(scenes->opened, std::vector<std::string>{"TitleScene"});
        scenes->opened.clear();
        // A finished source would end the next download at once, so each round gets a new one
        // before the screen opens again.
        downloads->done = {};
        OpenScreen();
    }
}

TEST_F(ScreensTest, TheSpinCurtainFetchesItsFilesItself)
{
    struct Spin final : NoSpin
    {
        engine::CompletionSource<> done;
        Task<> DownLoadSpinGameResource() override { return done.GetTask(); }
    };
    const auto spin = New<Spin>();
    container->RegisterInstance<Spin, ISpinUtil>(spin.Get());
    Node* canvas = app.Scenes().Persistent().AddRoot("Canvas");
    canvas->AddComponent<Canvas>();
    auto* view = Instantiate("spinDownloadView", canvas)->Get<Download::SpinDownloadView>();
    view->Init(*container);
    // Other layers aren't this view's concern: the task is done at once and the curtain stays
    // hidden.
    EXPECT_TRUE(view->Show(Layer::Loading).IsDone());
    EXPECT_FALSE(IsVisible("Curtain"));

    // For its own layer the view starts the fetch, and the task lasts until that is done.
    const auto shown = view->Show(Layer::SpinDownload);
    Wait(1);
    view->RefreshProgress(0.6F, true);
    EXPECT_TRUE(IsVisible("Curtain"));
    EXPECT_FALSE(shown.IsDone());
    Screenshot("spin");
    spin->done.TrySetResult();
    Wait(0.1);
    EXPECT_TRUE(shown.IsDone());
    // The last report was 0.6; the end of the fetch fills the bar.
    EXPECT_EQ(Get<Slider>("LoadingBar").Value(), 1);
    view->Hide().Forget();
    WaitUntilGone("Curtain");
}
