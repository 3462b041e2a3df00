#pragma once

#include "schema/enums/Characters.h"

namespace k7n {

class IUserData;

/// What a character wears on the stage: what the player has chosen, else the clothes of its own, which have
/// its number. None for nobody.
CostumeMiniId SpinCostumeOf(const IUserData& userData, CharacterId character);

} // namespace k7n
