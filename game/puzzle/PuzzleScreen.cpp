#include "game/puzzle/PuzzleScreen.h"

#include "client/media/AudioManager.h"

namespace k7n::Puzzle {

void PuzzleScreen::PlayPuzzleSE(std::string_view cue)
{
    AudioManager::Instance->PlaySE("puzzle_general_se", cue);
}

} // namespace k7n::Puzzle
