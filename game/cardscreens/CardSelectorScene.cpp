/*
 * Lets the player pick one card for a slot of another screen and compares it with the card that is
 * there now. The model builds a list of card objects once, then sorts and filters copies of its
 * handles for the view. A tap marks a card in the view and remembers its id for the next time the
 * screen is built; OK sends the id of the marked card to the model, which hands it to the screen
 * below while leaving. The marks live in the card objects themselves, so they survive each new
 * sorting.
 */
#include "game/cardscreens/CardSelectorScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardSelectorStatusInfo, engine::Component, actualCardIcon, selectedCardIcon, infoObj,
                   actualTexts, selectedTexts, upArrows, downArrows)
REGISTER_COMPONENT(CardSelectorSceneView, View, header, sortButton, cardSelectorContentLoop, statusInfo,
                   emptyObj, okBtn)
REGISTER_COMPONENT(CardSelectorSceneLifeTimeScope, MVPLifetimeScope)

// The comparison.

void CardSelectorStatusInfo::Init(CardSelectorLayout value)
{
    layout = value;
    infoObj->SetActive(layout == CardSelectorLayout::Default);
    // Hidden until `SetSelectedCard` turns it on, so `Init` has to come before any card is marked.
    selectedCardIcon->GetNode().SetActive(false);
    for (const auto& icon : {actualCardIcon, selectedCardIcon}) {
        icon->RemoveIconViewType(CardContent::IconViewType::Frame);
        icon->SetClickSE(CommonSE::None);
    }
}

CardSelectorStatusInfo::Values CardSelectorStatusInfo::ValuesOf(CharacterCardId id)
{
    const auto params = cardUtil->GetAllCardParam(id);
    // The fourth value is the sum of the parameters: 100, 250 and 50 give {100, 250, 50, 400}.
    return {params[0], params[1], params[2], SumOf(params)};
}

void CardSelectorStatusInfo::SetActualCard(CharacterCardId id)
{
    actualCardIcon->SetInfo(engine::New<CardListData>(id));
    actualCardIcon->SetLayout(CardLayoutType::Level);
    // Both sides start equal, so `ShowValues` finds no difference and hides every arrow until
    // another card is marked.
    actual = selected = ValuesOf(id);
    ShowValues();
}

void CardSelectorStatusInfo::SetSelectedCard(const Own<CardData>& card)
{
    selectedCardIcon->GetNode().SetActive(true);
    selectedCardIcon->SetInfo(engine::New<CardListData>(card->CharacterCardId));
    selectedCardIcon->SetLayout(CardLayoutType::Level);
    selected = ValuesOf(card->CharacterCardId);
    ShowValues();
}

void CardSelectorStatusInfo::ShowValues()
{
    // The values are kept up to date even in this layout; just the texts and arrows are left
    // alone.
    if (layout == CardSelectorLayout::NotShowParam)
        return;
    for (std::size_t i = 0; i < actual.size(); ++i) {
        actualTexts[i]->SetText(Util::GroupDigits(actual[i]));
        // With 1200 now and 1500 selected the text is shown as a gain with the up arrow. With 900
        // it is short with the down arrow, and with 1200 neither arrow is active.
        Show(selectedTexts[i], Util::GroupDigits(selected[i]),
             selected[i] > actual[i]   ? Change::Gain
             : selected[i] < actual[i] ? Change::Short
                                       : Change::None);
        upArrows[i]->SetActive(selected[i] > actual[i]);
        downArrows[i]->SetActive(selected[i] < actual[i]);
    }
}

// The model.

void CardSelectorSceneModel::Initialize()
{
    sortFilterPack.SortFilterWinType = Pack().SortFilterWinType;
    // Some places fix a condition themselves, so the window hides those filters or disables that
    // sort order. Other types get the full window.
    switch (Pack().SortFilterWinType) {
    case SortFilterWinType::ProfileSunSupport:
    case SortFilterWinType::ProfileMoonSupport:
    case SortFilterWinType::ProfileStarSupport:
        sortFilterPack.HideFilterList = {FilterType::Attribute};
        break;
    case SortFilterWinType::TeamLeader:
        sortFilterPack.HideFilterList = {FilterType::Affiliation};
        sortFilterPack.DisableSortList = {SortType::Character};
        break;
    case SortFilterWinType::ProfileRecommended:
        sortFilterPack.HideFilterList = {FilterType::SpSkillType, FilterType::AutoSkillType};
        break;
    default:
        break;
    }
}

void CardSelectorSceneModel::AfterBind()
{
    const auto& pack = Pack();
    const auto& setting = pack.SettingCharacterCardIdList;
    const auto isSet = [&](CharacterCardId id) {
        // With a list, each card in it counts as set. An empty list means that the place holds a
        // single card, the one in `CharacterCardId`.
        return setting.empty() ? id == pack.CharacterCardId : std::ranges::count(setting, id) > 0;
    };
    SetHeaderText(pack.TextType, pack.HeaderCharacterId, pack.IsLeader);
    Own<CardData> current;
    for (const auto& owned : cardUtil->GetOnlyReleaseDateCharacterCardInfos()) {
        const CharacterCardId id = owned->CharacterCardId;
        // A zero `FilterCharacterId` lets all characters through, and the table is not searched
        // then.
        if (pack.FilterCharacterId != CharacterId{} &&
            table->MstCharacterCardTable->FindByCharacterCardId(id).CharacterId != pack.FilterCharacterId)
            continue;
        auto card = engine::New<CardSelectorData>();
        card->CharacterCardId = id;
        card->isSetting = isSet(id);
        // The front of the list is the leader: with {12, 7, 9} card 12 is both set and leader,
        // while 7 and 9 are just set.
        card->isLeader = !setting.empty() && setting.front() == id;
        // Stays null if the card is not among those that passed the character filter. `SetCard`
        // then hides OK.
        if (id == pack.CharacterCardId)
            current = card;
        cardList.push_back(std::move(card));
    }
    // This order is needed: `SetCard` resets the comparison and hides the second icon, so it would
    // undo a `Mark` that came earlier.
    SetCard(current, pack.CardSelecterLayout);
    Refresh(false);
    // Brings back the card tapped on an earlier visit. The search runs over the whole list, not
    // the filtered one, so a card that the filter hides can still be marked and given back.
    const auto tapped = std::ranges::find(cardList, sceneDataPack->Kept<TappedCard>().id,
                                          [](const auto& card) { return card->CharacterCardId; });
    if (tapped != cardList.end())
        Mark(*tapped);
    UpdateButtonType(pack.TextType == CardSelectorSceneHeaderTextType::ProfileSupport ? ViewType::Menu
                                                                                      : ViewType::Pazzle);
    Model::AfterBind();
}

void CardSelectorSceneModel::Refresh(bool keepsPlace)
{
    const auto type = Pack().SortFilterWinType;
    // Copies the handles, not the cards. Filtering can therefore shorten this list while
    // `cardList` stays complete for the next refresh.
    CardList cards(cardList.begin(), cardList.end());
    const auto [sortType, isFiltered] = cardLists->SortAndFilter(cards, type);
    SetSortFilterView(sortType, isFiltered, cardLists->LoadSortFilterData(type)->isRevert);
    const bool hasEvent = !eventUtil->GetRunningEvents().empty();
    SetCardList(cards, {.layout = LayoutOf(sortType), .hasEventIcon = hasEvent, .event = Pack().eventId},
                keepsPlace);
}

void CardSelectorSceneModel::OpenCardSortFilterScene()
{
    sceneLoaderManager->OpenCardSortFilterScene(sortFilterPack);
}

void CardSelectorSceneModel::SetDescChange(bool isDesc)
{
    // Must be saved before the refresh, which reads the direction back from the stored settings.
    cardLists->UpdateSortFilterDesc(Pack().SortFilterWinType, isDesc);
    Refresh(false);
}

Task<> CardSelectorSceneModel::ReturnScene(CharacterCardId chosen)
{
    // A zero id leaves the receiver null, which is how going back differs from choosing. The
    // screen below is looked up before leaving begins, and the callback holds copies, so it needs
    // nothing from this model.
    const Ref<IPresenter> receiver = chosen == CharacterCardId{} ? nullptr : ScreenBelow();
    co_await LeaveScreen(Lasting([receiver, chosen] { HistoryManager::HandOver(receiver, chosen); }));
}

// The view.

void CardSelectorSceneView::Initialize()
{
    // These lambdas look up `Close`, `Choose` and the others at the moment of the tap, so the
    // presenter may fill the delegates after this method has run.
    header->SetCallBack(Bind(this, [this] { Close(); }));
    // Reads the card without a null check. This relies on OK being hidden while there is no card,
    // which `SetCard` and `Mark` see to.
    okBtn->OnClick.Set(Bind(this, [this] { Choose(selectedCardData->CharacterCardId); }));
    sortButton->SetClickSE(CommonSE::Open);
    sortButton->OnClick = Bind(this, [this] { OpenSortFilterScene(); });
    sortButton->OnDecsChange = Bind(this, [this](bool isDesc) { SortDesc(isDesc); });
    cardSelectorContentLoop->Init({}, {Bind(this, &CardSelectorSceneView::Select)});
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::CardSelector, &GetNode());
}

void CardSelectorSceneView::SetHeaderText(CardSelectorSceneHeaderTextType type, CharacterId character,
                                          bool isLeader)
{
    // This heading ignores both the character and the leader flag.
    if (type == CardSelectorSceneHeaderTextType::ProfileSupport) {
        textUtil->SetLabelText(header->TitleText(), 10800002);
        textUtil->SetLabelText(header->LabelText(), 10800073);
        return;
    }
    if (character == CharacterId{}) {
        textUtil->SetLabelText(header->TitleText(), 20500026);
    } else {
        header->SetTitle(characterUtil->GetKernedCharacterEngName(character));
    }
    textUtil->SetLabelText(header->LabelText(), isLeader ? 20500028 : 20500029);
}

void CardSelectorSceneView::UpdateButtonType(ViewType type)
{
    header->UpdateButtonType(type, HelpViewScene::None);
}

void CardSelectorSceneView::SetCard(Own<CardData> card, CardSelectorLayout layout)
{
    // The parameter is empty after the move, so the lines below must use the member.
    selectedCardData = std::move(card);
    statusInfo->Init(layout);
    statusInfo->SetActualCard(selectedCardData ? selectedCardData->CharacterCardId : CharacterCardId{});
    selectedCardData ? okBtn->ShowButton() : okBtn->HideButton();
}

void CardSelectorSceneView::SetCardList(const CardList& cards, const GridLook& look, bool keepsPlace)
{
    shown = cards;
    emptyObj->SetActive(cards.empty());
    cardSelectorContentLoop->ShowCards(cards, look, keepsPlace);
}

void CardSelectorSceneView::SetSortFilterView(SortType type, bool isFiltered, bool isDesc)
{
    sortButton->Text()->SetText(textUtil->GetText(SortTextOf(type)));
    sortButton->SetIsOn(isFiltered);
    sortButton->SetDesc(isDesc);
}

void CardSelectorSceneView::Select(const Own<CardData>& card)
{
    PlaySE(CommonSE::Select);
    // Kept outside the view, so that `AfterBind` can find it when the screen is built again.
    // `Mark` does not store it or play the sound, because it also runs without a tap.
    sceneDataPack->Kept<TappedCard>().id = card->CharacterCardId;
    Mark(card);
}

void CardSelectorSceneView::Mark(const Own<CardData>& card)
{
    // The card chosen before may be filtered out by now.
    if (auto* before = dynamic_cast<CardSelectorData*>(selectedCardData.Get()))
        before->isSelected = false;
    // Relies on the model filling the list with nothing but `CardSelectorData`; another kind of
    // card here would be undefined behaviour.
    static_cast<CardSelectorData&>(*card).isSelected = true;
    selectedCardData = card;
    // Comes after both flags have changed, since the marks are drawn from them.
    cardSelectorContentLoop->ShowMarks();
    statusInfo->SetSelectedCard(card);
    okBtn->ShowButton();
}

// Together.

void CardSelectorScenePresenter::BindToModel()
{
    model->SetHeaderText = Bind(view, &CardSelectorSceneView::SetHeaderText);
    model->SetCard = Bind(view, &CardSelectorSceneView::SetCard);
    model->SetCardList = Bind(view, &CardSelectorSceneView::SetCardList);
    model->Mark = Bind(view, &CardSelectorSceneView::Mark);
    model->SetSortFilterView = Bind(view, &CardSelectorSceneView::SetSortFilterView);
    model->UpdateButtonType = Bind(view, &CardSelectorSceneView::UpdateButtonType);
}

void CardSelectorScenePresenter::BindToView()
{
    view->OpenSortFilterScene = Bind(model, &CardSelectorSceneModel::OpenCardSortFilterScene);
    view->SortDesc = Bind(model, &CardSelectorSceneModel::SetDescChange);
    view->Reload = Bind(model, &CardSelectorSceneModel::Reload);
    // Both ways out share `ReturnScene`: OK passes the id of the card, and the header button
    // passes zero.
    view->Choose = Bind(model, [model = model](CharacterCardId id) { model->ReturnScene(id).Forget(); });
    view->Close = Bind(model, [model = model] { model->ReturnScene({}).Forget(); });
}

} // namespace k7n::CardScreens
