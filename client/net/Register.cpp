/*
 * Puts the network services into the container, each as a single instance behind its interface.
 * One of them is defined here: it turns requests for fresh data into API calls and sends them
 * through the injected API manager.
 */
#include "client/frame/GameInfo.h"
#include "client/net/AccountUtil.h"
#include "client/net/ApiEnvironment.h"
#include "client/net/ApiManager.h"
#include "client/net/Endpoints.h"
#include "client/net/RestartUtil.h"
#include "schema/messages/Friends.h"
#include "schema/messages/GameInfo.h"

namespace k7n {

namespace {

class GameInfo : public IGameInfo
{
public:
    Task<bool> Refresh(std::vector<GameInfoCode> sections) override
    {
        const auto api = engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = std::move(sections)});
        // The result is reduced to a yes or no, so a caller can't tell a refusal from a lost
        // connection. The answer's data doesn't come back this way either.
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
