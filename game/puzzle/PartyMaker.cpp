/*
 * Turns the chosen team and a support card into a PuzzleParty with its strengths and skill costs.
 * Make goes one of two ways: a full set of debug cards is copied by AddDebugCards and returned at
 * once; otherwise Add fills the chosen places, the strengths are copied to their
 * WithoutSkillEffect twins, and SetSkillCosts runs last. The stage bonus must be in the party
 * before either way starts, since both read it from there.
 */
#include "game/puzzle/PartyMaker.h"

#include "client/frame/services/Cards.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"

#include <stdexcept>

namespace k7n::Puzzle {

namespace {

// Turns a failed lookup into an exception that names the card, such as "card 7 has no record".
// Otherwise it gives the row itself, not a copy.
template <class T>
const T& Demand(const T* record, CharacterCardId id, const char* what)
{
    if (!record)
        throw std::runtime_error("card " + std::to_string(static_cast<std::uint32_t>(id)) + " has no " +
                                 what);
    return *record;
}

} // namespace

PuzzleParty PartyMaker::Make(const PuzzleSceneDataPack& pack, CardAttributeCode stageAttribute) const
{
    PuzzleParty party;
    party.d = pack.d;
    party.s = pack.s;
    party.stageAttributeBonusAddition = pack.AttributeBonus;
    // Only a list with one entry for each place counts; a shorter or longer one is ignored and the
    // real team is used.
    if (pack.cardDebugDatas.size() == PuzzleParty::Places) {
        AddDebugCards(party, pack.cardDebugDatas, stageAttribute);
        return party;
    }
    if (const auto& team = pack.PuzzleStagePartyData) {
        // The leader must come first, since SetSkillCosts takes the SP skill from place 0. An
        // empty id leaves its place empty, and the others do not move up.
        const std::array own{team->TeamLeader, team->TeamMember1, team->TeamMember2, team->TeamMember3};
        for (std::size_t place = 0; place < own.size(); ++place)
            if (own[place] != CharacterCardId{})
                Add(party, place, OwnCard(own[place]), stageAttribute);
    }
    if (pack.SupportCardData)
        Add(party, PuzzleParty::SupportPlace, Rented(*pack.SupportCardData), stageAttribute);
    // Has to follow the last Add, or the copies would lack the cards added later.
    party.AuraWithoutSkillEffect = party.Aura;
    party.VisualWithoutSkillEffect = party.Visual;
    party.CharismaWithoutSkillEffect = party.Charisma;
    SetSkillCosts(party);
    return party;
}

/// One that the player doesn't have, as in the tutorial, is as new.
engine::Shared<CharacterCardInfo> PartyMaker::OwnCard(CharacterCardId id) const
{
    if (const auto card = userData.UserCharacterCardTable->FindById(id))
        return card;
    // The skill levels are keys for the lookups in SetSkillCosts, which throws when it finds no
    // row; so they are given as 1.
    return CharacterCardInfo{.CharacterCardId = id,
                             .SpSkillLevel = SpSkillLevel{1},
                             .AutoSkillLevel = AutoSkillLevel{1},
                             .CombinationLevel = CombinationLevel{1}};
}

engine::Shared<CharacterCardInfo> PartyMaker::Rented(const SupportCardData& card)
{
    return CharacterCardInfo{.CharacterCardId = card.CharacterCardId,
                             .LimitBreakCount = card.supportCardLimitBreakCount,
                             .CardLevelTotalExp = card.supportCardTotalExp,
                             .RevisionRank = card.supportCardRevisionRank,
                             .SpSkillLevel = card.supportCardSpSkillLevel,
                             .AutoSkillLevel = card.supportCardAutoSkillLevel,
                             .CombinationLevel = card.supportCardCombinationLevel};
}

void PartyMaker::Add(PuzzleParty& party, std::size_t place, const engine::Shared<CharacterCardInfo>& info,
                     CardAttributeCode stageAttribute) const
{
    const CharacterCardId id = info->CharacterCardId;
    const auto* record = &Demand(table.MstCharacterCardTable->TryFindByCharacterCardId(id), id, "record");
    // Replaces the whole Card, so a cost set earlier would be lost; that is why SetSkillCosts runs
    // after the cards are in.
    party.cards[place] = {.info = info,
                          .attribute = record->CardAttributeCode,
                          .CharacterId = record->CharacterId,
                          .CutInFileName = record->SpSkillEffectFileName};
    const bool isFitting =
        stageAttribute == CardAttributeCode::All || stageAttribute == record->CardAttributeCode;
    // A bonus of 100 gives (100 + 100) / 100 = 2, so an aura of 900 becomes 1800, while a card
    // that doesn't suit keeps 900. On a stage for All, every card suits.
    const float factor = isFitting ? (party.stageAttributeBonusAddition + 100) / 100 : 1;
    const auto [aura, visual, charisma] = cardUtil.CalAllCardParam(
        info->CharacterCardId, info->CardLevelTotalExp, info->RevisionRank, info->LimitBreakCount);
    party.Aura[place] = static_cast<float>(aura) * factor;
    party.Visual[place] = static_cast<float>(visual) * factor;
    party.Charisma[place] = static_cast<float>(charisma) * factor;
}

void PartyMaker::SetSkillCosts(PuzzleParty& party) const
{
    for (std::size_t place = 0; place < PuzzleParty::OwnCards; ++place) {
        PuzzleParty::Card& card = party.cards[place];
        if (!card.info)
            continue;
        const auto* skill =
            table.MstCharacterCardAutoSkillLevelTable->TryFindByCharacterCardIdAndAutoSkillLevel(
                card.info->CharacterCardId, card.info->AutoSkillLevel);
        card.AutoSkillCost = Demand(skill, card.info->CharacterCardId, "automatic skill").PieceCount;
    }
    const auto& leader = party.cards[0].info;
    // A party without a leader is allowed: SpSkillCost keeps the value it began with, and nothing
    // is thrown.
    if (!leader)
        return;
    const auto* skill = table.MstCharacterCardSpSkillLevelTable->TryFindByCharacterCardIdAndSpSkillLevel(
        leader->CharacterCardId, leader->SpSkillLevel);
    party.SpSkillCost = Demand(skill, leader->CharacterCardId, "SP skill").SkillCost;
}

/// A team that the makers put together by hand: its numbers are given, not those of cards.
void PartyMaker::AddDebugCards(PuzzleParty& party, const std::vector<CardDebugData>& cards,
                               CardAttributeCode stageAttribute) const
{
    for (std::size_t place = 0; place < cards.size(); ++place) {
        const CardDebugData& card = cards[place];
        PuzzleParty::Card& added = party.cards[place];
        added.attribute = card.AttributeCode;
        added.AutoSkillCost = card.AutoCost;
        // card.Id names a character, not a card, so the first record of that character lends its
        // card and cut-in. Without a match info stays null, but the given numbers still count.
        for (const MstCharacterCard& record : table.MstCharacterCardTable->All()) {
            if (record.CharacterId != card.Id)
                continue;
            added.info = OwnCard(record.CharacterCardId);
            added.CharacterId = record.CharacterId;
            added.CutInFileName = record.SpSkillEffectFileName;
            break;
        }
        // Here the bonus needs an attribute equal to the stage's and not below Sun.
        const bool suits = stageAttribute >= CardAttributeCode::Sun && stageAttribute == card.AttributeCode;
        const float factor = suits ? (party.stageAttributeBonusAddition + 100) / 100 : 1;
        // Both sets are written together, because Make returns before its own copying step in this
        // case.
        party.Aura[place] = party.AuraWithoutSkillEffect[place] = card.Aura * factor;
        party.Visual[place] = party.VisualWithoutSkillEffect[place] = card.Visual * factor;
        party.Charisma[place] = party.CharismaWithoutSkillEffect[place] = card.Charisma * factor;
    }
}

} // namespace k7n::Puzzle
