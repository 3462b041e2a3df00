#pragma once

#include "game/puzzle/rules/board/CellList.h"

namespace k7n::Puzzle {

inline constexpr int MinMatchCount = 3;

/// The neighbour in that direction (1 right, -1 left, 10 up, -10 down), or -1 at the board's edge.
constexpr int Neighbour(int index, int step)
{
    const int next = index + step;
    const bool staysOnLine = PuzzleUtil::Row(next) == PuzzleUtil::Row(index);
    const bool isAcross = step == 1 || step == -1;
    return next < 0 || next >= PuzzleUtil::mapSize || (isAcross && !staysOnLine) ? -1 : next;
}

/// The cells next to each other in one direction, as far as `joins` holds.
template <class F, class V>
void VisitLine(int index, int step, F joins, V visit)
{
    for (int at = Neighbour(index, step); at >= 0 && joins(at); at = Neighbour(at, step))
        visit(at);
}

/// A cell, and the lines of three and more that run through it.
template <class F>
CellList LinesThrough(int index, F joins)
{
    CellList cells;
    cells.push_back(index);
    for (const int direction : {1, PuzzleUtil::width}) {
        const std::size_t lineStart = cells.size();
        for (const int step : {-direction, direction})
            VisitLine(index, step, joins, [&cells](int cell) { cells.push_back(cell); });
        if (cells.size() - lineStart < MinMatchCount - 1)
            cells.resize(lineStart);
    }
    return cells;
}

/// The largest lines through a cell or through one that they reach: a piece may complete a cross whose middle
/// it is not. `lines` gives those through one cell.
template <class F>
CellList LargestLines(int index, F lines)
{
    CellList largest = lines(index);
    for (std::size_t i = 1; i < largest.size(); ++i) {
        const CellList other = lines(largest[i]);
        if (other.size() > largest.size())
            largest = other;
    }
    return largest;
}

} // namespace k7n::Puzzle
