/*
 * Declares a pop-up that takes its whole content from one data pack. The model hands that pack to
 * the view through a delegate, and the view sends an item and a card back through another when the
 * player asks where to get more. The presenter sets both delegates, so neither side holds the
 * other. The pack and the number of the shown page both live in sceneDataPack, not in fields of
 * the view.
 */
#pragma once

#include "client/frame/packs/Items.h"
#include "client/ui/PopUp.h"
#include "client/ui/SwipeView.h"
#include "client/ui/icons/ItemContent.h"

namespace k7n {
class SceneLoaderManager;
}

/// What an item is, how many the player has, and where there is more. Several items have a page each.
namespace k7n::Item {

class ItemDetailsSceneModel : public Model
{
public:
    Delegate<void(const ItemDetailsSceneDataPack&)> InitializeWindow;

    void Initialize() override {}
    void AfterBind() override;
    void OpenItemGetRouteScene(ItemId item, CharacterCardId card);

private:
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class ItemDetailsSceneView : public PopUpBase
{
    COMPONENT(ItemDetailsSceneView)

public:
    Delegate<void(ItemId, CharacterCardId)> OpenItemGetRouteSceneAction;

    void Initialize() override;
    void InitializeWindow(const ItemDetailsSceneDataPack& pack);
    // Passes the pack's own close action to Leave and doesn't wait for it to end.
    void CurtainCallBack() override { Leave(Pack().OnCloseAction).Forget(); }

private:
    static constexpr int DayOfAlertToLimitedTime = 3;
    ItemDetailsSceneDataPack& Pack() { return sceneDataPack->GetData<ItemDetailsSceneDataPack>(); }
    struct ShownPage
    {
        int index = 0;
    };
    // Gives a reference into the kept state, so an assignment to PageIndex() changes the stored
    // page itself. Pages count from 0, which is also where a new pop-up starts.
    int& PageIndex() { return sceneDataPack->Kept<ShownPage>().index; }
    void SwitchPage(bool isRight);
    void SetUpPage();
    void ShowLimit(ItemId item);
    void OpenGetRouteScene();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<SwipeView> swipeView;
    Ref<MainButton> nextButton;
    Ref<MainButton> previousButton;
    Ref<MainButton> howToGetButton;
    Ref<MainButton> closeButton;
    Ref<engine::Node> pageLabel;
    Ref<engine::Label> pageCurrentCountText;
    Ref<engine::Label> pageMaxCountText;
    Ref<engine::Node> itemRequiedLabel;
    Ref<engine::Node> useTimeLimitArea;
    Ref<engine::Label> itemAmount;
    Ref<engine::Label> itemRequiredText;
    Ref<engine::Label> itemName;
    Ref<engine::Label> itemDetail;
    Ref<engine::Label> useTimeLimitText;
    Ref<k7n::ItemContent> itemContent;
};

class ItemDetailsScenePresenter : public Presenter<ItemDetailsSceneView, ItemDetailsSceneModel>
{
public:
    explicit ItemDetailsScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->InitializeWindow = Bind(view, &ItemDetailsSceneView::InitializeWindow);
    }
    void BindToView() override
    {
        // The way back: the view gives only ids, and the model opens the next scene.
        view->OpenItemGetRouteSceneAction = Bind(model, &ItemDetailsSceneModel::OpenItemGetRouteScene);
    }
};

class ItemDetailsSceneLifeTimeScope
    : public MVPLifetimeScope<ItemDetailsScenePresenter, ItemDetailsSceneModel, ItemDetailsSceneView>
{
    COMPONENT(ItemDetailsSceneLifeTimeScope)
};

} // namespace k7n::Item
