/*
 * Turns a lighting set into numbered properties and keywords of a puppet's material. A set is read
 * from its file and decoded, and Initialize keeps it together with the material.
 * ApplyLightingLayerList then gives the active layers their slots in the order of their keys,
 * writes what each one needs and packs their blend types into a single number. The kept list
 * serves again when the material is replaced. Without a material or a list nothing is written.
 */
#include "client/models/PuppetLighting.h"

#include "client/assets/ResourceManager.h"
#include "engine/core/Log.h"
#include "engine/draw/Graphic.h"
#include "schema/runtime/Document.h"

#include <algorithm>
#include <span>
#include <vector>

namespace k7n {

using engine::Color;
using engine::Material;
using Lighting::BlendType;
using Lighting::ColorMode;
using Lighting::ConvertMode;
using Lighting::LightingLayerInfo;
using Lighting::LightingLayerList;

REGISTER_COMPONENT(PuppetLightingConverter, engine::Component)

namespace {

/// One layer's place among the shader's properties, from 0.
class Slot
{
public:
    // Counts from 0 here but from 1 in the shader, so index 0 writes names ending in "_1". The
    // material is held by reference and must outlive the slot.
    Slot(Material& material, std::size_t index) : material(material), number(std::to_string(index + 1)) {}

    void Set(std::string_view property, float value) const { material.SetFloat(Name(property), value); }
    void Set(std::string_view property, const Color& value) const
    {
        material.SetColor(Name(property), value);
    }
    void Set(std::string_view property, Own<engine::Texture> value) const
    {
        material.SetTexture(Name(property), std::move(value));
    }
    /// For properties that are numbered once more.
    template <class T>
    void Set(std::string_view property, std::size_t index, const T& value, std::string_view end = {}) const
    {
        // Slot 0 with "_GradientColor" and index 2 gives "_GradientColor_1_2"; an end of "_3"
        // would follow that.
        SetNamed(Name(property) + '_' + std::to_string(index) + std::string(end), value);
    }
    void SetKeyword(std::string_view keyword, bool on) const { material.SetKeyword(Name(keyword), on); }

private:
    std::string Name(std::string_view property) const { return std::string(property) + '_' + number; }
    void SetNamed(const std::string& name, float value) const { material.SetFloat(name, value); }
    void SetNamed(const std::string& name, const Color& value) const { material.SetColor(name, value); }

    Material& material;
    std::string number;
};

bool IsColorLayer(BlendType type)
{
    // Rests on the order of the enum: the types up to Add colour the model, and those after it
    // convert its colours. A new type must go on the proper side.
    return type <= BlendType::Add;
}

Color ToColor(const Lighting::LayerColor& color, float alpha)
{
    // The alpha passed in replaces the colour's own, because gradients keep alpha in separate
    // keys.
    return {color.r, color.g, color.b, alpha};
}

/// Three keys: of two, the middle one lies halfway; fewer than that repeat the last one.
template <class Key, class Middle>
std::array<Key, 3> ThreeKeys(const std::vector<Key>& keys, Middle middle)
{
    // Keys at 0 and 1 become 0, 0.5 and 1, which leaves the ramp between them unchanged.
    if (keys.size() == 2)
        return {keys[0], middle(keys[0], keys[1]), keys[1]};
    // One key is repeated three times, no key leaves three default ones, and of more than three
    // only the first three are used.
    std::array<Key, 3> three{};
    for (std::size_t i = 0; i < three.size() && !keys.empty(); ++i)
        three[i] = keys[std::min(i, keys.size() - 1)];
    return three;
}

struct Keys
{
    std::array<Lighting::ColorKey, 3> colors;
    std::array<Lighting::AlphaKey, 3> alphas;
};
Keys KeysOf(const Lighting::LayerGradient& gradient)
{
    const auto half = [](float a, float b) { return (a + b) / 2; };
    // Colours and alphas are filled up separately, so a gradient may have a different number of
    // each.
    return {ThreeKeys<Lighting::ColorKey>(gradient.colorKeys,
                                          [&](const auto& a, const auto& b) {
                                              return Lighting::ColorKey{
                                                  {half(a.color.r, b.color.r), half(a.color.g, b.color.g),
                                                   half(a.color.b, b.color.b), half(a.color.a, b.color.a)},
                                                  half(a.time, b.time)};
                                          }),
            ThreeKeys<Lighting::AlphaKey>(gradient.alphaKeys, [&](const auto& a, const auto& b) {
                return Lighting::AlphaKey{half(a.alpha, b.alpha), half(a.time, b.time)};
            })};
}

/// A colour between keys: the first one's up to its time, the last one's after all.
template <class Key, class Value>
auto RampAt(const std::array<Key, 3>& keys, float time, Value value)
{
    if (time <= keys[0].time)
        return value(keys[0]);
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const float length = keys[i].time - keys[i - 1].time;
        // Repeated keys have a length of 0 and are passed over, which avoids a division by zero.
        // With keys at 0, 0.5 and 1, a time of 0.75 lies in the second stretch and blends its ends
        // half and half. The keys must be in rising order.
        if (time <= keys[i].time && length > 0)
            return engine::Lerp(value(keys[i - 1]), value(keys[i]), (time - keys[i - 1].time) / length);
    }
    return value(keys[2]);
}

void WriteGradient(const Slot& slot, const LightingLayerInfo& layer)
{
    if (!layer.Gradient)
        return;
    if (IsColorLayer(layer.BlendType)) {
        const auto colors = PuppetLightingConverter::ConvertGradientTo6Colors(*layer.Gradient);
        for (std::size_t i = 0; i < colors.size(); ++i) {
            slot.Set("_GradientColor", i + 1, colors[i].color);
            slot.Set("_GradientPos", i + 1, colors[i].position);
        }
    } else if (layer.BlendType == BlendType::GradationMap) {
        const Keys keys = KeysOf(*layer.Gradient);
        for (std::size_t i = 0; i < 3; ++i) {
            // Runs from the last key to the first, the same falling order as the six colours
            // above. Here alpha is paired by index, and only the colour key's time is written.
            const Lighting::ColorKey& key = keys.colors[2 - i];
            slot.Set("_GradientColor", i + 1, ToColor(key.color, keys.alphas[2 - i].alpha));
            slot.Set("_GradientPos", i + 1, key.time);
        }
    }
}

void WriteOption(const Slot& slot, const LightingLayerInfo& layer)
{
    if (IsColorLayer(layer.BlendType)) {
        const ColorMode mode = layer.ColorMode;
        // Written out case by case, so these numbers do not depend on the enum's values; a mode
        // that is none of the first three counts as a texture.
        slot.Set("_Option", mode == ColorMode::None        ? 0.0F
                            : mode == ColorMode::Single    ? 1.0F
                            : mode == ColorMode::Gradation ? 2.0F
                                                           : 3.0F);
        // Written in every colour mode, though only the option tells the shader which source to
        // use.
        slot.Set("_Color", ToColor(layer.Color, layer.Color.a));
    } else if (layer.ConvertMode >= ConvertMode::None && layer.ConvertMode <= ConvertMode::Texture) {
        // One above the enum's value. A mode outside the range leaves the property as it was.
        slot.Set("_Option", static_cast<float>(layer.ConvertMode) + 1);
    }
}

/// The program has only what this layer does: software, and some hardware too, works through all branches for
/// each pixel.
void ChooseProgram(const Slot& slot, const LightingLayerInfo& layer)
{
    const bool isColor = IsColorLayer(layer.BlendType);
    const bool isConverted = !isColor && layer.ConvertMode != ConvertMode::None;
    // Each keyword is switched on or off explicitly, so a material used before keeps none from its
    // former layer. A colour layer turns on at most one of the first three; for a converting
    // layer, the picture can go together with the map or the curve.
    slot.SetKeyword("_PLAIN", isColor && layer.ColorMode == ColorMode::Single);
    slot.SetKeyword("_RAMP", isColor && layer.ColorMode == ColorMode::Gradation);
    slot.SetKeyword("_PICTURE", isColor ? layer.ColorMode == ColorMode::Texture
                                        : layer.ConvertMode == ConvertMode::Texture);
    slot.SetKeyword("_MAP", isConverted && layer.BlendType == BlendType::GradationMap);
    slot.SetKeyword("_CURVE", isConverted && layer.BlendType == BlendType::ToneCurve);
}

void WriteCurve(const Slot& slot, const LightingLayerInfo& layer, std::size_t index)
{
    // A curve that is absent leaves the shader's values untouched.
    if (index > 3 || index >= layer.CurveParamsArray.size() || !layer.CurveParamsArray[index])
        return;
    const Lighting::CurveParams& curve = *layer.CurveParamsArray[index];
    // Curves 0 and 1 both go to set 1, while 2 and 3 keep their own numbers.
    const std::size_t set = std::max<std::size_t>(index, 1);
    // The position in this array is the number in the property's name: ExpX_lower is 1 and CenterY
    // is 8. Changing the order changes what the shader reads.
    const std::array values{curve.ExpX_lower, curve.ExpY_lower, curve.ExpX_higher, curve.ExpY_higher,
                            curve.Min,        curve.Max,        curve.CenterX,     curve.CenterY};
    for (std::size_t i = 0; i < values.size(); ++i)
        slot.Set("_CurveParam", set, values[i], '_' + std::to_string(i + 1));
    slot.Set("_CurveShape_Lower", set, curve.IsOutShape_lower ? 0.0F : 1.0F);
    slot.Set("_CurveShape_Higher", set, curve.IsOutShape_higher ? 0.0F : 1.0F);
}

/// The first curve stands alone, or the other three together: both share the first place of the shader.
void WriteCurves(const Slot& slot, const LightingLayerInfo& layer)
{
    slot.Set("_Option_Sub", layer.CurveIndex == 0 ? 0.0F : 1.0F);
    for (std::size_t i = 0; i < 4; ++i)
        WriteCurve(slot, layer, i);
    // The loop lets curve 1 overwrite curve 0 in the set they share. Writing the chosen curve last
    // puts curve 0 back when CurveIndex is 0; a negative index leaves the loop's result.
    if (layer.CurveIndex >= 0)
        WriteCurve(slot, layer, static_cast<std::size_t>(layer.CurveIndex));
}

} // namespace

PuppetLightingConverter::List PuppetLightingConverter::Decode(std::span<const std::uint8_t> file)
{
    // Qualified, because the plain name would find this class's own Decode first.
    return std::make_shared<const LightingLayerList>(k7n::Decode<LightingLayerList>(file));
}

PuppetLightingConverter::List PuppetLightingConverter::Read(const std::string& name,
                                                            const ColorSetResource* file)
{
    if (!file || !file->colorSetData)
        return nullptr;
    // A damaged set costs only the lighting: the caller gets null, just as for a missing file, and
    // the material keeps its values.
    try {
        return Decode(*file->colorSetData);
    } catch (const std::exception& e) {
        engine::LogWarning("the lighting set " + name + " is damaged: " + e.what());
        ResourceManager::Discard<ColorSetResource>(name);
        return nullptr;
    }
}

void PuppetLightingConverter::Initialize(const List& layerList)
{
    // A material is made only when there is a picture to wear it and none has been set; later
    // calls use the same one again.
    if (auto* picture = Get<engine::Graphic>(); picture && !puppetMaterial) {
        puppetMaterial = Material::Make(ShaderName);
        picture->SetMaterial(puppetMaterial);
    }
    Initialize(puppetMaterial, layerList);
}

void PuppetLightingConverter::Initialize(Own<Material> targetMaterial, const List& layerList)
{
    puppetMaterial = std::move(targetMaterial);
    // Kept even when null, so ReplacePuppetMaterial works with the latest set given to Initialize.
    lightingLayerList = layerList;
    ReplaceLightingLayerList(layerList);
}

Task<> PuppetLightingConverter::Initialize(std::string layerListFileName)
{
    const auto file =
        co_await ResourceManager::LoadAsync<ColorSetResource>(layerListFileName, DestroyToken());
    Initialize(Read(layerListFileName, file.Get()));
}

Task<> PuppetLightingConverter::Initialize(Own<Material> targetMaterial, std::string layerListFileName)
{
    // The name and the material are taken by value, since they must last through the wait. The
    // component's own token ends the wait if it is destroyed.
    const auto file =
        co_await ResourceManager::LoadAsync<ColorSetResource>(layerListFileName, DestroyToken());
    Initialize(targetMaterial, Read(layerListFileName, file.Get()));
}

void PuppetLightingConverter::SetEdge(float side, float reach) const
{
    if (!puppetMaterial)
        return;
    puppetMaterial->SetFloat("_Reach", reach);
    puppetMaterial->SetFloat("_EdgeSide", side);
    puppetMaterial->SetColor("_EdgeColor", Color{1, 0.9F, 0.97F, 0.8F});
}

void PuppetLightingConverter::SetPlace(Own<engine::Texture> place) const
{
    if (!puppetMaterial)
        return;
    // Has to come before the next line, which moves the texture away and would leave nothing to
    // test.
    puppetMaterial->SetFloat("_Depth", place ? 1 : 0);
    puppetMaterial->SetTexture("_PlaceTex", std::move(place));
}

void PuppetLightingConverter::ReplaceLightingLayerList(const List& layerList) const
{
    // Changes the material but not the kept list, so a later ReplacePuppetMaterial brings back the
    // one from Initialize.
    if (puppetMaterial && layerList)
        ApplyLightingLayerList(*puppetMaterial, *layerList);
}

void PuppetLightingConverter::ReplacePuppetMaterial(Own<Material> targetMaterial)
{
    puppetMaterial = std::move(targetMaterial);
    ReplaceLightingLayerList(lightingLayerList);
}

void PuppetLightingConverter::ApplyLightingLayerList(Material& material, const LightingLayerList& list)
{
    std::vector<std::pair<std::int32_t, const LightingLayerInfo*>> layers;
    for (const auto& [key, layer] : list.LightingLayers) {
        if (layer && layer->IsActive)
            layers.emplace_back(key, &*layer);
    }
    // Sorts by key first, so the lowest key gets slot 1. If there are more active layers than
    // slots, those with the highest keys are dropped.
    std::ranges::sort(layers);
    layers.resize(std::min(layers.size(), Slots));
    int order = 0;
    int digit = 1;
    for (std::size_t i = 0; i < layers.size(); ++i, digit *= 10) {
        const LightingLayerInfo& layer = *layers[i].second;
        const Slot slot(material, i);
        ChooseProgram(slot, layer);
        WriteOption(slot, layer);
        WriteGradient(slot, layer);
        if (layer.BlendType == BlendType::ToneCurve)
            WriteCurves(slot, layer);
        if (layer.BlendType == BlendType::GradationMap)
            slot.Set("_Option_Sub", static_cast<float>(layer.SubBlendType));
        // Each slot has one decimal digit, the first slot the lowest. Blend types with the values
        // 0 and 2 give 1 + 3 * 10 = 31. The added 1 leaves 0 to mean an empty slot, and a type's
        // value may be at most 8 to fit its digit.
        order += (static_cast<int>(layer.BlendType) + 1) * digit;
    }
    // Slots left over are written too, since an earlier list may have set their keywords on the
    // same material.
    for (std::size_t i = layers.size(); i < Slots; ++i)
        ChooseProgram(Slot(material, i), {.ColorMode = ColorMode::None});
    SetOrder(material, order);
}

void PuppetLightingConverter::SetOrder(Material& material, int order)
{
    // A float holds whole numbers exactly up to 16,777,216, so up to seven digits arrive
    // unchanged.
    material.SetFloat("_Order", static_cast<float>(order));
}

void PuppetLightingConverter::UpdateMaterialTexture(Material& material, int order, BlendType /*blendType*/,
                                                    Own<engine::Texture> texture)
{
    // The order counts slots from 0, so 0 writes "_Texture_1". ApplyLightingLayerList sets no
    // textures; they arrive through here.
    Slot(material, static_cast<std::size_t>(order)).Set("_Texture", std::move(texture));
}

void PuppetLightingConverter::UpdateMaterialTextureAlpha(Material& material, int order,
                                                         BlendType /*blendType*/, float alpha)
{
    Slot(material, static_cast<std::size_t>(order)).Set("_TextureAlpha", alpha);
}

std::array<PuppetLightingConverter::ColorAt, 6>
PuppetLightingConverter::ConvertGradientTo6Colors(const Lighting::LayerGradient& gradient)
{
    const Keys keys = KeysOf(gradient);
    const auto colorOf = [](const Lighting::ColorKey& key) { return ToColor(key.color, 1); };
    const auto alphaOf = [](const Lighting::AlphaKey& key) { return key.alpha; };
    std::array<ColorAt, 6> colors;
    for (std::size_t i = 0; i < 3; ++i) {
        const Lighting::AlphaKey& alpha = keys.alphas[i];
        // Each alpha key gets the colour found at its time, and each colour key below gets the
        // alpha at its own, so all six points carry both.
        colors[i] = {RampAt(keys.colors, alpha.time, colorOf).WithAlpha(alpha.alpha), alpha.time};
        const Lighting::ColorKey& color = keys.colors[i];
        colors[i + 3] = {ToColor(color.color, RampAt(keys.alphas, color.time, alphaOf)), color.time};
    }
    // Highest position first. With both kinds of key at 0 and 1 the positions are 1, 1, 0.5, 0.5,
    // 0, 0; being stable, the sort keeps the point from the alpha key ahead at equal positions.
    std::ranges::stable_sort(colors, std::greater(), &ColorAt::position);
    return colors;
}

} // namespace k7n
