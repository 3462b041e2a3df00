#pragma once

#include "client/models/PuppetController.h"
#include "engine/ui/Pointer.h"

namespace k7n {

class DraggableRangeSlider;

/// Lets the player drag and zoom the model that fills the screen sideways, and keeps it within the canvas.
class PuppetSidewaysPuppetMoveController : public engine::Component,
                                           public engine::IUpdate,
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

    void Update() override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent& event) override;

    void SetPuppetScale();
    engine::Vec2 ClampPosition(engine::Vec2 target) const;
    static engine::Vec2 GetScaledPositionFromPivot(engine::Vec2 pos, engine::Vec2 pivot, float newScale,
                                                   float oldScale);

private:
    engine::Ref<engine::Node> canvas; ///< The model must stay in it.
    engine::Ref<DraggableRangeSlider> scaleSlider;
    float horizontalSpace = 200; ///< Taken off both ends of the way up and down.
    float topSpace = -650;       ///< More room at the low end of the way across; here, less.
    float bottomSpace = 600;
    engine::Vec2 scaleCenterPos;
    engine::Vec2 currentPos;
    float currentScale = 1;
    engine::Vec2 touchStartScreenPos;
    engine::Vec2 objectStartLocalPosition;
    int finger = -1; ///< That drags.
    engine::Ref<PuppetController> puppetController;
    bool isSettingScale = false; ///< The slider is in use.
};

} // namespace k7n
