/*
 * Lets the player pick a card for a place on the home screen or the profile. The model builds one
 * entry for each card when it is bound, and sorts, filters and turns a copy of that list whenever
 * it is shown. The presenter joins the two sides with delegates: the model pushes title, sort
 * state and cards to the view, and the view reports taps back. A chosen card goes to the screen
 * below through ICharacterCardSettingUpdater, and then this screen closes.
 */
#include "game/home/CharacterCardSettingScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/ui/BlackRibbon.h"
#include "client/user/UserData.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Profile.h"

#include <algorithm>
#include <array>

namespace k7n::Home {

using Card::SortFilterWinType;

REGISTER_COMPONENT(CharacterCardSettingContent, LoopContent, cardContent, noCardObj)
REGISTER_COMPONENT(CharacterCardSettingContentLoop, ContentLoopVertical<Own<CardData>>)
REGISTER_COMPONENT(CharacterCardSettingSceneView, View, labelReturnButton, sortFilterButton, cardContentLoop,
                   popUpContainer)
REGISTER_COMPONENT(CharacterCardSettingSceneLifeTimeScope, MVPLifetimeScope)

void CharacterCardSettingContent::Init(const Callbacks& funcList)
{
    // The info is read at the tap and not when Init runs, so the card reported is the one that the
    // row shows at that moment.
    cardContent->InitClick({this, [this, tell = funcList.front()](CardData&) { tell(info); }});
}

void CharacterCardSettingContent::ShowData(CardLayoutType caption)
{
    const bool isEmpty = info->CharacterCardId == CharacterCardId{};
    noCardObj->SetActive(isEmpty);
    cardContent->SetInfo(info);
    // The empty entry has no level or other value to write beneath it, so it ignores the caption
    // of the present sorting.
    cardContent->SetLayout(isEmpty ? CardLayoutType::Default : caption);
}

// The model

void CharacterCardSettingSceneModel::AfterBind()
{
    // The window type has to be set before ShowCardList, which uses it to find the saved sorting
    // and filter.
    switch (Pack().openType) {
    case OpenType::HomeSetting:
        sortFilterPack.SortFilterWinType = SortFilterWinType::HomeCardSetting;
        OnSetTitle("HOME SETTING", "カード選択");
        break;
    case OpenType::ProfileBackground:
        sortFilterPack.SortFilterWinType = SortFilterWinType::ProfileBackground;
        OnSetTitle("PROFILE", "プロフィールカード");
        break;
    case OpenType::ProfileRecommend:
        sortFilterPack.SortFilterWinType = SortFilterWinType::ProfileRecommended;
        OnSetTitle("PROFILE", "お気に入り");
        break;
    }
    // The empty entry goes in before the cards, because ShowCardList looks for it at the front.
    if (CanBeEmptied())
        cardList.push_back(MakeEntry({}));
    for (const auto& info : cardUtil->GetOnlyReleaseDateCharacterCardInfos())
        cardList.push_back(MakeEntry(info->CharacterCardId));
    ShowCardList();
    Model::AfterBind();
}

/// Somebody has to be at home.
bool CharacterCardSettingSceneModel::CanBeEmptied() const
{
    const auto& pack = Pack();
    if (pack.CharacterCardId == CharacterCardId{})
        return false;
    const auto filled =
        std::ranges::count_if(pack.cardIdList, [](auto id) { return id != CharacterCardId{}; });
    // The profile background can never be emptied, a recommended place always if it holds a card.
    // At home another card must remain: {5, 0, 7} has two filled places and may lose one, {5, 0,
    // 0} may not.
    return pack.openType == OpenType::ProfileRecommend ||
           (pack.openType == OpenType::HomeSetting && filled > 1);
}

Own<CardData> CharacterCardSettingSceneModel::MakeEntry(CharacterCardId id) const
{
    const auto& pack = Pack();
    // Selected means that the card is in the very place being filled; hasPlace means that it is in
    // any of the places. The zero id is ruled out in both, or the empty entry would be marked as
    // soon as a place is free.
    const bool isSelected = id != CharacterCardId{} && id == pack.CharacterCardId;
    const bool hasPlace = id != CharacterCardId{} && std::ranges::count(pack.cardIdList, id) > 0;
    if (pack.openType == OpenType::HomeSetting) {
        auto entry = engine::New<HomeSettingCardData>(id);
        entry->isSelected = isSelected;
        entry->isHolding = hasPlace;
        return entry;
    }
    if (pack.openType == OpenType::ProfileBackground) {
        auto entry = engine::New<CardListData>(id);
        entry->isSelected = isSelected;
        return entry;
    }
    // The entry's class matters beyond its marks: SelectCard recognises the profile's background
    // card by a cast to this type.
    auto entry = engine::New<ProfileRecommendedCardData>(id);
    entry->isSelected = isSelected;
    entry->isOrganized = hasPlace;
    entry->isProfileBackground = id != CharacterCardId{} && userData->ProfileInfo &&
                                 id == userData->ProfileInfo->ProfileCharacterCardId;
    return entry;
}

void CharacterCardSettingSceneModel::RefreshCardList()
{
    // New settings bring their own direction, so a turn made by hand before is dropped.
    sceneDataPack->Kept<CardOrder>().isReversed = false;
    ShowCardList();
}

void CharacterCardSettingSceneModel::Reverse()
{
    bool& isReversed = sceneDataPack->Kept<CardOrder>().isReversed;
    isReversed = !isReversed;
    ShowCardList();
}

void CharacterCardSettingSceneModel::ShowCardList()
{
    // Works on a copy, so cards that the filter drops are still in cardList when the filter is
    // loosened.
    Cards cards = cardList;
    const auto type = sortFilterPack.SortFilterWinType;
    const auto [sortType, isFiltered] = cardLists->SortAndFilter(cards, type);
    const bool isReversed = sceneDataPack->Kept<CardOrder>().isReversed;
    if (isReversed) {
        const bool hasEmpty = !cards.empty() && cards.front()->CharacterCardId == CharacterCardId{};
        // hasEmpty counts as 0 or 1 and moves the start past the empty entry: {empty, A, B, C}
        // becomes {empty, C, B, A}.
        std::reverse(cards.begin() + hasEmpty, cards.end()); // The empty entry stays first.
    }
    // The arrow combines the saved direction with the turn of this visit: if just one of them is
    // set it shows descending, if both are set they cancel out. This call must come before
    // SetCards, since it sets the caption with which the rows are drawn.
    SetSortFilterView(sortType, isFiltered, cardLists->LoadSortFilterData(type)->isRevert != isReversed);
    SetCards(cards);
}

void CharacterCardSettingSceneModel::OpenSortScene()
{
    sceneLoaderManager->OpenCardSortFilterScene(sortFilterPack);
}

void CharacterCardSettingSceneModel::SelectCard(const CardData& card)
{
    const auto* recommended = dynamic_cast<const ProfileRecommendedCardData*>(&card);
    // The card that is already the profile's background can't be recommended too. A ribbon says so
    // and the screen stays open.
    if (recommended && recommended->isProfileBackground)
        return ShowBlackRibbon();
    // A second tap while the screen is leaving must not report another card or close twice.
    if (IsLeaving())
        return;
    // The opener hears of the choice before this screen goes. Choosing the empty entry hands it
    // the zero id, which clears the place. An opener without this interface is told nothing, and
    // the screen closes all the same.
    if (auto* opener = dynamic_cast<ICharacterCardSettingUpdater*>(ScreenBelow().Get()))
        opener->OnSelectCardCharacterCardSettingScene(card.CharacterCardId);
    Close(false);
}

void CharacterCardSettingSceneModel::Close(bool isRefreshed)
{
    // The return button passes true and has the front screen refreshed after leaving. SelectCard
    // passes false, as the opener has already been told what changed.
    LeaveScreen(Lasting([isRefreshed] {
        if (isRefreshed)
            HistoryManager::RefreshFrontScreen();
    })).Forget();
}

// The view

void CharacterCardSettingSceneView::Initialize()
{
    // The delegates are called from within lambdas, so they are looked up at the tap and the
    // presenter may fill them after this has run.
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    const bool isForHome =
        sceneDataPack->GetData<CharacterCardSettingSceneDataPack>().openType == OpenType::HomeSetting;
    labelReturnButton->UpdateButtonType(isForHome ? ViewType::Home : ViewType::Menu, HelpViewScene::None);
    sortFilterButton->SetClickSE(CommonSE::Open);
    sortFilterButton->OnClick = Bind(this, [this] { OnSortBtnClick(); });
    // The button's own direction is ignored. The model keeps the order and sends the arrow back
    // through SetSortFilterView.
    sortFilterButton->OnDecsChange = Bind(this, [this](bool) { OnReverse(); });
    cardContentLoop->Init({}, {Bind(this, [this](const Own<CardData>& card) { OnCardSelect(*card); })});
}

void CharacterCardSettingSceneView::SetTitle(std::string_view title, std::string_view label)
{
    labelReturnButton->TitleText()->SetText(title);
    labelReturnButton->LabelText()->SetText(label);
}

void CharacterCardSettingSceneView::SetSortFilterView(Card::SortType type, bool isFiltered, bool isDesc)
{
    textUtil->SetLabelText(sortFilterButton->Text(), SortTextOf(type));
    sortFilterButton->SetIsOn(isFiltered);
    sortFilterButton->SetDesc(isDesc);
    // Rows read this caption when they are filled, so it takes effect with the next SetCards.
    cardContentLoop->caption = LayoutOf(type);
}

void CharacterCardSettingSceneView::ShowBlackRibbon()
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::ProfileCardSelecter);
}

void CharacterCardSettingPresenter::BindToModel()
{
    model->OnSetTitle = Bind(view, &CharacterCardSettingSceneView::SetTitle);
    model->SetSortFilterView = Bind(view, &CharacterCardSettingSceneView::SetSortFilterView);
    model->SetCards = Bind(view, &CharacterCardSettingSceneView::SetCards);
    model->ShowBlackRibbon = Bind(view, &CharacterCardSettingSceneView::ShowBlackRibbon);
}
void CharacterCardSettingPresenter::BindToView()
{
    view->OnCardSelect = Bind(model, &CharacterCardSettingSceneModel::SelectCard);
    view->OnSortBtnClick = Bind(model, &CharacterCardSettingSceneModel::OpenSortScene);
    view->OnReverse = Bind(model, &CharacterCardSettingSceneModel::Reverse);
    // Leaving by the return button chooses nothing, hence the refresh of the screen below.
    view->OnClose = Bind(model, [model = model] { model->Close(true); });
}

} // namespace k7n::Home
