/*
 * Sends HTTP requests with libcurl on one background thread. Send wraps a request in a Transfer,
 * queues it and waits; the thread takes it from the queue when the connection limit allows, drives
 * it through curl's multi interface, and posts the result to the loop, where the waiting coroutine
 * goes on. The queue is shared under a lock, while the map of running transfers belongs to the
 * thread alone. Cancelling sets an atomic flag for the thread and releases the waiting caller
 * without waiting for curl. Failures of a transfer come back as an outcome with a text, not as
 * exceptions.
 */
#include "engine/io/Http.h"

#include "engine/core/Loop.h"
#include "engine/io/HttpLatency.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <deque>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

// Atomic, because the transfer thread reads the factor and the connection limit while others may
// set them. The latency is not read on that thread.
std::atomic<double> timeLimitFactor = 1;
double latency = 0;
std::atomic<std::size_t> mostConnections = std::numeric_limits<std::size_t>::max();

// With a factor of 0.05, a limit of 10 seconds becomes half a second.
Clock::duration TimeLimit(int seconds)
{
    return std::chrono::duration_cast<Clock::duration>(
        std::chrono::duration<double>(seconds * timeLimitFactor));
}

/// One request on its way. The transfer thread alone works with it, until it posts the answer; it never drops
/// the last reference, for what callers gave belongs to the main thread. Those who wait have none: when a
/// loop ends and drops the transfer, they are cancelled.
struct Transfer
{
    explicit Transfer(HttpRequest request) : request(std::move(request)) {}

    HttpRequest request;
    // Shared apart from the transfer, so that Send can keep the answer without keeping the
    // transfer alive.
    std::shared_ptr<HttpResponse> response = std::make_shared<HttpResponse>();
    CompletionSource<> done;
    Loop::Hold hold;
    std::atomic<bool> isCancelled = false;
    // Set while a progress report waits in the loop, so that a slow main thread does not pile them
    // up.
    std::atomic<bool> isProgressPosted = false;

    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{nullptr, curl_easy_cleanup};
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers{nullptr, curl_slist_free_all};
    Clock::time_point started;
    Clock::time_point lastByte;
    curl_off_t sent = 0;
    std::size_t reported = 0; ///< Of the body's bytes.
    std::string failure;      ///< Why we end it ourselves.
    // curl writes into this buffer while the handle lives, so it has to stay at the same address
    // as long.
    char curlError[CURL_ERROR_SIZE] = "";

    void SetUp();
    void SetHeaders();
    std::size_t OnHeader(std::string_view line);
    std::size_t OnBody(std::string_view bytes);
    std::size_t Length() const;
    float Progress() const;
    bool MustEnd(Clock::time_point now);
    void Finish(CURLcode result);
};

// Turns a method into the plain function that curl calls. curl's second argument is always 1, so
// the third is the number of bytes. Returning another number than that ends the transfer with
// CURLE_WRITE_ERROR.
template <std::size_t (Transfer::*call)(std::string_view)>
std::size_t Receive(char* data, std::size_t, std::size_t size, void* transfer)
{
    return (static_cast<Transfer*>(transfer)->*call)({data, size});
}

void Transfer::SetHeaders()
{
    const auto add = [this](const std::string& line) {
        // The list must be released first: appending returns the same head again, and reset would
        // free the list that it is about to hold.
        curl_slist* list = curl_slist_append(headers.release(), line.c_str());
        headers.reset(list);
    };
    for (const auto& [name, value] : request.headers) {
        // A line break would let a value start a header of its own. The exception is caught in
        // Begin and becomes a ProcessingError.
        if ((name + value).find_first_of("\r\n") != std::string::npos)
            throw std::invalid_argument("a request header holds a line break: " + name);
        // An empty value would take the header out, were it not written in this way.
        add(value.empty() ? name + ";" : name + ": " + value);
    }
    add("Expect:"); // No extra round trip before a body is sent.
}

// Runs on the transfer thread when the request leaves the queue, so time spent waiting there does
// not count against the limits. curl keeps pointers to the body, the header list and this object
// without copying them: none may move or go before the handle does.
void Transfer::SetUp()
{
    started = lastByte = Clock::now();
    handle.reset(curl_easy_init());
    SetHeaders();
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, curlError);
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
    // A body needs curl's POST mode whatever the method is called; the custom name then replaces
    // the word POST. So PUT, DELETE and even a GET with a body take the second branch, and only a
    // GET without one is left to curl's default.
    if (request.method == "HEAD") {
        curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET" || !request.body.empty()) {
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        if (request.method != "POST")
            curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &Receive<&Transfer::OnHeader>);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Receive<&Transfer::OnBody>);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);

    // Without this, curl may use signals for its time-outs, which does not go together with
    // several threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    // Ending a request must not wait for a name server that never answers: all others would wait, too.
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 8L);
    // An encrypted request never goes on in the clear.
    const bool isEncrypted = strncasecmp(request.url.c_str(), "https:", 6) == 0;
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, isEncrypted ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_2TLS));
    // Many files from one server: better wait for its connection to tell whether it can carry them all.
    curl_easy_setopt(curl, CURLOPT_PIPEWAIT, isEncrypted && !request.isSentOnce ? 1L : 0L);
    // A request that may be sent only once neither reuses a kept connection nor waits to share one
    // that is being made.
    curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, request.isSentOnce ? 1L : 0L);
}

std::size_t Transfer::OnHeader(std::string_view line)
{
    if (line.starts_with("HTTP/")) {
        // Redirections and interim answers each bring headers of their own.
        response->headers.clear();
        response->body.clear();
        return line.size();
    }
    const auto colon = line.find(':');
    if (colon == std::string_view::npos)
        return line.size();
    std::string_view value = line.substr(colon + 1);
    // The line still ends in its line break, which goes with the blanks: "Content-Type:
    // text/html\r\n" is kept as "Content-Type" and "text/html". Without the cast, bytes from 0x80
    // on could be negative and be cut off as blanks.
    while (!value.empty() && static_cast<unsigned char>(value.front()) <= ' ')
        value.remove_prefix(1);
    while (!value.empty() && static_cast<unsigned char>(value.back()) <= ' ')
        value.remove_suffix(1);
    response->headers.emplace_back(line.substr(0, colon), value);
    return line.size();
}

// curl reports -1 for an unknown length; it becomes 0, which the callers take as unknown.
std::size_t Transfer::Length() const
{
    curl_off_t length = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    return static_cast<std::size_t>(std::max<curl_off_t>(length, 0));
}

std::size_t Transfer::OnBody(std::string_view bytes)
{
    lastByte = Clock::now();
    Bytes& body = response->body;
    // The announced length counts from the first bytes on. With 100 bytes allowed and 500
    // announced, the transfer ends before anything is stored. Without an announcement, the sum of
    // what has come is checked each time. The check also stands before the reserve, so the
    // server's figure cannot claim more memory than allowed.
    const std::size_t length = std::max(Length(), body.size() + bytes.size());
    if (length > request.maxSize) {
        failure = "the answer is larger than the allowed " + std::to_string(request.maxSize) + " bytes";
        return 0;
    }
    if (body.empty())
        body.reserve(length);
    body.insert(body.end(), bytes.begin(), bytes.end());
    return bytes.size();
}

float Transfer::Progress() const
{
    // Without a known length, what has come is set against a megabyte more: it rises, and never ends too
    // early.
    const std::size_t size = response->body.size();
    const std::size_t length = Length();
    // With an unknown length, one megabyte received gives 0.5 and three give 0.75. The final 1
    // comes from Post.
    return static_cast<float>(size) / static_cast<float>(length > 0 ? length : size + (1U << 20));
}

bool Transfer::MustEnd(Clock::time_point now)
{
    curl_off_t upload = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_SIZE_UPLOAD_T, &upload);
    // Bytes that leave count as life, too: a long upload is not stalled merely because no answer
    // comes yet.
    if (upload != sent) {
        sent = upload;
        lastByte = now;
    }
    const bool isTooLong = request.timeoutSeconds > 0 && now - started >= TimeLimit(request.timeoutSeconds);
    const bool isStalled = request.stallSeconds > 0 && now - lastByte > TimeLimit(request.stallSeconds);
    if (isTooLong || isStalled)
        failure = "Request timeout";
    return isTooLong || isStalled || isCancelled;
}

// Needs the handle, so it must run before End frees it. The status is stored even if the transfer
// failed later, as when an answer is cut in the middle.
void Transfer::Finish(CURLcode result)
{
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    response->status = static_cast<int>(status);
    long sentSize = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_REQUEST_SIZE, &sentSize);
    response->wasSent = sentSize > 0;
    if (result == CURLE_OK) {
        response->outcome = status >= 400 ? HttpOutcome::ProtocolError : HttpOutcome::Success;
        if (status >= 400)
            response->error = "HTTP status " + std::to_string(status);
        return;
    }
    // A write error arises when OnBody refuses the bytes; other failures count as trouble with the
    // connection.
    response->outcome =
        result == CURLE_WRITE_ERROR ? HttpOutcome::ProcessingError : HttpOutcome::ConnectionError;
    // Our own reason goes first, since curl would only report that it was stopped. Next comes
    // curl's detailed text, then its general one for the code.
    response->error = !failure.empty() ? failure : *curlError ? curlError : curl_easy_strerror(result);
}

/// The thread on which transfers run, with the connections that it keeps.
class TransferThread
{
public:
    /// The one of the current loop, and ending with it.
    static TransferThread& Get();
    /// Lets it see what is cancelled. At the loop's end, there may be none any more.
    static void WakeCurrent()
    {
        if (current)
            current->Wake();
    }

    explicit TransferThread(Loop& loop) : loop(loop), multi(curl_multi_init())
    {
        // Started in the body, when all members exist: Run uses some that are declared after
        // `thread`.
        thread = std::thread([this] { Run(); });
    }
    ~TransferThread()
    {
        // The flag must be set before the wake-up, or the thread could look at it too early and go
        // back to sleep. The join comes before the clean-up, because the thread still removes its
        // handles from `multi`.
        isEnding = true;
        Wake();
        thread.join();
        curl_multi_cleanup(multi);
    }

    void Start(std::shared_ptr<Transfer> transfer)
    {
        bool mustWake = false;
        {
            const std::lock_guard guard(lock);
            // Among several urgent requests, the latest goes first.
            if (transfer->request.isUrgent)
                waiting.push_front(std::move(transfer));
            else
                waiting.push_back(std::move(transfer));
            mustWake = hasFreeConnection;
        }
        if (mustWake)
            Wake();
    }

private:
    // The one call on `multi` that curl allows from another thread while it is in use. A wake-up
    // between two polls is not lost: it ends the next one.
    void Wake() { curl_multi_wakeup(multi); }
    void Run();
    void BeginNext();
    void Begin(std::shared_ptr<Transfer> transfer);
    bool EndFinished();
    void Look();
    void End(Transfer* transfer, CURLcode result);
    void Post(std::shared_ptr<Transfer> transfer);

    static std::unique_ptr<TransferThread> current;

    Loop& loop;
    CURLM* multi;
    std::thread thread;
    std::atomic<bool> isEnding = false;
    std::mutex lock;
    std::deque<std::shared_ptr<Transfer>> waiting;
    bool hasFreeConnection = true; ///< Otherwise the thread looks for the next by itself, when one has ended.
    // Found by the plain pointer, which curl hands back with a finished handle. The shared one
    // keeps the transfer alive meanwhile.
    std::map<Transfer*, std::shared_ptr<Transfer>> running;
};

std::unique_ptr<TransferThread> TransferThread::current;

TransferThread& TransferThread::Get()
{
    if (!current) {
        // curl is initialised once for the process, though each loop gets a thread of its own.
        static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (initialised != CURLE_OK)
            throw std::runtime_error("the HTTP library does not start");
        current = std::make_unique<TransferThread>(Loop::Get());
        Loop::Get().AtEnd([] { current = nullptr; });
    }
    return *current;
}

void TransferThread::Run()
{
    while (!isEnding) {
        // A line that has become free is taken at once.
        do
            BeginNext();
        while (EndFinished());
        Look();
        curl_multi_poll(multi, nullptr, 0, running.empty() ? 60000 : 50, nullptr);
    }
    // What still runs at the end is aborted and posted. End takes each out of the map, so the loop
    // comes to an end.
    while (!running.empty())
        End(running.begin()->first, CURLE_ABORTED_BY_CALLBACK);
}

void TransferThread::BeginNext()
{
    while (true) {
        // The lock covers only the queue; setting up happens outside it, so that Start is not held
        // up. With a limit of 4, three running and two waiting, one begins, and the next round
        // finds no room and returns.
        std::shared_ptr<Transfer> next;
        {
            const std::lock_guard guard(lock);
            // Cancelled ones don't wait for their turn.
            auto found = std::ranges::find_if(
                waiting, [](const auto& transfer) { return transfer->isCancelled.load(); });
            hasFreeConnection = running.size() < mostConnections;
            if (found == waiting.end() && hasFreeConnection)
                found = waiting.begin();
            if (found == waiting.end())
                return;
            next = std::move(*found);
            waiting.erase(found);
        }
        Begin(std::move(next));
    }
}

/// True if a transfer has ended.
bool TransferThread::EndFinished()
{
    int count = 0;
    bool hasEnded = false;
    curl_multi_perform(multi, &count);
    while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
        char* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // The result is passed as a value, because the message is no longer valid once End has
        // removed the handle.
        End(reinterpret_cast<Transfer*>(transfer), message->data.result);
        hasEnded = true;
    }
    return hasEnded;
}

void TransferThread::Begin(std::shared_ptr<Transfer> transfer)
{
    if (transfer->isCancelled)
        return Post(std::move(transfer));
    try {
        transfer->SetUp();
    } catch (const std::exception& e) {
        transfer->response->outcome = HttpOutcome::ProcessingError;
        transfer->response->error = e.what();
        return Post(std::move(transfer));
    }
    curl_multi_add_handle(multi, transfer->handle.get());
    Transfer* key = transfer.get();
    running.emplace(key, std::move(transfer));
}

/// Ends what is overdue or cancelled, and reports how far the rest is.
void TransferThread::Look()
{
    const auto now = Clock::now();
    for (auto i = running.begin(); i != running.end();) {
        // The iterator moves on first, for End erases this entry from the map.
        const auto& transfer = (i++)->second;
        if (transfer->MustEnd(now)) {
            End(transfer.get(), CURLE_ABORTED_BY_CALLBACK);
            continue;
        }
        const std::size_t size = transfer->response->body.size();
        if (!transfer->request.onProgress || size == transfer->reported || transfer->isProgressPosted)
            continue;
        transfer->reported = size;
        transfer->isProgressPosted = true;
        // Progress and size are taken here, on the transfer thread: the body goes on growing, and
        // the main thread must not read it yet. A request that was cancelled meanwhile gets no
        // more calls.
        loop.Post([transfer, progress = transfer->Progress(), size] {
            transfer->isProgressPosted = false;
            if (!transfer->done.IsDone())
                transfer->request.onProgress(progress, size);
        });
    }
}

// The order matters: Finish reads from the handle, which must leave `multi` before it is freed,
// and after Post the transfer belongs to the main thread.
void TransferThread::End(Transfer* key, CURLcode result)
{
    const auto found = running.find(key);
    std::shared_ptr<Transfer> transfer = std::move(found->second);
    running.erase(found);
    transfer->Finish(result);
    curl_multi_remove_handle(multi, transfer->handle.get());
    transfer->handle.reset();
    Post(std::move(transfer));
}

void TransferThread::Post(std::shared_ptr<Transfer> transfer)
{
    // Taken out so that it is let go only after the loop has been given the answer.
    auto hold = std::move(transfer->hold);
    loop.Post([transfer = std::move(transfer)] {
        const HttpResponse& response = *transfer->response;
        if (transfer->request.onProgress && response.outcome == HttpOutcome::Success &&
            !transfer->done.IsDone())
            transfer->request.onProgress(1, response.body.size());
        // Only tries, since a cancellation may have completed it before.
        transfer->done.TrySetResult();
    });
}

} // namespace

// If a header occurs several times, the first one counts. The view points into this response and
// lasts no longer than its headers. An empty value looks the same as an absent header.
std::string_view HttpResponse::Header(std::string_view name) const
{
    for (const auto& [key, value] : headers) {
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0)
            return value;
    }
    return {};
}

// Zero and negative counts become 1. Lowering the limit ends nothing that runs; it only holds back
// the next ones.
void SetHttpConnections(int count)
{
    mostConnections = static_cast<std::size_t>(std::max(count, 1));
}

// Limits are worked out anew at each check, so this also affects requests already under way.
void SetHttpTimeFactor(double factor)
{
    timeLimitFactor = factor;
}

void SetHttpLatency(double seconds)
{
    latency = seconds;
}

/// Some take longer than others, so that answers overtake each other.
static Task<> Linger(CancellationToken token)
{
    static unsigned requests = 0;
    constexpr std::array parts{1.0, 0.2, 0.6, 0.0, 0.4};
    // The count rises before it is used: with a latency of one second, the first five answers wait
    // 200, 600, 0, 400 and 1000 milliseconds, and then it starts over.
    const double part = parts[++requests % parts.size()];
    co_await DelayUnscaled(static_cast<int>(latency * part * 1000), std::move(token));
}

Task<HttpResponse> Send(HttpRequest request, CancellationToken token)
{
    token.ThrowIfCancellationRequested();
    auto transfer = std::make_shared<Transfer>(std::move(request));
    transfer->hold = Loop::Get().HoldTime();
    // The answer and the task are taken out before the transfer is given away. Send keeps no
    // reference to the transfer itself, or a loop that drops it could not cancel the wait.
    const auto response = transfer->response;
    const Task<> done = transfer->done.GetTask();
    const auto registration = token.Register([weak = std::weak_ptr(transfer)] {
        if (const auto running = weak.lock()) {
            // The flag goes first, so that the woken thread finds it. Then the caller is released
            // at once, while the thread ends the transfer in its own time.
            running->isCancelled = true;
            TransferThread::WakeCurrent();
            running->done.TrySetCanceled();
        }
    });
    TransferThread::Get().Start(std::move(transfer));
    co_await done;
    if (latency > 0)
        co_await Linger(std::move(token));
    // The transfer thread gave up its reference before the task completed, so the answer can be
    // moved out without a copy.
    co_return std::move(*response);
}

} // namespace engine
