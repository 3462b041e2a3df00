/*
 * Answers questions about a card's levels, training ranks and skill limits from the master tables.
 * Levels aren't stored but worked out from the total experience: `FindLevel` goes through the rows
 * that count for the card, and the callers turn its result into a level or into bounds. The limits
 * follow from the card's rarity, its limit breaks and its training rank. The object only points to
 * the tables, so they have to outlive it.
 */
#include "rules/CardRules.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/CardItems.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Database.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

CardState::CardState(const CharacterCardInfo& info)
    : id(info.CharacterCardId), totalExp(info.CardLevelTotalExp), revisionRank(info.RevisionRank),
      limitBreakCount(info.LimitBreakCount), combinationLevel(info.CombinationLevel)
{
}

// Takes the table pointers once, at construction, so it can be made only after the master data are
// loaded.
CardRules::CardRules(const ITable& table)
    : cards(table.MstCharacterCardTable.Data()), levels(table.MstCharacterCardLevelTable.Data()),
      rarities(table.MstCharacterCardRarityTable.Data()),
      storyLevels(table.MstCharacterCardStoryLevelTable.Data()),
      parameters(table.MstCharacterCardParameterTable.Data()),
      revisions(table.MstCharacterCardRevisionTable.Data()),
      leaderSkills(table.MstCharacterCardLeaderSkillTable.Data()),
      leaderSkillEffects(table.MstLeaderSkillEffectTable.Data()),
      combinations(table.MstCharacterCardCombinationLevelTable.Data()),
      combinationEffects(table.MstCombinationEffectTable.Data()),
      revisionItems(table.MstItemCardRevisionTable.Data()),
      autoSkillItems(table.MstItemCardAutoSkillLevelUpTable.Data()),
      spSkillItems(table.MstItemCardSpSkillLevelUpTable.Data()),
      combinationItems(table.MstItemCardCombinationLevelUpTable.Data()),
      expItems(table.MstItemCardLevelExpTable.Data()), constants(table.MstConstantTable.Data())
{
    // A load gives all tables at once.
    if (!cards)
        throw std::logic_error("the master data are not loaded yet");
}

// Needs no check like the other constructor's, because references to the tables can't be null.
CardRules::CardRules(const MemoryDatabase& database)
    : cards(&database.MstCharacterCardTable()), levels(&database.MstCharacterCardLevelTable()),
      rarities(&database.MstCharacterCardRarityTable()),
      storyLevels(&database.MstCharacterCardStoryLevelTable()),
      parameters(&database.MstCharacterCardParameterTable()),
      revisions(&database.MstCharacterCardRevisionTable()),
      leaderSkills(&database.MstCharacterCardLeaderSkillTable()),
      leaderSkillEffects(&database.MstLeaderSkillEffectTable()),
      combinations(&database.MstCharacterCardCombinationLevelTable()),
      combinationEffects(&database.MstCombinationEffectTable()),
      revisionItems(&database.MstItemCardRevisionTable()),
      autoSkillItems(&database.MstItemCardAutoSkillLevelUpTable()),
      spSkillItems(&database.MstItemCardSpSkillLevelUpTable()),
      combinationItems(&database.MstItemCardCombinationLevelUpTable()),
      expItems(&database.MstItemCardLevelExpTable()), constants(&database.MstConstantTable())
{
}

const MstCharacterCard& CardRules::Card(CharacterCardId id) const
{
    return cards->FindByCharacterCardId(id);
}

const MstConstant& CardRules::Constant() const
{
    return constants->FindByConstantKey(SharedConstants::MstConstantDefaultKey);
}

const MstCharacterCardRarity& CardRules::Rarity(CardRarityCode code) const
{
    return rarities->FindByCardRarityCode(code);
}

// Levels

std::uint32_t CardRules::MaxLevel(CharacterCardId id, LimitBreakCount count) const
{
    const MstCharacterCardRarity& rarity = Rarity(Card(id).CardRarityCode);
    switch (count) {
    case LimitBreakCount::Zero:
        return rarity.MaxCardLevelInLimitBreak0;
    case LimitBreakCount::One:
        return rarity.MaxCardLevelInLimitBreak1;
    case LimitBreakCount::Two:
        return rarity.MaxCardLevelInLimitBreak2;
    case LimitBreakCount::Three:
        return rarity.MaxCardLevelInLimitBreak3;
    case LimitBreakCount::Four:
        return rarity.MaxCardLevelInLimitBreak4;
    }
    // Reached only by a value that is none of the five enumerators, such as one cast from a number
    // out of range.
    throw std::invalid_argument("限界突破上限エラー (limitBreakCount)");
}

namespace {

/// The last row that the experience reaches, and the first that it doesn't; either may be missing.
template <class Rows, class Counts>
auto FindLevel(const Rows& rows, std::uint32_t totalExp, Counts counts)
{
    using Row = const typename Rows::Iterator::value_type*;
    std::pair<Row, Row> found{};
    // Relies on rows in ascending order of `StartExp`: each row reached replaces the one before,
    // while only the first one not reached is kept. With starts of 0, 100 and 300, an experience
    // of 150 finds 100 and 300; exactly 100 counts as reached.
    for (const auto& row : rows) {
        if (!counts(row))
            continue;
        if (row.StartExp <= totalExp)
            found.first = &row;
        else if (!found.second)
            found.second = &row;
    }
    return found;
}

// A missing lower row becomes 0, and a missing upper one `NoNextLevel`. With starts of 0, 100 and
// 300, an experience of 150 gives 100 and 300, and one of 400 gives 300 and `NoNextLevel`.
template <class Found>
CardRules::LevelBounds BoundsOf(const Found& found)
{
    return {found.first ? found.first->StartExp : 0,
            found.second ? found.second->StartExp : CardRules::NoNextLevel};
}

} // namespace

std::uint32_t CardRules::Level(CharacterCardId id, std::uint32_t totalExp, LimitBreakCount count) const
{
    const std::uint32_t max = MaxLevel(id, count);
    // Leaving out the rows above the maximum holds the card at its limit. If levels 1 to 3 start
    // at 0, 100 and 300 and the maximum is 2, an experience of 500 still gives level 2.
    const auto found =
        FindLevel(levels->All(), totalExp, [&](const auto& row) { return row.CardLevel <= max; });
    // Happens if the experience is below the start of every row that counts, or if no row counts.
    if (!found.first)
        throw std::out_of_range("the master data have no card level for this experience");
    return found.first->CardLevel;
}

CardRules::LevelBounds CardRules::BoundsOfLevel(CharacterCardId id, std::uint32_t totalExp,
                                                LimitBreakCount count) const
{
    const std::uint32_t max = MaxLevel(id, count);
    // At the card's maximum level the next row is left out, so the upper bound is `NoNextLevel`
    // even if the table goes on.
    return BoundsOf(
        FindLevel(levels->All(), totalExp, [&](const auto& row) { return row.CardLevel <= max; }));
}

std::uint32_t CardRules::ExpToLevel(std::uint32_t level, std::uint32_t totalExp) const
{
    const std::uint32_t start = levels->FindByCardLevel(level).StartExp;
    // The `min` keeps the unsigned subtraction from wrapping around. For a start of 300, an
    // experience of 120 leaves 180, and one of 450 leaves 0. Whether the card may reach this level
    // at its limit break isn't looked at.
    return start - std::min(start, totalExp);
}

std::uint8_t CardRules::StoryLevel(CharacterCardId id, std::uint32_t totalExp) const
{
    const CardRarityCode rarity = Card(id).CardRarityCode;
    const auto found = FindLevel(storyLevels->All(), totalExp,
                                 [&](const auto& row) { return row.CardRarityCode == rarity; });
    // Having reached no story level is a normal result here and gives 0, whereas `Level` throws in
    // the like case.
    return found.first ? found.first->CardStoryLevel : 0;
}

std::uint8_t CardRules::MaxStoryLevel(CharacterCardId id) const
{
    const CardRarityCode rarity = Card(id).CardRarityCode;
    // Going backwards, the first row of the rarity is taken for the highest, which requires that
    // the levels of a rarity ascend in the table.
    for (const MstCharacterCardStoryLevel& row : storyLevels->AllReverse()) {
        if (row.CardRarityCode == rarity)
            return row.CardStoryLevel;
    }
    throw std::out_of_range("the master data have no story levels for this rarity");
}

CardRules::LevelBounds CardRules::BoundsOfStoryLevel(CharacterCardId id, std::uint32_t totalExp) const
{
    const CardRarityCode rarity = Card(id).CardRarityCode;
    // Below the first story level, the lower bound is 0 and the upper one is the start of that
    // level.
    return BoundsOf(FindLevel(storyLevels->All(), totalExp,
                              [&](const auto& row) { return row.CardRarityCode == rarity; }));
}

std::uint32_t CardRules::ExpToMaxStoryLevel(CharacterCardId id, std::uint32_t totalExp) const
{
    // Throws through `MaxStoryLevel` if the rarity has no story levels. Once the highest one is
    // reached, the result is 0.
    const std::uint32_t start =
        storyLevels->FindByCardRarityCodeAndCardStoryLevel(Card(id).CardRarityCode, MaxStoryLevel(id))
            .StartExp;
    return start - std::min(start, totalExp);
}

// Training ranks

RevisionRank CardRules::MaxRevisionRank(CharacterCardId id, LimitBreakCount count) const
{
    // Limit breaks matter for SSR cards alone: only at the highest count can they reach rank Four.
    switch (Card(id).CardRarityCode) {
    case CardRarityCode::R:
        return RevisionRank::One;
    case CardRarityCode::SR:
        return RevisionRank::Two;
    case CardRarityCode::SSR:
        return count == CharacterCardConstants::MaxLimitBreakCount ? RevisionRank::Four : RevisionRank::Three;
    }
    throw std::out_of_range("cards of this rarity have no training ranks");
}

std::uint32_t CardRules::LevelForNextRank(CharacterCardId id, RevisionRank rank) const
{
    // Asks for the highest rank the card could ever have, not the one open at its present limit
    // break. An SSR card at rank Three thus gets the level for Four even before its last limit
    // break. 0 says that no rank is left.
    if (rank >= MaxRevisionRank(id, CharacterCardConstants::MaxLimitBreakCount))
        return 0;
    // The demands are the same for cards of all rarities.
    switch (rank) {
    case RevisionRank::Zero:
        return Rarity(CardRarityCode::R).MaxCardLevelInLimitBreak0;
    case RevisionRank::One:
        return Rarity(CardRarityCode::SR).MaxCardLevelInLimitBreak0;
    case RevisionRank::Two:
        return Rarity(CardRarityCode::SSR).MaxCardLevelInLimitBreak0;
    // Only rank Three arrives here, as Four has returned above.
    default:
        return Rarity(CardRarityCode::SSR).MaxCardLevelInLimitBreak4;
    }
}

namespace {

/// The highest skill level at a training rank; `levels` has one for each rank.
template <class Level>
Level MaxSkillLevel(CardRarityCode rarity, RevisionRank maxRank, RevisionRank rank,
                    const std::array<Level, 5>& levels)
{
    if (rarity < CardRarityCode::R || rarity > CardRarityCode::SSR)
        return {};
    // Also keeps the index below in range: the highest rank is Four at most, and `levels` has five
    // entries.
    if (rank > maxRank)
        throw std::out_of_range("a card of this rarity can't reach this training rank");
    return levels[static_cast<std::size_t>(rank)];
}

} // namespace

AutoSkillLevel CardRules::MaxAutoSkillLevel(CharacterCardId id, RevisionRank rank) const
{
    using enum AutoSkillLevel;
    // The list goes by rank: Zero allows level Two, and both Three and Four allow Five. The rarity
    // only decides which ranks can be asked for. `LimitBreakCount::Four` is passed so that the
    // card's present limit breaks don't matter.
    return MaxSkillLevel<AutoSkillLevel>(Card(id).CardRarityCode, MaxRevisionRank(id, LimitBreakCount::Four),
                                         rank, {Two, Three, Four, Five, Five});
}

SpSkillLevel CardRules::MaxSpSkillLevel(CharacterCardId id, RevisionRank rank) const
{
    using enum SpSkillLevel;
    return MaxSkillLevel<SpSkillLevel>(Card(id).CardRarityCode, MaxRevisionRank(id, LimitBreakCount::Four),
                                       rank, {Two, Three, Four, Five, Five});
}

CombinationLevel CardRules::MaxCombinationLevel(CharacterCardId id, RevisionRank rank) const
{
    using enum CombinationLevel;
    // Rises later than the skill levels do: ranks Zero and One both allow only One, Two allows
    // Two, and from Three on it is Three.
    return MaxSkillLevel<CombinationLevel>(Card(id).CardRarityCode,
                                           MaxRevisionRank(id, LimitBreakCount::Four), rank,
                                           {One, One, Two, Three, Three});
}

RevisionRank CardRules::RankForNextSkillLevel(std::uint8_t level)
{
    // The reverse of the lists for auto and SP skills: rank One allows level 3, so level 2 gives
    // One, and level 4 gives Three. Level 1 needs no rank to go on, and from 5 on there is no next
    // level, so both give Zero. The list for combination levels is a different one and doesn't fit
    // this.
    return level >= 2 && level <= 4 ? static_cast<RevisionRank>(level - 1) : RevisionRank::Zero;
}

} // namespace k7n
