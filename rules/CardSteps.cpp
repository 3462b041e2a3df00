/*
 * Describes the next step of each way in which a card grows, and what experience items and limit
 * breaks amount to. The four Next methods work alike: they check for the end, take the coins from
 * the constants with PriceOfNext and the items from a table row with ItemsOf, and put an unmet
 * requirement into `condition`. They change nothing on the card. IsPossible then holds such a step
 * against what the player owns.
 */
#include "rules/CardRules.h"
#include "rules/Numbers.h"
#include "schema/Constants.h"
#include "schema/master/CardItems.h"
#include "schema/master/Cards.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <initializer_list>
#include <stdexcept>

namespace k7n {

bool CardStep::IsPossible(const std::function<std::uint32_t(ItemId)>& countOf) const
{
    // `items` has to be tested before it is dereferenced. An empty list passes, while a missing
    // one fails.
    return !isLast && condition == 0 && items && countOf(ItemId::Coin) >= costCoin &&
           std::ranges::all_of(*items, [&](const auto& item) { return countOf(item.first) >= item.second; });
}

namespace {

/// What leads away from the given level; the first price belongs to `first`.
template <class Level>
std::uint32_t PriceOfNext(Level level, Level first, std::initializer_list<std::uint32_t> prices)
{
    // A level two above `first` takes the third price. One below `first` wraps to a huge step, and
    // so costs 0 like one past the end of the list.
    const auto step = static_cast<std::size_t>(level) - static_cast<std::size_t>(first);
    return step < prices.size() ? prices.begin()[step] : 0;
}

template <class Row>
std::optional<ItemCounts> ItemsOf(const Row* row)
{
    // No row means that the price is unknown, which differs from a row without items: that one
    // gives an empty list.
    if (!row)
        return std::nullopt;
    ItemCounts items{{row->ItemId1, row->CostItemCount1}, {row->ItemId2, row->CostItemCount2},
                     {row->ItemId3, row->CostItemCount3}, {row->ItemId4, row->CostItemCount4},
                     {row->ItemId5, row->CostItemCount5}, {row->ItemId6, row->CostItemCount6}};
    // Unused slots of a row have the id 0 and must not be asked for as items.
    std::erase_if(items, [](const auto& item) { return item.first == ItemId{}; });
    return items;
}

// Doesn't check the range: the callers return at the highest level before they get here.
template <class Level>
Level Next(Level level)
{
    return static_cast<Level>(static_cast<std::uint8_t>(level) + 1);
}

/// The rank that the card lacks for the next level of a skill.
std::uint32_t MissingRank(const CharacterCardInfo& card, std::uint8_t skillLevel)
{
    const RevisionRank rank = CardRules::RankForNextSkillLevel(skillLevel);
    // Gives the rank to be reached, not the distance: a card of rank 1 that needs rank 3 gets 3.
    return card.RevisionRank < rank ? static_cast<std::uint32_t>(rank) : 0;
}

} // namespace

// There are two ends. At the cap of its present limit breaks the card is stopped, but price, items
// and level are still filled in; at the cap of the highest limit break count nothing follows at
// all.
CardStep CardRules::NextRevision(const CharacterCardInfo& card) const
{
    const CharacterCardId id = card.CharacterCardId;
    CardStep step{.isLast = card.RevisionRank >= MaxRevisionRank(id, card.LimitBreakCount)};
    if (card.RevisionRank >= MaxRevisionRank(id, CharacterCardConstants::MaxLimitBreakCount)) {
        // An empty list rather than none, so that the end isn't taken for a gap in the master
        // data.
        step.items = ItemCounts{};
        return step;
    }
    const MstConstant& price = Constant();
    // The price of a rank that only a limit break opens is told all the same.
    step.costCoin = PriceOfNext(card.RevisionRank, RevisionRank::Zero,
                                {price.CostCoinForRevisionRank1, price.CostCoinForRevisionRank2,
                                 price.CostCoinForRevisionRank3, price.CostCoinForRevisionRank4});
    // The row is that of the rank to be reached, whereas the price and the needed level are looked
    // up by the present one.
    step.items = ItemsOf(revisionItems->TryFindByCharacterCardIdAndRevisionRank(id, Next(card.RevisionRank)));
    const std::uint32_t level = LevelForNextRank(id, card.RevisionRank);
    if (Level(id, card.CardLevelTotalExp, card.LimitBreakCount) < level)
        step.condition = level;
    return step;
}

CardStep CardRules::NextAutoSkillLevel(const CharacterCardInfo& card) const
{
    const CharacterCardId id = card.CharacterCardId;
    const AutoSkillLevel level = card.AutoSkillLevel;
    // The end is measured at the highest rank open without limit breaks, not at the card's present
    // rank. A rank that is still too low shows up in `condition` instead, and `isLast` stays
    // false.
    if (level >= MaxAutoSkillLevel(id, MaxRevisionRank(id, LimitBreakCount::Zero)))
        return {.isLast = true, .items = ItemCounts{}};
    const MstConstant& price = Constant();
    return {.costCoin = PriceOfNext(level, AutoSkillLevel::One,
                                    {price.CostCoinForAutoSkillLevel2, price.CostCoinForAutoSkillLevel3,
                                     price.CostCoinForAutoSkillLevel4, price.CostCoinForAutoSkillLevel5}),
            .items = ItemsOf(autoSkillItems->TryFindByCharacterCardIdAndAutoSkillLevel(id, Next(level))),
            .condition = MissingRank(card, static_cast<std::uint8_t>(level))};
}

// Runs like NextAutoSkillLevel, with its own prices and items; the rank needed comes from the same
// MissingRank.
CardStep CardRules::NextSpSkillLevel(const CharacterCardInfo& card) const
{
    const CharacterCardId id = card.CharacterCardId;
    const SpSkillLevel level = card.SpSkillLevel;
    if (level >= MaxSpSkillLevel(id, MaxRevisionRank(id, LimitBreakCount::Zero)))
        return {.isLast = true, .items = ItemCounts{}};
    const MstConstant& price = Constant();
    return {.costCoin = PriceOfNext(level, SpSkillLevel::One,
                                    {price.CostCoinForSpSkillLevel2, price.CostCoinForSpSkillLevel3,
                                     price.CostCoinForSpSkillLevel4, price.CostCoinForSpSkillLevel5}),
            .items = ItemsOf(spSkillItems->TryFindByCharacterCardIdAndSpSkillLevel(id, Next(level))),
            .condition = MissingRank(card, static_cast<std::uint8_t>(level))};
}

// Here `condition` is a level of the special skill, not a rank: the highest one that the card's
// limit breaks allow, even if its present rank doesn't reach that far.
CardStep CardRules::NextCombinationLevel(const CharacterCardInfo& card) const
{
    const CharacterCardId id = card.CharacterCardId;
    const CombinationLevel level = card.CombinationLevel;
    if (level >= MaxCombinationLevel(id, MaxRevisionRank(id, LimitBreakCount::Zero)))
        return {.isLast = true, .items = ItemCounts{}};
    // The special skill comes first.
    const SpSkillLevel needed = MaxSpSkillLevel(id, MaxRevisionRank(id, card.LimitBreakCount));
    const MstConstant& price = Constant();
    return {.costCoin = PriceOfNext(level, CombinationLevel::One,
                                    {price.CostCoinForCombinationLevel2, price.CostCoinForCombinationLevel3}),
            .items = ItemsOf(combinationItems->TryFindByCharacterCardIdAndCombinationLevel(id, Next(level))),
            .condition = card.SpSkillLevel < needed ? static_cast<std::uint32_t>(needed) : 0};
}

std::uint32_t CardRules::ExpOfItem(ItemId item, CharacterCardId card) const
{
    const MstItemCardLevelExp* gain = expItems->TryFindByItemId(item);
    if (!gain)
        return 0;
    const bool isOfCard = gain->CardAttributeCode == Card(card).CardAttributeCode;
    // The factor is made first, then multiplied and cut: a rate of 50 gives 1.5, and an item of 25
    // then brings 37.5, cut to 37.
    const float factor =
        isOfCard ? static_cast<float>(Constant().CardLevelExpMatchAttributeIncreaseRate + 100) / 100 : 1;
    return Truncate(factor * static_cast<float>(gain->AddExp));
}

// The count is the same for all rarities, only the item differs. A rarity that no case names falls
// through to the throw.
std::pair<ItemId, std::uint32_t> CardRules::LimitBreakItem(CharacterCardId id) const
{
    const std::uint32_t count = Constant().ConsumeLimitBreakItem;
    switch (Card(id).CardRarityCode) {
    case CardRarityCode::R:
        return {ItemId::RLimitBreakItem, count};
    case CardRarityCode::SR:
        return {ItemId::SRLimitBreakItem, count};
    case CardRarityCode::SSR:
        return {ItemId::SSRLimitBreakItem, count};
    }
    throw std::out_of_range("no item breaks the limits of cards of this rarity");
}

} // namespace k7n
