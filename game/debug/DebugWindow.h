#pragma once

#include "client/ui/PopUp.h"

#include <string>

namespace engine {
class Label;
}

namespace k7n::DebugMode {

/// A window that one tap closes, with a button or beside it.
class DebugWindow : public PopUpBase
{
    COMPONENT_BASE(DebugWindow)

public:
    void CurtainCallBack() override { Close({}); }

protected:
    void Begin();
    /// For buttons: does this and closes.
    Delegate<void()> Closing(Delegate<void()> then = {});

private:
    void Close(const Delegate<void()>& then);

    Ref<MainButton> closeBtn;
};

/// A question before something that can't be taken back.
class DebugUnlockConfirmPopUp : public DebugWindow
{
    COMPONENT(DebugUnlockConfirmPopUp)

public:
    void Open(Delegate<void()> okCallBack, const std::string& description, Delegate<void()> subCallBack = {},
              const std::string& subButtonText = {});

private:
    Ref<MainButton> okButton;
    Ref<MainButton> subButton;
    Ref<engine::Label> descriptionText;
};

} // namespace k7n::DebugMode
