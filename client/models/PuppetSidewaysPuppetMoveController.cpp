/*
 * Turns one-finger drags and slider changes into moves and scales of a puppet controller. Init has
 * to come first, as it supplies the controller, the start position and the slider's callbacks. A
 * press records where finger and model were, and Update works out each new position from that
 * record. Both dragging and scaling pass through ClampPosition and share currentPos, while
 * isSettingScale keeps a drag from moving the model during use of the slider.
 */
#include "client/models/PuppetSidewaysPuppetMoveController.h"

#include "client/ui/Sliders.h"

namespace k7n {

using engine::Vec2;

REGISTER_COMPONENT(PuppetSidewaysPuppetMoveController, engine::Component, canvas, scaleSlider,
                   horizontalSpace, topSpace, bottomSpace)

void PuppetSidewaysPuppetMoveController::Init(PuppetController* controller, float scaleCenterPosX)
{
    puppetController = controller;
    currentPos = controller->GetStartPos();
    // Fixed here once: the point doesn't follow the model when it is dragged, and the limits in
    // ClampPosition are measured from it too.
    scaleCenterPos = {currentPos.x + scaleCenterPosX, 0};
    currentScale = MinScale;
    scaleSlider->SetRange(MinScale, MaxScale);
    scaleSlider->SetValueWithoutNotify(MinScale);
    scaleSlider->onValueChanged.Set({this, [this](float) { SetPuppetScale(); }});
    scaleSlider->PointerUp = {this, [this](float) { isSettingScale = false; }};
    scaleSlider->BeginDrag = {this, [this](float) { isSettingScale = true; }};
}

void PuppetSidewaysPuppetMoveController::OnPointerDown(engine::PointerEvent& event)
{
    // A press made while the slider is in use starts no drag; -1 stands for none.
    finger = isSettingScale ? -1 : event.pointerId;
    touchStartScreenPos = event.position;
    objectStartLocalPosition = currentPos;
}

void PuppetSidewaysPuppetMoveController::OnEndDrag(engine::PointerEvent& /*event*/)
{
    finger = -1;
}

/// Pixels of the screen are taken as layout units, and a second finger holds the model still.
void PuppetSidewaysPuppetMoveController::Update()
{
    if (finger < 0 || isSettingScale || !puppetController)
        return;
    const auto& touches = engine::Input::Get().Touches();
    // The drag isn't ended here, since `finger` stays set: a later frame with a single touch moves
    // the model again.
    if (touches.size() != 1)
        return;
    const engine::Touch& touch = touches.front();
    if (touch.phase == engine::TouchPhase::Ended || touch.phase == engine::TouchPhase::Canceled) {
        finger = -1;
        return;
    }
    if (touch.phase != engine::TouchPhase::Moved)
        return;
    // Worked out from the whole way since the press, so frames don't add up errors. Pressed at x
    // 100 with the model at 20, a finger at 150 asks for 70 before the limits apply.
    currentPos =
        ClampPosition((touch.position - touchStartScreenPos) * DragMoveSpeed + objectStartLocalPosition);
    puppetController->Move(currentPos, 0);
}

void PuppetSidewaysPuppetMoveController::SetPuppetScale()
{
    isSettingScale = true;
    const float scale = scaleSlider->Value();
    // Has to run before currentScale is overwritten, as the ratio needs the old scale. Going from
    // 1 to 1.5 about x 100, a model at 40 moves to 100 - 60 * 1.5 = 10.
    currentPos = ClampPosition(GetScaledPositionFromPivot(currentPos, scaleCenterPos, scale, currentScale));
    currentScale = scale;
    puppetController->SetScale(scale, 0);
    puppetController->Move(currentPos, 0);
}

Vec2 PuppetSidewaysPuppetMoveController::ClampPosition(Vec2 target) const
{
    const Vec2 half = canvas->Size() / 2;
    const auto clamp = [](float value, float low, float high) {
        // The low limit wins when they cross. With half.y 150 and horizontalSpace 200, low is 50
        // and high is -50 about the centre, and each value becomes 50. std::clamp would be
        // undefined there.
        return std::max(low, std::min(value, high)); // On a small canvas the two may cross.
    };
    // With half.x 1000 and the default spaces, x may run from 350 below the centre to 1600 above
    // it.
    return {clamp(target.x, scaleCenterPos.x - half.x - topSpace, scaleCenterPos.x + half.x + bottomSpace),
            clamp(target.y, scaleCenterPos.y - (half.y - horizontalSpace),
                  scaleCenterPos.y + (half.y - horizontalSpace))};
}

Vec2 PuppetSidewaysPuppetMoveController::GetScaledPositionFromPivot(Vec2 pos, Vec2 pivot, float newScale,
                                                                    float oldScale)
{
    return pivot + (pos - pivot) * (newScale / oldScale);
}

} // namespace k7n
