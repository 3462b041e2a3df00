#include "client/frame/ErrorManager.h"
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/net/AccountUtil.h"
#include "client/net/ApiManager.h"
#include "client/net/Endpoints.h"
#include "client/net/RestartUtil.h"
#include "schema/messages/Friends.h"
#include "schema/messages/GameInfo.h"

namespace k7n {

namespace {

class ApiEnvironment : public IApiEnvironment
{
public:
    bool DateChangeCheck() override { return gameManager->DateChangeCheck(); }
    Task<bool> HasEventOpened(DateTime since, DateTime now) override
    {
        try {
            co_await eventUtil->CheckInCommingEvent(since, now);
        } catch (const engine::OperationCanceled&) {
            co_return true;
        }
        co_return false;
    }
    void ShowConnecting(bool value) override { gameManager->ShowLoading(value, ShortDownLoadType::Loading); }
    void ShowNewState() override
    {
        const std::string& screen = HistoryManager::GetActualSingleSceneName();
        const bool isPlay = screen == "PuzzleScene" || screen == "SpinScene";
        if (isPlay) // It can't be begun once more, and has nothing to show any more.
            errorManager->GoToTargetScene("HomeScene");
        else
            HistoryManager::ShowAnew().Forget();
    }

private:
    Inject<IGameManager> gameManager;
    Inject<IEventUtil> eventUtil;
    Inject<IErrorManager> errorManager;
};

class GameInfo : public IGameInfo
{
public:
    Task<bool> Refresh(std::vector<GameInfoCode> sections) override
    {
        const auto api = engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = std::move(sections)});
        co_return static_cast<bool>(co_await apiManager->Send(api, {}));
    }
    Task<bool> RefreshSupportUsers() override
    {
        co_return static_cast<bool>(co_await apiManager->Send(engine::New<SupportUserListAPI>(), {}));
    }

private:
    Inject<IApiManager> apiManager;
};

} // namespace

void RegisterNet(Container& container)
{
    using engine::Lifetime;
    container.Register<ApiManager, IApiManager>(Lifetime::Single);
    container.Register<AccountUtil, IAccountUtil>(Lifetime::Single);
    container.Register<RestartUtil, IRestartUtil>(Lifetime::Single);
    container.Register<ApiEnvironment, IApiEnvironment>(Lifetime::Single);
    container.Register<GameInfo, IGameInfo>(Lifetime::Single);
}

} // namespace k7n
