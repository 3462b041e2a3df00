/*
 * Drives the play by the beats of the music. OnBeatSync turns a report into a tick, sets the two
 * clocks by it and passes each new tick to Advance, which moves `place` along the course and from
 * there starts turns and chapters, moves the bars and has the board delete and look for blocks.
 * Most of the other methods derive times and positions from `place` and the clocks. Init must come
 * before them, since they read the chapter that `place` points to.
 */
#include "game/puzzle/rules/play/SessionManager.h"

#include "engine/core/Log.h"
#include "game/puzzle/rules/play/BeatSounds.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"

#include <algorithm>
#include <cmath>

namespace k7n::Puzzle {

SessionManager::SessionManager(Play* play) : Part(play), sounds(engine::New<BeatSounds>(play)) {}
SessionManager::~SessionManager() = default;

void SessionManager::Init(const PuzzlePrototype::Phase& newPhase, int newBpm, int measure)
{
    // Only the address is kept, and StartChapter reads it at each change of chapter, so the phase
    // has to outlive its use here.
    phase = &newPhase;
    bpm = newBpm;
    course = Course(*phase->bgmInfo, *phase->chapterInfo, measure);
    // StartChapter takes its chapter from `place`, so this has to be reset first.
    place = {};
    StartChapter();
}

// The clock.

void SessionManager::OnBeatSync(const engine::BeatInfo& report)
{
    if (isFinished)
        return;
    // With 4 lead ticks, bar 2 and beat 3 give 2 * 4 + 3 - 4 = 7. During the lead-in the tick is
    // negative: the clocks are set, but nothing advances.
    const int tick = report.bar * 4 + report.beat - course.leadTicks;
    Synchronize(tick + static_cast<double>(report.progress), report.bpm / 60.0);
    if (tick < 0 || tick <= totalCount)
        return;
    if (tick != totalCount + 1 && totalCount >= 0)
        engine::LogWarning("beat skipped! " + std::to_string(tick) + " " + std::to_string(totalCount));
    // Init may already have marked a fever, but left its start to this moment.
    if (!isPlaying) {
        isPlaying = true;
        if (IsFever)
            play->fever->StartFever();
        play->started();
    }
    Advance(tick);
    // Only after Advance, which knows the first tick by a negative totalCount.
    totalCount = tick;
}

void SessionManager::Synchronize(double ticks, double perSecond)
{
    // What is heard is known to a few milliseconds only: small errors are made up for softly, so that the
    // bars glide.
    const double now = play->Now();
    // If 10.0 is shown while 10.2 is heard, the error of 0.2 moves the shown clock to 10.05. From
    // 0.4 on, or before the clock has a pace, it jumps to the heard value.
    const double error = ticks - shown.At(now);
    const bool isClose = shown.perSecond > 0 && std::abs(error) < 0.4;
    shown = {isClose ? shown.At(now) + error / 4 : ticks, now, perSecond};
    heard = {ticks, now, perSecond};
}

double SessionManager::Ticks() const
{
    return shown.At(play->Now());
}

double SessionManager::TicksInCell() const
{
    // Taken from the heard clock, not the shown one, so that rules don't follow the softened time.
    return std::max(heard.At(play->Now()) - place.cellTick, 0.0);
}

double SessionManager::TicksPerQuantum() const
{
    // The cast keeps fractions: 6 ticks with 4 deletions give 1.5. The number of deletions must
    // not be zero.
    return static_cast<double>(Chapter().ticksPerCell) / Chapter().quantization.deleteCountPerCell;
}

double SessionManager::TicksInQuantum() const
{
    const double start = Chapter().startTick + place.quantum * TicksPerQuantum();
    return std::max(heard.At(play->Now()) - start, 0.0);
}

void SessionManager::Advance(int tick)
{
    const Course::Place before = place;
    const bool isFirst = totalCount < 0;
    // Chapter() follows `place`, so this has to be read before the move: the chapter that was
    // running decides whether the new session starts a turn.
    const bool startsTurns = Chapter().startsTurns;
    place = course.At(tick);
    if (place.session != before.session && startsTurns)
        StartTurn();
    if (place.isOver) {
        FinishFeverChapter();
        play->finished();
        return;
    }
    if (place.chapter != before.chapter)
        StartChapter();

    // Init has already put `place` at the beginning, so on the first tick a comparison alone would
    // find nothing new.
    const bool isNewCell = isFirst || place.session != before.session || place.cell != before.cell;
    const int inChapter = tick - Chapter().startTick;
    if (isNewCell)
        sounds->StartCell();
    // bpc is a quarter of the ticks in a cell, so a cell always has four such places: with 8 ticks
    // in a cell, tick 6 is at place 3.
    sounds->SetPlace(static_cast<int>(static_cast<float>(inChapter) / bpc()));
    // The bars count first, because the checks below ask where they are now.
    for (SeekBar& bar : seekBars)
        bar.CountErQ(inChapter);
    // Deletion comes before the look under the bars, so that a step clears what was marked earlier
    // before new blocks are marked.
    if (isFirst || place.chapter != before.chapter || place.quantum != before.quantum)
        play->board->DeleteProcess();
    if (isNewCell)
        play->board->CheckAllBlocksWillBeDeleted(CheckDeleteLinesAndRows(), true);
    else
        LookUnderMovedBars();
}

/// Second bars have a pace of their own, and may come to a line between two cells of the main one.
void SessionManager::LookUnderMovedBars()
{
    movedBars.clear();
    for (const SeekBar& bar : seekBars) {
        if (bar.hasMoved)
            movedBars.push_back(bar.GetBarLineRowInfo());
    }
    if (!movedBars.empty() && !IsFever)
        play->board->CheckAllBlocksWillBeDeleted({movedBars, false}, false);
}

void SessionManager::StartTurn()
{
    play->board->StartNewTurn();
    ++CurrentComboSession;
}

void SessionManager::StartChapter()
{
    const PuzzlePrototype::Chapter& chapter =
        *phase->chapterInfo->chapter[static_cast<std::size_t>(place.chapter)];
    // Ends the fever of the chapter before, so that a fever chapter right after another one starts
    // its own. In a coin stage it goes on, and the check of IsFever below prevents a second start.
    FinishFeverChapter();
    seekBars.clear();
    // The main bar must be first: IsPauseNode reads seekBars[0].
    seekBars.emplace_back(0, *chapter.seekBarInfo);
    for (const auto& sub : chapter.subSeekBarInfoList)
        seekBars.emplace_back(static_cast<int>(seekBars.size()), *sub->seekBarInfo);
    sounds->StartChapter(bpc(), Chapter().quantization.canShiftBack);
    play->chapterGimmick->StartChapterGimmick(chapter.chapterGimmick, chapter.seekBarInfo->axis,
                                              chapter.chapterGimmickParamList);
    const bool isFever = chapter.seekBarInfo->seekBarEffect.first == static_cast<int>(BarEffect::Fever);
    if ((isFever || play->isCoinStage) && !IsFever) {
        IsFever = true;
        if (isPlaying) // Otherwise it comes with the first beat, after the goals.
            play->fever->StartFever();
    }
    if (chapter.puzzleStoryNo > 0)
        play->story(chapter.puzzleStoryNo);
}

void SessionManager::FinishFeverChapter()
{
    // The fever of a coin stage lasts as long as the stage.
    if (!IsFever || (play->isCoinStage && !place.isOver))
        return;
    IsFever = false;
    play->fever->EndFever();
    StartTurn();
}

void SessionManager::OnSequence(std::string_view tag)
{
    if (tag == "limit_voice" && play->stage->attributeInfo && play->stage->attributeInfo->callBackMarker)
        play->screen->PlayVoiceAndAnimation(PuzzleVoiceType::LittleTime);
    else if (tag == "end")
        ReachedEndTag = true;
}

void SessionManager::Finish()
{
    isPlaying = false;
    // OnBeatSync returns at once from now on, so neither the clocks nor the course move any more.
    isFinished = true;
    for (SeekBar& bar : seekBars)
        bar.currentNum = -1;
}

void SessionManager::Clear()
{
    play->chapterGimmick->ClearChapterGimmick();
    Finish();
}

// What the others ask.

bool SessionManager::IsPauseNode() const
{
    return !seekBars.empty() && seekBars[0].seekBarInfo.stopMode;
}

float SessionManager::bpc() const
{
    return static_cast<float>(Chapter().ticksPerCell) / 4;
}

float SessionManager::Progress() const
{
    // Clamped because ticks are negative in the lead-in and may run past the last chapter.
    return std::clamp(static_cast<float>(Ticks() / course.chapters.back().EndTick()), 0.0F, 1.0F);
}

float SessionManager::PositionOf(const SeekBar& bar) const
{
    return bar.Position(isPlaying ? Ticks() - Chapter().startTick : 0);
}

CurrentBarLineRowInfoCollection SessionManager::CheckDeleteLinesAndRows()
{
    barLineRowInfos.clear();
    // In a fever the list stays empty and the flag alone speaks for the bars.
    if (!IsFever) {
        for (const SeekBar& bar : seekBars)
            barLineRowInfos.push_back(bar.GetBarLineRowInfo());
    }
    return {barLineRowInfos, IsFever};
}

bool SessionManager::HasBarEffects() const
{
    return std::ranges::any_of(seekBars,
                               [](const SeekBar& bar) { return bar.seekBarInfo.seekBarEffect.first >= 1; });
}

float SessionManager::TimeToNextDelete(bool isArgA)
{
    const double step = TicksPerQuantum();
    double ticks = step - TicksInCell();
    // PlayComboSe is called for its shift but belongs to the sound, so this isn't a mere question
    // to repeat at will. With a step of 4 ticks and 1 gone, 3 are left; HalfMinus makes that 1,
    // which at 120 BPM is 0.125 seconds.
    switch (sounds->PlayComboSe(isArgA)) {
    case BeatShift::Zero:
        break;
    case BeatShift::HalfMinus:
        ticks -= step / 2;
        break;
    case BeatShift::HalfPlus:
        ticks += step / 2;
        break;
    case BeatShift::One:
        ticks += step;
        break;
    case BeatShift::OneMinus:
        ticks -= step;
        break;
    default:
        ticks = 0;
    }
    return static_cast<float>(SecondsOf(std::max(ticks, 0.0)));
}

float SessionManager::GetTimeToNextDeleteForSp() const
{
    return static_cast<float>(SecondsOf(std::max(TicksPerQuantum() - TicksInQuantum(), 0.0)));
}

std::array<float, 3> SessionManager::GetTimesToPlayClapSE(BeatShift shift) const
{
    const auto half = static_cast<float>(SecondsOf(TicksPerQuantum() / 2));
    float last = GetTimeToNextDeleteForSp();
    if (shift == BeatShift::HalfMinus)
        last -= half;
    else if (shift == BeatShift::QuarterMinus)
        last -= half / 2;
    // Too late for this step, the claps move on by a whole one. With half at 0.25 and 0.1 seconds
    // left, the last becomes 0.6 and the result 0.6, 0.475, 0.35.
    if (last <= half / 2)
        last += half * 2;
    return {last, last - half / 2, last - half};
}

} // namespace k7n::Puzzle
