/*
 * Carries a call to the server and its answer into the player's data. Send first lets the pop-up
 * of a new day or event drop the call, then waits for its turn, posts it and merges a successful
 * answer; refusals, failures and lost replies branch off once the turn is given back. The calls
 * share isConnecting, which holds others back, the count behind the connecting display, and two
 * times: one spaces the calls, the other starts the next search for opened events. A call's
 * WhenRepeated decides how a repeated or lost answer is made good.
 */
#include "client/net/ApiManager.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/net/Endpoints.h"
#include "client/net/Errors.h"
#include "client/user/UserData.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Reason.h"
#include "engine/device/Phone.h"
#include "schema/messages/Errors.h"
#include "schema/messages/GameInfo.h"
#include "schema/runtime/Document.h"
#include "schema/runtime/MaintenanceBody.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using ResponseStatus = WebRequest::ResponseStatus;

namespace {

// Both strings must equal the names that the endpoint rows build from area and name; one that
// differs would simply never match.
constexpr std::string_view AccountDelete = "api/AccountDelete";
constexpr std::string_view StateOfPlayer = "api/GameInfo";
/// These go out on any day.
constexpr std::string_view dontCheckApi[] = {"api/Login", "api/SignUp"};

/// Saves what the player has just won. That a new day or event has begun is for the next call to tell.
bool EndsPlay(const ApiCall& api)
{
    return api.WhenRepeated() == WhenRepeated::Refused;
}

} // namespace

/// What the player sees while he waits for a call, its turn included.
class ApiManager::Indicator
{
public:
    // A null member marks a call that isn't shown, so the destructor leaves the count alone.
    Indicator(ApiManager& manager, bool isShown) : manager(isShown ? &manager : nullptr)
    {
        // Only the step from 0 to 1 shows the display. With two shown calls the count reaches 2,
        // and the display stays until the later of them ends.
        if (isShown && manager.waiting++ == 0)
            manager.environment->ShowConnecting(true);
    }
    // A copy would count down twice for a single count up.
    Indicator(const Indicator&) = delete;
    Indicator& operator=(const Indicator&) = delete;
    ~Indicator()
    {
        if (manager && --manager->waiting == 0)
            manager->environment->ShowConnecting(false);
    }

private:
    ApiManager* manager;
};

// The coroutine owns the call, so the references it lends to the helpers it awaits stay valid
// until the result is returned.
Task<ApiResult> ApiManager::Send(Own<ApiCall> api, Options options)
{
    const DateTime start = TimeManager::GetActualServerTime();
    // Comes before the indicator and the turn are taken, so a dropped call has nothing to give
    // back.
    if (co_await MustDrop(*api, options, start))
        co_return ApiResult{ApiOutcome::Dropped};

    WebRequest::PostResponse response;
    std::exception_ptr failure;
    try {
        // This and `end` are destroyed when the try block closes, before any refusal or reload is
        // handled. FetchAll goes through Send again and would wait forever on an isConnecting that
        // its own caller still held.
        const Indicator indicator(*this, options.isLoading);
        while (isConnecting)
            co_await engine::NextFrame();
        // A state from before another call must not arrive after its answer.
        const bool isAlone = options.isLoading || api->Name() == StateOfPlayer;
        // No co_await stands between the loop's last look and this line, so no other coroutine on
        // the same thread can take the turn in between. A call that isn't alone waits for one that
        // is, but holds nobody back.
        isConnecting = isAlone;
        // Clears the flag only for the call that set it: a background call that ends while a
        // loading one runs computes true && !false and leaves it set.
        const engine::Finally end([this, isAlone] { isConnecting = isConnecting && !isAlone; });
        co_await WaitForPreviousApiInterval(start);
        response = co_await Transfer(*api);
        if (response.status == ResponseStatus::Success)
            Take(*api, response);
    } catch (const engine::OperationCanceled&) {
        // After a successful transfer a cancellation can only come from the merge, so it is
        // handled as a broken answer instead of ending the caller.
        if (response.status != ResponseStatus::Success)
            throw; // The app ends.
        // Something that the merge needs has gone.
        failure = std::current_exception();
    } catch (...) {
        failure = std::current_exception();
    }
    const bool isAnswered = response.status != ResponseStatus::Abort;
    if (isAnswered)
        UpdateLastApiTime(*api);
    if (response.status == ResponseStatus::Error) {
        try {
            co_return co_await Refuse(*api, response, options);
        } catch (const engine::OperationCanceled&) {
            // ReloadAfterLostReply throws this on purpose to stop the caller; any other exception
            // becomes a failure and is handled below.
            throw;
        } catch (...) {
            failure = std::current_exception();
        }
    }
    if (failure)
        engine::LogError(std::string(api->Name()) + ": " + engine::ReasonOf(failure));

    // What was spent may be gone, and what it brought isn't here.
    if (api->WhenRepeated() == WhenRepeated::DoneAgain &&
        (isAnswered ? failure != nullptr : response.mayHaveArrived))
        co_return co_await ReloadAfterLostReply(*api, options);
    // The answer to a repeated attempt lacks the news of its rewards, so the whole state is
    // fetched. The flag stays set only when that fetch has succeeded.
    if (response.isRepeat && isAnswered && !failure && api->WhenRepeated() == WhenRepeated::RewardsMissing)
        response.isRepeat = static_cast<bool>(co_await FetchAll(options.isLoading));
    if (failure)
        co_await errorManager->ShowError(failure);
    // The failure is looked at first, because an answer that arrived may still have broken in the
    // merge.
    co_return ApiResult{.outcome = failure      ? ApiOutcome::Broken
                                   : isAnswered ? ApiOutcome::Success
                                                : ApiOutcome::Aborted,
                        .isRepeat = response.isRepeat};
}

/// Whether the pop-up of a new day or event came first.
Task<bool> ApiManager::MustDrop(const ApiCall& api, const Options& options, DateTime start)
{
    // Returns before eventLastAPITime is touched, so the next call that checks still searches the
    // span skipped here.
    if (EndsPlay(api))
        co_return false;
    const bool isExempt = std::ranges::count(dontCheckApi, api.Name()) > 0;
    // The check stands last because it puts up a pop-up itself; exempt calls must not set it off.
    if (options.checksDateChange && !isExempt && environment->DateChangeCheck())
        co_return true;
    // The new start is stored before the search is awaited, so the same span isn't searched again.
    // With 10:00 stored and a call at 10:05, 10:05 is kept and 10:00 to 10:05 searched; a default
    // time, as on the first call, searches nothing.
    const DateTime since = std::exchange(eventLastAPITime, start);
    co_return since != DateTime() && co_await environment->HasEventOpened(since, start);
}

/// The server wants to be left alone for a moment after each call.
Task<> ApiManager::WaitForPreviousApiInterval(DateTime current)
{
    // Ticks become whole milliseconds, without sign because lastAPITime may be later than the
    // start of a call that has queued. A distance of 40 waits 101 - 40 = 61 ms; 101 or more
    // doesn't wait.
    const std::int64_t distance =
        std::abs((current - lastAPITime).ticks) / engine::TimeSpan::TicksPerMillisecond;
    if (distance >= 1 && distance < ApiMinIntervalInMs)
        co_await engine::DelayUnscaled(ApiMinIntervalInMs - static_cast<int>(distance));
}

WebRequest::Headers ApiManager::MakeHeaders() const
{
    return {
        {"X-did", Util::Did()},
        {"X-uid", Util::Uid()},
        {"X-AppVersion", engine::Phone::Get().system->AppVersion()},
        {"X-FileVersion", std::to_string(Util::FileVer())},
        {"X-OsCode", std::to_string(Util::OsCode())},
        {"Content-Type", "application/x-msgpack"},
        {"Accept", "application/x-msgpack"},
        {"X-AuthHeader", Settings::Get().authorizationHeader},
        {"X-LastLoginDateTime", userData->LastLoginTime.Format("yyyy-MM-ddTHH:mm:ss")},
    };
}

Task<WebRequest::PostResponse> ApiManager::Transfer(const ApiCall& api)
{
    const std::string url = Util::Urls().API_URL + std::string(api.Name());
    engine::Bytes body = api.SetPostData();
    // Names and sizes only: bodies hold passwords, tokens and receipts.
    engine::LogInfo("POST " + url + ", " + std::to_string(body.size()) + " bytes");
    // A call that does something more each time goes out with isSentOnce, since a second attempt
    // could spend twice.
    co_return co_await WebRequest::Post(
        url, std::move(body), MakeHeaders(),
        {.timeout = timeOut, .isSentOnce = api.WhenRepeated() == WhenRepeated::DoneAgain});
}

/// Merges an answer into the player's data.
void ApiManager::Take(ApiCall& api, const WebRequest::PostResponse& response)
{
    // Must come first: the merge and the notifications read what this stores. A missing time
    // header throws before the merge, so the player's data stay as they were.
    api.ReadResponse(response.data);
    const std::string_view serverTime = response.Header("x-server-datetime");
    if (serverTime.empty())
        throw std::runtime_error("the answer doesn't say the server's time");
    TimeManager::SetServerTime(serverTime);
    api.ApplyUserDataFromResponse(*userData);
    api.SendNotifications(*userData);
}

/// Shows what a refusal means, or leaves its status to a caller who handles it himself. Throws when the
/// answer says nothing to the game.
Task<ApiResult> ApiManager::Refuse(const ApiCall& api, const WebRequest::PostResponse& response,
                                   const Options& options)
{
    const std::string_view type = response.Header("Content-Type");
    // Searches within the header, so a type followed by parameters such as a charset still
    // matches.
    const auto isType = [type](std::string_view wanted) { return type.find(wanted) != type.npos; };
    if (isType("application/x-msgpack")) {
        const auto error = Decode<IExceptionOutParam>(response.data);
        // Either may be there and hold nothing.
        if (const auto* closed = std::get_if<engine::Shared<MaintenanceOutParam>>(&error);
            closed && *closed) {
            errorManager->CheckApiStatusCode((*closed)->MaintenanceFunction);
            co_return ApiResult{ApiOutcome::Refused};
        }
        if (const auto* refusal = std::get_if<engine::Shared<ErrorInformationOutParam>>(&error);
            refusal && *refusal) {
            // No such play runs: the first attempt has ended it.
            const bool hasEnded = response.isRepeat && EndsPlay(api) &&
                                  (*refusal)->Status == ErrorStatusCode::UnMatchInGamePlayStatus;
            if (hasEnded)
                co_return co_await ReloadAfterLostReply(api, options);
            // No such account: the first attempt has deleted it.
            const bool hasGone = response.isRepeat && api.Name() == AccountDelete &&
                                 (*refusal)->Status == ErrorStatusCode::InvalidAccountUsing;
            if (hasGone)
                co_return ApiResult{};
            co_return co_await Refuse(**refusal, options.ignoreErrorPopUp);
        }
    } else if (isType("application/json") && response.httpCode == 503) {
        errorManager->CheckApiStatusCode(ReadMaintenanceBody(response.Json()).Status);
        co_return ApiResult{ApiOutcome::Refused};
    }
    // Also reached by a msgpack body whose record is null, and by JSON with a code other than 503.
    // Send catches the exception and treats it as a failure.
    engine::LogWarning("ヘッダーエラー: " + std::string(type));
    throw HttpException(response.httpCode);
}

Task<ApiResult> ApiManager::Refuse(ErrorInformationOutParam refusal, bool ignoreErrorPopUp)
{
    if (const auto& info = refusal.ExceptionInfo)
        engine::LogWarning("ErrorMessage:" + info->ErrorMessage + "\nErrorName:" + info->ErrorName +
                           "\nFileLine:" + std::to_string(info->FileLine) + "\nFileName:" + info->FileName);
    // Looked at before ignoreErrorPopUp, so a caller who hides pop-ups can't skip the download
    // check.
    if (refusal.Status == ErrorStatusCode::OlderFileVersion) {
        co_await errorManager->CheckForceDownloadData();
        co_return ApiResult{ApiOutcome::Refused};
    }
    if (!ignoreErrorPopUp)
        errorManager->CheckApiStatusCode(refusal.Status);
    co_return ApiResult{ApiOutcome::Refused, refusal.Status};
}

// Leaves out the date check, so that a new day's pop-up can't drop a reload; an event that has
// opened still can.
Task<ApiResult> ApiManager::FetchAll(bool isLoading)
{
    return Send(engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = GetLoginGameInfoCode()}),
                {.isLoading = isLoading, .checksDateChange = false});
}

// A caller with findsOutWhatIsLost gets Lost after a good reload, or else the reload's own result.
// For others this never returns normally: the exception ends the flow that was waiting for the
// answer.
Task<ApiResult> ApiManager::ReloadAfterLostReply(const ApiCall& api, const Options& options)
{
    co_await errorManager->ShowError(std::make_exception_ptr(LostReplyError(std::string(api.Name()))));
    const ApiResult reload = co_await FetchAll();
    if (options.findsOutWhatIsLost)
        co_return reload ? ApiResult{ApiOutcome::Lost} : reload;
    if (reload)
        environment->ShowNewState();
    throw engine::OperationCanceled(); // What has kept the data from coming leads elsewhere by itself.
}

// Runs once the answer is in, so the interval counts from the end of a call. A call that ends a
// play leaves eventLastAPITime alone, as MustDrop does.
void ApiManager::UpdateLastApiTime(const ApiCall& api)
{
    lastAPITime = TimeManager::GetActualServerTime();
    if (!EndsPlay(api))
        eventLastAPITime = lastAPITime;
}

void ApiManager::OnCallbackFailed(std::exception_ptr error)
{
    errorManager->ShowError(std::move(error)).Forget();
}

} // namespace k7n
