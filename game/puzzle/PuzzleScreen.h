#pragma once

#include "game/puzzle/rules/PuzzleScreen.h"

namespace k7n::Puzzle {

/// Hands what a play wants to show to the parts of the screen.
class PuzzleScreen final : public IPuzzleScreen
{
public:
    void PlayPuzzleSE(std::string_view cue) override;
};

} // namespace k7n::Puzzle
