#pragma once

#include "client/models/PuppetController.h"
#include "engine/ui/Pointer.h"

namespace k7n {

class DraggableRangeSlider;

/// Lets the player drag and zoom the model that fills the screen sideways, and keeps it within the canvas.
class PuppetSidewaysPuppetMoveController : public engine::Component,
                                           public engine::IPointerDown,
                                           public engine::IDrag
{
    COMPONENT(PuppetSidewaysPuppetMoveController)

public:
    static constexpr float DragMoveSpeed = 1;
    static constexpr float MinScale = 1;
    static constexpr float MaxScale = 1.5F;

    /// `scaleCenterPosX`: how far from the model's place the point lies about which it grows.
    void Init(PuppetController* controller, float scaleCenterPosX);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

    void SetPuppetScale();
    engine::Vec2 ClampPosition(engine::Vec2 target) const;
    static engine::Vec2 GetScaledPositionFromPivot(engine::Vec2 pos, engine::Vec2 pivot, float newScale,
                                                   float oldScale);

private:
    engine::Ref<engine::Node> canvas;
    engine::Ref<DraggableRangeSlider> scaleSlider;
    float horizontalSpace = 200;
    float topSpace = -650;
    float bottomSpace = 600;
    engine::Vec2 scaleCenterPos;
    engine::Vec2 currentPos;
    float currentScale = 1;
    engine::Ref<PuppetController> puppetController;
    bool isSettingScale = false;
};

} // namespace k7n
