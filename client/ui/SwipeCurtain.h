#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

#include <functional>

namespace k7n {

/// Turns a swipe to the side into an action.
class SwipeCurtain : public engine::Component, public engine::IDrag
{
    COMPONENT(SwipeCurtain, Component)

public:
    void Init(std::function<void()> left, std::function<void()> right);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    std::function<void()> Left;
    std::function<void()> Right;
    engine::Vec2 startPos;
    float deltaTime = 0;
};

} // namespace k7n
