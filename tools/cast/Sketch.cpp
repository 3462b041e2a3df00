/*
 * Turns path texts and lines into outlines, and outlines into coloured triangles with smooth edges
 * for a part of a puppet. An outline is a plain list of corners, and a fill joins its last corner
 * to its first. Layer appends points, colors and indices shape by shape; Bend, Morph and Correct
 * then store one offset for each point present at that moment, so they have to follow the drawing.
 * AddTo finally converts the result to model space. Edges look smooth because points with alpha 0
 * lie 0.42 beyond them. Indices have 16 bits, which limits a layer to 65536 points.
 */
#include "tools/cast/Sketch.h"

#include <cassert>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace cast {

namespace {

/// Of a curve, for each of its corners.
constexpr float CornerDistance = 8;
/// Half of the strip in which an edge fades.
constexpr float Edge = 0.42F;

// The vector of length 1 across a direction: (1, 0) gives (0, -1). The lower limit on the length
// makes a zero direction give a zero vector instead of dividing by zero.
Vec2 Normal(Vec2 direction)
{
    const float length = std::max(direction.Length(), 1e-4F);
    return {direction.y / length, -direction.x / length};
}

// Half the sum of the cross products of neighbouring corners, the last with the first. The sign
// tells the direction: the order (0,0), (1,0), (1,1) is positive. Fill and Clipped rely on that
// sign.
float Area(const Outline& outline)
{
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i)
        area += Cross(outline[i], outline[(i + 1) % outline.size()]);
    return area / 2;
}

// Takes a path apart from the front: `text` is what has not been read yet. Coordinates are
// absolute, and capital letters are the commands it knows. A path has to begin with M, because the
// other commands add to the outline begun last.
class PathReader
{
public:
    explicit PathReader(std::string_view text) : text(text) {}

    std::vector<Outline> Read()
    {
        std::vector<Outline> outlines;
        // The command outlives the round, so numbers that follow without a new letter repeat it:
        // "L1 2 3 4" gives two corners.
        for (char command = 0; SkipSpace();) {
            if (std::string_view("MLCQZ").find(text.front()) != std::string_view::npos) {
                command = text.front();
                text.remove_prefix(1);
            }
            // Closing adds no corner, since a fill joins the ends by itself.
            if (command == 'Z')
                continue;
            if (command == 'M') {
                outlines.emplace_back();
                // Further pairs after the first point of an M are corners of the same outline, not
                // new outlines.
                command = 'L';
            }
            Outline& outline = outlines.back();
            if (command == 'L')
                outline.push_back(Point());
            else
                AddCurve(outline, command == 'C');
        }
        return outlines;
    }

private:
    bool SkipSpace()
    {
        // With nothing but separators left the search gives npos, which min turns into the size,
        // so that the text becomes empty.
        text.remove_prefix(std::min(text.find_first_not_of(" ,\n"), text.size()));
        return !text.empty();
    }
    float Number()
    {
        SkipSpace();
        float value = 0;
        // Reading stops at the first character that cannot belong to the number, so "10-5" gives
        // 10 and then -5. Unknown letters end up here too and throw.
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc())
            throw std::invalid_argument("not a path: " + std::string(text));
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        return value;
    }
    Vec2 Point()
    {
        const float x = Number();
        return {x, Number()};
    }
    void AddCurve(Outline& outline, bool isCubic)
    {
        const Vec2 a = outline.back();
        Vec2 b = Point();
        Vec2 c = isCubic ? Point() : b;
        const Vec2 d = Point();
        // A quadratic curve becomes the same curve as a cubic one, its inner points two thirds of
        // the way from each end to the control point. c is set first, because b still holds that
        // control point.
        if (!isCubic) {
            c = engine::Lerp(d, b, 2.0F / 3);
            b = engine::Lerp(a, b, 2.0F / 3);
        }
        const float length = (b - a).Length() + (c - b).Length() + (d - c).Length();
        // The way along the control points is a little longer than the curve, which is good enough
        // for a count: 100 units give 12 corners. Short curves still get 5, long ones no more than
        // 24.
        const int corners = std::clamp(static_cast<int>(length / CornerDistance), 5, 24);
        // Begins at 1, because the start of the curve is already the last corner of the outline.
        for (int i = 1; i <= corners; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(corners);
            const float s = 1 - t;
            outline.push_back(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
        }
    }

    std::string_view text;
};

/// Cuts ears off a shape whose corners run counterclockwise.
std::vector<std::uint16_t> Triangulate(const Outline& outline)
{
    std::vector<std::uint16_t> rest(outline.size());
    for (std::size_t i = 0; i < rest.size(); ++i)
        rest[i] = static_cast<std::uint16_t>(i);
    std::vector<std::uint16_t> triangles;
    // A corner is an ear if it bends outwards and no other remaining corner lies in or on its
    // triangle. Flat corners are refused as well.
    const auto isEar = [&](std::size_t at) {
        const std::size_t n = rest.size();
        const std::uint16_t ia = rest[(at + n - 1) % n];
        const std::uint16_t ib = rest[at];
        const std::uint16_t ic = rest[(at + 1) % n];
        const Vec2 a = outline[ia];
        const Vec2 b = outline[ib];
        const Vec2 c = outline[ic];
        if (Cross(b - a, c - b) <= 0)
            return false;
        for (const std::uint16_t other : rest) {
            const Vec2 p = outline[other];
            // Corners at the very place of one of the three would count as inside and block ears
            // wherever an outline meets itself.
            if (p == a || p == b || p == c)
                continue;
            if (Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0)
                return false;
        }
        return true;
    };
    // Each round gives one triangle and removes one corner, so it ends even if no ear is found: n
    // corners make n - 2 triangles.
    while (rest.size() > 3) {
        std::size_t ear = 0;
        while (ear < rest.size() && !isEar(ear))
            ++ear;
        ear = ear == rest.size() ? 0 : ear; // A shape that touches itself: any corner will do.
        const std::size_t n = rest.size();
        triangles.insert(triangles.end(), {rest[(ear + n - 1) % n], rest[ear], rest[(ear + 1) % n]});
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    triangles.insert(triangles.end(), rest.begin(), rest.end());
    return triangles;
}

} // namespace

std::vector<Outline> ReadPath(std::string_view path)
{
    return PathReader(path).Read();
}

// Needs two corners or more, both in the line and in the result. The line (0,0), (10,0), (10,10)
// with 5 corners has the lengths 0, 10, 20 and is cut at 0, 5, 10, 15 and 20; the cut at 15 gives
// (10,5).
Outline Evenly(const Outline& line, std::size_t corners)
{
    std::vector<float> way{0};
    for (std::size_t i = 1; i < line.size(); ++i)
        way.push_back(way.back() + (line[i] - line[i - 1]).Length());
    Outline even;
    std::size_t next = 1;
    for (std::size_t i = 0; i < corners; ++i) {
        const float at = way.back() * static_cast<float>(i) / static_cast<float>(corners - 1);
        // `next` does not go back, as the cuts only grow. It stops at the last corner, so rounding
        // at the end cannot lead past the line.
        while (next + 1 < line.size() && way[next] < at)
            ++next;
        const float part = (at - way[next - 1]) / (way[next] - way[next - 1]);
        even.push_back(engine::Lerp(line[next - 1], line[next], part));
    }
    return even;
}

// Begins at the right and goes towards greater y, which gives a positive area. The first corner is
// not repeated at the end.
Outline Ellipse(Vec2 centre, Vec2 radius, int corners)
{
    Outline outline;
    for (int i = 0; i < corners; ++i) {
        const float angle =
            2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
        outline.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return outline;
}

Outline Mirrored(std::string_view rightHalf)
{
    Outline outline = ReadPath(rightHalf).front();
    // Walks back over the right half while the left half is appended behind it, so the index
    // starts from the size before the growth. Corners with x exactly 0 lie on the axis and are not
    // doubled.
    for (std::size_t i = outline.size(); i-- > 0;) {
        if (outline[i].x != 0)
            outline.push_back({-outline[i].x, outline[i].y});
    }
    return outline;
}

Outline Moved(Outline outline, const std::function<Vec2(Vec2)>& to)
{
    for (Vec2& point : outline)
        point = to(point);
    return outline;
}

// Goes along one side, over the tip and back along the other: a line of n corners gives 2n - 1.
// With width 20 and root 0.5 it is 10 wide at the root and about 15.6 halfway.
Outline Tress(const Outline& line, float width, float root)
{
    const std::size_t last = line.size() - 1;
    Outline left;
    Outline right;
    for (std::size_t i = 0; i < last; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(last);
        // Grows from the root's share to full width within the first 45 percent of the line.
        const float swelling =
            engine::Lerp(root, 1, std::sin(std::min(t * 2.2F, 1.0F) * std::numbers::pi_v<float> / 2));
        // The thinner the root, the later the narrowing begins: at 0.3 of the line for root 0.5,
        // at once for root 1.
        const float start = 0.3F * (1 - root) / 0.5F;
        const float taper = 1 - std::pow(std::max(t - start, 0.0F) / (1 - start), 1.2F);
        const Vec2 across = Normal(line[i + 1] - line[i ? i - 1 : 0]) * (width / 2 * swelling * taper);
        left.push_back(line[i] + across);
        right.push_back(line[i] - across);
    }
    left.push_back(line[last]);
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

Outline Limb(const Outline& line, float start, float end)
{
    // The number of corners depends on the widths. Limbs that are to morph into each other have to
    // lie on the same side of 60, or their counts differ.
    const int steps = start + end > 60 ? 10 : 5; // Of the half circle at each end.
    const std::size_t last = line.size() - 1;
    const auto across = [&](std::size_t i) {
        const float width = engine::Lerp(start, end, static_cast<float>(i) / static_cast<float>(last));
        return Normal(line[std::min(i + 1, last)] - line[i ? i - 1 : 0]) * (width / 2);
    };
    Outline outline;
    // Half a circle from `from` over the side 90 degrees further on. Beginning with the side that
    // the outline has just reached makes it bulge away from the limb at both ends.
    const auto turn = [&](Vec2 middle, Vec2 from) {
        for (int i = 0; i <= steps; ++i) {
            const float angle = std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(steps);
            outline.push_back(middle + from * std::cos(angle) + Vec2{-from.y, from.x} * std::sin(angle));
        }
    };
    // The first and last corners are left out here, since the half circles already contain their
    // sides.
    for (std::size_t i = 1; i < last; ++i)
        outline.push_back(line[i] + across(i));
    turn(line[last], across(last));
    for (std::size_t i = last - 1; i > 0; --i)
        outline.push_back(line[i] - across(i));
    turn(line[0], across(0) * -1);
    return outline;
}

// Cuts the outline along one edge of the convex shape after another, keeping what lies inside. If
// nothing is left, the remaining rounds do nothing and the result is empty.
Outline Clipped(const Outline& outline, const Outline& convex)
{
    // Makes depth positive inside whichever way round the convex outline runs.
    const float side = Area(convex) > 0 ? 1.0F : -1.0F;
    Outline result = outline;
    for (std::size_t i = 0; i < convex.size(); ++i) {
        const Vec2 from = convex[i];
        const Vec2 edge = convex[(i + 1) % convex.size()] - from;
        const auto depth = [&](Vec2 p) { return Cross(edge, p - from) * side; };
        Outline inside;
        for (std::size_t k = 0; k < result.size(); ++k) {
            const Vec2 a = result[k];
            const Vec2 b = result[(k + 1) % result.size()];
            const float da = depth(a);
            const float db = depth(b);
            if (da >= 0)
                inside.push_back(a);
            // Where the sides differ, the edge is cut in proportion to the depths: 3 and -1 put
            // the new corner at 3/4 of the way from a to b.
            if ((da >= 0) != (db >= 0))
                inside.push_back(engine::Lerp(a, b, da / (da - db)));
        }
        result = std::move(inside);
    }
    return result;
}

// Layer

std::uint16_t Layer::Add(Vec2 point, Color color, float alpha)
{
    // Multiplies rather than replaces, so a see-through colour stays see-through within the soft
    // edges.
    color.a *= alpha;
    points.push_back(point);
    colors.push_back(color);
    return static_cast<std::uint16_t>(points.size() - 1);
}

// Each corner becomes two points, the solid one inside at an even offset from `first` and the
// faded one outside right after it. Triangles fill the solid ones, and a strip to the faded ones
// makes the edge.
void Layer::Fill(const Outline& outline, const Paint& paint)
{
    const std::size_t n = outline.size();
    if (n < 3)
        return;
    // Shapes that are to turn into each other keep their corners' order, whichever way round it goes.
    const bool isBackwards = Area(outline) < 0;
    const auto first = static_cast<std::uint16_t>(points.size());
    for (std::size_t i = 0; i < n; ++i) {
        const Vec2 before = Normal(outline[i] - outline[(i + n - 1) % n]);
        const Vec2 after = Normal(outline[(i + 1) % n] - outline[i]);
        const Vec2 sum = before + after;
        // On a straight edge the points move by 0.42, at a right angle by 0.59, which keeps the
        // strip equally wide. The lower limit stops sharp tips from shooting far out.
        const float sharpness = std::max(sum.x * sum.x + sum.y * sum.y, 0.8F);
        const Vec2 out = sum * ((isBackwards ? -2 : 2) * Edge / sharpness);
        Add(outline[i] - out, paint.At(outline[i].y), 1);
        Add(outline[i] + out, paint.At(outline[i].y), 0);
    }
    // Triangulate needs a positive area, so backward outlines are reversed for it, and its numbers
    // are translated back to the order in which the points were added.
    const auto corner = [&](std::uint16_t i) { return isBackwards ? n - 1 - i : i; };
    Outline forwards = outline;
    if (isBackwards)
        std::ranges::reverse(forwards);
    for (const std::uint16_t i : Triangulate(forwards))
        indices.push_back(static_cast<std::uint16_t>(first + corner(i) * 2));
    for (std::size_t i = 0; i < n; ++i) {
        const auto a = static_cast<std::uint16_t>(first + i * 2);
        const auto b = static_cast<std::uint16_t>(first + (i + 1) % n * 2);
        indices.insert(indices.end(),
                       {a, static_cast<std::uint16_t>(a + 1), static_cast<std::uint16_t>(b + 1), a,
                        static_cast<std::uint16_t>(b + 1), b});
    }
}

void Layer::Fill(std::string_view path, const Paint& paint)
{
    for (const Outline& outline : ReadPath(path))
        Fill(outline, paint);
}

void Layer::FillBoth(std::string_view path, const Paint& paint)
{
    for (const Outline& outline : ReadPath(path)) {
        Fill(outline, paint);
        Fill(Moved(outline, [](Vec2 p) { return Vec2{-p.x, p.y}; }), paint);
    }
}

// Four points across for each corner: faded, solid, solid, faded. An open line needs two corners
// or more. Paths come here as open lines, even with a Z.
void Layer::Stroke(const Outline& line, float width, const Paint& paint, float ends, bool isClosed)
{
    const std::size_t n = line.size();
    const auto first = static_cast<std::uint16_t>(points.size());
    for (std::size_t i = 0; i < n; ++i) {
        const Vec2 before = isClosed ? line[(i + n - 1) % n] : line[i ? i - 1 : 0];
        const Vec2 after = isClosed ? line[(i + 1) % n] : line[std::min(i + 1, n - 1)];
        const Vec2 across = Normal(after - before);
        const float t = static_cast<float>(i) / static_cast<float>(n - 1);
        // The root of a half sine wave: with ends at 0.35, a quarter of the way along already has
        // 0.90 of the width. max keeps rounding at the last corner from giving the root of a
        // negative number.
        const float bulge =
            isClosed ? 1
                     : ends + (1 - ends) * std::sqrt(std::max(std::sin(t * std::numbers::pi_v<float>), 0.0F));
        const float half = width / 2 * bulge;
        const Color color = paint.At(line[i].y);
        Add(line[i] - across * (half + Edge), color, 0);
        // A line thinner than the soft strip has both solid points on its middle instead of
        // swapped sides.
        Add(line[i] - across * std::max(half - Edge, 0.0F), color, 1);
        Add(line[i] + across * std::max(half - Edge, 0.0F), color, 1);
        Add(line[i] + across * (half + Edge), color, 0);
    }
    AddStrips(first, n, 4, isClosed);
}

void Layer::Stroke(std::string_view path, float width, const Paint& paint, float ends)
{
    for (const Outline& line : ReadPath(path))
        Stroke(line, width, paint, ends);
}

// One point in the middle and two rings of 20, at 0.55 of the radius with alpha 0.62 and at the
// full radius with 0. The second ring starts 20 points after the first.
void Layer::Glow(Vec2 centre, Vec2 radius, const Color& color)
{
    constexpr std::uint16_t corners = 20;
    const std::uint16_t middle = Add(centre, color, 1);
    for (const auto& [size, alpha] : {std::pair{0.55F, 0.62F}, {1.0F, 0.0F}}) {
        for (const Vec2& point : Ellipse(centre, radius * size, corners))
            Add(point, color, alpha);
    }
    for (std::uint16_t i = 0; i < corners; ++i) {
        const auto a = static_cast<std::uint16_t>(middle + 1 + i);
        const auto b = static_cast<std::uint16_t>(middle + 1 + (i + 1) % corners);
        const auto outerA = static_cast<std::uint16_t>(a + corners);
        const auto outerB = static_cast<std::uint16_t>(b + corners);
        indices.insert(indices.end(), {middle, a, b, a, outerA, outerB, a, outerB, b});
    }
}

void Layer::Band(const Outline& one, const Outline& other, const Paint& paint, bool hasSoftEnds)
{
    const auto first = static_cast<std::uint16_t>(points.size());
    const auto add = [&](std::size_t i, Vec2 beyond, float alpha) {
        const Vec2 way = other[i] - one[i];
        const float length = way.Length();
        // Where the two lines meet there is no direction across, so a vertical one is taken.
        const Vec2 edge = length > 1e-3F ? way * (Edge / length) : Vec2{0, Edge};
        // Solid points move inwards by no more than half the gap, so they meet but do not cross
        // when the band closes.
        const Vec2 inner = edge * std::min(1.0F, length / 2 / Edge);
        Add(one[i] - edge + beyond, paint.At(one[i].y), 0);
        Add(one[i] + inner + beyond, paint.At(one[i].y), alpha);
        Add(other[i] - inner + beyond, paint.At(other[i].y), alpha);
        Add(other[i] + edge + beyond, paint.At(other[i].y), 0);
    };
    // The way past an end: along both lines together, 0.84 long. The extra row there has alpha 0
    // and makes the end fade.
    const auto outwards = [&](std::size_t end, std::size_t before) {
        const Vec2 way = one[end] + other[end] - one[before] - other[before];
        return way * (2 * Edge / std::max(way.Length(), 1e-3F));
    };
    const std::size_t last = one.size() - 1;
    if (hasSoftEnds)
        add(0, outwards(0, 1), 0);
    for (std::size_t i = 0; i <= last; ++i)
        add(i, {}, 1);
    if (hasSoftEnds)
        add(last, outwards(last, last - 1), 0);
    AddStrips(first, one.size() + (hasSoftEnds ? 2 : 0), 4, false);
}

void Layer::Frame(const Outline& inner, const Outline& outer, const Paint& paint)
{
    const std::size_t n = inner.size();
    const auto first = static_cast<std::uint16_t>(points.size());
    for (std::size_t i = 0; i < n; ++i) {
        const Vec2 way = outer[i] - inner[i];
        const Vec2 edge = way * (Edge / std::max(way.Length(), 1e-4F));
        Add(inner[i] - edge, paint.At(inner[i].y), 0);
        Add(inner[i] + edge, paint.At(inner[i].y), 1);
        Add(outer[i], paint.At(outer[i].y), 1);
    }
    AddStrips(first, n, 3, true);
}

/// Joins rows of corners that lie side by side.
void Layer::AddStrips(std::uint16_t first, std::size_t rows, std::uint16_t columns, bool isClosed)
{
    // An open strip has one gap fewer than rows; in a closed one the modulo leads the last row
    // back to the first.
    for (std::size_t i = 0; i + (isClosed ? 0 : 1) < rows; ++i) {
        for (std::uint16_t column = 0; column + 1 < columns; ++column) {
            const auto a = static_cast<std::uint16_t>(first + i * columns + column);
            const auto b = static_cast<std::uint16_t>(first + (i + 1) % rows * columns + column);
            indices.insert(indices.end(),
                           {a, static_cast<std::uint16_t>(a + 1), static_cast<std::uint16_t>(b + 1), a,
                            static_cast<std::uint16_t>(b + 1), b});
        }
    }
}

void Layer::Bend(std::vector<Ramp> ramps, const Warp& to)
{
    Form form{std::move(ramps), {}};
    // Offsets start from the points at rest, not from forms added before, so forms can be added
    // up.
    for (const Vec2& point : points)
        form.offsets.push_back(to(point) - point);
    forms.push_back(std::move(form));
}

void Layer::Morph(std::vector<Ramp> ramps, const Layer& to)
{
    Correct(std::move(ramps), to, {});
}

void Layer::Correct(std::vector<Ramp> ramps, const Layer& to, const std::vector<const Layer*>& parts)
{
    assert(to.points.size() == points.size());
    Form form{std::move(ramps), {}};
    for (std::size_t i = 0; i < points.size(); ++i) {
        Vec2 offset = to.points[i] - points[i];
        // Takes away what the parts already do alone. If they move a point by 3 and 4 and together
        // it should move by 10, this form adds 3.
        for (const Layer* part : parts)
            offset = offset - (part->points[i] - points[i]);
        form.offsets.push_back(offset);
    }
    // A form that moves nothing is not stored.
    if (std::ranges::all_of(form.offsets, [](Vec2 offset) { return offset == Vec2{}; }))
        return;
    forms.push_back(std::move(form));
}

void Layer::AddTo(engine::PuppetData& asset) const
{
    engine::PuppetData::Part part;
    part.name = name;
    part.bone = bone;
    // Parts on the head keep their size, while the rest shrinks to BodySize.
    const Vec2 size = bone == Head ? Vec2{1, 1} : BodySize;
    for (const Vec2& point : points)
        part.points.push_back(ToModel(point, size));
    // Clamped, because a value above 1 would spill into the neighbouring channel once shifted.
    const auto byte = [](float value) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(value, 0.0F, 1.0F) * 255));
    };
    for (const Color& c : colors)
        part.colors.push_back(byte(c.r) << 24 | byte(c.g) << 16 | byte(c.b) << 8 | byte(c.a));
    part.indices = indices;
    for (const Form& form : forms) {
        auto& made = part.forms.emplace_back();
        made.ramps = form.ramps;
        // Offsets are differences, so the throat drops out and only the flip of y and the scales
        // remain: (10, 10) on the body becomes (14.08, -15.04).
        for (const Vec2& offset : form.offsets)
            made.offsets.push_back(Vec2{offset.x, -offset.y} * size * Scale);
    }
    part.fades = fades;
    asset.parts.push_back(std::move(part));
}

} // namespace cast
