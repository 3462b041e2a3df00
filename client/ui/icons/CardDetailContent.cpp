/*
 * Fills the detail panel from a card's id: SetUp reads the card's master row, passes the id to one
 * helper each for parameters, skills and event bonus, and makes the panel visible last. The skill
 * and event areas are switched on or off each time a card is found, so a panel filled again for
 * another card shows no area left from the former one. Paging stands apart: the button and
 * ShowPage touch only the page index and the page nodes, so SetUp keeps whichever page is open.
 */
#include "client/ui/icons/CardDetailContent.h"

#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"

#include <algorithm>
#include <array>

namespace k7n {

REGISTER_COMPONENT(CardDetailContent, engine::Component, heightOfR, height, change_btn, detailTypes,
                   attributeIcon, defaultEventIcon, defaultThumbnail, element_Icon, element_Label, rarity,
                   cardName, cardThumbnail, total_Parameter, aura_Parameter, visual_Parameter,
                   charisma_Parameter, annotationText, spSkillArea, spSkillName, spSkillCost, spSkill_Desc,
                   combinationArea, combiIconContent, combination_Desc, eventSpecialAttackArea,
                   specialAttackValue, eventPtIcon, autoSkillArea, autoSkill_Desc, autoSkillCostPieceIcon,
                   autoSkillIconContent, leaderSkillArea, leaderSkill_Desc)

void CardDetailContent::Start()
{
    // The index flips between 0 and 1, so a third node in detailTypes would never come up.
    change_btn->OnClick.Set(Bind(this, [this] {
        page = 1 - page;
        ShowPage();
    }));
    // Without this first call all pages would keep the template's state until the button is
    // pressed.
    ShowPage();
}

void CardDetailContent::ShowPage()
{
    for (std::size_t i = 0; i < detailTypes.size(); ++i)
        detailTypes[i]->SetActive(i == page);
}

void CardDetailContent::SetUp(CharacterCardId id, bool isAnnotation)
{
    annotationText->SetActive(isAnnotation);
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    // An id without a master row changes only the annotation; contents, height and visibility stay
    // as they were.
    if (!card)
        return;
    const bool isR = card->CardRarityCode == CardRarityCode::R;
    GetNode().SetHeight(isR ? heightOfR : height);

    if (const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(card->CharacterId)) {
        rarity->SetText(Util::GetRarityString(static_cast<int>(card->CardRarityCode)));
        cardName->SetText(character->CharacterNameJpn + " [" + card->CharacterCardName + "]");
    }
    // A negative code is raised to 0 first, since as an unsigned index it would become huge. With
    // four sprites, code -1 takes the first one, and code 4 leaves both icon and colour alone.
    const auto attribute = static_cast<std::size_t>(std::max(static_cast<int>(card->CardAttributeCode), 0));
    if (attribute < attributeIcon.size()) {
        element_Icon->SetSprite(attributeIcon[attribute]);
        element_Label->SetColor(ColorUtil::GetAttributeColor(card->CardAttributeCode));
    }
    picture.Show(cardThumbnail, Util::GetCardThumbnailFileName(id), defaultThumbnail);

    ShowParameters(id);
    ShowSkills(id, isR);
    ShowEventBonus(id);
    // Comes after all the filling, so a panel that was hidden appears with the new card's data.
    GetNode().SetActive(true);
}

void CardDetailContent::ShowParameters(CharacterCardId id)
{
    // The total is no column of its own but the sum of the three maxima: 4000, 3500 and 2500 give
    // 10000. Without a parameter row the four labels keep their former text.
    const auto* most = table->MstCharacterCardParameterTable->TryFindByCharacterCardId(id);
    if (!most)
        return;
    aura_Parameter->SetText(Util::GroupDigits(most->AuraMaxValue));
    visual_Parameter->SetText(Util::GroupDigits(most->VisualMaxValue));
    charisma_Parameter->SetText(Util::GroupDigits(most->CharismaMaxValue));
    total_Parameter->SetText(
        Util::GroupDigits(most->AuraMaxValue + most->VisualMaxValue + most->CharismaMaxValue));
}

// Each skill follows one pattern: a null result hides its area and skips its labels, which then
// hold old text out of sight. The area's state must therefore be set before the check, not inside
// it.
void CardDetailContent::ShowSkills(CharacterCardId id, bool isR)
{
    const Own<SpSkillData> special = cardUtil->TryGetCardSpSkillDetails(id);
    spSkillArea->SetActive(static_cast<bool>(special));
    if (special) {
        const StringReplaceParam name{"{name}", special->Name};
        textUtil->SetLabelText(spSkillName, 10700011, {&name, 1});
        spSkillCost->SetText(std::to_string(special->Cost));
        spSkill_Desc->SetText(special->Description);
    }
    const Own<CombinationData> combination = cardUtil->TryGetCardCombinationDetails(id);
    combinationArea->SetActive(static_cast<bool>(combination));
    if (combination) {
        combiIconContent->SetInfo(combination);
        combination_Desc->SetText(combination->Description);
    }
    const Own<AutoSkillData> automatic = cardUtil->TryGetCardAutoSkillDetails(id);
    autoSkillArea->SetActive(static_cast<bool>(automatic));
    if (automatic) {
        autoSkillIconContent->SetInfo(automatic);
        autoSkill_Desc->SetText(automatic->Description);
        autoSkillCostPieceIcon->Set(id);
    }
    // An R card is not even asked for a leader skill, so its area stays hidden and the panel can
    // do with the smaller height.
    const Own<LeaderSkillData> leader = isR ? nullptr : cardUtil->TryGetCardLeaderSkillDetails(id);
    leaderSkillArea->SetActive(static_cast<bool>(leader));
    if (leader)
        leaderSkill_Desc->SetText(leader->Description);
}

void CardDetailContent::ShowEventBonus(CharacterCardId id)
{
    const Own<Event::EventData> event = eventUtil->GetActiveEventData();
    // Null runs down the chain: no event gives no points item, and no points item gives no bonus.
    // Points that are not null therefore prove that there is an event, which is why its id can be
    // read in the next line and below the return.
    const MstItem* points = event ? table->MstItemTable->TryFindByItemId(event->eventPtItem) : nullptr;
    const bool isFavoured = points && cardUtil->IsValidEventCard(id, event->EventId);
    eventSpecialAttackArea->SetActive(isFavoured);
    if (!isFavoured)
        return;
    specialAttackValue->SetText(std::to_string(cardUtil->CalcEventBonus(event->EventId, id)) + "%");
    eventPicture.Show(eventPtIcon, std::string(points->ItemFileName), defaultEventIcon);
}

} // namespace k7n
