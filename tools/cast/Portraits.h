#pragma once

#include "engine/draw/Texture.h"

#include <cstdint>
#include <string>

namespace cast {

/// A character from the chest up, for lists, tips and profiles: 380 x 600 units, two pixels each. With a
/// shrinking of 2 or 4 it has as many times fewer pixels across and down.
engine::Bitmap MakePortrait(std::uint32_t id, int costume = 1, int shrinking = 1);

/// An SVG text whose images "cast:13" are these portraits; "cast:13_2/4" is in the second costume, shrunk to
/// a quarter. Any thread.
std::string WithPortraits(std::string svg);

} // namespace cast
