/*
 * Draws the player's teams as pages and leads from one to another. A page first turns its team
 * into a list of five cards; skills, strength and combinations are worked out from that list, in
 * which the place of a card is its slot. Clicks leave through the actions that the scene has set.
 * The list of pages finds a team by its number, not by its place, and reports the team that a
 * swipe has led to. Before a start, the warning window shows the cards whose skills can do nothing
 * on the stage.
 */
#include "game/storylists/StoryTeamPages.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/Stories.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Slider.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryTeamSelectContent, LoopContent, titleNameText, autoSkillLabels, stageAttributeImage,
                   attributeSprites, head, teamNoText, teamNameText, partySelectCardContents,
                   notAvailableFrame, costumeSelectBtn, settingBtn, sumParamDetailsBtn, sumParamText,
                   teamSelectManagementBtn, combinationBtn, notificationBadge, notificationCount,
                   recommnendPartyBtn, normalSlider, bonusSlider, skillBtn, skillObjs, leaderSkillText,
                   supportSkillText, spSkillText, PieceDrops)
REGISTER_COMPONENT(StoryTeamSelectContentLoop, PageList)
REGISTER_COMPONENT(StoryTeamSelectNotAvailableSkill, QuestionPopUp, contentParent, cardContentPrefab)

std::vector<Own<CardData>> StoryTeamSelectTopData::Cards() const
{
    // The result has five entries whatever is missing: an empty slot goes in with its empty id,
    // and a plain CardData stands in for the borrowed card. SupportSlot and the availability flags
    // count on these fixed places.
    std::vector<Own<CardData>> cards{engine::New<TeamSelectLeaderCardData>(teamStoryInfo->TeamLeader)};
    for (const CharacterCardId id :
         {teamStoryInfo->TeamMember1, teamStoryInfo->TeamMember2, teamStoryInfo->TeamMember3})
        cards.push_back(engine::New<TeamSelectMemberCardData>(id));
    cards.push_back(SupportCardData ? Own<CardData>(SupportCardData) : engine::New<CardData>());
    return cards;
}

// A team

void StoryTeamSelectContent::SetActions(const Actions& actions)
{
    // The slot number is copied into each lambda, so the borrowed card, being the fifth, reports
    // 4.
    for (std::size_t i = 0; i < partySelectCardContents.size(); ++i) {
        partySelectCardContents[i]->InitClick(
            Bind(this, [onCard = actions.OnCard, i](CardData&) { onCard(static_cast<int>(i)); }),
            actions.OnLongClick);
    }
    teamSelectManagementBtn->OnClick.Set(actions.OnManagement);
    recommnendPartyBtn->OnClick.Set(actions.OnRecommend);
    costumeSelectBtn->OnClick.Set(actions.OnCostume);
    settingBtn->OnClick.Set(actions.OnSetting);
    combinationBtn->OnClick.Set(actions.OnCombination);
    sumParamDetailsBtn->OnClick.Set(actions.OnSumParamDetails);
    combinationBtn->GetNode().SetActive(actions.hasDetails);
    sumParamDetailsBtn->GetNode().SetActive(actions.hasDetails);
    // Asks for the next view of the skills and starts over after the last: with three of them, 2
    // leads to (2 + 1) % 3 = 0. It goes through the action instead of SetSkillObj, so the scene
    // can turn the other pages too. skillObjs mustn't be empty, or the remainder would divide by
    // zero.
    skillBtn->OnClick.Set(Bind(this, [this, turn = actions.OnSetSkillIndex] {
        turn((skillObjIndex + 1) % static_cast<int>(skillObjs.size()));
    }));
}

void StoryTeamSelectContent::ShowData()
{
    // Both lists come first, because the steps below read them.
    cardDataList = info.Cards();
    combinations = cardUtil->GetCombinationContentDataList(cardDataList);
    ShowStage();
    ShowCards();
    ShowSkills();
    ShowStrength();
    ShowAvailablePieces();
    // A page that is drawn again keeps the skill view that was open.
    SetSkillObj(skillObjIndex);
    costumeSelectBtn->SetInteractable(info.teamStoryInfo->TeamLeader != CharacterCardId{});
}

void StoryTeamSelectContent::ShowStage()
{
    const StoryStageData& stage = *info.StoryStageData;
    std::string title = storyUtil->GetStoryTitleName(stage.StoryTypeCode, stage.StoryTargetBaseId,
                                                     stage.StoryTargetChapterId, stage.StoryTargetSectionNo);
    // A line break in the story's name would split the title, so it becomes a space.
    std::ranges::replace(title, '\n', ' ');
    titleNameText->SetText(title);
    const auto* row = FindStage(*table, {stage.StoryTypeCode, stage.StoryTargetBaseId,
                                         stage.StoryTargetChapterId, stage.StoryTargetSectionNo});
    // A stage without a row is drawn with the All attribute.
    const CardAttributeCode attribute = row ? row->CardAttributeCode : CardAttributeCode::All;
    const auto index = static_cast<std::size_t>(attribute);
    head->SetColor(ColorUtil::GetAttributeColor(attribute));
    // For an attribute beyond the sprites the old picture stays, although the colour above has
    // changed already.
    if (index < attributeSprites.size())
        stageAttributeImage->SetSprite(attributeSprites[index]);
    teamNoText->SetText(std::to_string(info.teamStoryInfo->TeamNo));
    teamNameText->SetPlainText(info.teamStoryInfo->TeamName);
}

void StoryTeamSelectContent::ShowCards()
{
    // Kept in the page, because the scene asks for the flags when the player presses start.
    available = stageUtil->CheckStoryTeamNotAvailableSkill(*info.teamStoryInfo, *info.StoryStageData,
                                                           info.SupportCardData.Get());
    // Cards, flags and frames are all read with i, so there may be at most five card contents,
    // each with its own frame.
    for (std::size_t i = 0; i < partySelectCardContents.size(); ++i) {
        CardContent& card = *partySelectCardContents[i];
        card.SetLayout(CardLayoutType::Level);
        card.SetInfo(cardDataList[i]);
        if (i == 0 || i == SupportSlot)
            card.AddIconViewType(CardContent::IconViewType::LeaderSupportFrame);
        notAvailableFrame[i]->SetActive(!available[i]);
        if (i >= autoSkillLabels.size())
            continue;
        // Set in both cases, because the label may still show the skill of an earlier card.
        if (const auto skill = cardUtil->TryGetCardAutoSkillDetails(cardDataList[i]->CharacterCardId))
            autoSkillLabels[i]->Set(skill->FirstAutoSkillCategoryCode);
        else
            autoSkillLabels[i]->SetDefault();
    }
}

void StoryTeamSelectContent::ShowSkills()
{
    // Serves the borrowed card as well, whose leader skill counts beside the leader's. An id
    // without such a skill gets a stock text.
    const auto leaderSkill = [this](CharacterCardId id) {
        const auto skill = cardUtil->TryGetCardLeaderSkillDetails(id);
        return skill ? skill->Description : textUtil->GetText(20500030);
    };
    const CharacterCardId leader = info.teamStoryInfo->TeamLeader;
    leaderSkillText->SetText(leaderSkill(leader));
    supportSkillText->SetText(leaderSkill(cardDataList[SupportSlot]->CharacterCardId));
    const auto special = cardUtil->TryGetCardSpSkillDetails(leader);
    // Set even without a skill, so that the text of an earlier leader goes away.
    spSkillText->SetText(special ? special->Description : "");
}

void StoryTeamSelectContent::ShowStrength()
{
    const StoryStageData& stage = *info.StoryStageData;
    const auto* row = FindStage(*table, {stage.StoryTypeCode, stage.StoryTargetBaseId,
                                         stage.StoryTargetChapterId, stage.StoryTargetSectionNo});
    const std::uint32_t plain = cardUtil->CalTotalParam(cardDataList)[3];
    // The bonuses are added to the plain figure, not built one upon the other: 10000 with 1500,
    // 800 and 200 makes 12500. Without a stage row the attribute bonus is left out.
    const std::uint32_t total =
        plain + (row ? cardUtil->CalTotalStageAttributeBonus(row->CardAttributeCode, cardDataList) : 0) +
        cardUtil->CalTotalLeaderBonus(info.teamStoryInfo->TeamLeader,
                                      cardDataList[SupportSlot]->CharacterCardId, cardDataList) +
        cardUtil->CalTotalCombinationBonus(cardDataList);
    sumParamText->SetText(Util::GroupDigits(total));
    notificationBadge->SetActive(!combinations.empty());
    notificationCount->SetText(std::to_string(combinations.size()));

    // Without stage info these stay at zero, and both sliders with them.
    int sessions = 0;
    float highest = 0;
    int combo = 0;
    if (stage.StageInfo) {
        for (const auto& phase : stage.StageInfo->phaseList)
            sessions += phase->Session;
        const int* best = stage.StageInfo->scoreInfo.scoreRank.Find("ssRank");
        highest = best ? static_cast<float>(*best) : 0;
        combo = stage.StageInfo->scoreInfo.averageCombo;
    }
    // How much of the ssRank score the team is expected to reach, cut off at 1: a forecast of
    // 45000 against 60000 gives 0.75, one of 90000 gives 1. The test keeps a rank that isn't
    // listed from causing a division by zero.
    const auto share = [&](std::uint32_t param) {
        return highest > 0 ? std::min(stageUtil->CalPredicScore(param, sessions, combo) / highest, 1.0F)
                           : 0.0F;
    };
    normalSlider->SetValue(share(plain));
    bonusSlider->SetValue(share(total));
}

void StoryTeamSelectContent::ShowAvailablePieces()
{
    // One cell that drops a piece with a ratio above zero is enough to light its icon.
    std::vector<bool> drops(PieceDrops.size());
    if (info.StoryStageData->StageInfo) {
        for (const auto& cell : info.StoryStageData->StageInfo->spawnerType) {
            for (const auto& piece : cell->pieceDrop) {
                // Ids count from 1, icons from 0: id 3 lights index 2. An id of 0 wraps round to a
                // huge number and fails the test against the size.
                const auto kind = static_cast<std::size_t>(piece->id) - 1;
                if (piece->ratio > 0 && kind < drops.size())
                    drops[kind] = true;
            }
        }
    }
    piecePictures.resize(PieceDrops.size());
    for (std::size_t i = 0; i < PieceDrops.size(); ++i) {
        piecePictures[i].Show(PieceDrops[i], "piece_icon_" + std::to_string(i + 1));
        PieceDrops[i]->SetAlpha(drops[i] ? 1.0F : 0.22F);
    }
}

void StoryTeamSelectContent::SetSkillObj(int index)
{
    skillObjIndex = index;
    for (std::size_t i = 0; i < skillObjs.size(); ++i)
        skillObjs[i]->SetActive(static_cast<int>(i) == index);
}

// The pages

std::vector<StoryTeamSelectContent*> StoryTeamSelectContentLoop::Pages() const
{
    return Shown<StoryTeamSelectContent>();
}

StoryTeamSelectContent* StoryTeamSelectContentLoop::GetContent(int teamNo) const
{
    // Looks through the shown pages, not the whole list, so a team without a page gives nullptr
    // and callers have to check.
    for (StoryTeamSelectContent* page : Pages()) {
        if (page->info.teamStoryInfo->TeamNo == teamNo)
            return page;
    }
    return nullptr;
}

void StoryTeamSelectContentLoop::ShowTeam(int teamNo, bool immediately)
{
    const auto& teams = InfoList();
    const auto found = std::ranges::find_if(
        teams, [teamNo](const auto& team) { return team.teamStoryInfo->TeamNo == teamNo; });
    // FindNearestPage turns the place in the list into a page. A number that no team has leaves
    // the page as it is.
    if (found != teams.end())
        ChangePage(FindNearestPage(static_cast<int>(found - teams.begin())), immediately).Forget();
}

void StoryTeamSelectContentLoop::OnChangePage()
{
    // The cast makes one check out of two: a negative index becomes huge and fails the comparison,
    // as any index does when the list is empty.
    if (const auto index = static_cast<std::size_t>(PageToIndex(ShownPage())); index < InfoList().size())
        SetSelectedTeamNo(InfoList()[index].teamStoryInfo->TeamNo);
}

// The warning

void StoryTeamSelectNotAvailableSkill::Init(const StoryTeamSelectTopData& team,
                                            const std::array<bool, 5>& isAvailable, Delegate<void()> start,
                                            Delegate<void(CardData&)> showCardDetail)
{
    // Five entries in the order of the flags, so one index serves both.
    const auto cards = team.Cards();
    for (std::size_t i = 0; i < cards.size(); ++i) {
        if (isAvailable[i] || cards[i]->CharacterCardId == CharacterCardId{})
            continue;
        CardContent* icon = engine::Instantiate(cardContentPrefab, contentParent);
        icon->GetNode().SetActive(true);
        icon->SetInfo(cards[i]->CharacterCardId);
        // A plain click does nothing here and so makes no sound; a long one shows the details.
        icon->SetClickSE(CommonSE::None);
        icon->InitClick({}, showCardDetail);
    }
    Open(std::move(start));
}

} // namespace k7n::Story
