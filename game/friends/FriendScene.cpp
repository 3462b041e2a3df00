/*
 * Runs the friend screen as model, view and presenter. The model keeps the chosen list, sort type
 * and order in Pack(), and every change of these ends in Sort, which hands the view a freshly
 * sorted list. Model and view do not know each other: they call delegates that the presenter ties
 * together, so the bindings must stand before Start makes its first calls. Following somebody
 * blocks touches in the view until the model reports the outcome through OnChangeContentState.
 */
#include "game/friends/FriendScene.h"

#include "client/frame/GameInfo.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/FriendPopUpSSWindow.h"
#include "client/user/ParamUtil.h"
#include "engine/anim/Tween.h"
#include "engine/ui/ScrollView.h"
#include "game/friends/FriendWindows.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::Friend {

REGISTER_COMPONENT(FriendSceneView, View, defaultCanvasFadeController, popUpContainer, labelReturnButton,
                   friendContentLoop, noFriendText, idSearchButton, sortFilterButton, reFriendButton,
                   reFriendBtnMask, listToggles, friendText, friendCountText, friendMostText, mascots)
REGISTER_COMPONENT(FriendSceneLifeTimeScope, MVPLifetimeScope)

void SortFriends(std::vector<Info>& friends, SortType type, bool isAscending)
{
    // The smallest key comes first, so rank and login are negated to put the highest and the
    // latest on top. Ranks 10 and 30 give -10 and -30, which places 30 first, and isAscending
    // turns that round. InaugurationDate is not negated and starts with the earliest. The rank is
    // widened before the minus, as an unsigned value would wrap.
    const auto key = [type, isAscending](const Info& info) {
        const std::int64_t value = type == SortType::Rank    ? -std::int64_t{info->Rank}
                                   : type == SortType::Login ? -info->LastLoginTime.ticks
                                                             : info->InaugurationDate.ticks;
        return isAscending ? -value : value;
    };
    // Stable, so friends with equal keys keep the order they were given in.
    std::ranges::stable_sort(friends, {}, key);
}

// The model

/// Whatever becomes of the request, the screen opens, with what is known.
Task<> FriendSceneModel::Start()
{
    // Reads the flag and sets it again in one go. ShowFriendProfile clears it, so coming back from
    // a profile skips one request, and the visit after that asks the server again.
    if (std::exchange(Pack().needRefresh, true))
        co_await gameInfo->Refresh({GameInfoCode::FriendInfo});
    OnShow();
    RefreshFriend();
    Model::AfterBind();
}

void FriendSceneModel::RefreshFriend()
{
    CountFriends();
    Sort(Pack().sortType);
}

void FriendSceneModel::CountFriends()
{
    const bool isFollower = Pack().state == FriendState::Follower;
    const MstConstant* constants =
        table->MstConstantTable->TryFindByConstantKey(SharedConstants::MstConstantDefaultKey);
    const MstRank* rank = table->MstRankTable->TryFindByRank(paramUtil->GetRank());
    // The two limits have different sources: followers are capped by a constant for everybody,
    // follows by the player's rank. A missing row counts as 0. The recommended list has no count
    // of its own and shows that of the follows.
    const std::uint32_t most =
        isFollower ? (constants ? constants->FollowerLimit : 0) : (rank ? rank->FollowLimit : 0);
    OnChangeFriendCount(
        Pack().state, friendUtil->GetFriends(isFollower ? FriendState::Follower : FriendState::Follow).size(),
        most);
}

void FriendSceneModel::Narrow(FriendState state)
{
    // Stored first, because both the count and the list are taken from the state in the pack.
    Pack().state = state;
    RefreshFriend();
}

void FriendSceneModel::Sort(SortType sortType)
{
    // Remembered in the pack so that a change of list or order keeps the sort type.
    Pack().sortType = sortType;
    // Sorted in a vector of its own, which is then moved to the view. The entries are shared
    // pointers, so the players themselves are not copied.
    std::vector<Info> friends = friendUtil->GetFriends(Pack().state);
    SortFriends(friends, sortType, Pack().isAscending);
    OnSortFriendList(std::move(friends), Pack());
}

void FriendSceneModel::ChangeOrder(bool isAscending)
{
    Pack().isAscending = isAscending;
    Sort(Pack().sortType);
}

Task<> FriendSceneModel::FetchFriends()
{
    const bool isDone = co_await gameInfo->Refresh({GameInfoCode::FriendInfo});
    // After a failure the old list stays as it is. OnRefreshed is called in both cases, so that
    // the view hears of the end even when nothing new came.
    if (isDone)
        RefreshFriend();
    OnRefreshed(isDone);
}

void FriendSceneModel::StartSelectSortType()
{
    // The sort window gets the current type along and is laid over this scene, which stays loaded.
    sceneLoader
        ->LoadSceneAsync("FriendSortScene", LoadSceneMode::Additive, FriendSortSceneDataPack{Pack().sortType})
        .Forget();
}

void FriendSceneModel::StartSearchId()
{
    sceneLoaderManager->OpenScene("FriendIdSearchScene", LoadSceneMode::Additive);
}

void FriendSceneModel::ShowFriendProfile(const Info& info)
{
    Pack().needRefresh = false; // On the way back.
    sceneLoaderManager->OpenFriendProfileScene(info);
}

void FriendSceneModel::Follow(const Info& info, bool isFollowing)
{
    // Both outcomes call OnChangeContentState, as that is what lifts the touch block in the view.
    // Drop it from the failure path and no further follow could be started from this screen.
    IFriendUtil::Options options{
        .successCallback =
            Bind(this,
                 [this, info, isFollowing] {
                     OnChangeContentState(info);
                     // Count and row are updated, but the list is not built anew. Somebody just
                     // unfollowed therefore keeps his row, and can be followed again, until the
                     // list is next refreshed or switched.
                     CountFriends();
                     OnShowPopUp(isFollowing ? FriendPopUpType::Follow : FriendPopUpType::UnFollow, info);
                 }),
        .failCallback =
            Bind(this, [this, info](std::optional<ErrorStatusCode>) { OnChangeContentState(info); })};
    (isFollowing ? friendUtil->FriendFollowAPI(info, std::move(options))
                 : friendUtil->FriendUnFollowAPI(info, std::move(options)))
        .Forget();
}

// The view

void FriendSceneView::Initialize()
{
    labelReturnButton->SetCallBack(Bind(this, [this] { LeaveScreen().Forget(); }));
    idSearchButton->OnClick.Set(Bind(this, [this] { OnClickIdSearchButton(); }));
    sortFilterButton->SetClickSE(CommonSE::Open);
    sortFilterButton->OnClick = Bind(this, [this] { OnClickSortButton(); });
    // The flag goes on to ChangeOrder, which takes it as isAscending. UpdateList sets the button
    // from the same value, so the two sides have to be changed together.
    sortFilterButton->OnDecsChange = Bind(this, [this](bool isDesc) { OnClickOrderButton(isDesc); });
    reFriendButton->OnClick.Set(Bind(this, [this] {
        // Hidden before the request goes out, so a second tap cannot send another one. CoolDown
        // shows it again.
        reFriendButton->HideButton();
        OnClickReFriendButton();
    }));
    reFriendBtnMask->SetFillAmount(0);
    for (std::size_t i = 0; i < listToggles.size(); ++i) {
        // The index is cast to a FriendState, so the toggles must be laid out in the order of that
        // enum.
        listToggles[i]->Onclick =
            Bind(this, [this, i](bool) { OnClickListButton(static_cast<FriendState>(i)); });
    }
    // The order is fixed by FriendContent::Init, which takes the profile action first, then
    // follow, then unfollow.
    friendContentLoop->Init({}, {Bind(this, [this](const Info& info) { OpenProfileAction(info); }),
                                 Bind(this, [this](const Info& info) { Follow(info, true); }),
                                 Bind(this, [this](const Info& info) { Follow(info, false); })});
}

void FriendSceneView::Show()
{
    defaultCanvasFadeController->Show().Forget();
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Friend, popUpContainer);
    ShowMascots().Forget();
}

/// Two who are glad about every friend.
Task<> FriendSceneView::ShowMascots()
{
    constexpr std::array names{"anzu_mini_1", "sora_mini_1"};
    // Stops at the shorter of the two lists, so a scene with fewer places shows fewer mascots.
    // They are loaded one after the other, and the token ends the work when the view goes away.
    for (std::size_t i = 0; i < std::min(names.size(), mascots.size()); ++i)
        co_await SkeletalManager::GenerateSkeletal(names[i], mascots[i], {}, 0.066F, "Default", 0,
                                                   "Idle_Loop", true, DestroyToken());
}

void FriendSceneView::UpdateList(std::vector<Info> friends, const FriendSceneDataPack& pack)
{
    // Indexed by the value of SortType, so the order here follows that enum and not the text ids.
    // A type without a caption makes at() throw.
    constexpr std::array captions{10900026, 10900028, 10900027};
    for (std::size_t i = 0; i < listToggles.size(); ++i)
        listToggles[i]->SetIsOn(i == static_cast<std::size_t>(pack.state));
    textUtil->SetLabelText(sortFilterButton->Text(), captions.at(static_cast<std::size_t>(pack.sortType)));
    sortFilterButton->SetDesc(pack.isAscending);
    reFriendButton->GetNode().SetActive(pack.state == FriendState::Recommended);
    // The moved list is empty afterwards, so this has to be asked before it is handed on.
    noFriendText->GetNode().SetActive(friends.empty());
    friendContentLoop->RefreshInfoList(std::move(friends));
}

void FriendSceneView::ShowFriendCount(FriendState state, std::size_t count, std::uint32_t most)
{
    textUtil->SetLabelText(friendText, state == FriendState::Follower ? 10900010 : 10900009);
    friendCountText->SetText(std::to_string(count));
    friendMostText->SetText("/" + std::to_string(most));
}

void FriendSceneView::Follow(const Info& info, bool isFollowing)
{
    // One request at a time: taps on any row's follow button are dropped while the block is held.
    if (touchBlock)
        return;
    touchBlock.emplace();
    FollowAction(info, isFollowing);
}

void FriendSceneView::ChangeContentState(const Info& info)
{
    friendContentLoop->ChangeContentState(*info);
    // The end of the block begun in Follow, after success and failure alike.
    touchBlock.reset();
}

void FriendSceneView::ShowPopUp(FriendPopUpType type, const Info& friendInfo)
{
    popUpContainer->CreatePopup<FriendPopUpSSWindow>()->Init(type, friendInfo);
}

/// Others can be asked for every five seconds.
Task<> FriendSceneView::CoolDown(bool isDone)
{
    constexpr float Seconds = 5;
    // Only a refresh that worked has to be waited out: the mask is filled and drains from 1 to 0
    // in five seconds before the button returns. After a failure the button is back at once for
    // another try.
    if (isDone) {
        PlaySE(CommonSE::Select);
        reFriendBtnMask->SetFillAmount(1);
        co_await engine::Tweens::Fill(reFriendBtnMask, 0, Seconds).Wait();
    }
    reFriendButton->ShowButton();
}

// The presenter

void FriendScenePresenter::BindToModel()
{
    // What the model reports, tied to what the view draws. The arguments are passed straight
    // through, so a changed signature on one side needs the same change on the other.
    model->OnSortFriendList = Bind(view, &FriendSceneView::UpdateList);
    model->OnChangeFriendCount = Bind(view, &FriendSceneView::ShowFriendCount);
    model->OnChangeContentState = Bind(view, &FriendSceneView::ChangeContentState);
    model->OnShowPopUp = Bind(view, &FriendSceneView::ShowPopUp);
    model->OnShow = Bind(view, &FriendSceneView::Show);
    model->OnRefreshed = Bind(view, &FriendSceneView::EndRefresh);
}

void FriendScenePresenter::BindToView()
{
    view->OnClickSortButton = Bind(model, &FriendSceneModel::StartSelectSortType);
    view->OnClickOrderButton = Bind(model, &FriendSceneModel::ChangeOrder);
    view->OnClickIdSearchButton = Bind(model, &FriendSceneModel::StartSearchId);
    view->OnClickReFriendButton = Bind(model, &FriendSceneModel::RefreshFriendList);
    view->OnClickListButton = Bind(model, &FriendSceneModel::Narrow);
    view->OpenProfileAction = Bind(model, &FriendSceneModel::ShowFriendProfile);
    // Goes through FollowAction and not directly from the row, since the view's own Follow takes
    // the touch block first.
    view->FollowAction = Bind(model, &FriendSceneModel::Follow);
}

} // namespace k7n::Friend
