#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <span>
#include <utility>

namespace k7n::Puzzle {

/// What a seek bar does to the pieces that it passes, and to a chapter.
enum class BarEffect : int
{
    None = 0,
    Lightning = 1,
    ScoreTimesTwo = 2,
    Sleep = 3,
    Fever = 777
};

/// Where a seek bar stands: on a line, counted from 1 upwards, or on a row, counted from 1 to the right; the
/// other one is -1.
struct BarLineRowInfo
{
    int Id = 0; ///< 0 is the main bar.
    int Line = -1;
    int Row = -1;
    bool Increase = true;
    std::pair<int, float> BarEffect; ///< `k7n::Puzzle::BarEffect` and how strong it is.
    float bpc = 2;                   ///< Beats for each cell of its way.

    bool Covers(int cell) const
    {
        return Line == PuzzleUtil::Row(cell) + 1 || Row == PuzzleUtil::Column(cell) + 1;
    }
};

/// All bars, the main one first. In a fever there are none, and every block goes.
struct CurrentBarLineRowInfoCollection
{
    std::span<const BarLineRowInfo> BarLineRowInfos;
    bool IsFever = false;
};

} // namespace k7n::Puzzle
