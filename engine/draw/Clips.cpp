/*
 * Turns the nested clip areas of a draw order into shapes for the shader, at most two for an area
 * however deep it lies. UpdateClips walks the areas and skips those whose node and parent are
 * unmoved; for the others it joins the area's own shape with those its parent ended up with. From
 * the result come world bounds, the part that clipping leaves untouched, linked records and a
 * digest of the look. An area reads what its parent got in the same walk, so parents must stand
 * before their children.
 */
#include "engine/draw/Digest.h"
#include "engine/draw/DrawOrder.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

namespace {

using Shape = ClipArea::Shape;

constexpr std::array<Vec2, 4> Corners{{{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}};

Shape ShapeOf(const ClipArea& area)
{
    const Rect rect = area.node->LocalRect();
    const Vec2 center = rect.Center();
    Shape shape;
    // The shift is applied last: from the world into the node's space, then to an origin at the
    // rectangle's centre, where half sizes are enough to test a point.
    shape.toLocal = Affine{1, 0, 0, 1, -center.x, -center.y} * area.node->LocalToWorld().Inverse();
    shape.halfSize = rect.Size() / 2;
    shape.softness = area.softness;
    // A radius of 30 on a rectangle of 100 x 40 becomes 20.
    shape.radius = std::min({area.radius, shape.halfSize.x, shape.halfSize.y});
    return shape;
}

bool IsPlain(const Shape& shape)
{
    return shape.radius == 0 && shape.softness == Vec2{};
}

/// Whether a point lies where the shape clips nothing, with a little tolerance for rounding.
bool IsWithin(const Shape& shape, Vec2 point)
{
    const Vec2 size = shape.halfSize - shape.softness;
    const float tolerance = 1e-4F * (shape.halfSize.x + shape.halfSize.y);
    const Vec2 beyond{std::abs(point.x) - size.x, std::abs(point.y) - size.y};
    if (beyond.x > tolerance || beyond.y > tolerance)
        return false;
    // Measured from the centre of the rounding. With half size 50 x 20, no softness and radius 10,
    // the point (48, 18) gives (8, 8), 11.3 long and so outside; (48, 5) gives y = -5 and is
    // inside.
    const Vec2 corner = beyond + Vec2{shape.radius, shape.radius};
    return corner.x <= 0 || corner.y <= 0 || corner.Length() <= shape.radius + tolerance;
}

/// All shapes are convex: what holds for the corners holds for what lies between them.
bool Contains(const Shape& outer, const Shape& inner)
{
    // Tests the sharp corners even of a rounded inner shape, so a no may be too strict.
    const Affine between = outer.toLocal * inner.toLocal.Inverse();
    return std::ranges::all_of(
        Corners, [&](Vec2 corner) { return IsWithin(outer, between.Apply(corner * inner.halfSize)); });
}

/// Two plain rectangles along the same axes are one smaller rectangle.
bool Intersect(Shape& shape, const Shape& other)
{
    if (!IsPlain(shape) || !IsPlain(other))
        return false;
    const Affine between = shape.toLocal * other.toLocal.Inverse();
    const float size = std::abs(between.xx) + std::abs(between.yy);
    // A quarter turn fails here too: xx and yy are then near 0 and leave no tolerance.
    if (std::abs(between.xy) > 1e-4F * size || std::abs(between.yx) > 1e-4F * size)
        return false;
    const Vec2 a = between.Apply(-other.halfSize);
    const Vec2 b = between.Apply(other.halfSize);
    const Vec2 min{std::max(std::min(a.x, b.x), -shape.halfSize.x),
                   std::max(std::min(a.y, b.y), -shape.halfSize.y)};
    const Vec2 max{std::min(std::max(a.x, b.x), shape.halfSize.x),
                   std::min(std::max(a.y, b.y), shape.halfSize.y)};
    // With half size 50 and another rectangle from 30 to 90, the common part is 30 to 50: centre
    // 40, half size 10. Rectangles that don't meet get half size 0.
    const Vec2 center = (min + max) / 2;
    shape.halfSize = {std::max(0.0F, (max.x - min.x) / 2), std::max(0.0F, (max.y - min.y) / 2)};
    shape.toLocal.tx -= center.x;
    shape.toLocal.ty -= center.y;
    return true;
}

/// The shader clips by two shapes. More than two that all matter would need three masks turned or rounded
/// each in its own way: then the outermost gives way.
void Combine(std::vector<Shape>& shapes, const std::vector<Shape>& above, Shape own)
{
    shapes.clear();
    for (const Shape& outer : above) {
        // Then the area's own shape cuts off nothing that its ancestors leave, and their shapes
        // serve unchanged.
        if (IsPlain(own) && Contains(own, outer)) {
            shapes = above;
            return;
        }
        if (!Contains(outer, own) && !Intersect(own, outer))
            shapes.push_back(outer);
    }
    // The list runs from outside to inside, so the nearest outer shape stays. The own shape goes
    // last, where UpdateClips takes it with back().
    if (shapes.size() > 1)
        shapes.erase(shapes.begin(), shapes.end() - 1);
    shapes.push_back(own);
}

Rect BoundsOf(const Shape& shape)
{
    const Affine toWorld = shape.toLocal.Inverse();
    Vec2 min{1e30F, 1e30F};
    Vec2 max{-1e30F, -1e30F};
    for (const Vec2 corner : Corners) {
        const Vec2 p = toWorld.Apply(corner * shape.halfSize);
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

/// None for a shape that isn't upright.
Rect UntouchedBy(Shape shape)
{
    const float turned = std::abs(shape.toLocal.xy) + std::abs(shape.toLocal.yx);
    if (turned > 1e-4F * (std::abs(shape.toLocal.xx) + std::abs(shape.toLocal.yy)))
        return {};
    const float corner = shape.radius * CornerOutside;
    shape.halfSize = {std::max(0.0F, shape.halfSize.x - shape.softness.x - corner),
                      std::max(0.0F, shape.halfSize.y - shape.softness.y - corner)};
    return BoundsOf(shape);
}

Record RecordOf(const Shape& shape, std::uint32_t next)
{
    const Affine& a = shape.toLocal;
    return {{Bits(a.xx), Bits(a.xy), Bits(a.yx), Bits(a.yy), Bits(a.tx), Bits(a.ty), Bits(shape.halfSize.x),
             Bits(shape.halfSize.y), PackHalves(shape.softness.x, shape.softness.y),
             PackHalves(shape.radius, 0), next}};
}

std::uint64_t LookOf(const std::vector<Shape>& shapes)
{
    Digest look;
    for (const Shape& shape : shapes) {
        // The link is left out, so the look depends on the shapes and not on where their records
        // lie.
        for (const std::uint32_t word : RecordOf(shape, 0).words)
            look.Add(std::uint64_t{word});
    }
    return look.Value();
}

} // namespace

/// Follows the masks that have moved.
void DrawOrder::UpdateClips()
{
    static const std::vector<Shape> none;
    for (ClipArea& area : clips) {
        const ClipArea* parent = area.parent < 0 ? nullptr : &clips[static_cast<std::size_t>(area.parent)];
        const std::uint32_t parentVersion = parent ? parent->version : 0;
        if (area.seenPlace == area.node->PlaceVersion() && area.seenParent == parentVersion)
            continue;
        area.seenPlace = area.node->PlaceVersion();
        area.seenParent = parentVersion;
        // Children compare this number with seenParent, so a move is handed down through all
        // levels in one walk.
        ++area.version;
        ++version;
        Combine(area.shapes, parent ? parent->shapes : none, ShapeOf(area));
        area.bounds = BoundsOf(area.shapes.back());
        area.untouched = UntouchedBy(area.shapes.back());
        // This way a shape that Combine gave up still narrows the bounds.
        if (parent) {
            area.bounds = area.bounds.Intersection(parent->bounds);
            area.untouched = area.untouched.Intersection(parent->untouched);
        }
        // Comes first because the innermost shape's record links to it. With one shape left the
        // link is 0, and whatever this record still holds is out of use.
        if (area.shapes.size() > 1)
            area.records[1].Set(RecordOf(area.shapes[0], 0));
        area.records[0].Set(
            RecordOf(area.shapes.back(), area.shapes.size() > 1 ? area.records[1].Index() : 0));
        area.look = LookOf(area.shapes);
    }
}

} // namespace engine
