// What a frame of the puzzle's screen costs beside the graphics driver's work: a full board in play, with its
// effects and gauges.

#include "bench/Allocations.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/user/UserData.h"
#include "engine/draw/Renderer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "tests/play/GameTest.h"

#include <benchmark/benchmark.h>

using namespace k7n;
using namespace k7n::Puzzle;

namespace {

// Construction drives the real way into a play: log in, load the stage, open the scene. It returns
// only once the session is playing, so none of the loading falls into a measurement. TestBody is
// empty because only the harness of GameTest is wanted here, not a test.
struct FullBoard : GameTest
{
    FullBoard() : GameTest({}, {.drawing = engine::App::Drawing::Never})
    {
        Start();
        LogIn();
        const auto load = Service<IStageUtil>().GetStageInfo("Stage1_1_1", {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        PuzzleSceneDataPack pack;
        pack.stageData = engine::New<StageData>();
        pack.stageData->StageInfo = load.Result();
        const auto cards = Service<IUserData>().UserCharacterCardTable->GetAllData();
        // The team is a leader alone, the first card of the logged-in account, which must
        // therefore own at least one.
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = cards[0]->CharacterCardId};
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
        WaitUntil(
            "the first beat", [this] { return ThePlay().session->isPlaying; }, 20);
    }
    void TestBody() override {}
    Play& ThePlay() const { return *PuzzleManager::Instance()->play; }
    using GameTest::app;
};

// Benchmarks receive nothing but their State, so they reach the board through this pointer. It
// points at a local of main and is set before any of them runs.
FullBoard* shown = nullptr;

// Both benchmarks step the same board, so the second goes on from where the first left the play.
void Measure(benchmark::State& state, bool isMoving)
{
    FullBoard& board = *shown;
    PuzzleManager::Instance()->ChangeAutoMode(isMoving);
    // Pools have what they need, then.
    board.app.Step(10);
    long taken = 0;
    int quiet = 0;
    int frames = 0;
    for (auto _ : state) {
        const long before = allocations;
        board.app.StepFrames(1);
        taken += allocations - before;
        quiet += allocations == before;
        ++frames;
    }
    // If 30 allocations fall into 2 of 1200 frames, this gives 0.025 a frame, and the share of
    // frames without any is 1198 / 1200, about 0.998.
    state.counters["allocations"] = static_cast<double>(taken) / frames;
    state.counters["frames without any"] = static_cast<double>(quiet) / frames;
    // Taken from the last frame alone, not averaged like the two counters above.
    state.counters["draw_calls"] = engine::Renderer::Get().LastFrame().drawCalls;
}

void Waiting(benchmark::State& state)
{
    Measure(state, false);
}
void Playing(benchmark::State& state)
{
    Measure(state, true);
}
// The fixed count also keeps the library from calling the function several times to find one,
// which would step the shared board further on each try.
BENCHMARK(Waiting)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK(Playing)->Unit(benchmark::kMicrosecond)->Iterations(1200);

} // namespace

int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    FullBoard board;
    shown = &board;
    benchmark::RunSpecifiedBenchmarks();
}
