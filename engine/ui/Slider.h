#pragma once

#include "engine/core/Delegate.h"
#include "engine/ui/Selectable.h"

namespace engine {

enum class SlideDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom
};

/// A value between two bounds that the finger sets: by pressing beside the handle, or by dragging. `fill` and
/// `handle` move within their own parents.
class Slider : public Selectable, public IDrag
{
    COMPONENT(Slider, Selectable, minValue, maxValue, value, wholeNumbers, direction, fill, handle)

public:
    Event<float> onValueChanged;

    float Value() const { return value; }
    /// Keeps it within the bounds; tells only of changes.
    void SetValue(float wanted) { Set(wanted, true); }
    void SetValueWithoutNotify(float wanted) { Set(wanted, false); }
    float MinValue() const { return minValue; }
    float MaxValue() const { return maxValue; }
    void SetRange(float min, float max);
    bool IsWholeNumbers() const { return wholeNumbers; }
    void SetWholeNumbers(bool on);
    /// 0 to 1.
    float NormalizedValue() const;
    void SetNormalizedValue(float part) { SetValue(minValue + part * (maxValue - minValue)); }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void Set(float wanted, bool notifies);
    void ShowValue();
    float PartAt(const PointerEvent& event) const;

    float minValue = 0;
    float maxValue = 1;
    float value = 0;
    bool wholeNumbers = false;
    SlideDirection direction = SlideDirection::LeftToRight;
    Optional<Node> fill;
    Optional<Node> handle;
    float grabOffset = 0; ///< Between the finger and the handle's middle, as a part of the way.
};

/// Shows which part of a list is seen, and moves it.
class Scrollbar : public Selectable, public IDrag
{
    COMPONENT(Scrollbar, Selectable, value, size, direction, handle)

public:
    Event<float> onValueChanged;

    /// 0 to 1.
    float Value() const { return value; }
    void SetValue(float wanted) { Set(wanted, true); }
    void SetValueWithoutNotify(float wanted) { Set(wanted, false); }
    /// The handle's part of the bar.
    float HandleSize() const { return size; }
    void SetHandleSize(float part);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void Set(float wanted, bool notifies);
    void ShowValue();
    float PartAt(const PointerEvent& event) const;

    float value = 0;
    float size = 0.2F;
    SlideDirection direction = SlideDirection::LeftToRight;
    Optional<Node> handle;
    float grabOffset = 0;
};

} // namespace engine
