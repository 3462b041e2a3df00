/*
 * Checks the HTTP client over real sockets on the loopback interface. The HttpTest cases share a
 * fixture that runs an httplib server in a thread of its own and a Loop in the test's thread: Send
 * starts a transfer, one Frame carries it to its end, and the task then holds the response. The
 * loop keeps connections open, so where a server waits for them the loop has to end first. The
 * other tests bring a loop of their own, with a raw socket server, a TLS server or no server at
 * all.
 */
#include "engine/io/Http.h"

#include "engine/core/Loop.h"
#include "tests/harness/TemporaryFolder.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <httplib.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <optional>
#include <thread>

using namespace engine;

namespace {

struct HttpTest : testing::Test
{
    httplib::Server server;
    std::thread thread;
    std::string base;
    // Optional so that the destructor can end the loop before the server stops; in_place makes it
    // at once.
    std::optional<Loop> loop{std::in_place};

    HttpTest()
    {
        server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Server-DateTime", "2026/01/02 03:04:05");
            response.set_header("X-Seen", request.get_header_value("X-Device"));
            response.set_content(request.body, "application/x-msgpack");
        });
        server.Get("/old", [](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("/large");
        });
        server.Get("/large", [](const httplib::Request&, httplib::Response& response) {
            response.set_content(std::string(3000000, 'x'), "application/octet-stream");
        });
        server.Get("/teapot", [](const httplib::Request&, httplib::Response& response) {
            response.status = 503;
            response.set_content("{}", "application/json");
        });
        server.Get("/port", [](const httplib::Request& request, httplib::Response& response) {
            // The client's own port: two requests that see the same one came over the same
            // connection.
            response.set_content(std::to_string(request.remote_port), "text/plain");
        });
        // Sends a little, then nothing, until the client has gone.
        server.Get("/stall", [](const httplib::Request&, httplib::Response& response) {
            // Promises 1000 bytes but hands over 3, so the transfer can never count as complete.
            response.set_content_provider(1000, "text/plain",
                                          [](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                              if (offset == 0)
                                                  return sink.write("abc", 3);
                                              std::this_thread::sleep_for(std::chrono::milliseconds(20));
                                              return sink.is_writable();
                                          });
        });
        const int port = server.bind_to_any_port("127.0.0.1");
        base = "http://127.0.0.1:" + std::to_string(port);
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) // Until then, stopping it does nothing.
            std::this_thread::yield();
    }
    ~HttpTest() override
    {
        loop.reset(); // Closes its connections, which the server would wait for.
        server.stop();
        thread.join();
        SetHttpTimeFactor(1);
    }

    // Runs one request within a single frame; Result is read after it, when the task is expected
    // to be done.
    HttpResponse Fetch(HttpRequest request)
    {
        const auto task = Send(std::move(request));
        loop->Frame();
        EXPECT_TRUE(task.IsDone()) << "stepped time must stand still while a transfer runs";
        return task.Result();
    }
    HttpRequest Get(const std::string& path) const { return {.url = base + path}; }
};

} // namespace

TEST_F(HttpTest, PostsABodyAndReadsHeadersInAnyCase)
{
    // The length is given because the text begins with a zero byte, at which a plain C string
    // would end: 2 raw bytes, a space and 6 letters make 9.
    const std::string body("\0\x81 binary", 9);
    const HttpResponse response = Fetch({.method = "POST",
                                         .url = base + "/echo",
                                         .headers = {{"X-Device", "model 5"}},
                                         .body = Bytes(body.begin(), body.end())});
    EXPECT_EQ(response.outcome, HttpOutcome::Success);
    EXPECT_EQ(response.status, 200);
    EXPECT_EQ(response.Text(), body);
    EXPECT_EQ(response.Header("x-server-datetime"), "2026/01/02 03:04:05");
    EXPECT_EQ(response.Header("X-SEEN"), "model 5");
}

TEST_F(HttpTest, TellsErrorStatusFromNoAnswer)
{
    const HttpResponse status = Fetch(Get("/teapot"));
    EXPECT_EQ(status.outcome, HttpOutcome::ProtocolError);
    EXPECT_EQ(status.status, 503);
    EXPECT_EQ(status.Text(), "{}");
    const HttpResponse refused = Fetch({.url = "http://127.0.0.1:1/"});
    EXPECT_EQ(refused.outcome, HttpOutcome::ConnectionError);
    EXPECT_EQ(refused.status, 0);
    EXPECT_NE(refused.error, "");
    for (const char* url : {"file:///etc/passwd", "nonsense://x", ""})
        EXPECT_EQ(Fetch({.url = url}).outcome, HttpOutcome::ConnectionError) << url;
}

TEST_F(HttpTest, ReportsProgressAndFollowsRedirections)
{
    std::vector<float> progress;
    HttpRequest request = Get("/old");
    request.onProgress = [&](float value, std::size_t) { progress.push_back(value); };
    EXPECT_EQ(Fetch(std::move(request)).body.size(), 3000000U);
    ASSERT_FALSE(progress.empty());
    EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
    EXPECT_EQ(progress.back(), 1);
}

TEST_F(HttpTest, RefusesWhatIsTooLargeOrUnsafe)
{
    HttpRequest large = Get("/large");
    // One byte less than /large sends, to test the very edge of the limit; the error has to name
    // that limit.
    large.maxSize = 2999999;
    const HttpResponse response = Fetch(std::move(large));
    EXPECT_EQ(response.outcome, HttpOutcome::ProcessingError);
    EXPECT_NE(response.error.find("2999999"), std::string::npos);
    HttpRequest split = Get("/port");
    // The line break inside the value would start a second header, X-Admin, so the request has to
    // be refused instead of sent.
    split.headers = {{"X-Name", "a\r\nX-Admin: 1"}};
    EXPECT_EQ(Fetch(std::move(split)).outcome, HttpOutcome::ProcessingError);
}

TEST_F(HttpTest, EndsAfterTheWholeTimeOrAStall)
{
    // Shortens the limits of 20 and 10 seconds below, which would otherwise be waited out in full.
    SetHttpTimeFactor(0.01);
    HttpRequest late = Get("/stall");
    late.timeoutSeconds = 20;
    HttpRequest stalled = Get("/stall");
    stalled.stallSeconds = 10;
    // /stall goes quiet after 3 bytes, so one request meets its limit for the whole time and the
    // other its limit for silence; both report the same error.
    for (HttpRequest& request : std::vector{late, stalled}) {
        const HttpResponse response = Fetch(std::move(request));
        EXPECT_EQ(response.outcome, HttpOutcome::ConnectionError);
        EXPECT_EQ(response.error, "Request timeout");
    }
}

TEST_F(HttpTest, KeepsConnections)
{
    const std::string first(Fetch(Get("/port")).Text());
    EXPECT_EQ(Fetch(Get("/port")).Text(), first);
}

TEST_F(HttpTest, CancellingEndsTheWaitAtOnce)
{
    CancellationSource source;
    // No frame runs between sending and cancelling: the task has to be cancelled without one.
    const auto task = Send(Get("/stall"), source.Token());
    source.Cancel();
    EXPECT_EQ(task.Status(), TaskStatus::Canceled);
    EXPECT_EQ(Fetch(Get("/teapot")).status, 503);
    EXPECT_THROW(Send(Get("/port"), source.Token()).Result(), OperationCanceled);
}

namespace {

/// Answers the first request and hangs up after each later one.
struct OnceServer
{
    int listening = socket(AF_INET, SOCK_STREAM, 0);
    std::atomic<int> requests = 0;
    std::thread thread;
    std::string url;

    OnceServer()
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(listening, reinterpret_cast<sockaddr*>(&address), size);
        listen(listening, 8);
        getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread = std::thread([this] {
            // Its jthreads join when the vector goes, so the accepting thread ends only after each
            // client has been served to its end.
            std::vector<std::jthread> connections;
            for (int client; (client = accept(listening, nullptr, nullptr)) >= 0;)
                connections.emplace_back([this, client] { Serve(client); });
        });
    }
    ~OnceServer()
    {
        // Shutting the socket down makes the waiting accept fail, which ends the thread's loop.
        // The socket is closed after the join, so its number can't be reused while the thread
        // still accepts on it.
        shutdown(listening, SHUT_RDWR);
        thread.join();
        close(listening);
    }
    void Serve(int client)
    {
        char text[4096];
        while (read(client, text, sizeof text) > 0) {
            if (++requests > 1)
                break;
            // A length of 0 tells the client that the answer is complete, so it may keep the
            // connection for its next request.
            constexpr std::string_view answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
            EXPECT_EQ(write(client, answer.data(), answer.size()), ssize_t(answer.size()));
        }
        close(client);
    }
};

} // namespace

TEST(Http, ARequestThatMustGoOutOnceDoes)
{
    Loop loop;
    {
        OnceServer server;
        for (int i = 0; i < 2; ++i) {
            const auto task = Send(
                {.method = "POST", .url = server.url, .body = {1}, .timeoutSeconds = 5, .isSentOnce = true});
            loop.Frame();
            EXPECT_EQ(task.Result().outcome, i == 0 ? HttpOutcome::Success : HttpOutcome::ConnectionError);
            EXPECT_TRUE(task.Result().wasSent);
        }
        // A request that was sent again after the hang-up would make this 3.
        EXPECT_EQ(server.requests, 2);
        loop.End(); // Closes the connection that the server waits on.
    }
}

TEST(Http, TellsWhetherARequestMayHaveArrived)
{
    Loop loop;
    const auto refused = Send({.method = "POST", .url = "http://127.0.0.1:1/", .body = {1}});
    loop.Frame();
    EXPECT_FALSE(refused.Result().wasSent);
}

TEST(Http, RefusesACertificateThatNobodyVouchesFor)
{
    const k7n::TemporaryFolder folder;
    const std::string name = folder / "server";
    // The certificate names the address that is asked for, so the sole thing wrong with it is that
    // it is self-signed. Needs the openssl command.
    const std::string make =
        "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 "
        "-subj /CN=Sandbox -addext subjectAltName=IP:127.0.0.1 -keyout " +
        name + ".key -out " + name + ".crt 2> /dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    httplib::SSLServer server((name + ".crt").c_str(), (name + ".key").c_str());
    server.Get(
        "/", [](const httplib::Request&, httplib::Response& response) { response.set_content("x", "a/b"); });
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    Loop loop;
    const auto task = Send({.url = "https://127.0.0.1:" + std::to_string(port) + "/"});
    loop.Frame();
    EXPECT_EQ(task.Result().outcome, HttpOutcome::ConnectionError);
    EXPECT_NE(task.Result().error.find("certificate"), std::string::npos) << task.Result().error;
    server.stop();
    thread.join();
}

TEST(Http, ALoopMayEndInTheMiddleOfATransfer)
{
    for (int i = 0; i < 2; ++i) {
        auto loop = std::make_unique<Loop>();
        CancellationSource stop;
        // An address reserved for documentation, where no answer is to be expected, so the
        // transfer is still open when the loop ends.
        const auto task = Send({.url = "http://192.0.2.1/"}, stop.Token());
        // Ending the loop cancels the delay; the handler then cancels the other transfer and the
        // coroutine starts a new one, all while the loop is going down. The source comes as a
        // parameter, because a capture would be gone with the lambda at the end of this statement.
        const auto leave = [](CancellationSource& cancelled) -> Task<> {
            try {
                co_await Delay(1000);
            } catch (const OperationCanceled&) {
                cancelled.Cancel();
            }
            co_await Send({.url = "http://192.0.2.1/goodbye"});
        }(stop);
        loop = nullptr;
        EXPECT_EQ(task.Status(), TaskStatus::Canceled);
        EXPECT_EQ(leave.Status(), TaskStatus::Canceled);
    }
}
