/*
 * Paints a figure from the neck down as a stack of layers. DrawBody mixes the colours of the
 * clothes once, then adds the legs, a piece for the hips and the chest, chosen by costume and by
 * what covers the legs. The drawing functions fill their layers from back to front, attach bends
 * that answer to the figure's parameters, and hand the layer over last. The middle of the body is
 * x = 0 and y grows downward, so many shapes are written as one half and mirrored.
 */
#include "tools/cast/Parts.h"

#include <cmath>

namespace cast {

namespace {

using engine::Lerp;

/// A body that turns: its middle lies further in front than its sides.
void Turn(const Figure& figure, Layer& layer, float depth = 46)
{
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At("ParamBodyAngleX", 10 * side)}, [=](Vec2 p) {
            const float part = std::clamp(p.x / 140, -1.0F, 1.0F);
            // The shift follows a half circle of radius 140: with depth 46 the middle moves by 46
            // * 0.34 = 15.64, x = 70 by about 13.5, and x = 140 not at all. Without the clamp,
            // points further out would put a negative number under the root.
            return Vec2{p.x * 0.965F + side * depth * 0.34F * std::sqrt(1 - part * part), p.y};
        });
    }
}

// Lets cloth hang from root: what lies above stays, and below the shift grows with the square of
// the distance, so the cloth curves instead of tilting. It equals reach at root + length and stops
// at 1.69 times reach. With 440, 200 and 22, y = 540 moves by 5.5. length must not be zero.
void Swing(const Figure& figure, Layer& layer, std::string_view parameter, float root, float length,
           float reach)
{
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At(parameter, side)}, [=](Vec2 p) {
            const float part = std::clamp((p.y - root) / length, 0.0F, 1.3F);
            return Vec2{p.x + side * reach * part * part, p.y};
        });
    }
}

// Volume: the same on every piece of cloth.

void FoldBoth(Layer& layer, std::string_view path, const Color& cloth, float width = 3)
{
    for (const Outline& line : ReadPath(path)) {
        layer.Stroke(line, width, Shaded(cloth, 0.62F).WithAlpha(0.6F), 0.1F);
        layer.Stroke(Moved(line,
                           [](Vec2 p) {
                               return Vec2{-p.x, p.y};
                           }),
                     width, Shaded(cloth, 0.62F).WithAlpha(0.6F), 0.1F);
    }
}

/// A trunk is round: dark at both sides, more so away from the light, which falls on one half of the chest.
void Round(Layer& layer, std::string_view side, const Color& cloth, Vec2 light = {-46, 214})
{
    const Outline right = ReadPath(side).front();
    // Whole colours: where translucent triangles meet, the seam would be seen.
    const auto shade = [&](float part) {
        const Color dark = Shaded(cloth, 0.6F);
        // The range from 230 to 470 and the 0.24 repeat the jacket's own fill, so there the strip
        // darkens in step with the cloth beside it. Change them together.
        return Paint(Lerp(cloth, dark, part), Lerp(Shaded(cloth, 0.24F), dark, part), 230, 470);
    };
    // The light sits at negative x, so the strip on the positive side gets more of the dark
    // colour.
    layer.Fill(right, shade(0.5F));
    layer.Fill(Moved(right, [](Vec2 p) { return Vec2{-p.x, p.y}; }), shade(0.28F));
    layer.Glow(light, {38, 66}, Lerp(cloth, White, 0.5F).WithAlpha(0.24F));
}

// Shadow, disc and glint, from back to front. The paint's range is taken from at and size, so a
// button is shaded alike at whatever height it sits.
void Button(Layer& layer, Vec2 at, float size, const Color& color)
{
    layer.Fill(Ellipse(at + Vec2{0.6F, 1.8F}, {size, size}, 14), Ink.WithAlpha(0.35F));
    layer.Fill(Ellipse(at, {size, size}, 14),
               Paint(Lerp(color, White, 0.35F), Dark(color, 0.2F), at.y - size, at.y + size));
    layer.Fill(Ellipse(at - Vec2{size * 0.3F, size * 0.35F}, {size * 0.32F, size * 0.32F}, 8),
               White.WithAlpha(0.8F));
}

// Legs.

constexpr std::string_view Leg = "M4 470 L94 470 C98 570 86 650 76 730 C82 800 76 870 64 984 L34 984 C24 "
                                 "880 20 810 22 736 C14 660 4 580 4 470Z";
constexpr std::string_view TrouserLeg =
    "M0 462 L95 462 C101 570 97 680 92 780 C90 860 88 930 86 990 L26 990 C22 900 16 780 10 640 L0 560Z";
constexpr std::string_view Shoe =
    "M28 974 L70 974 C74 992 92 1002 94 1018 C92 1026 34 1026 26 1020 C24 1004 26 988 28 974Z";

// Trousers are asked for first, so evening dress with trousers still gets trouser legs; only
// evening dress without them leaves the legs out and draws shoes alone.
void DrawLegs(Figure& figure, const Cloth& cloth)
{
    const Color skin = figure.look.skin;
    const bool isEvening = figure.costume == Costume::Evening;
    Layer legs("legs", Ground);
    if (figure.look.bottom == Bottom::Trousers) {
        // Shoes come first here, since the trouser hem reaches y = 990 and has to cover their
        // tops, which begin at 974. Bare legs take the opposite order: there the shoes cover the
        // socks, which end at 984.
        legs.FillBoth(Shoe, cloth.shoes);
        legs.FillBoth(TrouserLeg, Paint(cloth.below, Dark(cloth.below, 0.3F), 500, 980));
        for (const float side : {1.0F, -1.0F})
            legs.Stroke(Outline{{side * 56, 520}, {side * 55, 640}, {side * 54, 780}, {side * 56, 980}}, 2.4F,
                        Lerp(cloth.below, White, 0.16F), 0.4F);
    } else if (isEvening) {
        legs.FillBoth(Shoe, cloth.shoes); // The gown hides the rest.
    } else {
        legs.FillBoth(Leg, Paint(Dark(skin, 0.12F), skin, 560, 680));
        // The coat is asked first, so under it even a skirt goes with socks in the colour of the
        // shoes. Of the rest, a skirt gets dark socks and shorts get Paper.
        const Color socks = figure.costume == Costume::Coat       ? cloth.shoes
                            : figure.look.bottom == Bottom::Skirt ? Dark(figure.look.theme, 0.74F)
                                                                  : Paper;
        legs.FillBoth("M20 748 L80 748 C82 810 76 880 65 984 L33 984 C24 890 19 810 20 748Z", socks);
        legs.FillBoth("M20 748 L80 748 L81 762 L20 762Z", cloth.accent);
        legs.FillBoth(Shoe, cloth.shoes);
    }
    legs.FillBoth("M30 1014 L92 1014 C94 1026 34 1028 27 1021Z", Dark(cloth.shoes, 0.5F));
    for (const float side : {1.0F, -1.0F}) {
        legs.Bend({figure.At("ParamHips", side)}, [side](Vec2 p) {
            // Zero from y = 990 down and one from 470 up: the hips move by the whole HipShift
            // while the soles stand still. A point at 730 moves by half of it.
            const float up = std::clamp((990 - p.y) / 520, 0.0F, 1.0F);
            return Vec2{p.x + side * HipShift * up, p.y};
        });
    }
    figure.Add(legs);
}

// What covers the hips.

void DrawSkirt(Figure& figure, const Cloth& cloth)
{
    Layer skirt("skirt", Hips);
    skirt.Fill(Mirrored("M0 420 L86 420 C104 500 124 570 138 632 C100 646 40 650 0 650"),
               Paint(cloth.below, Dark(cloth.below, 0.25F), 430, 650));
    // Every pleat has a light and a dark side.
    for (const float x : {-0.84F, -0.56F, -0.28F, 0.0F, 0.28F, 0.56F}) {
        // Turns a part of the half width into a point, so that the pleats fan out with the cloth.
        // The half width grows from 86 at y = 420 to 134 at 640: part = 0.5 gives x = 43 and 67.
        const auto edge = [](float part, float y) { return Vec2{part * Lerp(86, 134, (y - 420) / 220), y}; };
        // The dark side widens from 0.04 of the half width to 0.17. Pleats start 0.28 apart, so
        // cloth shows between them, and the last ends at 0.73, inside the skirt.
        skirt.Fill(Outline{edge(x, 430), edge(x + 0.04F, 430), edge(x + 0.17F, 642), edge(x, 644)},
                   Shaded(cloth.below, 0.6F).WithAlpha(0.75F));
        skirt.Stroke(Outline{edge(x, 436), edge(x, 540), edge(x, 640)}, 2.6F,
                     Lerp(cloth.below, White, 0.3F).WithAlpha(0.6F), 0.2F);
    }
    skirt.Stroke("M-131 612 C-90 628 90 628 131 612", 6, cloth.accent, 0.9F);
    skirt.Fill(Mirrored("M0 420 L98 420 L101 446 C60 456 20 458 0 458"),
               Ink.WithAlpha(0.3F)); // The jacket's shadow.
    // Hangs from 440, about where the short jacket ends, so the part beneath the jacket stays put
    // and the hem swings.
    Swing(figure, skirt, "ParamPhysicsB", 440, 200, 22);
    Turn(figure, skirt, 20);
    figure.Add(skirt);
}

void DrawShorts(Figure& figure, const Cloth& cloth)
{
    Layer shorts("shorts", Hips);
    shorts.Fill(Mirrored("M0 420 L88 420 C106 470 115 540 118 598 C86 609 36 609 4 603 L1 562 L0 558"),
                Paint(cloth.below, Dark(cloth.below, 0.2F), 430, 600));
    shorts.Stroke("M0 450 L0 500 L0 566", 3.4F, Shaded(cloth.below, 0.6F), 0.7F);
    FoldBoth(shorts, "M6 556 C16 548 26 545 38 545", cloth.below);
    // The band's lower edge repeats the hem of the shorts from (118, 598) to (4, 603); a change to
    // one needs the other.
    shorts.FillBoth("M4 589 C36 595 86 595 117 584 L118 598 C86 609 36 609 4 603Z", cloth.accent);
    Turn(figure, shorts, 20);
    figure.Add(shorts);
}

void DrawGown(Figure& figure, const Cloth& cloth)
{
    Layer gown("gown", Hips);
    gown.Fill(Mirrored("M0 392 L90 392 C102 470 134 700 168 962 C110 990 40 992 0 992"),
              Paint(cloth.below, Lerp(cloth.below, figure.look.theme, 0.75F), 520, 980));
    const Color fold = Lerp(cloth.below, White, 0.22F).WithAlpha(0.55F);
    for (const float x : {-0.8F, -0.42F, 0.1F, 0.5F, 0.84F})
        gown.Stroke(Outline{{x * 66, 420}, {x * 92, 620}, {x * 128, 820}, {x * 160, 974}}, 4, fold, 0.1F);
    // Scatters the sparks without random numbers, so the gown looks the same in each run. 37 and
    // 26 share no factor, so i * 37 % 26 takes each value from 0 to 25 just once.
    for (int i = 0; i < 26; ++i) {
        const float part = static_cast<float>(i * 37 % 26) / 26;
        const float y = 560 + 410 * std::sqrt(static_cast<float>(i) / 26);
        const float size = 1.6F + static_cast<float>(i % 3);
        // The root above packs sparks closer toward the hem, and the spread here grows with y to
        // stay on the widening cloth: 54.6 to either side at 560, about 139 at 962. For i = 1, y
        // is about 640 and x about -11.
        gown.Fill(Ellipse({(part * 2 - 1) * (y - 300) * 0.21F, y}, {size, size}, 8), White.WithAlpha(0.7F));
    }
    Swing(figure, gown, "ParamPhysicsB", 420, 560, 40);
    Turn(figure, gown, 20);
    figure.Add(gown);
}

// The trunk.

/// From the neck over the shoulder down to the waist and the hem.
constexpr std::string_view Trunk = "M0 108 L24 108 C38 123 64 129 85 136 C121 144 135 161 134 196 C126 248 "
                                   "107 298 101 352 C98 390 98 430 101 468 C60 476 20 478 0 478";
// The outer edge from (101, 352) to (101, 468) is that of Trunk, point for point. If only one
// changes, the shade leaves the cloth or a bright rim shows.
constexpr std::string_view TrunkSide =
    "M132 216 C123 260 106 302 101 352 C98 390 98 430 101 468 L76 472 C73 430 73 390 78 348 C88 300 114 "
    "258 132 216Z";
/// With a waist; it ends above the skirt or the shorts.
constexpr std::string_view ShortTrunk = "M0 108 L20 110 C34 126 62 130 84 137 C120 145 134 162 131 196 "
                                        "C116 244 92 290 82 338 C80 372 92 410 104 438 C66 448 22 450 0 450";
constexpr std::string_view ShortTrunkSide =
    "M125 212 C113 252 91 294 82 338 C80 372 92 410 104 438 L80 444 C66 410 56 372 62 336 C78 292 108 252 "
    "125 212Z";

// The neck is a layer of its own, so that it can follow the head as well as the trunk. Callers add
// it before whatever has to lie over it: collar and tie, necklace, or coat and scarf.
void DrawNeck(Figure& figure)
{
    const Color shade = Lerp(figure.look.skin, Color::FromRgb(0xA05A6A), 0.34F);
    // A man's is broader.
    const float width = figure.look.IsMan() ? 1.32F : 1;
    const auto draw = [&](std::string_view path) {
        return Moved(ReadPath(path).front(), [=](Vec2 p) {
            // The extra width holds down to y = 80 and is gone at 122, where the neck meets
            // shoulders that are no broader for a man. At y = 101 the factor 1.32 has become 1.16.
            return Vec2{p.x * Lerp(width, 1, std::clamp((p.y - 80) / 42, 0.0F, 1.0F)), p.y};
        });
    };
    Layer neck("neck", Chest);
    neck.Fill(draw("M-21 60 L21 60 C20 90 22 104 34 122 C16 150 -16 150 -34 122 C-22 104 -20 90 -21 60Z"),
              Paint(shade, Lerp(figure.look.skin, shade, 0.3F), 60, 146));
    neck.Fill(draw("M-22 60 L22 60 L22.5 99 C12 112 -8 114 -22 103Z"),
              Shaded(shade, 0.3F).WithAlpha(0.42F)); // Of the chin.
    neck.Stroke("M-12 137 C-8 142 -4 144 -1 145", 2, Shaded(shade, 0.3F).WithAlpha(0.5F), 0.2F);
    for (const float side : {1.0F, -1.0F}) {
        neck.Bend({figure.At("ParamAngleX", 30 * side)}, [side](Vec2 p) {
            // The top follows the head by 7, while the base, from y = 124 down, stays on the
            // shoulders.
            return Vec2{p.x + side * 7 * std::clamp((124 - p.y) / 60, 0.0F, 1.0F), p.y};
        });
    }
    Turn(figure, neck, 20);
    figure.Add(neck);
}

constexpr std::string_view Lapel = "M36 106 C48 112 58 119 63 128 L78 170 L57 176 L63 194 L0 284 L0 262Z";

// Both lapels come from one outline. Each gets its shadow, satin and edge before the next begins,
// so the one at negative x lies over the other where they meet.
void DrawLapels(Layer& jacket, const Color& satin, const Color& edge)
{
    const Outline lapel = ReadPath(Lapel).front();
    for (const float side : {1.0F, -1.0F}) {
        jacket.Fill(Moved(lapel,
                          [side](Vec2 p) {
                              return Vec2{side * p.x + 3, p.y + 6};
                          }),
                    Ink.WithAlpha(0.3F));
        jacket.Fill(Moved(lapel,
                          [side](Vec2 p) {
                              return Vec2{side * p.x, p.y};
                          }),
                    Paint(Lerp(satin, White, 0.14F), satin, 110, 240));
        const auto line = [side](std::string_view path) {
            return Moved(ReadPath(path).front(), [side](Vec2 p) { return Vec2{side * p.x, p.y}; });
        };
        jacket.Stroke(line("M64 131 L76 167 L55 173 L60 193 L1 279"), 3, edge, 0.9F);
        jacket.Stroke(line("M55 174 L34 158"), 2.4F, Shaded(satin, 0.6F), 0.3F);
    }
}

/// A star with a ribbon, on the breast.
void DrawBadge(Layer& jacket, const Color& ribbon)
{
    jacket.Fill("M58 222 L76 220 L74 250 L66 243 L60 251Z", ribbon);
    Outline star;
    // Ten corners, 36 degrees apart, alternate between the radii 13 and 6. Starting at -90 puts
    // the first at the top, (67, 209), since y grows downward.
    for (int i = 0; i < 10; ++i) {
        const float angle = engine::ToRadians(static_cast<float>(i) * 36 - 90);
        star.push_back(Vec2{67, 222} + Vec2{std::cos(angle), std::sin(angle)} * (i % 2 ? 6.0F : 13.0F));
    }
    jacket.Fill(Moved(star, [](Vec2 p) { return p + Vec2{1, 2.5F}; }), Ink.WithAlpha(0.35F));
    jacket.Fill(star, Paint(Gold, Color::FromRgb(0xF0A93A), 212, 236));
}

/// Over the neck, under the tie.
void DrawCollar(Figure& figure)
{
    Layer collar("collar", Chest);
    collar.FillBoth("M30 101 C26 120 14 134 0 144 L19 170 C32 152 41 136 44 118 C42 108 37 102 30 101Z",
                    Paint(White, Color::FromRgb(0xCFC6EA), 110, 172));
    collar.FillBoth("M0 144 L19 170 L21 166 L3 143Z", Color::FromRgb(0x8E80BE).WithAlpha(0.6F));
    Turn(figure, collar, 46);
    figure.Add(collar);
}

/// A bow with two ends, or a tie.
void DrawTie(Figure& figure, const Cloth& cloth)
{
    const Color color = figure.costume == Costume::Evening ? figure.look.theme : cloth.accent;
    const Color deep = Lerp(color, figure.look.theme, 0.45F);
    const Color dark = Shaded(deep, 0.35F);
    // The long tie is left for the uniform with trousers or shorts; a coat does not come here, as
    // DrawBody gives it a scarf.
    const bool isBow = figure.costume == Costume::Evening || figure.look.bottom == Bottom::Skirt;
    Layer tie("tie", Chest);
    if (isBow) {
        if (figure.costume != Costume::Evening) {
            tie.FillBoth("M1 148 C8 168 16 184 27 204 L13 212 C6 190 2 170 0 152Z",
                         Paint(color, deep, 150, 210));
            tie.Stroke("M5 158 C10 176 14 188 20 205 M-5 158 C-10 176 -14 188 -20 205", 2,
                       dark.WithAlpha(0.5F), 0.2F);
        }
        tie.FillBoth("M0 144 C12 128 28 124 37 128 C42 140 41 156 35 166 C22 166 8 158 0 148Z",
                     Paint(Lerp(color, White, 0.15F), deep, 126, 168));
        tie.FillBoth("M2 147 C14 144 24 145 33 150 C22 154 10 152 2 147Z", dark.WithAlpha(0.5F));
        tie.Fill(Ellipse({0, 146}, {7.5F, 8.5F}, 16), Paint(color, dark, 138, 158));
        Swing(figure, tie, "ParamPhysicsA", 140, 60, 6);
    } else {
        tie.Fill("M-7 152 L7 152 L16 238 L0 260 L-16 238Z", Ink.WithAlpha(0.22F));
        tie.Fill("M-8 150 L8 150 L15 234 L0 254 L-15 234Z", Paint(color, deep, 150, 250));
        tie.Fill("M2 150 L8 150 L15 234 L0 254Z", dark.WithAlpha(0.28F));
        // The stripes widen with the tie: the half width is 10.5 at y = 182 and 10.5 + 24 * 0.08 =
        // 12.42 at 206, just inside the edge.
        for (const float y : {182.0F, 206.0F})
            tie.Stroke(
                Outline{{-10.5F - (y - 182) * 0.08F, y + 8}, {0, y + 1}, {10.5F + (y - 182) * 0.08F, y - 6}},
                5, deep, 1);
        tie.Fill("M-12 138 C-6 135 6 135 12 138 L8 155 L-8 155Z", Paint(color, dark, 138, 160));
        Swing(figure, tie, "ParamPhysicsA", 140, 110, 9);
    }
    // Deeper than the 46 of collar and jacket: in a full turn the tie slides about 2.7 further.
    Turn(figure, tie, 54);
    figure.Add(tie);
}

/// Jacket, shirt and tie.
void DrawJacket(Figure& figure, const Cloth& cloth)
{
    const bool isEvening = figure.costume == Costume::Evening;
    // Trousers go with the long trunk, skirt and shorts with the waisted one. Outline, side shade,
    // front edge, hem and pockets have to follow the same choice.
    const bool isLong = figure.look.bottom == Bottom::Trousers;
    const Color edge = isEvening ? Gold : Lerp(cloth.accent, White, 0.55F);
    Layer jacket("jacket", Chest);
    jacket.Fill(Mirrored(isLong ? Trunk : ShortTrunk),
                Paint(cloth.coat, Shaded(cloth.coat, 0.24F), 230, 470));
    Round(jacket, isLong ? TrunkSide : ShortTrunkSide, cloth.coat);
    jacket.Fill("M-40 110 L0 266 L40 110 C18 134 -18 134 -40 110Z",
                Paint(White, Color::FromRgb(0xBDB2E0), 150, 262));
    DrawLapels(jacket, isEvening ? Lerp(cloth.coat, figure.look.theme, 0.5F) : cloth.trim, edge);
    FoldBoth(jacket,
             "M108 204 C100 222 90 232 76 238 M84 318 C72 330 56 334 40 330 M82 344 C70 352 56 354 46 352",
             cloth.coat);
    jacket.Stroke(isLong ? "M1 280 C2 340 2 400 3 476" : "M1 280 C2 340 2 390 3 448", 3,
                  Shaded(cloth.coat, 0.6F), 0.6F);
    for (const float y : {306.0F, 346.0F, 386.0F})
        Button(jacket, {10, y}, 5.4F, Gold);
    jacket.Stroke(isLong ? "M-99 463 C-60 471 60 471 99 463" : "M-101 432 C-64 442 64 442 101 432", 4, edge,
                  0.9F);
    const float pocket = isLong ? 0.0F : -24;
    for (const float side : {1.0F, -1.0F}) {
        const auto place = [&](Vec2 p) { return Vec2{side * p.x, p.y + pocket}; };
        jacket.Fill(Moved(ReadPath("M44 404 L86 396 L88 412 L46 420Z").front(), place),
                    Shaded(cloth.coat, 0.34F));
        jacket.Stroke(Moved(ReadPath("M44 404 L86 396").front(), place), 2.6F, edge.WithAlpha(0.9F), 0.8F);
    }
    DrawBadge(jacket, isEvening ? figure.look.theme : cloth.accent);
    Turn(figure, jacket);
    figure.Add(jacket);
    // These follow the jacket in the order in which they cover one another. In another order the
    // neck would hide the collar, or the collar the knot.
    DrawNeck(figure);
    DrawCollar(figure);
    DrawTie(figure, cloth);
}

/// Bare shoulders, a bodice and a sash.
void DrawBodice(Figure& figure, const Cloth& cloth)
{
    const Color skin = figure.look.skin;
    Layer body("bodice", Chest);
    body.Fill(
        Mirrored(
            "M0 108 L20 110 C34 126 62 130 84 137 C120 145 134 162 130 196 C118 230 106 262 98 290 L0 320"),
        skin);
    body.Stroke("M-44 150 C-30 156 -16 156 -8 150", 2.6F, Lerp(skin, Color::FromRgb(0xA05A6A), 0.35F), 0.1F);
    body.Stroke("M44 150 C30 156 16 156 8 150", 2.6F, Lerp(skin, Color::FromRgb(0xA05A6A), 0.35F), 0.1F);
    body.Fill(Mirrored("M0 226 C20 196 70 190 104 204 L121 206 C114 254 94 302 86 352 C86 380 90 400 92 "
                       "414 C50 420 20 422 0 422"),
              Paint(Lerp(cloth.coat, White, 0.08F), cloth.coat, 210, 400));
    // The light is lowered from 214 to 284. It reaches 66 upward, so at 214 part of it would fall
    // on the bare skin.
    Round(body, "M118 206 C112 254 92 302 85 352 L64 356 C76 300 88 250 92 204Z", cloth.coat, {-46, 284});
    FoldBoth(body, "M22 214 C30 260 36 310 38 356 M62 206 C62 260 62 310 64 356", cloth.coat, 2.4F);
    for (const Vec2 spark : {Vec2{-74, 236}, Vec2{-48, 268}, Vec2{-26, 240}, Vec2{-60, 312}, Vec2{18, 262},
                             Vec2{46, 238}, Vec2{76, 262}, Vec2{50, 320}, Vec2{12, 330}, Vec2{-22, 336}})
        body.Fill(Ellipse(spark, {1.8F, 1.8F}, 8), White.WithAlpha(0.8F));
    body.Stroke("M-116 206 C-70 188 -22 196 0 226 C22 196 70 188 116 206", 6, cloth.accent, 0.8F);
    body.Fill(Mirrored("M0 364 L88 358 C86 376 88 392 90 406 L0 412"), cloth.accent);
    FoldBoth(body, "M88 392 C60 398 40 398 20 394", cloth.accent);
    body.Stroke("M-88 374 C-40 382 40 382 88 374", 2.4F, Lerp(cloth.accent, White, 0.5F), 0.4F);
    Turn(figure, body);
    figure.Add(body);
    DrawNeck(figure);

    Layer necklace("necklace", Chest);
    necklace.Stroke("M-33 124 C-18 146 18 146 33 124", 3.4F, Gold, 0.6F);
    necklace.Fill("M0 138 L8 149 L0 162 L-8 149Z", Mint);
    Turn(figure, necklace);
    figure.Add(necklace);
}

void DrawCoat(Figure& figure, const Cloth& cloth)
{
    Layer coat("coat", Chest);
    coat.Fill(
        Mirrored("M0 108 L20 110 C34 126 64 130 94 140 C123 147 134 164 131 194 C121 260 106 310 102 360 "
                 "C104 440 122 540 138 640 C100 656 40 660 0 660"),
        Paint(cloth.coat, Dark(cloth.coat, 0.12F), 300, 650));
    Round(coat,
          "M125 212 C118 266 105 312 102 360 C104 440 122 540 138 640 L104 650 C92 540 74 440 76 360 C84 "
          "300 110 258 125 212Z",
          cloth.coat);
    FoldBoth(coat,
             "M108 206 C98 224 88 232 74 236 M98 334 C84 346 68 350 54 346 M84 400 C88 480 96 560 104 640 "
             "M48 396 C50 480 54 560 58 648",
             cloth.coat);
    coat.FillBoth("M26 112 C60 118 84 138 92 160 L54 214 C46 180 34 150 12 130Z",
                  Shaded(cloth.coat, 0.3F).WithAlpha(0.6F));
    coat.FillBoth("M28 108 C60 114 82 132 90 152 L54 202 C46 172 34 146 12 126Z",
                  Paint(Lerp(cloth.coat, White, 0.5F), cloth.coat, 110, 200));
    coat.Stroke("M10 190 C12 340 14 500 16 656", 3, Dark(cloth.coat, 0.3F), 0.7F);
    for (const float y : {236.0F, 306.0F, 376.0F, 446.0F}) {
        Button(coat, {36, y}, 7.5F, cloth.accent);
        Button(coat, {-14, y}, 7.5F, cloth.accent);
    }
    coat.Fill(Mirrored("M0 366 L102 358 L103 380 L0 388"), cloth.trim);
    coat.FillBoth("M52 430 L104 420 L106 432 L52 442Z", cloth.trim);
    // The belt lies above 420 and keeps still; only the lower part of the coat swings, by 16 at
    // its hem.
    Swing(figure, coat, "ParamPhysicsB", 420, 240, 16);
    Turn(figure, coat);
    figure.Add(coat);

    Layer scarf("scarf", Chest);
    // The hanging end and its fringe come first, so that the loop round the neck covers the place
    // where they begin.
    scarf.Fill("M14 150 L56 148 L66 290 L26 296Z", Dark(cloth.accent, 0.16F));
    for (const float x : {32.0F, 44.0F, 56.0F})
        scarf.Stroke(Outline{{x, 286}, {x + 1, 298}, {x + 1, 308}}, 5, Dark(cloth.accent, 0.16F), 0.8F);
    scarf.Fill("M-62 128 C-44 106 44 106 62 128 C64 150 50 170 24 176 C0 182 -34 178 -54 162 C-62 152 -64 "
               "140 -62 128Z",
               cloth.accent);
    for (const float x : {-44.0F, -30.0F, 34.0F, 48.0F})
        scarf.Stroke(Outline{{x, 122}, {x * 1.04F, 140}, {x * 0.86F, 160}}, 2.6F,
                     Shaded(cloth.accent, 0.5F).WithAlpha(0.4F), 0.1F);
    scarf.Stroke("M-56 138 C-30 156 26 158 58 136", 4, Lerp(cloth.accent, White, 0.3F), 0.2F);
    scarf.Stroke("M-44 160 C-20 168 10 168 36 162", 3, Dark(cloth.accent, 0.25F), 0.2F);
    Swing(figure, scarf, "ParamPhysicsA", 170, 130, 9);
    Turn(figure, scarf, 54);
    figure.Add(scarf);
}

} // namespace

// Trousers decide before the costume does: evening dress with trousers gets a jacket, not a gown
// and a bodice. A coat goes over whichever piece already covers the hips.
void DrawBody(Figure& figure)
{
    const Cloth cloth = ClothOf(figure.look, figure.costume);
    const bool isTrousers = figure.look.bottom == Bottom::Trousers;
    DrawLegs(figure, cloth);
    if (isTrousers) {
        Layer belt("hips", Hips);
        belt.Fill(Mirrored("M0 420 L86 420 C90 450 96 480 97 520 L40 560 L0 540"), cloth.below);
        figure.Add(belt);
    } else if (figure.costume == Costume::Evening) {
        DrawGown(figure, cloth);
    } else if (figure.look.bottom == Bottom::Skirt) {
        DrawSkirt(figure, cloth);
    } else {
        DrawShorts(figure, cloth);
    }
    if (figure.costume == Costume::Coat) {
        // Drawn before the coat, while the other branches draw it after the trunk, because the
        // coat's collar and scarf lie over it.
        DrawNeck(figure);
        DrawCoat(figure, cloth);
    } else if (figure.costume == Costume::Evening && !isTrousers) {
        // This condition has to match the one that leads to DrawGown above, or a gown would be
        // given a jacket.
        DrawBodice(figure, cloth);
    } else {
        DrawJacket(figure, cloth);
    }
}

} // namespace cast
