/*
 * Runs a tutorial message from opening to end: the window unfolds, the text fades in after it, and
 * the awaiting caller goes on once the popup has been closed or the token cancelled. Both ends
 * meet in utc, the completion source that OpenAndWaitClose waits on.
 */
#include "game/title/TutorialExplainPopUp.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Window.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"

namespace k7n::Tutorial {

using engine::Tweens;

REGISTER_COMPONENT(TutorialExplainPopUp, PopUpBase, text, contentCanvasGroup, windowTransform)

Task<> TutorialExplainPopUp::OpenAndWaitClose(int textId, CancellationToken token)
{
    const auto end = token.Register([this] { utc.TrySetResult(); });
    SetText(textId);
    // Touches go through to the curtain, so that a tap anywhere leads on.
    mainWindow->GetNode().Get<engine::CanvasGroup>()->SetBlocksRaycasts(false);
    // Flat and transparent first, since OpenAnimation only grows the height from 0 to 1 and then
    // fades the content in.
    windowTransform->SetScale({1, 0});
    contentCanvasGroup->SetAlpha(0);
    OpenAnimation().Forget();
    co_await utc.GetTask();
    // Cancelling completes utc as well, so this check is what tells it from a tap: the caller gets
    // an exception instead of a normal return.
    token.ThrowIfCancellationRequested();
}

void TutorialExplainPopUp::SetText(int textId)
{
    textUtil->SetLabelText(text, textId);
}

Task<> TutorialExplainPopUp::OpenAnimation()
{
    OpenWindow().Forget();
    Tweens::Scale(windowTransform, {1, 1}, WindowAnimationTime).SetEase(engine::Ease::OutCubic);
    co_await engine::Delay(WaitTimeBeforeFadeContent, DestroyToken());
    co_await Tweens::Fade(contentCanvasGroup, 1, ContentFadeInTime).Wait();
}

void TutorialExplainPopUp::CurtainCallBack()
{
    CloseAnimation().Forget();
}

Task<> TutorialExplainPopUp::CloseAnimation()
{
    if (co_await Leave())
        utc.TrySetResult();
}

Task<> TutorialExplainPopUp::BeforeLeaving()
{
    curtain->clickSE = CommonSE::None;
    return Tweens::Fade(contentCanvasGroup, 0, ContentFadeOutTime).Wait();
}

} // namespace k7n::Tutorial
