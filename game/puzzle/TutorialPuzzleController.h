#pragma once

#include "client/frame/services/TutorialUtil.h"
#include "client/ui/PopUp.h"
#include "game/puzzle/rules/play/Play.h"

namespace k7n {
class AudioManager;
}

namespace k7n::Puzzle {

class ScorePanel;

/// Leads through the first puzzle: what it is about, then three tasks, each with an explanation before and
/// slides after it. The board stands still while something is explained.
class TutorialPuzzleController : public engine::Component
{
    COMPONENT(TutorialPuzzleController)

public:
    void Init(Play* newPlay) { play = newPlay; }
    Task<> WaitForReadInitialTutorialSlides();
    Task<> WaitForFirstDelete();
    Task<> WaitForReachCombos();
    Task<> WaitForFinishSpSkill();
    Task<> WaitLastTutorialSlide();

private:
    using State = GuidedTutorialState;
    Task<> PlayStep(State step, TutorialSlideCode slide = {});
    /// A step that asks for something ends once that is done; false when the play is over before that.
    Task<bool> PlayMission(State step, TutorialSlideCode slide, std::function<bool()> isDone);
    Task<> WaitOpenAndCloseTutorialSlide(TutorialSlideCode code, bool isWithSound);

    /// While something is being explained, nothing happens on the board.
    void Hold();
    void Release();
    /// As soon as a shuffle that runs is over, unless the explanation is over before.
    Task<> StopBoard();

    Inject<AudioManager> audio;
    engine::Inject<ITutorialUtil> tutorialUtil;
    Ref<Play> play;
    Ref<engine::Node> tutorialParent;
    Ref<PopUpContainer> popUpContainer;
    Ref<ScorePanel> scorePanel;
    Ref<PopUpBase> tutorialSlideView; ///< The slides that were opened last.
    int holds = 0;
};

} // namespace k7n::Puzzle
