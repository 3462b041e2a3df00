#include "tools/cast/Parts.h"

namespace cast {

namespace {

using engine::Lerp;

/// A body that turns: its middle lies further in front than its sides.
void Turn(const Figure& figure, Layer& layer, float depth = 46)
{
    for (const float side : {1.0F, -1.0F}) {
        layer.Bend({figure.At("ParamBodyAngleX", 10 * side)}, [=](Vec2 p) {
            const float part = std::clamp(p.x / 140, -1.0F, 1.0F);
            return Vec2{p.x * 0.965F + side * depth * 0.34F * std::sqrt(1 - part * part), p.y};
        });
    }
}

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

// Legs.

constexpr std::string_view Leg = "M4 470 L94 470 C98 570 86 650 76 730 C82 800 76 870 64 984 L34 984 "
                                 "C24 880 20 810 22 736 C14 660 4 580 4 470Z";
constexpr std::string_view TrouserLeg =
    "M0 462 L100 462 C104 570 98 680 92 780 C90 860 88 930 86 990 L26 990 "
    "C22 900 16 780 10 640 L0 560Z";
constexpr std::string_view Shoe =
    "M28 974 L70 974 C74 992 92 1002 94 1018 C92 1026 34 1026 26 1020 C24 1004 26 988 28 974Z";

void DrawLegs(Figure& figure, const Cloth& cloth)
{
    const Color skin = figure.look.skin;
    const bool isEvening = figure.costume == Costume::Evening;
    Layer legs("legs", Ground);
    if (figure.look.bottom == Bottom::Trousers) {
        legs.FillBoth(Shoe, cloth.shoes);
        legs.FillBoth(TrouserLeg, Paint(cloth.below, Dark(cloth.below, 0.3F), 500, 980));
        for (const float side : {1.0F, -1.0F})
            legs.Stroke(Outline{{side * 56, 520}, {side * 55, 640}, {side * 54, 780}, {side * 56, 980}}, 2.4F,
                        Lerp(cloth.below, White, 0.16F), 0.4F);
    } else if (isEvening) {
        legs.FillBoth(Shoe, cloth.shoes); // The gown hides the rest.
    } else {
        legs.FillBoth(Leg, Paint(Dark(skin, 0.12F), skin, 560, 680));
        const Color socks = figure.costume == Costume::Coat       ? cloth.shoes
                            : figure.look.bottom == Bottom::Skirt ? Dark(figure.look.theme, 0.74F)
                                                                  : Paper;
        legs.FillBoth("M20 748 L80 748 C82 810 76 880 65 984 L33 984 C24 890 19 810 20 748Z", socks);
        legs.FillBoth("M20 748 L80 748 L81 762 L20 762Z", cloth.accent);
        legs.FillBoth(Shoe, cloth.shoes);
    }
    legs.FillBoth("M30 1014 L92 1014 C94 1026 34 1028 27 1021Z", Dark(cloth.shoes, 0.5F));
    figure.Add(legs);
}

// What covers the hips.

void DrawSkirt(Figure& figure, const Cloth& cloth)
{
    Layer skirt("skirt", Hips);
    skirt.Fill(Mirrored("M0 420 L86 420 C104 500 124 570 138 632 C100 646 40 650 0 650"),
               Paint(cloth.below, Dark(cloth.below, 0.25F), 430, 650));
    const Color fold = Lerp(cloth.below, White, 0.14F);
    for (const float x : {-0.78F, -0.46F, -0.15F, 0.15F, 0.46F, 0.78F})
        skirt.Stroke(Outline{{x * 84, 440}, {x * 106, 540}, {x * 132, 640}}, 3.4F, fold, 0.2F);
    skirt.Stroke("M-133 620 C-90 636 90 636 133 620", 7, cloth.accent, 0.9F);
    Swing(figure, skirt, "ParamPhysicsB", 440, 200, 22);
    Turn(figure, skirt, 20);
    figure.Add(skirt);
}

void DrawShorts(Figure& figure, const Cloth& cloth)
{
    Layer shorts("shorts", Hips);
    shorts.Fill(Mirrored("M0 420 L88 420 C102 470 108 540 110 600 L14 606 L6 540 L0 536"),
                Paint(cloth.below, Dark(cloth.below, 0.2F), 430, 600));
    shorts.FillBoth("M14 592 L110 586 L110 602 L14 608Z", cloth.accent);
    Turn(figure, shorts, 20);
    figure.Add(shorts);
}

void DrawGown(Figure& figure, const Cloth& cloth)
{
    Layer gown("gown", Hips);
    gown.Fill(Mirrored("M0 392 L74 392 C92 470 132 700 168 962 C110 990 40 992 0 992"),
              Paint(cloth.below, Lerp(cloth.below, figure.look.theme, 0.75F), 520, 980));
    const Color fold = Lerp(cloth.below, White, 0.22F).WithAlpha(0.55F);
    for (const float x : {-0.8F, -0.42F, 0.1F, 0.5F, 0.84F})
        gown.Stroke(Outline{{x * 66, 420}, {x * 92, 620}, {x * 128, 820}, {x * 160, 974}}, 4, fold, 0.1F);
    for (int i = 0; i < 26; ++i) {
        const float part = static_cast<float>(i * 37 % 26) / 26;
        const float y = 560 + 410 * std::sqrt(static_cast<float>(i) / 26);
        const float size = 1.6F + static_cast<float>(i % 3);
        gown.Fill(Ellipse({(part * 2 - 1) * (y - 300) * 0.21F, y}, {size, size}, 8), White.WithAlpha(0.7F));
    }
    Swing(figure, gown, "ParamPhysicsB", 420, 560, 40);
    Turn(figure, gown, 20);
    figure.Add(gown);
}

// The trunk.

/// From the neck over the shoulder down to the waist and the hem.
constexpr std::string_view Trunk = "M0 108 L20 110 C34 126 62 130 84 137 C112 145 128 160 132 196 "
                                   "C122 252 100 300 90 352 C86 390 92 430 100 468 C60 476 20 478 0 478";

void DrawNeck(Figure& figure)
{
    const Color shade = Lerp(figure.look.skin, Color::FromRgb(0xA05A6A), 0.34F);
    Layer neck("neck", Chest);
    neck.Fill("M-21 60 L21 60 C20 90 22 104 34 122 C16 150 -16 150 -34 122 C-22 104 -20 90 -21 60Z",
              Paint(shade, Lerp(figure.look.skin, shade, 0.3F), 60, 146));
    for (const float side : {1.0F, -1.0F}) {
        neck.Bend({figure.At("ParamAngleX", 30 * side)}, [side](Vec2 p) {
            return Vec2{p.x + side * 7 * std::clamp((124 - p.y) / 60, 0.0F, 1.0F), p.y};
        });
    }
    Turn(figure, neck, 20);
    figure.Add(neck);
}

/// Jacket, shirt and tie.
void DrawJacket(Figure& figure, const Cloth& cloth)
{
    const bool isEvening = figure.costume == Costume::Evening;
    Layer jacket("jacket", Chest);
    jacket.Fill(Mirrored(Trunk), Paint(cloth.coat, Dark(cloth.coat, 0.14F), 260, 470));
    jacket.Fill("M-37 112 L0 262 L37 112 C18 134 -18 134 -37 112Z",
                Paint(Paper, Color::FromRgb(0xD8D2EE), 150, 250));
    const Color satin = isEvening ? Lerp(cloth.coat, figure.look.theme, 0.5F) : cloth.trim;
    jacket.FillBoth("M36 108 L62 126 L74 168 L54 174 L60 190 L0 282 L0 262Z", satin);
    jacket.Stroke("M0 276 C1 340 1 400 2 474", 2.6F, Dark(cloth.coat, 0.42F), 0.6F);
    for (const float y : {306.0F, 350.0F})
        jacket.Fill(Ellipse({9, y}, {4.6F, 4.6F}, 12), isEvening ? Gold : cloth.accent);
    jacket.Fill("M50 226 L82 220 L82 228 L50 234Z", Dark(cloth.coat, 0.35F));
    jacket.Fill("M56 225 L62 210 L69 222 L76 212 L78 221Z", isEvening ? White : cloth.accent);
    jacket.FillBoth("M52 398 L90 390 L90 398 L52 406Z", Dark(cloth.coat, 0.35F));
    Turn(figure, jacket);
    figure.Add(jacket);
    DrawNeck(figure);

    Layer tie("tie", Chest);
    if (isEvening) {
        tie.FillBoth("M0 138 L26 126 C30 138 30 146 26 156 L0 144Z", figure.look.theme);
        tie.Fill(Ellipse({0, 141}, {6, 7}, 14), Dark(figure.look.theme, 0.25F));
    } else if (figure.look.bottom == Bottom::Skirt) {
        tie.FillBoth("M0 140 L30 128 C35 142 34 154 28 166 L0 148Z", cloth.accent);
        tie.FillBoth("M2 146 L22 198 L10 204 L0 152Z", Lerp(cloth.accent, figure.look.theme, 0.3F));
        tie.Fill(Ellipse({0, 145}, {6.5F, 7.5F}, 14), Lerp(cloth.accent, figure.look.theme, 0.45F));
        Swing(figure, tie, "ParamPhysicsA", 140, 60, 6);
    } else {
        tie.Fill("M-9 134 L9 134 L7 150 L15 236 L0 256 L-15 236 L-7 150Z", cloth.accent);
        tie.Fill("M-9 134 L9 134 L7 150 L-7 150Z", Lerp(cloth.accent, figure.look.theme, 0.4F));
        tie.Stroke("M-11 196 L12 182", 5, Lerp(cloth.accent, figure.look.theme, 0.5F), 1);
        tie.Stroke("M-12 218 L13 204", 5, Lerp(cloth.accent, figure.look.theme, 0.5F), 1);
        Swing(figure, tie, "ParamPhysicsA", 140, 110, 9);
    }
    Turn(figure, tie, 54);
    figure.Add(tie);
}

/// Bare shoulders, a bodice and a sash.
void DrawBodice(Figure& figure, const Cloth& cloth)
{
    const Color skin = figure.look.skin;
    Layer body("bodice", Chest);
    body.Fill(
        Mirrored(
            "M0 108 L20 110 C34 126 62 130 84 137 C112 145 128 160 132 196 C122 240 108 270 102 300 L0 320"),
        skin);
    body.Stroke("M-44 150 C-30 156 -16 156 -8 150", 2.6F, Lerp(skin, Color::FromRgb(0xA05A6A), 0.35F), 0.1F);
    body.Stroke("M44 150 C30 156 16 156 8 150", 2.6F, Lerp(skin, Color::FromRgb(0xA05A6A), 0.35F), 0.1F);
    body.Fill(Mirrored("M0 226 C20 196 70 190 104 204 L118 206 C114 254 97 302 90 352 C88 380 90 400 92 414 "
                       "C50 420 20 422 0 422"),
              Paint(Lerp(cloth.coat, White, 0.08F), cloth.coat, 210, 400));
    body.Stroke("M-116 206 C-70 188 -22 196 0 226 C22 196 70 188 116 206", 6, cloth.accent, 0.8F);
    body.Fill(Mirrored("M0 364 L88 358 C86 376 88 392 90 406 L0 412"), cloth.accent);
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
        Mirrored("M0 108 L20 110 C34 126 64 130 94 140 C118 148 128 166 126 192 C120 260 106 310 102 360 "
                 "C104 440 122 540 138 640 C100 656 40 660 0 660"),
        Paint(cloth.coat, Dark(cloth.coat, 0.12F), 300, 650));
    coat.Stroke("M10 190 C12 340 14 500 16 656", 3, Dark(cloth.coat, 0.3F), 0.7F);
    for (const float y : {236.0F, 306.0F, 376.0F, 446.0F}) {
        coat.Fill(Ellipse({34, y}, {7.5F, 7.5F}, 16), cloth.accent);
        coat.Fill(Ellipse({-12, y}, {7.5F, 7.5F}, 16), cloth.accent);
        coat.Fill(Ellipse({32.5F, y - 2}, {2.6F, 2.6F}, 10), White.WithAlpha(0.6F));
        coat.Fill(Ellipse({-13.5F, y - 2}, {2.6F, 2.6F}, 10), White.WithAlpha(0.6F));
    }
    coat.Fill(Mirrored("M0 366 L102 358 L103 380 L0 388"), cloth.trim);
    coat.FillBoth("M52 430 L104 420 L106 432 L52 442Z", cloth.trim);
    Swing(figure, coat, "ParamPhysicsB", 420, 240, 16);
    Turn(figure, coat);
    figure.Add(coat);

    Layer scarf("scarf", Chest);
    scarf.Fill("M14 150 L56 148 L66 290 L26 296Z", Dark(cloth.accent, 0.16F));
    for (const float x : {32.0F, 44.0F, 56.0F})
        scarf.Stroke(Outline{{x, 286}, {x + 1, 298}, {x + 1, 308}}, 5, Dark(cloth.accent, 0.16F), 0.8F);
    scarf.Fill("M-62 128 C-44 106 44 106 62 128 C64 150 50 170 24 176 C0 182 -34 178 -54 162 C-62 152 -64 "
               "140 -62 128Z",
               cloth.accent);
    scarf.Stroke("M-56 138 C-30 156 26 158 58 136", 4, Lerp(cloth.accent, White, 0.3F), 0.2F);
    scarf.Stroke("M-44 160 C-20 168 10 168 36 162", 3, Dark(cloth.accent, 0.25F), 0.2F);
    Swing(figure, scarf, "ParamPhysicsA", 170, 130, 9);
    Turn(figure, scarf, 54);
    figure.Add(scarf);
}

// Arms, hanging; `side` is 1 for the character's left.

constexpr std::string_view UpperArm = "M76 184 C80 158 106 150 120 163 C133 178 139 208 139 246 L138 300 "
                                      "C138 324 100 324 100 300 C96 262 84 222 76 184Z";
constexpr std::string_view Forearm = "M100 300 C100 278 138 278 138 300 C140 344 134 384 130 420 L106 420 "
                                     "C102 384 99 344 100 300Z";
constexpr std::string_view Hand = "M107 414 L129 414 C136 430 137 448 131 466 C126 480 112 480 108 466 "
                                  "C103 450 101 432 107 414Z";
constexpr std::string_view Thumb = "M107 420 C97 430 95 446 101 454 L110 446Z";

void DrawArm(Figure& figure, const Cloth& cloth, float side)
{
    const bool isBare = figure.costume == Costume::Evening && figure.look.bottom != Bottom::Trousers;
    const Color skin = figure.look.skin;
    const auto place = [side](std::string_view path) {
        return Moved(ReadPath(path).front(), [side](Vec2 p) { return Vec2{side * p.x, p.y}; });
    };
    const Color upperColor = isBare ? skin : cloth.coat;
    const float shade = isBare ? 0.05F : 0.12F;
    Layer upper("upper arm", side > 0 ? ArmL : ArmR);
    upper.Fill(place(UpperArm), Paint(upperColor, Dark(upperColor, shade), 190, 280));
    upper.Stroke(place("M80 196 C90 236 98 268 100 304"), 3, Dark(upperColor, 0.34F), 0.1F);

    // Long gloves go with bare arms.
    const Color lowerColor = isBare ? cloth.coat : Dark(cloth.coat, shade);
    Layer lower("forearm", side > 0 ? ForearmL : ForearmR);
    const Color hand = isBare ? cloth.coat : skin;
    lower.Fill(place(Thumb), Dark(hand, 0.08F));
    lower.Fill(place(Hand), hand);
    lower.Stroke(place("M114 452 C114 462 115 468 117 473"), 1.8F, Dark(hand, 0.3F), 0.1F);
    lower.Stroke(place("M122 452 C122 462 122 468 122 474"), 1.8F, Dark(hand, 0.3F), 0.1F);
    lower.Fill(place(Forearm), lowerColor);
    lower.Stroke(place("M101 312 C101 350 104 386 107 416"), 2.6F, Dark(lowerColor, 0.34F), 0.1F);
    if (!isBare) {
        lower.Fill(place("M104 414 L132 414 L131 425 L106 425Z"), Paper);
        lower.Fill(place("M102 396 L134 396 L132 415 L104 415Z"), cloth.trim);
    } else {
        lower.Stroke(place("M99 300 C108 306 130 306 139 300"), 4, cloth.accent, 0.8F);
    }
    figure.Add(upper);
    figure.Add(lower);
}

} // namespace

void DrawBody(Figure& figure)
{
    const Cloth cloth = ClothOf(figure.look, figure.costume);
    const bool isTrousers = figure.look.bottom == Bottom::Trousers;
    DrawLegs(figure, cloth);
    if (isTrousers) {
        Layer belt("hips", Hips);
        belt.Fill(Mirrored("M0 420 L92 420 C102 450 104 480 102 520 L40 560 L0 540"), cloth.below);
        figure.Add(belt);
    } else if (figure.costume == Costume::Evening) {
        DrawGown(figure, cloth);
    } else if (figure.look.bottom == Bottom::Skirt) {
        DrawSkirt(figure, cloth);
    } else {
        DrawShorts(figure, cloth);
    }
    if (figure.costume == Costume::Coat) {
        DrawNeck(figure);
        DrawCoat(figure, cloth);
    } else if (figure.costume == Costume::Evening && !isTrousers) {
        DrawBodice(figure, cloth);
    } else {
        DrawJacket(figure, cloth);
    }
}

void DrawArms(Figure& figure)
{
    const Cloth cloth = ClothOf(figure.look, figure.costume);
    DrawArm(figure, cloth, 1);
    DrawArm(figure, cloth, -1);
}

} // namespace cast
