/*
 * Draws small jointed characters, and things for them to hold, as SVG texts hung on bones, and
 * lists the animations that move them. DrawCharacter adds bones first, then slots from the back to
 * the front, then the animations that name both. MakeSkeleton finishes such a sketch into a file,
 * while SmallFigureSvg uses the same character for a still picture. Drawings have y growing
 * downwards, the face about (0, 0) and the axis at x = 0; limbs are drawn once for positive x and
 * mirrored for the other side. Pictures, slots and bones find each other by their names, so a
 * renaming has to reach the tracks too.
 */
#include "engine/core/Strings.h"
#include "tools/cast/Cloth.h"
#include "tools/cast/Hairdos.h"
#include "tools/cast/SkeletonSketch.h"
#include "tools/cast/Skeletons.h"

#include <algorithm>

namespace cast {

using engine::Color;
using engine::Lerp;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr float Ground = 258;
std::string Flipped(const std::string& svg)
{
    return "<g transform=\"scale(-1 1)\">" + svg + "</g>";
}
// Works for drawings beside the axis, which then appear on both sides. What lies across the axis
// would be painted twice.
std::string Mirror(const std::string& svg)
{
    return svg + Flipped(svg);
}

std::string PathOf(const Outline& outline)
{
    // The text is still empty at the first corner alone, so that one gets the M and the others an
    // L.
    std::string path;
    for (const Vec2& corner : outline)
        path += (path.empty() ? "M" : "L") + std::to_string(corner.x) + " " + std::to_string(corner.y);
    return path + "Z";
}

std::string Draw(const std::vector<HairPiece>& pieces)
{
    std::string svg;
    for (const HairPiece& piece : pieces) {
        const std::string path = PathOf(piece.outline);
        svg += Shape(path, piece.color);
        // An alpha of 0 means a piece without an outline. Later pieces cover earlier ones, their
        // lines included.
        if (piece.line.a > 0)
            svg += Stroke(path, piece.line, 3);
    }
    return svg;
}

// The face.

std::string FacePicture(const Look& look)
{
    const Color pink = Color::FromRgb(0xFF5F7F).WithAlpha(0.4F);
    std::string dots;
    // Of each outline in the look's dots the first corner alone counts; it sets the place, 5 units
    // further down.
    for (const Outline& dot : ReadPath(look.dots))
        dots += Disc(dot.front() + Vec2{0, 5}, {2.6F, 2.6F}, Lerp(look.skin, Color::FromRgb(0x6A2A30), 0.6F));
    // From back to front: the discs at the sides come first so that the face covers their inner
    // halves. Cheeks and brows are mirrored, but nose and dots are drawn once, as they need not be
    // symmetrical.
    return Mirror(Disc({67, 14}, {9, 15}, Lerp(look.skin, Color::FromRgb(0xA05A6A), 0.16F))) +
           Shape(FaceOf(look), look.skin) +
           Mirror(Disc({49, 47}, {15, 9}, pink) +
                  Stroke("M17 -35 Q32 -40 48 -30", Lerp(look.hair, Color::FromRgb(0x3A1030), 0.62F), 5.5F)) +
           Stroke(look.nose, Lerp(look.skin, Color::FromRgb(0x9A3A46), 0.6F), 3.2F) + dots;
}

/// Larger than life: it must be seen from afar.
std::string OpenEye(const Look& look)
{
    const Color night = Color::FromRgb(0x1A0830);
    const Color sun = Color::FromRgb(0xFFF8E0);
    const bool isMan = look.IsMan();
    // Moves the lids from their own space to the eye at x = 33 and stretches them by a fifth in
    // height.
    const auto place = [](Vec2 p) { return Vec2{33 + p.x, 7 + p.y * 1.2F}; };
    const std::vector<Outline> lids = ReadPath(look.lids);
    // 17 corners give 16 steps, and the loop over the lashes below counts on that number.
    const Outline upper = Moved(Evenly(lids.at(0), 17), place);
    const Outline lower = Moved(Evenly(lids.at(1), 17), place);
    Outline ball = upper;
    // The lower lid is added backwards without its two ends, which the upper lid already has: 17 +
    // 15 corners make a closed shape.
    ball.insert(ball.end(), lower.rbegin() + 1, lower.rend() - 1);
    // Cuts an ellipse to the opening between the lids, so the iris cannot stick out over the skin.
    // The opening has to be convex for Clipped.
    const auto disc = [&](Vec2 centre, Vec2 radius, const Color& color) {
        return Shape(PathOf(Clipped(Ellipse(centre, radius * (isMan ? 0.92F : 1.0F), 30), ball)), color);
    };
    // The lashes begin thinly: fringes hide the rest of some, and that must not frown.
    Outline lashes(upper.rbegin(), upper.rend());
    // The outline went back along the lid and now returns above it, offset across the lid. The
    // thickness grows from 0 at the inner end to its full 7.5, or 5.5 for a man, at the middle
    // corner and stays there.
    for (std::size_t i = 0; i < upper.size(); ++i) {
        const float t = static_cast<float>(i) / 16;
        const Vec2 way = upper[std::min<std::size_t>(i + 1, 16)] - upper[i ? i - 1 : 0];
        const Vec2 across = Vec2{way.y, -way.x} * (1 / way.Length());
        lashes.push_back(upper[i] + across * ((isMan ? 5.5F : 7.5F) * std::min(t * 2, 1.0F)));
    }
    // Two more corners beyond the outer end form the tip of the lashes, shorter for a man.
    lashes.push_back(upper.back() + (isMan ? Vec2{5, -2} : Vec2{11, -7}));
    lashes.push_back(upper.back() + (isMan ? Vec2{2, 2} : Vec2{4, 3}));
    // Painted from the back: the white, a dark disc, the iris, a light patch below, the pupil. The
    // lashes come last and cover the upper rim.
    return Shape(PathOf(ball), White) + disc({33, 4}, {17.5F, 27}, Lerp(look.eyes, night, 0.72F)) +
           disc({33, 14}, {14, 16}, look.eyes) + disc({33, 21}, {10, 8}, Lerp(look.eyes, sun, 0.5F)) +
           disc({33, 5}, {6.5F, 9.5F}, Lerp(look.eyes, night, 0.86F)) + Shape(PathOf(lashes), Line);
}
/// The light falls from one side.
std::string EyeLights()
{
    std::string lights;
    // Both eyes get the same offsets, so the large lights lie at x = 39 and -27. Mirroring would
    // put the second at -39, as if light came from two sides.
    for (const float side : {33.0F, -33.0F})
        lights += Disc({side + 6, -2}, {6.5F, 7.5F}, White) +
                  Disc({side - 6, 18}, {3.4F, 3.4F}, White.WithAlpha(0.95F));
    return lights;
}

void DrawFace(SkeletonSketch& sketch, const Look& look)
{
    // Shared by the three pictures of the eyes, as the next one is by those of the mouth, so that
    // a change of picture does not shift anything.
    const Rect eyes{-70, -38, 140, 82};
    const Rect mouth{-26, 46, 52, 34};
    const Color lip = Color::FromRgb(0x8A3A50);
    const Color inside = Color::FromRgb(0x9C3350);
    const Color tongue = Color::FromRgb(0xFF8FA8);
    // Slots made here are marked as part of the head, which matters for the skins that mirror head
    // and body separately.
    sketch.Slot("face", "Face", "face", true);
    sketch.Picture("face", "face", {-80, -96, 160, 196}, FacePicture(look));
    // "open" is what the slot shows until a track changes it. The names open, closed and smile are
    // those the tracks use after "eyes =".
    sketch.Slot("eyes", "Face", "open", true);
    sketch.Picture("eyes", "open", eyes, Mirror(OpenEye(look)) + EyeLights());
    sketch.Picture("eyes", "closed", eyes, Mirror(Stroke("M12 14 Q33 28 54 13", Line, 6.5F)));
    sketch.Picture("eyes", "smile", eyes, Mirror(Stroke("M11 18 Q33 -10 55 18", Line, 6.5F)));
    sketch.Slot("mouth", "Face", "smile", true);
    sketch.Picture("mouth", "smile", mouth, Stroke("M-11 58 Q0 67 11 58", lip, 4.6F));
    sketch.Picture("mouth", "small", mouth, Disc({0, 63}, {6, 7}, inside));
    // The tongue is painted after the inside of the mouth and stays within its outline.
    sketch.Picture("mouth", "open", mouth,
                   Shape("M-17 54 Q0 59 17 54 Q14 78 0 78 Q-14 78 -17 54Z", inside) +
                       Shape("M-9 70 Q0 64 9 70 Q5 77 0 77 Q-5 77 -9 70Z", tongue));
}

void DrawHair(SkeletonSketch& sketch, const Look& look)
{
    // Hangs on Head rather than Face, so the face can slide beneath the hair when the head seems
    // to turn.
    sketch.Slot("hair", "Head", "hair", true);
    sketch.Picture("hair", "hair", {-170, -204, 340, 400}, Draw(SmallHairInFront(look)));
}

void DrawAccessory(SkeletonSketch& sketch, const Look& look)
{
    const Color light = Lerp(look.theme, White, 0.5F);
    std::string svg;
    switch (look.accessory) {
    case Accessory::Glasses:
        svg = Mirror("<circle cx=\"33\" cy=\"10\" r=\"27\" fill=\"#fff\" fill-opacity=\"0.12\" stroke=\"" +
                     Hex(Line) + "\" stroke-width=\"5.5\"/>") +
              Stroke("M-6 6 Q0 2 6 6", Line, 5.5F);
        break;
    case Accessory::Headphones:
        svg = Stroke("M-101 -4 C-108 -96 -64 -149 0 -149 C64 -149 108 -96 101 -4", light, 13) +
              Mirror(Disc({101, 8}, {16, 30}, Dark(light, 0.25F)) + Disc({105, 8}, {12, 26}, light) +
                     Disc({107, 8}, {6, 14}, look.theme));
        break;
    case Accessory::Earring:
        svg = Shape(Earring, Mint);
        break;
    case Accessory::Star:
        svg = Shape(Star, Gold);
        break;
    case Accessory::None:
        // Leaves before a slot is made, so a character without an accessory has no such slot.
        return;
    }
    // Glasses go with the face, while the other accessories stay with the head. The slot comes
    // after the hair and so lies in front of it.
    sketch.Slot("accessory", look.accessory == Accessory::Glasses ? "Face" : "Head", "accessory", true);
    sketch.Picture("accessory", "accessory", {-124, -176, 248, 250}, svg);
}

// The body.

std::string Torso(const Look& look, Costume costume, const Cloth& cloth)
{
    const bool isTrousers = look.bottom == Bottom::Trousers;
    // Also reaches the jacket of an evening suit: Evening with trousers passes the branch for the
    // dress below and gets gold edges here.
    const Color edge = costume == Costume::Evening ? Gold : Lerp(cloth.accent, White, 0.55F);
    const Color shade = Shaded(cloth.coat, 0.4F).WithAlpha(0.5F);
    // With a skirt a bow, made from one mirrored half and a knot; with other clothes a long tie in
    // one piece.
    const std::string tie =
        look.bottom == Bottom::Skirt
            ? Mirror(
                  Shape("M0 104 C8 92 20 90 25 94 C28 102 27 112 23 118 C14 118 6 112 0 108Z", cloth.accent) +
                  Shape("M0 106 C4 118 8 126 14 136 L6 140 C3 128 1 118 0 108Z", cloth.accent)) +
                  Disc({0, 106}, {5, 6}, Dark(cloth.accent, 0.2F))
            : Shape("M-7 96 L7 96 L5 106 L9 134 L0 144 L-9 134 L-5 106Z", cloth.accent) +
                  Stroke("M-5 106 L5 106", Dark(cloth.accent, 0.25F), 2.5F);
    // Layers from back to front: coat, shade at the sides, shirt, lapels with their edges, collar,
    // then the tie over them, and last the button and the badge. The badge is not mirrored and
    // stays on one side.
    const std::string jacket =
        Shape("M-30 86 C-54 88 -56 130 -57 190 L57 190 C56 130 54 88 30 86Z", cloth.coat) +
        Mirror(Shape("M57 190 C56 130 54 88 30 86 C42 110 44 150 42 190Z", shade)) +
        Shape("M-20 84 L0 146 L20 84Z", White) +
        Mirror(Shape("M18 84 L38 92 L44 114 L33 117 L37 126 L0 158 L0 146Z", cloth.trim) +
               Stroke("M39 93 L44 114 L33 117 L37 126 L1 157", edge, 3)) +
        Mirror(Shape("M14 82 C22 86 27 92 28 98 L12 112 L2 96Z", White)) + tie +
        Disc({4, 170}, {3.6F, 3.6F}, Gold) +
        Shape("M30 140 L33 147 L40 148 L35 153 L36 160 L30 156 L24 160 L25 153 L20 148 L27 147Z", Gold);
    // A coat replaces everything else, whatever is worn below, so this case has to come before the
    // others.
    if (costume == Costume::Coat)
        return Shape("M-30 86 C-52 92 -58 150 -72 222 L72 222 C58 150 52 92 30 86Z", cloth.coat) +
               Mirror(Disc({12, 142}, {5, 5}, cloth.accent) + Disc({12, 170}, {5, 5}, cloth.accent)) +
               Shape("M10 104 L34 102 L38 160 L18 162Z", Dark(cloth.accent, 0.15F)) +
               Shape("M-44 90 C-20 80 20 80 44 90 C46 110 20 120 0 120 C-20 120 -46 110 -44 90Z",
                     cloth.accent);
    // The dress: skin at the shoulders first, then the skirt, then the bodice from y = 108 to 172,
    // which covers the seam where the skirt begins at 168.
    if (costume == Costume::Evening && !isTrousers)
        return Shape("M-30 86 C-48 90 -50 110 -50 130 L50 130 C50 110 48 90 30 86Z", look.skin) +
               Shape(
                   "M-48 168 L48 168 C62 196 78 222 86 246 C50 254 -50 254 -86 246 C-78 222 -62 196 -48 168Z",
                   Lerp(cloth.below, look.theme, 0.35F)) +
               Shape("M-50 122 Q-24 108 0 122 Q24 108 50 122 L50 172 L-50 172Z", cloth.coat) +
               Shape("M-50 158 L50 158 L50 172 L-50 172Z", cloth.accent) +
               Shape("M0 98 L6 106 L0 115 L-6 106Z", Mint);
    // The jacket is added after the skirt. It reaches down to 190 and the skirt begins at 176, so
    // the waist has no gap.
    if (look.bottom == Bottom::Skirt)
        return Shape(
                   "M-54 176 L54 176 C62 192 70 206 74 220 C40 228 -40 228 -74 220 C-70 206 -62 192 -54 176Z",
                   cloth.below) +
               Stroke("M-71 212 C-40 220 40 220 71 212", cloth.accent, 4) + jacket;
    // Trousers and shorts share this piece, which also begins beneath the jacket, at 180.
    return Shape("M-55 180 L55 180 L56 208 L4 210 L0 202 L-4 210 L-56 208Z", cloth.below) + jacket;
}

std::string Leg(const Look& look, Costume costume, const Cloth& cloth)
{
    const bool isTrousers = look.bottom == Bottom::Trousers;
    const Color upper = isTrousers ? cloth.below : look.skin;
    // The first match counts: trousers have one colour all the way down, a coat goes with high
    // boots in the colour of the shoes, shorts with light socks, and the rest with dark stockings.
    const Color lower = isTrousers                      ? cloth.below
                        : costume == Costume::Coat      ? cloth.shoes
                        : look.bottom == Bottom::Shorts ? Paper
                                                        : Dark(look.theme, 0.74F);
    // Each part overlaps the one above: the lower leg covers the upper from 222, the shoe the
    // lower from 242. The sole ends at 257, just above the ground at 258.
    return Shape("M8 186 L42 186 L40 246 L12 246Z", upper) +
           Shape("M10 222 L41 222 L40 246 L12 246Z", lower) +
           Shape("M9 242 L42 242 C52 246 54 256 50 257 L9 257Z", cloth.shoes);
}

/// Narrow at the shoulder, where it has no edge: there it is one with the body.
std::string Arm(const Look& look, Costume costume, const Cloth& cloth)
{
    // Bare arms swap the two materials: skin where the sleeve would be, and the colour of the coat
    // on the hand.
    const bool isBare = costume == Costume::Evening && look.bottom != Bottom::Trousers;
    const Color skinEdge = Lerp(look.skin, Color::FromRgb(0xA05A6A), 0.45F);
    const Color clothEdge = Shaded(cloth.coat, 0.55F);
    const Color sleeve = isBare ? look.skin : cloth.coat;
    const Color sleeveEdge = isBare ? skinEdge : clothEdge;
    const Color hand = isBare ? cloth.coat : look.skin; // Bare arms wear gloves.
    const Color handEdge = isBare ? clothEdge : skinEdge;
    // The larger disc leaves a rim of 2 units around the hand. The disc at (46, 112) lies on the
    // pivot of the arm, so the shoulder stays round at any angle. The cuff comes last and hides
    // where sleeve and hand meet.
    return Disc({68, 172}, {13.5F, 14.5F}, handEdge) + Disc({68, 172}, {11.5F, 12.5F}, hand) +
           Disc({46, 112}, {10.5F, 10.5F}, sleeve) +
           Shape("M36.5 116 L55.5 107 C64 118 73 134 79 151 L52 163 C47 150 40 132 36.5 116Z", sleeve) +
           Stroke("M58 111 C66 122 74 137 79 151", sleeveEdge, 2.5F) +
           Stroke("M39 126 C42 138 47 150 52 163", sleeveEdge, 2.5F) +
           Stroke("M54 161 L78 151", isBare ? cloth.coat : cloth.trim, 8);
}

void DrawBody(SkeletonSketch& sketch, const Look& look, Costume costume)
{
    const Cloth cloth = ClothOf(look, costume);
    const std::string leg = Leg(look, costume, cloth);
    // Legs come before the body, which hides their tops when they swing.
    sketch.Slot("leg right", "LegR", "leg");
    // The rectangle is the mirror image of the left one: 4 to 58 becomes -58 to -4. A change to
    // one has to be made in the other.
    sketch.Picture("leg right", "leg", {-58, 180, 54, 80}, Flipped(leg));
    sketch.Slot("leg left", "LegL", "leg");
    sketch.Picture("leg left", "leg", {4, 180, 54, 80}, leg);
    sketch.Slot("body", "Body", "body");
    sketch.Picture("body", "body", {-90, 78, 180, 180}, Torso(look, costume, cloth));
}

/// In front of the head, so that raised hands are seen.
void DrawArms(SkeletonSketch& sketch, const Look& look, Costume costume)
{
    const std::string arm = Arm(look, costume, ClothOf(look, costume));
    // As with the legs, the two rectangles mirror each other: 24 to 88 and -88 to -24.
    sketch.Slot("arm right", "ArmR", "arm");
    sketch.Picture("arm right", "arm", {-88, 92, 64, 98}, Flipped(arm));
    sketch.Slot("arm left", "ArmL", "arm");
    sketch.Picture("arm left", "arm", {24, 92, 64, 98}, arm);
}

// Each parent is added before its children. Move stands between root and the figure, so the tracks
// can shift or lift the whole character without touching the root. Names with L are at positive x,
// on the viewer's right.
void AddBones(SkeletonSketch& sketch)
{
    sketch.Bone("root", "", {0, Ground});
    sketch.Bone("Move", "root", {0, Ground});
    sketch.Bone("LegL", "Move", {24, 192});
    sketch.Bone("LegR", "Move", {-24, 192});
    sketch.Bone("Body", "Move", {0, 196});
    sketch.Bone("Head", "Body", {0, 94});
    sketch.Bone("Face", "Head", {0, 0}); // To one side, and the head has turned.
    sketch.Bone("HairBehind", "Head", {0, -20});
    sketch.Bone("ArmL", "Body", {46, 112});
    sketch.Bone("ArmR", "Body", {-46, 112});
    // Held things hang from the arms near the middle of the hands, so they follow each gesture. A
    // belongs to the right arm and B to the left.
    sketch.Bone("HandAccessory_A", "ArmR", {-67, 174}, 90);
    sketch.Bone("HandAccessory_B", "ArmL", {67, 174}, 90);
}

// One animation: its name, its length in the unit of the times in its tracks, and the tracks as
// text, one to a line, in the notation of SkeletonSketch::Animation.
struct Row
{
    std::string_view name;
    float length;
    std::string_view tracks;
};
// Each bone track ends at the row's length with the value it began with, so that a repeat does not
// jump; changed lengths or keys have to keep this. Arms and legs turn with opposite signs on the
// two sides: in Laugh, 22 for ArmL and -22 for ArmR are the same gesture.
constexpr Row Animations[] = {
    {"None", 0.1F, ""},
    // Half of the time it begins anew here; then comes a look around and a hop.
    {"Idle_Loop", 8, R"(
        Body.scaleY  0: 1; 1: 1.025; 2: 1; 3: 1.025; 4: 1; 5: 1.025; 6: 1; 7: 1.02; 8: 1
        Head.angle   0: 0; 1: 1.6; 2: 0; 3: -1.6; 4: 0; 4.6: 7; 5.4: 7; 6: -6; 6.6: -6; 7.2: 0; 8: 0
        HairBehind.angle 0: 0; 1.2: -1.4; 2.2: 0; 3.2: 1.4; 4.2: 0; 4.8: -4; 5.5: 0; 6.2: 4; 7: 0; 8: 0
        ArmL.angle   0: 0; 1: 3; 2: 0; 3: 3; 4: 0; 5: 3; 6: 0; 8: 0
        ArmR.angle   0: 0; 1: -3; 2: 0; 3: -3; 4: 0; 5: -3; 6: 0; 8: 0
        Move.y       0: 0; 7: 0; 7.2: 160 OutQuad; 7.4: 0 InQuad; 8: 0
        eyes = 0 open; 2.4 closed; 2.52 open; 5.1 closed; 5.22 open; 7.05 smile; 7.7 open
        ! 4 idle_loop)"},
    {"Walk", 0.8F, R"(
        LegL.angle   0: 26; 0.4: -26; 0.8: 26
        LegR.angle   0: -26; 0.4: 26; 0.8: -26
        ArmL.angle   0: -20; 0.4: 32; 0.8: -20
        ArmR.angle   0: -32; 0.4: 20; 0.8: -32
        Move.y       0: 0; 0.2: 70; 0.4: 0; 0.6: 70; 0.8: 0
        Body.angle   0: 2; 0.4: -2; 0.8: 2
        Head.angle   0: -2; 0.4: 2; 0.8: -2
        HairBehind.angle 0: 3; 0.2: -2; 0.4: -3; 0.6: 2; 0.8: 3
        ! 0.02 se_step_01
        ! 0.4 se_step_02)"},
    {"Run", 0.5F, R"(
        LegL.angle   0: 42; 0.25: -42; 0.5: 42
        LegR.angle   0: -42; 0.25: 42; 0.5: -42
        ArmL.angle   0: 0; 0.25: 70; 0.5: 0
        ArmR.angle   0: -70; 0.25: 0; 0.5: -70
        Move.y       0: 0; 0.125: 130; 0.25: 0; 0.375: 130; 0.5: 0
        Body.angle   0: -7; 0.5: -7
        HairBehind.angle 0: 8; 0.125: 2; 0.25: 8; 0.375: 2; 0.5: 8
        ! 0.02 se_run_01
        ! 0.25 se_run_02)"},
    {"Wave", 2, R"(
        ArmL.angle   0: 0; 0.3: 126; 0.55: 112; 0.8: 126; 1.05: 112; 1.3: 126; 1.55: 120; 2: 0
        Head.angle   0: 0; 0.4: -6; 1.5: -6; 2: 0
        Body.angle   0: 0; 0.4: -3; 1.5: -3; 2: 0
        Body.scaleY  0: 1; 0.3: 1.04; 0.6: 1; 2: 1
        eyes = 0 open; 0.4 smile; 1.6 open
        mouth = 0 smile; 0.3 open; 1.7 smile)"},
    {"Talk", 2.4F, R"(
        ArmR.angle   0: 0; 0.4: -66; 0.9: -48; 1.4: -70; 2: -10; 2.4: 0
        Head.angle   0: 0; 0.5: 4; 1.1: -3; 1.7: 4; 2.4: 0
        Body.scaleY  0: 1; 0.6: 1.02; 1.2: 1; 1.8: 1.02; 2.4: 1
        eyes = 0 open; 1.5 closed; 1.62 open
        mouth = 0 open; 0.15 small; 0.3 open; 0.5 smile; 0.65 open; 0.8 small; 1 open; 1.2 smile; 1.5 open; 1.7 small; 1.85 open; 2.05 smile)"},
    {"Laugh", 1.2F, R"(
        Body.y       0: 0; 0.1: 40; 0.2: 0; 0.3: 40; 0.4: 0; 0.5: 40; 0.6: 0; 0.7: 30; 0.8: 0; 1.2: 0
        Head.angle   0: 0; 0.3: 8; 0.8: 6; 1.2: 0
        ArmL.angle   0: 0; 0.2: 22; 1: 22; 1.2: 0
        ArmR.angle   0: 0; 0.2: -22; 1: -22; 1.2: 0
        eyes = 0 smile
        mouth = 0 open)"},
    {"Work", 1, R"(
        ArmL.angle   0: 30; 0.35: 112; 0.5: 34 InQuad; 1: 30
        ArmR.angle   0: -74; 0.35: -52; 0.5: -76; 1: -74
        Body.angle   0: 0; 0.35: 4; 0.5: -5 InQuad; 1: 0
        Head.angle   0: 3; 0.5: -3; 1: 3
        mouth = 0 small
        ! 0.5 se_work_01)"},
    {"Ride", 1.6F, R"(
        LegL.angle   0: 52; 1.6: 52
        LegR.angle   0: -52; 1.6: -52
        ArmL.angle   0: 58; 0.8: 66; 1.6: 58
        ArmR.angle   0: -58; 0.8: -66; 1.6: -58
        Move.y       0: -200; 0.4: -140; 0.8: -200; 1.2: -140; 1.6: -200
        Head.angle   0: 4; 0.8: -4; 1.6: 4
        HairBehind.angle 0: -4; 0.4: 4; 0.8: -4; 1.2: 4; 1.6: -4
        eyes = 0 smile
        mouth = 0 open)"},
    {"Dance_Loop", 2, R"(
        Move.x       0: -80; 0.5: 80; 1: -80; 1.5: 80; 2: -80
        Move.y       0: 0; 0.25: 140; 0.5: 0; 0.75: 140; 1: 0; 1.25: 140; 1.5: 0; 1.75: 140; 2: 0
        Body.angle   0: 7; 0.5: -7; 1: 7; 1.5: -7; 2: 7
        Head.angle   0: -8; 0.5: 8; 1: -8; 1.5: 8; 2: -8
        HairBehind.angle 0: 5; 0.5: -5; 1: 5; 1.5: -5; 2: 5
        ArmL.angle   0: 30; 0.5: 128; 1: 30; 1.5: 128; 2: 30
        ArmR.angle   0: -128; 0.5: -30; 1: -128; 1.5: -30; 2: -128
        LegL.angle   0: 0; 0.5: 16; 1: 0; 1.5: 16; 2: 0
        LegR.angle   0: -16; 0.5: 0; 1: -16; 1.5: 0; 2: -16
        eyes = 0 open; 1 smile
        mouth = 0 open)"},
    // Glad with others; whoever has something of his own to be glad about jumps.
    {"Cheer_Loop", 2.4F, R"(
        Body.scaleY  0: 1; 0.3: 1.03; 0.6: 0.98; 0.9: 1.03; 1.2: 1; 1.8: 1.02; 2.4: 1
        Move.y       0: 0; 0.3: 90 OutQuad; 0.6: 0 InQuad; 0.9: 90 OutQuad; 1.2: 0 InQuad; 2.4: 0
        ArmL.angle   0: 96; 0.3: 126; 0.6: 100; 0.9: 126; 1.2: 100; 1.5: 122; 1.8: 100; 2.1: 122; 2.4: 96
        ArmR.angle   0: -100; 0.3: -126; 0.6: -98; 0.9: -126; 1.2: -60; 1.8: -40; 2.4: -100
        Head.angle   0: -4; 0.6: 4; 1.2: -4; 1.8: 5; 2.4: -4
        HairBehind.angle 0: 2; 0.3: -4; 0.6: 4; 0.9: -4; 1.2: 4; 1.8: -2; 2.4: 2
        eyes = 0 smile; 1.3 open; 2.2 smile
        mouth = 0 open; 1.9 smile)"},
    {"Result_Loop", 1.6F, R"(
        Move.y       0: 0; 0.3: 330 OutQuad; 0.6: 0 InQuad; 1.6: 0
        Body.scaleY  0: 0.94; 0.15: 1.07; 0.6: 0.92; 0.75: 1.03; 0.95: 1; 1.5: 1; 1.6: 0.94
        ArmL.angle   0: 20; 0.3: 128; 1.2: 127; 1.6: 20
        ArmR.angle   0: -20; 0.3: -128; 1.2: -127; 1.6: -20
        HairBehind.angle 0: 0; 0.3: -6; 0.6: 8; 0.9: 0; 1.6: 0
        eyes = 0 smile
        mouth = 0 open
        ! 0.1 se_jump_01)"},
    // For the tracks of the eyes and the mouth.
    {"Eyes_Default", 4, "eyes = 0 open; 2.6 closed; 2.72 open"},
    {"Eyes_Close", 1, "eyes = 0 closed"},
    {"Eyes_Smile", 1, "eyes = 0 smile"},
    {"Mouth_Default", 1, "mouth = 0 smile"},
    {"Mouth_Open", 1, "mouth = 0 open"},
    {"Mouth_Talk", 0.9F, "mouth = 0 open; 0.14 small; 0.3 open; 0.5 smile; 0.62 open; 0.76 small"},
};

SkeletonSketch DrawCharacter(std::string_view name, const Look& look)
{
    // The name does double duty: it names the asset, and CostumeOf reads the costume from it
    // below.
    SkeletonSketch sketch(std::string(name), Ground);
    AddBones(sketch);
    // The order of the slots from here on is the order of depth: this hair behind everything, then
    // legs, body, face, front hair, accessory, arms, and last what the hands hold.
    sketch.Slot("hair behind", "HairBehind", "hair", true);
    sketch.Picture("hair behind", "hair", {-160, -170, 320, 420}, Draw(SmallHairBehind(look)));
    DrawBody(sketch, look, CostumeOf(name));
    DrawFace(sketch, look);
    DrawHair(sketch, look);
    DrawAccessory(sketch, look);
    DrawArms(sketch, look, CostumeOf(name));
    // These stay empty in the file itself; the atlas names tell them apart, one for each hand.
    sketch.Holder("item A", "HandAccessory_A", "99_Accessory_A_Atlas", 96);
    sketch.Holder("item B", "HandAccessory_B", "99_Accessory_B_Atlas", 96);
    // Added when the bones and slots that the tracks name are there.
    for (const Row& row : Animations)
        sketch.Animation(std::string(row.name), row.length, row.tracks);
    return sketch;
}

// Things to hold.

void DrawBalloon(SkeletonSketch& sketch, const Color& color)
{
    // The origin is where the thing is held, and it rises from there towards negative y.
    sketch.Bone("root", "", {0, 0});
    sketch.Bone("String", "root", {0, 0});
    // A child of the string, placed near its upper end, so the balloon follows when the string
    // leans.
    sketch.Bone("Balloon", "String", {0, -330});
    sketch.Slot("string", "String", "string");
    // The string runs up to -338, behind the balloon's lower tip at -334, so no gap opens when the
    // balloon turns.
    sketch.Picture("string", "string", {-16, -342, 32, 346},
                   Stroke("M0 0 C-14 -110 14 -220 0 -338", Paper, 2.6F));
    sketch.Slot("balloon", "Balloon", "balloon");
    sketch.Picture(
        "balloon", "balloon", {-48, -446, 96, 116},
        Shape("M0 -336 L-8 -328 L8 -328Z", Dark(color, 0.2F)) +
            Shape("M0 -334 C-34 -350 -46 -380 -44 -402 C-42 -428 -22 -444 0 -444 C22 -444 42 -428 44 -402 "
                  "C46 -380 34 -350 0 -334Z",
                  color) +
            Stroke("M-27 -404 C-25 -420 -16 -428 -6 -431", White.WithAlpha(0.7F), 6));
    // It leans away from the face.
    constexpr std::string_view floats =
        "String.angle 0: 6; 1.5: 12; 3: 6\n Balloon.angle 0: -2; 1.5: -8; 3: -2";
    // The balloon turns against its string: 6 - 2 and 12 - 8 both leave a tilt of 4, so it sways
    // without tipping. The same movement goes by two names.
    sketch.Animation("Loop", 3, floats);
    sketch.Animation("Idle_Loop", 3, floats);
}

/// A glove on scissors that reach out.
void DrawMagicHand(SkeletonSketch& sketch)
{
    const Color steel = Color::FromRgb(0x9A98C1);
    sketch.Bone("root", "", {0, 0});
    sketch.Bone("Scissors", "root", {0, 0});
    // The glove sits at the end of the scissors and is their child. Stretching them carries it
    // along: 60 units from the hand at scale 0.5, 138 at 1.15.
    sketch.Bone("Glove", "Scissors", {0, -120});
    sketch.Slot("scissors", "Scissors", "scissors");
    // Two zigzag lines cross at -20, -60 and -100, where the discs are the rivets.
    sketch.Picture("scissors", "scissors", {-24, -126, 48, 130},
                   Stroke("M-14 0 L14 -40 L-14 -80 L8 -120 M14 0 L-14 -40 L14 -80 L-8 -120", steel, 6) +
                       Disc({0, -20}, {5, 5}, Gold) + Disc({0, -60}, {5, 5}, Gold) +
                       Disc({0, -100}, {5, 5}, Gold));
    sketch.Slot("glove", "Glove", "glove");
    sketch.Picture("glove", "glove", {-40, -200, 80, 88},
                   Shape("M-22 -118 L22 -118 C34 -140 30 -170 22 -180 L14 -160 L10 -194 L2 -194 L0 -162 L-8 "
                         "-190 L-16 -186 "
                         "L-12 -156 L-28 -168 L-34 -160 C-28 -140 -30 -130 -22 -118Z",
                         Color::FromRgb(0xFF6991)) +
                       Stroke("M-22 -121 L22 -121", Paper, 8));
    // Neighbouring literals are joined into one text, so the line break within it is what
    // separates the two tracks.
    constexpr std::string_view reaches =
        "Scissors.scaleY 0: 0.5; 0.3: 1.15 OutBack; 0.9: 1; 1.2: 0.5\n Glove.angle 0: 0; "
        "0.4: 14; 0.6: -14; 0.8: 10; 1.2: 0";
    sketch.Animation("Loop", 1.2F, reaches);
    sketch.Animation("Idle_Loop", 1.2F, reaches);
}

engine::Bytes MakeThing(std::string_view name)
{
    SkeletonSketch sketch(std::string(name), 0);
    // The kind is found anywhere in the name. For a balloon a final 2 chooses blue, and any other
    // ending gives pink.
    if (name.find("balloon") != std::string_view::npos)
        DrawBalloon(sketch, name.ends_with('2') ? Color::FromRgb(0x229FFF) : Color::FromRgb(0xFF58FD));
    else if (name.find("magichand") != std::string_view::npos)
        DrawMagicHand(sketch);
    else
        return {};
    // Things get no mirrored skins, unlike characters.
    return sketch.Finish(false);
}

} // namespace

engine::Bytes MakeSkeleton(std::string_view name)
{
    const std::uint32_t id = FindId(name);
    // Both conditions count: an id that is not 0 and "mini" in the name. Whatever fails one of
    // them is tried as a thing and gives empty bytes if it is none.
    const bool isCharacter = id != 0 && name.find("mini") != std::string_view::npos;
    return isCharacter ? DrawCharacter(name, LookOf(id)).Finish(true) : MakeThing(name);
}

std::string SmallFigureSvg(std::uint32_t id, int costume, std::string_view pose)
{
    // Builds a name for CostumeOf to read: costume 2 becomes "_2".
    SkeletonSketch sketch = DrawCharacter("_" + std::to_string(costume), LookOf(id));
    const std::vector<std::string_view> moment = engine::Words(pose);
    const auto isKnown = [&](const Row& row) { return row.name == moment.at(0); };
    // A first word that is the name of an animation decides the form of the pose; a time has to
    // follow, or at(1) throws.
    if (std::ranges::any_of(Animations, isKnown))
        return sketch.Svg(moment[0], engine::ToNumber<float>(moment.at(1)).value());
    std::string tracks;
    // Rewrites each change as a track with a single key at 0: "Head.angle 5, eyes smile" becomes
    // "Head.angle 0: 5" and "eyes = 0 smile", each on its own line.
    for (const std::string_view change : engine::Words(pose, ",")) {
        const std::vector<std::string_view> words = engine::Words(change);
        // The dot between bone and property tells a bone from a slot, so names of slots must not
        // contain one here.
        const bool isBone = words.at(0).find('.') != std::string_view::npos;
        tracks += std::string(words[0]) + (isBone ? " 0: " : " = 0 ") + std::string(words.at(1)) + "\n";
    }
    // The made-up animation lives in this local sketch and is drawn at time 0, where its keys lie;
    // the length of 1 has no effect on the picture.
    sketch.Animation("pose", 1, tracks);
    return sketch.Svg("pose", 0);
}

} // namespace cast
