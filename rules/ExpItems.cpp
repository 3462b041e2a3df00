/*
 * Fits the chosen experience items to a card. ChooseMost raises one kind and may overshoot by part
 * of an item; TakeBackSurplus can then trim smaller kinds. Both change the counts in the caller's
 * list.
 */
#include "rules/ExpItems.h"

#include <algorithm>

namespace k7n {

std::uint64_t SumOfExp(const std::vector<ExpItem>& items)
{
    std::uint64_t sum = 0;
    for (const ExpItem& item : items)
        sum += std::uint64_t{item.count} * item.exp;
    return sum;
}

void ChooseMost(std::vector<ExpItem>& items, std::size_t chosen, std::int64_t room, std::uint64_t coins)
{
    if (room <= 0)
        return;
    ExpItem& item = items[chosen];
    std::uint64_t count = item.owned;
    // Rounds up: room for 250 at 100 each takes 3 more.
    if (item.exp > 0)
        count = std::min(count, item.count + (static_cast<std::uint64_t>(room) + item.exp - 1) / item.exp);

    std::uint64_t costOfOthers = 0;
    for (const ExpItem& other : items) {
        if (&other != &item)
            costOfOthers += std::uint64_t{other.count} * other.coins;
    }
    // The inner min keeps the unsigned difference from wrapping when the others already cost more
    // than there is.
    if (item.coins > 0)
        count = std::min(count, (coins - std::min(coins, costOfOthers)) / item.coins);
    item.count = static_cast<std::uint32_t>(count);
}

void TakeBackSurplus(std::vector<ExpItem>& items, std::size_t chosen, std::uint64_t room)
{
    std::uint64_t sum = SumOfExp(items);
    std::uint32_t below = items[chosen].exp;
    while (sum > room) {
        ExpItem* next = nullptr;
        for (ExpItem& item : items) {
            if (item.exp < below && (!next || item.exp > next->exp))
                next = &item;
        }
        if (!next || next->exp == 0)
            return;
        // Rounds down: of a surplus of 250, items of 100 give back 2, and the remaining 50 is left
        // to smaller ones.
        const std::uint64_t surplus = (sum - room) / next->exp;
        next->count -= static_cast<std::uint32_t>(std::min<std::uint64_t>(next->count, surplus));
        sum = SumOfExp(items);
        below = next->exp;
    }
}

} // namespace k7n
