#include "client/ui/SwipeCurtain.h"

#include "engine/core/Loop.h"

#include <cmath>
#include <utility>

namespace k7n {

using engine::PointerEvent;

REGISTER_COMPONENT(SwipeCurtain)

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
    deltaTime += static_cast<float>(engine::Loop::Get().UnscaledDeltaTime());
}

void SwipeCurtain::OnEndDrag(PointerEvent& event)
{
    constexpr float DragTime = 0.02F;
    constexpr float HorizontalChange = 100;
    const float way = event.position.x - startPos.x;
    const bool isSwipe = std::exchange(deltaTime, 0.0F) > DragTime && std::abs(way) > HorizontalChange;
    const auto& action = way > 0 ? Right : Left;
    if (isSwipe && action)
        action();
}

} // namespace k7n
