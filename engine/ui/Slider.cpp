/*
 * Turns a finger's place on screen into a value, and a value into the anchors of a fill or handle.
 * Both controls work the same way: a press or drag is measured by PartAt as a part from 0 to 1,
 * passes through Set, which bounds it and drops what changes nothing, and ShowValue then lays out
 * the nodes before listeners hear of it. grabOffset links a press to the drags after it, so
 * OnPointerDown has to come before OnDrag.
 */
#include "engine/ui/Slider.h"

#include "engine/draw/Canvas.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(Slider)
REGISTER_COMPONENT(Scrollbar)

namespace {

bool IsVertical(SlideDirection direction)
{
    return direction == SlideDirection::BottomToTop || direction == SlideDirection::TopToBottom;
}

bool IsReversed(SlideDirection direction)
{
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

/// Lays a node over a part of its parent, from 0 to 1 in the slide's direction.
void Span(Node& node, SlideDirection direction, float from, float to)
{
    // Mirrors the span, and swaps its ends so that from stays the smaller: 0 to 0.3 becomes 0.7 to
    // 1.
    if (IsReversed(direction)) {
        std::swap(from, to);
        from = 1 - from;
        to = 1 - to;
    }
    // Starts from the present anchors, so that the axis across the slide keeps its own.
    Vec2 min = node.AnchorMin();
    Vec2 max = node.AnchorMax();
    (IsVertical(direction) ? min.y : min.x) = from;
    (IsVertical(direction) ? max.y : max.x) = to;
    node.SetAnchors(min, max);
}

/// Where the finger is on the way through a node's rectangle, 0 to 1.
float PartOf(const Node& area, SlideDirection direction, Vec2 screen)
{
    const Rect rect = area.LocalRect();
    const Vec2 local = ScreenToLocal(area, screen);
    // The divisor is at least 1, so an area without size doesn't divide by zero. The result isn't
    // bounded here: a finger outside gives less than 0 or more than 1, and Set bounds it.
    const float part = IsVertical(direction) ? (local.y - rect.y) / std::max(rect.height, 1.0F)
                                             : (local.x - rect.x) / std::max(rect.width, 1.0F);
    return IsReversed(direction) ? 1 - part : part;
}

/// Whether the finger is on the node itself.
bool IsOn(const Node& node, Vec2 screen)
{
    return node.LocalRect().Contains(ScreenToLocal(node, screen));
}

} // namespace

// Slider

void Slider::OnEnable()
{
    Selectable::OnEnable();
    // Brings a loaded value within its bounds without telling listeners. ShowValue follows because
    // Set returns early when nothing changed.
    Set(value, false);
    ShowValue();
}

void Slider::SetRange(float min, float max)
{
    minValue = min;
    maxValue = max;
    Set(value, true);
    // The same value can be another part of the new range, and Set shows nothing then: 1 is half
    // of 0 to 2, but a quarter of 0 to 4.
    ShowValue();
}

void Slider::SetWholeNumbers(bool on)
{
    wholeNumbers = on;
    Set(value, true);
}

float Slider::NormalizedValue() const
{
    return maxValue == minValue ? 0 : (value - minValue) / (maxValue - minValue);
}

void Slider::Set(float wanted, bool notifies)
{
    // With crossed bounds minValue wins, where std::clamp would be undefined.
    wanted = std::max(minValue, std::min(wanted, maxValue));
    if (wholeNumbers)
        wanted = std::round(wanted);
    if (wanted == value)
        return;
    value = wanted;
    ShowValue();
    if (notifies)
        onValueChanged(value);
}

void Slider::ShowValue()
{
    const float part = NormalizedValue();
    if (fill)
        Span(*fill, direction, 0, part);
    if (handle)
        Span(*handle, direction, part, part);
}

float Slider::PartAt(const PointerEvent& event) const
{
    // The handle's anchors are parts of its parent, so the finger is measured there too.
    const Node* area = handle ? handle->Parent() : fill ? fill->Parent() : nullptr;
    return PartOf(area ? *area : GetNode(), direction, event.position);
}

void Slider::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    if (!IsInteractable())
        return;
    // Grabbed beside its middle, the handle doesn't jump there.
    const bool isOnHandle = handle && IsOn(*handle, event.position);
    // Grabbed at 0.53 with the value at 0.5, the offset is 0.03, and a drag to 0.73 gives 0.7.
    grabOffset = isOnHandle ? PartAt(event) - NormalizedValue() : 0;
    if (!isOnHandle)
        SetNormalizedValue(PartAt(event));
}

void Slider::OnDrag(PointerEvent& event)
{
    if (IsInteractable())
        SetNormalizedValue(PartAt(event) - grabOffset);
}

// Scrollbar

void Scrollbar::OnEnable()
{
    Selectable::OnEnable();
    ShowValue();
}

void Scrollbar::SetHandleSize(float part)
{
    part = std::clamp(part, 0.0F, 1.0F);
    if (part == size)
        return;
    size = part;
    ShowValue();
}

void Scrollbar::Set(float wanted, bool notifies)
{
    wanted = std::clamp(wanted, 0.0F, 1.0F);
    if (wanted == value)
        return;
    value = wanted;
    ShowValue();
    if (notifies)
        onValueChanged(value);
}

void Scrollbar::ShowValue()
{
    // The handle's start has only 1 - size of the way to run: value 0.5 and size 0.2 cover 0.4 to
    // 0.6.
    if (handle)
        Span(*handle, direction, value * (1 - size), value * (1 - size) + size);
}

float Scrollbar::PartAt(const PointerEvent& event) const
{
    const Node* area = handle ? handle->Parent() : nullptr;
    return PartOf(area ? *area : GetNode(), direction, event.position);
}

void Scrollbar::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    // A handle that fills the bar has no way to go, and OnDrag would divide by zero.
    if (!IsInteractable() || size >= 1)
        return;
    const bool isOnHandle = handle && IsOn(*handle, event.position);
    // Counted from the handle's start, not its middle. Beside the handle, half its size brings its
    // middle under the finger: a press at 0.7 with size 0.2 gives (0.7 - 0.1) / 0.8 = 0.75, which
    // covers 0.6 to 0.8.
    grabOffset = isOnHandle ? PartAt(event) - value * (1 - size) : size / 2;
    if (!isOnHandle)
        OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent& event)
{
    if (IsInteractable() && size < 1)
        SetValue((PartAt(event) - grabOffset) / (1 - size));
}

} // namespace engine
