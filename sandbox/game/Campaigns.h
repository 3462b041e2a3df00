#pragma once

#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"

namespace k7n::sandbox {

/// A value with what the campaigns of now add to it, in percent: `Raised(call, coins,
/// call.master.MstCampaignPuzzleTable(), &MstCampaignPuzzle::CoinRewardIncreaseRates)`.
template <class Table, class Row>
std::uint32_t Raised(const Call& call, std::uint32_t value, const Table& campaigns,
                     engine::List<std::uint32_t> Row::*rates)
{
    std::uint32_t percent = 100;
    ForEachActive(campaigns, [&](const Row& campaign) {
        // Others are meant for a few targets only.
        const bool isForAll = campaign.CampaignTargetIds == "0";
        if (isForAll && IsRunning(campaign, call.now) && !(campaign.*rates).empty())
            percent += (campaign.*rates).front();
    });
    return value * percent / 100;
}

} // namespace k7n::sandbox
