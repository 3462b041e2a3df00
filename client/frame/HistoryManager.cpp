#include "client/frame/HistoryManager.h"

#include "client/frame/ErrorPopUps.h"
#include "client/frame/SceneLoader.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "schema/enums/System.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

namespace k7n {

namespace {

struct State
{
    std::vector<HistoryManager::Entry> history;
    std::string actualSingleSceneName;
    std::vector<std::string> actualAdditiveSceneName;
    std::vector<std::string> additiveScenesListAfterReturnScene;
    SceneDisplayType sceneDisplayType = SceneDisplayType::Load;
    HistoryManager::Curtain ShowLoadingCurtain;
    HistoryManager::Curtain HideLoadingCurtain;
    HistoryManager::Loader LoadSceneAsync;
    Ref<Container> services;
    Task<> lastTurn;
    int titles = 0; ///< How often the title has taken the place of all other screens.
};

State state;

constexpr std::string_view TitleScene = "TitleScene";

/// What must not be under maintenance for the player to come back to a screen.
constexpr std::array<std::pair<std::string_view, ApiFunctionCode>, 11> maintenanceFunctions{{
    {"ExchangeShopHomeScene", ApiFunctionCode::Exchange},
    {"ExchangeShopScene", ApiFunctionCode::Exchange},
    {"GachaHomeScene", ApiFunctionCode::Gacha},
    {"PuzzleMapTerminalScene", ApiFunctionCode::Puzzle},
    {"PuzzleMapStageScene", ApiFunctionCode::Puzzle},
    {"StorySelectScene", ApiFunctionCode::Story},
    {"StoryScene", ApiFunctionCode::Story},
    {"SpinSelectScene", ApiFunctionCode::Spin},
    {"SpinTopScene", ApiFunctionCode::Spin},
    {"PresentBoxScene", ApiFunctionCode::PresentBox},
    {"CrystalShopHome", ApiFunctionCode::Purchase},
}};

Task<> Raise(const HistoryManager::Curtain& curtain)
{
    return curtain ? curtain() : Task<>();
}

/// Lowers the loading curtain again on every way out.
class CurtainGuard
{
public:
    CurtainGuard() = default;
    CurtainGuard(const CurtainGuard&) = delete;
    CurtainGuard& operator=(const CurtainGuard&) = delete;
    ~CurtainGuard()
    {
        if (isUp)
            Raise(state.HideLoadingCurtain).Forget();
    }
    void Hold() { isUp = true; }
    Task<> Lower()
    {
        isUp = false;
        return Raise(state.HideLoadingCurtain);
    }

private:
    bool isUp = false;
};

void EraseName(const std::string& name)
{
    std::erase(state.actualAdditiveSceneName, name);
}

Task<> UnloadEngineScene(std::string name)
{
    auto& scenes = engine::SceneManager::Get();
    co_await scenes.PendingLoads(); // It may still be on its way.
    if (engine::Scene* scene = scenes.Find(name))
        co_await scenes.UnloadAsync(scene);
}

/// Begins a turn once no load is on its way any more: one that fails takes its record with it.
Task<> BeginAfterLoads(const ScreenTurn& turn)
{
    co_await turn.Begin();
    const Task<> loads = engine::SceneManager::Get().PendingLoads();
    if (loads.IsDone())
        co_return;
    co_await loads;
    co_await engine::NextFrame();
}

/// The place in the history of the single screen on which the one at `place` lies: its own if it is single.
std::size_t SingleBelow(std::size_t place)
{
    while (place > 0 && state.history[place].mode != LoadSceneMode::Single)
        --place;
    return place;
}

/// The same for the newest screen; 0 before there is any.
std::size_t NewestSingle()
{
    return state.history.empty() ? 0 : SingleBelow(state.history.size() - 1);
}

std::vector<std::string> NamesFrom(std::size_t first, std::size_t end)
{
    std::vector<std::string> names;
    for (std::size_t i = first; i < end; ++i)
        names.push_back(state.history[i].sceneName);
    return names;
}

/// What the player will see when the screen at this place has closed.
std::vector<std::string> ScreensWithout(std::size_t place)
{
    const std::size_t root = SingleBelow(place);
    if (place == root) // The single one before it, with the screens on top of that.
        return NamesFrom(root > 0 ? SingleBelow(root - 1) : 0, root);
    auto names = NamesFrom(root, state.history.size());
    names.erase(names.begin() + static_cast<std::ptrdiff_t>(place - root));
    return names;
}

/// The place of the newest open screen that is meant, if any.
template <class F>
std::optional<std::size_t> FindOpen(F isMeant)
{
    for (std::size_t i = state.history.size(); i-- > NewestSingle();) {
        if (isMeant(state.history[i]))
            return i;
    }
    return std::nullopt;
}

bool WarnWithoutHistory()
{
    if (state.history.size() >= 2)
        return false;
    engine::LogWarning("No scenes in history");
    return true;
}

} // namespace

void HistoryManager::Initialize(Curtain show, Curtain hide, Loader load, Container* services)
{
    state = {};
    state.ShowLoadingCurtain = std::move(show);
    state.HideLoadingCurtain = std::move(hide);
    state.LoadSceneAsync = std::move(load);
    state.services = services;
}

/// The player has been sent there, and the screens before it are still to go.
static bool IsTitleComing()
{
    return state.actualSingleSceneName == TitleScene && !engine::SceneManager::Get().Find(TitleScene);
}

/// The title is where everything starts afresh. Screens that are still there while it comes, and tasks that go
/// on without them, open nothing on top of it and lead nobody away.
static Task<> UnlessTitleComes(Task<> before, int titles)
{
    const bool isComing = IsTitleComing();
    co_await before;
    if (isComing || state.titles != titles)
        throw engine::OperationCanceled();
}

ScreenTurn::ScreenTurn()
    : before(UnlessTitleComes(std::exchange(state.lastTurn, done.GetTask()), state.titles))
{
}

// Recording

Task<> HistoryManager::AddScene(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack)
{
    state.sceneDisplayType = SceneDisplayType::Load;
    if (mode == LoadSceneMode::Additive) {
        if (std::ranges::count(state.actualAdditiveSceneName, scene) > 0) {
            co_await Close(scene, true);
            state.sceneDisplayType = SceneDisplayType::Load;
        }
        state.actualAdditiveSceneName.push_back(scene);
    } else {
        state.actualAdditiveSceneName.clear();
        state.actualSingleSceneName = scene;
        state.titles += scene == TitleScene ? 1 : 0;
        // Reloading the current root replaces its record instead of stacking a second one.
        if (!state.history.empty() && state.history.back().sceneName == scene)
            state.history.pop_back();
    }
    state.history.push_back({std::move(scene), mode, std::move(pack)});
}

void HistoryManager::ForgetScene(const SceneDataPack* pack)
{
    const auto at =
        std::ranges::find(state.history, pack, [](const Entry& entry) { return entry.pack.Get(); });
    if (at == state.history.end() || state.history.size() == 1)
        return;
    state.history.erase(at);
    const std::size_t root = NewestSingle();
    state.actualSingleSceneName = state.history[root].sceneName;
    state.actualAdditiveSceneName = NamesFrom(root + 1, state.history.size());
}

// Going back

Task<bool> HistoryManager::Leave(const engine::Component& part, Delegate<void()> next)
{
    auto* screen = part.GetScene()->GetContainer()->TryResolve<SceneDataPack>();
    return Leave(Own<SceneDataPack>(screen), std::move(next));
}

Task<bool> HistoryManager::Leave(Own<SceneDataPack> screen, Delegate<void()> next, LeaveOptions options)
{
    if (!screen || std::exchange(screen->isLeaving, true))
        co_return false;
    const engine::Finally maybeStays([screen] { screen->isLeaving = false; });
    const auto find = [&screen, &options] {
        const auto place = FindOpen([&screen](const Entry& entry) { return entry.pack == screen; });
        return place && options.isRootLeft ? SingleBelow(*place) : place;
    };
    // Whoever can't go back yet still has his window.
    if (const auto place = find(); place && options.shouldCheckMaintenance)
        co_await CheckIsMaintenanceAtReturn(ScreensWithout(*place));
    co_await screen->beforeLeaving();

    ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    const auto place = find();
    if (!place)
        co_return false;
    if (*place == 0) {
        engine::LogWarning("No scenes in history");
        co_return false;
    }
    if (*place > NewestSingle()) {
        co_await Uncover(*place);
        turn.End(); // What follows may want to open and close screens.
    } else {
        CurtainGuard curtain;
        curtain.Hold();
        co_await Raise(state.ShowLoadingCurtain);
        co_await BringBack(*place, std::move(turn));
        co_await curtain.Lower();
    }
    next();
    co_return true;
}

void HistoryManager::HandOver(const Ref<IPresenter>& receiver, const std::any& data)
{
    auto* loader = state.services ? state.services->TryResolve<ISceneLoader>() : nullptr;
    IPresenter* front = loader ? loader->FrontScreen() : nullptr;
    if (front && front == receiver)
        front->ReceiveData(data);
    else if (front)
        front->Refresh();
}

Task<> HistoryManager::ShowAnew()
{
    CurtainGuard curtain;
    curtain.Hold();
    co_await Raise(state.ShowLoadingCurtain);
    ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    co_await BringBack(state.history.size(), std::move(turn));
    co_await curtain.Lower();
}

Task<> HistoryManager::ReturnScene(bool removeAdditiveScene, bool shouldCheckMaintenance)
{
    ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    if (WarnWithoutHistory())
        co_return;
    const std::size_t newest = state.history.size() - 1;
    if (shouldCheckMaintenance)
        co_await CheckIsMaintenanceAtReturn(ScreensWithout(removeAdditiveScene ? NewestSingle() : newest));
    if (!removeAdditiveScene && state.history[newest].mode == LoadSceneMode::Additive)
        co_return co_await Uncover(newest);

    CurtainGuard curtain;
    curtain.Hold();
    co_await Raise(state.ShowLoadingCurtain);
    if (removeAdditiveScene)
        co_await CloseAll(GetCurrentAdditiveSceneNameList());
    if (const std::size_t single = NewestSingle(); single > 0)
        co_await BringBack(single, std::move(turn));
    co_await curtain.Lower();
}

/// Closes a screen that lies on top of another.
Task<> HistoryManager::Uncover(std::size_t place)
{
    const std::string name = state.history[place].sceneName;
    state.history.erase(state.history.begin() + static_cast<std::ptrdiff_t>(place));
    EraseName(name);
    state.additiveScenesListAfterReturnScene = state.actualAdditiveSceneName;
    co_await UnloadEngineScene(name);
    state.additiveScenesListAfterReturnScene.clear();
    state.sceneDisplayType = SceneDisplayType::Return;
}

/// Loads the newest single screen before `end` again, with those on top of it. All from `end` on are left.
Task<> HistoryManager::BringBack(std::size_t end, ScreenTurn turn)
{
    const std::size_t root = SingleBelow(end - 1);
    const auto begin = state.history.begin();
    std::vector<Entry> entries(begin + static_cast<std::ptrdiff_t>(root),
                               begin + static_cast<std::ptrdiff_t>(end));
    state.history.resize(root);
    state.actualAdditiveSceneName.clear();
    co_await Reload(std::move(entries), std::move(turn));
    state.sceneDisplayType = SceneDisplayType::Return;
}

/// Loads a root and the screens on top of it again, with the arguments they were first opened with, and waits
/// until all of them are ready. The root is back in the records before anybody else's turn.
Task<> HistoryManager::Reload(std::vector<Entry> entries, ScreenTurn turn)
{
    const engine::Finally end([] { state.additiveScenesListAfterReturnScene.clear(); });
    // The same arguments, but a signal of its own: the screen's last one may still be on its way out.
    for (Entry& entry : entries)
        entry.pack = entry.pack->ForReturn();
    state.additiveScenesListAfterReturnScene.clear();
    for (std::size_t i = 1; i < entries.size(); ++i)
        state.additiveScenesListAfterReturnScene.push_back(entries[i].sceneName);
    const Entry root = entries.front();
    co_await state.LoadSceneAsync(root, std::move(turn));
    for (std::size_t i = 1; i < entries.size(); ++i) {
        if (state.history[NewestSingle()].pack != root.pack)
            co_return; // The player is elsewhere by now.
        co_await state.LoadSceneAsync(entries[i], ScreenTurn());
    }
}

Task<> HistoryManager::ReturnSceneDirect(std::string sceneName, bool removeAdditiveScene,
                                         bool shouldCheckMaintenance)
{
    ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    auto& history = state.history;
    const auto newest = std::ranges::find(history.rbegin(), history.rend(), sceneName, &Entry::sceneName);
    const bool isInFront = sceneName == GetLastLoadedSceneName();
    if (newest == history.rend() || isInFront)
        co_return;
    const std::size_t target = static_cast<std::size_t>(history.rend() - newest) - 1;
    const bool isAdditive = history[target].mode == LoadSceneMode::Additive;
    if (removeAdditiveScene && isAdditive)
        co_return;

    const std::size_t root = SingleBelow(target);
    if (shouldCheckMaintenance) {
        co_await CheckIsMaintenanceAtReturn(removeAdditiveScene ? NamesFrom(root, root + 1)
                                                                : NamesFrom(root, target + 1));
    }

    CurtainGuard curtain;
    curtain.Hold();
    co_await Raise(state.ShowLoadingCurtain);
    std::vector<Entry> entries{history[root]};
    if (isAdditive) {
        entries.push_back(history[target]); // Of the screens on that root, only the wanted one comes back.
    } else if (!removeAdditiveScene) {
        for (std::size_t i = root + 1; i < history.size() && history[i].mode == LoadSceneMode::Additive; ++i)
            entries.push_back(history[i]);
    }
    history.resize(root);
    state.actualAdditiveSceneName.clear();
    co_await Reload(std::move(entries), std::move(turn));
    co_await curtain.Lower();
    state.sceneDisplayType = SceneDisplayType::Return;
}

Task<> HistoryManager::RemoveAdditiveScene(std::string scene, bool shouldCheckMaintenance)
{
    const ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    co_await Close(std::move(scene), shouldCheckMaintenance);
}

Task<> HistoryManager::Close(std::string scene, bool shouldCheckMaintenance)
{
    if (WarnWithoutHistory())
        co_return;
    const auto place = FindOpen([&scene](const Entry& entry) {
        return entry.mode == LoadSceneMode::Additive && entry.sceneName == scene;
    });
    if (!place) {
        engine::LogWarning("No more additive scenes in Top of Stack");
        state.sceneDisplayType = SceneDisplayType::Return;
        co_return;
    }
    if (shouldCheckMaintenance)
        co_await CheckIsMaintenanceAtReturn(ScreensWithout(*place));
    co_await Uncover(*place);
}

Task<> HistoryManager::RemoveAllAdditiveScene()
{
    const ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    co_await CloseAll(GetCurrentAdditiveSceneNameList());
}

Task<> HistoryManager::RemoveAllAdditiveScene(std::vector<std::string> sceneNames)
{
    const ScreenTurn turn;
    co_await BeginAfterLoads(turn);
    co_await CloseAll(std::move(sceneNames));
}

Task<> HistoryManager::CloseAll(std::vector<std::string> sceneNames)
{
    for (const std::string& name : sceneNames)
        co_await Close(name, true);
}

Task<> HistoryManager::CheckIsMaintenanceAtReturn(std::vector<std::string> visibleAfterwards)
{
    for (const std::string& name : visibleAfterwards) {
        const auto known =
            std::ranges::find(maintenanceFunctions, name, [](const auto& entry) { return entry.first; });
        if (known == maintenanceFunctions.end())
            continue;
        if (auto* popUps = state.services ? state.services->TryResolve<IErrorPopUps>() : nullptr)
            co_await popUps->CheckIsMaintenance(known->second);
        co_return;
    }
}

// Questions

const std::string& HistoryManager::GetActualSingleSceneName()
{
    return state.actualSingleSceneName;
}

const std::string& HistoryManager::GetLastLoadedSceneName()
{
    return state.actualAdditiveSceneName.empty() ? state.actualSingleSceneName
                                                 : state.actualAdditiveSceneName.back();
}

const std::string& HistoryManager::GetPreviousLoadedSceneName()
{
    const auto& names = state.actualAdditiveSceneName;
    return names.size() >= 2 ? names[names.size() - 2] : state.actualSingleSceneName;
}

bool HistoryManager::IsFirstTimeScene()
{
    return state.history.size() == 1;
}

SceneDisplayType HistoryManager::GetSceneDisplayType()
{
    return state.sceneDisplayType;
}

const std::vector<std::string>& HistoryManager::GetAdditiveScenesListAfterReturnSingleScene()
{
    return state.additiveScenesListAfterReturnScene;
}

std::vector<std::string> HistoryManager::GetCurrentAdditiveSceneNameList()
{
    if (state.history.empty())
        return {};
    auto names = NamesFrom(NewestSingle() + 1, state.history.size());
    std::ranges::reverse(names);
    return names;
}

bool HistoryManager::IsSceneLoadEnd()
{
    for (std::size_t i = NewestSingle(); i < state.history.size(); ++i) {
        const Entry& entry = state.history[i];
        if (!entry.pack)
            continue;
        if (!entry.pack->sceneUtcs) {
            engine::LogError("utcsが未割当です(" + entry.sceneName + ")");
            return false;
        }
        if (entry.pack->sceneUtcs->GetTask().Status() != engine::TaskStatus::Succeeded)
            return false;
    }
    return true;
}

bool HistoryManager::IsStaying()
{
    return state.lastTurn.IsDone() && IsSceneLoadEnd();
}

void HistoryManager::CancelSceneLoad()
{
    if (IsTitleComing())
        return; // Nothing else can take its place.
    for (std::size_t i = NewestSingle(); i < state.history.size(); ++i) {
        const Entry& entry = state.history[i];
        if (!entry.pack)
            continue;
        if (entry.pack->sceneUtcs)
            entry.pack->sceneUtcs->TrySetCanceled();
        else
            engine::LogError("utcsが未割当です(" + entry.sceneName + ")");
    }
}

const std::vector<HistoryManager::Entry>& HistoryManager::Entries()
{
    return state.history;
}

} // namespace k7n
