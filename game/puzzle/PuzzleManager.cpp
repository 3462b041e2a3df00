/*
 * Runs a play on its screen: readies the buttons and starts the music, draws each frame with the
 * beat, and lets the player stop the play or hand the board over to auto or loop mode. StartPuzzle
 * expects play, boardView and music to be there already. Windows follow one pattern, Pause, wait
 * for the answer, Unpause, and IsPaused keeps a second one from opening on top. isAuto and isLoop
 * exclude each other, and ApplyModes carries both over to the play, the lamps and the label. The
 * getters look up what the master tables say of the stage.
 */
#include "game/puzzle/PuzzleManager.h"

#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Image.h"
#include "engine/scene/Node.h"
#include "game/puzzle/PuzzleMusic.h"
#include "game/puzzle/StoryPuzzleController.h"
#include "game/puzzle/TutorialPuzzleController.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "game/puzzle/result/ResultMaker.h"
#include "game/puzzle/rules/play/AutoSelectController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/BoardLayer.h"
#include "game/puzzle/screen/BoardView.h"
#include "game/puzzle/screen/CounterTexts.h"
#include "game/puzzle/screen/PuzzleCoinStageUIAdjuster.h"
#include "game/puzzle/screen/PuzzleHud.h"
#include "game/puzzle/screen/PuzzleParticles.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "game/puzzle/screen/ScorePanel.h"
#include "game/puzzle/screen/ScreenAnimationController.h"
#include "game/puzzle/screen/SeekBarView.h"
#include "game/puzzle/screen/SelectionController.h"
#include "game/puzzle/screen/SessionBar.h"
#include "game/puzzle/screen/StageController.h"
#include "game/puzzle/screen/TargetPanel.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/master/Stories.h"
#include "schema/messages/Shops.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleManager, engine::Component, screenAnimationController, pauseButton, autoButton,
                   loopButton, loopOffButton, puzzleMenuController, storyPuzzleController,
                   tutorialPuzzleController, stageController, selectionController, seekBarView, particles,
                   scorePanel, targetPanel, sessionBar, coinStageUIAdjuster, puzzleHud, counterTexts,
                   backgroundImage, backgroundFlare, dimmer, puppetCharacter, resultParent, autoLabel,
                   playParts, layers)

PuzzleManager::PuzzleManager() : resultMaker(engine::New<ResultMaker>()) {}
PuzzleManager::~PuzzleManager() = default;

void PuzzleManager::OnDestroy()
{
    // Whatever comes next must not stand still or sound like a play: a system window may lead out of it.
    engine::Loop::Get().SetTimeScale(1);
    engine::Phone::Get().system->SetScreenSleep(true);
    audio->SwitchVolumeType(VolumeType::System);
    // What still runs may keep the play alive, but its screen is gone.
    if (music)
        music->StopListening();
}

// From the first beat to the last

Task<> PuzzleManager::TellOfBadStage()
{
    for (engine::Node* part : playParts)
        part->SetActive(false);
    return puzzleMenuController->ShowBadStage();
}

Task<> PuzzleManager::ShowInitialTutorialSlides()
{
    // Inside the class, the member PuzzleCategory hides the enum of the same name, so the type has
    // to be written out in full here and below.
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Tutorial)
        co_await tutorialPuzzleController->WaitForReadInitialTutorialSlides();
}

Task<> PuzzleManager::StartPuzzle()
{
    // PlayAgain leaves the modes of the last play in the pack, and here they are taken up again.
    // Turning the loop on opens no window, so nothing has to wait for its task.
    if (Pack().isLoop)
        ChangeLoopMode(true).Forget();
    else
        ChangeAutoMode(Pack().isAuto);
    selectionController->Init(play.Get(), boardView.Get());
    // From here on the buttons answer although no music runs yet. The steps below must therefore
    // reckon with a pause, or with the end of the play, during their waits.
    pauseButton->OnClick.Set(Bind(this, [this] { OpenPauseMenu().Forget(); }));
    autoButton->OnClick.Set(Bind(this, [this] { ChangeAutoMode(!isAuto); }));
    loopButton->OnClick.Set(Bind(this, [this] { AskForLoop().Forget(); }));
    loopOffButton->OnClick.Set(Bind(this, [this] { AskToEndLoop().Forget(); }));
    ShowMenuButtons();
    co_await ShowGimmickTutorials();
    co_await play->screen->PlayTargetAnimation();
    // The pause menu may have broken the play off during the two waits above. Starting the music
    // then would bring a dead play back to life.
    if (play->session->isFinished)
        co_return; // Given up before it began.
    play->screen->PlayReadyAnimation(countDownSeconds);
    co_await music->Start(play->session.Get());
    // A pause that came before the start had no running music to stop. Without this, the music
    // would go on behind the open window while time stands still.
    if (IsPaused)
        music->Pause();
    SwitchTone();
}

/// What is special on a stage is told before it is won for the first time.
Task<> PuzzleManager::ShowGimmickTutorials()
{
    // A normal stage is new only if there is a record and its high score is 0; without a record
    // nothing is shown. A story goes by whether it has been read, and the other two categories
    // come out as false.
    const bool isNew = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal
                           ? oldStageInfo && oldStageInfo->HighScore == 0
                           : PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story && !Pack().HasReadStory;
    return isNew ? puzzleMenuController->ShowStartGimmickTutorialPopup() : Task<>();
}

Task<> PuzzleManager::PlayTutorial()
{
    if (PuzzleCategory != k7n::Puzzle::PuzzleCategory::Tutorial)
        co_return;
    co_await tutorialPuzzleController->WaitForFirstDelete();
    co_await tutorialPuzzleController->WaitForReachCombos();
    co_await tutorialPuzzleController->WaitForFinishSpSkill();
    // The music may have ended it already.
    if (!play->session->isFinished)
        co_await Guard(CompletePuzzle(false));
}

void PuzzleManager::LateUpdate()
{
    // Frames can pass before boardView is set, and there is nothing to draw in them.
    if (!boardView)
        return;
    boardView->Update();
    seekBarView->Update();
    constexpr float FlareAlpha = 0.11F;
    const float beat = boardView->Beat();
    stageController->PlayBeat(beat);
    // Squaring makes the light fade faster than the beat itself: a beat of 1 gives 0.11, a beat of
    // 0.5 only 0.0275.
    backgroundFlare->SetAlpha(FlareAlpha * beat * beat);
}

// Standing still

void PuzzleManager::Pause()
{
    // Pauses aren't counted. A second call changes nothing, and a single Unpause ends them, so
    // whoever finds the play paused already must leave the unpausing to the one who began it.
    if (std::exchange(IsPaused, true))
        return;
    music->Pause();
    screenAnimationController->HideStart();
    engine::Loop::Get().SetTimeScale(0);
}

// With restartBgm the play goes on together with its music. The ways out of the screen pass false,
// because there the music is about to end and must not start up again.
void PuzzleManager::Unpause(bool restartBgm)
{
    if (restartBgm)
        music->Restart();
    engine::Loop::Get().SetTimeScale(1);
    IsPaused = false;
}

/// The player goes on from the window that it finds open.
void PuzzleManager::OnAppPause(bool paused)
{
    // Acts only when the app goes to the background, since the window then waits for the return.
    // Before play exists, outside of the running session, or with a window open already, nothing
    // more is needed.
    if (!paused || !play || !play->session->isPlaying || puzzleMenuController->IsOpen())
        return;
    if (isLoop)
        AskForLoop().Forget();
    else
        OpenPauseMenu().Forget();
}

Task<> PuzzleManager::OpenPauseMenu()
{
    if (IsPaused || play->session->isFinished)
        co_return;
    Pause();
    using enum PuzzleMenuController::PauseChoice;
    const auto choice = co_await puzzleMenuController->OpenPauseMenu();
    // BreakOff marks the play as failed, so it is asked only if the player doesn't go on. When it
    // refuses, because the play is already ending, the menu closes as if he had chosen to go on.
    // Otherwise the pause holds until Retire or Retry has done its work. The enumerator Retry
    // hides the method here, hence this->.
    if (choice != GoOn && BreakOff())
        co_return co_await Guard(choice == Retry ? this->Retry() : this->Retire());
    co_await puzzleMenuController->ClosePauseMenu();
    Unpause(true);
}

// The modes in which the board plays by itself

void PuzzleManager::ChangeAutoMode(bool value)
{
    isAuto = value;
    // isAuto is set first, so the board keeps playing by itself while the loop is being ended and
    // its window is open.
    if (isAuto && isLoop)
        ChangeLoopMode(false).Forget();
    ApplyModes();
}

/// What new players don't know yet is grey, and so is what a play can't do.
void PuzzleManager::ShowMenuButtons()
{
    const PuzzleMenuButtonCondition& condition = puzzleMenuController->ButtonCondition();
    const auto show = [](MainButton& button, bool isActive) {
        isActive ? button.ShowButton() : button.HideButton();
    };
    show(*autoButton, condition.AutoButtonIsActive);
    show(*loopButton, condition.LoopButtonIsActive);
    // Stories have no loop: ChangeLoopMode turns them away too, so the button goes altogether
    // instead of turning grey.
    loopButton->GetNode().SetActive(PuzzleCategory != k7n::Puzzle::PuzzleCategory::Story);
}

/// To begin a loop, or to end it.
Task<> PuzzleManager::AskForLoop()
{
    if (IsPaused || play->session->isFinished)
        co_return;
    if (isLoop)
        co_return co_await AskToEndLoop();
    Pause();
    const auto answer = co_await puzzleMenuController->OpenLoopWindow();
    if (answer.isWanted)
        StartLoopMode(answer.useSameItems);
    Unpause(true);
}

/// While the board plays, or at its result, as long as the next play hasn't been paid for.
Task<> PuzzleManager::AskToEndLoop()
{
    if (IsPaused || !isLoop || isDecided)
        co_return;
    Pause();
    const bool isOver = co_await puzzleMenuController->OpenLoopCancelWindow();
    // ChangeLoopMode takes a pause of its own for its window if the play still runs, so this one
    // is given back first.
    Unpause(true);
    if (isOver)
        co_await ChangeLoopMode(false);
}

void PuzzleManager::StartLoopMode(bool useSameItems)
{
    // Kept in the pack because it matters only at the next start, when DropMissingBoostItems reads
    // it.
    Pack().useSameItemsInLoop = useSameItems;
    ChangeLoopMode(true).Forget();
}

// Turning the loop on ends without a wait. Turning it off shows what has been gathered: after
// three plays with drops the list has three entries, the window shows them, and the list is
// emptied so that a later call shows nothing twice.
Task<> PuzzleManager::ChangeLoopMode(bool value)
{
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story)
        co_return;
    isLoop = value;
    if (isLoop)
        isAuto = false;
    ApplyModes();
    auto& drops = Pack().PuzzleRewardDropInfoList;
    if (isLoop || drops.empty())
        co_return;
    // At the result there is no play to stop. If someone else has paused it, his Unpause must end
    // that pause, not this one.
    const bool isInPlay = !play->session->isFinished && !IsPaused;
    if (isInPlay)
        Pause();
    co_await puzzleMenuController->OpenLoopResultWindow(drops);
    drops.clear();
    if (isInPlay)
        Unpause(true);
}

/// The loop is over at once, even while the player is still being told why.
Task<> PuzzleManager::ForceFinishLoopMode(LoopFinishType type)
{
    if (!isLoop || type == LoopFinishType::NotFinished)
        co_return;
    // Cleared before the window opens, so a second call turns back at once. Lamps, label and the
    // play's own switch follow afterwards in ChangeLoopMode, which also shows the drops.
    isLoop = false;
    co_await puzzleMenuController->OpenLoopFinishWindow(type);
    co_await ChangeLoopMode(false);
}

void PuzzleManager::ApplyModes()
{
    play->isAutoPlay = isAuto || isLoop;
    autoButton->GetNode().Find("Lamp")->SetActive(isAuto);
    loopButton->GetNode().Find("Lamp")->SetActive(isLoop);
    autoLabel->SetActive(isAuto || isLoop);
    // Here the button is only hidden. ShowResult alone brings it out, since the other loop button
    // does its work during the play.
    if (!isLoop)
        loopOffButton->GetNode().SetActive(false);
    if (!play->isAutoPlay)
        return;
    // Made when a mode is first turned on, then kept for this play, so the kind isn't chosen anew
    // later. Without purchase data it is the plain one. The explicit Own gives both branches a
    // common type.
    if (!autoSelectController) {
        const auto& purchases = userData->PurchaseTable->PurchaseInfo;
        autoSelectController =
            purchases && purchases->IsZembriPassUser
                ? Own<AutoSelectController>(engine::New<IntelligentAutoSelectController>(play.Get()))
                : engine::New<AutoSelectController>(play.Get());
    }
    autoSelectController->StartAutoSelectLoop().Forget();
}

void PuzzleManager::PlayPuzzleSE(std::string_view seName)
{
    play->screen->PlayPuzzleSE(seName);
}

// What the stage is

const MstPuzzleStage* PuzzleManager::GetMstPuzzleStage() const
{
    const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    // Null has two causes: the pack holds another kind of stage data, such as a story's, or the
    // table has no row for map, number and type together. Callers must check for it.
    return stage ? table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
                       stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType)
                 : nullptr;
}

CardAttributeCode PuzzleManager::GetStageAttribute() const
{
    // The master row goes first. Tutorial and Debug are sorted out before StageInfo() is called,
    // because it dereferences the pack's stage data without a check.
    if (const MstPuzzleStage* stage = GetMstPuzzleStage())
        return stage->CardAttributeCode;
    using enum k7n::Puzzle::PuzzleCategory;
    if (PuzzleCategory == Tutorial || PuzzleCategory == Debug || !StageInfo().attributeInfo)
        return CardAttributeCode::All;
    // A value beyond either end is drawn to the nearest border, so callers get nothing outside of
    // All to Star.
    return std::clamp(StageInfo().attributeInfo->stageAttibute, CardAttributeCode::All,
                      CardAttributeCode::Star);
}

const MstPuzzleStoryStage* PuzzleManager::GetMstPuzzleStoryStage() const
{
    return PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story
               ? table->MstPuzzleStoryStageTable
                     ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                         Pack().StoryTypeCode, Pack().StoryTargetBaseId, Pack().StoryTargetChapterId,
                         Pack().StoryTargetSectionNo)
               : nullptr;
}

std::string PuzzleManager::GetStageBackgroundName() const
{
    // With neither row the lookup runs with a zero id. Whenever it finds no background, the name
    // is empty.
    BackgroundDetailId id{};
    if (const MstPuzzleStage* stage = GetMstPuzzleStage())
        id = stage->BackgroundDetailId;
    else if (const MstPuzzleStoryStage* story = GetMstPuzzleStoryStage())
        id = story->BackgroundDetailId;
    const MstBackgroundDetail* background = table->MstBackgroundDetailTable->TryFindByBackgroundDetailId(id);
    return background ? background->BackgroundDetailFileName : "";
}

} // namespace k7n::Puzzle
