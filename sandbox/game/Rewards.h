#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

struct RewardAmount
{
    RewardTypeCode type{};
    RewardTargetId target{};
    std::uint32_t count = 0;
};

/// Gives the player something and notes the records that changed; all home backgrounds if one came to them.
void Grant(const Call& call, Player& player, const RewardAmount& reward, RewardCategoryInfo& changed);
void Grant(const Call& call, Player& player, DirectRewardGroupId group, RewardCategoryInfo& changed);

void AddItem(Player& player, ItemId item, std::uint32_t count);

/// Puts a present into the present box.
void SendPresent(const Call& call, Player& player, PresentId present);
/// What an entry of the present box holds.
RewardAmount ContentOf(const PresentBoxRewardInfo& entry, const MemoryDatabase& master);

} // namespace k7n::sandbox
