#pragma once

#include "client/assets/DownLoadUtil.h"
#include "client/frame/AppParts.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"

#include <vector>

namespace k7n {

/// The curtains of the spin mode, which lie within the loading overlay.
class ISpinTransitionManager : public engine::Object
{
public:
    /// Shows the curtain of the first spin layer in the list; the one that is shown already stays.
    virtual Task<> Show(std::vector<ShortDownLoadType> types) = 0;
    virtual Task<> Hide() = 0;
    virtual void RefreshProgress(float progress, bool isActive) = 0;
};

namespace Download {

/// A bar with its percentage.
class LoadingBarContent : public engine::Component
{
    COMPONENT(LoadingBarContent, Component, downLoadBar, progress)

public:
    void RefreshProgress(float value, bool isActive);

protected:
    void OnDisable() override;

private:
    void Show(float value);

    Ref<engine::Slider> downLoadBar;
    Ref<engine::Label> progress;
};

/// One way to say that something loads: with a bar, or plainly.
struct LoadingContent
{
    Ref<engine::Label> nowLoading;
    Ref<engine::Label> nowLoading_Dot;
    Ref<LoadingBarContent> loadingBar;
    Ref<engine::Node> loadingContent;
    FIELDS(nowLoading, nowLoading_Dot, loadingBar, loadingContent)

    void Show(bool active) const { loadingContent->SetActive(active); }
    bool GetActive() const { return loadingContent->IsActiveSelf(); }
};

/// The loading overlay of the whole app. Callers switch single layers on and off; what is seen follows from
/// all that are on.
class ShortDownLoadView : public engine::Component
{
    COMPONENT(ShortDownLoadView, Component, loadingContents, tipsDesc, tipsCanvasGroup, tipsCharacter,
              tipsName, tipsNameBox, loadingContent, loadingContentParent)

public:
    void Init(Container& container);
    Task<> Show(ShortDownLoadType type, bool isActive);
    void ProgressBar(float progress, bool active, bool isShowBar);
    void ResetStatus() { activeShortDownLoadTypes.clear(); }
    bool HasFlag(ShortDownLoadType type) const;

protected:
    void OnEnable() override { ResetUtcs(); }
    void OnDisable() override { ResetUtcs(); }

private:
    Task<> SetShortDownLoadType(ShortDownLoadType type, bool active);
    Task<> RefreshSetup();
    Task<> ShowTips(bool active);
    void ShowLoadingContent(bool active);
    void RefreshProgressBar(float value, bool isShowBar);
    void SetBlocker(ShortDownLoadType type, bool isActive);
    void SetInfo(ShortDownLoadType type, bool isActive);
    void SetRandomTips();
    Task<> LoadingAnimation();
    void ResetUtcs();
    /// Whether the spin mode shows the progress of downloads on its own curtain.
    bool HasSpinDownload() const;

    Container* container = nullptr;
    std::vector<LoadingContent> loadingContents; ///< With the bar, and plain.
    Ref<engine::Label> tipsDesc;
    Ref<engine::CanvasGroup> tipsCanvasGroup;
    Ref<engine::Image> tipsCharacter; ///< Who tells the tip.
    Ref<engine::Label> tipsName;
    Ref<engine::BoxGraphic> tipsNameBox;
    Ref<engine::CanvasGroup> loadingContent;
    Ref<engine::Node> loadingContentParent;
    Ref<ISpinTransitionManager> spinTransitionManager;
    std::vector<ShortDownLoadType> activeShortDownLoadTypes; ///< In the order in which they came; some twice.
    engine::CancellationSource cts;
    bool isAnimation = false;
    engine::Tween showLoadingContentSequence;
};

} // namespace Download

/// The overlay as a service of the app.
void RegisterLoadingOverlay(Container& container);

} // namespace k7n
