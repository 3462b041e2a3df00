#pragma once

#include "engine/core/Task.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <string_view>

namespace k7n::Puzzle {

using engine::Task;

/// Everything around the board that a play shows and says. This base does nothing, so that a play also runs
/// without a screen.
class IPuzzleScreen : public engine::Object
{
public:
    /// What the stage wants, before the music begins.
    virtual Task<> PlayTargetAnimation() { return {}; }
    /// Until the first beat that counts.
    virtual void PlayReadyAnimation(float /*seconds*/) {}
    virtual Task<> PlayFinishAnimation() { return {}; }
    virtual Task<> PlayFailureAnimation() { return {}; }
    virtual void PlayHighScoreAnimation() {}
    virtual void ShowSessionResultWord(PuzzleVoiceType) {}
    virtual void HideSessionResultWord() {}
    virtual void PlayShuffleAnimation() {}
    virtual void EndShuffleAnimation() {}
    /// Announces the next phase, until the board shows it.
    virtual void PlayPreCameraMoveAnimation() {}
    virtual void EndCameraMoveAnimation() {}
    virtual void PlayFeverAnimation() {}
    virtual void StopFeverAnimation() {}
    /// The leader speaks and moves.
    virtual void PlayVoiceAndAnimation(PuzzleVoiceType) {}
    virtual void AllowToPlayVoice(bool) {}
    // The leader's special skill. Tasks end when it is seen or said.
    /// White for a moment.
    virtual Task<> FlashLeader() { return {}; }
    virtual Task<> PlaySkillCutinAnimation() { return {}; }
    virtual Task<> PlaySkillVoice(bool /*isPartner*/) { return {}; }
    virtual void PlaySpSkillComboAnimation(std::uint32_t /*comboCount*/) {}
    virtual void PlaySpMaxVibration() {}
    /// A cue of the gimmicks' sheet.
    virtual Task<> PlayGimmickVoice(std::string_view /*cue*/) { return {}; }
    /// A cue of the puzzle's own sheet.
    virtual void PlayPuzzleSE(std::string_view /*cue*/) {}
};

} // namespace k7n::Puzzle
