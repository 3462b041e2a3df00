/*
 * Turns shader files into GLSL programs, one for each variant that is asked for. The constructor
 * reads a file line by line, follows its includes, and sorts the text into properties, keywords
 * and a body; GetProgram later joins defines, the common source and that body, compiles them and
 * keeps the result. A body that does not compile is replaced by one that paints magenta, while a
 * failure of the common shader throws. ShaderStore shares shaders by name but holds the named ones
 * weakly, and takes their programs away when it ends.
 */
#include "engine/draw/Shader.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <charconv>
#include <regex>
#include <sstream>
#include <stdexcept>

namespace engine {

namespace {

ShaderStore* current = nullptr;

std::string ReadShader(const std::string& file)
{
    const Bytes bytes = ReadContent("shaders/" + file);
    return {bytes.begin(), bytes.end()};
}

/// The parts that all programs have in common, read once.
struct CommonSource
{
    std::string vertex = ReadShader("Common.vert");
    std::string fragment = ReadShader("Common.frag");
};

// Read at the first call rather than at program start. If reading throws, the next call tries
// again.
const CommonSource& Common()
{
    static const CommonSource source;
    return source;
}

// GLSL ES wants `#version` in the very first line, so this must stay in front of the defines.
constexpr std::string_view Header = "#version 300 es\n"
                                    "precision highp float;\n"
                                    "precision highp int;\n"
                                    "precision highp sampler2D;\n";

// The order counts: entry i is defined when bit i of `Variant::paints` is set. Paints of 5, bits 0
// and 2, give PAINTS_COLOR and PAINTS_OWN.
constexpr std::array<const char*, 7> PaintDefines{
    "PAINTS_COLOR", "PAINTS_ATLAS", "PAINTS_OWN", "PAINTS_BOX", "PAINTS_GLYPH", "PAINTS_FILL", "PAINTS_EVEN"};

/// Reads "1.0", "vec4(1, 0.5, 0, 1)" or "vec4(1)".
void ReadStart(const std::string& text, ShaderProperty& property)
{
    const auto open = text.find('(');
    // Starts behind the parenthesis, as the letters of "vec4" would end the reading at once.
    const char* at = text.data() + (open == std::string::npos ? 0 : open + 1);
    const char* end = text.data() + text.size();
    int count = 0;
    // A texture has 0 components and reads nothing; missing numbers stay 0.
    while (at != end && count < property.components) {
        if (*at == ' ' || *at == ',') {
            ++at;
            continue;
        }
        const auto [next, error] = std::from_chars(at, end, property.start[count]);
        if (error != std::errc())
            break;
        at = next;
        ++count;
    }
    // A single number counts for all components, as in GLSL: "vec4(1)" becomes 1, 1, 1, 1.
    if (count == 1)
        std::fill(property.start, property.start + property.components, property.start[0]);
}

/// Puts the values of "n=1 color=_Red" into a text's "{n}" and "{color}".
std::string PutIn(const std::string& values, std::string text)
{
    static const std::regex pair(R"((\w+)=(\w+))");
    for (std::sregex_iterator at(values.begin(), values.end(), pair), end; at != end; ++at) {
        // With "n=1", "_Blur{n}" becomes "_Blur1". A placeholder without a value stays as it is.
        const std::string name = '{' + at->str(1) + '}';
        const std::string value = at->str(2);
        for (std::size_t place = 0; (place = text.find(name, place)) != std::string::npos;
             place += value.size())
            text.replace(place, name.size(), value);
    }
    return text;
}

} // namespace

Shader::Shader(Device& device, std::string shaderName) : device(device), name(std::move(shaderName))
{
    if (!name.empty())
        AddFile(name + ".glsl", {});
    // A plain text search, so it must come after the includes are in the body.
    knowsTime = body.find("_Time") != std::string::npos || body.find("_UnscaledTime") != std::string::npos;
}

Shader::~Shader()
{
    Release();
}

// Can be called twice: the map is empty afterwards, so the destructor of a shader that outlives
// the store no longer touches the device.
void Shader::Release()
{
    for (const auto& [variant, program] : programs)
        device.DeleteProgram(program.handle);
    programs.clear();
}

// Calls itself for includes, whose lines land where the include stood; their properties and
// keywords join the same lists.
void Shader::AddFile(const std::string& file, const std::string& values)
{
    static const std::regex include(R"re(^\s*#include\s+"([^"]+)"(.*))re");
    static const std::regex keyword(R"(^\s*#pragma\s+keyword\s+(\w+))");
    // The index that this file gets in `files`; LogProblem prints the same numbers beside the
    // names.
    const std::size_t number = files.size();
    files.push_back(file);
    // The compiler's messages name a file by its number, and the line.
    const auto mark = [&](int line) {
        body += "#line " + std::to_string(line) + ' ' + std::to_string(number) + '\n';
    };
    mark(1);
    std::istringstream text(PutIn(values, ReadShader(file)));
    std::string line;
    std::smatch match;
    for (int at = 1; std::getline(text, line); ++at) {
        if (std::regex_search(line, match, include)) {
            const std::string name = match[1];
            AddFile(name, match[2]);
            mark(at + 1);
        } else if (std::regex_search(line, match, keyword)) {
            keywords.push_back(match[1]);
            body += '\n';
        } else if (line == "#pragma keeps_alpha") {
            // Only this exact line counts, without blanks around it, unlike the patterns above.
            keepsAlpha = true;
            body += '\n';
        } else if (!AddProperty(line)) {
            body += line + '\n';
        }
    }
}

// Returns false for a line that declares no uniform of these types; AddFile then copies it. From
// `uniform float _FadeTime = 1.0;` the body gets the declaration without its value, and the
// property starts at 1.
bool Shader::AddProperty(const std::string& line)
{
    static const std::regex uniform(
        R"(^\s*uniform\s+(float|vec2|vec3|vec4|sampler2D)\s+(\w+)\s*(=\s*([^;]*))?;)");
    std::smatch match;
    if (!std::regex_search(line, match, uniform))
        return false;
    const std::string type = match[1];
    ShaderProperty property{match[2], 0};
    // The last character of "vec3" is the count, 3. Textures keep 0.
    if (type != "sampler2D")
        property.components = type == "float" ? 1 : type.back() - '0';
    ReadStart(match[4], property);
    // The blank and the semicolon keep `_Color` from being found inside a longer name. What the
    // common source declares must not be declared again, so an empty line replaces it.
    property.isBuiltIn = Common().fragment.find(" " + property.name + ";") != std::string::npos;
    body += property.isBuiltIn ? "\n" : "uniform " + type + " " + property.name + ";\n";
    properties.push_back(property);
    return true;
}

void Shader::LogProblem(const std::string& error) const
{
    std::string list;
    for (std::size_t i = 0; i < files.size(); ++i)
        list += (i ? ", " : "") + std::to_string(i) + " is " + files[i];
    LogError("the shader " + name + " does not compile: " + error + "(" + list + ")");
}

// The index also fits `Program::properties`, which Locate fills in the same order.
int Shader::FindProperty(std::string_view property) const
{
    const auto found = std::ranges::find(properties, property, &ShaderProperty::name);
    return found == properties.end() ? -1 : static_cast<int>(found - properties.begin());
}

// The third keyword has the bit 4. An unknown one gives 0 and so changes no mask; the mask has
// room for 32.
std::uint32_t Shader::Keyword(std::string_view keyword) const
{
    const auto found = std::ranges::find(keywords, keyword);
    return found == keywords.end() ? 0 : 1U << (found - keywords.begin());
}

// The reference stays good until Release, since a map doesn't move its entries. A replaced body is
// kept as well, so its error is logged once for each variant.
const Shader::Program& Shader::GetProgram(const Variant& variant)
{
    const auto found = programs.find(variant);
    return found != programs.end() ? found->second
                                   : programs.emplace(variant, MakeProgram(variant)).first->second;
}

std::string Shader::Defines(const Variant& variant) const
{
    std::string defines = "#define PASS " + std::to_string(variant.pass) + '\n';
    const auto define = [&defines](std::string_view what) {
        defines.append("#define ").append(what).append("\n");
    };
    for (std::size_t i = 0; i < PaintDefines.size(); ++i) {
        if (variant.paints & 1U << i)
            define(PaintDefines[i]);
    }
    if (variant.clips)
        define("CLIPS");
    if (variant.cuts)
        define("CUTS");
    for (std::size_t i = 0; i < keywords.size(); ++i) {
        if (variant.keywords & 1U << i)
            define(keywords[i]);
    }
    return defines;
}

Shader::Program Shader::MakeProgram(const Variant& variant)
{
    const std::string start = std::string(Header) + Defines(variant);
    // Numbering starts again here, so that the messages don't depend on how many defines the
    // variant has.
    const std::string vertex = start + "#line 1\n" + Common().vertex;
    const std::string common = "#line 1\n" + Common().fragment;
    std::string error;
    Program program;
    if (body.empty()) {
        program.handle = device.MakeProgram(vertex, start + common, error);
        if (!program.handle)
            throw std::runtime_error("the common shader does not compile: " + error);
    } else {
        // `SHADES` tells the common source that a body follows.
        program.handle = device.MakeProgram(vertex, start + "#define SHADES\n" + common + body, error);
        if (!program.handle) {
            // Must come before the second attempt, which gets the same `error` to write to.
            LogProblem(error);
            constexpr const char* visible =
                "vec4 Shade(vec4 color) { return vec4(1.0, 0.0, 1.0, color.a); }\n";
            program.handle = device.MakeProgram(vertex, start + "#define SHADES\n" + common + visible, error);
        }
    }
    Locate(program);
    return program;
}

void Shader::Locate(Program& program) const
{
    const auto find = [&](const char* uniform) { return device.FindUniform(program.handle, uniform); };
    program.view = find("_View");
    program.time = find("_Time");
    program.unscaledTime = find("_UnscaledTime");
    program.screenSize = find("_ScreenSize");
    program.cutoff = find("_Cutoff");
    device.SetTextureUnit(program.handle, find("_Atlas"), AtlasUnit);
    device.SetTextureUnit(program.handle, find("_Distances"), DistanceUnit);
    device.SetTextureUnit(program.handle, find("_MainTex"), MainUnit);
    device.SetTextureUnit(program.handle, find("_Records"), RecordUnit);
    // Only the shader's own textures take a unit, in the order of their declaration. Whoever binds
    // them has to count in the same way.
    int unit = FirstMaterialUnit;
    for (const ShaderProperty& property : properties) {
        // Each property gets an entry, also numbers and built-in ones, or the indices would shift.
        program.properties.push_back(find(property.name.c_str()));
        if (property.components == 0 && !property.isBuiltIn)
            device.SetTextureUnit(program.handle, program.properties.back(), unit++);
    }
}

ShaderStore::ShaderStore(Device& device) : device(device), common(std::make_shared<Shader>(device, ""))
{
    assert(!current);
    current = this;
}

ShaderStore::~ShaderStore()
{
    // Materials may still hold these shaders. The common one isn't in the map and goes with its
    // pointer.
    for (const auto& [name, weak] : shaders) {
        if (const auto shader = weak.lock())
            shader->Release();
    }
    current = nullptr;
}

ShaderStore& ShaderStore::Get()
{
    if (!current)
        throw std::logic_error("materials need a renderer");
    return *current;
}

std::shared_ptr<Shader> ShaderStore::Find(std::string_view name)
{
    const auto found = shaders.find(name);
    if (found != shaders.end()) {
        // The entry may outlast its shader; then the file is read anew and the entry overwritten.
        if (auto shader = found->second.lock())
            return shader;
    }
    auto shader = std::make_shared<Shader>(device, std::string(name));
    shaders[std::string(name)] = shader;
    return shader;
}

} // namespace engine
