/*
 * Fades in the title in a fixed order: background, logo together with the voice, then the prompt
 * to tap. The first fades run on beside the delays, but the last is awaited, so the animation's
 * task ends when the prompt is fully visible. A separate component enlarges its node on some
 * display shapes.
 */
#include "client/frame/UtilDevice.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "game/title/TitleScene.h"

namespace k7n {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(TitleAnimationController, engine::Component, backgroundCanvasGroup, titleLogoCanvasGroup,
                   tapToStartCanvasGroup, StartBackGroundScale)
REGISTER_COMPONENT(TitleParticleScaler)

Task<> TitleAnimationController::PlayTitleAnimation(Delegate<Task<>()> playVoice)
{
    // Ends the waits when the component is destroyed, so no later step touches its groups.
    const CancellationToken token = DestroyToken();
    // The fades only name their goal of 1, so the groups have to start from 0.
    InitAlpha();
    engine::Node& background = backgroundCanvasGroup->GetNode();
    background.SetScale(StartBackGroundScale);
    Tweens::Scale(&background, 1, BackgroundScaleDuration).SetEase(Ease::OutCubic);
    Tweens::Fade(backgroundCanvasGroup, 1, BackgroundFadeDuration).SetEase(Ease::Linear);
    co_await engine::Delay(WaitMilliSecondsBeforeTitleLogoFadeIn, token);
    Tweens::Fade(titleLogoCanvasGroup, 1, TitleLogoFadeInDuration).SetEase(Ease::Linear);
    // Not awaited, so a long voice doesn't hold up the prompt.
    playVoice().Forget();
    co_await engine::Delay(WaitMilliSecondsBeforeTapToStartFadeIn, token);
    co_await Tweens::Fade(tapToStartCanvasGroup, 1, TapToStartFadeInDuration)
        .SetEase(Ease::Linear)
        .Wait(token);
}

void TitleAnimationController::InitAlpha()
{
    for (const auto& group : {backgroundCanvasGroup, titleLogoCanvasGroup, tapToStartCanvasGroup})
        group->SetAlpha(0);
}

void TitleAnimationController::SetTapToStartCanvasGroupAlpha(float alpha)
{
    tapToStartCanvasGroup->SetAlpha(alpha);
}

void TitleParticleScaler::Start()
{
    float scale = 1;
    // The shapes that keep scale 1 are listed instead of using a default, which lets a compiler
    // warn about an unhandled one.
    switch (Util::ShapeOf(engine::Renderer::Get().ScreenSize())) {
    case Util::DisplayShape::Large:
        scale = 1.2F;
        break;
    case Util::DisplayShape::SemiLarge:
        scale = 1.15F;
        break;
    case Util::DisplayShape::Long:
    case Util::DisplayShape::Long_21_9:
    case Util::DisplayShape::Ordinary:
        break;
    }
    GetNode().SetScale(scale);
}

} // namespace k7n
