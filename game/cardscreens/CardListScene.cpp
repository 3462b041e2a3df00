/*
 * Runs the card list: its order, filters, three layout toggles, and the ways to other screens. The
 * saved sort and filter settings are the single source; the model derives the toggles from them,
 * and each change is saved first and then followed by Refresh, which builds the list anew from
 * what was saved. The view keeps a copy of the layout to work out what a tap asks for. The
 * presenter joins both sides through delegates, which have to be bound before either AfterBind
 * runs.
 */
#include "game/cardscreens/CardListScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "game/cardscreens/CardSortFilterScene.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardListSceneView, View, popUpContainer, canvasFade, header, sortButton,
                   cardListContentLoop, emptyObj, favoriteToggle, eventToggle, combinationToggle,
                   waittingRoomBtn, waittingRoomBadge)
REGISTER_COMPONENT(CardListSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr auto Window = SortFilterWinType::CardList;
constexpr std::int32_t Others = 2; ///< The choice "all others" of the filters for favourites and events.

// The filter type serves as the index. The result is a reference, so assigning to it or clearing
// it changes the settings themselves.
std::vector<std::int32_t>& FilterOf(SortFilterData& settings, FilterType type)
{
    return settings.filterList[static_cast<std::size_t>(type)].filterList;
}

CardListLayout LayoutIn(SortFilterData& settings)
{
    // A filter list names the choices that are left out. If it contains Others, only favourites,
    // or only bonus cards, remain.
    const auto leavesOthersOut = [&](FilterType type) {
        return std::ranges::count(FilterOf(settings, type), Others) > 0;
    };
    // The event toggle also needs isAllFilter: a filter set to particular events doesn't light it.
    // Combination is no filter at all but follows from the sort type.
    return {.isFavorite = leavesOthersOut(FilterType::Favorite),
            .isEvent = leavesOthersOut(FilterType::EventUp) && settings.EventsFilter.isAllFilter,
            .isCombination = settings.sortType == static_cast<std::int32_t>(SortType::CombinationlLv)};
}

} // namespace

// The model.

void CardListSceneModel::AfterBind()
{
    // Toggles and list are filled before the base class goes on.
    SortFilterUpdate();
    Model::AfterBind();
}

void CardListSceneModel::SortFilterUpdate()
{
    const auto settings = cardLists->LoadSortFilterData(Window);
    if (LayoutIn(*settings).isEvent)
        FollowEvents(*settings);
    // The layout is derived again, since FollowEvents may have cleared the event filter and with
    // it the event view.
    OnInitLayoutToggle(LayoutIn(*settings));
    Refresh(false);
}

/// The view of bonus cards was chosen for the events of its day; it ends with them.
void CardListSceneModel::FollowEvents(SortFilterData& settings)
{
    settings.EventsFilter.filterEventIdList = RunningEvents();
    // If no card would be left with today's events, the event filter is dropped, so the player
    // doesn't start with an empty list.
    if (cardLists->CheckSortAndFilterEmpty(settings))
        FilterOf(settings, FilterType::EventUp).clear();
    // Saved here because Refresh loads the settings again and has the cards filtered by what is
    // stored for this window.
    cardLists->SaveSortFilterData(settings, Window);
}

std::vector<EventId> CardListSceneModel::RunningEvents() const
{
    std::vector<EventId> ids;
    for (const auto& event : eventUtil->GetRunningEvents())
        ids.push_back(event->EventId);
    return ids;
}

void CardListSceneModel::Refresh(bool keepsPlace)
{
    CardList cards;
    for (const auto& card : cardUtil->GetOnlyReleaseDateCharacterCardInfos())
        cards.push_back(engine::New<CardListData>(card->CharacterCardId));
    // Gives back just the sort type and whether a filter is on; the chosen and ordered cards are
    // in `cards` itself.
    const auto [sortType, isFiltered] = cardLists->SortAndFilter(cards, Window);
    const auto settings = cardLists->LoadSortFilterData(Window);
    const CardListLayout layout = LayoutIn(*settings);
    const auto& events = settings->EventsFilter;
    constexpr std::int32_t bonusCards = 1;
    // Bonus icons make sense while an event runs and the bonus cards aren't among the choices left
    // out.
    const bool showsBonus = !RunningEvents().empty() &&
                            std::ranges::count(FilterOf(*settings, FilterType::EventUp), bonusCards) == 0;
    // The icon can follow one event only. With isAllFilter off and events 7 and 9 chosen, that is
    // 7; with all events or none chosen, the empty id stands for any that runs.
    const EventId event =
        events.isAllFilter || events.filterEventIdList.empty() ? EventId{} : events.filterEventIdList.front();
    SetSortFilterView(sortType, isFiltered, settings->isRevert);
    SetCardList(cards,
                {.layout = LayoutOf(sortType),
                 .hasEventIcon = layout.isEvent || showsBonus,
                 .event = event,
                 .hasPartner = layout.isCombination},
                keepsPlace);
}

// Tries a layout and tells whether it was taken. False means that no card would be left; nothing
// has then been saved or refreshed, and the view has to put its toggles back.
bool CardListSceneModel::ChangeLayout(CardListLayout layout)
{
    const auto settings = cardLists->LoadSortFilterData(Window);
    const auto onlyThese = [&](FilterType type, bool isOn) {
        // Switching off empties the whole list, so other choices the player had made in that
        // filter go too.
        FilterOf(*settings, type) = isOn ? std::vector{Others} : std::vector<std::int32_t>{};
    };
    onlyThese(FilterType::Favorite, layout.isFavorite);
    onlyThese(FilterType::EventUp, layout.isEvent);
    // Sets both things LayoutIn and FollowEvents rely on: the mark for all events and the ids of
    // those running now.
    if (layout.isEvent)
        settings->EventsFilter = {.isAllFilter = true, .filterEventIdList = RunningEvents()};
    // Each view has its own order.
    settings->sortType =
        static_cast<std::int32_t>(layout.isCombination ? SortType::CombinationlLv : SortType::Rarity);
    if (cardLists->CheckSortAndFilterEmpty(*settings))
        return false;
    cardLists->SaveSortFilterData(*settings, Window);
    Refresh(false);
    return true;
}

void CardListSceneModel::SetDescChange(bool isDesc)
{
    cardLists->UpdateSortFilterDesc(Window, isDesc);
    Refresh(false);
}

void CardListSceneModel::OpenCardEnhanceScene(const CardData& card)
{
    // TakeFading reads this flag when the list is bound, so coming back from the card won't fade
    // the list in again.
    sceneDataPack->GetData<CardListSceneDataPack>().UIIsFading = false;
    sceneLoaderManager->OpenCardEnhanceScene(card.CharacterCardId, OpenTabType::Status, false);
}

void CardListSceneModel::OpenWaittingRoomScene()
{
    sceneLoaderManager->OpenWaittingRoomScene();
    cardUtil->SaveCurrentDuplicateCardInfoList();
}

void CardListSceneModel::OpenCardSortFilterScene()
{
    sceneLoaderManager->OpenCardSortFilterScene(sortFilterPack);
}

Task<> CardListSceneModel::ReturnScene()
{
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

bool CardListSceneModel::TakeFading()
{
    return sceneDataPack->GetData<CardListSceneDataPack>().UIIsFading;
}

// The view.

void CardListSceneView::Initialize()
{
    header->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    sortButton->SetClickSE(CommonSE::Open);
    sortButton->OnClick = Bind(this, [this] { OpenSortFilterScene(); });
    sortButton->OnDecsChange = Bind(this, [this](bool isDesc) { SortDesc(isDesc); });
    // The toggle's own value is ignored here and in the next two: SwitchLayout flips the flag in
    // the view's layout, which counts as the truth.
    favoriteToggle->Onclick = Bind(this, [this](bool) { SwitchLayout(&CardListLayout::isFavorite); });
    eventToggle->Onclick = Bind(this, [this](bool) { SwitchLayout(&CardListLayout::isEvent); });
    combinationToggle->Onclick = Bind(this, [this](bool) { SwitchLayout(&CardListLayout::isCombination); });
    // The badge is asked for anew after the call, in which the model also saves the present list
    // of duplicate cards.
    waittingRoomBtn->OnClick.Set(Bind(this, [this] {
        OpenWaittingRoom();
        ShowWaitingRoomBadge();
    }));
    // The cell takes the first callback of the second list. The sound is played here because the
    // cells have their own click sound switched off.
    cardListContentLoop->Init({}, {Bind(this, [this](const Own<CardData>& card) {
                                  PlaySE(CommonSE::Decision);
                                  OpenCardEnhance(*card);
                              })});
}

void CardListSceneView::AfterBind()
{
    if (TakeFading()) {
        // Hidden at once, so that the fade starts from nothing and the full list doesn't flash up.
        canvasFade->AllHide();
        canvasFade->Show().Forget();
    }
    ShowWaitingRoomBadge();
}

void CardListSceneView::Refresh()
{
    Reload();
    ShowWaitingRoomBadge();
}

void CardListSceneView::ShowWaitingRoomBadge()
{
    waittingRoomBadge->SetActive(cardUtil->IsActiveWaitingRoomMark());
}

void CardListSceneView::SetCardList(const CardList& cards, const GridLook& look, bool keepsPlace)
{
    emptyObj->SetActive(cards.empty());
    cardListContentLoop->ShowCards(cards, look, keepsPlace);
}

void CardListSceneView::SetSortFilterView(SortType type, bool isFiltered, bool isDesc)
{
    sortButton->Text()->SetText(textUtil->GetText(SortTextOf(type)));
    sortButton->SetIsOn(isFiltered);
    sortButton->SetDesc(isDesc);
}

void CardListSceneView::OnInitLayoutToggle(CardListLayout value)
{
    // Stored as well as shown, since SwitchLayout starts from it.
    layout = value;
    favoriteToggle->SetIsOn(layout.isFavorite);
    eventToggle->SetIsOn(layout.isEvent);
    combinationToggle->SetIsOn(layout.isCombination);
}

void CardListSceneView::SwitchLayout(bool CardListLayout::*flag)
{
    // Works on a copy, so a refused layout leaves the present one untouched. The other flags stay:
    // with favourites on, a tap on events asks for both together.
    CardListLayout wanted = layout;
    wanted.*flag = !(wanted.*flag);
    if (ChangeLayout(wanted)) {
        layout = wanted;
        return;
    }
    // The tapped toggle may already show the new state; this sets all three back before the popup
    // tells of the failure.
    OnInitLayoutToggle(layout);
    popUpContainer->CreatePopup<CardSortFilterErrorPopUp>()->Open({});
}

// Together.

void CardListScenePresenter::BindToModel()
{
    model->SetCardList = Bind(view, &CardListSceneView::SetCardList);
    model->SetSortFilterView = Bind(view, &CardListSceneView::SetSortFilterView);
    model->OnInitLayoutToggle = Bind(view, &CardListSceneView::OnInitLayoutToggle);
}

void CardListScenePresenter::BindToView()
{
    view->OpenCardEnhance = Bind(model, &CardListSceneModel::OpenCardEnhanceScene);
    view->OpenWaittingRoom = Bind(model, &CardListSceneModel::OpenWaittingRoomScene);
    view->OpenSortFilterScene = Bind(model, &CardListSceneModel::OpenCardSortFilterScene);
    view->SortDesc = Bind(model, &CardListSceneModel::SetDescChange);
    view->ChangeLayout = Bind(model, &CardListSceneModel::ChangeLayout);
    view->Reload = Bind(model, &CardListSceneModel::Reload);
    view->TakeFading = Bind(model, &CardListSceneModel::TakeFading);
    // Goes through a lambda because ReturnScene gives a task, which a plain callback can't wait
    // for.
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::CardScreens
