#pragma once

#include "engine/models/PuppetAsset.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace cast {

using engine::Color;
using engine::Ramp;
using engine::Vec2;

using Outline = std::vector<Vec2>;

/// Twice the area between them; below 0 if the second lies clockwise of the first.
constexpr float Cross(Vec2 a, Vec2 b)
{
    return a.x * b.y - a.y * b.x;
}

/// The outlines of a path with the commands M, L, C, Q and Z.
std::vector<Outline> ReadPath(std::string_view path);
/// The same line with so many corners, as far from one another.
Outline Evenly(const Outline& line, std::size_t corners);
Outline Ellipse(Vec2 centre, Vec2 radius, int corners = 20);
/// A shape from its right half, which runs from the top to the bottom of the axis.
Outline Mirrored(std::string_view rightHalf);
Outline Moved(Outline outline, const std::function<Vec2(Vec2)>& to);
/// What runs along a line from its root and ends in a point, such as a lock of hair. `width` is its greatest,
/// `root` what is there of it at the root.
Outline Tress(const Outline& line, float width, float root = 0.5F);
/// What runs along a line and is round at both ends, such as a sleeve or a finger. Widths at its start and
/// end.
Outline Limb(const Outline& line, float start, float end);
/// The part of an outline that lies within a convex one.
Outline Clipped(const Outline& outline, const Outline& convex);

/// Plain, or running from one colour at the height `from` down to the other.
struct Paint
{
    Paint(const Color& color) : top(color), bottom(color) {}
    Paint(const Color& top, const Color& bottom, float from, float to)
        : top(top), bottom(bottom), from(from), to(to)
    {
    }
    Color At(float y) const
    {
        return engine::Lerp(top, bottom, std::clamp((y - from) / (to - from), 0.0F, 1.0F));
    }
    Color top;
    Color bottom;
    float from = 0;
    float to = 1;
};

/// A part of a figure while it is drawn: shapes with smooth edges, and what becomes of them with parameters.
class Layer
{
public:
    explicit Layer(std::string name, int bone = 0) : name(std::move(name)), bone(bone) {}

    void Fill(const Outline& outline, const Paint& paint);
    void Fill(std::string_view path, const Paint& paint);
    /// The same on both sides of the axis.
    void FillBoth(std::string_view path, const Paint& paint);
    /// A line that gets thinner towards its ends; `ends` is what is left of its width there.
    void Stroke(const Outline& line, float width, const Paint& paint, float ends = 0.35F,
                bool isClosed = false);
    void Stroke(std::string_view path, float width, const Paint& paint, float ends = 0.35F);

    /// What lies between two lines of as many corners; it may close to nothing.
    void Band(const Outline& one, const Outline& other, const Paint& paint, bool hasSoftEnds = false);
    /// What lies between two closed lines of as many corners; only the inner edge is seen.
    void Frame(const Outline& inner, const Outline& outer, const Paint& paint);

    /// Light or colour that fades from its middle to nothing.
    void Glow(Vec2 centre, Vec2 radius, const Color& color);

    using Warp = std::function<Vec2(Vec2)>;
    /// With the product of the ramps, every point goes where `to` sends it.
    void Bend(std::vector<Ramp> ramps, const Warp& to);
    /// The same towards another state of the layer, drawn by the same steps.
    void Morph(std::vector<Ramp> ramps, const Layer& to);
    /// What a combination needs beyond the sum of its parts.
    void Correct(std::vector<Ramp> ramps, const Layer& to, const std::vector<const Layer*>& parts);
    void Fade(const Ramp& ramp) { fades.push_back(ramp); }

    void AddTo(engine::PuppetData& asset) const;

private:
    struct Form
    {
        std::vector<Ramp> ramps;
        std::vector<Vec2> offsets;
    };
    std::uint16_t Add(Vec2 point, Color color, float alpha);
    void AddStrips(std::uint16_t first, std::size_t rows, std::uint16_t columns, bool isClosed);

    std::string name;
    int bone;
    std::vector<Vec2> points;
    std::vector<Color> colors;
    std::vector<std::uint16_t> indices;
    std::vector<Form> forms;
    std::vector<Ramp> fades;
};

/// Places of the joints in the file.
enum Joint
{
    Ground,
    Hips,
    Chest,
    Head,
    ArmL,    ///< The character's own left, on the viewer's right.
    SleeveL, ///< Between shoulder and elbow; it gets shorter when the elbow comes forward.
    ForearmL,
    HandL,
    ArmR,
    SleeveR,
    ForearmR,
    HandR
};

/// How far the hips move over the foot that carries the weight.
constexpr float HipShift = 12;
/// Of an arm that hangs, on the viewer's right.
constexpr Vec2 Shoulder{104, 182};
constexpr Vec2 Elbow{115, 303};
constexpr Vec2 Wrist{119, 414};

/// From the space of the drawings to that of the models: layout units, y upwards, the origin at the throat.
constexpr float Scale = 1.6F;
constexpr float Throat = 124;
/// The body is drawn larger than it is.
constexpr Vec2 BodySize{0.88F, 0.94F};
constexpr Vec2 ToModel(Vec2 point, Vec2 size = BodySize)
{
    return Vec2{point.x, Throat - point.y} * size * Scale;
}

} // namespace cast
