/*
 * Shows what a stage rewards for score, combo and extra achievements, one side at a time, and
 * leads to the rewards after a play. SetPuzzleMapStageData chooses the way: normally ShowSide
 * loads the side's file and fills the tiles; with both records and the rewards in the pack, the
 * new achievements are stamped first and the reward window follows. Both ways load through
 * GetPuzzleAchievementData, which also sets the stageInfo that the score tiles need. During the
 * result, isAnimationPlaying holds back the side toggles and the tiles' windows.
 */
#include "game/map/achievements/PuzzleMapAchievementScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/RewardReceivePass.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/map/SideToggle.h"
#include "game/map/achievements/PuzzleAchievementTile.h"
#include "game/map/achievements/PuzzleMapStageAchievementRewardPopUp.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <cmath>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapAchievementSceneView, PopUpBase, popUpContainer, achievementCg,
                   rewardReceiveTransform, musicNameText, sideToggles, scoreRanksToggle, maxComboRanksToggle,
                   extraAchivementsToggle, closeBtn)
REGISTER_COMPONENT(PuzzleMapAchievementSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// What a rank needs, as a part of the best one's score.
float PartOf(PuzzleScoreRank rank)
{
    using enum PuzzleScoreRank;
    // The default covers the best rank, whose border is the whole score. With a best score of
    // 900000, B needs 450000.
    switch (rank) {
    case D:
        return 0.167F;
    case C:
        return 0.333F;
    case B:
        return 0.5F;
    case A:
        return 0.667F;
    case S:
        return 0.833F;
    default:
        return 1;
    }
}

using Tiles = std::vector<Ref<PuzzleAchievementTile>>;

/// Places beyond what a stage has stay empty.
void HideFrom(const Tiles& tiles, std::size_t count)
{
    // A count beyond the number of tiles hides none, so callers may pass the full size of their
    // list.
    for (std::size_t i = count; i < tiles.size(); ++i)
        tiles[i]->GetNode().SetActive(false);
}

/// One after another, those that are new.
template <class List, class F>
Task<> PlayNew(const Tiles& tiles, const List& before, const List& after, F isCleared)
{
    constexpr int StepMs = 150;
    for (std::size_t i = 0; i < std::min(after.size(), tiles.size()); ++i) {
        // An entry that the earlier list lacks counts as not reached. If only the first was
        // reached before and the first three are now, the second and third tiles play.
        const bool was = i < before.size() && isCleared(before[i]);
        if (was || !isCleared(after[i]))
            continue;
        tiles[i]->PlayClear();
        // The wait follows the last stamp too, which keeps the same gap before the next row
        // begins. It ends with the tile if that is destroyed.
        co_await engine::Delay(StepMs, tiles[i]->DestroyToken());
    }
}

} // namespace

void PuzzleMapAchievementSceneView::Initialize()
{
    PopUpBase::Initialize();
    closeBtn->OnClick.Set(Bind(this, &PuzzleMapAchievementSceneView::Close));
    // The place for rewards stays hidden until OpenRewardReceiveLayout needs it.
    rewardReceiveTransform->SetActive(false);
}

void PuzzleMapAchievementSceneView::SetPuzzleMapStageData(const PuzzleMapAchievementSceneDataPack& pack)
{
    // The stage and the side must be set before SetSides, since MarkSide and every later load read
    // them.
    stage = pack.puzzleMapStageData;
    puzzleType = pack.puzzleType;
    acceptCurtainTap = pack.AcceptCurtainTap;
    musicNameText->SetText(musicUtil->GetMusicDisplayName(stage->MusicPuzzleStageId).first);
    SetSides(*stage);
    popUpContainer->CreatePopup<PuzzleMapAchievementSceneView>();
    OpenWindow().Forget();
    // The result needs both records and the rewards. If one of the three is absent, the window
    // shows the side as it does outside a play.
    if (pack.ActualPuzzleStageInfo && pack.ResultPuzzleStageInfo && pack.PuzzleRewardAchievementInfo)
        SetResultPuzzleStageInfo().Forget();
    else
        ShowSide(puzzleType).Forget();
}

// Sides

void PuzzleMapAchievementSceneView::SetSides(const PuzzleMapStageData& data)
{
    for (std::size_t i = 0; i < sideToggles.size(); ++i) {
        // Types count from 1 and toggles from 0, so the first toggle stands for type 1.
        const auto type = static_cast<PuzzleType>(i + 1);
        const bool isThere = std::ranges::find(data.PuzzleTypeList, type) != data.PuzzleTypeList.end();
        // A stage with a single side shows no toggles, as there is nothing to choose between.
        sideToggles[i]->SetActive(isThere && data.PuzzleTypeList.size() > 1,
                                  isThere &&
                                      puzzleMapUtil->IsCoinStage(data.PuzzleMapId, data.PuzzleStageNo, type));
        sideToggles[i]->SetOnClick(Bind(this, [this, type] { ToggleClick(type).Forget(); }));
    }
    MarkSide();
}

void PuzzleMapAchievementSceneView::MarkSide()
{
    // Sets every toggle from puzzleType, which also takes back a state that a refused tap may have
    // changed.
    for (std::size_t i = 0; i < sideToggles.size(); ++i)
        sideToggles[i]->SetIsOn(static_cast<PuzzleType>(i + 1) == puzzleType);
}

Task<> PuzzleMapAchievementSceneView::ToggleClick(PuzzleType selected)
{
    // A side is open when the player's table has an entry for it; without one the tap leads to the
    // condition for unlocking.
    if (!isAnimationPlaying && userData->UserPuzzleMapTable->GetPuzzleStageInfo(
                                   stage->PuzzleMapId, stage->PuzzleStageNo, selected)) {
        // The choice goes into the scene's pack as well, so whatever reads the pack later finds
        // the side chosen last.
        puzzleType = sceneDataPack->GetData<PuzzleMapAchievementSceneDataPack>().puzzleType = selected;
        MarkSide();
        co_return co_await ShowSide(selected);
    }
    // A locked side isn't chosen.
    MarkSide();
    // While the result plays, the tap is only taken back, without a window.
    if (!isAnimationPlaying)
        OpenPuzzleTypeLockCondition(selected);
}

void PuzzleMapAchievementSceneView::OpenPuzzleTypeLockCondition(PuzzleType type)
{
    const MstPuzzleStage* row = table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage->PuzzleMapId, stage->PuzzleStageNo, type);
    // Only the condition in column A is explained. A missing row or condition leaves the window's
    // text empty.
    const auto condition = row ? puzzleMapUtil->GetPuzzleStageUnlockCondition(
                                     row->PuzzleStageUnlockConditionIdA, row->PuzzleMapId, row->PuzzleStageNo)
                               : nullptr;
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(20500036),
                                                  .wintext = condition ? condition->ConditionText : "",
                                                  .Button1Text = textUtil->GetText(100045)});
}

Task<PuzzleMapAchievementSceneView::Achievements>
PuzzleMapAchievementSceneView::GetPuzzleAchievementData(PuzzleType type, const PuzzleStageInfo* record)
{
    // Each load takes a number, and only the latest may go on. If two sides are tapped quickly,
    // the first load holds 1 while wishes is already 2, so its file is dropped when it comes.
    const int mine = ++wishes;
    auto file =
        co_await stageUtil->GetStageInfo(stage->PuzzleMapId, stage->PuzzleStageNo, type, DestroyToken());
    // Checked before anything is touched: the newer load owns the tiles and stageInfo now.
    if (mine != wishes)
        co_return nullptr;
    if (!file) {
        // Better nothing than what another side asks for.
        for (const Tiles* tiles : {&scoreRanksToggle, &maxComboRanksToggle, &extraAchivementsToggle})
            HideFrom(*tiles, 0);
        co_return nullptr;
    }
    // Kept as a member because SetScoreRanks reads the best rank's border from it. It therefore
    // has to belong to the same side as the achievements returned below.
    stageInfo = std::move(file);
    PuzzleStageData data;
    data.PuzzleMapId = stage->PuzzleMapId;
    data.PuzzleStageNo = stage->PuzzleStageNo;
    data.PuzzleType = type;
    data.StageInfo = stageInfo;
    // A given record decides what counts as reached; this is how the states before and after a
    // play are compared.
    co_return record ? puzzleMapUtil->GetPuzzleAchievementData(data, record)
                     : puzzleMapUtil->GetPuzzleAchievementData(data);
}

Task<> PuzzleMapAchievementSceneView::ShowSide(PuzzleType type)
{
    // Null means that the load failed or a newer one has overtaken it. In both cases there is
    // nothing to fill in here.
    if (const Achievements data = co_await GetPuzzleAchievementData(type, nullptr))
        InitPuzzleStageData(*data);
}

// What there is to reach

void PuzzleMapAchievementSceneView::InitPuzzleStageData(const PuzzleAchievementData& data)
{
    const auto own = userData->UserPuzzleMapTable->GetPuzzleStageInfo(stage->PuzzleMapId,
                                                                      stage->PuzzleStageNo, puzzleType);
    // A side without an entry is shown with an empty record, so the windows that explain a tile
    // have progress to read.
    const PuzzleStageInfo record = own ? *own : PuzzleStageInfo{};
    SetScoreRanks(data, record);
    SetMaxComboRanks(data, record);
    SetExtraAchivement(data, record);
}

void PuzzleMapAchievementSceneView::SetScoreRanks(const PuzzleAchievementData& data,
                                                  const PuzzleStageInfo& record)
{
    // Without this entry the best score counts as 0, and so does every border derived from it.
    const std::int32_t* score = stageInfo->scoreInfo.scoreRank.Find("ssRank");
    const float best = score ? static_cast<float>(*score) : 0;
    // Bounded by both lists: neither a rank without a tile nor a tile without a rank is touched
    // here, and HideFrom deals with the tiles left over.
    for (std::size_t i = 0; i < std::min(data.HighScoreClearList.size(), scoreRanksToggle.size()); ++i) {
        const auto [isCleared, rank] = data.HighScoreClearList[i];
        const std::string name(EnumName(rank));
        // Only for the text that explains the rank; whether it is reached comes from the data.
        // With a best score of 900000, S shows 749700.
        const auto border = static_cast<std::int64_t>(std::lround(best * PartOf(rank)));
        PuzzleAchievementConditionData condition{
            .Condition = Util::ReplaceAll(textUtil->GetText(20500031), "{0}", Util::GroupDigits(border)),
            .Rank = name,
            .Progress = record.HighScore};
        // The reward groups run parallel to the ranks, so entry i of one belongs to entry i of the
        // other.
        const DirectRewardGroupId group = data.HighScoreDirectRewardGroupIdList.at(i);
        // Group and condition are captured by value, because the tap comes long after these locals
        // are gone.
        scoreRanksToggle[i]->Show(name, isCleared, group, Bind(this, [this, group, condition] {
                                      OpenPuzzleAchievementReward(group, condition);
                                  }));
    }
    HideFrom(scoreRanksToggle, data.HighScoreClearList.size());
}

void PuzzleMapAchievementSceneView::SetMaxComboRanks(const PuzzleAchievementData& data,
                                                     const PuzzleStageInfo& record)
{
    for (std::size_t i = 0; i < std::min(data.ComboRankClearList.size(), maxComboRanksToggle.size()); ++i) {
        const auto [isCleared, border] = data.ComboRankClearList[i];
        // The border is the combo itself and serves twice: 50 gives the tile \"50 COMBO\" and
        // fills the condition's text.
        const std::string count = std::to_string(border);
        PuzzleAchievementConditionData condition{
            .Condition = Util::ReplaceAll(textUtil->GetText(20500032), "{0}", count),
            .Progress = record.MaxCombo};
        const DirectRewardGroupId group = data.ComboRankDirectRewardGroupIdList.at(i);
        maxComboRanksToggle[i]->Show(count + " COMBO", isCleared, group, Bind(this, [this, group, condition] {
                                         OpenPuzzleAchievementReward(group, condition);
                                     }));
    }
    HideFrom(maxComboRanksToggle, data.ComboRankClearList.size());
}

void PuzzleMapAchievementSceneView::SetExtraAchivement(const PuzzleAchievementData& data,
                                                       const PuzzleStageInfo& record)
{
    // The record has four separate lists of progress, one for each extra achievement in order.
    // Pointers put them into one array without copying them.
    const std::array progresses{&record.PuzzleExtraNo1Progresses, &record.PuzzleExtraNo2Progresses,
                                &record.PuzzleExtraNo3Progresses, &record.PuzzleExtraNo4Progresses};
    // An extra needs an entry, a tile and a list of progress. Five entries with six tiles still
    // give four, and the other tiles are hidden.
    const std::size_t count =
        std::min({data.ExtraAchivementClearList.size(), extraAchivementsToggle.size(), progresses.size()});
    for (std::size_t i = 0; i < count; ++i) {
        const ExtraAchivementClearData& extra = data.ExtraAchivementClearList[i];
        PuzzleAchievementConditionData condition{
            .Condition = extra.PlayAchivementDetailsHighlightRequireCount,
            .AchievementGroupId = extra.PuzzleAchievementGroupId,
            .Progresses = {progresses[i]->begin(), progresses[i]->end()}};
        // An extra can have several parts, each with a count to reach. The borders are gathered
        // here and handed over together with the progress.
        for (const MstPuzzleAchievement& part :
             table->MstPuzzleAchievementTable->FindByPuzzleAchievementGroupId(extra.PuzzleAchievementGroupId))
            condition.Borders.push_back(part.ClearRequireCount);
        const DirectRewardGroupId group = data.PlayAchivementDirectRewardGroupIdList.at(i);
        extraAchivementsToggle[i]->Show(
            extra.PlayAchivementDetails, extra.IsClear, group,
            Bind(this, [this, group, condition] { OpenPuzzleAchievementReward(group, condition); }));
    }
    // Uses the bounded count and not the size of the list, so a tile that got no progress list is
    // hidden too.
    HideFrom(extraAchivementsToggle, count);
}

void PuzzleMapAchievementSceneView::OpenPuzzleAchievementReward(
    DirectRewardGroupId group, const PuzzleAchievementConditionData& condition)
{
    // A window opened now would lie over the running result.
    if (isAnimationPlaying)
        return;
    // An extra achievement that the tables don't know can't be explained.
    if (condition.AchievementGroupId &&
        !table->MstPuzzleAchievementGroupTable->TryFindByPuzzleAchievementGroupId(
            *condition.AchievementGroupId))
        return;
    PlaySE(CommonSE::Open);
    popUpContainer->CreatePopup<PuzzleMapStageAchievementRewardPopUp>()->Open(group, condition);
}

// After a play

Task<> PuzzleMapAchievementSceneView::SetResultPuzzleStageInfo()
{
    constexpr float HeightWithoutButton = 706;
    const auto& pack = sceneDataPack->GetData<PuzzleMapAchievementSceneDataPack>();
    // The flag isn't taken back after the animation, so sides stay fixed while the rewards come.
    isAnimationPlaying = true;
    // Without the button, the way out leads through the reward window, whose end calls GoBack.
    closeBtn->GetNode().SetActive(false);
    achievementCg->GetNode().SetHeight(HeightWithoutButton);
    try {
        co_await PuzzleAchievementClearAnimetion(*pack.ActualPuzzleStageInfo, *pack.ResultPuzzleStageInfo);
    } catch (const engine::OperationCanceled&) {
        // A cancellation must not be taken for a failed animation: passing it on ends this task
        // instead of opening the rewards.
        throw;
    } catch (const std::exception& error) { // The rewards are the way on.
        engine::LogWarning(std::string("the achievements aren't shown: ") + error.what());
    }
    // The tiles got their taps from InitPuzzleStageData, so they are taken away only after the
    // animation. From here on a tap can't open a window over the rewards.
    for (const Tiles* tiles : {&scoreRanksToggle, &maxComboRanksToggle, &extraAchivementsToggle}) {
        for (PuzzleAchievementTile* tile : *tiles)
            tile->Lock();
    }
    co_await OpenRewardReceiveLayout();
}

Task<> PuzzleMapAchievementSceneView::PuzzleAchievementClearAnimetion(const PuzzleStageInfo& actual,
                                                                      const PuzzleStageInfo& result)
{
    constexpr int RestMs = 500;
    // Loaded with the record from before the play, so the tiles first show the old state.
    const Achievements before = co_await GetPuzzleAchievementData(puzzleType, &actual);
    if (!before)
        co_return;
    InitPuzzleStageData(*before);
    // The old state stands for half a second before the stamps fall.
    co_await engine::Delay(RestMs, DestroyToken());
    // The later state is only compared and never drawn as a whole; PlayNew stamps the differences
    // onto the tiles already there.
    const Achievements after = co_await GetPuzzleAchievementData(puzzleType, &result);
    // Without the later state there is nothing to compare. The caller goes on to the rewards just
    // the same.
    if (!after)
        co_return;
    // In the lists of scores and combos, the first half of each pair tells whether it is reached.
    const auto isFirst = [](const auto& entry) { return entry.first; };
    // The rows play one after the other, since each is awaited: scores, then combos, then extras.
    co_await PlayNew(scoreRanksToggle, before->HighScoreClearList, after->HighScoreClearList, isFirst);
    co_await PlayNew(maxComboRanksToggle, before->ComboRankClearList, after->ComboRankClearList, isFirst);
    co_await PlayNew(extraAchivementsToggle, before->ExtraAchivementClearList,
                     after->ExtraAchivementClearList,
                     [](const ExtraAchivementClearData& entry) { return entry.IsClear; });
}

/// The achievements make room for what they have brought.
Task<> PuzzleMapAchievementSceneView::OpenRewardReceiveLayout()
{
    constexpr int RestMs = 2000;
    constexpr float Seconds = 0.4F;
    constexpr float WindowBaseRewardModePosX = -600;
    co_await engine::Delay(RestMs, DestroyToken());
    // The move isn't awaited itself. It takes as long as the fade that starts with it, so the wait
    // below covers both.
    engine::Tweens::MoveX(&achievementCg->GetNode(), WindowBaseRewardModePosX, Seconds);
    co_await engine::Tweens::Fade(achievementCg, 0, Seconds)
        .SetEase(engine::Ease::Linear)
        .Wait(DestroyToken());
    achievementCg->GetNode().SetActive(false);

    const auto& pack = sceneDataPack->GetData<PuzzleMapAchievementSceneDataPack>();
    // One list for the window, in the order in which the tiles were stamped: scores, combos,
    // extras.
    std::vector<RewardContent> rewards;
    for (const auto* list : {&pack.PuzzleRewardAchievementInfo->ScoreRewardContents,
                             &pack.PuzzleRewardAchievementInfo->ComboRewardContents,
                             &pack.PuzzleRewardAchievementInfo->AchievementExtraRewardContents}) {
        for (const auto& reward : *list)
            rewards.push_back(*reward);
    }
    // The place was hidden by Initialize and has to be active for the window created under it to
    // be seen.
    rewardReceiveTransform->SetActive(true);
    engine::Instantiate("zembriPassRewardReceivePass", rewardReceiveTransform)
        ->Get<ZembriPassRewardReceivePass>()
        ->OpenAchievementRewardPopup(rewards, RewardReceivePopupType::PuzzleMapAchievement,
                                     Bind(this, &PuzzleMapAchievementSceneView::GoBack), pack.AutoClose,
                                     false, true);
}

void PuzzleMapAchievementSceneView::CurtainCallBack()
{
    // The pack decides whether a tap beside the window closes it; otherwise the tap has no effect.
    if (acceptCurtainTap)
        Close();
}

void PuzzleMapAchievementSceneView::Close()
{
    // A second tap while the scene is leaving would play the sound and start leaving again.
    if (IsLeaving())
        return;
    PlaySE(CommonSE::Close);
    GoBack();
}

/// Whoever has taken rewards has heard the sound of their button.
void PuzzleMapAchievementSceneView::GoBack()
{
    // The pack's callback is handed to Leave, for both the plain closing and the end of the
    // rewards.
    Leave(sceneDataPack->GetData<PuzzleMapAchievementSceneDataPack>().CloseWindowCallback).Forget();
}

} // namespace k7n::PuzzleMap
