#pragma once

#include "client/frame/Mvp.h"

namespace engine {
class Animator;
}

namespace k7n {
class SimpleToggle;
}

namespace k7n::PuzzleMap {

/// One of a stage's sides. One that gives coins has a face of its own.
class SideToggle : public engine::Component
{
    COMPONENT(SideToggle)

public:
    void SetOnClick(Delegate<void()> action);
    void SetActive(bool isActive, bool isCoin);
    void SetIsOn(bool value);
    /// Chooses the side, and lets it shine.
    Task<> PlayCoinStageUnlockAnimation();

private:
    Ref<SimpleToggle> defaultStageToggle;
    Ref<SimpleToggle> coinStageToggle;
    Ref<engine::Animator> coinSideAnimation;
    Delegate<void()> onClick;
    bool isCoinStage = false;
};

} // namespace k7n::PuzzleMap
