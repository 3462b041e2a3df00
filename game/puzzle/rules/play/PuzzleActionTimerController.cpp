/*
 * Keeps a clock that stops during pauses and lets waits run on it. Pauses don't nest: a second
 * `Pause` keeps the first moment, and one `Resume` ends it.
 */
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/Play.h"

#include <cmath>

namespace k7n::Puzzle {

double PuzzleActionTimerController::Now() const
{
    return (IsPaused() ? pausedAt : play->Now()) - stoodStill;
}

Task<> PuzzleActionTimerController::StartTimerAsync(float seconds, CancellationToken token)
{
    constexpr double Tolerance = 0.0005;
    const double end = Now() + static_cast<double>(seconds);
    // A delay runs on through a pause, so the rest is measured anew: of 2 s begun at 10 with a
    // pause from 11 to 14, the delay ends at 12, the pause is waited out, and another second runs
    // until 15.
    for (double rest = end - Now(); rest > Tolerance; rest = end - Now()) {
        // What a pause has taken from a wait is waited for once more.
        if (IsPaused())
            co_await engine::WaitUntil([this] { return !IsPaused(); }, token);
        else
            co_await engine::Delay(static_cast<int>(std::ceil(rest * 1000)), token);
    }
}

void PuzzleActionTimerController::StartTimer(engine::Object& target, float seconds,
                                             engine::Delegate<void()> callback)
{
    const auto wait = [](Ref<PuzzleActionTimerController> timers, float seconds, CancellationToken token,
                         engine::Delegate<void()> callback) -> Task<> {
        co_await timers->StartTimerAsync(seconds, std::move(token));
        callback();
    };
    wait(this, seconds, target.DestroyToken(), std::move(callback)).Forget();
}

void PuzzleActionTimerController::Pause()
{
    if (!IsPaused())
        pausedAt = play->Now();
}

void PuzzleActionTimerController::Resume()
{
    if (!IsPaused())
        return;
    stoodStill += play->Now() - pausedAt;
    pausedAt = -1;
}

} // namespace k7n::Puzzle
