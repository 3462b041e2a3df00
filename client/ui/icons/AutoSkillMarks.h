#pragma once

#include "client/ui/GradientImages.h"
#include "client/ui/LatePicture.h"
#include "engine/text/Label.h"
#include "schema/enums/Cards.h"

#include <array>
#include <vector>

namespace k7n {

class ICardUtil;
class ITable;
class ITextUtil;

/// The pieces that fill the gauge of a card's auto skill: the two of its attribute.
class AutoSkillCostPieceIcon : public engine::Component
{
    COMPONENT(AutoSkillCostPieceIcon)

public:
    /// An attribute without pieces of its own changes nothing, and neither does an unknown card.
    void Set(CardAttributeCode attribute);
    void Set(CharacterCardId id);

private:
    Inject<ITable> table;
    std::vector<Ref<engine::Image>> pieceIcons;
    Own<engine::Sprite> defaultIcon;
    std::array<LatePicture, 2> pictures;
};

/// The coloured tag that names the kind of an auto skill.
class TeamSelectAutoSkillLabel : public engine::Component
{
    COMPONENT(TeamSelectAutoSkillLabel)

public:
    void Set(AutoSkillCategoryCode code);
    /// For a card without an auto skill, and for an empty place.
    void SetDefault();
    static GradientType GetGradientColor(AutoSkillCategoryCode code);

private:
    void Paint(GradientType gradient);

    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> autoSkillCategoryName;
    Ref<GradientImageBase> baseSimpleGradientImage;
};

} // namespace k7n
