#pragma once

#include "client/frame/Mvp.h"
#include "engine/scene/Scene.h"

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {

using engine::LoadSceneMode;

/// How the newest screen came up: opened, or uncovered by going back.
enum class SceneDisplayType
{
    Load = 0,
    Return = 1
};

/// Whoever opens or closes screens does it in a turn of his own, in the order in which it was asked for. A
/// turn ends with its object at the latest.
class ScreenTurn
{
public:
    ScreenTurn();
    ScreenTurn(ScreenTurn&& other) noexcept : done(std::exchange(other.done, {})), before(other.before) {}
    ScreenTurn& operator=(ScreenTurn&&) = delete;
    ~ScreenTurn() { End(); }
    Task<> Begin() const { return before; }
    void End() { done.TrySetResult(); }

private:
    engine::CompletionSource<> done;
    Task<> before;
};

/// How a screen leaves.
struct LeaveOptions
{
    bool isRootLeft = false; ///< The single screen on which it lies goes with it.
    bool shouldCheckMaintenance = true;
};

/// The record of all opened screens, and the one way back through them.
class HistoryManager
{
public:
    struct Entry
    {
        std::string sceneName;
        LoadSceneMode mode = LoadSceneMode::Single;
        Own<SceneDataPack> pack;
    };
    using Curtain = std::function<Task<>()>;
    /// Brings a screen back, in a turn that may have begun already.
    using Loader = std::function<Task<>(Entry, ScreenTurn)>;

    static void Initialize(Curtain showLoadingCurtain, Curtain hideLoadingCurtain, Loader loadSceneAsync,
                           Container* services);

    /// Records a load, in the loader's turn and before the scene itself is loaded. An additive scene that is
    /// open already is closed first: the task ends when the new copy may come.
    static Task<> AddScene(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack);
    /// Takes back the record of a load that failed.
    static void ForgetScene(const SceneDataPack* pack);

    /// The way in which a screen closes itself, wherever it lies: what others have opened on top of it
    /// meanwhile stays, unless it is a single one, which gives way to what was before. The first call counts.
    /// When it has closed the screen, it gives true and `next` is called; by then nothing of the screen is
    /// left, so `next` belongs to somebody who stays, such as the screen below.
    static Task<bool> Leave(Own<SceneDataPack> screen, Delegate<void()> next = {}, LeaveOptions options = {});
    /// The same for the screen in which this stands.
    static Task<bool> Leave(const engine::Component& part, Delegate<void()> next = {});
    /// What follows: the screen in front, whichever that is by now, shows what has changed meanwhile.
    static void RefreshFrontScreen() { HandOver({}, {}); }
    /// The same, but brings this to the screen that has asked for it, if that is in front.
    static void HandOver(const Ref<IPresenter>& receiver, const std::any& data);

    /// Loads the screens in front once more, with the arguments they were opened with: what they hold of the
    /// player has grown old.
    static Task<> ShowAnew();

    /// Closes the newest screen, whichever that is.
    static Task<> ReturnScene(bool removeAdditiveScene = false, bool shouldCheckMaintenance = true);
    static Task<> ReturnSceneDirect(std::string sceneName, bool removeAdditiveScene,
                                    bool shouldCheckMaintenance);
    static Task<> RemoveAdditiveScene(std::string scene, bool shouldCheckMaintenance);
    static Task<> RemoveAllAdditiveScene();
    static Task<> RemoveAllAdditiveScene(std::vector<std::string> sceneNames);

    static const std::string& GetActualSingleSceneName();
    static const std::string& GetLastLoadedSceneName();
    static const std::string& GetPreviousLoadedSceneName();
    static bool IsFirstTimeScene();
    static SceneDisplayType GetSceneDisplayType();
    /// While going back: the screens that will lie on top when it is done.
    static const std::vector<std::string>& GetAdditiveScenesListAfterReturnSingleScene();
    /// The screens on top of the current single one, newest first.
    static std::vector<std::string> GetCurrentAdditiveSceneNameList();

    /// Whether every screen from the newest single one up has finished starting.
    static bool IsSceneLoadEnd();
    /// Whether besides nobody waits for his turn to open or close one.
    static bool IsStaying();
    static void CancelSceneLoad();

    /// All records, the first scene first.
    static const std::vector<Entry>& Entries();

private:
    static Task<> CheckIsMaintenanceAtReturn(std::vector<std::string> visibleAfterwards);
    static Task<> Close(std::string scene, bool shouldCheckMaintenance);
    static Task<> CloseAll(std::vector<std::string> sceneNames);
    static Task<> BringBack(std::size_t end, ScreenTurn turn);
    static Task<> Reload(std::vector<Entry> entries, ScreenTurn turn);
    static Task<> Uncover(std::size_t place);
};

} // namespace k7n
