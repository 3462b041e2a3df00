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

float Dot(Vec2 a, Vec2 b)
{
    return a.x * b.x + a.y * b.y;
}

/// Ends a line where it would cross the fold.
template <class Point>
void MeetAtFold(Point point, Point end, Vec2 centre, Vec2 fold)
{
    const auto beyond = [&](Vec2 p) { return Dot(p - centre, fold); };
    for (++point; point != end; ++point) {
        const Vec2 before = *std::prev(point);
        const float from = beyond(before);
        const float to = beyond(*point);
        if (from < 0 && to > 0)
            return std::fill(point, end, Lerp(before, *point, from / (from - to)));
    }
}

/// One piece of an arm, cut across at both ends: so that the next one goes on without a seam.
struct Piece
{
    Outline middle;
    Outline across; ///< At each point of the middle, as long as half of the width.
    float side = 1;
    Vec2 fold = {}; ///< From the first half to the second, which meet there and don't overlap.

    Outline Along(float part) const
    {
        Outline line;
        for (std::size_t i = 0; i < middle.size(); ++i)
            line.push_back(middle[i] + across[i] * part);
        const Vec2 centre = middle[middle.size() / 2];
        MeetAtFold(line.begin(), line.begin() + static_cast<std::ptrdiff_t>(line.size() / 2 + 1), centre,
                   fold);
        MeetAtFold(line.rbegin(), line.rbegin() + static_cast<std::ptrdiff_t>(line.size() / 2 + 1), centre,
                   fold * -1);
        return OnSide(line, side);
    }
};

constexpr float LineWidth = 0.09F; ///< Of half of the arm's.
constexpr float ShadeEdge = -0.42F;

void DrawEdges(Layer& layer, const Piece& piece, const Paint& paint)
{
    for (const float edge : {-1.0F, 1 - LineWidth})
        layer.Band(piece.Along(edge), piece.Along(edge + LineWidth), paint);
}

void DrawPiece(Layer& layer, const Piece& piece, const Shades& shades)
{
    layer.Band(piece.Along(-1), piece.Along(1), shades.line);
    layer.Band(piece.Along(-1 + LineWidth), piece.Along(1 - LineWidth), shades.color);
    layer.Band(piece.Along(-1 + LineWidth), piece.Along(ShadeEdge), shades.shade);
}

/// The same, growing out of the body: nobody sees where it begins.
void DrawRoot(Layer& layer, Piece piece, const Shades& shades)
{
    piece.across[0] = piece.across[0] * 0.72F;
    piece.across[1] = piece.across[1] * 0.94F;
    const float start = piece.middle.front().y;
    const auto paint = [start](const Color& color, float length) {
        return Paint(color.WithAlpha(0), color, start, start + length);
    };
    layer.Band(piece.Along(-1 + LineWidth / 2), piece.Along(1 - LineWidth / 2), paint(shades.color, 12));
    layer.Band(piece.Along(-1 + LineWidth / 2), piece.Along(ShadeEdge), paint(shades.shade, 60));
    DrawEdges(layer, piece, paint(shades.line, 45));
}

/// A straight piece between two places along a bone.
Piece Straight(float side, Vec2 from, Vec2 to, float start, float end)
{
    Piece piece{.middle = {}, .across = {}, .side = side};
    for (const float part : {0.0F, 0.12F, 0.24F, 0.5F, 1.0F}) {
        piece.middle.push_back(Lerp(from, to, part));
        piece.across.push_back({Lerp(start, end, part) / 2, 0});
    }
    return piece;
}

constexpr float ElbowWidth = 51;
constexpr float ElbowReach = 27; ///< Of the bent piece, along both bones.
constexpr float ElbowStep = 30;  ///< Degrees between two shapes of it.

/// About the elbow, clockwise, as joints turn it: bodies are drawn larger than they are, and not by the same
/// part in both directions.
Vec2 Turned(Vec2 way, float angle)
{
    const Vec2 p = way * BodySize;
    const float sine = std::sin(engine::ToRadians(angle));
    const float cosine = std::cos(engine::ToRadians(angle));
    return {(p.x * cosine - p.y * sine) / BodySize.x, (p.x * sine + p.y * cosine) / BodySize.y};
}

/// Between the upper arm and the forearm, which stays where it is: what the sleeve does when the elbow is
/// bent by that angle.
Piece BentElbow(float side, float angle)
{
    constexpr int rows = 17;
    const Vec2 up = (Shoulder - Elbow) * (ElbowReach / (Shoulder - Elbow).Length());
    const Vec2 down = (Wrist - Elbow) * (ElbowReach / (Wrist - Elbow).Length());
    const Vec2 upper = Turned(up, -angle);
    Piece piece{.middle = {}, .across = {}, .side = side};
    if (const Vec2 way = down - upper; way.Length() > ElbowReach / 4)
        piece.fold = way * (1 / way.Length());
    for (int i = 0; i < rows; ++i) {
        const float t = static_cast<float>(i) / (rows - 1);
        // A curve that keeps close to the joint: elbows are round, not soft.
        const Vec2 curve = upper * ((1 - t) * (1 - t)) + down * (t * t);
        piece.middle.push_back(Elbow + curve * (1 - 1.1F * t * (1 - t)));
        const float turn = -angle * (1 - t * t * (3 - 2 * t));
        piece.across.push_back(Turned({ElbowWidth / 2, 0}, turn));
    }
    return piece;
}

Layer DrawElbow(const Shades& shades, float side, float angle)
{
    Layer layer("elbow", side > 0 ? ForearmL : ForearmR);
    const Piece piece = BentElbow(side, angle);
    DrawPiece(layer, piece, shades);
    // The forearm lies on the upper arm when they meet.
    const std::size_t half = piece.middle.size() / 2;
    const auto lower = [half](const Outline& line) {
        return Outline(line.begin() + static_cast<std::ptrdiff_t>(half), line.end());
    };
    const Piece forearm{lower(piece.middle), lower(piece.across), side};
    layer.Band(forearm.Along(-1 + LineWidth), forearm.Along(1 - LineWidth), shades.color);
    layer.Band(forearm.Along(-1 + LineWidth), forearm.Along(ShadeEdge), shades.shade);
    DrawEdges(layer, forearm, shades.line);
    // Creases run from both sides to the middle.
    const Outline middle = piece.Along(0);
    const float length = std::max(1 - std::abs(angle) / 90, 0.0F);
    for (const float edge : {-0.96F, 0.96F}) {
        const Outline outer = piece.Along(edge);
        for (const std::size_t from : {half - 4, half + 4}) {
            const std::size_t to = from < half ? half - 1 : half + 1;
            const Vec2 end = Lerp(outer[from], middle[to], 0.7F * length);
            layer.Stroke(Outline{outer[from], Lerp(outer[from], end, 0.5F) + Vec2{0, 1.5F}, end},
                         2.2F * length, shades.line.WithAlpha(0.6F), 0.1F);
        }
    }
    return layer;
}

/// It takes one shape after the other on its way. Beyond half a turn the hand has come round to the other
/// side of the arm, where the sleeve bends as if it had gone there directly.
void AddElbow(Figure& figure, const Shades& shades, float side)
{
    constexpr float halfTurn = 180;
    constexpr float atOnce = 0.01F;
    const std::string parameter = side > 0 ? "ParamArmLB" : "ParamArmRB";
    Layer elbow = DrawElbow(shades, side, 0);
    Layer last = elbow;
    const auto goOn = [&](float from, float to, float shape) {
        const Layer next = DrawElbow(shades, side, shape);
        elbow.Correct({figure.At(parameter, to, from)}, next, {&last});
        last = next;
    };
    for (float angle = 0; angle < halfTurn; angle += ElbowStep)
        goOn(angle, angle + ElbowStep, angle + ElbowStep);
    goOn(halfTurn, halfTurn + atOnce, -halfTurn);
    for (float angle = halfTurn; angle < MostBentIn; angle += ElbowStep)
        goOn(angle + atOnce, angle + ElbowStep, angle + ElbowStep - 2 * halfTurn);
    last = elbow;
    for (float angle = 0; angle > MostBentOut; angle -= ElbowStep)
        goOn(angle, angle - ElbowStep, angle - ElbowStep);
    figure.Add(elbow);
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
    const Shades shades = ShadesOf(sleeve, cloth.coat);
    AddElbow(figure, shades, side);
    Layer forearm("forearm", side > 0 ? ForearmL : ForearmR);
    if (!sleeve.isBare)
        forearm.Fill(line("M101 398 L137 398 L135 424 L103 424Z"),
                     Paint(White, Color::FromRgb(0xC4B9E4), 408, 426));
    const float start = (ElbowReach - 2) / (Wrist - Elbow).Length();
    DrawPiece(forearm,
              Straight(side, Lerp(Elbow, Wrist, start), Wrist - Vec2{0, sleeve.isBare ? 2.0F : 18.0F},
                       ElbowWidth, 39),
              shades);
    if (!sleeve.isBare) {
        const Color edge = figure.costume == Costume::Evening ? Gold : Lerp(cloth.accent, White, 0.5F);
        forearm.Fill(line("M98 382 L138 382 L137 412 C124 416 112 416 100 412Z"),
                     Paint(Lerp(cloth.trim, White, 0.12F), cloth.trim, 384, 413));
        forearm.Stroke(line("M98 383 L138 383"), 3, edge, 0.9F);
    }
    figure.Add(forearm);
}

} // namespace

void DrawSleeves(Figure& figure)
{
    const Sleeve sleeve(figure);
    for (const float side : {1.0F, -1.0F}) {
        Layer upper("sleeve", side > 0 ? SleeveL : SleeveR);
        const Vec2 start = Lerp(Shoulder, Elbow, -0.1F);
        const Vec2 end = Lerp(Elbow, Shoulder, (ElbowReach - 3) / (Shoulder - Elbow).Length());
        DrawRoot(upper, Straight(side, start, end, 56, ElbowWidth), ShadesOf(sleeve, sleeve.upper));
        // Long gloves end above the elbow.
        if (sleeve.isBare) {
            const Vec2 hem = Lerp(Shoulder, Elbow, 0.56F);
            DrawPiece(upper, Straight(side, hem, end, 55, ElbowWidth), ShadesOf(sleeve, sleeve.cloth.coat));
            upper.Stroke(OnSide({hem - Vec2{25, 0}, hem + Vec2{0, 4}, hem + Vec2{25, 0}}, side), 5,
                         sleeve.cloth.accent, 0.9F);
        }
        // An elbow that comes forward covers more of it.
        upper.Bend({figure.At(side > 0 ? "ParamArmLC" : "ParamArmRC", 1)}, [&](Vec2 p) {
            const Vec2 way = (Elbow - Shoulder) * ((p.y - start.y) / (Elbow - Shoulder).y * 0.2F);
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
        DrawForearm(figure, sleeve, side);
    }
}

} // namespace cast
