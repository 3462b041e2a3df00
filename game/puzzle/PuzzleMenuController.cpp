/*
 * Shows the puzzle's windows and turns the pressed button into an awaited answer. The public
 * methods of the controller choose the texts and pass them to its private Ask, which opens a
 * pop-up and counts it as open until the answer arrives. The pop-up's own Ask completes that
 * answer with true for the first button and false for the second. Plain notices give no cancel
 * text and ignore the answer.
 */
#include "game/puzzle/PuzzleMenuController.h"

#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"
#include "schema/messages/Puzzle.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleQuestionPopUp, QuestionPopUp, TitleText, Text)
REGISTER_COMPONENT(PuzzleMenuController, engine::Component, popUpContainer)

namespace {

constexpr int PopupLayer = 10;

} // namespace

void PuzzleQuestionPopUp::SetTexts(const Texts& texts)
{
    TitleText->SetText(texts.title);
    Text->SetText(texts.text);
    okBtn->SetText(texts.ok);
    cancelBtn->SetText(texts.cancel);
    // Set on every call, so a pop-up that is given new texts can also get its second button back.
    cancelBtn->GetNode().SetActive(!texts.cancel.empty());
}

Task<bool> PuzzleQuestionPopUp::Ask(const Texts& texts)
{
    SetTexts(texts);
    engine::CompletionSource<bool> answer;
    // The callbacks hold copies of the source, because the local one is gone by the time a button
    // is pressed. With TrySetResult the first answer counts and a second press changes nothing.
    const auto choose = [answer](bool value) {
        return engine::Lasting([answer, value]() mutable { answer.TrySetResult(value); });
    };
    Open(choose(true), choose(false));
    return answer.GetTask();
}

// The texts come by value so that the coroutine owns them while it waits. Several callers return
// this task directly, and their temporaries end with that return.
Task<bool> PuzzleMenuController::Ask(PuzzleQuestionPopUp::Texts texts)
{
    // A count rather than a flag: with two windows open, answering one leaves 1, and IsOpen stays
    // true.
    ++openWindows;
    const bool answer = co_await popUpContainer->CreatePopup<PuzzleQuestionPopUp>(PopupLayer)->Ask(texts);
    --openWindows;
    co_return answer;
}

Task<bool> PuzzleMenuController::ShowGameOverPopup(GameOverType type)
{
    // Any type other than Target and Life gets the text about having no piece left to move.
    const std::string_view reason = type == GameOverType::Target ? "目標を達成できませんでした。"
                                    : type == GameOverType::Life ? "ライフがなくなりました。"
                                                                 : "動かせるピースがなくなりました。";
    return Ask({.title = "GAME OVER",
                .text = std::string(reason) + "\nもう一度挑戦しますか？",
                .ok = "もう一度",
                .cancel = "リタイア"});
}

Task<> PuzzleMenuController::ShowBadStage()
{
    co_await Ask({.title = "プレイできません",
                  .text = "ステージのデータに問題があるため、\nいまはプレイできません。",
                  .ok = "もどる"});
}

Task<> PuzzleMenuController::ShowStaminaLackPopup()
{
    co_await Ask({.title = "スタミナ不足",
                  .text = "スタミナが足りないため、\nもう一度プレイすることができません。",
                  .ok = "OK"});
}

Task<bool> PuzzleMenuController::ShowReportFailedPopup()
{
    return Ask({.title = "結果を保存できません",
                .text = "クリアの結果をサーバーに送れませんでした。\n"
                        "このまま終わると、スコアと報酬は記録されません。",
                .ok = "もう一度送る",
                .cancel = "終わる"});
}

Task<> PuzzleMenuController::ShowGimmick(std::string name, std::string description)
{
    co_await Ask({.title = std::move(name), .text = std::move(description), .ok = "OK"});
}

Task<bool> PuzzleMenuController::OpenLoopWindow()
{
    return Ask({.title = "ループプレイ",
                .text = "スタミナがあるかぎり、このステージを\n自動でくり返しプレイします。\n"
                        "持ちこんだアイテムも、続けて使います。",
                .ok = "はじめる",
                .cancel = "やめる"});
}

Task<> PuzzleMenuController::OpenLoopFinishWindow(LoopFinishType type)
{
    // GameOver is the fallback text, so NotFinished would show it too and shouldn't be passed.
    const std::string_view reason = type == LoopFinishType::NoStamina ? "スタミナが足りなくなったため、"
                                    : type == LoopFinishType::DateChanged ? "日付が変わったため、"
                                                                          : "ゲームオーバーになったため、";
    co_await Ask(
        {.title = "ループ終了", .text = std::string(reason) + "\nループプレイを終了します。", .ok = "OK"});
}

Task<>
PuzzleMenuController::OpenLoopResultWindow(const engine::List<engine::Shared<PuzzleRewardDropInfo>>& drops)
{
    std::uint32_t count = 0;
    // Adds up the amounts, not the entries: two drops with rewards of 3 and 1 in the first and 2
    // in the second are shown as 2 clears and 6 items.
    for (const auto& drop : drops) {
        for (const auto* list :
             {&drop->LotteryRewardContents, &drop->BasicRewardContents, &drop->FirstRewardContents}) {
            for (const auto& reward : *list)
                count += reward->RewardCount;
        }
    }
    co_await Ask({.title = "ループの結果",
                  .text = std::to_string(drops.size()) + "回クリアして、\nアイテムを" + Util::GroupDigits(count) +
                          "個手に入れました。",
                  .ok = "OK"});
}

Task<PuzzleMenuController::PauseChoice> PuzzleMenuController::OpenPauseMenu(bool canRetire)
{
    const bool goesOn = co_await Ask({.title = "ポーズ",
                                      .text = canRetire ? "リタイアすると、ここまでの結果は記録されません。"
                                                        : "プレイを一時停止しています。",
                                      .ok = "つづける",
                                      .cancel = canRetire ? "リタイア" : ""});
    // Retire needs both a permitted retreat and the second button. If canRetire is false, the
    // result is GoOn whatever the window answers.
    co_return goesOn || !canRetire ? PauseChoice::GoOn : PauseChoice::Retire;
}

} // namespace k7n::Puzzle
