/*
 * Lets the player pick a card for one place of the team. The model takes the team and the chosen
 * place from the scene's data pack, marks the owned cards, and hands the view a sorted and
 * filtered copy of the list. A tap travels from the list item through the view to the model, which
 * passes the changed team to the select screen and closes this one. The presenter ties the two
 * together through delegates.
 */
#include "game/spinlobby/SpinCardSelectorScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/CardContent.h"
#include "game/spinlobby/SpinSelectScene.h"
#include "game/spinlobby/SpinTeam.h"
#include "schema/ITable.h"
#include "schema/messages/Cards.h"

#include <algorithm>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinCardContents, LoopContent, cardIcon)
REGISTER_COMPONENT(SpinCardListContentLoopVertical, BasicLoopList)
REGISTER_COMPONENT(SpinCardSelectorSceneView, LobbyView, labelReturnButton, sortFilterButton,
                   sCardListContentLoop, emptyObj)
REGISTER_COMPONENT(SpinCardSelectorSceneLifeTimeScope, MVPLifetimeScope)

using Card::FilterType;
using Card::SortType;
// The key under which sorting and filtering for this list are loaded, applied and updated.
constexpr auto List = Card::SortFilterWinType::SpinSelect;

std::vector<CharacterCardId> WithCard(std::vector<CharacterCardId> team, std::size_t place,
                                      CharacterCardId card, const ITable& table)
{
    const CharacterId character = CharacterOf(table, card);
    const auto twin = std::ranges::find_if(
        team, [&](CharacterCardId other) { return CharacterOf(table, other) == character; });
    // The old card must move before its place is overwritten. With A1, B1, C1 and B2 chosen for
    // place 0, A1 goes to place 1 and the team becomes B2, A1, C1. If the twin is the card at that
    // very place, it is simply replaced. The place must lie within the team.
    if (twin != team.end())
        *twin = team[place];
    team[place] = card;
    return team;
}

// The list

void SpinCardContents::Init(const Callbacks& funcList)
{
    // The icon itself stays silent because the view plays the Decision sound on a tap.
    cardIcon->SetClickSE(CommonSE::None);
    // The order is fixed by the view's Init call: 0 is the tap, 1 the hold. Both pass on info as
    // it is at that moment, not the icon's own argument.
    cardIcon->InitClick(Bind(this, [this, tap = funcList[0]](CardData&) { tap(info); }),
                        Bind(this, [this, hold = funcList[1]](CardData&) { hold(info); }));
}

void SpinCardContents::ShowData()
{
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->SetInfo(info);
}

// The model

void SpinCardSelectorSceneModel::Initialize()
{
    ReUseableSortFilterDataPack.SortFilterWinType = List;
    ReUseableSortFilterDataPack.HideSortList = {
        SortType::Level,       SortType::LimitBreakCount, SortType::RevisionRank, SortType::TotalParam,
        SortType::Aura,        SortType::Visual,          SortType::Charisma,     SortType::SpSkillLv,
        SortType::AutoSkillLv, SortType::CombinationlLv};
    ReUseableSortFilterDataPack.HideFilterList = {FilterType::Affiliation, FilterType::Revision,
                                                  FilterType::SpSkillType, FilterType::AutoSkillType};
}

void SpinCardSelectorSceneModel::AfterBind()
{
    // The full list has to exist before it can be shown, and showing it calls delegates that the
    // presenter must have bound by then.
    InitCardList();
    ActivateChangeCardList();
    Model::AfterBind();
}

void SpinCardSelectorSceneModel::InitCardList()
{
    for (const auto& card : Pack().CharacterCardDataList)
        team.push_back(card->CharacterCardId);
    // SelectedIndex is used unchecked, so the pack must name a place within its card list.
    const CharacterCardId selected = team[static_cast<std::size_t>(Pack().SelectedIndex)];
    for (const auto& owned : cardUtil->GetOnlyReleaseDateCharacterCardInfos()) {
        auto card = engine::New<SpinCardListData>(owned->CharacterCardId);
        card->isSelected = card->CharacterCardId == selected;
        // The two marks exclude each other: the card at the chosen place is selected, and other
        // cards of the team are organized.
        card->isOrganized = !card->isSelected && std::ranges::count(team, card->CharacterCardId) > 0;
        cardList.push_back(std::move(card));
    }
}

void SpinCardSelectorSceneModel::ActivateChangeCardList()
{
    // Sorting and filtering work on this copy of the list, so cardList keeps all cards and a
    // looser filter can bring them back.
    std::vector<Own<CardData>> cards(cardList.begin(), cardList.end());
    const auto [sortType, isFiltered] = cardLists->SortAndFilter(cards, List);
    SetSortFilterView(sortType, isFiltered, cardLists->LoadSortFilterData(List)->isRevert);
    SetCardList(cards);
}

void SpinCardSelectorSceneModel::SetDescChange(bool value)
{
    // The new direction goes to cardLists first, because rebuilding the list reads it from there.
    cardLists->UpdateSortFilterDesc(List, value);
    ActivateChangeCardList();
}

void SpinCardSelectorSceneModel::OpenCardSortFilterScene()
{
    sceneLoaderManager->OpenCardSortFilterScene(ReUseableSortFilterDataPack);
}

void SpinCardSelectorSceneModel::LoadCardDetailsScene(const Own<CardData>& card)
{
    // Passes a fresh CardData made from the id alone, without the selection marks of this list.
    sceneLoaderManager->OpenCardDetailsScene(engine::New<CardData>(card->CharacterCardId));
}

void SpinCardSelectorSceneModel::OnSelectCard(const Own<CardData>& card)
{
    const auto place = static_cast<std::size_t>(Pack().SelectedIndex);
    // If the select screen is not found, the choice goes nowhere, yet this screen still closes.
    // WithCard works on a copy, so the model's own team stays unchanged.
    if (auto* select = sceneLoader->FindScreen<SpinSelectScenePresenter>())
        select->UpdateChangeCard(WithCard(team, place, card->CharacterCardId, *table));
    ReturnScene().Forget();
}

// The view

void SpinCardSelectorSceneView::Initialize()
{
    // The first callback is the tap and the second the hold, as SpinCardContents::Init expects.
    sCardListContentLoop->Init(
        {}, {Bind(this,
                  [this](const Own<CardData>& card) {
                      PlaySE(CommonSE::Decision);
                      OnSelectCardAction(card);
                  }),
             Bind(this, [this](const Own<CardData>& card) { LoadCardDetailsSceneAction(card); })});
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    sortFilterButton->SetClickSE(CommonSE::Open);
    sortFilterButton->OnClick = Bind(this, [this] { OpenSortFilterSceneAction(); });
    sortFilterButton->OnDecsChange = Bind(this, [this](bool value) { SetDescChangeAction(value); });
    SetBg();
}

void SpinCardSelectorSceneView::AfterBind()
{
    LobbyView::AfterBind();
    // The fade is not awaited, so the tutorial call follows while it may still be running.
    defaultCanvasFadeController->Show().Forget();
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::SpinCardSelector,
                                    &defaultCanvasFadeController->GetNode());
}

void SpinCardSelectorSceneView::SetList(const std::vector<Own<CardData>>& cards)
{
    // Also shown when the filter has left no cards, not just when the player owns none.
    emptyObj->SetActive(cards.empty());
    sCardListContentLoop->RefreshInfoList(cards);
}

void SpinCardSelectorSceneView::SetSortFilterView(SortType type, bool isFiltered, bool isDesc)
{
    const auto captionOf = [](SortType sort) {
        switch (sort) {
        case SortType::Rarity:
            return 60000005;
        case SortType::Obtain:
            return 60000009;
        case SortType::Character:
            return 60000011;
        case SortType::StoryLv:
            return 60000021;
        default:
            return 0;
        }
    };
    // A sort type without a caption here yields 0, and the button then keeps the text it had.
    if (const int caption = captionOf(type))
        sortFilterButton->Text()->SetText(textUtil->GetText(caption));
    sortFilterButton->SetIsOn(isFiltered);
    sortFilterButton->SetDesc(isDesc);
}

// Connecting

void SpinCardSelectorScenePresenter::BindToModel()
{
    model->SetCardList = Bind(view, &SpinCardSelectorSceneView::SetList);
    model->SetSortFilterView = Bind(view, &SpinCardSelectorSceneView::SetSortFilterView);
}

void SpinCardSelectorScenePresenter::BindToView()
{
    using Model = SpinCardSelectorSceneModel;
    view->OnSelectCardAction = Bind(model, &Model::OnSelectCard);
    view->LoadCardDetailsSceneAction = Bind(model, &Model::LoadCardDetailsScene);
    view->OpenSortFilterSceneAction = Bind(model, &Model::OpenCardSortFilterScene);
    view->SetDescChangeAction = Bind(model, &Model::SetDescChange);
    // Wrapped in a lambda because ReturnScene gives back a task, while the view's delegate returns
    // nothing.
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::Spin
