/*
 * Writes SVG image elements that stand for members of the cast; their href carries character and
 * costume, and a degree of shrinking or a pose, for `cast::WithPortraits`. Figures are placed by
 * the middle of the face: its offset within the picture, times the scale, is taken off the wanted
 * place. The colour helpers work on "#RRGGBB" texts.
 */
#include "sandbox/assets/Figure.h"

#include "tools/cast/SkeletonSketch.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <string>

namespace k7n {

std::string MixColors(std::string_view from, std::string_view to, double t)
{
    // The 1 steps over the '#': place 2, blue, starts at the sixth character.
    const auto part = [](std::string_view color, int place) {
        return std::stoi(std::string(color.substr(static_cast<std::size_t>(place * 2 + 1), 2)), nullptr, 16);
    };
    std::array<int, 3> mixed{};
    for (int i = 0; i < 3; ++i)
        mixed[static_cast<std::size_t>(i)] =
            static_cast<int>(std::lround(part(from, i) + (part(to, i) - part(from, i)) * t));
    char text[8];
    // The masks hold each part to two digits, but values beyond 255 wrap around, so `t` belongs
    // between 0 and 1. Halfway from 00 to ff is 127.5, rounded to 80.
    std::snprintf(text, sizeof text, "#%02x%02x%02x", mixed[0] & 0xff, mixed[1] & 0xff, mixed[2] & 0xff);
    return text;
}

std::string ThemeColor(std::uint32_t character)
{
    return character >= 1 && character <= cast::CastSize ? cast::Hex(cast::LookOf(character).theme)
                                                         : "#8F90C8";
}

std::string FigureSvg(std::uint32_t character, const FigurePlace& place)
{
    // The face lies in the portrait's upper part.
    constexpr double Width = 397;
    constexpr double FaceX = 196;
    constexpr double FaceY = 210;
    constexpr double PixelsAcross = 760;
    const double width = Width * place.scale;
    // Takes the smallest picture that still has enough pixels: scale 0.4 is about 159 wide and
    // gets 4, scale 0.5 gets 2, and scale 1 gets 1.
    const int shrinking = width * 4 <= PixelsAcross ? 4 : width * 2 <= PixelsAcross ? 2 : 1;
    char svg[160];
    std::snprintf(svg, sizeof svg,
                  "<image href=\"cast:%u_%d/%d\" x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\"/>",
                  character, place.costume, shrinking, place.x - FaceX * place.scale,
                  place.y - FaceY * place.scale, width, width * 600 / 380);
    return svg;
}

std::string SmallFigureSvg(std::uint32_t character, const FigurePlace& place)
{
    // The face lies at (176, 182) of 352 x 440 units.
    char svg[240];
    // The pose is a view and need not end in a zero, so its length is passed along.
    std::snprintf(svg, sizeof svg,
                  "<image href=\"small:%u_%d %.*s\" x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\"/>",
                  character, place.costume, static_cast<int>(place.pose.size()), place.pose.data(),
                  place.x - 176 * place.scale, place.y - 182 * place.scale, 352 * place.scale,
                  440 * place.scale);
    return svg;
}

std::string ClothesSvg(std::uint32_t character, int costume, int width)
{
    char svg[160];
    // In whole numbers the multiplication must come first: a width of 100 gives a height of 157,
    // while 600 / 380 alone would be 1.
    std::snprintf(svg, sizeof svg, "<image href=\"cast:%u_%d/2-clothes\" width=\"%d\" height=\"%d\"/>",
                  character, costume, width, width * 600 / 380);
    return svg;
}

} // namespace k7n
