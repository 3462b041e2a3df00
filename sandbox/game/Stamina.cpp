#include "sandbox/game/Stamina.h"

#include "schema/Constants.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::sandbox {

const MstConstant& ConstantsOf(const MemoryDatabase& master)
{
    static const MstConstant none;
    const MstConstant* constants =
        master.MstConstantTable().TryFindByConstantKey(SharedConstants::MstConstantDefaultKey);
    return constants ? *constants : none;
}

void RecoverStamina(ParamInfo& param, const MemoryDatabase& master, engine::DateTime now)
{
    const MstConstant& constants = ConstantsOf(master);
    if (constants.MinutesForStaminaAutoRecovery == 0)
        return;
    const auto interval = engine::TimeSpan::FromMinutes(constants.MinutesForStaminaAutoRecovery);
    engine::DateTime& next = param.NextStaminaAutoRecoveryTime;
    const std::uint32_t missing =
        constants.AutoRecoveredMaxStamina - std::min(param.NowStamina, constants.AutoRecoveredMaxStamina);
    if (missing == 0) {
        next = {};
        return;
    }
    if (next == engine::DateTime{})
        next = now + interval;
    if (next > now)
        return;
    const std::int64_t points = (now - next).ticks / interval.ticks + 1;
    if (points >= missing) {
        param.NowStamina += missing;
        next = {};
    } else {
        param.NowStamina += static_cast<std::uint32_t>(points);
        next = next + engine::TimeSpan{interval.ticks * points};
    }
}

std::uint32_t RankOf(const ParamInfo& param, const MemoryDatabase& master)
{
    const MstRank* rank = master.MstRankTable().FindClosestByRankStartExp(param.RankTotalExp);
    return rank ? rank->Rank : 1;
}

} // namespace k7n::sandbox
