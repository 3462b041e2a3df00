/*
 * Implements three windows: one picks the order of the list, one finds a player by number, and one
 * asks about following or removing somebody. When a window opens, its model passes the starting
 * data to the view through delegates, so the presenter must have connected them before that. Taps
 * go the other way, from view to model. The sort and search windows bring their result to the list
 * beneath, while the follow window sends the request itself, shows the result in a pop-up and
 * leaves after the last one.
 */
#include "game/friends/FriendWindows.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/FriendPopUpSSWindow.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "engine/scene/Scene.h"
#include "game/friends/FriendScene.h"
#include "schema/messages/Profile.h"

#include <algorithm>

namespace k7n::Friend {

COMPONENT_FIELDS(FriendWindow, PopUpBase, PopUpContainer)
REGISTER_COMPONENT(FriendSortSceneView, FriendWindow, toggles, cancelButton, okButton)
REGISTER_COMPONENT(FriendSortSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(FriendIdSearchSceneView, FriendWindow, idInput, submitButton, cancelButton, selfIdText,
                   warningText, selfIdWarningText)
REGISTER_COMPONENT(FriendIdSearchSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(FriendPopupSceneView, FriendWindow, titleText, window, fans, friendContent, mainText,
                   alertText, friendPopupContentLoop, leftButton, rightButton)
REGISTER_COMPONENT(FriendPopupSceneLifeTimeScope, MVPLifetimeScope)

// The order of the list

void FriendSortSceneModel::AfterBind()
{
    // The view sets both the toggles and its chosen value from this, so pressing OK without
    // touching a toggle sends the same order back.
    OnSetInitialSortType(sceneDataPack->GetData<FriendSortSceneDataPack>().initialSortType);
    Model::AfterBind();
}

void FriendSortSceneModel::StartSort(SortType sortType)
{
    // If the screen below is gone or is no friend list, the cast gives null and the choice is
    // dropped.
    if (auto* list = dynamic_cast<IFriendScenePresenter*>(ScreenBelow().Get()))
        list->OnCloseSort(sortType);
}

void FriendSortSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<FriendSortSceneView>();
    for (std::size_t i = 0; i < toggles.size(); ++i) {
        // The index itself becomes the SortType, so the toggles must stand in the order of the
        // enum. The bool is ignored: tapping the toggle that is already on keeps it on.
        toggles[i]->Onclick = Bind(this, [this, i](bool) { SetInitialSortType(static_cast<SortType>(i)); });
    }
    cancelButton->OnClick.Set(Bind(this, &FriendSortSceneView::CurtainCallBack));
    okButton->OnClick.Set(Bind(this, [this] {
        // The choice goes out before the window closes, because StartSort looks for the list with
        // ScreenBelow while this window still lies on it.
        onClickOkButton(chosen);
        CurtainCallBack();
    }));
}

void FriendSortSceneView::SetInitialSortType(SortType sortType)
{
    chosen = sortType;
    // Goes through the whole row, so that the chosen toggle is lit and the others are put out.
    for (std::size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->SetIsOn(i == static_cast<std::size_t>(chosen));
}

// Somebody by his number

void FriendIdSearchSceneModel::AfterBind()
{
    OnSetUserFriendId(userData->ProfileInfo->FriendNo);
    Model::AfterBind();
}

/// The list tells what has come of it; the window has closed by then.
Task<> FriendIdSearchSceneModel::Run(std::string id)
{
    const auto call = engine::New<FriendSearchAPI>(FriendSearchInParam{.FriendNo = std::move(id)});
    const ApiResult result = co_await apiManager->Send(call, {.ignoreErrorPopUp = true});
    // What is needed later is copied into locals before the screen is left, because this model may
    // be gone afterwards. Below LeaveScreen no member may be touched.
    const Ref<IPresenter> below = ScreenBelow();
    const Ref<ISceneLoader> screens = sceneLoader.Get();
    SceneLoaderManager& openings = *sceneLoaderManager;
    const bool hasLeft = co_await LeaveScreen();
    auto* list = dynamic_cast<IFriendScenePresenter*>(below.Get());
    // A failure with a status goes on from here and ends in the pop-up for nobody found. One
    // without a status ends in silence, as does a window that didn't close or one with no friend
    // list beneath it.
    if (!hasLeft || !list || (!result && !result.status))
        co_return; // The player has been told that there was no answer.
    // The answer's fields are read only after a success. A record without a number or a name
    // counts as nobody, just like a missing one.
    const Info found = result ? call->outParam.FriendInfo : nullptr;
    if (!found || found->FriendNo.empty() || found->UserName.empty())
        list->ShowPopUp(FriendPopUpType::Text, {});
    else // The player may look at the profile first. On the way back, the list is another one.
        openings.OpenFriendPopupScene(FriendPopUpType::FollowConfirmation, {found}, Lasting([screens] {
                                          // Searches again when the callback runs instead of
                                          // keeping the old pointer, and does nothing if no list
                                          // is open.
                                          if (auto* open = screens->FindScreen<IFriendScenePresenter>())
                                              open->RefreshFriend();
                                      }),
                                      FriendOpenType::Friend);
}

void FriendIdSearchSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<FriendIdSearchSceneView>();
    // Hidden from the start; TextLenghtCheck shows it once a whole number of somebody else is
    // typed.
    submitButton->HideButton();
    cancelButton->OnClick.Set(Bind(this, &FriendIdSearchSceneView::CurtainCallBack));
    submitButton->OnClick.Set(Bind(this, [this] { Submit().Forget(); }));
    idInput->onValueChanged.Set(Bind(this, &FriendIdSearchSceneView::TextLenghtCheck));
}

void FriendIdSearchSceneView::SetUserFriendId(std::string friendId)
{
    const StringReplaceParam id[] = {{"<val>", friendId}};
    // The label comes before the move below, which leaves friendId without its text.
    textUtil->SetLabelText(selfIdText, 10900013, id);
    selfId = std::move(friendId);
    // The field may already hold text, which has to be judged again now that the player's own
    // number is known.
    TextLenghtCheck(idInput->Text());
}

void FriendIdSearchSceneView::TextLenghtCheck(const std::string& value)
{
    const std::string id = Util::TypedId(value);
    const bool isOwn = id == selfId;
    // The number must fill the field exactly. With a limit of 9, eight characters keep the button
    // hidden, and nine show it unless they are the player's own number.
    const bool isWhole = Util::TextLength(id) == static_cast<std::size_t>(idInput->CharacterLimit());
    isWhole && !isOwn ? submitButton->ShowButton() : submitButton->HideButton();
    // One of the two hints is visible at a time. The general one stays even when the number is
    // whole.
    selfIdWarningText->SetActive(isOwn);
    warningText->SetActive(!isOwn);
}

Task<> FriendIdSearchSceneView::Submit()
{
    // TypedId is applied here as in the check, so both compare the same form of the text. The
    // length isn't tested again, since the button is shown only for a whole number.
    const std::string id = Util::TypedId(idInput->Text());
    // IsLeaving stops a second tap that comes while the window is closing.
    if (id == selfId || IsLeaving())
        co_return;
    co_await RootCloseWindow();
    searchAction(id);
}

// Whether to follow somebody, or to let him follow no longer

std::vector<Info> WithoutFollowed(const std::vector<Info>& friends)
{
    // Compares by FriendNo and keeps the first of equals in its old place. From guest A, followed
    // B, A again and follower C, what remains is A and C.
    std::vector<Info> others;
    for (const Info& info : friends) {
        const bool isThere =
            std::ranges::any_of(others, [&](const Info& other) { return other->FriendNo == info->FriendNo; });
        const bool canBeFollowed =
            info->FriendStatus == FriendStatus::Guest || info->FriendStatus == FriendStatus::Follower;
        if (canBeFollowed && !isThere)
            others.push_back(info);
    }
    return others;
}

void FriendPopupSceneModel::AfterBind()
{
    FriendPopupSceneDataPack& pack = Pack();
    // Several people are filtered first, and the type follows from how many are left. Three with
    // one already followed become a list of two; with two followed, one is left and gets the plain
    // question; with three followed, nobody is left. A single person isn't filtered, so one who is
    // already followed still appears, and InitSingle hides the right button.
    if (pack.popUpType == FriendPopUpType::FollowConfirmation && pack.friendInfoList.size() > 1) {
        pack.friendInfoList = WithoutFollowed(pack.friendInfoList);
        if (pack.friendInfoList.size() > 1)
            pack.popUpType = FriendPopUpType::MultiFollowConfirmation;
    }
    // The pack is a reference, so Confirm and Change later read the filtered list and the new
    // type.
    OnInit(pack);
    Model::AfterBind();
    // Comes after OnInit, because Skip hands on the closing callback that Init has stored.
    if (pack.friendInfoList.empty())
        OnNobody();
}

void FriendPopupSceneModel::Confirm()
{
    // front() needs somebody in the list. With nobody left, the view hides its window and leaves
    // instead of asking.
    const Info info = Pack().friendInfoList.front();
    const bool isRemoval = Pack().popUpType == FriendPopUpType::FollowerUnfollowConfirmation;
    (isRemoval ? Remove(info) : Change(info, true)).Forget();
}

Task<> FriendPopupSceneModel::Remove(Info info)
{
    // Takes the flag that Change uses, too, so a second tap returns at once while a request is
    // still waiting for its answer.
    const engine::Once turn(isAsking);
    if (!turn)
        co_return;
    // Only a success shows the result and ends the screen. After a failure the window stays as it
    // is.
    co_await friendUtil->FriendFollowerUnFollowAPI(
        info->FriendNo, {.successCallback = Bind(this, [this, info] {
                             OnShowPopUp(FriendPopUpType::FollowerUnfollow, info, true);
                         })});
}

Task<> FriendPopupSceneModel::Change(Info info, bool isFollowing)
{
    const engine::Once turn(isAsking);
    if (!turn)
        co_return;
    // With a single question the result ends the screen. In a list the window must stay for the
    // other rows.
    const bool isLast = Pack().popUpType == FriendPopUpType::FollowConfirmation;
    IFriendUtil::Options options{.successCallback = Bind(this,
                                                         [this, info, isFollowing, isLast] {
                                                             OnShowPopUp(isFollowing
                                                                             ? FriendPopUpType::Follow
                                                                             : FriendPopUpType::UnFollow,
                                                                         info, isLast);
                                                         }),
                                 // The play that led here may have begun yesterday.
                                 .postWithoutDateChangeCheck = Pack().openType == FriendOpenType::Puzzle};
    // Only the chosen branch is evaluated, so options is moved once.
    co_await (isFollowing ? friendUtil->FriendFollowAPI(info, std::move(options))
                          : friendUtil->FriendUnFollowAPI(info, std::move(options)));
    // Reached after a failure as well, because the call then ends normally. The record still has
    // its old state, and the row is drawn from that.
    OnRefresh(info);
}

void FriendPopupSceneModel::ShowProfile(const Info& info)
{
    sceneLoaderManager->OpenFriendProfileScene(info);
}

void FriendPopupSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<FriendPopupSceneView>();
    // A puzzle isn't left for a profile, and who lets a follower go has come from there.
    const auto& pack = sceneDataPack->GetData<FriendPopupSceneDataPack>();
    // Stays empty after a puzzle and for a removal; otherwise a tap leads to the profile.
    Delegate<void(const Info&)> openProfile;
    if (pack.openType != FriendOpenType::Puzzle &&
        pack.popUpType != FriendPopUpType::FollowerUnfollowConfirmation)
        openProfile = Bind(this, [this](const Info& info) { OpenProfileAction(info); });
    // The lambdas read the view's delegates at the moment of the tap, so the presenter need not
    // have filled them yet. The single entry and the list share the same actions.
    const FriendContent::Callbacks actions{
        openProfile, Bind(this, [this](const Info& info) { FollowAction(info, true); }),
        Bind(this, [this](const Info& info) { FollowAction(info, false); })};
    friendContent->Init(actions);
    friendPopupContentLoop->Init({}, actions);
    // Whether this is a puzzle is asked at the tap, since Init stores openType and the callback
    // only later. Outside a puzzle the left button leaves without the callback.
    leftButton->OnClick.Set(
        Bind(this, [this] { Leave(IsPuzzle() ? _closeCallback : Delegate<void()>()).Forget(); }));
    rightButton->OnClick.Set(Bind(this, [this] { ConfirmAction(); }));
}

void FriendPopupSceneView::Init(const FriendPopupSceneDataPack& pack)
{
    // Both are stored before the early return below: IsPuzzle reads openType, and Skip needs the
    // callback even when the list is empty.
    openType = pack.openType;
    _closeCallback = pack.CloseCallback;
    fans->SetActive(IsPuzzle());
    if (pack.friendInfoList.empty())
        return;
    const bool isList = pack.popUpType == FriendPopUpType::MultiFollowConfirmation;
    // Either the single entry or the list is visible. The two texts are put out here, and
    // InitRemoval alone lights them again.
    friendContent->GetNode().SetActive(!isList);
    friendPopupContentLoop->GetNode().SetActive(isList);
    mainText->GetNode().SetActive(false);
    alertText->GetNode().SetActive(false);
    if (isList)
        InitList(pack);
    else if (pack.popUpType == FriendPopUpType::FollowerUnfollowConfirmation)
        InitRemoval(pack);
    else
        InitSingle(pack);
}

void FriendPopupSceneView::InitSingle(const FriendPopupSceneDataPack& pack)
{
    constexpr float HeightOfOneRow = 480;
    const Info& info = pack.friendInfoList.front();
    textUtil->SetLabelText(titleText, IsPuzzle() ? 10900048 : 10900012);
    textUtil->SetMainButtonText(leftButton.Get(), 10900018);
    textUtil->SetMainButtonText(rightButton.Get(), 10900019);
    // Nothing is left to confirm for somebody already followed, so just the left button remains.
    rightButton->GetNode().SetActive(!IsFollowed(*info));
    friendContent->ShowData(info);
    window->Parent()->SetHeight(HeightOfOneRow);
}

void FriendPopupSceneView::InitRemoval(const FriendPopupSceneDataPack& pack)
{
    const Info& info = pack.friendInfoList.front();
    const StringReplaceParam name[] = {{"<val>", AsPlainText(info->UserName)}};
    textUtil->SetLabelText(titleText, 10900025);
    textUtil->SetLabelText(mainText, 10900022, name);
    mainText->GetNode().SetActive(true);
    alertText->GetNode().SetActive(true);
    textUtil->SetMainButtonText(leftButton.Get(), 10900020);
    textUtil->SetMainButtonText(rightButton.Get(), 10900024);
    friendContent->ShowData(info);
}

void FriendPopupSceneView::InitList(const FriendPopupSceneDataPack& pack)
{
    textUtil->SetLabelText(titleText, 10900048);
    textUtil->SetMainButtonText(leftButton.Get(), 10900018);
    // The rows carry their own follow actions, so there is no common confirmation.
    rightButton->GetNode().SetActive(false);
    friendPopupContentLoop->RefreshInfoList(pack.friendInfoList);
}

/// After a puzzle, only a button leads on.
void FriendPopupSceneView::CurtainCallBack()
{
    if (!IsPuzzle())
        Leave().Forget();
}

void FriendPopupSceneView::Skip()
{
    // Hides the empty window and leaves with the same callback as after a last result, so whoever
    // opened the screen goes on as usual.
    window->SetActive(false);
    Leave(_closeCallback).Forget();
}

/// The last result ends the screen, too.
void FriendPopupSceneView::ShowPopUp(FriendPopUpType type, Info info, bool isLast)
{
    if (isLast)
        window->SetActive(false);
    // Closing the last result leaves the screen and passes the callback on. An earlier one gets an
    // empty delegate, and the list beneath can be used again.
    PopUpContainer->CreatePopup<FriendPopUpSSWindow>()->Init(
        type, info,
        isLast ? Delegate<void()>(Bind(this, [this] { Leave(_closeCallback).Forget(); }))
               : Delegate<void()>());
}

void FriendPopupScenePresenter::BindToModel()
{
    // These must be set before the model's AfterBind, which fires OnInit at once and OnNobody
    // right after it when the list is empty.
    model->OnInit = Bind(view, &FriendPopupSceneView::Init);
    model->OnShowPopUp = Bind(view, &FriendPopupSceneView::ShowPopUp);
    model->OnRefresh = Bind(view, &FriendPopupSceneView::ChangeContentState);
    model->OnNobody = Bind(view, &FriendPopupSceneView::Skip);
}

void FriendPopupScenePresenter::BindToView()
{
    // Confirm serves the right button and acts on the first person in the pack, while Follow
    // serves the buttons in the entries and gets its person from them.
    view->ConfirmAction = Bind(model, &FriendPopupSceneModel::Confirm);
    view->OpenProfileAction = Bind(model, &FriendPopupSceneModel::ShowProfile);
    view->FollowAction = Bind(model, &FriendPopupSceneModel::Follow);
}

} // namespace k7n::Friend
