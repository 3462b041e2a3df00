#pragma once

#include "client/frame/Mvp.h"
#include "engine/scene/Scene.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

using engine::LoadSceneMode;

/// How the newest screen came up: opened, or uncovered by going back.
enum class SceneDisplayType
{
    Load = 0,
    Return = 1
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
    using Loader = std::function<Task<>(std::string, LoadSceneMode, Own<SceneDataPack>)>;

    static void Initialize(Curtain showLoadingCurtain, Curtain hideLoadingCurtain, Loader loadSceneAsync,
                           Container* services);

    /// Records a load, before the scene itself is loaded. An additive scene that is open already is closed
    /// first: the task ends when the new copy may come.
    static Task<> AddScene(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack);
    /// Takes back the record of a load that failed.
    static void ForgetScene(const SceneDataPack* pack);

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
    static Own<SceneDataPack> GetFirstTimeSceneDataPack();
    static SceneDisplayType GetSceneDisplayType();
    /// While going back: the screens that will lie on top when it is done.
    static const std::vector<std::string>& GetAdditiveScenesListAfterReturnSingleScene();
    /// The screens on top of the current single one, newest first.
    static std::vector<std::string> GetCurrentAdditiveSceneNameList();

    /// Whether every screen from the newest single one up has finished starting.
    static bool IsSceneLoadEnd();
    static void CancelSceneLoad();

    /// All records, the first scene first.
    static const std::vector<Entry>& Entries();

private:
    static Task<> CheckIsMaintenanceAtReturn(std::vector<std::string> visibleAfterwards);
    static Task<> Reload(std::vector<Entry> entries);
};

} // namespace k7n
