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
    }
    Color Shade(const Color& color, float part) const
    {
        return isBare && color == skin ? Lerp(color, Color::FromRgb(0xA04A62), part * 0.6F)
                                       : Shaded(color, part);
    }
    Cloth cloth;
    Color skin;
    Color upper;
    bool isBare; ///< Long gloves of the coat's colour go with it.
};

/// The shades of a sleeve or of bare skin, from the side of the body to the other one: the line around it,
/// the part in the shade, the rest.
struct Shades
{
    Color line;
    Color shade;
    Color color;
};
Shades ShadesOf(const Sleeve& sleeve, const Color& color)
{
    return {sleeve.Shade(color, 0.55F), sleeve.Shade(color, 0.26F), color};
}

/// One piece of an arm, cut across at both ends: so that the next one goes on without a seam.
struct Piece
{
    Outline middle;
    Outline across; ///< At each point of the middle, as long as half of the width.
    float side = 1;

    Outline Along(float part) const
    {
        Outline line;
        for (std::size_t i = 0; i < middle.size(); ++i)
            line.push_back(middle[i] + across[i] * part);
        return OnSide(line, side);
    }
};

constexpr float LineWidth = 0.09F; ///< Of half of the arm's.
constexpr float ShadeEdge = -0.42F;

/// A straight piece between two places along a bone. `shade` is what there is of the shade at its start and
/// at its end.
struct Tube
{
    float side;
    Vec2 from;
    Vec2 to;
    float start; ///< Widths.
    float end;
    Vec2 shade{1, 1};

    Piece Whole() const
    {
        Piece piece{.middle = {}, .across = {}, .side = side};
        for (int i = 0; i <= Rows; ++i) {
            const float part = static_cast<float>(i) / Rows;
            piece.middle.push_back(Lerp(from, to, part));
            piece.across.push_back({Lerp(start, end, part) / 2, 0});
        }
        return piece;
    }
    /// Where the shade ends; it may run out towards an elbow.
    Outline ShadeLine(const Piece& piece) const
    {
        const Outline edge = piece.Along(-1 + LineWidth);
        Outline line = piece.Along(ShadeEdge);
        for (int i = 0; i <= Rows; ++i) {
            const float part = static_cast<float>(i) / Rows;
            const float left = std::min(Lerp(shade.x, 1, std::min(part * 1.6F, 1.0F)),
                                        Lerp(shade.y, 1, std::min((1 - part) * 1.6F, 1.0F)));
            const auto at = static_cast<std::size_t>(i);
            line[at] = Lerp(edge[at], line[at], left);
        }
        return line;
    }
    static constexpr int Rows = 10;
};

void DrawEdges(Layer& layer, const Piece& piece, const Paint& paint)
{
    for (const float edge : {-1.0F, 1 - LineWidth})
        layer.Band(piece.Along(edge), piece.Along(edge + LineWidth), paint);
}

void DrawTube(Layer& layer, const Tube& tube, const Shades& shades)
{
    const Piece piece = tube.Whole();
    layer.Band(piece.Along(-1), piece.Along(1), shades.color);
    layer.Band(piece.Along(-1 + LineWidth), tube.ShadeLine(piece), shades.shade);
    DrawEdges(layer, piece, shades.line);
}

/// The same, growing out of the body: round at the shoulder, whichever way the arm points, and without a line
/// where it begins.
void DrawRoot(Layer& layer, const Tube& tube, const Shades& shades)
{
    const float radius = tube.start / 2;
    layer.Fill(OnSide(Ellipse(tube.from, {radius, radius * BodySize.x / BodySize.y}, 28), tube.side),
               shades.color);
    const Piece piece = tube.Whole();
    const float start = tube.from.y;
    const auto paint = [start](const Color& color, float length) {
        return Paint(color.WithAlpha(0), color, start, start + length);
    };
    layer.Band(piece.Along(-1), piece.Along(1), shades.color);
    layer.Band(piece.Along(-1 + LineWidth), tube.ShadeLine(piece), paint(shades.shade, 60));
    DrawEdges(layer, piece, paint(shades.line, 40));
}

constexpr float ElbowWidth = 51;
constexpr float ElbowReach = 36; ///< Of the bent piece, along both bones.
constexpr float ElbowStep = 15;  ///< Degrees between two shapes of it.

/// About the elbow, clockwise, as joints turn it: bodies are drawn larger than they are, and not by the same
/// part in both directions.
Vec2 Turned(Vec2 way, float angle)
{
    const Vec2 p = way * BodySize;
    const float sine = std::sin(engine::ToRadians(angle));
    const float cosine = std::cos(engine::ToRadians(angle));
    return {(p.x * cosine - p.y * sine) / BodySize.x, (p.x * sine + p.y * cosine) / BodySize.y};
}

/// How much of the shade is left at an elbow that is bent by that angle: it lies on the side of the body,
/// where the forearm comes to lie when it goes inwards.
float ShadeAtElbow(float angle)
{
    return 1 - std::clamp((angle - ElbowStep) / (ElbowStep * 4), 0.0F, 1.0F);
}

/// Between the upper arm and the forearm, which stays where it is: what the sleeve does when the elbow is
/// bent by that angle.
class ElbowShape
{
public:
    ElbowShape(float side, float angle)
        : angle(angle), upper((Shoulder - Elbow) * (ElbowReach / (Shoulder - Elbow).Length())),
          lower((Wrist - Elbow) * (ElbowReach / (Wrist - Elbow).Length()))
    {
        upper = Turned(upper, -angle);
        piece.side = side;
        for (int i = 0; i < Rows; ++i) {
            const float t = static_cast<float>(i) / (Rows - 1);
            // A curve that keeps close to the joint: elbows are round, not soft.
            const Vec2 curve = upper * ((1 - t) * (1 - t)) + lower * (t * t);
            piece.middle.push_back(Elbow + curve * (1 - 1.1F * t * (1 - t)));
            piece.across.push_back(Across(t * t * (3 - 2 * t)));
        }
    }

    /// The side towards which the forearm goes has a corner; where both halves lie on one another, it is
    /// within them.
    Outline Along(float part) const
    {
        if (part * Inside() <= 0)
            return piece.Along(part);
        const auto [start, corner, end, isFolded] = CornerOf(part);
        Outline line;
        for (int i = 0; i < Rows; ++i) {
            const float t = static_cast<float>(i) / (Rows - 1);
            line.push_back(start * ((1 - t) * (1 - t)) + corner * (2 * t * (1 - t)) + end * (t * t));
        }
        return OnSide(line, piece.side);
    }
    float Inside() const { return angle > 0 ? -1.0F : 1.0F; }
    bool IsFolded() const { return CornerOf(Inside()).isFolded; }
    /// The forearm's edge goes on for a while where it lies on the upper arm.
    Outline Crease(float part) const
    {
        const Vec2 start = CreaseStart(part);
        const Vec2 end = CreaseStart(1);
        const float length = 0.5F * std::clamp((std::abs(angle) - 45) / 60, 0.0F, 1.0F);
        Outline line;
        for (const float t : {0.0F, 0.25F, 0.5F, 0.75F, 1.0F})
            line.push_back(Lerp(start, end, t) - lower * (length * t) -
                           Across(1) * (Inside() * 0.3F * length * t * t));
        return OnSide(line, piece.side);
    }

private:
    static constexpr int Rows = 17;

    struct Corner
    {
        Vec2 start;
        Vec2 corner;
        Vec2 end;
        bool isFolded;
    };
    Vec2 CreaseStart(float part) const
    {
        const Corner at = CornerOf(part * Inside());
        return at.isFolded ? at.end : Lerp(Lerp(at.start, at.end, 0.5F), at.corner, 0.5F);
    }
    Vec2 Across(float t) const { return Turned({ElbowWidth / 2, 0}, -angle * (1 - t)); }
    Corner CornerOf(float part) const
    {
        const Vec2 start = Elbow + upper + Across(0) * part;
        const Vec2 end = Elbow + lower + Across(1) * part;
        const Vec2 middle = Lerp(start, end, 0.5F);
        if (std::abs(angle) < ElbowStep / 2)
            return {start, middle, end, false};
        const float way = Cross(end - start, lower) / Cross(upper, lower);
        const bool isFolded = way > 0 || std::abs(angle) > 180 - ElbowStep / 2;
        return {start, isFolded ? middle : start + upper * way, end, isFolded};
    }

    float angle;
    Vec2 upper;
    Vec2 lower;
    Piece piece;
};

Layer DrawElbow(const Shades& shades, float side, float angle)
{
    Layer layer("elbow", side > 0 ? ForearmL : ForearmR);
    const ElbowShape bend(side, angle);
    layer.Band(bend.Along(-1), bend.Along(1), shades.color);
    const Outline edge = bend.Along(-1 + LineWidth);
    Outline shade = bend.Along(ShadeEdge);
    for (std::size_t i = 0; i < shade.size(); ++i)
        shade[i] = Lerp(edge[i], shade[i], ShadeAtElbow(angle));
    layer.Band(edge, shade, shades.shade);
    for (const float way : {-1.0F, 1.0F}) {
        const bool isHidden = way == bend.Inside() && bend.IsFolded();
        const Outline outer = bend.Along(way);
        layer.Band(outer, isHidden ? outer : bend.Along(way * (1 - LineWidth)), shades.line);
    }
    layer.Band(bend.Crease(1), bend.Crease(1 - LineWidth), shades.line);
    return layer;
}

/// It takes one shape after the other on its way. Beyond half a turn the hand has come round to the other
/// side of the arm, where the sleeve bends as if it had gone there directly. `draw` makes the layer for an
/// angle.
template <class Draw>
Layer Bending(const Figure& figure, float side, const Draw& draw)
{
    constexpr float halfTurn = 180;
    constexpr float atOnce = 0.01F;
    const std::string parameter = side > 0 ? "ParamArmLB" : "ParamArmRB";
    Layer layer = draw(0);
    const Layer straight = layer;
    Layer last = layer;
    const auto goOn = [&](float from, float to, float shape) {
        const Layer next = draw(shape);
        layer.Correct({figure.At(parameter, to, from)}, next, {&last});
        last = next;
    };
    for (float angle = 0; angle < halfTurn; angle += ElbowStep)
        goOn(angle, angle + ElbowStep, angle + ElbowStep);
    goOn(halfTurn, halfTurn + atOnce, -halfTurn);
    for (float angle = halfTurn; angle < MostBentIn; angle += ElbowStep)
        goOn(angle + atOnce, angle + ElbowStep, angle + ElbowStep - 2 * halfTurn);
    last = straight;
    for (float angle = 0; angle > MostBentOut; angle -= ElbowStep)
        goOn(angle, angle - ElbowStep, angle - ElbowStep);
    return layer;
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
constexpr std::string_view ClosedPalm =
    "M-17 8 C-26 -14 -35 -34 -33 -52 C-20 -66 16 -68 31 -58 C33 -46 38 -34 33 -18 C28 -8 20 0 17 8Z";
constexpr std::string_view ThumbAside = "M22 -14 C34 -26 50 -44 63 -64";
/// Over the curled fingers; open towards the palm.
constexpr std::string_view ThumbAcross = "M12 0 C28 -4 41 -16 40 -32 C39 -45 24 -50 8 -49 C-6 -49 -15 -45 "
                                         "-15 -37 C-14 -28 -4 -27 8 -28 C14 -28 17 -25 15 -17";
constexpr std::string_view Nail = "M-11 -41 C-7 -44 -2 -43 -1 -37";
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
constexpr std::array<HandForm, HandShapes> HandForms{{{"uucc", ThumbAcross, true},
                                                      {"uccc", ThumbAcross, true},
                                                      {"cccc", ThumbAcross, true},
                                                      {"hhhh", ThumbAtRest, false},
                                                      {"uuuu", ThumbAside, true}}};

/// `warm` is the colour towards the tips of the fingers.
void DrawHand(Layer& layer, const HandForm& form, const Color& skin, const Color& warm, const Color& line,
              float side)
{
    constexpr float size = 0.78F;
    const auto place = [&](const Outline& outline) {
        return Moved(outline, [&](Vec2 p) {
            return Vec2{side * (Wrist.x + (form.showsPalm ? p.x : -p.x) * size), Wrist.y + 6 - p.y * size};
        });
    };
    const auto draw = [&](const Outline& outline) {
        const Outline placed = place(outline);
        layer.Fill(placed, Paint(skin, warm, Wrist.y + 64, Wrist.y + 110));
        layer.Stroke(placed, 1.7F, line, 1, true);
    };
    const auto straight = [&](const Finger& finger) {
        const bool isBent = form.fingers[static_cast<std::size_t>(&finger - Fingers.data())] == 'h';
        const Vec2 knuckle =
            Step(finger.root, finger.angle * (isBent ? 0.6F : 1), finger.length * (isBent ? 0.95F : 1));
        const Vec2 tip = isBent ? Step(knuckle, finger.angle * 0.3F - 4, finger.tip * 0.62F)
                                : Step(knuckle, finger.angle * 1.1F, finger.tip);
        draw(Limb({finger.root, knuckle, tip}, finger.width, finger.width * 0.8F));
    };
    for (std::size_t i = Fingers.size(); i-- > 0;) {
        if (form.fingers[i] != 'c')
            straight(Fingers[i]);
    }
    if (form.thumb != ThumbAcross)
        draw(Limb(ReadPath(form.thumb).front(), 23, 15));
    layer.Fill(place(ReadPath(form.thumb == ThumbAcross ? ClosedPalm : Palm).front()), skin);
    layer.Stroke(place(ReadPath("M-17 6 C-26 -14 -35 -34 -33 -52").front()), 1.8F, line, 0.6F);
    layer.Stroke(place(ReadPath("M17 6 C21 0 25 -5 28 -10").front()), 1.8F, line, 0.6F);
    if (form.fingers == "uuuu") {
        for (const Outline& crease : ReadPath("M22 -20 C10 -26 4 -38 8 -52 M-24 -44 C-10 -50 6 -50 22 -46"))
            layer.Stroke(place(crease), 1.6F, line.WithAlpha(0.5F), 0.2F);
    }
    for (std::size_t i = Fingers.size(); i-- > 0;) {
        const Vec2 root = Fingers[i].root;
        if (form.fingers[i] == 'c')
            draw(Limb({{root.x * 1.04F, root.y + 6},
                       {root.x * 1.02F, root.y + 16},
                       {root.x * 0.92F + 1, root.y + 26}},
                      Fingers[i].width + 3, Fingers[i].width + 1));
    }
    if (form.thumb == ThumbAcross) {
        const Outline thumb = place(ReadPath(ThumbAcross).front());
        layer.Fill(thumb, skin);
        layer.Stroke(thumb, 1.8F, line, 0.6F);
        layer.Stroke(place(ReadPath(Nail).front()), 1.5F, line.WithAlpha(0.7F), 0.3F);
    }
}

/// All of them lie on one another, and one is seen.
void DrawHands(Figure& figure, const Sleeve& sleeve, float side)
{
    const Color skin = sleeve.isBare ? sleeve.cloth.coat : sleeve.skin;
    const Color line = sleeve.isBare ? Shaded(skin, 0.6F) : Lerp(skin, Color::FromRgb(0x8A3048), 0.52F);
    const Color warm = sleeve.isBare ? skin : Lerp(skin, Color::FromRgb(0xFF8A7A), 0.16F);
    const std::string parameter = side > 0 ? "ParamHandL" : "ParamHandR";
    for (std::size_t i = 0; i < HandForms.size(); ++i) {
        Layer hand("hand", side > 0 ? HandL : HandR);
        DrawHand(hand, HandForms[i], skin, warm, line, side);
        const auto at = static_cast<float>(i);
        // On its way past the chest a hand is at ease; only one that has nearly arrived is opened.
        const auto change = [](float between) {
            return between > static_cast<float>(Hand::Easy) ? 0.9F : 0.5F;
        };
        const float from = at - 1 + change(at - 0.5F);
        const float to = at + change(at + 0.5F);
        hand.Fade(figure.At(parameter, from, from - 0.01F));
        hand.Fade(figure.At(parameter, to, to + 0.01F));
        figure.Add(hand);
    }
}

Layer DrawForearm(const Figure& figure, const Sleeve& sleeve, float side, float angle)
{
    const Cloth& cloth = sleeve.cloth;
    const auto line = [side](std::string_view path) { return OnSide(ReadPath(path).front(), side); };
    Layer forearm("forearm", side > 0 ? ForearmL : ForearmR);
    if (!sleeve.isBare)
        forearm.Fill(line("M101 398 L137 398 L135 424 L103 424Z"),
                     Paint(White, Color::FromRgb(0xC4B9E4), 408, 426));
    const float start = (ElbowReach - 1) / (Wrist - Elbow).Length();
    // Gloves are narrow at the wrist and go on as hands.
    DrawTube(forearm,
             {.side = side,
              .from = Lerp(Elbow, Wrist, start),
              .to = Wrist - Vec2{0, sleeve.isBare ? -6.0F : 18.0F},
              .start = ElbowWidth,
              .end = sleeve.isBare ? 29.0F : 39.0F,
              .shade = {ShadeAtElbow(angle), 1}},
             ShadesOf(sleeve, cloth.coat));
    if (!sleeve.isBare) {
        const Color edge = figure.costume == Costume::Evening ? Gold : Lerp(cloth.accent, White, 0.5F);
        forearm.Fill(line("M98 382 L138 382 L137 412 C124 416 112 416 100 412Z"),
                     Paint(Lerp(cloth.trim, White, 0.12F), cloth.trim, 384, 413));
        forearm.Stroke(line("M98 383 L138 383"), 3, edge, 0.9F);
    }
    return forearm;
}

Layer DrawSleeve(const Sleeve& sleeve, float side, float angle)
{
    Layer upper("sleeve", side > 0 ? SleeveL : SleeveR);
    const Vec2 end = Lerp(Elbow, Shoulder, (ElbowReach - 1) / (Shoulder - Elbow).Length());
    const Vec2 shade{1, ShadeAtElbow(angle)};
    DrawRoot(upper, {side, Shoulder, end, 56, ElbowWidth, shade}, ShadesOf(sleeve, sleeve.upper));
    // Long gloves end above the elbow.
    if (sleeve.isBare) {
        const Vec2 hem = Lerp(Shoulder, Elbow, 0.5F);
        DrawTube(upper, {side, hem, end, 54, ElbowWidth, shade}, ShadesOf(sleeve, sleeve.cloth.coat));
        upper.Stroke(OnSide({hem - Vec2{27, 0}, hem + Vec2{0, 1}, hem + Vec2{27, 0}}, side), 5,
                     sleeve.cloth.accent, 0.9F);
    }
    return upper;
}

} // namespace

void DrawSleeves(Figure& figure)
{
    const Sleeve sleeve(figure);
    for (const float side : {1.0F, -1.0F}) {
        Layer upper = Bending(figure, side, [&](float angle) { return DrawSleeve(sleeve, side, angle); });
        // When the elbow comes forward, the sleeve gets shorter, up to where the elbow's piece begins.
        const float length = (Elbow - Shoulder).y * (1 - ElbowReach / (Elbow - Shoulder).Length());
        upper.Bend({figure.At(side > 0 ? "ParamArmLC" : "ParamArmRC", 1)}, [&](Vec2 p) {
            const float part = std::max((p.y - Shoulder.y) / length, 0.0F);
            const Vec2 way = (Elbow - Shoulder) * (part * MostForward);
            return Vec2{p.x - side * way.x, p.y - way.y};
        });
        figure.Add(upper);
    }
}

void DrawForearms(Figure& figure)
{
    const Sleeve sleeve(figure);
    for (const float side : {1.0F, -1.0F}) {
        DrawHands(figure, sleeve, side);
        const Shades shades = ShadesOf(sleeve, sleeve.cloth.coat);
        figure.Add(Bending(figure, side, [&](float angle) { return DrawElbow(shades, side, angle); }));
        figure.Add(
            Bending(figure, side, [&](float angle) { return DrawForearm(figure, sleeve, side, angle); }));
    }
}

} // namespace cast
