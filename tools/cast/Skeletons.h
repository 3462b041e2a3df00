#pragma once

#include "engine/core/Values.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace cast {

/// The file of a small jointed character by its name, such as "akane_mini_2", or of a thing that moves by
/// itself and that somebody may hold: "bg003_balloon_01". Empty for anything else.
engine::Bytes MakeSkeleton(std::string_view name);

/// A small character, standing on y = 258 with its face about (0, 0): part of an SVG text. A pose is a moment
/// of an animation, "Wave 0.4", or says what is moved: "Head.angle 5, ArmL.angle 120, eyes smile".
std::string SmallFigureSvg(std::uint32_t id, int costume, std::string_view pose);

} // namespace cast
