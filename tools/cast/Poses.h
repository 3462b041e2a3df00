#pragma once

#include "tools/cast/Sketch.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

/// What the cast do with their arms, and how each of them stands when nothing happens.
namespace cast {

/// In the order in which fingers open, so that a hand gets from one to the other by itself.
enum class Hand
{
    Two,
    Pointing,
    Fist,
    Easy,
    Open
};
constexpr std::size_t HandShapes = 5;

/// How far an elbow bends to either side, in degrees.
constexpr float MostBentOut = -180;
constexpr float MostBentIn = 330;

/// The parameters of one arm: "ParamArmL" or "ParamHandL" and these endings.
struct ArmParameter
{
    std::string_view id;
    float min;
    float max;
};
constexpr std::array<ArmParameter, 5> ArmParameters{{
    {"ParamArm?A", -60, 175},                ///< Of the shoulder, outwards; degrees.
    {"ParamArm?B", MostBentOut, MostBentIn}, ///< Of the elbow, inwards.
    {"ParamArm?C", 0, 1},                    ///< How far the elbow comes forward.
    {"ParamHand?", 0, HandShapes - 1},
    {"ParamHand?A", -90, 90}, ///< Of the wrist.
}};
/// For one side: 'L' or 'R'.
std::string IdOf(const ArmParameter& parameter, char side);
/// What an elbow that comes forward takes from the length of the upper arm.
constexpr float MostForward = 0.6F;
constexpr std::size_t HandShape = 3; ///< The place of "ParamHand?".
using ArmValues = std::array<float, ArmParameters.size()>;

/// The place of a pose of an arm among all; throws for a name that there isn't.
std::size_t FindArmPose(std::string_view name);
ArmValues ArmValuesOf(std::size_t pose);

/// One way to stand.
struct Stance
{
    float hip = 0;         ///< -1 to 1: the foot that carries the weight.
    float head = 0;        ///< "ParamAngleZ".
    float turn = 0;        ///< "ParamAngleX".
    std::string_view left; ///< Poses of the arms.
    std::string_view right;
};
/// The shoulders slope against the tilt of the head, "ParamBodyAngleZ", and one of them comes forward,
/// "ParamBodyAngleX": nobody stands like a soldier.
float LeanOf(const Stance& stance);
float BodyTurnOf(const Stance& stance);

/// How each of the cast carries himself.
struct Manner
{
    /// The first one is for whoever is only looked at; they come back to it in the middle.
    std::array<Stance, 5> stances;
    std::string_view greetingLeft; ///< One pose, or two between which the hand goes to and fro.
    std::string_view greetingRight;
};
const Manner& MannerOf(std::uint32_t id);

} // namespace cast
