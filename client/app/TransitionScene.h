#pragma once

#include "client/frame/packs/Transition.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Graphic.h"

namespace k7n {

/// Covers the screen with an animation, and uncovers it once what happens behind it is done.
class AdditiveSceneTransitionAnimationSceneView : public View
{
    COMPONENT(AdditiveSceneTransitionAnimationSceneView)

public:
    void Initialize() override { Cover().Forget(); }

private:
    /// The part of the animation at which nothing of the screen can be seen.
    static constexpr float Covered = 0.4F;
    Task<> Cover();

    Ref<engine::Animator> transitionAnimator;
    Ref<engine::Graphic> blockRaycastImage;
};

class AdditiveSceneTransitionAnimationSceneModel : public Model
{
public:
    void Initialize() override {}
};

class AdditiveSceneTransitionAnimationScenePresenter
    : public Presenter<AdditiveSceneTransitionAnimationSceneView, AdditiveSceneTransitionAnimationSceneModel>
{
public:
    explicit AdditiveSceneTransitionAnimationScenePresenter(Container& scope) : Presenter(scope) {}
    /// The screen above has closed: the transition has no screen of its own to show, so it goes too.
    void Refresh() override;

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class AdditiveSceneTransitionAnimationSceneLifeTimeScope
    : public MVPLifetimeScope<AdditiveSceneTransitionAnimationScenePresenter,
                              AdditiveSceneTransitionAnimationSceneModel,
                              AdditiveSceneTransitionAnimationSceneView>
{
    COMPONENT(AdditiveSceneTransitionAnimationSceneLifeTimeScope)
};

} // namespace k7n
