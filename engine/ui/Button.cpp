/*
 * Passes pointer clicks on to onClick while the button is interactable.
 */
#include "engine/ui/Button.h"

namespace engine {

REGISTER_COMPONENT(Button)

void Button::OnPointerClick(PointerEvent&)
{
    if (IsInteractable())
        onClick();
}

} // namespace engine
