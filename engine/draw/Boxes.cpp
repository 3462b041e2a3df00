/*
 * Turns a box with its gradient, frame, highlight and shadow into quads and a packed record.
 * AddBox first starts a run with that record for the full shading, then looks for a part that can
 * be shown more cheaply: the band of a wide frame, or else the plain middle of a net of
 * rectangles. That part goes into a second run, so the first run's quads must be added before it
 * starts. PlainPart, WideFrame and MakeNet measure from the box's lower left corner, while
 * SolidPart keeps the space of the box's place.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

namespace engine {

namespace {

std::uint32_t Byte(float value)
{
    // Adding a half before the fraction is cut off rounds to the nearest step: 0.5 gives 127.5 +
    // 0.5 = 128. The clamp keeps a value from spilling into its neighbour's byte in Pack.
    return static_cast<std::uint32_t>(std::clamp(value, 0.0F, 1.0F) * 255 + 0.5F);
}

std::uint32_t Pack(const Color& color)
{
    return Byte(color.r) | Byte(color.g) << 8 | Byte(color.b) << 16 | Byte(color.a) << 24;
}

/// The gradient runs through the whole box at its angle: from the corner that is first reached to the last.
Vec2 GradientAxis(Vec2 size, float angle)
{
    const Vec2 direction{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))};
    // The box's extent along the direction. Divided by it, the axis maps offsets from the centre
    // to -0.5 to 0.5: at 0 degrees and a width of 200, the right edge gets 100 / 200 = 0.5.
    const float length = std::abs(size.x * direction.x) + std::abs(size.y * direction.y);
    return length > 0 ? direction / length : Vec2{};
}

Record BoxRecord(const MeshBuilder::Box& box)
{
    const Vec2 size = box.place.Size();
    const Vec2 axis = GradientAxis(size, box.gradientAngle);
    // A larger radius would make neighbouring corners overlap.
    const float most = std::min(size.x, size.y) / 2;
    const auto radius = [&](int corner) { return std::min(box.radius[corner], most); };
    Record record;
    std::uint32_t* w = record.words;
    w[0] = Bits(size.x / 2);
    w[1] = Bits(size.y / 2);
    w[2] = Bits(box.frameWidth);
    w[3] = Bits(box.shadowBlur / 2); // The blur reaches two standard deviations.
    w[4] = PackHalves(radius(0), radius(1));
    w[5] = PackHalves(radius(2), radius(3));
    w[6] = PackHalves(box.shadowOffset.x, box.shadowOffset.y);
    w[7] = PackHalves(axis.x, axis.y);
    for (int i = 0; i < 3; ++i)
        w[8 + i] = Pack(box.fill[i]);
    w[11] = Pack(box.frame);
    w[12] = Pack(box.frameEnd);
    w[13] = Pack(box.shadow);
    w[14] =
        Byte(box.stops[0]) | Byte(box.stops[1]) << 8 | Byte(box.stops[2]) << 16 | Byte(box.highlight) << 24;
    w[15] = PackHalves(box.highlightWidth, 0);
    return record;
}

/// What a box fills without its round corners.
Rect SolidPart(const MeshBuilder::Box& box)
{
    const auto isOpaque = [](const Color& color) { return color.a >= 1; };
    // A single translucent colour lets the background through, so nothing counts as solid then.
    if (!std::ranges::all_of(box.fill, isOpaque))
        return {};
    const float radius =
        std::min(std::ranges::max(box.radius), std::min(box.place.width, box.place.height) / 2);
    const float corner = radius * CornerOutside;
    return {box.place.x + corner, box.place.y + corner, box.place.width - 2 * corner,
            box.place.height - 2 * corner};
}

/// Where a box shows nothing but its filling, from its lower left corner.
Rect PlainPart(const MeshBuilder::Box& box)
{
    const Vec2 size = box.place.Size();
    const float radius = std::min(std::ranges::max(box.radius), std::min(size.x, size.y) / 2);
    constexpr float SoftEdge = 2;
    // A radius counts only as far as the frame doesn't cover it: 20 with a frame of 5 leaves 15,
    // with a frame of 25 nothing.
    const float side = SoftEdge + box.frameWidth + CornerOutside * std::max(0.0F, radius - box.frameWidth);
    const float light = box.highlight > 0 ? box.highlightWidth : 0;
    // The highlight is taken off the top alone. In a small box the size can turn negative, and
    // MakeNet then gives up.
    return {side, side, size.x - 2 * side, size.y - 2 * side - light};
}

/// The filling at a place along the gradient, with premultiplied alpha as in the shader.
Color FillAt(const MeshBuilder::Box& box, float along)
{
    const auto color = [&](int i) {
        const Color& fill = box.fill[i];
        return Color{fill.r * fill.a, fill.g * fill.a, fill.b * fill.a, fill.a};
    };
    const auto part = [&](int i) {
        // The divisor's lower limit turns two equal stops into a hard step instead of a division
        // by zero.
        return std::clamp((along - box.stops[i]) / std::max(box.stops[i + 1] - box.stops[i], 1e-4F), 0.0F,
                          1.0F);
    };
    // Up to stop 1 the outer mix has no effect, and beyond it the inner one is finished. With
    // stops at 0, 0.5 and 1, a place at 0.75 is halfway from colour 1 to colour 2.
    return Lerp(Lerp(color(0), color(1), part(0)), color(2), part(1));
}

Color Straight(const Color& color)
{
    // The vertices take straight colours, as box.frame is one. The limit keeps a clear colour from
    // dividing by zero.
    const float divisor = std::max(color.a, 1e-4F);
    return {color.r / divisor, color.g / divisor, color.b / divisor, color.a};
}

bool IsAlike(const Color& a, const Color& b)
{
    constexpr float Unseen = 0.5F / 255;
    return std::abs(a.r - b.r) < Unseen && std::abs(a.g - b.g) < Unseen && std::abs(a.b - b.b) < Unseen &&
           std::abs(a.a - b.a) < Unseen;
}

/// The band of a wide frame around a clear hole, such as a curtain has for the control that can be touched:
/// in it lies nothing but the frame's colour.
struct Band
{
    Rect outside;
    Rect inside;
};

/// None for other boxes.
std::optional<Band> WideFrame(const MeshBuilder::Box& box)
{
    constexpr float Wide = 100;
    constexpr float SoftEdge = 2;
    const Vec2 size = box.place.Size();
    const float radius = std::min(std::ranges::max(box.radius), std::min(size.x, size.y) / 2);
    // Both are distances from the box's edge. A frame of 200 without round corners has its band
    // from 2 to 198, and the shorter side must then exceed 396 to leave a hole.
    const float outside = SoftEdge + CornerOutside * radius;
    const float inside = box.frameWidth - SoftEdge;
    const bool isClear = std::ranges::all_of(box.fill, [](const Color& color) { return color.a <= 0; });
    if (inside - outside < Wide || !isClear || box.frame != box.frameEnd ||
        2 * inside >= std::min(size.x, size.y))
        return {};
    const auto inset = [&](float by) { return Rect{by, by, size.x - 2 * by, size.y - 2 * by}; };
    return Band{inset(outside), inset(inside)};
}

/// Lines across a box in one direction.
struct Lines
{
    // Room for two lines before the middle, one for each of the three stops and two after it. They
    // must be added in rising order, as neighbours bound a rectangle.
    std::array<float, 7> at{};
    std::size_t count = 0;
    void Add(float line) { at[count++] = line; }
};

/// A box as a net of rectangles. Those that have no side on the outermost lines can be shown without looking at
/// each pixel's distance to the edge; and if the colour changes evenly over them, by their corners' colours.
struct Net
{
    Lines columns;
    Lines rows;
    bool isEven = true;
};

/// None if it isn't worth it or can't be done.
std::optional<Net> MakeNet(const MeshBuilder::Box& box, Vec2 min, Vec2 max)
{
    const Vec2 size = box.place.Size();
    const Rect plain = PlainPart(box);
    constexpr float FewUnits = 40; // Then more triangles cost more than cheap pixels save.
    if (plain.width < FewUnits || plain.height < FewUnits)
        return {};
    const Vec2 axis = GradientAxis(size, box.gradientAngle);
    const Vec2 center = plain.Center() - size / 2;
    const float middle = 0.5F + center.x * axis.x + center.y * axis.y;
    const float reach = (plain.width * std::abs(axis.x) + plain.height * std::abs(axis.y)) / 2;
    // A stop matters only if it lies within the plain part and its colour differs visibly from a
    // straight mix of the part's two ends.
    const auto bends = [&](float stop) {
        const float part = (stop - (middle - reach)) / (2 * reach);
        return part > 0 && part < 1 &&
               !IsAlike(FillAt(box, stop),
                        Lerp(FillAt(box, middle - reach), FillAt(box, middle + reach), part));
    };
    const bool isAlongX = std::abs(axis.y) * size.y < 1e-3F;
    const bool isAlongY = std::abs(axis.x) * size.x < 1e-3F;
    Net net;
    for (const float line : {min.x, plain.x})
        net.columns.Add(line);
    for (const float line : {min.y, plain.y})
        net.rows.Add(line);
    // An axis that points left or down meets the last stop first, and the lines have to rise.
    const bool isBackwards = (isAlongX ? axis.x : axis.y) < 0;
    for (int i = 0; i < 3 && net.isEven; ++i) {
        const float stop = box.stops[isBackwards ? 2 - i : i];
        if (!bends(stop))
            continue;
        // Solves 0.5 + (x - size.x / 2) * axis.x = stop for x. A slanted gradient would need
        // slanted lines, so a bend there leaves the colours to the Fill paint.
        if (isAlongX)
            net.columns.Add(size.x / 2 + (stop - 0.5F) / axis.x);
        else if (isAlongY)
            net.rows.Add(size.y / 2 + (stop - 0.5F) / axis.y);
        else
            net.isEven = false;
    }
    for (const float line : {plain.Right(), max.x})
        net.columns.Add(line);
    for (const float line : {plain.Top(), max.y})
        net.rows.Add(line);
    return net;
}

} // namespace

void MeshRecorder::AddBox(const Box& box)
{
    if (box.place.width <= 0 || box.place.height <= 0)
        return;
    const Record record = BoxRecord(box);
    StartRun(Paint::Box, nullptr, &record);
    mesh.runs[usedRuns - 1].solid = SolidPart(box);
    // A little more than the box, for its soft edge, and as much as its shadow needs.
    Vec2 min{-1, -1};
    Vec2 max = box.place.Size() + Vec2{1, 1};
    if (box.shadow.a > 0) {
        // This is 2.5 standard deviations and a unit more. A blur of 8 reaches 11; with an offset
        // of 4 to the right, the left side grows by 7 and the right by 15. An offset beyond the
        // reach doesn't shrink the box's own border.
        const float reach = box.shadowBlur * 1.25F + 1;
        min -= {std::max(0.0F, reach - box.shadowOffset.x), std::max(0.0F, reach - box.shadowOffset.y)};
        max += {std::max(0.0F, reach + box.shadowOffset.x), std::max(0.0F, reach + box.shadowOffset.y)};
    }
    const Vec2 size = box.place.Size();
    const Vec2 axis = GradientAxis(size, box.gradientAngle);
    const auto corner = [&](float x, float y, bool isPlain) {
        const Vec2 fromCenter = Vec2{x, y} - size / 2;
        Vertex vertex{box.place.Min() + Vec2{x, y}, fromCenter, {x / size.x, y / size.y}, Color{}};
        if (isPlain)
            vertex.color = Straight(FillAt(box, 0.5F + fromCenter.x * axis.x + fromCenter.y * axis.y));
        return vertex;
    };
    const auto add = [&](Vec2 a, Vec2 b, bool isPlain = false) {
        AddQuad({corner(a.x, a.y, isPlain), corner(a.x, b.y, isPlain), corner(b.x, b.y, isPlain),
                 corner(b.x, a.y, isPlain)});
    };
    if (const std::optional<Band> band = WideFrame(box)) {
        // The lower and upper strips take the full width, the side strips only the height between
        // them: an overlap would blend a translucent colour twice.
        const auto addRing = [&](const Rect& outer, const Rect& inner) {
            add(outer.Min(), {outer.Right(), inner.y});
            add({outer.x, inner.Top()}, {outer.Right(), outer.Top()});
            add({outer.x, inner.y}, {inner.x, inner.Top()});
            add({inner.Right(), inner.y}, {outer.Right(), inner.Top()});
        };
        addRing({min.x, min.y, max.x - min.x, max.y - min.y}, band->outside);
        // The frame's inner edge is soft, so it stays with the full shading, together with the
        // hole.
        add(band->inside.Min(), {band->inside.Right(), band->inside.Top()});
        StartRun(Paint::Color, nullptr, nullptr);
        mesh.runs[usedRuns - 1].isInBox = true;
        const std::size_t first = mesh.vertices.size();
        addRing(band->outside, band->inside);
        for (std::size_t i = first; i < mesh.vertices.size(); ++i)
            mesh.vertices[i].color = box.frame;
        return;
    }
    const std::optional<Net> net = MakeNet(box, min, max);
    if (!net) {
        add(min, max);
        return;
    }
    const auto addParts = [&](bool arePlain) {
        for (std::size_t row = 1; row < net->rows.count; ++row) {
            for (std::size_t column = 1; column < net->columns.count; ++column) {
                // The outermost cells hold the edge. Four lines each way give 3 x 3 cells, of
                // which only the middle one is plain.
                const bool isPlain =
                    row > 1 && row + 1 < net->rows.count && column > 1 && column + 1 < net->columns.count;
                if (isPlain == arePlain)
                    add({net->columns.at[column - 1], net->rows.at[row - 1]},
                        {net->columns.at[column], net->rows.at[row]}, isPlain && net->isEven);
            }
        }
    };
    addParts(false);
    if (std::ranges::all_of(box.fill, [](const Color& color) { return color.a <= 0; }))
        return;
    // Even colours come from the vertices and need no record; otherwise the Fill paint gets it for
    // the gradient.
    StartRun(net->isEven ? Paint::Color : Paint::Fill, nullptr, net->isEven ? nullptr : &record);
    mesh.runs[usedRuns - 1].isInBox = true;
    addParts(true);
}

} // namespace engine
