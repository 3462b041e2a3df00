#pragma once

#include "engine/draw/Texture.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace cast {

/// What of a character is seen.
enum class Portrait
{
    Bust,    ///< From the chest up, for lists, tips and profiles.
    Quiet,   ///< The same with closed lips.
    Clothes, ///< From the neck down, without the head.
    Calm,    ///< From the hips up, with closed lips.
    Cheer    ///< The same with a hand in the air, and a laugh.
};

/// 380 x 600 units, two pixels each. With a shrinking of 2 or 4 it has as many times fewer pixels across and
/// down. Everybody smiles, unless an expression of the model is named.
engine::Bitmap MakePortrait(std::uint32_t id, int costume = 1, int shrinking = 1,
                            Portrait view = Portrait::Bust, std::string_view expression = {});

/// An SVG text whose images "cast:13" are these portraits; "cast:13_2/4" is in the second costume, shrunk to
/// a quarter, "cast:13_2/4-clothes" shows what it is, "cast:13_2-cheer" who is glad about it, and
/// "cast:13-quiet" or, from further away, "cast:13-calm" who listens. "cast:13-exp_tease01" and
/// "cast:13-exp_tease01-quiet" have one of the model's expressions. `<image href="small:13_2 Wave 0.4"
/// .../>` is the small figure in a pose (`SmallFigureSvg`), 352 x 440 units, and may reach out of them. Any
/// thread.
std::string WithPortraits(std::string svg);

} // namespace cast
