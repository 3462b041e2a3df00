/*
 * Finds a card's skill in two steps, first the row that ties the card to an effect, then the
 * effect itself, and hands both back as a pair. Callers test the pair before they use it, and pass
 * the row and a description to Describe for the finished text.
 */
#pragma once

#include "client/frame/services/Cards.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"

#include <string>
#include <string_view>

namespace k7n {

/// What a card's skill does at a level, and with which values; both are none for a card without it.
template <class Row, class Effect>
struct CardSkill
{
    const Row* row = nullptr;
    const Effect* effect = nullptr;
    // Looking at effect is enough, since the functions below search for one only when they have a
    // row. A row whose effect is missing counts as no skill.
    explicit operator bool() const { return effect; }
};

inline CardSkill<MstCharacterCardLeaderSkill, MstLeaderSkillEffect> LeaderSkillOf(const ITable& table,
                                                                                  CharacterCardId id)
{
    // The leader skill has no levels, so the card's id alone finds it.
    const auto* row = table.MstCharacterCardLeaderSkillTable->TryFindByCharacterCardId(id);
    return {row, row ? table.MstLeaderSkillEffectTable->TryFindByLeaderSkillEffectId(row->LeaderSkillEffectId)
                     : nullptr};
}

inline CardSkill<MstCharacterCardAutoSkillLevel, MstAutoSkillEffect>
AutoSkillOf(const ITable& table, CharacterCardId id, AutoSkillLevel level)
{
    const auto* row =
        table.MstCharacterCardAutoSkillLevelTable->TryFindByCharacterCardIdAndAutoSkillLevel(id, level);
    return {row, row ? table.MstAutoSkillEffectTable->TryFindByAutoSkillEffectId(row->AutoSkillEffectId)
                     : nullptr};
}

inline CardSkill<MstCharacterCardSpSkillLevel, MstSpSkillEffect>
SpSkillOf(const ITable& table, CharacterCardId id, SpSkillLevel level)
{
    const auto* row =
        table.MstCharacterCardSpSkillLevelTable->TryFindByCharacterCardIdAndSpSkillLevel(id, level);
    return {row, row ? table.MstSpSkillEffectTable->TryFindBySpSkillEffectId(row->SpSkillEffectId) : nullptr};
}

/// As screens show it.
template <class Row>
std::string Describe(ICardUtil& cardUtil, const Row& row, std::string_view description)
{
    // Works for any row with the six value columns. They are passed in order, and both flags are
    // on: sprites for pieces and attributes, and a coloured combo number.
    return cardUtil.SkillValueParse(description,
                                    {row.SkillValue1, row.SkillValue2, row.SkillValue3, row.SkillValue4,
                                     row.SkillValue5, row.SkillValue6},
                                    true, true);
}

} // namespace k7n
