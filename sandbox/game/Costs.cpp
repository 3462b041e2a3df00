/*
 * Counts, takes and limits what a player spends. Pay first turns a list of prices into one share
 * per item through Shares, then checks all shares, and only then takes them, so a refusal leaves
 * the player's items untouched.
 */
#include "sandbox/game/Costs.h"

#include <map>

namespace k7n::sandbox {

std::uint32_t CountOf(const Player& player, ItemId item)
{
    const auto owned = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, item});
    return owned ? owned->ItemCount : 0;
}

namespace {

/// What each item has to give: prices may name the same item more than once.
std::map<ItemId, std::uint64_t> Shares(const Player& player, const std::vector<Cost>& costs)
{
    std::map<ItemId, std::uint64_t> shares;
    for (const Cost& cost : costs) {
        if (cost.item != ItemId{} && cost.count > 0)
            shares[cost.item] += cost.count;
    }
    const std::uint64_t free = CountOf(player, ItemId::FreeCrystal);
    // With 30 free crystals and a price of 50, the free share becomes 30 and 20 are added to the
    // paid share.
    if (const auto found = shares.find(ItemId::FreeCrystal); found != shares.end() && found->second > free) {
        shares[ItemId::PaidCrystal] += found->second - free;
        found->second = free;
    }
    return shares;
}

} // namespace

RecordList<ItemCount> Pay(Player& player, const std::vector<Cost>& costs, RewardCategoryInfo& changed)
{
    const auto shares = Shares(player, costs);
    for (const auto& [item, count] : shares) {
        if (count > CountOf(player, item))
            throw Refusal(ErrorStatusCode::InvalidPostParameter,
                          "the player has too little of item " + EnumText(item));
    }
    RecordList<ItemCount> taken;
    taken.clear();
    for (const auto& [item, share] : shares) {
        // A player without free crystals has a free share of 0 and perhaps no record to
        // dereference.
        if (share == 0)
            continue;
        // Fits, because the share was found to be no more than a 32-bit count.
        const auto count = static_cast<std::uint32_t>(share);
        const auto owned = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, item});
        owned->ItemCount -= count;
        Note(changed.ItemInfos, owned);
        taken.push_back(ItemCount{.ItemId = item, .Count = count});
    }
    return taken;
}

void CheckLimit(std::uint64_t limit, std::uint64_t used, std::uint64_t wanted, ErrorStatusCode status)
{
    // Compares with what is left, as used + wanted could overflow; the first test keeps the
    // subtraction from wrapping.
    if (limit > 0 && (used > limit || wanted > limit - used))
        throw Refusal(status, "the player has had all that the limit allows");
}

} // namespace k7n::sandbox
