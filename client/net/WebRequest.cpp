/*
 * Sends POST requests and downloads through engine::Send and repeats those without an answer,
 * first silently and then for as long as the error callback says yes. Post encrypts its body once,
 * loops over the attempts and decrypts what came back; Get has TryGet sign and send each attempt,
 * and remembers the addresses that failed for good or were declined. Both work on the one object
 * behind State(), which holds the callbacks, the transforms and the question now open. Initialize
 * has to run first, or Post and Get fail with a logic_error.
 */
#include "client/net/WebRequest.h"

#include "client/frame/UtilDevice.h"
#include "client/net/Errors.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace k7n {

namespace {

using engine::Bytes;
using engine::HttpOutcome;
using engine::HttpResponse;

struct Shared
{
    // Full addresses whose answer had one of the final codes. Get returns nothing for them without
    // sending a request.
    std::vector<std::string> failDownloadNames;
    // An address may stand here several times; std::erase drops all its entries once an attempt
    // succeeds or ends with a final code.
    std::vector<std::string> declinedDownloads;
    std::map<std::string, float> downloadProgress; ///< Of the downloads under way, by their addresses.
    std::vector<int> failHttpResponseCode{400, 403, 404};
    bool isInitialized = false;
    std::vector<WebRequest::ByteTransform> getDecryptions;
    std::vector<WebRequest::ByteTransform> postEncryptions;
    std::vector<WebRequest::ByteTransform> postDecryptions;
    WebRequest::ErrorCallback errorCallback;
    std::optional<Task<bool>> question; ///< The last one that the player was asked.
    // Get compares it with the value from its own start, so only a change matters, not the amount.
    int refusals = 0;                   ///< Grows whenever he doesn't want another try.
    WebRequest::Signer signer;
};

// A local static is built at the first call, so setters may run early without depending on the
// order in which files initialize their globals.
Shared& State()
{
    static Shared state;
    return state;
}

void CheckInitialized()
{
    if (!State().isInitialized)
        throw std::logic_error("WebRequest.Initialize()が呼ばれていません");
}

// Each step gets the output of the one before, so steps A and B give B(A(bytes)). Decryptions
// therefore have to be listed in the order in which they are undone. An empty function is skipped,
// since calling it would throw.
Bytes ProcessBytes(Bytes bytes, const std::vector<WebRequest::ByteTransform>& processBytes)
{
    for (const auto& process : processBytes) {
        if (process)
            bytes = process(std::move(bytes));
    }
    return bytes;
}

// A timeout is told from other failures by its text alone: the error has to equal what() of
// TimeoutException, or the callback gets a NetworkException instead.
std::exception_ptr FailureOf(const HttpResponse& response)
{
    return response.error == TimeoutException().what()
               ? std::make_exception_ptr(TimeoutException())
               : std::make_exception_ptr(NetworkException(response.error));
}

/// Asks the player, who holds no connection meanwhile. When several transfers fail at once, as they do
/// without a network, one answer counts for all.
Task<bool> WantsAnotherTry(std::exception_ptr failure)
{
    auto& question = State().question;
    // A question still open is joined rather than asked twice, so the callback hears only of the
    // failure that opened it. A finished one is replaced, and the player is asked anew.
    if (!question || question->IsDone()) {
        const auto callback = State().errorCallback;
        // Without a callback the answer is no, but it doesn't count as a refusal.
        if (!callback)
            co_return false;
        question = callback(std::move(failure));
    }
    // A copy, because State().question may be replaced or reset while this coroutine waits.
    const Task<bool> answer = *question;
    const bool isOnceMore = co_await answer;
    // Each waiting transfer adds its own refusal: three that share one "no" raise the count by
    // three.
    State().refusals += isOnceMore ? 0 : 1;
    co_return isOnceMore;
}

Task<WebRequest::Headers> Sign(const std::string& uri)
{
    const auto signer = State().signer;
    if (!signer || !Util::Urls().NeedS3SecurityHeader)
        co_return WebRequest::Headers();
    co_return co_await signer(uri);
}

/// One attempt of a download. Whatever goes wrong before the server has answered counts as no connection.
Task<HttpResponse> TryGet(std::string uri, WebRequest::Headers headers, int timeout, CancellationToken token)
{
    struct Progress
    {
        std::string uri;
        ~Progress() { State().downloadProgress.erase(uri); }
    };
    // Its destructor removes the progress entry on every way out, be it success, failure or
    // cancellation, so DownloadProgress falls back to 0.
    const Progress progress{uri};
    HttpResponse failed;
    try {
        // Signed anew for each attempt, and inside the try, so that a signer that throws leads to
        // another attempt like a lost connection. The headers are this call's own copy, so
        // signatures don't pile up.
        const WebRequest::Headers signature = co_await Sign(uri);
        headers.insert(headers.end(), signature.begin(), signature.end());
        const auto report = [uri](float value, std::size_t) { State().downloadProgress[uri] = value; };
        co_return co_await engine::Send(
            {.url = uri, .headers = std::move(headers), .stallSeconds = timeout, .onProgress = report},
            token);
    } catch (const engine::OperationCanceled&) {
        // Cancellation has to reach the caller; as a failed response it would be tried again.
        throw;
    } catch (const std::exception& e) {
        failed.error = e.what();
    }
    co_return failed;
}

/// The name ends an address, and a folder or nothing stands before it: "icon_1" is no part of "icon_11".
bool IsNamed(std::string_view uri, std::string_view filename)
{
    // Once the names differ and the ending fits, the address is longer, so the index can't fall
    // below 0. For "a/icon_1" and "icon_1" it is 8 - 6 - 1 = 1, the slash.
    return uri == filename || (uri.ends_with(filename) && uri[uri.size() - filename.size() - 1] == '/');
}

/// The game server didn't answer, but somebody on the way to it. Its own refusals come in its codec, and the
/// notice that it is closed as JSON.
bool IsFromGateway(const HttpResponse& response)
{
    const std::string_view type = response.Header("Content-Type");
    const bool isOwn =
        type.find("msgpack") != type.npos || (response.status == 503 && type.find("json") != type.npos);
    // A 502 with an HTML page is the gateway's, a 503 with JSON is the server's own, and a 500 is
    // never the gateway's.
    return response.status >= 502 && response.status <= 504 && !isOwn;
}

bool IsFinal(const HttpResponse& response)
{
    return std::ranges::count(State().failHttpResponseCode, response.status) > 0;
}

} // namespace

// The view points into responseHeaders, so it lasts only as long as this response is alive and
// unchanged. The first match wins.
std::string_view WebRequest::PostResponse::Header(std::string_view name) const
{
    const auto isSame = [name](const auto& header) {
        return std::ranges::equal(header.first, name, {}, ::tolower, ::tolower);
    };
    const auto found = std::ranges::find_if(responseHeaders, isSame);
    return found == responseHeaders.end() ? std::string_view() : std::string_view(found->second);
}

void WebRequest::Initialize(ErrorCallback callback, int maxConnectionCount,
                            std::vector<int> failHttpResponseCode)
{
    State().errorCallback = std::move(callback);
    State().failHttpResponseCode = std::move(failHttpResponseCode);
    State().isInitialized = true;
    // A question left open from before would otherwise be joined by the next failure, and the new
    // callback would not be called.
    State().question.reset();
    engine::SetHttpConnections(maxConnectionCount);
    ResetFailDownloadNames();
}

void WebRequest::SetErrorCallback(ErrorCallback callback)
{
    State().errorCallback = std::move(callback);
}

void WebRequest::SetGetEncryptionsDecryptions(std::vector<ByteTransform> decryptionProcess)
{
    State().getDecryptions = std::move(decryptionProcess);
}

void WebRequest::SetPostEncryptionsDecryptions(std::vector<ByteTransform> encryptionProcess,
                                               std::vector<ByteTransform> decryptionProcess)
{
    State().postEncryptions = std::move(encryptionProcess);
    State().postDecryptions = std::move(decryptionProcess);
}

void WebRequest::SetSigner(Signer signer)
{
    State().signer = std::move(signer);
}

Task<WebRequest::PostResponse> WebRequest::Post(std::string uri, Bytes postData, Headers headers,
                                                PostOptions options)
{
    CheckInitialized();
    // The body is encrypted before the loop, so each attempt sends the same bytes.
    const engine::HttpRequest request{.method = "POST",
                                      .url = std::move(uri),
                                      .headers = std::move(headers),
                                      .body = ProcessBytes(std::move(postData), State().postEncryptions),
                                      .timeoutSeconds = options.timeout,
                                      .isSentOnce = options.isSentOnce,
                                      .isUrgent = true};
    PostResponse result;
    HttpResponse response;
    for (int count = 0;; ++count) {
        bool isCancelled = false;
        // Taken before this attempt adds to mayHaveArrived, so it speaks of earlier attempts only.
        // If the first was sent and its answer lost, the second has isRepeat set.
        result.isRepeat = result.mayHaveArrived;
        try {
            response = co_await engine::Send(request, options.cancellationToken);
        } catch (const engine::OperationCanceled&) {
            if (!options.cancellationToken.IsCancellationRequested())
                throw; // The app ends.
            isCancelled = true;
        }
        // The gateway's status and body are dropped, so its page is not taken for game data.
        // wasSent is kept, as the request may have gone further.
        if (IsFromGateway(response))
            response = {.error = "HTTP status " + std::to_string(response.status),
                        .wasSent = response.wasSent};
        // The exchange empties onError, so it runs at most once however many attempts follow, and
        // before the player is asked.
        if ((isCancelled || response.outcome != HttpOutcome::Success) && options.onError)
            std::exchange(options.onError, {})();
        if (isCancelled)
            co_return PostResponse();
        if (response.outcome != HttpOutcome::Success)
            engine::LogWarning("POST " + request.url + " failed: " + response.error);

        result.mayHaveArrived = result.mayHaveArrived || response.wasSent;
        // Any real answer ends the loop, even one with an error status. So does a lost connection
        // if the caller handles failures itself, or if a request meant to be sent once may have
        // arrived.
        if (response.outcome != HttpOutcome::ConnectionError || !options.internalProcessError ||
            (options.isSentOnce && response.wasSent))
            break;
        // With maxRetryCount 1, count 0 tries again silently and count 1 goes on to the question:
        // two attempts for each time of asking.
        if (count < options.maxRetryCount)
            continue;
        if (!co_await WantsAnotherTry(FailureOf(response)))
            break;
        // The loop's increment makes this 0, so a yes grants the full number of silent tries
        // again.
        count = -1;
    }
    result.status = response.outcome == HttpOutcome::Success           ? ResponseStatus::Success
                    : response.outcome == HttpOutcome::ConnectionError ? ResponseStatus::Abort
                                                                       : ResponseStatus::Error;
    result.httpCode = response.status;
    // Error answers pass through here too, so the steps have to cope with their bodies as well.
    result.data = ProcessBytes(std::move(response.body), State().postDecryptions);
    result.responseHeaders = std::move(response.headers);
    co_return result;
}

Task<std::optional<Bytes>> WebRequest::Get(std::string uri, Headers headers, int timeout,
                                           CancellationToken cancellationToken, int maxRetryCount)
{
    CheckInitialized();
    if (std::ranges::count(State().failDownloadNames, uri) > 0)
        co_return std::nullopt;
    // Remembered to notice a refusal given to another transfer while this one was under way.
    const int refusals = State().refusals;
    for (int count = 0;; ++count) {
        engine::LogInfo("WebRequest.Get: " + uri);
        HttpResponse response = co_await TryGet(uri, headers, timeout, cancellationToken);
        // A success or a final code is a newer verdict than an earlier refusal, so WasDeclined
        // becomes false.
        if (response.outcome == HttpOutcome::Success || IsFinal(response))
            std::erase(State().declinedDownloads, uri);
        if (response.outcome == HttpOutcome::Success)
            co_return ProcessBytes(std::move(response.body), State().getDecryptions);

        engine::LogWarning("WebRequest.Get: " + uri + " is failed. " + response.error);
        if (IsFinal(response)) {
            State().failDownloadNames.push_back(uri);
            co_return std::nullopt;
        }
        if (count < maxRetryCount)
            continue;
        // Who has given up isn't asked again for what was under way by then.
        if (State().refusals != refusals || !co_await WantsAnotherTry(FailureOf(response))) {
            // Also reached without a question, after a refusal elsewhere or when there is no
            // callback, so WasDeclined is true then as well.
            State().declinedDownloads.push_back(uri);
            co_return std::nullopt;
        }
        count = -1;
    }
}

void WebRequest::ResetFailDownloadNames()
{
    State().failDownloadNames.clear();
}

bool WebRequest::ContainsFailDownloadNames(std::string_view filename)
{
    return std::ranges::any_of(State().failDownloadNames,
                               [filename](std::string_view uri) { return IsNamed(uri, filename); });
}

// If several downloads bear the name in different folders, the first by address is reported.
float WebRequest::DownloadProgress(std::string_view filename)
{
    const auto& all = State().downloadProgress;
    const auto found =
        std::ranges::find_if(all, [&](const auto& entry) { return IsNamed(entry.first, filename); });
    return found == all.end() ? 0 : found->second;
}

// Takes the full address as given to Get, not just the name at its end.
bool WebRequest::WasDeclined(const std::string& uri)
{
    return std::ranges::count(State().declinedDownloads, uri) > 0;
}

} // namespace k7n
