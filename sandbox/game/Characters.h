/*
 * Declares the cast's size and a per-character count read from a player's state.
 */
#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

inline constexpr std::uint32_t CastSize = 21;

std::uint32_t NiceCount(const GameInfoOutParam& state, CharacterId character);

} // namespace k7n::sandbox
