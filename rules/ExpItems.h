#pragma once

#include <cstdint>
#include <vector>

namespace k7n {

/// Items of one kind, of which a player feeds some to a card.
struct ExpItem
{
    std::uint32_t count = 0; ///< How many are chosen.
    std::uint32_t owned = 0;
    std::uint32_t exp = 0;   ///< That one of them gives.
    std::uint32_t coins = 0; ///< That one of them costs.
};

std::uint64_t SumOfExp(const std::vector<ExpItem>& items);

/// Chooses as many of one kind as the card can still take, and as the player has items and coins for. `room`
/// is what the card could take beyond all that is chosen.
void ChooseMost(std::vector<ExpItem>& items, std::size_t chosen, std::int64_t room, std::uint64_t coins);

/// Takes back smaller items, the largest of them first, where the card has no room for all. `room` is what it
/// can take in all. The chosen kind itself stays.
void TakeBackSurplus(std::vector<ExpItem>& items, std::size_t chosen, std::uint64_t room);

} // namespace k7n
