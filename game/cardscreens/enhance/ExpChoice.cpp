/*
 * Works out the chosen count of each experience item after a press of plus, minus or max. Plus and
 * max copy the selection into plain rows, change the pressed row, check the rows against the room
 * up to the highest level, and write the counts back. Minus can break no limit, so it lowers the
 * item directly.
 */
#include "game/cardscreens/enhance/ExpChoice.h"

#include "rules/ExpItems.h"

#include <algorithm>

namespace k7n::CardScreens {

namespace {

/// The chosen item's place in the selection, to which it now belongs.
std::size_t PlaceOf(const Own<CardEnhanceExpItemData>& item, ExpItems& selection)
{
    const auto found = std::ranges::find(selection, item);
    if (found != selection.end())
        return static_cast<std::size_t>(found - selection.begin());
    selection.push_back(item);
    return selection.size() - 1;
}

std::vector<ExpItem> Read(const ExpItems& selection, const ExpItemFacts& facts)
{
    std::vector<ExpItem> items;
    for (const auto& item : selection)
        items.push_back({.count = item->costCount,
                         .owned = facts.getOwnedCount(item->itemId),
                         .exp = facts.getAddExp(item->itemId),
                         .coins = facts.getCostCoin(item->itemId)});
    return items;
}

void Choose(ExpItems& selection, const std::vector<ExpItem>& items)
{
    // Counts return by index, so the rows must keep the order that Read gave them.
    for (std::size_t i = 0; i < items.size(); ++i)
        selection[i]->costCount = items[i].count;
}

/// Whatever the screen says is left beyond the selection is left of the whole.
std::uint64_t RoomFor(const std::vector<ExpItem>& items, std::int32_t remainExp)
{
    // The remaining experience is negative when the choice overshoots: a sum of 350 with -50 left
    // gives a room of 300. Signed 64-bit arithmetic keeps a result below zero from wrapping before
    // max cuts it off.
    return static_cast<std::uint64_t>(
        std::max<std::int64_t>(0, static_cast<std::int64_t>(SumOfExp(items)) + remainExp));
}

} // namespace

bool PlusLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, std::int32_t remainExpToMaxLevel,
                     const ExpItemFacts& facts, ExpItems& selectItemList)
{
    const std::size_t chosen = PlaceOf(itemData, selectItemList);
    std::vector<ExpItem> items = Read(selectItemList, facts);
    if (remainExpToMaxLevel < 1 || items[chosen].count >= items[chosen].owned)
        return false;
    // Taken before the count rises, because remainExpToMaxLevel belongs to the old sum. With 200
    // chosen and 50 left the room is 250, whatever the added item brings.
    const std::uint64_t room = RoomFor(items, remainExpToMaxLevel);
    ++items[chosen].count;
    TakeBackSurplus(items, chosen, room);
    Choose(selectItemList, items);
    return true;
}

bool MinusLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, ExpItems& selectItemList)
{
    PlaceOf(itemData, selectItemList);
    // The count is unsigned and would wrap below zero.
    if (itemData->costCount == 0)
        return false;
    --itemData->costCount;
    return true;
}

bool MaxLevelUpItem(const Own<CardEnhanceExpItemData>& itemData, std::int32_t remainExpToMaxLevel,
                    const ExpItemFacts& facts, ExpItems& selectItemList)
{
    const std::size_t chosen = PlaceOf(itemData, selectItemList);
    std::vector<ExpItem> items = Read(selectItemList, facts);
    const std::uint64_t room = RoomFor(items, remainExpToMaxLevel);
    ChooseMost(items, chosen, remainExpToMaxLevel, facts.getOwnedCount(ItemId::Coin));
    TakeBackSurplus(items, chosen, room);
    Choose(selectItemList, items);
    return true;
}

} // namespace k7n::CardScreens
