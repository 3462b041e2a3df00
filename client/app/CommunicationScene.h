/*
 * Wires a screen with a single button as view, model and presenter. The view knows no model: the
 * presenter puts the model's ReturnScene into the view's delegate, so control runs from button to
 * view to model. Nothing flows back, hence the empty BindToModel.
 */
#pragma once

#include "client/frame/Mvp.h"

namespace k7n {

class MainButton;

} // namespace k7n

/// A screen for what is still to come between players: so far, it leads back.
namespace k7n::Communication {

class CommunicationSceneView : public View
{
    COMPONENT(CommunicationSceneView)

public:
    // Filled by the presenter's BindToView, and called on a click.
    engine::Delegate<void()> ReturnToHomeScene;
    void Initialize() override;

private:
    Ref<MainButton> homeBtn;
};

class CommunicationSceneModel : public Model
{
public:
    void Initialize() override {}
    void ReturnScene();
};

class CommunicationScenePresenter : public Presenter<CommunicationSceneView, CommunicationSceneModel>
{
public:
    explicit CommunicationScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override
    {
        view->ReturnToHomeScene = Bind(model, &CommunicationSceneModel::ReturnScene);
    }
};

class CommunicationSceneLifeTimeScope
    : public MVPLifetimeScope<CommunicationScenePresenter, CommunicationSceneModel, CommunicationSceneView>
{
    COMPONENT(CommunicationSceneLifeTimeScope)
};

} // namespace k7n::Communication
