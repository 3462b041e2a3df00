/*
 * Counts stamina up on the clock between two responses and turns experience into ranks by the rank
 * table. RecoveryStamina repeats RecoverNow, which changes the player's record itself and
 * publishes the result for the resource bars. CacheRank has to run before a play, because
 * CheckRankUp and the getters for old values compare with what it stored.
 */
#include "client/user/ParamUtil.h"

#include "client/frame/TimeManager.h"
#include "client/master/ConstantTable.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"
#include "schema/messages/Puzzle.h"

namespace k7n {

engine::Shared<ParamInfo> ParamUtil::ParamInfo() const
{
    return userData->ParamInfoUserTable->ParamInfo;
}

// Stamina

engine::Task<> ParamUtil::RecoveryStamina(int refreshIntervalInMilliseconds)
{
    const MstConstant constant = GetConstant(*table);
    const auto token = recovery.Renew();
    isInRecoveryLoop = true;
    while (RecoverNow(constant))
        co_await engine::Delay(refreshIntervalInMilliseconds, token);
    isInRecoveryLoop = false;
    FullStaminaRecoveryTime = {};
    Time.Set({});
}

/// One look at the clock. False when there is nothing left to recover.
bool ParamUtil::RecoverNow(const MstConstant& constant)
{
    // Responses put another record in its place at any time.
    const auto player = ParamInfo();
    const std::uint32_t full = constant.AutoRecoveredMaxStamina;
    const auto interval = TimeSpan::FromMinutes(constant.MinutesForStaminaAutoRecovery);
    // Stamina can lie above the limit, and then nothing recovers. An interval of zero must not get
    // further, since it is a divisor below.
    if (!player || player->NowStamina > full || interval <= TimeSpan())
        return false;

    TimeSpan remaining = interval;
    if (DateTime& next = player->NextStaminaAutoRecoveryTime; next != DateTime()) {
        if (player->NowStamina == full)
            return false;
        const auto moveOn = [&](std::int64_t intervals) {
            next = next + TimeSpan{interval.ticks * intervals};
            remaining = TimeManager::GetTimeDifference(next);
        };
        // Only measures. If the time has passed, the next step rounds up to whole intervals: with
        // 5 minutes each and 12 minutes past, it moves on by 3, leaving 3 minutes and adding no
        // point.
        moveOn(0);
        // What came about while nobody looked is the server's to add.
        if (remaining < TimeSpan())
            moveOn((-remaining.ticks + interval.ticks - 1) / interval.ticks);
        if (remaining < TimeSpan::FromSeconds(1)) {
            moveOn(1);
            Stamina.Set(++player->NowStamina);
        }
    }
    // The next point is covered by `remaining`: at 97 of 100 two more follow, so 3 minutes and an
    // interval of 5 make 13. Signed, because it is -1 when the last point has just come.
    const auto pointsAfterNext = static_cast<std::int64_t>(full) - player->NowStamina - 1;
    FullStaminaRecoveryTime = remaining + TimeSpan{interval.ticks * pointsAfterNext};
    Time.Set(remaining);
    return true;
}

// Rank

const MstRank* ParamUtil::FindRank(std::uint32_t rankTotalExp) const
{
    return table->MstRankTable->FindClosestByRankStartExp(rankTotalExp);
}

std::uint32_t ParamUtil::GetRank()
{
    const auto player = ParamInfo();
    return CalRank(player ? player->RankTotalExp : 0);
}

std::uint32_t ParamUtil::CalRank(std::uint32_t rankTotalExp)
{
    const MstRank* rank = FindRank(rankTotalExp);
    return rank ? rank->Rank : 0;
}

std::pair<std::uint32_t, std::uint32_t> ParamUtil::CalNextRankData(std::uint32_t rankTotalExp)
{
    const MstRank* rank = FindRank(rankTotalExp);
    if (!rank)
        return {0, rankTotalExp};
    // One more than this rank's start leaves the rank itself out of the upward search. With ranks
    // from 0, 100 and 250, 120 gives {100, 250} and 300 gives {250, 300}.
    const MstRank* next = table->MstRankTable->FindClosestByRankStartExp(rank->RankStartExp + 1, false);
    return {rank->RankStartExp, next ? next->RankStartExp : rankTotalExp};
}

void ParamUtil::CacheRank()
{
    const auto player = ParamInfo();
    if (!player)
        return;
    oldRankExp = player->RankTotalExp;
    oldStamina = player->NowStamina;
    oldRankRewardGetCount = userData->RankRewardInfo ? userData->RankRewardInfo->GetCount : 0;
}

void ParamUtil::AddPlayReward(const engine::Shared<PuzzleRewardDropInfo>& drops)
{
    if (drops && drops->RankRewardContent)
        oldRankRewardGetCount += drops->RankRewardContent->RewardCount;
}

bool ParamUtil::CheckRankUp()
{
    return GetRank() > CalRank(oldRankExp);
}

void ParamUtil::ClearCache()
{
    oldRankExp = 0;
    oldStamina = 0;
    oldRankRewardGetCount = 0;
}

} // namespace k7n
