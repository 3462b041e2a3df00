/*
 * Stops the game's time while a menu is open and lets it go on afterwards. StandStill counts its
 * holders, a menu holds one from its making, and Close gives up the one it finds before the menu's
 * callback runs.
 */
#include "client/spinsets/SpinMenus.h"

#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"

namespace k7n {

COMPONENT_FIELDS(SpinMenu, PopUpBase, cancelBtn, okBtn)
REGISTER_COMPONENT(SpinLoopFinishMenu, SpinMenu)

int StandStill::count = 0;

StandStill::StandStill()
{
    if (count++ == 0)
        engine::Loop::Get().SetTimeScale(0);
}

void StandStill::End()
{
    // With two holders the first End leaves time at 0 and the second sets it to 1. The destructor
    // calls End too, hence `isOver`.
    if (!std::exchange(isOver, true) && --count == 0 && engine::Loop::Exists())
        engine::Loop::Get().SetTimeScale(1);
}

void SpinMenu::Open()
{
    cancelBtn->OnClick.Set(Bind(this, &SpinMenu::OnCancel));
    okBtn->OnClick.Set(Bind(this, &SpinMenu::OnOk));
    OpenWindow().Forget();
}

void SpinMenu::Close(Action then)
{
    Leave(Lasting([held = clock, then = std::move(then)] {
        if (held)
            held->End();
        then();
    })).Forget();
}

void SpinLoopFinishMenu::Init(Action newOnFinishLoop, Delegate<void(Action)> newAfterFinishLoop,
                              Action newOnClose)
{
    onFinishLoop = std::move(newOnFinishLoop);
    afterFinishLoop = std::move(newAfterFinishLoop);
    onClose = std::move(newOnClose);
    Open();
}

void SpinLoopFinishMenu::OnCancel()
{
    Close(onClose);
}

void SpinLoopFinishMenu::OnOk()
{
    if (IsLeaving())
        return;
    onFinishLoop();
    // The game stands still until the results were seen.
    const std::shared_ptr<StandStill> held = std::exchange(clock, nullptr);
    // Close finds `clock` empty and so leaves time stopped; `goOn` starts it when the results are
    // done.
    const Action goOn = Lasting([held, then = onClose] {
        held->End();
        then();
    });
    const Delegate<void(Action)> after = afterFinishLoop;
    Close(Lasting([after, goOn] { after ? after(goOn) : goOn(); }));
}

} // namespace k7n
