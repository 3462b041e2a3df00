/*
 * Runs the hall of the exchange, with a door for each category of shops and a row of film banners
 * that lead to single shops. The model's Enter first waits for the resources and the exchange's
 * data, then may go straight on to one shop and start the fade. The view sets up the doors in
 * AfterBind and again in Refresh, as what is open can change in between. Doors and banners both
 * end in loading ExchangeShopScene on top of the hall; the model's Open checks for maintenance
 * first, while a banner finds its shop by its file name.
 */
#include "game/shops/ExchangeShopHomeScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/MovieManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/core/Strings.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Layout.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>

namespace k7n::Shop::Exchange {

REGISTER_COMPONENT(StoreButtonContent, engine::Component, storeName, storeButton, picture, defaultPicture,
                   tag, mask)
REGISTER_COMPONENT(ExchangeBannerController, engine::Component, movieTransform, pageBase, pageIcons)
REGISTER_COMPONENT(ExchangeShopHomeSceneView, View, bannerController, fadeController, PopUpContainer,
                   homeInfoBar, StoreButtonContents, labelButton)
REGISTER_COMPONENT(ExchangeShopHomeSceneLifeTimeScope, MVPLifetimeScope)

// A door

RecommendTagCode StoreButtonContent::GetStoreTag(const ITable& table, ExchangeCategoryCode category)
{
    // The first running tag wins, in the order of the table. A shop whose first tag is not running
    // is passed over and the next one of the category is asked; if none has one, the code is the
    // default and no tag is shown.
    for (const MstExchange& shop : table.MstExchangeTable->All()) {
        if (shop.ExchangeCategoryCode != category)
            continue;
        for (const MstExchangeTag& tag : table.MstExchangeTagTable->FindByExchangeId(shop.ExchangeId)) {
            if (TimeManager::ValidTimeCheck(tag.StartTime, tag.EndTime))
                return tag.RecommendTagCode;
            break; // Only the first one of a shop counts.
        }
    }
    return {};
}

void StoreButtonContent::Initialize(ExchangeCategoryCode category, Delegate<void()> OnTransitionStore)
{
    // The last door came after its number was taken.
    const int number = category == ExchangeCategoryCode::GuerrillaEvent ? 10 : static_cast<int>(category);
    // The text's id comes as a string, and std::stoi throws if it is no number.
    textUtil->SetLabelText(storeName,
                           std::stoi(shopUtil->GetShopTextId(ShopType::Exchange, std::to_string(number))));
    storeButton->OnClick.Set(std::move(OnTransitionStore));

    const auto shops = shopUtil->FindExchangeShopInfoByExchangeCategoryCode(category);
    // A door wears the picture of the item its first shop is paid with. Without a shop or a row
    // for the item, no file name is given, only the default picture.
    const MstItem* cost =
        shops.empty() ? nullptr : table->MstItemTable->TryFindByItemId(shops.front()->costItemId);
    latePicture.Show(picture, cost ? std::string(cost->ItemFileName) : std::string(), defaultPicture);
    // The ticket door also needs IsCostItem to hold, so it can close while its shops are still
    // there.
    const bool isOpen =
        !shops.empty() && (category != ExchangeCategoryCode::SelectTicket || shopUtil->IsCostItem(category));
    mask->SetActive(!isOpen);
    storeButton->SetEnabled(isOpen);
    TagSetUp(isOpen ? GetStoreTag(*table, category) : RecommendTagCode(), shops);
}

/// Of the others, a door tells nothing.
void StoreButtonContent::TagSetUp(RecommendTagCode code, const std::vector<Own<ExchangeShopInfo>>& shops)
{
    std::vector<engine::DateTime> ends;
    for (const auto& shop : shops)
        ends.push_back(shopUtil->GetExchangeRelatedEndTimes(*shop, false));
    // Sale and Recommend become the default code, for which ProductTag hides itself. So does a
    // closed door, which is handed that code already.
    const bool isShown = code == RecommendTagCode::New || code == RecommendTagCode::Limited;
    tag->Show(isShown ? code : RecommendTagCode(), shopUtil->FindEarliestFutureDate(ends, false));
}

// The films

std::vector<const MstExchangeBanner*> ExchangeBannerController::GetMstExchangeBannerTable(const ITable& table)
{
    std::vector<const MstExchangeBanner*> banners;
    for (const MstExchangeBanner& banner : table.MstExchangeBannerTable->All()) {
        if (TimeManager::ValidTimeCheck(banner.StartTime, banner.EndTime))
            banners.push_back(&banner);
    }
    // Stable, so banners with the same SortOrder stay in the order of the table. The pointers lead
    // into the table itself.
    std::ranges::stable_sort(banners, {}, &MstExchangeBanner::SortOrder);
    return banners;
}

std::optional<std::pair<ExchangeId, ExchangeCategoryCode>>
ExchangeBannerController::ReadName(std::string_view fileName)
{
    // The exchange stands after the first underscore, the category after the last: "a_12_3" gives
    // 12 and 3, and so does "a_12_b_3". With fewer than two underscores, or where either is no
    // number, there is no result. Whether the shop exists is left to the caller.
    const std::size_t first = fileName.find('_');
    const std::size_t last = fileName.rfind('_');
    if (first == std::string_view::npos || last == first)
        return std::nullopt;
    const std::string_view rest = fileName.substr(first + 1);
    const auto exchange = engine::ToNumber<std::uint32_t>(rest.substr(0, rest.find('_')));
    const auto category = engine::ToNumber<std::uint32_t>(fileName.substr(last + 1));
    if (!exchange || !category)
        return std::nullopt;
    return std::pair(static_cast<ExchangeId>(*exchange), static_cast<ExchangeCategoryCode>(*category));
}

void ExchangeBannerController::CreatePageUI(std::size_t count)
{
    // A single film gets no dots. The list then stays empty, and OnEndDrag relies on that to
    // refuse swipes.
    for (std::size_t i = 0; count > 1 && i < count; ++i) {
        engine::Node* dot = engine::Instantiate(pageBase->GetNode(), pageBase->GetNode().Parent());
        dot->SetActive(true);
        pageUiList.emplace_back(dot->Get<engine::Image>());
    }
    UpdatePageUI(0);
}

void ExchangeBannerController::UpdatePageUI(int page)
{
    currentMovieCnt = page;
    for (std::size_t i = 0; i < pageUiList.size(); ++i) {
        // pageIcons needs two sprites, first the one for the other pages, then the one for the
        // current page. They may differ in size, hence the native size and the new layout after
        // each change.
        pageUiList[i]->SetSprite(pageIcons[i == static_cast<std::size_t>(page) ? 1 : 0]);
        pageUiList[i]->SetNativeSize();
        engine::MarkLayout(pageUiList[i]->GetNode());
    }
}

Task<> ExchangeBannerController::StartMovie()
{
    MoviePlayerToCreate movies{.IsLoop = true,
                               .MiddlewareSettings = {.IsApplyTargetAlpha = true,
                                                      .MaxFrameDrop = 0,
                                                      .RenderMode = engine::MovieSurface::RenderMode::Always},
                               .MovieButton = {.ButtonType = 5, .SE = CommonSE::Decision},
                               .AspectRatioOnErrorType = MovieAspectRatioOnErrorType::Square};
    for (const MstExchangeBanner* banner : GetMstExchangeBannerTable(*table)) {
        const std::string name(banner->BannerFileName);
        // The name is captured as a copy, since the callback outlives this turn of the loop.
        movies.MoviesToPlay.emplace_back(name, Bind(this, [this, name] { OnTransitionStore(name); }));
    }
    // Taken now, because movies is moved away below and the count is still needed after that.
    const std::size_t count = movies.MoviesToPlay.size();
    GetNode().SetActive(count > 0);
    if (count == 0)
        co_return;
    movies.PlayerType = count > 1 ? MoviePlayerType::AutoSwitch : MoviePlayerType::ManualSwitch;
    CreatePageUI(count);
    moviePlayer = co_await movieManager->PrepareMovie(std::move(movies), movieTransform, DestroyToken(), {});
    // Preparing can end without a player; the dots then stay on the first page and nothing plays.
    if (!moviePlayer)
        co_return;
    co_await movieManager->PlayMovie(moviePlayer);
    // Each time a film ends, the dots follow the page the manager reports. The wait for the next
    // frame keeps the loop from spinning should the manager answer at once. A single film never
    // enters it.
    while (count > 1 && moviePlayer) {
        UpdatePageUI(co_await movieManager->WaitUntilMovieFinished(moviePlayer, DestroyToken()));
        co_await engine::NextFrame(DestroyToken());
    }
}

void ExchangeBannerController::OnBeginDrag(engine::PointerEvent& event)
{
    // Unscaled, so that a slowed or halted game time does not change how long the drag seems.
    dragStart = engine::Loop::Get().UnscaledTime();
    startPos = event.position;
}

void ExchangeBannerController::OnEndDrag(engine::PointerEvent& event)
{
    const float way = event.position.x - startPos.x;
    const bool isSwipe = engine::Loop::Get().UnscaledTime() - dragStart > DRAG_TIME;
    // A drag to the left asks for the next film: from x 500 to 300 the way is -200, so isRight is
    // true.
    if (pageUiList.size() > 1 && isSwipe && std::abs(way) > HORIZONTAL_CHANGE)
        OnBannerSwitch(way < 0);
}

void ExchangeBannerController::OnBannerSwitch(bool isRight)
{
    if (!moviePlayer)
        return;
    // Needs at least one dot, or the remainder below would divide by zero; OnEndDrag lets only
    // more than one through.
    const int count = static_cast<int>(pageUiList.size());
    (isRight ? movieManager->PlayNextMovie(moviePlayer) : movieManager->PlayPreviousMovie(moviePlayer))
        .Forget();
    PlaySE(CommonSE::Select);
    // Wraps round at both ends: with 3 films, back from 0 gives (0 + 2) % 3 = 2, and on from 2
    // gives 0. Adding count - 1 avoids the negative remainder that -1 would leave.
    UpdatePageUI((currentMovieCnt + (isRight ? 1 : count - 1)) % count);
}

void ExchangeBannerController::OnTransitionStore(const std::string& fileName)
{
    const auto target = ReadName(fileName);
    if (!target)
        return;
    const auto [exchange, category] = *target;
    // A shop that is not in the table is logged. One whose category differs from the name's, or a
    // category without a name in the enum, is passed over silently.
    const MstExchange* shop = table->MstExchangeTable->TryFindByExchangeId(exchange);
    if (!shop)
        engine::LogWarning("該当の交換所は存在しません。\nExchangeId:" + EnumText(exchange) +
                           ",\n ExchangeCategoryCode:" + EnumText(category));
    else if (shop->ExchangeCategoryCode == category && !EnumName(category).empty())
        sceneLoader
            ->LoadSceneAsync("ExchangeShopScene", LoadSceneMode::Additive,
                             ExchangeShopSceneDataPack{.category = category, .selectExchangeId = exchange})
            .Forget();
}

// The model

Task<> ExchangeShopHomeSceneModel::Enter()
{
    // Both waits come before all else here, so a shop opened right below already finds the
    // resources and the exchange's data.
    co_await shopUtil->ExchangeResourceLoad();
    const GameInfoInParam exchange{.GameInfoCodes = {GameInfoCode::ExchangeInfo}};
    co_await api->Send(engine::New<GameInfoAPI>(exchange), {});
    const auto& pack = sceneDataPack->GetData<ExchangeShopHomeSceneDataPack>();
    // When the hall comes back, whatever lay on top of it does so by itself.
    if (pack.isExchangeTransition && !sceneDataPack->hasComeBack)
        OnStoreButtonAction(pack.categoryCode);
    // With isTerminalIgnore the hall does not fade in by itself; Open hands the same flag on to
    // the shop.
    if (!pack.isTerminalIgnore)
        OnFadeStart();
    Model::AfterBind();
}

Task<> ExchangeShopHomeSceneModel::Open(ExchangeCategoryCode category)
{
    // Held across both waits below, so a second press while a shop is being opened does nothing.
    const engine::Once turn(isOpening);
    if (!turn)
        co_return;
    // Waited for, so that loading begins only after the check, unlike in CheckMaintenance, which
    // lets it run alongside.
    co_await maintenanceUtil->CheckIsMaintenance(ApiFunctionCode::Exchange);
    const bool isTerminalIgnore = sceneDataPack->GetData<ExchangeShopHomeSceneDataPack>().isTerminalIgnore;
    co_await sceneLoader->LoadSceneAsync(
        "ExchangeShopScene", LoadSceneMode::Additive,
        ExchangeShopSceneDataPack{.category = category, .isTerminalIgnore = isTerminalIgnore});
}

void ExchangeShopHomeSceneModel::CheckMaintenance()
{
    maintenanceUtil->CheckIsMaintenance(ApiFunctionCode::Exchange).Forget();
}

// The view

void ExchangeShopHomeSceneView::Initialize()
{
    using enum Home::HomeInfoBarContentType;
    homeInfoBar->Initialize({{.type = Stamina, .isActionButton = true},
                             {.type = Money},
                             {.type = Crystal, .isActionButton = true}});
    // Everything stays hidden until FadeStart shows it.
    fadeController->AllHide();
    labelButton->OnClick.Set(Bind(this, [this] { LeaveScreen().Forget(); }));
}

void ExchangeShopHomeSceneView::AfterBind()
{
    engine::WithoutResult(musicUtil->PlayMusicAudio(std::string(IShopUtil::ExchangeBgmMenu),
                                                    std::string(IShopUtil::ExchangeBgmCueSheetName)))
        .Forget();
    SetUpStores();
    bannerController->Initialize();
}

void ExchangeShopHomeSceneView::SetUpStores()
{
    for (std::size_t i = 0; i < StoreButtonContents.size(); ++i) {
        // Doors are matched by place alone: the first is category 1, the second 2. The list in the
        // scene must therefore follow the enum without gaps.
        const auto category = static_cast<ExchangeCategoryCode>(i + 1);
        StoreButtonContents[i]->Initialize(category,
                                           Bind(this, [this, category] { OnTransitionStore(category); }));
    }
}

/// Back from a shop: the last ticket may be gone.
void ExchangeShopHomeSceneView::Refresh()
{
    SetUpStores();
    OnRefresh();
}

void ExchangeShopHomeSceneView::OnStoreButtonAction(ExchangeCategoryCode category)
{
    // The reverse of SetUpStores: category 3 is the door at index 2. Category 0 wraps round to a
    // huge index, and at() throws for it as for any category beyond the last door.
    StoreButtonContents.at(static_cast<std::size_t>(category) - 1)->OnCallBack();
}

void ExchangeShopHomeSceneView::FadeStart()
{
    // The fade is not waited for, so the tutorial is asked for while the hall is still appearing.
    fadeController->Show().Forget();
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Exchange, PopUpContainer.Get());
}

} // namespace k7n::Shop::Exchange
