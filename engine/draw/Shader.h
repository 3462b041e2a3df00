#pragma once

#include "engine/draw/Device.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A property that a shader file declares: `uniform float _FadeTime = 1.0;`. GLSL ES knows no such start
/// values: they are taken out and given by the material.
struct ShaderProperty
{
    std::string name;
    int components = 1; ///< 0: a texture.
    float start[4] = {0, 0, 0, 0};
    bool isBuiltIn = false; ///< Has a value without the material's doing, which may set another.
};

/// The GLSL text of a shader file, and the programs made of it: one for each combination of what it must
/// paint and of its keywords that is in use.
class Shader
{
public:
    /// Which program is needed.
    struct Variant
    {
        std::uint8_t paints = 0; ///< A bit for each `Paint` that occurs.
        std::uint8_t pass = 0;
        bool clips = false;
        bool cuts = false; ///< Leaves out what is more transparent than the cut-off, for stencils.
        std::uint32_t keywords = 0;
        auto operator<=>(const Variant&) const = default;
    };

    struct Program
    {
        Device::Handle handle = 0;
        int view = -1;
        int time = -1;
        int unscaledTime = -1;
        int screenSize = -1;
        int cutoff = -1;
        std::vector<int> properties; ///< Uniform locations, in the order of the shader's properties.
    };

    /// An empty name is the common shader.
    Shader(Device& device, std::string name);
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;
    ~Shader();

    const std::string& Name() const { return name; }
    const std::vector<ShaderProperty>& Properties() const { return properties; }
    int FindProperty(std::string_view property) const;
    /// The bit of a `#pragma keyword NAME`, or 0.
    std::uint32_t Keyword(std::string_view keyword) const;
    /// Whether it says `#pragma keeps_alpha`: then what is opaque hides what lies behind it, and what is
    /// clear needn't be drawn.
    bool KeepsAlpha() const { return keepsAlpha; }
    /// Whether it paints in another way as time passes.
    bool KnowsTime() const { return knowsTime; }
    const Program& GetProgram(const Variant& variant);
    /// Lets the programs go; for the end of the device, which some materials may outlive.
    void Release();

private:
    /// `values`: what an `#include "FILE" n=1 ...` puts in place of "{n}" in that file.
    void AddFile(const std::string& file, const std::string& values);
    bool AddProperty(const std::string& line);
    void LogProblem(const std::string& error) const;
    std::string Defines(const Variant& variant) const;
    Program MakeProgram(const Variant& variant);
    void Locate(Program& program) const;

    Device& device;
    std::string name;
    std::string body;
    std::vector<std::string> files; ///< Its own and the ones it includes.
    std::vector<ShaderProperty> properties;
    std::vector<std::string> keywords;
    bool keepsAlpha = false;
    bool knowsTime = false;
    std::map<Variant, Program> programs;
};

/// All shaders in use, by name.
class ShaderStore
{
public:
    explicit ShaderStore(Device& device);
    ShaderStore(const ShaderStore&) = delete;
    ShaderStore& operator=(const ShaderStore&) = delete;
    ~ShaderStore();
    static ShaderStore& Get();

    /// Throws when there is no such file.
    std::shared_ptr<Shader> Find(std::string_view name);
    /// The common shader, which everything without a material uses.
    Shader& Common() { return *common; }

private:
    Device& device;
    std::map<std::string, std::weak_ptr<Shader>, std::less<>> shaders;
    std::shared_ptr<Shader> common;
};

} // namespace engine
