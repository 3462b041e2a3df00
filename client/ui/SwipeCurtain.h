#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

#include <functional>

namespace k7n {

/// Turns a swipe to the side into an action.
class SwipeCurtain : public engine::Component, public engine::IDrag
{
    COMPONENT(SwipeCurtain)

public:
    void Init(Delegate<void()> left, Delegate<void()> right);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    float way = 100;            ///< How far it goes at least.
    float shortestTime = 0.02F; ///< Seconds.
    float longestTime = 3600;
    Delegate<void()> Left;
    Delegate<void()> Right;
    engine::Vec2 startPos;
    float deltaTime = 0;
};

} // namespace k7n
