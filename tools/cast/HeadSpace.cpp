/*
 * Bends layers so that they follow the turning head and the swinging hair.
 */
#include "tools/cast/HeadSpace.h"

#include <cmath>

namespace cast {

void Turn(const Figure& figure, Layer& layer, const Surface& surface)
{
    constexpr float Most = 25;
    const float c = std::cos(engine::ToRadians(Most));
    const float s = std::sin(engine::ToRadians(Most));
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At("ParamAngleX", 30 * side)}, [&](Vec2 p) {
            // At 30, the middle of the face, 63 in front, moves about 26.6 sideways, while ears at
            // -8 shift 3.4 the other way.
            return Vec2{p.x * c + side * s * surface.At(p), p.y};
        });
        layer.Bend({figure.At("ParamAngleY", 30 * side)}, [&](Vec2 p) {
            return Vec2{p.x, surface.centre.y + (p.y - surface.centre.y) * (1 - (1 - c) * 0.6F) -
                                 side * s * 0.8F * surface.At(p)};
        });
    }
}

void Sway(const Figure& figure, Layer& layer, std::string_view parameter, float root, float length,
          float reach)
{
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At(parameter, side)}, [=](Vec2 p) {
            // Nothing above the root moves, and beyond 1.6 lengths the swing grows no further. At
            // one length it equals reach.
            const float part = std::clamp((p.y - root) / length, 0.0F, 1.6F);
            const float swing = std::pow(part, 1.6F) * reach;
            return Vec2{p.x + side * swing, p.y - swing * part * 0.12F};
        });
    }
}

} // namespace cast
