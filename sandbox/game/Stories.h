#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// Opens the sections whose conditions the player meets by now. What is open stays open.
void UnlockStories(const Call& call, Player& player);

} // namespace k7n::sandbox
