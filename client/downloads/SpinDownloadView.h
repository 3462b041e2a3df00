#pragma once

#include "client/frame/AppParts.h"
#include "engine/anim/Particles.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"

namespace k7n {

class ISpinUtil;

namespace Download {

/// Covers the screen while the files of the spin mode come, which it fetches itself.
class SpinDownloadView : public engine::Component
{
    COMPONENT(SpinDownloadView, Component, nowLoading, nowLoading_Dot, loadingBar, canvasGroup, bgParticle)

public:
    void Init(Container& container);
    /// For `SpinDownload` only; ends when the files are there.
    Task<> Show(ShortDownLoadType type);
    Task<> Hide();
    void RefreshProgress(float progress, bool isActive);

protected:
    void OnDisable() override { cts.Renew(); }

private:
    Ref<ISpinUtil> spinUtil;
    Ref<engine::Label> nowLoading;
    Ref<engine::Label> nowLoading_Dot;
    Ref<engine::Slider> loadingBar;
    Ref<engine::CanvasGroup> canvasGroup;
    Ref<engine::ParticleSystem> bgParticle;
    engine::CancellationSource cts; ///< Of the dots.
};

} // namespace Download
} // namespace k7n
