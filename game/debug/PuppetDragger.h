#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

namespace k7n::DebugMode {

/// Lets fingers move models, wherever no control covers it. Hide the controls for the whole screen.
class PuppetDragger : public engine::Component, public engine::IDrag
{
    COMPONENT(PuppetDragger)

public:
    // In this node's units.
    Delegate<void(engine::Vec2 place)> onBegan;
    Delegate<void(engine::Vec2 distance)> onMoved; ///< From where it began.

    void OnBeginDrag(engine::PointerEvent& event) override { onBegan(At(event.pressPosition)); }
    void OnDrag(engine::PointerEvent& event) override
    {
        onMoved(At(event.position) - At(event.pressPosition));
    }

private:
    engine::Vec2 At(engine::Vec2 screen) const;
};

} // namespace k7n::DebugMode
