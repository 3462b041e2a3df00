#include "sandbox/game/Stamina.h"

#include "schema/Constants.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n {

void RecoverStamina(ParamInfo& param, const MemoryDatabase& master, engine::DateTime now)
{
    const MstConstant* constant =
        master.MstConstantTable().TryFindByConstantKey(SharedConstants::MstConstantDefaultKey);
    if (!constant || constant->MinutesForStaminaAutoRecovery == 0)
        return;
    const auto interval = engine::TimeSpan::FromMinutes(constant->MinutesForStaminaAutoRecovery);
    engine::DateTime& next = param.NextStaminaAutoRecoveryTime;
    const std::uint32_t missing =
        constant->AutoRecoveredMaxStamina - std::min(param.NowStamina, constant->AutoRecoveredMaxStamina);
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

} // namespace k7n
