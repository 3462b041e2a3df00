#pragma once

#include "client/frame/screens/GameManager.h"
#include "client/ui/PopUp.h"
#include "engine/device/PurchaseStore.h"
#include "game/shops/PurchaseProducts.h"

#include <memory>

namespace k7n {
class IApiManager;
class IErrorManager;
class ITextUtil;
class K7NPurchaserManager;
} // namespace k7n

/// Sells one product: asks, lets the player pay, and shows what has come.
namespace k7n::Shop {

struct ShopPurchaseSceneDataPack
{
    Purchase::PaidProduct productData;
    Delegate<void()> FinishCallBack; ///< Something was bought.
    bool IsRefresh = false;          ///< It was paid earlier: only its result is left to show.
};

class ShopPurchaseSceneModel : public Model
{
public:
    Delegate<void(const Purchase::PurchaseProductData&)> PopupPurchase;
    Delegate<void(const Purchase::PurchaseProductData&)> OnResultPopUp;

    void Initialize() override {}
    void AfterBind() override;
    void OnPurchase();
    void OnClose();

    /// What the player is told for each of the store's reasons.
    static std::exception_ptr ErrorOf(engine::PurchaseFailure reason);

private:
    void SuccessfulCallBack();
    Task<> FailCallBack(std::optional<engine::PurchaseFailure> reason);
    Task<> TellLimit();
    Task<> PostTestReceipt(std::string productId);

    Inject<K7NPurchaserManager> purchaser;
    Inject<IApiManager> apiManager;
    Inject<IGameManager> gameManager;
    Inject<IErrorManager> errorManager;
    Inject<ITextUtil> textUtil;
    Purchase::PurchaseProducts products;
    std::unique_ptr<LoadingIndicator> paying;
};

class ShopPurchaseSceneView : public View
{
    COMPONENT(ShopPurchaseSceneView)

public:
    Delegate<void()> OnPurchase;
    Delegate<void()> OnClose;

    void Initialize() override {}
    void PopupPurchase(const Purchase::PurchaseProductData& product);
    void ResultPopUp(const Purchase::PurchaseProductData& product);

private:
    Ref<k7n::PopUpContainer> PopUpContainer;
};

class ShopPurchaseScenePresenter : public Presenter<ShopPurchaseSceneView, ShopPurchaseSceneModel>
{
public:
    explicit ShopPurchaseScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->PopupPurchase = Bind(view, &ShopPurchaseSceneView::PopupPurchase);
        model->OnResultPopUp = Bind(view, &ShopPurchaseSceneView::ResultPopUp);
    }
    void BindToView() override
    {
        view->OnPurchase = Bind(model, &ShopPurchaseSceneModel::OnPurchase);
        view->OnClose = Bind(model, &ShopPurchaseSceneModel::OnClose);
    }
};

class ShopPurchaseSceneLifeTimeScope
    : public MVPLifetimeScope<ShopPurchaseScenePresenter, ShopPurchaseSceneModel, ShopPurchaseSceneView>
{
    COMPONENT(ShopPurchaseSceneLifeTimeScope)
};

} // namespace k7n::Shop
