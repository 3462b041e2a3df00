/*
 * Declares the card choosing screen as model, view and presenter, with the looping list that shows
 * the cards. The two sides don't know each other: each has delegates that the presenter fills with
 * the other's methods. The scene data pack carries what the opener wants, such as the kind of
 * place and the card now in it, and also keeps the order for the visit.
 */
#pragma once

#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Home.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {
class ICardLists;
class SceneLoaderManager;
} // namespace k7n

/// A card for a place that another screen keeps.
namespace k7n::Home {

using Cards = std::vector<Own<CardData>>;

class CharacterCardSettingContent : public LoopContentBase<Own<CardData>>
{
    COMPONENT(CharacterCardSettingContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(CardLayoutType caption);

private:
    Ref<CardContent> cardContent;
    Ref<engine::Node> noCardObj;
};
class CharacterCardSettingContentLoop : public ContentLoopVertical<Own<CardData>>
{
    COMPONENT(CharacterCardSettingContentLoop)

public:
    // Set by the view from the sorting before the cards are refreshed, and passed on to each row
    // as it is filled.
    CardLayoutType caption = CardLayoutType::Level;

protected:
    void ContentSetInfo(Content& item, const Own<CardData>&) override
    {
        // The cast holds as long as the list's rows are made from a template with
        // CharacterCardSettingContent.
        static_cast<CharacterCardSettingContent&>(item).ShowData(caption);
    }
};

/// The list's order, for this visit.
struct CardOrder
{
    // Relative to the saved sorting: true means the opposite of the stored direction, not
    // descending as such.
    bool isReversed = false;
};

class CharacterCardSettingSceneModel : public Model
{
public:
    // These four are filled in BindToModel. AfterBind already calls the title, sort and card
    // delegates, so they must be bound by then.
    Delegate<void(std::string_view title, std::string_view label)> OnSetTitle;
    Delegate<void(Card::SortType, bool isFiltered, bool isDesc)> SetSortFilterView;
    Delegate<void(const Cards&)> SetCards;
    Delegate<void()> ShowBlackRibbon;

    void Initialize() override {}
    void AfterBind() override;
    void SelectCard(const CardData& card);
    // True also refreshes the screen that comes to the front.
    void Close(bool isRefreshed);
    void OpenSortScene();
    void Reverse();
    /// The settings have changed.
    void RefreshCardList();

private:
    void ShowCardList();
    const CharacterCardSettingSceneDataPack& Pack() const
    {
        return sceneDataPack->GetData<CharacterCardSettingSceneDataPack>();
    }
    // The zero id gives the empty entry, which is never marked as selected or placed.
    Own<CardData> MakeEntry(CharacterCardId id) const;
    // Whether the list offers an entry that clears the place.
    bool CanBeEmptied() const;

    Inject<IUserData> userData;
    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Its window type is chosen once in AfterBind; afterwards it names the saved settings for the
    // list and opens the matching sort screen.
    Card::CardSortFilterSceneDataPack sortFilterPack;
    // The full list as built in AfterBind, neither sorted nor filtered. ShowCardList leaves it
    // untouched.
    Cards cardList;
};

class CharacterCardSettingSceneView : public View
{
    COMPONENT(CharacterCardSettingSceneView)

public:
    Delegate<void(const CardData&)> OnCardSelect;
    Delegate<void()> OnSortBtnClick;
    Delegate<void()> OnReverse;
    Delegate<void()> OnClose;

    void Initialize() override;
    void SetTitle(std::string_view title, std::string_view label);
    void SetSortFilterView(Card::SortType type, bool isFiltered, bool isDesc);
    void SetCards(const Cards& cards) { cardContentLoop->RefreshInfoList(cards); }
    void ShowBlackRibbon();

private:
    Inject<ITextUtil> textUtil;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<MainSortFilterButton> sortFilterButton;
    Ref<CharacterCardSettingContentLoop> cardContentLoop;
    Ref<PopUpContainer> popUpContainer;
};

class CharacterCardSettingPresenter
    : public Presenter<CharacterCardSettingSceneView, CharacterCardSettingSceneModel>,
      public Card::ICardSortFilterUpdater
{
public:
    explicit CharacterCardSettingPresenter(Container& scope) : Presenter(scope) {}
    // Called when the sort screen has changed the settings; the model reads them afresh.
    void SortFilterUpdate() override { model->RefreshCardList(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};
class CharacterCardSettingSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterCardSettingPresenter, CharacterCardSettingSceneModel,
                              CharacterCardSettingSceneView>
{
    COMPONENT(CharacterCardSettingSceneLifeTimeScope)
};

} // namespace k7n::Home
