#pragma once

#include "game/puzzle/rules/Part.h"
#include "game/puzzle/rules/PuzzleScreen.h"
#include "game/puzzle/screen/Announcement.h"

namespace k7n::Puzzle {

class PuzzleHud;
class PuzzlePuppetCharacter;

/// Hands what a play wants to show to the parts of the screen.
class PuzzleScreen final : public IPuzzleScreen
{
public:
    PuzzleScreen(Announcement* announcement, PuzzleHud* hud, PuzzlePuppetCharacter* leader)
        : announcement(announcement), hud(hud), leader(leader)
    {
    }

    Task<> PlayTargetAnimation() override;
    void PlayReadyAnimation(float seconds) override;
    Task<> PlayFinishAnimation() override;
    Task<> PlayFailureAnimation() override;
    void PlayHighScoreAnimation() override;
    void PlayPreCameraMoveAnimation() override;
    void PlayShuffleAnimation() override;
    void PlayPuzzleSE(std::string_view cue) override;

    void ShowSessionResultWord(PuzzleVoiceType word) override;
    void HideSessionResultWord() override;
    void PlayFeverAnimation() override;

    void PlayVoiceAndAnimation(PuzzleVoiceType type) override;
    void AllowToPlayVoice(bool allow) override;
    Task<> FlashLeader() override;
    Task<> PlaySkillCutinAnimation() override;
    Task<> PlaySkillVoice(bool isPartner) override;
    void PlaySpSkillComboAnimation(std::uint32_t comboCount) override;
    void PlaySpMaxVibration() override;
    Task<> PlayGimmickVoice(std::string_view cue) override;

    bool vibratesWhenFull = true; ///< As the player has set it.

private:
    const Ref<Announcement> announcement;
    const Ref<PuzzleHud> hud;
    const Ref<PuzzlePuppetCharacter> leader;
};

} // namespace k7n::Puzzle
