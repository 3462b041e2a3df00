/*
 * Plays one step of a guided tutorial by running its commands one after another. PlayStartTutorial
 * resets the curtains and then awaits what Run returns for each command: an empty task if the
 * command acts at once, a waiting one for taps, delays, animations or the screen's own logic. The
 * curtain's taps and the screen's report of completion only set flags, which the waiting
 * coroutines look at. The waits share one cancellation source, and Init has to run first, as it
 * connects the curtains.
 */
#include "game/title/GuidedTutorialController.h"

#include "client/frame/AssetNames.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TextWidgets.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "game/title/GuidedTutorialControls.h"
#include "game/title/TutorialExplainPopUp.h"

namespace k7n {

using engine::Node;

REGISTER_COMPONENT(GuidedTutorialController, engine::Component, canvas, tutorialCommands, raycastCurtain,
                   userTapCurtain, subButtons)

/// As long as it lives, no finger drags or scrolls anything.
class GuidedTutorialController::NoDrag
{
public:
    // A drag now starts only after 10000 pixels of movement instead of 10, farther than a finger
    // gets on a screen.
    NoDrag() { engine::Input::Get().SetDragThreshold(IgnoreDragPixelThreshold); }
    NoDrag(const NoDrag&) = delete;
    NoDrag& operator=(const NoDrag&) = delete;
    ~NoDrag()
    {
        // The coroutine that holds this may be torn down after the input system has gone.
        if (engine::Input::Exists())
            engine::Input::Get().SetDragThreshold(InitPixelDragThreshold);
    }
};

void GuidedTutorialController::Init()
{
    for (const auto* texts : GetNode().AllInChildren<MstTextLabelList>(true))
        texts->SetText(textUtil.Get());
    if (!canvas)
        canvas = Get<engine::Canvas>();
    canvas->SetOverrideSorting(true);
    canvas->SetSorting("Tutorial", canvas->SortingOrder());
    raycastCurtain->Init();
    userTapCurtain->OnClick.Add({this, [this] { userTapped = true; }});
}

Task<> GuidedTutorialController::PlayStartTutorial(CancellationToken token, Action endCallback, Screen screen)
{
    // Either the caller's token or the end of this node stops the waits below.
    cts = engine::CancellationSource::Linked({token, DestroyToken()});
    SetSubButtonsOnClick(screen.subButtonAction);
    for (const TutorialCommand& command : tutorialCommands) {
        // A highlight or tap curtain left by the previous command must not reach into the next
        // one.
        if (raycastCurtain && userTapCurtain) {
            raycastCurtain->SetTapTarget(nullptr);
            userTapCurtain->GetNode().SetActive(false);
        }
        co_await Run(command, endCallback, screen);
    }
    if (!IsDestroyed()) // The next step, or the end of guided mode, may have done it.
        GetNode().Destroy();
    // The callback is a parameter of the coroutine and lives in its frame, so it can still be
    // called after the node is gone.
    if (endCallback)
        endCallback();
}

// Not a coroutine itself: it starts the command and hands back its task, or an empty one if the
// work is already done.
Task<> GuidedTutorialController::Run(const TutorialCommand& command, const Action& endCallback,
                                     const Screen& screen)
{
    using enum TutorialCommand::CommandType;
    const auto log = [](std::string_view name, const Node* node = nullptr) {
        engine::LogInfo("Tutorial Command:" + std::string(name) + (node ? "_" + node->Name() : ""));
    };
    // May be null for other commands, but Hide, Show and HideAllChildren rely on it, so a command
    // of these types must name one.
    Node* const object = command.HideAndShowObject.Get();
    switch (command.Type) {
    case WaitCurtainTap:
        log("WaitCautionTap");
        return raycastCurtain->WaitTapCurtain(cts.Token());
    case SetTapRangeAndWaitButton:
        log("SetTapRangeAndWaitButton", command.TapTarget.Get());
        return WaitForButton(command);
    case NextStepTutorial:
        log("NextStepTutorial");
        GuidedTutorialManager::Instance()->PlayNextStepTutorial(nullptr, endCallback);
        return {};
    case Hide:
        log("Hide", object);
        object->SetActive(false);
        return {};
    case Show:
        log("Show", object);
        object->SetActive(true);
        return {};
    case HideAllChildren:
        log("HideAllChildren", object);
        for (const auto& child : object->Children())
            child->SetActive(false);
        return {};
    case EndTutorialMode:
        log("EndTutorialMode");
        GuidedTutorialManager::Instance()->EndGuidedTutorialMode();
        return {};
    case WaitUserTapScreen:
        log("WaitUserTapScreen");
        return WaitForScreenTap(command.TapTarget.Get());
    case WaitMilliSeconds:
        return engine::Delay(command.IntValue, cts.Token());
    case OpenAndWaitCloseExplainPopUp:
        return OpenExplanation(command.IntValue, screen);
    case WaitAndActiveAnimatorEndAnimation:
        log("WaitAndActiveAnimatorEndAnimation");
        return WaitForAnimation(command.TargetAnimator.Get());
    case WaitExternalScriptIsCompleted:
        return WaitForScreenLogic();
    case PlayLocalSE:
        audio->PlaySE(Util::LocalSe, command.TargetLocalSEName);
        return {};
    }
    // A type that matches no enumerator ends up here and is skipped.
    return {};
}

/// Until the control is there and has come to rest, as screens bring their controls with them.
Task<bool> GuidedTutorialController::FindControl(GuidedTutorialTarget* control)
{
    constexpr double LongestSearch = 3;
    constexpr int FramesAtRest = 8;
    // The closure keeps the last position and a count of still frames between calls. If the
    // control stands at (5, 5) while place holds another value, rest is 0; eight more frames at
    // (5, 5) bring it to 8 and end the wait, and any movement sets it back to 0.
    const auto isAtRest = [control, place = engine::Vec2(), rest = 0]() mutable {
        const bool isThere = control->Find();
        const engine::Vec2 now = control->GetNode().WorldPosition();
        rest = isThere && now == std::exchange(place, now) ? rest + 1 : 0;
        return rest >= FramesAtRest;
    };
    co_await engine::WaitUntil(isAtRest, engine::Within(LongestSearch), cts.Token());
    // After the time limit, a control that is there but still moving counts as found.
    co_return control->Find();
}

Task<> GuidedTutorialController::WaitForButton(const TutorialCommand& command)
{
    const NoDrag noDrag;
    const CancellationToken token = cts.Token();
    // OpenExplanation may have turned it off.
    raycastCurtain->GetNode().SetActive(true);
    // A step that begins with a control is seen together with it.
    auto* look = GetNode().GetOrAdd<engine::CanvasGroup>();
    // Since command refers into the vector itself, its address tells whether it is the step's
    // first; only then is the step hidden until its control is found.
    if (&command == tutorialCommands.data())
        look->SetAlpha(0);
    auto* control = command.TapTarget->Get<GuidedTutorialTarget>();
    const bool isThere = !control || co_await FindControl(control);
    // Comes before the check, so that the step becomes visible even if the control is missing.
    engine::Tweens::Fade(look, 1, 0.15F);
    if (!isThere) { // Nobody is left behind because a screen has changed.
        engine::LogWarning("the guided tutorial finds no control for " + command.TapTarget->Name());
        co_return;
    }
    command.TapTarget->SetActive(true);
    raycastCurtain->SetTapTarget(command.TapTarget.Get());

    // Set before IgnoreLongTap starts, as its loop would otherwise end at once; setting it back to
    // false after the tap is what stops that loop.
    isButtonAwaited = true;
    IgnoreLongTap().Forget();
    co_await GuidedTutorialManager::Instance()->WaitTapTarget(*command.TapTarget, token);
    if (command.OnClickedTutorialButton == "OnClickedGachaTutorialButton")
        OnClickedGachaTutorialButton();
    else if (command.OnClickedTutorialButton == "OnClickedPuzzleEndButton")
        OnClickedPuzzleEndButton();
    isButtonAwaited = false;
    if (command.TapTarget) // Its step may be gone by now.
        command.TapTarget->SetActive(false);
}

/// A finger that rests on the highlighted control loses it before that becomes a long press: what the control
/// does when it is held is no part of the tutorial.
Task<> GuidedTutorialController::IgnoreLongTap()
{
    // With a press at 10.0 seconds, a finger still down at 10.3 has passed the limit of 0.25 and
    // loses its pointer. A finger that was down before the loop began is measured from 0, so it is
    // normally cut off at once.
    double pressTime = 0;
    while (isButtonAwaited) {
        const auto& touches = engine::Input::Get().Touches();
        const double now = engine::Loop::Get().UnscaledTime();
        if (!touches.empty() && touches.front().phase == engine::TouchPhase::Began)
            pressTime = now;
        else if (!touches.empty() && now - pressTime > LONG_PRESS_TIME)
            engine::Input::Get().CancelPointers();
        co_await engine::NextFrame(cts.Token());
    }
}

/// What is shown meanwhile can't be touched yet.
Task<> GuidedTutorialController::WaitForScreenTap(Node* shown)
{
    userTapCurtain->GetNode().SetActive(true);
    // The screen may still bring it in, but a tap leads on in any case.
    co_await engine::WaitUntil(
        [this, shown] { return userTapped || (shown && shown->Get<GuidedTutorialTarget>()->Find()); },
        cts.Token());
    // If the wait was fulfilled without a tap, it was through Find, so shown isn't null here.
    if (!userTapped) {
        shown->SetActive(true);
        raycastCurtain->SetTapTarget(shown);
    }
    co_await engine::WaitUntil([this] { return userTapped; }, cts.Token());
    PlaySE(CommonSE::Select);
    userTapped = false;
    if (shown)
        shown->SetActive(false);
}

Task<> GuidedTutorialController::WaitForAnimation(engine::Animator* animator)
{
    animator->GetNode().SetActive(true);
    // One full pass counts as the end. The value can step past 1 between two frames, so the test
    // is not for equality.
    co_await engine::WaitUntil([animator] { return animator->Current().normalisedTime >= 1; }, cts.Token());
    animator->GetNode().SetActive(false);
}

Task<> GuidedTutorialController::WaitForScreenLogic()
{
    // A completion reported before this command began doesn't count; SetExternalScriptIsCompleted
    // has to be called during the wait.
    externalScriptIsCompleted = false;
    co_await engine::WaitUntil([this] { return externalScriptIsCompleted; }, cts.Token());
    externalScriptIsCompleted = false;
}

Task<> GuidedTutorialController::OpenExplanation(int textId, const Screen& screen)
{
    // Without a container the command is skipped and the next one runs, so the tutorial goes on.
    if (!screen.popUpContainer) {
        engine::LogWarning("the screen has no place for the explanation " + std::to_string(textId));
        return {};
    }
    // The curtain would take the touches meant for the pop-up; WaitForButton turns it on again.
    raycastCurtain->GetNode().SetActive(false);
    auto* popUp = screen.popUpContainer->CreatePopup<Tutorial::TutorialExplainPopUp>();
    return popUp->OpenAndWaitClose(textId, cts.Token());
}

void GuidedTutorialController::SetSubButtonsOnClick(const Action& onClick)
{
    if (!onClick)
        return;
    for (const auto& button : subButtons)
        button->OnClick.Add({this, onClick});
}

void GuidedTutorialController::OnClickedGachaTutorialButton()
{
    // The progress is reported below whether or not such a screen is found.
    if (auto* gacha = sceneLoader->FindScreen<Gacha::ITutorialGacha>())
        gacha->TutorialGachaRun();
    tutorialUtil->PosTutorialProgressCheckAPI(TutorialProgressCode::ThreeConsecutiveGacha,
                                              TutorialProgress::GachaTutorialClear);
}

void GuidedTutorialController::OnClickedPuzzleEndButton()
{
    // The callback holds the tutorial service instead of this, because the step is destroyed once
    // its commands are done, perhaps before the transition ends.
    sceneLoaderManager->OpenTargetSceneWithAdditiveTransition(
        Lasting([tutorial = tutorialUtil.Get()] { tutorial->PlayPrologueD(); }));
}

} // namespace k7n
