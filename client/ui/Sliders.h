#pragma once

#include "client/frame/AppParts.h"
#include "engine/ui/Slider.h"

namespace k7n {

/// Tells when the finger comes and goes.
class ExtendedSlider : public engine::Slider
{
    COMPONENT(ExtendedSlider, engine::Slider)

public:
    using Action = engine::Delegate<void(float)>;
    Action startDrag;
    Action endDrag;
    Action PointerUp;
    Action PointerDown;

    void OnBeginDrag(engine::PointerEvent&) override { startDrag(Value()); }
    void OnEndDrag(engine::PointerEvent&) override { endDrag(Value()); }
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;
};

/// Follows the finger only while it stays within an area beside the slider.
class DraggableRangeSlider : public engine::Slider
{
    COMPONENT(DraggableRangeSlider)

public:
    using Action = engine::Delegate<void(float)>;
    Action BeginDrag;
    Action EndDrag;
    Action PointerUp;
    Action PointerEnter;
    CommonSE OnValueChangedSE = CommonSE::Adjust; ///< For the owner to play.

    void OnBeginDrag(engine::PointerEvent&) override { BeginDrag(Value()); }
    void OnEndDrag(engine::PointerEvent&) override { EndDrag(Value()); }
    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;

private:
    bool IsInDraggableArea(engine::Vec2 screen) const;
    engine::Optional<engine::Node> sliderDraggableArea;
};

/// Shows on top of a bar what it will gain, never past its end.
class PredicSlider : public engine::Component
{
    COMPONENT(PredicSlider)

public:
    void SetValue(float gain);
    float Value() const { return value; }

protected:
    void OnEnable() override { ShowValue(); }

private:
    void ShowValue();

    Ref<engine::Slider> slider;
    engine::Optional<engine::Node> fillRect;
    float value = 0;
};

} // namespace k7n
