#pragma once

#include "game/puzzle/rules/board/BarLineRowInfo.h"
#include "schema/files/Stage.h"

namespace k7n::Puzzle {

/// A line that sweeps over the board in time with the music, again and again for as long as its chapter
/// lasts. Where it stands follows from the ticks since the chapter began and from nothing else, so it is
/// never early or late.
class SeekBar
{
public:
    SeekBar(int id, const PuzzlePrototype::SeekBarInfo& info);

    int id = 0; ///< 0 is the main bar.
    PuzzlePrototype::SeekBarInfo seekBarInfo;
    int startNum = 0; ///< The border of cells at which a sweep starts, and the one at which it ends.
    int endNum = 0;
    bool increase = true;
    int currentNum = -1;   ///< The line or row that it covers, from 1; -1 for none.
    bool hasMoved = false; ///< With the last tick it has come to another one.

    bool IsHorizontal() const { return seekBarInfo.axis != 2; }
    int CellsPerSweep() const { return increase ? endNum - startNum : startNum - endNum; }

    /// Covers what it is to delete at this tick of the chapter. One that stands still covers nothing.
    void CountErQ(int tickInChapter);
    BarLineRowInfo GetBarLineRowInfo() const;
    /// Where its line is, in cells from the board's lower or left edge.
    float Position(double ticksInChapter) const;
};

} // namespace k7n::Puzzle
