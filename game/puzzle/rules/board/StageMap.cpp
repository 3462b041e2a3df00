/*
 * Checks a stage for what would break the later steps, and turns one phase's window of it into a
 * board. FindFault returns the first fault as text, going from the map to the phases with their
 * bars and on to the targets; later tests rely on what earlier ones have let through.
 * StageMap::Read tests nothing itself and takes indices and pointers from the stage as they are,
 * so it needs a stage in which FindFault has found none. Both use FirstLine, so the window that is
 * checked is the one that is read.
 */
#include "game/puzzle/rules/board/StageMap.h"

#include "game/puzzle/rules/board/Course.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace k7n::Puzzle {

namespace {

constexpr int screens = 3; ///< Of a wide map, in each direction.
constexpr int wideWidth = screens * PuzzleUtil::width;
constexpr std::size_t wideSize = static_cast<std::size_t>(wideWidth * screens * PuzzleUtil::height);

/// The line of a wide map's list with which the window begins. 0, 8 and 16 stand for the lower, the middle
/// and the upper screens.
int FirstLine(int startY)
{
    return PuzzleUtil::height * (screens - 1 - startY / PuzzleUtil::height) + startY % PuzzleUtil::height;
}

/// Where a cell of the window stands in the file's list. Each board is listed from its upper right corner,
/// but the screens of a wide map stand from left to right.
std::size_t PlaceInFile(std::size_t fileSize, int index, int startX, int startY)
{
    const int line = PuzzleUtil::height - 1 - PuzzleUtil::Row(index);
    const int column = PuzzleUtil::width - 1 - PuzzleUtil::Column(index);
    const int cell = fileSize > PuzzleUtil::mapSize ? (FirstLine(startY) + line) * wideWidth + startX + column
                                                    : line * PuzzleUtil::width + column;
    return static_cast<std::size_t>(cell);
}

template <class Drops>
std::vector<Spawner::Drop> ReadDrops(const Drops& drops)
{
    std::vector<Spawner::Drop> read;
    for (const auto& drop : drops)
        read.push_back({static_cast<PieceId>(drop->id), drop->ratio});
    return read;
}

template <class F>
std::pair<int, int> Range(const StageMap& map, int size, F place)
{
    // Starts inside out, so that the first playable cell sets both ends. A board without one keeps
    // it: for columns that is 9 and 0, the first behind the last.
    std::pair range{size - 1, 0};
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        if (map.IsPlayable(index))
            range = {std::min(range.first, place(index)), std::max(range.second, place(index))};
    }
    return range;
}

} // namespace

const Spawner* StageMap::SpawnerOf(int index) const
{
    const int spawner = spawnerMap[static_cast<std::size_t>(index)];
    return spawner < 0 ? nullptr : &spawners[static_cast<std::size_t>(spawner)];
}

std::pair<int, int> StageMap::PlayableColumns() const
{
    return Range(*this, PuzzleUtil::width, &PuzzleUtil::Column);
}

std::pair<int, int> StageMap::PlayableLines() const
{
    return Range(*this, PuzzleUtil::height, &PuzzleUtil::Row);
}

StageMap StageMap::Read(const PuzzlePrototype::StageInfo& stage, int startX, int startY)
{
    StageMap read;
    read.hasFixGimmicks = !stage.fixGimmickMap.empty();
    // The file's order must be kept, as the numbers in spawnerMap are indices into this list.
    for (const auto& type : stage.spawnerType)
        read.spawners.push_back({ReadDrops(type->pieceDrop), ReadDrops(type->gimmickDrop), type->ratio});
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        const auto cell = static_cast<std::size_t>(index);
        const std::size_t place = PlaceInFile(stage.map.size(), index, startX, startY);
        read.map[cell] = static_cast<PieceId>(stage.map[place]);
        read.spawnerMap[cell] = stage.spawnerMap[place];
        read.fixGimmickMap[cell] =
            read.hasFixGimmicks ? static_cast<PieceId>(stage.fixGimmickMap[place]) : PieceId::none;
    }
    return read;
}

namespace {

using Fault = std::optional<std::string>;

Fault FindFaultInMap(const PuzzlePrototype::StageInfo& stage)
{
    const std::size_t size = stage.map.size();
    if (size != PuzzleUtil::mapSize && size != wideSize)
        return "the map has " + std::to_string(size) + " cells";
    // One place from PlaceInFile serves as the index into all three lists, so they must be equally
    // long; only the fixed gimmicks may be left out altogether.
    if (stage.spawnerMap.size() != size ||
        (!stage.fixGimmickMap.empty() && stage.fixGimmickMap.size() != size))
        return "the maps differ in size";
    for (const int spawner : stage.spawnerMap) {
        if (spawner < -1 || spawner >= static_cast<int>(stage.spawnerType.size()))
            return "a cell names spawner " + std::to_string(spawner) + ", which there isn't";
    }
    for (const auto& spawner : stage.spawnerType) {
        if (!spawner)
            return "a spawner is missing";
        const auto [pieces, gimmicks] = spawner->ratio;
        if (pieces < 0 || gimmicks < 0 || pieces + gimmicks <= 0 ||
            (pieces > 0 && spawner->pieceDrop.empty()) || (gimmicks > 0 && spawner->gimmickDrop.empty()))
            return "a spawner has nothing to give";
        for (const auto& drop : spawner->pieceDrop) {
            if (!drop || drop->ratio < 0)
                return "a spawner has a piece without a ratio";
        }
        for (const auto& drop : spawner->gimmickDrop) {
            if (!drop || drop->ratio < 0)
                return "a spawner has a gimmick without a ratio";
        }
    }
    return {};
}

Fault FindFaultInBar(const engine::Shared<PuzzlePrototype::SeekBarInfo>& bar)
{
    if (!bar)
        return "a chapter has no seek bar";
    const float ticks = bar->cell * 4;
    // CountErQ cuts the ticks for a cell down to an int and divides by it, so they must be whole
    // and at least 1: 0.25 beats make 1 tick and pass, 0.3 make 1.2 and don't. Written as a
    // negation, the first test refuses NaN too.
    if (!(ticks >= 1) || ticks != std::floor(ticks) || ticks > 1024)
        return "a seek bar takes " + std::to_string(bar->cell) + " beats for a cell";
    if (bar->axis != 1 && bar->axis != 2)
        return "a seek bar has no axis";
    const int cells = bar->axis == 1 ? PuzzleUtil::height : PuzzleUtil::width;
    const auto isBorder = [cells](float place) { return place >= 0 && static_cast<int>(place) <= cells; };
    // SeekBar cuts both borders down to whole numbers, so they are compared that way: 2.2 and 2.9
    // are both 2, and a sweep of no cells would make CountErQ divide by zero.
    if (!isBorder(bar->start) || !isBorder(bar->end) ||
        static_cast<int>(bar->start) == static_cast<int>(bar->end))
        return "a seek bar runs from " + std::to_string(bar->start) + " to " + std::to_string(bar->end);
    return {};
}

Fault FindFaultInPhase(const PuzzlePrototype::StageInfo& stage, const PuzzlePrototype::Phase& phase,
                       int measure)
{
    if (!phase.bgmInfo || !phase.chapterInfo || phase.chapterInfo->chapter.empty())
        return "a phase has no music or no chapters";
    if (stage.map.size() == wideSize) {
        const auto fits = [](int start, int size) { return start >= 0 && start <= (screens - 1) * size; };
        if (!fits(phase.StartAxisX, PuzzleUtil::width) || phase.StartAxisY < 0 ||
            !fits(FirstLine(phase.StartAxisY), PuzzleUtil::height))
            return "a phase lies outside of the map";
    }
    int bar = 0;
    for (const auto& chapter : phase.chapterInfo->chapter) {
        // As bar starts at 0, the first chapter begins at bar 1 or later, and no two can share a
        // bar.
        if (!chapter || chapter->firstBar <= bar)
            return "the chapters are out of order";
        bar = chapter->firstBar;
        if (const Fault fault = FindFaultInBar(chapter->seekBarInfo))
            return fault;
        for (const auto& sub : chapter->subSeekBarInfoList) {
            if (const Fault fault = sub ? FindFaultInBar(sub->seekBarInfo) : "a seek bar is missing")
                return fault;
        }
    }
    if (phase.bgmInfo->lastBar < bar)
        return "the last chapter begins after the end";
    const Course course(*phase.bgmInfo, *phase.chapterInfo, measure);
    for (const Course::Chapter& chapter : course.chapters) {
        if (chapter.sessionCount < 1)
            return "a chapter is too short for one sweep of its bar";
    }
    return {};
}

Fault FindFaultInTargets(const PuzzlePrototype::StageInfo& stage)
{
    std::set<int> ids;
    for (const auto& target : stage.targetInfoList) {
        if (!target || target->value < 1 || !ids.insert(target->targetId).second)
            return "a target is empty or comes twice";
    }
    const int* rank = stage.scoreInfo.scoreRank.Find("ssRank");
    if (!rank || *rank < 1)
        return "there is no score for the best rank";
    return {};
}

} // namespace

std::optional<std::string> FindFault(const PuzzlePrototype::StageInfo& stage, int measure)
{
    if (const Fault fault = FindFaultInMap(stage))
        return fault;
    if (stage.phaseList.empty())
        return "there are no phases";
    for (const auto& phase : stage.phaseList) {
        if (const Fault fault = phase ? FindFaultInPhase(stage, *phase, measure) : "a phase is missing")
            return fault;
    }
    // The last phase is exempt, as none follows it. The loop before has refused missing phases, so
    // each can be dereferenced here.
    for (std::size_t i = 0; i + 1 < stage.phaseList.size(); ++i) {
        const auto wantsPieces = [](const auto& target) { return target && target->targetId != 0; };
        if (std::ranges::none_of(stage.phaseList[i]->targetInfoList, wantsPieces))
            return "a phase has no pieces to collect, so the next one never comes";
    }
    return FindFaultInTargets(stage);
}

} // namespace k7n::Puzzle
