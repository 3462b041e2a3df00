#pragma once

#include "engine/draw/Graphic.h"
#include "engine/ui/Pointer.h"

#include <optional>

namespace engine {

/// The base of all controls: it can be switched off, and answers a press at once.
class Selectable : public Component, public IPointerDown, public IPointerUp, public IPointerEnterExit
{
    COMPONENT_BASE(Selectable, Component, interactable, graphic, pressedColor, disabledColor)

public:
    /// Off, it stays visible, greyed out, and ignores touches.
    void SetInteractable(bool value);
    /// Also asks the canvas groups above.
    bool IsInteractable() const { return interactable && isGroupInteractable; }
    bool IsInteractableSelf() const { return interactable; }
    bool IsPressed() const { return isPressed; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnGroupChanged() override;
    /// Its look follows from whether it is on, and pressed with the finger still on it.
    virtual void ShowState(bool isOn, bool isHeld);

private:
    void Refresh();

    bool interactable = true;
    Optional<Graphic> graphic; ///< Gets the colours; the one on the same node if none is named.
    Color pressedColor{0.82F, 0.82F, 0.9F, 1};
    Color disabledColor{0.6F, 0.6F, 0.7F, 0.6F};

    bool isGroupInteractable = true;
    bool isPressed = false;
    bool isInside = false;
    std::optional<Color> normalColor;
};

} // namespace engine
