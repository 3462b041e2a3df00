#pragma once

#include "sandbox/game/Endpoints.h"

namespace k7n {

/// Opens the sections and stages whose conditions the player meets by now. What is open stays open.
void UnlockStories(const Call& call, GameInfoOutParam& state);
void UnlockStages(const Call& call, GameInfoOutParam& state);

} // namespace k7n
