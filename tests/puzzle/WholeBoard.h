#pragma once

#include "game/puzzle/rules/play/PieceManager.h"

namespace k7n::Puzzle {

/// Everything that must hold at any moment, whatever has happened.
void ExpectWholeBoard(const PieceManager& board);

} // namespace k7n::Puzzle
