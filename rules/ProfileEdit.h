#pragma once

#include "schema/Forward.h"

namespace k7n {

/// Puts what a player has changed into his profile. Parts that are missing stay as they are.
void Apply(const ProfileEditInParam& changes, ProfileInfo& profile);

/// All parts of a profile that a player can change, as they are.
ProfileEditInParam PartsOf(const ProfileInfo& profile);

} // namespace k7n
