#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// Brings the player's rankings of the running events up to date.
void FillRankings(const Call& call, Player& player);

} // namespace k7n::sandbox
