/*
 * Runs the puzzle screen from its preparation until it is left. Play gives the manager its
 * callbacks, prepares the stage, and then goes through the first slides, the start and the
 * tutorial. The callbacks lead back here: OpenFollowWindow ends in LeavePuzzleScene, which chooses
 * the next screen from the data pack, the result and the flag that CheckDateIsChanged has stored.
 */
#include "game/puzzle/PuzzleSceneLifeTimeScope.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Social.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Social.h"
#include "client/frame/services/Stories.h"
#include "client/media/VibrationUtil.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "game/puzzle/PuzzleManager.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleSceneView, View)
REGISTER_COMPONENT(PuzzleSceneLifeTimeScope, MVPLifetimeScope)

void PuzzleSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    // PuzzleScreen resolves this interface from the HUD's scope when it wants a vibration.
    builder.Register<VibrationUtil, IVibrationUtil>(engine::Lifetime::Single);
}

void PuzzleSceneModel::Initialize()
{
    sceneDataPack->GetData<PuzzleSceneDataPack>();
}

Task<> PuzzleSceneModel::Play()
{
    const Ref<PuzzleManager> manager = PuzzleManager::Instance();
    // The callbacks are set before Init, so the manager has them from its first step on.
    manager->leavePuzzleSceneAction = Bind(this, &PuzzleSceneModel::LeavePuzzleScene);
    manager->followAction = Bind(this, &PuzzleSceneModel::OpenFollowWindow);
    manager->CheckDateIsChangedFunc = Bind(this, &PuzzleSceneModel::CheckDateIsChanged);
    // C++ allows no co_await inside a catch block. The flag carries the refusal out of it, so that
    // the message can be waited for below.
    bool isBadStage = false;
    try {
        co_await manager->Init(sceneDataPack);
    } catch (const BadStage& e) {
        engine::LogWarning(std::string("a stage is refused: ") + e.what());
        isBadStage = true;
    }
    // The override of AfterBind only begins this task. The base class's part is made up for here,
    // once Init has ended, and for a refused stage as well.
    Model::AfterBind();
    if (isBadStage) {
        co_await manager->TellOfBadStage();
        co_return LeavePuzzleScene(false);
    }
    co_await manager->ShowInitialTutorialSlides();
    co_await manager->StartPuzzle();
    co_await manager->PlayTutorial();
}

bool PuzzleSceneModel::CheckDateIsChanged()
{
    // The answer is also kept for LeavePuzzleScene, where it outranks the other ways out. A later
    // call replaces it.
    forceLoadTitleAfterPuzzleEnd = gameManager->CheckDateIsChangedWithoutResetTime();
    return forceLoadTitleAfterPuzzleEnd;
}

void PuzzleSceneModel::OpenFollowWindow(Delegate<void()> onClose)
{
    const auto& pack = sceneDataPack->GetData<PuzzleSceneDataPack>();
    engine::List<engine::Shared<FriendInfo>> owners;
    // An empty card, or one without FriendInfo, adds nobody to the list.
    const auto add = [&](const Own<SupportCardData>& card) {
        if (card && card->FriendInfo)
            owners.push_back(card->FriendInfo);
    };
    std::ranges::for_each(pack.LoopResultSupportCardDataList, add);
    add(pack.SupportCardData);
    const auto isStranger = [](const engine::Shared<FriendInfo>& owner) {
        return owner->FriendStatus != FriendStatus::Follow &&
               owner->FriendStatus != FriendStatus::MutualFollow;
    };
    // Both ways out of this method use this: directly when there is nothing to offer, or as the
    // callback of the pop-up. In both, onClose runs before the screen is left.
    const auto leave = Bind(this, [this, onClose] {
        onClose();
        LeavePuzzleScene(true);
    });
    // With no owners at all none_of is true, so a play without lent cards leaves at once. So does
    // a player who can't follow anybody more.
    if (std::ranges::none_of(owners, isStranger) || friendUtil->IsFollowCountMax())
        return Delegate<void()>(leave)();
    PlaySE(CommonSE::Open);
    sceneLoaderManager->OpenFriendPopupScene(Friend::FriendPopUpType::FollowConfirmation, owners, leave,
                                             Friend::FriendOpenType::Puzzle);
}

void PuzzleSceneModel::LeavePuzzleScene(bool isClear)
{
    const auto& pack = sceneDataPack->GetData<PuzzleSceneDataPack>();
    const bool isStory = dynamic_cast<const StoryStageData*>(pack.stageData.Get());
    // This happens on each way out of a story stage, whether won or lost, and therefore stands
    // before the returns below.
    if (isStory)
        Util::Delete(Story::LastStoryKey);
    // A changed date goes before everything else, even the clear story and the caller's own
    // action. The title scene is opened and no notification is sent.
    if (forceLoadTitleAfterPuzzleEnd) {
        gameManager->UpdateDate();
        sceneLoaderManager->OpenScene("TitleScene", LoadSceneMode::Single);
        return;
    }
    // The caller's own action replaces the rest only after a win; a lost puzzle goes on to the
    // tests below.
    if (pack.leavePuzzleSceneActionWithoutClearAnimation && isClear)
        return pack.leavePuzzleSceneActionWithoutClearAnimation();
    if (pack.isDebug) {
        sceneLoaderManager->OpenScene("PuzzleStageSelect", LoadSceneMode::Single);
        return;
    }
    // PlayClearStory answers false when the stage has no story to follow. A won story stage then
    // goes to the home scene like a lost one.
    if (isStory && isClear && PlayClearStory())
        return;
    if (isStory)
        HistoryManager::ReturnSceneDirect("HomeScene", false, true).Forget();
    else
        LeaveScreen().Forget();
    SendNotification();
}

bool PuzzleSceneModel::PlayClearStory()
{
    const auto& pack = sceneDataPack->GetData<PuzzleSceneDataPack>();
    const MstPuzzleStoryStage* stage =
        table->MstPuzzleStoryStageTable
            ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                pack.StoryTypeCode, pack.StoryTargetBaseId, pack.StoryTargetChapterId,
                pack.StoryTargetSectionNo);
    // A stage without a row in the table and one with an empty file name both mean that there is
    // no clear story.
    if (!stage || stage->PuzzleClearStoryFileName.empty())
        return false;
    const auto story = pack.StorySceneDataPack.value_or(Story::StorySceneDataPack{});
    // The pointer is used below without a test. That relies on LeavePuzzleScene, which calls this
    // method only after the same cast has succeeded.
    const auto* section = dynamic_cast<const StoryStageData*>(pack.stageData.Get());
    storyUtil->PlayStory({.Type = pack.StoryTypeCode,
                          .Thread = pack.StoryTargetBaseId,
                          .Chapter = pack.StoryTargetChapterId,
                          .Section = pack.StoryTargetSectionNo},
                         {.isVoice = story.IsPlayVoice,
                          .isSkipPuzzle = story.IsSkipPuzzle,
                          .isPuzzleStory = story.IsCallReadAPIAtEnd,
                          .isCallReadAPIAtEnd = true,
                          .hasRead = section->HasRead,
                          .puzzleStoryStatus = PuzzleStoryStatus::AfterPuzzle},
                         [] { HistoryManager::ReturnSceneDirect("HomeScene", false, true).Forget(); });
    return true;
}

void PuzzleSceneModel::SendNotification()
{
    // Display has to be allowed before the notification is sent.
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
    userData->InAppNotificationTable->SendNotification();
}

} // namespace k7n::Puzzle
