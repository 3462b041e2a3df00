/*
 * Drives one skeleton graphic: it picks the skin that fits the way body and head face, plays
 * animations on tracks, freezes poses and hangs things on bones. Initialize sorts the asset's
 * skins and subscribes to animation events, so it must run before either has an effect. Those
 * events come back through OnAnimationEvent, which plays sounds, calls the head effect delegates
 * or records a turn and then updates the skin. Animations start through Play, whose null result
 * tells the callers that there is no entry to adjust. Items loaded onto a bone are controllers of
 * the same class.
 */
#include "client/models/SkeletalController.h"

#include "client/media/AudioManager.h"
#include "client/models/SkeletalManager.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"

#include <cmath>

namespace k7n {

using engine::TrackEntry;

REGISTER_COMPONENT(SkeletalController, engine::Component)

namespace {

void RemoveAll(std::string& text, std::string_view part)
{
    // The search resumes at the cut itself, so a repetition that directly follows is removed too.
    // `part` must not be empty, or the loop wouldn't end.
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string::npos;)
        text.erase(at, part.size());
}

} // namespace

void SkeletalController::Initialize()
{
    SetSkinsAutomatically();
    SkeletonGraphic().state->onEvent.Add({this, &SkeletalController::OnAnimationEvent});
}

engine::SkeletonGraphic& SkeletalController::SkeletonGraphic() const
{
    // Looked up on first use and kept, which is why the field is mutable. The node must hold the
    // component, as the result is dereferenced.
    if (!skeletonGraphic)
        skeletonGraphic = Get<engine::SkeletonGraphic>();
    return *skeletonGraphic;
}

// Skins.

void SkeletalController::SetSkinsAutomatically()
{
    // Cleared first, so that a kind the asset lacks is empty and UpdateSkin can tell.
    skin_default = skin_body_re = skin_head_re = skin_headBody_re = {};
    for (const engine::SkeletonAsset::Skin& skin : SkeletonGraphic().Asset()->skins) {
        const auto is = [&skin](std::string_view part) { return skin.name.find(part) != std::string::npos; };
        // HeadBody_Re has to be tested before Body_Re, because its name contains the other. Of
        // several skins of one kind the last in the asset is kept.
        std::string& kind = is("HeadBody_Re") ? skin_headBody_re
                            : is("Body_Re")   ? skin_body_re
                            : is("Head_Re")   ? skin_head_re
                                              : skin_default;
        kind = skin.name;
    }
    UpdateSkin();
}

void SkeletalController::UpdateSkin()
{
    // A part fits when it faces the same way as the character as a whole. With isReversed false,
    // direction_body_re leaves only the head fitting and picks skin_body_re; with isReversed true,
    // direction_left makes both fit and picks skin_default.
    const bool bodyFits = isReversed == bodyIsReversed;
    const bool headFits = isReversed == headIsReversed;
    const std::string& skin = bodyFits && headFits ? skin_default
                              : bodyFits           ? skin_head_re
                              : headFits           ? skin_body_re
                                                   : skin_headBody_re;
    ChangeSkin(skin.empty() ? skin_default : skin);
}

void SkeletalController::ChangeSkin(std::string_view skinName)
{
    // UpdateSkin runs after many events that change nothing, and this spares them setting the same
    // skin again.
    if (skinName == SkeletonGraphic().Skin())
        return;
    SkeletonGraphic().SetSkin(skinName);
}

void SkeletalController::SetReverseStatus(bool reversed)
{
    isReversed = reversed;
    UpdateSkin();
}

// Only records the directions; the skin follows at the caller's next UpdateSkin.
void SkeletalController::Face(bool bodyReversed, bool headReversed)
{
    bodyIsReversed = bodyReversed;
    headIsReversed = headReversed;
}

std::string SkeletalController::CueOf(std::string event)
{
    // _02_End has to go before _02, or its _End would stay behind. So se_jump_02_End becomes jump
    // and the cue spin_se_skeletal_jump. The parts are cut wherever they stand, not just at the
    // ends.
    for (const std::string_view part : {"se_", "_01", "_02_End", "_02"})
        RemoveAll(event, part);
    return "spin_se_skeletal_" + event;
}

void SkeletalController::OnAnimationEvent(TrackEntry& entry, const std::string& name)
{
    if (name.starts_with("se_")) {
        if (AudioManager::Instance)
            AudioManager::Instance->PlaySE("spin_se", CueOf(name));
        return;
    }
    if (name == "headeffect" || name == "headeffect_end") {
        // Either delegate may be unset, and then the event does nothing.
        const auto& action = name == "headeffect" ? PlayHeadEffectAction : StopHeadEffectAction;
        if (action)
            action();
        return;
    }
    if (name == "direction_right")
        Face(false, false);
    else if (name == "direction_left")
        Face(true, true);
    else if (name == "direction_body_re")
        Face(true, false);
    else if (name == "direction_head_re")
        Face(false, true);
    else if (name == "idle_loop" && engine::Random::Common().Range(0, 10) <= 7)
        entry.trackTime = 0; // Most of the time it goes on breathing; now and then comes the rest.
    // Events with other names get here as well; the directions are unchanged then, and so is the
    // skin.
    UpdateSkin();
}

// Animations.

TrackEntry* SkeletalController::Play(std::string_view animationName, int trackIndex, bool loop,
                                     OnComplete onComplete)
{
    auto& state = *SkeletonGraphic().state;
    // A failure to set the animation is caught here and becomes a null result, so one bad name
    // doesn't stop the screen that asked for it.
    try {
        // The entry returned is that of the empty animation, and onComplete is dropped.
        if (animationName.empty())
            return &state.SetEmptyAnimation(trackIndex, 0);
        TrackEntry& entry = state.SetAnimation(trackIndex, animationName, loop);
        entry.onComplete = std::move(onComplete);
        return &entry;
    } catch (const std::exception& e) {
        engine::LogWarning(SkeletonGraphic().Asset()->name + ": " + e.what());
        return nullptr;
    }
}

void SkeletalController::PlayAnimation(std::string_view animationName, int trackIndex, bool loop,
                                       OnComplete onComplete)
{
    Play(animationName, trackIndex, loop, std::move(onComplete));
}

void SkeletalController::PlayAnimation(std::string_view animationName, MotionType motionType, bool loop,
                                       OnComplete onComplete)
{
    // Eyes play on track 1 and mouth on track 2, so they can run beside the body's animation on
    // track 0, where every other value ends up.
    const bool hasTrack = motionType == MotionType::Eyes || motionType == MotionType::Mouth;
    Play(animationName, hasTrack ? static_cast<int>(motionType) : 0, loop, std::move(onComplete));
}

void SkeletalController::PlayAnimationRandomTime(std::string_view animationName, float normalizedTime,
                                                 bool loop, OnComplete onComplete)
{
    if (TrackEntry* entry = Play(animationName, 0, loop, std::move(onComplete))) {
        // At 0.25 an animation that ends at 4 starts at 1. Refresh comes after the time is set, so
        // that it works with the new one.
        entry->trackTime = normalizedTime * entry->AnimationEnd();
        SkeletonGraphic().Refresh();
    }
}

// The time scale belongs to the whole graphic, so eyes and mouth stop too. Playing another
// animation doesn't set it back; SetSpeed does.
void SkeletalController::Freeze(TrackEntry& entry, float time)
{
    entry.trackTime = time;
    SkeletonGraphic().Refresh();
    SkeletonGraphic().timeScale = 0;
}

void SkeletalController::PlayPose(std::string_view animationName, float poseTime)
{
    if (TrackEntry* entry = Play(animationName, 0, false, {}))
        Freeze(*entry, poseTime);
}

void SkeletalController::PlayPose(const std::vector<std::string>& animationNames, float poseTime)
{
    TrackEntry* entry = nullptr;
    float length = 0;
    // Each animation is really started on track 0 to learn its length, replacing the one before.
    // With lengths 2 and 3, time 4 skips the first and freezes the second at 2. One that can't be
    // played counts as length 0 and is passed over.
    for (const std::string& name : animationNames) {
        poseTime -= length;
        entry = Play(name, 0, false, {});
        length = entry ? entry->AnimationEnd() : 0;
        if (poseTime <= length && entry)
            break;
    }
    // A time past the end wraps within the last animation: with lengths 2 and 3, time 9 leaves 7,
    // which freezes at 1. The check for a positive length keeps fmod from dividing by zero. If the
    // last one can't be played, nothing is frozen.
    if (entry)
        Freeze(*entry, poseTime > length && length > 0 ? std::fmod(poseTime, length) : poseTime);
}

// What it holds.

void SkeletalController::SetItem(std::string_view targetAtlasAssetName, Own<engine::Texture> itemTexture)
{
    const auto& atlases = SkeletonGraphic().Asset()->atlases;
    // Goes on after a match, so all atlases of that name get the texture; it is passed without a
    // move because more than one may need it.
    for (std::size_t i = 0; i < atlases.size(); ++i) {
        if (atlases[i].name == targetAtlasAssetName)
            SkeletonGraphic().SetAtlasTexture(static_cast<int>(i), itemTexture);
    }
}

void SkeletalController::RestoreMaterialTextures()
{
    // Covers every atlas, so it undoes all earlier SetItem calls at once.
    for (std::size_t i = 0; i < SkeletonGraphic().Asset()->atlases.size(); ++i)
        SkeletonGraphic().SetAtlasTexture(static_cast<int>(i), nullptr);
}

engine::Node* SkeletalController::FindBone(std::string_view boneName)
{
    // The hierarchy is spawned once, at the first request for a bone, and must exist before the
    // search by name below.
    if (!skeletonUtility) {
        skeletonUtility = GetNode().GetOrAdd<engine::SkeletonUtility>();
        skeletonUtility->SpawnHierarchy();
    }
    return GetNode().FindDeep(boneName);
}

Task<> SkeletalController::SetItemSkeletal(std::string boneName, engine::Node* item, engine::Vec2 itemPos)
{
    // Kept as Refs because item or bone may be destroyed during the wait for the next frame; both
    // are tested again after it.
    const Ref<engine::Node> held = item;
    const Ref<engine::Node> bone = FindBone(boneName);
    if (!bone)
        co_return;
    co_await engine::NextFrame(DestroyToken());
    if (!bone || !held)
        co_return;
    held->SetParent(bone, true);
    // Set after the parent, since the position is relative to the bone.
    held->SetLocalPosition(itemPos);
}

Task<SkeletalController*> SkeletalController::AttachItem(std::string boneName, std::string skeletalFileName,
                                                         std::string animationName, bool loop)
{
    // The bone is looked for before anything is loaded, so a wrong name costs no load. Names are
    // taken as strings by value because they must outlive the waits.
    const Ref<engine::Node> bone = FindBone(boneName);
    if (!bone)
        co_return nullptr;
    co_await engine::NextFrame(DestroyToken());
    // It stays hidden until it is in its place.
    const Ref<SkeletalController> item = co_await SkeletalManager::GenerateSkeletal(
        skeletalFileName, bone, {}, 0, "Default", 1, animationName, loop, DestroyToken());
    if (!item)
        co_return nullptr;
    // Turned before the wait and scaled to 1 after it, so that the item isn't seen at its old
    // angle.
    item->GetNode().SetAngle(-90);
    co_await engine::NextFrame(DestroyToken());
    item->GetNode().SetScale(1);
    co_return item.Get();
}

Task<> SkeletalController::SetItemSkeletal(std::string boneName, std::string skeletalFileName,
                                           std::string itemAnimationName, bool itemAnimationLoop)
{
    co_await AttachItem(boneName, skeletalFileName, itemAnimationName, itemAnimationLoop);
}

Task<> SkeletalController::SetItemSkeletalPose(std::string boneName, std::string skeletalFileName,
                                               std::string itemAnimationName, bool /*itemAnimationLoop*/,
                                               float poseTime)
{
    // Idle_Loop only fills the time until the item hangs on the bone; PlayPose then replaces it on
    // track 0 and freezes the item, not the character that holds it.
    if (SkeletalController* item = co_await AttachItem(boneName, skeletalFileName, "Idle_Loop", true))
        item->PlayPose(itemAnimationName, poseTime);
}

void SkeletalController::SetSkeletonDefaultMaterial(Own<engine::Material> material)
{
    SkeletonGraphic().SetMaterial(std::move(material));
}

} // namespace k7n
