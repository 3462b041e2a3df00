#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// The SR card that a new player picks, and what it is used for at first.
void ChooseFirstCard(const Call& call, Player& player, CharacterId character);

} // namespace k7n::sandbox
