#pragma once

#include "game/cardscreens/enhance/EnhanceTab.h"

/// The buttons by which a player chooses items of experience. `remainExpToMaxLevel` is what the card could
/// still take beyond the whole choice. Each tells whether the choice has changed.
namespace k7n::CardScreens {

/// What belongs to items of one kind.
struct ExpItemFacts
{
    using PerItem = Delegate<std::uint32_t(ItemId)>;
    PerItem getOwnedCount;
    PerItem getAddExp;
    PerItem getCostCoin;
};

bool PlusLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, std::int32_t remainExpToMaxLevel,
                     const ExpItemFacts& facts, ExpItems& selectItemList);
bool MinusLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, ExpItems& selectItemList);
bool MaxLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, std::int32_t remainExpToMaxLevel,
                    const ExpItemFacts& facts, ExpItems& selectItemList);

} // namespace k7n::CardScreens
