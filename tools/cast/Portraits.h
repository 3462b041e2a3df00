#pragma once

#include "engine/draw/Texture.h"

#include <cstdint>
#include <string>

namespace cast {

/// A character from the chest up, for lists, tips and profiles: 380 x 600 units, two pixels each.
engine::Bitmap MakePortrait(std::uint32_t id);

/// An SVG text whose images "cast:13" are these portraits.
std::string WithPortraits(std::string svg);

} // namespace cast
