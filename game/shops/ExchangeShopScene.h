#pragma once

#include "client/frame/packs/Shops.h"
#include "client/ui/Buttons.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "game/shops/ExchangeMenu.h"
#include "game/shops/ExchangeProducts.h"
#include "game/shops/ShopKeeper.h"

namespace engine {
class CanvasGroup;
}
namespace k7n {
class IErrorManager;
class IMusicUtil;
class ISceneLoader;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// The shops of one category: shelves at the left, their products beside them.
namespace k7n::Shop::Exchange {

class ExchangeShopSceneModel : public Model
{
public:
    // What the view is told.
    Delegate<void(ExchangeCategoryCode)> OnInit;
    Delegate<void(const std::vector<MenuEntry>&)> OnStartExchangeShopMenuContentLoop;
    Delegate<void(const ShopMenuInfo&, ItemId costItemId)> OnHomeInfoBarSetUp;
    Delegate<void(const ShopMenuInfo&, ItemId costItemId)> OnRefreshHomeInfoBar;
    Delegate<void(int page)> OnSelected;
    Delegate<void(const std::vector<Product>&, bool isNew)> OnRefreshExchangeProductContentLoop;
    /// What the products belong to, and until when; empty for shops without an end.
    Delegate<void(const std::string& name, const std::string& limit)> RefreshHead;
    Delegate<Task<>(bool isImmediately)> OnWindowShow;

    void Initialize() override {}
    Task<> LoadSceneResource() override { return shopUtil->ExchangeResourceLoad(); }
    void AfterBind() override { Begin(Start()); }

    void OnMenuButton(const MenuEntry& entry) { Select(entry, true).Forget(); }
    void OnPurchase(const Product& product) { Buy(product).Forget(); }
    void OnReturn() { Leave().Forget(); }
    /// Something was bought: the same shelf, with what is left of it.
    void OnFinishCallBack();
    /// Whether something of what is shown has changed since. The player is told then, and led out.
    bool OnExchangeRefresh();

    /// Shops with a place of their own first, by their numbers, then the others in the makers' order.
    static std::vector<MenuEntry> OrderMenu(std::vector<MenuEntry> menu);
    /// Those whose menu is made of banners: each takes something else.
    static bool HasBanners(ExchangeCategoryCode category);
    /// Those that can be seen all at once.
    static bool IsPooled(ExchangeCategoryCode category);
    /// "2025.5.1 3:59まで": the last minute in which it holds. Empty for no end.
    static std::string LimitText(engine::DateTime limit);

private:
    Task<> Start();
    void CreateExchangeShopMenuList();
    Task<> Select(MenuEntry entry, bool isNew);
    Task<std::vector<Product>> CreateExchangeProductList(const ShopMenuInfo& entry);
    Task<std::vector<Product>> ProductsOf(ExchangeShopInfo& shop, bool isAmongAll);
    Task<> Buy(Product product);
    /// Tells that the offer has changed, and leaves: it has to be opened anew.
    Task<> OpenExchangeUpdatePopUp();
    Task<> Leave();
    void OnRefreshRecentDateTime();
    ItemId GetTargetId(const ShopMenuInfo& entry) const;

    Inject<ITable> table;
    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Inject<IErrorManager> errorManager;
    Inject<ISceneLoader> sceneLoader;
    ExchangeProducts maker;

    std::vector<MenuEntry> exchangeShopMenuInfoList;
    std::vector<Product> exchangeProductInfoList;
    engine::DateTime recentDateTime; ///< When something of what is shown changes.
    int selection = 0;               ///< Counts them: the newest wins, whichever is ready first.
    bool isBuying = false;
};

class ExchangeShopSceneView : public View
{
    COMPONENT(ExchangeShopSceneView)

public:
    Delegate<void(const MenuEntry&)> OnMenuButton;
    Delegate<void(const Product&)> OnPurchase;
    Delegate<void()> OnReturn;

    void Initialize() override;
    void Init(ExchangeCategoryCode category);
    void OnStartExchangeShopMenuContentLoop(const std::vector<MenuEntry>& menu);
    void OnHomeInfoBarSetUp(const ShopMenuInfo& entry, ItemId costItemId);
    void OnRefreshHomeInfoBar(const ShopMenuInfo& entry, ItemId costItemId);
    void OnSelected(int page);
    void OnRefreshExchangeProductContentLoop(const std::vector<Product>& products, bool isNew);
    void RefreshHead(const std::string& name, const std::string& end);
    Task<> OnWindowShow(bool isImmediately);

protected:
    void OnDestroy() override;

private:
    ExchangeShopBannerMenuContentLoop& Menu();

    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<engine::CanvasGroup> window;
    Ref<ExchangeProductContentLoop> exchangeProductContentLoop;
    Ref<ExchangeShopBannerMenuContentLoop> exchangeShopDefaultMenuContentLoop;
    Ref<ExchangeShopBannerMenuContentLoop> exchangeShopBannerMenuContentLoop;
    Ref<engine::Label> storeName;
    Ref<engine::Node> limit_Label;
    Ref<engine::Label> limit;
    Ref<PopUpContainer> popUpContainer;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<LabelReturnButton> labelReturnButton;
    std::vector<Own<engine::Sprite>> costIcons; ///< By category, from 1 on.
    Ref<ShopKeeper> keeper;
    ExchangeCategoryCode category{};
};

class ExchangeShopScenePresenter : public Presenter<ExchangeShopSceneView, ExchangeShopSceneModel>
{
public:
    explicit ExchangeShopScenePresenter(Container& scope) : Presenter(scope) {}

    void OnFinishCallBack() { model->OnFinishCallBack(); }
    bool OnExchangeRefresh() { return model->OnExchangeRefresh(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class ExchangeShopSceneLifeTimeScope
    : public MVPLifetimeScope<ExchangeShopScenePresenter, ExchangeShopSceneModel, ExchangeShopSceneView>
{
    COMPONENT(ExchangeShopSceneLifeTimeScope)
};

} // namespace k7n::Shop::Exchange
