#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"
#include "engine/io/Files.h"

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

enum class HttpOutcome
{
    Success,         ///< An answer with a status below 400.
    ConnectionError, ///< No answer: refused, cut, time-out, bad certificate.
    ProtocolError,   ///< An answer with a status of 400 or more.
    ProcessingError, ///< The answer could not be taken, as when it is larger than allowed.
};

struct HttpRequest
{
    std::string method = "GET";
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    Bytes body;
    int timeoutSeconds = 0;           ///< For the whole attempt; 0: none.
    int stallSeconds = 0;             ///< Ends when no byte comes for that long; 0: never.
    std::size_t maxSize = 256U << 20; ///< Larger answers fail.
    /// On a connection of its own: a kept one may turn out to be closed, and then the request goes out again,
    /// though the server may have taken it the first time.
    bool isSentOnce = false;
    bool isUrgent = false; ///< Goes before others that wait for a connection.
    /// Rises from 0 to 1 as the answer comes; called on the main thread, once a frame at most.
    std::function<void(float progress, std::size_t bytes)> onProgress;
};

struct HttpResponse
{
    HttpOutcome outcome = HttpOutcome::ConnectionError;
    int status = 0;
    std::string error;    ///< "Request timeout" for a time-out.
    bool wasSent = false; ///< Had begun to leave: without an answer, the server may have got it all the same.
    Bytes body;
    std::vector<std::pair<std::string, std::string>> headers;
    /// Header names know no case. Empty if absent.
    std::string_view Header(std::string_view name) const;
    std::string_view Text() const { return {reinterpret_cast<const char*>(body.data()), body.size()}; }
};

/// Sends a request and gives the answer on the main thread. It throws only when cancelled. Connections are
/// kept and shared; certificates are checked.
Task<HttpResponse> Send(HttpRequest request, CancellationToken token = {});

/// So many requests may be under way at a time; the next leaves as soon as one has ended. Time limits count
/// from when a request leaves.
void SetHttpConnections(int count);

/// Makes all time limits of requests shorter or longer, so that tests of time-outs need not wait for them.
void SetHttpTimeFactor(double factor);

} // namespace engine
