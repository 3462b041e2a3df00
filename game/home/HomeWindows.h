/*
 * Declares three pop-up windows of the home screen, each as a model, a view, a presenter and a
 * scope that ties them together. Data goes from the model through its delegate to the view, and
 * taps come back through the view's delegates to the model, which leaves the screen. The
 * presenters join the two sides, so the delegates have to be bound before the model's AfterBind or
 * a button uses them. HomeWindow holds what the views share: the container, the texts and the way
 * to close.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/PopUp.h"

namespace engine {
class Label;
}

namespace k7n {
class IRestartUtil;
class ISceneLoader;
class ITextUtil;
class IUserData;
class LongTextScrollView;
class MainButton;
} // namespace k7n

/// Small windows around the home screen.
namespace k7n::Home {

/// One that leads back with its close button or a tap beside it.
class HomeWindow : public PopUpBase
{
    COMPONENT_BASE(HomeWindow)

public:
    // Set by the presenter. What it means depends on the window: for the restart question it is
    // the answer no, not a mere closing.
    Delegate<void()> OnClose;
    // A tap beside the window takes the same way as the close button, unless a view overrides
    // this.
    void CurtainCallBack() override { OnClose(); }

protected:
    // T is the concrete view, under whose type the container creates the pop-up. The base is
    // initialized first.
    template <class T>
    void SetUpWindow()
    {
        PopUpBase::Initialize();
        popUpContainer->CreatePopup<T>();
    }

    Inject<ITextUtil> textUtil;
    Ref<PopUpContainer> popUpContainer;
};

/// A model whose only deed is to go back.
class HomeWindowModel : public Model
{
public:
    void Initialize() override {}
    // Button delegates return nothing, so the task is started and let go.
    void Close() { LeaveScreen().Forget(); }
};

// How often the player's card was rented.

class SupportPtSceneModel : public Model
{
public:
    // All three have the same type, so a changed order would still compile: rentals, points just
    // earned, total held.
    Delegate<void(std::uint32_t rentals, std::uint32_t points, std::uint32_t total)> OnSetSupportPt;
    void Initialize() override {}
    void AfterBind() override;
    // Not the Close of HomeWindowModel, because leaving here has a second step, which Leave takes
    // care of.
    void Close() { Leave().Forget(); }

private:
    Task<> Leave();
    Inject<ISceneLoader> sceneLoader;
    Inject<IUserData> userData;
};
class SupportPtSceneView : public HomeWindow
{
    COMPONENT(SupportPtSceneView)

public:
    void Initialize() override;
    // Opens as soon as it is bound. PresentPopUpSceneView has no such override, as its Show opens
    // the window once the long text is set.
    void AfterBind() override { Begin(OpenWindow()); }
    void SetNewSupportPt(std::uint32_t rentals, std::uint32_t points, std::uint32_t total);

private:
    Ref<engine::Label> resultText;
    Ref<engine::Label> supportPtText;
    Ref<MainButton> closeBtn;
};
class SupportPtScenePresenter : public Presenter<SupportPtSceneView, SupportPtSceneModel>
{
public:
    explicit SupportPtScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // SupportPtSceneModel::AfterBind calls this delegate, so it has to be in place by then.
    void BindToModel() override { model->OnSetSupportPt = Bind(view, &SupportPtSceneView::SetNewSupportPt); }
    void BindToView() override { view->OnClose = Bind(model, &SupportPtSceneModel::Close); }
};
class SupportPtSceneLifeTimeScope
    : public MVPLifetimeScope<SupportPtScenePresenter, SupportPtSceneModel, SupportPtSceneView>
{
    COMPONENT(SupportPtSceneLifeTimeScope)
};

// All that there is to read about a present.

class PresentPopUpSceneModel : public HomeWindowModel
{
public:
    Delegate<void(const PresentPopUpSceneDataPack&)> OnSetPopUpWindow;
    void AfterBind() override;
};
class PresentPopUpSceneView : public HomeWindow
{
    COMPONENT(PresentPopUpSceneView)

public:
    void Initialize() override;
    // The reference is needed for this call alone, since Show takes its own copy.
    void SetPopUpWindow(const PresentPopUpSceneDataPack& pack) { Show(pack).Forget(); }

private:
    Task<> Show(PresentPopUpSceneDataPack pack);
    Ref<engine::Label> titleText;
    Ref<LongTextScrollView> longTextScrollView;
    Ref<MainButton> closeBtn;
};
class PresentPopUpScenePresenter : public Presenter<PresentPopUpSceneView, PresentPopUpSceneModel>
{
public:
    explicit PresentPopUpScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnSetPopUpWindow = Bind(view, &PresentPopUpSceneView::SetPopUpWindow);
    }
    void BindToView() override { view->OnClose = Bind(model, &PresentPopUpSceneModel::Close); }
};
class PresentPopUpSceneLifeTimeScope
    : public MVPLifetimeScope<PresentPopUpScenePresenter, PresentPopUpSceneModel, PresentPopUpSceneView>
{
    COMPONENT(PresentPopUpSceneLifeTimeScope)
};

// Whether an interrupted play goes on.

class RestartConfirmSceneModel : public HomeWindowModel
{
public:
    void RestartGame() { Answer(true).Forget(); }
    // Declining is passed on to IRestartUtil as well, so this does more than close the window.
    void GiveUp() { Answer(false).Forget(); }

private:
    Task<> Answer(bool goesOn);
    Inject<IRestartUtil> restartUtil;
};
class RestartConfirmSceneView : public HomeWindow
{
    COMPONENT(RestartConfirmSceneView)

public:
    Delegate<void()> OnRestart;
    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    /// This wants a real answer.
    void CurtainCallBack() override {}

private:
    Ref<MainButton> okButton;
    Ref<MainButton> cancelButton;
};
class RestartConfirmScenePresenter : public Presenter<RestartConfirmSceneView, RestartConfirmSceneModel>
{
public:
    explicit RestartConfirmScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // Empty because the model has no data to hand over; it just waits for the answer.
    void BindToModel() override {}
    void BindToView() override
    {
        view->OnRestart = Bind(model, &RestartConfirmSceneModel::RestartGame);
        // The cancel button calls OnClose, which therefore gives the play up.
        view->OnClose = Bind(model, &RestartConfirmSceneModel::GiveUp);
    }
};
class RestartConfirmSceneLifeTimeScope
    : public MVPLifetimeScope<RestartConfirmScenePresenter, RestartConfirmSceneModel, RestartConfirmSceneView>
{
    COMPONENT(RestartConfirmSceneLifeTimeScope)
};

} // namespace k7n::Home
