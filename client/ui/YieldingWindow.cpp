#include "client/ui/YieldingWindow.h"

#include "client/frame/HistoryManager.h"
#include "client/ui/Window.h"
#include "engine/core/Loop.h"

#include <utility>

namespace k7n {

COMPONENT_FIELDS(YieldingWindow, PopUpBase)

Task<> YieldingWindow::OpenUnlessHiding()
{
    return IsHiding() ? GetController()->ApplyCurrentRootPopupBlur(false, false) : OpenWindow();
}

/// The window goes in the moment in which the other screen is there. Earlier, the player would look at the
/// ground; later, what blurs that would blur the screen, too.
Task<> YieldingWindow::StepAside(Delegate<void()> open)
{
    if (IsLeaving() || std::exchange(IsHiding(), true))
        co_return;
    const int mine = ++requests;
    open();
    const auto isInFront = [own = GetScene()->Name()] {
        return HistoryManager::GetLastLoadedSceneName() == own;
    };
    const auto isCovered = [isInFront] { return !isInFront() && HistoryManager::IsSceneLoadEnd(); };
    // The screen may never come: so there can soon be another request. But it may as well come late.
    constexpr double Patience = 1;
    if (!co_await engine::WaitUntil(isCovered, engine::Within::Unscaled(Patience), DestroyToken()))
        IsHiding() = false;
    co_await engine::WaitUntil([=, this] { return isCovered() || mine != requests; }, DestroyToken());
    if (mine != requests)
        co_return;
    IsHiding() = true; // Another screen that was still leaving may have called the window back meanwhile.
    GetController()->ApplyCurrentRootPopupBlur(false, false).Forget();
    mainWindow->Finish();
    // The screen may go without a word. If it has one, that comes right after: twice would lead those astray
    // who are guided step by step.
    constexpr int AMoment = 200;
    do {
        co_await engine::WaitUntil([isInFront] { return isInFront() && HistoryManager::IsSceneLoadEnd(); },
                                   DestroyToken());
        co_await engine::Delay(AMoment, DestroyToken());
    } while (!isInFront());
    if (IsHiding())
        Refresh();
}

bool YieldingWindow::ComeBack()
{
    if (!std::exchange(IsHiding(), false))
        return false;
    GetController()->ApplyCurrentRootPopupBlur(true, false).Forget();
    return true;
}

} // namespace k7n
