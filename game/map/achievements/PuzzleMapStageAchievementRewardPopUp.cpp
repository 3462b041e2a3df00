/*
 * Fills a pop-up that explains one goal of a puzzle stage: what to do, how far the player has come
 * and what it pays. Open is the entry point; it sets the texts and the reward first and starts the
 * opening last, so they are in place when the window comes up. The kind of goal is read from which
 * fields of the condition are filled: a group id first, then a rank name, and a combo when both
 * are missing.
 */
#include "game/map/achievements/PuzzleMapStageAchievementRewardPopUp.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/RewardUtil.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapStageAchievementRewardPopUp, PopUpBase, titleText, conditionText, progress,
                   progressLabelText, progressText, rewardItem, rewardDetailText, closeBtn)

bool IsConditionForOneGame(PuzzleAchievementTypeCode achievementType)
{
    using enum PuzzleAchievementTypeCode;
    // A type that isn't listed falls to the default and is treated as adding up over several
    // plays, so a new single-play type has to be added here or its progress will be shown.
    switch (achievementType) {
    case PieceEraseSingle:
    case PieceEraseMultiAnd:
    case PieceEraseMultiOr:
    case PieceColorEraseSingle:
    case PieceColorEraseMultiAnd:
    case PieceColorEraseMultiOr:
    case WaitingPieceErase:
    case WaitingPieceEraseMultiAnd:
    case WaitingPieceEraseMultiOr:
    case CharacterCardSpSkillActivate:
    case ScoreAchieve:
        return true;
    default:
        return false;
    }
}

std::string DescribeExtraProgress(const PuzzleAchievementConditionData& condition)
{
    // The two lists may differ in length or be empty; a missing entry reads as 0 instead of
    // running past the end.
    const auto at = [](const std::vector<std::uint32_t>& values, std::size_t i) {
        return i < values.size() ? values[i] : 0;
    };
    std::size_t shown = 0;
    std::uint32_t best = 0;
    for (std::size_t i = 0; i < condition.Progresses.size(); ++i) {
        const std::uint32_t border = at(condition.Borders, i);
        // Whole times only: 25 against a border of 10 gives 2, and 7 gives 0. A border of 0 counts
        // as no times, which also avoids dividing by zero.
        const std::uint32_t times = border > 0 ? condition.Progresses[i] / border : 0;
        // Strictly greater, so a tie keeps the earlier part. Progresses 7 and 25 with borders 10
        // and 10 give 0 and 2 times, and the second part is shown, 25 / 10. Progresses 3 and 8
        // both give 0, so the first is shown, 3 / 10, though the second is nearer.
        if (times > best) {
            best = times;
            shown = i;
        }
    }
    return Util::GroupDigits(at(condition.Progresses, shown)) + " / " +
           Util::GroupDigits(at(condition.Borders, shown));
}

void PuzzleMapStageAchievementRewardPopUp::Open(DirectRewardGroupId directRewardGroupId,
                                                const PuzzleAchievementConditionData& condition)
{
    closeBtn->OnClick.Set(Bind(this, &PuzzleMapStageAchievementRewardPopUp::Close));
    conditionText->SetText(condition.Condition);
    ShowProgress(condition);
    ShowReward(directRewardGroupId);
    OpenWindow().Forget();
}

void PuzzleMapStageAchievementRewardPopUp::ShowProgress(const PuzzleAchievementConditionData& condition)
{
    // The group id decides before the rank does: if both are set, the goal is shown as a group's,
    // and Rank and Progress aren't read.
    if (condition.AchievementGroupId) {
        const MstPuzzleAchievementGroup* group =
            table->MstPuzzleAchievementGroupTable->TryFindByPuzzleAchievementGroupId(
                *condition.AchievementGroupId);
        textUtil->SetLabelText(titleText, 20500035);
        // A group that the table doesn't know hides the progress as well, because its type can't
        // be checked. The texts below are set either way.
        progress->SetActive(group && !IsConditionForOneGame(group->PuzzleAchievementTypeCode));
        progressLabelText->SetText("これまで");
        return progressText->SetText(DescribeExtraProgress(condition));
    }
    // Told by the missing rank name alone, so a score goal has to come with its Rank filled or it
    // gets the combo's texts.
    const bool isCombo = condition.Rank.empty();
    titleText->SetText(
        Util::ReplaceAll(textUtil->GetText(isCombo ? 20500034 : 20500033), "{0}", condition.Rank));
    textUtil->SetLabelText(progressLabelText, isCombo ? 20400117 : 20400116);
    progressText->SetText(isCombo ? std::to_string(condition.Progress)
                                  : Util::GroupDigits(condition.Progress));
}

void PuzzleMapStageAchievementRewardPopUp::ShowReward(DirectRewardGroupId group)
{
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(group);
    rewardItem->GetNode().SetActive(rewards.Any());
    if (!rewards.Any())
        return rewardDetailText->SetText("報酬ありません");
    // Only the first reward is shown, even if the group has several. The check above is what makes
    // begin() valid to read.
    const MstDirectReward& reward = *rewards.begin();
    // The qualified name calls RewardContentIcon's own SetIcon, past any override or overload in
    // the derived class.
    rewardItem
        ->RewardContentIcon::SetIcon({reward.RewardTypeCode, reward.RewardTargetId, reward.RewardCount}, true)
        .Forget();
    rewardDetailText->SetText(NameOf(reward));
}

/// Empty for a reward that this version doesn't know: the condition can be read all the same.
std::string PuzzleMapStageAchievementRewardPopUp::NameOf(const MstDirectReward& reward) const
{
    // An exception that got out of here would end Open before OpenWindow, so it stops here with a
    // line in the log.
    try {
        return rewardUtil->GetRewardName(reward.RewardTypeCode, reward.RewardTargetId);
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("an achievement's reward can't be named: ") + e.what());
        return {};
    }
}

void PuzzleMapStageAchievementRewardPopUp::Close()
{
    // The close button and a tap on the curtain both lead here. Once the pop-up is leaving,
    // another tap neither repeats the sound nor starts a second Leave.
    if (IsLeaving())
        return;
    PlaySE(CommonSE::Close);
    Leave().Forget();
}

} // namespace k7n::PuzzleMap
