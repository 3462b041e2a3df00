// What a whole play of three minutes costs without a screen: stages are balanced by playing them thousands of
// times.

#include "bench/Allocations.h"
#include "tests/puzzle/TestPlay.h"

#include <benchmark/benchmark.h>

using namespace k7n::Puzzle;

namespace {

void ThreeMinutes(benchmark::State& state)
{
    constexpr int Bars = 90;
    constexpr double Seconds = 180;
    constexpr double Frames = Seconds * 60;
    long taken = 0;
    for (auto _ : state) {
        TestPlay play({.lastBar = Bars}, 7);
        play.play->isAutoPlay = true;
        const auto player = engine::New<IntelligentAutoSelectController>(play.play.Get());
        player->StartAutoSelectLoop().Forget();
        play.StartMusic();
        const long before = allocations;
        play.Run(Seconds);
        taken += allocations - before;
        state.counters["swaps"] = play.play->board->SwapCount;
    }
    state.counters["allocations a frame"] =
        static_cast<double>(taken) / Frames / static_cast<double>(state.iterations());
}
BENCHMARK(ThreeMinutes)->Unit(benchmark::kMillisecond);

} // namespace
