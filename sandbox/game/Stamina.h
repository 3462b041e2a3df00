#pragma once

#include "sandbox/game/Features.h"
#include "schema/messages/Player.h"

namespace k7n::sandbox {

/// The game's adjustable numbers; all are 0 when master data has none.
const MstConstant& ConstantsOf(const MemoryDatabase& master);

/// Gives the player the stamina that has come back since the last look.
void RecoverStamina(ParamInfo& param, const MemoryDatabase& master, engine::DateTime now);

std::uint32_t RankOf(const ParamInfo& param, const MemoryDatabase& master);
/// Each rank that the player reaches by it brings stamina and its reward, up to the limit of the week.
void AddRankExp(const Call& call, Player& player, std::uint32_t exp, RewardCategoryInfo& changed);

} // namespace k7n::sandbox
