#include "game/puzzle/rules/board/SeekBar.h"

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <algorithm>
#include <cmath>

namespace k7n::Puzzle {

SeekBar::SeekBar(int id, const PuzzlePrototype::SeekBarInfo& info)
    : id(id), seekBarInfo(info), startNum(static_cast<int>(info.start)), endNum(static_cast<int>(info.end)),
      increase(startNum < endNum)
{
}

void SeekBar::CountErQ(int tickInChapter)
{
    const int cell = tickInChapter / static_cast<int>(seekBarInfo.cell * 4) % CellsPerSweep();
    if (seekBarInfo.stopMode)
        currentNum = -1;
    else
        currentNum = increase ? startNum + 1 + cell : startNum - cell;
}

BarLineRowInfo SeekBar::GetBarLineRowInfo() const
{
    BarLineRowInfo info{
        .Id = id, .Increase = increase, .BarEffect = seekBarInfo.seekBarEffect, .bpc = seekBarInfo.cell};
    if (currentNum >= 0)
        (IsHorizontal() ? info.Line : info.Row) =
            currentNum + (IsHorizontal() ? PuzzleUtil::start_y : PuzzleUtil::start_x);
    return info;
}

float SeekBar::Position(double ticksInChapter) const
{
    if (seekBarInfo.stopMode)
        return static_cast<float>(startNum);
    const double cells = std::max(ticksInChapter, 0.0) / (seekBarInfo.cell * 4);
    const auto way = static_cast<float>(std::fmod(cells, CellsPerSweep()));
    return static_cast<float>(startNum) + (increase ? way : -way);
}

} // namespace k7n::Puzzle
