#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/PageList.h"
#include "engine/anim/Tween.h"
#include "game/teams/TeamRules.h"

namespace engine {
class Image;
class Label;
class Slider;
} // namespace engine

namespace k7n {
class CardContent;
class IEventUtil;
class ITextUtil;
class MainButton;
class NotificationBadge;
class SimpleGradientImage;
class TeamSelectAutoSkillLabel;
class TextScroll;
} // namespace k7n

/// The teams among which a player chooses before a puzzle: each is a page of a list that goes round.
namespace k7n::TeamSetting {

struct TeamSelectTopData : engine::Object
{
    engine::Shared<TeamPuzzleInfo> teamPuzzleInfo;
    Own<k7n::PuzzleStageData> PuzzleStageData;
    Own<k7n::SupportCardData> SupportCardData;
    /// The leader's, the members', the borrowed card's: whether its skill can do something on the stage.
    IStageUtil::SkillAvailableList IsSkillAvailableList{true, true, true, true, true};

    /// With the borrowed one.
    ICardUtil::Cards Cards() const;
};

/// What the buttons of a page do.
struct TeamPageHandlers
{
    Delegate<void(int, CardData&)> card; ///< By its place; 0 is the leader.
    Delegate<void(CardData&)> longPress;
    Delegate<void()> supportCard;
    Delegate<void()> combination;
    Delegate<void()> parameters;
    Delegate<void()> costume;
    Delegate<void()> setting;
    Delegate<void()> recommend;
    Delegate<void()> management;
    Delegate<void(int)> skillPanel;
};

class TeamSelectTopContent : public LoopContentBase<Own<TeamSelectTopData>>
{
    COMPONENT(TeamSelectTopContent)

public:
    void SetHandlers(const TeamPageHandlers& handlers);
    void ShowData();
    void SetSkillObj(int index);
    const std::vector<CombinationContentData>& GetCombinationContentDataList() const { return combinations; }

private:
    void ShowStage(const MstPuzzleStage& stage);
    void ShowCards(const MstPuzzleStage& stage);
    void ShowStrength(const MstPuzzleStage& stage);
    void ShowAvailablePieces();
    std::string LeaderSkillOf(CharacterCardId id);

    Inject<ITextUtil> textUtil;
    Inject<ICardUtil> cardUtil;
    Inject<IStageUtil> stageUtil;
    Inject<ITable> table;
    Inject<IEventUtil> eventUtil;

    std::vector<Ref<CardContent>> PartySelectCardContents; ///< The leader, the members, the borrowed card.
    std::vector<Ref<TeamSelectAutoSkillLabel>> autoSkillLabels;
    std::vector<Ref<engine::Node>> notAvailableFrame;
    Ref<TextScroll> musicNameText;
    Ref<engine::Image> stageAttributeImage;
    Ref<engine::Graphic> stageAttributeBase;
    Ref<engine::Graphic> head;
    std::vector<Own<engine::Sprite>> attributeSprites; ///< None or all, sun, moon, star.
    Ref<SimpleGradientImage> sideObj;
    Ref<engine::Label> sideText;
    Ref<engine::Label> teamNoText;
    Ref<engine::Label> teamNameText;
    Ref<MainButton> costumeSelectBtn;
    Ref<MainButton> settingBtn;
    Ref<MainButton> sumParamDetailsBtn;
    Ref<MainButton> teamSelectManagementBtn;
    Ref<MainButton> combinationBtn;
    Ref<MainButton> recommnendPartyBtn;
    Ref<MainButton> skillBtn;
    Ref<engine::Label> sumParamText;
    Ref<NotificationBadge> notificationBadge;
    Ref<engine::Slider> normalSlider;
    Ref<engine::Slider> bonusSlider;
    std::vector<Ref<engine::Node>> skillObjs;
    Ref<engine::Label> leaderSkillText;
    Ref<engine::Label> supportSkillText;
    std::vector<Ref<engine::Label>> autoSkillTexts; ///< The second panel: one for each card of the team.
    std::vector<Ref<engine::Image>> PieceDrops;     ///< Red, pink, light blue, blue, yellow, green.

    std::vector<CombinationContentData> combinations;
    std::vector<LatePicture> piecePictures;
    std::vector<engine::Tween> gauges;
    int skillObjIndex = 0;
};

class TeamSelectTopContentLoop
    : public ShowingList<PageContentLoopHorizontal<Own<TeamSelectTopData>>, TeamSelectTopContent>
{
    COMPONENT(TeamSelectTopContentLoop)

public:
    Delegate<void(std::uint8_t)> SetSelectedTeamNo;

    void InitButton(const TeamPageHandlers& handlers);
    /// None while the page isn't near.
    TeamSelectTopContent* GetContent(std::uint8_t teamNo) const;
    void ChangeToTeam(std::uint8_t teamNo, bool immediately);
    /// One page further or back, round the end.
    void Step(int pages);
    void SetSkillObj(int index);

protected:
    void OnChangePage() override;
};

/// What a team's strength is made of.
class TeamSelectSumParamDetails : public PopUpBase
{
    COMPONENT(TeamSelectSumParamDetails)

public:
    void Open(const ICardUtil::Cards& cards, CardAttributeCode attribute);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<ICardUtil> cardUtil;
    Ref<engine::Label> auraText;
    Ref<engine::Label> visualText;
    Ref<engine::Label> charismaText;
    Ref<engine::Label> cardSumText;
    Ref<engine::Label> sumParamText;
    Ref<engine::Label> attributeEffectText;
    Ref<engine::Label> leaderEffectText;
    Ref<engine::Label> combinationText;
    Ref<MainButton> closeBtn;
};

} // namespace k7n::TeamSetting
