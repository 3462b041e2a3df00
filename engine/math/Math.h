#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <string_view>

namespace engine {

struct Vec2
{
    float x = 0;
    float y = 0;

    constexpr bool operator==(const Vec2&) const = default;
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    float Length() const { return std::hypot(x, y); }
};

constexpr float Lerp(float a, float b, float t)
{
    return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t)
{
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t)};
}

/// A rectangle with its y axis pointing up: (x, y) is the lower left corner.
struct Rect
{
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Min() const { return {x, y}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x <= Right() && p.y >= y && p.y <= Top(); }
    constexpr Rect Intersection(const Rect& o) const
    {
        const float left = std::max(x, o.x);
        const float bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.0F, std::min(Right(), o.Right()) - left),
                std::max(0.0F, std::min(Top(), o.Top()) - bottom)};
    }
};

/// A colour with straight (not premultiplied) alpha, 0 to 1.
struct Color
{
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    static constexpr Color FromRgb(std::uint32_t rgb, float alpha = 1)
    {
        return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
                static_cast<float>(rgb & 255) / 255, alpha};
    }
    /// Reads "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or one of the common colour names.
    static bool TryParse(std::string_view text, Color& out);
};

constexpr Color Lerp(const Color& a, const Color& b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

/// Places a flat thing in the plane: turns, scales and moves. Depth only exists as an angle: a card that
/// turns about its upright axis gets narrower.
struct Affine
{
    float xx = 1, xy = 0; ///< where the x axis goes
    float yx = 0, yy = 1; ///< where the y axis goes
    float tx = 0, ty = 0;

    constexpr bool operator==(const Affine&) const = default;
    constexpr Vec2 Apply(Vec2 p) const { return {xx * p.x + yx * p.y + tx, xy * p.x + yy * p.y + ty}; }
    constexpr Vec2 ApplyVector(Vec2 v) const { return {xx * v.x + yx * v.y, xy * v.x + yy * v.y}; }
    /// First `inner`, then this.
    constexpr Affine operator*(const Affine& inner) const
    {
        const Vec2 ax = ApplyVector({inner.xx, inner.xy});
        const Vec2 ay = ApplyVector({inner.yx, inner.yy});
        const Vec2 t = Apply({inner.tx, inner.ty});
        return {ax.x, ax.y, ay.x, ay.y, t.x, t.y};
    }
    /// Something flattened to a line has no inverse; then every point maps to the origin.
    constexpr Affine Inverse() const
    {
        const float det = xx * yy - xy * yx;
        if (det == 0)
            return {0, 0, 0, 0, 0, 0};
        Affine inverse{yy / det, -xy / det, -yx / det, xx / det, 0, 0};
        const Vec2 t = inverse.ApplyVector({-tx, -ty});
        inverse.tx = t.x;
        inverse.ty = t.y;
        return inverse;
    }
    /// Angles in degrees about the x, y and z axes, applied in the order z, x, y.
    static Affine Make(Vec2 position, float angleX, float angleY, float angleZ, Vec2 scale);
};

constexpr float ToRadians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

} // namespace engine
