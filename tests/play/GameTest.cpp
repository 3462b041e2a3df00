#include "tests/play/GameTest.h"

#include "client/assets/TableDataManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/Settings.h"
#include "client/net/AccountUtil.h"
#include "engine/io/Files.h"
#include "schema/enums/Characters.h"

namespace k7n {

GameTest::GameTest(SandboxOptions options) : sandbox(std::move(options))
{
    Settings::Get().Read(engine::ContentPath("settings.json"));
    Settings::Get().UseServer(sandbox.Url());
}

GameTest::~GameTest() = default;

void GameTest::LogIn()
{
    auto& accounts = Service<IAccountUtil>();
    const auto enter = [&]() -> Task<> {
        EXPECT_TRUE(co_await Service<ITableDataManager>().LoadMasterData(true));
        EXPECT_TRUE(co_await accounts.SignUp());
        EXPECT_TRUE(co_await accounts.SetInitialData("みらい", "ひかり", CharacterId::Character03));
        EXPECT_TRUE((co_await accounts.Login()).result);
    };
    const Task<> entering = enter();
    WaitUntil("the login", [&] { return entering.IsDone(); });
}

void GameTest::WaitForScene(const std::string& name, double limit, Where where)
{
    WaitUntil(
        name,
        [&] { return HistoryManager::GetLastLoadedSceneName() == name && HistoryManager::IsSceneLoadEnd(); },
        limit, where);
}

} // namespace k7n
