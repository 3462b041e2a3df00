/*
 * Passes each wish of a play on to the part that fulfils it: the animations, the HUD, the leader's
 * figure or the audio. Methods that return a Task give back the part's own task, so the play can
 * wait for its end. The others return without waiting for what they set going.
 */
#include "game/puzzle/PuzzleScreen.h"

#include "client/media/AudioManager.h"
#include "client/media/VibrationUtil.h"
#include "engine/core/Container.h"
#include "game/puzzle/screen/PuzzleHud.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "game/puzzle/screen/ScreenAnimationController.h"

namespace k7n::Puzzle {

Task<> PuzzleScreen::PlayTargetAnimation()
{
    return hud->PlayTargetAnimation();
}

void PuzzleScreen::PlayReadyAnimation(float seconds)
{
    // Forget lets the animation run by itself, so the caller has to count the seconds on its own
    // if it wants to go on after them.
    animations->PlayReadyAnimation(seconds).Forget();
}

Task<> PuzzleScreen::PlayFinishAnimation()
{
    return animations->PlayFinishAnimation();
}

Task<> PuzzleScreen::PlayFailureAnimation()
{
    return animations->PlayFailureAnimation();
}

void PuzzleScreen::PlayHighScoreAnimation()
{
    // The setting is tested here, so the play can ask for the animation without knowing it.
    if (showsHighScore)
        animations->PlayHighScoreAnimation().Forget();
}

void PuzzleScreen::PlayPreCameraMoveAnimation()
{
    animations->PlayPreCameraMoveAnimation();
}

void PuzzleScreen::EndCameraMoveAnimation()
{
    animations->EndCameraMoveAnimation();
}

void PuzzleScreen::PlayShuffleAnimation()
{
    animations->PlayShuffleAnimation();
}

void PuzzleScreen::EndShuffleAnimation()
{
    animations->EndShuffleAnimation();
}

void PuzzleScreen::ShowSessionResultWord(PuzzleVoiceType word)
{
    animations->ShowSessionResultWord(word).Forget();
}

void PuzzleScreen::HideSessionResultWord()
{
    hud->HideSessionResultWord();
}

void PuzzleScreen::PlayFeverAnimation()
{
    animations->PlayFeverAnimation();
}

void PuzzleScreen::StopFeverAnimation()
{
    animations->StopFeverAnimation();
}

void PuzzleScreen::PlayVoiceAndAnimation(PuzzleVoiceType type)
{
    leader->PlayVoiceAndAnimation(type).Forget();
}

void PuzzleScreen::AllowToPlayVoice(bool allow)
{
    // Without a leader the call does nothing. StoryPuzzleController forbids the voice before a
    // story and allows it again afterwards.
    if (leader)
        leader->AllowToPlayVoice(allow);
}

/// The gauge bursts meanwhile.
Task<> PuzzleScreen::FlashLeader()
{
    return leader->Flash();
}

Task<> PuzzleScreen::PlaySkillCutinAnimation()
{
    return hud->PlaySkillCutinAnimation();
}

Task<> PuzzleScreen::PlaySkillVoice(bool isPartner)
{
    return hud->PlaySkillVoice(isPartner);
}

void PuzzleScreen::PlaySpSkillComboAnimation(std::uint32_t comboCount)
{
    hud->PlaySpSkillComboAnimation(comboCount);
}

void PuzzleScreen::PlaySpMaxVibration()
{
    if (vibratesWhenFull)
        hud->Scope()->Resolve<IVibrationUtil>().PlayPuzzleSpMaxVibration().Forget();
}

Task<> PuzzleScreen::PlayGimmickVoice(std::string_view cue)
{
    // A view doesn't own its characters, so the HUD is given a string made from them.
    return hud->PlayGimmickVoice(std::string(cue));
}

void PuzzleScreen::PlayPuzzleSE(std::string_view cue)
{
    // This is the sheet that PuzzleResourcePreloader::LoadAll adds by itself, so a cue has to come
    // from there.
    audio->PlaySE("puzzle_general_se", cue);
}

} // namespace k7n::Puzzle
