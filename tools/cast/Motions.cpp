/*
 * Fills a puppet with its motions, most of which are written here as text and turned into curves
 * of the puppet's parameters. Each motion is first appended to the puppet, then a `Writer` parses
 * its lines and appends tracks to it, so the writing has to be done before the next motion is
 * appended. Idling and greeting depend on the manner of the character, while the others come from
 * tables that everybody shares. A reaction and the loop after it are added as a pair, because the
 * loop is worked out from the values at which the reaction ends.
 */
#include "tools/cast/Motions.h"

#include "engine/core/Strings.h"
#include "tools/cast/Poses.h"

#include <algorithm>
#include <array>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace cast {

using engine::Curve;
using engine::PuppetData;

namespace {

/// Each line of a motion names parameters and their curve; "Eyes", "Smiles" and "Brows" stand for both sides.
/// "Lean" tilts the body while its feet stay where they are. Arms go from pose to pose (`Poses.h`); "rest" is
/// how this one stands. Where a curve names no ease, it starts and ends softly.
struct Row
{
    // Becomes the name of the motion, by which the `next` of another can refer to it. For a
    // reaction the name of its loop is made from this one too.
    std::string_view name;
    // In the same unit as the times of the keys, none of which lies beyond it. For a reaction this
    // is also the moment at which `AddHeld` reads the values to hold.
    float length;
    // One line for each name: the name, a space, then keys parted by semicolons. A key is a time,
    // a colon, a value or a pose, and perhaps an ease, so "0.5: hip" puts the hand on the hip at
    // 0.5. Blank lines and the spaces around a line do not count.
    std::string_view tracks;
};

/// How far the body goes sideways for each degree that it leans.
constexpr float WayOfLeaning = -0.075F;

/// These end, and then the character stands as ever.
constexpr Row Motions[] = {
    {"ac_in", 1.6F, R"(
        ParamBodyNear    0: -0.6; 0.7: 0.1; 1.2: 0
        ParamBodyX       0: 0.5; 0.8: 0; 1.2: 0
        ParamAngleZ      0: -10; 0.6: 6; 1.2: 0
        ParamAngleY      0: -12; 0.5: 6; 1.2: 0
        ArmL             0: swing; 0.9: swing; 1.6: rest
        ArmR             0: swing; 0.9: swing; 1.6: rest)"},
    // Yes.
    {"ac_koutei01", 1.3F, R"(
        ParamAngleY      0: 0; 0.25: -18; 0.55: 4; 0.8: -11; 1.3: 0
        ParamBodyAngleY  0: 0; 0.3: -3; 1.3: 0)"},
    {"ac_koutei02", 1.9F, R"(
        ParamAngleY      0: 0; 0.5: -22; 1: -20; 1.9: 0
        ParamBodyAngleY  0: 0; 0.5: -7; 1.1: -6; 1.9: 0
        ParamAngleZ      0: 0; 0.5: -8; 1.9: 0
        ArmL             0: rest; 0.45: heart; 1.3: heart; 1.9: rest)"},
    {"ac_koutei03", 2, R"(
        ParamAngleY      0: 0; 0.2: -14; 0.4: 4; 0.6: -14; 0.8: 4; 1: -10; 1.5: 3; 2: 0
        ArmL             0: rest; 0.35: pump; 1.4: pump; 2: rest
        ParamBodyNear    0: 0; 0.4: 0.4; 1.4: 0.3; 2: 0)"},
    // No.
    {"ac_hitei01", 1.5F, R"(
        ParamAngleX      0: 0; 0.25: 18; 0.6: -18; 0.95: 10; 1.5: 0
        ParamAngleY      0: 0; 0.4: -5; 1.5: 0)"},
    {"ac_hitei02", 2.4F, R"(
        ParamAngleX      0: 0; 0.5: -24; 1.7: -22; 2.4: 0
        ParamAngleY      0: 0; 0.5: -6; 1.7: -6; 2.4: 0
        ParamBodyAngleX  0: 0; 0.6: -6; 1.7: -6; 2.4: 0
        ArmL             0: rest; 0.5: under; 1.8: under; 2.4: rest
        ArmR             0: rest; 0.5: fold; 1.8: fold; 2.4: rest)"},
    {"ac_hitei03", 1.9F, R"(
        ParamAngleX      0: 0; 0.2: 14; 0.45: -14; 0.7: 14; 0.95: -12; 1.4: 0; 1.9: 0
        ArmL             0: rest; 0.3: palm; 0.55: palm2; 0.8: palm; 1.05: palm2; 1.3: palm; 1.9: rest
        ArmR             0: rest; 0.3: palm; 0.55: palm2; 0.8: palm; 1.05: palm2; 1.3: palm; 1.9: rest
        ParamBodyNear    0: 0; 0.4: -0.4; 1.3: -0.4; 1.9: 0)"},
    // The weight on one foot, on the other, on both.
    {"ac_jushin01", 2.6F, R"(
        ParamHips        0: 0; 0.6: 1; 1.9: 1; 2.6: 0
        ParamBodyX       0: 0; 0.7: 0.2; 1.9: 0.2; 2.6: 0
        ParamAngleZ      0: 0; 0.8: -12; 1.9: -11; 2.6: 0
        ArmL             0: rest; 0.6: hip; 1.9: hip; 2.6: rest)"},
    {"ac_jushin02", 2.6F, R"(
        ParamHips        0: 0; 0.6: -1; 1.9: -1; 2.6: 0
        ParamBodyX       0: 0; 0.7: -0.2; 1.9: -0.2; 2.6: 0
        ParamAngleZ      0: 0; 0.8: 12; 1.9: 11; 2.6: 0
        ArmR             0: rest; 0.6: hip; 1.9: hip; 2.6: rest)"},
    {"ac_jushin03", 2.8F, R"(
        ParamHips        0: 0; 0.6: 1; 1.4: -1; 2.1: 0.5; 2.8: 0
        ParamAngleZ      0: 0; 0.7: -10; 1.5: 10; 2.2: -4; 2.8: 0
        ArmL             0: rest; 0.5: clasp; 2.2: clasp; 2.8: rest
        ArmR             0: rest; 0.5: clasp; 2.2: clasp; 2.8: rest)"},
    // Forwards.
    {"ac_mae01", 2.2F, R"(
        ParamBodyNear    0: 0; 0.5: 0.7; 1.6: 0.7; 2.2: 0
        ParamAngleY      0: 0; 0.5: -6; 1.6: -5; 2.2: 0
        ParamAngleZ      0: 0; 0.5: 8; 1.6: 8; 2.2: 0)"},
    {"ac_mae02", 2.6F, R"(
        ParamBodyNear    0: 0; 0.5: 1; 1.9: 0.95; 2.6: 0
        ParamBodyAngleZ  0: 0; 0.6: 4; 1.9: 4; 2.6: 0
        ParamAngleZ      0: 0; 0.6: 13; 1.9: 12; 2.6: 0
        ArmL             0: rest; 0.6: cheek; 1.9: cheek; 2.6: rest
        ArmR             0: rest; 0.6: under; 1.9: under; 2.6: rest)"},
    {"ac_mae03", 2.2F, R"(
        ParamBodyNear    0: 0; 0.35: 1; 1.5: 0.9; 2.2: 0
        ParamAngleY      0: 0; 0.4: 6; 1.5: 4; 2.2: 0
        ArmR             0: rest; 0.35: finger; 0.6: finger2; 0.85: finger; 1.6: finger; 2.2: rest)"},
    // Backwards.
    {"ac_ushiro01", 1.8F, R"(
        ParamBodyNear    0: 0; 0.4: -0.6; 1.2: -0.55; 1.8: 0
        ParamAngleY      0: 0; 0.4: 7; 1.2: 6; 1.8: 0)"},
    {"ac_ushiro02", 2, R"(
        ParamBodyNear    0: 0; 0.3: -1; 1.3: -0.9; 2: 0
        ParamAngleX      0: 0; 0.4: -12; 1.3: -12; 2: 0
        ParamBodyAngleX  0: 0; 0.4: -6; 1.3: -6; 2: 0
        ArmL             0: rest; 0.3: palm; 1.3: palm; 2: rest)"},
    {"ac_ushiro03", 2.2F, R"(
        ParamBodyNear    0: 0; 0.25: -1; 1.5: -0.9; 2.2: 0
        ArmL             0: rest; 0.25: palm; 1.5: palm; 2.2: rest
        ArmR             0: rest; 0.25: palm; 1.5: palm; 2.2: rest
        ParamShoulder    0: 0; 0.25: 1; 1.5: 0.8; 2.2: 0)"},
    {"ac_relax01", 3, R"(
        ParamBodyAngleY  0: 0; 0.9: 5; 1.8: -3; 3: 0
        ParamAngleY      0: 0; 0.9: 8; 1.9: -6; 3: 0
        ParamBreath      0: 0; 0.9: 1.6; 2: -0.3; 3: 0
        ParamShoulder    0: 0; 0.9: 1; 1.8: -0.5; 3: 0
        ArmL             0: rest; 0.7: heart; 2.1: heart; 3: rest)"},
    {"ac_relax02", 3.2F, R"(
        ParamAngleZ      0: 0; 0.8: 16; 2.3: 15; 3.2: 0
        ParamHips        0: 0; 0.8: -0.8; 2.3: -0.8; 3.2: 0
        ArmL             0: rest; 0.8: under; 2.3: under; 3.2: rest
        ArmR             0: rest; 0.8: cheek; 2.3: cheek; 3.2: rest)"},
    {"ac_focus01_l", 2.6F, R"(
        ParamAngleX      0: 0; 0.5: 24; 1.9: 22; 2.6: 0
        ParamBodyAngleX  0: 0; 0.6: 7; 1.9: 7; 2.6: 0
        ParamEyeBallX    0: 0; 0.25: 0.8; 1.8: 0.7; 2.3: 0)"},
    {"ac_focus01_r", 2.6F, R"(
        ParamAngleX      0: 0; 0.5: -24; 1.9: -22; 2.6: 0
        ParamBodyAngleX  0: 0; 0.6: -7; 1.9: -7; 2.6: 0
        ParamEyeBallX    0: 0; 0.25: -0.8; 1.8: -0.7; 2.3: 0)"},
    {"ac_tired01", 3, R"(
        ParamAngleY      0: 0; 0.8: -20; 2.1: -22; 3: 0
        ParamBodyAngleY  0: 0; 0.8: -9; 2.1: -10; 3: 0
        ParamShoulder    0: 0; 0.7: -1; 2.1: -1; 3: 0
        ArmL             0: rest; 0.8: hang; 2.1: hang; 3: rest
        ArmR             0: rest; 0.8: hang; 2.1: hang; 3: rest)"},
    {"ac_surprise01", 1.8F, R"(
        ParamBodyNear    0: 0; 0.14: -0.7 OutQuad; 1.2: -0.6; 1.8: 0
        ParamBodyJump    0: 0; 0.14: 0.5 OutQuad; 0.34: 0 InQuad; 1.8: 0
        ParamShoulder    0: 0; 0.12: 1 OutQuad; 1.2: 0.8; 1.8: 0
        ParamAngleY      0: 0; 0.14: 10 OutQuad; 1.2: 8; 1.8: 0
        ArmL             0: rest; 0.18: palm OutQuad; 1.2: palm; 1.8: rest
        ArmR             0: rest; 0.18: mouth OutQuad; 1.2: mouth; 1.8: rest)"},
    {"ac_stretch01", 3.4F, R"(
        ArmL             0: rest; 1: up; 2.2: up; 3.4: rest
        ArmR             0: rest; 1: fistup; 2.2: fistup; 3.4: rest
        ParamBodyAngleY  0: 0; 1: 9; 2.2: 10; 3.4: 0
        ParamAngleY      0: 0; 1: 15; 2.2: 16; 3.4: 0
        ParamBodyAngleZ  0: 0; 1.2: 4; 2: -4; 3.4: 0)"},
    {"ac_sleep01", 4, R"(
        ParamAngleY      0: 0; 1: -16; 1.8: -26; 2: -12; 3: -24; 3.3: 4; 4: 0
        ParamAngleZ      0: 0; 1.6: 16; 2.1: 8; 3: 17; 3.4: 0; 4: 0
        Eyes             0: 1; 0.8: 0.3; 1.2: 0; 3.1: 0; 3.25: 1; 4: 1)"},
    {"ac_happy01", 2, R"(
        ParamBodyJump    0: 0; 0.2: 0.6 OutQuad; 0.42: 0 InQuad; 0.62: 0.45 OutQuad; 0.84: 0 InQuad; 2: 0
        ParamAngleZ      0: 0; 0.4: 12; 0.85: -10; 1.4: 6; 2: 0
        ArmL             0: rest; 0.25: pump; 1.4: pump; 2: rest
        ArmR             0: rest; 0.25: pump; 1.4: pump; 2: rest)"},
    {"ac_happy02", 2.6F, R"(
        ArmL             0: rest; 0.4: wave; 0.65: wave2; 0.9: wave; 1.15: wave2; 1.4: wave; 1.65: wave2; 1.9: wave; 2.6: rest
        ParamHips        0: 0; 0.5: -0.8; 1.9: -0.8; 2.6: 0
        ParamAngleZ      0: 0; 0.5: 13; 1.2: 8; 1.9: 13; 2.6: 0)"},
    {"ac_angry01", 1.9F, R"(
        ParamBodyNear    0: 0; 0.25: 0.7; 1.3: 0.6; 1.9: 0
        ParamShoulder    0: 0; 0.25: 1; 1.3: 0.8; 1.9: 0
        ParamAngleY      0: 0; 0.25: -9; 1.3: -8; 1.9: 0
        ArmL             0: rest; 0.25: hip; 1.3: hip; 1.9: rest
        ArmR             0: rest; 0.25: finger; 0.45: finger2; 0.65: finger; 1.3: finger; 1.9: rest)"},
    {"ac_angry02", 2.4F, R"(
        ParamAngleX      0: 0; 0.4: -26; 1.8: -26; 2.4: 0
        ParamBodyAngleX  0: 0; 0.4: -9; 1.8: -9; 2.4: 0
        ArmL             0: rest; 0.4: under; 1.8: under; 2.4: rest
        ArmR             0: rest; 0.4: fold; 1.8: fold; 2.4: rest)"},
    {"ac_peace01", 2.6F, R"(
        ArmR             0: rest; 0.4: peace OutBack; 1.9: peace; 2.6: rest
        ArmL             0: rest; 0.5: hip; 1.9: hip; 2.6: rest
        ParamHips        0: 0; 0.5: 0.8; 1.9: 0.8; 2.6: 0
        ParamAngleZ      0: 0; 0.5: -13; 1.9: -12; 2.6: 0)"},
    // The whole face belongs to these two.
    {"sp_1st_anniversary", 5, R"(
        ParamBodyJump    0: 0; 0.3: 0.7 OutQuad; 0.6: 0 InQuad; 5: 0
        ArmL             0: rest; 0.5: up; 2.4: up; 3.2: heart; 4.4: heart; 5: rest
        ArmR             0: rest; 0.5: up; 2.4: up; 3.2: heart; 4.4: heart; 5: rest
        ParamAngleZ      0: 0; 0.8: 8; 1.4: -8; 2: 8; 2.6: 0; 3.4: 10; 5: 0
        ParamMouthOpenY  0: 0; 0.3: 1; 0.6: 0.3; 0.9: 0.9; 1.2: 0.2; 1.6: 0.8; 2.2: 0.6; 2.6: 0; 3.2: 0.4; 4.4: 0.4; 5: 0
        Eyes             0: 1; 0.5: 1; 0.6: 0; 2.2: 0; 2.35: 1; 3.4: 1; 3.5: 0; 4.5: 0; 4.65: 1; 5: 1
        Smiles           0: 0; 0.4: 1; 4.6: 1; 5: 0)"},
    {"sp_1st_card", 4, R"(
        ArmR             0: rest; 0.6: peace; 3.2: peace; 4: rest
        ArmL             0: rest; 0.6: hip; 3.2: hip; 4: rest
        ParamBodyNear    0: 0; 0.7: 0.7; 3.2: 0.7; 4: 0
        ParamAngleZ      0: 0; 0.7: -14; 3.2: -13; 4: 0
        ParamMouthOpenY  0: 0; 0.8: 0.7; 1.1: 0.1; 1.4: 0.8; 1.8: 0.2; 2.2: 0.5; 3.2: 0.3; 4: 0
        ParamEyeROpen    0: 1; 1.9: 1; 1.98: 0; 2.9: 0; 3.05: 1; 4: 1
        ParamEyeRSmile   0: 0; 1.8: 1; 3: 1; 4: 0)"},
};

// From the start of one stance to the start of the next. The seven entries of `StanceOrder` make
// six such spans, so the idle motion is 60 long.
constexpr float StanceTime = 10;
// Indices into the stances of a `Manner`, which therefore needs at least five. The first stance
// returns after every two others. It also stands at both ends: the last entry only gives the
// closing keys, so the loop begins again without a jump.
constexpr std::array<std::size_t, 7> StanceOrder{0, 1, 2, 0, 3, 4, 0};
// `AddLines` shifts each repetition by this much, so the tracks of `Idle` have to end exactly
// here. The length of the idle motion has to be a multiple of it: 60 / 30 gives two rounds.
constexpr float IdleTime = 30;     ///< Of what repeats meanwhile.
// Three steps take 8.7 of the 10 that a stance has, which leaves 1.3 for the change. It must stay
// below a third of `StanceTime`, or the last key of a stance would come after the first of the
// next one and the times would no longer rise.
constexpr float StanceStep = 2.9F; ///< The rest of the time they move to the next one.
// Each track ends at 30 with the value it has at 0, so rounds can follow one another, and the loop
// can close, without a jump. None of these parameters occurs in `AddStances` or in `BoardIdle`,
// with which these lines share a motion; otherwise a parameter would get two tracks. A blink takes
// four keys: from 1.9 to 1.97 the eyes close, they stay shut until 2.02, and by 2.16 they are
// open.
constexpr std::string_view Idle = R"(
        ParamBreath      0: 0; 2: 1; 4: 0; 6: 1; 8: 0; 10: 1; 12: 0; 14: 1; 16: 0; 18: 1; 20: 0; 22: 1; 24: 0; 26: 1; 28: 0; 29: 0.4; 30: 0
        ParamShoulder    0: 0; 2: 0.16; 4: 0; 6: 0.16; 8: 0; 10: 0.16; 12: 0; 14: 0.16; 16: 0; 18: 0.16; 20: 0; 22: 0.16; 24: 0; 26: 0.16; 28: 0; 30: 0
        ParamAngleY      0: 0; 2: 2; 5: -3; 8.5: 2.5; 12: 0; 15: -3; 19: 2; 23: -2; 27: 3; 30: 0
        ParamEyeBallX    0: 0; 6.6: 0; 6.8: -0.55 OutQuad; 8.4: -0.55; 8.6: 0 OutQuad; 16.6: 0; 16.8: 0.5 OutQuad; 18: 0.5; 18.2: 0 OutQuad; 30: 0
        Eyes             0: 1; 1.9: 1; 1.97: 0; 2.02: 0; 2.16: 1; 5.1: 1; 5.17: 0; 5.21: 0; 5.33: 1; 5.45: 1; 5.52: 0; 5.56: 0; 5.7: 1; 9.2: 1; 9.27: 0; 9.32: 0; 9.47: 1; 13: 1; 13.07: 0; 13.12: 0; 13.26: 1; 17.4: 1; 17.47: 0; 17.52: 0; 17.66: 1; 20.3: 1; 20.37: 0; 20.41: 0; 20.53: 1; 20.66: 1; 20.73: 0; 20.77: 0; 20.9: 1; 24.8: 1; 24.87: 0; 24.92: 0; 25.06: 1; 28.6: 1; 28.67: 0; 28.72: 0; 28.86: 1; 30: 1)";

/// Beside the board there is room for the body only: hands hang, or stay before the chest.
constexpr std::string_view BoardIdle = R"(
        ParamHips        0: 0.4; 8: 0.5; 15: -0.4; 23: -0.5; 30: 0.4
        ParamAngleZ      0: 3; 8: 5; 15: -4; 23: -6; 30: 3
        ParamAngleX      0: 4; 8: 9; 15: 6; 23: 2; 30: 4
        ParamBodyAngleZ  0: 0; 30: 0
        ArmL             0: hang; 14: hang; 15: heart; 28.8: heart; 30: hang
        ArmR             0: hang; 30: hang)";
// These lead back to "idle_board", so `ParamHips` starts and ends at 0.4 and the right arm ends in
// "hang", just as that loop begins. The left arm is in its pose from the first key on instead of
// coming from "rest".
constexpr Row BoardMotions[] = {
    {"ac_board01", 1.5F, R"(
        ParamAngleY      0: 0; 0.25: -16; 0.55: 4; 0.85: -10; 1.5: 0
        ParamHips        0: 0.4; 1.5: 0.4
        ArmL             0: heart; 1.5: heart
        ArmR             0: hang; 1.5: hang)"},
    {"ac_board02", 2, R"(
        ParamBodyJump    0: 0; 0.2: 0.6 OutQuad; 0.42: 0 InQuad; 0.62: 0.45 OutQuad; 0.84: 0 InQuad; 2: 0
        ParamAngleZ      0: 0; 0.4: 10; 0.85: -9; 1.4: 6; 2: 0
        ParamHips        0: 0.4; 2: 0.4
        ArmL             0: pump2; 2: pump2
        ArmR             0: hang; 0.25: pump2; 1.5: pump2; 2: hang)"},
    {"ac_board03", 2.2F, R"(
        ParamAngleZ      0: 0; 0.4: -11; 1.6: -9; 2.2: 0
        ParamHips        0: 0.4; 0.5: 0.8; 2.2: 0.4
        ArmL             0: peace2; 2.2: peace2
        ArmR             0: hang; 2.2: hang)"},
    {"ac_board04", 1.8F, R"(
        ParamBodyNear    0: 0; 0.14: -0.7 OutQuad; 1.2: -0.6; 1.8: 0
        ParamShoulder    0: 0; 0.12: 1 OutQuad; 1.2: 0.8; 1.8: 0
        ParamAngleY      0: 0; 0.14: 8 OutQuad; 1.2: 6; 1.8: 0
        ParamHips        0: 0.4; 1.8: 0.4
        ArmL             0: mouth; 1.4: mouth; 1.8: heart
        ArmR             0: hang; 1.8: hang)"},
};

/// What a result deserves, from a comforting hand on the heart to a leap for joy. The weight is on one foot,
/// the shoulders slope, and the head goes against them. Some catch the letter that falls beside the head: a
/// left hand holds it up. Each goes on as the loop of its name with "_hold".
struct Reaction
{
    // Its last values matter beyond the motion itself, since the loop that follows starts from
    // them and returns to them.
    Row row;
    // Lines as in a row, but 4 long, which is the length of the loop. Each has to begin and end
    // with what the row ends with, or the loop would jump: in "ac_result02" `ParamAngleX` ends at
    // 5, and its line here goes from 5 to 12 and back to 5. Left empty, it adds nothing to what
    // all the loops do.
    std::string_view held = {}; ///< What goes on moving.
};
// Unlike the other motions these do not return to 0 or "rest" but stop in their pose, which the
// loop then keeps. In each of them `Lean` and `ParamAngleZ` end with opposite signs, such as -5
// and 13 in "ac_result01". Where an arm starts with "lift" or "strike" instead of "rest", it is
// there at once, without a way to it.
constexpr Reaction Reactions[] = {
    // It was close, and it is all right.
    {{"ac_result01", 1.4F, R"(
        ArmL             0: rest; 0.6: heart; 1.4: heart
        ArmR             0: rest; 0.7: hang; 1.4: hang
        ParamAngleZ      0: 0; 0.6: 15; 1.4: 13
        ParamAngleY      0: 0; 0.4: -14; 0.9: -4; 1.4: -5
        Lean             0: 0; 0.7: -5; 1.4: -5
        ParamHips        0: 0; 0.7: -0.7; 1.4: -0.7)"}},
    // Well...
    {{"ac_result11", 1.4F, R"(
        ArmL             0: rest; 0.6: hair; 0.85: hair2; 1.1: hair; 1.4: hair
        ArmR             0: rest; 0.7: hang; 1.4: hang
        ParamAngleZ      0: 0; 0.6: -11; 1.4: -9
        ParamAngleY      0: 0; 0.4: -12; 1.4: -6
        Lean             0: 0; 0.7: 5; 1.4: 5
        ParamHips        0: 0; 0.7: 0.7; 1.4: 0.7)"},
     "ArmL 0: hair; 2.4: hair; 2.7: hair2; 3: hair; 3.3: hair2; 3.6: hair; 4: hair"},
    // Where was it lost?
    {{"ac_result12", 1.4F, R"(
        ArmL             0: rest; 0.6: chin; 1.4: chin
        ArmR             0: rest; 0.6: under; 1.4: under
        ParamAngleX      0: 0; 0.6: 9; 1.4: 8
        ParamAngleZ      0: 0; 0.6: 13; 1.4: 12
        Lean             0: 0; 0.7: -6; 1.4: -6
        ParamHips        0: 0; 0.7: -0.9; 1.4: -0.9)"}},
    {{"ac_result02", 1.4F, R"(
        ArmL             0: lift; 0.6: lift; 0.7: lift2; 0.9: lift; 1.4: lift
        ArmR             0: rest; 0.5: hang; 1.4: hang
        ParamAngleX      0: 0; 0.35: 16; 0.9: 14; 1.4: 5
        ParamAngleZ      0: 0; 0.7: -11; 1.4: -10
        Lean             0: 0; 0.7: 6; 1.4: 6
        ParamHips        0: 0; 0.6: 0.6; 1.4: 0.6)"},
     "ParamAngleX 0: 5; 1: 12; 2: 12; 3: 5; 4: 5"},
    {{"ac_result10", 1.4F, R"(
        ArmL             0: rest; 0.6: under; 1.4: under
        ArmR             0: rest; 0.6: fold; 1.4: fold
        ParamAngleX      0: 0; 0.4: 18; 1.4: 13
        ParamAngleZ      0: 0; 0.6: 12; 1.4: 11
        Lean             0: 0; 0.6: -7; 1.4: -7
        ParamHips        0: 0; 0.6: -0.9; 1.4: -0.9)"}},
    {{"ac_result13", 1.4F, R"(
        ArmL             0: rest; 0.5: salute OutBack; 1.4: salute
        ArmR             0: rest; 0.6: hip; 1.4: hip
        ParamAngleZ      0: 0; 0.5: -12; 1.4: -10
        Lean             0: 0; 0.6: 6; 1.4: 6
        ParamHips        0: 0; 0.6: 1; 1.4: 1)"}},
    {{"ac_result03", 1.4F, R"(
        ArmL             0: lift; 0.6: lift; 0.7: lift2; 0.9: lift; 1.4: lift
        ArmR             0: rest; 0.5: hip; 1.4: hip
        ParamAngleX      0: 0; 0.35: 16; 0.9: 14; 1.4: 6
        ParamAngleZ      0: 0; 0.5: -14; 1.4: -13
        Lean             0: 0; 0.5: 8; 1.4: 8
        ParamHips        0: 0; 0.5: 1; 1.4: 1)"}},
    {{"ac_result06", 1.5F, R"(
        ArmL             0: rest; 0.5: wink OutBack; 1.5: wink
        ArmR             0: rest; 0.5: hip; 1.5: hip
        ParamAngleZ      0: 0; 0.5: 15; 1.5: 13
        ParamAngleY      0: 0; 0.3: -10; 0.7: 5; 1.5: 3
        Lean             0: 0; 0.6: -7; 1.5: -7
        ParamHips        0: 0; 0.6: -1; 1.5: -1)"}},
    // One more time?
    {{"ac_result09", 1.4F, R"(
        ArmL             0: rest; 0.6: hip; 1.4: hip
        ArmR             0: rest; 0.5: finger OutBack; 1.4: finger
        ParamAngleX      0: 0; 0.4: -10; 1.4: -6
        ParamAngleZ      0: 0; 0.5: 13; 1.4: 12
        Lean             0: 0; 0.6: -7; 1.4: -7
        ParamHips        0: 0; 0.6: -0.9; 1.4: -0.9)"},
     "ArmR 0: finger; 2: finger2; 4: finger"},
    {{"ac_result14", 1.4F, R"(
        ArmL             0: rest; 0.5: there OutBack; 1.4: there
        ArmR             0: rest; 0.6: hip; 1.4: hip
        ParamAngleX      0: 0; 0.5: 10; 1.4: 8
        ParamAngleZ      0: 0; 0.5: 13; 1.4: 12
        Lean             0: 0; 0.6: -8; 1.4: -8
        ParamHips        0: 0; 0.6: -1; 1.4: -1)"}},
    {{"ac_result04", 1.6F, R"(
        ParamBodyJump    0: 0; 0.12: -0.2; 0.38: 1 OutQuad; 0.66: 0 InQuad; 0.78: -0.15; 1: 0
        ArmL             0: strike; 1.6: strike
        ArmR             0: rest; 0.5: hip; 1.6: hip
        ParamAngleX      0: 0; 0.35: 14; 1.6: 6
        ParamAngleZ      0: 0; 0.4: -14; 1.6: -12
        ParamAngleY      0: 0; 0.4: 10; 1.6: 6
        Lean             0: 0; 0.5: 9; 1.6: 9
        ParamHips        0: 0; 0.4: 1; 1.6: 1)"}},
    {{"ac_result05", 1.6F, R"(
        ParamBodyJump    0: 0; 0.12: -0.2; 0.4: 1 OutQuad; 0.7: 0 InQuad; 1.6: 0
        ArmL             0: rest; 0.35: pump2; 1.6: pump2
        ArmR             0: rest; 0.35: pump2; 1.6: pump2
        ParamShoulder    0: 0; 0.4: 1; 1.6: 0.8
        ParamAngleZ      0: 0; 0.5: 13; 1.6: 11
        ParamAngleY      0: 0; 0.4: 10; 1.6: 5
        Lean             0: 0; 0.5: -6; 1.6: -6
        ParamHips        0: 0; 0.8: -0.9; 1.6: -0.9)"}},
    {{"ac_result08", 1.6F, R"(
        ParamBodyJump    0: 0; 0.12: -0.2; 0.4: 1 OutQuad; 0.7: 0 InQuad; 1.6: 0
        ArmL             0: rest; 0.5: hip; 1.6: hip
        ArmR             0: rest; 0.4: fistup OutBack; 1.6: fistup
        ParamAngleZ      0: 0; 0.5: -11; 1.6: -9
        ParamAngleY      0: 0; 0.4: 12; 1.6: 8
        Lean             0: 0; 0.5: 7; 1.6: 7
        ParamHips        0: 0; 0.8: -0.9; 1.6: -0.9)"},
     "ArmR 0: fistup; 1: fistup2; 2: fistup; 3: fistup2; 4: fistup"},
    {{"ac_result15", 1.6F, R"(
        ArmL             0: lift; 0.6: lift; 0.7: lift2; 0.9: lift; 1.6: lift
        ArmR             0: rest; 0.5: heart; 1.6: heart
        ParamAngleZ      0: 0; 0.5: 15; 1.6: 13
        Lean             0: 0; 0.6: -7; 1.6: -7
        ParamHips        0: 0; 0.8: -1; 1.6: -1)"}},
    // Towards those who stand at the right.
    {{"ac_result07", 1.2F, R"(
        ArmL             0: rest; 0.5: hang; 1.2: hang
        ArmR             0: rest; 0.5: hip; 1.2: hip
        ParamAngleX      0: 0; 0.5: 24; 1.2: 22
        ParamAngleZ      0: 0; 0.5: 9; 1.2: 8
        ParamBodyAngleX  0: 0; 0.6: 7; 1.2: 7
        Lean             0: 0; 0.6: -5; 1.2: -5
        ParamHips        0: 0; 0.6: -0.7; 1.2: -0.7
        ParamEyeBallX    0: 0; 0.3: 0.5; 1.2: 0.45)"}},
    // Next time!
    {{"ac_result00", 1.4F, R"(
        ArmL             0: rest; 0.35: pump OutBack; 1.4: pump
        ArmR             0: rest; 0.6: hang; 1.4: hang
        ParamAngleY      0: 0; 0.2: -14; 0.5: -3; 1.4: -6
        ParamAngleZ      0: 0; 0.4: -10; 1.4: -9
        Lean             0: 0; 0.6: 5; 1.4: 5
        ParamHips        0: 0; 1: 0.6; 1.4: 0.6)"}},
};
/// Meanwhile they breathe and blink.
constexpr std::string_view Held = R"(
        ParamBreath      0: 0; 2: 1; 4: 0
        Eyes             0: 1; 2.6: 1; 2.67: 0; 2.72: 0; 2.86: 1; 4: 1)";

/// What everybody's own greeting has in common.
constexpr std::string_view Greeting = R"(
        ParamAngleZ      0: 0; 0.5: 13; 1.7: 8; 2.9: 12; 3.8: 0
        ParamAngleY      0: 0; 0.35: -10; 0.8: 4; 3.8: 0
        ParamBodyNear    0: 0; 0.5: 0.35; 2.9: 0.3; 3.8: 0
        ParamHips        0: 0; 0.5: -0.7; 2.9: -0.7; 3.8: 0)";

/// Whoever has gone stays away until something else is played.
constexpr Row Exits[] = {
    {"ac_out", 1, R"(
        ParamBodyNear    0: 0; 1: -0.8
        ParamBodyX       0: 0; 0.3: -0.1; 1: 0.7
        ParamAngleX      0: 0; 0.5: 20; 1: 24
        ParamBodyAngleX  0: 0; 0.5: 8; 1: 9)"},
};

// Each line has a single key at 0, so its value holds for the whole motion and the length of 1 has
// no effect on the face. "exp_off" has no lines and becomes a motion without tracks. A parameter
// that an expression does not name gets no track from it.
constexpr Row Expressions[] = {
    {"exp_off", 1, ""},
    {"exp_normal01", 1, "ParamMouthForm2 0: 0.35\n Brows 0: 0.1"},
    {"exp_normal02", 1, "ParamMouthForm2 0: 0.65\n Brows 0: 0.25"},
    {"exp_smile01", 1, "ParamMouthForm2 0: 1\n Brows 0: 0.35\n Smiles 0: 0.4"},
    {"exp_laugh01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.75\n Brows 0: 0.6\n Eyes 0: 0\n Smiles 0: 1\n ParamCheek "
     "0: 0.4"},
    {"exp_laugh02", 1, "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.95\n Brows 0: 0.7\n Smiles 0: 0.45"},
    {"exp_kime01", 1, "ParamMouthForm2 0: 0.8\n Brows 0: -0.3\n BrowAngles 0: 0.55\n ParamEyeForm 0: -0.45"},
    {"exp_kime02", 1,
     "ParamMouthForm2 0: 0.9\n ParamBrowLY 0: 0.8\n ParamBrowRY 0: -0.5\n BrowAngles 0: 0.4\n ParamEyeForm "
     "0: -0.3"},
    {"exp_serious01", 1,
     "ParamMouthForm2 0: -0.3\n Brows 0: -0.4\n BrowAngles 0: 0.6\n ParamEyeForm 0: -0.2"},
    {"exp_angry01", 1, "ParamMouthForm2 0: -0.9\n Brows 0: -0.6\n BrowAngles 0: 1\n ParamEyeForm 0: -0.4"},
    {"exp_angry02", 1,
     "ParamMouthForm2 0: -1\n ParamMouthOpenY 0: 0.55\n ParamMouthForm 0: 0.5\n Brows 0: -0.6\n BrowAngles "
     "0: 1\n "
     "ParamEyeForm 0: 0.4"},
    {"exp_wow01", 1, "ParamMouthForm 0: -1\n ParamMouthOpenY 0: 0.45\n Brows 0: 1\n ParamEyeForm 0: 1"},
    {"exp_wow02", 1, "ParamMouthForm 0: -0.3\n ParamMouthOpenY 0: 1\n Brows 0: 1\n ParamEyeForm 0: 1"},
    {"exp_wink01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.3\n Brows 0: 0.4\n ParamEyeROpen 0: 0\n ParamEyeRSmile 0: "
     "1"},
    {"exp_wink02", 1,
     "ParamMouthForm2 0: 0.8\n Brows 0: 0.3\n ParamBrowRY 0: 0.9\n ParamEyeLOpen 0: 0\n ParamEyeLSmile 0: 1"},
    {"exp_suggestive01", 1,
     "ParamMouthForm2 0: 0.9\n ParamBrowLY 0: 0.7\n ParamBrowRY 0: 0\n ParamEyeForm 0: -0.7\n ParamEyeBallX "
     "0: 0.4"},
    {"exp_special01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.6\n Brows 0: 0.8\n ParamEyeForm 0: 0.7"},
    {"exp_brave01", 1, "ParamMouthForm2 0: 0.75\n Brows 0: 0.3\n BrowAngles 0: -0.8\n ParamCheek 0: 0.3"},
    {"exp_again01", 1,
     "ParamMouthForm2 0: -0.45\n Brows 0: -0.35\n BrowAngles 0: 0.35\n ParamEyeForm 0: 0.2\n ParamCheek 0: "
     "0.3"},
    {"exp_shy01", 1,
     "ParamMouthForm2 0: 0.55\n Brows 0: 0.3\n BrowAngles 0: -0.6\n ParamEyeForm 0: -0.35\n ParamEyeBallX 0: "
     "-0.6\n ParamEyeBallY 0: -0.35\n ParamCheek 0: 0.8"},
    {"exp_tease01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthForm 0: 0.5\n ParamMouthOpenY 0: 0.22\n ParamBrowLY 0: 1\n "
     "ParamBrowRY 0: "
     "-0.5\n ParamBrowRAngle 0: 0.5\n ParamEyeForm 0: -0.6\n ParamEyeBallX 0: 0.35"},
    {"exp_calm01", 1, "ParamMouthForm2 0: 0.7\n Brows 0: 0.45\n BrowAngles 0: -0.3\n Eyes 0: 0"},
    {"exp_curious01", 1,
     "ParamMouthForm2 0: 0.3\n ParamMouthForm 0: -0.55\n ParamMouthOpenY 0: 0.3\n ParamBrowLY 0: 1\n "
     "ParamBrowRY 0: "
     "0.3\n ParamEyeForm 0: 0.45\n ParamEyeBallY 0: 0.2"},
    {"exp_sad01", 1,
     "ParamMouthForm2 0: -0.9\n Brows 0: 0.2\n BrowAngles 0: -1\n ParamEyeForm 0: -0.35\n ParamEyeBallY 0: "
     "-0.4"},
    {"exp_sad02", 1, "ParamMouthForm2 0: -1\n Brows 0: 0.1\n BrowAngles 0: -1\n Eyes 0: 0"},
};

// A short name stands for parameters that all get the same curve. Any other name passes through
// unchanged and is looked up in `Writer::Add`, so a misspelt short name ends in an exception there
// and is not lost in silence.
std::vector<std::string> ParametersOf(std::string_view name)
{
    // Only the tilt is given here. The shift sideways needs other values, so `AddLines` writes it
    // as a second curve.
    if (name == "Lean")
        return {"ParamBodyAngleZ"};
    if (name == "Eyes")
        return {"ParamEyeLOpen", "ParamEyeROpen"};
    if (name == "Smiles")
        return {"ParamEyeLSmile", "ParamEyeRSmile"};
    // Both sides get the same values. An expression whose brows differ names the two parameters
    // itself, as "exp_kime02" does with 0.8 for the left and -0.5 for the right.
    if (name == "Brows")
        return {"ParamBrowLY", "ParamBrowRY"};
    if (name == "BrowAngles")
        return {"ParamBrowLAngle", "ParamBrowRAngle"};
    return {std::string(name)};
}

// Takes the keys by value: a caller that still needs its keys passes a copy, as `AddLines` does
// before it scales those of a lean, and the others move theirs in.
Curve Soft(std::vector<Curve::Key> keys)
{
    for (Curve::Key& key : keys) {
        // Only keys without an ease of their own change, so an `OutQuad` or `OutBack` from the
        // text is kept.
        if (key.ease == engine::Ease::Default)
            key.ease = engine::Ease::InOutSine;
    }
    return Curve(std::move(keys));
}

/// A hand changes its shape on the way, and at once: between two shapes lie others. It is open only where it
/// is shown.
Curve ChangedOnTheWay(const std::vector<Curve::Key>& keys)
{
    // Holds the given keys and, before each change of value, two more that make the jump.
    std::vector<Curve::Key> changes;
    for (const Curve::Key& key : keys) {
        // The first key has nothing before it, and between equal shapes there is nothing to
        // change, so in both cases the key is only copied.
        if (!changes.empty() && changes.back().value != key.value) {
            const float open = static_cast<float>(Hand::Open);
            // How far along the way the jump comes. Towards an open hand it is late: from a closed
            // shape at 0 to an open one at 0.5 it comes at 0.4. Away from an open hand it is
            // early: from 1.2 to 1.8 it comes at 1.29. Between two other shapes it is near the
            // middle. The shapes are compared exactly, which works because they are plain enum
            // values turned into floats.
            const float part = key.value[0] == open ? 0.8F : changes.back().value[0] == open ? 0.15F : 0.45F;
            const float middle = engine::Lerp(changes.back().time, key.time, part);
            // Two keys at the same time, first the old shape and then the new one. This order
            // keeps the value flat on both sides of the jump; the other way round, the curve would
            // slide through the shapes in between.
            changes.push_back({middle, changes.back().value});
            changes.push_back({middle, key.value});
        }
        changes.push_back(key);
    }
    return Curve(std::move(changes));
}

/// Writes curves of parameters by their names.
class Writer
{
public:
    // Keeps references only, so the puppet and the motion must outlive the writer. The motion is
    // an element of the puppet's own list, which must not grow while the writer is in use. Several
    // writers may work on one motion in turn, since each only appends tracks.
    Writer(const PuppetData& asset, PuppetData::Motion& motion) : asset(asset), motion(motion) {}

    void Add(std::string_view parameter, const Curve& curve)
    {
        const int index = asset.FindParameter(parameter);
        // Tested before the cast below, in which -1 would become 65535 and pass for an index.
        if (index < 0)
            throw std::invalid_argument("there is no parameter " + std::string(parameter));
        // Appends without looking for a track that is already there. The texts of one motion must
        // therefore not name a parameter twice, not even through a short name: beside "Lean" there
        // is no room for `ParamBodyAngleZ` or `ParamBodyX`.
        motion.tracks.push_back({static_cast<std::uint16_t>(index), curve});
    }

    /// From pose to pose. "rest" is how this one stands.
    void AddArm(char side, std::string_view text)
    {
        // The text is parsed once, and the result then serves every parameter of the arm. The
        // poses are views into `text`, which has to last until this method returns.
        std::vector<std::pair<Curve::Key, std::string_view>> poses;
        for (const std::string_view entry : engine::Words(text, ";")) {
            // A time, a pose, and perhaps an ease.
            const std::vector<std::string_view> words = engine::Words(entry, ": ");
            // Colon and space both part the words, so "0.5: hip OutBack" gives "0.5", "hip" and
            // "OutBack". A time that is no number throws here, and a missing pose throws below,
            // where `at` checks the index.
            Curve::Key key{.time = engine::ToNumber<float>(words.at(0)).value()};
            // The third word may be missing, but one that is not an ease throws, so a slip in a
            // table shows as soon as the motions are built.
            if (words.size() > 2 && !engine::TryParse(words[2], key.ease))
                throw std::invalid_argument("not an ease: " + std::string(words[2]));
            poses.emplace_back(key, words.at(1));
        }
        // A pose sets the whole arm, so each of its parameters gets a track with the same times
        // and eases; only the values differ.
        for (std::size_t i = 0; i < ArmParameters.size(); ++i) {
            const std::string id = IdOf(ArmParameters[i], side);
            // "rest" is not looked up among the poses. It is the value with which the puppet's own
            // parameter starts, so the same text leads each character back to its own way of
            // standing. The arm's parameters must therefore be in the puppet, with their start
            // values set, before any motion is written.
            const float rest = asset.parameters[static_cast<std::size_t>(asset.FindParameter(id))].start;
            std::vector<Curve::Key> keys;
            for (auto [key, pose] : poses) {
                // The values of a pose and `ArmParameters` are matched by index, so the two must
                // keep the same order. `key` is a copy, so the parsed poses stay as they are for
                // the next parameter.
                key.value = {pose == "rest" ? rest : ArmValuesOf(FindArmPose(pose))[i]};
                keys.push_back(key);
            }
            // The shape of the hand is a choice and not an amount, so it jumps where the other
            // parameters glide. It needs no soft ease, because its value does not change between
            // the jumps.
            Add(id, i == HandShape ? ChangedOnTheWay(keys) : Soft(std::move(keys)));
        }
    }

    void AddGreeting(char side, std::string_view poses)
    {
        // At least one pose is needed, since the loop below divides by their number. With a single
        // one the hand simply stays there.
        const std::vector<std::string_view> words = engine::Words(poses);
        std::string curve = "0: rest";
        // Eleven keys from 0.4 to 2.9, a quarter apart, take the poses in turn. With two poses the
        // first comes at 0.4, the second at 0.65 and the first again at 0.9; as eleven is odd, the
        // first also comes last. 2.9 is where the other curves of `Greeting` begin their way back.
        for (int i = 0; i < 11; ++i)
            curve += "; " + std::to_string(0.4F + 0.25F * static_cast<float>(i)) + ": " +
                     std::string(words[static_cast<std::size_t>(i) % words.size()]);
        // 3.8 is the length of the greeting, so the arm is at rest just as the motion ends.
        AddArm(side, curve + "; 3.8: rest");
    }

    /// Goes through the ways in which somebody stands. What stays still meanwhile breathes, looks round and
    /// blinks.
    void AddStances(std::span<const Stance> stances)
    {
        // Offsets for the four keys of a stance, as parts of the `swing`. The first and the last
        // are 0, so the stance itself is met where it begins and where the change to the next one
        // starts.
        constexpr std::array<float, 4> swings{0, 1, -1, 0};
        // Writes one parameter for the whole round of stances; `value` tells how to get its number
        // out of a stance.
        const auto add = [&](std::string_view parameter, float swing,
                             const std::function<float(const Stance&)>& value) {
            std::vector<Curve::Key> keys;
            for (std::size_t i = 0; i < StanceOrder.size(); ++i) {
                const float still = value(stances[StanceOrder[i]]);
                // Four keys for each stance but the last, which needs only the one that closes the
                // loop: 6 * 4 + 1 = 25 keys. With a head at 10 and a swing of 2, the third stance
                // has 10 at 20, 12 at 22.9, 8 at 25.8 and 10 at 28.7, and then goes to the next
                // stance by 30.
                for (std::size_t k = 0; k < (i + 1 < StanceOrder.size() ? swings.size() : 1); ++k)
                    keys.push_back({static_cast<float>(i) * StanceTime + static_cast<float>(k) * StanceStep,
                                    {still + swing * swings[k]}});
            }
            Add(parameter, Soft(std::move(keys)));
        };
        add("ParamHips", 0.08F, [](const Stance& stance) { return stance.hip; });
        add("ParamAngleZ", 2, [](const Stance& stance) { return stance.head; });
        add("ParamAngleX", 2.5F, [](const Stance& stance) { return stance.turn; });
        // The turn and the lean of the body are worked out from the stance by functions, while the
        // three above are read straight from its fields.
        add("ParamBodyAngleX", 1.4F, BodyTurnOf);
        add("ParamBodyAngleZ", 0.8F, LeanOf);
        for (const char side : {'L', 'R'}) {
            // The arms take the way through text, so that `AddArm` can look up the poses and treat
            // the hand's shape as it does elsewhere.
            std::string poses;
            for (std::size_t i = 0; i < StanceOrder.size(); ++i) {
                const Stance& stance = stances[StanceOrder[i]];
                const std::string pose(side == 'L' ? stance.left : stance.right);
                const float start = static_cast<float>(i) * StanceTime;
                poses += std::to_string(start) + ": " + pose + ";";
                // The same pose again after 8.7 holds the arm still until the change begins.
                // Without this second key it would drift towards the next pose during the whole
                // stance. The last stance needs none, as the loop ends with its first key.
                if (i + 1 < StanceOrder.size())
                    poses += std::to_string(start + 3 * StanceStep) + ": " + pose + ";";
            }
            // The text ends with a semicolon, so this relies on `Words` giving no empty piece
            // after it: such a piece would have no time and would throw in `AddArm`.
            AddArm(side, poses);
        }
    }

    /// `times` tells how often all of it comes.
    void AddLines(std::string_view lines, int times = 1)
    {
        // Rows are parted by line ends alone, so a long curve has to stay on one line of the text.
        for (const std::string_view row : engine::Words(lines, "\n")) {
            const std::string_view line = engine::Trim(row);
            // The raw strings begin with a line end, and "exp_off" as well as most reactions'
            // `held` are empty; none of that is an error.
            if (line.empty())
                continue;
            const std::string_view name = line.substr(0, line.find(' '));
            const std::string_view curve = line.substr(name.size());
            // The last letter of the name is the side. `times` has no effect on arms: their keys
            // are written once, so a text that is to be repeated should not contain any.
            if (name == "ArmL" || name == "ArmR") {
                AddArm(name.back(), curve);
            } else {
                // The unshifted keys are kept apart, because `keys` grows while they are being
                // copied from.
                const std::vector<Curve::Key> once = Curve::Parse(curve).Keys();
                std::vector<Curve::Key> keys = once;
                for (int i = 1; i < times; ++i) {
                    // Starts at 1, since the first key of a round falls on the last one of the
                    // round before. In the second round the key at 2 comes at 32, and the one at
                    // 30 closes the motion at 60.
                    for (std::size_t k = 1; k < once.size(); ++k) {
                        keys.push_back(once[k]);
                        keys.back().time += static_cast<float>(i) * IdleTime;
                    }
                }
                // Each parameter gets its own copy of the keys, which are still needed for the
                // other side or for the shift of a lean.
                for (const std::string& id : ParametersOf(name))
                    Add(id, Soft(keys));
                if (name == "Lean") {
                    // Has to come after the tilt has been written, as it overwrites the degrees. A
                    // lean of 8 becomes a shift of -0.6, and one of -5 becomes 0.375, at the same
                    // times and with the same eases, so that tilt and shift stay together.
                    for (Curve::Key& key : keys)
                        key.value[0] *= WayOfLeaning;
                    Add("ParamBodyX", Soft(std::move(keys)));
                }
            }
        }
    }

private:
    const PuppetData& asset;
    PuppetData::Motion& motion;
};

/// The last motion's end goes on: the head sways a little, and what `moving` names has its own way.
void AddHeld(PuppetData& asset, std::string_view moving)
{
    // The lines of `Held` and of each `held` end at this time too, so all of them have to change
    // together.
    constexpr float time = 4;
    // A copy and not a reference: the next line adds to the same list, which may move its
    // elements. It also means that the reaction has to be the last motion in the puppet when this
    // is called.
    const PuppetData::Motion before = asset.motions.back();
    PuppetData::Motion& motion = asset.motions.emplace_back();
    motion.name = before.name + "_hold";
    motion.length = time;
    motion.loops = true;
    Writer writer(asset, motion);
    // What moves on its own is written first, because the loop below fills in only the parameters
    // that have no track by then. The other order would give some of them two.
    writer.AddLines(moving);
    writer.AddLines(Held);
    const int tilt = asset.FindParameter("ParamAngleZ");
    // Everything else that the reaction moved has to be held as well, since a parameter without a
    // track here would not keep the pose.
    for (const PuppetData::Motion::Track& track : before.tracks) {
        // An arm named in `moving` has tracks for all its parameters by now, so none of its old
        // values is taken over. The eyes and the breath come from `Held` in the same way.
        if (std::ranges::count(motion.tracks, track.parameter, &PuppetData::Motion::Track::parameter) > 0)
            continue;
        const float end = track.curve.At(before.length)[0];
        // The head gives way to 0.6 of its tilt at half time and then comes back: 13 becomes 7.8
        // at 2 and is 13 again at 4. For any other parameter all three keys are equal and it stays
        // still.
        const float middle = track.parameter == tilt ? end * 0.6F : end;
        // Starts and ends with the value of the reaction's last moment, so neither the change into
        // the loop nor its repetition shows a jump.
        motion.tracks.push_back({track.parameter, Soft({{0, {end}}, {time / 2, {middle}}, {time, {end}}})});
    }
}

} // namespace

// The puppet must have its parameters before this is called, since tracks refer to them by index
// and a name that is not found throws. If that happens, the motions added so far stay in the
// puppet.
void AddMotions(PuppetData& asset, const Manner& manner)
{
    // The reference is used only until the next motion is added. The same holds for the greeting
    // and the board's idle motion below.
    PuppetData::Motion& idle = asset.motions.emplace_back();
    idle.name = "idle_basic";
    // One span less than there are entries, because the last entry only closes the loop: 10 * 6 =
    // 60.
    idle.length = StanceTime * static_cast<float>(StanceOrder.size() - 1);
    idle.loops = true;
    Writer(asset, idle).AddStances(manner.stances);
    // Gives 2. The cast drops a remainder, so with a length of 75 the last 15 would have neither
    // breath nor blinks.
    Writer(asset, idle).AddLines(Idle, static_cast<int>(idle.length / IdleTime));

    PuppetData::Motion& greeting = asset.motions.emplace_back();
    greeting.name = "ac_aisatsu01";
    // The same end as in the keys of `Greeting` and in `AddGreeting`; a new length has to be set
    // in all three.
    greeting.length = 3.8F;
    greeting.next = "idle_basic";
    Writer(asset, greeting).AddLines(Greeting);
    // The arms are not in the common text, because each character brings its own poses for them.
    Writer(asset, greeting).AddGreeting('L', manner.greetingLeft);
    Writer(asset, greeting).AddGreeting('R', manner.greetingRight);

    // Appends and writes one motion at a time, so `motion` is never used after the list has grown
    // again.
    const auto add = [&asset](std::span<const Row> rows, bool loops, std::string_view next) {
        for (const Row& row : rows) {
            PuppetData::Motion& motion = asset.motions.emplace_back();
            motion.name = row.name;
            motion.length = row.length;
            motion.loops = loops;
            motion.next = next;
            Writer(asset, motion).AddLines(row.tracks);
        }
    };
    add(Motions, false, "idle_basic");
    PuppetData::Motion& boardIdle = asset.motions.emplace_back();
    boardIdle.name = "idle_board";
    // As long as one round of `Idle`, which is therefore written only once below.
    boardIdle.length = 30;
    boardIdle.loops = true;
    Writer(asset, boardIdle).AddLines(BoardIdle);
    Writer(asset, boardIdle).AddLines(Idle);
    add(BoardMotions, false, "idle_board");
    for (const auto& [row, held] : Reactions) {
        // Names the loop before it exists; that is enough, since the link is a name and the loop
        // is added right after this.
        add({&row, 1}, false, std::string(row.name) + "_hold");
        // Must follow directly, as it takes the last motion for the one to go on from. Adding all
        // the reactions first would make every loop continue the last of them.
        AddHeld(asset, held);
    }
    // With neither a loop nor a successor, nothing leads from here back to the idle motion.
    add(Exits, false, "");
    // These loop, so a face lasts longer than its length of 1.
    add(Expressions, true, "");
}

} // namespace cast
