#pragma once

#include "client/frame/TimeManager.h"
#include "client/net/Api.h"
#include "client/net/WebRequest.h"

namespace k7n {

struct ErrorInformationOutParam;
class IErrorManager;

/// What the API client needs of the application around it.
class IApiEnvironment : public engine::Object
{
public:
    /// True when a new game day has begun or the pause was too long: its pop-up is on screen then.
    virtual bool DateChangeCheck() = 0;
    /// True when an event has opened between the two times: its pop-up is on screen then.
    virtual Task<bool> HasEventOpened(DateTime since, DateTime now) = 0;
    virtual void ShowConnecting(bool value) = 0;
    /// All that the player's data told before is old, and so are the screens that were made of it.
    virtual void ShowNewState() = 0;
};

/// Sends every call to the game server, one after another as far as the player waits for them.
class ApiManager : public IApiManager
{
public:
    static constexpr int ApiMinIntervalInMs = 101;
    static constexpr int timeOut = 20; ///< Seconds, for each attempt.

    Task<ApiResult> Send(Own<ApiCall> api, Options options) override;

protected:
    void OnCallbackFailed(std::exception_ptr error) override;

private:
    class Indicator;

    Task<bool> MustDrop(const ApiCall& api, const Options& options, DateTime start);
    Task<> WaitForPreviousApiInterval(DateTime current);
    Task<WebRequest::PostResponse> Transfer(const ApiCall& api);
    WebRequest::Headers MakeHeaders() const;
    void Take(ApiCall& api, const WebRequest::PostResponse& response);
    Task<ApiResult> Refuse(const ApiCall& api, const WebRequest::PostResponse& response,
                           const Options& options);
    Task<ApiResult> Refuse(ErrorInformationOutParam refusal, bool ignoreErrorPopUp);
    Task<ApiResult> FetchAll(bool isLoading = true);
    Task<ApiResult> ReloadAfterLostReply(const ApiCall& api, const Options& options);
    void UpdateLastApiTime(const ApiCall& api);

    Inject<IUserData> userData;
    Inject<IErrorManager> errorManager;
    Inject<IApiEnvironment> environment;

    DateTime eventLastAPITime; ///< From when on the next call looks for events that have opened.
    DateTime lastAPITime = TimeManager::GetActualServerTime();
    bool isConnecting = false; ///< While a call is under way beside which no other may be.
    int waiting = 0;           ///< Calls that the player waits for.
};

/// Registers the API client, the error manager and what goes with them.
void RegisterNet(Container& container);

} // namespace k7n
