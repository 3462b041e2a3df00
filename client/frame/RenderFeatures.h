#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Renderer.h"

#include <cstdint>
#include <string>

/// The steps over whole pictures that screens switch on and off: blurs, curtains of colour, effects.
namespace k7n {

/// Which range of strengths a blur has.
enum class BlurAmountType : std::int32_t
{
    Default = 0,
    Story = 1 ///< Weaker, behind story scenes.
};

/// Fits the strength of all blurs to what this device can draw: less when frames come late, more when there
/// is time to spare.
class BlurAdjuster : public engine::Object
{
public:
    // Shared by all blurs.
    static float Sigma;
    static float DefaultBlurAmount;
    static unsigned KernelStep;

    /// Once for each drawn frame. Gives whether the strength begins to change.
    bool AdjustBlur();
    bool Weaken();
    bool Strengthen();
    /// Takes effect at once.
    void SetBlurAmountType(BlurAmountType type);

private:
    enum class AdjustState
    {
        Weaken,
        Strengthen,
        None
    };
    void Change(AdjustState state);
    engine::Task<> Approach(float sigma, float amount);

    BlurAmountType currentBlurAmountType = BlurAmountType::Default;
    int frameCount = 0;
    float deltaTime = 0; ///< Smoothed.
    AdjustState adjustState = AdjustState::None;
};

/// A step over a camera's picture.
class RendererFeature : public engine::Object
{
public:
    ~RendererFeature() override;
    bool IsActive() const { return pass->isActive; }
    void SetActive(bool value) { pass->isActive = value; }

protected:
    explicit RendererFeature(engine::Own<engine::RenderPass> pass);
    void OnDestroy() override;
    /// Before each frame in which it is active.
    virtual void SetupRenderPasses() {}
    engine::RenderPass& Pass() const { return *pass; }

private:
    engine::Own<engine::RenderPass> pass;
    int handler = 0;
};

/// Blurs all that was drawn before it, and tints it.
class BlurTargetLayerFeature : public RendererFeature
{
public:
    explicit BlurTargetLayerFeature(engine::Own<engine::RenderPass> pass) : RendererFeature(std::move(pass))
    {
    }

    struct Settings
    {
        float blurDensityRatio = 0;      ///< Fades the blur in, from 0 to 1.
        engine::Color color{0, 0, 0, 0}; ///< The curtain; its alpha says how much it covers.
    };
    Settings settings;

    void SetBlurAmountType(BlurAmountType type) { blurAmountType = type; }
    void ApplyBlurAmountType() { adjuster->SetBlurAmountType(blurAmountType); }

protected:
    void SetupRenderPasses() override;

private:
    BlurAmountType blurAmountType = BlurAmountType::Default;
    engine::Own<BlurAdjuster> adjuster = engine::New<BlurAdjuster>();
};

/// Leaves the picture as it is and offers a blurred copy of it to materials.
class GrabBlurTargetLayerFeature : public BlurTargetLayerFeature
{
public:
    explicit GrabBlurTargetLayerFeature(engine::Own<engine::RenderPass> pass,
                                        std::string textureName = "_GrabTargetLayer");
};

/// Draws the whole picture anew through a material.
class ScreenEffectLayerFeature : public RendererFeature
{
public:
    explicit ScreenEffectLayerFeature(engine::Own<engine::RenderPass> pass) : RendererFeature(std::move(pass))
    {
    }
    void SetMaterial(engine::Own<engine::Material> material) { Pass().material = std::move(material); }
};

/// The features that the game's cameras draw with, all switched off, each at its place in the frame.
struct RendererFeatures
{
    // Which passes a camera gets, by its `rendererIndex`.
    static constexpr int DefaultRender = 0;
    static constexpr int PopUpRender = 2; ///< Of the topmost pop-up: it blurs what lies behind.
    static constexpr int OverSceneRender = 3;

    engine::Own<BlurTargetLayerFeature> background;
    engine::Own<GrabBlurTargetLayerFeature> grab;
    engine::Own<BlurTargetLayerFeature> ui;
    engine::Own<BlurTargetLayerFeature> overlay;
    engine::Own<BlurTargetLayerFeature> overScene;
    engine::Own<ScreenEffectLayerFeature> screenEffect;

    static RendererFeatures Make();
};

} // namespace k7n
