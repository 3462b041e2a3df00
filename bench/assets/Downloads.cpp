/*
 * Compares the client's batch download with curl on the same 2,000 small files, then looks at
 * frame times while pictures arrive and at how long single illustrations take. A forked server
 * process answers the first two parts, a Sandbox the last. Each measurement of the client makes an
 * App of its own, points the client at the server and runs the loop until a coroutine has ended.
 * The server has to be forked before the first App exists, and each run gets a fresh folder, so
 * that it finds no files of an earlier one.
 */
#include "client/assets/BaseSystem.h"
#include "client/assets/FileAssetListManager.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilDevice.h"
#include "engine/app/App.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "engine/math/Random.h"
#include "sandbox/Server.h"

#include <httplib.h>
#include <signal.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

using namespace engine;
using namespace k7n;

namespace {

constexpr int FileCount = 2000;
constexpr int Connections = 4;
constexpr int PictureCount = 100;

using Clock = std::chrono::steady_clock;

double SecondsSince(Clock::time_point start)
{
    return std::chrono::duration<double>(Clock::now() - start).count();
}

std::string FileName(int i)
{
    return "song_" + std::to_string(i) + ".acb";
}

/// A picture of 600 x 600 points, in a bundle as it is served.
std::string Picture()
{
    constexpr int side = 600;
    Bitmap bitmap{side, side, {}};
    // Red follows the column and wraps at 256, so column 300 gets 300 - 256 = 44.
    for (int i = 0; i < side * side; ++i)
        bitmap.pixels.insert(bitmap.pixels.end(), {static_cast<std::uint8_t>(i % side), 90, 200, 255});
    const auto png = bitmap.EncodePng();
    const auto bundle = EncodeLzma(WriteBundle(std::vector{BundleFile{"picture.png", png}}));
    return {bundle.begin(), bundle.end()};
}

/// An asset server in a process of its own.
class ServerProcess
{
public:
    // The child binds a free port and sends its number through the pipe; read waits for it, so
    // Url() can be used as soon as the constructor returns.
    ServerProcess()
    {
        int ends[2];
        if (pipe(ends) != 0)
            std::abort();
        process = fork();
        if (process == 0)
            Serve(ends[1]);
        if (read(ends[0], &port, sizeof port) != sizeof port)
            std::abort();
    }
    ~ServerProcess() { kill(process, SIGKILL); }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }

private:
    // Runs in the child and leaves by _Exit, so that the parent's copied stdio buffers, atexit
    // handlers and destructors don't take effect there a second time.
    [[noreturn]] static void Serve(int out)
    {
        httplib::Server server;
        std::string song(8000, 'x');
        const std::string picture = Picture();
        // Both handlers refer to locals of this function, which live on because listen_after_bind
        // blocks here. Any name below /Musics/ gets the same 8,000 bytes.
        server.Get("/Musics/.*", [&](const httplib::Request&, httplib::Response& response) {
            response.set_content(song, "application/octet-stream");
        });
        server.Get("/Files/.*", [&](const httplib::Request&, httplib::Response& response) {
            response.set_content(picture, "application/octet-stream");
        });
        // The library closes a connection after so many requests; a limit far above the 2,000
        // files keeps reconnecting out of the figures.
        server.set_keep_alive_max_count(1000000);
        server.set_tcp_nodelay(true);
        const int port = server.bind_to_any_port("127.0.0.1");
        if (write(out, &port, sizeof port) == sizeof port)
            server.listen_after_bind();
        std::_Exit(0);
    }

    pid_t process = 0;
    int port = 0;
};

double MeasureCurl(const std::string& url, const std::filesystem::path& folder)
{
    std::filesystem::create_directories(folder);
    std::string list;
    for (int i = 0; i < FileCount; ++i)
        list += "url=" + url + "Musics/" + FileName(i) + "\noutput=" + (folder / FileName(i)).string() + "\n";
    WriteFile(folder / "list", list);
    const std::string command = "curl -s --parallel --parallel-immediate --parallel-max " +
                                std::to_string(Connections) + " --config " + (folder / "list").string();
    // The time includes the start of the shell and of curl, but not the writing of the list.
    const auto start = Clock::now();
    if (std::system(command.c_str()) != 0) {
        std::fprintf(stderr, "curl is missing, or it failed\n");
        std::exit(1);
    }
    return SecondsSince(start);
}

/// Runs the app as in a player's hands until the task has ended.
void RunUntilDone(App& app, const Task<>& task)
{
    const int handler = app.GetLoop().AddHandler(Phase::Update, 0, [&] {
        if (task.IsDone())
            app.Quit();
    });
    app.Run();
    // The handler refers to the caller's task, and the app outlives this call, so it must not stay
    // behind.
    app.GetLoop().RemoveHandler(handler);
    task.Result();
}

App::Settings Headless(const std::filesystem::path& data, App::Drawing drawing)
{
    return {.data = data, .isHeadless = true, .drawing = drawing};
}

void UseServer(const std::string& url)
{
    Settings::Get().production.files = url;
    Util::UseProductionUrls();
    BaseSystem::Init();
}

// Takes the time right when the task ends, not when the loop next looks for it. The variable
// behind end has to outlive the coroutine.
Task<> Note(Task<> task, Clock::time_point& end)
{
    co_await task;
    end = Clock::now();
}

double MeasureBatch(const std::string& url, const std::filesystem::path& data)
{
    App app(Headless(data, App::Drawing::Never));
    UseServer(url);
    std::vector<FileAssetList::Info> infos;
    for (int i = 0; i < FileCount; ++i) {
        FileAssetListInfo info;
        info.filename = FileName(i);
        info.type = AssetType::Music;
        infos.emplace_back(info);
    }
    const auto start = Clock::now();
    auto end = start;
    RunUntilDone(app, Note(FileAssetListManager::StartBatchDownload(infos, 5, {}, {}), end));
    return std::chrono::duration<double>(end - start).count();
}

Task<> LoadPictures(int count)
{
    co_await Delay(300);
    // This delay runs beside the loads and gives the measurement a minimum length, also with a
    // count of 0, where there is nothing else to wait for.
    std::vector<Task<>> loads{Delay(500)};
    for (int i = 0; i < count; ++i)
        loads.push_back(WithoutResult(ResourceManager::LoadAsync<Sprite>("picture_" + std::to_string(i))));
    co_await WhenAll(std::move(loads));
}

/// Within how many milliseconds 95 of 100 frames follow the one before, while so many pictures come at once.
double MeasurePictures(const std::string& url, const std::filesystem::path& data, int count)
{
    App app(Headless(data, App::Drawing::EveryFrame));
    UseServer(url);
    std::vector<double> times;
    std::optional<Clock::time_point> last;
    app.GetLoop().AddHandler(Phase::Update, 0, [&] {
        // The first frames still warm up.
        if (last && app.GetLoop().FrameCount() > 10)
            times.push_back(SecondsSince(*last) * 1000);
        last = Clock::now();
    });
    RunUntilDone(app, LoadPictures(count));
    std::ranges::sort(times);
    // With 200 intervals this is index 190 of the sorted list. at() throws if no interval was
    // recorded.
    return times.at(times.size() * 95 / 100);
}

// Loads one after another, so that no picture competes with the next. Those that don't come are
// left out, and the printed number shows how many did.
Task<> LoadIllustrations(std::vector<double>& times)
{
    for (int card = 1; card <= 42; ++card) {
        const auto start = Clock::now();
        const auto picture =
            co_await ResourceManager::LoadAsync<Sprite>("card_illust_" + std::to_string(card));
        if (picture)
            times.push_back(SecondsSince(start) * 1000);
    }
}

/// The milliseconds that cards' illustrations take from the server to the screen, sorted.
std::vector<double> MeasureIllustrations(const std::filesystem::path& data)
{
    const Sandbox sandbox;
    App app(Headless(data, App::Drawing::EveryFrame));
    UseServer(sandbox.AssetUrl());
    std::vector<double> times;
    RunUntilDone(app, LoadIllustrations(times));
    std::ranges::sort(times);
    return times;
}

} // namespace

/// How busy downloads keep the line, beside curl with as many connections; and what many pictures at once do
/// to the frames.
int main()
{
    const ServerProcess server;
    SetLogEnabled(false);
    const auto folder = std::filesystem::temp_directory_path() / ("k7n-bench-" + std::to_string(getpid()));
    // In seconds and far above any real round, so the first one replaces them. The smallest of
    // seven rounds is the one least disturbed by other work.
    double curl = 1e9;
    double batch = 1e9;
    // In turns, so that whatever else the machine does hits both.
    for (int round = 0; round < 7; ++round) {
        curl = std::min(curl, MeasureCurl(server.Url(), folder / ("curl" + std::to_string(round))));
        batch = std::min(batch, MeasureBatch(server.Url(), folder / ("batch" + std::to_string(round))));
    }
    // Both fetch the same files, so the times give the speed: curl at 0.4 s and ours at 0.5 s make
    // 80 %.
    std::printf("%d files: curl %.0f ms, ours %.0f ms: %.0f %% of its speed\n", FileCount, curl * 1000,
                batch * 1000, 100 * curl / batch);
    const double idle = MeasurePictures(server.Url(), folder / "idle", 0);
    const double busy = MeasurePictures(server.Url(), folder / "pictures", PictureCount);
    std::printf("95 of 100 frames: within %.0f ms idle, %.0f ms while %d pictures of 600 x 600 come\n", idle,
                busy, PictureCount);
    const auto times = MeasureIllustrations(folder / "cards");
    // The middle of the sorted times, which a single slow load hardly moves.
    std::printf("%zu illustrations: %.0f ms each, the slowest %.0f ms\n", times.size(),
                times.at(times.size() / 2), times.back());
    std::filesystem::remove_all(folder);
}
