/*
 * Loads the font and text styles from the XML files in one folder and looks them up by name. The
 * first lookup that needs them builds a single Styles object, which isn't changed afterwards, so
 * references and pointers into its maps stay valid. Font styles are found regardless of case and
 * fall back to a plain one; text styles need the exact name and may be missing.
 */
#include "engine/text/FontStyle.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/io/Files.h"
#include "engine/scene/Palette.h"
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <map>
#include <set>

namespace engine {

namespace {

namespace fs = std::filesystem;

/// All styles that ship with the app. Each feature keeps its own in a file of its own.
class Styles
{
public:
    Styles()
    {
        std::error_code error;
        std::vector<fs::path> paths;
        // On an error the iterator becomes the end, so the loop stops without throwing and the
        // files listed until then are still read.
        for (fs::directory_iterator i(Folders::Get().content / "fontstyles", error), end; i != end;
             i.increment(error))
            paths.push_back(i->path());
        if (error)
            LogError("cannot read the folder fontstyles: " + error.message());
        // A folder lists its files in no fixed order. Since a later style replaces an earlier one
        // of the same name, sorting settles which one wins.
        std::ranges::sort(paths);
        for (const auto& path : paths)
            Read(*SceneFile::Load("fontstyles/" + path.filename().string()));
    }

    std::map<std::string, FontStyle, std::less<>> fontStyles;
    std::map<std::string, TextStyle, std::less<>> textStyles;

private:
    void Read(const SceneFile& file)
    {
        for (const auto element : file.Root().children("fontStyle"))
            ReadFontStyle(file, element);
        for (const auto element : file.Root().children("textStyle")) {
            TextStyle style{element.attribute("name").value(), {}};
            for (const auto attribute : element.attributes()) {
                // Every other attribute becomes a tag, in the order written: size="20" is stored
                // as the pair size and 20.
                if (std::string_view(attribute.name()) != "name")
                    style.tags.emplace_back(attribute.name(), attribute.value());
            }
            textStyles[style.name] = std::move(style);
        }
    }

    void ReadFontStyle(const SceneFile& file, pugi::xml_node element)
    {
        // Tells whether the attribute is there, even if its text is no colour; that is reported.
        const auto color = [&](const char* name, Color& value) {
            const std::string_view text = element.attribute(name).value();
            if (!text.empty() && !TryReadColor(text, value))
                file.Report(element, "not a colour: " + std::string(text));
            return !text.empty();
        };
        FontStyle style;
        style.name = element.attribute("name").value();
        // The order matters: "color" sets both ends, "top" and "bottom" then replace one each, and
        // the middle is mixed from the result unless it is given itself. White as "color" with a
        // black "bottom" thus gets a grey middle.
        if (color("color", style.top))
            style.bottom = style.top;
        color("top", style.top);
        color("bottom", style.bottom);
        style.middle = Lerp(style.top, style.bottom, 0.5F);
        color("middle", style.middle);
        style.middleAt = element.attribute("middleAt").as_float(style.middleAt);
        style.dilate = element.attribute("dilate").as_float();
        color("outline", style.outline);
        style.outlineWidth = element.attribute("outlineWidth").as_float();
        color("shadow", style.shadow);
        const std::string offset = element.attribute("shadowOffset").value();
        if (!offset.empty() &&
            std::sscanf(offset.c_str(), "%f %f", &style.shadowOffset.x, &style.shadowOffset.y) != 2)
            file.Report(element, "shadowOffset wants two numbers");
        style.shadowSoftness = element.attribute("shadowSoftness").as_float();
        // Keyed in lower case, to match the lowered name in FontStyle::Find.
        fontStyles[ToLower(style.name)] = std::move(style);
    }
};

const Styles& GetStyles()
{
    static const Styles styles;
    return styles;
}

} // namespace

const FontStyle& FontStyle::Find(std::string_view name)
{
    static const FontStyle plain;
    // No name is no mistake, so nothing is logged, and the styles needn't be loaded.
    if (name.empty())
        return plain;
    const auto& styles = GetStyles().fontStyles;
    const std::string lower = ToLower(name);
    auto found = styles.find(lower);
    // Tries again with what follows the last underscore: "Menu_Title" is sought as "menu_title",
    // then as "title". Without an underscore this repeats the first search.
    if (found == styles.end())
        found = styles.find(std::string_view(lower).substr(lower.rfind('_') + 1));
    if (found != styles.end())
        return found->second;
    // Remembers the names already logged, as the same text may ask again and again.
    static std::set<std::string, std::less<>> reported;
    if (reported.emplace(name).second)
        LogError("there is no font style \"" + std::string(name) + "\" under fontstyles/");
    return plain;
}

const TextStyle* TextStyle::Find(std::string_view name)
{
    const auto& styles = GetStyles().textStyles;
    const auto found = styles.find(name);
    // An unknown name gives null without a log entry; the caller has to check.
    return found == styles.end() ? nullptr : &found->second;
}

} // namespace engine
