/*
 * Draws hair in two forms from the same hairdo, which is looked up by the look's id. For small
 * figures it returns flat pieces, listed from back to front, in one list for behind the head and
 * one for the front. For the full figure it adds layers that sway and turn: the hair behind, the
 * fringe's shadow on the face, and the hair in front. Both forms build fringe locks with LockOf
 * and long strands with Tress, and take their colours from Tones.
 */
#include "tools/cast/Hairdos.h"
#include "tools/cast/HeadSpace.h"
#include "tools/cast/People.h"

#include <cmath>

namespace cast {

namespace {

using engine::Lerp;

/// What becomes of a colour of hair in light and shade.
struct Tones
{
    explicit Tones(const Color& hair) : base(hair)
    {
        // Yellow and red would turn grey in a blue shade.
        const Color shade = Color::FromRgb(hair.r > hair.b + 0.3F ? 0x6A1A30 : 0x2A1048);
        deep = Lerp(hair, shade, 0.42F);
        line = Lerp(hair, shade, 0.64F);
        light = Lerp(hair, Color::FromRgb(0xFFF4E0), 0.36F);
        // Mixed from light, so light has to be set before it.
        shine = Lerp(light, White, 0.25F).WithAlpha(0.6F);
    }
    Color base;
    Color deep;
    Color line;
    Color light;
    Color shine;
};

Outline OnOtherSide(Outline outline)
{
    return Moved(std::move(outline), [](Vec2 p) { return Vec2{-p.x, p.y}; });
}

std::vector<Outline> OnBothSides(std::string_view path)
{
    std::vector<Outline> lines = ReadPath(path);
    // The count is read once, before anything is added, so the mirrored copies are not mirrored
    // again. Going backwards turns a, b into a, b, b', a'. OnOtherSide takes its outline by value,
    // so the growth of the list does not disturb it.
    for (std::size_t i = lines.size(); i-- > 0;)
        lines.push_back(OnOtherSide(lines[i]));
    return lines;
}

/// A tress with its far half in shade, lines at its edges, and a light that runs along it.
void DrawTress(Layer& layer, const Outline& line, float width, const Paint& paint, const Tones& tones,
               float root = 0.5F)
{
    const Outline whole = Tress(line, width, root);
    // Half as many corners will do for what lies on a long one.
    const std::size_t step = line.size() > 12 ? 2 : 1;
    // Picks the points of one edge at a part of the width; a negative part gives the other side of
    // the line. The line must not be empty.
    const auto along = [&](float across) {
        const Outline edge = Tress(line, width * across, root);
        Outline corners;
        // The last point is left to the line after the loop, so the tip is kept whatever the step:
        // 14 points give 0, 2, up to 12, and then 13.
        for (std::size_t i = 0; i + 1 < line.size(); i += step)
            corners.push_back(edge[i]);
        corners.push_back(edge[line.size() - 1]);
        return corners;
    };
    layer.Fill(whole, paint);
    // Tells on which side a positive part lies at the root. With it the shade goes to the right
    // half and the light to the left, whichever way the tress runs.
    const bool isLeft = along(1).front().x < line.front().x;
    const Outline far = along(isLeft ? -1.0F : 1.0F);
    layer.Band(far, along(isLeft ? -0.1F : 0.1F), tones.deep.WithAlpha(0.4F));
    layer.Stroke(along(0.97F), 1.9F, tones.line.WithAlpha(0.7F), 0.2F);
    layer.Stroke(along(-0.97F), 1.9F, tones.line.WithAlpha(0.7F), 0.2F);
    layer.Stroke(along(isLeft ? 0.45F : -0.45F), width * 0.1F, tones.light.WithAlpha(0.5F), 0.1F);
}

/// From two roots to one tip.
Outline LockOf(const Outline& corners)
{
    // Takes separate parts of the way in x and y. With 0.1 and 0.45 near the root, a lock first
    // falls and only then bends toward its tip.
    const auto between = [&](std::size_t root, float x, float y) {
        const Vec2 from = corners[root];
        const Vec2 way = corners[2] - from;
        return Vec2{from.x + way.x * x, from.y + way.y * y};
    };
    Outline lock;
    const auto run = [&](std::size_t root, bool isBack) {
        const Vec2 a = corners[root];
        const Vec2 b = between(root, 0.1F, 0.45F);
        const Vec2 c = between(root, 0.56F, 0.85F);
        const Vec2 d = corners[2];
        constexpr int steps = 12;
        // The first run gives 13 points with both ends. The way back skips the tip, which is
        // already there, and stops before the root, which is added last: 13 + 11 + 1 = 25 points.
        for (int i = isBack ? 1 : 0; i < steps + (isBack ? 0 : 1); ++i) {
            const float t = static_cast<float>(isBack ? steps - i : i) / steps;
            const float s = 1 - t;
            lock.push_back(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
        }
    };
    run(0, false);
    run(1, true);
    lock.push_back(corners[1]);
    return lock;
}

void DrawLock(Layer& layer, const Outline& corners, const Tones& tones)
{
    const Outline lock = LockOf(corners);
    const float tip = corners[2].y;
    layer.Fill(lock, Paint(tones.base, Lerp(tones.base, tones.light, 0.5F), -60, tip));
    // With 25 points half is 12. Point i of one edge and point 24 - i of the other are equally far
    // along the lock, so one and other hold ten matching pairs. The two points next to each root
    // are left out.
    const std::size_t half = lock.size() / 2;
    Outline one(lock.begin() + 2, lock.begin() + static_cast<std::ptrdiff_t>(half));
    Outline other;
    for (std::size_t i = 2; i < half; ++i)
        other.push_back(lock[lock.size() - 1 - i]);
    const bool isFirstLeft = corners[0].x < corners[1].x;
    const Outline& far = isFirstLeft ? other : one;
    Outline middle;
    // Either way the middle lies 0.56 of the way from the left edge to the right, so the shade
    // covers the right part.
    for (std::size_t i = 0; i < one.size(); ++i)
        middle.push_back(Lerp(one[i], other[i], isFirstLeft ? 0.56F : 0.44F));
    layer.Band(middle, far, Paint(tones.deep.WithAlpha(0.05F), tones.deep.WithAlpha(0.5F), -90, tip));
    // The tip is added only after the band: far refers to one of these two outlines, and would
    // otherwise have a point more than middle.
    one.push_back(corners[2]);
    other.push_back(corners[2]);
    layer.Stroke(one, 2.1F, tones.line.WithAlpha(0.8F), 0.12F);
    layer.Stroke(other, 2.1F, tones.line.WithAlpha(0.8F), 0.12F);
}

void DrawRibbon(Layer& layer, const Look& look, Vec2 at)
{
    const Color color = Lerp(look.theme, White, 0.55F);
    for (const float side : {1.0F, -1.0F}) {
        const auto place = [&](std::string_view path) {
            return Moved(ReadPath(path).front(), [&](Vec2 p) { return at + Vec2{p.x * side, p.y}; });
        };
        layer.Fill(place("M0 0 C10 -20 30 -24 34 -14 C36 0 30 14 22 14 C12 12 4 6 0 0Z"), color);
        layer.Fill(place("M0 0 C10 -2 18 0 26 6 C18 10 8 8 0 0Z"), Dark(color, 0.3F).WithAlpha(0.5F));
    }
    layer.Fill(Ellipse(at, {7, 8}, 14), Dark(color, 0.15F));
}

void DrawFlower(Layer& layer, const Look& look, Vec2 at)
{
    const Color petal = Lerp(look.theme, White, 0.72F);
    for (int i = 0; i < 5; ++i) {
        const float angle = engine::ToRadians(static_cast<float>(i) * 72 - 90);
        const Vec2 way{std::cos(angle), std::sin(angle)};
        layer.Fill(Ellipse(at + way * 12, {10, 10}, 14), petal);
        layer.Stroke(Outline{at + way * 5, at + way * 9, at + way * 14}, 2, Lerp(look.theme, White, 0.3F));
    }
    layer.Fill(Ellipse(at, {5.5F, 5.5F}, 12), Gold);
}

/// Long hair would reach the floor under a small figure.
Outline Shortened(const Outline& outline)
{
    // Joins without a step at y = 90; below that, y = 190 becomes 132.
    return Moved(outline, [](Vec2 p) { return Vec2{p.x, p.y > 90 ? 90 + (p.y - 90) * 0.42F : p.y}; });
}

/// Small figures have larger eyes, which a whole fringe would half hide.
Outline AboveTheLashes(const Outline& lock)
{
    // Pulls up what hangs below y = -60: a tip at 0 ends at -15.
    return Moved(lock, [](Vec2 p) { return Vec2{p.x, p.y > -60 ? -60 + (p.y + 60) * 0.75F : p.y}; });
}

/// A strand of light along a tress, on the side from which the light falls.
Outline LightOn(const Outline& line, float width)
{
    const bool isLeft = Tress(line, width, 1).front().x < line.front().x;
    const auto along = [&](float across) { return Tress(line, width * (isLeft ? across : -across), 1); };
    const Outline upper = along(0.66F);
    const Outline lower = along(0.28F);
    const std::size_t from = line.size() * 2 / 5;
    const std::size_t to = line.size() - line.size() / 5;
    Outline light;
    for (std::size_t i = from; i < to; ++i)
        light.push_back(upper[i]);
    // Runs back along the lower edge one point short at either end, which gives the light pointed
    // ends. For 20 points the upper edge takes 8 to 15 and the lower 14 to 9.
    for (std::size_t i = to - 1; i-- > from + 1;)
        light.push_back(lower[i]);
    return light;
}

} // namespace

std::vector<HairPiece> SmallHairBehind(const Look& look)
{
    const Hairdo hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    const Color line = tones.line.WithAlpha(0.6F);
    std::vector<HairPiece> pieces;
    for (const Outline& tress : OnBothSides(hairdo.hangingBoth))
        pieces.push_back({Shortened(Tress(tress, hairdo.hangingWidth)), tones.deep, line});
    pieces.push_back({Shortened(Mirrored(hairdo.behind)), tones.deep, line});
    return pieces;
}

// The order of the list is the order of painting: the fringe's shadow, side tresses, top, tufts,
// tail and stray hair, then the fringe, a patch over its roots, and the lights.
std::vector<HairPiece> SmallHairInFront(const Look& look)
{
    const Hairdo hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    const Color line = tones.line.WithAlpha(0.6F);
    const Color light = Lerp(tones.base, tones.light, 0.25F);
    std::vector<HairPiece> pieces;
    const Color shade = Lerp(look.skin, Color::FromRgb(0x9A3A66), 0.5F).WithAlpha(0.42F);
    const Outline face = ReadPath(FaceOf(look)).front();
    for (const Outline& corners : ReadPath(hairdo.fringe)) {
        // The shadow is the lock itself, moved by (3, 8) and cut to the face, so none falls beside
        // it.
        const Outline lowered = Moved(AboveTheLashes(LockOf(corners)), [](Vec2 p) { return p + Vec2{3, 8}; });
        pieces.push_back({Clipped(lowered, face), shade});
    }
    const auto add = [&](const std::vector<Outline>& lines, float width, float root, const Color& color) {
        for (const Outline& tress : lines)
            pieces.push_back({Shortened(Tress(tress, width, root)), color, line});
    };
    add(OnBothSides(hairdo.sidesBoth), hairdo.sideWidth, 0.5F, light);
    pieces.push_back({ReadPath(SharedText("top")).front(), tones.base, line});
    add(ReadPath(hairdo.tufts), hairdo.tuftWidth, 1, tones.base);
    add(ReadPath(hairdo.tail), hairdo.tailWidth, 1, tones.base);
    add(ReadPath(hairdo.stray), 16, 1, tones.base);
    for (const Outline& corners : ReadPath(hairdo.fringe))
        pieces.push_back({AboveTheLashes(LockOf(corners)), tones.base, line});
    // The roots of the locks disappear in the top of the head.
    pieces.push_back({Ellipse({0, -92}, {86, 36}, 30), tones.base});
    // Smooth hair gets the common gloss and ends here. Tufts break up that surface, so each
    // carries its own light, with two strands on the head besides.
    if (hairdo.tufts.empty()) {
        for (const Outline& shine : ReadPath(SharedText("gloss")))
            pieces.push_back({shine, tones.shine});
        return pieces;
    }
    for (const Outline& tuft : ReadPath(hairdo.tufts))
        pieces.push_back({LightOn(tuft, hairdo.tuftWidth), tones.shine});
    for (const Outline& strand :
         ReadPath("M-64 -76C-56 -100 -36 -114 -12 -118M24 -118C42 -114 56 -104 66 -84"))
        pieces.push_back({Tress(strand, 12, 0.2F), tones.shine});
    return pieces;
}

void DrawHairBehind(Figure& figure)
{
    const Hairdo hairdo = HairdoOf(figure.look.id);
    const Tones tones(figure.look.hair);
    const Outline volume = Mirrored(hairdo.behind);
    // The lowest point tells long hair from short, so the outline must not be empty. The paint
    // runs to at least 150: hair that ends at 100 shows only half of its range.
    const float end = std::ranges::max(volume, {}, &Vec2::y).y;
    const Paint paint(Lerp(tones.deep, tones.line, 0.4F), Lerp(tones.deep, tones.base, 0.7F), 50,
                      std::max(end, 150.0F));
    Layer hair("hair behind", Head);
    for (const Outline& line : OnBothSides(hairdo.hangingBoth))
        DrawTress(hair, line, hairdo.hangingWidth, paint, tones);
    hair.Fill(volume, paint);
    for (const float x : {0.86F, 0.62F, 0.36F}) {
        for (const float side : {x, -x})
            hair.Stroke(Outline{{side * 96, 30}, {side * 101, end * 0.45F}, {side * 106, end - 14}}, 3,
                        (x < 0.7F ? tones.light : tones.line).WithAlpha(0.35F), 0.1F);
    }
    const bool isLong = end > 200;
    Sway(figure, hair, "ParamHairBack", -20, isLong ? 300 : 120, isLong ? 26 : 9);
    Turn(figure, hair, BehindSurface);
    figure.Add(hair);
}

void DrawHairShadow(Figure& figure, const Outline& face)
{
    const Hairdo hairdo = HairdoOf(figure.look.id);
    const Color shade = Lerp(figure.look.skin, Color::FromRgb(0x9A3A66), 0.5F).WithAlpha(0.42F);
    const auto lowered = [](const Outline& outline) {
        return Moved(outline, [](Vec2 p) { return Vec2{p.x * 0.97F + 2, p.y + 9}; });
    };
    Layer layer("fringe's shadow", Head);
    for (const Outline& corners : ReadPath(hairdo.fringe))
        layer.Fill(Clipped(lowered(LockOf(corners)), face), shade);
    // The shadow lies on the face, so it turns with FaceSurface and not with the fringe's
    // HairSurface.
    Turn(figure, layer, FaceSurface);
    figure.Add(layer);
}

void DrawFringe(Figure& figure)
{
    const Look& look = figure.look;
    const Hairdo hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    Layer hair("fringe", Head);
    const std::vector<Outline> sides = OnBothSides(hairdo.sidesBoth);
    // All these shadows come before the first tress, so that none falls on a neighbouring tress.
    for (const Outline& line : sides) // They throw a shadow on the shoulders.
        hair.Fill(Moved(Tress(line, hairdo.sideWidth),
                        [](Vec2 p) {
                            return Vec2{p.x * 0.95F, p.y + 2};
                        }),
                  tones.line.WithAlpha(0.35F));
    for (const Outline& line : sides)
        DrawTress(hair, line, hairdo.sideWidth,
                  Paint(tones.base, Lerp(tones.base, tones.light, 0.45F), -20, line.back().y), tones);
    // What stands off the head has the same colours at its root as the head there.
    const Paint top(Lerp(tones.base, tones.deep, 0.4F), tones.base, -170, -116);
    hair.Fill(SharedText("top"), top);
    if (hairdo.tufts.empty()) {
        const std::vector<Outline> flyaways = ReadPath(SharedText("flyaways"));
        for (std::size_t i = 0; i < flyaways.size(); ++i) {
            // The id decides which flyaways are drawn, so a look keeps the same ones each time.
            // With id 0, the numbers 0, 2, 3 and 6 of the first seven are drawn.
            if ((i * 5 + look.id) % 7 < 4)
                DrawTress(hair, flyaways[i], 11, top, tones, 1);
        }
        hair.Stroke(SharedText("strands"), 2, tones.line.WithAlpha(0.45F), 0.1F);
    }
    for (const Outline& line : ReadPath(hairdo.tufts))
        DrawTress(hair, line, hairdo.tuftWidth, top, tones, 1);
    for (const Outline& line : ReadPath(hairdo.tail))
        DrawTress(hair, line, hairdo.tailWidth, top, tones, 1);
    for (const Outline& corners : ReadPath(hairdo.fringe))
        DrawLock(hair, corners, tones);
    if (hairdo.tufts.empty())
        hair.Fill(SharedText("gloss"), tones.shine); // Tufts have lights of their own.
    for (const Outline& line : ReadPath(hairdo.stray))
        DrawTress(hair, line, 13, tones.base, tones);
    // Only the first point of the ribbon's path counts, as the place of its knot; the flower is
    // placed the same way.
    if (!hairdo.ribbon.empty())
        DrawRibbon(hair, look, ReadPath(hairdo.ribbon).front().front());
    if (!hairdo.flower.empty())
        DrawFlower(hair, look, ReadPath(hairdo.flower).front().front());
    Sway(figure, hair, "ParamHairFront", -96, 110, 7);
    Turn(figure, hair, HairSurface);
    figure.Add(hair);
}

} // namespace cast
