/*
 * Fills in the skills of a party that already has its cards: leader skills, combinations, the SP
 * skill and the automatic skills. ReadSkills looks them up by the cards' ids and levels, while
 * ReadDebugSkills takes effect ids and values straight from the debug cards. Where this code finds
 * no row for an SP or automatic skill, it throws nothing and leaves that skill as it was. A
 * combiCharaIndex of -1 means that nobody joins the SP skill.
 */
#include "game/puzzle/PartySkills.h"

#include "client/frame/AssetNames.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/services/Cards.h"
#include "game/puzzle/rules/party/CombinationController.h"
#include "game/puzzle/rules/party/LeaderSkillController.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"

namespace k7n::Puzzle {

namespace {

template <class Row>
std::array<std::uint32_t, 6> ValuesOf(const Row& row)
{
    return {row.SkillValue1, row.SkillValue2, row.SkillValue3,
            row.SkillValue4, row.SkillValue5, row.SkillValue6};
}

SkillValues ToNumbers(const std::array<std::uint32_t, 6>& values)
{
    SkillValues numbers;
    std::ranges::copy(values, numbers.begin());
    return numbers;
}

// The fraction is cut off, not rounded: 1.2345 gives 1234.
int Milliseconds(double seconds)
{
    return static_cast<int>(seconds * 1000);
}

// ComboCount and IconFileName are left unset here, since not every row type supplies them; the
// callers fill them in where needed.
template <class Row>
SpSkill SkillOf(const Row& row, ICardUtil& cardUtil)
{
    const auto values = ValuesOf(row);
    return {.SkillType = static_cast<SpSkillType>(row.SpSkillEffectId),
            .values = ToNumbers(values),
            .Description = cardUtil.SkillValueParse(row.SkillDescription, values, false, false)};
}

/// The partner adds a skill to the leader's, or both have another one together.
void AddPartner(SpSkillSet& skills, const MstCharacterCardSpSkillWithCombi& row, ICardUtil& cardUtil)
{
    SpSkill joint = SkillOf(row, cardUtil);
    if (row.SpSkillWithCombiType == SpSkillWithCombiType::Additional) {
        skills.spSkill.Description += joint.Description;
        skills.additionalSpSkill.emplace();
        // Fills only the SpSkill part of the larger type, which emplace has just made. The
        // description is appended before this, because joint is moved from here.
        static_cast<SpSkill&>(*skills.additionalSpSkill) = std::move(joint);
        skills.additionalSpSkill->AdditionalSpStartTime = static_cast<float>(row.CombinationStart);
    } else {
        // Has to precede the assignment below, which overwrites the leader's skill. The joint
        // skill thus keeps the leader's combo count and icon, so ReadSpSkill must set both before
        // it calls AddPartner.
        joint.ComboCount = skills.spSkill.ComboCount;
        joint.IconFileName = skills.spSkill.IconFileName;
        skills.spSkill = std::move(joint);
    }
    skills.supportVoiceStartTime = static_cast<float>(row.CombiVoiceStart);
    // Replaces the end that ReadSpSkill took from the card alone. A CutInEnd of 2.5 becomes 2500.
    skills.animationEndMilliSec = Milliseconds(row.CutInEnd);
    skills.combiAnimationStartMilliSec = Milliseconds(row.CombiCutInStart);
}

void ReadSpSkill(PuzzleParty& party, const ITable& table, ICardUtil& cardUtil)
{
    const auto& leader = party.cards[0].info;
    if (!leader)
        return;
    const CharacterCardId id = leader->CharacterCardId;
    const auto* row = table.MstCharacterCardSpSkillLevelTable->TryFindByCharacterCardIdAndSpSkillLevel(
        id, leader->SpSkillLevel);
    if (!row)
        return;
    party.skills.spSkill = SkillOf(*row, cardUtil);
    party.skills.spSkill.ComboCount = row->ComboCount;
    party.skills.spSkill.IconFileName = row->IconFileName;
    if (const auto* card = table.MstCharacterCardTable->TryFindByCharacterCardId(id))
        party.skills.animationEndMilliSec = Milliseconds(card->SpSkillCutInEnd);
    if (!party.CombiCard())
        return;
    // A partner without a joint row doesn't count: the index goes to -1 and the leader's own skill
    // stands.
    if (const auto* joint = table.MstCharacterCardSpSkillWithCombiTable->TryFindByCharacterCardId(id))
        AddPartner(party.skills, *joint, cardUtil);
    else
        party.combiCharaIndex = -1;
}

void SetAutoSkill(PassiveSkill& skill, AutoSkillEffectId id, const SkillValues& values, const ITable& table)
{
    // An unknown effect leaves the skill untouched. The id is cast straight to PassiveSkillType,
    // so the numbers of both must agree.
    const MstAutoSkillEffect* effect = table.MstAutoSkillEffectTable->TryFindByAutoSkillEffectId(id);
    if (!effect)
        return;
    skill.passiveSkillType = static_cast<PassiveSkillType>(id);
    skill.values = values;
    skill.skillName = effect->SkillName;
    skill.SkillIconFileName = effect->IconFileName;
}

void ReadAutoSkill(PuzzleParty::Card& card, const ITable& table)
{
    if (!card.info)
        return;
    const CharacterCardId id = card.info->CharacterCardId;
    const auto* row = table.MstCharacterCardAutoSkillLevelTable->TryFindByCharacterCardIdAndAutoSkillLevel(
        id, card.info->AutoSkillLevel);
    // Set whether or not there is a row, so a card without a skill row still has its icon.
    card.autoSkill.iconFileName = Util::GetCardPuzzleIconFileName(id);
    if (row)
        SetAutoSkill(card.autoSkill, row->AutoSkillEffectId, ToNumbers(ValuesOf(*row)), table);
}

} // namespace

void ReadSkills(PuzzleParty& party, const ITable& table, ICardUtil& cardUtil)
{
    LeaderSkillController::Init(party, table);
    CombinationController::Init(party, table);
    // Comes after both controllers, so that its reset of combiCharaIndex has the last word.
    ReadSpSkill(party, table, cardUtil);
    for (std::size_t i = 0; i < PuzzleParty::OwnCards; ++i)
        ReadAutoSkill(party.cards[i], table);
}

// The span is indexed without a check, so it needs an entry for each place, as the list that
// PartyMaker::Make accepts has.
void ReadDebugSkills(PuzzleParty& party, std::span<const CardDebugData> cards, const ITable& table)
{
    for (const std::size_t place : {std::size_t{0}, std::size_t{PuzzleParty::SupportPlace}}) {
        const CardDebugData& card = cards[place];
        // An id that the table doesn't know is passed over, so that card applies no leader skill.
        if (table.MstLeaderSkillEffectTable->TryFindByLeaderSkillEffectId(card.LeaderSkillEffectId))
            LeaderSkillController::Apply(party, static_cast<std::uint32_t>(card.LeaderSkillEffectId),
                                         static_cast<std::uint32_t>(card.LeaderSkillValues[0]),
                                         static_cast<std::uint32_t>(card.LeaderSkillValues[1]));
    }
    CombinationController::Infos infos;
    for (std::size_t place = 0; place < infos.size(); ++place)
        infos[place] = {.characterId = cards[place].Id,
                        .combiCharacterId = cards[place].CombiCharaId,
                        .effect = static_cast<std::uint32_t>(cards[place].CombinationEffectId),
                        .percent = static_cast<float>(cards[place].CombinationValues[0])};
    CombinationController::Apply(party, infos);
    // Everybody's skill is the same, and nobody joins it: five pieces become red.
    party.combiCharaIndex = -1;
    party.skills.spSkill = {.SkillType = SpSkillType::ChangePieceRandom, .values = {5, 1}};
    for (std::size_t place = 0; place < PuzzleParty::OwnCards; ++place) {
        PuzzleParty::Card& card = party.cards[place];
        SetAutoSkill(card.autoSkill, cards[place].AutoSkillEffectId, cards[place].AutoSkillValues, table);
        // A debug card whose character has no record has no info, and so gets no card icon.
        if (card.info)
            card.autoSkill.iconFileName = Util::GetCardPuzzleIconFileName(card.info->CharacterCardId);
    }
}

} // namespace k7n::Puzzle
