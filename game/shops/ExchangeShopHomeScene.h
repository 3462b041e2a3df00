#pragma once

#include "client/frame/packs/Shops.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "engine/ui/Pointer.h"
#include "game/shops/ExchangeProducts.h"

namespace k7n {
class IApiManager;
class IMaintenanceUtil;
class IMovieManager;
class IMusicUtil;
class ISceneLoader;
class ITutorialUtil;
class MoviePlayer;
} // namespace k7n

/// The exchange's hall: a door for each category, and films that tell of single shops.
namespace k7n::Shop::Exchange {

/// The way to a category's shops.
class StoreButtonContent : public engine::Component
{
    COMPONENT(StoreButtonContent)

public:
    void Initialize(ExchangeCategoryCode category, Delegate<void()> OnTransitionStore);
    /// As if it had been tapped, whether it is open or not.
    void OnCallBack() { storeButton->OnClick(); }

    /// The mark of the shop that has one, first come first served.
    static RecommendTagCode GetStoreTag(const ITable& table, ExchangeCategoryCode category);

private:
    void TagSetUp(RecommendTagCode tag, const std::vector<Own<ExchangeShopInfo>>& shops);

    Inject<ITable> table;
    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> storeName;
    Ref<MainButton> storeButton;
    Ref<engine::Image> picture;
    Own<engine::Sprite> defaultPicture;
    Ref<ProductTag> tag;
    Ref<engine::Node> mask;
    LatePicture latePicture;
};

/// Plays the exchange's films one after another, with a dot for each. A tap leads to the shop that it tells
/// of.
class ExchangeBannerController : public engine::Component, public engine::IDrag
{
    COMPONENT(ExchangeBannerController)

public:
    void Initialize() { StartMovie().Forget(); }

    /// Those that run now, in their order.
    static std::vector<const MstExchangeBanner*> GetMstExchangeBannerTable(const ITable& table);
    /// Where a film leads, by its name: "NAME_EXCHANGE_CATEGORY". None for any other name.
    static std::optional<std::pair<ExchangeId, ExchangeCategoryCode>> ReadName(std::string_view fileName);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    static constexpr double DRAG_TIME = 0.02;
    static constexpr float HORIZONTAL_CHANGE = 100;

    Task<> StartMovie();
    void CreatePageUI(std::size_t count);
    void UpdatePageUI(int page);
    void OnBannerSwitch(bool isRight);
    void OnTransitionStore(const std::string& fileName);

    Inject<ITable> table;
    Inject<IMovieManager> movieManager;
    Inject<ISceneLoader> sceneLoader;
    Ref<engine::Node> movieTransform;
    Ref<engine::Image> pageBase;
    std::vector<Own<engine::Sprite>> pageIcons; ///< A dot, and that of the film that plays.
    std::vector<Ref<engine::Image>> pageUiList;
    Ref<MoviePlayer> moviePlayer;
    int currentMovieCnt = 0;
    double dragStart = 0;
    engine::Vec2 startPos;
};

class ExchangeShopHomeSceneModel : public Model
{
public:
    Delegate<void(ExchangeCategoryCode)> OnStoreButtonAction;
    Delegate<void()> OnFadeStart;

    void Initialize() override {}
    void AfterBind() override { Begin(Enter()); }
    void OnTransitionStore(ExchangeCategoryCode category) { Open(category).Forget(); }
    /// Closes the hall, too, once the exchange is under maintenance.
    void CheckMaintenance();

private:
    Task<> Enter();
    Task<> Open(ExchangeCategoryCode category);

    Inject<IShopUtil> shopUtil;
    Inject<IApiManager> api;
    Inject<IMaintenanceUtil> maintenanceUtil;
    Inject<ISceneLoader> sceneLoader;
    bool isOpening = false;
};

class ExchangeShopHomeSceneView : public View
{
    COMPONENT(ExchangeShopHomeSceneView)

public:
    Delegate<void(ExchangeCategoryCode)> OnTransitionStore;
    Delegate<void()> OnRefresh;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void OnStoreButtonAction(ExchangeCategoryCode category);
    void FadeStart();

private:
    void SetUpStores();

    Inject<IMusicUtil> musicUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<ExchangeBannerController> bannerController;
    Ref<DefaultCanvasFadeController> fadeController;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<Home::HomeInfoBar> homeInfoBar;
    std::vector<Ref<StoreButtonContent>> StoreButtonContents; ///< By category, from 1 on.
    Ref<MainButton> labelButton;
};

class ExchangeShopHomeScenePresenter : public Presenter<ExchangeShopHomeSceneView, ExchangeShopHomeSceneModel>
{
public:
    explicit ExchangeShopHomeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnStoreButtonAction = Bind(view, &ExchangeShopHomeSceneView::OnStoreButtonAction);
        model->OnFadeStart = Bind(view, &ExchangeShopHomeSceneView::FadeStart);
    }
    void BindToView() override
    {
        view->OnTransitionStore = Bind(model, &ExchangeShopHomeSceneModel::OnTransitionStore);
        view->OnRefresh = Bind(model, &ExchangeShopHomeSceneModel::CheckMaintenance);
    }
};

class ExchangeShopHomeSceneLifeTimeScope
    : public MVPLifetimeScope<ExchangeShopHomeScenePresenter, ExchangeShopHomeSceneModel,
                              ExchangeShopHomeSceneView>
{
    COMPONENT(ExchangeShopHomeSceneLifeTimeScope)
};

} // namespace k7n::Shop::Exchange
