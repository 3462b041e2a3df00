/*
 * Paints the built-in particle pictures and shares them as sprites. Each shape is a function that
 * tells how much light falls on a place, with x and y from -1 to 1 and y pointing up. `Paint`
 * samples it into the alpha of a white bitmap, and `ParticlePicture` finds the shape by name and
 * reuses the sprite or the bitmap where it can. The functions must stay within 0 to 1, as `Paint`
 * turns their average into a byte.
 */
#include "engine/anim/ParticleShapes.h"

#include <cmath>
#include <map>

namespace engine {

namespace {

struct Shape
{
    float (*light)(float x, float y); ///< How much there is at a place from -1 to 1.
    int side;                         ///< Pixels.
};

float Dot(float x, float y)
{
    return std::hypot(x, y) < 0.94F ? 1 : 0;
}
float Glow(float x, float y)
{
    // Squared for a soft falloff: halfway out, 0.25 is left.
    const float left = std::max(0.0F, 1 - std::hypot(x, y));
    return left * left;
}
float Ring(float x, float y)
{
    const float radius = std::hypot(x, y);
    if (radius > 0.96F)
        return 0;
    // A thin line that shines inwards.
    return radius > 0.93F ? 1 : 0.4F * std::pow(radius, 9.0F);
}
float Bokeh(float x, float y)
{
    const float radius = std::hypot(x, y);
    // Fades from full at a radius of about 0.84 to nothing at 0.98, while the line below makes the
    // rim brighter than the middle's 0.45.
    const float edge = std::clamp((0.98F - radius) * 7, 0.0F, 1.0F);
    return edge * (0.45F + 0.55F * std::pow(radius, 5.0F));
}
float Sparkle(float x, float y)
{
    // The roots bend the sides inwards between four tips: along an axis it reaches 0.94, along a
    // diagonal only about 0.24 in x and y.
    const float reach = std::sqrt(std::abs(x)) + std::sqrt(std::abs(y));
    return reach < 0.97F ? 1 : 0.5F * Glow(x, y);
}
float Star(float x, float y)
{
    // Folded into half of one of its five points, whose edge runs from the tip to the notch.
    constexpr float Part = std::numbers::pi_v<float> / 5;
    // `atan2(x, y)` measures from straight up, so one tip points upwards. Adding 11 parts keeps
    // the angle positive for `fmod` and puts the tips at 0 and the notches at `Part`.
    const float angle = std::abs(std::fmod(std::atan2(x, y) + 11 * Part, 2 * Part) - Part);
    const Vec2 tip{0.97F, 0};
    const Vec2 edge = Vec2{std::cos(Part), std::sin(Part)} * 0.52F - tip;
    const Vec2 from = Vec2{std::cos(angle), std::sin(angle)} * std::hypot(x, y) - tip;
    // The sign of the cross product tells the side of the edge; the centre gives 0 > -0.3 and so
    // lies inside.
    return edge.x * from.y > edge.y * from.x ? 1 : 0;
}
float Square(float x, float y)
{
    // A core reaching 0.7 with a rim of 0.24 around it, which rounds the corners.
    return std::hypot(std::max(std::abs(x) - 0.7F, 0.0F), std::max(std::abs(y) - 0.7F, 0.0F)) < 0.24F ? 1 : 0;
}
float Heart(float x, float y)
{
    const float side = std::abs(x) * 1.1F;
    // Lifts a circle the more, the further from the middle, which leaves a notch above and a point
    // below.
    const float up = y * 1.1F + 0.15F - 0.75F * std::sqrt(side);
    return side * side + up * up < 0.8F ? 1 : 0;
}

Bitmap Paint(Shape shape)
{
    constexpr int Parts = 4; // Each way in a pixel, for a smooth edge.
    const int side = shape.side;
    // All white and opaque at first; only the alpha is written below.
    Bitmap bitmap{side, side, std::vector<std::uint8_t>(static_cast<std::size_t>(side * side) * 4, 255)};
    for (int i = 0; i < side * side; ++i) {
        float light = 0;
        for (int part = 0; part < Parts * Parts; ++part) {
            const auto at = [&](int pixel, int step) {
                return (static_cast<float>(pixel) + (static_cast<float>(step) + 0.5F) / Parts) * 2 /
                           static_cast<float>(side) -
                       1;
            };
            // Rows of the bitmap run downwards, hence the minus for y.
            light += shape.light(at(i % side, part % Parts), -at(i / side, part / Parts));
        }
        // The half rounds to the nearest: 8 of 16 samples lit give 127.5 and so 128.
        bitmap.pixels[static_cast<std::size_t>(i) * 4 + 3] =
            static_cast<std::uint8_t>(light * 255 / (Parts * Parts) + 0.5F);
    }
    return bitmap;
}

} // namespace

Own<Sprite> ParticlePicture(std::string_view name)
{
    static const std::map<std::string_view, Shape> shapes{
        {"dot", {Dot, 64}},         {"glow", {Glow, 64}}, {"ring", {Ring, 256}},    {"bokeh", {Bokeh, 128}},
        {"sparkle", {Sparkle, 64}}, {"star", {Star, 64}}, {"square", {Square, 64}}, {"heart", {Heart, 64}}};
    struct Picture
    {
        Bitmap painted; ///< Kept for good: each tap of the player may need it again.
        Ref<Sprite> sprite;
    };
    static std::map<std::string_view, Picture> pictures;
    const auto shape = shapes.find(name);
    if (shape == shapes.end())
        return Sprite::Load(name);
    // The key is the name from `shapes`, which lasts, and not the caller's view, whose text may be
    // gone later.
    Picture& picture = pictures[shape->first];
    // While the sprite is still in use it is shared. Once it is gone, a new one is made from the
    // kept bitmap without painting again.
    if (picture.sprite)
        return Own<Sprite>(picture.sprite.Get());
    if (picture.painted.pixels.empty())
        picture.painted = Paint(shape->second);
    auto made = Sprite::Make(Texture::Make(picture.painted), std::string(name));
    picture.sprite = made;
    return made;
}

} // namespace engine
