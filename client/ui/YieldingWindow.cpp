#include "client/ui/YieldingWindow.h"

#include "client/frame/HistoryManager.h"
#include "engine/core/Loop.h"

#include <utility>

namespace k7n {

COMPONENT_FIELDS(YieldingWindow, PopUpBase)

Task<> YieldingWindow::OpenUnlessHiding()
{
    return IsHiding() ? GetController()->ApplyCurrentRootPopupBlur(false, false) : OpenWindow();
}

Task<> YieldingWindow::StepAside(Delegate<void()> open)
{
    constexpr int patience = 500;
    if (IsLeaving() || std::exchange(IsHiding(), true))
        co_return;
    GetController()->ApplyCurrentRootPopupBlur(false, false).Forget();
    open();
    // The other screen may never come, or go without a word.
    const std::string own = GetScene()->Name();
    co_await engine::Delay(patience, DestroyToken());
    co_await engine::WaitUntil(
        [own] { return HistoryManager::IsSceneLoadEnd() && HistoryManager::GetLastLoadedSceneName() == own; },
        DestroyToken());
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
