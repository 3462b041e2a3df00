#pragma once

#include "client/ui/PopUp.h"
#include "schema/enums/Puzzle.h"

#include <optional>
#include <vector>

namespace engine {
class Label;
}

namespace k7n {
class GeneralRewardContentIcon;
class IRewardUtil;
class ITable;
class ITextUtil;
} // namespace k7n

namespace k7n::PuzzleMap {

/// What has to be done for a reward, and how far the player is.
struct PuzzleAchievementConditionData
{
    std::string Condition;
    /// For a score rank its name, for what a stage asks for in addition its group; for a combo neither.
    std::string Rank;
    std::optional<PuzzleAchievementGroupId> AchievementGroupId;
    std::uint32_t Progress = 0;
    // Of each part of a group.
    std::vector<std::uint32_t> Progresses;
    std::vector<std::uint32_t> Borders;
};

/// Whether it has to be done within one play: then there is no progress to show.
bool IsConditionForOneGame(PuzzleAchievementTypeCode achievementType);
/// The part of a group that the player has done most often, or else the first: "5 / 10".
std::string DescribeExtraProgress(const PuzzleAchievementConditionData& condition);

/// Explains one achievement of a stage.
class PuzzleMapStageAchievementRewardPopUp : public PopUpBase
{
    COMPONENT(PuzzleMapStageAchievementRewardPopUp)

public:
    void Open(DirectRewardGroupId directRewardGroupId, const PuzzleAchievementConditionData& condition);
    void CurtainCallBack() override { Close(); }

private:
    void ShowProgress(const PuzzleAchievementConditionData& condition);
    void ShowReward(DirectRewardGroupId group);
    std::string NameOf(const MstDirectReward& reward) const;
    void Close();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IRewardUtil> rewardUtil;
    Ref<engine::Label> titleText;
    Ref<engine::Label> conditionText;
    Ref<engine::Node> progress;
    Ref<engine::Label> progressLabelText;
    Ref<engine::Label> progressText;
    Ref<GeneralRewardContentIcon> rewardItem;
    Ref<engine::Label> rewardDetailText;
    Ref<MainButton> closeBtn;
};

} // namespace k7n::PuzzleMap
