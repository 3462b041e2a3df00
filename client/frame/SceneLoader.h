#pragma once

#include "client/frame/HistoryManager.h"
#include "client/frame/PausableUtil.h"

#include <functional>
#include <string>
#include <vector>

namespace k7n {

/// Loads every screen: singly, in place of all others, or on top of them. A load ends when the new screen
/// says that it is ready.
class ISceneLoader : public engine::Object
{
public:
    /// One load, as the hooks before and after it see it.
    struct Data
    {
        std::string SceneName;
        LoadSceneMode Mode = LoadSceneMode::Single;
        Own<SceneDataPack> Pack;
    };
    using Action = std::function<void(const Data&)>;
    using Curtain = HistoryManager::Curtain;

    /// Takes over from the first scene, which is open already.
    virtual void Initialize(Action preLoadAction, Action postLoadAction, Curtain showLoadingCurtain,
                            Curtain hideLoadingCurtain) = 0;

    virtual Task<> LoadSceneAsync(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack,
                                  bool isShowCurtain, std::string targetParentName = {}) = 0;
    /// With arguments of the screen's own type; a single load gets the curtain.
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode mode, std::any data = {},
                          std::string targetParentName = {})
    {
        return LoadSceneAsync(std::move(scene), mode, engine::New<SceneDataPack>(std::move(data)),
                              mode == LoadSceneMode::Single, std::move(targetParentName));
    }
    /// Several screens under one curtain, one after another.
    virtual Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>> loadSceneTasks) = 0;

    /// The container of the newest open screen whose scope is a `TScope`, or none.
    template <class TScope>
    Container* FindContainer()
    {
        return FindContainer(
            [](MVPLifetimeScopeBase* scope) { return dynamic_cast<TScope*>(scope) != nullptr; });
    }
    virtual Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>& isWanted) = 0;

    /// The presenter of the screen in front; none while that is still being made ready.
    virtual IPresenter* FrontScreen() = 0;

    /// The presenter of the newest open screen that offers `I`, or none.
    template <class I>
    I* FindScreen()
    {
        I* found = nullptr;
        FindContainer([&found](MVPLifetimeScopeBase* scope) {
            found = dynamic_cast<I*>(scope->GetContainer().template TryResolve<IPresenter>());
            return found != nullptr;
        });
        return found;
    }
};

class SceneLoader : public ISceneLoader
{
public:
    SceneLoader();
    ~SceneLoader() override;
    static SceneLoader* Instance;

    void Initialize(Action preLoadAction, Action postLoadAction, Curtain showLoadingCurtain,
                    Curtain hideLoadingCurtain) override;
    using ISceneLoader::LoadSceneAsync;
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode mode, Own<SceneDataPack> pack, bool isShowCurtain,
                          std::string targetParentName) override;
    Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>> loadSceneTasks) override;
    using ISceneLoader::FindContainer;
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>& isWanted) override;
    IPresenter* FrontScreen() override;

private:
    struct OpenScope
    {
        std::string sceneName;
        Ref<MVPLifetimeScopeBase> scope;
        Ref<Container> container;
        Own<SceneDataPack> pack; ///< For as long as the screen may ask for it, whatever the history forgets.
        Ref<engine::Node> cover; ///< Between this screen and the one behind it.
    };
    struct StartingScreen
    {
        Ref<Container> container;
        engine::CompletionSource<> ready;
    };

    /// Which rules a load follows: one of the player's, or one that brings a screen back.
    enum class Kind
    {
        Open,
        Return
    };
    Task<> Load(Data data, Kind kind, bool hasCurtain, std::string targetParentName, ScreenTurn turn);
    void ReportFailure(const Data& data, std::exception_ptr error);
    Own<Container> MakeContainer(const Data& data, const std::string& targetParentName);
    void OnSceneLoaded(engine::Scene* scene);
    void CoverWhatLiesBehind();
    void OnSceneUnloaded(engine::Scene* scene);

    Inject<IPausableUtil> pausableUtil;
    Container* root;
    std::vector<OpenScope> openScopes; ///< Newest last.
    std::vector<StartingScreen> startingScreens;
    Action preLoadAction;
    Action postLoadAction;
    Curtain showLoadingCurtain;
    Curtain hideLoadingCurtain;
    int multiLoads = 0;
};

} // namespace k7n
