#pragma once

#include "client/spinsets/SpinHeadEffectController.h"
#include "client/spinsets/SpinSetObjectContainer.h"
#include "engine/draw/Canvas.h"

namespace engine {
class AudioPlayer;
}

namespace k7n {

class AudioManager;

/// Lets small characters act out a scene of master data on one of three stages; or poses them as they are at
/// one of its moments.
class SpinMiniCharaDirectingPlayer : public engine::Component
{
    COMPONENT(SpinMiniCharaDirectingPlayer)

public:
    using Costumes = SpinSetObjectContainer::Costumes;
    using StoryExps = SpinSetObjectContainer::StoryExps;

    Delegate<void()> OnOpenDirectingPlayerAction; ///< The scene is seen.
    Delegate<void()> OnStartEffectAction;         ///< They begin to tell what they take home.
    /// The end; also comes, and alone, when there is nothing to show.
    Delegate<void()> OnFinishDirectingAction;

    void Init();
    Task<> Play(SpinSetId id, Costumes costumes, std::vector<CharacterId> itemDrops, StoryExps storyExps,
                float speed);
    /// Without sounds and callbacks. Throws when the scene can't be built.
    Task<> PlaySnap(SpinSetId id, Costumes costumes, float snapTime);
    /// Comes closer to whoever stands in the middle. The stage's own middle is seen that much higher, then.
    void SetZoom(float zoom);
    static float RiseOf(float zoom) { return (zoom - 1) * 240; }
    void Close();
    void DeleteCurrentDirecting();
    /// What the scene lets be heard.
    void PauseSe(bool isPause);

    /// Seconds at plain speed.
    float GetDirectionEndTime(SpinSetId id) const;
    float GetEffectStartTime(SpinSetId id) const;
    /// Where objects of that kind stand, from back to front; none when they belong to another stage.
    std::vector<engine::Node*> GetObjectParent(SpinObjectCode objectCode) const;

protected:
    void OnDestroy() override;

private:
    bool Prepare(SpinSetId id);
    Task<> Build(bool isSnap, CancellationToken token);
    Task<> Act(CancellationToken token);
    Task<> Open(CancellationToken token);
    void PlaySetSe(const std::string& fileName);
    void SetBase(SpinBaseCode code);
    Task<> SetObject(SpinMotionId motionId, bool isSnap, CancellationToken token);
    SpinSetObjectContainer* MakeContainer(const MstSpinMotion& motion, engine::Node* parent);
    template <class F>
    void ForEachCharacterMotion(SpinSetId id, F visit) const;

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;
    Inject<AudioManager> audio;

    std::vector<Ref<engine::Node>> baseArray;   ///< The stages, in the order of their codes;
    std::vector<Ref<engine::Node>> objectArray; ///< and the places of things on them.
    Ref<SpinMiniCharaDirectingBgController> spinMiniCharaDirectingBgController;
    Ref<engine::CanvasGroup> canvasGroup;
    std::string spinSetObjectContainerPrefab; ///< A template.

    std::map<SpinMotionId, std::vector<Ref<SpinSetObjectContainer>>> setObjectContainerDict;
    SpinSetId setId{};
    SpinBaseCode spinBaseCode{};
    Costumes costumeMiniIdDict;
    std::vector<CharacterId> itemDropCharaList;
    StoryExps storyExpDict;
    std::map<std::string, Ref<engine::AudioPlayer>> setSeDitc;
    float directingSpeed = 1;
    engine::CancellationSource current; ///< Of the scene that is shown.
};

} // namespace k7n
