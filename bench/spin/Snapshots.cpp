// What a snapshot costs beside the graphics driver's work, on all processors together: people and things take
// their places, and the picture is compressed.

#include "client/frame/services/Spin.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/scene/Scene.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "tests/play/GameTest.h"

#include <benchmark/benchmark.h>

using namespace k7n;

namespace {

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
        Service<ISpinUtil>().ReleaseAllTexture();
        const Task<> done = manager->CaptureSnap(snapshots, SnapshotSizeType::Custom, size);
        while (!done.IsDone())
            app.StepFrames(1);
    }

    SpinSnapPhotographManager* manager = nullptr;
    SpinSnapPhotographManager::Snapshots all;
};

Studio* studio = nullptr;

void Snapshot(benchmark::State& state)
{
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
            const int shape = (x / 37 + y / 23) % 5 * 40;
            for (const int value : {shape + x / 16, 255 - shape - y / 16, x * y / 8192, 255})
                picture.pixels.push_back(static_cast<std::uint8_t>(value));
        }
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(engine::PreparedTexture::Compress(picture));
}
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
