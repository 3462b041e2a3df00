/*
 * Declares a screen for choosing one card, with a panel that sets its values against those of the
 * current card. The model owns the card objects for the whole life of the screen and shares them
 * with the view, which writes the selection mark straight into them. The presenter links both
 * sides through delegates and passes on word of changed sort settings. The choice leaves by
 * `ReturnScene`, which takes the id of the card rather than the object.
 */
#pragma once

#include "game/cardscreens/CardFacts.h"
#include "game/cardscreens/CardGrid.h"

namespace k7n {
class ICardLists;
class IEventUtil;
class ITutorialUtil;
class SceneLoaderManager;
enum class HelpViewScene : std::int32_t;
enum class ViewType : std::int32_t;
} // namespace k7n

/// One card for a place that another screen keeps.
namespace k7n::CardScreens {

/// The card that is there now beside the one that would come.
class CardSelectorStatusInfo : public engine::Component
{
    COMPONENT(CardSelectorStatusInfo)

public:
    // Call this first: it stores the layout that decides whether values are written, and hides the
    // icon that `SetSelectedCard` shows.
    void Init(CardSelectorLayout value);
    void SetActualCard(CharacterCardId id);
    void SetSelectedCard(const Own<CardData>& card);

private:
    using Values = std::array<std::uint32_t, 4>; ///< Aura, visual, charisma, and their sum.
    Values ValuesOf(CharacterCardId id);
    void ShowValues();

    Inject<ICardUtil> cardUtil;
    Ref<CardContent> actualCardIcon;
    Ref<CardContent> selectedCardIcon;
    Ref<engine::Node> infoObj;
    // These four lists run parallel to `Values`, with the sum at index 3, so each needs at least
    // four entries in that order.
    std::vector<Ref<engine::Label>> actualTexts;
    std::vector<Ref<engine::Label>> selectedTexts;
    std::vector<Ref<engine::Node>> upArrows;
    std::vector<Ref<engine::Node>> downArrows;
    CardSelectorLayout layout{};
    Values actual{};
    Values selected{};
};

/// The card that the player has tapped last; 0 for none yet.
struct TappedCard
{
    // Written on a tap and read when the model is bound. It lies in the kept scene data, because
    // the view's own selection is gone once the screen is torn down.
    CharacterCardId id{};
};

class CardSelectorSceneModel : public Model
{
public:
    Delegate<void(CardSelectorSceneHeaderTextType, CharacterId, bool isLeader)> SetHeaderText;
    Delegate<void(Own<CardData>, CardSelectorLayout)> SetCard;
    // The card must be one of the objects in `cardList`, since the view casts it to
    // `CardSelectorData` and changes it.
    Delegate<void(const Own<CardData>&)> Mark;
    Delegate<void(const CardList&, GridLook, bool keepsPlace)> SetCardList;
    Delegate<void(SortType, bool isFiltered, bool isDesc)> SetSortFilterView;
    Delegate<void(ViewType)> UpdateButtonType;

    void Initialize() override;
    void AfterBind() override;
    void OpenCardSortFilterScene();
    void SetDescChange(bool isDesc);
    // New settings can move or remove any card, so the old scroll position has no meaning and is
    // not kept. `Reload` keeps it.
    void SortFilterUpdate() { Refresh(false); }
    void Reload() { Refresh(true); }
    /// Hands the card to the screen below; none just leads back.
    Task<> ReturnScene(CharacterCardId chosen);

private:
    void Refresh(bool keepsPlace);
    CardSelectorSceneDataPack& Pack() { return sceneDataPack->GetData<CardSelectorSceneDataPack>(); }

    Inject<ITable> table;
    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // The type and the hidden or disabled entries are set in `Initialize`, and the same pack is
    // passed each time the window opens.
    CardSortFilterSceneDataPack sortFilterPack;
    std::vector<Own<CardSelectorData>> cardList; ///< The same objects for as long as the screen is there.
};

class CardSelectorSceneView : public View
{
    COMPONENT(CardSelectorSceneView)

public:
    Delegate<void()> OpenSortFilterScene;
    Delegate<void(bool)> SortDesc;
    Delegate<void(CharacterCardId)> Choose;
    Delegate<void()> Close;
    Delegate<void()> Reload;

    void Initialize() override;
    // Goes through the model, which sorts and filters its existing cards again. It does not ask
    // for the player's cards anew.
    void Refresh() override { Reload(); }
    void SetHeaderText(CardSelectorSceneHeaderTextType type, CharacterId character, bool isLeader);
    void SetCard(Own<CardData> card, CardSelectorLayout layout);
    void SetCardList(const CardList& cards, const GridLook& look, bool keepsPlace);
    void SetSortFilterView(SortType type, bool isFiltered, bool isDesc);
    void UpdateButtonType(ViewType type);
    /// Shows which card OK would give back.
    void Mark(const Own<CardData>& card);

private:
    void Select(const Own<CardData>& card);

    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<LabelReturnButton> header;
    Ref<MainSortFilterButton> sortButton;
    Ref<CardListContentLoopVertical> cardSelectorContentLoop;
    Ref<CardSelectorStatusInfo> statusInfo;
    Ref<engine::Node> emptyObj;
    Ref<MainButton> okBtn;
    CardList shown;
    // Null when the place has no current card, and then OK is hidden. Until something is marked it
    // is the current card, so OK gives that one back.
    Own<CardData> selectedCardData; ///< What OK gives back.
};

class CardSelectorScenePresenter : public Presenter<CardSelectorSceneView, CardSelectorSceneModel>,
                                   public ICardSortFilterUpdater
{
public:
    explicit CardSelectorScenePresenter(Container& scope) : Presenter(scope) {}
    // Reached through `ICardSortFilterUpdater`, so the sort window needs to know nothing else
    // about this screen.
    void SortFilterUpdate() override { model->SortFilterUpdate(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class CardSelectorSceneLifeTimeScope
    : public MVPLifetimeScope<CardSelectorScenePresenter, CardSelectorSceneModel, CardSelectorSceneView>
{
    COMPONENT(CardSelectorSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
