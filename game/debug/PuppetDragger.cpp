/*
 * Gives places on the screen in the node's own units, and offers a button that hides controls.
 */
#include "game/debug/PuppetDragger.h"

#include "client/ui/MainButton.h"
#include "engine/draw/Canvas.h"

namespace k7n::DebugMode {

REGISTER_COMPONENT(PuppetDragger, engine::Component)

engine::Vec2 PuppetDragger::At(engine::Vec2 screen) const
{
    // Both ends of a drag pass through here, so their difference is in the node's units too.
    return engine::ScreenToLocal(GetNode(), screen);
}

/// Hides a screen's controls, and brings them back.
class ControlsSwitch : public engine::Component
{
    COMPONENT(ControlsSwitch)

protected:
    void Awake() override
    {
        button->OnClick.Set(Bind(this, [this] {
            // Each control is flipped on its own, so one that was hidden before appears when the
            // others go.
            for (const auto& control : controls)
                control->SetActive(!control->IsActiveSelf());
        }));
    }

private:
    Ref<MainButton> button;
    std::vector<Ref<engine::Node>> controls;
};
REGISTER_COMPONENT(ControlsSwitch, engine::Component, button, controls)

} // namespace k7n::DebugMode
