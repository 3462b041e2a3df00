#pragma once

#include "engine/draw/Graphic.h"

namespace k7n::Puzzle {

/// Gives a graphic a shader of the puzzle's, for itself alone.
inline engine::Own<engine::Material> Paint(engine::Graphic& graphic, std::string_view shader)
{
    const auto material = engine::Material::Make(shader);
    graphic.SetMaterial(material);
    return material;
}

} // namespace k7n::Puzzle
