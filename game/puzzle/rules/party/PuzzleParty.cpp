/*
 * Holds the party's arithmetic: Omega sums up the three parameters of all places, which leader
 * skills and then combinations have raised. The two kinds of raise differ: Raise adds a share of
 * the values without skill effect, while RaiseOne multiplies what has been reached so far, so
 * their order matters.
 */
#include "game/puzzle/rules/party/PuzzleParty.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace k7n::Puzzle {

float PuzzleParty::Omega() const
{
    const auto sum = [](const ForEach<float>& values) {
        return static_cast<float>(std::accumulate(values.begin(), values.end(), 0.0));
    };
    return std::pow(sum(Aura) + sum(Visual) + sum(Charisma), d) * s;
}

// Leader skills

namespace {

bool IsMeant(CardAttributeCode card, CardAttributeCode attribute)
{
    return attribute == CardAttributeCode::All || card == attribute;
}

/// What costs something always will: a skill without a cost never works.
void Cut(std::uint32_t& cost, std::uint32_t value)
{
    // A cost of 5 cut by 3 becomes 2, a cost of 3 cut by 5 stops at 1, and 0 stays 0. Comparing
    // first keeps the unsigned difference from wrapping round.
    cost = cost > value ? cost - value : std::min(cost, 1U);
}

void RaiseOne(float& param, float percent)
{
    param = (percent + 100) / 100 * param;
}

} // namespace

void PuzzleParty::Raise(Params& params, const Params& base, CardAttributeCode attribute, float percent)
{
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // Raises add up instead of compounding: a base of 100 raised by 20 and by 30 percent gives
        // 150, not 156. A combination of 10 percent then makes it 165.
        if (IsMeant(cards[i].attribute, attribute))
            params[i] += base[i] * percent / 100;
    }
}

void PuzzleParty::RaiseAura(CardAttributeCode attribute, float percent)
{
    Raise(Aura, AuraWithoutSkillEffect, attribute, percent);
}

void PuzzleParty::RaiseVisual(CardAttributeCode attribute, float percent)
{
    Raise(Visual, VisualWithoutSkillEffect, attribute, percent);
}

void PuzzleParty::RaiseCharisma(CardAttributeCode attribute, float percent)
{
    Raise(Charisma, CharismaWithoutSkillEffect, attribute, percent);
}

void PuzzleParty::CutAutoSkillCost(CardAttributeCode attribute, std::uint32_t value)
{
    for (std::size_t i = 0; i < OwnCards; ++i) {
        if (IsMeant(cards[i].attribute, attribute))
            Cut(cards[i].AutoSkillCost, value);
    }
}

void PuzzleParty::CutSpSkillCost(CardAttributeCode attribute, std::uint32_t value)
{
    // Only the leader's attribute counts, as the party has a single cost for this skill.
    if (IsMeant(cards[0].attribute, attribute))
        Cut(SpSkillCost, value);
}

// Combinations

void PuzzleParty::RaiseSingleAura(std::size_t index, float percent)
{
    RaiseOne(Aura[index], percent);
}

void PuzzleParty::RaiseSingleVisual(std::size_t index, float percent)
{
    RaiseOne(Visual[index], percent);
}

void PuzzleParty::RaiseSingleCharisma(std::size_t index, float percent)
{
    RaiseOne(Charisma[index], percent);
}

void PuzzleParty::SetSpSkillCombiCharacter(int index)
{
    // Without a leader, or with his skill below level five, the partner is dropped and the index
    // is -1.
    const bool isMaster = cards[0].info && cards[0].info->SpSkillLevel >= SpSkillLevel::Five;
    combiCharaIndex = isMaster ? index : -1;
}

} // namespace k7n::Puzzle
