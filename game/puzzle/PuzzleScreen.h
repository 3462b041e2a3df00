/*
 * Connects the rules of a play with what is seen and heard, by implementing IPuzzleScreen over
 * four parts that are made elsewhere. The constructor sets the parts once and they can't be
 * exchanged later. The two settings are public and may change during a play, since they are read
 * at each call.
 */
#pragma once

#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"

namespace k7n {
class AudioManager;
}

namespace k7n::Puzzle {

// The names suffice here, because the class only keeps references to these parts. The .cpp file
// includes the definitions that its calls need.
class PuzzleHud;
class PuzzlePuppetCharacter;
class ScreenAnimationController;

/// Hands what a play wants to show to the parts of the screen.
class PuzzleScreen final : public IPuzzleScreen
{
public:
    PuzzleScreen(AudioManager* audio, ScreenAnimationController* animations, PuzzleHud* hud,
                 PuzzlePuppetCharacter* leader)
        : audio(audio), animations(animations), hud(hud), leader(leader)
    {
    }

    Task<> PlayTargetAnimation() override;
    void PlayReadyAnimation(float seconds) override;
    Task<> PlayFinishAnimation() override;
    Task<> PlayFailureAnimation() override;
    void PlayHighScoreAnimation() override;
    void PlayPreCameraMoveAnimation() override;
    void EndCameraMoveAnimation() override;
    void PlayShuffleAnimation() override;
    void EndShuffleAnimation() override;
    void PlayPuzzleSE(std::string_view cue) override;

    void ShowSessionResultWord(PuzzleVoiceType word) override;
    // The word is shown through the animations but taken away through the HUD.
    void HideSessionResultWord() override;
    void PlayFeverAnimation() override;
    void StopFeverAnimation() override;

    void PlayVoiceAndAnimation(PuzzleVoiceType type) override;
    void AllowToPlayVoice(bool allow) override;
    Task<> FlashLeader() override;
    Task<> PlaySkillCutinAnimation() override;
    Task<> PlaySkillVoice(bool isPartner) override;
    void PlaySpSkillComboAnimation(std::uint32_t comboCount) override;
    void PlaySpMaxVibration() override;
    Task<> PlayGimmickVoice(std::string_view cue) override;

    // As the player has set it.
    bool vibratesWhenFull = true;
    // Turning this off keeps later animations from starting; one that already runs isn't stopped.
    bool showsHighScore = true;

private:
    const Ref<AudioManager> audio;
    const Ref<ScreenAnimationController> animations;
    const Ref<PuzzleHud> hud;
    const Ref<PuzzlePuppetCharacter> leader;
};

} // namespace k7n::Puzzle
