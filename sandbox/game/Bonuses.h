#pragma once

#include "sandbox/game/Features.h"
#include "schema/messages/Login.h"

namespace k7n::sandbox {

/// Puts today's bonuses into the present box and tells which they were. To be called before the login counts.
LoginBonusResult GiveLoginBonuses(const Call& call, Player& player, bool isNewDay);

} // namespace k7n::sandbox
