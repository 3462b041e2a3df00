/*
 * Turns the colour texts of scene files into colours. The palette is loaded at the first name
 * looked up and kept until ClearPalette; a text that is no palette name is tried as a colour
 * itself.
 */
#include "engine/scene/Palette.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneFile.h"

#include <charconv>
#include <map>
#include <optional>
#include <string>

namespace engine {

namespace {

using Colors = std::map<std::string, Color, std::less<>>;

Colors ReadPalette(const SceneFile& file)
{
    Colors colors;
    for (const auto element : file.Root()) {
        Color color;
        // An unreadable entry is reported and skipped; of two with the same name the later wins.
        if (Color::TryParse(element.attribute("value").value(), color))
            colors[element.attribute("name").value()] = color;
        else
            file.Report(element, "not a colour: " + std::string(element.attribute("value").value()));
    }
    return colors;
}

std::optional<Colors> palette;

const Colors& Palette()
{
    if (palette)
        return *palette;
    // Filled before loading, so that a file that fails is logged once and not tried again at each
    // lookup.
    palette.emplace();
    try {
        palette = ReadPalette(*SceneFile::Load("palette.xml"));
    } catch (const std::exception& e) {
        LogError(e.what());
    }
    return *palette;
}

bool TryReadName(std::string_view name, Color& out)
{
    if (name.starts_with('#'))
        return Color::TryParse(name, out);
    const Colors& colors = Palette();
    const auto found = colors.find(name);
    if (found == colors.end())
        return Color::TryParse(name, out);
    out = found->second;
    return true;
}

} // namespace

bool TryReadColor(std::string_view text, Color& out)
{
    const auto blank = text.find(' ');
    if (!TryReadName(text.substr(0, blank), out))
        return false;
    if (blank == std::string_view::npos)
        return true;
    text.remove_prefix(blank + 1);
    float percent = 0;
    // `out` already holds the colour without the opacity if this fails.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), percent);
    if (error != std::errc() || std::string_view(end, text.data() + text.size()) != "%")
        return false;
    // Multiplies the colour's own opacity: "40%" of 0.5 gives 0.2.
    out.a *= percent / 100;
    return true;
}

void ClearPalette()
{
    palette.reset();
}

Color PaletteColor(std::string_view name)
{
    Color color = Color::FromRgb(0xFF00FF);
    if (!TryReadName(name, color))
        LogError("the palette has no colour " + std::string(name));
    return color;
}

} // namespace engine
