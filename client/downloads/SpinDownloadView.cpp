/*
 * Covers the screen for a spin download and drives the fetch itself: Show resets the bar and
 * particles, fades in, then waits for the spin resources, while RefreshProgress moves the bar in
 * between. Hide fades out and switches the canvas off.
 */
#include "client/downloads/SpinDownloadView.h"

#include "client/frame/services/Spin.h"
#include "client/ui/DotTextAnimation.h"
#include "engine/anim/Tween.h"

namespace k7n::Download {

REGISTER_COMPONENT(SpinDownloadView)

namespace {
constexpr float FadeSeconds = 1.0F / 3;
}

void SpinDownloadView::Init(Container& container)
{
    spinUtil = &container.Resolve<ISpinUtil>();
}

Task<> SpinDownloadView::Show(ShortDownLoadType type)
{
    if (type != ShortDownLoadType::SpinDownload)
        co_return;
    GetNode().SetActive(true);
    canvasGroup->GetNode().SetActive(true);
    canvasGroup->SetAlpha(0);
    loadingBar->SetValue(0);
    bgParticle->Stop();
    bgParticle->Clear();
    bgParticle->Play();
    // Renew gives a new token and ends dots still running from an earlier Show.
    DotTextAnimation::PlayDotAnimation(cts.Renew(), nowLoading_Dot).Forget();
    // A fade-out still running would work against the new fade-in.
    engine::Tweens::Kill(canvasGroup.Get());
    co_await engine::Tweens::Fade(canvasGroup, 1, FadeSeconds).SetUnscaled().Wait(DestroyToken());
    co_await spinUtil->DownLoadSpinGameResource();
    // Fills the bar, whatever progress was reported last.
    loadingBar->SetValue(1);
}

Task<> SpinDownloadView::Hide()
{
    cts.Renew();
    engine::Tweens::Kill(canvasGroup.Get());
    co_await engine::Tweens::Fade(canvasGroup, 0, FadeSeconds).SetUnscaled().Wait(DestroyToken());
    // It may have been shown again meanwhile.
    if (canvasGroup->Alpha() == 0)
        canvasGroup->GetNode().SetActive(false);
}

void SpinDownloadView::RefreshProgress(float progress, bool /*isActive*/)
{
    loadingBar->SetValue(progress);
}

} // namespace k7n::Download
