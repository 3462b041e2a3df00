/*
 * Keeps the requested layers as bits and works out from them which blur feature is active and how
 * strong the curtain of colour is. Switching on or off changes the bits first; then two
 * independent checks read them, one for tint and alpha, one for blur and density. A check fades at
 * most when the first layer of its group comes or the last one goes, and changes in between take
 * hold at once. Each check ends its own running fade first, so that two fades don't write the same
 * value.
 */
#include "client/frame/RenderFeatureManager.h"

#include "engine/core/Loop.h"

namespace k7n {

using engine::Ease;
using engine::Own;
using engine::Tweens;

namespace {

// True if the two share at least one bit, so a group can be asked for as a whole: `UI` is 4 and
// `Blur` is 15, and 4 & 15 isn't zero.
bool Has(BlurLayer value, BlurLayer any)
{
    return (value & any) != BlurLayer::None;
}

} // namespace

RenderFeatureManager::RenderFeatureManager() : features(RendererFeatures::Make()) {}
RenderFeatureManager::~RenderFeatureManager() = default;

RenderFeatureManager& RenderFeatureManager::Instance()
{
    static Own<RenderFeatureManager> instance;
    if (!instance) {
        instance = engine::New<RenderFeatureManager>();
        // Emptied at the end of the loop, so that a later run gets a new instance instead of one
        // whose features belong to the old run.
        engine::Loop::Get().AtEnd([] { instance = {}; });
    }
    return *instance;
}

void RenderFeatureManager::SetEnableBlur(BlurLayer value, BlurAmountType blurAmountType, float duration)
{
    const BlurLayer before = currentBlurType;
    // Nothing happens if every requested bit is on already; a new `blurAmountType` isn't applied
    // then either. With `UI` on, a request for `UI | Grab` goes on, since 4 & 6 is 4 and not 6.
    if ((before & value) == value)
        return;
    currentBlurType = before | value;
    if (Has(value, BlurLayer::ColorCurtain))
        CheckColorFlags(!Has(before, BlurLayer::ColorCurtain), duration);
    if (Has(value, BlurLayer::Blur)) {
        // Needs the new bits, from which it picks the layer, and must precede `CheckBlurFlags`,
        // which applies the amount to the features it switches on.
        SetBlurAmountType(blurAmountType);
        CheckBlurFlags(!Has(before, BlurLayer::Blur), duration);
    }
}

void RenderFeatureManager::SetDisableBlur(BlurLayer value, float duration)
{
    // Acts only if all the given bits are on. A layer is one bit and isn't counted, so a single
    // call ends it however often it was asked for.
    if ((currentBlurType & value) != value)
        return;
    currentBlurType = currentBlurType & ~value;
    if (Has(value, BlurLayer::ColorCurtain))
        CheckColorFlags(!Has(currentBlurType, BlurLayer::ColorCurtain), duration);
    if (Has(value, BlurLayer::Blur))
        CheckBlurFlags(!Has(currentBlurType, BlurLayer::Blur), duration);
}

void RenderFeatureManager::ActivateScreenEffect(Own<engine::Material> material)
{
    features.screenEffect->SetMaterial(std::move(material));
    features.screenEffect->SetActive(true);
}

void RenderFeatureManager::DeactivateScreenEffect()
{
    features.screenEffect->SetActive(false);
}

/// The highest layer that is asked for gets it.
void RenderFeatureManager::SetBlurAmountType(BlurAmountType type)
{
    if (Has(currentBlurType, BlurLayer::Overlay)) {
        features.overlay->SetBlurAmountType(type);
        features.overScene->SetBlurAmountType(type);
    } else if (Has(currentBlurType, BlurLayer::UI)) {
        features.ui->SetBlurAmountType(type);
    } else if (Has(currentBlurType, BlurLayer::Grab)) {
        features.grab->SetBlurAmountType(type);
    } else {
        features.background->SetBlurAmountType(type);
    }
}

// The curtain of colour

void RenderFeatureManager::CheckColorFlags(bool isAnimated, float duration)
{
    constexpr float ColorAlpha = 0.3F;
    sequenceAtColorAnim.Kill();
    const bool isOn = Has(currentBlurType, BlurLayer::ColorCurtain);
    if (isOn) {
        // `NormalColor` wins if both colours are asked for. The present alpha is kept, so a change
        // of tint doesn't alter the strength. With the curtain off, this is skipped and the old
        // tint stays while it fades out.
        const engine::Color& color = Has(currentBlurType, BlurLayer::NormalColor) ? NormalColor : SpinColor;
        for (const auto& feature : {features.ui, features.overlay, features.overScene})
            feature->settings.color = color.WithAlpha(feature->settings.color.a);
    }
    if (!isAnimated) {
        SetColorAlpha(isOn ? ColorAlpha : 0);
        return;
    }
    // A quarter of the way, fading in gives 0.3 * 0.25 = 0.075 and fading out 0.3 * 0.75 = 0.225.
    const auto step = [this, isOn](float part) { SetColorAlpha(ColorAlpha * (isOn ? part : 1 - part)); };
    sequenceAtColorAnim =
        Tweens::Progress(step, duration).SetEase(Ease::InQuad).SetUnscaled().SetTarget(this);
}

void RenderFeatureManager::SetColorAlpha(float alpha)
{
    for (const auto& feature : {features.ui, features.overlay, features.overScene})
        feature->settings.color.a = alpha;
}

// The blur

void RenderFeatureManager::CheckBlurFlags(bool isAnimated, float duration)
{
    sequenceAtBlurAnim.Kill();
    // A fade starts from the ratio reached so far: one that was cut off at 0.4 on its way out goes
    // from 0.4 back to 1 without a jump.
    const float from = currentBlurDensityRatio;
    const auto fadeTo = [&](float to) {
        // Captures `from` and `to` by value, because the tween runs on after this function has
        // returned.
        const auto step = [this, from, to](float part) { SetBlurDensityRatio(engine::Lerp(from, to, part)); };
        sequenceAtBlurAnim = Tweens::Progress(step, duration).SetUnscaled().SetTarget(this);
        return sequenceAtBlurAnim;
    };
    if (!Has(currentBlurType, BlurLayer::Blur)) {
        // The features stay active until the fade is over; switched off at once, they would leave
        // nothing to fade.
        if (isAnimated)
            fadeTo(0).SetEase(Ease::OutQuad).OnComplete([this] { SwitchOff(); });
        else
            SwitchOff();
        return;
    }
    // At most one of the three is true, and the background takes its turn when none is. `Grab |
    // UI` gives `isUi` alone.
    const bool isOverlay = Has(currentBlurType, BlurLayer::Overlay);
    const bool isUi = !isOverlay && Has(currentBlurType, BlurLayer::UI);
    const bool isGrab = !isOverlay && !isUi && Has(currentBlurType, BlurLayer::Grab);
    const auto switchTo = [](auto& feature, bool isOn) {
        feature->SetActive(isOn);
        if (isOn)
            feature->ApplyBlurAmountType();
    };
    switchTo(features.overlay, isOverlay);
    switchTo(features.overScene, isOverlay);
    switchTo(features.ui, isUi);
    switchTo(features.background, !isOverlay && !isUi && !isGrab);
    // A picture that was grabbed for a window below stays as it is while another pop-up covers it.
    if (!isOverlay && !isUi)
        switchTo(features.grab, isGrab);
    // A grab gets its full ratio at once, even as the first layer.
    if (isAnimated && !isGrab)
        fadeTo(1).SetEase(Ease::InQuad);
    else
        SetBlurDensityRatio(1);
}

void RenderFeatureManager::SwitchOff()
{
    // Also resets the ratio from which the next fade starts.
    SetBlurDensityRatio(0);
    features.grab->SetActive(false);
    for (const auto& feature : {features.background, features.ui, features.overlay, features.overScene})
        feature->SetActive(false);
}

void RenderFeatureManager::SetBlurDensityRatio(float ratio)
{
    currentBlurDensityRatio = ratio;
    features.grab->settings.blurDensityRatio = ratio;
    for (const auto& feature : {features.background, features.ui, features.overlay, features.overScene})
        feature->settings.blurDensityRatio = ratio;
}

} // namespace k7n
