/*
 * Measures a drag from its beginning to its end and calls Left or Right if distance and duration
 * fit the limits.
 */
#include "client/ui/SwipeCurtain.h"

#include "engine/core/Loop.h"

#include <cmath>
#include <utility>

namespace k7n {

using engine::PointerEvent;

REGISTER_COMPONENT(SwipeCurtain, Component, way, shortestTime, longestTime)

void SwipeCurtain::Init(Delegate<void()> left, Delegate<void()> right)
{
    Left = std::move(left);
    Right = std::move(right);
}

void SwipeCurtain::OnBeginDrag(PointerEvent& event)
{
    startPos = event.position;
}

void SwipeCurtain::OnDrag(PointerEvent&)
{
    // Time grows only with drag events, by one frame's unscaled time for each.
    deltaTime += static_cast<float>(engine::Loop::Get().UnscaledDeltaTime());
}

void SwipeCurtain::OnEndDrag(PointerEvent& event)
{
    const float moved = event.position.x - startPos.x;
    // Read and reset in one step, so the next drag starts from 0 whether or not this one counts.
    const float time = std::exchange(deltaTime, 0.0F);
    // The limits themselves are excluded: with a way of 100, exactly 100 is no swipe.
    const bool isSwipe = time > shortestTime && time < longestTime && std::abs(moved) > way;
    const auto& action = moved > 0 ? Right : Left;
    if (isSwipe && action)
        action();
}

} // namespace k7n
