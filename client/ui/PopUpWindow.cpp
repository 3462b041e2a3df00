#include "client/ui/PopUpWindow.h"

#include "engine/scene/Templates.h"

#include <stdexcept>

namespace k7n {

using engine::Node;

COMPONENT_FIELDS(SystemWindowBase, Component)
REGISTER_COMPONENT(PopUpWindow, Component, popUpContainer, defaultPopUpPrefab, downLoadPopUpPrefab,
                   errorPopUpPrefab, warningPopUpPrefab)

namespace {

/// The pop-up around a system window, which brings its own curtain and animation.
class PlainPopUp : public PopUpBase
{
    COMPONENT(PlainPopUp, PopUpBase)
};
REGISTER_COMPONENT(PlainPopUp)

} // namespace

const Ref<Node>& PopUpWindow::PrefabOf(PopUpType kind) const
{
    switch (kind) {
    case PopUpType::Default:
        return defaultPopUpPrefab;
    case PopUpType::Download:
        return downLoadPopUpPrefab;
    case PopUpType::Error:
        return errorPopUpPrefab;
    case PopUpType::WarningError:
        return warningPopUpPrefab;
    }
    throw std::invalid_argument("このタイプ[" + std::to_string(static_cast<int>(kind)) + "]は存在しません。");
}

void PopUpWindow::SetWindow(PopUpType value, const PopUpWinInfo& info, PopUpWindowExtension* extension)
{
    const Ref<Node>& prefab = PrefabOf(value);
    popUpType = value;
    const Container::Use use(container ? container.Get() : Container::Current());
    auto* host = popUpContainer->CreatePopup<PlainPopUp>(DefaultLayer, true, true);
    Node* window = Instantiate(*prefab, &host->GetNode());
    window->SetLocalPosition({});
    window->SetScale(1);
    popUp = window->Get<SystemWindowBase>();
    const auto close = [self = Ref<PopUpWindow>(this)] {
        if (self)
            self->CloseWindow();
    };
    popUp->InitWindow(info, close, value == PopUpType::Default ? extension : nullptr);
    host->OpenWindow().Forget();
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
