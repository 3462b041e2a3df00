#pragma once

#include "engine/core/Delegate.h"
#include "engine/draw/Texture.h"

namespace engine {

/// Lets a texture follow a film: `next` is asked for a new picture of the same size, or none, whenever the
/// texture is about to be seen. So a film that something covers costs nothing, and what comes into sight is
/// never old.
void ShowFilm(Texture& texture, Delegate<const Bitmap*()> next);

} // namespace engine
