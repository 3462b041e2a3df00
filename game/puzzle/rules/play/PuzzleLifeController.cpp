/*
 * Counts hearts down and up until none are left or `Finish` is called, after which damage and
 * recovery do nothing.
 */
#include "game/puzzle/rules/play/PuzzleLifeController.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/Play.h"

#include <algorithm>

namespace k7n::Puzzle {

void PuzzleLifeController::Init(int defaultLife, int newDamage, float recovery)
{
    Life = std::min(defaultLife, maxLife);
    damage = newDamage;
    recoveryRate = recovery;
    isActive = true;
}

void PuzzleLifeController::SessionDamage()
{
    if (damage > 0)
        Damage(damage);
}

void PuzzleLifeController::Damage(int count)
{
    if (guardIsActive || !isActive)
        return;
    Life = std::max(Life - count, 0);
    // Set before the events, so that listeners see the final state and later damage doesn't raise
    // `failed` again.
    isActive = Life > 0;
    damaged();
    if (!isActive)
        play->failed(GameOverType::Life);
}

void PuzzleLifeController::Recover(float count)
{
    if (count == 0 || !isActive || Life >= maxLife)
        return;
    // The cast cuts off fractions: 3 pieces at a rate of 0.5 give 1.5, so one heart.
    Life = std::min(Life + static_cast<int>(count), maxLife);
    recovered();
}

/// The first of several to end clears them all.
Task<> PuzzleLifeController::DamageGuard(int milliseconds)
{
    guardIsActive = true;
    co_await engine::Delay(milliseconds, DestroyToken());
    guardIsActive = false;
}

} // namespace k7n::Puzzle
