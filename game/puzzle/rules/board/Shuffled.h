#pragma once

#include "engine/math/Random.h"
#include "game/puzzle/rules/board/CellList.h"

#include <numeric>

namespace k7n::Puzzle {

/// All cells of the board, in any order.
inline CellList ShuffledCells(engine::Random& random)
{
    CellList cells;
    cells.resize(PuzzleUtil::mapSize);
    std::iota(cells.begin(), cells.end(), 0);
    random.Mix(cells);
    return cells;
}

} // namespace k7n::Puzzle
