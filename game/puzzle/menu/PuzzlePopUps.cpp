/*
 * Fills the windows of a play and turns a press on one of two buttons into a task with the answer.
 * The questions all end in `AnswerOf`, which opens the window, so texts, buttons and the curtain
 * are set before it. Windows with a toggle wait as coroutines and keep its state in their frame.
 * The pause menu has no answer of its own and only passes on the actions it is given.
 */
#include "game/puzzle/menu/PuzzlePopUps.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/scene/Node.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "game/puzzle/screen/TargetPanel.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleQuestionPopUp, QuestionPopUp, TitleText, Text, person, noticeSprite)
REGISTER_COMPONENT(PuzzleGameOverPopUp, PuzzleQuestionPopUp, leader, scoreText, maxComboText, targetPanel)
REGISTER_COMPONENT(PuzzleCheckBoxPopup, QuestionPopUp, titleText, descriptionText, checkBox)
REGISTER_COMPONENT(PuzzleMenuPopup, PopUpBase, gimmickButton, skillButton, retryButton, retireButton,
                   restartButton)
REGISTER_COMPONENT(PuzzleLoopStartPopup, QuestionPopUp, autoUseSameItemsToggle)

namespace {

Task<bool> AnswerOf(QuestionPopUp& popUp)
{
    // Both callbacks hold copies of this source, which keep the answer reachable after this
    // function has returned.
    engine::CompletionSource<bool> answer;
    const auto choose = [answer](bool value) {
        return engine::Lasting([answer, value]() mutable { answer.TrySetResult(value); });
    };
    popUp.Open(choose(true), choose(false));
    return answer.GetTask();
}

} // namespace

Task<bool> PuzzleQuestionPopUp::Ask(const Texts& texts)
{
    textUtil->SetLabelText(TitleText, texts.title);
    textUtil->SetLabelText(Text, texts.text);
    textUtil->SetMainButtonText(okBtn, texts.ok);
    SetHasChoice(texts.cancel != 0);
    if (texts.cancel != 0)
        textUtil->SetMainButtonText(cancelBtn, texts.cancel);
    // A question that needs an answer ignores a tap beside it; otherwise the tap goes to the
    // window's callback.
    curtainOption = texts.needsAnswer ? CurtainOption::None : CurtainOption::CallBack;
    return AnswerOf(*this);
}

Task<bool> PuzzleQuestionPopUp::Ask(const PlainTexts& texts)
{
    curtainOption = CurtainOption::None;
    TitleText->SetText(texts.title);
    Text->SetText(texts.text);
    okBtn->SetText(texts.ok);
    cancelBtn->SetText(texts.cancel);
    SetHasChoice(!texts.cancel.empty());
    return AnswerOf(*this);
}

void PuzzleQuestionPopUp::SetHasChoice(bool value)
{
    cancelBtn->GetNode().SetActive(value);
    // Not every window has a person. With a single button the window is a notice, and the picture
    // changes to match.
    if (person && !value)
        person->SetSprite(noticeSprite);
}

Task<bool> PuzzleGameOverPopUp::Ask(const Texts& texts, Play& play, PuzzlePuppetCharacter& character)
{
    // Everything is filled in first, as the base class's `Ask` opens the window.
    character.ComfortPlayer(leader);
    scoreText->SetText(Util::GroupDigits(play.score->score));
    maxComboText->SetText(std::to_string(play.combo->LargestCombo()));
    targetPanel->Init(&play);
    return PuzzleQuestionPopUp::Ask(texts);
}

Task<PuzzleCheckBoxPopup::Answer> PuzzleCheckBoxPopup::Ask(Info info)
{
    textUtil->SetLabelText(titleText, info.TitleTextId);
    textUtil->SetLabelText(descriptionText, info.DescriptionTextId);
    textUtil->SetMainButtonText(okBtn, info.OkTextId);
    textUtil->SetMainButtonText(cancelBtn, info.CancelTextId);
    // The window is gone when the answer comes.
    Answer answer{.isChecked = checkBox->IsOn()};
    // The toggle reports only changes, so its first state was read above. The reference points
    // into this coroutine's frame and is good only while the question waits.
    checkBox->Onclick = engine::Lasting([&answer](bool isOn) { answer.isChecked = isOn; });
    answer.isWanted = co_await AnswerOf(*this);
    co_return answer;
}

void PuzzleMenuPopup::Open(const Actions& actions, const PuzzleMenuButtonCondition& condition)
{
    // The action is set even for a button that is off, so only the condition decides what can be
    // used.
    const auto bind = [](MainButton& button, const Delegate<void()>& action, bool isActive) {
        button.OnClick.Set(action);
        isActive ? button.ShowButton() : button.HideButton();
    };
    bind(*gimmickButton, actions.showGimmicks, condition.GimmickButtonIsActive);
    bind(*skillButton, actions.showSkills, condition.SkillButtonIsActive);
    bind(*retryButton, actions.retry, condition.RetryButtonIsActive);
    bind(*retireButton, actions.retire, condition.GiveupButtonIsActive);
    bind(*restartButton, actions.restart, true);
    // A tap beside the menu does the same as the restart button, so this is kept before the window
    // opens.
    restartAction = actions.restart;
    OpenWindow().Forget();
}

Task<PuzzleLoopStartPopup::Answer> PuzzleLoopStartPopup::Ask()
{
    Answer answer{.useSameItems = autoUseSameItemsToggle->IsOn()};
    autoUseSameItemsToggle->Onclick = engine::Lasting([&answer](bool isOn) { answer.useSameItems = isOn; });
    // `useSameItems` is filled in after a no as well, so callers have to look at `isWanted` first.
    answer.isWanted = co_await AnswerOf(*this);
    co_return answer;
}

} // namespace k7n::Puzzle
