#pragma once

#include "client/frame/services/Spin.h"
#include "client/models/SkeletalController.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

class AudioManager;

class ITable;
class ITextUtil;
class SpinHeadEffectController;

/// Which half of an object a container holds, when two of them share it.
enum class DualParentObjectOption : std::int32_t
{
    None = 0,
    Back = 1,
    Front = 2
};

/// What one character does in a scene.
struct CharacterMotionCreateData
{
    SpinCharacterMotionId CharacterMotionId{};
    std::vector<SpinAccessoryId> AccessoryIds;
    std::string CharacterMotionName;
    float MotionEndTime = 0; ///< Seconds at plain speed, like all times here.
    float EffectStartTime = 0;
    bool IsDrop = false;
    std::uint32_t StoryExp = 0;
};

/// A group of a scene: a thing on the stage, the characters around it, or both. Its layers lie behind one
/// another, so that somebody can sit in a car whose one half is in front of him. Inside, units are those of
/// small characters.
class SpinSetObjectContainer : public engine::Component
{
    COMPONENT(SpinSetObjectContainer)

public:
    using Costumes = SnapshotCreateData::Costumes;
    using StoryExps = std::map<CharacterId, std::uint32_t>;

    void Init(float speed, float endTime)
    {
        directingSpeed = speed;
        directingEndTime = endTime;
    }
    Task<> GenerateBgObject(std::vector<SpinObjectMotionId> motionIds, SpinObjectCode code,
                            std::string fileName, GenerateSkeletalOptionAtSpin option,
                            DualParentObjectOption dualParentObjectOption);
    /// One for each motion, in their order; a character that can't be had leaves a gap.
    Task<> GenerateCharacter(std::vector<SpinCharacterMotionId> motionIds, Costumes costumes,
                             std::vector<CharacterId> itemDropCharaList, StoryExps storyExp, bool isSnap);

    /// Starts everything; ends when all hold what they have to hold.
    Task<> PlayAnimation(float objAnimationNormalizedTime);
    /// The same group, standing still as it is at that moment.
    Task<> PlaySnap(float snapTime);

private:
    using HeadEffects = std::deque<std::vector<SpinHeadEffectId>>;
    using EffectKey = std::pair<const SkeletalController*, SpinHeadEffectPositionCode>;

    Task<SkeletalController*> GenerateSkeletal(std::string fileName, engine::Node* parent);
    Task<SkeletalController*> GenerateCharaSkeletal(CostumeMiniId costume, engine::Node* parent);
    engine::Image* GenerateImage(const std::string& fileName, engine::Node* parent) const;
    engine::Node* LayerOf(std::string_view name) const;
    void SetHeadEffects(SkeletalController& character, HeadEffects effects);

    std::vector<std::string> ObjectAnimations() const;
    void PlayAnimationList(Ref<SkeletalController> part, std::vector<std::string> names, std::size_t index,
                           float start);
    /// How far the car has come by then: it drives by itself.
    float DriveOf(const std::vector<std::string>& objectAnimations, float seconds) const;
    /// `poseTime` below 0: they move.
    Task<> GiveAccessories(std::size_t character, float poseTime);
    Task<> SetItemTexture(std::string fileName, std::string target, Ref<SkeletalController> character);

    Task<> ShowOnMotionEndEffect(Ref<SkeletalController> character, CharacterMotionCreateData data);
    Task<> ItemDropWaiter(Ref<engine::Node> anchor, float effectStartTime);
    Task<> GetExpWaiter(Ref<SkeletalController> character, Ref<engine::Node> anchor, float effectStartTime,
                        std::uint32_t storyExp);
    void ShowExpText(engine::Node* anchor, std::uint32_t storyExp);
    Task<> Wait(float seconds);

    Task<> PlayHeadEffect(std::shared_ptr<HeadEffects> headEffectIdsList,
                          Ref<SkeletalController> parentSkeletal);
    Task<> StopAllHeadEffect(Ref<SkeletalController> character);
    Task<> StopEffectAtPosition(EffectKey key);

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;

    // From back to front.
    Ref<engine::Node> backParent;
    Ref<engine::Node> backObjParent;
    Ref<engine::Node> centerParent;
    Ref<engine::Node> frontObjParent;
    Ref<engine::Node> frontParent;
    std::vector<Own<engine::Sprite>> objectSprites;
    std::string expTextPrefab; ///< Templates.
    std::string headEffectController;
    std::string spinItemDrop;

    SpinObjectCode objectCode{};
    std::vector<SpinObjectMotionId> objectMotionIds;
    std::vector<Ref<SkeletalController>> bgSkeletalList; ///< The object's back and front half, or all of it.
    std::vector<Ref<SkeletalController>> charaSkeletalList;
    std::vector<CharacterMotionCreateData> characterMotionCreateDataList; ///< Of these, in the same order.
    std::map<EffectKey, Ref<SpinHeadEffectController>> headEffectDict;
    float directingSpeed = 1;
    float directingEndTime = 0;
};

} // namespace k7n
