#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"
#include "schema/files/Lighting.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>

namespace k7n {

class ColorSetResource;

using engine::Own;
using engine::Task;

/// Lights the picture of the model that stands on the same object: up to six layers, each a colour, a
/// gradient, a map of brightnesses or a tone curve, are blended over it in their order.
class PuppetLightingConverter : public engine::Component
{
    COMPONENT(PuppetLightingConverter)

public:
    using List = std::shared_ptr<const Lighting::LightingLayerList>;
    static constexpr std::string_view ShaderName = "wexo/PuppetLighting";
    static constexpr std::size_t Slots = 6;

    /// From the bytes of a lighting set's file; throws when they are damaged.
    static List Decode(std::span<const std::uint8_t> file);
    /// The same of a downloaded file. None for none, and for a damaged one, which is fetched anew the next
    /// time.
    static List Read(const std::string& name, const ColorSetResource* file);

    /// Gives the model a lighting material of its own the first time.
    void Initialize(const List& layerList);
    /// Nulls forget both; the picture keeps the material that it has.
    void Initialize(Own<engine::Material> targetMaterial, const List& layerList);
    void Initialize(std::nullptr_t, std::nullptr_t) { Initialize(Own<engine::Material>(), List()); }
    /// Load the set by its file's name.
    Task<> Initialize(std::string layerListFileName);
    Task<> Initialize(Own<engine::Material> targetMaterial, std::string layerListFileName);

    /// The light draws an edge on one side, -1 left or 1 right, and `reach` of it arrives on the figure.
    void SetEdge(float side, float reach) const;
    /// The colours of what lies behind the model fall on it; none for no such picture.
    void SetPlace(Own<engine::Texture> place) const;

    void ReplaceLightingLayerList(const List& layerList) const;
    void ReplacePuppetMaterial(Own<engine::Material> targetMaterial);

    static void SetOrder(engine::Material& material, int order);
    static void UpdateMaterialTexture(engine::Material& material, int order, Lighting::BlendType blendType,
                                      Own<engine::Texture> texture);
    static void UpdateMaterialTextureAlpha(engine::Material& material, int order,
                                           Lighting::BlendType blendType, float alpha);

    struct ColorAt
    {
        engine::Color color;
        float position = 0;
    };
    /// The highest position first.
    static std::array<ColorAt, 6> ConvertGradientTo6Colors(const Lighting::LayerGradient& gradient);

private:
    static void ApplyLightingLayerList(engine::Material& material, const Lighting::LightingLayerList& list);

    Own<engine::Material> puppetMaterial;
    List lightingLayerList;
};

} // namespace k7n
