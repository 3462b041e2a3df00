/*
 * Shows one system window: the kind picks a template, the template is made inside a fresh
 * PlainPopUp, and closing it destroys this whole node. SetWindow has to run first; until then
 * OpenWindow and StrictClose do nothing.
 */
#include "client/ui/PopUpWindow.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"

#include <stdexcept>

namespace k7n {

COMPONENT_FIELDS(SystemWindowBase, Component)
REGISTER_COMPONENT(PopUpWindow, Component)

namespace {

/// The pop-up around a system window, which brings its own curtain and animation.
class PlainPopUp : public PopUpBase
{
    COMPONENT(PlainPopUp, PopUpBase)
};
REGISTER_COMPONENT(PlainPopUp)

std::string_view TemplateOf(PopUpType kind)
{
    switch (kind) {
    case PopUpType::Default:
        return "defaultPopUpWindow";
    case PopUpType::Download:
        return "downLoadPopUpWindow";
    case PopUpType::Error:
        return "errorPopUpWindow";
    case PopUpType::WarningError:
        return "warningPopUpWindow";
    }
    // A kind without a template ends in an exception, before any window is made from it.
    throw std::invalid_argument("このタイプ[" + std::to_string(static_cast<int>(kind)) + "]は存在しません。");
}

} // namespace

void PopUpWindow::SetWindow(PopUpType value, const PopUpWinInfo& info, PopUpWindowExtension* extension)
{
    // In force until the method returns, so the host and the window are made in the same scope.
    // Without a container of its own it keeps the current one.
    const Container::Use use(container ? container.Get() : Container::Current());
    auto* host = Get<PopUpContainer>()->CreatePopup<PlainPopUp>({.IsOverlay = true});
    popUp = engine::Instantiate(TemplateOf(value), &host->GetNode())->Get<SystemWindowBase>();
    const Delegate<void()> close = Bind(this, &PopUpWindow::CloseWindow);
    // Only the default kind is handed the extension; the others get null.
    popUp->InitWindow(info, close, value == PopUpType::Default ? extension : nullptr);
    host->OpenWindow().Forget();
    // Cancelling the token closes the window the same way as its own callback does.
    closing = info.closeToken.Register(close);
}

void PopUpWindow::OpenWindow()
{
    if (popUp)
        popUp->OpenWindow();
}

void PopUpWindow::StrictClose()
{
    if (popUp)
        popUp->StrictClose();
}

void PopUpWindow::CloseWindow()
{
    GetNode().Destroy();
}

} // namespace k7n
