/*
 * Leads the player through a first puzzle by turns of explanation, task and slide. The Wait
 * methods are the stages of this lesson, and they share PlayStep for explanations, PlayMission for
 * tasks and WaitOpenAndCloseTutorialSlide for slides. Hold and Release count who needs the board
 * to stand still, so explanations and slides may overlap. A finished session ends a task early,
 * and its closing slide is then left out.
 */
#include "game/puzzle/TutorialPuzzleController.h"

#include "client/media/AudioManager.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/core/UntilCalled.h"
#include "engine/scene/Node.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/ScorePanel.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(TutorialPuzzleController, engine::Component, tutorialParent, popUpContainer, scorePanel)

namespace {

constexpr int WantedCombo = 10;

} // namespace

void TutorialPuzzleController::Hold()
{
    // Only the first hold stops the board, and only the last release frees it. If a slide opens
    // during a held step, the count goes 1, 2, 1, 0, and the board moves on at 0.
    if (holds++ > 0)
        return;
    play->board->isPlayingStory = true;
    // The flag above takes effect at once, but the board may still be busy; the rest happens when
    // it is ready.
    StopBoard().Forget();
}

Task<> TutorialPuzzleController::StopBoard()
{
    const Ref<Play> it = play;
    co_await engine::WaitUntil(
        [this, it] { return holds == 0 || it->board->isReady() || it->board->IsFinished(); }, DestroyToken());
    // The last hold may have been released during the wait. Setting the status then would leave
    // the board standing with nobody to free it.
    if (holds == 0 || !it->board->isReady())
        co_return;
    it->board->puzzleStatus = PuzzleStatus::Tutorial;
    audio->StopAllSEs();
    audio->StopAllVoices();
}

void TutorialPuzzleController::Release()
{
    if (--holds > 0)
        return;
    play->board->isPlayingStory = false;
    // A shuffle that still runs makes the board ready itself.
    if (play->board->puzzleStatus != PuzzleStatus::shuffle)
        play->board->FinishStory();
}

Task<> TutorialPuzzleController::PlayStep(State step, TutorialSlideCode slide)
{
    Delegate<void()> openSlide;
    // The default value means that the step offers no slide, and the delegate stays empty.
    if (slide != TutorialSlideCode{})
        openSlide =
            engine::Bind(this, [this, slide] { WaitOpenAndCloseTutorialSlide(slide, false).Forget(); });
    return engine::UntilCalled([&](Delegate<void()> end) {
        tutorialUtil->PlayPuzzleTutorialStep(tutorialParent.Get(), step, std::move(end), std::move(openSlide),
                                             popUpContainer.Get());
    });
}

Task<bool> TutorialPuzzleController::PlayMission(State step, TutorialSlideCode slide,
                                                 std::function<bool()> isDone)
{
    // The step is started first and awaited last. In between the condition is watched, and
    // SetExternalScriptIsCompleted tells the step that its task is over.
    const Task<> mission = PlayStep(step, slide);
    co_await engine::WaitUntil(std::move(isDone), DestroyToken());
    tutorialUtil->SetExternalScriptIsCompleted();
    co_await mission;
    // False means that the play ended, so the callers show no slide for the task.
    co_return !play->session->isFinished;
}

Task<> TutorialPuzzleController::WaitForReadInitialTutorialSlides()
{
    co_await PlayStep(State::FirstPuzzleTutorialExplain);
    co_await WaitOpenAndCloseTutorialSlide(TutorialSlideCode::Puzzle2, true);
    co_await PlayStep(State::FirstPuzzleTutorialStep1);
}

// The play may be over before a task is done; then nobody waits for it any more.

Task<> TutorialPuzzleController::WaitForFirstDelete()
{
    const Ref<Play> it = play;
    if (it->session->isFinished)
        co_return;
    // The condition holds copies of these references, since it is tested again and again during
    // the wait.
    const Ref<ScorePanel> score = scorePanel;
    const bool isDone =
        co_await PlayMission(State::FirstPuzzleTutorialMission1AfterStartPuzzle, TutorialSlideCode::Puzzle2,
                             [=] { return score->DisplayedScore() > 0 || it->session->isFinished; });
    if (isDone)
        co_await WaitOpenAndCloseTutorialSlide(TutorialSlideCode::Puzzle3, true);
}

Task<> TutorialPuzzleController::WaitForReachCombos()
{
    const Ref<Play> it = play;
    if (it->session->isFinished)
        co_return;
    // Combos from before the explanation mustn't count for the task.
    it->combo->ResetComboCount().Forget();
    Hold();
    co_await PlayStep(State::FirstPuzzleTutorialStep2);
    // The player has to be able to play during the task, so the hold covers only the explanation.
    Release();
    int reachedIn = 0; // The turn in which the combo was reached has to be over.
    const bool isDone = co_await PlayMission(
        State::FirstPuzzleTutorialMission2, TutorialSlideCode::Puzzle3, [it, reachedIn]() mutable {
            // The lambda changes its own copy of reachedIn, in which 0 means not yet. If the combo
            // reaches 10 in session 4, the copy becomes 4 and the condition holds from session 5
            // on, even if the combo has dropped since.
            const int session = it->session->CurrentSession();
            if (reachedIn == 0 && it->combo->comboCount >= WantedCombo)
                reachedIn = session;
            return (reachedIn > 0 && session != reachedIn) || it->session->isFinished;
        });
    if (isDone)
        co_await WaitOpenAndCloseTutorialSlide(TutorialSlideCode::Puzzle4, true);
}

Task<> TutorialPuzzleController::WaitForFinishSpSkill()
{
    const Ref<Play> it = play;
    if (it->session->isFinished)
        co_return;
    // Adding the whole maximum is enough to fill the gauge, whatever it held before.
    it->spSkill->AddSp(it->spSkill->spMax);
    co_await PlayStep(State::FirstPuzzleTutorialStep3);
    // The player may have used the skill earlier, so the task compares with this count. With 2
    // before, it is done when the count is 3 and the skill's animation is over.
    const std::uint32_t before = it->spSkill->skillActivatedCount;
    co_await PlayMission(State::FirstPuzzleTutorialMission3, TutorialSlideCode::Puzzle4, [it, before] {
        return (it->spSkill->skillActivatedCount > before && !it->spSkill->inSkillAnimation) ||
               it->session->isFinished;
    });
}

Task<> TutorialPuzzleController::WaitLastTutorialSlide()
{
    co_await WaitOpenAndCloseTutorialSlide(TutorialSlideCode::Puzzle5, true);
}

Task<> TutorialPuzzleController::WaitOpenAndCloseTutorialSlide(TutorialSlideCode code, bool isWithSound)
{
    // The hold comes before an older slide is sent away. That slide's own release then can't bring
    // the count to 0, and the board doesn't move between the two.
    Hold();
    // The release happens however this task is left, also when a wait is broken off.
    const engine::Finally isOver([this] { Release(); });
    // Slides that a step's own button has opened make room for the next ones.
    if (tutorialSlideView)
        co_await tutorialSlideView->Leave();
    if (isWithSound)
        audio->PlaySoundControlActions({"bgm_tutorial_puzzle_action_on", "voice_tutorial_puzzle_action_on"});
    const Task<> read = tutorialUtil->ReadTutorialSlide(
        code, popUpContainer.Get(), {.isOpenPlayingTutorialMode = true, .shouldPostTutorialSlideAPI = false});
    // The slide just opened is the last pop-up. It is remembered before the wait, so that another
    // call can make it leave while it is still being read.
    if (!popUpContainer->PopUps().empty())
        tutorialSlideView = popUpContainer->PopUps().back();
    co_await read;
    // The sound is switched back only by a call that has switched it; slides from a step's own
    // button leave it alone.
    if (isWithSound)
        audio->PlaySoundControlActions(
            {"bgm_tutorial_puzzle_action_off", "voice_tutorial_puzzle_action_off"});
}

} // namespace k7n::Puzzle
