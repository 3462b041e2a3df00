#pragma once

#include "engine/math/Math.h"
#include "game/puzzle/rules/board/StageMap.h"

#include <vector>

namespace k7n::Puzzle {

/// A piece of the frame around the usable cells.
struct MazeTile
{
    enum class Kind
    {
        Edge,
        Corner,      ///< Around a cell that is only reached diagonally, and outside of the board.
        InnerCorner, ///< Two sides of a cell that is cut out.
        ThreeSides,
        Closed
    };
    Kind kind = Kind::Edge;
    engine::Vec2 position; ///< In cells.
    float angle = 0;       ///< Degrees, to the left.
};

std::vector<MazeTile> FrameOf(const StageMap& map);

} // namespace k7n::Puzzle
