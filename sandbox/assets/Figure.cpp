#include "sandbox/assets/Figure.h"

#include "tools/cast/SkeletonSketch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <string>

namespace k7n {

namespace {

constexpr std::string_view Ink = "#14142B";
constexpr std::string_view White = "#FFFFFF";

std::string Path(std::string_view d, std::string_view fill, std::string_view more = {})
{
    return "<path d=\"" + std::string(d) + "\" fill=\"" + std::string(fill) + "\" " + std::string(more) +
           "/>";
}
std::string Line(std::string_view d, std::string_view color, const char* width)
{
    return Path(d, "none",
                "stroke-linecap=\"round\" stroke=\"" + std::string(color) + "\" stroke-width=\"" + width +
                    "\"");
}
std::string Ellipse(const char* cx, const char* cy, const char* rx, const char* ry, std::string_view fill,
                    const char* opacity = "1")
{
    return std::string("<ellipse cx=\"") + cx + "\" cy=\"" + cy + "\" rx=\"" + rx + "\" ry=\"" + ry +
           "\" fill=\"" + std::string(fill) + "\" opacity=\"" + opacity + "\"/>";
}

std::string Eye(bool isLeft, const std::string& theme)
{
    return std::string("<g transform=\"translate(") + (isLeft ? "-30" : "30") + " 8)\">" +
           Path("M-15 -8 Q0 -24 15 -8 Q17 12 0 19 Q-17 12 -15 -8Z", White) +
           Ellipse("0", "1", "11.5", "16", MixColors(theme, Ink, 0.55)) +
           Ellipse("0", "8", "8.5", "8", MixColors(theme, White, 0.15)) +
           Ellipse("4", "-6", "4.6", "4.6", White) + Ellipse("-4", "9", "2.2", "2.2", White, "0.8") +
           Line(isLeft ? "M18 -4 Q0 -27 -17 -9" : "M-18 -4 Q0 -27 17 -9", "#2a1f3f", "5.5") + "</g>";
}

std::string Body(const std::string& dress)
{
    const std::string light = MixColors(dress, White, 0.5);
    return Path("M-58 126 C-128 142 -164 206 -176 430 L176 430 C164 206 128 142 58 126 C26 152 -26 152 -58 "
                "126Z",
                MixColors(dress, Ink, 0.5)) +
           Path(
               "M-58 126 C-98 136 -124 154 -138 190 L-34 430 L34 430 L138 190 C124 154 98 136 58 126 L0 236Z",
               dress) +
           Path("M-138 190 L-34 430 L-60 430 L-150 214Z M138 190 L34 430 L60 430 L150 214Z", light,
                "opacity=\"0.55\"") +
           Path("M-40 116 L0 222 L40 116 C18 134 -18 134 -40 116Z", "#F7F5FF") +
           Path("M-8 176 L8 176 L14 258 L0 282 L-14 258Z", light);
}

std::string Face(std::string_view skin, const std::string& theme, std::string_view brows, bool isSmiling)
{
    const std::string mouth = isSmiling ? Path("M-14 52 Q0 56 14 52 Q10 72 0 72 Q-10 72 -14 52Z", "#a33a55") +
                                              Path("M-7 66 Q0 61 7 66 Q4 72 0 72 Q-4 72 -7 66Z", "#ff9ab0")
                                        : Line("M-11 55 Q0 64 12 54", "#8a3a50", "4.4");
    return Path("M-21 70 L21 70 L28 124 C14 140 -14 140 -28 124Z", MixColors(skin, "#a05a6a", 0.3)) +
           Path("M-68 -24 C-70 36 -44 74 -12 92 Q0 98 12 92 C44 74 70 36 68 -24 C64 -74 40 -92 0 -92 C-40 "
                "-92 -64 "
                "-74 -68 -24Z",
                skin) +
           Eye(true, theme) + Eye(false, theme) +
           Line("M-46 -27 Q-32 -38 -16 -31 M16 -31 Q32 -38 46 -27", brows, "5") +
           Line("M-2 32 Q2 37 6 34", MixColors(skin, "#a04a4a", 0.45), "3.4") + mouth +
           Ellipse("-47", "36", "12", "6", "#ff6f9c", "0.32") +
           Ellipse("47", "36", "12", "6", "#ff6f9c", "0.32");
}

std::string Accessory(const cast::Look& look, const std::string& light)
{
    switch (look.accessory) {
    case cast::Accessory::Glasses:
        return "<g fill=\"none\" stroke=\"#2a1f3f\" stroke-width=\"5\"><circle cx=\"-30\" cy=\"8\" r=\"23\"/>"
               "<circle cx=\"30\" cy=\"8\" r=\"23\"/><path d=\"M-7 4 Q0 0 7 4\"/></g>";
    case cast::Accessory::Headphones:
        return Line("M-88 -10 C-92 -96 -52 -140 0 -140 C52 -140 92 -96 88 -10", light, "11") + "<g fill=\"" +
               light +
               "\"><rect x=\"-102\" y=\"-22\" width=\"28\" height=\"54\" rx=\"13\"/>"
               "<rect x=\"74\" y=\"-22\" width=\"28\" height=\"54\" rx=\"13\"/></g>";
    case cast::Accessory::Earring:
        return Path(cast::Earring, cast::Hex(cast::Mint));
    case cast::Accessory::Star:
        return Path(cast::Star, cast::Hex(cast::Gold));
    case cast::Accessory::None:
        break;
    }
    return {};
}

} // namespace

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
    const cast::Look look = cast::LookOf(character);
    const std::string theme = ThemeColor(character);
    const std::string hair = cast::Hex(look.hair);
    const std::string darkHair = MixColors(hair, Ink, 0.42);
    char head[96];
    std::snprintf(head, sizeof head, "<g transform=\"translate(%.1f %.1f) scale(%.3f)\">", place.x, place.y,
                  place.scale);
    return head + Path(look.cut->behind, darkHair) +
           Body(place.dress.empty() ? theme : std::string(place.dress)) +
           Face(cast::Hex(look.skin), theme, darkHair, place.isSmiling) + Path(look.cut->front, hair) +
           Path(cast::HairLight, MixColors(hair, White, 0.35), "opacity=\"0.9\"") +
           Accessory(look, MixColors(theme, White, 0.5)) + "</g>";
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
    const std::string glow = MixColors(light, White, 0.25);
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
