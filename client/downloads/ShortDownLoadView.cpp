/*
 * Keeps one loading overlay for the app and derives what is seen from a list of active layers.
 * Show and ProgressBar change that list through SetShortDownLoadType, whose RefreshSetup then
 * fades the contents and tips and shows or hides the spin curtain. Progress goes to the spin
 * curtain while a spin download is on, else to the bar. The dots run as one animation at a time,
 * guarded by isAnimation and cancelled through cts. LoadingOverlay creates the view in Init, and
 * calls before that do nothing.
 */
#include "client/downloads/ShortDownLoadView.h"

#include "client/frame/UtilDevice.h"
#include "client/frame/screens/GameManager.h"
#include "client/ui/DotTextAnimation.h"
#include "engine/core/Loop.h"
#include "engine/draw/Renderer.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using engine::Tweens;

namespace Download {

REGISTER_COMPONENT(LoadingBarContent)
REGISTER_COMPONENT(ShortDownLoadView)

namespace {

constexpr float fadeDuration = 0.1F;
// Positions in loadingContents: the entry with the bar has to come first, the plain one second.
constexpr int BarContent = 0;
constexpr int PlainContent = 1;

engine::Tween Fade(engine::CanvasGroup* group, bool isShown)
{
    // A paused game loads, too.
    return Tweens::Fade(group, isShown ? 1 : 0, fadeDuration).SetEase(engine::Ease::Linear).SetUnscaled();
}

} // namespace

// LoadingBarContent

void LoadingBarContent::RefreshProgress(float value, bool isActive)
{
    downLoadBar->GetNode().SetActive(isActive);
    Show(value);
    // Only the slider is emptied; the label keeps the last value, so a report of 1 with isActive
    // false leaves the text "100%".
    if (!isActive)
        downLoadBar->SetValue(0);
}

void LoadingBarContent::Show(float value)
{
    downLoadBar->SetValue(value);
    // Rounds up, so 0.401 reads 41%, and 100% already stands there from just above 0.99.
    progress->SetText(std::to_string(static_cast<int>(std::ceil(value * 100))) + "%");
}

void LoadingBarContent::OnDisable()
{
    // A scene that ends takes its objects in any order.
    if (downLoadBar && progress)
        Show(0);
}

// ShortDownLoadView

void ShortDownLoadView::Init(Container& value)
{
    container = &value;
    spinTransitionManager = &container->Resolve<ISpinTransitionManager>();
    if (Util::ShapeOf(engine::Renderer::Get().ScreenSize()) == Util::DisplayShape::Large)
        loadingContentParent->SetAnchoredPosition(loadingContentParent->AnchoredPosition() -
                                                  engine::Vec2{0, 100});
    tipsCanvasGroup->SetAlpha(0);
    tipsCanvasGroup->GetNode().SetActive(false);
    loadingContent->SetAlpha(0);
    loadingContent->GetNode().SetActive(false);
}

bool ShortDownLoadView::HasFlag(ShortDownLoadType type) const
{
    return std::ranges::count(activeShortDownLoadTypes, type) > 0;
}

bool ShortDownLoadView::HasSpinDownload() const
{
    return HasFlag(ShortDownLoadType::SpinDownload) || HasFlag(ShortDownLoadType::SpinTutorial_LoadTop);
}

Task<> ShortDownLoadView::Show(ShortDownLoadType type, bool isActive)
{
    SetBlocker(type, isActive);
    // The text is set before the fade begins, and the dots come last because LoadingAnimation
    // looks for a content that the refresh has switched on.
    SetInfo(type, isActive);
    co_await SetShortDownLoadType(type, isActive);
    if (isActive)
        LoadingAnimation().Forget();
}

void ShortDownLoadView::SetBlocker(ShortDownLoadType type, bool isActive)
{
    if (auto* game = container->TryResolve<IGameManager>(); game && type != ShortDownLoadType::None)
        game->SetScreenBlocker(isActive);
}

void ShortDownLoadView::SetInfo(ShortDownLoadType type, bool isActive)
{
    if (type == ShortDownLoadType::Tips_Loading && isActive)
        SetRandomTips();
}

void ShortDownLoadView::SetRandomTips()
{
    // Without character data the tip shown before stays.
    const CharacterResourceData* data = container->Resolve<IDownLoadUtil>().GetCharacterResourceData();
    if (!data)
        return;
    tipsDesc->SetText(data->GetTips());
    const auto& teller = engine::Random::Common().OneOf(data->characterResourceMap);
    tipsCharacter->SetSprite(teller.bustUpChara_Img);
    tipsName->SetText(teller.characterName_JP);
    tipsNameBox->fill = teller.CharacterColor;
    tipsNameBox->SetDirty();
}

Task<> ShortDownLoadView::SetShortDownLoadType(ShortDownLoadType type, bool active)
{
    if (active) {
        // The spin curtain shows this progress on its own bar, so the layer is not even noted and
        // nothing is refreshed.
        if (type == ShortDownLoadType::LoadingBar && HasSpinDownload())
            co_return;
        activeShortDownLoadTypes.push_back(type);
    } else if (const auto found = std::ranges::find(activeShortDownLoadTypes, type);
               found != activeShortDownLoadTypes.end()) {
        // Takes away one entry only: a layer switched on twice must be switched off twice before
        // it goes.
        activeShortDownLoadTypes.erase(found);
    }
    co_await RefreshSetup();
}

Task<> ShortDownLoadView::RefreshSetup()
{
    GetNode().SetActive(true);
    const bool hasBar = HasFlag(ShortDownLoadType::LoadingBar);
    const bool hasTips = HasFlag(ShortDownLoadType::Tips_Loading);
    const bool isPlain = HasFlag(ShortDownLoadType::Loading) || hasTips;
    ShowLoadingContent(hasBar || isPlain);
    // The bar wins over the plain content: with LoadingBar and Loading both on only the bar shows,
    // and once LoadingBar is taken away the plain one appears. During a spin download neither
    // shows while LoadingBar is on.
    loadingContents[BarContent].Show(hasBar && !HasSpinDownload());
    loadingContents[PlainContent].Show(!hasBar && isPlain);
    // The dots move on to the label that is seen now.
    if (HasFlag(ShortDownLoadType::Loading) && !hasBar)
        ResetUtcs();
    co_await ShowTips(hasTips);

    // Relies on the numbers of the enum: the spin layers begin with SpinTips at 32, the others end
    // with Loading at 4.
    const auto isSpin = [](ShortDownLoadType type) { return type >= ShortDownLoadType::SpinTips; };
    if (std::ranges::any_of(activeShortDownLoadTypes, isSpin))
        co_await spinTransitionManager->Show(activeShortDownLoadTypes);
    else
        co_await spinTransitionManager->Hide();
}

Task<> ShortDownLoadView::ShowTips(bool active)
{
    engine::Node& tips = tipsCanvasGroup->GetNode();
    Tweens::Kill(tipsCanvasGroup.Get());
    if (active)
        tips.SetActive(true);
    else if (!tips.IsActiveSelf())
        co_return;
    co_await Fade(tipsCanvasGroup, active).Wait(DestroyToken());
    // Another refresh may have come in between.
    if (!HasFlag(ShortDownLoadType::Tips_Loading) && tipsCanvasGroup->Alpha() == 0)
        tips.SetActive(false);
}

void ShortDownLoadView::ShowLoadingContent(bool active)
{
    // The old fade is stopped first, as both would drive the same alpha and an old fade-out would
    // switch the node off at its end.
    showLoadingContentSequence.Kill();
    engine::Node* content = &loadingContent->GetNode();
    if (active)
        content->SetActive(true);
    showLoadingContentSequence = Fade(loadingContent, active);
    if (!active)
        showLoadingContentSequence.OnComplete([node = Ref(content)] { node->SetActive(false); });
}

void ShortDownLoadView::ProgressBar(float progress, bool active, bool isShowBar)
{
    const auto layer = isShowBar ? ShortDownLoadType::LoadingBar : ShortDownLoadType::Loading;
    // Progress may be reported many times, but the layer is to be added only once: ten reports
    // that each pushed an entry would need ten removals. A report with active false takes one
    // away.
    if (!active || !HasFlag(layer))
        SetShortDownLoadType(layer, active).Forget();
    if (active)
        LoadingAnimation().Forget();
    if (HasSpinDownload())
        spinTransitionManager->RefreshProgress(progress, active);
    else
        RefreshProgressBar(progress, isShowBar);
}

void ShortDownLoadView::RefreshProgressBar(float value, bool isShowBar)
{
    loadingContents[BarContent].loadingBar->RefreshProgress(value, isShowBar);
}

Task<> ShortDownLoadView::LoadingAnimation()
{
    const auto shown = std::ranges::find_if(loadingContents, &LoadingContent::GetActive);
    if (isAnimation || shown == loadingContents.end())
        co_return;
    // Set before the first wait, so that a second call in the same frame returns above.
    isAnimation = true;
    const Ref<engine::Label> dots = shown->nowLoading_Dot;
    const CancellationToken token = cts.Token();
    try {
        co_await engine::NextFrame(token);
        co_await DotTextAnimation::PlayDotAnimation(token, dots);
    } catch (const engine::OperationCanceled&) {
        // A newer animation has begun already, or the overlay is gone.
        co_return;
    }
    isAnimation = false;
}

void ShortDownLoadView::ResetUtcs()
{
    // Lets a new animation start; the cancelled one leaves through its catch and does not touch
    // the flag again.
    isAnimation = false;
    cts.Renew();
}

} // namespace Download

namespace {

class LoadingOverlay final : public IShortDownLoadView
{
public:
    void Init(Container& container) override
    {
        // Later calls reuse the view, which lies in the persistent scene and is only built again
        // if it is gone.
        if (!view) {
            engine::Node& root = *engine::SceneManager::Get().Persistent().AddRoot("LoadingOverlay");
            view = engine::Instantiate("shortDownLoadView", &root)->Get<Download::ShortDownLoadView>();
        }
        view->Init(container);
    }
    Task<> Show(ShortDownLoadType type, bool isActive) override
    {
        return view ? view->Show(type, isActive) : Task<>();
    }
    void ProgressBar(float progress, bool active, bool isShowBar) override
    {
        if (view)
            view->ProgressBar(progress, active, isShowBar);
    }
    void ResetStatus() override
    {
        if (view)
            view->ResetStatus();
    }

private:
    Ref<Download::ShortDownLoadView> view;
};

} // namespace

void RegisterLoadingOverlay(Container& container)
{
    container.Register<LoadingOverlay, IShortDownLoadView>(engine::Lifetime::Single);
}

} // namespace k7n
