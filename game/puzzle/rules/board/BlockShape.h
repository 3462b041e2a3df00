#pragma once

#include <cstdint>

namespace k7n::Puzzle {

/// Which neighbours of a piece belong to the same waiting block.
enum class BlockPieceAdjoiningType : std::uint8_t
{
    None,
    One,
    Two,
    TwoSplit,
    ThreeExceptRight,
    ThreeExceptLeft,
    Four
};

/// One of the 13 forms of a piece within its block, and how it lies: mirrored upside down, then turned by
/// quarters to the left.
struct BlockShape
{
    int index = -1; ///< -1 outside of all blocks.
    int rotation = 0;
    bool isMirrored = false;

    BlockPieceAdjoiningType AdjoiningType() const;
    enum class Side : std::uint8_t
    {
        Right,
        Up,
        Left,
        Down
    };
    /// Whether the block ends on this side of the piece. Outside of all blocks every side does.
    bool EndsAt(Side side) const;

    /// Which cells around a piece hold pieces of its block.
    struct Neighbours
    {
        bool up, left, right, down;
        bool upperLeft, upperRight, lowerLeft, lowerRight;
    };
    static BlockShape Of(const Neighbours& neighbours);
};

} // namespace k7n::Puzzle
