/*
 * Finds the fonts that texts name and reads their glyphs. On the first Font::Find a table is built
 * from the font list: fontconfig picks a file for each entry, OpenFace opens it through HarfBuzz,
 * and a second pass links fonts to each other. After that the table is only read, so the
 * references that Find returns stay valid. FontFace converts the file's units into fractions of
 * the font size, and Pen carries glyph shapes into an Outline.
 */
#include "engine/text/Font.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneFile.h"

#include <fontconfig/fontconfig.h>
#include <hb-ot.h>

#include <deque>
#include <map>
#include <set>
#include <stdexcept>

namespace engine {

namespace {

/// Collects what HarfBuzz tells of a glyph's shape.
struct Pen
{
    Outline outline;
    // Texels for each of the font's own units.
    float scale;

    // HarfBuzz passes the pen through as the untyped pointer given to hb_font_get_glyph_shape.
    static Pen& Of(void* data) { return *static_cast<Pen*>(data); }
    Vec2 At(float x, float y) const { return Vec2{x, y} * scale; }

    static void MoveTo(hb_draw_funcs_t*, void* pen, hb_draw_state_t*, float x, float y, void*)
    {
        Of(pen).outline.MoveTo(Of(pen).At(x, y));
    }
    static void LineTo(hb_draw_funcs_t*, void* pen, hb_draw_state_t*, float x, float y, void*)
    {
        Of(pen).outline.LineTo(Of(pen).At(x, y));
    }
    static void QuadraticTo(hb_draw_funcs_t*, void* pen, hb_draw_state_t*, float x1, float y1, float x,
                            float y, void*)
    {
        Of(pen).outline.CurveTo(Of(pen).At(x1, y1), Of(pen).At(x, y));
    }
    static void CubicTo(hb_draw_funcs_t*, void* pen, hb_draw_state_t*, float x1, float y1, float x2, float y2,
                        float x, float y, void*)
    {
        Of(pen).outline.CurveTo(Of(pen).At(x1, y1), Of(pen).At(x2, y2), Of(pen).At(x, y));
    }
    static void Close(hb_draw_funcs_t*, void* pen, hb_draw_state_t*, void*) { Of(pen).outline.Close(); }

    // Made once and then immutable, so one set serves all glyphs; the state of a drawing lives in
    // the pen.
    static hb_draw_funcs_t* Functions()
    {
        static hb_draw_funcs_t* const functions = [] {
            hb_draw_funcs_t* made = hb_draw_funcs_create();
            hb_draw_funcs_set_move_to_func(made, MoveTo, nullptr, nullptr);
            hb_draw_funcs_set_line_to_func(made, LineTo, nullptr, nullptr);
            hb_draw_funcs_set_quadratic_to_func(made, QuadraticTo, nullptr, nullptr);
            hb_draw_funcs_set_cubic_to_func(made, CubicTo, nullptr, nullptr);
            hb_draw_funcs_set_close_path_func(made, Close, nullptr, nullptr);
            hb_draw_funcs_make_immutable(made);
            return made;
        }();
        return functions;
    }
};

// An empty path means that nothing was found.
struct FontFile
{
    std::string path;
    int index = 0;
    std::string description; ///< What the system really found.
    bool isExact = false;
};

/// Asks the system for a font. It always names the nearest one, if there is any at all.
FontFile FindFile(const std::string& family, const std::string& weight)
{
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const auto text = [](FcPattern* pattern, const char* key) {
        // Stays null when the pattern lacks the key, which then gives an empty string.
        FcChar8* value = nullptr;
        FcPatternGetString(pattern, key, 0, &value);
        return std::string(value ? reinterpret_cast<const char*>(value) : "");
    };
    const auto number = [](FcPattern* pattern, const char* key) {
        int value = 0;
        FcPatternGetInteger(pattern, key, 0, &value);
        return value;
    };
    const std::string name = family + ":" + weight + ":outline=true";
    const Pattern wanted(FcNameParse(reinterpret_cast<const FcChar8*>(name.c_str())), FcPatternDestroy);
    if (!wanted)
        return {};
    // Must be read before the substitutions below, which can fill in or change the pattern's
    // values; otherwise the result wouldn't be compared with what was asked for.
    const int wantedWeight = number(wanted.get(), FC_WEIGHT);
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result{};
    const Pattern found(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
    if (!found)
        return {};
    // Collections list their family in several languages; the one that was asked for may not be the first.
    bool isFamily = false;
    FcChar8* value = nullptr;
    for (int i = 0; FcPatternGetString(found.get(), FC_FAMILY, i, &value) == FcResultMatch; ++i)
        isFamily |= family == reinterpret_cast<const char*>(value);
    // The strings are copied, so they outlive both the pattern and the FcFini at the end of
    // loading.
    return {text(found.get(), FC_FILE), number(found.get(), FC_INDEX), text(found.get(), FC_FULLNAME),
            isFamily && number(found.get(), FC_WEIGHT) == wantedWeight};
}

/// Opens each font file once, whatever number of fonts uses it.
std::shared_ptr<const FontFace> OpenFace(const FontFile& file)
{
    // Keyed by path and index, since one collection file holds several faces. The map keeps its
    // share, so a face lives on without any font. If opening throws, the entry stays null and the
    // next request tries again.
    static std::map<std::pair<std::string, int>, std::shared_ptr<const FontFace>> faces;
    auto& face = faces[{file.path, file.index}];
    if (!face)
        face = std::make_shared<FontFace>(file.path, file.index);
    return face;
}

class FontTable
{
public:
    FontTable()
    {
        try {
            const auto file = SceneFile::Load("fonts/Fonts.xml");
            for (const auto element : file->Root().children("font"))
                Add(*file, element);
            // A pass of its own, because an entry may name a font that is listed after it.
            for (const auto element : file->Root().children("font"))
                Connect(*file, element);
        } catch (const std::exception& error) {
            LogError(error.what());
        }
        // Default() needs at least one entry, even when the list couldn't be read. This one has no
        // face and can't be found by name.
        if (fonts.empty())
            fonts.emplace_back().name = "Default";
        FcFini(); // Nobody asks the system again.
    }

    const Font* TryFind(std::string_view name) const
    {
        const auto found = names.find(name);
        return found == names.end() ? nullptr : found->second;
    }
    // The font listed first serves as the default.
    const Font& Default() const { return fonts.front(); }

private:
    void Add(const SceneFile& file, pugi::xml_node element)
    {
        Font& font = fonts.emplace_back();
        font.name = element.attribute("name").value();
        // Without the attribute, the value set in Font stays.
        font.ascent = element.attribute("ascent").as_float(font.ascent);
        font.descent = element.attribute("descent").as_float(font.descent);
        const auto features = Words(element.attribute("features").value(), ",");
        font.features.assign(features.begin(), features.end());
        // emplace keeps the first owner of a name, so a later font or alias with the same name
        // doesn't replace it.
        names.emplace(font.name, &font);
        for (const std::string_view alias : Words(element.attribute("alias").value(), "|"))
            names.emplace(alias, &font);

        const std::string family = element.attribute("family").value();
        const std::string weight = element.attribute("weight").value();
        const FontFile found = FindFile(family, weight);
        if (!found.isExact) {
            file.Report(element,
                        "the system lacks the font " + family + " " + weight + " (package " +
                            element.attribute("package").value() + "); " +
                            (found.path.empty() ? "no other can stand in for it, its texts stay invisible"
                                                : found.description + " stands in for it"));
        }
        if (!found.path.empty()) {
            // A broken file costs only this font its face; the other entries still load.
            try {
                font.face = OpenFace(found);
            } catch (const std::exception& error) {
                file.Report(element, error.what());
            }
        }
    }

    void Connect(const SceneFile& file, pugi::xml_node element)
    {
        const auto find = [&](const char* attribute) -> const Font* {
            const std::string_view name = element.attribute(attribute).value();
            const Font* found = TryFind(name);
            if (!found && !name.empty())
                file.Report(element, "there is no font " + std::string(name));
            return found;
        };
        // Add has entered every name by now, so this lookup can't fail. With a name listed twice,
        // both elements end up here at the same font, and the later links win.
        Font& font = *names.at(element.attribute("name").value());
        font.bolder = find("bolder");
        font.fallback = find("fallback");
    }

    // A deque, because names, bolder and fallback hold pointers into it, and growing at the end
    // doesn't move its elements.
    std::deque<Font> fonts;
    std::map<std::string, Font*, std::less<>> names;
};

} // namespace

FontFace::FontFace(const std::string& file, int index)
{
    static int lastId = 0;
    hb_blob_t* blob = hb_blob_create_from_file_or_fail(file.c_str());
    if (!blob)
        throw std::runtime_error("cannot read the font file " + file);
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(index));
    // Gives up only this function's reference: the face holds its own on the blob, as the font
    // does on the face further down.
    hb_blob_destroy(blob);
    // HarfBuzz makes an empty face out of unreadable data instead of failing, so the glyph count
    // is what tells.
    const bool isFont = hb_face_get_glyph_count(face) > 0;
    if (isFont) {
        shaper = hb_font_create(face);
        // With 1000 units per em the scale is 0.001, and an advance of 600 units becomes 0.6 of
        // the font size.
        scale = 1.0F / static_cast<float>(hb_face_get_upem(face));
        // Ids count from 1, so 0 belongs to no opened face.
        id = ++lastId;
    }
    // Released before the throw, as the destructor doesn't run for a constructor that fails.
    hb_face_destroy(face);
    if (!isFont)
        throw std::runtime_error("not a font file: " + file);
}

FontFace::~FontFace()
{
    hb_font_destroy(shaper);
}

std::uint32_t FontFace::GlyphFor(char32_t character) const
{
    // Stays 0 for a character that the font lacks, which is what Has tests for.
    hb_codepoint_t glyph = 0;
    hb_font_get_nominal_glyph(shaper, character, &glyph);
    return glyph;
}

float FontFace::Advance(std::uint32_t glyph) const
{
    return static_cast<float>(hb_font_get_glyph_h_advance(shaper, glyph)) * scale;
}

Outline FontFace::GlyphOutline(std::uint32_t glyph, float texelsPerEm) const
{
    // For 48 texels per em and 1000 units, a unit is 0.048 texels, and a stem of 500 units 24
    // texels high.
    Pen pen{{}, texelsPerEm * scale};
    pen.outline.pieces.reserve(256);
    hb_font_get_glyph_shape(shaper, glyph, Pen::Functions(), &pen);
    // Adds nothing if the last contour already ended at its start.
    pen.outline.Close();
    // A member isn't moved out on its own as a local variable would be; without the move all
    // pieces would be copied.
    return std::move(pen.outline);
}

const Font& Font::Find(std::string_view name)
{
    static const FontTable table;
    // A name may carry the folder that it once lay in.
    const std::string_view plain = name.substr(name.rfind('/') + 1);
    if (const Font* found = table.TryFind(plain))
        return *found;
    static std::set<std::string, std::less<>> reported;
    // An empty name quietly means the default font.
    if (!name.empty() && reported.emplace(name).second)
        LogError("there is no font \"" + std::string(name) + "\" in fonts/Fonts.xml");
    return table.Default();
}

} // namespace engine
