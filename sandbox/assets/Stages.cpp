#include "sandbox/assets/Workshop.h"
#include "schema/files/Stage.h"
#include "schema/master/Music.h"
#include "schema/master/PuzzleStages.h"
#include "schema/runtime/Document.h"

#include <algorithm>
#include <cstdio>

namespace k7n {

namespace {

using namespace PuzzlePrototype;

constexpr int Columns = 10;
constexpr int Rows = 8;
constexpr int Cells = Columns * Rows;
constexpr int Colors = 6;
constexpr int Bomb = 100'010;
constexpr float FullSweep = Rows;

/// What of a stage's number makes it what it is.
struct StagePlan
{
    std::uint32_t seed = 1;
    int difficulty = 1; ///< 1 to 5.
    CardAttributeCode attribute = CardAttributeCode::All;
    MusicInfoId track = static_cast<MusicInfoId>(1);
    MusicCueId cue = static_cast<MusicCueId>(1);
    int bars = 56;
    int beatsPerBar = 4;
    int story = 0;
};

/// Every cell gets new pieces of all colours, those of the stage's attribute a little more often.
engine::Shared<DropCell> AllColors(const StagePlan& plan)
{
    DropCell cell;
    const int favourite = plan.attribute == CardAttributeCode::All ? 0 : static_cast<int>(plan.attribute);
    for (int color = 1; color <= Colors; ++color)
        cell.pieceDrop.push_back(PieceDrop{.id = color, .ratio = (color + 1) / 2 == favourite ? 12 : 10});
    cell.gimmickDrop.push_back(GimmickDrop{.id = Bomb, .ratio = 1});
    cell.ratio = {40, 1};
    return cell;
}

/// The board's corners are cut off more and more; the cells in between stay whole.
engine::List<std::int32_t> Board(int difficulty)
{
    constexpr int unusable = -2;
    engine::List<std::int32_t> map;
    map.resize(Cells);
    const int cut = difficulty / 2;
    for (int cell = 0; cell < Cells; ++cell) {
        const int x = std::min(cell % Columns, Columns - 1 - cell % Columns);
        const int y = std::min(cell / Columns, Rows - 1 - cell / Columns);
        if (x + y < cut)
            map[static_cast<std::size_t>(cell)] = unusable;
    }
    return map;
}

/// The bar first sweeps down, then across, then down and twice as fast.
engine::Shared<ChapterInfo> Chapters(const StagePlan& plan)
{
    ChapterInfo info;
    const auto add = [&](int firstBar, SeekBarInfo bar) {
        Chapter chapter{.firstBar = firstBar, .seekBarInfo = bar, .quantize = {.quantize = 1}};
        info.chapter.push_back(std::move(chapter));
    };
    add(1, {.cell = 2, .axis = 1, .start = 0, .end = FullSweep});
    add(plan.bars / 2 + 1, {.cell = 2, .axis = 2, .start = 0, .end = Columns});
    if (plan.difficulty > 2)
        add(plan.bars * 3 / 4 + 1, {.cell = 1, .axis = 1, .start = 0, .end = FullSweep});
    info.chapter[0]->puzzleStoryNo = plan.story;
    return info;
}

/// How often the bars sweep until the music ends.
int CountTurns(const StagePlan& plan, const ChapterInfo& info)
{
    double turns = 0;
    for (std::size_t i = 0; i < info.chapter.size(); ++i) {
        const Chapter& chapter = *info.chapter[i];
        const int end = i + 1 < info.chapter.size() ? info.chapter[i + 1]->firstBar : plan.bars + 1;
        const SeekBarInfo& bar = *chapter.seekBarInfo;
        turns += (end - chapter.firstBar) * plan.beatsPerBar / (bar.cell * (bar.end - bar.start));
    }
    return static_cast<int>(turns);
}

StageInfo Build(const StagePlan& plan)
{
    StageInfo stage;
    stage.map = Board(plan.difficulty);
    stage.spawnerMap.resize(Cells);
    for (std::size_t cell = 0; cell < Cells; ++cell)
        stage.spawnerMap[cell] = stage.map[cell] < 0 ? -1 : 0;
    stage.spawnerType.push_back(AllColors(plan));

    const auto chapters = Chapters(plan);
    Phase phase{.bgmInfo = BGMInfo{.MusicInfoId = plan.track, .MusicCueId = plan.cue, .lastBar = plan.bars},
                .chapterInfo = chapters,
                .Session = CountTurns(plan, *chapters)};
    stage.phaseList.push_back(std::move(phase));

    // Low enough for somebody who only now and then finds a match.
    const int color = static_cast<int>(plan.seed % Colors) + 1;
    stage.targetInfoList.push_back(TargetInfo{.targetId = color, .value = 12 + 6 * plan.difficulty});
    stage.targetInfoList.push_back(
        TargetInfo{.targetId = color % Colors + 1, .value = 12 + 4 * plan.difficulty});
    if (plan.difficulty > 1)
        stage.targetInfoList.push_back(TargetInfo{.targetId = 0, .value = 20'000 * plan.difficulty});
    stage.attributeInfo =
        PuzzlePrototype::SettingInfo{.stageAttibute = plan.attribute, .SpCost = 1, .callBackMarker = true};
    stage.scoreInfo = {.scoreRank = {{"ssRank", 150'000 * plan.difficulty}}, .averageCombo = 5};
    stage.life = {.defaultValue = 5, .damage = 1, .recoveryRate = 0.05F, .continuePermission = true};
    return stage;
}

void TakeMusic(const MemoryDatabase& master, MusicPuzzleStageId music, StagePlan& plan)
{
    const MstMusicPuzzleStage* row = master.MstMusicPuzzleStageTable().TryFindByMusicPuzzleStageId(music);
    const MstMusicCue* cue = row ? master.MstMusicCueTable().TryFindByMusicCueId(row->MusicCueId) : nullptr;
    const MstMusicInfo* track = cue && !cue->Tracks.empty()
                                    ? master.MstMusicInfoTable().TryFindByMusicInfoId(cue->Tracks[0])
                                    : nullptr;
    if (!track)
        return;
    plan.cue = cue->MusicCueId;
    plan.track = track->MusicInfoId;
    plan.bars = track->Bars;
    plan.beatsPerBar = track->Measure;
}

/// "Stage3_5_2": map, stage and side.
bool PlanStage(const MemoryDatabase& master, const std::string& name, StagePlan& plan)
{
    unsigned map = 0;
    unsigned number = 0;
    unsigned side = 0;
    if (std::sscanf(name.c_str(), "Stage%6u_%6u_%3u", &map, &number, &side) != 3)
        return false;
    const MstPuzzleStage* stage =
        master.MstPuzzleStageTable().TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
            static_cast<PuzzleMapId>(map), static_cast<PuzzleStageNo>(number), static_cast<PuzzleType>(side));
    if (!stage)
        return false;
    plan.seed = map * 31 + number * 7 + side;
    plan.difficulty = static_cast<int>(std::clamp(side * 2 - 1 + number / 4, 1U, 5U));
    plan.attribute = stage->CardAttributeCode;
    TakeMusic(master, stage->MusicPuzzleStageId, plan);
    return true;
}

/// "StoryStage1_1_1_3": a story's kind, base, chapter and section. "prologue_stage" is the first of all.
bool PlanStoryStage(const std::string& name, StagePlan& plan)
{
    unsigned parts[4]{};
    const bool isStory = std::sscanf(name.c_str(), "StoryStage%6u_%6u_%6u_%6u", &parts[0], &parts[1],
                                     &parts[2], &parts[3]) == 4;
    if (!isStory && name != "prologue_stage")
        return false;
    plan.seed = parts[0] * 97 + parts[1] * 31 + parts[2] * 7 + parts[3];
    plan.story = isStory ? 1 : 0;
    plan.bars = 24;
    return true;
}

} // namespace

MadeFiles MakeStage(const Workshop& workshop, const std::string& name)
{
    StagePlan plan;
    if (!PlanStage(workshop.Master(), name, plan) && !PlanStoryStage(name, plan))
        return {};
    return {{".k7nStage", Encode(Build(plan), Compression::Lz4BlockArray)}};
}

} // namespace k7n
