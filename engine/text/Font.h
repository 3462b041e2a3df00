#pragma once

#include "engine/text/DistanceField.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct hb_buffer_t;
struct hb_font_t;

namespace engine {

/// The letters of one font file. Lengths are fractions of the font size.
class FontFace
{
public:
    /// Throws with the file's name when it can't be read as a font.
    FontFace(const std::string& file, int index);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool Has(char32_t character) const { return GlyphFor(character) != 0; }
    std::uint32_t GlyphFor(char32_t character) const;
    float Advance(std::uint32_t glyph) const;
    /// The glyph's shape at this many texels per font size, seen from its origin on the baseline.
    Outline GlyphOutline(std::uint32_t glyph, float texelsPerEm) const;
    hb_font_t* Shaper() const { return shaper; }
    /// Of lengths in the shaper's results.
    float Scale() const { return scale; }
    int Id() const { return id; }

private:
    hb_font_t* shaper = nullptr;
    float scale = 1;
    int id = 0;
};

/// What labels and the tag <font=...> name: letters, their place in the line, and what stands in for letters
/// that it lacks. The fonts are listed in `fonts/Fonts.xml`; their files come with the system.
struct Font
{
    std::string name;
    std::shared_ptr<const FontFace> face; ///< None when the system has no font at all: texts stay invisible.
    std::vector<std::string> features;    ///< As "tnum": figures of one width.
    /// The line's height above and below the baseline. Their middle is the middle of the letters, so that a
    /// text stands in the middle of its button.
    float ascent = 1.1F;
    float descent = 0.34F;
    const Font* bolder = nullptr;
    const Font* fallback = nullptr;

    /// Unknown names are logged once and give the default font.
    static const Font& Find(std::string_view name);
};

} // namespace engine
