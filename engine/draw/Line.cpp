/*
 * Turns a row of points into a strip of quads: BuildMesh asks Edge once per point for the offset
 * to the left side and uses it for both quads that meet there.
 */
#include "engine/draw/Line.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(Line)

namespace {

/// Across the way from one point to another, to its left.
Vec2 Across(Vec2 from, Vec2 to)
{
    const Vec2 way = to - from;
    const float length = std::hypot(way.x, way.y);
    // Two equal points have no direction, so straight up stands in and nothing is divided by zero.
    return length > 0 ? Vec2{-way.y / length, way.x / length} : Vec2{0, 1};
}

} // namespace

void Line::SetPoints(std::vector<Vec2> value)
{
    points = std::move(value);
    SetDirty();
}

void Line::SetWidth(float value)
{
    width = value;
    SetDirty();
}

Vec2 Line::Edge(std::size_t point) const
{
    // Needs two points at least, which BuildMesh checks before it calls.
    const Vec2 before = point > 0 ? Across(points[point - 1], points[point]) : Across(points[0], points[1]);
    const Vec2 after = point + 1 < points.size() ? Across(points[point], points[point + 1]) : before;
    const Vec2 middle = before + after;
    // Sharp turns would throw the corner far out.
    const float square = std::max(middle.x * middle.x + middle.y * middle.y, 1.0F);
    // With a width of 2, a straight passage has a squared length of 4 and gives an offset of 1; a
    // right angle has 2 and gives about 1.41, just the mitred corner.
    return middle * (width / square);
}

void Line::BuildMesh(MeshBuilder& mesh)
{
    if (points.size() < 2)
        return;
    mesh.Begin();
    const auto corner = [this](std::size_t point, Vec2 edge, float side) {
        const float along = static_cast<float>(point) / static_cast<float>(points.size() - 1);
        return Vertex{points[point] + edge * side, {}, {along, side * 0.5F + 0.5F}, GetColor().WithAlpha(1)};
    };
    Vec2 from = Edge(0);
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vec2 to = Edge(i);
        mesh.AddQuad({corner(i - 1, from, -1), corner(i - 1, from, 1), corner(i, to, 1), corner(i, to, -1)});
        from = to;
    }
}

} // namespace engine
