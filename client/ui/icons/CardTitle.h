#pragma once

#include "schema/enums/Cards.h"

#include <string>

namespace k7n {

/// A card's rarity and its name, for a label: with a little room between the two.
std::string CardTitle(CardRarityCode rarity, const std::string& name);

} // namespace k7n
