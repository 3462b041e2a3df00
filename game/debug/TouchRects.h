#pragma once

#include "engine/scene/Component.h"

namespace k7n::DebugMode {

/// Outlines all that reacts to touches, on screens that open later, too.
class TouchRects : public engine::Component, public engine::IUpdate
{
    COMPONENT(TouchRects)

public:
    static bool IsShown() { return isShown; }
    static void Show(bool value);
    void Update() override;

private:
    static bool isShown;
    double next = 0;
};

} // namespace k7n::DebugMode
