#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"

#include <functional>
#include <vector>

namespace k7n {

/// Covers the screen and uncovers it.
class FadeCurtain : public engine::Component
{
    COMPONENT(FadeCurtain)

public:
    Task<> FadeIn() { return Fade(1); }
    Task<> FadeOut() { return Fade(0); }

private:
    static constexpr float DelayTime = 0.25F;
    Task<> Fade(float alpha);
    Ref<engine::CanvasGroup> canvasGroup;
};

/// Covers the screen with a moving pattern while something loads.
class LoadingCurtain : public engine::Component
{
    COMPONENT(LoadingCurtain)

public:
    void Show(Delegate<void()> onComplete = {});
    void Hide(Delegate<void()> onComplete = {});

private:
    engine::Material& Material();
    void FadeTo(float alpha, Delegate<void()> onComplete);
    Task<> Move();

    Ref<engine::Graphic> curtainImage;
    Own<engine::Material> materialCache;
    float time = 0;
    bool isEnabled = false;
    bool isMoving = false;
    engine::Tween fade;
};

/// Brings the parts of a screen in when it comes up: bars from their edges, the middle by itself.
class DefaultCanvasFadeController : public engine::Component
{
    COMPONENT(DefaultCanvasFadeController)

public:
    enum class Direction : std::int32_t
    {
        Top = 1,
        Bottom = 2,
        Center = 4,
        Right = 8,
        Left = 16,
        All = 31
    };
    enum class Movable : std::int32_t
    {
        None = 0,
        Top = 1,
        Bottom = 2,
        Center = 4,
        Right = 8,
        Left = 16,
        All = 31
    };

    /// Fades in the named groups; those in `movable` slide in. Does nothing while it is doing so already.
    Task<> Show(Direction direction = Direction::All, Movable movable = Movable::All);
    /// At once.
    void AllShow(Direction direction = Direction::All) { SetAll(direction, true); }
    void AllHide(Direction direction = Direction::All) { SetAll(direction, false); }

protected:
    void Awake() override;

private:
    struct Side;
    void FadeIn(engine::Sequence& sequence, const Side& side, bool shouldMove);
    void SetAll(Direction direction, bool isShow);
    engine::CanvasGroup* GroupOf(const Side& side) const;

    std::vector<engine::Optional<engine::CanvasGroup>> canvasGroups; ///< Top, bottom, centre, right, left.
    std::vector<engine::Vec2> places;                                ///< Where they rest.
    bool fadePlaying = false;
};

constexpr DefaultCanvasFadeController::Direction operator|(DefaultCanvasFadeController::Direction a,
                                                           DefaultCanvasFadeController::Direction b)
{
    return static_cast<DefaultCanvasFadeController::Direction>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr DefaultCanvasFadeController::Movable operator|(DefaultCanvasFadeController::Movable a,
                                                         DefaultCanvasFadeController::Movable b)
{
    return static_cast<DefaultCanvasFadeController::Movable>(static_cast<int>(a) | static_cast<int>(b));
}

} // namespace k7n
