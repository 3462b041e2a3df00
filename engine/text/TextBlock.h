#pragma once

#include "engine/text/Label.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/Markup.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

/// Characters without ink.
bool IsBlank(char32_t character);

struct TextFormat
{
    float fontSize = 24;
    Vec2 room; ///< 0: endless.
    bool wraps = false;
    TextOverflow overflow = TextOverflow::Overflow;
    TextAlign align = TextAlign::Left;
    float characterSpacing = 0; ///< Hundredths of the font size, as is the next.
    float lineSpacing = 0;
};

/// A text on its way from markup to placed letters. It keeps the memory that it once took, and the shapes of
/// the paragraphs before the first change: numbers that count and texts that are filled step by step cost
/// little.
class TextBlock
{
public:
    /// What is to be set next. `Shape` takes it over.
    StyledText& Next() { return next; }
    void Shape();

    Vec2 Measure(const TextFormat& format) const;
    /// Places all letters. The origin is the upper left corner of the room, or of the text if that is
    /// endless.
    void Place(const TextFormat& format);

    struct Glyph
    {
        const FontFace* face;
        std::uint32_t id;
        Vec2 offset; ///< From its letter's place, in parts of the font size.
        int character;
    };
    struct Letter
    {
        float size = 0;
        float gap = 0; ///< Before it, by the tag for that.
        float x = 0;
        float inset = 0; ///< Of a glyph that is narrower than its place, by the tag for one width.
        float width = 0;
        float spacing = 0; ///< Between it and the next.
        int line = 0;
    };
    struct Line
    {
        int first = 0;
        int end = 0;
        float left = 0;
        float width = 0; ///< Without blanks at its end.
        float top = 0;
        float baseline = 0;
        float bottom = 0;
        bool isWrapped = false; ///< It ends where the room does, not the paragraph.
    };

    const StyledText& Text() const { return text; }
    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    const std::vector<Letter>& Letters() const { return letters; }
    const std::vector<Line>& Lines() const { return lines; }
    Vec2 Size() const { return size; }
    /// Letters from here on were cut off.
    int VisibleEnd() const { return visibleEnd; }
    /// The sign that tells so, at the end of the last line.
    struct Ellipsis
    {
        Glyph glyph;
        float x;
        float size;
    };
    const std::optional<Ellipsis>& GetEllipsis() const { return ellipsis; }
    const TextAttributes& AttributesAt(int character) const;
    int SpanEnd(const StyledText::Span& span) const;
    /// Of pictures between letters, in font sizes.
    static constexpr float PictureHeight = 1.1F;
    /// What a line is higher than its letters. It may stand out of a room that is made to measure.
    static constexpr float Air = 0.44F;
    /// Rooms that were sized to a text must hold it, whatever was rounded on the way.
    static constexpr float Tolerance = 0.01F;

private:
    int CommonParagraphs() const;
    void ShapeRun(int start, int end, const Font& font, const FontFace& face);
    void MeasureLetters(const TextFormat& format, std::vector<Letter>& result) const;
    void BreakLines(const TextFormat& format, std::vector<Letter>& measured, std::vector<Line>& result) const;
    void BreakParagraph(int start, int end, LineBreaks where, const TextFormat& format,
                        std::vector<Letter>& measured, std::vector<Line>& result) const;
    int EndOfLine(int first, int tooFar, LineBreaks where) const;
    void StackLines(const TextFormat& format, std::vector<Line>& result) const;
    Vec2 SizeOf(const std::vector<Line>& stacked) const;
    void CutToRoom(const TextFormat& format);
    void CutLine(Line& line, const TextFormat& format);
    void AlignLines(const TextFormat& format);
    int LastInk(const Line& line) const;

    StyledText next;
    StyledText text;
    std::vector<Glyph> glyphs;
    std::vector<float> advances;         ///< In parts of the font size.
    mutable std::vector<bool> breaks[2]; ///< For each kind; empty until a line is too long.
    std::vector<Letter> letters;
    std::vector<Line> lines;
    Vec2 size;
    int visibleEnd = 0;
    std::optional<Ellipsis> ellipsis;
};

} // namespace engine
