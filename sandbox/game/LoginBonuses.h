#pragma once

#include "sandbox/game/Endpoints.h"
#include "schema/messages/Login.h"

namespace k7n {

/// A day of the game begins at 04:00.
engine::DateTime GameDay(engine::DateTime time);

/// Puts today's bonuses into the present box and tells which they were. To be called before the login counts.
LoginBonusResult GiveLoginBonuses(const Call& call, Player& player, bool isNewDay);

} // namespace k7n
