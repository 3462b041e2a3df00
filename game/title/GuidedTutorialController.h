#pragma once

#include "engine/anim/Animator.h"
#include "game/title/GuidedTutorialManager.h"

#include <string>
#include <vector>

namespace engine {
class Canvas;
}

namespace k7n {

class AudioManager;
class GuidedTutorialRaycastCurtain;
class GuidedTutorialTarget;
class ISceneLoader;
class ITextUtil;
class MainButton;
class SceneLoaderManager;

/// One step of a guided tutorial: what lies over the screen, and the commands that run one after another.
class GuidedTutorialController : public engine::Component
{
    COMPONENT(GuidedTutorialController)

public:
    using Action = Delegate<void()>;
    using Screen = GuidedTutorialManager::Screen;

    struct TutorialCommand
    {
        enum class CommandType : std::int32_t
        {
            WaitCurtainTap = 0,
            SetTapRangeAndWaitButton = 1,
            NextStepTutorial = 2,
            Hide = 3,
            Show = 4,
            HideAllChildren = 5,
            EndTutorialMode = 6,
            WaitUserTapScreen = 7,
            WaitMilliSeconds = 8,
            OpenAndWaitCloseExplainPopUp = 9,
            WaitAndActiveAnimatorEndAnimation = 10,
            WaitExternalScriptIsCompleted = 11,
            PlayLocalSE = 12
        };
        CommandType Type{};
        engine::Optional<engine::Node> TapTarget;
        engine::Optional<engine::Node> HideAndShowObject;
        std::string OnClickedTutorialButton; ///< One of the step's own actions, by its name.
        int IntValue = 0;                    ///< Milliseconds, or the number of a text.
        engine::Optional<engine::Animator> TargetAnimator;
        std::string TargetLocalSEName;
        FIELDS(Type, TapTarget, HideAndShowObject, OnClickedTutorialButton, IntValue, TargetAnimator,
               TargetLocalSEName)
    };

    void Init();
    /// Runs the commands, then `endCallback`. A step that is cancelled ends quietly, without it.
    Task<> PlayStartTutorial(CancellationToken token, Action endCallback, Screen screen);
    void SetExternalScriptIsCompleted() { externalScriptIsCompleted = true; }

    /// Draws the three cards of the tutorial, in place of what the button does otherwise.
    void OnClickedGachaTutorialButton();
    /// Leaves for the story that follows the second puzzle.
    void OnClickedPuzzleEndButton();

private:
    static constexpr int IgnoreDragPixelThreshold = 10000;
    static constexpr int InitPixelDragThreshold = 10;
    static constexpr double LONG_PRESS_TIME = 0.25;
    class NoDrag;

    Task<> Run(const TutorialCommand& command, const Action& endCallback, const Screen& screen);
    Task<bool> FindControl(GuidedTutorialTarget* control);
    Task<> WaitForButton(const TutorialCommand& command);
    Task<> WaitForScreenTap(engine::Node* shown);
    Task<> WaitForAnimation(engine::Animator* animator);
    Task<> WaitForScreenLogic();
    Task<> OpenExplanation(int textId, const Screen& screen);
    Task<> IgnoreLongTap();
    void SetSubButtonsOnClick(const Action& onClick);

    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    engine::Optional<engine::Canvas> canvas;
    std::vector<TutorialCommand> tutorialCommands;
    Ref<GuidedTutorialRaycastCurtain> raycastCurtain;
    Ref<MainButton> userTapCurtain;
    std::vector<engine::Optional<MainButton>> subButtons;
    bool userTapped = false;
    bool isButtonAwaited = false;
    bool externalScriptIsCompleted = false;
    engine::CancellationSource cts;
};

} // namespace k7n
