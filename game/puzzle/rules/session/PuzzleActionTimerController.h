#pragma once

#include "engine/core/Loop.h"
#include "game/puzzle/rules/Part.h"

namespace k7n::Puzzle {

/// Waits of gimmicks, skills and changed pieces. They stand still together while a story is told.
class PuzzleActionTimerController final : public Part
{
public:
    using Part::Part;

    Task<> StartTimerAsync(float seconds, CancellationToken token)
    {
        return engine::Delay(static_cast<int>(seconds * 1000), std::move(token));
    }
    void Pause() {}
    void Resume() {}
};

} // namespace k7n::Puzzle
