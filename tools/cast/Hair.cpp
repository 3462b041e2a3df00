#include "tools/cast/Hairdos.h"
#include "tools/cast/HeadSpace.h"

#include <cmath>

namespace cast {

namespace {

using engine::Lerp;

/// The top of the head, down to where the fringe begins.
constexpr std::string_view TopOfHead =
    "M-84 40C-98 12 -104 -22 -99 -58C-92 -120 -54 -157 2 -157C58 -157 94 -120 100 -58C104 -22 98 12 86 "
    "40C84 14 80 -18 70 -44C44 -68 -36 -70 -66 -44C-76 -14 -79 14 -84 40Z";
/// No head of hair is smooth. Nobody has all of them.
constexpr std::string_view Flyaways =
    "M-62 -126 C-82 -116 -96 -100 -104 -78 M-84 -98 C-96 -82 -104 -62 -107 -40 M-30 -148 C-50 -148 -68 "
    "-140 -80 -126 M64 -126 C84 -114 98 -98 107 -74 M86 -96 C98 -80 105 -58 109 -34 M30 -149 C50 -149 70 "
    "-140 84 -124 M-8 -152 C6 -162 22 -164 38 -158 M-90 -50 C-100 -30 -108 -14 -110 6 M92 -50 C102 -30 109 "
    "-14 112 8";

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
    }
    Color base;
    Color deep;
    Color line;
    Color light;
};

Outline OnOtherSide(Outline outline)
{
    return Moved(std::move(outline), [](Vec2 p) { return Vec2{-p.x, p.y}; });
}

std::vector<Outline> OnBothSides(std::string_view path)
{
    std::vector<Outline> lines = ReadPath(path);
    for (std::size_t i = lines.size(); i-- > 0;)
        lines.push_back(OnOtherSide(lines[i]));
    return lines;
}

/// A tress with its shade on one edge, a line, and a light that runs along it.
void DrawTress(Layer& layer, const Outline& line, float width, const Paint& paint, const Tones& tones,
               float root = 0.5F)
{
    layer.Fill(Tress(line, width, root), paint);
    const auto along = [&](float across) {
        Outline edge = Tress(line, width * across, root);
        edge.resize(line.size());
        return edge;
    };
    layer.Stroke(along(0.96F), 2, tones.line.WithAlpha(0.55F), 0.2F);
    layer.Stroke(along(-0.4F), width * 0.1F, tones.light.WithAlpha(0.4F), 0.1F);
}

/// From two roots to one tip.
Outline LockOf(const Outline& corners)
{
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
    layer.Fill(lock, Paint(tones.base, Lerp(tones.base, tones.light, 0.55F), -56, corners[2].y));
    // Shade on the inner half, a line at the edge.
    const std::size_t half = lock.size() / 2;
    Outline edge(lock.begin() + 3, lock.begin() + static_cast<std::ptrdiff_t>(half) + 1);
    layer.Stroke(edge, 2.2F, tones.line.WithAlpha(0.7F), 0.15F);
    Outline middle;
    for (std::size_t i = 3; i + 1 < half; ++i)
        middle.push_back(Lerp(lock[i], lock[lock.size() - 1 - i], 0.62F));
    layer.Stroke(middle, 3.4F, tones.light.WithAlpha(0.38F), 0.1F);
}

/// Light in a ring about the top of the head, broken where strands part.
void DrawShine(Layer& layer, const Tones& tones)
{
    const auto ring = [&](float from, float to, float drop, float thickness, float alpha) {
        constexpr int steps = 14;
        Outline upper;
        Outline lower;
        for (int i = 0; i <= steps; ++i) {
            const float t = static_cast<float>(i) / steps;
            const float x = Lerp(from, to, t);
            const float swelling = std::pow(std::max(std::sin(t * std::numbers::pi_v<float>), 0.0F), 0.6F);
            const float y = -124 + x * x * 0.0064F + drop;
            upper.push_back({x, y - thickness * 0.3F * swelling});
            lower.push_back({x, y + thickness * 0.7F * swelling});
        }
        layer.Band(upper, lower, tones.light.WithAlpha(alpha));
    };
    ring(-82, -36, 0, 11, 0.6F);
    ring(-31, 32, 0, 13, 0.6F);
    ring(38, 55, 1, 9, 0.55F);
    ring(60, 82, 0, 9, 0.5F);
    ring(-66, -40, 14, 3.4F, 0.4F);
    ring(-16, 30, 16, 4, 0.4F);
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
    return Moved(outline, [](Vec2 p) { return Vec2{p.x, p.y > 90 ? 90 + (p.y - 90) * 0.42F : p.y}; });
}

} // namespace

std::vector<HairPiece> SmallHairBehind(const Look& look)
{
    const Hairdo& hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    std::vector<HairPiece> pieces;
    for (const Outline& line : OnBothSides(hairdo.hangingBoth))
        pieces.push_back({Shortened(Tress(line, hairdo.hangingWidth)), tones.deep});
    pieces.push_back({Shortened(Mirrored(hairdo.behind)), tones.deep});
    return pieces;
}

std::vector<HairPiece> SmallHairInFront(const Look& look)
{
    const Hairdo& hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    std::vector<HairPiece> pieces;
    for (const Outline& line : OnBothSides(hairdo.sidesBoth))
        pieces.push_back({Shortened(Tress(line, hairdo.sideWidth)), Lerp(tones.base, tones.deep, 0.2F)});
    for (const Outline& line : ReadPath(hairdo.tail))
        pieces.push_back({Shortened(Tress(line, hairdo.tailWidth, 1)), Lerp(tones.base, tones.deep, 0.12F)});
    for (const std::string_view tufts : {hairdo.tufts, hairdo.stray}) {
        for (const Outline& line : ReadPath(tufts))
            pieces.push_back({Shortened(Tress(line, tufts == hairdo.stray ? 16 : hairdo.tuftWidth, 1)),
                              Lerp(tones.base, tones.deep, 0.12F)});
    }
    pieces.push_back({ReadPath(TopOfHead).front(), tones.base});
    for (const Outline& corners : ReadPath(hairdo.fringe))
        pieces.push_back({LockOf(corners), tones.base});
    pieces.push_back({ReadPath("M-62 -104 Q-4 -142 54 -110 Q0 -122 -62 -104Z").front(), tones.light});
    return pieces;
}

void DrawHairBehind(Figure& figure)
{
    const Hairdo& hairdo = HairdoOf(figure.look.id);
    const Tones tones(figure.look.hair);
    const Outline volume = Mirrored(hairdo.behind);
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
    const Hairdo& hairdo = HairdoOf(figure.look.id);
    const Color shade = Lerp(figure.look.skin, Color::FromRgb(0x9A3A66), 0.5F).WithAlpha(0.42F);
    const auto lowered = [](const Outline& outline) {
        return Moved(outline, [](Vec2 p) { return Vec2{p.x * 0.97F + 2, p.y + 9}; });
    };
    Layer layer("fringe's shadow", Head);
    for (const Outline& corners : ReadPath(hairdo.fringe))
        layer.FillHard(Clipped(lowered(LockOf(corners)), face), shade);
    Turn(figure, layer, FaceSurface);
    figure.Add(layer);
}

void DrawFringe(Figure& figure)
{
    const Look& look = figure.look;
    const Hairdo& hairdo = HairdoOf(look.id);
    const Tones tones(look.hair);
    Layer hair("fringe", Head);
    const std::vector<Outline> sides = OnBothSides(hairdo.sidesBoth);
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
    hair.Fill(TopOfHead, top);
    if (hairdo.tufts.empty()) {
        const std::vector<Outline> flyaways = ReadPath(Flyaways);
        for (std::size_t i = 0; i < flyaways.size(); ++i) {
            if ((i * 5 + look.id) % 7 < 4)
                DrawTress(hair, flyaways[i], 11, top, tones, 1);
        }
        hair.Stroke("M-4 -155 C-34 -148 -60 -130 -76 -100", 2, tones.line.WithAlpha(0.45F), 0.1F);
        hair.Stroke("M10 -155 C38 -148 62 -132 78 -102", 2, tones.line.WithAlpha(0.45F), 0.1F);
    }
    for (const Outline& line : ReadPath(hairdo.tufts))
        DrawTress(hair, line, hairdo.tuftWidth, top, tones, 1);
    for (const Outline& line : ReadPath(hairdo.tail))
        DrawTress(hair, line, hairdo.tailWidth, top, tones, 1);
    for (const Outline& corners : ReadPath(hairdo.fringe))
        DrawLock(hair, corners, tones);
    if (hairdo.tufts.empty())
        DrawShine(hair, tones); // Tufts have lights of their own.
    for (const Outline& line : ReadPath(hairdo.stray))
        DrawTress(hair, line, 13, tones.base, tones);
    if (!hairdo.ribbon.empty())
        DrawRibbon(hair, look, ReadPath(hairdo.ribbon).front().front());
    if (!hairdo.flower.empty())
        DrawFlower(hair, look, ReadPath(hairdo.flower).front().front());
    Sway(figure, hair, "ParamHairFront", -96, 110, 7);
    Turn(figure, hair, HairSurface);
    figure.Add(hair);
}

} // namespace cast
