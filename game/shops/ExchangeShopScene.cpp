/*
 * Fills a category's menu of shops, loads the products of the chosen entry and leads the player
 * out once the offer has changed. Start builds the menu and selects an entry; taps and finished
 * purchases go through Select again, which loads, shows and then checks the time. Model and view
 * speak only through delegates that the presenter binds. The data pack keeps the category and the
 * page, so a screen that comes back can go on from there. The view must know its category before
 * it gets the menu and the info bar, and needs both before anything is selected.
 */
#include "game/shops/ExchangeShopScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/icons/RankRewardLimitPopup.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/shops/ExchangeShopPurchaseScene.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Shops.h"

#include <algorithm>
#include <array>
#include <tuple>

namespace k7n::Shop::Exchange {

REGISTER_COMPONENT(ExchangeShopSceneView, View, window, exchangeProductContentLoop,
                   exchangeShopDefaultMenuContentLoop, exchangeShopBannerMenuContentLoop, storeName,
                   limit_Label, limit, popUpContainer, homeInfoBar, labelReturnButton, costIcons, keeper)
REGISTER_COMPONENT(ExchangeShopSceneLifeTimeScope, MVPLifetimeScope)

// Rules

bool ExchangeShopSceneModel::HasBanners(ExchangeCategoryCode category)
{
    using enum ExchangeCategoryCode;
    return category == SelectTicket || category == GachaPt || category == Event;
}

bool ExchangeShopSceneModel::IsPooled(ExchangeCategoryCode category)
{
    return !HasBanners(category) && category != ExchangeCategoryCode::GuerrillaEvent;
}

std::vector<MenuEntry> ExchangeShopSceneModel::OrderMenu(std::vector<MenuEntry> menu)
{
    // Smaller sortId first, then smaller shopId where these are equal: (2, 7), (1, 9), (1, 4)
    // become (1, 4), (1, 9), (2, 7). Every entry needs a shopInfo here, which the shelf for all
    // shops lacks, so that one may only be added afterwards.
    std::ranges::stable_sort(
        menu, {}, [](const MenuEntry& entry) { return std::tuple(entry->sortId, entry->shopInfo->shopId); });
    return menu;
}

std::string ExchangeShopSceneModel::LimitText(engine::DateTime limit)
{
    constexpr int endless = 9999;
    if (limit.Year() >= endless)
        return "";
    // The end itself no longer counts, so a minute is taken off: an end at 2025.5.1 0:00 is shown
    // as 2025.4.30 23:59.
    return (limit - engine::TimeSpan::FromMinutes(1)).Format("yyyy.M.d H:mm");
}

ItemId ExchangeShopSceneModel::GetTargetId(const ShopMenuInfo& entry) const
{
    // Without banners, the first entry's item stands for the whole menu, whichever entry is
    // selected. The shelf for all shops has no shopInfo and takes the item of its first shop. The
    // menu must not be empty, for front() is undefined then.
    const ShopMenuInfo& shown = HasBanners(sceneDataPack->GetData<ExchangeShopSceneDataPack>().category)
                                    ? entry
                                    : *exchangeShopMenuInfoList.front();
    return (shown.isAll ? shown.shopInfoList.front() : shown.shopInfo)->costItemId;
}

// The shelves

void ExchangeShopSceneModel::CreateExchangeShopMenuList()
{
    const ExchangeCategoryCode category = sceneDataPack->GetData<ExchangeShopSceneDataPack>().category;
    std::vector<MenuEntry> menu;
    for (const auto& shop : shopUtil->FindExchangeShopInfoByExchangeCategoryCode(category)) {
        const auto products = table->MstExchangeProductTable->FindByExchangeId(shop->shopId);
        // A shop stays out of the menu unless at least one of its products is on sale now. If that
        // leaves no shop at all, Start tells the player and leaves.
        if (std::ranges::none_of(products, [](const MstExchangeProduct& product) {
                return TimeManager::ValidTimeCheck(product.StartTime, product.EndTime);
            }))
            continue;
        shop->limit = shopUtil->GetExchangeRelatedEndTimes(*shop, true);
        auto entry = engine::New<ShopMenuInfo>();
        entry->storeName = table->MstExchangeTable->FindByExchangeId(shop->shopId).ExchangeName;
        entry->category = category;
        entry->shopInfo = shop;
        entry->sortId = shop->sortOrder;
        menu.push_back(std::move(entry));
    }
    menu = OrderMenu(std::move(menu));
    if (menu.size() >= 2 && IsPooled(category)) {
        auto all = engine::New<ShopMenuInfo>();
        all->storeName = textUtil->GetText(84000021);
        all->isAll = true;
        for (const MenuEntry& entry : menu)
            all->shopInfoList.push_back(entry->shopInfo);
        menu.insert(menu.begin(), std::move(all));
    }
    // Numbered last, after sorting and inserting, because OnFinishCallBack uses page as an index
    // into this list. Shops A and B become 1 and 2 behind the shelf for all at 0; a single shop is
    // 0.
    for (std::size_t i = 0; i < menu.size(); ++i)
        menu[i]->page = static_cast<int>(i);
    exchangeShopMenuInfoList = std::move(menu);
}

Task<> ExchangeShopSceneModel::Start()
{
    auto& pack = sceneDataPack->GetData<ExchangeShopSceneDataPack>();
    OnInit(pack.category);
    CreateExchangeShopMenuList();
    if (exchangeShopMenuInfoList.empty()) { // It has closed on the way here.
        Model::AfterBind();
        co_return co_await OpenExchangeUpdatePopUp();
    }
    const auto& menu = exchangeShopMenuInfoList;
    auto chosen = std::ranges::find_if(menu, [&pack](const MenuEntry& entry) {
        return entry->shopInfo && entry->shopInfo->shopId == pack.selectExchangeId;
    });
    // The kept page may lie outside a menu that has shrunk: 5 with three entries gives 2. The menu
    // is not empty here, so the upper bound is at least 0.
    if (chosen == menu.end()) // When the screen comes back, it goes on where it was.
        chosen = menu.begin() + std::clamp(pack.currentPage, 0, static_cast<int>(menu.size()) - 1);
    // The wish for a certain shop counts once; otherwise it would win over currentPage when this
    // pack is used again.
    pack.selectExchangeId = {};
    const MenuEntry first = *chosen;
    OnStartExchangeShopMenuContentLoop(menu);
    OnHomeInfoBarSetUp(*first, GetTargetId(*first));
    co_await Select(first, true);
    // Comes after Select has loaded the products, so that the window does not fade in with empty
    // shelves.
    co_await OnWindowShow(sceneDataPack->hasComeBack);
    Model::AfterBind();
}

Task<std::vector<Product>> ExchangeShopSceneModel::ProductsOf(ExchangeShopInfo& shop, bool isAmongAll)
{
    // The shop came by reference and is used again after the wait, so a share in it is held until
    // the end.
    const Own<ExchangeShopInfo> keep(&shop);
    auto icon = co_await shopUtil->GetSpriteByItemId(shop.costItemId);
    if (!icon)
        icon = engine::Sprite::TryLoad("icons/coin");
    shop.limit = shopUtil->GetExchangeRelatedEndTimes(shop, true);
    const ExchangeCategoryCode category = sceneDataPack->GetData<ExchangeShopSceneDataPack>().category;
    std::vector<Product> products;
    for (const MstExchangeProduct& row : table->MstExchangeProductTable->FindByExchangeId(shop.shopId)) {
        if (TimeManager::ValidTimeCheck(row.StartTime, row.EndTime))
            products.push_back(maker.Make(row, category, shop.costItemId, icon));
    }
    // Among all shops the tag decides, within one shop the sortId. Equal keys stay in the table's
    // order, and ExchangeProducts::Order then works on the list sorted so.
    std::ranges::stable_sort(products, {}, [isAmongAll](const Product& product) {
        return isAmongAll ? static_cast<std::uint32_t>(product->tagCode) : product->sortId;
    });
    co_return ExchangeProducts::Order(std::move(products));
}

/// Of all shops: one after another, but what is sold out comes last.
Task<std::vector<Product>> ExchangeShopSceneModel::CreateExchangeProductList(const ShopMenuInfo& entry)
{
    if (!entry.isAll)
        co_return co_await ProductsOf(*entry.shopInfo, false);
    const std::vector<Own<ExchangeShopInfo>> shops = entry.shopInfoList;
    std::vector<Product> products;
    for (const auto& shop : shops) {
        const std::vector<Product> more = co_await ProductsOf(*shop, true);
        products.insert(products.end(), more.begin(), more.end());
    }
    // Stable, so shops and products keep their order within both halves: a1 (sold out), a2, b1
    // (sold out), b2 become a2, b2, a1, b1.
    std::ranges::stable_partition(products, [](const Product& product) { return !product->isSoldOut; });
    co_return products;
}

Task<> ExchangeShopSceneModel::Select(MenuEntry entry, bool isNew)
{
    // Loading takes time, and taps may overlap. If A is tapped as 1 and B as 2 before A is ready,
    // A finds 2 in selection and drops its products. The mark in the menu moves at once, without
    // waiting for them.
    const int turn = ++selection;
    OnSelected(entry->page);
    if (HasBanners(entry->category))
        OnRefreshHomeInfoBar(*entry, GetTargetId(*entry));
    std::vector<Product> products = co_await CreateExchangeProductList(*entry);
    if (turn != selection)
        co_return;
    sceneDataPack->GetData<ExchangeShopSceneDataPack>().currentPage = entry->page;
    exchangeProductInfoList = std::move(products);
    if (exchangeProductInfoList.empty())
        co_return co_await OpenExchangeUpdatePopUp();
    OnRefreshExchangeProductContentLoop(exchangeProductInfoList, isNew);
    const auto limitOf = [](const Own<ExchangeShopInfo>& shop) { return shop->limit; };
    // ProductsOf has just renewed the limits of the shops, so they are read only after the
    // loading. The shelf for all shows the earliest end among its shops.
    RefreshHead(entry->storeName,
                LimitText(entry->isAll ? std::ranges::min(entry->shopInfoList, {}, limitOf)->limit
                                       : entry->shopInfo->limit));
    // In this order: the second call compares the time that the first one sets. It catches an
    // offer that ran out during the loading.
    OnRefreshRecentDateTime();
    OnExchangeRefresh();
}

// Changes of the offer, which come at their times

void ExchangeShopSceneModel::OnRefreshRecentDateTime()
{
    // The time starts from the limit of the menu's first shop, and a product that ends sooner
    // brings it forward: a shop until 5.10 with products until 5.3 and 5.7 gives 5.3.
    const MenuEntry& first = exchangeShopMenuInfoList.front();
    recentDateTime = (first->isAll ? first->shopInfoList.front() : first->shopInfo)->limit;
    // Of those that end on the same day, the first in the list counts.
    const auto end = std::ranges::min_element(exchangeProductInfoList, {},
                                              [](const Product& product) { return product->endTime.Date(); });
    if (end != exchangeProductInfoList.end())
        recentDateTime = std::min(recentDateTime, (*end)->endTime);
}

bool ExchangeShopSceneModel::OnExchangeRefresh()
{
    // The end itself counts as over. The message is not waited for, so callers get true at once
    // and must stop what they are doing.
    const bool hasChanged = TimeManager::GetActualServerTime() >= recentDateTime;
    if (hasChanged)
        OpenExchangeUpdatePopUp().Forget();
    return hasChanged;
}

Task<> ExchangeShopSceneModel::OpenExchangeUpdatePopUp()
{
    engine::LogInfo("更新時間が来たため、交換所を更新します");
    co_await errorManager->Tell(
        {.titleText = "確認", .wintext = "データの更新があります", .Button1Text = "OK"});
    co_await Leave();
}

Task<> ExchangeShopSceneModel::Leave()
{
    constexpr std::string_view question = "ExchangeShopPurchaseScene";
    if (IsLeaving())
        co_return;
    // The purchase window may still lie on top when the offer changes; it is taken off first, then
    // the shop itself is left.
    if (std::ranges::count(HistoryManager::GetCurrentAdditiveSceneNameList(), question) > 0)
        co_await HistoryManager::RemoveAdditiveScene(std::string(question), false);
    // A hall that was only passed through is left, too.
    const bool isHallLeft = sceneDataPack->GetData<ExchangeShopSceneDataPack>().isTerminalIgnore;
    co_await HistoryManager::Leave(sceneDataPack, isHallLeft ? nullptr : &HistoryManager::RefreshFrontScreen,
                                   {.isRootLeft = isHallLeft});
}

// Buying

Task<> ExchangeShopSceneModel::Buy(Product product)
{
    // The time is checked before the window opens, and again through hasChanged when the player
    // confirms, since the offer may run out while the window is open.
    if (IsLeaving() || OnExchangeRefresh())
        co_return;
    const engine::Once turn(isBuying);
    if (!turn)
        co_return;
    // Who fetches crystals in between comes back to a shop that was made anew: that one counts then.
    const auto finished = [] {
        if (auto* shop = SceneLoader::Instance->FindScreen<ExchangeShopScenePresenter>())
            shop->OnFinishCallBack();
    };
    const auto hasChanged = [] {
        auto* shop = SceneLoader::Instance->FindScreen<ExchangeShopScenePresenter>();
        return shop && shop->OnExchangeRefresh();
    };
    co_await sceneLoader->LoadSceneAsync("ExchangeShopPurchaseScene", LoadSceneMode::Additive,
                                         ExchangeShopPurchaseSceneDataPack{product, finished, hasChanged});
}

void ExchangeShopSceneModel::OnFinishCallBack()
{
    const int page = sceneDataPack->GetData<ExchangeShopSceneDataPack>().currentPage;
    const MenuEntry entry = exchangeShopMenuInfoList[static_cast<std::size_t>(page)];
    // Select refreshes the bar only where there are banners, so the other categories rely on this
    // call after a purchase.
    OnRefreshHomeInfoBar(*entry, GetTargetId(*entry));
    Select(entry, false).Forget();
}

// The view

void ExchangeShopSceneView::Initialize()
{
    window->SetAlpha(0);
    limit_Label->SetActive(false);
    shopUtil->SetGeneralCostIcons(costIcons);
    labelReturnButton->SetCallBack(Bind(this, [this] { OnReturn(); }));
    exchangeProductContentLoop->Init({},
                                     {Bind(this, [this](const Product& product) { OnPurchase(product); })});
    engine::WithoutResult(musicUtil->PlayMusicAudio(std::string(IShopUtil::ExchangeBgmMenu),
                                                    std::string(IShopUtil::ExchangeBgmCueSheetName)))
        .Forget();
}

void ExchangeShopSceneView::Init(ExchangeCategoryCode code)
{
    category = code;
    constexpr std::array texts{80100020, 80100016, 80100019, 80100017, 80100018,
                               80100015, 80100013, 80100014, 80100021};
    labelReturnButton->TitleText()->SetText("CHANGE");
    // Categories count from 1 and texts from 0, so category 1 takes the first text and 9 the last.
    // at() throws for anything else, 0 included, so a new category needs a text of its own here.
    textUtil->SetLabelText(labelReturnButton->LabelText(), texts.at(static_cast<std::size_t>(category) - 1));
    if (category == ExchangeCategoryCode::RankReward) {
        tutorialUtil->OpenTutorialSlide(TutorialSlideCode::RankReward, popUpContainer.Get());
    }
}

ExchangeShopBannerMenuContentLoop& ExchangeShopSceneView::Menu()
{
    return ExchangeShopSceneModel::HasBanners(category) ? *exchangeShopBannerMenuContentLoop
                                                        : *exchangeShopDefaultMenuContentLoop;
}

void ExchangeShopSceneView::OnStartExchangeShopMenuContentLoop(const std::vector<MenuEntry>& menu)
{
    Menu().GetNode().SetActive(true);
    Menu().Init(menu, {Bind(this, [this](const MenuEntry& entry) { OnMenuButton(entry); })});
}

void ExchangeShopSceneView::OnHomeInfoBarSetUp(const ShopMenuInfo& entry, ItemId costItemId)
{
    using enum Home::HomeInfoBarContentType;
    // Each category ends with the cost part; RankReward, PinkFeather and GachaPt put one part
    // before it. Crystal shows the cost alone, but as a button. costItemId is captured by value,
    // for the tap comes after this call has returned.
    std::vector<Home::HomeInfoBarParam> parts;
    if (category == ExchangeCategoryCode::RankReward) {
        parts.push_back(
            {.type = CommonBtn,
             .isActionButton = true,
             .onCallback =
                 Bind(this,
                      [this, costItemId] {
                          popUpContainer->CreatePopup<RankRewardLimitPopup>()->OpenPopUp(costItemId).Forget();
                      }),
             .commonBtnText = textUtil->GetText(80100037)});
    } else if (category == ExchangeCategoryCode::PinkFeather) {
        parts.push_back({.type = CommonBtn,
                         .isActionButton = true,
                         .onCallback = Bind(this, [this] { sceneLoaderManager->OpenWaittingRoomScene(); }),
                         .commonBtnText = textUtil->GetText(88000022)});
    } else if (category == ExchangeCategoryCode::GachaPt) {
        parts.push_back({.type = ScrollText, .scrollText = entry.storeName});
    }
    parts.push_back({.type = ExchangeCost,
                     .isActionButton = category == ExchangeCategoryCode::Crystal,
                     .categoryCode = category,
                     .costId = costItemId,
                     .scrollText = entry.storeName});
    homeInfoBar->Initialize(std::move(parts));
}

void ExchangeShopSceneView::OnRefreshHomeInfoBar(const ShopMenuInfo& entry, ItemId costItemId)
{
    using enum Home::HomeInfoBarContentType;
    homeInfoBar->RefreshData(costItemId, ExchangeCost, entry.storeName);
    // Only GachaPt was given a ScrollText part in OnHomeInfoBarSetUp, so only there is one to
    // refresh.
    if (category == ExchangeCategoryCode::GachaPt)
        homeInfoBar->RefreshData(costItemId, ScrollText, entry.storeName);
}

void ExchangeShopSceneView::OnSelected(int page)
{
    Menu().OnSelect(page);
}

void ExchangeShopSceneView::OnRefreshExchangeProductContentLoop(const std::vector<Product>& products,
                                                                bool isNew)
{
    // isNew is false only when OnFinishCallBack selects the same shelf again; the keeper nods
    // then, and not when the player merely changes shelves.
    if (isNew)
        return exchangeProductContentLoop->RefreshInfoList(products);
    exchangeProductContentLoop->Follow(products);
    keeper->Nod();
}

void ExchangeShopSceneView::RefreshHead(const std::string& name, const std::string& end)
{
    storeName->SetText(name);
    limit_Label->SetActive(!end.empty());
    limit->SetText(end);
}

Task<> ExchangeShopSceneView::OnWindowShow(bool isImmediately)
{
    constexpr float seconds = 0.5F;
    // A screen that comes back is shown at once, with a fade of 0 seconds. The wait is tied to the
    // view's DestroyToken, so that it does not outlast the view.
    co_await engine::Tweens::Fade(window.Get(), 1, isImmediately ? 0 : seconds).Wait(DestroyToken());
}

/// Only these screens leave the music to whoever lay on top of them.
void ExchangeShopSceneView::OnDestroy()
{
    constexpr std::array withHomeMusic{"HomeScene", "CardEnhanceScene", "CampaignScene",
                                       "Campaign_BirthDayScene"};
    if (std::ranges::count(withHomeMusic, HistoryManager::GetActualSingleSceneName()) > 0)
        engine::WithoutResult(musicUtil->PlayHomeMusic()).Forget();
}

// Connecting

void ExchangeShopScenePresenter::BindToModel()
{
    using View = ExchangeShopSceneView;
    // Start calls these without testing them, from its first steps on, so a new delegate of the
    // model needs its line here.
    model->OnInit = Bind(view, &View::Init);
    model->OnStartExchangeShopMenuContentLoop = Bind(view, &View::OnStartExchangeShopMenuContentLoop);
    model->OnHomeInfoBarSetUp = Bind(view, &View::OnHomeInfoBarSetUp);
    model->OnRefreshHomeInfoBar = Bind(view, &View::OnRefreshHomeInfoBar);
    model->OnSelected = Bind(view, &View::OnSelected);
    model->OnRefreshExchangeProductContentLoop = Bind(view, &View::OnRefreshExchangeProductContentLoop);
    model->RefreshHead = Bind(view, &View::RefreshHead);
    model->OnWindowShow = Bind(view, &View::OnWindowShow);
}

void ExchangeShopScenePresenter::BindToView()
{
    view->OnMenuButton = Bind(model, &ExchangeShopSceneModel::OnMenuButton);
    view->OnPurchase = Bind(model, &ExchangeShopSceneModel::OnPurchase);
    view->OnReturn = Bind(model, &ExchangeShopSceneModel::OnReturn);
}

} // namespace k7n::Shop::Exchange
