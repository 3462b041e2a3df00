/*
 * Declares the data of a team page, the page itself, the list that turns the pages and the warning
 * before a start. Data comes in as StoryTeamSelectTopData and is drawn by ShowData; clicks go out
 * through Actions, which the scene hands over once the list is filled. The same five slots run
 * through all of it: 0 is the leader, 1 to 3 are the members, 4 is the borrowed card.
 */
#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "client/ui/LatePicture.h"
#include "client/ui/QuestionPopUp.h"
#include "client/ui/lists/PageList.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "schema/messages/Teams.h"

#include <array>

namespace engine {
class Slider;
}

namespace k7n {
class CardContent;
class ICardUtil;
class IStageUtil;
class IStoryUtil;
class ITable;
class ITextUtil;
class TeamSelectAutoSkillLabel;
} // namespace k7n

/// The player's teams for stories, a page for each.
namespace k7n::Story {

using StoryTeam = engine::Shared<TeamStoryInfo>;
using StoryTeams = std::vector<StoryTeam>;

struct StoryTeamSelectTopData
{
    // Shared with whoever filled the page, so a change to the team shows as soon as the page is
    // drawn again.
    StoryTeam teamStoryInfo;
    Own<k7n::StoryStageData> StoryStageData;
    // May be null; Cards then puts an empty card in its place.
    Own<k7n::SupportCardData> SupportCardData;

    /// The leader's, the members' and the borrowed card, as their icons want them.
    std::vector<Own<CardData>> Cards() const;
};

class StoryTeamSelectContent : public LoopContentBase<StoryTeamSelectTopData>
{
    COMPONENT(StoryTeamSelectContent)

public:
    struct Actions
    {
        engine::Delegate<void(int slot)> OnCard; ///< 4 for the borrowed one.
        engine::Delegate<void(CardData&)> OnLongClick;
        engine::Delegate<void()> OnCombination;
        engine::Delegate<void()> OnSumParamDetails;
        engine::Delegate<void()> OnCostume;
        engine::Delegate<void()> OnSetting;
        engine::Delegate<void()> OnRecommend;
        engine::Delegate<void()> OnManagement;
        // Gets the index to turn to, already wrapped round, not the present one.
        engine::Delegate<void(int)> OnSetSkillIndex;
        bool hasDetails = false; ///< Whether there are windows that explain the team.
    };
    void SetActions(const Actions& actions);
    void ShowData();
    // Turns this page alone; the scene calls it on the others.
    void SetSkillObj(int index);
    /// Whether the skill of each card can do something on the stage.
    const std::array<bool, 5>& AvailableSkills() const { return available; }
    // Empty until ShowData has run. Each further run replaces the content, so a reference kept
    // over a redraw shows the new cards.
    const std::vector<Own<CardData>>& GetCardDataList() const { return cardDataList; }
    const std::vector<CombinationContentData>& GetCombinationContentDataList() const { return combinations; }

private:
    static constexpr std::size_t SupportSlot = 4;
    void ShowStage();
    void ShowCards();
    void ShowSkills();
    void ShowStrength();
    void ShowAvailablePieces();

    Inject<ITextUtil> textUtil;
    Inject<ICardUtil> cardUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IStageUtil> stageUtil;
    Inject<ITable> table;
    Ref<engine::Label> titleNameText;
    // May be shorter than the list of cards; the cards beyond it go without a label.
    std::vector<Ref<TeamSelectAutoSkillLabel>> autoSkillLabels;
    Ref<engine::Image> stageAttributeImage;
    // Indexed by the number of the CardAttributeCode, so their order matters.
    std::vector<Own<engine::Sprite>> attributeSprites;
    Ref<engine::Graphic> head;
    Ref<engine::Label> teamNoText;
    Ref<engine::Label> teamNameText;
    std::vector<Ref<CardContent>> partySelectCardContents;
    // Needs an entry for each of partySelectCardContents.
    std::vector<Ref<engine::Node>> notAvailableFrame;
    Ref<MainButton> costumeSelectBtn;
    Ref<MainButton> settingBtn;
    Ref<MainButton> sumParamDetailsBtn;
    Ref<engine::Label> sumParamText;
    Ref<MainButton> teamSelectManagementBtn;
    Ref<MainButton> combinationBtn;
    Ref<engine::Node> notificationBadge;
    Ref<engine::Label> notificationCount;
    Ref<MainButton> recommnendPartyBtn;
    Ref<engine::Slider> normalSlider;
    Ref<engine::Slider> bonusSlider;
    Ref<MainButton> skillBtn;
    std::vector<Ref<engine::Node>> skillObjs;
    Ref<engine::Label> leaderSkillText;
    Ref<engine::Label> supportSkillText;
    Ref<engine::Label> spSkillText;
    std::vector<Ref<engine::Image>> PieceDrops; ///< Lit when the piece falls on the stage.
    std::vector<LatePicture> piecePictures;
    int skillObjIndex = 0;
    // All true until ShowData has asked stageUtil, in slot order.
    std::array<bool, 5> available{true, true, true, true, true};
    std::vector<Own<CardData>> cardDataList;
    std::vector<CombinationContentData> combinations;
};

class StoryTeamSelectContentLoop
    : public ShowingList<PageContentLoopHorizontal<StoryTeamSelectTopData>, StoryTeamSelectContent>
{
    COMPONENT(StoryTeamSelectContentLoop)

public:
    engine::Delegate<void(int)> SetSelectedTeamNo; ///< A swipe has led to another team.

    void ShowTeam(int teamNo, bool immediately);
    // Counts from the page shown now: -1 for the left button, 1 for the right one.
    void Turn(int pages) { ChangePage(ShownPage() + pages).Forget(); }
    StoryTeamSelectContent* GetContent(int teamNo) const;
    std::vector<StoryTeamSelectContent*> Pages() const;

protected:
    void OnChangePage() override;
};

/// Some of the cards have skills that can do nothing on the stage.
class StoryTeamSelectNotAvailableSkill : public QuestionPopUp
{
    COMPONENT(StoryTeamSelectNotAvailableSkill)

public:
    // isAvailable has to be the result for this very team, as its flags are matched to the cards
    // by slot.
    void Init(const StoryTeamSelectTopData& team, const std::array<bool, 5>& isAvailable,
              Delegate<void()> start, Delegate<void(CardData&)> showCardDetail);

private:
    Ref<engine::Node> contentParent;
    Ref<CardContent> cardContentPrefab;
};

} // namespace k7n::Story
