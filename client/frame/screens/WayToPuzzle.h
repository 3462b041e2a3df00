#pragma once

#include "engine/core/Task.h"

#include <string>

namespace k7n {

namespace Puzzle {
struct PuzzleSceneDataPack;
}

/// The screen of that team and the choice of supporters close behind the curtain, so that the way back from
/// the puzzle leads to what had opened them, and nobody sees that on the way there.
engine::Task<> LeaveTeamForPuzzle(std::string teamScene, Puzzle::PuzzleSceneDataPack pack);

} // namespace k7n
