#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace k7n {

/// "#RRGGBB": `t` of the way from one colour to the other.
std::string MixColors(std::string_view from, std::string_view to, double t);

/// A character's own colour.
std::string ThemeColor(std::uint32_t character);

struct FigurePlace
{
    double x = 0; ///< Of the middle of the face.
    double y = 0;
    double scale = 1; ///< 1: a head about 180 units wide.
    int costume = 1;
    std::string_view pose = "Idle_Loop 0"; ///< Of small figures, as `cast::WithPortraits` knows them.
};
/// One of the cast of 21 from the chest up: part of an SVG text for `cast::WithPortraits`.
std::string FigureSvg(std::uint32_t character, const FigurePlace& place);

/// The small figure, standing.
std::string SmallFigureSvg(std::uint32_t character, const FigurePlace& place);

/// What one of them wears, from the neck down: as wide as the picture, from its upper edge.
std::string ClothesSvg(std::uint32_t character, int costume, int width);

} // namespace k7n
