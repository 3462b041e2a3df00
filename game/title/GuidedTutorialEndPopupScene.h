/*
 * Declares a pop-up scene split into view, model and presenter, in which the view does the work.
 * It opens its window once it is bound, and its curtain callback starts the coroutine that ends
 * the guided mode. Model and presenter have nothing to bind.
 */
#pragma once

#include "client/ui/PopUp.h"

namespace k7n {
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Tells on top of the home screen that the tutorials are over.
namespace k7n::Tutorial {

struct GuidedTutorialEndPopupSceneDataPack
{
    // Used only when home is already the single scene.
    Delegate<void()> EndCallBack;
};

class GuidedTutorialEndPopupSceneView : public PopUpBase
{
    COMPONENT(GuidedTutorialEndPopupSceneView)

public:
    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    // The override returns void, so the coroutine is started without being awaited.
    void CurtainCallBack() override { Close().Forget(); }
    Task<> Close();

private:
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<PopUpContainer> popUpContainer;
    Ref<MainButton> closeButton;
    // Set by the first Close and not reset, so one view ends the mode once.
    bool hasEnded = false;
};

class GuidedTutorialEndPopupSceneModel : public Model
{
public:
    void Initialize() override {}
};

class GuidedTutorialEndPopupScenePresenter
    : public Presenter<GuidedTutorialEndPopupSceneView, GuidedTutorialEndPopupSceneModel>
{
public:
    explicit GuidedTutorialEndPopupScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class GuidedTutorialEndPopupSceneLifeTimeScope
    : public MVPLifetimeScope<GuidedTutorialEndPopupScenePresenter, GuidedTutorialEndPopupSceneModel,
                              GuidedTutorialEndPopupSceneView>
{
    COMPONENT(GuidedTutorialEndPopupSceneLifeTimeScope)
};

} // namespace k7n::Tutorial
