/*
 * Runs the opening and closing of pop-ups. The window classes choose sound and movement, then hand
 * over to FadeIn or FadeOut in the base, which first complete the animation under way and then
 * start their own through Play. Play keeps that tween in `running`, by which Finish, IsLeaving and
 * Closing reach it later. ConfirmWin puts a question with two buttons on top of a MainWindow and
 * destroys itself once that has closed.
 */
#include "client/ui/Window.h"

#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"

namespace k7n {

using engine::Ease;
using engine::Sequence;
using engine::Tween;
using engine::Tweens;

COMPONENT_FIELDS(WindowBase, Component, windowObject)
REGISTER_COMPONENT(MainWindow, WindowBase, originalScale)
REGISTER_COMPONENT(FadeWindow, WindowBase)
REGISTER_COMPONENT(ConfirmWin, Component, win, detailsText, okBtn, cancelBtn)

// WindowBase

engine::CanvasGroup* WindowBase::CanvasGroup()
{
    if (!canvas)
        canvas = GetNode().GetOrAdd<engine::CanvasGroup>();
    return canvas;
}

engine::Node& WindowBase::WindowObject()
{
    return windowObject ? *windowObject : GetNode();
}

Tween WindowBase::Fade(float alpha, float seconds)
{
    return Tweens::Fade(CanvasGroup(), alpha, seconds);
}

Task<> WindowBase::Play(Tween tween)
{
    // Kept so that a later call can complete this animation, wait for it or add to its end.
    running = tween;
    tween.SetTarget(this).SetUnscaled(true);
    return tween.Wait();
}

bool WindowBase::IsLeaving(const Action& finishAction)
{
    const bool isClosed = !GetNode().IsActiveSelf();
    // Both are needed: isClosing stays true after the window has closed, and a running tween may
    // just as well be an opening one.
    const bool isOnItsWay = isClosing && running.IsActive();
    if (finishAction && isClosed)
        finishAction();
    else if (finishAction && isOnItsWay)
        running.OnComplete(finishAction);
    return isClosed || isOnItsWay;
}

Task<> WindowBase::FadeIn(Action finishAction)
{
    // Finish runs the finish action of the earlier animation, which may destroy this window. The
    // object must outlast that call so that IsDestroyed can still be asked.
    const engine::KeepAlive keep(this);
    Finish();
    if (IsDestroyed())
        return {};
    isClosing = false;
    // No input is taken until the fade has ended; the completion below gives it back before the
    // finish action runs.
    CanvasGroup()->SetInteractable(false);
    CanvasGroup()->SetAlpha(0);
    GetNode().SetActive(true);
    return Play(Fade(1, 0.2F).OnComplete([this, finishAction = std::move(finishAction)] {
        CanvasGroup()->SetInteractable(true);
        if (finishAction)
            finishAction();
    }));
}

Task<> WindowBase::FadeOut(const std::function<Tween()>& animation, Action finishAction)
{
    const engine::KeepAlive keep(this);
    // Read before Finish, which would take a running fade-in to its end. A window closed at an
    // alpha of 0.4 thus fades from 0.4 instead of jumping to 1 first.
    const float alpha = CanvasGroup()->Alpha();
    Finish();
    if (IsDestroyed())
        return {};
    isClosing = true;
    CanvasGroup()->SetAlpha(alpha);
    CanvasGroup()->SetInteractable(false);
    return Play(animation().OnComplete([this, finishAction = std::move(finishAction)] {
        // As the next opening expects it.
        GetNode().SetActive(false);
        // Set after the node is inactive, so the full opacity isn't seen. The finish action comes
        // last and finds the window ready to be opened again.
        CanvasGroup()->SetInteractable(true);
        CanvasGroup()->SetAlpha(1);
        if (finishAction)
            finishAction();
    }));
}

// MainWindow

void MainWindow::Open()
{
    Open({}, CommonSE::None).Forget();
}

Task<> MainWindow::Open(Action finishAction, CommonSE seType)
{
    PlaySE(seType);
    engine::LogInfo("Open(se: " + std::string(NameOf(seType)) + ")");
    WindowObject().SetScale(1);
    return FadeIn(std::move(finishAction));
}

void MainWindow::Close()
{
    Close({}, CommonSE::None).Forget();
}

Task<> MainWindow::Close(Action finishAction, CommonSE seType)
{
    // A second call starts no new animation and plays no sound; it waits for the one under way.
    if (IsLeaving(finishAction))
        return Closing();
    PlaySE(seType);
    engine::LogInfo("Close(se: " + std::string(NameOf(seType)) + ")");
    // FadeOut calls this only after it has completed the earlier animation, so the tweens aren't
    // made before that. The swelling takes 0.05 seconds; the shrinking and the fade then run side
    // by side for 0.15, which makes 0.2 in all.
    const auto shrink = [this] {
        Sequence away;
        away.Append(Tweens::Scale(&WindowObject(), 1.05F, 0.05F))
            .Append(Tweens::Scale(&WindowObject(), scaleStart, 0.15F).SetEase(Ease::InQuad))
            .Join(Fade(0, 0.15F));
        return away.OnComplete([this] { WindowObject().SetScale(originalScale); });
    };
    return FadeOut(shrink, std::move(finishAction));
}

// FadeWindow

void FadeWindow::Open()
{
    Open({}, CommonSE::Open).Forget();
}

Task<> FadeWindow::Open(Action finishAction, CommonSE /*seType*/)
{
    return FadeIn(std::move(finishAction));
}

void FadeWindow::Close()
{
    Close({}, CommonSE::Close).Forget();
}

Task<> FadeWindow::Close(Action finishAction, CommonSE /*seType*/)
{
    if (IsLeaving(finishAction))
        return Closing();
    return FadeOut([this] { return Fade(0, 0.1F); }, std::move(finishAction));
}

// ConfirmWin

void ConfirmWin::Open(std::string_view text, Delegate<void()> okCallback)
{
    win->GetNode().SetActive(false);
    detailsText->SetText(text);
    // The callback runs before the window begins to close. An empty one is allowed: the button
    // then only closes.
    okBtn->OnClick.Add({this, [this, okCallback = std::move(okCallback)] {
                            if (okCallback)
                                okCallback();
                            Close();
                        }});
    cancelBtn->OnClick.Add(Bind(this, &ConfirmWin::Close));
    win->Open();
}

void ConfirmWin::Close()
{
    // The node must live until the closing animation ends, so it is destroyed in the finish
    // action.
    win->Close(Bind(this, [this] { GetNode().Destroy(); }), CommonSE::None).Forget();
}

} // namespace k7n
