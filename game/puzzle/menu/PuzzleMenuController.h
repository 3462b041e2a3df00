#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Finally.h"
#include "game/puzzle/menu/PuzzlePopUps.h"
#include "game/puzzle/rules/play/Play.h"

namespace k7n {
class IStageUtil;
class ITable;
class ITutorialUtil;
} // namespace k7n

namespace k7n::Puzzle {

/// Why a loop of plays has come to its end.
enum class LoopFinishType : std::int32_t
{
    NotFinished = 0,
    NoStamina = 1,
    GameOver = 2,
    DateChanged = 3
};

/// Opens every window of the puzzle's screen, and tells what the player has answered.
class PuzzleMenuController : public engine::Component
{
    COMPONENT(PuzzleMenuController)

public:
    void Init(Play* newPlay, bool isTutorial, bool isCoinStage);
    const PuzzleMenuButtonCondition& ButtonCondition() const { return buttonCondition; }
    /// Some window is open that holds up the play.
    bool IsOpen() const { return openWindows > 0; }

    enum class PauseChoice
    {
        GoOn,
        Retry,
        Retire
    };
    /// The menu stays open: it covers the board until the screen is left, or `ClosePauseMenu`.
    Task<PauseChoice> OpenPauseMenu();
    Task<> ClosePauseMenu();
    /// What the player should know before he wins the stage for the first time, if there is anything.
    Task<> ShowStartGimmickTutorialPopup();
    /// Whether to play the won stage again. Who doesn't want to be asked isn't.
    Task<bool> AskResultRetry();
    /// What the player chose: to play again, or to leave.
    Task<bool> ShowGameOverPopup(GameOverType type, PuzzlePuppetCharacter& leader);
    Task<> ShowStaminaLackPopup();
    Task<> ShowBadStage();
    /// The result of a won play couldn't be told to the game server. True to try it once more.
    Task<bool> ShowReportFailedPopup();

    Task<PuzzleLoopStartPopup::Answer> OpenLoopWindow();
    /// True to stop the loop.
    Task<bool> OpenLoopCancelWindow();
    Task<> OpenLoopFinishWindow(LoopFinishType type);
    Task<> OpenLoopResultWindow(const engine::List<engine::Shared<PuzzleRewardDropInfo>>& drops);

private:
    /// A question that a tick answers for good.
    struct Habit
    {
        std::string_view key;
        PuzzleCheckBoxPopup::Info info;
    };
    /// The play is held up until the result goes.
    auto HoldOpen()
    {
        ++openWindows;
        return engine::Finally([self = Ref(this)] {
            if (self)
                --self->openWindows;
        });
    }
    Task<bool> Ask(Habit habit);
    Task<bool> Ask(PuzzleQuestionPopUp::Texts texts);
    Task<bool> Ask(PuzzleQuestionPopUp::PlainTexts texts);
    Task<> ShowGimmicks(bool setShowOnStart);
    void ShowSkillPopup();
    Task<PauseChoice> LetChoose(PuzzleMenuPopup& menu);
    Task<> AskAndChoose(engine::CompletionSource<PauseChoice> choice, PauseChoice value, Habit question);

    Inject<IStageUtil> stageUtil;
    Inject<ITable> table;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<PopUpContainer> popUpContainer;
    Ref<Play> play;
    Ref<PuzzleMenuPopup> pauseMenu;
    PuzzleMenuButtonCondition buttonCondition;
    std::vector<std::uint32_t> additionalTutoralIds; ///< What explains the leader's special skill.
    int openWindows = 0;
};

} // namespace k7n::Puzzle
