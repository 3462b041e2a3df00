#include "game/puzzle/PuzzleScreen.h"

#include "client/media/AudioManager.h"
#include "client/media/VibrationUtil.h"
#include "engine/core/Container.h"
#include "game/puzzle/screen/PuzzleHud.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"

#include <algorithm>

namespace k7n::Puzzle {

Task<> PuzzleScreen::PlayTargetAnimation()
{
    return hud->PlayTargetAnimation();
}

void PuzzleScreen::PlayReadyAnimation(float seconds)
{
    announcement->Show("READY", "", std::max(seconds, 1.0F)).Forget();
}

Task<> PuzzleScreen::PlayFinishAnimation()
{
    PlayPuzzleSE("stage_clear");
    return announcement->Show("CLEAR!", "", 1.6F);
}

Task<> PuzzleScreen::PlayFailureAnimation()
{
    PlayPuzzleSE("gameover");
    return announcement->Show("GAME OVER", "", 1.8F);
}

void PuzzleScreen::PlayHighScoreAnimation()
{
    PlayPuzzleSE("highscore");
}

void PuzzleScreen::PlayPreCameraMoveAnimation()
{
    announcement->Show("NEXT STAGE", "次の場所へ", 1.6F).Forget();
}

void PuzzleScreen::PlayShuffleAnimation()
{
    announcement->Show("SHUFFLE", "", 1.2F).Forget();
}

void PuzzleScreen::ShowSessionResultWord(PuzzleVoiceType word)
{
    hud->ShowSessionResultWord(word);
}

void PuzzleScreen::HideSessionResultWord()
{
    hud->HideSessionResultWord();
}

void PuzzleScreen::PlayFeverAnimation()
{
    announcement->Show("FEVER!", "", 1).Forget();
}

void PuzzleScreen::PlayVoiceAndAnimation(PuzzleVoiceType type)
{
    leader->PlayVoiceAndAnimation(type).Forget();
}

void PuzzleScreen::AllowToPlayVoice(bool allow)
{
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
    return hud->PlayGimmickVoice(std::string(cue));
}

void PuzzleScreen::PlayPuzzleSE(std::string_view cue)
{
    AudioManager::Instance->PlaySE("puzzle_general_se", cue);
}

} // namespace k7n::Puzzle
