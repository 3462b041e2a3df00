#include "tools/cast/Puppets.h"

#include "tools/cast/Motions.h"
#include "tools/cast/Parts.h"

#include <stdexcept>

namespace cast {

using engine::PuppetData;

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

struct ArmPose
{
    float upper;
    float lower;
};
struct Pose
{
    ArmPose left;
    ArmPose right;
};
Pose PoseOf(Stance stance)
{
    switch (stance) {
    case Stance::HandOnHip:
        return {{32, 84}, {6, 14}};
    case Stance::HandsJoined:
        return {{6, 56}, {6, 54}};
    case Stance::HandAtHeart:
        return {{6, 16}, {13, 126}};
    case Stance::Easy:
        break;
    }
    return {{6, 12}, {6, 12}};
}

void AddParameters(PuppetData& asset, const Look& look)
{
    const Pose pose = PoseOf(look.stance);
    for (const char* id : {"ParamAngleX", "ParamAngleY", "ParamAngleZ"})
        asset.parameters.push_back({id, -30, 30, 0});
    for (const char* id : {"ParamBodyAngleX", "ParamBodyAngleY", "ParamBodyAngleZ"})
        asset.parameters.push_back({id, -10, 10, 0});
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
    asset.parameters.push_back({"ParamArmLA", -60, 170, pose.left.upper});
    asset.parameters.push_back({"ParamArmLB", -150, 150, pose.left.lower});
    asset.parameters.push_back({"ParamArmRA", -60, 170, pose.right.upper});
    asset.parameters.push_back({"ParamArmRB", -150, 150, pose.right.lower});
}

/// The joints in the order of `Joint`.
void AddBones(PuppetData& asset, const Figure& figure)
{
    const auto add = [&](int parent, Vec2 pivot) -> PuppetData::Bone& {
        return asset.bones.emplace_back(PuppetData::Bone{parent, ToModel(pivot), {}});
    };
    /// Both ways alike. Angles count against the clock, places upwards.
    const auto bend = [&](PuppetData::Bone& bone, std::string_view parameter, float to, float angle,
                          Vec2 move = {}, Vec2 grow = {}) {
        for (const float side : {1.0F, -1.0F})
            bone.bends.push_back(
                {figure.At(parameter, to * side), angle * side, move * (Scale * side), grow * side});
    };
    PuppetData::Bone& ground = add(-1, {0, 1020});
    bend(ground, "ParamBodyX", 1, 0, {90, 0});
    bend(ground, "ParamBodyNear", 1, 0, {0, -26}, {0.06F, 0.06F});
    bend(ground, "ParamBodyJump", 1, 0, {0, 22});
    PuppetData::Bone& hips = add(Ground, {0, 470});
    bend(hips, "ParamBodyAngleZ", 10, -5);
    PuppetData::Bone& chest = add(Hips, {0, 420});
    bend(chest, "ParamBodyAngleZ", 10, -5);
    bend(chest, "ParamBodyAngleY", 10, 0, {0, 4}, {-0.01F, 0.02F});
    bend(chest, "ParamBreath", 1, 0, {0, 0.6F}, {0.004F, 0.009F});
    PuppetData::Bone& head = add(Chest, {0, 100});
    bend(head, "ParamAngleZ", 30, -17);
    bend(head, "ParamAngleX", 30, 0, {5, 0});
    bend(head, "ParamAngleY", 30, 0, {0, 4});
    for (const float side : {1.0F, -1.0F}) {
        const std::string arm = side > 0 ? "ParamArmL" : "ParamArmR";
        PuppetData::Bone& upper = add(Chest, {side * 104, 176});
        upper.bends.push_back({figure.At(arm + "A", 170), 170 * side, {}, {}});
        upper.bends.push_back({figure.At(arm + "A", -60), -60 * side, {}, {}});
        bend(upper, "ParamShoulder", 1, 0, {0, 7});
        PuppetData::Bone& lower = add(static_cast<int>(asset.bones.size()) - 1, {side * 119, 300});
        lower.bends.push_back({figure.At(arm + "B", 150), -150 * side, {}, {}});
        lower.bends.push_back({figure.At(arm + "B", -150), 150 * side, {}, {}});
    }
}

void AddMovement(PuppetData& asset, const Figure& figure)
{
    const auto place = [&](std::string_view parameter) { return figure.At(parameter, 1).parameter; };
    asset.harmonics = {{place("ParamBreath"), 0.6F, 4},
                       {place("ParamBodyAngleZ"), 0.7F, 4},
                       {place("ParamAngleZ"), 1.4F, 4}};
    using Input = PuppetData::Sway::Input;
    const std::vector<Input> head{
        {place("ParamAngleX"), 0.045F}, {place("ParamAngleZ"), 0.05F}, {place("ParamBodyX"), 1}};
    const std::vector<Input> body{
        {place("ParamBodyAngleX"), 0.1F}, {place("ParamBodyAngleZ"), 0.12F}, {place("ParamBodyX"), 1.4F}};
    // What is behind lags to the other side.
    const auto sway = [&](std::string_view to, std::vector<Input> inputs, float stiffness, float damping) {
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
    if (hasHead)
        DrawHairBehind(figure);
    DrawBody(figure);
    DrawArms(figure);
    if (hasHead)
        DrawHead(figure);
    AddMovement(asset, figure);
    AddMotions(asset);
    return asset.Write();
}

} // namespace cast
