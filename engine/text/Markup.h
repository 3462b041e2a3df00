#pragma once

#include "engine/draw/Texture.h"
#include "engine/text/Font.h"
#include "engine/text/FontStyle.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A length in units of the layout plus parts of a font size.
struct Length
{
    float units = 0;
    float em = 0;

    float At(float fontSize) const { return units + em * fontSize; }
    bool operator==(const Length&) const = default;
};

/// What tags make of the letters after them.
struct TextAttributes
{
    const Font* font = nullptr; ///< Always set in a text.
    const FontStyle* style = nullptr;
    Length size{0, 1}; ///< Of the label's font size.
    float scale = 1;   ///< Of raised and lowered letters.
    Length rise;       ///< Above the baseline.
    Length spacing;    ///< Between letters, beyond the label's own.
    Length monospace;  ///< The width of every letter, if set.
    Color color;
    bool hasColor = false; ///< Otherwise it is the label's.
    float alpha = 1;
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool isStruck = false;
    int link = -1;
    int align = -1; ///< A `TextAlign`, or the label's.

    bool operator==(const TextAttributes&) const = default;
};

/// A text without its tags. Line breaks and pictures count as characters.
struct StyledText
{
    static constexpr char32_t Picture = 0xFFFC;

    struct Span
    {
        int start;
        TextAttributes attributes;
    };
    struct InlineSprite
    {
        int character;
        Own<Sprite> sprite;
        bool takesColor; ///< A white shape, painted like a letter.
    };
    struct Gap
    {
        int before;
        Length width;
    };

    std::u32string characters;
    std::vector<Span> spans; ///< Each reaches to the next; the first starts at 0.
    std::vector<std::string> links;
    std::vector<InlineSprite> sprites;
    std::vector<Gap> gaps;

    void Clear();
};

/// Reads a text with tags. One that is unknown, or whose value makes no sense, is shown as it stands.
void ParseMarkup(std::string_view text, const TextAttributes& base, StyledText& result);
/// Without tags.
void ReadPlainText(std::string_view text, const TextAttributes& base, StyledText& result);

/// What <style=...> does.
void ApplyTextStyle(std::string_view name, TextAttributes& attributes);

} // namespace engine
