/*
 * Fills and opens the popup with the skills of the playing team. Open gives each card that is
 * present to its content, hides the contents of empty places, and starts the window's opening
 * last, when everything is filled in. The leader's content builds on the members' content: its
 * Initialize runs the shared part first and then adds the special skill. The combination part
 * starts hidden there, so SetCombiText has to come after Initialize.
 */
#include "game/puzzle/menu/PuzzleSkillPopup.h"

#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleSkillPopupContent, engine::Component, cardContent, autoSkillLevelText,
                   autoSkillCostText, autoSkillDescriptionText, autoSkillIcon, autoSkillCostPieceIcon)
REGISTER_COMPONENT(PuzzleSkillPopupLeaderContent, PuzzleSkillPopupContent, spSkillLevelText, spSkillCostText,
                   spSkillDescriptionText, spSkillIcon, combiSpSkillIconImage, combiSpSkillDescriptionText)
REGISTER_COMPONENT(PuzzleSkillPopup, PopUpBase, closeButton, leaderContent, memberContents, window)

namespace {

constexpr float Margin = 48; // Beside the leader.

// Level 3 of at most 10 gives "Lv.3/10". Both arguments must have the same type, since one
// template parameter is deduced from the two.
template <class Level>
std::string LevelOf(Level level, Level most)
{
    return "Lv." + std::to_string(static_cast<int>(level)) + "/" + std::to_string(static_cast<int>(most));
}

} // namespace

void PuzzleSkillPopupContent::Initialize(const CharacterCardInfo& info)
{
    cardContent->SetInfo(info.CharacterCardId);
    cardContent->NotTap(); // Its details would open over a play that stands still.
    autoSkillLevelText->SetText(LevelOf(
        info.AutoSkillLevel, cardUtil->GetCardAutoSkillMaxLevel(info.CharacterCardId, info.RevisionRank)));
    autoSkillCostPieceIcon->Set(info.CharacterCardId);
    // Without details for this card and level, cost and description are emptied, so no text from
    // before stays.
    const auto skill = cardUtil->TryGetCardAutoSkillDetails(info.CharacterCardId, info.AutoSkillLevel);
    autoSkillCostText->SetText(skill ? std::to_string(skill->Cost) : "");
    autoSkillDescriptionText->SetText(skill ? skill->Description : "");
    // The icon needs the skill and its effect's row as well. If just the row is missing, the texts
    // still show and the icon is hidden.
    const MstAutoSkillEffect* effect =
        skill ? table->MstAutoSkillEffectTable->TryFindByAutoSkillEffectId(skill->AutoSkillEffectId)
              : nullptr;
    autoSkillIcon->GetNode().SetActive(effect != nullptr);
    if (effect)
        autoSkillPicture.Show(autoSkillIcon, std::string(effect->IconFileName));
}

void PuzzleSkillPopupLeaderContent::Initialize(const CharacterCardInfo& info)
{
    PuzzleSkillPopupContent::Initialize(info);
    combiSpSkillIconImage->GetNode().SetActive(false);
    combiSpSkillDescriptionText->SetText("");
    spSkillLevelText->SetText(LevelOf(
        info.SpSkillLevel, cardUtil->GetCardSpSkillMaxLevel(info.CharacterCardId, info.RevisionRank)));
    const auto skill = cardUtil->TryGetCardSpSkillDetails(info.CharacterCardId, info.SpSkillLevel);
    spSkillCostText->SetText(skill ? std::to_string(skill->Cost) : "");
    spSkillDescriptionText->SetText(skill ? skill->Description : "");
    spSkillIcon->GetNode().SetActive(skill != nullptr);
    if (skill)
        spSkillPicture.Show(spSkillIcon, skill->IconFileName);
}

// Without combination details the part stays as Initialize left it, hidden and empty.
void PuzzleSkillPopupLeaderContent::SetCombiText(const CharacterCardInfo& info)
{
    const auto skill = cardUtil->TryGetCardCombinationDetails(info.CharacterCardId);
    if (!skill)
        return;
    combiSpSkillIconImage->GetNode().SetActive(true);
    combiSpSkillDescriptionText->SetText(skill->Description);
}

void PuzzleSkillPopup::Open(const PuzzleParty& party)
{
    closeButton->OnClick.Set(Bind(this, &PuzzleSkillPopup::CurtainCallBack));
    const auto& leader = party.cards[0].info;
    leaderContent->GetNode().SetActive(leader != nullptr);
    if (leader)
        leaderContent->Initialize(*leader);
    // The partner only decides whether the text appears; the text itself is looked up by the
    // leader's card.
    if (leader && party.CombiCard())
        leaderContent->SetCombiText(*leader);
    for (std::size_t i = 0; i < memberContents.size(); ++i) {
        // Place 0 is the leader, so content i takes card i + 1. The party needs one place more
        // than there are contents, or at() throws; an empty place has a null info.
        const auto& member = party.cards.at(i + 1).info;
        memberContents[i]->GetNode().SetActive(member != nullptr);
        if (member)
            memberContents[i]->Initialize(*member);
    }
    // Reads the active states set in the loop above, so it must follow it. A leader 600 wide gives
    // a window of 600 + 2 * 48 = 696.
    if (std::ranges::none_of(memberContents, [](const auto& member) { return member->GetNode().IsActive(); }))
        window->SetWidth(leaderContent->GetNode().Size().x + 2 * Margin);
    OpenWindow().Forget();
}

} // namespace k7n::Puzzle
