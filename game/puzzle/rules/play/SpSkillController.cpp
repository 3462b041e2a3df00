/*
 * Fills the SP gauge and plays the leader's skill once it is full. Whatever gives SP ends in
 * AddSp; the call that reaches spMax sets isReady, which shuts AddSp until the skill is over.
 * ActivateSpSkill puts a guard around Use, and Use empties the gauge, applies the effect and lets
 * the voices and the additional skill run beside it as tasks of their own.
 */
#include "game/puzzle/rules/play/SpSkillController.h"

#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

void SpSkillController::Init(const SpSkillSet& newSkills, float cost, float newSpCostCoef)
{
    skills = newSkills;
    // With a maximum of 0, even an empty gauge would count as full.
    spMax = std::max(cost, 1.0F);
    spCostCoef = newSpCostCoef;
}

// The gauge

void SpSkillController::AddSp(float addition, bool playRiseParticle)
{
    // This also keeps one filling from calling PlayReadyAnimation twice.
    if (isReady)
        return;
    sp = std::min(sp + addition, spMax);
    if (playRiseParticle && addition > 0)
        rose();
    if (sp >= spMax)
        PlayReadyAnimation();
}

void SpSkillController::AddSessionSpAll()
{
    // The store is emptied even if AddSp drops the SP. With 30 stored and a coefficient of 1.5,
    // the gauge gets 45.
    AddSp(std::exchange(session_sp, 0.0F) * spCostCoef);
}

void SpSkillController::PlayReadyAnimation()
{
    // Set before the activation below, because CanActivate asks for it.
    isReady = true;
    if (!play->board->IsFinished()) {
        play->screen->PlayPuzzleSE("sp_gauge_fill");
        play->screen->PlaySpMaxVibration();
    }
    if (play->isAutoPlay || isAutoActivation)
        ActivateSpSkill().Forget();
    else if (!play->board->IsFinished())
        play->screen->PlayVoiceAndAnimation(PuzzleVoiceType::SpMax);
}

// When nobody can move

void SpSkillController::StartAutoSpIncrease()
{
    // A second loop would double the speed.
    if (std::exchange(IsAutoSpAddActive, true))
        return;
    autoSpAddCts.emplace();
    RaiseSp().Forget();
}

void SpSkillController::StopAutoSpIncrease()
{
    if (std::exchange(IsAutoSpAddActive, false))
        autoSpAddCts->Cancel();
}

bool SpSkillController::IsAutoSpAddShown() const
{
    return IsAutoSpAddActive && play->board->puzzleStatus != PuzzleStatus::story && play->session->isPlaying;
}

Task<> SpSkillController::RaiseSp()
{
    constexpr int IntervalMs = 50;
    // Taken once: after a stop and a new start autoSpAddCts holds another source, and this loop
    // must still end with its own.
    const CancellationToken token = autoSpAddCts->Token();
    while (!IsDestroyed()) {
        if (IsAutoSpAddShown())
            AddSp(1, false);
        co_await engine::Delay(IntervalMs, token);
    }
}

// The skill

bool SpSkillController::CanActivate() const
{
    return isReady && !inSkillAnimation && skills.spSkill.SkillType != SpSkillType::None &&
           !play->board->IsFinished();
}

Task<> SpSkillController::ActivateSpSkill()
{
    if (!CanActivate())
        co_return;
    inSkillAnimation = true;
    // However it ends, the gauge fills again.
    const engine::Finally isOver([this] { isReady = inSkillAnimation = false; });
    co_await Use();
}

Task<> SpSkillController::Use()
{
    // isReady is still set, so nothing fills the empty gauge while the skill works.
    sp = 0;
    ++skillActivatedCount;
    play->screen->PlayPuzzleSE("sp_gauge_tap");
    play->board->StopGuideAnimation();
    activated();
    co_await play->screen->FlashLeader();

    Apply(skills.spSkill);
    if (skills.spSkill.ComboCount > 0)
        play->combo->AddComboBySpSkill(skills.spSkill.ComboCount);
    PlayVoices().Forget();
    if (skills.additionalSpSkill)
        UseAdditionalSkill().Forget();
    play->screen->PlayPuzzleSE("sp_skill_happen");
    // The count has risen above, so 1 is the first use. Without the cut-in, Use ends here and the
    // gauge opens again while voices may still be heard.
    if (skillActivatedCount == 1 || !isCutInOnce)
        co_await play->screen->PlaySkillCutinAnimation();
}

/// First the leader, then the partner. Nobody speaks into their lines.
Task<> SpSkillController::PlayVoices()
{
    const Own<IPuzzleScreen> screen = play->screen;
    screen->AllowToPlayVoice(false);
    const engine::Finally isOver([screen] { screen->AllowToPlayVoice(true); });
    Task<> leader = screen->PlaySkillVoice(false);
    if (play->party.CombiCard()) {
        co_await engine::Delay(static_cast<int>(skills.supportVoiceStartTime * 1000), DestroyToken());
        co_await screen->PlaySkillVoice(true);
    }
    co_await leader;
}

Task<> SpSkillController::UseAdditionalSkill()
{
    co_await engine::Delay(static_cast<int>(skills.additionalSpSkill->AdditionalSpStartTime * 1000),
                           DestroyToken());
    // The board may finish during the wait.
    if (!play->board->IsFinished())
        Apply(*skills.additionalSpSkill);
}

} // namespace k7n::Puzzle
