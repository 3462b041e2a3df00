/*
 * Lays a phase's music out as chapters of whole sweeps, and finds the chapter, session, cell and
 * deletion step of a tick. The constructor walks the chapters once, carrying the end of one over
 * to the start of the next in `tick` and `sessionLimit`, and marks the turns when all chapters are
 * there. `At` only reads the result and needs at least one chapter.
 */
#include "game/puzzle/rules/board/Course.h"

#include <algorithm>
#include <cstdlib>
#include <map>

namespace k7n::Puzzle {

namespace {

constexpr int TicksPerBeat = 4;

struct Borders
{
    int start;
    int end;
    explicit Borders(const PuzzlePrototype::SeekBarInfo& bar)
        : start(static_cast<int>(bar.start)), end(static_cast<int>(bar.end))
    {
    }
};

/// Marks the chapters whose bar ends at the outermost border of all bars that go its way.
void FindTurns(std::vector<Course::Chapter>& chapters, const PuzzlePrototype::ChapterInfo& info)
{
    std::map<int, std::pair<int, int>> outermost; // By axis.
    for (const auto& chapter : info.chapter) {
        const Borders bar(*chapter->seekBarInfo);
        const auto [low, high] = std::minmax(bar.start, bar.end);
        const auto found = outermost.try_emplace(chapter->seekBarInfo->axis, low, high).first;
        found->second = {std::min(found->second.first, low), std::max(found->second.second, high)};
    }
    for (std::size_t i = 0; i < chapters.size(); ++i) {
        const Borders bar(*info.chapter[i]->seekBarInfo);
        const auto [lowest, highest] = outermost[info.chapter[i]->seekBarInfo->axis];
        // With bars from 0 to 4 and from 4 to 8 on one axis, only the second ends at the outermost
        // border; one from 8 to 0 ends at the lowest and counts too.
        chapters[i].startsTurns = bar.end == (bar.start < bar.end ? highest : lowest);
    }
}

} // namespace

Quantization Quantization::Of(PuzzlePrototype::Quantize quantize)
{
    if (quantize.quantize == 2)
        return {1, false};
    return {quantize.quantize == 4 ? 4 : 2, true};
}

// Take 4 beats a bar, chapters at bars 1 and 11, a last bar 20 and sweeps of 64 ticks. The first
// chapter has 160 ticks, so 2 sessions, and ends at 128; the last gets 320 - 128 = 192, so 3. They
// begin with sessions 1 and 3, and `sessionLimit` is 5.
Course::Course(const PuzzlePrototype::BGMInfo& bgmInfo, const PuzzlePrototype::ChapterInfo& info, int measure)
{
    const auto barOf = [&](std::size_t chapter) {
        return chapter < info.chapter.size() ? info.chapter[chapter]->firstBar : bgmInfo.lastBar + 1;
    };
    const auto ticksOf = [&](int bars) { return bars * measure * TicksPerBeat; };
    leadTicks = ticksOf(barOf(0) - 1);
    int tick = 0;
    for (std::size_t i = 0; i < info.chapter.size(); ++i) {
        const PuzzlePrototype::Chapter& source = *info.chapter[i];
        const Borders bar(*source.seekBarInfo);
        Chapter chapter;
        chapter.startTick = tick;
        chapter.firstSession = sessionLimit + 1;
        chapter.ticksPerCell = static_cast<int>(source.seekBarInfo->cell * TicksPerBeat);
        chapter.cellsPerSession = std::abs(bar.end - bar.start);
        chapter.quantization = Quantization::Of(source.quantize);
        // The last chapter also gets the rests of those before it.
        const int ticks = i + 1 < info.chapter.size() ? ticksOf(barOf(i + 1) - barOf(i))
                                                      : ticksOf(barOf(i + 1) - barOf(0)) - tick;
        // Rounds down, so a chapter shorter than one sweep has no session. The divisor needs a bar
        // whose ends differ and a cell of at least a quarter beat.
        chapter.sessionCount = ticks / chapter.TicksPerSession();
        sessionLimit += chapter.sessionCount;
        tick = chapter.EndTick();
        chapters.push_back(chapter);
    }
    FindTurns(chapters, info);
}

Course::Place Course::At(int tick) const
{
    Place place;
    while (place.chapter + 1 < static_cast<int>(chapters.size()) &&
           tick >= chapters[static_cast<std::size_t>(place.chapter)].EndTick())
        ++place.chapter;
    const Chapter& chapter = chapters[static_cast<std::size_t>(place.chapter)];
    // Ticks before the first chapter count as its start.
    const int within = std::max(tick - chapter.startTick, 0);
    place.isOver = tick >= chapter.EndTick();
    place.session = chapter.firstSession + within / chapter.TicksPerSession();
    place.cell = within % chapter.TicksPerSession() / chapter.ticksPerCell;
    place.cellTick = chapter.startTick + within - within % chapter.ticksPerCell;
    // Multiplied before dividing, or the steps within a cell would be lost: 12 ticks in, with 8
    // ticks and 2 steps per cell, it is 24 / 8 = 3.
    place.quantum = within * chapter.quantization.deleteCountPerCell / chapter.ticksPerCell;
    return place;
}

} // namespace k7n::Puzzle
