#pragma once

#include "engine/math/Random.h"
#include "game/puzzle/rules/board/CellList.h"

#include <numeric>
#include <utility>

namespace k7n::Puzzle {

template <class List>
void Mix(engine::Random& random, List& list)
{
    for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
        std::swap(list[static_cast<std::size_t>(i)], list[static_cast<std::size_t>(random.Range(0, i + 1))]);
}

/// All cells of the board, in any order.
inline CellList ShuffledCells(engine::Random& random)
{
    CellList cells;
    cells.resize(PuzzleUtil::mapSize);
    std::iota(cells.begin(), cells.end(), 0);
    Mix(random, cells);
    return cells;
}

} // namespace k7n::Puzzle
