/*
 * Checks what moves a play from one phase to the next and what holds it still. The first test adds
 * target pieces by hand until a phase is won and looks at the board that follows; the others cover
 * overlapping story pauses and paused timers. Tasks and timers advance within Run, so a state is
 * checked after a run.
 */
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/PhaseManager.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "tests/puzzle/TestPlay.h"

#include <gtest/gtest.h>

namespace k7n::Puzzle {
namespace {

using namespace PuzzlePrototype;

/// Three by three screens: the lower left one has red pieces, the one right above it blue ones.
StageInfo WideStage()
{
    StageInfo stage = TestStage{}.Make();
    constexpr int width = 30;
    constexpr int height = 24;
    stage.map.assign(static_cast<std::size_t>(width * height), 0);
    stage.spawnerMap.assign(static_cast<std::size_t>(width * height), 0);
    for (int x = 0; x < PuzzleUtil::width; ++x) {
        const auto put = [&](int screen, int line, PieceId id) {
            const int column = screen * PuzzleUtil::width + PuzzleUtil::width - 1 - x;
            stage.map[static_cast<std::size_t>((height - 1 - line) * width + column)] = static_cast<int>(id);
        };
        put(0, 0, x % 2 ? PieceId::RedPiece : PieceId::Bush);
        put(1, 8, x % 2 ? PieceId::BluePiece : PieceId::Bush);
    }
    stage.phaseList[0]->targetInfoList.push_back(TargetInfo{.targetId = 1, .value = 5});
    // Copied after the first target was added, so the list must be emptied below; otherwise the
    // second phase would ask for the five reds too.
    Phase second = *stage.phaseList[0];
    second.StartAxisX = 10;
    second.StartAxisY = 8;
    second.targetInfoList = {};
    second.targetInfoList.push_back(TargetInfo{.targetId = 2, .value = 1});
    stage.phaseList.push_back(std::move(second));
    return stage;
}

TEST(Phases, LeadToAnotherPartOfTheMapAndEndWithTheLast)
{
    TestPlay game(WideStage());
    int changes = 0;
    game.play->boardChanged.Add(engine::Bind(game.play.Get(), [&](const StageMap&) { ++changes; }));
    game.StartMusic();
    game.Run(1);
    EXPECT_EQ(game.At(1, 0).id(), PieceId::RedPiece);
    game.play->score->AddTarget(PieceId::RedPiece, 4, false);
    game.Run(5);
    EXPECT_EQ(game.play->phases->currentPhase, 0U);
    game.play->score->AddTarget(PieceId::RedPiece, 1, false);
    game.Run(5);
    EXPECT_EQ(game.play->phases->currentPhase, 1U);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(game.At(1, 0).id(), PieceId::BluePiece);
    EXPECT_TRUE(game.play->board->isReady());

    game.play->score->AddTarget(PieceId::PinkPiece, 1, false);
    game.Run(5);
    EXPECT_EQ(game.play->phases->currentPhase, 1U);
    EXPECT_TRUE(game.play->board->isReady());
}

TEST(Phases, AStoryThatWaitsForAnotherPauseStillHoldsTheBoard)
{
    TestPlay game;
    PieceManager& board = *game.play->board;
    board.WaitForStartStory(PuzzleStatus::init).Forget();
    game.Run(0.1);
    // This second wait starts while the first still holds the board at init. FinishStory releases
    // the first, and the second must then take over with the status story.
    board.WaitForStartStory().Forget();
    game.Run(0.1);
    EXPECT_EQ(board.puzzleStatus, PuzzleStatus::init);
    board.FinishStory();
    game.Run(0.1);
    EXPECT_EQ(board.puzzleStatus, PuzzleStatus::story);
    EXPECT_TRUE(board.isPlayingStory);
}

TEST(ActionTimers, StandStillWhilePausedAndEndWithWhomTheyBelongTo)
{
    TestPlay game;
    PuzzleActionTimerController& timers = *game.play->timers;
    int calls = 0;
    const auto count = engine::Bind(game.play.Get(), [&] { ++calls; });
    Own<Part> shortLived = engine::New<Part>(game.play.Get());
    timers.StartTimer(*game.play, 3, count);
    timers.StartTimer(*shortLived, 3, count);
    game.Run(1);
    timers.Pause();
    timers.Pause();
    game.Run(10);
    timers.Resume();
    timers.Resume();
    // Destroying the owner drops its timer, although the callback is bound to the play, which
    // lives on. The other timer has run 1 + 1.9 = 2.9 seconds at the next check, and 3.1 at the
    // last.
    shortLived = nullptr;
    game.Run(1.9);
    EXPECT_EQ(calls, 0);
    game.Run(0.2);
    EXPECT_EQ(calls, 1);
}

} // namespace
} // namespace k7n::Puzzle
