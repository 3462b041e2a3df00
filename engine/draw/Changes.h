#pragma once

#include "engine/draw/Sights.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// A thing in a picture: the look is another one whenever it would be drawn in another way.
struct Shown
{
    std::uint64_t look = 0;
    Rect place;
    bool operator==(const Shown&) const = default;
};

/// What can be seen of these sights, each thing with its place in the picture.
void ListShown(std::span<const Sight> sights, const DrawOrder& order, Vec2 pictureSize,
               std::vector<Shown>& list);

/// The part of a picture outside of which two lists show the same, in whole pixels.
Rect DifferingPart(std::span<const Shown> before, std::span<const Shown> now);

} // namespace engine
