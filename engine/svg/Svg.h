#pragma once

#include "engine/draw/Texture.h"

#include <filesystem>
#include <string_view>

namespace engine {

/// Draws an SVG text with this many pixels for each of its units. Throws with the reason. Any thread. For the
/// build and for servers: the app itself ships pixels. A text that comes from a file may show others that lie
/// beside it.
Bitmap DrawSvg(std::string_view svg, float pixelsPerUnit, const std::filesystem::path& file = {});

/// Draws only `part`, which is measured in the text's units from its upper left corner. The picture is as
/// wide as told, and as high as the part then is.
Bitmap DrawSvgPart(std::string_view svg, const Rect& part, int width);

/// The size that the text gives itself, in its units.
Vec2 SvgSize(std::string_view svg);

} // namespace engine
