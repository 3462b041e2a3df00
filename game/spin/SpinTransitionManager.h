#pragma once

#include "client/downloads/ShortDownLoadView.h"
#include "client/downloads/SpinDownloadView.h"
#include "engine/anim/Animator.h"

namespace k7n {
class AudioManager;
}

namespace k7n::Spin {

/// The mode's four curtains, of which one is shown at a time: a tip, the films on the way to the lobby, the
/// announcement before somebody's first visit, and the download of the mode's files.
class SpinTransitionManager : public engine::Component
{
    COMPONENT(SpinTransitionManager)

public:
    void Init(Container& container);
    Task<> Show(const std::vector<ShortDownLoadType>& activeShortDownLoadTypes);
    Task<> Hide();
    void RefreshProgress(float progress, bool isActive);

private:
    std::string RandomTips() const;
    void ShowTips();
    Task<> ShowTutorial();

    Inject<AudioManager> audio;
    Container* container = nullptr;
    Ref<engine::Node> spinTopTransitionObj;
    Ref<engine::Animator> spinTopTransitionAnimator;
    Ref<engine::Node> tutorialToTopObj;
    Ref<engine::Animator> tutorialToTopAnimator;
    Ref<engine::CanvasGroup> blackImage;
    Ref<engine::Node> textParent;
    Ref<engine::CanvasGroup> tutorialToTopCanvasGroup;
    Ref<Download::SpinDownloadView> spinDownloadView;
    Ref<engine::Node> spinTipsObj;
    Ref<engine::ParticleSystem> spinTipsBg_1;
    Ref<engine::ParticleSystem> spinTipsBg_2;
    Ref<engine::Label> tipsText;
    Ref<engine::Image> tipsFilm; ///< Somebody looks on.
    std::string tipDesc;         ///< The next one to be shown.
    ShortDownLoadType shortDownLoadType = ShortDownLoadType::None;
};

} // namespace k7n::Spin
