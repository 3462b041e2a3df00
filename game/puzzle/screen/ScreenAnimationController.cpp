/*
 * Puts up the large words as instances of templates and takes them away again. Show makes a word
 * and plays its state, Hide fades and destroys it; the coroutines join the two with delays or
 * conditions, while the lasting words keep a Ref between their two calls. The flag
 * particularAnimationIsPlaying is shared by the high score and the word for a turn, so that one
 * waits for the other. Waits are bound to DestroyToken, and Init must have set play and hud before
 * the rest is called.
 */
#include "game/puzzle/screen/ScreenAnimationController.h"

#include "client/frame/GradientUtil.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/PuzzleHud.h"

#include <algorithm>
#include <array>

namespace k7n::Puzzle {

REGISTER_COMPONENT(ScreenAnimationController, engine::Component)

namespace {

constexpr float ReadySeconds = 2; ///< Of the animation at its own speed.
constexpr int StartMs = 1500;
constexpr int ParticularMs = 1000; ///< For so long, an animation has the player's eyes for itself.
constexpr int FinishMs = 2000;
constexpr int FailureMs = 4000;

} // namespace

void ScreenAnimationController::Init(Play* newPlay, PuzzleHud* newHud)
{
    play = newPlay;
    hud = newHud;
}

ScreenAnimationController::Shown ScreenAnimationController::Show(std::string_view animation)
{
    using enum GradientType;
    constexpr std::array Gradients{AllAttributes, Sun, Moon, Star};
    engine::Node* node = engine::Instantiate(animation, &GetNode());
    // An attribute below All counts as All, so that the index can't be negative.
    const auto attribute = static_cast<std::size_t>(std::max(play->attribute, CardAttributeCode::All));
    const engine::Color color = GradientUtil::GetTwoColorsGradient(Gradients[attribute])->LeftColor;
    // Not every template needs a light. Its colour starts fully transparent.
    if (auto* light = node->Find("Light"))
        light->Get<engine::Graphic>()->SetColor(color.WithAlpha(0));
    auto* animator = node->Get<engine::Animator>();
    animator->Play(animation);
    return animator;
}

void ScreenAnimationController::Hide(const Shown& shown)
{
    constexpr float FadeSeconds = 0.12F;
    // The node is destroyed only once the fade is over or killed. By then something else may have
    // destroyed it, so the callback holds a Ref and checks it.
    if (shown)
        engine::Tweens::Fade(shown->Get<engine::CanvasGroup>(), 0, FadeSeconds)
            .OnKill([node = Ref(&shown->GetNode())] {
                if (node)
                    node->Destroy();
            });
}

Task<> ScreenAnimationController::ShowFor(std::string_view animation, int milliseconds)
{
    const Shown shown = Show(animation);
    co_await engine::Delay(milliseconds, DestroyToken());
    Hide(shown);
}

Task<> ScreenAnimationController::PlayReadyAnimation(float animationSpan)
{
    const Shown ready = Show("puzzleReady");
    // The span sets the speed: 4 seconds play it at half speed. Spans under 0.5 count as 0.5,
    // which keeps the speed at 4 or less and avoids a division by zero.
    ready->SetSpeed(ReadySeconds / std::max(animationSpan, 0.5F));
    // Waits for the end too, or a play that never started would leave the word standing.
    co_await engine::WaitUntil([this] { return play->session->isPlaying || play->session->isFinished; },
                               DestroyToken());
    Hide(ready);
    if (play->session->isFinished)
        co_return; // Given up before it began.
    if (play->session->IsFever)
        co_return; // Its own word is there instead.
    startAnimation = Show("puzzleStart");
    co_await engine::Delay(StartMs, DestroyToken());
    Hide(startAnimation);
}

void ScreenAnimationController::HideStart()
{
    // Destroyed at once, without the fade. PlayReadyAnimation may still be waiting to hide it,
    // which is why Hide accepts an empty Ref.
    if (startAnimation)
        startAnimation->GetNode().Destroy();
}

// What takes turns

Task<> ScreenAnimationController::WaitForStage()
{
    return engine::WaitUntil(
        [this] { return !particularAnimationIsPlaying && !hud->SpSkillAnimationIsPlaying; }, DestroyToken());
}

Task<> ScreenAnimationController::PlayHighScoreAnimation()
{
    co_await WaitForStage();
    particularAnimationIsPlaying = true;
    play->screen->PlayPuzzleSE("highscore");
    const Shown shown = Show("puzzleHighScore");
    co_await engine::Delay(ParticularMs, DestroyToken());
    // The stage is free after the first second, though this word stays for another one; a word for
    // a turn may already come up beside it.
    particularAnimationIsPlaying = false;
    co_await engine::Delay(ParticularMs, DestroyToken());
    Hide(shown);
}

Task<> ScreenAnimationController::ShowSessionResultWord(PuzzleVoiceType word)
{
    // Looks at the flag alone, not at the skill animation as WaitForStage does.
    co_await engine::WaitUntil([this] { return !particularAnimationIsPlaying; }, DestroyToken());
    particularAnimationIsPlaying = true;
    hud->ShowSessionResultWord(word);
    co_await engine::Delay(ParticularMs, DestroyToken());
    particularAnimationIsPlaying = false;
}

Task<> ScreenAnimationController::PlayFinishAnimation()
{
    co_await engine::Delay(ParticularMs, DestroyToken());
    co_await WaitForStage();
    play->screen->PlayPuzzleSE("stage_clear");
    // Not awaited: the caller goes on as soon as the word is up, and the word leaves by itself
    // after its two seconds.
    ShowFor("puzzleClear", FinishMs).Forget();
}

Task<> ScreenAnimationController::PlayFailureAnimation()
{
    play->screen->PlayPuzzleSE("gameover");
    // Nothing hides this one; it stays as long as the controller's node.
    Show("puzzleGameOver");
    co_await engine::Delay(FailureMs, DestroyToken());
}

// What lasts

void ScreenAnimationController::PlayShuffleAnimation()
{
    // A word from an earlier call must go first, for the assignment below drops the only Ref to
    // it. The same holds for the next two methods.
    Hide(shuffleAnimation);
    shuffleAnimation = Show("puzzleShuffle");
    play->screen->PlayPuzzleSE("no_more_move");
}

void ScreenAnimationController::PlayPreCameraMoveAnimation()
{
    Hide(cameraMoveAnimation);
    cameraMoveAnimation = Show("puzzleNextPhase");
}

void ScreenAnimationController::PlayFeverAnimation()
{
    Hide(feverAnimation);
    feverAnimation = Show("puzzleFever");
}

} // namespace k7n::Puzzle
