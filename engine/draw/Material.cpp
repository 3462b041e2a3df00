/*
 * Keeps the property values, keywords and textures of a material and hands them to the device. The
 * values lie in the same order as the shader's properties, so an index from FindProperty serves
 * for both lists. Setters count up a version, from which Look makes a digest that tells whether
 * the material may draw differently than before. Apply then sends the values to a shader program,
 * and OwnStencil reads stencil settings out of ordinary properties.
 */
#include "engine/core/Loop.h"
#include "engine/draw/DeviceMaterial.h"
#include "engine/draw/Digest.h"

#include <algorithm>

namespace engine {

Own<Material> Material::Make(std::string_view shaderName)
{
    return New<DeviceMaterial>(ShaderStore::Get().Find(shaderName));
}

DeviceMaterial::DeviceMaterial(std::shared_ptr<Shader> shader) : shader(std::move(shader))
{
    // The parameter of the same name has been moved from by now, hence the member. Each property
    // gets one value, even a texture, or the indices would shift.
    for (const ShaderProperty& property : this->shader->Properties()) {
        Value& value = values.emplace_back();
        std::ranges::copy(property.start, value.numbers);
    }
}

// The shader is shared, not copied, so the keyword bits and the order of the values stay valid.
// The version counters are not carried over.
DeviceMaterial::DeviceMaterial(const DeviceMaterial& other)
    : Material(), shader(other.shader), values(other.values), keywords(other.keywords),
      mainTexture(other.mainTexture)
{
}

void DeviceMaterial::SetVector(std::string_view property, float x, float y, float z, float w)
{
    const int index = shader->FindProperty(property);
    if (index < 0)
        return;
    Value& value = values[static_cast<std::size_t>(index)];
    const float numbers[4] = {x, y, z, w};
    // Equal numbers leave the version alone. A first setting goes through even if it equals the
    // start value, because Apply skips built-in properties until they are set.
    if (value.isSet && std::ranges::equal(value.numbers, numbers))
        return;
    std::ranges::copy(numbers, value.numbers);
    value.isSet = true;
    ++version;
}

void DeviceMaterial::SetTexture(std::string_view property, Own<Texture> texture)
{
    // All textures are made by the one device.
    Own<DeviceTexture> own(static_cast<DeviceTexture*>(texture.Get()));
    ++version;
    // The main texture lives outside the values and has its own counter, so this comes before the
    // search among the properties.
    if (property == "_MainTex") {
        mainTexture = std::move(own);
        ++mainTextureVersion;
        return;
    }
    const int index = shader->FindProperty(property);
    if (index < 0)
        return;
    Value& value = values[static_cast<std::size_t>(index)];
    value.texture = std::move(own);
    // A null texture makes the property unset again.
    value.isSet = static_cast<bool>(value.texture);
}

void DeviceMaterial::SetKeyword(std::string_view keyword, bool on)
{
    const std::uint32_t bit = shader->Keyword(keyword);
    keywords = on ? keywords | bit : keywords & ~bit;
    ++version;
}

std::uint64_t DeviceMaterial::Look() const
{
    Digest look;
    look.Add(this, std::uint64_t{version});
    // With a shader that uses the time, the digest differs from frame to frame although nobody
    // sets anything.
    if (shader->KnowsTime())
        look.Add(std::uint64_t{Loop::Get().FrameCount()});
    for (const Value& value : values) {
        // A texture's content can change without a call to this material, so the version alone
        // would miss it.
        if (value.texture)
            look.Add(std::uint64_t{value.texture->Content()});
    }
    return look.Value();
}

Color DeviceMaterial::GetColor(std::string_view property) const
{
    const int index = shader->FindProperty(property);
    if (index < 0)
        return {0, 0, 0, 0};
    const auto& numbers = values[static_cast<std::size_t>(index)].numbers;
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

float DeviceMaterial::Number(std::string_view property, float fallback) const
{
    const int index = shader->FindProperty(property);
    return index < 0 ? fallback : values[static_cast<std::size_t>(index)].numbers[0];
}

bool DeviceMaterial::OwnStencil(Stencil& stencil) const
{
    // Clamping comes before the cast, so that a stray number can't become an enumerator out of
    // range. Fractions are cut off.
    const auto compare = static_cast<Stencil::Compare>(std::clamp(Number("_StencilComp", 8), 0.0F, 8.0F));
    const auto operation = static_cast<Stencil::Operation>(std::clamp(Number("_StencilOp", 0), 0.0F, 7.0F));
    const bool isUsed = compare != Stencil::Compare::Off && compare != Stencil::Compare::Always;
    // Here the caller's stencil stays untouched.
    if (!isUsed && operation == Stencil::Operation::Keep)
        return false;
    const auto byte = [this](std::string_view property, float fallback) {
        return static_cast<std::uint8_t>(std::clamp(Number(property, fallback), 0.0F, 255.0F));
    };
    // An operation without a comparison still has to run, so every pixel passes.
    stencil.compare = isUsed ? compare : Stencil::Compare::Always;
    stencil.operation = operation;
    stencil.reference = byte("_Stencil", 0);
    stencil.readMask = byte("_StencilReadMask", 255);
    stencil.writeMask = byte("_StencilWriteMask", 255);
    return true;
}

void DeviceMaterial::Apply(Device& device, const Shader::Program& program,
                           const PublishedTextures& published) const
{
    // Only texture properties that aren't skipped take a unit, in the order of the shader's
    // properties.
    int unit = FirstMaterialUnit;
    for (std::size_t i = 0; i < values.size(); ++i) {
        const ShaderProperty& property = shader->Properties()[i];
        const Value& value = values[i];
        if (property.isBuiltIn && !value.isSet)
            continue;
        if (property.components > 0) {
            if (program.properties[i] >= 0)
                device.SetUniform(program.properties[i], property.components, value.numbers);
        } else {
            DeviceTexture* texture = value.texture.Get();
            // The material's own texture wins over a published one of the same name. With neither,
            // white is bound, so the unit doesn't keep what was used there before.
            if (const auto found = published.find(property.name); !texture && found != published.end())
                texture = static_cast<DeviceTexture*>(found->second.Get());
            device.UseTexture(unit++, texture ? texture->Plain() : TextureStore::Get().White(), false);
        }
    }
}

} // namespace engine
