#include "game/puzzle/PuzzleScreen.h"

#include "client/media/AudioManager.h"

#include <algorithm>

namespace k7n::Puzzle {

Task<> PuzzleScreen::PlayTargetAnimation()
{
    return announcement->Show("MISSION", "目標を達成しよう", 1.4F);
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

void PuzzleScreen::PlayPuzzleSE(std::string_view cue)
{
    AudioManager::Instance->PlaySE("puzzle_general_se", cue);
}

} // namespace k7n::Puzzle
