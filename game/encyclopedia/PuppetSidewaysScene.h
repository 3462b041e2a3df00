/*
 * Declares the model, view, presenter and scope of the sideways costume screen. Data goes one way:
 * the presenter binds the model's OnInit to the view's Init, and the view sends nothing back to
 * the model.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Stories.h"

namespace k7n {
class DefaultCanvasFadeController;
class ITable;
class MainButton;
class PuppetCharacterPosAndScaleData;
class PuppetFaceDistanceFromCenterData;
class PuppetSidewaysPuppetMoveController;
} // namespace k7n

namespace k7n::StaffData {

/// A costume as large as the screen: its wearer lies along the long side.
class PuppetSidewaysSceneModel : public Model
{
public:
    // Called from AfterBind with the costume's file and its wearer.
    Delegate<void(std::string fileName, CharacterId)> OnInit;

    void Initialize() override {}
    void AfterBind() override;

private:
    Inject<ITable> table;
};

class PuppetSidewaysSceneView : public View
{
    COMPONENT(PuppetSidewaysSceneView)

public:
    void Initialize() override;
    void AfterBind() override;
    // Starts the loading without waiting for the puppet.
    void Init(std::string fileName, CharacterId id) { Show(std::move(fileName), id).Forget(); }

private:
    // Takes the name by value, since a coroutine can go on after its caller has returned, when a
    // reference might no longer be valid.
    Task<> Show(std::string fileName, CharacterId id);
    void ShowControls(bool areShown);

    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<engine::Node> parent;
    Ref<MainButton> hideUIBtn;
    Ref<MainButton> showUIBtn;
    Ref<engine::Node> returnBtn;
    Ref<engine::Node> sliderObj;
    Ref<PuppetSidewaysPuppetMoveController> pinchInPinchOut;
    Ref<PuppetCharacterPosAndScaleData> puppetCharacterPosAndScaleData;
    Ref<PuppetFaceDistanceFromCenterData> puppetFaceDistanceFromCenterData;
};

class PuppetSidewaysScenePresenter : public Presenter<PuppetSidewaysSceneView, PuppetSidewaysSceneModel>
{
public:
    explicit PuppetSidewaysScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnInit = Bind(view, &PuppetSidewaysSceneView::Init); }
    // The buttons that the view wires only switch its own controls, so the model has nothing to
    // hear.
    void BindToView() override {}
};

class PuppetSidewaysSceneLifeTimeScope
    : public MVPLifetimeScope<PuppetSidewaysScenePresenter, PuppetSidewaysSceneModel, PuppetSidewaysSceneView>
{
    COMPONENT(PuppetSidewaysSceneLifeTimeScope)
};

} // namespace k7n::StaffData
