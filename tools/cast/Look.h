#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string>
#include <string_view>

/// How the sample cast of 21 looks. Both forms of a character, the large one and the small one, are cut from
/// the same paper. Shapes are paths in a space of their own: x to the right, y downwards, the face about (0,
/// 0) and 190 units high.
namespace cast {

enum class Bottom
{
    Skirt,
    Trousers,
    Shorts
};

/// The one thing to know somebody by.
enum class Accessory
{
    None,
    Glasses,
    Headphones,
    Earring,
    Star
};

struct Look
{
    std::uint32_t id = 0;
    std::string_view name; ///< With which the files begin.
    engine::Color theme;
    engine::Color skin;
    engine::Color hair;
    engine::Color eyes;
    Accessory accessory = Accessory::None;
    Bottom bottom = Bottom::Skirt;
    /// The face, as paths: `people.txt` tells which is what.
    std::string_view lids;
    std::string_view jaw;
    std::string_view brows;
    std::string_view nose;
    std::string_view dots;
    float mouth = 1;   ///< Its width.
    float eyeTilt = 0; ///< Degrees; outer corners up.
    float height = 1;
    float build = 1; ///< The body's width.

    bool IsMan() const { return bottom == Bottom::Trousers; }
};

/// Ids from 1 on.
constexpr std::uint32_t CastSize = 21;
Look LookOf(std::uint32_t id);
/// From a file's name, which begins with that of the character or of the family: "akane_1", "hiura_terminal".
/// 0 for nobody.
std::uint32_t FindId(std::string_view fileName);

constexpr engine::Color Ink = engine::Color::FromRgb(0x14142B);
constexpr engine::Color Line = engine::Color::FromRgb(0x2A1F3F);
constexpr engine::Color White = engine::Color::FromRgb(0xFFFFFF);
constexpr engine::Color Paper = engine::Color::FromRgb(0xF7F5FF);
constexpr engine::Color Mint = engine::Color::FromRgb(0x33FFCC);
constexpr engine::Color Gold = engine::Color::FromRgb(0xFFE38A);

/// With that part of ink in it.
constexpr engine::Color Dark(const engine::Color& color, float part)
{
    return engine::Lerp(color, Ink, part);
}

/// The outline of the face.
std::string FaceOf(const Look& look);
constexpr std::string_view Star =
    "M28 -79 L44 -89 L46 -70 L63 -62 L46 -54 L44 -35 L28 -45 L10 -40 L17 -57 L10 -74Z";
constexpr std::string_view Earring = "M-70 42 L-63 55 L-70 68 L-77 55Z";

} // namespace cast
