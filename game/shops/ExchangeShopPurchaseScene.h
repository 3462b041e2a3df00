#pragma once

#include "client/ui/PopUp.h"
#include "game/shops/ExchangeProducts.h"

namespace k7n {
class IApiManager;
}

/// Exchanges one product: a window that asks, the call, and what was received.
namespace k7n::Shop::Exchange {

struct ExchangeShopPurchaseSceneDataPack
{
    Product info;
    Delegate<void()> FinishCallBack; ///< Something was bought.
    Delegate<bool()>
        RefreshExchange;    ///< True when the offer has changed: the shop below leads the player out then.
    bool isRebuild = false; ///< It is done: only its result is left to show.
};

class ExchangeShopPurchaseSceneModel : public Model
{
public:
    Delegate<void(ExchangeShopPurchaseSceneDataPack&)> InitPurchase;

    void Initialize() override {}
    void AfterBind() override;
    /// One at a time: a second tap buys nothing more.
    void OnPurchaseEvent(int purchaseAmount, Delegate<void()> onBought);

private:
    Task<> Buy(int purchaseAmount, Delegate<void()> onBought);

    Inject<IApiManager> apiManager;
    bool isBuying = false;
};

class ExchangeShopPurchaseSceneView : public View
{
    COMPONENT(ExchangeShopPurchaseSceneView)

public:
    Delegate<void(int, Delegate<void()>)> OnPurchaseEvent;

    void Initialize() override {}
    void InitPurchase(ExchangeShopPurchaseSceneDataPack& pack);

private:
    Ref<k7n::PopUpContainer> PopUpContainer;
};

class ExchangeShopPurchaseScenePresenter
    : public Presenter<ExchangeShopPurchaseSceneView, ExchangeShopPurchaseSceneModel>
{
public:
    explicit ExchangeShopPurchaseScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->InitPurchase = Bind(view, &ExchangeShopPurchaseSceneView::InitPurchase);
    }
    void BindToView() override
    {
        view->OnPurchaseEvent = Bind(model, &ExchangeShopPurchaseSceneModel::OnPurchaseEvent);
    }
};

class ExchangeShopPurchaseSceneLifeTimeScope
    : public MVPLifetimeScope<ExchangeShopPurchaseScenePresenter, ExchangeShopPurchaseSceneModel,
                              ExchangeShopPurchaseSceneView>
{
    COMPONENT(ExchangeShopPurchaseSceneLifeTimeScope)
};

} // namespace k7n::Shop::Exchange
