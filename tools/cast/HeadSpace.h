#pragma once

#include "tools/cast/Parts.h"

/// How what lies on a head moves with it.
namespace cast {

/// A rounded surface in front of the paper, or a flat one before or behind it, on which something lies.
struct Surface
{
    float depth = 0; ///< Of its foremost point over its rim.
    float rim = 0;   ///< Of the rim before the head's axis.
    Vec2 radius{84, 118};
    Vec2 centre{0, -4};

    float At(Vec2 p) const
    {
        const Vec2 part{(p.x - centre.x) / radius.x, (p.y - centre.y) / radius.y};
        return rim + depth * std::max(0.0F, 1 - part.x * part.x - part.y * part.y);
    }
};
constexpr Surface FaceSurface{58, 5};
constexpr Surface NoseSurface{58, 15};
constexpr Surface GlassesSurface{56, 13};
constexpr Surface HairSurface{64, 4, {112, 170}, {0, -10}};
constexpr Surface OrnamentSurface{64, 9, {112, 170}, {0, -10}};
constexpr Surface HeadphoneSurface{0, -2};
constexpr Surface EarSurface{0, -8};
constexpr Surface BehindSurface{0, -22};

/// Turns a layer with the head: as far as it lies in front, it moves along.
void Turn(const Figure& figure, Layer& layer, const Surface& surface);
/// The tips of hair swing most.
void Sway(const Figure& figure, Layer& layer, std::string_view parameter, float root, float length,
          float reach);

void DrawHairShadow(Figure& figure, const Outline& face);
void DrawFringe(Figure& figure);

} // namespace cast
