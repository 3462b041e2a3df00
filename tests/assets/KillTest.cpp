/*
 * Kills a downloading process again and again and checks that the cache never holds a broken file
 * and that little is fetched twice. The device is this same program, started with a filter for the
 * disabled test, which reads the server and its folder from the environment and runs `Update`. One
 * undisturbed run gives the files to expect; then ten runs on one folder are killed, and a last
 * one must finish the work. The server lives in the parent, so its record outlasts each kill.
 */
#include "engine/math/Random.h"
#include "tests/assets/AssetsTest.h"
#include "tests/harness/Process.h"
#include "tests/harness/TemporaryFolder.h"

#include <chrono>
#include <cstdlib>

using namespace engine;
using namespace k7n;

namespace {

constexpr int FileCount = 400;

/// What a player's device does at the start: fetches all that is missing.
int Update(const std::string& server, const std::filesystem::path& data)
{
    // Comes first, since the settings and the loop used below belong to a running app.
    const App app({.data = data, .isHeadless = true, .drawing = App::Drawing::Never});
    Settings::Get().production.files = server;
    Util::UseProductionUrls();
    BaseSystem::Init();
    const auto list = FileAssetListManager::GetFileAssetList(true);
    while (!list.IsDone())
        Loop::Get().Frame();
    const auto batch = FileAssetListManager::StartBatchDownload(list.Result(), 5, {}, {});
    while (!batch.IsDone())
        Loop::Get().Frame();
    return batch.Status() == TaskStatus::Succeeded ? 0 : 1;
}

using Files = std::map<std::string, std::string>;

Files FilesOf(const std::filesystem::path& cache)
{
    Files files;
    // A device killed early may have no cache folder yet; the error is then swallowed and the
    // result is empty.
    std::error_code ignored;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(cache, ignored)) {
        // The list of finished files has them in the order of their arrival.
        if (entry.is_regular_file() && entry.path().extension() != ".sasa")
            files[std::filesystem::relative(entry.path(), cache)] = ReadTextFile(entry.path());
    }
    return files;
}

/// The device with this data, from now on.
Process StartDevice(const std::string& server, const TemporaryFolder& data)
{
    return Process(
        {"/proc/self/exe", "--gtest_filter=KillTest.DISABLED_Device", "--gtest_also_run_disabled_tests"},
        data / "log", {"K7N_TEST_SERVER=" + server, "K7N_TEST_DATA=" + data.string()});
}

} // namespace

/// Runs in a process of its own, which the test below kills.
TEST(KillTest, DISABLED_Device)
{
    const char* server = std::getenv("K7N_TEST_SERVER");
    ASSERT_TRUE(server) << "started by the test below only";
    // A failed update fails this test, which gives the process an exit code other than 0 for the
    // parent to see.
    ASSERT_EQ(Update(server, std::getenv("K7N_TEST_DATA")), 0);
}

TEST(KillTest, AKilledDownloadGoesOnWithWhatIsMissing)
{
    FileServer server;
    std::vector<FileAssetListInfo> infos;
    // A fixed seed, so the sizes, the contents and the number of requests before each kill are the
    // same in each run.
    Random random(7);
    for (int i = 0; i < FileCount; ++i) {
        FileAssetListInfo info;
        info.filename = "song_" + std::to_string(i) + ".acb";
        info.ver = 1;
        info.type = AssetType::Music;
        infos.push_back(info);
        Bytes bytes(static_cast<std::size_t>(random.Range(1, 60000)));
        std::ranges::generate(bytes, [&] { return static_cast<std::uint8_t>(random.Next()); });
        server.Put("Musics/" + std::string(info.filename), std::move(bytes));
    }
    server.PutCatalogue(infos);

    const TemporaryFolder undisturbed;
    ASSERT_EQ(StartDevice(server.Url(), undisturbed).Wait(), 0);
    const Files expected = FilesOf(undisturbed / "cache");
    // The 400 songs and one file more; the list of finished files is left out by `FilesOf`.
    ASSERT_EQ(expected.size(), FileCount + 1U);
    server.Take();

    // Slow enough that ten kills hit ten different places.
    server.SetDelay(std::chrono::milliseconds(8));
    const TemporaryFolder data;
    std::size_t requests = 0;
    for (int i = 0; i < 10; ++i) {
        Process device = StartDevice(server.Url(), data);
        // Up to about 2 * 400 / 10 = 80 requests, so some 40 a round, and ten rounds get through
        // roughly the whole catalogue.
        const std::size_t enough = static_cast<std::size_t>(random.Range(1, 2 * FileCount / 10));
        // The device may finish before so many requests come, when little is missing; without the
        // second condition this would never end.
        while (server.Count() < enough && device.IsRunning())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        device.Kill();
        device.Wait();
        for (const auto& [name, content] : FilesOf(data / "cache")) {
            // A file still being written carries this mark in its name and may be cut off; under
            // its final name it must be whole.
            if (name.find(".writing-") == std::string::npos)
                EXPECT_EQ(content, expected.at(name)) << name << " is not whole";
        }
        for (const auto& path : server.Take())
            requests += path.starts_with("Musics/");
    }
    server.SetDelay({});
    const std::size_t present = FilesOf(data / "cache" / "Sound").size();
    ASSERT_EQ(StartDevice(server.Url(), data).Wait(), 0);
    // Here nothing is left out by name, so unfinished files from the kills must be gone too.
    EXPECT_EQ(FilesOf(data / "cache"), expected);
    std::size_t last = 0;
    for (const auto& path : server.Take())
        last += path.starts_with("Musics/");
    // With 390 files present, at most 11 may be fetched.
    EXPECT_LE(last, FileCount - present + 1) << "a kill may fall between a file and the note of it";
    // Allows 20 repeated files for each of the ten kills, 600 requests in all.
    EXPECT_LE(requests + last, FileCount + 10 * 20U)
        << "what was in hand at a kill comes twice, and nothing else";
}
