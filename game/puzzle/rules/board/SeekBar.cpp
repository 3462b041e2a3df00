/*
 * Works out from the ticks since a chapter began which line or row a bar covers and where it is
 * drawn, both wrapping round after CellsPerSweep cells.
 */
#include "game/puzzle/rules/board/SeekBar.h"

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace k7n::Puzzle {

SeekBar::SeekBar(int id, const PuzzlePrototype::SeekBarInfo& info)
    : id(id), seekBarInfo(info), startNum(static_cast<int>(info.start)), endNum(static_cast<int>(info.end)),
      increase(startNum < endNum)
{
}

void SeekBar::CountErQ(int tickInChapter)
{
    const int cell = tickInChapter / static_cast<int>(seekBarInfo.cell * 4) % CellsPerSweep();
    const int covered = seekBarInfo.stopMode ? -1 : increase ? startNum + 1 + cell : startNum - cell;
    hasMoved = std::exchange(currentNum, covered) != covered;
}

BarLineRowInfo SeekBar::GetBarLineRowInfo() const
{
    BarLineRowInfo info{
        .Id = id, .Increase = increase, .BarEffect = seekBarInfo.seekBarEffect, .bpc = seekBarInfo.cell};
    if (currentNum >= 0)
        (IsHorizontal() ? info.Line : info.Row) = currentNum;
    return info;
}

float SeekBar::Position(double ticksInChapter) const
{
    // A bar that stands still keeps its place here, though CountErQ lets it cover nothing.
    if (seekBarInfo.stopMode)
        return static_cast<float>(startNum);
    const double cells = std::max(ticksInChapter, 0.0) / (seekBarInfo.cell * 4);
    const auto way = static_cast<float>(std::fmod(cells, CellsPerSweep()));
    return static_cast<float>(startNum) + (increase ? way : -way);
}

} // namespace k7n::Puzzle
