/*
 * Lets two fingers zoom a picture and settles when a ScrollView may pan. On the map, a drag starts
 * Pinch, which measures the fingers frame by frame and passes the change to Zoom; ZoomArea keeps
 * scale and place within limits, using sizes read once in Start. PinchInPinchOut switches the
 * scrolling by finger count and scale, and reports a tap. Both loops end through a cancellation
 * token when the drag does.
 */
#include "client/ui/PinchZoom.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using engine::Input;
using engine::Node;
using engine::PointerEvent;
using engine::ScrollView;
using engine::Touch;
using engine::Vec2;

REGISTER_COMPONENT(MapPinchInOut, Component, zoomSpeed, map, scrollRect, thisCanvas)
REGISTER_COMPONENT(PinchInPinchOut, Component, target, scrollRect, canDragWhenScale1)

namespace {

void SetScrolling(const Ref<ScrollView>& view, bool isOn)
{
    if (!view)
        return;
    view->horizontal = isOn;
    view->vertical = isOn;
}

/// Elsewhere only one finger counts.
void AllowTwoFingers(bool isAllowed)
{
    if (Input::Exists())
        Input::Get().SetMultiTouchEnabled(isAllowed);
}

/// Two fingers zoom; meanwhile none of them pans, however the pinch ends.
class PanningStops
{
public:
    explicit PanningStops(const Ref<ScrollView>& view) : view(view) { SetScrolling(view, false); }
    PanningStops(const PanningStops&) = delete;
    PanningStops& operator=(const PanningStops&) = delete;
    ~PanningStops() { SetScrolling(view, true); }

private:
    Ref<ScrollView> view;
};

} // namespace

// ZoomArea

void ZoomArea::SetUp(const Node& picture, const Node& window)
{
    map = picture.Size();
    canvas = window.Size();
}

Vec2 ZoomArea::Adjust(Vec2 place, float scale) const
{
    const auto limit = [scale](float value, float size, float window) {
        // Half of what sticks out of the window, or 0. A picture 1000 wide at scale 2 in a window
        // of 1200 may move 400 either way, so 500 becomes 400; at scale 1 it stays at 0.
        const float reach = std::max((size * scale - window) / 2, 0.0F);
        return std::clamp(value, -reach, reach);
    };
    return {limit(place.x, map.x, canvas.x), limit(place.y, map.y, canvas.y)};
}

void ZoomArea::Zoom(Node& picture, float distance) const
{
    const float scale = std::clamp(picture.Scale().x + distance, ZoomMin, ZoomMax);
    // Limited for the new scale, not the old: after zooming out, the former place could leave an
    // empty edge.
    picture.SetLocalPosition(Adjust(picture.LocalPosition(), scale));
    picture.SetScale(scale);
}

// MapPinchInOut

void MapPinchInOut::Start()
{
    const auto* canvas = GetInParent<engine::Canvas>();
    area.SetUp(*map, thisCanvas ? *thisCanvas : canvas ? canvas->GetNode() : GetNode());
}

void MapPinchInOut::OnEnable()
{
    AllowTwoFingers(true);
}

void MapPinchInOut::OnDisable()
{
    AllowTwoFingers(false);
}

void MapPinchInOut::OnBeginDrag(PointerEvent&)
{
    Pinch(pinch.Renew()).Forget();
}

void MapPinchInOut::OnDrag(PointerEvent&) {}

void MapPinchInOut::OnEndDrag(PointerEvent&)
{
    pinch.Cancel();
}

Task<> MapPinchInOut::Pinch(CancellationToken token)
{
    // With a single finger this ends at once, and the view pans as usual.
    while (!token.IsCancellationRequested() && Input::Get().Touches().size() >= 2) {
        const Touch first = Input::Get().Touches()[0];
        const Touch second = Input::Get().Touches()[1];
        // Lives for one round, across the wait below, so panning comes back even when the wait is
        // cancelled.
        const PanningStops hold(scrollRect);
        // Position minus delta is where a finger was before. Fingers at 100 and 300 that moved by
        // -10 and +10 were 180 apart and are now 200, so Zoom gets 20 * zoomSpeed.
        const float before = (first.position - first.delta - second.position + second.delta).Length();
        const float now = (first.position - second.position).Length();
        co_await engine::NextFrame(token);
        if (first.phase == engine::TouchPhase::Moved && second.phase == engine::TouchPhase::Moved && map)
            Zoom((now - before) * zoomSpeed);
    }
}

// PinchInPinchOut

void PinchInPinchOut::Start()
{
    AllowTwoFingers(true);
    const auto* canvas = GetInParent<engine::Canvas>();
    if (canvas)
        scrollRect->GetNode().SetSize(canvas->GetNode().Size());
}

void PinchInPinchOut::OnDestroy()
{
    AllowTwoFingers(false);
}

void PinchInPinchOut::OnPointerDown(PointerEvent&)
{
    // Set again by OnBeginDrag: an exit without a drag in between counts as a tap.
    isDrag = false;
}

/// A finger that leaves the screen leaves the picture, too.
void PinchInPinchOut::OnPointerExit(PointerEvent&)
{
    if (!isDrag && OnClick && Input::Get().Touches().size() <= 1)
        OnClick();
}

void PinchInPinchOut::OnBeginDrag(PointerEvent&)
{
    isDrag = true;
    WatchTouches(watch.Renew()).Forget();
}

void PinchInPinchOut::OnDrag(PointerEvent&) {}

void PinchInPinchOut::OnEndDrag(PointerEvent&)
{
    watch.Cancel();
}

Task<> PinchInPinchOut::WatchTouches(CancellationToken token)
{
    constexpr float Tolerance = 0.01F;
    while (!token.IsCancellationRequested() && target) {
        const bool isFree = canDragWhenScale1 && Input::Get().Touches().size() == 1;
        // 1.005 still counts as scale 1, 1.02 as zoomed.
        const bool isZoomed = std::abs(target->Scale().x - 1) > Tolerance;
        SetScrolling(scrollRect, isFree || isZoomed);
        // One finger may pan at any scale here, so nothing is left to watch until the next drag.
        if (isFree)
            co_return;
        co_await engine::NextFrame(token);
    }
}

} // namespace k7n
