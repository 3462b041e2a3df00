/*
 * Reads colours from text and reduces a turn in space to a flat transform. The parser takes either
 * a name, in upper or lower case, or a hash with 3, 4, 6 or 8 hex digits, and writes its result
 * only once the whole text has proved valid. The transform keeps just the part of the rotation
 * that shows in the plane.
 */
#include "engine/math/Math.h"

#include <array>
#include <cctype>
#include <string>
#include <utility>

namespace engine {

namespace {

constexpr std::array<std::pair<std::string_view, std::uint32_t>, 18> Names{{
    {"black", 0x000000},
    {"blue", 0x0000FF},
    {"brown", 0xA52A2A},
    {"cyan", 0x00FFFF},
    {"darkblue", 0x0000A0},
    {"fuchsia", 0xFF00FF},
    {"green", 0x008000},
    {"grey", 0x808080},
    {"lightblue", 0xADD8E6},
    {"lime", 0x00FF00},
    {"maroon", 0x800000},
    {"navy", 0x000080},
    {"olive", 0x808000},
    {"orange", 0xFFA500},
    {"purple", 0x800080},
    {"red", 0xFF0000},
    {"white", 0xFFFFFF},
    {"yellow", 0xFFFF00},
}};

// Gives -1 for anything but a hex digit; the parser tells a bad character by that sign.
int HexDigit(char c)
{
    if (c >= '0' && c <= '9')
        return c - '0';
    const char lower = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

} // namespace

bool Color::TryParse(std::string_view text, Color& out)
{
    if (!text.starts_with('#')) {
        std::string lower(text);
        for (char& c : lower)
            c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        for (const auto& [name, rgb] : Names) {
            if (name == lower) {
                out = FromRgb(rgb);
                return true;
            }
        }
        return false;
    }
    text.remove_prefix(1);
    const bool isShort = text.size() == 3 || text.size() == 4;
    if (!isShort && text.size() != 6 && text.size() != 8)
        return false;
    // Alpha stays 1 when the text has only three parts.
    std::array<float, 4> parts{1, 1, 1, 1};
    const std::size_t step = isShort ? 1 : 2;
    for (std::size_t i = 0; i < text.size(); i += step) {
        const int high = HexDigit(text[i]);
        // In the short form `step` is 1, so both reads hit the same digit: "#F80" gives 255, 8 *
        // 16 + 8 = 136 and 0.
        const int low = HexDigit(text[i + step - 1]);
        if (high < 0 || low < 0)
            return false;
        parts[i / step] = static_cast<float>(high * 16 + low) / 255;
    }
    out = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

// Turned by 60 degrees about y alone, `cy` is 0.5 and `xx` half of `scale.x`: the thing shows at
// half its width.
Affine Affine::Make(Vec2 position, float angleX, float angleY, float angleZ, Vec2 scale)
{
    const float sx = std::sin(ToRadians(angleX)), cx = std::cos(ToRadians(angleX));
    const float sy = std::sin(ToRadians(angleY)), cy = std::cos(ToRadians(angleY));
    const float sz = std::sin(ToRadians(angleZ)), cz = std::cos(ToRadians(angleZ));
    // The upper left part of the rotation matrix Ry * Rx * Rz, seen from the front.
    return {(cy * cz + sy * sx * sz) * scale.x,
            cx * sz * scale.x,
            (-cy * sz + sy * sx * cz) * scale.y,
            cx * cz * scale.y,
            position.x,
            position.y};
}

} // namespace engine
