/*
 * Reads the emitters of a particle effect from its file. `ReadEmitters` makes one for each
 * "emitter" element, and `ReadAttribute` looks up every attribute in a table whose functions lead
 * to the `ReadInto` overload for the member's type. What an element does not mention keeps the
 * default of `Emitter`. Overloads throw `std::invalid_argument` on bad text, which `ReadAttribute`
 * turns into a report that names the element and the attribute.
 */
#include "engine/anim/Particles.h"
#include "engine/core/Strings.h"
#include "engine/scene/Palette.h"
#include "engine/scene/SceneFile.h"

#include <stdexcept>

namespace engine {

namespace {

void ReadInto(float& out, std::string_view text)
{
    out = static_cast<float>(ParseValues(text)[0]);
}
void ReadInto(int& out, std::string_view text)
{
    // Cuts off the fraction: "2.9" gives 2.
    out = static_cast<int>(ParseValues(text)[0]);
}
void ReadInto(bool& out, std::string_view text)
{
    // Takes "true" and "false", which `ParseValues` reads as 1 and 0, as well as numbers.
    out = ParseValues(text)[0] != 0;
}
void ReadInto(std::string& out, std::string_view text)
{
    out = text;
}
void ReadInto(Range& out, std::string_view text)
{
    const Values values = ParseValues(text);
    // A lone number fills all parts, so "3" is the range from 3 to 3 and "1 3" the one from 1 to
    // 3.
    out = {static_cast<float>(values[0]), static_cast<float>(values[1])};
}
void ReadInto(Vec2& out, std::string_view text)
{
    const Values values = ParseValues(text);
    out = {static_cast<float>(values[0]), static_cast<float>(values[1])};
}
void ReadInto(Curve& out, std::string_view text)
{
    out = Curve::Parse(text);
}

void ReadInto(Emitter::Shape& out, std::string_view text)
{
    for (const EnumValue& shape : detail::EnumValues<Emitter::Shape>()) {
        if (!text.empty() && shape.name == text) {
            out = static_cast<Emitter::Shape>(shape.value);
            return;
        }
    }
    throw std::invalid_argument("there is no shape \"" + std::string(text) + "\"");
}

void ReadInto(std::vector<Color>& out, std::string_view text)
{
    // Replaces what was there rather than adding to it. If a word is wrong, the colours before it
    // stay.
    out.clear();
    for (const std::string_view word : Words(text)) {
        Color color;
        if (!TryReadColor(word, color))
            throw std::invalid_argument("there is no colour \"" + std::string(word) + "\"");
        out.push_back(color);
    }
}

// Borrows the notation of curves: the time of a key is when the burst comes, its first two parts
// the range of its count. "0: 10; 0.5: 5 8" is ten at once, then five to eight after half a
// second. Eases have no effect here.
void ReadInto(std::vector<Emitter::Burst>& out, std::string_view text)
{
    out.clear();
    const Curve curve = Curve::Parse(text);
    for (const Curve::Key& key : curve.Keys())
        out.push_back({key.time, {static_cast<float>(key.value[0]), static_cast<float>(key.value[1])}});
}

// Gives every member a function of the same signature, so that the table can hold them side by
// side. The overloads must stand above it, or those for types such as `float` would not be found.
template <auto Member>
void Read(Emitter& emitter, std::string_view text)
{
    ReadInto(emitter.*Member, text);
}

struct Attribute
{
    std::string_view name;
    void (*read)(Emitter&, std::string_view);
};

// A new member of `Emitter` can be set from a file once it has an entry here and a `ReadInto` for
// its type.
constexpr Attribute Attributes[] = {
    {"picture", Read<&Emitter::picture>},
    {"most", Read<&Emitter::most>},
    {"isOn", Read<&Emitter::isOn>},
    {"duration", Read<&Emitter::duration>},
    {"delay", Read<&Emitter::delay>},
    {"loop", Read<&Emitter::loop>},
    {"isWarm", Read<&Emitter::isWarm>},
    {"rate", Read<&Emitter::rate>},
    {"bursts", Read<&Emitter::bursts>},
    {"shape", Read<&Emitter::shape>},
    {"center", Read<&Emitter::center>},
    {"area", Read<&Emitter::area>},
    {"staysBehind", Read<&Emitter::staysBehind>},
    {"life", Read<&Emitter::life>},
    {"speed", Read<&Emitter::speed>},
    {"direction", Read<&Emitter::direction>},
    {"spread", Read<&Emitter::spread>},
    {"size", Read<&Emitter::size>},
    {"aspect", Read<&Emitter::aspect>},
    {"angle", Read<&Emitter::angle>},
    {"colors", Read<&Emitter::colors>},
    {"mixesColors", Read<&Emitter::mixesColors>},
    {"gravity", Read<&Emitter::gravity>},
    {"drag", Read<&Emitter::drag>},
    {"spin", Read<&Emitter::spin>},
    {"tumble", Read<&Emitter::tumble>},
    {"sway", Read<&Emitter::sway>},
    {"swayTime", Read<&Emitter::swayTime>},
    {"stretch", Read<&Emitter::stretch>},
    {"sizeOverLife", Read<&Emitter::sizeOverLife>},
    {"alphaOverLife", Read<&Emitter::alphaOverLife>},
    {"colorOverLife", Read<&Emitter::colorOverLife>},
};

void ReadAttribute(const SceneFile& file, pugi::xml_node element, pugi::xml_attribute attribute, Emitter& out)
{
    const std::string_view name = attribute.name();
    const auto* found = std::ranges::find(Attributes, name, &Attribute::name);
    if (found == std::end(Attributes))
        return file.Report(element, "an emitter has no \"" + std::string(name) + "\"");
    try {
        found->read(out, attribute.value());
    } catch (const std::invalid_argument& e) {
        file.Report(element, std::string(name) + ": " + e.what());
    }
}

} // namespace

std::vector<Emitter> ReadEmitters(const SceneFile& file)
{
    std::vector<Emitter> emitters;
    for (const auto element : file.Root().children("emitter")) {
        // Used only until the next `emplace_back`, which may move the emitters.
        Emitter& emitter = emitters.emplace_back();
        for (const auto attribute : element.attributes())
            ReadAttribute(file, element, attribute, emitter);
    }
    return emitters;
}

} // namespace engine
