/*
 * Regrows a player's stamina over time and turns rank experience into ranks, stamina refills and
 * capped rewards. Both jobs take their limits from ConstantsOf, and RankOf derives the rank from
 * total experience whenever it is needed. They meet in NowStamina, which is capped differently by
 * the timer and by a rank-up.
 */
#include "sandbox/game/Stamina.h"

#include "sandbox/game/Missions.h"
#include "sandbox/game/Rewards.h"
#include "schema/Constants.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::sandbox {

const MstConstant& ConstantsOf(const MemoryDatabase& master)
{
    // Static, so that the reference handed out stays valid after the call.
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
    // Clamping first keeps the unsigned subtraction from wrapping: 120 held against a cap of 100
    // gives 0 missing.
    const std::uint32_t missing =
        constants.AutoRecoveredMaxStamina - std::min(param.NowStamina, constants.AutoRecoveredMaxStamina);
    if (missing == 0) {
        next = {};
        return;
    }
    // An empty time means that no countdown runs, so the first look below the cap starts one.
    if (next == engine::DateTime{})
        next = now + interval;
    if (next > now)
        return;
    // The 1 counts the point due at next itself. With a 5-minute interval, next at 10:00 and now
    // at 10:12, that is 12 / 5 + 1 = 3 points; next moves to 10:15, which keeps the 2 minutes
    // already waited.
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

void AddRankExp(const Call& call, Player& player, std::uint32_t exp, RewardCategoryInfo& changed)
{
    const MstConstant& constants = ConstantsOf(call.master);
    ParamInfo& param = *player.state.ParamInfo;
    const std::uint32_t before = RankOf(param, call.master);
    param.RankTotalExp += exp;
    const std::uint32_t now = RankOf(param, call.master);
    std::uint32_t reward = 0;
    for (std::uint32_t rank = before + 1; rank <= now; ++rank) {
        const MstRank* row = call.master.MstRankTable().TryFindByRank(rank);
        reward += row ? row->RankRewardCount : 0;
        // Holding 50 with a refill of 100 and a maximum of 120 gives 120, while a player already
        // at 130 keeps 130.
        param.NowStamina = std::min(param.NowStamina + constants.AutoRecoveredMaxStamina,
                                    std::max(param.NowStamina, constants.MaxStamina));
    }
    if (now == before)
        return;
    std::uint32_t& received = player.state.RankRewardInfo->GetCount;
    // With 8 received and a limit of 10, a reward of 5 shrinks to 2.
    reward = std::min(reward, constants.RankRewardLimit - std::min(received, constants.RankRewardLimit));
    received += reward;
    if (reward > 0)
        Grant(call, player, {RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::RankReward), reward},
              changed);
    SetMissions(call, player, MissionType::UserRankUp, now);
}

} // namespace k7n::sandbox
