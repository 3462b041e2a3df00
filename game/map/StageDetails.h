#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/StageData.h"
#include "engine/draw/Image.h"
#include "schema/enums/Items.h"
#include "schema/messages/PuzzleRecords.h"

namespace engine {
class Label;
}

namespace k7n {
class GeneralRewardContentIcon;
class IPuzzleMapUtil;
class IStageUtil;
class ITable;
class MainButton;
class TargetPieceContent;
struct MstPuzzleStage;
struct RewardContent;
} // namespace k7n

namespace k7n::PuzzleMap {

/// Something to be had on a stage.
class PuzzleMapStageDropItemContent : public engine::Component
{
    COMPONENT(PuzzleMapStageDropItemContent)

public:
    void Hide() { GetNode().SetActive(false); }
    /// What comes with the first good result. Once it has been received, it lies in the dark.
    void SetFirstFixDropItem(const RewardContent& reward, bool hasReceived);
    void SetDropItem(ItemId id);

private:
    void Show(const RewardContent& reward);

    Ref<GeneralRewardContentIcon> icon;
    Ref<engine::Node> firstFixDropLabelObj;
    Ref<engine::Node> receivedShadow;
};

/// A condition with its tick.
class PuzzleStageConditionText : public engine::Component
{
    COMPONENT(PuzzleStageConditionText)

public:
    void Show(std::string text, bool isCleared);

private:
    Ref<engine::Label> conditionText;
    Ref<engine::Node> checkObj;
};

/// What a side of a stage asks for and gives; or, while it is locked, what opens it.
class PuzzleMapStageDetails : public engine::Component
{
    COMPONENT(PuzzleMapStageDetails)

public:
    void Init(Delegate<void()> openPersonalSongTutorialPopUp);
    void SetData(const PuzzleStageData& stage, const PuzzleStageInfo* record);

private:
    void ShowDrops(const PuzzleStageData& stage, bool hasReceivedFirst);
    void ShowConditions(const MstPuzzleStage& row, const PuzzleStageInfo* record);
    std::string TextOfCondition(PuzzleStageUnlockConditionId id, const MstPuzzleStage& row) const;

    Inject<ITable> table;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IStageUtil> stageUtil;
    Ref<engine::Node> stageDetailsPanelObj;
    Ref<engine::Node> unlockDetailsPanelObj;
    Ref<engine::Node> noTargetObj;
    std::vector<Ref<TargetPieceContent>> PuzzleMapStageTargetContents;
    std::vector<Ref<PuzzleMapStageDropItemContent>> dropItemContents;
    std::vector<Ref<PuzzleStageConditionText>> conditionTexts;
    Ref<MainButton> personalSongInfoButton;
    Ref<engine::Node> personalSongBeforeReleaseArea;
};

class PuzzleMapStageHighScore : public engine::Component
{
    COMPONENT(PuzzleMapStageHighScore)

public:
    void SetData(const PuzzleStageInfo* record);

private:
    Ref<engine::Label> highScoreText;
    Ref<engine::Label> highScoreRankText;
};

/// What plays on an event's stages take, and how much of it there is.
class PuzzleMapStageEventStaminaInfo : public engine::Component
{
    COMPONENT(PuzzleMapStageEventStaminaInfo)

public:
    void Init();
    void SetItem(Own<engine::Sprite> icon, std::uint32_t currentCount, std::uint32_t costCount);

private:
    std::vector<Ref<engine::Image>> staminaIcon;
    Ref<engine::Label> currentCount;
    Ref<engine::Label> costCount;
};

} // namespace k7n::PuzzleMap
