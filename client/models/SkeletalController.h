#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Material.h"
#include "engine/models/SkeletonGraphic.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;

/// The track on which a kind of animation plays.
enum class MotionType : std::int32_t
{
    General,
    Eyes,
    Mouth
};

/// A small character, or another jointed thing, on a screen. Its object is destroyed to remove it.
class SkeletalController : public engine::Component
{
    COMPONENT(SkeletalController)

public:
    using OnComplete = engine::Delegate<void(engine::TrackEntry&)>;

    engine::Delegate<void()> PlayHeadEffectAction; ///< When the animation wants an effect above the head.
    engine::Delegate<void()> StopHeadEffectAction;

    void Initialize();
    engine::SkeletonGraphic& SkeletonGraphic() const;

    void SetSkinsAutomatically();
    void SetSkinsAutomaticallyBySingleId(std::string_view /*id*/) { SetSkinsAutomatically(); }
    void UpdateSkin();
    void ChangeSkin(std::string_view skinName);
    /// The character as a whole faces the other way.
    void SetReverseStatus(bool reversed);

    /// An empty name lets go of the track. What can't be played is logged.
    void PlayAnimation(std::string_view animationName, int trackIndex, bool loop, OnComplete onComplete = {});
    void PlayAnimation(std::string_view animationName, MotionType motionType, bool loop,
                       OnComplete onComplete = {});
    /// Starts at this part of its length, 0 to 1.
    void PlayAnimationRandomTime(std::string_view animationName, float normalizedTime, bool loop,
                                 OnComplete onComplete = {});
    /// Stands still as the animation is at this time.
    void PlayPose(std::string_view animationName, float poseTime);
    /// The same for animations that follow one another; the last one repeats.
    void PlayPose(const std::vector<std::string>& animationNames, float poseTime);
    void SetSpeed(float speed) { SkeletonGraphic().timeScale = speed; }

    /// Another picture in place of that atlas, on this character alone.
    void SetItem(std::string_view targetAtlasAssetName, Own<engine::Texture> itemTexture);
    void RestoreMaterialTextures();
    /// Hangs something on a bone; does nothing when there is no such bone.
    Task<> SetItemSkeletal(std::string boneName, engine::Node* item, engine::Vec2 itemPos);
    Task<> SetItemSkeletal(std::string boneName, std::string skeletalFileName, std::string itemAnimationName,
                           bool itemAnimationLoop);
    Task<> SetItemSkeletalPose(std::string boneName, std::string skeletalFileName,
                               std::string itemAnimationName, bool itemAnimationLoop, float poseTime);
    void SetSkeletonDefaultMaterial(Own<engine::Material> material);
    /// The sound effect of an animation's event; the same one serves all phases of a movement.
    static std::string CueOf(std::string event);
    /// Small characters are drawn where they stand in the tree.
    void SetSortingLayer(std::string_view) {}
    void SetOrderInLayer(int) {}

private:
    void OnAnimationEvent(engine::TrackEntry& entry, const std::string& name);
    void Face(bool bodyReversed, bool headReversed);
    engine::TrackEntry* Play(std::string_view animationName, int trackIndex, bool loop,
                             OnComplete onComplete);
    void Freeze(engine::TrackEntry& entry, float time);
    engine::Node* FindBone(std::string_view boneName);
    Task<SkeletalController*> AttachItem(std::string boneName, std::string skeletalFileName,
                                         std::string animationName, bool loop);

    mutable Ref<engine::SkeletonGraphic> skeletonGraphic;
    Ref<engine::SkeletonUtility> skeletonUtility;
    bool isReversed = false;
    bool bodyIsReversed = false;
    bool headIsReversed = false;
    std::string skin_default;
    std::string skin_body_re;
    std::string skin_head_re;
    std::string skin_headBody_re;
};

} // namespace k7n
