/*
 * Shows the window that suits a product, sends the order once the player agrees, and has the shop
 * below renew itself. Control starts in the model's AfterBind, which hands the data pack to the
 * view; the view picks a window by reward type and gives it the purchase event, which leads back
 * to Buy. The pack carries two callbacks into the shop: one is asked before the order is sent, the
 * other is used once it has gone through or its answer was lost.
 */
#include "game/shops/ExchangeShopPurchaseScene.h"

#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "game/shops/ExchangeWindows.h"
#include "schema/master/Items.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Shops.h"

#include <algorithm>
#include <stdexcept>

namespace k7n::Shop::Exchange {

REGISTER_COMPONENT(ExchangeShopPurchaseSceneView, View, PopUpContainer)
REGISTER_COMPONENT(ExchangeShopPurchaseSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// Of several things, a card or an item decides which window suits them.
const MstDirectReward* DecidingReward(const std::vector<const MstDirectReward*>& rewards)
{
    // A single reward decides whatever its type. Music together with an item gives the item; two
    // pieces of music give null, as does an empty list, and InitPurchase then ends in its throw.
    if (rewards.size() == 1)
        return rewards.front();
    const auto found = std::ranges::find_if(rewards, [](const MstDirectReward* reward) {
        return reward->RewardTypeCode == RewardTypeCode::CharacterCard ||
               reward->RewardTypeCode == RewardTypeCode::Item;
    });
    return found == rewards.end() ? nullptr : *found;
}

} // namespace

void ExchangeShopPurchaseSceneModel::AfterBind()
{
    Model::AfterBind();
    InitPurchase(sceneDataPack->GetData<ExchangeShopPurchaseSceneDataPack>());
}

void ExchangeShopPurchaseSceneModel::OnPurchaseEvent(int purchaseAmount, Delegate<void()> onBought)
{
    Buy(purchaseAmount, std::move(onBought)).Forget();
}

Task<> ExchangeShopPurchaseSceneModel::Buy(int purchaseAmount, Delegate<void()> onBought)
{
    const engine::Once turn(isBuying);
    if (!turn)
        co_return;
    // What is needed later is copied out of the pack before the first wait, so nothing after it
    // depends on the pack still being there.
    const auto& pack = sceneDataPack->GetData<ExchangeShopPurchaseSceneDataPack>();
    const Product info = pack.info;
    const Delegate<void()> finished = pack.FinishCallBack;
    if (pack.RefreshExchange())
        co_return;
    const auto call = engine::New<ExchangeBuyAPI>(
        ExchangeBuyInParam{.ExchangeId = info->exchangeId,
                           .ExchangeProductNo = info->productId,
                           .ExchangeCount = static_cast<std::uint32_t>(purchaseAmount)});
    const ApiResult result = co_await apiManager->Send(call, {.findsOutWhatIsLost = true});
    // Has to come before the general test below: a lost answer closes the window and hands
    // finished on, while a plain failure leaves it open.
    if (result.outcome == ApiOutcome::Lost) { // It may be his already: the shelf tells, this window no more.
        co_await LeaveScreen(finished);
        co_return;
    }
    if (!result)
        co_return; // The player has been told, and can try again.
    PlaySE(CommonSE::BigDecision);
    engine::LogInfo("購入が完了しました。");
    onBought();
    engine::LogInfo("交換所を更新します");
    finished();
    if (info->categoryCode == ExchangeCategoryCode::Event) {
        const GameInfoInParam events{.GameInfoCodes = {GameInfoCode::EventInfo}};
        co_await apiManager->Send(engine::New<GameInfoAPI>(events), {});
    }
}

void ExchangeShopPurchaseSceneView::InitPurchase(ExchangeShopPurchaseSceneDataPack& pack)
{
    const MstDirectReward* reward = DecidingReward(pack.info->rewardsList);
    PurchaseWindow* window = nullptr;
    // The range test further down rests on the order of the enum: the values from HomeBackground
    // to Music share one window, so a type put between them gets it, too.
    if (reward && reward->RewardTypeCode == RewardTypeCode::Item)
        window = PopUpContainer->CreatePopup<ItemPurchaseView>();
    else if (reward && reward->RewardTypeCode == RewardTypeCode::CharacterCard)
        window = PopUpContainer->CreatePopup<CardPurchaseView>();
    else if (reward && reward->RewardTypeCode >= RewardTypeCode::HomeBackground &&
             reward->RewardTypeCode <= RewardTypeCode::Music)
        window = PopUpContainer->CreatePopup<SinglePopUpView>();
    if (window)
        return window->InitPurchase(pack, OnPurchaseEvent);
    // Nothing is left to show: an empty scene would only keep the player from the shop. What is thrown tells
    // him why no window has come.
    LeaveScreen().Forget();
    throw std::runtime_error(
        "該当の種別が存在しませんでした。\n再度設定をご確認してください。\n現在の設定 : " +
        EnumText(reward ? reward->RewardTypeCode : RewardTypeCode{}));
}

} // namespace k7n::Shop::Exchange
