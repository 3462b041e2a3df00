/*
 * Raises one parameter of each card whose partner character is in the party, and picks the card
 * that joins the leader's skill. Init gathers the records into Infos, and Apply works on these
 * alone, without the tables.
 */
#include "game/puzzle/rules/party/CombinationController.h"

#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"

namespace k7n::Puzzle {

void CombinationController::Init(PuzzleParty& party, const ITable& table)
{
    Infos infos;
    for (std::size_t i = 0; i < infos.size(); ++i) {
        const auto& card = party.cards[i].info;
        const auto* record =
            card ? table.MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId) : nullptr;
        // The entry stays empty, which Apply recognises by its default characterId.
        if (!record)
            continue;
        infos[i] = {.characterId = record->CharacterId,
                    .combiCharacterId = record->CombiCharacterId,
                    .rarity = record->CardRarityCode};
        const auto* level =
            table.MstCharacterCardCombinationLevelTable->TryFindByCharacterCardIdAndCombinationLevel(
                card->CharacterCardId, card->CombinationLevel);
        // Without a level the effect stays 0 and raises nothing, but the card can still be a
        // partner to others.
        if (level) {
            infos[i].effect = static_cast<std::uint32_t>(level->CombinationEffectId);
            infos[i].percent = static_cast<float>(level->SkillValue1);
        }
    }
    Apply(party, infos);
}

void CombinationController::Apply(PuzzleParty& party, const Infos& infos)
{
    for (std::size_t i = 0; i < infos.size(); ++i) {
        bool hasPartner = false;
        for (std::size_t other = 0; other < infos.size(); ++other) {
            // Without the test for the default id, an empty place would pass as partner of a card
            // that names none. Only the card that names the other gains here; the other one gains
            // in its own turn if it names this one.
            if (other != i && infos[other].characterId != CharacterId{} &&
                infos[other].characterId == infos[i].combiCharacterId)
                hasPartner = true;
        }
        if (!hasPartner)
            continue;
        if (infos[i].effect == 1)
            party.RaiseSingleAura(i, infos[i].percent);
        else if (infos[i].effect == 2)
            party.RaiseSingleVisual(i, infos[i].percent);
        else if (infos[i].effect == 3)
            party.RaiseSingleCharisma(i, infos[i].percent);
    }

    // The rarest of them joins the leader.
    std::size_t partner = 0;
    // Place 0 is the leader, so 0 can stand for no partner yet. Among equally rare ones the first
    // stays.
    for (std::size_t i = 1; i < infos.size(); ++i) {
        if (infos[i].characterId != CharacterId{} && infos[i].characterId == infos[0].combiCharacterId &&
            (partner == 0 || infos[i].rarity > infos[partner].rarity))
            partner = i;
    }
    if (partner > 0)
        party.SetSpSkillCombiCharacter(static_cast<int>(partner));
}

} // namespace k7n::Puzzle
