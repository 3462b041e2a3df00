#pragma once

#include "tools/cast/Look.h"
#include "tools/cast/Sketch.h"

#include <string_view>
#include <vector>

/// How the cast wear their hair.
namespace cast {

/// Tresses are lines from the root to the tip; widths are their greatest. What stands "both" is there on
/// either side of the face.
struct Hairdo
{
    std::string_view behind;      ///< The right half of the volume behind the head.
    std::string_view hangingBoth; ///< Tresses on that volume and out of it.
    float hangingWidth;
    std::string_view tufts; ///< Tresses that stand off the head.
    float tuftWidth;
    std::string_view tail; ///< Tresses that are tied together on one side.
    float tailWidth;
    std::string_view fringe;    ///< Locks: two roots and the tip of each.
    std::string_view sidesBoth; ///< Tresses before the ears and the shoulders.
    float sideWidth;
    std::string_view stray; ///< Thin tresses on top of all.
    std::string_view ribbon;
    std::string_view flower; ///< Where its middle is.
};
Hairdo HairdoOf(std::uint32_t id);

/// The same for small figures, from back to front.
struct HairPiece
{
    Outline outline;
    Color color;
    Color line = {0, 0, 0, 0}; ///< Around it, if it has one.
};
std::vector<HairPiece> SmallHairBehind(const Look& look);
std::vector<HairPiece> SmallHairInFront(const Look& look);

} // namespace cast
