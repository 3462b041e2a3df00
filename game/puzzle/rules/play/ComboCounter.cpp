#include "game/puzzle/rules/play/ComboCounter.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

namespace k7n::Puzzle {

namespace {

/// From the end of a turn until its rewards: the counter says goodbye first.
constexpr int RewardMs = 620;

} // namespace

void ComboCounter::AddCombo(int addCount, bool showOrb, Vec2 orbStartPos)
{
    if (status == ComboCounterStatus::Disabled)
        return;
    comboCount += addCount;
    if (showOrb)
        orbShown(orbStartPos);
}

void ComboCounter::AddComboBySpSkill(std::uint32_t addCount)
{
    play->screen->PlaySpSkillComboAnimation(addCount);
    AddCombo(static_cast<int>(addCount));
}

Task<> ComboCounter::ResetComboCount()
{
    const bool goesOn = comboContinueSessionCount > 0;
    if (goesOn)
        --comboContinueSessionCount;
    // What the turn's last beat deletes still belongs to it.
    co_await engine::NextFrame(DestroyToken());
    MaxComboCount = std::max(MaxComboCount, comboCount);
    if (goesOn)
        co_return;
    PlaySessionResultWord();
    if (comboCount == 0) {
        play->life->SessionDamage();
        co_return;
    }
    MinComboCount = std::min(MinComboCount, comboCount);
    if (status != ComboCounterStatus::Normal)
        co_return;
    const int combo = std::exchange(comboCount, 0);
    comboReset(combo);
    co_await engine::Delay(RewardMs, DestroyToken());
    play->spSkill->AddSessionSpAll();
    play->board->ChangeRandomPiecesToMoneyByCombo(combo);
}

PuzzleVoiceType ComboCounter::WordFor(int combo)
{
    using enum PuzzleVoiceType;
    return combo <= 0   ? Sad
           : combo < 10 ? OK
           : combo < 15 ? Cool
           : combo < 20 ? Great
           : combo < 25 ? Stylish
                        : Marvelous;
}

void ComboCounter::PlaySessionResultWord()
{
    if (isTutorial)
        return;
    const PuzzleVoiceType word = WordFor(comboCount);
    // Nobody is sorry for the last turn of a stage that has just been won, unless it takes the last heart.
    if (word == PuzzleVoiceType::Sad && play->session->isFinished && play->score->isCompleted &&
        play->life->SurvivesTurn())
        return;
    play->screen->ShowSessionResultWord(word);
    // The full gauge speaks next, unless this is more.
    if (!play->spSkill->IsExpectedToReachMax() || play->board->IsFinished() ||
        word >= PuzzleVoiceType::Stylish)
        play->screen->PlayVoiceAndAnimation(word);
}

} // namespace k7n::Puzzle
