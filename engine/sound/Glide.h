#pragma once

#include <cmath>
#include <numbers>

namespace engine {

/// A value that moves to its target over some frames instead of jumping, which would click.
class Glide
{
public:
    explicit Glide(float value) : from(value), to(value), now(value) {}

    void MoveTo(float target, int frames, bool keepsPower = false)
    {
        from = now;
        to = target;
        at = 0;
        length = frames;
        isRound = keepsPower;
        if (frames <= 0)
            now = to;
    }

    float Value() const { return now; }
    bool IsMoving() const { return at < length; }

    /// Goes on by some frames and gives the value there.
    float Advance(int frames)
    {
        if (!IsMoving())
            return now;
        at += frames;
        now = at >= length ? to
                           : from + (to - from) * Shape(static_cast<float>(at) / static_cast<float>(length));
        return now;
    }

private:
    /// Two sounds that fade into one another stay equally loud on a quarter of a sine, not on a line.
    float Shape(float t) const
    {
        if (!isRound)
            return t;
        const float angle = t * std::numbers::pi_v<float> / 2;
        return to > from ? std::sin(angle) : 1 - std::cos(angle);
    }

    float from;
    float to;
    float now;
    int at = 0;
    int length = 0;
    bool isRound = false;
};

} // namespace engine
