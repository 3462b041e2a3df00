/*
 * Passes a chapter's events on to the screen, the board and the boss. Fever switches both screen
 * and board, the boss is steered through GimmickController, and bars can change pieces or double a
 * score.
 */
#include "game/puzzle/rules/play/ChapterGimmicks.h"

#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"

namespace k7n::Puzzle {

void PuzzleFeverController::StartFever()
{
    // Sets the flag and tests its old value at once, so a repeated start does nothing; EndFever
    // mirrors this.
    if (std::exchange(isFever, true))
        return;
    play->screen->PlayFeverAnimation();
    play->board->SwitchSimlationCount(false);
}

void PuzzleFeverController::EndFever()
{
    if (!std::exchange(isFever, false))
        return;
    play->screen->StopFeverAnimation();
    play->board->SwitchSimlationCount(true);
}

void ChapterGimmickController::StartChapterGimmick(int gimmickId, int /*mainSeekBarAxis*/,
                                                   std::span<const int> params)
{
    // Kept even if the parameters are missing, as ClearChapterGimmick goes by it.
    chapterGimmickId = gimmickId;
    if (gimmickId != static_cast<int>(PieceId::Boss1) || params.empty())
        return;
    const int state = params[0];
    // With the state alone, the boss makes 5 clouds every 6000 ms if normal, otherwise every 4000
    // ms.
    const int span = params.size() > 1 ? params[1] : state == GimmickController::Boss1Normal ? 6000 : 4000;
    play->gimmicks->ChangeBoss1State(state, params.size() > 2 ? params[2] : 5, span);
}

void ChapterGimmickController::ClearChapterGimmick()
{
    // In milliseconds, nearly 17 minutes. The count of 0 also stops clouds in a round that is
    // already under way.
    constexpr int Never = 1'000'000;
    if (chapterGimmickId == static_cast<int>(PieceId::Boss1))
        play->gimmicks->ChangeBoss1State(GimmickController::Boss1Cleared, 0, Never);
}

void SeekBarGimmickController::CheckSeekBarGimmickOnPositionChanged(const BarLineRowInfo& info)
{
    play->board->ChangePiecesBySeekBarGimmick(info);
}

float SeekBarGimmickController::GetSeekBarAddScoreGimmickCoef(int seekBarType)
{
    constexpr float Twice = 2;
    if (seekBarType != static_cast<int>(BarEffect::ScoreTimesTwo))
        return 1;
    scoreMultiplied(Twice);
    return Twice;
}

} // namespace k7n::Puzzle
