/*
 * Adds callbacks and a delay to the scroll view's drag. `OnBeginDrag` notes the start and the
 * event, `OnDrag` adds up the time and holds the content until `dragTime` is reached, and
 * `OnEndDrag` reports way and time and resets the clock.
 */
#include "client/ui/ExtendedScrollRect.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"

namespace k7n {

using engine::PointerEvent;
using engine::Vec2;

REGISTER_COMPONENT(ExtendedScrollRect)

void ExtendedScrollRect::AddOnBeginDragAction(Delegate<void()> action)
{
    // The earlier action moves into the new one and runs first, so actions run in the order they
    // were added.
    onBeginDragAction = Lasting([before = std::move(onBeginDragAction), action = std::move(action)] {
        if (before)
            before();
        action();
    });
}

void ExtendedScrollRect::AddOnEndDragAction(Delegate<void()> action)
{
    onEndDragAction =
        Lasting([before = std::move(onEndDragAction), action = std::move(action)](Vec2 way, float seconds) {
            if (before)
                before(way, seconds);
            action();
        });
}

void ExtendedScrollRect::CancelDrag()
{
    // The finger may drag something else by now.
    if (!eventData || eventData->dragged.Get() != &GetNode())
        return;
    // Takes the drag off the event, then ends it in the base class only, which is why
    // `onEndDragAction` isn't called.
    eventData->dragged = nullptr;
    deltaTime = 0;
    CustomScrollRect::OnEndDrag(*eventData);
    StopMovement();
}

/// A touch doesn't stop a list that coasts.
void ExtendedScrollRect::OnPotentialDrag(PointerEvent&)
{
    if (OnTapAction)
        OnTapAction();
}

void ExtendedScrollRect::OnBeginDrag(PointerEvent& event)
{
    beginPos = ScreenToLocal(ViewRect(), event.position);
    CustomScrollRect::OnBeginDrag(event);
    eventData = &event;
    if (onBeginDragAction)
        onBeginDragAction();
}

void ExtendedScrollRect::OnDrag(PointerEvent& event)
{
    // Grows with each drag call, so with a `dragTime` of 0.2 the content follows once these frames
    // add up to 0.2 s.
    deltaTime += static_cast<float>(engine::Loop::Get().UnscaledDeltaTime());
    if (deltaTime >= dragTime)
        CustomScrollRect::OnDrag(event);
    eventData = &event;
}

void ExtendedScrollRect::OnEndDrag(PointerEvent& event)
{
    // Start minus end: from x = 300 to x = 100 gives 200.
    const Vec2 way = beginPos - ScreenToLocal(ViewRect(), event.position);
    CustomScrollRect::OnEndDrag(event);
    // Reset before the action runs, so that the next drag counts from 0 whatever the action does.
    const float seconds = std::exchange(deltaTime, 0.0F);
    if (onEndDragAction)
        onEndDragAction(way, seconds);
}

void ExtendedScrollRect::OnScroll(PointerEvent& event)
{
    if (!onWheelAction)
        return CustomScrollRect::OnScroll(event);
    const Vec2 way = WheelWay(event);
    onWheelAction(way.x + way.y);
}

void ExtendedScrollRect::OnPointerDown(PointerEvent&)
{
    engine::LogInfo("おされた");
}

void ExtendedScrollRect::OnPointerClick(PointerEvent&)
{
    engine::LogInfo("Click  された");
}

} // namespace k7n
