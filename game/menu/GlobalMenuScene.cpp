/*
 * Runs the global menu, which lies over the current screen, slides in and leaves before it opens
 * another one. The buttons for other screens and the event banners go through CloseMenu, which
 * waits until the menu has left and then calls the way it was given, so a way must not depend on
 * the view. Home has its own path in OpenHomeScene, and the title screen opens from a
 * confirmation. isGoingHome and IsLeaving keep two departures from running together.
 */
#include "game/menu/GlobalMenuScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Items.h"
#include "client/frame/services/MusicUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/ui/lists/HomeEventBanners.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"
#include "schema/ITable.h"

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(GlobalMenuAnimation, engine::Component, rootCanvasGroup, baseImageAndTitleCanvasGroup,
                   buttonCanvasGroups, lastCanvasGroups, baseMoveValue, baseFadeInTime, buttonMoveValue,
                   buttonFadeAndSlideInTime, buttonFadeInDelayTime, lastFadeInTime, allFadeOutTime)
REGISTER_COMPONENT(GlobalMenuConfirmPopUp, QuestionPopUp)
REGISTER_COMPONENT(GlobalMenuSceneView, PopUpBase, popUpContainer, closeBtn, homeBtn, transitionMenu,
                   profileBtn, friendBtn, jukeboxBtn, settingBtn, shopBtn, staffDataBtn, helpBtn,
                   crystalShopBtn, itemBtn, accountSettingBtn, supportBtn, titleBtn, itemNotification,
                   staffDataNotification, homeEventBannerContentLoop, eventArea, globalMenuAnimation)
REGISTER_COMPONENT(GlobalMenuSceneLifeTimeScope, MVPLifetimeScope)

using engine::Tweens;

// How it comes and goes

void GlobalMenuAnimation::Init()
{
    // Makes a group invisible and moves it aside by way; OpenAnimation later moves it back by the
    // same amount. A group at x 100 with a way of 40 waits at 140 and slides back to 100.
    const auto hide = [](engine::CanvasGroup& group, float way) {
        group.SetAlpha(0);
        group.GetNode().SetLocalPosition(group.GetNode().LocalPosition() + engine::Vec2{way, 0});
    };
    hide(*baseImageAndTitleCanvasGroup, baseMoveValue);
    for (const auto& group : buttonCanvasGroups)
        hide(*group, buttonMoveValue);
    // No offset for these: they fade in where they are.
    for (const auto& group : lastCanvasGroups)
        hide(*group, 0);
}

Task<> GlobalMenuAnimation::OpenAnimation()
{
    constexpr int beforeButtons = 83, beforeLast = 50;
    // Once per opening: the offset is added to the current position, so a second call would leave
    // the groups one way off at the end.
    Init();
    const auto show = [](engine::CanvasGroup& group, float way, float seconds, float delay) {
        Tweens::Fade(&group, 1, seconds);
        if (way != 0)
            Tweens::LocalMoveX(&group.GetNode(), group.GetNode().LocalPosition().x - way, seconds)
                .SetEase(engine::Ease::OutQuad)
                .SetDelay(delay);
    };
    show(*baseImageAndTitleCanvasGroup, baseMoveValue, baseFadeInTime, 0);
    // The token ends the sequence if the menu is destroyed during the wait, before the groups
    // below are touched.
    co_await engine::Delay(beforeButtons, DestroyToken());
    float delay = 0;
    for (const auto& group : buttonCanvasGroups) {
        show(*group, buttonMoveValue, buttonFadeAndSlideInTime, delay);
        // Grows with each group, so the slides start one after another: with a step of 0.05 they
        // begin at 0, 0.05 and 0.1.
        delay += buttonFadeInDelayTime;
    }
    co_await engine::Delay(beforeLast, DestroyToken());
    for (const auto& group : lastCanvasGroups)
        show(*group, 0, lastFadeInTime, 0);
}

Task<> GlobalMenuAnimation::CloseAnimation()
{
    // Works on the root's alpha, which the opening doesn't set, so closing in the middle of the
    // opening doesn't compete with its fades.
    return Tweens::Fade(rootCanvasGroup.Get(), 0, allFadeOutTime).Wait(DestroyToken());
}

// The model

void GlobalMenuSceneModel::AfterBind()
{
    OnSetHomeEventBanner(Home::GetEventBanners(*table));
    Model::AfterBind();
}

// The view

void GlobalMenuSceneView::Initialize()
{
    PopUpBase::Initialize();
    // When the menu was opened over the home screen, closing it leads there anyway, so the button
    // is hidden.
    const bool isOverHome = HistoryManager::GetPreviousLoadedSceneName() == "HomeScene";
    homeBtn->GetNode().SetActive(!isOverHome);
    homeBtn->OnClick.Set(Bind(this, [this] { OpenHomeScene().Forget(); }));
    closeBtn->OnClick.Set(Bind(this, [this] { CloseMenu({}).Forget(); }));
    transitionMenu->Init(BottomWays(), false);
    SetWays();
    SetNotifications();
    muffledMusic.Begin(*globalMenuUtil);
}

void GlobalMenuSceneView::AfterBind()
{
    popUpContainer->CreatePopup<GlobalMenuSceneView>();
    Begin(OpenWindow());
    globalMenuAnimation->OpenAnimation().Forget();
}

void GlobalMenuSceneView::OnDestroy()
{
    muffledMusic.End();
    PopUpBase::OnDestroy();
}

static SceneLoaderManager& Screens()
{
    return *SceneLoaderManager::Instance;
}

void GlobalMenuSceneView::SetWay(MainButton& button, Way way, bool playsHomeMusic)
{
    // The way is moved into the handler but copied into CloseMenu, because the button can be
    // pressed again if leaving is refused.
    button.OnClick.Set(Bind(this, [this, way = std::move(way), playsHomeMusic] {
        // musicUtil is reached through the view, so this has to come before CloseMenu, after which
        // the view may be gone.
        if (playsHomeMusic)
            musicUtil->PlayHomeMusic().Forget();
        CloseMenu(way).Forget();
    }));
}

void GlobalMenuSceneView::SetWays()
{
    // These lambdas capture nothing of the view, because they run after the menu has left.
    SetWay(*crystalShopBtn, Lasting([] { Screens().OpenCrystalShop(Shop::Purchase::ShopState::Normal); }));
    SetWay(*profileBtn, Lasting([] { Screens().OpenUserProfileScene(); }));
    SetWay(*friendBtn, Lasting([] { Screens().OpenFriendListScene(); }), true);
    SetWay(*shopBtn,
           Lasting([] { Screens().OpenExchangeTerminal(false, ExchangeCategoryCode::Coin, false); }));
    SetWay(*itemBtn, Lasting([] { Screens().OpenItemMenuScene(); }), true);
    SetWay(*staffDataBtn, Lasting([] { Screens().OpenStaffDataScene(); }), true);
    SetWay(*jukeboxBtn, Lasting([] { Screens().OpenJukeboxMenuScene(); }));
    SetWay(*settingBtn, Lasting([] { Screens().OpenOptionMenuScene(VolumeType::System); }));
    SetWay(*accountSettingBtn, Lasting([] { Screens().OpenAccountSettingScene(); }));
    SetWay(*helpBtn, Lasting([] { Screens().OpenHelpScene(); }));
    SetWay(*supportBtn, Lasting([] { Screens().OpenSupportMenuScene(); }));
    titleBtn->OnClick.Set(Bind(this, &GlobalMenuSceneView::GoBackToTitle));
}

TransitionMenu::Actions GlobalMenuSceneView::BottomWays()
{
    // Wraps a way so that the menu leaves first. The locked spin below doesn't use it: it only
    // shows a ribbon, and the menu stays open.
    const auto closeFirst = [this](Way way) {
        return Bind(this, [this, way = std::move(way)] { CloseMenu(way).Forget(); });
    };
    return {.card = closeFirst(Lasting([] { Screens().OpenCardListScene(); })),
            .gacha = closeFirst(Lasting([] { Screens().OpenGachaMenuScene({}, {}); })),
            .spin = closeFirst(Lasting([] { Screens().OpenSpinTopScene(); })),
            .story = closeFirst(Lasting([] { Screens().OpenStorySelectScene().Forget(); })),
            .puzzle = closeFirst(Lasting([] { Screens().OpenPuzzleMapTerminalsScene().Forget(); })),
            .spinLock = Bind(this, &GlobalMenuSceneView::ShowSpinBlackRibbon)};
}

void GlobalMenuSceneView::SetNotifications()
{
    // Checked once, from Initialize, so the marks keep their state while the menu is open.
    itemNotification->SetActive(itemUtil->CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem());
    staffDataNotification->SetActive(staffDataUtil->IsNewNiceBonus());
}

/// On the screen that is in front by now.
static void OpenEventAnnouncement(IEventUtil& events, EventId event)
{
    const engine::Scene* front = engine::SceneManager::Get().Find(HistoryManager::GetLastLoadedSceneName());
    // If the scene isn't found or has no pop-up container, no announcement opens.
    if (auto* container = front ? front->FindComponent<PopUpContainer>(true) : nullptr)
        events.OpenEventAnnouncePopup(event, container);
}

void GlobalMenuSceneView::SetHomeEventBanner(std::vector<Own<Home::HomeEventBannerData>> banners)
{
    using Event::EventStatus;
    // Has to be asked before the list is moved away below. With no banners the whole area is
    // hidden.
    eventArea->SetActive(!banners.empty());
    homeEventBannerContentLoop->Init(
        {}, {Bind(this, [this](const Own<Home::HomeEventBannerData>& data) {
            // Copied out before closing, because the banner's data may go with the menu.
            const EventId event = data->eventId;
            const EventStatus status = data->eventStatus;
            // Start opens the announcement over the screen beneath; Open, Aggregate and
            // Announcement lead to the event's own screen. With another status the menu just
            // closes. events is checked because it is used only after the menu has gone.
            CloseMenu(Lasting([events = Ref<IEventUtil>(&*eventUtil), event, status] {
                if (status == EventStatus::Start && events)
                    OpenEventAnnouncement(*events, event);
                else if (status == EventStatus::Open || status == EventStatus::Aggregate ||
                         status == EventStatus::Announcement)
                    Screens().OpenEventHomeScene(event);
            })).Forget();
        })});
    homeEventBannerContentLoop->SetBanners(std::move(banners));
}

Task<> GlobalMenuSceneView::CloseMenu(Way next)
{
    // Fetched before the wait, because the view and its injected members may be gone after Leave.
    // From there on only this local and the parameter next are used, and both live in the
    // coroutine.
    const Ref<ISceneLoader> loader = &*sceneLoader;
    // The flag is tested first, so Leave isn't even started once the way home is taken. If Leave
    // answers no, next isn't called.
    if (isGoingHome || !co_await HistoryManager::Leave(sceneDataPack, {}, {.shouldCheckMaintenance = false}))
        co_return;
    // The home screen may not be loaded; then there is no banner to show again.
    if (auto* home = loader ? loader->FindScreen<Home::IHomeScenePresenter>() : nullptr)
        home->ShowEventBanner();
    next();
}

Task<> GlobalMenuSceneView::BeforeLeaving()
{
    // Waited for in this order, so that the menu has faded out before its window closes.
    co_await globalMenuAnimation->CloseAnimation();
    co_await RootCloseWindow();
}

Task<> GlobalMenuSceneView::OpenHomeScene()
{
    // exchange sets the flag and returns its old value, so the first call goes on and a second one
    // stops here. If the menu is already leaving, the left side decides and the flag stays as it
    // was.
    if (IsLeaving() || std::exchange(isGoingHome, true))
        co_return;
    const Ref<ISceneLoader> loader = &*sceneLoader;
    co_await RootCloseWindow();
    // Home is already loaded in this case, so it is brought up to date before the menu hands over
    // to it.
    if (HistoryManager::GetActualSingleSceneName() == "HomeScene") {
        auto* home = loader ? loader->FindScreen<Home::IHomeScenePresenter>() : nullptr;
        // Casts across from the home interface to IPresenter. A null home gives null again, so one
        // check covers a missing screen and a failed cast.
        if (auto* presenter = dynamic_cast<IPresenter*>(home))
            presenter->Refresh();
    }
    co_await Screens().OpenHomeSceneFromGlobalMenu();
}

void GlobalMenuSceneView::GoBackToTitle()
{
    // The menu isn't closed first: the player can still decline. After a yes, loading in Single
    // mode replaces the loaded scenes, so CloseMenu isn't needed.
    popUpContainer->CreatePopup<GlobalMenuConfirmPopUp>()->Open(
        Lasting([] { Screens().OpenScene("TitleScene", LoadSceneMode::Single); }));
}

void GlobalMenuSceneView::ShowSpinBlackRibbon()
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::SpinLock);
}

} // namespace k7n::GlobalMenu
