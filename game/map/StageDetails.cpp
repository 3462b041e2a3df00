/*
 * Fills the views that describe a stage: targets and drops when it is open, conditions while it is
 * locked, and beside these the high score and the stamina for events.
 * PuzzleMapStageDetails::SetData decides between open and locked, shows the panel for that state
 * and fills only this one. The views for drops and conditions are reused from stage to stage: they
 * are all hidden first, then taken from the front, and what finds no view left is not shown.
 */
#include "game/map/StageDetails.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Puzzle.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/ui/icons/TargetPieceContent.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapStageDropItemContent, engine::Component, icon, firstFixDropLabelObj,
                   receivedShadow)
REGISTER_COMPONENT(PuzzleStageConditionText, engine::Component, conditionText, checkObj)
REGISTER_COMPONENT(PuzzleMapStageDetails, engine::Component, stageDetailsPanelObj, unlockDetailsPanelObj,
                   noTargetObj, PuzzleMapStageTargetContents, dropItemContents, conditionTexts,
                   personalSongInfoButton, personalSongBeforeReleaseArea)
REGISTER_COMPONENT(PuzzleMapStageHighScore, engine::Component, highScoreText, highScoreRankText)
REGISTER_COMPONENT(PuzzleMapStageEventStaminaInfo, engine::Component, staminaIcon, currentCount, costCount)

// What there is to be had

void PuzzleMapStageDropItemContent::Show(const RewardContent& reward)
{
    GetNode().SetActive(true);
    // The qualified name calls RewardContentIcon's own SetIcon, whatever a derived class declares.
    // The task isn't awaited, so the lines below can't count on the icon being ready.
    icon->RewardContentIcon::SetIcon(reward, true).Forget();
    // An icon may have no ItemContent below it, hence the check. Possession is shown only for a
    // count above zero.
    if (auto* item = icon->GetInChildren<ItemContent>(true))
        item->SetShowPossession(reward.RewardCount > 0);
}

void PuzzleMapStageDropItemContent::SetFirstFixDropItem(const RewardContent& reward, bool hasReceived)
{
    Show(reward);
    firstFixDropLabelObj->SetActive(true);
    receivedShadow->SetActive(hasReceived);
}

// A drop is known by its type and id alone, so RewardCount keeps its default. The label and the
// shadow are turned off because the same view may have shown a first reward for another stage.
void PuzzleMapStageDropItemContent::SetDropItem(ItemId id)
{
    Show({.RewardTypeCode = RewardTypeCode::Item, .RewardTargetId = static_cast<RewardTargetId>(id)});
    firstFixDropLabelObj->SetActive(false);
    receivedShadow->SetActive(false);
}

// The details

void PuzzleStageConditionText::Show(std::string text, bool isCleared)
{
    GetNode().SetActive(true);
    // A break may come as a real newline, as a backslash followed by an n, or as a tag. Each is
    // removed without a space in its place, so the text runs on in one line.
    for (const char* lineBreak : {"\n", "\\n", "<br>"})
        text = Util::ReplaceAll(std::move(text), lineBreak, "");
    conditionText->SetText(text);
    conditionText->SetStyle(isCleared ? "Mint" : "White");
    checkObj->SetActive(isCleared);
}

void PuzzleMapStageDetails::Init(Delegate<void()> openPersonalSongTutorialPopUp)
{
    personalSongInfoButton->OnClick.Set(std::move(openPersonalSongTutorialPopUp));
}

// The record may be null for a locked stage. The open path reads it without a check, so
// IsUnlockStage must not call a stage open that has no record.
void PuzzleMapStageDetails::SetData(const PuzzleStageData& stage, const PuzzleStageInfo* record)
{
    const MstPuzzleStage& row = table->MstPuzzleStageTable->FindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    const bool isOpen = puzzleMapUtil->IsUnlockStage(record);
    stageDetailsPanelObj->SetActive(isOpen);
    unlockDetailsPanelObj->SetActive(!isOpen);
    if (!isOpen)
        return ShowConditions(row, record);
    const std::size_t count =
        ShowTargets(PuzzleMapStageTargetContents, stage.StageInfo.Get(), row.CardAttributeCode);
    // Without StageInfo the targets aren't known, so a count of 0 then doesn't bring up the note
    // that there are none.
    noTargetObj->SetActive(stage.StageInfo && count == 0);
    ShowDrops(stage, record->HasReceivedFirstFixedDropReward);
}

void PuzzleMapStageDetails::ShowDrops(const PuzzleStageData& stage, bool hasReceivedFirst)
{
    for (const auto& content : dropItemContents)
        content->Hide();
    // Both loops move the same iterator on, so first rewards take the front views and the items
    // follow. With 5 views, 2 rewards and 4 items, the items fill views 3 to 5 and the fourth is
    // left out.
    auto next = dropItemContents.begin();
    const auto [first, items] =
        stageUtil->GetPickUpDropItemList(stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    for (const MstDirectReward& reward : table->MstDirectRewardTable->FindByDirectRewardGroupId(first)) {
        if (next != dropItemContents.end())
            (*next++)->SetFirstFixDropItem({reward.RewardTypeCode, reward.RewardTargetId, reward.RewardCount},
                                           hasReceivedFirst);
    }
    for (const ItemId item : items) {
        if (next != dropItemContents.end())
            (*next++)->SetDropItem(item);
    }
}

/// Empty for none, and for one that speaks of something unknown: the stage is locked all the same.
std::string PuzzleMapStageDetails::TextOfCondition(PuzzleStageUnlockConditionId id,
                                                   const MstPuzzleStage& row) const
{
    // A condition that points to something the tables lack must not keep the rest of the panel
    // from being filled, so an exception ends here as a warning and an empty text.
    try {
        const auto condition =
            puzzleMapUtil->GetPuzzleStageUnlockCondition(id, row.PuzzleMapId, row.PuzzleStageNo);
        return condition ? condition->ConditionText : std::string();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a stage's condition can't be told: ") + e.what());
        return {};
    }
}

void PuzzleMapStageDetails::ShowConditions(const MstPuzzleStage& row, const PuzzleStageInfo* record)
{
    const bool isPersonalSong =
        puzzleMapUtil->GetStageMusicType(row.PuzzleMapId, row.PuzzleStageNo) == MusicType::PersonalSong;
    // Compared with the server's time. At the very moment of release this is already false, and
    // the conditions are shown.
    const bool isToCome = isPersonalSong && row.ReleaseDateTime > TimeManager::GetActualServerTime();
    personalSongInfoButton->GetNode().SetActive(isPersonalSong);
    personalSongBeforeReleaseArea->SetActive(isToCome);
    // Has to come before the early return, or a song still to come would keep the conditions of
    // the stage shown before.
    for (const auto& text : conditionTexts)
        text->GetNode().SetActive(false);
    if (isToCome)
        return;
    auto next = conditionTexts.begin();
    // An empty text takes no view, so a stage that has only condition B shows it in the first one.
    const auto add = [&](PuzzleStageUnlockConditionId id, bool isCleared) {
        const std::string text = TextOfCondition(id, row);
        if (!text.empty() && next != conditionTexts.end())
            (*next++)->Show(text, isCleared);
    };
    add(row.PuzzleStageUnlockConditionIdA, record && record->IsClearedUnlockConditionA);
    add(row.PuzzleStageUnlockConditionIdB, record && record->IsClearedUnlockConditionB);
}

// Scores and costs

void PuzzleMapStageHighScore::SetData(const PuzzleStageInfo* record)
{
    const std::string_view rank = record ? EnumName(record->PuzzleScoreRank) : "";
    highScoreText->SetText(record ? Util::GroupDigits(record->HighScore) : "-");
    highScoreRankText->SetText(rank.empty() ? "<size=45>-" : rank); // As large as a letter, it is a bar.
    // Without a rank the bar borrows the style RankE; a rank named S gets RankS.
    highScoreRankText->SetStyle("Rank" + std::string(rank.empty() ? "E" : rank));
}

void PuzzleMapStageEventStaminaInfo::Init()
{
    GetNode().SetActive(true);
}

// A null icon leaves the sprites as they are, while both numbers are still updated.
void PuzzleMapStageEventStaminaInfo::SetItem(Own<engine::Sprite> icon, std::uint32_t current,
                                             std::uint32_t cost)
{
    for (const auto& image : staminaIcon) {
        if (icon)
            image->SetSprite(icon);
    }
    currentCount->SetText(Util::GroupDigits(current));
    costCount->SetText(std::to_string(cost));
}

} // namespace k7n::PuzzleMap
