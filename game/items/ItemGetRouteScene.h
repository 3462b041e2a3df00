/*
 * Declares a pop-up with a list of rows, each of which is a component that draws and locks itself.
 * The model moves first: AfterBind starts its task, and OpenView is called once the server has
 * answered well. From then on the view leads, and sends the ids of the chosen place through its
 * delegates. The presenter sets the delegates on both sides, and the model alone talks to the
 * scene loader.
 */
#pragma once

#include "client/frame/packs/Items.h"
#include "client/frame/services/Items.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "engine/text/Label.h"

namespace k7n {
class AudioManager;
class IApiManager;
class IGameManager;
class IMusicUtil;
class IStageUtil;
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
class SceneLoaderManager;
} // namespace k7n

/// Where an item can be had, and the way there: puzzles first, then shops.
namespace k7n::Item {

/// One place. A stage that the player can't play yet keeps its row, and tells why when it is touched.
class ItemGetRouteContent : public engine::Component
{
    COMPONENT(ItemGetRouteContent)

public:
    // The task ends when the row is complete, with its lock set if it is a stage. Both handlers
    // are set before the first wait.
    Task<> SetGetRouteItemData(Own<RouteItemData> entry,
                               Delegate<void(Own<RouteItemData>)> clickItemGetRouteBtn,
                               Delegate<void()> clickLockBtn);

private:
    // The one kind that waits, since its lock depends on stage info that has to be fetched.
    Task<> SetStage(const PuzzleStageRouteItemData& entry);
    void SetShop(const ShopRouteItemData& entry);
    void SetTerminal(const PuzzleTerminalRouteItemData& entry);
    // Also turns iconBase on, so a caller that wants it hidden must hide it afterwards, as
    // SetStage does.
    void SetIcon(std::size_t index, const engine::Color& color);
    void SetSide(PuzzleType type);

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IStageUtil> stageUtil;
    Inject<IUserData> userData;
    Ref<MainButton> itemGetRouteBtn;
    Ref<MainButton> lockBtn;
    Ref<engine::Label> titleText;
    Ref<engine::Label> detailsText;
    Ref<engine::Node> side;
    Ref<engine::Label> puzzleTypeText;
    Ref<engine::Node> limitedObj; ///< Only while an event runs.
    // Takes the place of iconBase for a stage that names a title icon file.
    Ref<engine::Image> puzzleTitleIcon;
    Ref<engine::Graphic> iconBase;
    Ref<engine::Image> icon;
    std::vector<Own<engine::Sprite>> icons; ///< Any stage; sun, moon, star; a department; then the shops.
    LatePicture picture;
};

class ItemGetRouteSceneModel : public Model
{
public:
    Delegate<void()> OpenView;

    void Initialize() override {}
    // Returns without waiting for the server. The base AfterBind isn't called here but inside
    // Start, after the answer.
    void AfterBind() override { Begin(Start()); }
    void OpenPuzzleStage(PuzzleMapId map, PuzzleStageNo no, PuzzleType type);
    void OpenExchangeShopScene(ExchangeCategoryCode category, ExchangeId exchange);
    void OpenPuzzleTerminal(CharacterId character);
    // For a touch, where nobody waits for the end. Start awaits Leave itself when its request
    // fails.
    void Close() { Leave().Forget(); }

private:
    Task<> Start();
    Task<> Leave();

    Inject<IApiManager> apiManager;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class ItemGetRouteSceneView : public PopUpBase
{
    COMPONENT(ItemGetRouteSceneView)

public:
    Delegate<void(PuzzleMapId, PuzzleStageNo, PuzzleType)> OpenPuzzleStageAction;
    Delegate<void(ExchangeCategoryCode, ExchangeId)> OpenExchangeShopSceneAction;
    Delegate<void(CharacterId)> OpenPuzzleTerminalAction;
    Delegate<void()> OnClose;

    void Initialize() override;
    void OpenView() { Open().Forget(); }
    // Initialize gives this same method to the close button, so both ways out behave alike.
    void CurtainCallBack() override { OnClose(); }
    /// The player has come back from where he was sent.
    void Refresh() override;

private:
    ItemGetRouteSceneDataPack& Pack() { return sceneDataPack->GetData<ItemGetRouteSceneDataPack>(); }
    Task<> Open();
    Task<> LoadRoutes();
    // Gives the number of routes in the group. LoadRoutes adds the two counts and shows noRoute
    // when the sum is 0.
    Task<int> AddGroup(IItemUtil::Routes routes, int textId);
    void GoTo(const RouteItemData& entry);
    void TellLocked();

    Inject<IItemUtil> itemUtil;
    Inject<ITextUtil> textUtil;
    Inject<IGameManager> gameManager;
    Inject<AudioManager> audio;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<engine::Node> groupTemplate;
    Ref<engine::Node> rowTemplate;
    Ref<engine::Node> noRoute;
    Ref<MainButton> closeBtn;
    // Kept in sceneDataPack and not in a field of the view. It begins as false, so a return from
    // anything but a shop starts the home music.
    struct Visit
    {
        bool isOfShop = false;
    };
};

class ItemGetRouteScenePresenter : public Presenter<ItemGetRouteSceneView, ItemGetRouteSceneModel>
{
public:
    explicit ItemGetRouteScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OpenView = Bind(view, &ItemGetRouteSceneView::OpenView); }
    void BindToView() override;
};

class ItemGetRouteSceneLifeTimeScope
    : public MVPLifetimeScope<ItemGetRouteScenePresenter, ItemGetRouteSceneModel, ItemGetRouteSceneView>
{
    COMPONENT(ItemGetRouteSceneLifeTimeScope)
};

} // namespace k7n::Item
