#pragma once

#include "client/frame/SingletonComponent.h"
#include "client/frame/services/TutorialUtil.h"

#include <functional>
#include <string>
#include <vector>

namespace k7n {

class GuidedTutorialController;

/// Plays guided tutorials: sequences of steps that may go on over several screens. One step plays at a time.
class GuidedTutorialManager : public SingletonComponent<GuidedTutorialManager>
{
    COMPONENT(GuidedTutorialManager)

public:
    using Action = Delegate<void()>;
    using State = GuidedTutorialState;

    /// What a step has of the screen on which it plays.
    struct Screen
    {
        engine::Node* parent = nullptr; ///< None: the first canvas there is.
        Action subButtonAction = {};    ///< For the extra buttons of the step.
        PopUpContainer* popUpContainer = nullptr;
    };

    /// Starts a sequence. Nothing happens unless guided mode is on.
    void PlayTutorial(const std::vector<State>& playStateList, const Screen& screen, Action endCallback = {});
    /// Goes on with the sequence; on the screen where it began, unless there is another one.
    void PlayNextStepTutorial(engine::Node* parent, Action endCallback = {});
    void EndGuidedTutorialMode();

    /// Ends with the next tap on the control that the step highlights, or when no tap can help there.
    Task<> WaitTapTarget(engine::Node& target, CancellationToken token);
    void SetIsMainButtonTapped(bool isTapped) { isMainButtonTapped = isTapped; }
    /// For a step that waits until the screen's own logic is done.
    void SetExternalScriptIsCompleted();

    bool GetIsPlayingTutorialMode() const { return isPlayingGuidedTutorialMode; }
    void SetIsPlayingGuidedTutorialMode(bool isPlaying) { isPlayingGuidedTutorialMode = isPlaying; }
    /// While it is on, nothing starts.
    bool GetIsDebugMode() const { return isDebugMode; }
    void SetIsDebugMode(bool isDebug) { isDebugMode = isDebug; }

private:
    /// A step and the name of its template. Steps that play several times in one sequence stand here as
    /// often.
    struct StepTemplate
    {
        GuidedTutorialState state{};
        std::string name;
        FIELDS(state, name)
    };
    std::vector<std::string> GetCurrentTutorialTemplateList(const std::vector<State>& playStateList) const;
    void PlayFirst(const Screen& screen, Action endCallback);

    std::vector<StepTemplate> playTutorialObjectTemplates;
    bool isMainButtonTapped = false;
    bool isPlayingGuidedTutorialMode = false;
    bool isDebugMode = false;
    std::vector<std::string> currentTutorialTemplateList; ///< Still to play.
    Ref<engine::Node> currentTutorialParent;
    Ref<GuidedTutorialController> currentGuidedTutorialController;
    engine::CancellationSource cts; ///< Ends the waits of the step that plays.
};

} // namespace k7n
