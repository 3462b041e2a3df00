/*
 * Holds how the cast stand and gesture, and turns a named arm pose into values for the model. The
 * poses are written as points of a drawing, which is easy to edit; ArmValuesOf measures them
 * against the arm at rest and gets angles from them. A caller goes from a name through FindArmPose
 * to an index, from there through ArmValuesOf to the values, and pairs these with the ids that
 * IdOf makes for one side. MannerOf picks a person's stances and greetings, which refer to the
 * poses by name. The tables are constant, so the calls share no changing state.
 */
#include "tools/cast/Poses.h"

#include "tools/cast/Look.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace cast {

namespace {

/// Where the joints are, with the arm on the viewer's right; the wrist tells a direction only.
struct ArmPose
{
    // The key for FindArmPose, which takes the first match: a second entry of the same name would
    // not be reached.
    std::string_view name;
    // In the coordinates of the drawing, where y grows downwards: the wrist of "hang" lies at 412,
    // that of "up" at -40. ArmValuesOf passes both joints through ToModel before it measures
    // angles.
    Vec2 elbow;
    Vec2 wrist;
    // Handed to the model as a number, so the values of the enumerators matter and not just their
    // names.
    Hand hand = Hand::Easy;
    float turn = 0;        ///< Of the hand.
    bool isInside = false; ///< The hand goes up before the body, though it ends beside it.
};
// The names in Manners refer to this table, but the compiler doesn't check them: a misspelt one
// throws when it is looked up. Adding or moving entries shifts the indices that FindArmPose
// returns, so keep names and not indices in anything that is stored. Some poses come in pairs for
// a movement: "wave" and "wave2" share the elbow at 184, 258, while the wrist goes from 212, 150
// to 238, 158, so that just the forearm and the hand swing.
constexpr ArmPose ArmPoses[] = {
    {"hang", {122, 302}, {134, 412}},
    {"swing", {134, 298}, {160, 404}},
    {"hip", {178, 280}, {112, 372}, Hand::Easy, 18},
    {"clasp", {142, 296}, {44, 372}, Hand::Easy, 0},
    {"heart", {140, 288}, {48, 236}, Hand::Easy, 0},
    {"fold", {124, 274}, {10, 252}, Hand::Easy, 0},
    {"under", {126, 284}, {12, 280}, Hand::Easy, 0},
    {"chin", {122, 278}, {72, 163}, Hand::Pointing, -2},
    {"cheek", {142, 262}, {98, 158}, Hand::Easy, 0},
    {"mouth", {132, 262}, {52, 158}, Hand::Easy, 20},
    {"glasses", {136, 262}, {84, 156}, Hand::Pointing, 0},
    {"phones", {176, 226}, {138, 116}, Hand::Easy, 0},
    {"salute", {210, 168}, {144, 76}, Hand::Easy, 0},
    {"hair", {204, 178}, {156, 80}, Hand::Easy, 0},
    {"hair2", {204, 178}, {148, 86}, Hand::Easy, 14},
    {"finger", {140, 286}, {138, 176}, Hand::Pointing, 0},
    {"finger2", {140, 286}, {128, 178}, Hand::Pointing, -10},
    {"peace", {162, 272}, {154, 160}, Hand::Two, 8},
    {"pump", {154, 290}, {132, 182}, Hand::Fist, 0},
    {"palm", {140, 286}, {138, 178}, Hand::Open, 0},
    {"palm2", {138, 286}, {118, 180}, Hand::Open, 10},
    {"pump2", {130, 290}, {88, 200}, Hand::Fist, 0},
    {"peace2", {130, 284}, {90, 186}, Hand::Two, 4},
    {"pocket", {158, 294}, {122, 396}, Hand::Fist, 12},
    {"lapel", {148, 292}, {66, 216}, Hand::Fist, 0},
    {"tie", {136, 290}, {14, 204}, Hand::Fist, 0},
    {"lock", {206, 206}, {140, 106}, Hand::Easy, 0},
    {"elbow", {126, 290}, {-52, 300}, Hand::Easy, 0},
    {"shrug", {142, 290}, {230, 236}, Hand::Open, -20},
    {"hello", {156, 280}, {170, 168}, Hand::Open, -4, true},
    {"wave", {184, 258}, {212, 150}, Hand::Open, 0, true},
    {"wave2", {184, 258}, {238, 158}, Hand::Open, -12, true},
    {"show", {196, 178}, {268, 78}, Hand::Open, 14},
    {"point", {196, 178}, {268, 78}, Hand::Pointing, 0},
    {"up", {172, 84}, {168, -40}, Hand::Open, 0},
    {"fistup2", {172, 92}, {162, -28}, Hand::Fist, 0},
    {"fistup", {166, 88}, {146, -32}, Hand::Fist, 0},
    {"lift", {200, 226}, {226, 112}, Hand::Open, 8},
    {"lift2", {204, 240}, {226, 126}, Hand::Open, 2},
    {"there", {204, 236}, {262, 146}, Hand::Pointing, 4},
    {"strike", {204, 204}, {226, 92}, Hand::Fist, 0},
    {"wink", {196, 206}, {146, 92}, Hand::Two, 6},
};

// In the order of ids. One stance is thoughtful, another cheerful, and nobody shares all of them. Everybody
// comes back to the first after each gesture: it must go with any words.
constexpr std::array<Manner, CastSize> Manners{{
    {.stances = {{{0.7F, 8, 0, "hip", "hip"},
                  {-0.6F, 8, 8, "under", "fold"},
                  {0.7F, 8, -6, "finger", "hip"},
                  {-0.7F, -8, 4, "elbow", "hang"},
                  {0.6F, 10, -5, "lock", "hip"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "hip"},
    {.stances = {{{-0.6F, 10, 4, "chin", "under"},
                  {0.6F, -6, 0, "hang", "glasses"},
                  {-0.4F, 8, -6, "heart", "hang"},
                  {0.6F, 8, -4, "pocket", "lapel"},
                  {-0.5F, -8, 5, "hang", "lock"}}},
     .greetingLeft = "hang",
     .greetingRight = "palm palm2"},
    {.stances = {{{0.8F, 14, 0, "hip", "hang"},
                  {-0.6F, -12, 5, "clasp", "clasp"},
                  {0.6F, 12, -5, "swing", "peace"},
                  {-0.7F, 12, 4, "hang", "elbow"},
                  {0.7F, -12, -4, "lock", "hang"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "hang"},
    {.stances = {{{-0.7F, -12, 4, "phones", "hang"},
                  {0.7F, 10, -4, "finger", "hip"},
                  {-0.5F, -10, 6, "clasp", "clasp"},
                  {0.6F, 8, 5, "hip", "lock"},
                  {-0.6F, -10, -4, "elbow", "hang"}}},
     .greetingLeft = "peace",
     .greetingRight = "hip"},
    {.stances = {{{0.4F, 6, -6, "heart", "hang"},
                  {-0.5F, -8, 5, "chin", "under"},
                  {0.6F, 12, -4, "hang", "cheek"},
                  {0.5F, -6, -5, "lapel", "pocket"},
                  {-0.5F, 8, 4, "hang", "lock"}}},
     .greetingLeft = "heart",
     .greetingRight = "hang"},
    {.stances = {{{0.8F, -10, 0, "hip", "hip"},
                  {-0.7F, 10, 5, "swing", "pump"},
                  {0.7F, 12, -4, "peace", "hip"},
                  {-0.7F, -8, 4, "pocket", "pocket"},
                  {0.7F, 12, -5, "lock", "hip"}}},
     .greetingLeft = "pump pump2",
     .greetingRight = "hip"},
    {.stances = {{{-0.5F, 10, 3, "hang", "glasses"},
                  {0.6F, 14, -5, "chin", "hang"},
                  {-0.4F, -8, 4, "chin", "under"},
                  {0.6F, 8, -5, "pocket", "pocket"},
                  {-0.5F, -8, 4, "tie", "hang"}}},
     .greetingLeft = "hang",
     .greetingRight = "wave wave2"},
    {.stances = {{{0.7F, -8, -4, "hip", "chin"},
                  {-0.6F, 8, 4, "hang", "salute"},
                  {0.6F, -6, 6, "under", "fold"},
                  {-0.6F, -8, 5, "pocket", "lapel"},
                  {0.7F, 8, -4, "lock", "pocket"}}},
     .greetingLeft = "hip",
     .greetingRight = "salute"},
    {.stances = {{{-0.5F, -12, 0, "clasp", "clasp"},
                  {0.6F, 10, -4, "heart", "hang"},
                  {-0.5F, -8, 5, "heart", "hang"},
                  {0.6F, 12, -4, "hang", "elbow"},
                  {-0.6F, -10, 5, "lock", "hang"}}},
     .greetingLeft = "palm palm2",
     .greetingRight = "palm palm2"},
    {.stances = {{{0.5F, -6, 5, "under", "fold"},
                  {-0.7F, 8, -4, "hang", "hip"},
                  {0.4F, -8, 4, "chin", "under"},
                  {0.5F, 6, -4, "tie", "hang"},
                  {-0.6F, -6, 5, "pocket", "lapel"}}},
     .greetingLeft = "heart",
     .greetingRight = "hang"},
    {.stances = {{{-0.5F, -6, 4, "clasp", "clasp"},
                  {0.7F, 8, -6, "swing", "heart"},
                  {-0.6F, -8, 5, "hang", "hip"},
                  {0.7F, -10, 4, "hip", "lock"},
                  {-0.6F, 8, -5, "elbow", "hang"}}},
     .greetingLeft = "swing",
     .greetingRight = "heart"},
    {.stances = {{{0.5F, 10, -4, "finger", "under"},
                  {-0.5F, -8, 5, "glasses", "hang"},
                  {0.6F, 10, -4, "heart", "hang"},
                  {-0.5F, -8, 4, "hang", "elbow"},
                  {0.5F, 8, -5, "lock", "under"}}},
     .greetingLeft = "peace",
     .greetingRight = "under"},
    {.stances = {{{-0.8F, 10, 0, "swing", "hip"},
                  {0.7F, 12, -5, "pump", "hang"},
                  {-0.7F, 10, 5, "hello", "hip"},
                  {0.7F, -8, 4, "pocket", "pocket"},
                  {-0.7F, 12, -5, "lock", "hip"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "hip"},
    {.stances = {{{0.5F, 6, -5, "hang", "hang"},
                  {-0.5F, -6, 5, "heart", "hang"},
                  {0.6F, 8, -4, "under", "fold"},
                  {-0.6F, -8, 5, "pocket", "pocket"},
                  {0.6F, 8, -4, "hang", "lock"}}},
     .greetingLeft = "hang",
     .greetingRight = "palm palm2"},
    {.stances = {{{-0.6F, 12, 0, "clasp", "clasp"},
                  {0.6F, -12, -4, "mouth", "hang"},
                  {-0.6F, 14, 5, "cheek", "under"},
                  {-0.6F, -12, 4, "lock", "hang"},
                  {0.6F, 10, -5, "hang", "elbow"}}},
     .greetingLeft = "palm palm2",
     .greetingRight = "heart"},
    {.stances = {{{0.7F, 12, -4, "heart", "hip"},
                  {-0.6F, -10, 4, "clasp", "clasp"},
                  {0.7F, 12, -5, "cheek", "hang"},
                  {0.7F, -12, 4, "hip", "lock"},
                  {-0.6F, 10, -4, "elbow", "hang"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "wave wave2"},
    {.stances = {{{-0.5F, -8, 5, "under", "fold"},
                  {0.5F, 8, -4, "glasses", "under"},
                  {-0.7F, -8, 4, "hang", "hip"},
                  {0.5F, 8, -5, "hang", "elbow"},
                  {-0.5F, -8, 5, "lock", "under"}}},
     .greetingLeft = "glasses",
     .greetingRight = "hang"},
    {.stances = {{{0.8F, 12, 0, "swing", "pump"},
                  {-0.8F, -12, 4, "hip", "hip"},
                  {0.6F, 12, -5, "peace", "hang"},
                  {-0.7F, 10, 4, "pocket", "pocket"},
                  {0.7F, -10, -5, "lock", "hang"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "swing"},
    {.stances = {{{0.6F, 12, -5, "phones", "hang"},
                  {-0.6F, -10, 0, "hip", "hang"},
                  {-0.6F, -10, 5, "swing", "heart"},
                  {0.6F, -10, 5, "elbow", "hang"},
                  {-0.6F, 12, -4, "hip", "lock"}}},
     .greetingLeft = "wave wave2",
     .greetingRight = "wave wave2"},
    {.stances = {{{0.5F, 6, -4, "heart", "hang"},
                  {-0.5F, -6, 4, "hang", "finger"},
                  {0.5F, 6, -5, "clasp", "clasp"},
                  {-0.6F, -6, 5, "lapel", "pocket"},
                  {0.5F, 8, -4, "pocket", "lock"}}},
     .greetingLeft = "hang",
     .greetingRight = "salute"},
    {.stances = {{{-0.7F, 14, 5, "mouth", "under"},
                  {0.7F, -12, -5, "cheek", "hip"},
                  {-0.6F, 12, 4, "heart", "hang"},
                  {0.6F, 10, -4, "hang", "elbow"},
                  {-0.7F, -12, 5, "lock", "hip"}}},
     .greetingLeft = "mouth",
     .greetingRight = "wave wave2"},
}};

/// Against the clock, in degrees.
float AngleBetween(Vec2 from, Vec2 to)
{
    // The cross product gives the sine and the dot product the cosine, both scaled by the same
    // lengths, so the lengths cancel out and the result lies between -180 and 180. From (0, -1),
    // straight down, to (1, 0) the cross product is 1 and the dot product 0, which gives 90.
    return std::atan2(Cross(from, to), from.x * to.x + from.y * to.y) * 180 / std::numbers::pi_v<float>;
}

} // namespace

// Makes the id for one arm out of a pattern that serves both: with 'L', a pattern "Arm?" would
// become "ArmL". The side has to be written as the model's ids have it; MakePortrait passes 'L'
// and 'R'. A pattern without a question mark comes back unchanged.
std::string IdOf(const ArmParameter& parameter, char side)
{
    std::string id(parameter.id);
    std::ranges::replace(id, '?', side);
    return id;
}

// Turns a name into the index that ArmValuesOf takes. The whole name must match, including case,
// and it must be a single one: a greeting such as "wave wave2" has to be split at the space first,
// or this throws. An unknown name is an error and gets no substitute, so a typing mistake in a
// table shows itself at once.
std::size_t FindArmPose(std::string_view name)
{
    const auto found = std::ranges::find(ArmPoses, name, &ArmPose::name);
    if (found == std::end(ArmPoses))
        throw std::invalid_argument("no arm does this: " + std::string(name));
    return static_cast<std::size_t>(found - ArmPoses);
}

// Measures a pose against the arm at rest. A pose with its joints exactly at Elbow and Wrist would
// give 0 for the shoulder, the elbow and forward. The index must come from FindArmPose, since it
// isn't checked here. The values know no side: the same ones go to the left or the right arm,
// depending on the ids they are set with.
ArmValues ArmValuesOf(std::size_t index)
{
    const ArmPose& pose = ArmPoses[index];
    // Taken from the shoulder, which stays in place in each pose; this vector also gives the full
    // length of the upper arm for the foreshortening below.
    const Vec2 upperAtRest = ToModel(Elbow) - ToModel(Shoulder);
    const Vec2 upper = ToModel(pose.elbow) - ToModel(Shoulder);
    const float shoulder = AngleBetween(upperAtRest, upper);
    // How far the forearm has turned in the picture as a whole, not against the upper arm. That is
    // why the shoulder's angle is set against it next.
    const float forearm =
        AngleBetween(ToModel(Wrist) - ToModel(Elbow), ToModel(pose.wrist) - ToModel(pose.elbow));
    // What remains for the elbow, brought into -180 to 180. Take a shoulder of 80 and a forearm of
    // -144: the difference is 224, which becomes -136, the short way round. With the wrist further
    // in than the elbow, 360 is added and it is 224 again, so the hand rises before the body. In
    // "hello" the wrist at 170 lies further out than the elbow at 156, so isInside has to ask for
    // this. "shrug" meets neither condition and keeps the way round the outside.
    float elbow = std::remainder(shoulder - forearm, 360.0F);
    // A hand that ends before the body goes up there, and not round the outside.
    if (elbow < -90 && (pose.isInside || pose.wrist.x < pose.elbow.x))
        elbow += 360;
    // An upper arm drawn shorter than at rest is taken to point towards the viewer. At 0.9 of the
    // length this is 0.1 / MostForward, and it reaches 1 once the arm is shorter by the share
    // MostForward. An arm drawn longer than at rest gives a negative number, which the clamp turns
    // into 0.
    const float forward = (1 - upper.Length() / upperAtRest.Length()) / MostForward;
    // The order must be that of ArmParameters, because callers match the two by index.
    return {shoulder, elbow, std::clamp(forward, 0.0F, 1.0F), static_cast<float>(pose.hand), pose.turn};
}

// Leans against the head, by about a third of its value: a head of 8 gives -2.8, one of -10 gives
// 3.5, and an upright head no lean.
float LeanOf(const Stance& stance)
{
    return -0.35F * stance.head;
}

float BodyTurnOf(const Stance& stance)
{
    // The hip carries the body along, and the sum is held within 10 to either side. A turn of 8
    // with a hip of 0.7 makes 8 + 4.9 = 12.9 and is cut to 10; a turn of -4 with a hip of 0.6
    // makes 0.2. Opposite signs therefore nearly cancel out, while equal ones soon reach the
    // limit.
    return std::clamp(stance.turn + 7 * stance.hip, -10.0F, 10.0F);
}

// Counts as PersonOf does, so Manners must keep the order of the people in the text, or someone
// gets another's gestures. The reference points into the constant table and stays valid while the
// program runs.
const Manner& MannerOf(std::uint32_t id)
{
    // Id 1 gives entry 0, and CastSize + 1 gives it again. Adding CastSize before taking 1 away
    // keeps id 0 from wrapping below zero; it gives the last entry.
    return Manners[(id + CastSize - 1) % CastSize];
}

} // namespace cast
