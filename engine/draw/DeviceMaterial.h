#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Textures.h"

namespace engine {

/// What render passes have published, by the property through which materials without a texture of their own
/// see it.
using PublishedTextures = std::map<std::string, Own<Texture>, std::less<>>;

class DeviceMaterial final : public Material
{
public:
    explicit DeviceMaterial(std::shared_ptr<Shader> shader);
    DeviceMaterial(const DeviceMaterial& other);

    Own<Material> Copy() const override { return New<DeviceMaterial>(*this); }
    std::string_view ShaderName() const override { return shader->Name(); }
    void SetFloat(std::string_view property, float value) override { SetVector(property, value, 0, 0, 0); }
    void SetColor(std::string_view property, const Color& value) override
    {
        SetVector(property, value.r, value.g, value.b, value.a);
    }
    void SetVector(std::string_view property, float x, float y, float z, float w) override;
    void SetTexture(std::string_view property, Own<Texture> value) override;
    void SetKeyword(std::string_view keyword, bool on) override;
    float GetFloat(std::string_view property) const override { return GetColor(property).r; }
    Color GetColor(std::string_view property) const override;
    bool Has(std::string_view property) const override { return shader->FindProperty(property) >= 0; }

    Shader& GetShader() const { return *shader; }
    std::uint32_t Keywords() const { return keywords; }
    bool KeepsAlpha() const { return shader->KeepsAlpha(); }
    /// What it shows instead of its graphic's own picture, or none.
    DeviceTexture* MainTexture() const { return mainTexture.Get(); }
    /// Rises when the main texture changes.
    std::uint32_t MainTextureVersion() const { return mainTextureVersion; }
    /// Another number whenever it would paint in another way.
    std::uint64_t Look() const;
    /// Fills in the stencil if the properties `_Stencil`, `_StencilComp` ... ask for one.
    bool OwnStencil(Stencil& stencil) const;
    /// Hands all properties to the program, which is in use.
    void Apply(Device& device, const Shader::Program& program, const PublishedTextures& published) const;

private:
    struct Value
    {
        float numbers[4] = {0, 0, 0, 0};
        Own<DeviceTexture> texture;
        bool isSet = false;
    };
    float Number(std::string_view property, float fallback) const;

    std::shared_ptr<Shader> shader;
    std::vector<Value> values; ///< In the order of the shader's properties.
    std::uint32_t keywords = 0;
    Own<DeviceTexture> mainTexture;
    std::uint32_t mainTextureVersion = 0;
    std::uint32_t version = 0; ///< Rises with each change.
};

} // namespace engine
