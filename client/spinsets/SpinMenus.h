#pragma once

#include "client/ui/PopUp.h"
#include "engine/text/Label.h"

#include <memory>

namespace k7n {

/// The game's clock stands still for as long as somebody has one of these.
class StandStill
{
public:
    StandStill();
    StandStill(const StandStill&) = delete;
    StandStill& operator=(const StandStill&) = delete;
    ~StandStill() { End(); }
    /// Does nothing the second time.
    void End();

private:
    bool isOver = false;
    static int count;
};

/// A window that interrupts a play of the film reel: two buttons, of which the first tap counts.
class SpinMenu : public PopUpBase
{
    COMPONENT_BASE(SpinMenu)

public:
    using Action = Delegate<void()>;
    void CurtainCallBack() override { OnCancel(); }

protected:
    void Open();
    virtual void OnCancel() = 0;
    virtual void OnOk() = 0;
    /// Closes the window; the game goes on before `then` is called.
    void Close(Action then);

    Ref<MainButton> cancelBtn;
    Ref<MainButton> okBtn;
    std::shared_ptr<StandStill> clock = std::make_shared<StandStill>();
};

/// Ends plays in a row, and shows what they have brought.
class SpinLoopFinishMenu : public SpinMenu
{
    COMPONENT(SpinLoopFinishMenu)

public:
    /// Opens the window. `newAfterFinishLoop` shows the results and calls back when they were seen. Any of
    /// them may be missing.
    void Init(Action newOnFinishLoop, Delegate<void(Action)> newAfterFinishLoop, Action newOnClose);

private:
    void OnCancel() override;
    void OnOk() override;

    Action onFinishLoop;
    Delegate<void(Action)> afterFinishLoop;
    Action onClose;
};

} // namespace k7n
