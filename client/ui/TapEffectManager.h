#pragma once

#include "client/frame/AppParts.h"
#include "engine/scene/Node.h"

namespace k7n {

class LongPressEffect;

/// Answers every touch with a small light, and on some screens with one that follows the finger.
class TapEffectManager : public engine::Component, public engine::IUpdate
{
    COMPONENT(TapEffectManager)

public:
    void Initialize() { isWatching = true; }
    void Update() override;
    void PlayTapEffect();
    Task<> PlayLongPressEffect();
    bool IsVisibleLongPressEffect() const;
    void SetIsShowableLongPressEffect(bool value) { isShowableLongPressEffect = value; }

private:
    Task<> ReleaseLongPressWaiter(Ref<LongPressEffect> eff);
    /// Gives what flies the time to fade.
    Task<> DestroyLater(Ref<engine::Node> effect);
    void PlaceAtPointer(engine::Node& effect);

    Ref<engine::Node> effectParent;
    Ref<engine::Node> tapEffectPrefab;
    Ref<LongPressEffect> longPressEffectPrefab;
    bool isWatching = false;
    bool isHold = false;
    bool isShowableLongPressEffect = true;
    engine::Vec2 pointer; ///< Where the finger was last seen, in pixels.
};

/// The same as the frame knows it; its object is made when it is started.
class TapEffects : public ITapEffectManager
{
public:
    void Initialize() override;
    void SetIsShowableLongPressEffect(bool value) override;

private:
    Ref<TapEffectManager> manager;
};

} // namespace k7n
