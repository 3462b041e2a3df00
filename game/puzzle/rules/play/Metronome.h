#pragma once

#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

/// Beats time for a play without music: for tests, and to balance stages faster than they sound.
class Metronome
{
public:
    explicit Metronome(SessionManager& session) : session(session) {}

    /// Tells all ticks up to this moment, in seconds since the music began.
    void Tell(double seconds)
    {
        const double ticksPerMinute = session.BPM() * 4.0;
        const double now = seconds * ticksPerMinute / 60;
        for (; next <= now; ++next)
            session.OnBeatSync({.bar = next / 4,
                                .beat = next % 4,
                                .progress = static_cast<float>(now - next),
                                .bpm = static_cast<float>(ticksPerMinute)});
    }

private:
    SessionManager& session;
    int next = 0;
};

} // namespace k7n::Puzzle
