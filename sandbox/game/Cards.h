#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// The cards with which everybody starts are numbered like the cast.
CharacterCardId FirstRCard(std::uint32_t character);

/// A card of one's own, as a draw gives it.
engine::Shared<CharacterCardInfo> AddCard(const Call& call, Player& player, CharacterCardId card);

/// The client reports plays only after the tutorials, but shows what the last one of them has brought to each
/// card of the team. So the cards bring that along.
void AddTutorialGains(const Call& call, Player& player, CharacterCardInfo& card);

} // namespace k7n::sandbox
