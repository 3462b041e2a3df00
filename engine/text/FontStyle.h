#pragma once

#include "engine/math/Math.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// How letters are painted: face colour or gradient, outline and shadow, from the files under `fontstyles/`.
/// Labels and the tag <material=...> name it. Lengths are fractions of the font size, so that a style suits
/// every size. Nothing is drawn further than 0.16 from a letter, not counting the shadow's offset.
struct FontStyle
{
    std::string name;
    Color top{1, 1, 1, 1}; ///< Multiplied by the text's own colour, as are the two below.
    Color middle{1, 1, 1, 1};
    Color bottom{1, 1, 1, 1};
    float middleAt = 0.5F; ///< How far down the letters the middle colour stands.
    float dilate = 0;      ///< Makes the strokes wider.
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset; ///< The y axis points up.
    float shadowSoftness = 0;

    /// A name may carry the font that it once belonged to: "NotoSansJP-Medium_Green" is the style "Green".
    /// Capitals don't count. Unknown names are logged once and give plain white.
    static const FontStyle& Find(std::string_view name);
};

/// Tags under one name, for <style=...> and for whole labels: headings, links, quotes.
struct TextStyle
{
    std::string name;
    std::vector<std::pair<std::string, std::string>> tags; ///< Their names and values.

    /// None for an unknown name.
    static const TextStyle* Find(std::string_view name);
};

} // namespace engine
