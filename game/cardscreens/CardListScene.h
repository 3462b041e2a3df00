/*
 * Declares the screen that lists the player's cards, with quick-view toggles and a way into the
 * sort and filter window. Model and view hold no pointer to each other; they talk through
 * delegates that the presenter binds in both directions, so these must be bound before either side
 * calls them. Requests for another layout or order go from view to model, and the list and button
 * states come back by the same means.
 */
#pragma once

#include "client/frame/services/EventUtil.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "game/cardscreens/CardGrid.h"

namespace k7n {
class ICardLists;
class SceneLoaderManager;
class SimpleToggle;
struct SortFilterData;
} // namespace k7n

/// All cards that the player has.
namespace k7n::CardScreens {

/// The quick views; they can be combined.
struct CardListLayout
{
    bool isFavorite = false;
    bool isEvent = false;
    bool isCombination = false;
};

class CardListSceneModel : public Model
{
public:
    Delegate<void(const CardList&, GridLook, bool keepsPlace)> SetCardList;
    Delegate<void(SortType, bool isFiltered, bool isDesc)> SetSortFilterView;
    Delegate<void(CardListLayout)> OnInitLayoutToggle;

    // The type picks the saved settings that the sort and filter window loads and stores.
    // `CardList` is also one of the types for which that window offers its free word tab.
    void Initialize() override { sortFilterPack.SortFilterWinType = SortFilterWinType::CardList; }
    void AfterBind() override;

    void OpenCardEnhanceScene(const CardData& card);
    void OpenWaittingRoomScene();
    void OpenCardSortFilterScene();
    void SetDescChange(bool isDesc);
    /// False when that would leave no card: then nothing changes.
    bool ChangeLayout(CardListLayout layout);
    /// The settings have changed elsewhere.
    void SortFilterUpdate();
    /// The player's cards may have changed; he stays where he is.
    void Reload() { Refresh(true); }
    Task<> ReturnScene();
    bool TakeFading();

private:
    void Refresh(bool keepsPlace);
    void FollowEvents(SortFilterData& settings);
    std::vector<EventId> RunningEvents() const;

    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    CardSortFilterSceneDataPack sortFilterPack;
};

class CardListSceneView : public View
{
    COMPONENT(CardListSceneView)

public:
    Delegate<void(const CardData&)> OpenCardEnhance;
    Delegate<void()> OpenWaittingRoom;
    Delegate<void()> OpenSortFilterScene;
    Delegate<void(bool)> SortDesc;
    // The answer matters: after false the model still has the old layout, so toggles left in the
    // new state would no longer match the list.
    Delegate<bool(CardListLayout)> ChangeLayout;
    Delegate<void()> Reload;
    Delegate<void()> ReturnSceneAction;
    Delegate<bool()> TakeFading;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void SetCardList(const CardList& cards, const GridLook& look, bool keepsPlace);
    void SetSortFilterView(SortType type, bool isFiltered, bool isDesc);
    void OnInitLayoutToggle(CardListLayout value);

private:
    // A pointer to member names the flag, so one method can serve all three toggles:
    // `&CardListLayout::isEvent` stands for the event flag of whichever layout it is applied to.
    void SwitchLayout(bool CardListLayout::*flag);
    void ShowWaitingRoomBadge();

    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> canvasFade;
    Ref<LabelReturnButton> header;
    Ref<MainSortFilterButton> sortButton;
    Ref<CardListContentLoopVertical> cardListContentLoop;
    Ref<engine::Node> emptyObj;
    Ref<SimpleToggle> favoriteToggle;
    Ref<SimpleToggle> eventToggle;
    Ref<SimpleToggle> combinationToggle;
    Ref<MainButton> waittingRoomBtn;
    Ref<engine::Node> waittingRoomBadge;
    CardListLayout layout;
};

class CardListScenePresenter : public Presenter<CardListSceneView, CardListSceneModel>,
                               public ICardSortFilterUpdater
{
public:
    explicit CardListScenePresenter(Container& scope) : Presenter(scope) {}
    // The sort window finds this by casting the screen below it to `ICardSortFilterUpdater`, and
    // calls it after the new settings are saved.
    void SortFilterUpdate() override { model->SortFilterUpdate(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class CardListSceneLifeTimeScope
    : public MVPLifetimeScope<CardListScenePresenter, CardListSceneModel, CardListSceneView>
{
    COMPONENT(CardListSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
