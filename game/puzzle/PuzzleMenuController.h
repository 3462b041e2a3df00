#pragma once

#include "client/ui/QuestionPopUp.h"
#include "game/puzzle/rules/Play.h"

#include <string>

namespace engine {
class Label;
}

namespace k7n::Puzzle {

/// Why a loop of plays has come to its end.
enum class LoopFinishType : std::int32_t
{
    NotFinished = 0,
    NoStamina = 1,
    GameOver = 2,
    DateChanged = 3
};

/// A question or a notice within a play. An empty text for `cancel` leaves that button out.
class PuzzleQuestionPopUp : public QuestionPopUp
{
    COMPONENT(PuzzleQuestionPopUp)

public:
    struct Texts
    {
        std::string title;
        std::string text;
        std::string ok;
        std::string cancel;
    };
    void SetTexts(const Texts& texts);
    /// True for the first button.
    Task<bool> Ask(const Texts& texts);

private:
    Ref<engine::Label> TitleText;
    Ref<engine::Label> Text;
};

/// Opens every window of the puzzle's screen.
class PuzzleMenuController : public engine::Component
{
    COMPONENT(PuzzleMenuController)

public:
    /// What the player chose: to play again, or to leave.
    Task<bool> ShowGameOverPopup(GameOverType type);
    Task<> ShowBadStage();
    Task<> ShowStaminaLackPopup();
    /// The result of a won play couldn't be told to the game server. True to try it once more.
    Task<bool> ShowReportFailedPopup();
    Task<> ShowGimmick(std::string name, std::string description);
    /// Whether the player wants a loop.
    Task<bool> OpenLoopWindow();
    Task<> OpenLoopFinishWindow(LoopFinishType type);
    /// The rewards that a loop has brought.
    Task<> OpenLoopResultWindow(const engine::List<engine::Shared<PuzzleRewardDropInfo>>& drops);

    enum class PauseChoice
    {
        GoOn,
        Retire
    };
    Task<PauseChoice> OpenPauseMenu(bool canRetire);
    bool IsOpen() const { return openWindows > 0; }

private:
    Task<bool> Ask(PuzzleQuestionPopUp::Texts texts);

    Ref<PopUpContainer> popUpContainer;
    int openWindows = 0;
};

} // namespace k7n::Puzzle
