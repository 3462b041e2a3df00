#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"

#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {

using engine::CancellationToken;
using engine::Task;

/// The one road to all servers: it bounds the transfers in flight, tries again silently, and then asks the
/// player.
class WebRequest
{
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;

    enum class ResponseStatus
    {
        Success = 0, ///< Answered.
        Abort = 1,   ///< No answer: cancelled, or given up.
        Error = 2    ///< An answer with an error status, or one that could not be taken.
    };
    struct PostResponse
    {
        engine::Bytes data;
        int httpCode = 0; ///< 0 when there was no answer.
        ResponseStatus status = ResponseStatus::Abort;
        Headers responseHeaders;
        /// With `Abort`: the server may have got the request all the same.
        bool mayHaveArrived = false;
        bool isRepeat = false; ///< The server may have got the request before, and its answer was lost.

        std::string_view Json() const { return {reinterpret_cast<const char*>(data.data()), data.size()}; }
        /// Names know no case. Empty if absent.
        std::string_view Header(std::string_view name) const;
    };

    /// Who is asked, with a `TimeoutException` or a `NetworkException`, whether to start again.
    using ErrorCallback = std::function<Task<bool>(std::exception_ptr)>;
    /// One step that a body goes through on its way, such as a decryption.
    using ByteTransform = std::function<engine::Bytes(engine::Bytes)>;
    /// Gives the headers that sign a download.
    using Signer = std::function<Task<Headers>(std::string uri)>;

    /// Once at the start. Downloads that end with one of the codes are not tried again.
    static void Initialize(ErrorCallback callback, int maxConnectionCount,
                           std::vector<int> failHttpResponseCode);
    static void SetErrorCallback(ErrorCallback callback);
    static void SetGetEncryptionsDecryptions(std::vector<ByteTransform> decryptionProcess);
    static void SetPostEncryptionsDecryptions(std::vector<ByteTransform> encryptionProcess,
                                              std::vector<ByteTransform> decryptionProcess);
    /// Who signs downloads while the staging storage wants it.
    static void SetSigner(Signer signer);

    struct PostOptions
    {
        int timeout = 20; ///< Seconds, for each attempt.
        int maxRetryCount = 1;
        /// Tries again by itself and asks the player. Without it, the first failure is the result.
        bool internalProcessError = true;
        /// For what must not be done twice: never sent again once it may have arrived.
        bool isSentOnce = false;
        CancellationToken cancellationToken;
        std::function<void()> onError; ///< Called when the first attempt fails or is cancelled.
    };
    static Task<PostResponse> Post(std::string uri, engine::Bytes postData, Headers headers,
                                   PostOptions options);

    /// A file of the asset server; none when it is not to be had. `timeout` is how many seconds may pass
    /// without progress. Once the silent tries are used up, the player is asked. Throws only when cancelled.
    static Task<std::optional<engine::Bytes>> Get(std::string uri, Headers headers, int timeout,
                                                  CancellationToken cancellationToken = {},
                                                  int maxRetryCount = 1);

    /// How much of a file has come, from 0 to 1; 0 for one that isn't under way.
    static float DownloadProgress(std::string_view filename);

    /// Downloads that failed for good are not asked for again until these names are forgotten.
    static void ResetFailDownloadNames();
    static bool ContainsFailDownloadNames(std::string_view filename);
    /// The last download from there has ended because the player declined to try again.
    static bool WasDeclined(const std::string& uri);
};

} // namespace k7n
