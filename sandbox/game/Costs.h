#pragma once

#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "schema/messages/Player.h"

#include <vector>

namespace k7n::sandbox {

/// How many of an item the player has.
std::uint32_t CountOf(const Player& player, ItemId item);

/// A price in items. It is wide enough for a price times any number that a client may send.
struct Cost
{
    ItemId item{};
    std::uint64_t count = 0;
};

/// Takes everything, or refuses and takes nothing. Who runs out of free crystals pays with bought ones. Notes
/// the records that changed and tells what was taken.
RecordList<ItemCount> Pay(Player& player, const std::vector<Cost>& costs, RewardCategoryInfo& changed);

/// Refuses what would go beyond a limit; a limit of 0 is none.
void CheckLimit(std::uint64_t limit, std::uint64_t used, std::uint64_t wanted, ErrorStatusCode status);

} // namespace k7n::sandbox
