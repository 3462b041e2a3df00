/*
 * Reduces the eight cells around a piece to a form, a rotation and a mirroring, and tells from
 * these alone where the block ends. `Of` counts the four direct neighbours and hands over to one
 * function for each number from two to four, which also looks at the corners. `EndsAt` goes the
 * other way: it turns the side back and asks what the unturned form has there. The indices given
 * out here must match the table in `AdjoiningType`.
 */
#include "game/puzzle/rules/board/BlockShape.h"

#include <array>

namespace k7n::Puzzle {

namespace {

/// `corner` says whether the cell between the two neighbours belongs to the block too.
BlockShape Two(const BlockShape::Neighbours& n)
{
    // Opposite neighbours share no corner, so they are sorted out first; the last return relies on
    // only up and right being left.
    if (n.up && n.down)
        return {1, 0};
    if (n.left && n.right)
        return {1, 1};
    if (n.up && n.left)
        return {n.upperLeft ? 2 : 3, 0};
    if (n.down && n.left)
        return {n.lowerLeft ? 2 : 3, 1};
    if (n.down && n.right)
        return {n.lowerRight ? 2 : 3, 2};
    return {n.upperRight ? 2 : 3, 3};
}

/// The shape is drawn for a missing neighbour on the right; the corners are those on the other side.
BlockShape Three(const BlockShape::Neighbours& n)
{
    struct Side
    {
        bool first, second;
        int full, other;
        bool isFirstMirrored;
    };
    // Each row holds the two corners, the rotation for form 4, that for forms 5 and 6, and which
    // corner means mirrored. Forms 5 and 6 lack the left neighbour when unturned, hence the two
    // quarters between the rotations.
    const Side side = !n.up      ? Side{n.lowerLeft, n.lowerRight, 1, 3, true}
                      : !n.down  ? Side{n.upperLeft, n.upperRight, 3, 1, false}
                      : !n.right ? Side{n.upperLeft, n.lowerLeft, 0, 2, true}
                                 : Side{n.upperRight, n.lowerRight, 2, 0, false};
    if (side.first && side.second)
        return {4, side.full};
    if (!side.first && !side.second)
        return {6, side.other};
    return {5, side.other, side.first == side.isFirstMirrored};
}

/// By the corners that belong to the block: upper left, upper right, lower left, lower right.
BlockShape Four(const BlockShape::Neighbours& n)
{
    constexpr std::array<BlockShape, 16> Shapes{{{12, 0},
                                                 {11, 2},
                                                 {11, 1},
                                                 {9, 2},
                                                 {11, 3},
                                                 {9, 3},
                                                 {10, 1},
                                                 {8, 3},
                                                 {11, 0},
                                                 {10, 0},
                                                 {9, 1},
                                                 {8, 2},
                                                 {9, 0},
                                                 {8, 0},
                                                 {8, 1},
                                                 {7, 0}}};
    // With all corners but the upper left one the index is 4 + 2 + 1 = 7, which gives form 8
    // turned by 3.
    const int corners = n.upperLeft * 8 + n.upperRight * 4 + n.lowerLeft * 2 + n.lowerRight;
    return Shapes[static_cast<std::size_t>(corners)];
}

} // namespace

BlockShape BlockShape::Of(const Neighbours& n)
{
    switch (n.up + n.left + n.right + n.down) {
    case 1:
        return {0, n.down ? 0 : n.right ? 1 : n.up ? 2 : 3};
    case 2:
        return Two(n);
    case 3:
        return Three(n);
    case 4:
        return Four(n);
    default:
        return {};
    }
}

BlockPieceAdjoiningType BlockShape::AdjoiningType() const
{
    using enum BlockPieceAdjoiningType;
    // Forms 0 to 6 in order; those from 7 on all have four neighbours and differ only in their
    // corners.
    constexpr std::array Types{One, TwoSplit, Two, Two, ThreeExceptRight, ThreeExceptLeft, ThreeExceptLeft};
    if (index < 0)
        return None;
    return index < static_cast<int>(Types.size()) ? Types[static_cast<std::size_t>(index)] : Four;
}

// `isMirrored` doesn't matter here: `Of` mirrors only form 5, and upside down its missing left
// side stays on the left. A sole neighbour on the right has rotation 1, so Right becomes (0 - 1 +
// 4) % 4 = 3, the one side where form 0 doesn't end.
bool BlockShape::EndsAt(Side side) const
{
    // The side as it was before the form was turned.
    switch (const int from = (static_cast<int>(side) - rotation + 4) % 4; AdjoiningType()) {
        using enum BlockPieceAdjoiningType;
    case None:
        return true;
    case One:
        return from != 3;
    case Two:
        return from == 0 || from == 3;
    case TwoSplit:
        return from == 0 || from == 2;
    case ThreeExceptRight:
        return from == 0;
    case ThreeExceptLeft:
        return from == 2;
    case Four:
        return false;
    }
    return true;
}

} // namespace k7n::Puzzle
