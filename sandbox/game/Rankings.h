#pragma once

#include "sandbox/game/Endpoints.h"

namespace k7n {

/// Brings the player's rankings of the running events up to date.
void FillRankings(const Call& call, Player& player);

} // namespace k7n
