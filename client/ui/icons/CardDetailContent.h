#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/TextUtil.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"

#include <vector>

namespace k7n {

/// A panel with all that a card can become: its highest parameters, its skills, and what it brings in the
/// event that runs. It has two pages; a card of the rarity R needs less height.
class CardDetailContent : public engine::Component
{
    COMPONENT(CardDetailContent)

public:
    /// The annotation tells that the parameters are those of a card that is trained to the end.
    void SetUp(CharacterCardId id, bool isAnnotation = true);
    engine::Node& GetRect() const { return GetNode(); }

protected:
    void Start() override;

private:
    void ShowPage();
    void ShowParameters(CharacterCardId id);
    void ShowSkills(CharacterCardId id, bool isR);
    void ShowEventBonus(CharacterCardId id);

    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITextUtil> textUtil;

    float heightOfR = 441;
    float height = 520;
    Ref<MainButton> change_btn;
    std::vector<Ref<engine::Node>> detailTypes;     ///< The pages.
    std::vector<Own<engine::Sprite>> attributeIcon; ///< None, sun, moon, star.
    Own<engine::Sprite> defaultEventIcon;
    Own<engine::Sprite> defaultThumbnail;

    Ref<engine::Image> element_Icon;
    Ref<engine::Graphic> element_Label;
    Ref<engine::Label> rarity;
    Ref<engine::Label> cardName;
    Ref<engine::Image> cardThumbnail;
    Ref<engine::Label> total_Parameter;
    Ref<engine::Label> aura_Parameter;
    Ref<engine::Label> visual_Parameter;
    Ref<engine::Label> charisma_Parameter;
    Ref<engine::Node> annotationText;
    // Skills that the card doesn't have take no place.
    Ref<engine::Node> spSkillArea;
    Ref<engine::Label> spSkillName;
    Ref<engine::Label> spSkillCost;
    Ref<engine::Label> spSkill_Desc;
    Ref<engine::Node> combinationArea;
    Ref<CardSkillIconContent> combiIconContent;
    Ref<engine::Label> combination_Desc;
    Ref<engine::Node> eventSpecialAttackArea;
    Ref<engine::Label> specialAttackValue;
    Ref<engine::Image> eventPtIcon;
    Ref<engine::Node> autoSkillArea;
    Ref<engine::Label> autoSkill_Desc;
    Ref<AutoSkillCostPieceIcon> autoSkillCostPieceIcon;
    Ref<CardSkillIconContent> autoSkillIconContent;
    Ref<engine::Node> leaderSkillArea;
    Ref<engine::Label> leaderSkill_Desc;

    std::size_t page = 0;
    LatePicture picture;
    LatePicture eventPicture;
};

} // namespace k7n
