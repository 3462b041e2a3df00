/*
 * Declares the shop's home screen as a model, a view and a presenter that joins them. Model and
 * view don't know each other: the model calls the view through OpenShopView and OnResumed, the
 * view calls the model through OnChangeState, and the presenter binds all three.
 */
#pragma once

#include "game/shops/CrystalShopViews.h"

namespace engine {
struct StoreProduct;
}
namespace k7n {
class DefaultCanvasFadeController;
class IMusicUtil;
class K7NPurchaserManager;
class SimpleToggle;
} // namespace k7n
namespace k7n::Home {
class HomeInfoBar;
}
namespace k7n::Shop {
class ShopKeeper;
}

/// The shop for money: crystals on one page, the season's pass on the other.
namespace k7n::Shop::Purchase {

class CrystalShopHomeModel : public Model
{
public:
    // Must be bound before AfterBind, which calls it right away.
    Delegate<void(ShopState)> OpenShopView;
    Delegate<void(PaidProduct)> OnResumed; ///< Something that was paid earlier has come.

    void Initialize() override;
    void AfterBind() override;
    // Stores the state first and then opens the page, so the data pack holds what was asked for
    // even where the view falls back to crystals.
    void ChangeState(ShopState state);

private:
    // Turns the store's product into the shop's own one and passes it on through OnResumed.
    void Resume(const engine::StoreProduct& product);

    Inject<IShopUtil> shopUtil;
    Inject<K7NPurchaserManager> purchaser;
    PurchaseProducts products;
};

class CrystalShopHomeView : public View
{
    COMPONENT(CrystalShopHomeView)

public:
    Delegate<void(ShopState)> OnChangeState;

    void Initialize() override;
    void AfterBind() override;
    /// After another shop, which has music of its own.
    void Refresh() override { PlayMusic(); }
    void OpenShopView(ShopState state);
    void OnResumed(PaidProduct product);

private:
    void PlayMusic();
    // Shows the pass tab and the reward button while a pass is active, and brings the crystal
    // count up to date.
    void RefreshHome();
    void OnBought();
    /// A button that opens one of the shop's notices.
    template <class T>
    void SetNotice(MainButton& button);
    void OpenPassRewards();

    Inject<IMusicUtil> musicUtil;
    // An object apart from the model's: the view asks it for the active pass, the model for
    // resumed products.
    PurchaseProducts products;
    // The member has the name of its type, so the type needs the k7n:: in front; inside this class
    // the bare name means the member.
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<DefaultCanvasFadeController> fadeController;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<ShopKeeper> keeper;
    Ref<CrystalShopView> crystalShopView;
    Ref<SubscShopView> subscShopView;
    Ref<SimpleToggle> crystalShopButton;
    Ref<SimpleToggle> subscShopButton;
    Ref<MainButton> backButton;
    Ref<MainButton> stcLowButton;
    Ref<MainButton> fsaLowButton;
    Ref<MainButton> warningButton;
    Ref<MainButton> ageLimitDetailButton;
    Ref<MainButton> finishAllPurchaseButton;
    Ref<MainButton> achieveBtn;
};

class CrystalShopHomePresenter : public Presenter<CrystalShopHomeView, CrystalShopHomeModel>
{
public:
    explicit CrystalShopHomePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OpenShopView = Bind(view, &CrystalShopHomeView::OpenShopView);
        model->OnResumed = Bind(view, &CrystalShopHomeView::OnResumed);
    }
    void BindToView() override { view->OnChangeState = Bind(model, &CrystalShopHomeModel::ChangeState); }
};

class CrystalShopHomeLifeTimeScope
    : public MVPLifetimeScope<CrystalShopHomePresenter, CrystalShopHomeModel, CrystalShopHomeView>
{
    COMPONENT(CrystalShopHomeLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::Shop::Purchase
