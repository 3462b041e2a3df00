/*
 * Shows the crystal packs as a list and the season's pass on a page of its own, and leads a choice
 * to the purchase scene. Both pages share the path in SellingView: a press ends in Buy, which
 * checks the product, may put a popup for the date of birth in between, and goes on to
 * OpenPurchase. The purchase scene is given FinishCallBack to report back. Init must come before
 * any of this, as it supplies the popup container and the callback to the home screen.
 */
#include "game/shops/CrystalShopViews.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/News.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/PopUp.h"
#include "engine/core/Once.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/shops/ExchangeProducts.h"
#include "game/shops/Notices.h"
#include "game/shops/PurchasePopUps.h"
#include "game/shops/ShopPurchaseScene.h"
#include "schema/master/Missions.h"

namespace k7n::Shop::Purchase {

REGISTER_COMPONENT(CrystalProductContent, LoopContentBase<PaidProduct>, purchaseButton, contentIcon, name,
                   paidAmount, freeAmount, freeArea, prices, recommended, stockLabel, stock, mask, tag)
REGISTER_COMPONENT(CrystalProductContentLoop, ContentLoopVertical<PaidProduct>)
COMPONENT_FIELDS(SellingView, engine::Component)
REGISTER_COMPONENT(CrystalShopView, SellingView, crystalContentLoop)
REGISTER_COMPONENT(SubscShopView, SellingView, banner, defaultBanner, purchaseButton, bought, detailButton,
                   priceText)

// A pack

void CrystalProductContent::Init(const Callbacks& funcList)
{
    // The first callback is the one for buying, so the list must not be empty. The product is read
    // at the press, not here, so a cell that has since been given another one buys what it now
    // holds.
    purchaseButton->OnClick.Set(Bind(this, [this, buy = funcList.front()] { buy(info); }));
}

void CrystalProductContent::ShowData()
{
    name->SetText(info->name);
    latePicture.Show(contentIcon, info->productFileName);
    const StringReplaceParam yen{"{price}", Util::GroupDigits(info->price)};
    for (const Ref<engine::Label>& price : prices)
        textUtil->SetLabelText(price, 80000012, {&yen, 1});

    const std::uint32_t free = info->CountOf(ItemId::FreeCrystal);
    constexpr float faint = 0.45F;
    paidAmount->SetText(Util::GroupDigits(info->CountOf(ItemId::PaidCrystal)));
    freeAmount->SetText(Util::GroupDigits(free));
    // Without free crystals the area keeps its place and is merely faint.
    freeArea->SetAlpha(free > 0 ? 1 : faint);

    // A sold-out pack loses its recommendation, both here and in the tag below, which then gets an
    // empty code.
    for (const Ref<engine::Node>& part : recommended)
        part->SetActive(info->tagCode == RecommendTagCode::Recommend && !info->isSoldOut);
    tag->Show(info->isSoldOut ? RecommendTagCode() : info->tagCode, info->endTime);
    // A stock of 0 hides the label but doesn't mean sold out, which has its own flag.
    stockLabel->SetActive(info->stock > 0);
    stock->SetText(Util::GroupDigits(info->stock));
    mask->SetActive(info->isSoldOut);
    purchaseButton->SetEnabled(!info->isSoldOut);
}

// Selling

void SellingView::Init(k7n::PopUpContainer* container, Delegate<void()> onBought)
{
    popUpContainer = container;
    OnBought = std::move(onBought);
}

void SellingView::FinishCallBack()
{
    // The home screen is told even if this page is hidden. A hidden page skips its own refresh, as
    // opening it does that anyway.
    OnBought();
    if (GetNode().IsActive())
        Refresh();
}

Task<> SellingView::Buy(PaidProduct product)
{
    // Lets one Buy run at a time on this page, so a further press while an error window is waited
    // for ends here.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const bool isPass = product->type == PurchaseProductType::ZembriPass;
    // The limit comes before the sale period: a product that fails both shows the message about
    // the limit.
    if (!products.IsWithinLimit(*product))
        co_return co_await errorManager->Tell({.titleText = textUtil->GetText(isPass ? 80000015 : 89999995),
                                               .wintext = textUtil->GetText(isPass ? 80000016 : 89999996),
                                               .Button1Text = textUtil->GetText(isPass ? 80000017 : 100028)});
    if (!TimeManager::ValidTimeCheck(product->startTime, product->endTime))
        co_return co_await errorManager->Tell({.titleText = textUtil->GetText(89999995),
                                               .wintext = textUtil->GetText(89999997),
                                               .Button1Text = textUtil->GetText(100009)});
    // The product is captured by value, because the popup may call this after Buy has returned.
    const Delegate<void()> open = Bind(this, [this, product] { OpenPurchase(product, false); });
    // With a limit the purchase scene opens from the popup's callback, otherwise at once.
    if (products.HasLimit())
        popUpContainer->CreatePopup<DateOfBirthPopUp>()->Setup(product->type, open);
    else
        open();
}

void SellingView::OpenPurchase(PaidProduct product, bool isRefresh)
{
    // The scene is loaded on top of this one, so the page is still there when the callback bound
    // to it comes.
    const ShopPurchaseSceneDataPack pack{product, Bind(this, &SellingView::FinishCallBack), isRefresh};
    sceneLoader->LoadSceneAsync("ShopPurchaseScene", LoadSceneMode::Additive, pack).Forget();
}

// The packs

void CrystalShopView::Refresh()
{
    // The first call builds the list and gives it the buy callback; later ones just hand over the
    // present goods.
    if (std::exchange(isCrystalShopInit, true))
        crystalContentLoop->Follow(products.Goods());
    else
        crystalContentLoop->Init(products.Goods(),
                                 {Bind(this, [this](const PaidProduct& product) { Buy(product).Forget(); })});
}

// The season's pass

void SubscShopView::Start()
{
    purchaseButton->OnClick.Set(Bind(this, &SubscShopView::OnPurchase));
    detailButton->OnClick.Set(Bind(this, [this] {
        sceneLoaderManager->OpenNewsDetailPreView(*GetScene()->GetContainer(), DetailType::SubscDetail, 1,
                                                  {});
    }));
}

void SubscShopView::Refresh()
{
    // Null when there is no pass to sell. The price is then left empty and the button disabled.
    const PaidProduct pass = products.GetZembriPassPurchaseProductData();
    const bool isUser = products.IsZembriPassUser();
    priceText->SetText(pass ? "¥" + Util::GroupDigits(pass->price) : "");
    purchaseButton->GetNode().SetActive(!isUser);
    purchaseButton->SetEnabled(pass != nullptr);
    // Takes the place of the purchase button, which is hidden for a player who has the pass.
    bought->SetActive(isUser);
    const MstZembriPass* season = products.ActivePass();
    latePicture.Show(banner, season ? std::string(season->ZembriPassBannerFileName) : std::string(),
                     defaultBanner);
}

void SubscShopView::OnPurchase()
{
    // Asked again here, because OpenShopView also calls this without a press, and the state of the
    // button then holds nothing back.
    const PaidProduct pass = products.GetZembriPassPurchaseProductData();
    if (pass && !products.IsZembriPassUser())
        Buy(pass).Forget();
}

} // namespace k7n::Shop::Purchase
