#pragma once

#include "engine/math/Math.h"

#include <string_view>

namespace engine {

/// Reads a colour as scene files write it: a name of `palette.xml`, a web colour ("#33FFCC"), or either with
/// its opacity behind it ("mint 40%").
bool TryReadColor(std::string_view text, Color& out);

/// A colour of the palette by its name; a name that is not there is logged, and gives a glaring pink.
Color PaletteColor(std::string_view name);

/// Forgets the palette, so that its file is read again.
void ClearPalette();

} // namespace engine
