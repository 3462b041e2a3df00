/*
 * Gives tests a loader, a history and screens that all behave alike whatever their names. The
 * scene builder of ScreensTest puts a canvas, a StubView and a StubScope into a scene, and the
 * scope brings up the model and presenter. These stubs note their steps in the shared events list,
 * and static settings on the model and the view make all screens fail or take longer. Time passes
 * only when a test runs frames of the loop, through Frames or Settle.
 */
#pragma once

#include "client/frame/ErrorPopUps.h"
#include "client/frame/SceneLoader.h"
#include "engine/draw/Canvas.h"

#include <gtest/gtest.h>

namespace k7n {

/// What happened, in order: "HomeScene.Model.Initialize", "curtain up", ...
inline std::vector<std::string> events;

struct StubSceneDataPack
{
    int number = 0;
};

class StubModel : public Model
{
public:
    std::string scene;
    int number = 0;
    // "scope" fails in the presenter's constructor, "initialize" and "lost" in Initialize, "late"
    // and "late and lost" one frame after binding. Empty means no failure.
    static inline std::string failing; ///< The step at which screens fail.
    static inline int loadingFrames = 0;
    using Model::LeaveScreen;
    void Initialize() override
    {
        // Tests of other things open screens with their real arguments.
        if (const auto* pack = std::any_cast<StubSceneDataPack>(&sceneDataPack->data))
            number = pack->number;
        // Noted before the failures below, so a screen that fails here still shows up in the
        // events.
        events.push_back("initialize " + std::to_string(number));
        if (failing == "initialize")
            throw std::runtime_error("expected in this test");
        if (failing == "lost")
            UseWhatHasGone();
    }
    void AfterBind() override
    {
        // Matches both late kinds, which run GoOn in place of the base class's step.
        if (failing.starts_with("late"))
            Begin(GoOn());
        else
            Model::AfterBind();
    }
    Task<> LoadSceneResource() override { return engine::DelayFrames(loadingFrames); }
    void ReceiveData(const std::any& data) override
    {
        // Data of another type is ignored and leaves the number as it was.
        if (const int* pushed = std::any_cast<int>(&data))
            number = *pushed;
    }

private:
    static void UseWhatHasGone()
    {
        // Only a Ref to the new pack is kept and nothing owns it, so the call below reaches for an
        // object that no longer exists. This is the failure that the "lost" kinds ask for.
        const Ref<SceneDataPack> gone = engine::New<SceneDataPack>();
        gone->SetSceneComplete();
    }
    Task<> GoOn()
    {
        // Moves the failure out of AfterBind into a later frame, when the caller has already gone
        // on.
        co_await engine::NextFrame();
        if (failing == "late and lost")
            UseWhatHasGone();
        throw std::runtime_error("expected in this test");
    }
};

class StubView : public View
{
    COMPONENT(StubView)

public:
    static inline int closingFrames = 0; ///< What its window takes for that.
    // Starts at 0 in each new view, which lets a test tell a refreshed screen from a rebuilt one.
    int refreshed = 0;
    bool isShown = true;
    void SetShow(bool value) override { isShown = value; }
    void Initialize() override { events.push_back("view"); }
    void Refresh() override { ++refreshed; }
    Task<> BeforeLeaving() override
    {
        // Not a coroutine, so the entry is written at the call itself and not when the returned
        // task is awaited.
        events.push_back("closing");
        return engine::DelayFrames(closingFrames);
    }
};

class StubPresenter : public Presenter<StubView, StubModel>
{
public:
    explicit StubPresenter(Container& scope) : Presenter(scope)
    {
        if (StubModel::failing == "scope")
            throw std::runtime_error("expected in this test");
    }
    void BindToModel() override { events.push_back("bind"); }
    void BindToView() override {}
};

class StubScope : public MVPLifetimeScope<StubPresenter, StubModel, StubView>
{
    COMPONENT(StubScope)
};

class StubPopUps : public IErrorPopUps
{
public:
    int errors = 0;
    // The number of the one function under maintenance, or -1 for none.
    int maintained = -1;
    Task<bool> ShowError(std::exception_ptr) override
    {
        ++errors;
        co_return false;
    }
    Task<> CheckIsMaintenance(ApiFunctionCode function) override
    {
        // A cancellation and not an ordinary error: the opening is given up without errors being
        // counted.
        if (static_cast<int>(function) == maintained)
            throw engine::OperationCanceled();
        co_return;
    }
};

/// Screens of one kind, whatever their names, with their loader and history.
struct ScreensTest : testing::Test
{
    engine::Loop loop;
    // Members are destroyed in reverse order, so the scenes go before the root container that
    // their own containers hang from, and the loop goes last.
    Own<Container> root = engine::New<Container>();
    Own<engine::SceneManager> scenes = engine::New<engine::SceneManager>();
    SceneLoader* loader = nullptr;
    StubPopUps* popUps = nullptr;
    // Goes up and down with each curtain, as blockers does with each blocker, so both are 0 at
    // rest. Anything else means one was left up or lifted twice.
    int curtains = 0;
    int blockers = 0;
    std::string brokenScene = "BrokenScene";

    ScreensTest()
    {
        // These settings are static and would otherwise carry over from the test before.
        StubModel::failing.clear();
        StubModel::loadingFrames = 0;
        StubView::closingFrames = 0;
        root->Register<PausableUtil, IPausableUtil>(engine::Lifetime::Single);
        root->Register<SceneLoader, ISceneLoader, SceneLoader>(engine::Lifetime::Single);
        root->Register<StubPopUps, IErrorPopUps, StubPopUps>(engine::Lifetime::Single);
        popUps = &root->Resolve<StubPopUps>();
        scenes->SetRootContainer(root.Get());
        scenes->SetBuilder([this](engine::Scene& scene) {
            // Looked up each time a scene is built, so a test can change brokenScene at any point
            // before the load.
            if (scene.Name() == brokenScene)
                throw std::runtime_error("expected in this test");
            auto* node = scene.AddRoot("Root");
            // This one gets a bare root node, without view or scope.
            if (scene.Name() == "PlainScene")
                return;
            node->AddComponent<engine::Canvas>();
            node->AddComponent<StubView>();
            node->AddComponent<StubScope>();
        });
        loader = &root->Resolve<SceneLoader>();
        // Goes to the scene manager directly, because the loader is initialized only afterwards,
        // with a scene already standing. The task is held in a variable while the frame below
        // runs.
        const auto first = scenes->LoadAsync("SplashScene", LoadSceneMode::Single, [this] {
            auto container = engine::New<Container>(root.Get());
            return container;
        });
        loop.Frame();
        loader->Initialize([this](const auto&) { ++blockers; }, [this](const auto&) { --blockers; },
                           [this]() -> Task<> { return Curtain(1); },
                           [this]() -> Task<> { return Curtain(-1); });
        Settle();
        // Tests should see only the events they cause themselves.
        events.clear();
    }
    // Closes the scenes while the loop and the root container are still there.
    ~ScreensTest() override { scenes->Clear(); }

    Task<> Curtain(int change)
    {
        curtains += change;
        events.push_back(change > 0 ? "curtain up" : "curtain down");
        return engine::DelayFrames(2);
    }
    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            loop.Frame();
    }
    // Sixty frames leave ample room for the two-frame waits of the curtains.
    void Settle() { Frames(60); }
    std::vector<std::string> OpenScenes() const
    {
        std::vector<std::string> names;
        for (const auto& scene : scenes->Scenes())
            names.push_back(scene->Name());
        return names;
    }
    // What the history holds, which can be more than OpenScenes tells: entries below a Single one
    // are still recorded though their scenes are closed.
    static std::vector<std::string> Recorded()
    {
        std::vector<std::string> names;
        for (const auto& entry : HistoryManager::Entries())
            names.push_back(entry.sceneName);
        return names;
    }
    // The scene must be open and have a StubScope, so this is not for PlainScene.
    StubModel& ModelOf(std::string_view name) const
    {
        return scenes->Find(name)->GetContainer()->Resolve<StubModel>();
    }
    int NumberOf(std::string_view name) const { return ModelOf(name).number; }
    using Names = std::vector<std::string>;
};

} // namespace k7n
