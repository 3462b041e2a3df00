#pragma once

#include "client/frame/PausableUtil.h"
#include "engine/draw/Graphic.h"
#include "engine/ui/Pointer.h"

#include <functional>

namespace k7n {

/// Keeps a thin line as thin as it is on a screen of 1600 x 900 pixels.
class LineScaler : public engine::Component
{
    COMPONENT(LineScaler)

public:
    void Init(bool isHorizontal) { SetScale(isHorizontal); }
    /// Each call makes the line thinner once more.
    void SetScale(bool isHorizontal);

protected:
    void Awake() override { Init(isHorizontalLine); }

private:
    bool isHorizontalLine = true;
};

/// A button that also works while the game stands still: it counts frames instead of time.
class TimeScaleIgnoreButton : public engine::Component,
                              public engine::IUpdate,
                              public engine::IPointerDown,
                              public engine::IPointerUp,
                              public engine::IPointerEnterExit
{
    COMPONENT(TimeScaleIgnoreButton)

public:
    /// Without a node to animate, it is the button itself.
    void Init(Delegate<void()> onClick, engine::Node* animated = nullptr);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void Update() override;

private:
    static constexpr int maxCount = 5; ///< Frames of the way there and back.
    void SetScale(int frame);

    bool pressed = false;
    bool released = false; ///< On its way back, and then the click.
    bool canceled = false; ///< On its way back without one.
    int count = 0;
    Delegate<void()> onClickAction;
    Ref<engine::Node> buttonTransform;
};

/// The clock of a screen's moving tags. It counts while the screen can be seen and starts afresh with it.
class TagStreakSceneTime : public Pausable, public engine::IUpdate
{
    COMPONENT(TagStreakSceneTime)

public:
    float ElapsedTime() const { return elapsedTime; }
    void Update() override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    float elapsedTime = 0; ///< Seconds.
};

/// A streak of light that runs over a tag, in step with all others of its screen.
class TagStreak : public engine::Component, public engine::IUpdate
{
    COMPONENT(TagStreak)

public:
    void Update() override;

protected:
    void Awake() override;

private:
    Ref<engine::Graphic> tagStreak;
    int stencilRef = 0; ///< Other than 0 inside of a mask.
    Ref<TagStreakSceneTime> tagStreakSceneTime;
};

} // namespace k7n
