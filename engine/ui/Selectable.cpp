#include "engine/ui/Selectable.h"

#include "engine/draw/Canvas.h"

namespace engine {

void Selectable::SetInteractable(bool value)
{
    interactable = value;
    Refresh();
}

void Selectable::OnEnable()
{
    OnGroupChanged();
}

void Selectable::OnDisable()
{
    isPressed = isInside = false;
    Refresh();
}

void Selectable::OnGroupChanged()
{
    isGroupInteractable = CanvasGroup::Of(GetNode()).interactable;
    Refresh();
}

void Selectable::OnPointerDown(PointerEvent&)
{
    isPressed = IsInteractable();
    Refresh();
}

void Selectable::OnPointerUp(PointerEvent&)
{
    isPressed = false;
    Refresh();
}

void Selectable::OnPointerEnter(PointerEvent&)
{
    isInside = true;
    Refresh();
}

void Selectable::OnPointerExit(PointerEvent&)
{
    isInside = false;
    Refresh();
}

void Selectable::Refresh()
{
    // A window that is just opening mutes its controls; they don't turn grey for that.
    ShowState(interactable, isPressed && isInside);
}

void Selectable::ShowState(bool isOn, bool isHeld)
{
    Graphic* shown = graphic ? graphic.Get() : Get<Graphic>();
    if (!shown)
        return;
    const bool isNormal = isOn && !isHeld;
    if (isNormal && normalColor) {
        shown->SetColor(*normalColor);
        normalColor.reset();
    } else if (!isNormal) {
        // Kept while another colour is shown: code may have set it meanwhile.
        if (!normalColor)
            normalColor = shown->GetColor();
        shown->SetColor(*normalColor * (isOn ? pressedColor : disabledColor));
    }
}

} // namespace engine
