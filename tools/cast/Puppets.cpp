/*
 * Builds the data of one bending character, from its parameters and joints to its drawn parts and
 * movement, and returns it as bytes. MakePuppet passes one PuppetData through the steps, and each
 * builds on what the earlier ones left there. Parameters come first, because joints and movement
 * refer to them by index, which Figure::At finds by name. Joints and parts are laid out for a
 * build of 1 and widened together once everything is drawn.
 */
#include "tools/cast/Puppets.h"

#include "tools/cast/Motions.h"
#include "tools/cast/Parts.h"
#include "tools/cast/Poses.h"

#include <stdexcept>

namespace cast {

using engine::PuppetData;

// A misspelt parameter, or one asked for before AddParameters has run, ends in an exception here
// instead of an index that bends the wrong thing.
Ramp Figure::At(std::string_view parameter, float to, float from) const
{
    const int index = asset.FindParameter(parameter);
    if (index < 0)
        throw std::logic_error("there is no parameter " + std::string(parameter));
    return {static_cast<std::uint16_t>(index), from, to};
}

namespace {

/// World units for each layout unit.
constexpr float Unit = 0.0009F;

void AddParameters(PuppetData& asset, const Look& look)
{
    // The first stance supplies the defaults, so a puppet that nothing moves already stands in its
    // own manner.
    const Stance& stance = MannerOf(look.id).stances.front();
    asset.parameters.push_back({"ParamAngleX", -30, 30, stance.turn});
    asset.parameters.push_back({"ParamAngleY", -30, 30, 0});
    asset.parameters.push_back({"ParamAngleZ", -30, 30, stance.head});
    asset.parameters.push_back({"ParamBodyAngleX", -10, 10, BodyTurnOf(stance)});
    asset.parameters.push_back({"ParamBodyAngleY", -10, 10, 0});
    asset.parameters.push_back({"ParamBodyAngleZ", -10, 10, LeanOf(stance)});
    for (const char* id : {"ParamEyeLOpen", "ParamEyeROpen"})
        asset.parameters.push_back({id, 0, 1, 1});
    for (const char* id :
         {"ParamEyeLSmile", "ParamEyeRSmile", "ParamMouthOpenY", "ParamCheek", "ParamTeremimi"})
        asset.parameters.push_back({id, 0, 1, 0});
    for (const char* id : {"ParamEyeForm", "ParamEyeBallX", "ParamEyeBallY", "ParamBrowLY", "ParamBrowRY",
                           "ParamBrowLAngle", "ParamBrowRAngle", "ParamMouthForm", "ParamMouthForm2",
                           "ParamBreath", "ParamBodyX", "ParamBodyNear", "ParamBodyJump", "ParamShoulder"})
        asset.parameters.push_back({id, -1, 1, 0});
    for (const char* id :
         {"ParamHairFront", "ParamHairBack", "ParamPhysics3", "ParamPhysicsA", "ParamPhysicsB"})
        asset.parameters.push_back({id, -1, 1, 0});
    asset.parameters.push_back({"ParamHips", -1, 1, stance.hip});
    for (const char side : {'L', 'R'}) {
        const ArmValues values = ArmValuesOf(FindArmPose(side == 'L' ? stance.left : stance.right));
        for (std::size_t i = 0; i < values.size(); ++i) {
            const ArmParameter& arm = ArmParameters[i];
            // IdOf has to give the very names that AddBones puts together, such as "ParamArmLA"
            // from "ParamArm?A" for the left, or At throws there.
            asset.parameters.push_back({IdOf(arm, side), arm.min, arm.max, values[i]});
        }
    }
}

/// The joints in the order of `Joint`.
void AddBones(PuppetData& asset, const Figure& figure)
{
    // The reference is used only until the next joint is added, since a growing list may move its
    // elements. Give a joint all its bends before calling add again.
    const auto add = [&](int parent, Vec2 pivot) -> PuppetData::Bone& {
        return asset.bones.emplace_back(PuppetData::Bone{parent, ToModel(pivot), {}});
    };
    /// Both ways alike. Angles count against the clock, places upwards.
    const auto bend = [&](PuppetData::Bone& bone, std::string_view parameter, float to, float angle,
                          Vec2 move = {}, Vec2 grow = {}) {
        // One call makes two mirrored ramps: "ParamBodyAngleZ" with 10 and -5 turns the hips by -5
        // degrees at 10 and by 5 at -10.
        for (const float side : {1.0F, -1.0F})
            bone.bends.push_back(
                {figure.At(parameter, to * side), angle * side, move * (Scale * side), grow * side});
    };
    PuppetData::Bone& ground = add(-1, {0, 1020});
    bend(ground, "ParamBodyX", 1, 0, {90, 0});
    bend(ground, "ParamBodyNear", 1, 0, {0, -26}, {0.06F, 0.06F});
    bend(ground, "ParamBodyJump", 1, 0, {0, 48});
    PuppetData::Bone& hips = add(Ground, {0, 470});
    bend(hips, "ParamHips", 1, 3, {HipShift * BodySize.x, 0});
    bend(hips, "ParamBodyAngleZ", 10, -5);
    PuppetData::Bone& chest = add(Hips, {0, 420});
    // Turns add up from parent to child. At "ParamHips" 1 the hips' 3 degrees and these -5 leave
    // the chest at -2, leaning against the hips.
    bend(chest, "ParamHips", 1, -5);
    bend(chest, "ParamBodyAngleZ", 10, -5);
    bend(chest, "ParamBodyAngleY", 10, 0, {0, 4}, {-0.01F, 0.02F});
    bend(chest, "ParamBreath", 1, 0, {0, 0.6F}, {0.004F, 0.009F});
    PuppetData::Bone& head = add(Chest, {0, 100});
    bend(head, "ParamAngleZ", 30, -17);
    bend(head, "ParamAngleX", 30, 0, {5, 0});
    bend(head, "ParamAngleY", 30, 0, {0, 4});
    for (const float side : {1.0F, -1.0F}) {
        const auto onSide = [side](Vec2 p) { return Vec2{side * p.x, p.y}; };
        const std::string arm = side > 0 ? "ParamArmL" : "ParamArmR";
        const std::string hand = side > 0 ? "ParamHandLA" : "ParamHandRA";
        const auto turn = [&](PuppetData::Bone& bone, const std::string& parameter, float from, float to) {
            // The value is itself the angle, mirrored for the right arm: 175 turns the left
            // shoulder by 175 and the right one by -175. Each end has its own ramp because bend
            // serves only ranges that are alike both ways, and -60 to 175 isn't.
            bone.bends.push_back({figure.At(parameter, to), to * side, {}, {}});
            bone.bends.push_back({figure.At(parameter, from), from * side, {}, {}});
        };
        // Index of the joint that the next add creates. The rest of the arm counts from it: the
        // elbow is shoulder + 2, the wrist shoulder + 3.
        const auto shoulder = static_cast<int>(asset.bones.size());
        PuppetData::Bone& upper = add(Chest, onSide(Shoulder));
        turn(upper, arm + "A", -60, 175);
        // Raised arms lift the shoulder.
        upper.bends.push_back({figure.At(arm + "A", 175, 60), 0, Vec2{-8 * side, 22} * Scale, {}});
        bend(upper, "ParamShoulder", 1, 0, {0, 7});
        // The chest turns under the shoulders (`Turn` in Body.cpp), and they go with it.
        for (const float way : {1.0F, -1.0F})
            upper.bends.push_back({figure.At("ParamBodyAngleX", 10 * way),
                                   0,
                                   Vec2{way * 6 - side * 4.6F, 0} * BodySize * Scale,
                                   {}});
        const Ramp forward = figure.At(arm + "C", 1);
        // Shares the shoulder's place and has no bends. The elbow doesn't hang on it, but the
        // wrist's parent index counts it, so it has to stay between the two.
        add(shoulder, onSide(Shoulder));
        PuppetData::Bone& lower = add(shoulder, onSide(Elbow));
        // The sign is opposite to that of turn, because positive values bend the elbow inwards but
        // lift the shoulder outwards. At 330 the left forearm turns by -330, at -180 by 180.
        lower.bends.push_back({figure.At(arm + "B", MostBentIn), -MostBentIn * side, {}, {}});
        lower.bends.push_back({figure.At(arm + "B", MostBentOut), -MostBentOut * side, {}, {}});
        // At 1 the elbow has gone 0.6 of the way to the shoulder, which leaves 0.4 of the upper
        // arm's length to be seen.
        lower.bends.push_back(
            {forward, 0, (ToModel(onSide(Shoulder)) - ToModel(onSide(Elbow))) * MostForward, {}});
        turn(add(shoulder + 2, onSide(Wrist)), hand, -90, 90);
    }
}

/// The trunk and the legs; arms only move outwards with their shoulders.
void Widen(PuppetData& asset, float build)
{
    // Exactly as far as scaling by the build moves the shoulder itself, so the arms stay attached
    // to the wider chest and keep their own thickness.
    const float outwards = (build - 1) * ToModel(Shoulder).x;
    const auto widened = [&](int bone, float x) {
        // ArmR has to be tested before ArmL, since the right arm's joints also pass the second
        // test.
        return bone == Head ? x : bone >= ArmR ? x - outwards : bone >= ArmL ? x + outwards : x * build;
    };
    for (std::size_t i = 0; i < asset.bones.size(); ++i)
        asset.bones[i].pivot.x = widened(static_cast<int>(i), asset.bones[i].pivot.x);
    for (PuppetData::Part& part : asset.parts) {
        for (Vec2& point : part.points)
            point.x = widened(part.bone, point.x);
    }
}

void AddMovement(PuppetData& asset, const Figure& figure)
{
    const auto place = [&](std::string_view parameter) { return figure.At(parameter, 1).parameter; };
    asset.harmonics = {{place("ParamBreath"), 0.6F, 4},
                       {place("ParamBodyAngleZ"), 0.7F, 4},
                       {place("ParamAngleZ"), 1.4F, 4}};
    using Input = PuppetData::Sway::Input;
    // The weights bring degrees near the range of "ParamBodyX": 30 * 0.045 is 1.35 and 30 * 0.05
    // is 1.5, against 1 * 1.
    const std::vector<Input> head{
        {place("ParamAngleX"), 0.045F}, {place("ParamAngleZ"), 0.05F}, {place("ParamBodyX"), 1}};
    const std::vector<Input> body{
        {place("ParamBodyAngleX"), 0.1F}, {place("ParamBodyAngleZ"), 0.12F}, {place("ParamBodyX"), 1.4F}};
    // What is behind lags to the other side.
    const auto sway = [&](std::string_view to, std::vector<Input> inputs, float stiffness, float damping) {
        // The list came by value, so turning the signs here leaves the shared head and body inputs
        // as they are for the next call.
        for (Input& input : inputs)
            input.weight = -input.weight;
        asset.sways.push_back({place(to), std::move(inputs), stiffness, damping});
    };
    sway("ParamHairFront", head, 90, 7);
    sway("ParamHairBack", head, 38, 4.5F);
    sway("ParamPhysics3", head, 70, 3);
    sway("ParamPhysicsA", body, 60, 4);
    sway("ParamPhysicsB", body, 34, 4.5F);
}

} // namespace

engine::Bytes MakePuppet(std::string_view name, bool hasHead)
{
    const std::uint32_t id = FindId(name);
    if (id == 0)
        return {};
    PuppetData asset;
    asset.name = name;
    const Look look = LookOf(id);
    asset.unit = Unit * look.height;
    AddParameters(asset, look);
    Figure figure(asset, look, CostumeOf(name));
    AddBones(asset, figure);
    // Leaving out the head skips only its drawings; its joint and parameters remain, so indices
    // and movement don't change.
    if (hasHead)
        DrawHairBehind(figure);
    DrawBody(figure);
    DrawSleeves(figure);
    if (hasHead)
        DrawHead(figure);
    DrawForearms(figure);
    // Has to follow the last drawing: parts added later would keep the narrow shape while their
    // joints have moved.
    Widen(asset, look.build);
    AddMovement(asset, figure);
    AddMotions(asset, MannerOf(id));
    return asset.Write();
}

} // namespace cast
