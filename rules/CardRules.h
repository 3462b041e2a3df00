#pragma once

#include "schema/Forward.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Items.h"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <utility>
#include <vector>

namespace k7n {

class ITable;
class MemoryDatabase;

/// Items, and how many of each.
using ItemCounts = std::vector<std::pair<ItemId, std::uint32_t>>;

/// How far its owner has raised a card.
struct CardState
{
    CharacterCardId id{}; ///< 0 is an empty place, which is worth nothing.
    std::uint32_t totalExp = 0;
    RevisionRank revisionRank{};
    LimitBreakCount limitBreakCount{};
    CombinationLevel combinationLevel = CombinationLevel::One;

    CardState() = default;
    explicit CardState(const CharacterCardInfo& info);
};

/// What a card's next step of some kind takes.
struct CardStep
{
    bool isLast = false; ///< The card can't go further as it stands.
    std::uint32_t costCoin = 0;
    std::optional<ItemCounts> items; ///< None when the master data don't tell: then the step can't be taken.
    /// What has to be reached first: a level, a training rank or another skill's level; 0 for nothing.
    std::uint32_t condition = 0;

    /// With what the player owns.
    bool IsPossible(const std::function<std::uint32_t(ItemId)>& countOf) const;
};

/// The arithmetic of cards. The game's server counts the same way, to the last unit. What the master data
/// lack throws.
class CardRules
{
public:
    using Params = std::array<std::uint32_t, 3>; ///< Aura, visual and charisma.
    using Team = std::span<const CardState>;
    /// Where the level that was reached begins, and the next one.
    using LevelBounds = std::pair<std::uint32_t, std::uint32_t>;
    static constexpr std::uint32_t NoNextLevel = 0xFFFFFFFF;

    explicit CardRules(const ITable& table);
    explicit CardRules(const MemoryDatabase& database);

    const MstCharacterCard& Card(CharacterCardId id) const;
    const MstConstant& Constant() const;

    // Levels
    std::uint32_t MaxLevel(CharacterCardId id, LimitBreakCount count) const;
    std::uint32_t Level(CharacterCardId id, std::uint32_t totalExp, LimitBreakCount count) const;
    LevelBounds BoundsOfLevel(CharacterCardId id, std::uint32_t totalExp, LimitBreakCount count) const;
    /// What is missing to the start of a level; 0 for who is beyond it.
    std::uint32_t ExpToLevel(std::uint32_t level, std::uint32_t totalExp) const;
    std::uint8_t StoryLevel(CharacterCardId id, std::uint32_t totalExp) const;
    std::uint8_t MaxStoryLevel(CharacterCardId id) const;
    LevelBounds BoundsOfStoryLevel(CharacterCardId id, std::uint32_t totalExp) const;
    std::uint32_t ExpToMaxStoryLevel(CharacterCardId id, std::uint32_t totalExp) const;

    // Training ranks, and what depends on them
    RevisionRank MaxRevisionRank(CharacterCardId id, LimitBreakCount count) const;
    /// The level that a card of this rank needs for the next one; 0 at the highest.
    std::uint32_t LevelForNextRank(CharacterCardId id, RevisionRank rank) const;
    AutoSkillLevel MaxAutoSkillLevel(CharacterCardId id, RevisionRank rank) const;
    SpSkillLevel MaxSpSkillLevel(CharacterCardId id, RevisionRank rank) const;
    CombinationLevel MaxCombinationLevel(CharacterCardId id, RevisionRank rank) const;
    /// The rank that a skill of this level, of either kind, needs for the next one.
    static RevisionRank RankForNextSkillLevel(std::uint8_t level);

    // Parameters
    Params ParamsOf(const CardState& card) const;
    /// The sums over the team, and the sum of all.
    std::array<std::uint32_t, 4> TotalParams(Team team) const;
    std::uint32_t StageAttributeBonus(CardAttributeCode stage, Team team) const;
    /// What a card's leader skill adds to the team.
    std::uint32_t LeaderBonus(CharacterCardId owner, Team team) const;
    /// The places of the cards whose partners are in the team.
    std::vector<std::size_t> Combinations(Team team) const;
    std::uint32_t CombinationBonus(Team team) const;

    // Steps of growth
    CardStep NextRevision(const CharacterCardInfo& card) const;
    CardStep NextAutoSkillLevel(const CharacterCardInfo& card) const;
    CardStep NextSpSkillLevel(const CharacterCardInfo& card) const;
    CardStep NextCombinationLevel(const CharacterCardInfo& card) const;
    /// What one item of experience gives to a card: more to those of its own attribute.
    std::uint32_t ExpOfItem(ItemId item, CharacterCardId card) const;
    /// The item that breaks a limit in place of a copy of the card.
    std::pair<ItemId, std::uint32_t> LimitBreakItem(CharacterCardId id) const;

private:
    const MstCharacterCardRarity& Rarity(CardRarityCode code) const;
    std::uint32_t SumOf(const CardState& card) const;

    const MstCharacterCardTable* cards;
    const MstCharacterCardLevelTable* levels;
    const MstCharacterCardRarityTable* rarities;
    const MstCharacterCardStoryLevelTable* storyLevels;
    const MstCharacterCardParameterTable* parameters;
    const MstCharacterCardRevisionTable* revisions;
    const MstCharacterCardLeaderSkillTable* leaderSkills;
    const MstLeaderSkillEffectTable* leaderSkillEffects;
    const MstCharacterCardCombinationLevelTable* combinations;
    const MstCombinationEffectTable* combinationEffects;
    const MstItemCardRevisionTable* revisionItems;
    const MstItemCardAutoSkillLevelUpTable* autoSkillItems;
    const MstItemCardSpSkillLevelUpTable* spSkillItems;
    const MstItemCardCombinationLevelUpTable* combinationItems;
    const MstItemCardLevelExpTable* expItems;
    const MstConstantTable* constants;
};

} // namespace k7n
