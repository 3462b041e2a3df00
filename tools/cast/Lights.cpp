/*
 * Turns the name of a place into an encoded list of lighting layers. The end of the name picks a
 * recipe of one to three layers, each a colour gradient, a tone curve or a colour map made by a
 * helper of its own, and the layers are then numbered from 1 in the recipe's order. The list keeps
 * the whole name, but only the ending decides how the light looks. Nothing is stored between
 * calls, so a name leads to the same layers each time.
 */
#include "tools/cast/Lights.h"

#include "schema/files/Lighting.h"
#include "schema/runtime/Document.h"

#include <vector>

namespace cast {

using namespace k7n::Lighting;

namespace {

struct Glow
{
    LayerColor low;
    LayerColor high;
};

/// From the feet to the head.
LightingLayerInfo Gradient(BlendType blend, const Glow& glow)
{
    LightingLayerInfo layer{.BlendType = blend,
                            .ColorMode = ColorMode::Gradation,
                            .ConvertMode = ConvertMode::None,
                            .Color = glow.high,
                            .IsActive = true};
    // Colour and opacity have separate keys, so the `a` of each colour is repeated as an alpha key
    // at the same place. In the first layer of "_m" opacity goes from 0.5 at 0.1 to 0.3 at 0.85.
    layer.Gradient =
        LayerGradient{.colorKeys = std::vector<ColorKey>{{glow.low, 0.1F}, {glow.high, 0.85F}},
                      .alphaKeys = std::vector<AlphaKey>{{glow.low.a, 0.1F}, {glow.high.a, 0.85F}}};
    return layer;
}

/// Darkens or brightens; the middle of the scale becomes `middle`.
LightingLayerInfo Tone(float middle, float brightest)
{
    LightingLayerInfo layer{.BlendType = BlendType::ToneCurve,
                            .ColorMode = ColorMode::None,
                            .ConvertMode = ConvertMode::Graph,
                            .IsActive = true};
    // For "_n", `middle` 0.5 and `brightest` 0.98 put the centre at (0.5, 0.5) and the top at 0.98
    // instead of 1.
    const CurveParams curve{.Min = 0,
                            .Max = brightest,
                            .CenterX = 0.5F,
                            .CenterY = middle,
                            .ExpX_lower = 1.15F,
                            .ExpY_lower = 1,
                            .ExpX_higher = 1,
                            .ExpY_higher = 1.1F,
                            .IsOutShape_lower = true,
                            .IsOutShape_higher = true};
    layer.CurveParamsArray = std::vector<engine::Shared<CurveParams>>(4, curve);
    return layer;
}

/// Shadows, the middle and lights each get a colour of their own.
LightingLayerInfo Map(const LayerColor& dark, const LayerColor& middle, const LayerColor& light,
                      float strength)
{
    LightingLayerInfo layer{.BlendType = BlendType::GradationMap,
                            .ColorMode = ColorMode::None,
                            .ConvertMode = ConvertMode::Graph,
                            .SubBlendType = BlendType::Normal,
                            .IsActive = true};
    // `strength` alone sets the opacity, the same at all three keys; the alpha keys do not use the
    // `a` of the colours. "_stage" gets 0.5 throughout, although its three colours have 1.
    layer.Gradient = LayerGradient{
        .colorKeys = std::vector<ColorKey>{{dark, 0.1F}, {middle, 0.55F}, {light, 0.95F}},
        .alphaKeys = std::vector<AlphaKey>{{strength, 0.1F}, {strength, 0.55F}, {strength, 0.95F}}};
    return layer;
}

// No suffix here is the end of another, so the order of the tests does not matter yet. A longer
// one that ends in "_e", for example, would have to be tested before "_e".
std::vector<LightingLayerInfo> LayersOf(const std::string& name)
{
    if (name.ends_with("_m"))
        return {Gradient(BlendType::Multiply, {{0.86F, 0.9F, 1, 0.5F}, {1, 0.98F, 0.9F, 0.3F}}),
                Gradient(BlendType::Add, {{1, 0.9F, 0.7F, 0}, {1, 0.86F, 0.6F, 0.12F}})};
    if (name.ends_with("_e"))
        return {Gradient(BlendType::Multiply, {{0.56F, 0.4F, 0.74F, 0.8F}, {1, 0.76F, 0.6F, 0.7F}}),
                Gradient(BlendType::Add, {{1, 0.4F, 0.2F, 0}, {1, 0.5F, 0.2F, 0.2F}})};
    if (name.ends_with("_n"))
        return {Tone(0.5F, 0.98F),
                Gradient(BlendType::Multiply, {{0.5F, 0.44F, 0.92F, 0.7F}, {0.84F, 0.86F, 1, 0.5F}}),
                Gradient(BlendType::Add, {{1, 0.4F, 0.85F, 0.1F}, {0.7F, 0.7F, 1, 0.06F}})};
    // Rooms, where lamps are lit: nobody is left in the dark.
    if (name.ends_with("_dusk"))
        return {Gradient(BlendType::Multiply, {{0.76F, 0.62F, 0.86F, 0.5F}, {1, 0.9F, 0.82F, 0.4F}}),
                Gradient(BlendType::Add, {{1, 0.5F, 0.3F, 0}, {1, 0.6F, 0.3F, 0.1F}})};
    if (name.ends_with("_lamp"))
        return {Gradient(BlendType::Multiply, {{0.62F, 0.48F, 0.8F, 0.7F}, {1, 0.9F, 0.7F, 0.8F}}),
                Gradient(BlendType::Add, {{1, 0.4F, 0.8F, 0.05F}, {1, 0.62F, 0.3F, 0.15F}})};
    if (name.ends_with("_stage"))
        return {Map({0.13F, 0.05F, 0.4F, 1}, {1, 0.35F, 0.75F, 1}, {1, 0.97F, 0.8F, 1}, 0.5F),
                Gradient(BlendType::Add, {{0.2F, 0.5F, 1, 0.18F}, {1, 0.6F, 0.9F, 0.1F}})};
    return {Gradient(BlendType::Multiply, {{0.84F, 0.82F, 0.98F, 0.5F}, {1, 0.98F, 1, 0.2F}})};
}

} // namespace

engine::Bytes MakeLighting(const std::string& name)
{
    LightingLayerList list{.Id = 1, .Name = name};
    std::int32_t key = 1;
    for (const LightingLayerInfo& layer : LayersOf(name))
        list.LightingLayers.Add(key++, layer);
    return k7n::Encode(list);
}

} // namespace cast
