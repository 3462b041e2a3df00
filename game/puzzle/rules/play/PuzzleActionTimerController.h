#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/play/Part.h"

namespace k7n::Puzzle {

/// Waits of gimmicks, skills and changed pieces. They stand still together while a story is told, and always
/// when the game does.
class PuzzleActionTimerController final : public Part
{
public:
    using Part::Part;

    /// Ends as cancelled with its token.
    Task<> StartTimerAsync(float seconds, CancellationToken token);
    /// Calls back, unless the object that it belongs to has gone by then.
    void StartTimer(engine::Object& target, float seconds, engine::Delegate<void()> callback);

    void Pause();
    void Resume();
    bool IsPaused() const { return pausedAt >= 0; }

private:
    /// Seconds without the pauses.
    double Now() const;

    double pausedAt = -1;
    double stoodStill = 0;
};

} // namespace k7n::Puzzle
