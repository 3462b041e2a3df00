#pragma once

#include "engine/draw/Texture.h"

#include <string_view>

namespace engine {

/// Draws an SVG text with this many pixels for each of its units. Throws with the reason. Any thread. For the
/// build and for servers: the app itself ships pixels.
Bitmap DrawSvg(std::string_view svg, float pixelsPerUnit);

/// The size that the text gives itself, in its units.
Vec2 SvgSize(std::string_view svg);

} // namespace engine
