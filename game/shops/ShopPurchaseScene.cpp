#include "game/shops/ShopPurchaseScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/net/Endpoints.h"
#include "client/net/Errors.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/core/Seed.h"
#include "game/shops/PurchasePopUps.h"
#include "game/shops/Purchaser.h"
#include "schema/messages/Shops.h"

namespace k7n::Shop {

using engine::PurchaseFailure;

REGISTER_COMPONENT(ShopPurchaseSceneView, View, PopUpContainer)
REGISTER_COMPONENT(ShopPurchaseSceneLifeTimeScope, MVPLifetimeScope)

// The model

void ShopPurchaseSceneModel::AfterBind()
{
    Model::AfterBind();
    const auto& pack = sceneDataPack->GetData<ShopPurchaseSceneDataPack>();
    pack.IsRefresh ? SuccessfulCallBack() : PopupPurchase(*pack.productData);
}

void ShopPurchaseSceneModel::OnPurchase()
{
    const Purchase::PaidProduct product = sceneDataPack->GetData<ShopPurchaseSceneDataPack>().productData;
    if (!products.IsWithinLimit(*product))
        return TellLimit().Forget();
    paying = std::make_unique<LoadingIndicator>(*gameManager);
    const std::string id = K7NPurchaserManager::IdOf(product->type, product->id);
    if (!Util::IsPurchaseMode())
        return PostTestReceipt(id).Forget();
    purchaser->Purchase(
        id, Util::Uid(), Bind(this, [this](const engine::StoreProduct&) { SuccessfulCallBack(); }),
        Bind(this, [this](std::optional<PurchaseFailure> reason) { FailCallBack(reason).Forget(); }));
}

/// Makers buy without any store. Only their own game servers take such receipts.
Task<> ShopPurchaseSceneModel::PostTestReceipt(std::string productId)
{
    const std::string transaction = Util::Uid() + "-" + std::to_string(engine::NewSeed());
    const PurchaseProductInParam receipt{.PurchaseReceipt =
                                             engine::MakeReceipt("Test", transaction, productId, "")};
    const Ref<ShopPurchaseSceneModel> self = this;
    const bool isBought =
        static_cast<bool>(co_await apiManager->Send(engine::New<PurchaseProductAPI>(receipt), {}));
    if (!self)
        co_return;
    if (isBought)
        SuccessfulCallBack();
    else
        FailCallBack({}).Forget();
}

Task<> ShopPurchaseSceneModel::TellLimit()
{
    co_await errorManager->Tell({.titleText = textUtil->GetText(80000015),
                                 .wintext = textUtil->GetText(80000016),
                                 .Button1Text = textUtil->GetText(80000017)});
    OnClose();
}

void ShopPurchaseSceneModel::SuccessfulCallBack()
{
    paying.reset();
    const auto& pack = sceneDataPack->GetData<ShopPurchaseSceneDataPack>();
    const Purchase::PaidProduct product = pack.productData;
    PlaySE(CommonSE::BigDecision);
    engine::LogInfo("課金成功！！！！！");
    pack.FinishCallBack();
    OnResultPopUp(*product);
}

std::exception_ptr ShopPurchaseSceneModel::ErrorOf(PurchaseFailure reason)
{
    switch (reason) {
    case PurchaseFailure::PurchasingUnavailable:
        return std::make_exception_ptr(PurchasePurchasingUnavailableException());
    case PurchaseFailure::ExistingPurchasePending:
        return std::make_exception_ptr(PurchaseExistingPurchasePendingException());
    case PurchaseFailure::ProductUnavailable:
        return std::make_exception_ptr(PurchaseProductUnavailableException());
    case PurchaseFailure::SignatureInvalid:
        return std::make_exception_ptr(PurchaseSignatureInvalidException());
    case PurchaseFailure::UserCancelled:
        return std::make_exception_ptr(PurchaseUserCancelledException());
    case PurchaseFailure::PaymentDeclined:
        return std::make_exception_ptr(PurchasePaymentDeclinedException());
    case PurchaseFailure::DuplicateTransaction:
        return std::make_exception_ptr(PurchaseDuplicateTransactionException());
    case PurchaseFailure::Unknown:
        break;
    }
    return std::make_exception_ptr(PurchaseUnknownException());
}

/// Nothing is left here then: the shop is there again.
Task<> ShopPurchaseSceneModel::FailCallBack(std::optional<PurchaseFailure> reason)
{
    paying.reset();
    if (reason)
        co_await errorManager->ShowError(ErrorOf(*reason));
    OnClose();
}

void ShopPurchaseSceneModel::OnClose()
{
    LeaveScreen().Forget();
}

// The view

void ShopPurchaseSceneView::PopupPurchase(const Purchase::PurchaseProductData& product)
{
    if (product.type == PurchaseProductType::ZembriPass)
        PopUpContainer->CreatePopup<Purchase::SubscPurchasePopUp>()->SetUp(product, OnPurchase, OnClose);
    else
        PopUpContainer->CreatePopup<Purchase::CrystalPurchasePopUp>()->SetUp(product, OnPurchase, OnClose);
}

void ShopPurchaseSceneView::ResultPopUp(const Purchase::PurchaseProductData& product)
{
    PopUpContainer->CreatePopup<Purchase::PurchaseResultPopUp>()->SetUp(product).Forget();
}

} // namespace k7n::Shop
