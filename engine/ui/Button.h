#pragma once

#include "engine/core/Delegate.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable, public IPointerClick
{
    COMPONENT(Button, Selectable)

public:
    Event<> onClick;

    /// As if it were tapped, whether it can be or not.
    void Click() { onClick(); }
    void OnPointerClick(PointerEvent& event) override;
};

} // namespace engine
