/*
 * Adds callbacks to the engine's slider, a limit to how far the finger may stray, and a preview of
 * a gain. Where an override passes the event on, the engine's slider handles it first, so the
 * callback gets the value after it. PredicSlider stands apart: it reads another slider and
 * stretches a rectangle over the part to be gained.
 */
#include "client/ui/Sliders.h"

#include "engine/draw/Canvas.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using engine::PointerEvent;
using engine::Slider;
using engine::Vec2;

REGISTER_COMPONENT(ExtendedSlider)
REGISTER_COMPONENT(DraggableRangeSlider, Slider, sliderDraggableArea, OnValueChangedSE)
REGISTER_COMPONENT(PredicSlider, Component, slider, fillRect)

// ExtendedSlider

void ExtendedSlider::OnPointerUp(PointerEvent& event)
{
    Slider::OnPointerUp(event);
    PointerUp(Value());
}

void ExtendedSlider::OnPointerDown(PointerEvent& event)
{
    Slider::OnPointerDown(event);
    PointerDown(Value());
}

// DraggableRangeSlider

void DraggableRangeSlider::OnPointerEnter(PointerEvent& event)
{
    Slider::OnPointerEnter(event);
    PointerEnter(Value());
}

void DraggableRangeSlider::OnPointerUp(PointerEvent& event)
{
    Slider::OnPointerUp(event);
    PointerUp(Value());
}

void DraggableRangeSlider::OnDrag(PointerEvent& event)
{
    if (IsInDraggableArea(event.position)) {
        Slider::OnDrag(event);
        return;
    }
    // Outside the area the value stops following, and the owner hears PointerUp and then EndDrag,
    // as if the finger had lifted.
    OnPointerUp(event);
    EndDrag(Value());
}

bool DraggableRangeSlider::IsInDraggableArea(Vec2 screen) const
{
    const engine::Node* parent = GetNode().Parent();
    if (!sliderDraggableArea || !parent)
        return true;
    // A SizeDelta of 200 by 80 reaches 100 to each side and 40 up and down, edges included.
    const Vec2 reach = sliderDraggableArea->SizeDelta() / 2;
    const Vec2 away = ScreenToLocal(*parent, screen) - sliderDraggableArea->LocalPosition();
    return std::abs(away.x) <= reach.x && std::abs(away.y) <= reach.y;
}

// PredicSlider

void PredicSlider::SetValue(float gain)
{
    const float base = slider->Value();
    // At 80 of 100 a gain of 30 is cut to 20; a negative gain becomes 0.
    value = std::clamp(base + gain, base, slider->MaxValue()) - base;
    if (slider->IsWholeNumbers())
        value = std::nearbyint(value);
    ShowValue();
}

void PredicSlider::ShowValue()
{
    const float range = slider ? slider->MaxValue() - slider->MinValue() : 0;
    if (!fillRect || range <= 0)
        return;
    const float from = slider->NormalizedValue();
    // From 80 of 100 with 20 to gain, the rectangle spans 0.8 to 1. It is capped again because the
    // slider may have moved since the gain was set.
    const float to = std::min(from + value / range, 1.0F);
    fillRect->SetAnchors({from, fillRect->AnchorMin().y}, {to, fillRect->AnchorMax().y});
    fillRect->SetActive(to > from);
}

} // namespace k7n
