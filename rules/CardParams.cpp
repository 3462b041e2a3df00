/*
 * Works out what cards are worth: their three parameters, and the team's totals and bonuses built
 * on these. ParamsOf is the base of it all: it grows the master values by level and adds what
 * training ranks bring. The team methods call it anew for each card, as nothing is kept between
 * calls, and Pick takes one figure or the sum from its result. The bonuses come back as separate
 * amounts and are not part of TotalParams.
 */
#include "rules/CardRules.h"
#include "rules/Numbers.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"

#include <algorithm>

namespace k7n {

namespace {

/// What a parameter has grown to. The order of the operations counts: each of them rounds.
std::uint32_t Grow(std::uint32_t initial, std::uint32_t max, std::uint32_t steps, std::uint32_t stepsDone)
{
    // Needs `max` not below `initial`, as the difference is unsigned, and `steps` above 0. From
    // 100 to 200 in 3 steps, 2 done: 33.33 each, 66.67 in all, cut to 66, which makes 166.
    const float each = static_cast<float>(max - initial) / static_cast<float>(steps);
    return initial + Truncate(each * static_cast<float>(stepsDone));
}

// The order is binding: the first three are indexes into Params, and skill effect numbers are cast
// to all four.
enum class Figure
{
    Aura,
    Visual,
    Charisma,
    Sum
};

std::uint32_t Pick(const CardRules::Params& params, Figure figure)
{
    return figure == Figure::Sum ? params[0] + params[1] + params[2]
                                 : params[static_cast<std::size_t>(figure)];
}

} // namespace

CardRules::Params CardRules::ParamsOf(const CardState& card) const
{
    if (card.id == CharacterCardId::NotSetCard)
        return {};
    // Unlike the TryFind calls, this one throws when the card has no row.
    const MstCharacterCardParameter& growth = parameters->FindByCharacterCardId(card.id);
    const std::uint32_t level = Level(card.id, card.totalExp, card.limitBreakCount);
    // Growth is spread up to the cap at four limit breaks, whatever the card's own count is.
    const std::uint32_t last = MaxLevel(card.id, LimitBreakCount::Four);
    Params params{growth.AuraMaxValue, growth.VisualMaxValue, growth.CharismaMaxValue};
    // At the last level the maximum is taken as it stands, since rounding in Grow could miss it by
    // a unit. It also keeps a cap of 1 from dividing by zero steps.
    if (level != last) {
        const auto grow = [&](std::uint32_t initial, std::uint32_t max) {
            return Grow(initial, max, last - 1, level - 1);
        };
        params = {grow(growth.AuraInitialValue, growth.AuraMaxValue),
                  grow(growth.VisualInitialValue, growth.VisualMaxValue),
                  grow(growth.CharismaInitialValue, growth.CharismaMaxValue)};
    }
    // Ranks add up: a card of rank 3 gets the bonuses of ranks 1, 2 and 3.
    for (int rank = 1; rank <= static_cast<int>(card.revisionRank); ++rank) {
        const auto* bonus =
            revisions->TryFindByCharacterCardIdAndRevisionRank(card.id, static_cast<RevisionRank>(rank));
        // A rank without a row adds nothing, and the ranks above it still count.
        if (!bonus)
            continue;
        params[0] += bonus->AuraAdditionalValue;
        params[1] += bonus->VisualAdditionalValue;
        params[2] += bonus->CharismaAdditionalValue;
    }
    return params;
}

std::uint32_t CardRules::SumOf(const CardState& card) const
{
    return Pick(ParamsOf(card), Figure::Sum);
}

std::array<std::uint32_t, 4> CardRules::TotalParams(Team team) const
{
    std::array<std::uint32_t, 4> total{};
    for (const CardState& card : team) {
        const Params params = ParamsOf(card);
        for (std::size_t i = 0; i < params.size(); ++i) {
            total[i] += params[i];
            total[3] += params[i];
        }
    }
    return total;
}

// The 20 percent are cut for each card before they are added: two cards of 104 give 20 + 20 = 40,
// not 41.
std::uint32_t CardRules::StageAttributeBonus(CardAttributeCode stage, Team team) const
{
    std::uint32_t bonus = 0;
    for (const CardState& card : team) {
        const MstCharacterCard* master = cards->TryFindByCharacterCardId(card.id);
        if (stage == CardAttributeCode::All || (master && master->CardAttributeCode == stage))
            bonus += Truncate(static_cast<float>(SumOf(card)) * 20 / 100);
    }
    return bonus;
}

namespace {

/// A leader skill raises one figure, of all cards or of those of one attribute.
struct LeaderEffect
{
    Figure figure;
    bool isOfAttribute;
};

// Effects 1 to 4 raise a figure of all cards, 13 to 16 that of one attribute: 15 becomes index 2,
// charisma. Other numbers give no effect, and so no bonus.
std::optional<LeaderEffect> EffectOf(LeaderSkillEffectId id)
{
    const auto number = static_cast<std::uint32_t>(id);
    if (number >= 1 && number <= 4)
        return LeaderEffect{static_cast<Figure>(number - 1), false};
    if (number >= 13 && number <= 16)
        return LeaderEffect{static_cast<Figure>(number - 13), true};
    return std::nullopt;
}

} // namespace

// Here the figures are summed first and cut once, unlike in StageAttributeBonus. The owner is
// looked up on its own and need not be in the team.
std::uint32_t CardRules::LeaderBonus(CharacterCardId owner, Team team) const
{
    const MstCharacterCardLeaderSkill* skill = leaderSkills->TryFindByCharacterCardId(owner);
    if (!skill || !leaderSkillEffects->TryFindByLeaderSkillEffectId(skill->LeaderSkillEffectId))
        return 0;
    const auto effect = EffectOf(skill->LeaderSkillEffectId);
    if (!effect)
        return 0;
    std::uint32_t sum = 0;
    for (const CardState& card : team) {
        const MstCharacterCard* master = cards->TryFindByCharacterCardId(card.id);
        // With an attribute effect SkillValue1 is the attribute and SkillValue2 the percentage;
        // otherwise SkillValue1 is the percentage.
        const bool counts =
            !effect->isOfAttribute ||
            (master && static_cast<std::uint32_t>(master->CardAttributeCode) == skill->SkillValue1);
        if (counts)
            sum += Pick(ParamsOf(card), effect->figure);
    }
    return Percent(sum, effect->isOfAttribute ? skill->SkillValue2 : skill->SkillValue1);
}

std::vector<std::size_t> CardRules::Combinations(Team team) const
{
    std::vector<CharacterId> characters;
    // All characters are gathered before any card is judged, so that a partner further back in the
    // team is found too.
    for (const CardState& card : team) {
        if (const MstCharacterCard* master = cards->TryFindByCharacterCardId(card.id))
            characters.push_back(master->CharacterId);
    }
    std::vector<std::size_t> places;
    for (std::size_t i = 0; i < team.size(); ++i) {
        const MstCharacterCard* master = cards->TryFindByCharacterCardId(team[i].id);
        if (!master || master->CombiCharacterId == CharacterId{} ||
            std::ranges::find(characters, master->CombiCharacterId) == characters.end())
            continue;
        const auto* level =
            combinations->TryFindByCharacterCardIdAndCombinationLevel(team[i].id, team[i].combinationLevel);
        if (level && combinationEffects->TryFindByCombinationEffectId(level->CombinationEffectId))
            places.push_back(i);
    }
    return places;
}

std::uint32_t CardRules::CombinationBonus(Team team) const
{
    std::uint32_t bonus = 0;
    for (const std::size_t place : Combinations(team)) {
        const CardState& card = team[place];
        // This can't throw for want of a row: Combinations lists only places whose row it found by
        // the same card and level.
        const auto& level =
            combinations->FindByCharacterCardIdAndCombinationLevel(card.id, card.combinationLevel);
        const auto effect = static_cast<std::uint32_t>(level.CombinationEffectId);
        // Each card raises only its own figure. Other effects keep their place in Combinations but
        // add nothing here.
        if (effect >= 1 && effect <= 4)
            bonus += Percent(Pick(ParamsOf(card), static_cast<Figure>(effect - 1)), level.SkillValue1);
    }
    return bonus;
}

} // namespace k7n
