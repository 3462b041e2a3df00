/*
 * Wires a popup's buttons so that a tap first runs the action given for it and then closes the
 * window, by one closing path that the curtain shares.
 */
#include "game/debug/DebugWindow.h"

#include "client/ui/MainButton.h"
#include "engine/text/Label.h"

#include <utility>

namespace k7n::DebugMode {

COMPONENT_FIELDS(DebugWindow, PopUpBase, closeBtn)
REGISTER_COMPONENT(DebugUnlockConfirmPopUp, DebugWindow, okButton, subButton, descriptionText)

void DebugWindow::Begin()
{
    closeBtn->OnClick.Set(Closing());
    OpenWindow().Forget();
}

Delegate<void()> DebugWindow::Closing(Delegate<void()> then)
{
    return Bind(this, [this, then = std::move(then)] { Close(then); });
}

void DebugWindow::Close(const Delegate<void()>& then)
{
    // Taps that come while the window is leaving are dropped, so the action isn't run again.
    if (IsLeaving())
        return;
    then();
    Leave().Forget();
}

void DebugUnlockConfirmPopUp::Open(Delegate<void()> okCallBack, const std::string& description,
                                   Delegate<void()> subCallBack, const std::string& subButtonText)
{
    descriptionText->SetPlainText(description);
    okButton->OnClick.Set(Closing(std::move(okCallBack)));
    // Tested before the callback is moved away below. Without a callback the second button is
    // hidden.
    subButton->GetNode().SetActive(static_cast<bool>(subCallBack));
    subButton->Text()->SetPlainText(subButtonText);
    subButton->OnClick.Set(Closing(std::move(subCallBack)));
    Begin();
}

} // namespace k7n::DebugMode
