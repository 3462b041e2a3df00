#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// The cards with which everybody starts are numbered like the cast.
CharacterCardId FirstRCard(std::uint32_t character);

/// A card of one's own, as a draw gives it.
engine::Shared<CharacterCardInfo> AddCard(const Call& call, Player& player, CharacterCardId card);

} // namespace k7n::sandbox
