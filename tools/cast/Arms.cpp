#include "tools/cast/Parts.h"
#include "tools/cast/Poses.h"

#include <array>
#include <cmath>

/// Arms hang while they are drawn; `side` is 1 for the character's left.
namespace cast {

namespace {

using engine::Lerp;

Outline OnSide(const Outline& outline, float side)
{
    return Moved(outline, [side](Vec2 p) { return Vec2{side * p.x, p.y}; });
}

/// What arms are covered with.
struct Sleeve
{
    explicit Sleeve(const Figure& figure) : cloth(ClothOf(figure.look, figure.costume))
    {
        isBare = figure.costume == Costume::Evening && figure.look.bottom != Bottom::Trousers;
        skin = figure.look.skin;
        upper = isBare ? skin : cloth.coat;
        glove = Lerp(cloth.coat, White, 0.1F);
    }
    Color Shade(const Color& color, float part) const
    {
        return isBare && color == skin ? Lerp(color, Color::FromRgb(0xA04A62), part * 0.6F)
                                       : Shaded(color, part);
    }
    Cloth cloth;
    Color skin;
    Color upper;
    Color glove; ///< Goes with bare arms.
    bool isBare;
};

/// Dark on the side of the body, a light along the other one, lines at both.
void DrawLimb(Layer& layer, const Sleeve& sleeve, const Color& color, float side, Vec2 from, Vec2 to,
              float start, float end)
{
    const auto along = [&](float part, float across) {
        const Vec2 p = Lerp(from, to, part);
        return Vec2{p.x + across * Lerp(start, end, part) / 2, p.y};
    };
    const auto line = [&](float across, float a, float b) {
        return OnSide({along(a, across), along((a + b) / 2, across), along(b, across)}, side);
    };
    layer.Fill(OnSide(Limb({from, Lerp(from, to, 0.5F), to}, start, end), side), color);
    Outline shade;
    for (const float across : {-0.97F, -0.4F, -0.26F, -0.24F, -0.26F, -0.4F, -0.97F})
        shade.push_back(along(0.02F + 0.16F * static_cast<float>(shade.size()), across));
    layer.Fill(OnSide(shade, side), sleeve.Shade(color, 0.5F).WithAlpha(0.5F));
    layer.Stroke(line(0.62F, 0.05F, 0.95F), 4.4F, Lerp(color, White, 0.5F).WithAlpha(0.4F), 0.1F);
    layer.Stroke(line(-0.97F, 0.06F, 1), 2.4F, sleeve.Shade(color, 0.62F).WithAlpha(0.8F), 0.4F);
    layer.Stroke(line(0.97F, 0.06F, 1), 2, sleeve.Shade(color, 0.62F).WithAlpha(0.6F), 0.4F);
}

// Hands: the wrist at (0, 0), fingers upwards, the thumb to the right.

struct Finger
{
    Vec2 root;
    float angle; ///< Degrees to the right.
    float length;
    float tip; ///< Of its last part.
    float width;
};
constexpr std::array<Finger, 4> Fingers{{{{23, -64}, 13, 27, 24, 16},
                                         {{7, -70}, 3, 30, 27, 16.5F},
                                         {{-9, -68}, -6, 28, 25, 15.5F},
                                         {{-24, -60}, -17, 21, 20, 14}}};
constexpr std::string_view Palm =
    "M-17 8 C-26 -14 -36 -38 -33 -60 C-20 -77 16 -79 31 -66 C33 -48 38 -34 33 -18 C28 -8 20 0 17 8Z";
constexpr std::string_view ThumbAside = "M24 -18 C34 -26 50 -44 62 -62";
constexpr std::string_view ThumbAcross = "M26 -14 C26 -28 18 -40 -4 -42";
constexpr std::string_view ThumbAtRest = "M20 -12 C32 -24 40 -48 41 -72";

Vec2 Step(Vec2 from, float angle, float length)
{
    return from + Vec2{std::sin(engine::ToRadians(angle)), -std::cos(engine::ToRadians(angle))} * length;
}

/// For each finger from the forefinger on: up, half bent or curled.
struct HandForm
{
    std::string_view fingers;
    std::string_view thumb;
    bool showsPalm;
};
constexpr std::array<HandForm, HandShapes> HandForms{{{"cccc", ThumbAcross, true},
                                                      {"uccc", ThumbAcross, true},
                                                      {"uucc", ThumbAcross, true},
                                                      {"hhhh", ThumbAtRest, false},
                                                      {"uuuu", ThumbAside, true}}};

void DrawHand(Layer& layer, const HandForm& form, const Color& skin, const Color& line, float side)
{
    constexpr float size = 0.78F;
    const auto place = [&](const Outline& outline) {
        return Moved(outline, [&](Vec2 p) {
            return Vec2{side * (Wrist.x + (form.showsPalm ? p.x : -p.x) * size), Wrist.y + 6 - p.y * size};
        });
    };
    const Color warm = Lerp(skin, Color::FromRgb(0xFF8A7A), 0.16F);
    const auto draw = [&](const Outline& outline) {
        const Outline placed = place(outline);
        layer.Fill(placed, Paint(skin, warm, Wrist.y + 40, Wrist.y + 100));
        layer.Stroke(placed, 1.7F, line, 1, true);
    };
    const auto straight = [&](const Finger& finger) {
        const bool isBent = form.fingers[static_cast<std::size_t>(&finger - Fingers.data())] == 'h';
        const Vec2 knuckle =
            Step(finger.root, finger.angle * (isBent ? 0.6F : 1), finger.length * (isBent ? 0.8F : 1));
        const Vec2 tip = isBent ? Step(knuckle, finger.angle * 0.3F - 4, finger.tip * 0.45F)
                                : Step(knuckle, finger.angle * 1.1F, finger.tip);
        draw(Limb({finger.root, knuckle, tip}, finger.width, finger.width * 0.8F));
    };
    for (std::size_t i = Fingers.size(); i-- > 0;) {
        if (form.fingers[i] != 'c')
            straight(Fingers[i]);
    }
    const Outline thumb = Limb(ReadPath(form.thumb).front(), 21, 14);
    if (form.thumb != ThumbAcross)
        draw(thumb);
    layer.Fill(place(ReadPath(Palm).front()), skin);
    layer.Stroke(place(ReadPath("M-17 6 C-26 -14 -36 -38 -33 -58").front()), 1.8F, line, 0.6F);
    layer.Stroke(place(ReadPath("M17 6 C21 0 25 -5 28 -10").front()), 1.8F, line, 0.6F);
    if (form.fingers == "uuuu")
        layer.Stroke(place(ReadPath("M-24 -44 C-10 -50 6 -50 22 -46").front()), 1.6F, line.WithAlpha(0.5F),
                     0.2F);
    for (std::size_t i = Fingers.size(); i-- > 0;) {
        const Vec2 root = Fingers[i].root;
        if (form.fingers[i] == 'c')
            draw(Limb(
                {{root.x, root.y - 4}, {root.x * 0.9F + 1, root.y + 12}, {root.x * 0.8F + 3, root.y + 30}},
                Fingers[i].width + 1, Fingers[i].width));
    }
    if (form.thumb == ThumbAcross)
        draw(thumb);
}

/// All of them lie on one another, and one is seen.
void DrawHands(Figure& figure, const Sleeve& sleeve, float side)
{
    const Color skin = sleeve.isBare ? sleeve.glove : sleeve.skin;
    const Color line = sleeve.isBare ? Shaded(skin, 0.6F) : Lerp(skin, Color::FromRgb(0x8A3048), 0.52F);
    const std::string parameter = side > 0 ? "ParamHandL" : "ParamHandR";
    for (std::size_t i = 0; i < HandForms.size(); ++i) {
        Layer hand("hand", side > 0 ? HandL : HandR);
        DrawHand(hand, HandForms[i], skin, line, side);
        const auto at = static_cast<float>(i);
        hand.Fade(figure.At(parameter, at - 0.5F, at - 0.51F));
        hand.Fade(figure.At(parameter, at + 0.5F, at + 0.51F));
        figure.Add(hand);
    }
}

void DrawForearm(Figure& figure, const Sleeve& sleeve, float side)
{
    const Cloth& cloth = sleeve.cloth;
    const auto line = [side](std::string_view path) { return OnSide(ReadPath(path).front(), side); };
    Layer forearm("forearm", side > 0 ? ForearmL : ForearmR);
    if (!sleeve.isBare)
        forearm.Fill(line("M101 398 L137 398 L135 424 L103 424Z"),
                     Paint(White, Color::FromRgb(0xC4B9E4), 408, 426));
    DrawLimb(forearm, sleeve, cloth.coat, side, Elbow, Wrist - Vec2{0, sleeve.isBare ? 2.0F : 18.0F}, 45, 37);
    const Color edge = figure.costume == Costume::Evening ? Gold : Lerp(cloth.accent, White, 0.5F);
    if (sleeve.isBare) {
        forearm.Stroke(line("M93.5 306 C93 273 137 273 136.5 306"), 4, cloth.accent, 0.8F);
    } else {
        forearm.Fill(line("M98 382 L138 382 L137 412 C124 416 112 416 100 412Z"),
                     Paint(Lerp(cloth.trim, White, 0.12F), cloth.trim, 384, 413));
        forearm.Stroke(line("M98 383 L138 383"), 3, edge, 0.9F);
    }
    figure.Add(forearm);

    // The sleeve creases where the elbow bends.
    for (const float bent : {70.0F, -70.0F}) {
        Layer crease("crease", side > 0 ? ForearmL : ForearmR);
        crease.Stroke(line("M95 318 C88 272 142 272 135 318"), 2, Shaded(cloth.coat, 0.62F).WithAlpha(0.5F),
                      0.2F);
        crease.Fade(figure.At(side > 0 ? "ParamArmLB" : "ParamArmRB", bent, bent / 3));
        figure.Add(crease);
    }
}

} // namespace

void DrawSleeves(Figure& figure)
{
    const Sleeve sleeve(figure);
    for (const float side : {1.0F, -1.0F}) {
        Layer upper("sleeve", side > 0 ? SleeveL : SleeveR);
        DrawLimb(upper, sleeve, sleeve.upper, side, Shoulder, Elbow, 54, 45);
        figure.Add(upper);
    }
}

void DrawForearms(Figure& figure)
{
    const Sleeve sleeve(figure);
    for (const float side : {1.0F, -1.0F}) {
        DrawHands(figure, sleeve, side);
        DrawForearm(figure, sleeve, side);
    }
}

} // namespace cast
