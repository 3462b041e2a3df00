#pragma once

#include "engine/anim/Curve.h"
#include "engine/math/Math.h"

#include <array>
#include <cmath>
#include <span>

namespace k7n::Puzzle {

/// A pair of numbers that changes over time, from wherever it is now over a few stops. There is one for each
/// thing that moves about a piece: it takes no memory, and a new movement takes the place of the old one.
class Track
{
public:
    struct Stop
    {
        float at = 0; ///< Seconds since it began.
        engine::Vec2 value;
        engine::Ease ease = engine::Ease::Default;
    };
    static constexpr std::size_t MostStops = 10;

    explicit Track(engine::Vec2 value = {}) : first(value) {}

    void Set(engine::Vec2 value)
    {
        first = value;
        count = 0;
    }
    /// With a period, in seconds, it begins anew each time.
    void Play(std::span<const Stop> newStops, double now, float newPeriod = 0)
    {
        first = At(now);
        std::copy(newStops.begin(), newStops.end(), stops.begin());
        count = newStops.size();
        start = now;
        period = newPeriod;
    }
    void Play(std::initializer_list<Stop> newStops, double now) { Play(std::span(newStops), now); }

    engine::Vec2 At(double now) const
    {
        if (count == 0)
            return first;
        auto time = static_cast<float>(now - start);
        if (period > 0)
            time = std::fmod(time, period);
        engine::Vec2 from = first;
        float begin = 0;
        for (std::size_t i = 0; i < count; ++i) {
            const Stop& stop = stops[i];
            if (time < stop.at)
                return engine::Lerp(from, stop.value,
                                    engine::Evaluate(stop.ease, (time - begin) / (stop.at - begin)));
            from = stop.value;
            begin = stop.at;
        }
        return from;
    }

private:
    engine::Vec2 first;
    std::array<Stop, MostStops> stops;
    std::size_t count = 0;
    double start = 0;
    float period = 0;
};

} // namespace k7n::Puzzle
