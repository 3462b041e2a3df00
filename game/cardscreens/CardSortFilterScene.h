#pragma once

#include "client/ui/QuestionPopUp.h"
#include "client/ui/icons/CardContent.h"
#include "game/cardscreens/Packs.h"

#include <deque>

namespace engine {
class InputField;
class ScrollView;
} // namespace engine

namespace k7n {
class ICardLists;
class IEventUtil;
class SimpleToggle;
} // namespace k7n

/// How a list of cards is sorted, and what it leaves out.
namespace k7n::CardScreens {

/// Says that no card would be left.
class CardSortFilterErrorPopUp : public QuestionPopUp
{
    COMPONENT(CardSortFilterErrorPopUp, QuestionPopUp)
};

/// The window. Nothing is saved before the player says so, and never what would leave him no card.
class CardSortFilterPopUp : public PopUpBase
{
    COMPONENT(CardSortFilterPopUp)

public:
    /// `onClose` is told whether there are new settings.
    void Open(const CardSortFilterSceneDataPack& newPack, Delegate<void(bool isSaved)> closeAction);
    void CurtainCallBack() override { Close(false); }

private:
    enum Tab : std::size_t
    {
        Sort,
        Filter,
        FreeWord
    };
    struct Page
    {
        Ref<SimpleToggle> tab;
        Ref<engine::Node> window;
        FIELDS(tab, window)
    };
    /// A row of conditions, and the one that stands for all of them.
    struct FilterGroup
    {
        Ref<engine::Node> block;
        Ref<SimpleToggle> all;
        Ref<engine::Node> options;
        FIELDS(block, all, options)
    };

    void SetToggleIndex(int index);
    void InitSortTab();
    void InitFilterTab();
    void InitEvents();
    /// A choice for each category of skills. Their codes are the categories.
    std::vector<std::int32_t> CodesOf(FilterType type) const;
    void InitFreeWordTab();
    void AddFreeWordToHistory();
    void DefaultBtn_OnClick();
    void OkBtn_OnClick();
    void Close(bool isSaved);
    bool HasFreeWord() const;

    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITable> table;

    std::vector<Page> pages;
    std::vector<Ref<SimpleToggle>> sortToggles; ///< In the order of `SortType`.
    std::vector<FilterGroup> filterGroups;      ///< In the order of `FilterType`.
    Ref<engine::ScrollView> filterScroll;
    Ref<SimpleToggle> allEventsToggle;
    Ref<CardEventFilterContent> eventEntry;
    Ref<engine::InputField> freeWordInput;
    std::vector<Ref<MainButton>> historyButtons;
    Ref<MainButton> clearBtn;
    Ref<MainButton> defaultBtn;
    Ref<MainButton> okBtn;
    Ref<MainButton> closeBtn;

    CardSortFilterSceneDataPack pack;
    Delegate<void(bool)> onClose;
    Own<SortFilterData> settings;
    std::deque<std::string> history;
    std::string acceptedWord;
    int toggleIndex = 0;
};

class CardSortFilterSceneModel : public Model
{
public:
    Delegate<void(const CardSortFilterSceneDataPack&)> OpenSortFilterWin;

    void Initialize() override {}
    void AfterBind() override;
    void Close(bool isSaved);
};

class CardSortFilterSceneView : public View
{
    COMPONENT(CardSortFilterSceneView)

public:
    Delegate<void(bool)> CloseAction;

    void Initialize() override {}
    void OpenSortFilterWin(const CardSortFilterSceneDataPack& pack);

private:
    Ref<k7n::PopUpContainer> popUpContainer;
};

class CardSortFilterScenePresenter : public Presenter<CardSortFilterSceneView, CardSortFilterSceneModel>
{
public:
    explicit CardSortFilterScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OpenSortFilterWin = Bind(view, &CardSortFilterSceneView::OpenSortFilterWin);
    }
    void BindToView() override
    {
        view->CloseAction = Bind(model, [model = model](bool isSaved) { model->Close(isSaved); });
    }
};

class CardSortFilterSceneLifeTimeScope
    : public MVPLifetimeScope<CardSortFilterScenePresenter, CardSortFilterSceneModel, CardSortFilterSceneView>
{
    COMPONENT(CardSortFilterSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
