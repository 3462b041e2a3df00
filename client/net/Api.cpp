/*
 * Adds the callback form to Send: Post waits for the result, then runs one callback or the other,
 * and both when the first one throws. PostWithoutDateChangeCheck is the same with the date check
 * off.
 */
#include "client/net/Api.h"

#include "engine/core/Log.h"

namespace k7n {

Task<ApiResult> IApiManager::Post(Own<ApiCall> api, Delegate<void()> successCallback,
                                  FailCallback failCallback, Options options)
{
    // Copied now, because api is moved away before the log needs the name.
    const std::string name(api->Name());
    ApiResult result = co_await Send(std::move(api), options);
    std::exception_ptr failure;
    if (result && successCallback) {
        try {
            successCallback();
        } catch (const engine::OperationCanceled&) {
            // The screen that asked has gone.
        } catch (const std::exception& e) {
            engine::LogError("after " + name + ": " + e.what());
            failure = std::current_exception();
        }
    }
    // A callback that threw turns the success into Broken, so failCallback below runs as well; one
    // that was cancelled leaves the success as it is.
    if (failure) {
        result = {ApiOutcome::Broken};
        OnCallbackFailed(failure);
    }
    if (!result && failCallback)
        failCallback({result.outcome, options.ignoreErrorPopUp ? result.status : std::nullopt});
    co_return result;
}

Task<ApiResult> IApiManager::PostWithoutDateChangeCheck(Own<ApiCall> api, Delegate<void()> successCallback,
                                                        FailCallback failCallback)
{
    return Post(std::move(api), std::move(successCallback), std::move(failCallback),
                {.checksDateChange = false});
}

} // namespace k7n
