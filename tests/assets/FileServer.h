/*
 * Serves files from memory over HTTP on a free local port, from a thread of its own. Tests put
 * bytes under a path and then steer the answers with failures, delays or a hold, while `Answer`
 * notes each request and looks the file up. The files, the failure and the requests are shared
 * with the library's threads under one lock; the switches and counters are atomic. `Take` hands
 * over the noted requests and starts the record anew, so what `Count` gives is counted from the
 * last `Take`.
 */
#pragma once

#include "engine/io/Files.h"
#include "schema/files/Catalogue.h"

#include <httplib.h>

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace k7n {

/// An asset server in the test's own process. It counts, and it fails on demand.
class FileServer
{
public:
    using Bytes = engine::Bytes;

    FileServer()
    {
        server.Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            Answer(request, response);
        });
        // The library ends a connection after a set number of requests, and tests here fetch
        // hundreds of files.
        server.set_keep_alive_max_count(100000);
        server.set_tcp_nodelay(true);
        // Binding comes before the thread starts, so `Url` knows the port as soon as the
        // constructor returns.
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) // Until then, stopping it does nothing.
            std::this_thread::yield();
    }
    ~FileServer()
    {
        // An answer that is still held would loop on, and the join would wait for it without end.
        Release();
        server.stop();
        thread.join();
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }

    /// By its path below the server's address.
    void Put(const std::string& path, Bytes bytes)
    {
        const std::lock_guard guard(lock);
        files["/" + path] = std::move(bytes);
    }
    void PutCatalogue(const std::vector<FileAssetListInfo>& infos);

    /// The next requests whose paths hold this text get this status.
    void Fail(std::string part, int status, int times = 1)
    {
        const std::lock_guard guard(lock);
        failing = {std::move(part), status, times};
    }
    /// Holds all answers back until `Release`.
    void Hold() { isHolding = true; }
    void Release() { isHolding = false; }
    /// Each answer takes so long.
    void SetDelay(std::chrono::microseconds value) { delay = value; }

    /// How many answers were under way together.
    int MostAtOnce() const { return mostAtOnce; }

    std::vector<std::string> Take()
    {
        const std::lock_guard guard(lock);
        return std::exchange(requests, {});
    }
    std::size_t Count()
    {
        const std::lock_guard guard(lock);
        return requests.size();
    }

private:
    void Answer(const httplib::Request& request, httplib::Response& response)
    {
        {
            // Held for the lookup and the copy only. Were it kept during the delay below, answers
            // could not overlap, and tests could not change or count anything meanwhile.
            const std::lock_guard guard(lock);
            // Noted before the outcome is known, so failed and missing files count as well. The
            // leading slash goes, which gives the path as `Put` took it.
            requests.push_back(request.path.substr(1));
            // A failure returns at once, without delay or hold, and so does a 404.
            if (failing.times > 0 && request.path.find(failing.part) != std::string::npos) {
                --failing.times;
                response.status = failing.status;
                return;
            }
            const auto file = files.find(request.path);
            if (file == files.end()) {
                response.status = 404;
                return;
            }
            response.set_content(std::string(file->second.begin(), file->second.end()),
                                 "application/octet-stream");
        }
        mostAtOnce = std::max<int>(mostAtOnce, ++atOnce);
        std::this_thread::sleep_for(delay.load());
        while (isHolding)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        --atOnce;
    }

    struct Failing
    {
        std::string part;
        int status = 0;
        int times = 0;
    };

    std::mutex lock;
    std::map<std::string, Bytes> files;
    Failing failing;
    std::vector<std::string> requests;
    std::atomic<bool> isHolding = false;
    std::atomic<int> atOnce = 0;
    std::atomic<int> mostAtOnce = 0;
    std::atomic<std::chrono::microseconds> delay{};
    int port = 0;
    httplib::Server server;
    std::thread thread;
};

} // namespace k7n
