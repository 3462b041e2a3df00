#pragma once

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/AutoSelectController.h"
#include "game/puzzle/rules/play/Metronome.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"

#include <optional>
#include <string>
#include <vector>

namespace k7n::Puzzle {

/// What a test says of its stage; the rest is plain.
struct TestStage
{
    /// The board from the upper line down: colours as `rplbyg`, `~` for chance, `.` for no cell, `#` for none
    /// that can be used. Shorter lines go on with chance.
    std::vector<std::string> board;
    int lastBar = 16;
    engine::List<engine::Shared<PuzzlePrototype::Chapter>> chapters;
    engine::List<engine::Shared<PuzzlePrototype::TargetInfo>> targets;

    PuzzlePrototype::StageInfo Make() const;
};

/// The six colours, with coins, and a few gimmicks.
PieceInfos TestPieces();

/// A play on a clock of its own, without music and screen.
class TestPlay
{
public:
    explicit TestPlay(const TestStage& stage = {}, std::uint64_t seed = 1, const RuleOptions& options = {},
                      int bpm = 120)
        : TestPlay(stage.Make(), seed, options, bpm)
    {
    }
    explicit TestPlay(PuzzlePrototype::StageInfo stage, std::uint64_t seed = 1,
                      const RuleOptions& options = {}, int bpm = 120);

    /// The music begins.
    void StartMusic() { metronome.emplace(*play->session); }
    void Run(double seconds);
    /// The board as in `TestStage`; capitals lie in waiting blocks, a blank is a gap.
    std::vector<std::string> Show() const;
    std::string Line(int line) const
    {
        return Show()[static_cast<std::size_t>(PuzzleUtil::height - 1 - line)];
    }
    Piece& At(int x, int y) const { return *play->board->GetPieceFromIndex(y * PuzzleUtil::width + x); }
    void Swap(int x, int y, int toX, int toY) { play->board->SwapPiece(At(x, y), At(toX, toY)); }

    engine::Loop loop;
    Own<Play> play;

private:
    std::optional<Metronome> metronome;
    double music = 0;
};

} // namespace k7n::Puzzle
