#pragma once

#include "engine/draw/Texture.h"

#include <string_view>

namespace engine {

/// One of the built-in shapes, white and painted when first used; or else a picture of the app.
Own<Sprite> ParticlePicture(std::string_view name);

} // namespace engine
