// What a snapshot costs beside the graphics driver's work, on all processors together: people and things take
// their places, and the picture is compressed. And what an album costs through which somebody hurries.

#include "client/frame/packs/Spin.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Spin.h"
#include "client/net/Endpoints.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/scene/Scene.h"
#include "game/album/AlbumGrid.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/GameInfo.h"
#include "tests/harness/WorkTime.h"
#include "tests/play/GameTest.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using namespace k7n;

namespace {

// Construction logs in, puts a photograph manager into the active scene and gathers one request
// for each snapshot row of the master data. The benchmarks share the one instance that main makes.
struct Studio : GameTest
{
    Studio() : GameTest({}, {.drawing = engine::App::Drawing::Never})
    {
        Start("UiGallery");
        LogIn();
        manager = engine::SceneManager::Get()
                      .Active()
                      ->AddRoot("Studio")
                      ->AddComponent<SpinSnapPhotographManager>();
        for (const MstSpinSnapshot& row : Service<ITable>().MstSpinSnapshotTable->All())
            all.push_back(engine::New<SnapshotCreateData>(row.SnapshotId, SnapshotCreateData::Costumes{}));
        Take(all, 64); // Everything has been downloaded, then.
    }
    void TestBody() override {}

    void Take(const SpinSnapPhotographManager::Snapshots& snapshots, int size)
    {
        // Pictures of an earlier call are let go first, so that none of them can stand in for the
        // work to be measured.
        Service<ISpinUtil>().ReleaseAllTexture();
        const Task<> done = manager->CaptureSnap(snapshots, SnapshotSizeType::Custom, size);
        // The capture goes on while the app's frames are stepped, so this loop drives it to its
        // end.
        while (!done.IsDone())
            app.StepFrames(1);
    }

    Spin::AlbumSnapContentLoop& OpenAlbum()
    {
        // The spin data is asked for before the scene opens.
        Send<GameInfoAPI>({.GameInfoCodes = {GameInfoCode::SpinInfo}});
        Service<SceneLoaderManager>().OpenSpinAlbumScene(Spin::SpinAlbumSceneDataPack{AlbumNo{1}});
        WaitForScene("SpinAlbumScene");
        Wait(1);
        return Get<Spin::AlbumSnapContentLoop>("AlbumSnapContentLoop");
    }
    /// Milliseconds of the game's own thread: other programs may be busy.
    double MeasureFrame()
    {
        const double before = WorkTime();
        app.StepFrames(1);
        return (WorkTime() - before) * 1000;
    }
    int CountKept() { return static_cast<int>(Service<ISpinUtil>().GetAllSnapTextureName().size()); }

    SpinSnapPhotographManager* manager = nullptr;
    SpinSnapPhotographManager::Snapshots all;
};

Studio* studio = nullptr;

void Snapshot(benchmark::State& state)
{
    // Goes round the snapshots, one for each iteration: with 10 of them, the eleventh takes the
    // first again. There has to be at least one row.
    std::size_t next = 0;
    for (auto _ : state)
        studio->Take({studio->all[next++ % studio->all.size()]}, 1024);
}
/// Part of it: a picture with much on it.
void Compression(benchmark::State& state)
{
    engine::Bitmap picture{1024, 1024, {}};
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            // At x = 100 and y = 50 the shape is (2 + 2) % 5 * 40 = 160, and the four values are
            // 166, 92, 0 and 255. Over the whole picture they stay between 0 and 255, so the cast
            // cuts nothing off.
            const int shape = (x / 37 + y / 23) % 5 * 40;
            for (const int value : {shape + x / 16, 255 - shape - y / 16, x * y / 8192, 255})
                picture.pixels.push_back(static_cast<std::uint8_t>(value));
        }
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(engine::PreparedTexture::Compress(picture));
}
/// A frame in an album of 500: pictures come in, and others are taken meanwhile. Nothing is kept for ever.
void Album(benchmark::State& state)
{
    auto& pages = studio->OpenAlbum();
    std::vector<Spin::AlbumSnap> snaps;
    for (std::uint32_t i = 0; i < 500; ++i) {
        auto& snap = snaps.emplace_back(engine::New<Spin::AlbumSnapData>());
        snap->PositionNo = i + 1;
        // The costume goes up by one with each round through the snapshots, so no pair of row and
        // costume comes twice among the 500. With 200 rows, i = 450 gives row 50 with costume 3.
        snap->SpinSnapshotDetail =
            SpinSnapshotDetail{.SnapshotId = studio->all[i % studio->all.size()]->SnapshotId,
                               .SetCostumeMiniIds = {static_cast<CostumeMiniId>(1 + i / studio->all.size())}};
    }
    pages.RefreshInfoList(snaps);
    double longest = 0;
    int dropped = 0;
    for (auto _ : state) {
        // Called before the clock is read, so the call itself isn't part of the frame's time.
        pages.AutoScroll(1);
        const double took = studio->MeasureFrame();
        longest = std::max(longest, took);
        // Adds one for a frame over a sixtieth of a second, about 16.67 ms: 17 ms counts, 16 ms
        // doesn't.
        dropped += took > 1000.0 / 60;
    }
    state.counters["longest"] = longest;
    state.counters["dropped"] = dropped;
    state.counters["pictures"] = studio->CountKept();
}
BENCHMARK(Album)->Unit(benchmark::kMillisecond)->Iterations(3600);
// Counts the processor time of all the process's threads; by default only that of the benchmark's
// own thread would show.
BENCHMARK(Compression)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(Snapshot)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(96);

} // namespace

int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    Studio made;
    studio = &made;
    benchmark::RunSpecifiedBenchmarks();
}
