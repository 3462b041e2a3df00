#pragma once

namespace engine {

/// Something that moves by itself: it gets its turn once a frame, after the tweens and before the late
/// update.
class Animated
{
public:
    Animated() = default;
    Animated(const Animated&) = delete;
    Animated& operator=(const Animated&) = delete;
    virtual ~Animated() { StopAnimating(); }

protected:
    void StartAnimating();
    void StopAnimating();
    /// The frame's seconds on the game's clock, or on the one that never stands still.
    virtual void Animate(double delta, double unscaledDelta) = 0;

private:
    friend class AnimationRunner;
    bool isAnimating = false;
};

} // namespace engine
