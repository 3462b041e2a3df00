/*
 * Moves a content node behind a view by finger, wheel, scrollbar and its own momentum.
 * UpdateBounds brings both rectangles into the view's space, and OffsetAt reads them to tell how
 * far a move would pass an end, so the bounds have to be fresh before it is asked. Events move the
 * content at once; LateUpdate then coasts or measures the finger's speed and, if anything has
 * changed since it last looked, updates the scrollbars and tells the listeners.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/math/SmoothDamp.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(ScrollView)

namespace {

/// Wheels tell steps; this many units are one.
constexpr float WheelStep = 60;

/// How far the content follows where its end has been passed: ever less.
float RubberDelta(float overshoot, float viewSize)
{
    // Keeps the sign and stays below the view's size, however far the pull: 100 past the end of a
    // view of 100 gives (1 - 1 / 1.55) * 100, about 35.
    return (1 - 1 / (std::abs(overshoot) * 0.55F / viewSize + 1)) * viewSize * (overshoot < 0 ? -1.0F : 1.0F);
}

/// The correction that brings the span [min, max] back over the view's.
float Correction(float min, float max, float viewMin, float viewMax, bool prefersMax)
{
    constexpr float Tolerance = 0.001F;
    // For a view from 0 to 100, a span from 20 to 220 leaves a gap at the lower end and gets -20;
    // one from -150 to 50 gets 50. A span that covers the view gets 0, and so do gaps within the
    // tolerance, which lets a spring come to rest.
    const float atMax = viewMax - max;
    const float atMin = viewMin - min;
    if (prefersMax && atMax > Tolerance)
        return atMax;
    if (atMin < -Tolerance)
        return atMin;
    return atMax > Tolerance ? atMax : 0;
}

} // namespace

void ScrollView::OnEnable()
{
    // OnDisable leaves the listeners in place, so each bar is connected to its own slot again:
    // Connect first removes the earlier listener, and the bar doesn't call twice.
    Connect(horizontalScrollbar, horizontalListener, horizontalScrollbar, false);
    Connect(verticalScrollbar, verticalListener, verticalScrollbar, true);
    UpdateBounds();
}

void ScrollView::OnDisable()
{
    isDragging = false;
    velocity = {};
}

void ScrollView::SetVerticalScrollbar(Scrollbar* value)
{
    Connect(verticalScrollbar, verticalListener, value, true);
}

void ScrollView::Connect(Optional<Scrollbar>& slot, int& listener, Scrollbar* bar, bool isVertical)
{
    if (slot)
        slot->onValueChanged.Remove(listener);
    slot = bar;
    if (bar)
        listener = bar->onValueChanged.Add(Delegate<void(float)>(
            this, [this, isVertical](float value) { SetNormalizedPosition(value, isVertical); }));
}

// Bounds

void ScrollView::UpdateBounds()
{
    const Node& view = ViewRect();
    viewBounds = view.LocalRect();
    const Affine toView = view.LocalToWorld().Inverse() * content->LocalToWorld();
    const Rect rect = content->LocalRect();
    const Vec2 corners[4] = {toView.Apply(rect.Min()), toView.Apply({rect.Right(), rect.y}),
                             toView.Apply({rect.x, rect.Top()}), toView.Apply({rect.Right(), rect.Top()})};
    Vec2 min = corners[0];
    Vec2 max = corners[0];
    for (const Vec2 corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    contentBounds = {min.x, min.y, max.x - min.x, max.y - min.y};
    // What is smaller than the view rests where its pivot says.
    const Vec2 spare = viewBounds.Size() - contentBounds.Size();
    // With a view from 0 to 100 and content 40 wide at 30, pivot 0.5, the spare 60 moves x to 30 -
    // 30 = 0. The box then equals the view, and OffsetAt sees no gap.
    if (spare.x > 0) {
        contentBounds.x -= spare.x * content->Pivot().x;
        contentBounds.width = viewBounds.width;
    }
    if (spare.y > 0) {
        contentBounds.y -= spare.y * content->Pivot().y;
        contentBounds.height = viewBounds.height;
    }
}

/// How far the content is out of its bounds when it moves by `delta` from where it is.
Vec2 ScrollView::OffsetAt(Vec2 delta) const
{
    if (movementType == MovementType::Unrestricted)
        return {};
    Vec2 offset;
    if (horizontal)
        offset.x = Correction(contentBounds.x + delta.x, contentBounds.Right() + delta.x, viewBounds.x,
                              viewBounds.Right(), false);
    if (vertical)
        offset.y = Correction(contentBounds.y + delta.y, contentBounds.Top() + delta.y, viewBounds.y,
                              viewBounds.Top(), true);
    return offset;
}

bool ScrollView::Fits(bool isVertical) const
{
    constexpr float Tolerance = 0.01F;
    return isVertical ? contentBounds.height <= viewBounds.height + Tolerance
                      : contentBounds.width <= viewBounds.width + Tolerance;
}

Vec2 ScrollView::NormalizedPosition()
{
    UpdateBounds();
    // Content 300 wide at -50, behind a view 100 wide at 0, hides 200 and stands at 50 / 200 =
    // 0.25. Past its ends it gives less than 0 or more than 1. What fits has nothing hidden to
    // divide by, so it is at 0 or 1.
    const auto part = [](bool fits, float viewMin, float contentMin, float hidden) {
        return fits ? (viewMin > contentMin ? 1.0F : 0.0F) : (viewMin - contentMin) / hidden;
    };
    return {part(Fits(false), viewBounds.x, contentBounds.x, contentBounds.width - viewBounds.width),
            part(Fits(true), viewBounds.y, contentBounds.y, contentBounds.height - viewBounds.height)};
}

void ScrollView::SetNormalizedPosition(Vec2 position)
{
    SetNormalizedPosition(position.x, false);
    SetNormalizedPosition(position.y, true);
}

// The reverse of NormalizedPosition: with 200 hidden and a view at 0, a position of 0.25 puts the
// content's start at -50. It also moves an axis that is switched off for the finger, and ends the
// coasting on this axis only.
void ScrollView::SetNormalizedPosition(float position, bool isVertical)
{
    UpdateBounds();
    const Vec2 hidden = contentBounds.Size() - viewBounds.Size();
    const Vec2 wanted = viewBounds.Min() - hidden * position;
    const Vec2 move = wanted - contentBounds.Min();
    Vec2 place = content->AnchoredPosition();
    (isVertical ? place.y : place.x) += isVertical ? move.y : move.x;
    (isVertical ? velocity.y : velocity.x) = 0;
    content->SetAnchoredPosition(place);
}

void ScrollView::SetContentAnchoredPosition(Vec2 position)
{
    const Vec2 now = content->AnchoredPosition();
    content->SetAnchoredPosition({horizontal ? position.x : now.x, vertical ? position.y : now.y});
}

// The finger and the wheel

/// Who stops a running list doesn't mean the row that happens to be there.
void ScrollView::OnPotentialDrag(PointerEvent& event)
{
    constexpr float Running = 100; // Units in a second.
    if (velocity.Length() > Running)
        event.pressed = nullptr;
    velocity = {};
}

void ScrollView::OnBeginDrag(PointerEvent& event)
{
    UpdateBounds();
    pressPoint = ScreenToLocal(ViewRect(), event.position);
    contentStart = content->AnchoredPosition();
    isDragging = true;
}

void ScrollView::OnDrag(PointerEvent& event)
{
    if (!isDragging)
        return;
    UpdateBounds();
    // Worked out from the start of the drag, not from the last event, so that what the rubber
    // holds back doesn't add up.
    const Vec2 moved = ScreenToLocal(ViewRect(), event.position) - pressPoint;
    Vec2 position = contentStart + moved * scrollFactor;
    const Vec2 offset = OffsetAt(position - content->AnchoredPosition());
    // The offset first puts the content back at its end; the rubber then lets part of the pull out
    // again. Pulled 100 too far in a view of 100, it stands about 35 beyond.
    position += offset;
    if (movementType == MovementType::Elastic) {
        if (offset.x != 0)
            position.x -= RubberDelta(offset.x, viewBounds.width);
        if (offset.y != 0)
            position.y -= RubberDelta(offset.y, viewBounds.height);
    }
    SetContentAnchoredPosition(position);
}

void ScrollView::OnEndDrag(PointerEvent&)
{
    // The velocity that LateUpdate has gathered stays, and Coast goes on with it.
    isDragging = false;
}

Vec2 ScrollView::WheelWay(const PointerEvent& event) const
{
    const Vec2 way{event.scroll.x, -event.scroll.y};
    if (vertical == horizontal)
        return way;
    // One wheel moves a list of either direction.
    const float most = std::abs(way.x) > std::abs(way.y) ? way.x : way.y;
    return vertical ? Vec2{0, most} : Vec2{most, 0};
}

void ScrollView::OnScroll(PointerEvent& event)
{
    UpdateBounds();
    const Vec2 way = WheelWay(event);
    // To show what lies to the right, the content goes left; for what lies below, it goes up.
    const Vec2 move = Vec2{-way.x, way.y} * (scrollSensitivity * WheelStep);
    Vec2 position = content->AnchoredPosition() + move;
    if (movementType == MovementType::Clamped)
        position += OffsetAt(position - content->AnchoredPosition());
    SetContentAnchoredPosition(position);
    isWheeling = true;
}

// Every frame

void ScrollView::Coast(float seconds)
{
    const Vec2 offset = OffsetAt({});
    if (isDragging || (offset == Vec2{} && velocity == Vec2{}))
        return;
    const Vec2 from = content->AnchoredPosition();
    Vec2 position = from;
    const auto move = [&](float& value, float& speed, float back) {
        if (movementType == MovementType::Elastic && back != 0) {
            // The wheel pushes further: it may, for a moment.
            const float smoothTime = isWheeling ? elasticity * 3 : elasticity;
            value = SmoothDamp(value, value + back, speed, smoothTime, seconds);
        } else if (inertia) {
            // The power of the time keeps the slowing independent of the frame rate: at 0.135, a
            // speed of 1000 is about 367 after half a second and 135 after one.
            speed *= std::pow(decelerationRate, seconds);
            value += speed * seconds;
        } else {
            speed = 0;
        }
        // Multiplying alone would leave an endless creep, so slow movement is cut off.
        if (std::abs(speed) < 1)
            speed = 0;
    };
    move(position.x, velocity.x, offset.x);
    move(position.y, velocity.y, offset.y);
    if (movementType == MovementType::Clamped) {
        const Vec2 back = OffsetAt(position - from);
        position += back;
        // At its end, it stands still: the next touch is a tap.
        velocity = {back.x != 0 ? 0 : velocity.x, back.y != 0 ? 0 : velocity.y};
    }
    SetContentAnchoredPosition(position);
}

void ScrollView::LateUpdate()
{
    UpdateBounds();
    const auto seconds = static_cast<float>(Loop::Get().UnscaledDeltaTime());
    if (seconds > 0) {
        Coast(seconds);
        if (isDragging && inertia) {
            // The content's own way since the last frame gives the speed, so seenPosition may
            // change only further down. After 0.02 seconds and 10 units, 500 is blended in by a
            // fifth. A finger that rests before it lets go makes the speed die down.
            const Vec2 speed = (content->AnchoredPosition() - seenPosition) / seconds;
            velocity = Lerp(velocity, speed, std::min(seconds * 10, 1.0F));
        }
    }
    isWheeling = false;
    UpdateBounds();
    const Vec2 position = content->AnchoredPosition();
    if (position == seenPosition && viewBounds == seenViewBounds && contentBounds == seenContentBounds)
        return;
    // Stored before the scrollbars are shown: if they resize the viewport, the next frame sees the
    // change and goes through this again.
    seenPosition = position;
    seenViewBounds = viewBounds;
    seenContentBounds = contentBounds;
    ShowScrollbars();
    onValueChanged(NormalizedPosition());
}

void ScrollView::ShowScrollbars()
{
    const Vec2 part = NormalizedPosition();
    const auto show = [&](Scrollbar* bar, ScrollbarVisibility visibility, bool isVertical) {
        if (!bar)
            return 0.0F;
        const bool isShown = visibility == ScrollbarVisibility::Permanent || !Fits(isVertical);
        bar->GetNode().SetActive(isShown);
        const float view = isVertical ? viewBounds.height : viewBounds.width;
        const float whole = isVertical ? contentBounds.height : contentBounds.width;
        const float beyond = isVertical ? std::abs(OffsetAt({}).y) : std::abs(OffsetAt({}).x);
        // Content pulled past its end shrinks the handle: 100 of 400 give 0.25, and with 20
        // beyond, 80 / 400 = 0.2.
        bar->SetHandleSize(whole > 0 ? (view - beyond) / whole : 1);
        // With a notification, the listener from Connect would set the position again and stop the
        // coasting.
        bar->SetValueWithoutNotify(isVertical ? part.y : part.x);
        if (!isShown || visibility != ScrollbarVisibility::AutoHideAndExpandViewport)
            return 0.0F;
        const Vec2 size = bar->GetNode().Size();
        return (isVertical ? size.x : size.y) + scrollbarSpacing;
    };
    const float right = show(verticalScrollbar, verticalScrollbarVisibility, true);
    const float bottom = show(horizontalScrollbar, horizontalScrollbarVisibility, false);
    // Asks for the settings, not for bars that are shown, so the viewport gets its full room back
    // once both are hidden.
    const bool expands = horizontalScrollbarVisibility == ScrollbarVisibility::AutoHideAndExpandViewport ||
                         verticalScrollbarVisibility == ScrollbarVisibility::AutoHideAndExpandViewport;
    if (!viewport || !expands)
        return;
    viewport->SetAnchors({0, 0}, {1, 1});
    // The left and upper edges stay where they are: with 20 for the right bar and a pivot of 0.5,
    // the viewport gets 20 narrower and its pivot goes 10 to the left.
    viewport->SetSizeDelta({-right, -bottom});
    viewport->SetAnchoredPosition({-right * (1 - viewport->Pivot().x), bottom * viewport->Pivot().y});
}

} // namespace engine
