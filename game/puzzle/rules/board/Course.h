#pragma once

#include "game/puzzle/rules/board/BarLineRowInfo.h"
#include "schema/files/Stage.h"

#include <vector>

namespace k7n::Puzzle {

/// How a chapter divides the way of its bars.
struct Quantization
{
    int deleteCountPerCell = 2; ///< Deletion steps for each cell.
    bool canShiftBack = true;   ///< Sounds may fall between these steps.
    static Quantization Of(PuzzlePrototype::Quantize quantize);
};

/// A phase's music, divided into what the puzzle counts. The unit is the tick, a quarter of a beat; the first
/// one is where the first chapter begins.
///
/// A chapter lasts for a whole number of sweeps of its main bar. Where its bars of music leave a rest, the
/// next one begins that much earlier, so that the bars never wait.
struct Course
{
    struct Chapter
    {
        int startTick = 0;
        int firstSession = 1; ///< Sessions are sweeps of the main bar, counted from 1 through all chapters.
        int sessionCount = 0;
        int ticksPerCell = 8;
        int cellsPerSession = 8;
        Quantization quantization;
        bool startsTurns =
            true; ///< Its sweeps end at the outermost border that bars reach: each begins a new turn.

        int TicksPerSession() const { return ticksPerCell * cellsPerSession; }
        int EndTick() const { return startTick + sessionCount * TicksPerSession(); }
    };

    Course() = default;
    /// `measure` is the number of beats in a bar of the music.
    Course(const PuzzlePrototype::BGMInfo& bgmInfo, const PuzzlePrototype::ChapterInfo& info, int measure);

    std::vector<Chapter> chapters;
    int leadTicks = 0; ///< Of the music before the first chapter.
    int sessionLimit = 0;

    /// Where a tick lies. Past the end it is in the session after the last.
    struct Place
    {
        int chapter = 0;
        int session = 1;
        int cell = 0;
        int cellTick = 0; ///< At which this cell began.
        int quantum = 0;  ///< Deletion steps since the chapter began.
        bool isOver = false;
    };
    Place At(int tick) const;
};

} // namespace k7n::Puzzle
