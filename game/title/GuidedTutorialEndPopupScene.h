#pragma once

#include "client/ui/PopUp.h"

namespace engine {
class Label;
}

namespace k7n {
class ITextUtil;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Tells on top of the home screen that the tutorials are over.
namespace k7n::Tutorial {

struct GuidedTutorialEndPopupSceneDataPack
{
    Delegate<void()> EndCallBack;
};

class GuidedTutorialEndPopupSceneView : public PopUpBase
{
    COMPONENT(GuidedTutorialEndPopupSceneView)

public:
    enum TextId : int
    {
        CommonOkText = 100028,
        TutorialEndPopTitleText = 90100014,
        TutorialEndPopDescriptionText = 90100015
    };

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void CurtainCallBack() override { Close().Forget(); }
    void SetText();
    Task<> Close();

private:
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Label> titleText;
    Ref<engine::Label> descriptionText;
    Ref<MainButton> closeButton;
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
