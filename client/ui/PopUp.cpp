/*
 * Runs a scene's stack of pop-ups, from making them in frames of their own to deleting them. The
 * list runs from bottom to top and may hold empty entries, which the lookups skip. A new pop-up
 * lies there unopened; OpenWindow marks it as opened, closes the one below if that one wishes it,
 * and starts the window's animation. Leave ends in Delete, which closes the window, takes the
 * entry off the list and may reopen the one below. MakeRoom lets the whole stack step aside for
 * another screen, and ComeBack brings it back. Container and frame must be set before OpenWindow.
 */
#include "client/ui/PopUp.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/RenderFeatureManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/Window.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace k7n {

using engine::Node;

COMPONENT_FIELDS(PopUpBase, View, mainWindow, curtain, curtainOption, canvas, isRootPopUp,
                 isCloseAtCreateNewPopUp)
REGISTER_COMPONENT(PopUpContainer, Component, popUpFramePrefab, popUpObjList)

namespace {

/// The template file of a class: "ShopPopUp" or "shopPopUp"; empty if there is none.
std::string TemplateOf(std::string_view typeName)
{
    std::string name(typeName);
    if (engine::HasTemplate(name))
        return name;
    // The cast keeps tolower defined for bytes above 127. With an empty name, name[0] is the
    // terminator, and a zero is written back.
    name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
    return engine::HasTemplate(name) ? name : std::string();
}

/// The second half of a double click belongs to what was there before.
Task<> Rest(Ref<MainButton> curtain)
{
    auto* touches = curtain->GetNode().GetOrAdd<engine::CanvasGroup>();
    touches->SetInteractable(false);
    // The constant is in seconds, the delay in milliseconds: 0.3 would give 300. The token ends
    // the wait when the group is destroyed, so nothing is touched afterwards.
    co_await engine::DelayUnscaled(static_cast<int>(TouchBlock::LongestDoubleClick * 1000),
                                   touches->DestroyToken());
    touches->SetInteractable(true);
}

} // namespace

// PopUpBase

void PopUpBase::SetUp(WindowBase* window, MainButton* curtainButton)
{
    mainWindow = window;
    curtain = curtainButton;
    Initialize();
}

void PopUpBase::Initialize()
{
    if (curtain)
        curtain->OnClick.Set(Bind(this, &PopUpBase::OnClickCurtain));
}

void PopUpBase::SetPopUpContainer(PopUpContainer* value)
{
    controller = value;
}
engine::Canvas* PopUpBase::GetCanvas() const
{
    // The pop-up's own canvas goes first, then the frame's; null when it has neither.
    return canvas ? canvas.Get() : GetPopUpFrame() ? GetPopUpFrame()->GetCanvas() : nullptr;
}
PopUpFrame* PopUpBase::GetPopUpFrame() const
{
    return frame;
}
void PopUpBase::SetPopUpFrame(PopUpFrame* value)
{
    frame = value;
}

void PopUpBase::OnDestroy()
{
    // The list of overlays is static and outlives the scene. Without this, a destroyed pop-up
    // would stay on it and keep the blur on.
    PopUpContainer::SetOverlay(this, false);
}

/// The curtain answers one tap in the pop-up's life.
void PopUpBase::OnClickCurtain()
{
    // The exchange leaves None on the button, so a later tap finds no sound there; the tap that
    // counts plays it below.
    const CommonSE sound = std::exchange(curtain->clickSE, CommonSE::None);
    if (std::exchange(wasClickCurtain, true))
        return;
    PlaySE(sound);
    curtain->OnClick.Clear();
    RunCurtainAction().Forget();
}

Task<> PopUpBase::RunCurtainAction()
{
    // CallBackAndReturnScene sets both flags, and the callback then comes after the screen has
    // left. None sets neither: the tap is used up without effect.
    const bool returns =
        curtainOption == CurtainOption::ReturnScene || curtainOption == CurtainOption::CallBackAndReturnScene;
    const bool calls =
        curtainOption == CurtainOption::CallBack || curtainOption == CurtainOption::CallBackAndReturnScene;
    if (returns)
        co_await LeaveScreen();
    if (calls)
        CurtainCallBack();
}

Task<> PopUpBase::OpenWindow(Signal utcs)
{
    if (!GetController() || !GetPopUpFrame())
        throw std::logic_error(std::string(TypeName()) + " can't open: no stack has made it");
    // Set even if the window stays away for now: ApplyCurrentRootPopupBlur passes over pop-ups
    // that were never opened, and this one must be closed by it here and reopened by it in
    // ComeBack.
    hasOpened = true;
    if (isRootPopUp && IsHiding()) { // Both screens were loaded anew.
        ComeBackLater().Forget();
        co_return co_await GetController()->ApplyCurrentRootPopupBlur(false, false);
    }
    isShown = true;
    // This pop-up is already on the list, so the stack looks for the next opened one beneath it.
    GetController()->CloseBelow(*this);
    if (curtain)
        Rest(curtain.Get()).Forget();
    if (mainWindow)
        mainWindow->Finish(); // Else what belongs to its closing comes after what belongs to its opening.
    GetController()->CheckCameraStackOnOpen();
    if (rebuildData.IsOverlay)
        PopUpContainer::SetOverlay(this, true);
    GetPopUpFrame()->SetPopUpActive(true);
    // Opened hangs on the window's animation: without a main window, OpenCallBack is not called.
    if (mainWindow)
        co_await mainWindow->Open(Bind(this, [this, utcs] { Opened(utcs).Forget(); }), CommonSE::None);
}

Task<> PopUpBase::Opened(Signal utcs)
{
    // The caller's signal, if there is one, holds back both the callback and the mark that it is
    // open.
    if (utcs)
        co_await utcs->GetTask();
    OpenCallBack();
    rebuildData.IsOpened = true;
}

Task<> PopUpBase::CloseWindow(Signal utcs, bool isDelete, bool isActiveBlur)
{
    isShown = false;
    if (!mainWindow)
        return {};
    // The task given back is the window's own. Closed runs beside it, so waiting for this task
    // does not mean waiting for utcs.
    return mainWindow->Close(
        Bind(this, [this, utcs, isDelete, isActiveBlur] { Closed(utcs, isDelete, isActiveBlur).Forget(); }),
        CommonSE::None);
}

Task<> PopUpBase::Closed(Signal utcs, bool isDelete, bool isActiveBlur)
{
    if (utcs)
        co_await utcs->GetTask();
    CloseCallBack();
    rebuildData.IsOpened = false;
    PopUpContainer::SetOverlay(this, false);
    // A pop-up that is being deleted keeps its frame as it is, since Delete destroys that.
    // Otherwise isActiveBlur decides whether camera and canvas stay switched on.
    if (!isDelete && GetPopUpFrame())
        GetPopUpFrame()->SetPopUpActive(isActiveBlur);
}

Task<> PopUpBase::RootCloseWindow()
{
    // The blur is worked out without this pop-up's camera before the animation starts, so it goes
    // along with the window and not after it.
    if (GetController())
        GetController()->CheckCameraStackOnClose(this);
    if (!mainWindow)
        return {};
    return mainWindow->Close(Bind(this, [this] { CloseCallBack(); }), CommonSE::None);
}

bool PopUpBase::IsLeaving() const
{
    return isLeaving || (isRootPopUp && View::IsLeaving());
}

Task<bool> PopUpBase::Leave(Delegate<void()> next)
{
    if (isRootPopUp)
        co_return co_await LeaveScreen(std::move(next));
    if (std::exchange(isLeaving, true))
        co_return false;
    // Deleting destroys the frame and this pop-up with it. After that wait only locals such as
    // stack and next may be used, no fields.
    const Ref<PopUpContainer> stack = GetController();
    try {
        co_await BeforeLeaving();
    } catch (...) {
        isLeaving = false; // It is still there, and wants to be closed again.
        throw;
    }
    if (stack)
        co_await stack->DeletePopup(this);
    // Asked again after the wait: the reference has become empty if the screen went meanwhile.
    if (!stack)
        co_return false;
    next();
    co_return true;
}

Task<bool> PopUpBase::LeaveWithScreen(Delegate<void()> next)
{
    // Taken before Leave, after which this pop-up's fields may be gone. If Leave gives false, the
    // screen stays.
    const Ref<PopUpContainer> stack = GetController();
    co_return co_await Leave() && co_await HistoryManager::Leave(*stack, std::move(next));
}

// PopUpBase: making room

bool PopUpBase::IsHiding() const
{
    // A root pop-up with scene arguments reads the flag from there; the others, and a root without
    // arguments, use their own field.
    return isRootPopUp && sceneDataPack ? sceneDataPack->IsHiding : isHiding;
}

/// A window goes together with the screen on whose stack it lies.
void PopUpBase::SetHiding(bool value)
{
    isHiding = value;
    const PopUpBase* root = GetController()->Root();
    if (root && root->sceneDataPack)
        root->sceneDataPack->IsHiding = value;
}

bool PopUpBase::IsScreenInFront() const
{
    return HistoryManager::GetLastLoadedSceneName() == GetScene()->Name();
}

void PopUpBase::MakeRoom(Delegate<void()> open)
{
    if (IsLeaving() || IsHiding())
        return;
    // Called before anything is marked: if it throws, the pop-up is not hiding and the next
    // request is accepted.
    open();
    SetHiding(true);
    StayAway().Forget();
}

/// The window goes in the moment in which the other screen is there. Earlier, the player would look at the
/// ground; later, what blurs that would blur the screen, too.
Task<> PopUpBase::StayAway()
{
    // Numbers the requests so that an older wait can tell it has been replaced. If request 1 is
    // still waiting when request 2 comes, it sees 1 != 2 and ends without hiding anything.
    const int mine = ++requests;
    const auto isCovered = [this] { return !IsScreenInFront() && HistoryManager::IsSceneLoadEnd(); };
    // The screen may never come: so there can soon be another request. But it may as well come late.
    constexpr double Patience = 1;
    // When the time runs out, the mark is taken back, so MakeRoom accepts a new request, while
    // this one goes on waiting below for a late screen.
    if (!co_await engine::WaitUntil(isCovered, engine::Within::Unscaled(Patience), DestroyToken()))
        SetHiding(false);
    co_await engine::WaitUntil([=, this] { return isCovered() || mine != requests; }, DestroyToken());
    if (mine != requests)
        co_return;
    SetHiding(true); // Another screen that was still leaving may have called the window back meanwhile.
    GetController()->Hide();
    co_await ComeBackLater();
}

/// The screen in this one's place may go without a word. If it has one for the screen below, that comes right
/// after: twice would lead those astray who are guided step by step.
Task<> PopUpBase::ComeBackLater()
{
    const auto isInFront = [this] {
        return IsScreenInFront() && HistoryManager::IsSceneLoadEnd() &&
               HistoryManager::GetAdditiveScenesListAfterReturnSingleScene().empty(); // None is to come.
    };
    const int aMoment = isRootPopUp ? 200 : 0;
    // The pause gives another screen time to push in. If one has come during it, the wait starts
    // over instead of showing the window behind that screen.
    do {
        co_await engine::WaitUntil(isInFront, DestroyToken());
        co_await engine::DelayUnscaled(aMoment, DestroyToken());
    } while (!isInFront());
    // Somebody may have called Refresh during the wait; then the window is back already.
    if (IsHiding())
        Refresh();
}

bool PopUpBase::ComeBack()
{
    if (!IsHiding() || !IsScreenInFront())
        return false;
    // Must come before the reopening: OpenWindow on a root pop-up that still counts as hiding
    // would close the stack again.
    SetHiding(false);
    GetController()->ApplyCurrentRootPopupBlur(true, false).Forget();
    return true;
}

// PopUpContainer: making

PopUpBase* PopUpContainer::FindTemplate(const IsWanted& isWanted) const
{
    // Unset entries are passed over, and the first match in the list wins.
    const auto found =
        std::ranges::find_if(popUpObjList, [&](const auto& obj) { return obj && isWanted(obj.Get()); });
    return found != popUpObjList.end() ? found->Get() : nullptr;
}

PopUpBase* PopUpContainer::Create(const IsWanted& isWanted, std::string_view typeName, k7n::RebuildData data)
{
    PopUpBase* popUpObj = FindTemplate(isWanted);
    // The scene's own template has precedence; a file is looked for only when there is none.
    const std::string file = popUpObj ? std::string() : TemplateOf(typeName);
    if (!popUpObj && file.empty())
        throw std::invalid_argument("指定された情報が存在しませんでした。[ T : " + std::string(typeName) +
                                    " ]");

    PopUpBase* popUp = MakeInFrame(popUpObj, file, data);
    popUpList.emplace_back(popUp);
    // A root pop-up is the screen's own view and no copy, so it is neither initialized here nor
    // given rebuild data.
    if (!popUp->GetIsRootPopUp()) {
        popUp->Initialize();
        // RebuildPopUpList compares this with TypeName, so the name of the object actually made is
        // kept, whatever the caller passed.
        data.Type = popUp->TypeName();
        popUp->GetRebuildData() = std::move(data);
    }
    return popUp;
}

PopUpBase* PopUpContainer::MakeInFrame(PopUpBase* popUpObj, std::string_view templateName,
                                       const k7n::RebuildData& data)
{
    Node* node = popUpFramePrefab ? Instantiate(*popUpFramePrefab, &Frames())
                                  : engine::Instantiate("popUpFrame", &Frames());
    auto* frame = node->Get<PopUpFrame>();
    PopUpBase* popUp = frame->SetPopUpBase(popUpObj, templateName, data);
    // A template without a PopUpBase gives null. The frame goes before the throw, or it would stay
    // behind empty with its camera on the stack.
    if (!popUp) {
        node->Destroy();
        throw std::invalid_argument("the template " + std::string(templateName) + " is no pop-up");
    }
    popUp->SetPopUpContainer(this);
    return popUp;
}

void PopUpContainer::RebuildPopUpList(const std::vector<k7n::RebuildData>& rebuildPopUpDataList)
{
    for (const auto& data : rebuildPopUpDataList) {
        PopUpBase* popUpObj = FindTemplate([&](PopUpBase* obj) { return obj->TypeName() == data.Type; });
        const std::string file = popUpObj ? std::string() : TemplateOf(data.Type);
        // Root pop-ups and types without any template are left out, where Create would throw: one
        // lost entry does not stop the others.
        if (popUpObj ? popUpObj->GetIsRootPopUp() : file.empty())
            continue;
        PopUpBase* popUp = MakeInFrame(popUpObj, file, data);
        popUpList.emplace_back(popUp);
        popUp->Initialize();
        popUp->GetRebuildData() = data;
        // Set for closed ones, too. With A closed below an open B, deleting B must find A through
        // TopOpened and reopen it.
        popUp->hasOpened = true;
        (data.IsOpened ? popUp->OpenWindow() : popUp->CloseWindow()).Forget();
    }
}

Node& PopUpContainer::Frames()
{
    // Made at the first need, so a scene without pop-ups gets no such node.
    if (!frames)
        frames = GetScene()->AddRoot("PopUps");
    return *frames;
}

void PopUpContainer::OnDestroy()
{
    // The node is a root of the scene and no child of the container, so it has to be destroyed by
    // hand.
    if (frames)
        frames->Destroy();
}

PopUpBase* PopUpContainer::Top() const
{
    const auto top = std::ranges::find_if(popUpList.rbegin(), popUpList.rend(),
                                          [](const auto& popUp) { return static_cast<bool>(popUp); });
    return top != popUpList.rend() ? top->Get() : nullptr;
}

PopUpBase* PopUpContainer::TopOpened(const PopUpBase* above) const
{
    auto from = popUpList.rbegin();
    // Starts at the entry of that pop-up and goes down. With A opened, B never opened and C on
    // top, asking below C gives A. A pop-up that is not on the list gives null.
    if (above)
        from = std::ranges::find(popUpList.rbegin(), popUpList.rend(), above, &Ref<PopUpBase>::Get);
    const auto found = std::find_if(from, popUpList.rend(), [above](const auto& popUp) {
        return popUp && popUp.Get() != above && popUp->hasOpened;
    });
    return found != popUpList.rend() ? found->Get() : nullptr;
}

PopUpBase* PopUpContainer::Root() const
{
    const auto root =
        std::ranges::find_if(popUpList, [](const auto& popUp) { return popUp && popUp->GetIsRootPopUp(); });
    return root != popUpList.end() ? root->Get() : nullptr;
}

/// Only when the new one opens: it may never come so far.
void PopUpContainer::CloseBelow(const PopUpBase& opening)
{
    PopUpBase* below = TopOpened(&opening);
    // One that is closed already needs nothing, and one that is being deleted is closed by Delete.
    if (!below || !below->isShown || !below->GetIsCloseAtCreateNewPopUp() || IsBeingDeleted(below))
        return;
    // Closed sets this as well, but only after the animation; whoever reads the data before that
    // should find it closed.
    below->GetRebuildData().IsOpened = false;
    below->CloseWindow().Forget();
}

/// Whether it waits, closed, until what lies on it has gone.
bool PopUpContainer::IsCovered(const PopUpBase& popUp) const
{
    // With A below an opened B, A counts as covered if it closes for new pop-ups; the stack's
    // return then opens B alone.
    return popUp.GetIsCloseAtCreateNewPopUp() && &popUp != TopOpened();
}

// PopUpContainer: deleting

bool PopUpContainer::IsBeingDeleted(const PopUpBase* popUp) const
{
    // Compares addresses only, so the pointer may belong to a pop-up that has gone.
    return std::ranges::any_of(deletions, [popUp](const auto& d) { return d.popUp == popUp; });
}

Task<> PopUpContainer::DeletePopup(bool isOpenPopUpLater)
{
    return DeletePopup(Top(), isOpenPopUpLater);
}

Task<> PopUpContainer::DeletePopup(PopUpBase* popUp, bool isOpenPopUpLater)
{
    // The null check is needed besides the search, because null would match an empty entry of the
    // list.
    if (std::ranges::find(popUpList, popUp, &Ref<PopUpBase>::Get) == popUpList.end() || !popUp) {
        engine::LogWarning("削除するポップアップがありませんでした。");
        return {};
    }
    if (popUp->GetIsRootPopUp()) {
        engine::LogWarning("ルートポップアップは削除できません。");
        return {};
    }
    // A second tap on a closing pop-up means that one, not the next below it.
    for (const auto& deletion : deletions) {
        if (deletion.popUp == popUp)
            return deletion.end.GetTask();
    }
    // Entered before Delete starts, so that a second call finds it and waits for the same end.
    deletions.push_back({popUp, {}});
    return Delete(popUp, isOpenPopUpLater);
}

Task<> PopUpContainer::Delete(Ref<PopUpBase> popUp, bool isOpenPopUpLater)
{
    // Putting it off needs the utility; without it the pop-up is deleted at once, after a warning.
    const bool isDeferred = isOpenPopUpLater && popUpUtil;
    if (isOpenPopUpLater && !popUpUtil)
        engine::LogWarning("PopUpUtilがInjectされていません。");
    // When the next pop-up is to follow, the blur stays as it is, so there is no gap between the
    // two.
    if (!isDeferred)
        CheckCameraStackOnClose(popUp);
    // The pop-up may be gone after the wait, so its frame is held separately, and the plain
    // pointer serves for comparing alone.
    const Ref<Node> frame = &popUp->GetPopUpFrame()->GetNode();
    const PopUpBase* leaving = popUp;
    co_await popUp->CloseWindow({}, true);

    // Asked before the entry is erased: deleting a pop-up from the middle must not reopen anything
    // beneath the one on top.
    const bool wasTop = TopOpened() == leaving;
    std::erase_if(popUpList, [leaving](const auto& entry) { return !entry || entry.Get() == leaving; });
    if (isDeferred)
        DestroyLater(popUpUtil, frame).Forget();
    else if (frame)
        frame->Destroy();
    PopUpBase* top = TopOpened();
    if (!isDeferred && wasTop && top && top->GetIsCloseAtCreateNewPopUp() && !top->IsLeaving() &&
        !IsBeingDeleted(top)) {
        top->GetRebuildData().IsOpened = true;
        top->OpenWindow().Forget();
    } else if (wasTop && top && top->curtain) {
        // The one below stays as it is, but its curtain now lies under the finger. A reopened one
        // gets the same rest from OpenWindow.
        Rest(top->curtain.Get()).Forget();
    }
    EndDeletion(leaving);
}

/// Lets those go on who wait for it, too.
void PopUpContainer::EndDeletion(const PopUpBase* popUp)
{
    const auto found = std::ranges::find(deletions, popUp, &Deletion::popUp);
    if (found == deletions.end())
        return;
    // Copied and erased before the result is set: a waiter that goes on at once may change the
    // deletions, and found would no longer hold.
    auto end = found->end;
    deletions.erase(found);
    end.TrySetResult();
}

// Static, with references of its own, because the container may be gone before the next pop-up
// comes.
Task<> PopUpContainer::DestroyLater(Ref<IPopUpUtil> popUpUtil, Ref<Node> frame)
{
    co_await popUpUtil->GetCreateNewPopUpTask();
    if (frame)
        frame->Destroy();
}

// PopUpContainer: all together

Task<> PopUpContainer::ApplyCurrentRootPopupBlur(bool isActive, bool isAwaitAnimation)
{
    std::vector<Task<>> animations;
    // Goes through a copy, since opening and closing run callbacks that may change the list.
    const auto all = popUpList;
    for (const auto& popUp : all) {
        if (popUp && popUp->hasOpened && !IsBeingDeleted(popUp) && !(isActive && IsCovered(*popUp)))
            animations.push_back(isActive ? popUp->OpenWindow() : popUp->CloseWindow());
    }
    return isAwaitAnimation ? engine::WhenAll(std::move(animations)) : Task<>();
}

void PopUpContainer::Hide()
{
    const auto all = popUpList;
    for (const auto& popUp : all) {
        // Unlike ApplyCurrentRootPopupBlur, this takes pop-ups that were never opened, too. Finish
        // then cuts the animation short.
        if (popUp)
            popUp->CloseWindow().Forget();
        if (popUp && popUp->mainWindow)
            popUp->mainWindow->Finish();
    }
}

void PopUpContainer::CheckCameraStackOnOpen()
{
    ApplyCameraStackBlur();
    if (popUpUtil)
        popUpUtil->OnCompleteCreateNewPopUp();
}

void PopUpContainer::CheckCameraStackOnClose(const PopUpBase* closing)
{
    const PopUpBase* popUp = closing ? closing : Top();
    const PopUpFrame* frame = popUp ? popUp->GetPopUpFrame() : nullptr;
    // The closing camera is still on the stack here, so it is named in order to be left out.
    ApplyCameraStackBlur(frame ? frame->PopUpCamera() : nullptr);
}

void PopUpContainer::SetOverlay(const PopUpBase* popUp, bool isOpen)
{
    static std::vector<const PopUpBase*> open;
    // Erasing first keeps a pop-up from being listed twice when it opens again. With A and B open,
    // closing A leaves one entry and the blur stays; closing B ends it.
    if (std::erase(open, popUp) == 0 && !isOpen)
        return;
    if (isOpen)
        open.push_back(popUp);
    auto& manager = RenderFeatureManager::Instance();
    open.empty() ? manager.SetDisableBlur(BlurLayer::Overlay) : manager.SetEnableBlur(BlurLayer::Overlay);
}

} // namespace k7n
