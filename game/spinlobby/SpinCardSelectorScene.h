/*
 * Declares the screen on which a card is chosen for one place of the team, split into model, view
 * and presenter. Model and view don't know each other: each calls delegates that the presenter
 * fills in, so these must be bound before either side uses them. The list items report taps and
 * holds to the view by the same kind of callback.
 */
#pragma once

#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {
class CardContent;
class ICardLists;
class ICardUtil;
class ITable;
class ITextUtil;
class ITutorialUtil;
class LabelReturnButton;
class MainSortFilterButton;
class SceneLoaderManager;
} // namespace k7n

/// A card for one place of the team.
namespace k7n::Spin {

/// The team with another card at that place. It has each character once: a card of his that stands elsewhere
/// gives its place to the one that was here.
std::vector<CharacterCardId> WithCard(std::vector<CharacterCardId> team, std::size_t place,
                                      CharacterCardId card, const ITable& table);

class SpinCardContents : public LoopContentBase<Own<CardData>>
{
    COMPONENT(SpinCardContents)

public:
    // Expects two callbacks in funcList, first for a tap and then for a hold.
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Ref<CardContent> cardIcon;
};

class SpinCardListContentLoopVertical
    : public ShowingList<ContentLoopVertical<Own<CardData>>, SpinCardContents>
{
    COMPONENT(SpinCardListContentLoopVertical)
};

class SpinCardSelectorSceneModel : public LobbyModel
{
public:
    // Gets the cards already sorted and filtered; an empty list is a valid result.
    Delegate<void(const std::vector<Own<CardData>>&)> SetCardList;
    Delegate<void(Card::SortType, bool isFiltered, bool isDesc)> SetSortFilterView;

    void Initialize() override;
    void AfterBind() override;
    /// Shows the list as the player wants it sorted and filtered now.
    void ActivateChangeCardList();
    // Takes the sort direction, stores it and shows the list again.
    void SetDescChange(bool value);
    void OpenCardSortFilterScene();
    void LoadCardDetailsScene(const Own<CardData>& card);
    void OnSelectCard(const Own<CardData>& card);

private:
    void InitCardList();
    // Looks the pack up on each call and gives a reference to the scene's own data, not a copy.
    SpinCardSelectorSceneDataPack& Pack() { return sceneDataPack->GetData<SpinCardSelectorSceneDataPack>(); }

    Inject<ITable> table;
    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Card ids by place, copied from the pack when the list is built. A choice is not written back
    // here but sent to the select screen.
    std::vector<CharacterCardId> team;
    // All cards on offer with their marks, unfiltered; ActivateChangeCardList derives the shown
    // list from it each time.
    std::vector<Own<SpinCardListData>> cardList;
    // Filled once in Initialize and handed over whenever the sort and filter screen is opened.
    Card::CardSortFilterSceneDataPack ReUseableSortFilterDataPack;
};

class SpinCardSelectorSceneView : public LobbyView
{
    COMPONENT(SpinCardSelectorSceneView)

public:
    // The view calls these without knowing the model; BindToView connects them to it.
    Delegate<void(const Own<CardData>&)> OnSelectCardAction;
    Delegate<void(const Own<CardData>&)> LoadCardDetailsSceneAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void()> OpenSortFilterSceneAction;
    Delegate<void(bool)> SetDescChangeAction;

    void Initialize() override;
    void AfterBind() override;
    void SetList(const std::vector<Own<CardData>>& cards);
    void SetSortFilterView(Card::SortType type, bool isFiltered, bool isDesc);

private:
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<MainSortFilterButton> sortFilterButton;
    Ref<SpinCardListContentLoopVertical> sCardListContentLoop;
    Ref<engine::Node> emptyObj;
};

class SpinCardSelectorScenePresenter
    : public Presenter<SpinCardSelectorSceneView, SpinCardSelectorSceneModel>,
      public Card::ICardSortFilterUpdater
{
public:
    explicit SpinCardSelectorScenePresenter(Container& scope) : Presenter(scope) {}
    // Entry point for a changed sort or filter: the model sorts its full list again, without
    // asking for the owned cards anew.
    void SortFilterUpdate() override { model->ActivateChangeCardList(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SpinCardSelectorSceneLifeTimeScope
    : public MVPLifetimeScope<SpinCardSelectorScenePresenter, SpinCardSelectorSceneModel,
                              SpinCardSelectorSceneView>
{
    COMPONENT(SpinCardSelectorSceneLifeTimeScope)
};

} // namespace k7n::Spin
