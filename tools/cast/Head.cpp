#include "tools/cast/Parts.h"

#include <cmath>

namespace cast {

namespace {

using engine::Lerp;

/// A rounded surface in front of the paper, or a flat one before or behind it, on which something lies.
struct Surface
{
    float depth = 0; ///< Of its foremost point over its rim.
    float rim = 0;   ///< Of the rim before the head's axis.
    Vec2 radius{84, 118};
    Vec2 centre{0, -4};

    float At(Vec2 p) const
    {
        const Vec2 part{(p.x - centre.x) / radius.x, (p.y - centre.y) / radius.y};
        return rim + depth * std::max(0.0F, 1 - part.x * part.x - part.y * part.y);
    }
};
constexpr Surface FaceSurface{58, 5};
constexpr Surface NoseSurface{58, 15};
constexpr Surface GlassesSurface{56, 13};
constexpr Surface HairSurface{64, 4, {100, 160}, {0, -10}};
constexpr Surface StarSurface{64, 9, {100, 160}, {0, -10}};
constexpr Surface HeadphoneSurface{0, -2};
constexpr Surface EarSurface{0, -8};
constexpr Surface BehindSurface{0, -22};

/// Turns a layer with the head: as far as it lies in front, it moves along.
void Turn(const Figure& figure, Layer& layer, const Surface& surface)
{
    constexpr float Most = 25;
    const float c = std::cos(engine::ToRadians(Most));
    const float s = std::sin(engine::ToRadians(Most));
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At("ParamAngleX", 30 * side)}, [&](Vec2 p) {
            return Vec2{p.x * c + side * s * surface.At(p), p.y};
        });
        layer.Bend({figure.At("ParamAngleY", 30 * side)}, [&](Vec2 p) {
            return Vec2{p.x, surface.centre.y + (p.y - surface.centre.y) * (1 - (1 - c) * 0.6F) -
                                 side * s * 0.8F * surface.At(p)};
        });
    }
}

/// The tips of hair swing most.
void Sway(const Figure& figure, Layer& layer, std::string_view parameter, float root, float length,
          float reach)
{
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At(parameter, side)}, [=](Vec2 p) {
            const float part = std::clamp((p.y - root) / length, 0.0F, 1.6F);
            const float swing = std::pow(part, 1.6F) * reach;
            return Vec2{p.x + side * swing, p.y - swing * part * 0.12F};
        });
    }
}

// The eye, about its middle, of the character's left; the other one is its mirror image.

constexpr int LidCorners = 19;

struct Lids
{
    float open = 1;
    float smile = 0;
    float form = 0; ///< -1 narrow, 1 wide.
    float ball = 0; ///< Only for the iris.
};

struct EyeShape
{
    Outline upper; ///< From the inner to the outer corner.
    Outline lower;
};

/// What shows between the lids. Closed lids meet in a line that hangs, or that arches when the eye smiles.
EyeShape ShapeOf(const Lids& lids, float tilt)
{
    EyeShape eye;
    const float slope = std::tan(engine::ToRadians(tilt));
    for (int i = 0; i < LidCorners; ++i) {
        // Closer together at the corners of the eye, where it bends most.
        const float t = -std::cos(std::numbers::pi_v<float> * static_cast<float>(i) / (LidCorners - 1));
        const float x = t * 17;
        const float arch = 1 - t * t;
        const float rim = std::sqrt(std::max(arch, 0.0F));
        const float up = -5 - 14.5F * rim - 2.5F * lids.form * rim + 1.5F * t;
        const float down =
            3 + 14.5F * std::pow(arch, 0.7F) + 1.5F * lids.form * rim - lids.smile * (9 * arch + 2);
        const float closed = Lerp(9 + 4.5F * arch, 5 - 8.5F * arch, lids.smile);
        const float y = x * slope;
        eye.upper.push_back({x, Lerp(closed, std::min(up, down), lids.open) - y});
        eye.lower.push_back({x, Lerp(closed, down, lids.open) - y});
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
        return Moved(outline, [this](Vec2 p) { return Vec2{side * (31 + p.x), 8 + p.y}; });
    }

private:
    float side;
};

/// The skin about the eye covers what of the iris lies beyond the lids; on it lie the lashes.
Layer DrawLids(const Figure& figure, float side, const Lids& lids)
{
    const EyePlace place(side);
    const Look& look = figure.look;
    const EyeShape eye = ShapeOf(lids, look.eyeTilt);
    Layer layer("lids", Head);

    Outline hole = eye.upper;
    hole.insert(hole.end(), eye.lower.rbegin() + 1, eye.lower.rend() - 1);
    Outline ring;
    for (std::size_t i = 0; i < hole.size(); ++i) {
        const float angle = std::numbers::pi_v<float> * (1 + static_cast<float>(i) / (LidCorners - 1));
        ring.push_back({std::cos(angle) * 25, std::sin(angle) * 23.5F});
    }
    layer.Frame(place(hole), place(ring), look.skin);

    // The upper lashes end in a wing at the outer corner.
    Outline lash = eye.upper;
    const Vec2 corner = lash.back();
    for (const Vec2 step : {Vec2{2, 0.2F}, Vec2{4.4F, -1.2F}, Vec2{6.4F, -3.4F}})
        lash.push_back(corner + Vec2{step.x, step.y - look.eyeTilt * 0.06F * step.x});
    const auto raised = [](Outline line, float by) {
        return Moved(std::move(line), [by](Vec2 p) { return Vec2{p.x, p.y - by}; });
    };
    layer.Stroke(place(raised(lash, 1.4F)), 6.2F, Line, 0.16F);
    layer.Stroke(place({eye.lower.begin() + LidCorners / 2, eye.lower.end()}), 2,
                 Lerp(Line, look.skin, 0.45F), 0.2F);
    layer.Stroke(place(raised({eye.upper.begin() + 4, eye.upper.end() - 3}, 7.5F)), 1.8F,
                 Lerp(Line, look.skin, 0.62F), 0.2F);
    return layer;
}

void DrawEye(Figure& figure, float side)
{
    const EyePlace place(side);
    const Color theme = figure.look.theme;
    const std::string letter = side > 0 ? "L" : "R";

    Layer white("eye white", Head);
    white.Fill(place(Ellipse({0, -1}, {20, 22})), Paint(Color::FromRgb(0xD9D4F2), White, -14, 0));
    Turn(figure, white, FaceSurface);
    figure.Add(white);

    Layer iris("iris", Head);
    iris.Fill(place(Ellipse({0, 1}, {12, 16.5F}, 24)), Dark(theme, 0.72F));
    iris.Fill(place(Ellipse({0, 1.5F}, {10.6F, 15}, 24)),
              Paint(Dark(theme, 0.62F), Lerp(theme, White, 0.28F), 2, 24));
    iris.Fill(place(Ellipse({0, -0.5F}, {4.6F, 7})), Dark(theme, 0.82F));
    iris.Fill(place(Ellipse({0, 10}, {6.5F, 4.6F})), Lerp(theme, White, 0.5F).WithAlpha(0.75F));
    // The light comes from one side for both eyes.
    iris.Fill(Ellipse({side * 31 + 4.2F, 1.6F}, {4.5F, 5}), White);
    iris.Fill(Ellipse({side * 31 - 4.4F, 17}, {2.2F, 2.2F}), White.WithAlpha(0.85F));
    for (const float to : {1.0F, -1.0F}) {
        iris.Bend({figure.At("ParamEyeBallX", to)}, [to](Vec2 p) { return Vec2{p.x + to * 6.5F, p.y}; });
        iris.Bend({figure.At("ParamEyeBallY", to)}, [to](Vec2 p) { return Vec2{p.x, p.y - to * 5}; });
    }
    Turn(figure, iris, FaceSurface);
    figure.Add(iris);

    const auto draw = [&](const Lids& state) { return DrawLids(figure, side, state); };
    const Ramp closes = figure.At("ParamEye" + letter + "Open", 0, 1);
    const Ramp smiles = figure.At("ParamEye" + letter + "Smile", 1);
    Layer lids = draw({});
    const Layer closed = draw({.open = 0});
    const Layer smiling = draw({.smile = 1});
    lids.Morph({closes}, closed);
    lids.Morph({smiles}, smiling);
    lids.Correct({closes, smiles}, draw({.open = 0, .smile = 1}), {&closed, &smiling});
    // A wide or narrow eye is as closed as any other once it is closed.
    const Ramp isOpen = figure.At("ParamEye" + letter + "Open", 1);
    lids.Morph({figure.At("ParamEyeForm", 1), isOpen}, draw({.form = 1}));
    lids.Morph({figure.At("ParamEyeForm", -1), isOpen}, draw({.open = 0.72F, .form = -1}));
    Turn(figure, lids, FaceSurface);
    figure.Add(lids);
}

void DrawBrows(Figure& figure, float opacity)
{
    for (const float side : {1.0F, -1.0F}) {
        const std::string letter = side > 0 ? "L" : "R";
        Layer brow("brow", Head);
        const Outline line = ReadPath("M15 -30 Q32 -39 48 -27").front();
        brow.Stroke(Moved(line,
                          [side](Vec2 p) {
                              return Vec2{side * p.x, p.y};
                          }),
                    5.4F, Dark(figure.look.hair, 0.45F).WithAlpha(opacity), 0.16F);
        for (const float to : {1.0F, -1.0F}) {
            brow.Bend({figure.At("ParamBrow" + letter + "Y", to)}, [to](Vec2 p) {
                return Vec2{p.x, p.y - to * 8};
            });
            // Upwards at the nose for sorrow, downwards for anger.
            brow.Bend({figure.At("ParamBrow" + letter + "Angle", to)}, [=](Vec2 p) {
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

MouthLines LinesOf(const MouthShape& mouth)
{
    constexpr int corners = 15;
    const float round = std::max(-mouth.form, 0.0F);
    const float wide = std::max(mouth.form, 0.0F);
    const float width = 12 + 3.5F * mouth.open + 4 * wide - 5.5F * round + 1.5F * std::abs(mouth.smile);
    const float height = mouth.open * (20 - 9 * wide);
    const auto top = [&](float t) {
        const float rise = t * t * (2.4F + 3.8F * mouth.smile);
        // A round mouth opens upwards as well.
        return 59 - rise - height * 0.3F * round * std::sqrt(1 - t * t) + 1.2F * mouth.open * (1 - t * t);
    };
    const auto depth = [&](float t) {
        const float arch = 1 - t * t;
        return height * Lerp(arch, std::sqrt(arch), 0.6F + 0.4F * round);
    };
    MouthLines lines;
    for (int i = 0; i < corners; ++i) {
        const float t = -std::cos(std::numbers::pi_v<float> * static_cast<float>(i) / (corners - 1));
        lines.upper.push_back({t * width, top(t)});
        lines.lower.push_back({t * width, top(t) + depth(t)});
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

Layer DrawLips(const MouthShape& mouth)
{
    const MouthLines lines = LinesOf(mouth);
    Layer layer("mouth", Head);
    layer.Band(lines.upper, lines.lower, Color::FromRgb(0x9C3350));
    return layer;
}

Layer DrawTeethAndTongue(const MouthShape& mouth)
{
    const MouthLines lines = LinesOf(mouth);
    Layer layer("teeth and tongue", Head);
    layer.Band(lines.tongue, lines.floor, Color::FromRgb(0xFF8FA8));
    layer.Band(lines.gums, lines.teeth, Color::FromRgb(0xFFF8FA));
    return layer;
}

/// Between closed lips, or above the open mouth.
Layer DrawLipLine(const MouthShape& mouth)
{
    Layer layer("lip line", Head);
    layer.Stroke(LinesOf(mouth).upper, 4.2F - 1.6F * mouth.open, Color::FromRgb(0x8A3A50), 0.35F);
    return layer;
}

void DrawMouth(Figure& figure)
{
    const Ramp opens = figure.At("ParamMouthOpenY", 1);
    for (const auto draw : {DrawLips, DrawTeethAndTongue, DrawLipLine}) {
        Layer mouth = draw({});
        const Layer open = draw({.open = 1});
        mouth.Morph({opens}, open);
        for (const float to : {1.0F, -1.0F}) {
            const Layer formed = draw({.form = to});
            const Ramp forms = figure.At("ParamMouthForm", to);
            mouth.Morph({forms}, formed);
            mouth.Correct({opens, forms}, draw({.open = 1, .form = to}), {&open, &formed});
            mouth.Morph({figure.At("ParamMouthForm2", to)}, draw({.smile = to}));
        }
        if (draw != DrawLipLine)
            mouth.Fade(figure.At("ParamMouthOpenY", 0.2F, 0.03F));
        Turn(figure, mouth, FaceSurface);
        figure.Add(mouth);
    }
}

// What lies on the face.

void DrawBlush(Figure& figure)
{
    const Color pink = Color::FromRgb(0xFF6F9C);
    const auto cheeks = [&](Vec2 radius, float alpha) {
        Layer layer("cheeks", Head);
        for (const float side : {1.0F, -1.0F})
            layer.Fill(Ellipse({side * 47, 37}, radius), pink.WithAlpha(alpha));
        return layer;
    };
    Layer always = cheeks({12, 6}, 0.3F);
    Turn(figure, always, FaceSurface);
    figure.Add(always);

    Layer blush = cheeks({17, 9}, 0.42F);
    for (const float side : {1.0F, -1.0F}) {
        for (const float x : {-8.0F, 0.0F, 8.0F})
            blush.Stroke(Outline{{side * 47 + x + 2.5F, 31}, {side * 47 + x, 37}, {side * 47 + x - 2.5F, 43}},
                         2, Color::FromRgb(0xE0446F).WithAlpha(0.75F), 0.3F);
    }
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
        red.Fill(Ellipse({side * 68, 12}, {9, 16}), Color::FromRgb(0xFF4F7A).WithAlpha(0.7F));
    }
    red.Fade(figure.At("ParamTeremimi", 1));
    for (Layer* layer : {&ears, &red}) {
        Turn(figure, *layer, EarSurface);
        figure.Add(*layer);
    }
}

void DrawFace(Figure& figure)
{
    const Color skin = figure.look.skin;
    const Outline outline = ReadPath(Face).front();
    Layer face("face", Head);
    face.Fill(outline, Paint(skin, Lerp(skin, Color::FromRgb(0xE88F8F), 0.16F), 36, 112));
    face.Bend({figure.At("ParamMouthOpenY", 1)}, [](Vec2 p) {
        return Vec2{p.x, p.y + 3.5F * std::max(p.y - 40, 0.0F) / 55};
    });
    Turn(figure, face, FaceSurface);
    figure.Add(face);

    // The fringe throws a shadow.
    Layer shade("fringe's shadow", Head);
    const Outline fringe = Moved(ReadPath(figure.look.cut->front).front(), [](Vec2 p) {
        return Vec2{p.x * 0.97F, p.y + 8};
    });
    shade.FillHard(Clipped(fringe, outline), Lerp(skin, Color::FromRgb(0x8A3F6B), 0.24F));
    Turn(figure, shade, FaceSurface);
    figure.Add(shade);

    DrawEye(figure, 1);
    DrawEye(figure, -1);
    DrawBlush(figure);
    Layer nose("nose", Head);
    nose.Stroke("M-2 31 Q3 37 6 33", 3.2F, Lerp(skin, Color::FromRgb(0xA04A4A), 0.5F), 0.3F);
    Turn(figure, nose, NoseSurface);
    figure.Add(nose);
    DrawMouth(figure);
    DrawBrows(figure, 1);
    if (figure.look.accessory == Accessory::Glasses) {
        Layer temples("temples", Head);
        for (const float side : {1.0F, -1.0F})
            temples.Stroke(Outline{{side * 53, 4}, {side * 62, 1}, {side * 71, 1}}, 4, Line, 0.9F);
        Turn(figure, temples, FaceSurface);
        figure.Add(temples);
    }
}

void DrawFringe(Figure& figure)
{
    const Look& look = figure.look;
    Layer hair("fringe", Head);
    hair.Fill(look.cut->front, Paint(Lerp(look.hair, White, 0.06F), Dark(look.hair, 0.12F), -130, 60));
    hair.Fill(HairLight, Lerp(look.hair, White, 0.38F).WithAlpha(0.9F));
    const Color strand = Dark(look.hair, 0.26F);
    for (const std::string_view line :
         {"M6 -146 C30 -128 44 -104 50 -76", "M2 -146 C-26 -128 -44 -100 -50 -66",
          "M66 -92 C76 -66 80 -40 79 -14", "M-66 -92 C-75 -66 -79 -40 -78 -14"})
        hair.Stroke(line, 2, strand.WithAlpha(0.6F), 0.1F);
    Sway(figure, hair, "ParamHairFront", -96, 110, 7);
    Turn(figure, hair, HairSurface);
    figure.Add(hair);
}

void DrawAccessory(Figure& figure)
{
    const Color light = Lerp(figure.look.theme, White, 0.5F);
    Layer layer("accessory", Head);
    switch (figure.look.accessory) {
    case Accessory::Glasses:
        for (const float side : {1.0F, -1.0F}) {
            layer.Fill(Ellipse({side * 31, 8}, {22, 22}, 28), White.WithAlpha(0.1F));
            layer.Stroke(Ellipse({side * 31, 8}, {23, 23}, 32), 4.6F, Line, 1, true);
        }
        layer.Stroke("M-8 4 Q0 0 8 4", 4.6F, Line, 0.9F);
        layer.Stroke("M18 -6 L26 -10", 3, White.WithAlpha(0.8F));
        Turn(figure, layer, GlassesSurface);
        break;
    case Accessory::Headphones:
        layer.Stroke("M-90 -8 C-94 -96 -52 -142 0 -142 C52 -142 94 -96 90 -8", 11, light, 0.95F);
        layer.Stroke("M-62 -112 C-44 -132 -22 -140 2 -141", 3, White.WithAlpha(0.7F));
        for (const float side : {1.0F, -1.0F}) {
            layer.Fill(Ellipse({side * 88, 4}, {15, 28}, 28), Dark(light, 0.28F));
            layer.Fill(Ellipse({side * 92, 4}, {12, 25}, 28), light);
            layer.Fill(Ellipse({side * 94, 4}, {6, 14}), figure.look.theme);
        }
        Turn(figure, layer, HeadphoneSurface);
        break;
    case Accessory::Earring:
        layer.Fill(Earring, Mint);
        layer.Fill("M-70 42 L-66.5 52 L-70 57 L-73.5 52Z", White.WithAlpha(0.55F));
        Sway(figure, layer, "ParamPhysics3", 38, 24, 6);
        Turn(figure, layer, EarSurface);
        break;
    case Accessory::Star:
        layer.Fill(Star, Gold);
        layer.Fill("M26 -92 L42 -102 L44 -83 L34 -74Z", White.WithAlpha(0.5F));
        Turn(figure, layer, StarSurface);
        break;
    case Accessory::None:
        return;
    }
    figure.Add(layer);
}

} // namespace

void DrawHairBehind(Figure& figure)
{
    const Look& look = figure.look;
    const Color color = Dark(look.hair, 0.42F);
    Layer hair("hair behind", Head);
    hair.Fill(look.cut->behind,
              Paint(color, Lerp(color, look.hair, 0.45F), 20, look.cut->isLong ? 330 : 110));
    if (look.cut->isLong) {
        for (const std::string_view line :
             {"M-96 90 C-104 160 -108 220 -98 296", "M96 90 C104 160 108 220 98 296",
              "M-70 120 C-76 190 -70 250 -62 310", "M70 120 C76 190 70 250 62 310"})
            hair.Stroke(line, 3, Dark(color, 0.35F).WithAlpha(0.7F), 0.1F);
    }
    Sway(figure, hair, "ParamHairBack", -20, look.cut->isLong ? 300 : 120, look.cut->isLong ? 26 : 9);
    Turn(figure, hair, BehindSurface);
    figure.Add(hair);
}

void DrawHead(Figure& figure)
{
    DrawEars(figure);
    DrawFace(figure);
    DrawFringe(figure);
    DrawBrows(figure, 0.4F); // They shimmer through the hair.
    DrawAccessory(figure);
}

} // namespace cast
