#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/ScrollView.h"

namespace k7n {

/// The scroll view whose content follows the finger by a factor.
using CustomScrollRect = engine::ScrollView;

/// The scroll view of the game's lists. It tells how a drag began and ended, can wait before the content
/// follows, and lets code take the finger away from it.
class ExtendedScrollRect : public CustomScrollRect, public engine::IPointerDown, public engine::IPointerClick
{
    COMPONENT(ExtendedScrollRect, CustomScrollRect, dragTime)

public:
    using BeginDragAction = Delegate<void()>;
    /// The way from the end back to the start of the drag, in the view's units, and how long it took.
    using EndDragAction = Delegate<void(engine::Vec2, float)>;

    void SetDragTime(float seconds) { dragTime = seconds; }
    void SetOnTapAction(Delegate<void()> action) { OnTapAction = std::move(action); }
    void SetOnBeginDragAction(BeginDragAction action) { onBeginDragAction = std::move(action); }
    void SetOnEndDragAction(EndDragAction action) { onEndDragAction = std::move(action); }
    /// The wheel does this instead of moving the content; the way is positive towards the content's end.
    void SetOnWheelAction(Delegate<void(float way)> action) { onWheelAction = std::move(action); }
    void AddOnBeginDragAction(Delegate<void()> action);
    void AddOnEndDragAction(Delegate<void()> action);
    /// The finger moves nothing any more, and no end of its drag is told.
    void CancelDrag();
    /// The finger of the current or last drag, or none.
    engine::PointerEvent* EventData() const { return eventData; }
    void ClearEventData() { eventData = nullptr; }

    void OnPotentialDrag(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnScroll(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::PointerEvent* eventData = nullptr;
    BeginDragAction onBeginDragAction;
    EndDragAction onEndDragAction;
    engine::Delegate<void(float)> onWheelAction;
    engine::Vec2 beginPos;
    float deltaTime = 0;
    float dragTime = 0; ///< So long the content stays where it is.
    Delegate<void()> OnTapAction;
};

} // namespace k7n
