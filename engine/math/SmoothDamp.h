#pragma once

#include <algorithm>

namespace engine {

/// Moves a value towards its aim like a damped spring, in about `smoothTime` seconds, and never past it.
inline float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds)
{
    if (seconds <= 0)
        return from;
    const float omega = 2 / std::max(smoothTime, 1e-4F);
    const float x = omega * seconds;
    const float decay = 1 / (1 + x + 0.48F * x * x + 0.235F * x * x * x);
    const float change = from - to;
    const float push = (velocity + omega * change) * seconds;
    velocity = (velocity - omega * push) * decay;
    const float result = to + (change + push) * decay;
    if ((to > from) == (result > to)) {
        velocity = 0;
        return to;
    }
    return result;
}

} // namespace engine
