#include "tests/net/NetTest.h"

#include "client/assets/BaseSystem.h"
#include "client/frame/MaintenanceUtil.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/Settings.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/MasterData.h"
#include "client/windows/ErrorManager.h"

namespace k7n {

Client::Client(const Sandbox& sandbox)
{
    using engine::Lifetime;
    RegisterUser(*root);
    RegisterNet(*root);
    RegisterWindows(*root);
    root->Register<TestEnvironment, TestEnvironment, IApiEnvironment>(Lifetime::Single);
    root->Register<TestSceneLoader, TestSceneLoader, ISceneLoader>(Lifetime::Single);
    root->Register<TestDownLoadUtil, IDownLoadUtil>(Lifetime::Single);
    root->Register<TestGameManager, IGameManager>(Lifetime::Single);
    root->Register<ITable>(Lifetime::Single);
    root->Register<ServerToClientConverter>(Lifetime::Single);
    root->Register<TextUtil, ITextUtil>(Lifetime::Single);
    root->Register<ITutorialUtil>(Lifetime::Single);
    root->Register<IMissionUtil>(Lifetime::Single);
    root->Register<IDeleteUserUtil>(Lifetime::Single);
    root->Register<ILoginUtil>(Lifetime::Single);
    root->Register<MaintenanceUtil, IMaintenanceUtil>(Lifetime::Single);
    root->Register<SceneLoaderManager>(Lifetime::Single);
    engine::SceneManager::Get().SetRootContainer(root.Get());

    Settings::Get().production = {.api = sandbox.Url(), .files = sandbox.AssetUrl()};
    Util::UseProductionUrls();
    BaseSystem::Init();
}

void Client::LoadMasterData()
{
    MasterData::Initialize(engine::ReadFile(BuiltMasterData()));
    Get<ServerToClientConverter>().Convert();
}

Client::~Client()
{
    engine::SceneManager::Get().SetRootContainer(nullptr);
}

} // namespace k7n
