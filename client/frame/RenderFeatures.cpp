/*
 * Feeds the blur passes with their settings and fits the strength of the blur to the frame rate.
 * Each feature adds its pass to the renderer and a handler to the late update, which prepares the
 * pass while the feature is active. For a blur, that means a turn of `BlurAdjuster` first and then
 * copying its values into the material. Sigma, amount and kernel step are static, so all blurs
 * share one strength. `RendererFeatures::Make` builds the whole set and decides where each pass
 * stands in the drawing order.
 */
#include "client/frame/RenderFeatures.h"

#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace k7n {

using engine::Loop;
using engine::New;
using engine::Own;
using engine::RenderPass;

namespace {

constexpr unsigned KernelStepMin = 6;
constexpr unsigned KernelStepMax = 14;
constexpr int AdjustFrameInterval = 30;

struct Range
{
    float min;
    float max;
    float At(float part) const { return min + (max - min) * part; }
};
constexpr Range SigmaRange{1.93F, 3.11F};
// Indexed by the value of `BlurAmountType`, so the order must match that enum; `at` throws for a
// value beyond the table.
constexpr std::array<Range, 2> BlurAmounts{{{2.8F, 3.21F}, {1.3295F, 1.9595F}}};

/// Where the strength lies between the weakest and the strongest.
float Strength()
{
    // Step 6 gives 0 and step 14 gives 1. Step 9 gives 3 / 8 = 0.375, hence a sigma of 1.93 + 1.18
    // * 0.375, about 2.37. The step must not be below the minimum: the unsigned difference would
    // wrap and come out as full strength.
    return std::min(1.0F, static_cast<float>(BlurAdjuster::KernelStep - KernelStepMin) /
                              static_cast<float>(KernelStepMax - KernelStepMin));
}

const Range& AmountOf(BlurAmountType type)
{
    return BlurAmounts.at(static_cast<std::size_t>(type));
}

/// With each other value, all that lies behind is drawn and blurred anew: so it follows in steps that can be
/// seen.
float InSteps(float value)
{
    // Steps of 0.05: 2.37 * 20 = 47.4 is rounded to 47 and gives 2.35.
    constexpr float PerUnit = 20;
    return std::round(value * PerUnit) / PerUnit;
}

} // namespace

// BlurAdjuster

float BlurAdjuster::Sigma = 2.37F;
// This and the sigma above are the rounded values for kernel step 9 and the first row of amounts;
// change the three together.
float BlurAdjuster::DefaultBlurAmount = 2.95F;
unsigned BlurAdjuster::KernelStep = 9;

bool BlurAdjuster::AdjustBlur()
{
    constexpr float FpsBad = 29;
    constexpr float FpsOK = 45;

    // A running average that takes over a tenth of each difference, so one slow frame hardly
    // counts: after 0.02, a frame of 0.1 seconds gives 0.028.
    deltaTime += (static_cast<float>(Loop::Get().UnscaledDeltaTime()) - deltaTime) * 0.1F;
    frameCount = (frameCount + 1) % AdjustFrameInterval;
    if (frameCount != 0)
        return false;
    // A change of direction needs a quiet check in between, so that the strength doesn't swing.
    const float fps = 1 / deltaTime;
    // A refused change of direction leaves the state as it was. After strengthening, 25 frames per
    // second therefore don't weaken the blur until a check between 29 and 45 has set the state to
    // `None`.
    if (fps < FpsBad)
        return adjustState != AdjustState::Strengthen && Weaken();
    if (fps > FpsOK)
        return adjustState != AdjustState::Weaken && Strengthen();
    adjustState = AdjustState::None;
    return false;
}

bool BlurAdjuster::Weaken()
{
    if (KernelStep <= KernelStepMin)
        return false;
    // Must come before `Change`, which derives its targets from the new step.
    --KernelStep;
    Change(AdjustState::Weaken);
    return true;
}

bool BlurAdjuster::Strengthen()
{
    if (KernelStep >= KernelStepMax)
        return false;
    ++KernelStep;
    Change(AdjustState::Strengthen);
    return true;
}

void BlurAdjuster::Change(AdjustState state)
{
    adjustState = state;
    const float strength = Strength();
    Approach(SigmaRange.At(strength), AmountOf(currentBlurAmountType).At(strength)).Forget();
}

// Glides to the new values over 30 frames, the same number as lies between two checks. Each round
// covers a growing part of the distance that is left: nothing at first, half in the sixteenth
// round, 29/30 in the last, so almost nothing remains at the end.
engine::Task<> BlurAdjuster::Approach(float sigma, float amount)
{
    for (int i = 0; i < AdjustFrameInterval; ++i) {
        const float part = static_cast<float>(i) / AdjustFrameInterval;
        Sigma += (sigma - Sigma) * part;
        DefaultBlurAmount += (amount - DefaultBlurAmount) * part;
        co_await engine::NextFrame(DestroyToken());
    }
}

void BlurAdjuster::SetBlurAmountType(BlurAmountType type)
{
    currentBlurAmountType = type;
    // Jumps to the new amount instead of gliding. Sigma is left alone, as it depends on the
    // strength and not on the type.
    DefaultBlurAmount = AmountOf(type).At(Strength());
}

// RendererFeature

RendererFeature::RendererFeature(Own<RenderPass> newPass) : pass(std::move(newPass))
{
    constexpr int BeforeDrawing = 1000;
    // A pass is drawn only after its feature has been switched on.
    pass->isActive = false;
    if (engine::Renderer::Exists())
        engine::Renderer::Get().AddPass(pass);
    // The handler holds a plain `this`, so `OnDestroy` must remove it before the feature is gone.
    handler = Loop::Get().AddHandler(engine::Phase::LateUpdate, BeforeDrawing, [this] {
        if (IsActive())
            SetupRenderPasses();
    });
}

RendererFeature::~RendererFeature() = default;

void RendererFeature::OnDestroy()
{
    // At shutdown the loop or the renderer may have gone before the feature, so each is asked for
    // separately.
    if (Loop::Exists())
        Loop::Get().RemoveHandler(handler);
    if (engine::Renderer::Exists())
        engine::Renderer::Get().RemovePass(pass.Get());
}

void BlurTargetLayerFeature::SetupRenderPasses()
{
    adjuster->AdjustBlur();
    constexpr float AllBlurred = 0.2F; // From there on, the material lets nothing through.
    // At a ratio of 0.1 what lies behind still shows through; from 0.2 on the pass is marked as
    // covering everything.
    Pass().coversAll = settings.blurDensityRatio >= AllBlurred;
    engine::Material& material = *Pass().material;
    material.SetFloat("_Sigma", InSteps(BlurAdjuster::Sigma));
    material.SetFloat("_BlurAmount", InSteps(BlurAdjuster::DefaultBlurAmount));
    // Needs no rounding, as it is a whole number already.
    material.SetFloat("_KernelStep", static_cast<float>(BlurAdjuster::KernelStep));
    material.SetFloat("_BlurDensityRatio", settings.blurDensityRatio);
    material.SetColor("_Color", settings.color);
}

GrabBlurTargetLayerFeature::GrabBlurTargetLayerFeature(Own<RenderPass> pass, std::string textureName)
    : BlurTargetLayerFeature(std::move(pass))
{
    Pass().publishAs = std::move(textureName);
}

// RendererFeatures

RendererFeatures RendererFeatures::Make()
{
    // The least integer, so that no order within the layer can come before the blur. `grab` uses 0
    // instead, which leaves room for negative orders ahead of it.
    constexpr int BeforeAll = std::numeric_limits<int>::min();
    const auto blur = [](const char* name, const char* beforeLayer, int beforeOrder, int renderer) {
        auto pass = engine::MakeBlurPass(name, beforeLayer, beforeOrder);
        pass->rendererIndex = renderer;
        return pass;
    };
    const auto effect = [] {
        auto pass = New<RenderPass>();
        pass->name = "ScreenEffectLayerPass";
        pass->rendererIndex = DefaultRender;
        return pass;
    };
    // Behind a story's own windows lie its pictures and its cast.
    return {.background = New<BlurTargetLayerFeature>(blur("BackgroundBlur", "UI", BeforeAll, DefaultRender)),
            .grab = New<GrabBlurTargetLayerFeature>(blur("GrabBlur", "UI", 0, DefaultRender)),
            .ui = New<BlurTargetLayerFeature>(blur("UiBlur", "Default", BeforeAll, PopUpRender)),
            .overlay = New<BlurTargetLayerFeature>(blur("OverlayBlur", "", 0, PopUpRender)),
            .overScene =
                New<BlurTargetLayerFeature>(blur("OverSceneBlur", "Default", BeforeAll, OverSceneRender)),
            .screenEffect = New<ScreenEffectLayerFeature>(effect())};
}

} // namespace k7n
