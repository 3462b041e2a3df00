/*
 * Brings a play to one of three ends: won through CompletePuzzle, lost through FailPuzzle, or
 * broken off from the pause menu through BreakOff. isCompleting and hasFailed are raised on the
 * way in and never lowered, so that one end shuts out the others; only a last heart lost at the
 * finish turns a win into a defeat. Each end tells the server where that is called for, then shows
 * the result, asks the player, or leaves through LeavePuzzleScene. Guard wraps these ways, because
 * they mostly run with nobody waiting for them.
 */
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/PuzzleMusic.h"
#include "game/puzzle/StoryPuzzleController.h"
#include "game/puzzle/TutorialPuzzleController.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "game/puzzle/result/PuzzleResultAnimation.h"
#include "game/puzzle/result/ResultMaker.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>

// How a play comes to its end, won or lost, and what is told of it.

namespace k7n::Puzzle {

namespace {

constexpr int LoopChapterMs = 3000;
constexpr int ClearMs = 1400;
constexpr float MusicFade = 0.7F;

} // namespace

// Runs a way out of the play and, if it throws, shows the fault, stops the sounds and leaves the
// screen. Without it, a fault in a forgotten task would reach nobody.
Task<> PuzzleManager::Guard(Task<> way)
{
    std::exception_ptr fault;
    try {
        co_await way;
    } catch (const engine::OperationCanceled&) {
        // Canceling is no fault: it is passed on without a log entry or a window.
        throw;
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a play ended with a fault: ") + e.what());
        // Only kept here, because C++ allows no co_await inside a handler. The window is shown
        // after the try block.
        fault = std::current_exception();
    }
    if (!fault)
        co_return;
    co_await errorManager->ShowError(fault);
    StopSounds();
    LeavePuzzleScene(false);
}

void PuzzleManager::FinishPuzzle()
{
    if (play->score->isCompleted)
        Guard(CompletePuzzle(false)).Forget();
    else
        Guard(FailPuzzle(GameOverType::Target)).Forget();
}

// Won.

Task<> PuzzleManager::CompletePuzzle(bool isLoopChapter)
{
    // The flag is raised even for a play that has failed already. From then on BreakOff refuses,
    // so the pause menu can't give up a play that is being won.
    if (std::exchange(isCompleting, true) || hasFailed)
        co_return;
    play->session->Clear();
    // Runs beside the steps below. The wait for IsFinished further down is where the two come
    // together again.
    play->board->FinishGame().Forget();
    if (IsCoinStage)
        play->combo->status = ComboCounter::ComboCounterStatus::Disabled;
    if (isLoopChapter)
        co_await engine::Delay(LoopChapterMs, DestroyToken());
    // The last heart may go in the very moment in which the last turn ends.
    co_await engine::DelayFrames(2, DestroyToken());
    // FailPuzzle looks only at hasFailed, which is still down, so the way to defeat is open
    // although isCompleting is set.
    if (play->life->Life < 1)
        co_return co_await FailPuzzle(GameOverType::Life);
    co_await WaitForEndOfStory();
    // Not before the check above, which still needs to see whether the last heart was lost.
    play->life->Finish();
    co_await play->screen->PlayFinishAnimation();
    co_await engine::Delay(ClearMs, DestroyToken());
    co_await engine::WaitUntil([this] { return play->board->IsFinished(); }, DestroyToken());
    // The board must have come to rest first, or pieces could still be moving while the rest is
    // cleared away.
    co_await play->board->DeleteAllRemains();
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Tutorial)
        co_return co_await EndTutorial();

    // Before the report, because the request asks resultMaker for the highest combo and the answer
    // is handed back to it.
    resultMaker->Begin(*play, GetMstPuzzleStage(), tutorialUtil->HasSecondPuzzleTutorialClear());
    if (!co_await ReportClear())
        co_return;
    // A story has no result screen. It goes on as soon as the report is through.
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story)
        co_return PuzzleEnd(true);
    co_await resultMaker->LoadRewardSprites(DestroyToken());
    // After a loop chapter the music isn't waited for; the fixed delay above has taken its place.
    if (!isLoopChapter)
        co_await WaitForEndOfMusic();
    const auto info = co_await resultMaker->MakeResult(Pack(), oldHighScore);
    // The buttons must be bound before the result is set up with info, which happens in
    // ShowResult.
    BindResult(*info);
    co_await ShowResult(info);
}

Task<> PuzzleManager::EndTutorial()
{
    co_await tutorialPuzzleController->WaitLastTutorialSlide();
    audio->PlaySoundControlActions({"bgm_tutorial_puzzle_action_off", "voice_tutorial_puzzle_action_off"});
    StopSounds();
    LeavePuzzleScene(true);
}

/// False when the result couldn't be told and the player has had enough: then the screen is left.
Task<bool> PuzzleManager::ReportClear()
{
    const bool isStory = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story;
    const bool isNormal = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal;
    // True means that the caller may go on, not that something was sent. Debug plays, tutorials
    // and stories read before all pass this way.
    if (Pack().isDebug || (!isStory && !isNormal))
        co_return true;
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    // Done before the answer adds its reward to the player, so the rank from before the play is
    // still at hand.
    paramUtil->CacheRank();
    if (!tutorialUtil->HasSecondPuzzleTutorialClear() || (isStory && Pack().HasReadStory))
        co_return true;
    // Asks as often as the player wants. Each failure first lets open error windows finish, then
    // checks whether the screen is still there, and only then offers another try.
    while (!co_await TellClear()) {
        co_await errorManager->WaitForAnswers();
        // After a wait the component may be gone, so this comes before anything else of it is
        // touched.
        if (IsDestroyed() || !HistoryManager::IsStaying()) // The answer has led elsewhere.
            co_return false;
        if (co_await puzzleMenuController->ShowReportFailedPopup())
            continue;
        StopSounds();
        LeavePuzzleScene(false);
        co_return false;
    }
    co_return true;
}

/// Most failures lead away from here, and the next login gives the play up.
Task<bool> PuzzleManager::TellClear()
{
    errorManager->atStake = "このまま終わると、クリアの結果が\n記録されないことがあります。";
    // Clears the text on each way out, a thrown fault included. It holds its own reference to the
    // error manager, so it doesn't reach through this screen. The co_await below matters: handing
    // the task on instead would clear the text before the call had run.
    const engine::Finally end([errors = Ref(errorManager.Get())] { errors->atStake.clear(); });
    co_return co_await CallPuzzleClearAPI();
}

Task<bool> PuzzleManager::CallPuzzleClearAPI()
{
    const PuzzleDeletedPieceCounter& pieces = play->board->PuzzleDeletedPieceCounter;
    const std::uint32_t skills = play->spSkill->skillActivatedCount;
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story) {
        const auto call = engine::New<PuzzleWithStoryClearAPI>(PuzzleWithStoryClearInParam{
            .PuzzlePlayPieceInfos = pieces.GetPuzzlePlayPieceInfoList(), .SpSkillActivatedCount = skills});
        const ApiResult result = co_await apiManager->Send(call, {.findsOutWhatIsLost = true});
        // Nothing of the answer is shown: the story goes on without it, too.
        const bool isTold = result || result.outcome == ApiOutcome::Lost;
        if (isTold)
            ChangeCostumeMissionCompleteAPI();
        co_return isTold;
    }
    const auto call = engine::New<PuzzleClearAPI>(
        PuzzleClearInParam{.PuzzleScore = static_cast<std::uint32_t>(play->score->score),
                           .MaxCombo = static_cast<std::uint32_t>(resultMaker->MaxCombo()),
                           .PuzzleScoreRank = play->score->GetPuzzleScoreRank(),
                           .PuzzlePlayPieceInfos = pieces.GetPuzzlePlayPieceInfoList(),
                           .PuzzlePlayWaitingPieceInfos = pieces.GetPuzzlePlayWaitingPieceInfoList(),
                           .SpSkillActivatedCount = skills});
    // Nothing of the player's data has been touched up to here, so ReportClear can safely call
    // this again after a failure.
    if (!co_await apiManager->Send(call, {}))
        co_return false;
    AfterPuzzleClearAPI(call->outParam);
    co_return true;
}

void PuzzleManager::AfterPuzzleClearAPI(const PuzzleClearOutParam& outParam)
{
    ChangeCostumeMissionCompleteAPI();
    paramUtil->AddPlayReward(outParam.PuzzleRewardDropInfo);
    const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    // From now on the user's table has the new record. What it was before remains in oldStageInfo,
    // and the achievement screen is given both.
    if (stage && outParam.PuzzleStageInfo)
        userData->UserPuzzleMapTable->ReplacePuzzleStageInfo(stage->PuzzleMapId, outParam.PuzzleStageInfo);
    resultMaker->TakeAnswer(outParam);
    // Follows TakeAnswer, which hands the drops over. In a loop they gather in the pack from play
    // to play until ChangeLoopMode(false) shows and clears them.
    if (isLoop && resultMaker->PuzzleRewardDropInfo)
        Pack().PuzzleRewardDropInfoList.push_back(resultMaker->PuzzleRewardDropInfo);
}

/// The first play in other clothes is a mission that only the client sees.
void PuzzleManager::ChangeCostumeMissionCompleteAPI()
{
    const k7n::CharacterId leader = play->party.cards[0].CharacterId;
    const auto character = userData->UserCharacterTable->FindById(leader);
    const CostumeModelId* worn =
        character ? character->CostumeModelSettings.Find(CostumeModelSettingLocationCode::Puzzle) : nullptr;
    const MstCostumeModel* first = costumeUtil->GetMstFirstCostumeModel(leader);
    // Reported only if a costume is set for puzzles and it isn't the character's first one. With a
    // first costume of 100, a setting of 100 or none at all reports nothing, and 101 does. This is
    // asked again after each reported clear.
    if (worn && first && *worn != CostumeModelId{} && *worn != first->CostumeModelId)
        missionUtil->MissionCompleteAPI({{.missionType = MissionType::FirstChangeOfCostumeModel}});
}

/// One that is still being told when the music ends.
Task<> PuzzleManager::WaitForEndOfStory()
{
    return engine::WaitUntil([this] { return !storyPuzzleController->IsPlaying(); }, DestroyToken());
}

/// The music tells its end, or is simply over.
Task<> PuzzleManager::WaitForEndOfMusic()
{
    co_await engine::WaitUntil([this] { return play->session->ReachedEndTag || music->HasEnded(); },
                               DestroyToken());
}

/// What the result's buttons and its model do.
void PuzzleManager::BindResult(PuzzleResultAnimationInfo& info)
{
    // Buttons can't wait for a task, so it is let go, and Guard catches what goes wrong in it.
    info.PlayAgainAction = Bind(this, [this] { Guard(PlayAgain()).Forget(); });
    info.CheckPlayAgainAction = Bind(this, [this] { Guard(AskToPlayAgain()).Forget(); });
    info.PuppetAnimationAction =
        Bind(this, [this, rank = info.Rank](engine::Node* parent, Delegate<void()> callback) {
            puppetCharacter->PlayResultAnimation(rank, parent, std::move(callback)).Forget();
        });
    info.PuppetAnimationSkipAction = Bind(puppetCharacter, &PuzzlePuppetCharacter::SkipResultAnimation);
    info.PuppetParentChangeAction = Bind(puppetCharacter, &PuzzlePuppetCharacter::TurnToTeam);
    info.OkButtonAction = Bind(this, [this] {
        // Once another play has been decided on, OK must not leave the screen under it.
        if (!isDecided)
            PuzzleEnd(true);
    });
    info.OpenAchievementSceneAnimationAction = Bind(this, [this](Delegate<void()> closeCallback) {
        OpenPuzzleMapAchievementScene(std::move(closeCallback), true).Forget();
    });
    info.OpenAchievementSceneAction =
        Bind(this, [this] { OpenPuzzleMapAchievementScene({}, false).Forget(); });
    info.CheckStaminaIsEnoughFunc = Bind(this, &PuzzleManager::CheckStaminaIsEnough);
    info.CheckDateIsChangedFunc = CheckDateIsChangedFunc;
    // Asked anew each time instead of copied, because the loop can still be ended while the result
    // is shown.
    info.IsLoop = Bind(this, [this] { return isLoop; });
    info.FinishLoopAction = Bind(this, [this](LoopFinishType type) { ForceFinishLoopMode(type).Forget(); });
}

Task<> PuzzleManager::ShowResult(Own<PuzzleResultAnimationInfo> info)
{
    audio->SwitchVolumeType(VolumeType::System);
    // At the result only a loop goes on by itself. A play in auto mode is over, so its label goes.
    autoLabel->SetActive(isLoop);
    loopOffButton->GetNode().SetActive(isLoop);
    loopOffButton->GetNode().Find("Lamp")->SetActive(true);
    // The result is on screen before its music is loaded, so a slow load holds nothing up.
    engine::Instantiate("puzzleResultAnimation", resultParent.Get())
        ->Get<PuzzleResultAnimation>()
        ->Initialize(std::move(info));
    // Taken before the wait, since the component may no longer exist after it.
    const CancellationToken token = DestroyToken();
    co_await audio->AddCueSheet({"puzzle_result", "puzzle_result.acb", "puzzle_result.awb"}, true, true,
                                token);
    // Whoever has gone on meanwhile hears other music.
    token.ThrowIfCancellationRequested();
    audio->PlayBGM({.cueSheetName = "puzzle_result", .cueName = "puzzle_result_bgm"}).Forget();
}

Task<> PuzzleManager::AskToPlayAgain()
{
    if (co_await puzzleMenuController->AskResultRetry())
        co_await PlayAgain();
}

/// As the player's achievements list them: a hidden side once it is open.
Own<PuzzleMap::PuzzleMapStageData> PuzzleManager::SidesOf(const PuzzleStageData& played) const
{
    // Gathers the sides of one stage: the rows of its map with the same number. If type 1 is open
    // and type 2 is hidden and still locked, only type 1 is listed; unlocked, both are.
    std::vector<const MstPuzzleStage*> sides;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->FindByPuzzleMapId(played.PuzzleMapId)) {
        if (stage.PuzzleStageNo == played.PuzzleStageNo)
            sides.push_back(&stage);
    }
    // Puts the lowest type in front. The music's id is taken from it, and the list of types keeps
    // this order.
    std::ranges::sort(sides, {}, &MstPuzzleStage::PuzzleType);
    const auto data = engine::New<PuzzleMap::PuzzleMapStageData>();
    data->PuzzleMapId = played.PuzzleMapId;
    data->PuzzleStageNo = played.PuzzleStageNo;
    data->MusicPuzzleStageId = sides.empty() ? MusicPuzzleStageId{} : sides[0]->MusicPuzzleStageId;
    for (const MstPuzzleStage* side : sides) {
        if (!side->IsHidden ||
            puzzleMapUtil->IsUnlockStage(side->PuzzleMapId, side->PuzzleStageNo, side->PuzzleType))
            data->PuzzleTypeList.push_back(side->PuzzleType);
    }
    return data;
}

/// With the animation, what is new is shown, and the result goes on afterwards.
Task<> PuzzleManager::OpenPuzzleMapAchievementScene(Delegate<void()> closeCallback, bool withAnimation)
{
    const auto* played = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    if (!played)
        co_return;
    const auto sides = SidesOf(*played);
    // Opened from its button, the screen gets no records to compare and nothing to call when it
    // closes.
    if (!withAnimation)
        co_return co_await sceneLoaderManager->OpenPuzzleMapAchievementScene(
            sides, played->PuzzleType, nullptr, nullptr, nullptr, {}, false, true);
    try {
        // closeCallback is copied into the call, not moved, because the handler below may still
        // need it.
        co_await sceneLoaderManager->OpenPuzzleMapAchievementScene(
            sides, played->PuzzleType, oldStageInfo, resultMaker->ResultPuzzleStageInfo,
            resultMaker->PuzzleRewardAchievementInfo, closeCallback, isLoop, false);
    } catch (const engine::OperationCanceled&) {
        closeCallback(); // A screen that couldn't open holds nobody up.
    }
}

// Lost, or given up.

Task<> PuzzleManager::FailPuzzle(GameOverType type)
{
    // Also stops a defeat that comes after BreakOff has set the flag, so the server isn't told
    // twice.
    if (std::exchange(hasFailed, true))
        co_return;
    // Board, session and life are stopped before the first wait, so nothing more can happen in the
    // play while the failure is shown.
    play->board->Finish();
    play->session->Finish();
    play->life->Finish();
    audio->StopBGM(0.25F);
    co_await WaitForEndOfStory();
    play->screen->PlayVoiceAndAnimation(PuzzleVoiceType::GameOver);
    co_await play->screen->PlayFailureAnimation();
    if (!co_await GiveUp())
        co_return;
    // With false this only silences the play. Where to go is decided by the answer to the window
    // below.
    PuzzleEnd(false);
    const bool retries = co_await puzzleMenuController->ShowGameOverPopup(type, *puppetCharacter);
    // A loop never goes on after a game over.
    if (isLoop)
        co_await ChangeLoopMode(false);
    // By now a loop has been ended, so PlayAgain puts a cleared isLoop into the pack, and the
    // retry is a single play.
    if (retries)
        co_await PlayAgain();
    else
        LeavePuzzleScene(false);
}

/// With or without an answer, the player goes where he wanted to. False when a window leads him elsewhere.
Task<bool> PuzzleManager::GiveUp()
{
    Own<ApiCall> call;
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story && !Pack().HasReadStory)
        call = engine::New<PuzzleWithStoryGiveUpAPI>();
    else if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal &&
             tutorialUtil->HasSecondPuzzleTutorialClear())
        call = engine::New<PuzzleGiveUpAPI>();
    // Without a call the play was never reported as begun, or nobody needs to hear of it, and the
    // player may go on.
    if (!call || Pack().isDebug)
        co_return true;
    const ApiResult result =
        co_await apiManager->Send(call, {.ignoreErrorPopUp = true, .findsOutWhatIsLost = true});
    // An answer, a status or a lost answer all let the player go. Only a failure with none of
    // these gives false.
    co_return result || result.status || result.outcome == ApiOutcome::Lost;
}

bool PuzzleManager::BreakOff()
{
    // The order matters: for a play that is being won, hasFailed must stay down, or the win would
    // be cut off. Once it is set here, a CompletePuzzle that comes during the call to the server
    // turns back.
    if (isCompleting || std::exchange(hasFailed, true))
        return false;
    play->board->Finish();
    play->session->Finish();
    return true;
}

Task<> PuzzleManager::Retire()
{
    if (!co_await GiveUp())
        co_return;
    // Time runs again, but the music isn't restarted, as it is about to be stopped.
    // LeavePuzzleScene then finds no pause left to end.
    Unpause(false);
    StopSounds();
    audio->UnPauseBGM();
    LeavePuzzleScene(false);
}

Task<> PuzzleManager::Retry()
{
    // The play stays paused during the call. LoadSamePuzzleStage or LeavePuzzleScene ends the
    // pause later.
    if (co_await GiveUp())
        co_await PlayAgain();
}

/// After a game over, the player's choice decides where he goes.
void PuzzleManager::PuzzleEnd(bool isClear)
{
    // Outside of a loop, a won normal play goes through the offer to follow, which leaves the
    // screen itself. It gets StopSounds to call when it closes, so the music plays on until then.
    if (isClear && !isLoop && followAction && PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal)
        return followAction(Bind(this, &PuzzleManager::StopSounds));
    StopSounds();
    if (isClear)
        LeavePuzzleScene(true);
}

void PuzzleManager::StopSounds()
{
    // A way out can pass here twice, as when a retry after a game over finds too little stamina,
    // so these steps have to bear repeating.
    audio->StopBGM(MusicFade);
    audio->SwitchVolumeType(VolumeType::System);
    audio->RemoveCueSheet("puzzle_general_se");
    audio->RemoveCueSheetInCache("puzzle_gimmick_general_se");
}

void PuzzleManager::LeavePuzzleScene(bool isClear)
{
    // Time must not stand still on the next screen, whichever way led here. The action below is
    // called without a check, so it has to be set before a play can end.
    if (IsPaused)
        Unpause(false);
    leavePuzzleSceneAction(isClear);
}

} // namespace k7n::Puzzle
