#pragma once

#include "client/spinsets/SpinMenus.h"
#include "engine/anim/Animator.h"

namespace k7n::Spin {

class SpinPauseMenu : public SpinMenu
{
    COMPONENT(SpinPauseMenu)

public:
    void Init(Action newOpenGiveUpMenu, Action newOnClosePauseMenu);
    /// The play is over.
    void End(Action then) { Close(std::move(then)); }

private:
    void OnCancel() override { openGiveUpMenu(); }
    void OnOk() override { Close(onClosePauseMenu); }
    void CurtainCallBack() override { OnOk(); }

    Action openGiveUpMenu;
    Action onClosePauseMenu;
};

/// Lies over the pause menu, which comes back when the player stays.
class SpinGiveUpMenu : public SpinMenu
{
    COMPONENT(SpinGiveUpMenu)

public:
    /// Gives up, and calls back when the server knows.
    void Init(Delegate<void(Action)> newOnGiveUp, Action newAfterGiveUp);

private:
    void OnCancel() override { Close({}); }
    void OnOk() override;

    Delegate<void(Action)> onGiveUp;
    Action afterGiveUp;
};

class SpinLoopStartMenu : public SpinMenu
{
    COMPONENT(SpinLoopStartMenu)

public:
    void Init(Action newOnStartLoop, Action newOnClose);

private:
    void OnCancel() override { Close(onClose); }
    void OnOk() override;

    Action onStartLoop;
    Action onClose;
};

enum class SpinCutInType : std::int32_t
{
    SpinStart = 0,
    SpinFinish = 1
};
class SpinCutInPopUp : public PopUpBase
{
    COMPONENT(SpinCutInPopUp)

public:
    /// Shows the word, and goes.
    Task<> PlayCutIn(SpinCutInType cutInType);

private:
    Ref<engine::Animator> spinStartAnimator;
    Ref<engine::Animator> spinFinishAnimator;
};

/// The result couldn't be sent.
class SpinReportFailedMenu : public SpinMenu
{
    COMPONENT(SpinReportFailedMenu)

public:
    /// True: once more.
    Task<bool> Ask();

private:
    void OnCancel() override { Answer(false); }
    void OnOk() override { Answer(true); }
    void Answer(bool isAgain);

    engine::CompletionSource<bool> answer;
};

} // namespace k7n::Spin
