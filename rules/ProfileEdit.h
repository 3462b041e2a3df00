#pragma once

#include "schema/Forward.h"

namespace k7n {

/// Puts what a player has changed into his profile. Parts that are missing stay as they are.
void Apply(const ProfileEditInParam& changes, ProfileInfo& profile);

} // namespace k7n
