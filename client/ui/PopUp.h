#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/SmallUtils.h"

#include <string>
#include <vector>

namespace engine {
class Canvas;
class Node;
} // namespace engine

namespace k7n {

class MainButton;
class PopUpContainer;
class PopUpFrame;
class WindowBase;

/// What a tap on the darkened screen behind a pop-up does.
enum class CurtainOption : std::int32_t
{
    None = -1,
    ReturnScene = 0,
    CallBack = 1,
    CallBackAndReturnScene = 2
};

/// How a pop-up was made, and whether it is open.
struct RebuildData
{
    std::string Type;
    bool IsOpened = false;
    bool IsBlackCurtain = true;
    bool IsOverlay = false;
    bool IsSpin = false;
};

/// The base of every pop-up, and of screens that are shown as one. The scene's `PopUpContainer` makes it, the
/// caller fills it and opens it:
///
///     auto* popUp = container->CreatePopup<StaminaPopUp>();
///     popUp->SetContent(...);
///     co_await popUp->OpenWindow();
class PopUpBase : public View
{
    COMPONENT_BASE(PopUpBase)

public:
    void SetUp(WindowBase* window, MainButton* curtainButton);
    using View::SetUp;
    void Initialize() override;

    using Signal = std::optional<engine::CompletionSource<>>;
    Task<> OpenWindow(Signal utcs = {});
    Task<> CloseWindow(Signal utcs = {}, bool isDelete = false, bool isActiveBlur = false);
    Task<> RootCloseWindow();
    /// The way in which a pop-up closes itself, for good; a screen that is shown as one is left with it. The
    /// first call counts. When it has closed the pop-up, it gives true and `next` is called; but not when the
    /// screen has gone meanwhile, and with that everybody who asked.
    Task<bool> Leave(Delegate<void()> next = {});
    /// The same, and with it goes the screen on whose stack it lies.
    Task<bool> LeaveWithScreen(Delegate<void()> next = {});
    /// From that call on.
    bool IsLeaving() const;
    /// Opens another screen in this one's place. The window goes when that is there, comes back when it has
    /// gone, and stays if it never comes. Only the first request counts until then.
    void MakeRoom(Delegate<void()> open);
    /// The player has come back.
    void Refresh() override { ComeBack(); }

    virtual void OpenCallBack() {}
    virtual void CloseCallBack() {}
    virtual void CurtainCallBack() {}

    bool GetIsRootPopUp() const { return isRootPopUp; }
    bool GetIsCloseAtCreateNewPopUp() const { return isCloseAtCreateNewPopUp; }
    void SetPopUpContainer(PopUpContainer* value);
    /// Ends a task that asks for it after the screen has gone.
    const Ref<PopUpContainer>& GetController() const { return controller; }
    engine::Canvas* GetCanvas() const;
    k7n::RebuildData& GetRebuildData() { return rebuildData; }
    PopUpFrame* GetPopUpFrame() const;
    void SetPopUpFrame(PopUpFrame* value);

protected:
    void OnDestroy() override;
    Task<> BeforeLeaving() override { return isRootPopUp ? RootCloseWindow() : Task<>(); }
    /// Whether it has made room. A screen keeps that with its arguments: so it is still away when both
    /// screens are loaded anew.
    bool IsHiding() const;
    /// False when it was there, or when another screen is still in front: it comes by itself, then.
    bool ComeBack();

    engine::Optional<WindowBase> mainWindow;
    engine::Optional<MainButton> curtain;
    CurtainOption curtainOption = CurtainOption::CallBack;
    engine::Optional<engine::Canvas> canvas; ///< A root pop-up's own; the others stand on their frame's.
    bool isRootPopUp = false;
    bool isCloseAtCreateNewPopUp = true;
    bool wasClickCurtain = false;

private:
    friend PopUpContainer;
    void OnClickCurtain();
    Task<> RunCurtainAction();
    Task<> Opened(Signal utcs);
    Task<> Closed(Signal utcs, bool isDelete, bool isActiveBlur);
    void SetHiding(bool value);
    bool IsScreenInFront() const;
    Task<> StayAway();
    Task<> ComeBackLater();

    Ref<PopUpContainer> controller;
    Ref<PopUpFrame> frame;
    k7n::RebuildData rebuildData;
    bool isLeaving = false;
    bool isHiding = false;
    bool hasOpened = false; ///< Once at least: before that, it covers nobody.
    bool isShown = false;   ///< Or on its way there.
    int requests = 0; ///< To make room.
};

/// The pop-up stack of a scene.
class PopUpContainer : public engine::Component
{
    COMPONENT(PopUpContainer)

public:
    /// Makes a pop-up from the scene's template of that type, or else from the template file of that name,
    /// and lays it on top. Throws when there is neither. It is not open yet: what lies below closes when it
    /// is.
    template <class T>
    T* CreatePopup(RebuildData data = {})
    {
        auto* made = Create([](PopUpBase* p) { return dynamic_cast<T*>(p) != nullptr; }, T::StaticTypeName,
                            std::move(data));
        return dynamic_cast<T*>(made);
    }
    /// Deletes the top. With `isOpenPopUpLater`, the old window stays until the caller's next one is there.
    Task<> DeletePopup(bool isOpenPopUpLater = false);
    /// Deletes this one, wherever it lies; once.
    Task<> DeletePopup(PopUpBase* popUp, bool isOpenPopUpLater = false);
    Task<> ApplyCurrentRootPopupBlur(bool isActive, bool isAwaitAnimation);
    /// All of them, at once.
    void Hide();
    void CheckCameraStackOnOpen();
    /// For this pop-up, or the top, which is on its way out.
    void CheckCameraStackOnClose(const PopUpBase* closing = nullptr);
    /// Blurs everything behind the overlays, of whichever stack, while there is one open.
    static void SetOverlay(const PopUpBase* popUp, bool isOpen);
    /// Lets pop-ups be deleted later, when the next one has come.
    void InjectContainer(Container& container) { popUpUtil = container.TryResolve<IPopUpUtil>(); }
    /// Makes the described pop-ups anew, from the bottom up.
    void RebuildPopUpList(const std::vector<RebuildData>& rebuildPopUpDataList);
    /// From the bottom to the top.
    const std::vector<Ref<PopUpBase>>& PopUps() const { return popUpList; }

protected:
    void OnDestroy() override;

private:
    friend PopUpBase;
    using IsWanted = std::function<bool(PopUpBase*)>;
    /// A pop-up that is being deleted, and who waits for that.
    struct Deletion
    {
        const PopUpBase* popUp;
        engine::CompletionSource<> end;
    };

    PopUpBase* Create(const IsWanted& isWanted, std::string_view typeName, RebuildData data);
    PopUpBase* FindTemplate(const IsWanted& isWanted) const;
    PopUpBase* MakeInFrame(PopUpBase* popUpObj, std::string_view templateName, const k7n::RebuildData& data);
    PopUpBase* Top() const;
    /// The newest that has been open and lies below this one; without one, of all.
    PopUpBase* TopOpened(const PopUpBase* above = nullptr) const;
    void CloseBelow(const PopUpBase& opening);
    PopUpBase* Root() const;
    bool IsCovered(const PopUpBase& popUp) const;
    bool IsBeingDeleted(const PopUpBase* popUp) const;
    Task<> Delete(Ref<PopUpBase> popUp, bool isOpenPopUpLater);
    void EndDeletion(const PopUpBase* popUp);
    engine::Node& Frames();
    static Task<> DestroyLater(Ref<IPopUpUtil> popUpUtil, Ref<engine::Node> frame);

    engine::Optional<engine::Node> popUpFramePrefab;
    std::vector<engine::Optional<PopUpBase>> popUpObjList;
    std::vector<Ref<PopUpBase>> popUpList;
    std::vector<Deletion> deletions;
    Ref<IPopUpUtil> popUpUtil;
    Ref<engine::Node> frames; ///< Stands beside the screen's canvas: a frame has a canvas of its own.
};

} // namespace k7n
