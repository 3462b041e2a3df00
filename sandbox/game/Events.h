#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// While its stages can be played; what is won then brings its points, however late the play ends.
bool IsPlayable(const MstEvent& event, engine::DateTime time);

/// An event ranks only scores of plays that began in it.
void CountHighScore(Player& player, EventId event, std::uint32_t score);

/// Brings the player's rankings of the running events up to date.
void FillRankings(const Call& call, Player& player);

/// The event's record tells how many of its items the player has: to be called whenever they change.
void CountItems(const Call& call, const Player& player, EventInfo& info);

} // namespace k7n::sandbox
