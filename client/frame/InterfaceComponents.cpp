/*
 * These interface components thin lines on large screens, turn pointer events into a click with a
 * short bounce, and move the streaks on tags. The button's pointer handlers just set flags; its
 * Update plays the bounce and calls the action at the end. The tag clock adds up frame time until
 * it is paused, and each streak passes the clock's value to its material.
 */
#include "client/frame/InterfaceComponents.h"

#include "client/frame/UtilDevice.h"
#include "engine/core/Loop.h"
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using engine::Vec2;

REGISTER_COMPONENT(LineScaler, engine::Component, isHorizontalLine)
REGISTER_COMPONENT(TimeScaleIgnoreButton, engine::Component)
REGISTER_COMPONENT(TagStreakSceneTime, Pausable)
REGISTER_COMPONENT(TagStreak, engine::Component, tagStreak, stencilRef)

void LineScaler::SetScale(bool isHorizontal)
{
    const Vec2 screen = engine::Renderer::Get().ScreenSize();
    const Vec2 size = GetNode().Size();
    // On a screen 1800 pixels high, a height of 4 becomes 4 * 900 / 1800 = 2. A height of 1 stays
    // 1, so the line can't shrink away.
    if (isHorizontal)
        GetNode().SetHeight(std::max(1.0F, size.y * Util::DefaultCanvasResolution.y / screen.y));
    else
        GetNode().SetWidth(std::max(1.0F, size.x * Util::DefaultCanvasResolution.x / screen.x));
}

// TimeScaleIgnoreButton

void TimeScaleIgnoreButton::Init(Delegate<void()> onClick, engine::Node* animated)
{
    onClickAction = std::move(onClick);
    buttonTransform = animated ? animated : &GetNode();
}

void TimeScaleIgnoreButton::OnPointerDown(engine::PointerEvent&)
{
    // A press is ignored while a canceled one is still on its way back.
    pressed = pressed || !canceled;
}

void TimeScaleIgnoreButton::OnPointerUp(engine::PointerEvent&)
{
    released = released || pressed;
    pressed = false;
}

void TimeScaleIgnoreButton::OnPointerExit(engine::PointerEvent&)
{
    // Leaving after the release cancels nothing, as `pressed` is false by then.
    canceled = canceled || pressed;
    pressed = false;
}

void TimeScaleIgnoreButton::Update()
{
    if (pressed) {
        if (++count <= 2)
            SetScale(count);
        return;
    }
    if (!released && !canceled)
        return;
    // A quick tap plays on through frame 5 before it clicks. After a long hold the count is past 5
    // already, so the click comes in the next Update.
    if (++count <= maxCount) {
        SetScale(count);
        return;
    }
    const bool isClick = released && !canceled; // It may have been pressed once more, and left.
    released = canceled = false;
    count = 0;
    SetScale(0);
    if (isClick && onClickAction)
        onClickAction();
}

void TimeScaleIgnoreButton::SetScale(int frame)
{
    // Frames 0 to 5 give 1, 0.98, 0.96, 0.96, 0.98 and 1.
    if (buttonTransform)
        buttonTransform->SetScale(0.95F + 0.05F * std::abs(5 - 2 * static_cast<float>(frame)) / maxCount);
}

// Tags

void TagStreakSceneTime::OnEnable()
{
    elapsedTime = 0;
    Resume();
}

void TagStreakSceneTime::OnDisable()
{
    elapsedTime = 0;
    Pause();
}

void TagStreakSceneTime::Update()
{
    if (!IsPaused())
        elapsedTime += static_cast<float>(engine::Loop::Get().DeltaTime());
}

void TagStreak::Awake()
{
    tagStreakSceneTime = GetScene()->FindComponent<TagStreakSceneTime>(true);
    if (!tagStreak->GetMaterial())
        tagStreak->SetMaterial(engine::Material::Make("K7N/TagStreak"));
    tagStreak->OwnMaterial().SetFloat("_Stencil", stencilRef != 0 ? 1 : 0);
}

void TagStreak::Update()
{
    tagStreak->OwnMaterial().SetFloat("_ShaderTime",
                                      tagStreakSceneTime ? tagStreakSceneTime->ElapsedTime() : 0);
}

} // namespace k7n
