/*
 * Shows which attribute and which kind an auto skill has. The piece icons turn an attribute, given
 * directly or looked up by card, into picture names. The label turns a category into a gradient
 * and a text, with a fixed pair for no skill.
 */
#include "client/ui/icons/AutoSkillMarks.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(AutoSkillCostPieceIcon, engine::Component, pieceIcons, defaultIcon)
REGISTER_COMPONENT(TeamSelectAutoSkillLabel, engine::Component, autoSkillCategoryName,
                   baseSimpleGradientImage)

void AutoSkillCostPieceIcon::Set(CardAttributeCode attribute)
{
    if (attribute < CardAttributeCode::Sun || attribute > CardAttributeCode::Star)
        return;
    // Each attribute has two colours, which follow one another.
    const int first = 2 * static_cast<int>(attribute) - 1;
    // An attribute of value 2 gives a first number of 3, so the pictures are piece_3 and piece_4.
    // The smaller size is the limit, as the layout may name fewer or more icons than there are
    // pictures.
    for (std::size_t i = 0; i < std::min(pieceIcons.size(), pictures.size()); ++i)
        pictures[i].Show(pieceIcons[i], "piece_" + std::to_string(first + static_cast<int>(i)), defaultIcon);
}

void AutoSkillCostPieceIcon::Set(CharacterCardId id)
{
    // Only a known card gets through to the attribute; otherwise the icons stay as they were.
    if (const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id))
        Set(card->CardAttributeCode);
}

void TeamSelectAutoSkillLabel::Set(AutoSkillCategoryCode code)
{
    Paint(GetGradientColor(code));
    // The category's name takes the place of "<val>" in the label's text.
    const StringReplaceParam name{"<val>", std::string(cardUtil->AutoSkillCategoryCodeName(code))};
    textUtil->SetLabelText(autoSkillCategoryName, 20500058, {&name, 1});
}

void TeamSelectAutoSkillLabel::SetDefault()
{
    Paint(GradientType::AutoSkill_noskill);
    textUtil->SetLabelText(autoSkillCategoryName, 20500057);
}

void TeamSelectAutoSkillLabel::Paint(GradientType gradient)
{
    // The colour type is set each time, so the gradient doesn't depend on what the layout has
    // chosen. ForceValidate comes last, once both fields hold their new values.
    baseSimpleGradientImage->colorType = GradientImageBase::ColorType::ThreeColor;
    baseSimpleGradientImage->gradientType = gradient;
    baseSimpleGradientImage->ForceValidate();
}

GradientType TeamSelectAutoSkillLabel::GetGradientColor(AutoSkillCategoryCode code)
{
    // Five categories share the gradient of the score skills. A code that isn't listed here falls
    // through to the boost gradient.
    switch (code) {
    case AutoSkillCategoryCode::ScoreUp:
    case AutoSkillCategoryCode::Recovery:
    case AutoSkillCategoryCode::Recast:
    case AutoSkillCategoryCode::Haste:
    case AutoSkillCategoryCode::Repeat:
        return GradientType::AutoSkill_score_up;
    case AutoSkillCategoryCode::ComboBonus:
        return GradientType::AutoSkill_combo_bonus;
    case AutoSkillCategoryCode::SunShower:
        return GradientType::AutoSkill_sun_shower;
    case AutoSkillCategoryCode::MoonShower:
        return GradientType::AutoSkill_moon_shower;
    case AutoSkillCategoryCode::StarShower:
        return GradientType::AutoSkill_star_shower;
    case AutoSkillCategoryCode::DamageGuard:
        return GradientType::AutoSkill_damage_guard;
    case AutoSkillCategoryCode::Replace:
        return GradientType::AutoSkill_replace;
    }
    return GradientType::AutoSkill_boost;
}

} // namespace k7n
