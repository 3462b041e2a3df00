/*
 * Fills the root container with the app's services and ties its life to that of the scenes. The
 * constructor registers the services, hands the container to the scene manager and waits for the
 * first loaded scene. Start then builds the container, which sets ProjectSettings going and with
 * it the game manager. The destructor takes down the scenes and the persistent objects before the
 * container goes.
 */
#include "client/app/RootLifetimeScope.h"

#include "client/app/FramePlayer.h"
#include "client/app/OverScenePopUpContent.h"
#include "client/assets/Assets.h"
#include "client/assets/BaseSystem.h"
#include "client/downloads/ShortDownLoadView.h"
#include "client/frame/CharacterResourceData.h"
#include "client/frame/Feature.h"
#include "client/frame/LocalNotificationManager.h"
#include "client/frame/SmallUtils.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilApp.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/master/MasterData.h"
#include "client/media/Media.h"
#include "client/models/Models.h"
#include "client/net/ApiManager.h"
#include "client/ui/Register.h"
#include "client/user/UserData.h"
#include "client/windows/ErrorManager.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Container;
using engine::Lifetime;
using engine::Own;

namespace {

/// Starts the app, in this order: servers and frame rate, downloads, the frame around the screens.
class ProjectSettings : public engine::Object, public engine::IStartable
{
public:
    void Start() override
    {
        Util::Init();
        BaseSystem::Init();
        gameManager->Initialize();
    }

private:
    engine::Inject<IGameManager> gameManager;
};

void RegisterFrameServices(Container& builder)
{
    RegisterSmallUtils(builder);
    builder.Register<TextUtil, ITextUtil>(Lifetime::Single);
    builder.Register<MaintenanceUtil, IMaintenanceUtil>(Lifetime::Single);
    builder.Register<LocalNotificationManager, ILocalNotificationManager>(Lifetime::Single);
}

/// The frame's object, with all that it holds, outlives every scene.
Own<GameManager> MakeGameManager(Container&)
{
    engine::Node* frame = engine::SceneManager::Get().Persistent().AddRoot("Frame");
    auto* manager = engine::Instantiate("gameManager", frame)->Get<GameManager>();
    // These hang under the same node as the manager, so they go when the frame's node is
    // destroyed.
    engine::Instantiate("inAppNotifications", frame);
    engine::Instantiate("guidedTutorials", frame);
    // Set before the manager is handed out, so whoever resolves it finds the data in place.
    manager->characterResourceData = CharacterResourceData::Load();
    return Own<GameManager>(manager);
}

} // namespace

RootLifetimeScope::RootLifetimeScope() : container(engine::New<Container>())
{
    Container& builder = *container;
    RegisterNet(builder);
    RegisterWindows(builder);
    RegisterFrameServices(builder);
    RegisterUser(builder);
    builder.Register<FramePlayer, IFramePlayer>(Lifetime::Single);
    builder.Register<ITable, ITable>(Lifetime::Single);
    RegisterMedia(builder);
    builder.Register<ServerToClientConverter, ServerToClientConverter>(Lifetime::Single);
    // Registered under the interface and under the class, so that both lead to the same object.
    builder.Register<SceneLoader, ISceneLoader, SceneLoader>(Lifetime::Single);
    builder.Register<SceneLoaderManager, SceneLoaderManager>(Lifetime::Single);
    RegisterAssets(builder);
    RegisterLoadingOverlay(builder);
    RegisterUi(builder);
    RegisterModels(builder);
    Feature::RegisterAll(builder);
    builder.Register<OverScenePopUps, IOverScenePopUp>(Lifetime::Single);
    // Nobody asks for this one: as an entry point it is started by the container's Build.
    builder.RegisterEntryPoint<ProjectSettings>();
    builder.RegisterFactory<GameManager, IGameManager, GameManager>(Lifetime::Single, MakeGameManager);

    auto& scenes = engine::SceneManager::Get();
    scenes.SetRootContainer(container.Get());
    // Objects in the persistent scene, such as the frame and the pop-up container, get their
    // services from here.
    scenes.Persistent().SetContainer(container);
    // Added after both containers are set, because the first load leads straight to Build. The
    // number is kept, as removing the listener needs it.
    firstSceneLoaded =
        scenes.sceneLoaded.Add(engine::Lasting([this](engine::Scene*, engine::LoadSceneMode) { Start(); }));
}

RootLifetimeScope::~RootLifetimeScope()
{
    auto& scenes = engine::SceneManager::Get();
    // If no scene has loaded yet, the listener is still there and would call into an object that
    // is gone.
    scenes.sceneLoaded.Remove(firstSceneLoaded);
    // Everything that was made in this scope goes before it.
    scenes.Clear();
    // Roots is asked for anew each time, since Destroy shortens it and the loop ends when it is
    // empty. The last root goes first, so that later objects go before those they may have been
    // built upon.
    while (!scenes.Persistent().Roots().empty())
        scenes.Persistent().Roots().back()->Destroy();
    // Comes after the last object that could still ask the container for something.
    scenes.Persistent().SetContainer(nullptr);
}

void RootLifetimeScope::Start()
{
    // Removed first, so that later scenes don't build the container again.
    engine::SceneManager::Get().sceneLoaded.Remove(firstSceneLoaded);
    container->Build();
}

} // namespace k7n
