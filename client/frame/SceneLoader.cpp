/*
 * Opens screens as engine scenes and keeps track of those that are open. LoadSceneAsync and the
 * history's way back both end in Load, which raises the curtain if asked to, waits for its turn,
 * records the screen, starts the engine's load with a container from MakeContainer, and then waits
 * on the pack's sceneUtcs. The engine's events do the rest: OnSceneLoaded adds to openScopes,
 * OnSceneUnloaded clears it up and cancels waits on screens that are gone. Initialize has to run
 * first, since it hooks up those events.
 */
#include "client/frame/SceneLoader.h"

#include "client/frame/ErrorPopUps.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <optional>

namespace k7n {

SceneLoader* SceneLoader::Instance = nullptr;

namespace {

Task<> Raise(const HistoryManager::Curtain& curtain)
{
    // Calling an empty function would throw, so a curtain that was not set gives a default task
    // instead.
    return curtain ? curtain() : Task<>();
}

} // namespace

SceneLoader::SceneLoader() : root(Container::Current())
{
    Instance = this;
}

SceneLoader::~SceneLoader()
{
    Instance = nullptr;
}

void SceneLoader::Initialize(Action preLoad, Action postLoad, Curtain show, Curtain hide)
{
    preLoadAction = std::move(preLoad);
    postLoadAction = std::move(postLoad);
    showLoadingCurtain = std::move(show);
    hideLoadingCurtain = std::move(hide);
    // Takes the members, because the parameters are moved from by now.
    HistoryManager::Initialize(
        showLoadingCurtain, hideLoadingCurtain,
        [this](HistoryManager::Entry entry, ScreenTurn turn) {
            return Load({std::move(entry.sceneName), entry.mode, std::move(entry.pack)}, Kind::Return, false,
                        {}, std::move(turn));
        },
        root);

    auto& scenes = engine::SceneManager::Get();
    scenes.sceneLoaded.Add({this, [this](engine::Scene* scene, LoadSceneMode) { OnSceneLoaded(scene); }});
    scenes.sceneUnloaded.Add({this, [this](engine::Scene* scene) { OnSceneUnloaded(scene); }});
    // This scene was loaded before the handlers were added, so it goes through OnSceneLoaded by
    // hand. The pack has to be registered before that call, which looks it up in the scene's
    // container.
    if (engine::Scene* active = scenes.Active()) {
        const auto pack = engine::New<SceneDataPack>();
        pack->sceneUtcs.emplace().TrySetResult(); // Nobody waits for a screen that is open.
        active->GetContainer()->RegisterInstance<SceneDataPack>(pack.Get());
        OnSceneLoaded(active);
        HistoryManager::AddScene(active->Name(), LoadSceneMode::Single, pack).Forget();
    }
}

// Not a coroutine itself, so a blank name throws at the call and not at the await. Inside
// LoadMultiSceneAsync multiLoads is above 0, and single loads leave their own curtain out.
Task<> SceneLoader::LoadSceneAsync(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack,
                                   bool isShowCurtain, std::string targetParentName)
{
    if (scene.find_first_not_of(" \t\n") == std::string::npos)
        throw std::invalid_argument("scene name is necessary!");
    return Load({std::move(scene), mode, std::move(pack)}, Kind::Open, isShowCurtain && multiLoads == 0,
                std::move(targetParentName), ScreenTurn());
}

Task<> SceneLoader::Load(Data data, Kind kind, bool hasCurtain, std::string targetParentName, ScreenTurn turn)
{
    // A pack that comes back from the history may hold the finished source of its earlier showing;
    // without a new one the wait below would end at once.
    data.Pack->sceneUtcs.emplace();
    const Task<> ready = data.Pack->sceneUtcs->GetTask();
    bool isPreLoaded = false;
    // Runs when `end` is reset or the coroutine ends, by an exception too. The hook after the load
    // is called only if the load got as far as the hook before it.
    const auto finish = [this, &data, &isPreLoaded, hasCurtain] {
        if (isPreLoaded && postLoadAction)
            postLoadAction(data);
        if (hasCurtain)
            Raise(hideLoadingCurtain).Forget();
    };
    std::optional<engine::Finally<decltype(finish)>> end(std::in_place, finish);
    if (hasCurtain)
        co_await Raise(showLoadingCurtain);
    co_await turn.Begin();
    isPreLoaded = true;
    if (preLoadAction)
        preLoadAction(data);
    co_await HistoryManager::AddScene(data.SceneName, data.Mode, data.Pack);
    engine::SceneManager::MakeContainer makeContainer = [this, data, targetParentName] {
        return MakeContainer(data, targetParentName);
    };
    const Task<engine::Scene*> load =
        engine::SceneManager::Get().LoadAsync(data.SceneName, data.Mode, std::move(makeContainer));
    turn.End(); // The engine keeps the order of its loads from here on.

    std::exception_ptr error;
    try {
        co_await load;
    } catch (const std::exception&) {
        error = std::current_exception();
    }
    if (error) {
        end.reset();
        ReportFailure(data, error);
        throw engine::OperationCanceled(); // Who waits does not go on as if the screen were there.
    }
    // A returning screen gets its closing hook as soon as the engine has loaded it, an opened one
    // only after it has said that it is ready.
    if (kind == Kind::Return)
        end.reset();
    co_await ready;
    if (data.Pack->HasFailed())
        throw engine::OperationCanceled();
}

// Takes the screen back out of the history, where Load put it before loading, and cancels its
// source so that others who wait on it end too. The error is thrown again only to sort it by type:
// a cancellation stays silent, other errors are logged and, if root offers IErrorPopUps, shown.
void SceneLoader::ReportFailure(const Data& data, std::exception_ptr error)
{
    HistoryManager::ForgetScene(data.Pack.Get());
    data.Pack->sceneUtcs->TrySetCanceled();
    try {
        std::rethrow_exception(error);
    } catch (const engine::OperationCanceled&) {
        return; // The app ends.
    } catch (const std::exception& e) {
        engine::LogError(data.SceneName + " could not be loaded: " + e.what());
    }
    if (auto* popUps = root->TryResolve<IErrorPopUps>())
        popUps->ShowError(error).Forget();
}

Task<> SceneLoader::LoadMultiSceneAsync(std::vector<std::function<Task<>()>> loadSceneTasks)
{
    ++multiLoads;
    const engine::Finally end([this] {
        --multiLoads;
        Raise(hideLoadingCurtain).Forget();
    });
    co_await Raise(showLoadingCurtain);
    // These are functions and not tasks, so a load starts only when the one before it has ended.
    // One that throws skips the rest, and `end` still lowers the curtain.
    for (const auto& load : loadSceneTasks)
        co_await load();
}

Own<Container> SceneLoader::MakeContainer(const Data& data, const std::string& targetParentName)
{
    // Only an additive screen gets another screen as parent: the oldest open one of the given
    // name, else the newest. With A and B open, "A" gives A and "X" gives B.
    Container* parent = root;
    if (data.Mode == LoadSceneMode::Additive && !openScopes.empty()) {
        const auto named = std::ranges::find(openScopes, targetParentName, &OpenScope::sceneName);
        const OpenScope& below = named == openScopes.end() ? openScopes.back() : *named;
        if (below.container)
            parent = below.container.Get();
    }
    auto container = engine::New<Container>(parent);
    container->RegisterInstance<SceneDataPack>(data.Pack.Get());
    if (parent != root) {
        container->RegisterFactory<ParentPresenter>(engine::Lifetime::Scoped, [parent](Container&) {
            return engine::New<ParentPresenter>(parent->TryResolve<IPresenter>());
        });
    }
    std::erase_if(startingScreens, [](const StartingScreen& screen) { return screen.ready.IsDone(); });
    // Kept beside a reference that empties with the container, so that OnSceneUnloaded can tell
    // which waits to cancel.
    startingScreens.push_back({container, *data.Pack->sceneUtcs});
    return container;
}

Container* SceneLoader::FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>& isWanted)
{
    for (auto i = openScopes.rbegin(); i != openScopes.rend(); ++i) {
        if (i->scope && isWanted(i->scope))
            return i->container.Get();
    }
    return nullptr;
}

IPresenter* SceneLoader::FrontScreen()
{
    const auto front =
        std::ranges::find_if(openScopes.rbegin(), openScopes.rend(),
                             [](const OpenScope& open) { return open.scope && open.container; });
    if (front == openScopes.rend())
        return nullptr;
    // While the newest screen is not ready the answer is none, not the screen behind it. Without a
    // pack or a source it counts as ready.
    const auto& ready = front->pack ? front->pack->sceneUtcs : std::nullopt;
    return !ready || ready->GetTask().IsDone() ? front->container->TryResolve<IPresenter>() : nullptr;
}

void SceneLoader::OnSceneLoaded(engine::Scene* scene)
{
    // Below the pop-ups, which have cameras of their own on top of this one.
    for (const auto& node : scene->Roots()) {
        if (auto* canvas = node->Get<engine::Canvas>(); canvas && !canvas->GetCamera())
            canvas->SetCamera(engine::Camera::Main());
    }
    auto* scope = scene->FindComponent<MVPLifetimeScopeBase>(true);
    const Own<SceneDataPack> pack(scene->GetContainer()->TryResolve<SceneDataPack>());
    openScopes.push_back({scene->Name(), scope, scene->GetContainer(), pack, nullptr});
    if (pack && !scope)
        pack->SetSceneComplete(); // Nobody in it would say so.
    CoverWhatLiesBehind();
    pausableUtil->Add(scene);
}

/// A screen hides what it has to load first, and what another one covers. The player must not reach through
/// it.
void SceneLoader::CoverWhatLiesBehind()
{
    const auto& scenes = engine::SceneManager::Get().Scenes();
    for (OpenScope& open : openScopes) {
        const auto scene =
            std::ranges::find(scenes, open.container.Get(), [](const auto& s) { return s->GetContainer(); });
        if (open.cover || !open.scope || scene == scenes.begin() || scene == scenes.end())
            continue;
        // The cover is a root of the scene just before this one, which is why the first scene gets
        // none.
        open.cover = engine::Instantiate("coveredScreen", std::prev(scene)->Get()->AddRoot("Covered"));
        open.cover->Get<engine::Canvas>()->SetCamera(engine::Camera::Main());
    }
}

void SceneLoader::OnSceneUnloaded(engine::Scene* scene)
{
    std::erase_if(openScopes, [](const OpenScope& open) {
        if (!open.container && open.cover)
            open.cover->Destroy();
        return !open.container;
    });
    // With scenes A, B and C, C's cover stands in B. If it goes away with B, this call puts a new
    // one into A.
    CoverWhatLiesBehind();
    pausableUtil->Delete(scene);
    // A screen that is closed before it was ready will never say so: whoever waits for it goes on.
    for (StartingScreen& screen : std::exchange(startingScreens, {})) {
        // The list was moved out first because a cancelled waiter may start a load, which adds to
        // startingScreens.
        if (screen.container)
            startingScreens.push_back(screen);
        else
            screen.ready.TrySetCanceled();
    }
}

} // namespace k7n
