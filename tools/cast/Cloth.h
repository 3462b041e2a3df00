#pragma once

#include "tools/cast/Look.h"

namespace cast {

enum class Costume
{
    Uniform = 1,
    Evening,
    Coat
};
/// By the number with which a file's name ends; others wear the uniform.
Costume CostumeOf(std::string_view fileName);

/// The colours of what somebody wears.
struct Cloth
{
    engine::Color coat;
    engine::Color trim;   ///< Lapels, cuffs.
    engine::Color accent; ///< Tie, sash, buttons.
    engine::Color below;  ///< Skirt or trousers.
    engine::Color shoes;
};
Cloth ClothOf(const Look& look, Costume costume);

/// What a colour of cloth becomes in the shade: no grey.
engine::Color Shaded(const engine::Color& color, float part);

} // namespace cast
