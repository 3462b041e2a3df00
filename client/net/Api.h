#pragma once

#include "client/frame/Mvp.h"
#include "engine/io/Files.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace k7n {

enum class ErrorStatusCode : std::uint32_t;
class IUserData;

/// How a call ended. Every call ends in exactly one of these, and its caller learns which.
enum class ApiOutcome
{
    Success, ///< Answered, and merged into the player's data.
    Refused, ///< The server answered with an error status.
    Aborted, ///< No answer, and the player declined to try again.
    Dropped, ///< Never sent: a new game day, a long pause or a new event came first; its pop-up is on screen.
    Broken,  ///< An answer that could not be used.
    /// Carried out or not: its answer never came. The player knows, and all his data are fetched anew. Only
    /// for a caller that `findsOutWhatIsLost`; nobody else goes on.
    Lost,
};

/// What the server makes of a call that it gets a second time, because the answer to the first was lost.
enum class WhenRepeated
{
    SameAnswer, ///< Nothing more happens, so it is sent again until an answer comes.
    /// The same, but what the first attempt has given isn't told once more: the player's data are fetched
    /// anew.
    RewardsMissing,
    DoneAgain, ///< It takes, gives, moves or switches something once more: it is never silently sent again.
    Refused, ///< It ends what the player began. It has to arrive, and a refused repetition tells that it did.
};

struct ApiResult
{
    ApiOutcome outcome = ApiOutcome::Success;
    std::optional<ErrorStatusCode> status = std::nullopt; ///< Only where the server gave one.
    bool isRepeat = false; ///< An earlier answer may have been lost: what it gave has been fetched since.
    explicit operator bool() const { return outcome == ApiOutcome::Success; }
};

/// One call of an endpoint: its request, and later its response. `API` and the endpoint table make them.
class ApiCall : public engine::Object
{
public:
    virtual std::string_view Name() const = 0;
    virtual k7n::WhenRepeated WhenRepeated() const { return k7n::WhenRepeated::SameAnswer; }
    virtual engine::Bytes SetPostData() const = 0;
    virtual void ReadResponse(std::span<const std::uint8_t> body) = 0;
    /// Merges the response into the player's data.
    virtual void ApplyUserDataFromResponse(IUserData& userData) = 0;
    /// Tells the player what the response says about missions, for the endpoints whose responses do.
    virtual void SendNotifications(IUserData& /*userData*/) {}
};

/// Pairs a request message with its response message.
template <class T, class U>
class API : public ApiCall
{
public:
    using Request = T;
    using Response = U;
    T inParam;
    U outParam;

protected:
    explicit API(T inParam) : inParam(std::move(inParam)) {}
};

/// The one gateway to the game server.
class IApiManager : public engine::Object
{
public:
    struct Options
    {
        bool ignoreErrorPopUp = false; ///< The caller handles the server's status itself.
        bool isLoading = true;         ///< Shows the connecting indicator, and waits for other such calls.
        bool checksDateChange = true;
        /// The caller learns from the player's new data whether the call was carried out.
        bool findsOutWhatIsLost = false;
    };
    /// Sends the call and completes when everything is done: merge, notifications, pop-ups.
    ///
    /// When the answer to a call gets lost that can't be repeated, nobody knows whether it was carried out.
    /// Then the task is cancelled, so that its caller doesn't go on with old data, and the screens in front
    /// are loaded anew. A caller that does better `findsOutWhatIsLost`.
    virtual Task<ApiResult> Send(Own<ApiCall> api, Options options) = 0;

    /// The form with callbacks. `failCallback` is called once, for every outcome but success, and not at all
    /// when the task is cancelled. It gets the status only with `ignoreErrorPopUp`: otherwise the player has
    /// been told what it means.
    using FailCallback = Delegate<void(const ApiResult&)>;
    Task<ApiResult> Post(Own<ApiCall> api, Delegate<void()> successCallback, FailCallback failCallback = {})
    {
        return Post(std::move(api), std::move(successCallback), std::move(failCallback), Options());
    }
    Task<ApiResult> Post(Own<ApiCall> api, Delegate<void()> successCallback, FailCallback failCallback,
                         Options options);
    /// For calls that end what the player began yesterday.
    Task<ApiResult> PostWithoutDateChangeCheck(Own<ApiCall> api, Delegate<void()> successCallback,
                                               FailCallback failCallback = {});
    template <class A>
    requires std::derived_from<A, ApiCall> Task<ApiResult>
    Post(Own<A> api, Delegate<void(const typename A::Response&)> successCallback,
         FailCallback failCallback = {})
    {
        const Delegate<void()> call =
            engine::Lasting([api, successCallback] { successCallback(api->outParam); });
        return Post(Own<ApiCall>(api), call, std::move(failCallback));
    }

protected:
    /// Tells the player that a screen could not deal with its answer.
    virtual void OnCallbackFailed(std::exception_ptr /*error*/) {}
};

} // namespace k7n
