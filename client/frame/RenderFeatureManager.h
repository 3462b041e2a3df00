#pragma once

#include "client/frame/RenderFeatures.h"
#include "engine/anim/Tween.h"

#include <cstdint>

namespace k7n {

/// What lies blurred or tinted behind whatever stands in front.
enum class BlurLayer : std::uint32_t
{
    None = 0,
    Background = 1,
    Grab = 2,
    UI = 4,
    Overlay = 8,
    Blur = 15,
    NormalColor = 16,
    SpinColor = 32,
    ColorCurtain = 48
};
constexpr BlurLayer operator|(BlurLayer a, BlurLayer b)
{
    return static_cast<BlurLayer>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
constexpr BlurLayer operator&(BlurLayer a, BlurLayer b)
{
    return static_cast<BlurLayer>(static_cast<std::uint32_t>(a) & static_cast<std::uint32_t>(b));
}
constexpr BlurLayer operator~(BlurLayer a)
{
    return static_cast<BlurLayer>(~static_cast<std::uint32_t>(a));
}

/// Keeps what callers ask for, and draws the highest of it: one blur at a time, and a curtain of colour. Who
/// switches a layer on switches it off again. Durations are seconds of real time.
class RenderFeatureManager : public engine::Object
{
public:
    RenderFeatureManager();
    ~RenderFeatureManager() override;
    /// Made on first use; one for each run of the app.
    static RenderFeatureManager& Instance();

    engine::Color NormalColor{0, 0, 0, 1};
    engine::Color SpinColor{0, 0, 0, 1};

    BlurLayer BlurType() const { return currentBlurType; }
    void SetEnableBlur(BlurLayer value, BlurAmountType blurAmountType = BlurAmountType::Default,
                       float duration = 0.1F);
    void SetDisableBlur(BlurLayer value, float duration = 0.1F);
    void ActivateScreenEffect(engine::Own<engine::Material> material);
    void DeactivateScreenEffect();

private:
    void SetBlurAmountType(BlurAmountType type);
    void CheckColorFlags(bool isAnimated, float duration);
    void CheckBlurFlags(bool isAnimated, float duration);
    void SetColorAlpha(float alpha);
    void SetBlurDensityRatio(float ratio);
    void SwitchOff();

    RendererFeatures features;
    BlurLayer currentBlurType = BlurLayer::None;
    float currentBlurDensityRatio = 0;
    engine::Tween sequenceAtBlurAnim;
    engine::Tween sequenceAtColorAnim;
};

} // namespace k7n
