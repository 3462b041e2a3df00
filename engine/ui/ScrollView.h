#pragma once

#include "engine/core/Delegate.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"

namespace engine {

/// Shows a part of something larger, `content`, which the finger, the wheel or scrollbars move. Lists derive
/// from it or listen to it.
class ScrollView : public Component, public IDrag, public IScroll, public ILateUpdate
{
    COMPONENT(ScrollView, Component, content, viewport, horizontal, vertical, movementType, elasticity,
              inertia, decelerationRate, scrollFactor, scrollSensitivity, horizontalScrollbar,
              verticalScrollbar, horizontalScrollbarVisibility, verticalScrollbarVisibility, scrollbarSpacing)

public:
    enum class MovementType
    {
        Unrestricted,
        Elastic, ///< The ends give way and pull back.
        Clamped
    };
    enum class ScrollbarVisibility
    {
        Permanent,
        AutoHide,                 ///< Hidden while everything fits.
        AutoHideAndExpandViewport ///< The same, and the viewport takes its place.
    };

    Ref<Node> content;
    Optional<Node> viewport; ///< None: this node itself.
    bool horizontal = true;
    bool vertical = true;
    MovementType movementType = MovementType::Elastic;
    float elasticity = 0.1F;
    bool inertia = true;
    float decelerationRate = 0.135F; ///< What is left of the speed after a second.
    float scrollFactor = 1;          ///< How far the content follows the finger.
    float scrollSensitivity = 1;

    /// Where the content stands, from (0, 0) at its lower left end to (1, 1). Comes whenever it has moved.
    Event<Vec2> onValueChanged;

    Node& ViewRect() const { return viewport ? *viewport : GetNode(); }
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    virtual void SetNormalizedPosition(float position, bool isVertical);
    Vec2 Velocity() const { return velocity; }
    /// Ends the coasting.
    virtual void StopMovement() { velocity = {}; }
    bool IsDragging() const { return isDragging; }

    void SetVerticalScrollbar(Scrollbar* value);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void LateUpdate() override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    /// How far the wheel was turned towards the content's right and lower end.
    Vec2 WheelWay(const PointerEvent& event) const;
    virtual void SetContentAnchoredPosition(Vec2 position);

private:
    void UpdateBounds();
    Vec2 OffsetAt(Vec2 delta) const;
    void Coast(float seconds);
    void ShowScrollbars();
    void Connect(Optional<Scrollbar>& slot, int& listener, Scrollbar* bar, bool isVertical);
    bool Fits(bool isVertical) const;

    Optional<Scrollbar> horizontalScrollbar;
    Optional<Scrollbar> verticalScrollbar;
    ScrollbarVisibility horizontalScrollbarVisibility = ScrollbarVisibility::Permanent;
    ScrollbarVisibility verticalScrollbarVisibility = ScrollbarVisibility::Permanent;
    float scrollbarSpacing = 0;
    int horizontalListener = 0;
    int verticalListener = 0;

    Rect viewBounds;
    Rect contentBounds; ///< In the view's space; at least as large as the view.
    Vec2 velocity;
    bool isDragging = false;
    bool isWheeling = false;
    Vec2 pressPoint; ///< In the view's space.
    Vec2 contentStart;
    Vec2 seenPosition;
    Rect seenViewBounds;
    Rect seenContentBounds;
};

} // namespace engine
