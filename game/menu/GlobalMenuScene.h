/*
 * The menu window is split into a view of buttons, a model that supplies event banners, and a
 * presenter that joins them. Data flows one way: the model calls a delegate, and the presenter has
 * pointed that delegate at the view. Choosing a way out is expressed as a delegate passed to
 * CloseMenu, so the step that follows travels with the closing itself. The opening and closing
 * effects sit in a component of their own, which hands back tasks that the view can await.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/PopUp.h"
#include "client/ui/QuestionPopUp.h"
#include "client/ui/TransitionMenu.h"
#include "engine/anim/Curve.h"
#include "game/menu/GlobalMenuUtil.h"

namespace engine {
class CanvasGroup;
} // namespace engine

namespace k7n {
class IEventUtil;
class IItemUtil;
class IMusicUtil;
class ISceneLoader;
class IStaffDataUtil;
class ITable;
class MainButton;
} // namespace k7n

namespace k7n::Home {
class HomeEventBannerContentLoop;
}

/// The menu: it opens over any screen, and leads to all others.
namespace k7n::GlobalMenu {

/// How the menu comes and goes: its ground first, then row after row from the right.
class GlobalMenuAnimation : public engine::Component
{
    COMPONENT(GlobalMenuAnimation)

public:
    void Init();
    Task<> OpenAnimation();
    Task<> CloseAnimation();

private:
    Ref<engine::CanvasGroup> rootCanvasGroup;
    Ref<engine::CanvasGroup> baseImageAndTitleCanvasGroup;
    std::vector<Ref<engine::CanvasGroup>> buttonCanvasGroups; ///< Rows, from the top.
    std::vector<Ref<engine::CanvasGroup>> lastCanvasGroups;   ///< What only fades in.

    float baseMoveValue = 200;
    // The float divisor matters: 1 / 6 in integers would be 0, and the fade would take no time.
    float baseFadeInTime = 1 / 6.0F;
    float buttonMoveValue = 100;
    float buttonFadeAndSlideInTime = 1 / 12.0F;
    // Shorter than buttonFadeAndSlideInTime, so rows that start this far apart overlap: the third
    // would begin at 2/30 (0.067) while the first still runs until 1/12 (0.083).
    float buttonFadeInDelayTime = 1 / 30.0F;
    float lastFadeInTime = 1 / 6.0F;
    float allFadeOutTime = 1 / 12.0F;
};

// Adds no behaviour to QuestionPopUp; it only gives this question a component type of its own.
class GlobalMenuConfirmPopUp : public QuestionPopUp
{
    COMPONENT(GlobalMenuConfirmPopUp)
};

class GlobalMenuSceneModel : public Model
{
public:
    // Takes the banners by value, and they are held by Own, so whoever is called becomes their
    // owner.
    Delegate<void(std::vector<Own<Home::HomeEventBannerData>>)> OnSetHomeEventBanner;

    void Initialize() override {}
    void AfterBind() override;

private:
    Inject<ITable> table;
};

class GlobalMenuSceneView : public PopUpBase
{
    COMPONENT(GlobalMenuSceneView)

public:
    void Initialize() override;
    void AfterBind() override;
    // An empty Way means that nothing follows the closing. The caller expects no task, hence
    // Forget.
    void CurtainCallBack() override { CloseMenu({}).Forget(); }
    void SetHomeEventBanner(std::vector<Own<Home::HomeEventBannerData>> banners);

protected:
    void OnDestroy() override;

private:
    /// What follows once the menu has gone: nothing of it is left by then.
    using Way = Delegate<void()>;
    void SetWays();
    void SetWay(MainButton& button, Way way, bool playsHomeMusic = false);
    void SetNotifications();
    TransitionMenu::Actions BottomWays();
    // The delegate comes by value, so that a coroutine keeps its own copy; a reference to a
    // caller's temporary would dangle after the first suspension.
    Task<> CloseMenu(Way next);
    Task<> BeforeLeaving() override;
    Task<> OpenHomeScene();
    void GoBackToTitle();
    void ShowSpinBlackRibbon();

    Inject<IItemUtil> itemUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IStaffDataUtil> staffDataUtil;
    Inject<IGlobalMenuUtil> globalMenuUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ISceneLoader> sceneLoader;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<MainButton> closeBtn;
    Ref<MainButton> homeBtn;
    Ref<TransitionMenu> transitionMenu;
    Ref<MainButton> profileBtn;
    Ref<MainButton> friendBtn;
    Ref<MainButton> jukeboxBtn;
    Ref<MainButton> settingBtn;
    Ref<MainButton> shopBtn;
    Ref<MainButton> staffDataBtn;
    Ref<MainButton> helpBtn;
    Ref<MainButton> crystalShopBtn;
    Ref<MainButton> itemBtn;
    Ref<MainButton> accountSettingBtn;
    Ref<MainButton> supportBtn;
    Ref<MainButton> titleBtn;
    Ref<engine::Node> itemNotification;
    Ref<engine::Node> staffDataNotification;
    Ref<Home::HomeEventBannerContentLoop> homeEventBannerContentLoop;
    Ref<engine::Node> eventArea;
    Ref<GlobalMenuAnimation> globalMenuAnimation;
    // Its destructor calls End, so the filter is given back even if the view goes without closing
    // first. It stands after globalMenuUtil and is therefore destroyed before it.
    MuffledMusic muffledMusic;
    bool isGoingHome = false;
};

class GlobalMenuScenePresenter : public Presenter<GlobalMenuSceneView, GlobalMenuSceneModel>
{
public:
    explicit GlobalMenuScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        // The model knows no view. It reaches one only through this delegate, so whatever it sends
        // has to wait until this has run.
        model->OnSetHomeEventBanner = Bind(view.Get(), &GlobalMenuSceneView::SetHomeEventBanner);
    }
    void BindToView() override {}
};

class GlobalMenuSceneLifeTimeScope
    : public MVPLifetimeScope<GlobalMenuScenePresenter, GlobalMenuSceneModel, GlobalMenuSceneView>
{
    COMPONENT(GlobalMenuSceneLifeTimeScope)
};

} // namespace k7n::GlobalMenu
