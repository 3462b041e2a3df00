/*
 * Keeps the lines and rows of a block's pieces, counted from 1, and finds the bar that stands on
 * one of them.
 */
#include "game/puzzle/rules/board/WaitingBlock.h"

#include "game/puzzle/rules/board/BarLineRowInfo.h"

namespace k7n::Puzzle {

void WaitingBlock::AddPid(int pid, int x, int y)
{
    Pids.push_back(pid);
    lineList.push_back(y + 1);
    rowList.push_back(x + 1);
}

void WaitingBlock::UpdateLineAndRowList(int xAdd, int yAdd)
{
    for (int& line : lineList)
        line += yAdd;
    for (int& row : rowList)
        row += xAdd;
}

// The result points into the given collection, so it is valid only as long as that is.
const BarLineRowInfo* WaitingBlock::FindBar(const CurrentBarLineRowInfoCollection& bars) const
{
    for (const BarLineRowInfo& bar : bars.BarLineRowInfos) {
        if (lineList.Contains(bar.Line) || rowList.Contains(bar.Row))
            return &bar;
    }
    return nullptr;
}

} // namespace k7n::Puzzle
