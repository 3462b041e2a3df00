/*
 * Declares a screen with a tabbed list beside a panel of details. The model gathers the items and
 * pushes them to the view once; the way back carries just the wish to leave. Inside the view, the
 * list and the panel don't know each other: the view joins them with a Choose callback. The chosen
 * tab and item are kept outside the list, so a list that is set up again can start from them.
 */
#pragma once

#include "client/frame/services/Items.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/LatePicture.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {
class IApiManager;
}

/// All that the player has, to look at.
namespace k7n::Item {

class ItemListContent : public LoopContentBase<Own<ItemListData>>
{
    COMPONENT(ItemListContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData() { itemContent->SetInfo(info); }

private:
    Ref<k7n::ItemContent> itemContent;
};

/// What the player looks at.
struct ItemChoice
{
    // An index into itemTabs. A change of tab also sets the item below back to 0.
    std::size_t tab = 0;
    ItemId item{}; ///< 0 for none.
};

/// The items of the chosen tab.
class ItemListContentLoop : public ShowingList<ContentLoopVertical<Own<ItemListData>>, ItemListContent>
{
    COMPONENT(ItemListContentLoop)

public:
    using Choose = Delegate<void(const ItemListData*)>;
    /// Begins with that choice, and writes each other one there.
    void Init(std::vector<Own<ItemListData>> items, ItemChoice& choice, Choose choose);

private:
    void SelectTab(std::size_t tab);
    void ItemOnClick(const Own<ItemListData>& item);
    // Needs an object out of the shown list itself. Since marks are set by address, a copy with
    // the same id would leave no row marked.
    void Select(const ItemListData& item);

    Inject<IItemUtil> itemUtil;
    // The order counts: SelectTab takes 0 for the first kind and any other index for the second.
    std::vector<Ref<SimpleToggle>> itemTabs; ///< What is used up, and what makes cards better.
    Ref<engine::Node> noItemTextObj;
    // The unfiltered list. The rows show a part of it and share its objects, so a mark set in one
    // is seen in both.
    std::vector<Own<ItemListData>> all;
    // Not owned, and null until Init. SelectTab and Select write through it without a check, so it
    // has to outlive the list.
    ItemChoice* choice = nullptr; ///< Part of the screen's arguments.
    // Called with null when a tab is opened, and with the item when one is selected.
    Choose choose;
};

/// What the chosen item is, how many there are, and until when.
class ItemListSelectedItemInfo : public engine::Component
{
    COMPONENT(ItemListSelectedItemInfo)

public:
    void SetDefault();
    // Falls back to SetDefault for an id that the master data doesn't know.
    void SetItemId(ItemId id);
    /// How long an item can still be used, and until when.
    static std::pair<std::string, std::string> LimitTexts(engine::TimeSpan left, engine::DateTime end,
                                                          bool isSoon);

private:
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IItemUtil> itemUtil;
    Ref<engine::Node> noSelectObj;
    Ref<engine::Node> selectedObj;
    Ref<engine::Image> itemImage;
    Ref<engine::Label> itemNameText;
    Ref<engine::Label> itemDetailsText;
    Ref<engine::Label> itemCountText;
    Ref<engine::Label> remainTimeText;
    Ref<engine::Label> limitTimeText;
    Ref<engine::Node> limitedTimeObj;
    Ref<engine::Node> noLimitedTimeObj;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};

class ItemListSceneModel : public Model
{
public:
    // Called from AfterBind, so it must be bound by then.
    Delegate<void(const std::vector<Own<ItemListData>>&)> OnInitItemList;
    void Initialize() override {}
    // Must be done before AfterBind, which hands out the list that is filled here.
    Task<> LoadSceneResource() override;
    void AfterBind() override;
    void ReturnScene();

private:
    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IItemUtil> itemUtil;
    // LoadSceneResource adds to this without clearing it, so it is to run once for each model.
    std::vector<Own<ItemListData>> itemList;
};

class ItemListSceneView : public View
{
    COMPONENT(ItemListSceneView)

public:
    Delegate<void()> ReturnToHomeScene;
    void Initialize() override;
    // Starts to show the canvas and returns without waiting for it.
    void AfterBind() override { defaultCanvasFadeController->Show().Forget(); }
    void InitItemList(const std::vector<Own<ItemListData>>& itemList);

private:
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<ItemListContentLoop> itemListContentLoop;
    Ref<ItemListSelectedItemInfo> itemInfo;
    Ref<MainButton> returnButton;
    Ref<Home::HomeInfoBar> infoBar;
};

class ItemListScenePresenter : public Presenter<ItemListSceneView, ItemListSceneModel>
{
public:
    explicit ItemListScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // The view gets the list by reference, and the loop then takes a vector of its own, so
    // filtering there leaves the model's list whole.
    void BindToModel() override { model->OnInitItemList = Bind(view, &ItemListSceneView::InitItemList); }
    void BindToView() override { view->ReturnToHomeScene = Bind(model, &ItemListSceneModel::ReturnScene); }
};

class ItemListSceneLifeTimeScope
    : public MVPLifetimeScope<ItemListScenePresenter, ItemListSceneModel, ItemListSceneView>
{
    COMPONENT(ItemListSceneLifeTimeScope)
};

} // namespace k7n::Item
