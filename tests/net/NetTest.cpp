/*
 * Puts together a client for the tests: the real services for user data, net and windows share one
 * container with doubles for what surrounds them. The container becomes the root for scenes, and
 * the addresses in the settings are pointed at the sandbox.
 */
#include "tests/net/NetTest.h"

#include "client/assets/BaseSystem.h"
#include "client/frame/Settings.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/master/MasterData.h"
#include "client/windows/ErrorManager.h"
#include "tests/harness/NoServices.h"

namespace k7n {

class NoUserToDelete : public IDeleteUserUtil
{
    void DeleteUser() override {}
    void ForgetPlayer() override {}
};

Client::Client(const Sandbox& sandbox)
{
    using engine::Lifetime;
    RegisterUser(*root);
    RegisterNet(*root);
    RegisterWindows(*root);
    // Registered under its own type and its interface as a single instance, so a test changes the
    // very object that the services ask.
    root->Register<TestEnvironment, TestEnvironment, IApiEnvironment>(Lifetime::Single);
    root->Register<SceneRecorder, SceneRecorder, ISceneLoader>(Lifetime::Single);
    root->Register<NoDownloads, IDownLoadUtil>(Lifetime::Single);
    root->Register<NoGameManager, IGameManager>(Lifetime::Single);
    root->Register<ITable>(Lifetime::Single);
    root->Register<ServerToClientConverter>(Lifetime::Single);
    root->Register<TextUtil, ITextUtil>(Lifetime::Single);
    root->Register<NoTutorials, ITutorialUtil>(Lifetime::Single);
    root->Register<NoMissions, IMissionUtil>(Lifetime::Single);
    root->Register<NoUserToDelete, IDeleteUserUtil>(Lifetime::Single);
    root->Register<NoBonuses, ILoginUtil>(Lifetime::Single);
    root->Register<MaintenanceUtil, IMaintenanceUtil>(Lifetime::Single);
    root->Register<SceneLoaderManager>(Lifetime::Single);
    engine::SceneManager::Get().SetRootContainer(root.Get());

    // The addresses must be in the settings before the next line switches to them.
    Settings::Get().production = {.api = sandbox.Url(), .files = sandbox.AssetUrl()};
    Util::UseProductionUrls();
    BaseSystem::Init();
}

void Client::LoadMasterData()
{
    MasterData::Initialize(engine::ReadFile(BuiltMasterData()));
    // Converts what was loaded just before, so the order matters.
    Get<ServerToClientConverter>().Convert();
}

Client::~Client()
{
    // Runs before the container is destroyed with the members, so that no scene is left pointing
    // to it.
    engine::SceneManager::Get().SetRootContainer(nullptr);
}

} // namespace k7n
