/*
 * Runs the home screen of the shop, with one page for crystals and one for the pass. The page is
 * kept as a ShopState in the scene's data pack: a press on a tab goes from the view to
 * ChangeState, which stores the state and has the view open the page. Both pages share a popup
 * container and report purchases to OnBought. A purchase that the purchaser finishes on its own
 * comes in through Resume and goes to the page of its kind.
 */
#include "game/shops/CrystalShopHome.h"

#include "client/frame/services/MusicUtil.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/RewardReceivePass.h"
#include "game/shops/Notices.h"
#include "game/shops/PurchasePopUps.h"
#include "game/shops/Purchaser.h"
#include "game/shops/ShopKeeper.h"
#include "schema/master/Shops.h"

namespace k7n::Shop::Purchase {

REGISTER_COMPONENT(CrystalShopHomeView, View, PopUpContainer, fadeController, homeInfoBar, keeper,
                   crystalShopView, subscShopView, crystalShopButton, subscShopButton, backButton,
                   stcLowButton, fsaLowButton, warningButton, ageLimitDetailButton, finishAllPurchaseButton,
                   achieveBtn)
REGISTER_COMPONENT(CrystalShopHomeLifeTimeScope, MVPLifetimeScope)

void CrystalShopHomeLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    // One for all screens on top: what a purchase says there, the window with its rewards reads.
    builder.Register<TicketShop, TicketShop, Item::ItemReceiveSceneUpdater>(engine::Lifetime::Single);
}

// The model

void CrystalShopHomeModel::Initialize()
{
    // Set before Initialize, so that a purchase reported during the start already finds its
    // callback.
    purchaser->SetOnFinishedCallback(Bind(this, &CrystalShopHomeModel::Resume));
    purchaser->Initialize();
}

void CrystalShopHomeModel::AfterBind()
{
    shopUtil->PurchaseResourceLoad({}).Forget();
    // A reference, so the change below reaches the data pack. A later return to this screen then
    // opens the pass page without starting a purchase.
    ShopState& state = sceneDataPack->GetData<CrystalShopSceneDataPack>().state;
    OpenShopView(state);
    if (state == ShopState::SubscWithPurchasePopUp)
        state = ShopState::Subsc; // It asks once.
    Model::AfterBind();
}

/// When the shop comes back from another screen, it shows the same page.
void CrystalShopHomeModel::ChangeState(ShopState state)
{
    sceneDataPack->GetData<CrystalShopSceneDataPack>().state = state;
    OpenShopView(state);
}

void CrystalShopHomeModel::Resume(const engine::StoreProduct& product)
{
    // A store product without a row, or a row for which Find gives nothing, is passed over
    // silently.
    const MstPurchaseProduct* row = purchaser->FindProduct(product);
    if (PaidProduct bought = row ? products.Find(*row) : nullptr)
        OnResumed(std::move(bought));
}

// The view

template <class T>
void CrystalShopHomeView::SetNotice(MainButton& button)
{
    // T needs a SetUp that can be called without arguments. The popup is created at each press,
    // not here.
    button.OnClick.Set(Bind(this, [this] { PopUpContainer->CreatePopup<T>()->SetUp(); }));
}

void CrystalShopHomeView::Initialize()
{
    PlayMusic();
    homeInfoBar->Initialize({{.type = Home::HomeInfoBarContentType::SplitCrystal}});
    crystalShopView->Init(PopUpContainer.Get(), Bind(this, &CrystalShopHomeView::OnBought));
    subscShopView->Init(PopUpContainer.Get(), Bind(this, &CrystalShopHomeView::OnBought));

    backButton->OnClick.Set(Bind(this, [this] { LeaveScreen().Forget(); }));
    // The toggle's own value is ignored. A press just asks for a page, and OpenShopView then sets
    // both toggles to match the page that really opens.
    crystalShopButton->Onclick = Bind(this, [this](bool) { OnChangeState(ShopState::Normal); });
    subscShopButton->Onclick = Bind(this, [this](bool) { OnChangeState(ShopState::Subsc); });
    SetNotice<STCLowPopUp>(*stcLowButton);
    SetNotice<FSALowPopUp>(*fsaLowButton);
    SetNotice<ZembriWarningPopUp>(*warningButton);
    SetNotice<AgeLimitPopUp>(*ageLimitDetailButton);
    SetNotice<FinishAllPurchaseConfirmationPopup>(*finishAllPurchaseButton);
    achieveBtn->OnClick.Set(Bind(this, &CrystalShopHomeView::OpenPassRewards));
}

void CrystalShopHomeView::PlayMusic()
{
    engine::WithoutResult(musicUtil->PlayMusicAudio("home_bgm", "local_bgm")).Forget();
}

void CrystalShopHomeView::AfterBind()
{
    // Comes before the fade, so the pass buttons are already right when the screen appears.
    RefreshHome();
    fadeController->Show().Forget();
}

void CrystalShopHomeView::RefreshHome()
{
    const bool hasSeason = products.ActivePass() != nullptr;
    subscShopButton->GetNode().SetActive(hasSeason);
    achieveBtn->GetNode().SetActive(hasSeason);
    homeInfoBar->RefreshData(Home::HomeInfoBarContentType::SplitCrystal);
}

// Updates what the pages share. The page that sold something refreshes itself afterwards, in
// FinishCallBack.
void CrystalShopHomeView::OnBought()
{
    RefreshHome();
    keeper->Nod();
}

void CrystalShopHomeView::OpenShopView(ShopState state)
{
    // Without an active pass both pass states fall back to the crystal page, whatever the data
    // pack holds. The purchase below therefore starts just when the pass page is the one shown.
    const bool isPass =
        (state == ShopState::Subsc || state == ShopState::SubscWithPurchasePopUp) && products.ActivePass();
    crystalShopButton->SetIsOn(!isPass);
    subscShopButton->SetIsOn(isPass);
    crystalShopView->GetNode().SetActive(!isPass);
    subscShopView->GetNode().SetActive(isPass);
    // The hidden page isn't refreshed; it catches up when it is opened.
    isPass ? subscShopView->Refresh() : crystalShopView->Refresh();
    if (isPass && state == ShopState::SubscWithPurchasePopUp)
        subscShopView->OnPurchase();
}

void CrystalShopHomeView::OnResumed(PaidProduct product)
{
    SellingView* page = crystalShopView.Get();
    if (product->type == PurchaseProductType::ZembriPass)
        page = subscShopView.Get();
    // Goes past the limit and the sale period that Buy checks, since this product has already been
    // paid. The flag is true here, while Buy passes false.
    page->OpenPurchase(std::move(product), true);
}

void CrystalShopHomeView::OpenPassRewards()
{
    constexpr DirectRewardGroupId rewards{15083};
    PopUpContainer->CreatePopup<ZembriPassRewardReceivePass>()->OpenAchievementRewardPopup(
        rewards, RewardReceivePopupType::PassPreview, true, {});
}

} // namespace k7n::Shop::Purchase
