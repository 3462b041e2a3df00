#pragma once

#include "engine/draw/Texture.h"

#include <cstdint>
#include <string>

namespace cast {

/// What of a character is seen.
enum class Portrait
{
    Bust,   ///< From the chest up, for lists, tips and profiles.
    Clothes ///< From the neck down, without the head.
};

/// 380 x 600 units, two pixels each. With a shrinking of 2 or 4 it has as many times fewer pixels across and
/// down.
engine::Bitmap MakePortrait(std::uint32_t id, int costume = 1, int shrinking = 1,
                            Portrait view = Portrait::Bust);

/// An SVG text whose images "cast:13" are these portraits; "cast:13_2/4" is in the second costume, shrunk to
/// a quarter, and "cast:13_2/4-clothes" shows what it is. Any thread.
std::string WithPortraits(std::string svg);

} // namespace cast
