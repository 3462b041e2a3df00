/*
 * Connects the buttons of the menus around a play to the callbacks of whoever opens them. Init
 * stores the callbacks and then opens the menu, and the buttons pass them to Close or call them.
 * Two classes return a task instead: the failure menu for its answer, the cut-in for its
 * animation.
 */
#include "game/spin/SpinPlayMenus.h"

namespace k7n::Spin {

REGISTER_COMPONENT(SpinPauseMenu, SpinMenu)
REGISTER_COMPONENT(SpinGiveUpMenu, SpinMenu)
REGISTER_COMPONENT(SpinLoopStartMenu, SpinMenu)
REGISTER_COMPONENT(SpinReportFailedMenu, SpinMenu)
REGISTER_COMPONENT(SpinCutInPopUp, PopUpBase, spinStartAnimator, spinFinishAnimator)

void SpinPauseMenu::Init(Action newOpenGiveUpMenu, Action newOnClosePauseMenu)
{
    openGiveUpMenu = std::move(newOpenGiveUpMenu);
    onClosePauseMenu = std::move(newOnClosePauseMenu);
    Open();
}

void SpinGiveUpMenu::Init(Delegate<void(Action)> newOnGiveUp, Action newAfterGiveUp)
{
    onGiveUp = std::move(newOnGiveUp);
    afterGiveUp = std::move(newAfterGiveUp);
    Open();
}

// Hands over a callback instead of closing at once; afterGiveUp is passed to Close only when that
// is called.
void SpinGiveUpMenu::OnOk()
{
    // While the call fails, the menu stays.
    onGiveUp(Bind(this, [this] { Close(afterGiveUp); }));
}

void SpinLoopStartMenu::Init(Action newOnStartLoop, Action newOnClose)
{
    onStartLoop = std::move(newOnStartLoop);
    onClose = std::move(newOnClose);
    Open();
}

void SpinLoopStartMenu::OnOk()
{
    // A second press while the menu is leaving must not start the loop again.
    if (!IsLeaving())
        onStartLoop();
    // Given to Close here as in OnCancel, so onClose can't tell whether a loop was started.
    Close(onClose);
}

Task<bool> SpinReportFailedMenu::Ask()
{
    Open();
    return answer.GetTask();
}

void SpinReportFailedMenu::Answer(bool isAgain)
{
    // The closure holds its own copy of the source, and TrySetResult tolerates one that already
    // has a result.
    Close(Lasting([result = answer, isAgain]() mutable { result.TrySetResult(isAgain); }));
}

Task<> SpinCutInPopUp::PlayCutIn(SpinCutInType cutInType)
{
    const bool isStart = cutInType == SpinCutInType::SpinStart;
    spinStartAnimator->GetNode().SetActive(isStart);
    spinFinishAnimator->GetNode().SetActive(!isStart);
    // Not awaited, so the word plays while the window is still opening.
    OpenWindow().Forget();
    if (isStart)
        co_await spinStartAnimator->PlayToEnd("spin_start");
    else
        co_await spinFinishAnimator->PlayToEnd("spin_finish");
    // The task ends without waiting for the popup to be gone.
    Leave().Forget();
}

} // namespace k7n::Spin
