#pragma once

#include "engine/draw/Texture.h"

#include <string>
#include <string_view>

namespace engine {

/// A shader with its named properties ("_FadeTime", "_TopColor", ...). Graphics that share a material object
/// are drawn together; who wants to animate a property on one of them gives it a copy.
///
/// Shaders are files under `shaders/`. They may use "_MainTex", and get "_Time" (seconds of game time) and
/// "_UnscaledTime" by themselves. Setting a property that a shader lacks is allowed and has no effect.
class Material : public Object
{
public:
    /// Throws when no such shader ships with the app; a shader that doesn't compile is logged with its line
    /// and drawn in a visible default.
    static Own<Material> Make(std::string_view shaderName);
    virtual Own<Material> Copy() const = 0;
    virtual std::string_view ShaderName() const = 0;

    virtual void SetFloat(std::string_view property, float value) = 0;
    virtual void SetColor(std::string_view property, const Color& value) = 0;
    virtual void SetVector(std::string_view property, float x, float y, float z, float w) = 0;
    virtual void SetTexture(std::string_view property, Own<Texture> value) = 0;
    /// Switches a named variant of the shader on or off.
    virtual void SetKeyword(std::string_view keyword, bool on) = 0;
    virtual float GetFloat(std::string_view property) const = 0;
    virtual Color GetColor(std::string_view property) const = 0;
    virtual bool Has(std::string_view property) const = 0;
};

} // namespace engine
