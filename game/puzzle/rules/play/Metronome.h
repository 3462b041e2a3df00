#pragma once

#include "engine/math/Random.h"
#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

/// Beats time for a play without music: for tests, and to balance stages faster than they sound. Like a sound
/// device, it knows the place in the song to a few milliseconds only.
class Metronome
{
public:
    explicit Metronome(SessionManager& session) : session(session) {}

    /// Tells all ticks up to this moment, in seconds since the music began.
    void Tell(double seconds)
    {
        constexpr float Off = 0.003F;
        const double ticksPerMinute = session.BPM() * 4.0;
        const double now = (seconds + static_cast<double>(noise.Range(-Off, Off))) * ticksPerMinute / 60;
        for (; next <= now; ++next)
            session.OnBeatSync({.bar = next / 4,
                                .beat = next % 4,
                                .progress = static_cast<float>(now - next),
                                .bpm = static_cast<float>(ticksPerMinute)});
    }

private:
    SessionManager& session;
    engine::Random noise{1};
    int next = 0;
};

} // namespace k7n::Puzzle
