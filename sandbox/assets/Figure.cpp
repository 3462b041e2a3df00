#include "sandbox/assets/Figure.h"

#include "tools/cast/SkeletonSketch.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <string>

namespace k7n {

std::string MixColors(std::string_view from, std::string_view to, double t)
{
    const auto part = [](std::string_view color, int place) {
        return std::stoi(std::string(color.substr(static_cast<std::size_t>(place * 2 + 1), 2)), nullptr, 16);
    };
    std::array<int, 3> mixed{};
    for (int i = 0; i < 3; ++i)
        mixed[static_cast<std::size_t>(i)] =
            static_cast<int>(std::lround(part(from, i) + (part(to, i) - part(from, i)) * t));
    char text[8];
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
    const int shrinking = width * 4 <= PixelsAcross ? 4 : width * 2 <= PixelsAcross ? 2 : 1;
    char svg[160];
    std::snprintf(svg, sizeof svg,
                  "<image href=\"cast:%u_%d/%d\" x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\"/>",
                  character, place.costume, shrinking, place.x - FaceX * place.scale,
                  place.y - FaceY * place.scale, width, width * 600 / 380);
    return svg;
}

std::string CitySvg(int width, int height, std::string_view light, std::uint32_t seed)
{
    const auto box = [](double x, double y, double w, double h, std::string_view fill) {
        char text[160];
        std::snprintf(text, sizeof text,
                      "<rect x=\"%.0f\" y=\"%.0f\" width=\"%.0f\" height=\"%.0f\" fill=\"%s\"/>", x, y, w, h,
                      std::string(fill).c_str());
        return std::string(text);
    };
    const std::string glow = MixColors(light, "#FFFFFF", 0.25);
    std::string svg = "<defs><linearGradient id=\"sky\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"" +
                      MixColors("#1c1650", light, 0.08) + "\"/><stop offset=\"0.55\" stop-color=\"" +
                      MixColors("#43308f", light, 0.3) + "\"/><stop offset=\"1\" stop-color=\"" +
                      MixColors("#a24fae", light, 0.6) + "\"/></linearGradient></defs>" +
                      box(0, 0, width, height, "url(#sky)");
    std::uint32_t state = seed * 2654435761U + 1;
    const auto random = [&](double limit) {
        state = state * 1664525U + 1013904223U;
        return (state >> 8) * limit / (1U << 24);
    };
    for (int i = 0; i < 60; ++i)
        svg += "<circle cx=\"" + std::to_string(random(width)) + "\" cy=\"" +
               std::to_string(random(height * 0.5)) + "\" r=\"" + std::to_string(1 + random(height * 0.003)) +
               "\" fill=\"#fff\" opacity=\"0.5\"/>";
    const double unit = height / 9.0;
    for (double x = -unit / 2; x < width; x += unit * 0.62) {
        const double tall = unit * (1.6 + random(3.2));
        const double wide = unit * (0.5 + random(0.5));
        svg += box(x, height - tall, wide, tall, "#241b5c");
        for (double y = height - tall + unit * 0.15; y < height; y += unit * 0.34)
            svg += box(x + unit * 0.1, y, wide - unit * 0.2, unit * 0.1,
                       random(1) < 0.3 ? MixColors("#ffd98a", glow, 0.2) : std::string("#4d3da3"));
    }
    for (double x = -unit / 3; x < width; x += unit * 0.95)
        svg += box(x, height - unit * (0.5 + random(1.3)), unit * 1.5, height, "#15103f");
    return svg;
}

} // namespace k7n
