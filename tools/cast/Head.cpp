/*
 * Draws a figure's head as a stack of layers, beginning with the ears and ending with the
 * accessory. A part is drawn at rest from the figure's look, gets its movements from named
 * parameters, is turned with the head on a surface chosen for it and is then added to the figure.
 * Eyes and mouth are drawn by functions of a pose, so the same code gives both the rest and the
 * extremes towards which a layer is morphed. What belongs to an eye is drawn once, and a side of 1
 * or -1 puts it in its place.
 */
#include "tools/cast/HeadSpace.h"

#include <cmath>

namespace cast {

namespace {

using engine::Lerp;

// The eye, about its middle, of the character's left; the other one is its mirror image.

constexpr int LidCorners = 21;
// DrawAccessory sets the glasses about the same point with 33 and 13 written out, so a change here
// must be made there too.
constexpr Vec2 EyeMiddle{33, 13};

struct Lids
{
    // 0 is shut. The defaults are the pose at rest, which is why draw({}) gives a plain open eye.
    float open = 1;
    float smile = 0;
    float form = 0; ///< -1 narrow, 1 wide.
};

struct EyeShape
{
    Outline upper; ///< From the inner to the outer corner.
    Outline lower;
};

/// What shows between the lids. Closed lids meet in a line that hangs, or that arches when the eye smiles.
EyeShape ShapeOf(const Lids& lids, const Look& look)
{
    // The look must hold two lines, the upper lid first, or at() throws. Both are brought to
    // LidCorners points, so point i of one lid faces point i of the other in whatever pose.
    const std::vector<Outline> lines = ReadPath(look.lids);
    const Outline upper = Evenly(lines.at(0), LidCorners);
    const Outline lower = Evenly(lines.at(1), LidCorners);
    const Vec2 inner = upper.front();
    const Vec2 outer = upper.back();
    const float slope = std::tan(engine::ToRadians(look.eyeTilt * 0.7F));
    EyeShape eye;
    for (std::size_t i = 0; i < LidCorners; ++i) {
        const float part = static_cast<float>(i) / (LidCorners - 1);
        const float arch = 4 * part * (1 - part);
        const Vec2 between = Lerp(inner, outer, part);
        // Where the lids meet when shut. As y grows downwards, the middle, where arch is 1, hangs
        // at 14 without a smile and rises to -6 with a full one, while the corners only go from 8
        // to 5.
        const Vec2 closed{between.x, between.y * 0.5F + Lerp(8 + 6 * arch, 5 - 11 * arch, lids.smile)};
        Vec2 down = lower[i] + Vec2{0, 1.5F * lids.form * arch - lids.smile * 10 * arch};
        Vec2 up = upper[i] - Vec2{0, 3.5F * lids.form * arch};
        // A smile lifts the lower lid by up to 10, and this keeps the upper one from sinking below
        // it. It comes before the blend, in which both lids run to the same closed point.
        up.y = std::min(up.y, down.y);
        down = Lerp(closed, down, lids.open);
        up = Lerp(closed, up, lids.open);
        // The tilt comes last so that closed lids slant as well. An eyeTilt of 10 gives 7 degrees,
        // a slope of about 0.12, which lifts an outer corner at x = 20 by about 2.5.
        eye.upper.push_back({up.x, up.y - up.x * slope});
        eye.lower.push_back({down.x, down.y - down.x * slope});
    }
    return eye;
}

/// Puts something drawn about an eye's middle into its place.
class EyePlace
{
public:
    explicit EyePlace(float side) : side(side) {}
    Outline operator()(const Outline& outline) const
    {
        // Offsets count outwards from the nose, so the sign alone makes the mirror image: x = 10
        // lands at 43 for side 1 and at -43 for side -1.
        return Moved(outline, [this](Vec2 p) { return Vec2{side * (EyeMiddle.x + p.x), EyeMiddle.y + p.y}; });
    }

private:
    float side;
};

/// The skin about the eye covers what of the iris lies beyond the lids.
Layer DrawLids(const Look& look, float side, const Lids& lids)
{
    const EyePlace place(side);
    const EyeShape eye = ShapeOf(lids, look);
    Outline hole = eye.upper;
    // Goes back along the lower lid without its two ends, since the upper lid already brings the
    // corners: 21 + 19 = 40 points in one round.
    hole.insert(hole.end(), eye.lower.rbegin() + 1, eye.lower.rend() - 1);
    Outline ring;
    for (std::size_t i = 0; i < hole.size(); ++i) {
        // With 20 steps to the half turn, 40 points go round once: from the inner side at i = 0
        // over the top at 10 to the outer side at 20. So each point of the ring faces its own
        // point of the hole. The ring's radii of 32 and 33 reach past the eye white's 29 and 30,
        // which it has to cover.
        const float angle = std::numbers::pi_v<float> * (1 + static_cast<float>(i) / (LidCorners - 1));
        ring.push_back({std::cos(angle) * 32, std::sin(angle) * 33});
    }
    Layer layer("lids", Head);
    layer.Frame(place(hole), place(ring), look.skin);
    return layer;
}

/// What the upper lid and its lashes throw on the eye.
Layer DrawLidShadow(const Look& look, float side, const Lids& lids)
{
    const EyePlace place(side);
    const EyeShape eye = ShapeOf(lids, look);
    const auto lowered = [&](float by) {
        // Scaling by open lets the shadow shrink with the eye: it spans -3 to 8 when open, -1.5 to
        // 4 when half open and nothing when shut.
        return Moved(eye.upper, [&](Vec2 p) { return Vec2{p.x, p.y + by * lids.open}; });
    };
    Layer layer("lid's shadow", Head);
    layer.Band(place(lowered(-3)), place(lowered(8)), Color::FromRgb(0x4A2F80).WithAlpha(0.34F));
    return layer;
}

/// What lies on the lids: thick above, and with a wing at the outer corner, unless it is a man's.
Layer DrawLashes(const Look& look, float side, const Lids& lids)
{
    const EyePlace place(side);
    const EyeShape eye = ShapeOf(lids, look);
    const bool isMan = look.IsMan();
    const Color ink = Lerp(Line, Dark(look.hair, 0.6F), 0.35F);
    const float isUp = std::max(lids.open, lids.smile); // Else the wing lies on the line of the closed eye.
    Layer layer("lashes", Head);

    const Outline under = Moved({eye.lower.begin() + 2, eye.lower.end()}, [&](Vec2 p) {
        return Vec2{p.x, p.y - 2 * (1 - lids.open)};
    });
    layer.Stroke(place(under), 1.8F, Lerp(look.skin, Color::FromRgb(0x5A2040), 0.62F), 0.05F);
    const Vec2 corner = eye.upper.back();
    // An open or smiling eye keeps the wing as given. On an eye that is shut without a smile its
    // heights are multiplied by -0.3, so a tip 10 above the corner comes to lie 3 below it.
    const auto upright = [&](Vec2 p) { return Vec2{p.x, p.y * Lerp(-0.3F, 1, isUp)}; };
    // Each stroke follows a part of the lid, and then runs out to a tip beyond the corner.
    const auto stroke = [&](std::size_t from, std::size_t to, float width, Vec2 bend, Vec2 tip) {
        constexpr int steps = 6;
        // Both from and to are included, hence the + 1.
        Outline line(eye.upper.begin() + static_cast<std::ptrdiff_t>(from),
                     eye.upper.begin() + static_cast<std::ptrdiff_t>(to + 1));
        for (int i = 1; i <= steps; ++i) {
            const float t = static_cast<float>(i) / steps;
            // A quadratic curve from the last point on the lid, drawn towards bend and ending in
            // tip. It begins at step 1 because the line already holds its starting point.
            line.push_back(Lerp(Lerp(eye.upper[to], corner + upright(bend), t),
                                Lerp(corner + upright(bend), corner + upright(tip), t), t));
        }
        const std::size_t last = line.size() - 1;
        Outline edge;
        Outline rim;
        for (std::size_t i = 0; i <= last; ++i) {
            // The direction comes from the neighbours on both sides, or from the only one at an
            // end. A quarter turn of it points up, and as place() mirrors only afterwards, the
            // thick side is above on both eyes. The lower bound on the length avoids a division by
            // zero where points coincide.
            const Vec2 way = line[std::min(i + 1, last)] - line[i ? i - 1 : 0];
            const Vec2 across = Vec2{way.y, -way.x} * (1 / std::max(way.Length(), 1e-3F));
            // Thin towards the nose, or the eye looks ringed.
            const float start = std::min((static_cast<float>(i) + 0.5F) / 14, 1.0F);
            // Falls to 0 over the last eight steps, six on the wing and two on the lid, so that
            // edge and rim meet in a point at the tip.
            const float end = std::min(static_cast<float>(last - i) / (steps + 2), 1.0F);
            const float part = start * std::pow(end, 0.8F);
            edge.push_back(line[i] + across * (width * part));
            rim.push_back(line[i] - across * (0.8F * part));
        }
        layer.Band(place(edge), place(rim), ink, true);
    };
    // Lashes grow thinner as the eye shuts: 6.6 becomes 5.28, and a man's 4.8 becomes 3.84.
    const float width = (isMan ? 4.8F : 6.6F) * (0.8F + 0.2F * lids.open);
    if (isMan) {
        stroke(0, LidCorners - 2, width, {1, -0.5F}, {5, -2.5F});
    } else {
        // The main stroke leaves the lid four points before the corner to make the high wing. The
        // second is thinner, starts further out and follows the lid almost to the corner, which
        // gives a lower tip beside the first.
        stroke(0, LidCorners - 5, width, {3.5F, -4}, {13, -10});
        stroke(LidCorners - 9, LidCorners - 2, width * 0.7F, {1, 1.5F}, {9.5F, -1});
    }
    // The crease is made from the upper lid and so moves with it in each pose. It leaves out four
    // points at the nose and three at the corner.
    const Outline fold = Moved({eye.upper.begin() + 4, eye.upper.end() - 3}, [&](Vec2 p) {
        return Vec2{p.x * 1.03F, p.y - (isMan ? 8.5F : 10.5F)};
    });
    layer.Stroke(place(fold), 1.7F, Lerp(Color::FromRgb(0x8A3A50), look.skin, 0.42F), 0.1F);
    return layer;
}

/// From the dark under the upper lid to the light that falls through from above.
void FillIris(Layer& iris, const Look& look, float side)
{
    const EyePlace place(side);
    const Color color = look.eyes;
    const Color night = Color::FromRgb(0x1A0830);
    const Color sun = Color::FromRgb(0xFFF8E0);
    // The upper lid always covers a little of it, and white is seen on both sides.
    const EyeShape eye = ShapeOf({}, look);
    const float top = eye.upper[LidCorners / 2].y;
    const float bottom = eye.lower[LidCorners / 2].y;
    // The gap is measured in the pose at rest, so a blink never changes the size of the iris. A
    // gap of 48 gives a height of 51 / 45, about 1.13, and a width of 1.03; one of 42 or less
    // gives 1 and 0.9. A man's iris has a fixed size.
    const float height = look.IsMan() ? 0.9F : std::max((bottom - top + 3) / 45, 1.0F);
    const Vec2 size{look.IsMan() ? 0.88F : height - 0.1F, height};
    // Centres the iris between the lids if that moves it up, but never moves it down.
    const float rise = std::min((top + bottom) / 2, 0.0F);
    const auto disc = [&](Vec2 centre, Vec2 radius, const Paint& paint) {
        iris.Fill(place(Ellipse(centre * size + Vec2{0, rise}, radius * size, 26)), paint);
    };
    disc({-0.5F, -0.5F}, {17, 22.5F}, Lerp(color, night, 0.72F));
    disc({-0.5F, 0}, {15.1F, 20.5F}, Paint(Lerp(color, night, 0.5F), Lerp(color, sun, 0.12F), -4, 18));
    disc({-0.5F, 8}, {11.4F, 10.8F},
         Paint(Lerp(color, sun, 0.2F).WithAlpha(0), Lerp(color, sun, 0.6F), 12, 30));
    disc({-0.5F, -2}, {6.2F, 9.4F}, Lerp(color, night, 0.86F));
    iris.Stroke(place(ReadPath("M-10.5 7 C-8 16.5 7 16.5 9.5 7").front()), 3.4F,
                Lerp(color, sun, 0.8F).WithAlpha(0.9F), 0.2F);
    // The light comes from one side for both eyes.
    const Vec2 middle{side * (EyeMiddle.x - 0.5F), EyeMiddle.y + rise};
    // These are not put through EyePlace, which would mirror them. Only the middle takes the side,
    // so the large light is 5.5 to the right of it in both eyes: at 38 and at -27.
    iris.Fill(Ellipse(middle + Vec2{5.5F, -9}, {6, 7}), White);
    iris.Fill(Ellipse(middle + Vec2{-6, 8.5F}, {3.2F, 3.4F}, 14), White.WithAlpha(0.95F));
    iris.Fill(Ellipse(middle + Vec2{-7, -9}, {1.9F, 2.2F}, 10), White.WithAlpha(0.6F));
}

/// Follows the lids through all that they can do.
void MoveLids(const Figure& figure, Layer& layer, const std::string& letter,
              const std::function<Layer(const Lids&)>& draw)
{
    const Ramp closes = figure.At("ParamEye" + letter + "Open", 0, 1);
    const Ramp smiles = figure.At("ParamEye" + letter + "Smile", 1);
    const Layer closed = draw({.open = 0});
    const Layer smiling = draw({.smile = 1});
    layer.Morph({closes}, closed);
    layer.Morph({smiles}, smiling);
    // The two poses alone do not hold the line of a smiling closed eye: on an open eye a smile
    // moves the upper lid only where the lower one pushes it, but on a shut one it takes the
    // middle from 14 to -6. Both layers are passed by address and must still exist here.
    layer.Correct({closes, smiles}, draw({.open = 0, .smile = 1}), {&closed, &smiling});
    // A wide or narrow eye is as closed as any other once it is closed.
    const Ramp isOpen = figure.At("ParamEye" + letter + "Open", 1);
    layer.Morph({figure.At("ParamEyeForm", 1), isOpen}, draw({.form = 1}));
    // Narrowing is more than the form: the lids also go 28 percent of the way to the closed line.
    layer.Morph({figure.At("ParamEyeForm", -1), isOpen}, draw({.open = 0.72F, .form = -1}));
    Turn(figure, layer, FaceSurface);
}

void DrawEyeball(Figure& figure, float side)
{
    const EyePlace place(side);
    Layer white("eye white", Head);
    white.Fill(place(Ellipse({0, 0}, {29, 30})),
               Paint(Color::FromRgb(0xC3B4E4), Color::FromRgb(0xFFFDFF), -10, 14));
    Turn(figure, white, FaceSurface);
    figure.Add(white);

    Layer iris("iris", Head);
    FillIris(iris, figure.look, side);
    for (const float to : {1.0F, -1.0F}) {
        // The shift is not multiplied by side, so both eyes look the same way. A positive
        // ParamEyeBallY looks up, as y grows downwards.
        iris.Bend({figure.At("ParamEyeBallX", to)}, [to](Vec2 p) { return Vec2{p.x + to * 6.5F, p.y}; });
        iris.Bend({figure.At("ParamEyeBallY", to)}, [to](Vec2 p) { return Vec2{p.x, p.y - to * 5}; });
    }
    Turn(figure, iris, FaceSurface);
    figure.Add(iris);
}

// Makes a layer that follows the lids from a function that draws one pose. Side 1 listens to the
// parameters with an L, side -1 to those with an R.
void DrawAroundEye(Figure& figure, float side, Layer (*part)(const Look&, float, const Lids&))
{
    const auto draw = [&](const Lids& lids) { return part(figure.look, side, lids); };
    Layer layer = draw({});
    MoveLids(figure, layer, side > 0 ? "L" : "R", draw);
    figure.Add(layer);
}

void DrawBrows(Figure& figure, float opacity)
{
    for (const float side : {1.0F, -1.0F}) {
        const std::string letter = side > 0 ? "L" : "R";
        Layer brow("brow", Head);
        const Outline line = ReadPath(figure.look.brows).front();
        brow.Stroke(Moved(line,
                          [side](Vec2 p) {
                              return Vec2{side * p.x, p.y};
                          }),
                    figure.look.IsMan() ? 6.6F : 4.8F,
                    Lerp(figure.look.hair, Color::FromRgb(0x3A1030), 0.62F).WithAlpha(opacity), 0.14F);
        for (const float to : {1.0F, -1.0F}) {
            brow.Bend({figure.At("ParamBrow" + letter + "Y", to)}, [to](Vec2 p) {
                return Vec2{p.x, p.y - to * 8};
            });
            // Upwards at the nose for sorrow, downwards for anger.
            brow.Bend({figure.At("ParamBrow" + letter + "Angle", to)}, [=](Vec2 p) {
                // This is 1 at a distance of 15 from the head's axis, 0 at 32 and -1 at 49, so the
                // brow rocks about a point above the eye's middle. At an angle of 1 the inner part
                // drops by 6 and the whole brow moves 2 towards the nose; at -1 both are reversed.
                const float inner = (32 - side * p.x) / 17;
                return Vec2{p.x - side * to * 2, p.y + to * inner * 6};
            });
        }
        Turn(figure, brow, FaceSurface);
        figure.Add(brow);
    }
}

// The mouth.

struct MouthShape
{
    float open = 0;
    float form = 0;  ///< -1 round, 1 wide.
    float smile = 0; ///< -1 sad.
};

/// From one corner to the other.
struct MouthLines
{
    Outline upper;
    Outline lower;
    Outline gums; ///< Between which the upper teeth show.
    Outline teeth;
    Outline tongue;
    Outline floor;
};

// Computes the lines of a mouth, closed or open, from one set of curves, so that lips, teeth and
// tongue fit together in every pose.
MouthLines LinesOf(const MouthShape& mouth, const Look& look)
{
    constexpr int corners = 15;
    const float round = std::max(-mouth.form, 0.0F);
    const float wide = std::max(mouth.form, 0.0F);
    // This is half the width, before the look scales it. Open and neutral it is 16.5 with a height
    // of 20; a wide mouth has 20.5 and 11, a round one 11 and 20.
    const float width =
        (12 + 4.5F * mouth.open + 4 * wide - 5.5F * round + 5.5F * std::max(mouth.smile, 0.0F)) * look.mouth;
    const float height = mouth.open * (20 - 9 * wide);
    const auto top = [&](float t) {
        // Here t runs from -1 at one corner to 1 at the other. At rest the corners stand 3 above
        // the middle; a full smile makes that 7.2, and a sad mouth has them 4 below it, as 3 - 7 =
        // -4.
        const float rise = t * t * (3 + (mouth.smile > 0 ? 4.2F : 7) * mouth.smile);
        // A round mouth opens upwards as well.
        return 62 - rise - height * 0.3F * round * std::sqrt(1 - t * t) + 1.2F * mouth.open * (1 - t * t);
    };
    const auto depth = [&](float t) {
        const float arch = 1 - t * t;
        // Blends a parabola with an ellipse, and a fully round mouth is all ellipse. A shut mouth
        // has no height, so its lower line falls on the upper one.
        return height * Lerp(arch, std::sqrt(arch), 0.6F + 0.4F * round);
    };
    MouthLines lines;
    for (int i = 0; i < corners; ++i) {
        // The cosine crowds the points at the corners, where the curves bend down most steeply:
        // the first step covers about 0.025 of t, the middle ones about 0.22.
        const float t = -std::cos(std::numbers::pi_v<float> * static_cast<float>(i) / (corners - 1));
        lines.upper.push_back({t * width, top(t)});
        lines.lower.push_back({t * width, top(t) + depth(t)});
        // Teeth and tongue are narrower than the mouth, but their heights are read from the lip
        // curves at the narrowed place, so they stay in line with the lips. In a mouth 20 high the
        // teeth reach 4.6 down, and the floor of the tongue lies 0.8 above the lower lip.
        const float tooth = t * 0.84F;
        lines.gums.push_back({tooth * width, top(tooth)});
        lines.teeth.push_back({tooth * width, top(tooth) + std::min(depth(tooth) * 0.7F, height * 0.23F)});
        const float tongue = t * 0.66F;
        const float floor = top(tongue) + depth(tongue) - height * 0.04F;
        lines.tongue.push_back({tongue * width, floor - height * 0.34F * std::sqrt(1 - t * t)});
        lines.floor.push_back({tongue * width, floor});
    }
    return lines;
}

Layer DrawLips(const MouthShape& mouth, const Look& look)
{
    const MouthLines lines = LinesOf(mouth, look);
    Layer layer("mouth", Head);
    layer.Band(lines.upper, lines.lower, Color::FromRgb(0x9C3350), true);
    return layer;
}

Layer DrawTeethAndTongue(const MouthShape& mouth, const Look& look)
{
    const MouthLines lines = LinesOf(mouth, look);
    Layer layer("teeth and tongue", Head);
    layer.Band(lines.tongue, lines.floor, Color::FromRgb(0xFF8FA8), true);
    layer.Band(lines.gums, lines.teeth, Color::FromRgb(0xFFF8FA), true);
    return layer;
}

/// Between closed lips, or above the open mouth.
Layer DrawLipLine(const MouthShape& mouth, const Look& look)
{
    Layer layer("lip line", Head);
    const MouthLines lines = LinesOf(mouth, look);
    layer.Stroke(lines.upper, 4 - 1.2F * mouth.open, Color::FromRgb(0x7D2038), 0);
    // Only the five middle points of the lower lip, set 11 lower, make the faint line above the
    // chin.
    const Outline chin = Moved({lines.lower.begin() + 5, lines.lower.end() - 5}, [](Vec2 p) {
        return Vec2{p.x, p.y + 11};
    });
    layer.Stroke(chin, 2, Color::FromRgb(0x7D2038).WithAlpha(0.3F), 0.1F);
    return layer;
}

void DrawMouth(Figure& figure)
{
    const Look& look = figure.look;
    const Ramp opens = figure.At("ParamMouthOpenY", 1);
    // The three functions share one signature, so each goes through the same poses. The lip line
    // comes last and lies over the edges of the others.
    for (const auto draw : {DrawLips, DrawTeethAndTongue, DrawLipLine}) {
        Layer mouth = draw({}, look);
        const Layer open = draw({.open = 1}, look);
        mouth.Morph({opens}, open);
        for (const float to : {1.0F, -1.0F}) {
            const Layer formed = draw({.form = to}, look);
            const Ramp forms = figure.At("ParamMouthForm", to);
            mouth.Morph({forms}, formed);
            // A shut mouth has no height in either form, so the formed pose alone cannot tell that
            // an open wide mouth is 11 high and not 20. The drawing with both supplies that.
            mouth.Correct({opens, forms}, draw({.open = 1, .form = to}, look), {&open, &formed});
            mouth.Morph({figure.At("ParamMouthForm2", to)}, draw({.smile = to}, look));
        }
        // What shows inside the mouth fades in between 0.03 and 0.2 of its opening. The lip line
        // is left out of this because a shut mouth consists of it.
        if (draw != DrawLipLine)
            mouth.Fade(figure.At("ParamMouthOpenY", 0.2F, 0.03F));
        Turn(figure, mouth, FaceSurface);
        figure.Add(mouth);
    }
}

// What lies on the face.

void DrawBlush(Figure& figure)
{
    const Color pink = Color::FromRgb(0xFF5F7F);
    const auto cheeks = [&](Vec2 radius, float alpha) {
        Layer layer("cheeks", Head);
        for (const float side : {1.0F, -1.0F}) {
            layer.Glow({side * 49, 45}, radius, pink.WithAlpha(alpha));
            // Only the middle of the cheek takes the side, so the three short strokes lean the
            // same way on both cheeks.
            for (const float x : {-6.0F, 0.0F, 6.0F})
                layer.Stroke(
                    Outline{{side * 49 + x + 1.5F, 42}, {side * 49 + x, 45}, {side * 49 + x - 1.5F, 48}},
                    1.7F, Color::FromRgb(0xF0506F).WithAlpha(alpha), 0.3F);
        }
        return layer;
    };
    Layer always = cheeks({19, 12}, 0.42F);
    Turn(figure, always, FaceSurface);
    figure.Add(always);

    // A larger and stronger copy over the constant one, which stays in place while ParamCheek
    // brings this in.
    Layer blush = cheeks({25, 16}, 0.8F);
    blush.Fade(figure.At("ParamCheek", 1));
    Turn(figure, blush, FaceSurface);
    figure.Add(blush);
}

void DrawEars(Figure& figure)
{
    const Color skin = figure.look.skin;
    Layer ears("ears", Head);
    Layer red("red ears", Head);
    for (const float side : {1.0F, -1.0F}) {
        ears.Fill(Ellipse({side * 68, 12}, {9, 16}), Lerp(skin, Color::FromRgb(0xA05A6A), 0.16F));
        red.Fill(Ellipse({side * 68, 12}, {9, 16}), Color::FromRgb(0xFF5F6F).WithAlpha(0.3F));
    }
    // The red has a layer of its own so that the ears beneath it stay opaque while it fades.
    red.Fade(figure.At("ParamTeremimi", 1));
    for (Layer* layer : {&ears, &red}) {
        Turn(figure, *layer, EarSurface);
        figure.Add(*layer);
    }
}

void DrawNose(Figure& figure)
{
    const Look& look = figure.look;
    const Outline line = ReadPath(look.nose).front();
    const auto draw = [&](float side) {
        Layer nose("nose", Head);
        nose.Glow({2 * side, 42}, {9, 7}, Color::FromRgb(0xFF7A72).WithAlpha(0.28F));
        nose.Stroke(Moved(line,
                          [side](Vec2 p) {
                              return Vec2{side * p.x, p.y};
                          }),
                    2.4F, Lerp(look.skin, Color::FromRgb(0x8A3048), 0.62F), 0.15F);
        nose.Fill(Ellipse({0.5F * side, 35}, {1.8F, 2.6F}, 10), White.WithAlpha(0.75F));
        return nose;
    };
    // A line that ends more than 5 below its start counts as drawn from one side, and changes into
    // its mirror image while the head turns from -5 to -20. A flatter nose keeps one shape.
    Layer nose = draw(1);
    // The side that is drawn is the one which a turned head shows against the cheek.
    if (line.back().y - line.front().y > 5)
        nose.Morph({figure.At("ParamAngleX", -20, -5)}, draw(-1));
    Turn(figure, nose, NoseSurface);
    figure.Add(nose);
}

/// Freckles, or a single one.
void DrawDots(Figure& figure)
{
    const std::vector<Outline> dots = ReadPath(figure.look.dots);
    if (dots.empty())
        return;
    // Only the first point of each outline is used, as the middle of a dot. A single dot is larger
    // and darker than one of many.
    const bool isSingle = dots.size() == 1;
    const float size = isSingle ? 2.2F : 1.8F;
    Layer layer("dots", Head);
    for (const Outline& dot : dots)
        layer.Fill(Ellipse(dot.front(), {size, size}, 10),
                   Lerp(figure.look.skin, Color::FromRgb(0x6A2A30), isSingle ? 0.85F : 0.45F));
    Turn(figure, layer, FaceSurface);
    figure.Add(layer);
}

void DrawFace(Figure& figure)
{
    const Color skin = figure.look.skin;
    const Outline outline = ReadPath(FaceOf(figure.look)).front();
    Layer face("face", Head);
    face.Fill(outline, Paint(skin, Lerp(skin, Color::FromRgb(0xE88F8F), 0.16F), 48, 112));
    face.Bend({figure.At("ParamMouthOpenY", 1)}, [](Vec2 p) {
        // The jaw follows the mouth: nothing moves down to a height of 40, and from there the
        // shift grows evenly, to 3.5 at 95.
        return Vec2{p.x, p.y + 3.5F * std::max(p.y - 40, 0.0F) / 55};
    });
    Turn(figure, face, FaceSurface);
    figure.Add(face);

    for (const float side : {1.0F, -1.0F})
        DrawEyeball(figure, side);
    // The order matters from here on. The shadow comes before the lids, whose skin hides what of
    // it lies outside the eye, and the lashes come after both the lids and the hair's shadow, so
    // neither covers them.
    for (const float side : {1.0F, -1.0F})
        DrawAroundEye(figure, side, DrawLidShadow);
    for (const float side : {1.0F, -1.0F})
        DrawAroundEye(figure, side, DrawLids);
    DrawHairShadow(figure, outline);
    DrawBlush(figure);
    for (const float side : {1.0F, -1.0F})
        DrawAroundEye(figure, side, DrawLashes);
    DrawDots(figure);
    DrawNose(figure);
    DrawMouth(figure);
    DrawBrows(figure, 1);
    // The temples are added here to lie under the fringe, while the frames come later with
    // DrawAccessory and lie over it.
    if (figure.look.accessory == Accessory::Glasses) {
        Layer temples("temples", Head);
        for (const float side : {1.0F, -1.0F})
            temples.Stroke(Outline{{side * 62, 7}, {side * 66, 5}, {side * 72, 4}}, 4, Line, 0.9F);
        Turn(figure, temples, FaceSurface);
        figure.Add(temples);
    }
}

/// Each of its points has a light and a dark side.
void DrawStar(Layer& layer)
{
    const Outline star = ReadPath(Star).front();
    Vec2 middle;
    // The mean of all corners, about which the star is enlarged and its dark sides are drawn.
    for (const Vec2& corner : star)
        middle += corner * (1 / static_cast<float>(star.size()));
    layer.Fill(Moved(star,
                     [&](Vec2 p) {
                         return middle + (p - middle) * 1.2F + Vec2{1.5F, 4};
                     }),
               Line.WithAlpha(0.3F));
    const auto larger = [&](Vec2 p) { return middle + (p - middle) * 1.2F; };
    layer.Fill(Moved(star, larger), Paint(Color::FromRgb(0xFFEFA8), Color::FromRgb(0xFFC84A), -104, -46));
    // Each step takes a pair of corners and darkens the triangle between them and the middle, so
    // every second side stays light. The outline must have an even number of corners, as star[i +
    // 1] is read without a check.
    for (std::size_t i = 0; i < star.size(); i += 2)
        layer.Fill(Outline{middle, larger(star[i]), larger(star[i + 1])},
                   Color::FromRgb(0xF0A02E).WithAlpha(0.6F));
}

void DrawAccessory(Figure& figure)
{
    const Color light = Lerp(figure.look.theme, White, 0.5F);
    Layer layer("accessory", Head);
    switch (figure.look.accessory) {
    case Accessory::Glasses:
        for (const float side : {1.0F, -1.0F}) {
            layer.Fill(Ellipse({side * 33, 13}, {30, 29}, 28), White.WithAlpha(0.1F));
            layer.Stroke(Ellipse({side * 33, 13}, {30, 29}, 36), 3.4F, Line, 1, true);
        }
        layer.Stroke("M-4 8 Q0 4 4 8", 4, Line, 0.9F);
        layer.Stroke("M14 0 L24 -8 M-54 0 L-44 -8", 3, White.WithAlpha(0.8F));
        Turn(figure, layer, GlassesSurface);
        break;
    case Accessory::Headphones:
        layer.Stroke("M-101 -4 C-107 -96 -63 -147 0 -147 C63 -147 107 -96 101 -4", 14, light, 0.95F);
        layer.Stroke("M-74 -110 C-52 -134 -26 -146 2 -147", 3, White.WithAlpha(0.7F));
        for (const float side : {1.0F, -1.0F}) {
            layer.Fill(Ellipse({side * 100, 12}, {17, 33}, 28), Dark(light, 0.28F));
            layer.Fill(Ellipse({side * 104, 12}, {14, 30}, 28), light);
            layer.Fill(Ellipse({side * 106, 12}, {7.5F, 18}), figure.look.theme);
        }
        Turn(figure, layer, HeadphoneSurface);
        break;
    case Accessory::Earring:
        layer.Fill(Earring, Mint);
        layer.Fill("M-70 42 L-66.5 52 L-70 57 L-73.5 52Z", White.WithAlpha(0.55F));
        // The earring hangs from 38: nothing moves there, and at 62 the swing is the full 6. Sway
        // comes before Turn, as the earring swings on a head that turns.
        Sway(figure, layer, "ParamPhysics3", 38, 24, 6);
        Turn(figure, layer, EarSurface);
        break;
    case Accessory::Star:
        DrawStar(layer);
        Turn(figure, layer, OrnamentSurface);
        break;
    case Accessory::None:
        // Leaves before Add, so that a head without an accessory gets no empty layer.
        return;
    }
    figure.Add(layer);
}

} // namespace

void DrawHead(Figure& figure)
{
    DrawEars(figure);
    DrawFace(figure);
    // The fringe has to come between the two sets of brows: it covers the full ones from DrawFace,
    // and the fainter set goes on top.
    DrawFringe(figure);
    DrawBrows(figure, 0.6F); // They shimmer through the hair.
    DrawAccessory(figure);
}

} // namespace cast
