/*
 * Declares the sort, search and follow windows, which share a base that opens them as screens and
 * lets their curtain close them. Each has a model, a view, a presenter and a scope. The presenter
 * joins the delegates of one side to the methods of the other, and the model fires its first
 * delegate as soon as it is bound. The follow model keeps its state in the scene's pack, which it
 * may rewrite on opening, and lets one request run at a time.
 */
#pragma once

#include "client/frame/packs/Social.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"
#include "engine/ui/InputField.h"
#include "game/friends/FriendContent.h"

#include <optional>

namespace k7n {
class IApiManager;
class SceneLoaderManager;
} // namespace k7n

/// The windows that lie on lists of friends and on profiles.
namespace k7n::Friend {

/// A window that is a screen.
class FriendWindow : public PopUpBase
{
    COMPONENT_BASE(FriendWindow)

public:
    void AfterBind() override { Begin(OpenWindow()); }
    // The cancel buttons of the sort and search windows are bound to this as well. The follow
    // window overrides it.
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    Inject<ITextUtil> textUtil;
    // The field bears the name of its type, so inside the class the type must be written with its
    // namespace.
    Ref<k7n::PopUpContainer> PopUpContainer;
};

// The order of the list

struct FriendSortSceneDataPack
{
    // If the opener sets nothing, this is the zero value, which lights the first toggle.
    SortType initialSortType{};
};
class FriendSortSceneModel : public Model
{
public:
    Delegate<void(SortType)> OnSetInitialSortType;
    void Initialize() override {}
    void AfterBind() override;
    // Just passes the order to the list below; closing the window is left to the view.
    void StartSort(SortType sortType);
};
class FriendSortSceneView : public FriendWindow
{
    COMPONENT(FriendSortSceneView)

public:
    Delegate<void(SortType)> onClickOkButton;
    void Initialize() override;
    void SetInitialSortType(SortType sortType);

private:
    std::vector<Ref<SimpleToggle>> toggles; ///< In the order of `SortType`.
    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
    // What OK sends. SetInitialSortType changes it together with the toggles, so the two agree.
    SortType chosen{};
};
class FriendSortScenePresenter : public Presenter<FriendSortSceneView, FriendSortSceneModel>
{
public:
    explicit FriendSortScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnSetInitialSortType = Bind(view, &FriendSortSceneView::SetInitialSortType);
    }
    void BindToView() override { view->onClickOkButton = Bind(model, &FriendSortSceneModel::StartSort); }
};
class FriendSortSceneLifeTimeScope
    : public MVPLifetimeScope<FriendSortScenePresenter, FriendSortSceneModel, FriendSortSceneView>
{
    COMPONENT(FriendSortSceneLifeTimeScope)
};

// Somebody by his number

class FriendIdSearchSceneModel : public Model
{
public:
    Delegate<void(std::string)> OnSetUserFriendId;
    void Initialize() override {}
    void AfterBind() override;
    // Starts the search and returns. The string moves into the task, which outlives this call.
    void Search(std::string id) { Run(std::move(id)).Forget(); }

private:
    Task<> Run(std::string id);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
};
class FriendIdSearchSceneView : public FriendWindow
{
    COMPONENT(FriendIdSearchSceneView)

public:
    // Called after the window has closed, with a number that isn't the player's own.
    Delegate<void(std::string)> searchAction;
    void Initialize() override;
    void SetUserFriendId(std::string friendId);

private:
    void TextLenghtCheck(const std::string& value);
    Task<> Submit();

    Ref<engine::InputField> idInput;
    Ref<MainButton> submitButton;
    Ref<MainButton> cancelButton;
    Ref<engine::Label> selfIdText;
    Ref<engine::Node> warningText;
    Ref<engine::Node> selfIdWarningText;
    // Empty until SetUserFriendId brings the number. Typed text is compared with it, so that
    // nobody searches for himself.
    std::string selfId;
};
class FriendIdSearchScenePresenter : public Presenter<FriendIdSearchSceneView, FriendIdSearchSceneModel>
{
public:
    explicit FriendIdSearchScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnSetUserFriendId = Bind(view, &FriendIdSearchSceneView::SetUserFriendId);
    }
    void BindToView() override { view->searchAction = Bind(model, &FriendIdSearchSceneModel::Search); }
};
class FriendIdSearchSceneLifeTimeScope
    : public MVPLifetimeScope<FriendIdSearchScenePresenter, FriendIdSearchSceneModel, FriendIdSearchSceneView>
{
    COMPONENT(FriendIdSearchSceneLifeTimeScope)
};

// Whether to follow somebody, or to let him follow no longer

/// Who is offered after a puzzle: each of them once, and only those whom the player doesn't follow.
std::vector<Info> WithoutFollowed(const std::vector<Info>& friends);

class FriendPopupSceneModel : public Model
{
public:
    // Fires on opening even when nobody is in the list, because the view must know the callback
    // and the open type in that case, too.
    Delegate<void(const FriendPopupSceneDataPack&)> OnInit;
    // isLast tells the view to hide its window and to leave once the result is closed.
    Delegate<void(FriendPopUpType, Info, bool isLast)> OnShowPopUp;
    Delegate<void(const Info&)> OnRefresh; ///< The relation of one of several.
    // Fires after OnInit when the list is empty, whether it came so or was emptied by the filter.
    Delegate<void()> OnNobody;

    void Initialize() override {}
    void AfterBind() override;
    // Asks for the first person in the pack, so the list must not be empty. The pack's type
    // decides between removing a follower and following.
    void Confirm();
    void ShowProfile(const Info& info);
    void Follow(const Info& info, bool isFollowing) { Change(info, isFollowing).Forget(); }

private:
    Task<> Remove(Info info);
    Task<> Change(Info info, bool isFollowing);
    // A reference: AfterBind replaces the list and the type in the pack itself, and later calls
    // see the change.
    FriendPopupSceneDataPack& Pack() { return sceneDataPack->GetData<FriendPopupSceneDataPack>(); }
    Inject<IFriendUtil> friendUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Shared by Remove and Change, so that neither starts while the other waits for the server.
    bool isAsking = false;
};
class FriendPopupSceneView : public FriendWindow
{
    COMPONENT(FriendPopupSceneView)

public:
    Delegate<void()> ConfirmAction;
    Delegate<void(const Info&)> OpenProfileAction;
    Delegate<void(const Info&, bool isFollowing)> FollowAction;

    void Initialize() override;
    void CurtainCallBack() override;
    void Init(const FriendPopupSceneDataPack& pack);
    void ShowPopUp(FriendPopUpType type, Info info, bool isLast);
    // Redraws a row of the list; the single entry isn't touched, even when it is the one shown.
    void ChangeContentState(const Info& info) { friendPopupContentLoop->ChangeContentState(*info); }
    /// Nobody is left to ask about.
    void Skip();

private:
    void InitSingle(const FriendPopupSceneDataPack& pack);
    void InitRemoval(const FriendPopupSceneDataPack& pack);
    void InitList(const FriendPopupSceneDataPack& pack);
    // Means something only after Init has stored openType. Before that it compares the zero value.
    bool IsPuzzle() const { return openType == FriendOpenType::Puzzle; }

    Ref<engine::Label> titleText;
    Ref<engine::Node> window;
    Ref<engine::Node> fans; ///< Who is glad about those that have helped.
    Ref<FriendContent> friendContent;
    Ref<engine::Label> mainText;
    Ref<engine::Label> alertText;
    Ref<FriendContentLoop> friendPopupContentLoop;
    Ref<MainButton> leftButton;
    Ref<MainButton> rightButton;
    FriendOpenType openType{};
    // Stored by Init and passed to Leave when the screen ends by a last result or for want of
    // people. The left button passes it only after a puzzle.
    Delegate<void()> _closeCallback;
};
class FriendPopupScenePresenter : public Presenter<FriendPopupSceneView, FriendPopupSceneModel>
{
public:
    explicit FriendPopupScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};
class FriendPopupSceneLifeTimeScope
    : public MVPLifetimeScope<FriendPopupScenePresenter, FriendPopupSceneModel, FriendPopupSceneView>
{
    COMPONENT(FriendPopupSceneLifeTimeScope)
};

} // namespace k7n::Friend
