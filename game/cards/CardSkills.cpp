/*
 * Gives the levels, texts and details of card skills. Each details method joins the master row of
 * a card, at a level where there is one, with the row of its effect, and copies both into a new
 * data object; null tells the caller that there is nothing to show. Descriptions pass through
 * Describe and come back to SkillValueParse, which sets the style for filling in the values.
 * Current levels come from the player's data and highest levels from CardRules.
 */
#include "game/cards/CardSkills.h"

#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "game/cards/CardUtil.h"
#include "game/cards/SkillTexts.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Pieces.h"

namespace k7n {

// Levels

AutoSkillLevel CardUtil::GetCardAutoSkillLv(CharacterCardId id)
{
    // A card the player doesn't have counts as level one, so its skills can be shown without
    // owning it. The getters for the other two kinds of skill do the same.
    const auto card = userData->UserCharacterCardTable->FindById(id);
    return card ? card->AutoSkillLevel : AutoSkillLevel::One;
}

SpSkillLevel CardUtil::GetCardSpSkillLv(CharacterCardId id)
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    return card ? card->SpSkillLevel : SpSkillLevel::One;
}

CombinationLevel CardUtil::GetCardCombinationLv(CharacterCardId id)
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    return card ? card->CombinationLevel : CombinationLevel::One;
}

AutoSkillLevel CardUtil::GetCardAutoSkillMaxLevel(CharacterCardId id, RevisionRank rank)
{
    return Rules().MaxAutoSkillLevel(id, rank);
}

SpSkillLevel CardUtil::GetCardSpSkillMaxLevel(CharacterCardId id, RevisionRank rank)
{
    return Rules().MaxSpSkillLevel(id, rank);
}

CombinationLevel CardUtil::GetCardCombinationMaxLevel(CharacterCardId id, RevisionRank rank)
{
    return Rules().MaxCombinationLevel(id, rank);
}

RevisionRank CardUtil::CardAutoSkillLevelUpRevisionCheck(CharacterCardId id)
{
    // Owned throws std::out_of_range for a card the player lacks, unlike the level getters, which
    // fall back to one. The level goes in as a plain number, so both kinds of skill share one
    // rule.
    return CardRules::RankForNextSkillLevel(static_cast<std::uint8_t>(Owned(id).AutoSkillLevel));
}

RevisionRank CardUtil::CardSpSkillLevelUpRevisionCheck(CharacterCardId id)
{
    return CardRules::RankForNextSkillLevel(static_cast<std::uint8_t>(Owned(id).SpSkillLevel));
}

// Texts

std::string_view CardUtil::AutoSkillCategoryCodeName(AutoSkillCategoryCode code)
{
    // There is no default case, so a compiler that warns about unhandled enumerators can point out
    // a new category. A value without a case leaves the switch and gives an empty view. The views
    // point to literals, which last as long as the program.
    switch (code) {
    case AutoSkillCategoryCode::ScoreUp:
        return "SCORE UP";
    case AutoSkillCategoryCode::ComboBonus:
        return "COMBO BONUS";
    case AutoSkillCategoryCode::SunShower:
        return "SUN SHOWER";
    case AutoSkillCategoryCode::MoonShower:
        return "MOON SHOWER";
    case AutoSkillCategoryCode::StarShower:
        return "STAR SHOWER";
    case AutoSkillCategoryCode::Recovery:
        return "RECOVERY";
    case AutoSkillCategoryCode::DamageGuard:
        return "DAMAGE GUARD";
    case AutoSkillCategoryCode::Recast:
        return "RECAST";
    case AutoSkillCategoryCode::Haste:
        return "HASTE";
    case AutoSkillCategoryCode::Repeat:
        return "REPEAT";
    case AutoSkillCategoryCode::Replace:
        return "REPLACE";
    }
    return {};
}

std::string_view CardUtil::SpSkillCategoryCodeName(SpSkillCategoryCode code)
{
    switch (code) {
    case SpSkillCategoryCode::Delete:
        return "消去";
    case SpSkillCategoryCode::Convert:
        return "変換";
    case SpSkillCategoryCode::Create:
        return "作成";
    case SpSkillCategoryCode::Recovery:
        return "回復";
    case SpSkillCategoryCode::Gimmick:
        return "ギミック";
    case SpSkillCategoryCode::Other:
        return "その他";
    }
    return {};
}

namespace {

std::string AttributeName(std::uint32_t attribute)
{
    // The place in the array is the attribute's number, so the order matters: 0 gives 全属性 and 3
    // gives スター属性, while 4 is past the end and gives an empty string.
    constexpr std::array<std::string_view, 4> names{"全属性", "サン属性", "ムーン属性", "スター属性"};
    return attribute < names.size() ? std::string(names[attribute]) : std::string();
}

} // namespace

std::string CardUtil::SkillValueParse(std::string_view description,
                                      const std::array<std::uint32_t, 6>& values, bool useEmoji,
                                      bool isShowComboNo)
{
    SkillTextStyle style;
    if (useEmoji) {
        // Here ids become sprite tags without a look at the table, so an unknown id still gives a
        // tag: 3 turns into <sprite name=piece_3>.
        style.piece = [](std::uint32_t id) { return "<sprite name=piece_" + std::to_string(id) + ">"; };
        style.attribute = [](std::uint32_t id) {
            return "<sprite name=attribute_" + std::to_string(id) + ">";
        };
    } else {
        // Plain text needs the piece's name from the master data; an id without a row leaves an
        // empty string. The lambda holds this, which is fine as style doesn't outlive the call.
        style.piece = [this](std::uint32_t id) {
            const auto* piece = table->MstPieceInfoTable->TryFindByPieceInfoId(static_cast<PieceInfoId>(id));
            return piece ? std::string(piece->Name) : std::string();
        };
        style.attribute = AttributeName;
    }
    // Depends on isShowComboNo alone, so plain text gets the colour tag too when the combo number
    // is asked for.
    style.combo = isShowComboNo ? "<color=#33ffcc>{0}</color>" : "";
    return FillSkillText(description, values, style);
}

// Details

namespace {

/// Logs that a card lacks a skill; empty places have none by nature.
std::nullptr_t None(CharacterCardId id, std::string_view skill)
{
    if (id != CharacterCardId::NotSetCard)
        engine::LogWarning("カードID" + EnumText(id) + ":選択したカードは" + std::string(skill) +
                           "を持ちてません");
    // A nullptr_t converts to Own of whatever type the caller returns, so one helper ends all the
    // details methods that use it.
    return nullptr;
}

} // namespace

Own<LeaderSkillData> CardUtil::TryGetCardLeaderSkillDetails(CharacterCardId id)
{
    const auto skill = LeaderSkillOf(*table, id);
    // True only when the effect was found, and that is looked up only with a row in hand, so both
    // pointers can be used from here on.
    if (!skill)
        return None(id, "リーダースキル");
    auto data = engine::New<LeaderSkillData>();
    data->LeaderSkillEffectId = skill.row->LeaderSkillEffectId;
    data->Effect = skill.effect->SkillEffect;
    data->Description = Describe(*this, *skill.row, skill.effect->SkillDescription);
    return data;
}

Own<AutoSkillData> CardUtil::TryGetCardAutoSkillDetails(CharacterCardId id, AutoSkillLevel level)
{
    const auto skill = AutoSkillOf(*table, id, level);
    if (!skill)
        return None(id, "オートスキル");
    auto data = engine::New<AutoSkillData>();
    data->IconFileName = skill.effect->IconFileName;
    data->Effect = skill.effect->SkillName;
    data->Description = Describe(*this, *skill.row, skill.effect->SkillDescription);
    data->AutoSkillEffectId = skill.row->AutoSkillEffectId;
    // The level asked for is also that of the row, since the row was found by it. The player's own
    // level plays no part here.
    data->AutoSkillLevel = level;
    data->Cost = skill.row->PieceCount;
    // Only the first category is kept. With an empty list, the field stays as New made it, and
    // front would have nothing to return.
    if (!skill.effect->AutoSkillCategoryCodeList.empty())
        data->FirstAutoSkillCategoryCode = skill.effect->AutoSkillCategoryCodeList.front();
    return data;
}

Own<SpSkillData> CardUtil::TryGetCardSpSkillDetails(CharacterCardId id, SpSkillLevel level)
{
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    const auto skill = SpSkillOf(*table, id, level);
    // The skill's name stands in the card's own row, so that row is needed besides the skill and
    // its effect.
    if (!card || !skill)
        return None(id, "SPスキル");
    auto data = engine::New<SpSkillData>();
    data->IconFileName = skill.row->IconFileName;
    data->MovieFileName = skill.row->SkillIntroductionMovie;
    data->Name = card->SpSkillName;
    data->Effect = skill.effect->SkillEffect;
    // The text comes from the card's level row here, while leader and auto skills take it from the
    // effect.
    data->Description = Describe(*this, *skill.row, skill.row->SkillDescription);
    data->SpSkillEffectId = skill.row->SpSkillEffectId;
    data->SpSkillLevel = level;
    data->Cost = skill.row->SkillCost;
    return data;
}

const MstCharacter* CardUtil::TryGetCardCombiCharacter(CharacterCardId id)
{
    // The card is fetched with the plain lookup, so callers make sure that it exists first. A
    // partner without a character row gives null.
    const CharacterId partner = table->MstCharacterCardTable->FindByCharacterCardId(id).CombiCharacterId;
    return table->MstCharacterTable->TryFindByCharacterId(partner);
}

Own<CombinationData> CardUtil::TryGetCardCombinationDetails(CharacterCardId id, CombinationLevel level)
{
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    const auto* skill =
        table->MstCharacterCardCombinationLevelTable->TryFindByCharacterCardIdAndCombinationLevel(id, level);
    if (!skill)
        return nullptr; // Not every card has a partner.
    // A missing card leaves effect null as well, so the one check that follows covers both, and
    // card can be used freely after it.
    const auto* effect =
        card ? table->MstCombinationEffectTable->TryFindByCombinationEffectId(skill->CombinationEffectId)
             : nullptr;
    if (!effect)
        return None(id, "Combiスキル");
    auto data = engine::New<CombinationData>();
    // A partner whose character is unknown only leaves the icon and name unset; the combination is
    // returned all the same, with the partner's id from the card.
    if (const MstCharacter* partner = TryGetCardCombiCharacter(id)) {
        data->IconFileName = partner->IconFileName;
        data->CharacterNameJpn = partner->CharacterNameJpn;
    }
    data->CombinationEffectId = skill->CombinationEffectId;
    data->CombinationLevel = level;
    data->CombiCharacterId = card->CombiCharacterId;
    data->Effect = effect->SkillEffect;
    data->Description = Describe(*this, *skill, effect->SkillDescription);
    return data;
}

Own<SpSkillWithCombiData> CardUtil::TryGetCardSpSkillWithCombiDetails(CharacterCardId id)
{
    const auto* skill = table->MstCharacterCardSpSkillWithCombiTable->TryFindByCharacterCardId(id);
    if (!skill)
        return nullptr; // Few cards ever call their partner.
    // Each step runs only if the one before found something: an unknown card gives no partner, and
    // no partner gives no effect. The single check below thus catches all three, and unlike above,
    // the partner is required.
    const MstCharacter* partner = IsKnown(id) ? TryGetCardCombiCharacter(id) : nullptr;
    const auto* effect =
        partner ? table->MstSpSkillEffectTable->TryFindBySpSkillEffectId(skill->SpSkillEffectId) : nullptr;
    if (!effect)
        return None(id, "SpSkillEffect又はSpSkillWithCombiスキル");
    auto data = engine::New<SpSkillWithCombiData>();
    data->IconFileName = partner->IconFileName;
    data->CharacterNameJpn = partner->CharacterNameJpn;
    data->CombiCharacterId = partner->CharacterId;
    data->SpSkillEffectId = skill->SpSkillEffectId;
    data->MovieFileName = skill->SkillIntroductionMovie;
    data->Effect = effect->SkillEffect;
    data->Description = Describe(*this, *skill, skill->SkillDescription);
    return data;
}

} // namespace k7n
