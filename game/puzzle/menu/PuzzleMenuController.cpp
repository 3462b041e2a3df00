/*
 * Creates the windows in one container and turns their buttons into answers that can be awaited.
 * `Init` has to come first, since the play, the button conditions and the extra tutorial ids are
 * read by the later calls. Windows opened under `HoldOpen` count in `openWindows` while their
 * coroutine lives; the others don't make `IsOpen` true by themselves. The pause menu outlives its
 * answer and is kept in `pauseMenu` until it is told to leave.
 */
#include "game/puzzle/menu/PuzzleMenuController.h"

#include "client/frame/UtilStore.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/GimmickTutorialListPopUp.h"
#include "engine/core/Finally.h"
#include "game/puzzle/menu/PuzzleLoopResultPopup.h"
#include "game/puzzle/menu/PuzzleSkillPopup.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleMenuController, engine::Component, popUpContainer)

void PuzzleMenuController::Init(Play* newPlay, bool isTutorial, bool isCoinStage)
{
    play = newPlay;
    const MstSpSkillEffect* skill = table->MstSpSkillEffectTable->TryFindBySpSkillEffectId(
        static_cast<SpSkillEffectId>(play->party.skills.spSkill.SkillType));
    // A skill effect without an entry in the table is allowed; it just adds no ids.
    if (skill)
        additionalTutoralIds.assign(skill->TutorialIds.begin(), skill->TutorialIds.end());
    const bool isFree = !isTutorial && tutorialUtil->HasSecondPuzzleTutorialClear();
    // The same question that `ShowGimmicks(false)` asks later, so the button works only if there
    // are pages to show. The extra ids must be filled in before.
    const bool hasGimmicks =
        !stageUtil->GetStageGimmickTutorialList(*play->stage, additionalTutoralIds, false).empty();
    // A coin stage outside the tutorials still allows auto play, but no loop, retry or giving up.
    // A story play loses only the loop. Skills need no cleared second tutorial, unlike the rest.
    buttonCondition = {.AutoButtonIsActive = isFree,
                       .LoopButtonIsActive = isFree && !play->isStory && !isCoinStage,
                       .GiveupButtonIsActive = isFree && !isCoinStage,
                       .RetryButtonIsActive = isFree && !isCoinStage,
                       .GimmickButtonIsActive = isFree && hasGimmicks,
                       .SkillButtonIsActive = !isTutorial};
}

// Ways to ask

Task<bool> PuzzleMenuController::Ask(PuzzleQuestionPopUp::Texts texts)
{
    // The guard lives in the coroutine's frame, hence `co_return co_await`: returning the inner
    // task directly would end the guard while the window is still open.
    const auto isOver = HoldOpen();
    co_return co_await popUpContainer->CreatePopup<PuzzleQuestionPopUp>()->Ask(texts);
}

Task<bool> PuzzleMenuController::Ask(PuzzleQuestionPopUp::PlainTexts texts)
{
    // Not a coroutine and without a guard, so this question doesn't count as an open window.
    return popUpContainer->CreatePopup<PuzzleQuestionPopUp>()->Ask(texts);
}

Task<bool> PuzzleMenuController::Ask(Habit habit)
{
    // A saved yes answers at once, without any window.
    if (Util::LoadBool(habit.key))
        co_return true;
    const auto answer = co_await popUpContainer->CreatePopup<PuzzleCheckBoxPopup>()->Ask(habit.info);
    // A tick together with a no isn't saved, because a saved key means yes from then on.
    if (answer.isWanted && answer.isChecked)
        Util::SaveBool(habit.key, true);
    co_return answer.isWanted;
}

// While playing

Task<PuzzleMenuController::PauseChoice> PuzzleMenuController::OpenPauseMenu()
{
    // The guard ends with the choice though the menu still covers the board, so `IsOpen` no longer
    // tells of the menu after that.
    const auto isOver = HoldOpen();
    pauseMenu = popUpContainer->CreatePopup<PuzzleMenuPopup>();
    co_return co_await LetChoose(*pauseMenu);
}

Task<> PuzzleMenuController::ClosePauseMenu()
{
    // Counts as open again while the menu leaves. Without a menu there is nothing to wait for.
    const auto isOver = HoldOpen();
    if (pauseMenu)
        co_await pauseMenu->Leave();
}

/// Only the menu holds the way to the end, so that whoever waits goes with it.
Task<PuzzleMenuController::PauseChoice> PuzzleMenuController::LetChoose(PuzzleMenuPopup& menu)
{
    const bool isStory = play->isStory;
    // The key is only a view, and the question is copied into a callback that outlives this
    // method; that works because the key is a literal.
    const Habit retry{.key = "puzzle_skip_retry_popup",
                      .info = {.TitleTextId = 20200028,
                               .DescriptionTextId = isStory ? 20200037 : 20200029,
                               .OkTextId = 20200032,
                               .CancelTextId = 100061}};
    const Habit giveUp{.key = "puzzle_skip_give_up_popup",
                       .info = {.TitleTextId = 20200030,
                                .DescriptionTextId = isStory ? 20200036 : 20200031,
                                .OkTextId = 20200033,
                                .CancelTextId = 100061}};
    // This method is no coroutine: the local source goes when it returns, and the copies in the
    // callbacks carry the choice on. Going on is chosen at once, retry and retire only after their
    // question, and the two information windows choose nothing.
    engine::CompletionSource<PauseChoice> choice;
    menu.Open(
        {.showGimmicks = Bind(this, [this] { ShowGimmicks(false).Forget(); }),
         .showSkills = Bind(this, &PuzzleMenuController::ShowSkillPopup),
         .retry = Bind(this, [=, this] { AskAndChoose(choice, PauseChoice::Retry, retry).Forget(); }),
         .retire = Bind(this, [=, this] { AskAndChoose(choice, PauseChoice::Retire, giveUp).Forget(); }),
         .restart = engine::Lasting([choice]() mutable { choice.TrySetResult(PauseChoice::GoOn); })},
        buttonCondition);
    return choice.GetTask();
}

Task<> PuzzleMenuController::AskAndChoose(engine::CompletionSource<PauseChoice> choice, PauseChoice value,
                                          Habit question)
{
    // A no leaves the choice open, so the player is back in the menu and can pick something else.
    if (co_await Ask(question))
        choice.TrySetResult(value);
}

void PuzzleMenuController::ShowSkillPopup()
{
    popUpContainer->CreatePopup<PuzzleSkillPopup>()->Open(play->party);
}

Task<> PuzzleMenuController::ShowGimmicks(bool setShowOnStart)
{
    // At the start of a stage the pages for the leader's skill are left out; from the menu they
    // are included.
    const auto extra = setShowOnStart ? std::vector<std::uint32_t>() : additionalTutoralIds;
    auto pages = stageUtil->GetStageGimmickTutorialList(*play->stage, extra, setShowOnStart);
    if (!pages.empty())
        co_await popUpContainer->CreatePopup<GimmickTutorialListPopUp>()->Open(std::move(pages));
}

Task<> PuzzleMenuController::ShowStartGimmickTutorialPopup()
{
    return ShowGimmicks(true);
}

// Loops

Task<PuzzleLoopStartPopup::Answer> PuzzleMenuController::OpenLoopWindow()
{
    const auto isOver = HoldOpen();
    co_return co_await popUpContainer->CreatePopup<PuzzleLoopStartPopup>()->Ask();
}

Task<bool> PuzzleMenuController::OpenLoopCancelWindow()
{
    return Ask({.title = 100009, .text = 20200016, .cancel = 100075, .needsAnswer = true});
}

Task<> PuzzleMenuController::OpenLoopFinishWindow(LoopFinishType type)
{
    // Every type but the two named ones gets the last text, `DateChanged` among them.
    const int reason = type == LoopFinishType::NoStamina  ? 20200020
                       : type == LoopFinishType::GameOver ? 20200021
                                                          : 20200023;
    // Without a text for `cancel` there is one button, so the answer says nothing and is dropped.
    co_await Ask({.title = 20200017, .text = reason});
}

Task<>
PuzzleMenuController::OpenLoopResultWindow(const engine::List<engine::Shared<PuzzleRewardDropInfo>>& drops)
{
    // `Open` copies the rewards into its lists before it returns, so the drops need not outlive
    // this call, even though the task runs on.
    return popUpContainer->CreatePopup<PuzzleLoopResultPopup>()->Open(drops);
}

// The end

Task<bool> PuzzleMenuController::AskResultRetry()
{
    return Ask(Habit{.key = "puzzle_skip_result_retry_popup",
                     .info = {.TitleTextId = 100103,
                              .DescriptionTextId = 20200034,
                              .OkTextId = 100104,
                              .CancelTextId = 100105}});
}

Task<bool> PuzzleMenuController::ShowGameOverPopup(GameOverType type, PuzzlePuppetCharacter& leader)
{
    // The type is added to the number of the first text, so the texts must follow each other in
    // the order of the enum: a type of value 1 gives 20200026, or 20200039 in a story play.
    const int number = static_cast<int>(type);
    const PuzzleQuestionPopUp::Texts texts{.title = 20200024,
                                           .text = (play->isStory ? 20200038 : 20200025) + number,
                                           .ok = 20200032,
                                           .cancel = 20200033};
    const auto isOver = HoldOpen();
    co_return co_await popUpContainer->CreatePopup<PuzzleGameOverPopUp>()->Ask(texts, *play, leader);
}

Task<> PuzzleMenuController::ShowStaminaLackPopup()
{
    co_await Ask({.title = 100103, .text = 20200035});
}

Task<> PuzzleMenuController::ShowBadStage()
{
    co_await Ask({.title = "プレイできません",
                  .text = "ステージのデータに問題があるため、\nいまはプレイできません。",
                  .ok = "戻る",
                  .cancel = ""});
}

Task<bool> PuzzleMenuController::ShowReportFailedPopup()
{
    // Plain texts also switch off the tap beside the window, so the player has to decide with a
    // button.
    return Ask({.title = "結果を保存できません",
                .text = "クリアの結果をサーバーに送れませんでした。\n"
                        "このまま終わると、スコアと報酬は記録されません。",
                .ok = "もう一度送る",
                .cancel = "終わる"});
}

} // namespace k7n::Puzzle
