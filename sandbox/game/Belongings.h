#pragma once

#include "sandbox/game/Endpoints.h"

namespace k7n {

inline constexpr std::uint32_t CastSize = 21;

/// What somebody has who just came.
void MakeNewPlayer(const Call& call, Player& player);
/// The SR card that a new player picks, and what it is used for at first.
void ChooseFirstCard(const Call& call, Player& player, CharacterId character);

/// Adds the records that everybody has of what master data holds by now, and opens what the player has
/// earned.
void CatchUp(const Call& call, Player& player);

} // namespace k7n
