/*
 * Declares the screen with the player's lists of friends, split into a model, a view and a
 * presenter that joins them. The view turns clicks into delegate calls, and the model answers
 * through delegates of its own with a list, a count or a pop-up, so neither names the other.
 * Windows that lie on the screen come back to it through a small interface, which they find by
 * dynamic_cast or by a search among the open screens.
 */
#pragma once

#include "client/frame/packs/Social.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TouchBlock.h"
#include "game/friends/FriendContent.h"

#include <optional>

namespace k7n {
class IGameInfo;
class IParamUtil;
class ISceneLoader;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Whom the player follows, who follows him, and whom he might follow.
namespace k7n::Friend {

/// For the screens that lie on the list.
class IFriendScenePresenter
{
public:
    virtual ~IFriendScenePresenter() = default;
    // The ID search hands this on inside a callback, which runs it on whichever list is open by
    // then.
    virtual void RefreshFriend() = 0;
    virtual void OnCloseSort(SortType sortType) = 0;
    // friendInfo can be null: a search that found nobody passes an empty one with
    // FriendPopUpType::Text, so look at the type before reading it.
    virtual void ShowPopUp(FriendPopUpType type, const Info& friendInfo) = 0;
};

/// By last login and rank the highest come first, by registration the earliest; ascending is the reverse.
/// Equals keep the order in which the server tells them.
void SortFriends(std::vector<Info>& friends, SortType type, bool isAscending);

class FriendSceneModel : public Model
{
public:
    // The vector is the receiver's own, but an Info points to its record, so a changed
    // FriendStatus shows through other copies of the Info as well.
    Delegate<void(std::vector<Info>, const FriendSceneDataPack&)> OnSortFriendList;
    Delegate<void(FriendState, std::size_t count, std::uint32_t most)> OnChangeFriendCount;
    Delegate<void(const Info&)> OnChangeContentState; ///< After a follow, whatever became of it.
    Delegate<void(FriendPopUpType, const Info&)> OnShowPopUp;
    Delegate<void()> OnShow;
    Delegate<void(bool isDone)> OnRefreshed;

    void Initialize() override {}
    void AfterBind() override { Begin(Start()); }
    void Narrow(FriendState state);
    void Sort(SortType sortType);
    void ChangeOrder(bool isAscending);
    void RefreshFriend();
    /// Gets others from the server.
    void RefreshFriendList() { FetchFriends().Forget(); }
    void StartSelectSortType();
    void StartSearchId();
    void ShowFriendProfile(const Info& info);
    void Follow(const Info& info, bool isFollowing);

private:
    // Returns a reference into the scene's pack, so what the model changes through it stays there.
    FriendSceneDataPack& Pack() { return sceneDataPack->GetData<FriendSceneDataPack>(); }
    Task<> Start();
    Task<> FetchFriends();
    void CountFriends();

    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<IFriendUtil> friendUtil;
    Inject<IGameInfo> gameInfo;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;
};

class FriendSceneView : public View
{
    COMPONENT(FriendSceneView)

public:
    Delegate<void()> OnClickSortButton;
    Delegate<void(bool)> OnClickOrderButton;
    Delegate<void()> OnClickIdSearchButton;
    Delegate<void()> OnClickReFriendButton;
    Delegate<void(FriendState)> OnClickListButton;
    Delegate<void(const Info&)> OpenProfileAction;
    Delegate<void(const Info&, bool isFollowing)> FollowAction;

    void Initialize() override;
    void Show();
    void UpdateList(std::vector<Info> friends, const FriendSceneDataPack& pack);
    void ShowFriendCount(FriendState state, std::size_t count, std::uint32_t most);
    void ChangeContentState(const Info& info);
    void ShowPopUp(FriendPopUpType type, const Info& friendInfo);
    // Starts the cool-down and returns at once, without waiting for it to end.
    void EndRefresh(bool isDone) { CoolDown(isDone).Forget(); }

private:
    Task<> CoolDown(bool isDone);
    void Follow(const Info& info, bool isFollowing);
    Task<> ShowMascots();

    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<FriendContentLoop> friendContentLoop;
    Ref<engine::Label> noFriendText;
    Ref<MainButton> idSearchButton;
    Ref<MainSortFilterButton> sortFilterButton;
    Ref<MainButton> reFriendButton;
    Ref<engine::Image> reFriendBtnMask;
    std::vector<Ref<SimpleToggle>> listToggles; ///< In the order of `FriendState`.
    Ref<engine::Label> friendText;
    Ref<engine::Label> friendCountText;
    Ref<engine::Label> friendMostText;
    std::vector<Ref<engine::Node>> mascots;

    // It is optional so that a hold can begin and end while the view lives. One that is still held
    // goes when the view is destroyed.
    std::optional<TouchBlock::Hold> touchBlock; ///< While the server thinks about a follow.
};

// Both bases are needed: the first ties model and view together, the second is what the sort and
// search windows look for. Without it their casts would give null and their answers would be
// dropped in silence.
class FriendScenePresenter : public Presenter<FriendSceneView, FriendSceneModel>, public IFriendScenePresenter
{
public:
    explicit FriendScenePresenter(Container& scope) : Presenter(scope) {}
    // Refreshing and sorting work on data and go to the model; a pop-up is only shown and goes
    // straight to the view.
    void RefreshFriend() override { model->RefreshFriend(); }
    void OnCloseSort(SortType sortType) override { model->Sort(sortType); }
    void ShowPopUp(FriendPopUpType type, const Info& friendInfo) override
    {
        view->ShowPopUp(type, friendInfo);
    }

protected:
    void BindToModel() override;
    void BindToView() override;
};
class FriendSceneLifeTimeScope
    : public MVPLifetimeScope<FriendScenePresenter, FriendSceneModel, FriendSceneView>
{
    COMPONENT(FriendSceneLifeTimeScope)
};

} // namespace k7n::Friend
