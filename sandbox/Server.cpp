#include "sandbox/Server.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Json.h"
#include "sandbox/assets/AssetServer.h"
#include "sandbox/assets/Catalogue.h"
#include "sandbox/game/Game.h"
#include "sandbox/game/Refusal.h"

#include <httplib.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <random>
#include <stdexcept>
#include <thread>

namespace k7n {

using engine::DateTime;
using engine::TimeSpan;

namespace {

/// A connection that stays open keeps its thread.
constexpr std::size_t ThreadCount = 32;
// 16 MiB; httplib itself refuses a longer body, so Serve doesn't see it.
constexpr std::size_t MaxRequestSize = 16U << 20;
// Beyond this the oldest goes first, so counts and lists of requests stop growing at 10,000.
constexpr std::size_t MaxKeptRequests = 10'000;
/// Throttled files go out in this many portions a second.
constexpr std::size_t PortionsPerSecond = 20;

// "api/" matches "api/Login", while "api/Login" matches nothing but itself. Paths come here
// without their leading slash, so patterns mustn't have one either.
bool Matches(std::string_view pattern, std::string_view path)
{
    return pattern.ends_with('/') ? path.starts_with(pattern) : path == pattern;
}

std::string Text(const engine::Bytes& bytes)
{
    return {bytes.begin(), bytes.end()};
}

// A path that is empty or leads nowhere isn't an error: the server then runs on an empty database.
// A file that exists but can't be read as master data isn't caught here.
std::shared_ptr<const MemoryDatabase> LoadMaster(const std::filesystem::path& file)
{
    if (!file.empty() && std::filesystem::exists(file))
        return std::make_shared<const MemoryDatabase>(engine::ReadFile(file));
    engine::LogWarning("the sandbox has no master data: new players get little");
    return std::make_shared<const MemoryDatabase>(engine::Bytes{0x80}); // An empty map.
}

// Has to run before Impl is built, because the game and the asset server both copy the number.
// With versions 3, 7, 2 and 5 in the four sources the result is 7; a version other than 0 is kept
// as given.
SandboxOptions WithVersion(SandboxOptions options)
{
    if (options.fileVersion == 0)
        options.fileVersion =
            std::max({VersionOf(options.masterData), Drawings(options.pictures).NewestVersion(),
                      VersionOfMusic(options.songs), VersionOfScripts(options.stories)});
    return options;
}

// The database is shared with the game, so both speak of the same master data; the file's path
// goes along because clients download the file itself.
AssetServer::Settings AssetSettings(const SandboxOptions& options,
                                    std::shared_ptr<const MemoryDatabase> master)
{
    return {.master = std::move(master),
            .masterFile = options.masterData,
            .stories = options.stories,
            .authored = options.files,
            .drawings = options.pictures,
            .songs = options.songs,
            .made = options.madeFiles,
            .version = options.fileVersion,
            .catalogueLength = options.catalogueLength,
            .makersAhead = options.makersAhead};
}

/// What the staging storage would sign its downloads with. Ours doesn't look at signatures.
Answer StagingToken(DateTime now)
{
    // The expiry follows the sandbox's clock rather than the computer's, so it stays an hour ahead
    // after SetClock.
    const engine::Json json{{"accessKeyId", "sandbox"},
                            {"secretAccessKey", "sandbox"},
                            {"sessionToken", "sandbox"},
                            {"expiration", (now + TimeSpan::FromHours(1)).Format("yyyy-MM-ddTHH:mm:ss")}};
    const std::string text = json.dump();
    return {200, "application/json", engine::Bytes(text.begin(), text.end())};
}

} // namespace

std::filesystem::path BuiltMasterData()
{
    return K7N_MASTER_DATA;
}

std::filesystem::path BuiltStories()
{
    return K7N_STORIES;
}

std::filesystem::path AuthoredFiles()
{
    return K7N_AUTHORED_FILES;
}

std::filesystem::path AuthoredPictures()
{
    return K7N_DRAWINGS;
}

std::filesystem::path AuthoredSongs()
{
    return K7N_SONGS;
}

std::filesystem::path KeptFiles()
{
    return K7N_KEPT_FILES;
}

struct Sandbox::Impl
{
    // Members are initialised in the order of their declaration: `master` has to stand before
    // `game` and `files`, which both take it.
    explicit Impl(const SandboxOptions& options)
        : chance(options.seed), master(LoadMaster(options.masterData)),
          game({.players = options.dataFile,
                .oldestApp = options.oldestApp,
                .fileVersion = options.fileVersion,
                .seed = options.seed},
               master),
          files(AssetSettings(options, master)), bytesPerSecond(options.bytesPerSecond),
          logsRequests(options.logsRequests)
    {
        // Before Listen, so that the first request already sees the wanted time.
        if (options.clock)
            SetClock(*options.clock);
        // httplib takes ownership of the pool. With 32 connections open, the next one waits until
        // a thread is free.
        server.new_task_queue = [] { return new httplib::ThreadPool(ThreadCount); };
        server.set_tcp_nodelay(true);
        server.set_payload_max_length(MaxRequestSize);
        // High enough that a client's connection practically never ends by its number of requests.
        server.set_keep_alive_max_count(1'000'000);
        // The group leaves out the leading slash: "/api/Login" arrives in Serve as "api/Login".
        server.Post("/(.+)", [this](const auto& request, auto& response) { Serve(request, response); });
        server.Get("/(.+)", [this](const auto& request, auto& response) { Serve(request, response); });
        Listen(options.port);
    }

    // The order matters: sleeping handlers are woken, the server stops accepting, and open
    // connections are shut so that their threads come free. The join then waits until the
    // listening thread and its pool are done, after which no handler can touch the members.
    ~Impl()
    {
        {
            // Without the lock a handler could check `isEnding`, miss the notification and sleep
            // out its whole delay.
            const std::lock_guard lock(mutex);
            isEnding = true;
        }
        ending.notify_all();
        server.stop();
        CloseConnections();
        thread.join();
    }

    void Listen(int wanted)
    {
        const char* host = "127.0.0.1";
        if (wanted == 0)
            port = server.bind_to_any_port(host);
        else if (server.bind_to_port(host, wanted))
            port = wanted;
        // Covers both ways to fail: bind_to_any_port gives a negative number, and a failed
        // bind_to_port leaves the initial 0.
        if (port <= 0)
            throw std::runtime_error("the sandbox can't listen on port " + std::to_string(wanted) +
                                     ": is another one running?");
        // Binding is done by now, so a port that is taken throws in the constructor's caller and
        // not in this thread.
        thread = std::thread([this] { server.listen_after_bind(); });
        // Stopping a server that hasn't started yet would do nothing.
        while (!server.is_running())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    /// Clients keep theirs open for the next request, and each would hold its thread for some time yet.
    void CloseConnections() const
    {
        // Linux lists the process's open descriptors here. Connections that the server accepted
        // have its port as their local one; a client in the same process has it as the remote one
        // and isn't touched.
        for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
            const int descriptor = std::atoi(entry.path().filename().c_str());
            sockaddr_in address{};
            socklen_t size = sizeof address;
            if (getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size) == 0 &&
                address.sin_family == AF_INET && ntohs(address.sin_port) == port)
                shutdown(descriptor, SHUT_RDWR);
        }
    }

    /// Waits, unless the server ends meanwhile.
    void Wait(std::chrono::milliseconds time)
    {
        // The condition also covers wake-ups without cause, and once the server is ending it
        // returns at once. The mutex is free during the wait, so other requests go on.
        std::unique_lock lock(mutex);
        ending.wait_for(lock, time, [this] { return isEnding; });
    }

    // The clock is kept as a distance from the computer's, so it runs on by itself: set to 12:00
    // at 10:00, it shows 12:05 at 10:05.
    DateTime Now() const { return DateTime::LocalNow() + TimeSpan{clockOffset}; }
    void SetClock(DateTime now) { clockOffset = (now - DateTime::LocalNow()).ticks; }

    void Serve(const httplib::Request& from, httplib::Response& to)
    {
        const SandboxRequest request{.path = from.matches[1],
                                     .headers = {from.headers.begin(), from.headers.end()},
                                     .body = engine::Bytes(from.body.begin(), from.body.end())};
        // The fault is chosen before the delay, so ClearFaults during the wait no longer changes
        // this request's fate.
        const SandboxFault fault = Note(request);
        if (fault.delay.count() > 0)
            Wait(fault.delay);
        // An HTTP status beats the cut: the connection then stays whole and Decide sends the page.
        // A cut before the work skips Decide altogether, so the game never hears of the request.
        const bool isCut = fault.cut != SandboxFault::Cut::None && fault.httpStatus == 0;
        const bool isLost = isCut && fault.cut == SandboxFault::Cut::BeforeWork;
        const Answer answer = isLost ? Answer{} : Decide(request, fault);
        if (logsRequests)
            engine::LogInfo(request.path + ": " + std::to_string(answer.httpStatus));

        to.status = answer.httpStatus;
        to.set_header("x-server-datetime", Now().Format("yyyy-MM-ddTHH:mm:ss"));
        if (isCut)
            CutOff(to);
        else if (bytesPerSecond > 0 && request.path.starts_with("assets/"))
            SendSlowly(to, answer);
        else
            to.set_content(Text(answer.body), answer.contentType);
    }

    /// Writes the request down and gives what shall go wrong with it.
    SandboxFault Note(const SandboxRequest& request)
    {
        // One lock covers the record, the search and the countdown, so two requests at once can't
        // both use up a fault's last turn.
        const std::lock_guard lock(mutex);
        requests.push_back(request);
        if (requests.size() > MaxKeptRequests)
            requests.pop_front();
        // Faults are tried in the order they were added. A path that doesn't match draws no
        // number; with oneIn = 1 the remainder is 0 whatever was drawn, and with 4 about a quarter
        // of the draws hit.
        const auto found = std::ranges::find_if(faults, [&](const auto& fault) {
            return Matches(fault.first, request.path) &&
                   chance() % static_cast<unsigned>(fault.second.oneIn) == 0;
        });
        if (found == faults.end())
            return {};
        // A copy, because the entry may be erased before the return.
        const SandboxFault fault = found->second;
        // With times = 3 the third hit brings the count to 0 and removes the fault. Zero or less
        // is never counted down, so such a fault stays until ClearFaults.
        if (fault.times > 0 && --found->second.times == 0)
            faults.erase(found);
        return fault;
    }

    Answer Decide(const SandboxRequest& request, const SandboxFault& fault)
    {
        if (fault.status != ErrorStatusCode{})
            return sandbox::RefusalAnswer(fault.status, "on demand");
        if (fault.maintenance)
            return sandbox::MaintenanceAnswer(*fault.maintenance, Now());
        if (fault.isClosed)
            return sandbox::ClosedAnswer(Now());
        if (!fault.refusal.empty())
            return {400, MessagePackType, fault.refusal};
        if (fault.httpStatus != 0) {
            // The game's answer is dropped on purpose: the player's state moves on while the
            // client sees an error page.
            if (fault.cut == SandboxFault::Cut::AfterWork)
                Work(request);
            return {fault.httpStatus, "text/html", {'?'}};
        }
        // Wrong bytes spoil just the answer; what the request did to the game stands.
        Answer answer = Work(request);
        if (fault.hasWrongBytes)
            Damage(answer.body);
        return answer;
    }

    Answer Work(const SandboxRequest& request)
    {
        // Files and tokens are served outside `gameMutex`, so a film that takes long to make
        // doesn't hold up the game.
        constexpr std::string_view assets = "assets/";
        if (request.path.starts_with(assets))
            return FindFile(request.path.substr(assets.size()));
        if (request.path == "token")
            return StagingToken(Now());
        // Game takes one call at a time, while requests come from many threads.
        const std::lock_guard lock(gameMutex);
        return game.Handle(request, Now());
    }

    Answer FindFile(const std::string& path)
    {
        // An exception from a maker becomes a 500, distinct from the 404 for a name that nothing
        // stands behind.
        try {
            const auto file = files.Find(path);
            return file ? Answer{200, "application/octet-stream", *file} : Answer{404, "text/plain", {}};
        } catch (const std::exception& e) {
            engine::LogError("the sandbox can't make " + path + ": " + e.what());
            return {500, "text/plain", {}};
        }
    }

    static void Damage(engine::Bytes& body)
    {
        // A body of 10 bytes becomes 5 changed ones and the marker; an empty one becomes the
        // marker alone.
        body.resize(body.size() / 2);
        for (auto& byte : body)
            byte ^= 0x5a;
        body.push_back(0xc1); // No value of the codec starts with it.
    }

    /// Promises a body and closes the connection instead of sending it.
    static void CutOff(httplib::Response& to)
    {
        // Returning false at the first call makes httplib give up the connection while the client
        // still waits for the promised length.
        to.set_content_provider(1'000'000, MessagePackType, [](auto, auto, auto&) { return false; });
    }

    // The body is copied into the lambda because httplib calls it after Serve has returned, when
    // `answer` is gone.
    void SendSlowly(httplib::Response& to, const Answer& answer)
    {
        const auto send = [this, body = answer.body](std::size_t offset, std::size_t length,
                                                     httplib::DataSink& sink) {
            // At 100,000 bytes a second this is 5,001 bytes every 50 ms. The 1 keeps a portion
            // from being empty at rates below 20, and the minimum keeps it within the body.
            const std::size_t portion = std::min(length, bytesPerSecond / PortionsPerSecond + 1);
            sink.write(reinterpret_cast<const char*>(body.data()) + offset, portion);
            Wait(std::chrono::milliseconds(1000 / PortionsPerSecond));
            return true;
        };
        to.set_content_provider(answer.body.size(), answer.contentType, send);
    }

    std::mutex mutex; ///< Guards the five below.
    std::condition_variable ending;
    bool isEnding = false;
    std::vector<std::pair<std::string, SandboxFault>> faults;
    std::deque<SandboxRequest> requests;
    std::mt19937 chance;

    std::shared_ptr<const MemoryDatabase> master;
    std::mutex gameMutex;
    sandbox::Game game;
    AssetServer files;

    // Atomic, because handlers read it while SetClock may be writing.
    std::atomic<std::int64_t> clockOffset = 0;
    std::atomic<std::size_t> bytesPerSecond;
    bool logsRequests;
    int port = 0;
    httplib::Server server;
    std::thread thread;
};

// Needs neither a port nor a game: a temporary AssetServer over the same folders does the work.
bool MakeAllFiles(const SandboxOptions& options)
{
    return AssetServer(AssetSettings(options, LoadMaster(options.masterData))).MakeAhead();
}

// The version is worked out once, here; content that changes later doesn't raise it while this
// object lives.
Sandbox::Sandbox(SandboxOptions options) : impl(std::make_unique<Impl>(WithVersion(std::move(options)))) {}

// Defined here because unique_ptr needs the whole of Impl to delete it.
Sandbox::~Sandbox() = default;

std::string Sandbox::Url() const
{
    return "http://127.0.0.1:" + std::to_string(impl->port) + "/";
}

// New faults go to the end, which makes earlier ones for the same path come first.
void Sandbox::Fail(std::string_view path, SandboxFault fault)
{
    const std::lock_guard lock(impl->mutex);
    impl->faults.emplace_back(path, fault);
}

void Sandbox::ClearFaults()
{
    const std::lock_guard lock(impl->mutex);
    impl->faults.clear();
}

DateTime Sandbox::Now() const
{
    return impl->Now();
}

void Sandbox::SetClock(DateTime now)
{
    impl->SetClock(now);
}

void Sandbox::SetBytesPerSecond(std::size_t bytes)
{
    impl->bytesPerSecond = bytes;
}

// A copy made under the lock, so the caller can read it while new requests come in.
std::vector<SandboxRequest> Sandbox::Requests() const
{
    const std::lock_guard lock(impl->mutex);
    return {impl->requests.begin(), impl->requests.end()};
}

// Uses the same patterns as Fail: "assets/" counts the downloads of all files.
int Sandbox::CountRequests(std::string_view path) const
{
    const std::lock_guard lock(impl->mutex);
    return static_cast<int>(std::ranges::count_if(
        impl->requests, [&](const SandboxRequest& request) { return Matches(path, request.path); }));
}

void Sandbox::ForgetRequests()
{
    const std::lock_guard lock(impl->mutex);
    impl->requests.clear();
}

std::vector<std::string> Sandbox::FilesMadeLate() const
{
    return impl->files.MadeLate();
}

} // namespace k7n
