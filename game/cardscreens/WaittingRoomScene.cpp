/*
 * Runs the screen on which spare copies of cards are exchanged for pink feathers. The model builds
 * the list, sorts and filters it and hands it to the view, which offers the cards with copies to
 * spare and totals the chosen ones. An exchange goes from the view to the question, then through
 * CardConvertAPI to the model, which sends the request and refreshes the list. View and model work
 * on the same WaitingCardData objects, so a mark set by a tap is the one the model later clears or
 * carries over.
 */
#include "game/cardscreens/WaittingRoomScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "game/cardscreens/CardFacts.h"
#include "schema/ITable.h"
#include "schema/enums/Shops.h"
#include "schema/master/Cards.h"
#include "schema/messages/Cards.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(ExchangePinkWing, PopUpBase, exchangeCardCountText, cardCountTexts, featherCountTexts,
                   itemPossesionUseBar, cancelBtn, okBtn)
REGISTER_COMPONENT(WaittingRoomSceneView, View, popUpContainer, canvasFade, header, sortButton, contentLoop,
                   emptyObj, limitProtectToggle, allToggle, pinkFeatherCountText, gainedFeatherText,
                   chosenCountText, shopBtn, exchangeBtn)
REGISTER_COMPONENT(WaittingRoomSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr auto Window = SortFilterWinType::WaittingList;

/// The copies that would go: all, or only those that no limit break needs any more.
std::uint32_t SpareCopies(const IUserData& userData, CharacterCardId id, bool limitProtect)
{
    const auto card = userData.UserCharacterCardTable->FindById(id);
    if (!card)
        return 0;
    // Protected, a card keeps one copy for each limit break still ahead of it. At a limit break
    // count of 1 that makes 3, so 5 duplicates leave 2 to spare and 3 leave none.
    const std::uint32_t kept =
        limitProtect ? Number(LimitBreakCount::Four) - Number(card->LimitBreakCount) : 0;
    // The counts are unsigned, so they are compared before subtracting; 2 - 3 would wrap round to
    // a huge number.
    return card->DuplicatedCardCount > kept ? card->DuplicatedCardCount - kept : 0;
}

} // namespace

// The question.

void ExchangePinkWing::Open(const CardList& cards, bool isLimitBreakExcluded, Delegate<void()> cardExchange)
{
    // Held back until the OK button is pressed; closing the window in another way never calls it.
    onAccept = std::move(cardExchange);
    std::array<std::uint64_t, 3> copies{};
    std::uint64_t sum = 0;
    std::int64_t feathers = 0;
    for (const auto& card : cards) {
        const auto& master = table->MstCharacterCardTable->FindByCharacterCardId(card->CharacterCardId);
        const std::uint32_t count = SpareCopies(*userData, card->CharacterCardId, isLimitBreakExcluded);
        // Rarity codes start at 1 and the array at 0. at() throws if a code lies beyond the three
        // rarities shown here.
        copies.at(Number(master.CardRarityCode) - 1) += count;
        sum += count;
    }
    const auto fill = [this](int textId, std::uint64_t count) {
        return Util::ReplaceAll(textUtil->GetText(textId), "{0}", std::to_string(count));
    };
    for (std::size_t i = 0; i < copies.size(); ++i) {
        const auto& rarity =
            table->MstCharacterCardRarityTable->FindByCardRarityCode(static_cast<CardRarityCode>(i + 1));
        // Copies times what one copy of this rarity gives: 4 copies at 10 feathers each make 40.
        const auto gained = static_cast<std::int64_t>(copies[i] * rarity.AcquiredPinkFeatherCount);
        feathers += gained;
        cardCountTexts[i]->SetText(fill(60400012, copies[i]));
        featherCountTexts[i]->SetText(Util::GroupDigits(gained));
    }
    exchangeCardCountText->SetText(fill(60400011, sum));
    // The bar takes the change with its sign turned: a gain of 40 goes in as -40.
    itemPossesionUseBar->SetItem(ItemId::PinkFeather, -feathers);
    okBtn->OnClick.Set(Bind(this, [this] { Leave(onAccept).Forget(); }));
    cancelBtn->OnClick.Set(Bind(this, &ExchangePinkWing::CurtainCallBack));
    OpenWindow().Forget();
}

// The model.

void WaittingRoomSceneModel::Initialize()
{
    // The pack names the same window that Refresh and SetDescChange use, so what is chosen on the
    // sort and filter screen applies to this list.
    sortFilterPack.SortFilterWinType = Window;
    sortFilterPack.HideSortList = {SortType::Level,         SortType::StoryLv,   SortType::RevisionRank,
                                   SortType::TotalParam,    SortType::Aura,      SortType::Visual,
                                   SortType::Charisma,      SortType::SpSkillLv, SortType::AutoSkillLv,
                                   SortType::CombinationlLv};
    sortFilterPack.HideFilterList = {FilterType::Story};
}

void WaittingRoomSceneModel::AfterBind()
{
    // The old list is moved out before the new one is built, so that its marks can still be looked
    // up by card id.
    const std::vector<Own<WaitingCardData>> before = std::exchange(Cards(), {});
    for (const auto& card : cardUtil->GetOnlyReleaseDateCharacterCardInfos()) {
        auto waiting = engine::New<WaitingCardData>();
        waiting->CharacterCardId = card->CharacterCardId;
        waiting->isCheck = std::ranges::any_of(before, [&](const Own<WaitingCardData>& old) {
            return old->isCheck && old->CharacterCardId == card->CharacterCardId;
        });
        Cards().push_back(std::move(waiting));
    }
    // Starts from the top of the list, as the cards may be others than before.
    Refresh(false);
    Model::AfterBind();
}

void WaittingRoomSceneModel::Refresh(bool keepsPlace)
{
    // Sorting and filtering work on a copy of the list. A card that the filter hides stays in
    // Cards() and comes back when the filter changes.
    CardList cards(Cards().begin(), Cards().end());
    const auto [sortType, isFiltered] = cardLists->SortAndFilter(cards, Window);
    SetSortFilterView(sortType, isFiltered, cardLists->LoadSortFilterData(Window)->isRevert);
    SetCardList(cards, keepsPlace);
}

void WaittingRoomSceneModel::SetDescChange(bool isDesc)
{
    // The direction must be stored first, because Refresh reads it back from the stored settings.
    cardLists->UpdateSortFilterDesc(Window, isDesc);
    Refresh(false);
}

void WaittingRoomSceneModel::OpenShopScene()
{
    sceneLoaderManager->OpenExchangeTerminal(true, ExchangeCategoryCode::PinkFeather, true);
}

void WaittingRoomSceneModel::OpenCardSortFilterScene()
{
    sceneLoaderManager->OpenCardSortFilterScene(sortFilterPack);
}

Task<> WaittingRoomSceneModel::Convert(std::vector<CharacterCardId> ids, bool limitProtect)
{
    // While an earlier exchange is still on its way there is no turn to be had, so a second tap
    // sends nothing.
    const engine::Once turn(isConnecting);
    if (!turn)
        co_return;
    CardConvertInParam request{.IsCardForLimitBreakExcluded = limitProtect};
    for (const CharacterCardId id : ids)
        request.CharacterCardIds.push_back(id);
    const bool isDone{co_await apiManager->Send(engine::New<k7n::CardConvertAPI>(request), {})};
    if (!isDone)
        co_return; // The choice is as it was.
    // The marks go before the refresh, so the view counts its totals from an empty choice. This
    // runs over Cards() and so also reaches cards that the filter hides.
    for (const auto& card : Cards())
        card->isCheck = false;
    Refresh(true);
    OpenCompleteWin();
}

Task<> WaittingRoomSceneModel::ReturnScene()
{
    // Taken before leaving, while this screen is still there to have one below it. That screen is
    // refreshed only if leaving succeeded.
    const Ref<IPresenter> below = ScreenBelow();
    const bool isRootLeft = sceneDataPack->GetData<WaittingRoomSceneDataPack>().ForceHistoryReturn;
    if (co_await HistoryManager::Leave(sceneDataPack, {}, {.isRootLeft = isRootLeft}) && below)
        below->Refresh();
}

// The view.

void WaittingRoomSceneView::Initialize()
{
    header->SetCallBack(Bind(this, [this] { ReturnScene(); }));
    sortButton->SetClickSE(CommonSE::Open);
    sortButton->OnClick = Bind(this, [this] { OpenSortFilterScene(); });
    sortButton->OnDecsChange = Bind(this, [this](bool isDesc) { SortDesc(isDesc); });
    shopBtn->OnClick.Set(Bind(this, [this] { OpenShopScene(); }));
    exchangeBtn->OnClick.Set(Bind(this, &WaittingRoomSceneView::Exchange));
    // The protection is kept with the scene's data, so the toggle shows the last choice. It is set
    // before Onclick is bound.
    limitProtectToggle->SetIsOn(sceneDataPack->Kept<WaitingCards>().areLimitBreaksSafe);
    limitProtectToggle->Onclick = Bind(this, &WaittingRoomSceneView::LimitProtect_OnClick);
    // The new state of the toggle is ignored: what a tap does depends on whether any card is
    // chosen.
    allToggle->Onclick = Bind(this, [this](bool) { AllToggle_OnClick(); });
    contentLoop->Init({}, {Bind(this, &WaittingRoomSceneView::Tap)});
}

void WaittingRoomSceneView::AfterBind()
{
    if (IsFading()) {
        // Hidden first, so that Show() has something to fade in from.
        canvasFade->AllHide();
        canvasFade->Show().Forget();
    }
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::CardWaitingRoom, popUpContainer);
}

void WaittingRoomSceneView::SetCardList(const CardList& cards, bool keepsPlace)
{
    cardList = cards;
    offered.clear();
    for (const auto& card : cardList) {
        // A card with nothing to spare isn't offered and loses its mark; otherwise it could turn
        // up chosen once it is offered again.
        if (SpareCopies(*userData, card->CharacterCardId, limitProtectToggle->IsOn()) > 0)
            offered.push_back(card);
        else
            Data(card).isCheck = false;
    }
    pinkFeatherCountText->SetText(
        Util::GroupDigits(userData->UserItemTable->FindById(ItemId::PinkFeather)->ItemCount));
    // Follow is for a list that was only brought up to date, RefreshInfoList for one that was
    // sorted, filtered or built anew.
    keepsPlace ? contentLoop->Follow(offered) : contentLoop->RefreshInfoList(offered);
    emptyObj->SetActive(offered.empty());
    // Comes last, since the totals are counted from offered.
    UpdateTotals();
}

void WaittingRoomSceneView::SetSortFilterView(SortType type, bool isFiltered, bool isDesc)
{
    sortButton->Text()->SetText(textUtil->GetText(SortTextOf(type)));
    sortButton->SetIsOn(isFiltered);
    sortButton->SetDesc(isDesc);
}

CardList WaittingRoomSceneView::Chosen() const
{
    CardList chosen;
    // Looks through offered and not cardList, so the choice keeps the order on the screen.
    std::ranges::copy_if(offered, std::back_inserter(chosen),
                         [](const auto& card) { return Data(card).isCheck; });
    return chosen;
}

void WaittingRoomSceneView::UpdateTotals()
{
    std::vector<CharacterCardId> ids;
    for (const auto& card : Chosen())
        ids.push_back(card->CharacterCardId);
    // Feathers are reckoned from spare copies under the present protection, whereas the count
    // below is of cards. With 3 of 12 offered cards chosen it reads "3/12", however many copies
    // they have.
    const auto feathers = cardUtil->CalPinkFeatherByCardIdList(ids, limitProtectToggle->IsOn());
    Show(gainedFeatherText, Util::GroupDigits(feathers), feathers > 0 ? Change::Gain : Change::None);
    Show(chosenCountText, std::to_string(ids.size()) + "/" + std::to_string(offered.size()),
         ids.empty() ? Change::None : Change::Gain);
    // On as soon as one card is chosen, to match AllToggle_OnClick, where a tap then clears the
    // choice.
    allToggle->SetIsOn(!ids.empty());
    textUtil->SetLabelText(allToggle->Text(), ids.empty() ? 60400006 : 60400007);
    ids.empty() ? exchangeBtn->HideButton() : exchangeBtn->ShowButton();
    contentLoop->UpdateContentList(limitProtectToggle->IsOn());
}

void WaittingRoomSceneView::Tap(const Own<CardData>& card)
{
    Data(card).isCheck = !Data(card).isCheck;
    UpdateTotals();
}

void WaittingRoomSceneView::AllToggle_OnClick()
{
    // Asked once before the loop, because the loop changes the answer. With 2 of 10 cards chosen a
    // tap clears both; the next tap chooses all 10.
    const bool isAnyChosen = !Chosen().empty();
    for (const auto& card : offered)
        Data(card).isCheck = !isAnyChosen;
    UpdateTotals();
}

void WaittingRoomSceneView::LimitProtect_OnClick(bool isOn)
{
    sceneDataPack->Kept<WaitingCards>().areLimitBreaksSafe = isOn;
    // The choice is dropped, since other protection means other spare copies. cardList is used so
    // that cards not offered are cleared too.
    for (const auto& card : cardList)
        Data(card).isCheck = false;
    // SetCardList assigns to cardList, so it gets a copy and not the member itself. It reads the
    // toggle for the protection, which must already be in its new state.
    SetCardList(CardList(cardList), false);
}

void WaittingRoomSceneView::Exchange()
{
    const CardList chosen = Chosen();
    std::vector<CharacterCardId> ids;
    for (const auto& card : chosen)
        ids.push_back(card->CharacterCardId);
    // Ids and protection are fixed here and captured, so the request carries just what the
    // question showed.
    const bool limitProtect = limitProtectToggle->IsOn();
    popUpContainer->CreatePopup<ExchangePinkWing>()->Open(
        chosen, limitProtect, Bind(this, [this, ids, limitProtect] { CardConvertAPI(ids, limitProtect); }));
}

void WaittingRoomSceneView::OpenCompleteWin()
{
    popUpContainer->CreatePopup<ExchangeCompleteWin>()->Open();
}

// Together.

void WaittingRoomScenePresenter::BindToModel()
{
    // The model calls the view through these delegates, from Refresh on, so they must be bound
    // before its AfterBind runs.
    model->SetCardList = Bind(view, &WaittingRoomSceneView::SetCardList);
    model->SetSortFilterView = Bind(view, &WaittingRoomSceneView::SetSortFilterView);
    model->OpenCompleteWin = Bind(view, &WaittingRoomSceneView::OpenCompleteWin);
}

void WaittingRoomScenePresenter::BindToView()
{
    view->CardConvertAPI = Bind(model, &WaittingRoomSceneModel::CardConvertAPI);
    view->OpenSortFilterScene = Bind(model, &WaittingRoomSceneModel::OpenCardSortFilterScene);
    view->SortDesc = Bind(model, &WaittingRoomSceneModel::SetDescChange);
    view->OpenShopScene = Bind(model, &WaittingRoomSceneModel::OpenShopScene);
    view->Reload = Bind(model, &WaittingRoomSceneModel::Reload);
    view->IsFading = Bind(model, &WaittingRoomSceneModel::IsFading);
    // Wrapped because the model's ReturnScene gives back a task, while the view's delegate returns
    // nothing.
    view->ReturnScene = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::CardScreens
