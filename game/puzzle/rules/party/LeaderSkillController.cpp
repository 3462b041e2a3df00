/*
 * Looks up the leader skills of two places in the party and turns each effect number into a raise
 * of parameters or a cut of costs. Init passes over a place without a card or a known skill and
 * goes on with the next; Apply splits the number into a group of four and a place within it.
 */
#include "game/puzzle/rules/party/LeaderSkillController.h"

#include "engine/core/Log.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"

namespace k7n::Puzzle {

void LeaderSkillController::Init(PuzzleParty& party, const ITable& table)
{
    for (const std::size_t place : {std::size_t{0}, std::size_t{PuzzleParty::SupportPlace}}) {
        const auto& card = party.cards[place].info;
        if (!card)
            continue;
        const auto* skill =
            table.MstCharacterCardLeaderSkillTable->TryFindByCharacterCardId(card->CharacterCardId);
        // The effect's record only has to exist; nothing is read from it.
        if (!skill ||
            !table.MstLeaderSkillEffectTable->TryFindByLeaderSkillEffectId(skill->LeaderSkillEffectId))
            engine::LogInfo("LeaderSkillController: leader skill not found");
        else
            Apply(party, static_cast<std::uint32_t>(skill->LeaderSkillEffectId), skill->SkillValue1,
                  skill->SkillValue2);
    }
}

void LeaderSkillController::Apply(PuzzleParty& party, std::uint32_t effect, std::uint32_t first,
                                  std::uint32_t second)
{
    // The effects come in fours.
    if (effect < 1 || effect > 16)
        return;
    // Effect 6 is kind 1 in group 1 and cuts the auto skill cost of the second attribute by first.
    // Effect 14 is kind 1 in group 3 and raises visual by second percent for the attribute that
    // first names.
    const std::uint32_t kind = (effect - 1) % 4;
    const bool isLast = kind == 3;
    const auto raise = [&](CardAttributeCode attribute, std::uint32_t percent) {
        const auto amount = static_cast<float>(percent);
        if (kind == 0 || isLast)
            party.RaiseAura(attribute, amount);
        if (kind == 1 || isLast)
            party.RaiseVisual(attribute, amount);
        if (kind == 2 || isLast)
            party.RaiseCharisma(attribute, amount);
    };
    // Sun, moon, star, and all.
    const CardAttributeCode byKind =
        isLast ? CardAttributeCode::All : static_cast<CardAttributeCode>(kind + 1);
    switch ((effect - 1) / 4) {
    case 0:
        return raise(CardAttributeCode::All, first);
    case 1:
        return party.CutAutoSkillCost(byKind, first);
    case 2:
        return party.CutSpSkillCost(byKind, first);
    default:
        return raise(static_cast<CardAttributeCode>(first), second);
    }
}

} // namespace k7n::Puzzle
