/*
 * Draws the play and passes on what the player touches. The model calls in for each step and
 * awaits the returned tasks where the play has to wait for a motion. Touches go the other way,
 * through the Action delegates that the presenter sets. Between calls the view remembers which set
 * of fever displays is up and how many ticks the ring has, and later motions depend on both. The
 * loop switch is shown as changed only after a menu has confirmed it and the model has called
 * ShowSwitches.
 */
#include "game/spin/SpinSceneView.h"

#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "game/spin/SpinPlayMenus.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <cmath>

namespace k7n::Spin {

using engine::Tweens;

REGISTER_COMPONENT(ReelStopArea)
REGISTER_COMPONENT(SpinSceneView, SpinScreen, popUpContainer, uiCanvasFadeController, playButton, autoToggle,
                   speedUpToggle, loopToggle, pauseButton, usualTurnFeverGaugeUi, feverTurnFeverGaugeUi,
                   usualTurnText, feverTurnText, feverGaugeImageOutFever, feverGaugeImageInFever, ticks,
                   itemCountText, dropItemIcon, reelController, bgPatterns, bgOnScreenPatterns,
                   spinTapAnimators, spinHitFrameAnimator, hitEffect, hitREffect, hitSREffect, charaCutInR,
                   charaCutInSR, spinMiniCharaDirectingPlayer, snapButton, snapGauge, scopes, scopeImageList,
                   bgOnScreenCanvasGroup, spinTransitionCurtain, spinFeverAnimator,
                   spinFeverContinuesAnimator, spinFeverFinishAnimator, spinFeverFrameAnimator, feverFrame)

void SpinSceneView::PlaySE(std::string_view cue) const
{
    audio->PlaySE(ISpinUtil::SpinSeCueSheetName, cue);
}

// The start.

void SpinSceneView::Initialize()
{
    popUpContainer->InjectContainer(*GetScene()->GetContainer());
    feverFrame->SetMaterial(engine::Material::Make("K7N/SpinFever"));
    spinMiniCharaDirectingPlayer->Init();
    SetFeverUi(false);
    HideFilmAtBeforeGame();
}

void SpinSceneView::AfterBind()
{
    // The lambda looks the delegate up at the moment of the touch, so it need not be set yet when
    // this runs.
    playButton->onTouch = Bind(this, [this] { SwitchIsPlayReelAction(); });
    autoToggle->Onclick = Bind(this, &SpinSceneView::OnClickAutoToggle);
    loopToggle->Onclick = Bind(this, &SpinSceneView::OnClickLoopToggle);
    speedUpToggle->Onclick = Bind(this, [this](bool isOn) { OnSaveSpeedUpStateAction(isOn); });
    pauseButton->OnClick.Set(Bind(this, &SpinSceneView::OpenSpinPauseMenu));
    snapButton->OnClick.Set(Bind(this, [this] {
        PlaySE(ISpinUtil::SpinSeCameraTap);
        TakeSnapAction();
    }));
    spinMiniCharaDirectingPlayer->OnOpenDirectingPlayerAction =
        Bind(this, &SpinSceneView::OnOpenMiniCharaDirecting);
    spinMiniCharaDirectingPlayer->OnStartEffectAction = Bind(this, [this] { SetSnapButtonEnable(false); });
    // Hidden until ShowUiCanvasFadeAnimation brings it in after the start.
    HideUiCanvas();
}

// The returned task covers the cut-in alone. The fade of the canvas runs beside it and is not
// awaited.
Task<> SpinSceneView::ShowSpinStartMotions()
{
    PlaySE(ISpinUtil::SpinSeStart);
    ShowUiCanvasFadeAnimation().Forget();
    return popUpContainer->CreatePopup<SpinCutInPopUp>({.IsBlackCurtain = false})
        ->PlayCutIn(SpinCutInType::SpinStart);
}

Task<> SpinSceneView::ShowUiCanvasFadeAnimation()
{
    // Waits 1.2 seconds. The token ends the wait with the view, so the lines below don't reach for
    // nodes that are gone.
    co_await engine::Delay(1200, DestroyToken());
    SetMenuButtonEnable(true);
    uiCanvasFadeController->GetNode().SetActive(true);
    co_await uiCanvasFadeController->Show();
}

Task<> SpinSceneView::ShowFinishCutIn()
{
    // Switched off first, so that the player can't open the give-up menu while the play is being
    // finished and reported.
    SetMenuButtonEnable(false);
    PlaySE(ISpinUtil::SpinSeFinish);
    return popUpContainer->CreatePopup<SpinCutInPopUp>({.IsBlackCurtain = false})
        ->PlayCutIn(SpinCutInType::SpinFinish);
}

void SpinSceneView::HideUiCanvas()
{
    uiCanvasFadeController->GetNode().SetActive(false);
}

// With true the curtain closes and the screen behind it is cleared; with false it opens and is
// then put away. The menu buttons work only while it is not closed.
Task<> SpinSceneView::ShowTransitionCurtain(bool isShow)
{
    SetMenuButtonEnable(!isShow);
    spinTransitionCurtain->SetBool("CloseTransition", !isShow);
    if (!isShow) {
        co_await spinTransitionCurtain->WaitForState("spin_transition_end", 0, DestroyToken());
        spinTransitionCurtain->GetNode().SetActive(false);
        co_return;
    }
    spinTransitionCurtain->GetNode().SetActive(true);
    co_await spinTransitionCurtain->PlayToEnd("spin_transition_start", 0, DestroyToken());
    // The closing motion has ended, so the player doesn't see the screen being cleared.
    CloseMiniCharaDirecting();
    HideFilmAtBeforeGame();
    HideUiCanvas();
    spinFeverFrameAnimator->GetNode().SetActive(false);
}

// The numbers.

void SpinSceneView::InitTurnText(int turn)
{
    // Both texts are set, so the number is right whichever of them SetFeverUi shows next.
    usualTurnText->SetText(std::to_string(turn));
    feverTurnText->SetText(std::to_string(turn));
}

Task<> SpinSceneView::SetTurnText(int turn)
{
    InitTurnText(turn);
    engine::Node* text = &(isFeverShown ? feverTurnText : usualTurnText)->GetNode();
    // A beat still running is ended first, or two would pull at the same scale. The new one grows
    // to 1.2 and back in 0.2 seconds, which the caller can await.
    Tweens::Kill(text);
    engine::Sequence beat;
    beat.Append(Tweens::Scale(text, 1.2F, 0.1F).SetEase(engine::Ease::Linear));
    beat.Append(Tweens::Scale(text, 1, 0.1F).SetEase(engine::Ease::Linear));
    return beat.Wait();
}

void SpinSceneView::InitDropItemCountText(int count)
{
    itemCountText->SetText(std::to_string(count));
}

void SpinSceneView::SetDropItemCountText(int count)
{
    InitDropItemCountText(count);
    // The icon tilts to -10, to 10 and back to 0 in a quarter of a second. Nobody waits for it.
    Tweens::Kill(dropItemIcon);
    engine::Sequence wiggle;
    wiggle.Append(Tweens::Rotate(dropItemIcon, 0, 0, -10, 0.1F));
    wiggle.Append(Tweens::Rotate(dropItemIcon, 0, 0, 10, 0.1F));
    wiggle.Append(Tweens::Rotate(dropItemIcon, 0, 0, 0, 0.05F));
}

// The fever.

void SpinSceneView::SetFeverUi(bool isFever)
{
    // SetTurnText reads this to choose which of the two numbers beats.
    isFeverShown = isFever;
    usualTurnFeverGaugeUi->SetActive(!isFever);
    feverTurnFeverGaugeUi->SetActive(isFever);
    // A fever that has just ended lets its frame go out by itself.
    if (isFever) {
        spinFeverFrameAnimator->SetBool("IsFeverFinish", false);
        spinFeverFrameAnimator->GetNode().SetActive(true);
    }
}

void SpinSceneView::UpdateFeverGaugeOutFever(int gauge, int maxGauge, bool isAnimation)
{
    // A gauge of 30 out of 120 fills a quarter of the ring; one above the maximum shows it full.
    const float part = std::clamp(static_cast<float>(gauge) / static_cast<float>(maxGauge), 0.0F, 1.0F);
    Tweens::Kill(feverGaugeImageOutFever.Get());
    Tweens::Fill(feverGaugeImageOutFever, part, isAnimation ? 0.3F : 0);
}

void SpinSceneView::UpdateFeverGaugeInFever(int remaining, int max, bool isAnimation, float speed)
{
    // The ticks are brought up to date here because RefillFeverGauge later reads the size of the
    // block from their number.
    ShowTicks(max);
    Tweens::Kill(feverGaugeImageInFever.Get());
    // With 3 of 5 turns left the ring is filled to 0.6. The lower bound of 1 avoids a division by
    // zero when there is no block.
    Tweens::Fill(feverGaugeImageInFever, static_cast<float>(remaining) / static_cast<float>(std::max(max, 1)),
                 isAnimation ? 0.2F / speed : 0);
}

/// The ring is divided into turns.
void SpinSceneView::ShowTicks(int count)
{
    if (static_cast<int>(ticks->Children().size()) == count)
        return;
    ticks->DestroyChildren();
    // Five turns put ticks at 0, -72, -144, -216 and -288 degrees. With a count of zero the loop
    // places none.
    for (int i = 0; i < count; ++i)
        engine::Instantiate("spinTick", ticks)
            ->SetAngle(-360.0F * static_cast<float>(i) / static_cast<float>(count));
}

// The parameters are taken by value because the coroutine still needs them after its caller has
// returned. The node is active only while the state plays.
Task<> SpinSceneView::PlayCutInAnimator(Ref<engine::Animator> animator, std::string state)
{
    animator->GetNode().SetActive(true);
    co_await animator->PlayToEnd(state);
    animator->GetNode().SetActive(false);
}

Task<> SpinSceneView::ShowFeverStartCutIn()
{
    SetFeverUi(true);
    PlaySE(ISpinUtil::SpinSeFever);
    return PlayCutInAnimator(spinFeverAnimator, "spin_fever");
}

Task<> SpinSceneView::ShowFeverContinuesCutIn(float speed)
{
    // Runs beside the cut-in. After 0.2 seconds the ring fills from empty to the whole block, in
    // another 0.2 seconds at speed 1 or about 0.13 at speed 1.5.
    RefillFeverGauge(speed).Forget();
    PlaySE(ISpinUtil::SpinSeFeverContinues);
    return PlayCutInAnimator(spinFeverContinuesAnimator, "spin_fever_continues");
}

Task<> SpinSceneView::RefillFeverGauge(float speed)
{
    co_await engine::Delay(200, DestroyToken());
    const int block = static_cast<int>(ticks->Children().size());
    UpdateFeverGaugeInFever(block, block, true, speed);
}

// Lets the frame go out during the cut-in and switches it off afterwards. The other fever displays
// stay until the next OnTurnStart, so the turn number still beats in the fever text.
Task<> SpinSceneView::ShowFeverFinishCutIn()
{
    spinFeverFrameAnimator->SetBool("IsFeverFinish", true);
    co_await PlayCutInAnimator(spinFeverFinishAnimator, "spin_fever_finish");
    spinFeverFrameAnimator->GetNode().SetActive(false);
}

// Switches and menus.

void SpinSceneView::ShowSwitches(bool isAuto, bool isLoop, bool isSpeedUp)
{
    autoToggle->SetIsOn(isAuto);
    loopToggle->SetIsOn(isLoop);
    speedUpToggle->SetIsOn(isSpeedUp);
    // All that are on pulse in step.
    for (const auto& toggle : {autoToggle, loopToggle, speedUpToggle}) {
        // The starting point is the fraction of the current second: at a time of 12.3 each
        // animation starts at 0.3, whenever its switch was turned on.
        if (auto* animator = toggle->GetInChildren<engine::Animator>(true))
            animator->Play("spin_button", 0, static_cast<float>(std::fmod(engine::Loop::Get().Time(), 1.0)));
    }
}

void SpinSceneView::SetInteractablePlayButton(bool isInteractable)
{
    // The whole node goes on or off, so while it is off no touch reaches onTouch.
    playButton->GetNode().SetActive(isInteractable);
}

// The speed switch is not among these and stays as it is.
void SpinSceneView::SetMenuButtonEnable(bool isEnabled)
{
    autoToggle->SetInteractable(isEnabled);
    loopToggle->SetInteractable(isEnabled);
    pauseButton->SetInteractable(isEnabled);
}

void SpinSceneView::OnClickAutoToggle(bool isOn)
{
    // Plays in a row stop by themselves already.
    if (loopToggle->IsOn())
        return autoToggle->SetIsOn(false);
    SetIsAutoAction(isOn);
}

void SpinSceneView::OnClickLoopToggle(bool isOn)
{
    loopToggle->SetIsOn(!isOn); // Until the player has confirmed it.
    // isOn is the state the player asked for, not the one shown now, so it chooses between the
    // menu that starts a row and the one that ends it.
    isOn ? OpenSpinLoopStartMenu() : OpenSpinLoopFinishMenu();
}

/// What every menu ends with; the clock goes on by itself.
Delegate<void()> SpinSceneView::GoOn()
{
    // The sounds are paused by the call itself, and the returned delegate lets them play again.
    // Call this only when a menu is being opened, and have that menu run the delegate when it
    // closes.
    spinMiniCharaDirectingPlayer->PauseSe(true);
    return Bind(this, [this] { spinMiniCharaDirectingPlayer->PauseSe(false); });
}

void SpinSceneView::OpenSpinPauseMenu()
{
    // Kept in a field because OpenSpinGiveUpMenu has to close this menu later, from a callback.
    pauseMenu = popUpContainer->CreatePopup<SpinPauseMenu>({.IsSpin = true});
    pauseMenu->Init(Bind(this, &SpinSceneView::OpenSpinGiveUpMenu), GoOn());
}

void SpinSceneView::OpenSpinGiveUpMenu()
{
    // What follows a successful give-up: the pause menu closes, then the results of the row are
    // shown if there are any, and the select scene comes last.
    const auto leave = [this] {
        pauseMenu->End(Bind(this, [this] { LoadSpinLoopResultSceneAction(OpenSpinSelectSceneAction); }));
    };
    popUpContainer->CreatePopup<SpinGiveUpMenu>({.IsSpin = true})
        ->Init(SpinGiveUpAPIAction, Bind(this, leave));
}

void SpinSceneView::OpenSpinLoopStartMenu()
{
    popUpContainer->CreatePopup<SpinLoopStartMenu>({.IsSpin = true})
        ->Init(Bind(this, [this] { SetIsLoopAction(true); }), GoOn());
}

void SpinSceneView::OpenSpinLoopFinishMenu()
{
    popUpContainer->CreatePopup<SpinLoopFinishMenu>({.IsSpin = true})
        ->Init(Bind(this, [this] { SetIsLoopAction(false); }), LoadSpinLoopResultSceneAction, GoOn());
}

// True makes SpinClearAPI send its report again; false leads to LeaveUnreported.
Task<bool> SpinSceneView::AskToReportAgain()
{
    return popUpContainer->CreatePopup<SpinReportFailedMenu>()->Ask();
}

} // namespace k7n::Spin
