/*
 * Turns styled text into placed glyphs in two stages. `Shape` takes over the next text and has
 * HarfBuzz shape the paragraphs that changed, in parts of the font size and thus independent of
 * the format. `Measure` and `Place` then scale the letters, break lines and stack them, and
 * `Place` goes on to cut what exceeds the room and align the rest. Letters, advances and break
 * positions share the character indices of the text, and y grows upwards, so lines lie at negative
 * heights. A text with at least one span must have been shaped before either is called.
 */
#include "engine/text/TextBlock.h"

#include "engine/text/LineBreaks.h"

#include <hb.h>

#include <algorithm>
#include <utility>

namespace engine {

namespace {

/// Tabs lead to the next multiple of this, in font sizes.
constexpr float TabWidth = 2;
constexpr char32_t EllipsisSign = 0x2026;

/// Characters that stand for something else than a glyph.
bool HasGlyph(char32_t character)
{
    return character >= ' ' && character != StyledText::Picture;
}

// Follows the chain of fallbacks to the first face that has the character. If none has it, the
// font's own face is returned, which may be null.
const FontFace* FaceFor(const Font& font, char32_t character)
{
    for (const Font* at = &font; at; at = at->fallback) {
        if (at->face && at->face->Has(character))
            return at->face.get();
    }
    return font.face.get();
}

/// Tags can ask for less than nothing.
float FontSizeOf(const TextAttributes& attributes, const TextFormat& format)
{
    return std::max(0.0F, attributes.size.At(format.fontSize));
}

template <class T>
std::size_t Index(T number)
{
    return static_cast<std::size_t>(number);
}

/// Walks along the attributes of a text together with its characters.
class SpanCursor
{
public:
    explicit SpanCursor(const StyledText& text) : text(text) {}
    const TextAttributes& At(int character)
    {
        while (at + 1 < text.spans.size() && text.spans[at + 1].start <= character)
            ++at;
        return text.spans[at].attributes;
    }
    /// Where the attributes change after the character that was asked for last.
    int End() const
    {
        return at + 1 < text.spans.size() ? text.spans[at + 1].start
                                          : static_cast<int>(text.characters.size());
    }

private:
    const StyledText& text;
    std::size_t at = 0;
};

} // namespace

bool IsBlank(char32_t character)
{
    return character <= ' ' || character == 0x3000;
}

/// The end of the last paragraph before anything differs from the next text.
int TextBlock::CommonParagraphs() const
{
    // For "12\n345" followed by "12\n346" the characters differ at 5, and the walk back to the
    // line break gives 3, so the first paragraph keeps its shapes.
    const auto [ours, theirs] = std::ranges::mismatch(text.characters, next.characters);
    int end = static_cast<int>(ours - text.characters.begin());
    const auto [span, nextSpan] =
        std::ranges::mismatch(text.spans, next.spans, [](const auto& a, const auto& b) {
            return a.start == b.start && a.attributes == b.attributes;
        });
    // Spans may differ where characters do not, for instance in their font. The earlier start of
    // the two lists counts, and a list that is merely longer differs at its first extra span.
    if (span != text.spans.end())
        end = std::min(end, span->start);
    if (nextSpan != next.spans.end())
        end = std::min(end, nextSpan->start);
    while (end > 0 && text.characters[Index(end - 1)] != '\n')
        --end;
    return end;
}

void TextBlock::Shape()
{
    // Must be found before the swap, while both texts are still in their places. The swap hands
    // the old text's memory to the next one.
    const int start = CommonParagraphs();
    std::swap(text, next);
    const int count = static_cast<int>(text.characters.size());
    std::erase_if(glyphs, [start](const Glyph& glyph) { return glyph.character >= start; });
    // Shrinking first makes the new entries start at 0, which matters because `ShapeRun` adds to
    // them.
    advances.resize(Index(start));
    advances.resize(Index(count));
    // A list that is still shorter must not grow here: the new entries would pass for known places
    // without a break.
    for (auto& known : breaks)
        known.resize(std::min(known.size(), Index(start)));

    SpanCursor spans(text);
    int at = start;
    while (at < count) {
        const char32_t first = text.characters[Index(at)];
        const Font* font = spans.At(at).font;
        const FontFace* face = HasGlyph(first) ? FaceFor(*font, first) : nullptr;
        int end = at + 1;
        if (face) {
            // Spaces stay in the run even if another face would supply them, so words from a
            // fallback font are not torn into separate runs.
            const auto continues = [&](char32_t character) {
                return HasGlyph(character) && (character == ' ' || FaceFor(*font, character) == face);
            };
            // Only a change of font ends a run here; colour or size may change within it, as
            // shapes do not depend on them.
            while (end < count && spans.At(end).font == font && continues(text.characters[Index(end)]))
                ++end;
            ShapeRun(at, end, *font, *face);
        }
        at = end;
    }
}

void TextBlock::ShapeRun(int start, int end, const Font& font, const FontFace& face)
{
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // The whole text is passed with a range, so that HarfBuzz sees the neighbours and its clusters
    // are indices into the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.characters.data()),
                        static_cast<int>(text.characters.size()), static_cast<unsigned>(start), end - start);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string("ja", 2));
    // Fills in only what is still unset, here the script, so direction and language have to be set
    // before.
    hb_buffer_guess_segment_properties(buffer);
    // Two letters drawn as one could not appear one after the other.
    static std::vector<hb_feature_t> features;
    features = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END}};
    for (const auto& name : font.features)
        hb_feature_from_string(name.data(), static_cast<int>(name.size()), &features.emplace_back());
    hb_shape(face.Shaper(), buffer, features.data(), static_cast<unsigned>(features.size()));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
        const int character = static_cast<int>(infos[i].cluster);
        // Several glyphs can belong to one character. Each is offset by the advance gathered so
        // far: after a glyph of 0.5, the next one starts at 0.5. Characters merged into an earlier
        // one keep an advance of 0.
        float& advance = advances[Index(character)];
        const Vec2 offset =
            Vec2{static_cast<float>(places[i].x_offset), static_cast<float>(places[i].y_offset)};
        glyphs.push_back({&face, infos[i].codepoint, Vec2{advance, 0} + offset * face.Scale(), character});
        advance += static_cast<float>(places[i].x_advance) * face.Scale();
    }
}

void TextBlock::MeasureLetters(const TextFormat& format, std::vector<Letter>& result) const
{
    result.resize(text.characters.size());
    SpanCursor spans(text);
    auto sprite = text.sprites.begin();
    for (std::size_t i = 0; i < result.size(); ++i) {
        const TextAttributes& attributes = spans.At(static_cast<int>(i));
        Letter& letter = result[i];
        letter = {};
        letter.size = FontSizeOf(attributes, format) * attributes.scale;
        // Relies on the pictures being in the order of their characters, as the parser adds them.
        if (sprite != text.sprites.end() && sprite->character == static_cast<int>(i)) {
            const Vec2 picture = (sprite++)->sprite->NativeSize();
            // The height is fixed and the width follows the picture's proportions: at size 24, a
            // picture of 64 by 32 is 24 * 1.1 * 2 = 52.8 wide. The lower limit avoids a division
            // by zero.
            letter.width = letter.size * PictureHeight * picture.x / std::max(picture.y, 1.0F);
        } else if (HasGlyph(text.characters[i])) {
            const float fixed = attributes.monospace.At(letter.size);
            const float natural = advances[i] * letter.size;
            letter.width = fixed > 0 ? fixed : natural;
            // Centres the glyph in its fixed place: 12 wide in a place of 20 gives 4. A wider
            // glyph gets a negative inset and sticks out on both sides.
            letter.inset = (letter.width - natural) / 2;
        }
        // Characters without width, such as line breaks or marks merged into the letter before,
        // must not add spacing of their own.
        if (letter.width > 0)
            letter.spacing = attributes.spacing.At(letter.size) + format.characterSpacing / 100 * letter.size;
    }
    for (const auto& gap : text.gaps) {
        // A gap at the very end of the text has no letter to stand before and is dropped.
        if (Index(gap.before) < result.size())
            result[Index(gap.before)].gap += gap.width.At(result[Index(gap.before)].size);
    }
}

void TextBlock::BreakLines(const TextFormat& format, std::vector<Letter>& measured,
                           std::vector<Line>& result) const
{
    result.clear();
    const auto& characters = text.characters;
    for (std::size_t start = 0, end = 0;; start = end) {
        // Without a further line break, `find` yields the largest number and the paragraph reaches
        // to the end. In an empty text, size - 1 wraps round to that same number and adding 1
        // gives 0, so one empty line results.
        end = std::min(characters.find('\n', start), characters.size() - 1) + 1;
        const std::size_t before = result.size();
        const auto breakAt = [&](LineBreaks where) {
            result.resize(before);
            BreakParagraph(static_cast<int>(start), static_cast<int>(end), where, format, measured, result);
            return result.size();
        };
        // Lines end between phrases where that takes no more of them.
        const std::size_t least = breakAt(LineBreaks::Letters);
        // Each attempt overwrites the positions in `measured` as well as the lines, so if phrases
        // take more lines, breaking by letters has to run again. A paragraph that fits on one line
        // needs no second attempt.
        if (least > before + 1 && format.align != TextAlign::Justified &&
            breakAt(LineBreaks::Phrases) > least)
            breakAt(LineBreaks::Letters);
        // A text that ends with a line break goes round once more with `start` at its end, which
        // adds the empty last line: "a\n" has two lines.
        if (end == characters.size() && (end == start || characters[end - 1] != '\n'))
            return;
    }
}

void TextBlock::BreakParagraph(int start, int end, LineBreaks where, const TextFormat& format,
                               std::vector<Letter>& measured, std::vector<Line>& result) const
{
    // Here 0 means that lines are never wrapped.
    const float room = format.wraps && format.room.x > 0 ? format.room.x + Tolerance : 0;
    Line line;
    line.first = start;
    float x = 0;
    const auto close = [&](int lineEnd, bool isWrapped) {
        line.end = lineEnd;
        line.isWrapped = isWrapped;
        int last = lineEnd - 1; // Blanks at the end of a line take no room.
        while (last >= line.first && IsBlank(text.characters[Index(last)]))
            --last;
        if (last >= line.first)
            line.width = measured[Index(last)].x + measured[Index(last)].width;
        result.push_back(line);
        line = {};
        line.first = lineEnd;
        x = 0;
    };
    for (int i = start; i < end; ++i) {
        const char32_t character = text.characters[Index(i)];
        Letter& letter = measured[Index(i)];
        if (character == '\t' && letter.size > 0)
            letter.width = letter.size * TabWidth - std::fmod(x, letter.size * TabWidth);
        // Blanks may run past the edge, and the first character of a line always stays, however
        // wide. Without the latter, no line could take it and the loop would not end.
        if (room > 0 && i > line.first && !IsBlank(character) && x + letter.gap + letter.width > room) {
            close(EndOfLine(line.first, i, where), true);
            // The loop's increment brings this to the first character of the new line. What lay
            // between the break and the character that was too far is placed again from x = 0.
            i = line.first - 1;
            continue;
        }
        letter.x = x + letter.gap;
        x = letter.x + letter.width + letter.spacing;
    }
    close(end, false);
}

int TextBlock::EndOfLine(int first, int tooFar, LineBreaks where) const
{
    auto& canBreakBefore = breaks[static_cast<std::size_t>(where)];
    // Called for each line that is too long, but the list is kept, so only what is not yet known
    // is worked out.
    FindLineBreaks(text.characters, where, canBreakBefore);
    int end = tooFar;
    // Stops short of `first`, as a break there would leave an empty line and make no progress.
    while (end > first && !canBreakBefore[Index(end)])
        --end;
    if (end > first)
        return end;
    // What is longer than the line has to end somewhere.
    return where == LineBreaks::Phrases ? EndOfLine(first, tooFar, LineBreaks::Letters) : tooFar;
}

void TextBlock::StackLines(const TextFormat& format, std::vector<Line>& result) const
{
    float y = 0;
    SpanCursor spans(text);
    for (Line& line : result) {
        float ascent = 0;
        float descent = 0;
        // A line break belongs to the line that it ends; an empty last line is as high as what it follows.
        int at = std::min(line.first, std::max(0, static_cast<int>(text.characters.size()) - 1));
        // Goes from span to span, not letter by letter, and runs at least once so that an empty
        // line gets a height too. The scale of raised letters is left out, so they do not make a
        // line lower.
        do {
            const TextAttributes& attributes = spans.At(at);
            const float fontSize = FontSizeOf(attributes, format);
            ascent = std::max(ascent, attributes.font->ascent * fontSize);
            descent = std::max(descent, attributes.font->descent * fontSize);
            at = spans.End();
        } while (at < line.end);
        line.top = y;
        // With an ascent of 18, a descent of 6, font size 20 and line spacing 10, the first line
        // has its baseline at -18 and its bottom at -24, and the next starts at -26.
        line.baseline = y - ascent;
        line.bottom = line.baseline - descent;
        y = line.bottom - format.lineSpacing / 100 * format.fontSize;
    }
}

Vec2 TextBlock::SizeOf(const std::vector<Line>& stacked) const
{
    float width = 0;
    for (const Line& line : stacked)
        width = std::max(width, line.width);
    // An empty text still has one line, but counts as having no height.
    return {width, text.characters.empty() ? 0 : -stacked.back().bottom};
}

Vec2 TextBlock::Measure(const TextFormat& format) const
{
    // These buffers are shared by all blocks and overwritten by each call. The letters and lines
    // of the last `Place` stay untouched.
    static std::vector<Letter> measured;
    static std::vector<Line> stacked;
    MeasureLetters(format, measured);
    BreakLines(format, measured, stacked);
    StackLines(format, stacked);
    return SizeOf(stacked);
}

void TextBlock::Place(const TextFormat& format)
{
    MeasureLetters(format, letters);
    BreakLines(format, letters, lines);
    StackLines(format, lines);
    visibleEnd = static_cast<int>(letters.size());
    ellipsis.reset();
    // A text meant for one line is cut only if it really has one; with line breaks in it, it runs
    // on.
    const bool runsOn = format.overflow == TextOverflow::Overflow ||
                        (format.overflow == TextOverflow::OneLine && lines.size() > 1);
    if (!runsOn)
        CutToRoom(format);
    // Comes after the cut, so that it counts only the remaining lines and includes the ellipsis.
    size = SizeOf(lines);
    AlignLines(format);
}

void TextBlock::CutToRoom(const TextFormat& format)
{
    const auto isTooLow = [&](const Line& line) {
        // At font size 20, 8.8 units may stand out: in a room 40 high, a line ending at -48 stays
        // and one ending at -50 goes.
        return format.room.y > 0 && -line.bottom - Air * format.fontSize > format.room.y;
    };
    const auto isTooWide = [&](const Line& line) {
        return format.room.x > 0 && line.width > format.room.x + Tolerance;
    };
    // The first line stays even in a room that is too low for it.
    const auto low = std::find_if(lines.begin() + 1, lines.end(), isTooLow);
    const auto wide = std::find_if(lines.begin(), low, isTooWide);
    if (low == lines.end() && wide == lines.end())
        return;
    // A line that is too wide is kept to be shortened, but everything after it goes. Otherwise the
    // text is cut before the first line that is too low, and the one above it takes the ellipsis.
    lines.erase(wide == low ? low : wide + 1, lines.end());
    CutLine(lines.back(), format);
}

void TextBlock::CutLine(Line& line, const TextFormat& format)
{
    const int last = std::max(line.first, line.end - 1);
    const TextAttributes& attributes = AttributesAt(last);
    const FontFace* face = FaceFor(*attributes.font, EllipsisSign);
    float extra = 0;
    if (face && format.overflow != TextOverflow::Truncate) {
        const float fontSize = letters[Index(last)].size;
        // The sign takes its size and font from the last character the line had before cutting,
        // even if that one is removed below.
        ellipsis = Ellipsis{{face, face->GlyphFor(EllipsisSign), {}, last}, 0, fontSize};
        extra = face->Advance(ellipsis->glyph.id) * fontSize;
    }
    // Leaves space for the sign: with 100 of room and a sign 20 wide, the last letter must end by
    // 80.01.
    const float room = format.room.x > 0 ? format.room.x + Tolerance - extra : 1e9F;
    const auto isKept = [&](int end) {
        const Letter& letter = letters[Index(end - 1)];
        return !IsBlank(text.characters[Index(end - 1)]) && letter.x + letter.width <= room;
    };
    // Drops blanks as well, so that the sign follows a letter directly. If nothing fits, the line
    // is empty and the sign stands alone at its start.
    while (line.end > line.first && !isKept(line.end))
        --line.end;
    visibleEnd = line.end;
    // Keeps `AlignLines` from stretching this line when the text is justified.
    line.isWrapped = false;
    line.width = 0;
    if (line.end > line.first)
        line.width = letters[Index(line.end - 1)].x + letters[Index(line.end - 1)].width;
    if (ellipsis)
        ellipsis->x = line.width;
    line.width += extra;
}

void TextBlock::AlignLines(const TextFormat& format)
{
    SpanCursor spans(text);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        Line& line = lines[i];
        // In an endless room this is minus the width, so centred lines lie around the origin and
        // right-aligned ones end at it.
        const float free = format.room.x - line.width;
        // The first character decides for the whole line; an empty line has none and follows the
        // format.
        const int own = line.first < line.end ? spans.At(line.first).align : -1;
        const TextAlign align = own >= 0 ? static_cast<TextAlign>(own) : format.align;
        float stretch = 0;
        if (align == TextAlign::Center)
            line.left = free / 2;
        else if (align == TextAlign::Right)
            line.left = free;
        else if (align == TextAlign::Justified && line.isWrapped)
            stretch = free / static_cast<float>(std::max(1, LastInk(line) - line.first));
        for (int at = line.first; at < line.end; ++at) {
            Letter& letter = letters[Index(at)];
            letter.x += line.left + stretch * static_cast<float>(at - line.first);
            letter.line = static_cast<int>(i);
        }
    }
    if (ellipsis)
        ellipsis->x += lines.back().left;
}

/// The last character of a line that is no blank.
int TextBlock::LastInk(const Line& line) const
{
    int last = line.end - 1;
    while (last > line.first && IsBlank(text.characters[Index(last)]))
        --last;
    return last;
}

const TextAttributes& TextBlock::AttributesAt(int character) const
{
    // Finds the first span that starts after the character; the one before it covers the
    // character. It exists because the first span starts at 0.
    const auto after = std::ranges::upper_bound(text.spans, character, {}, &StyledText::Span::start);
    return std::prev(after)->attributes;
}

int TextBlock::SpanEnd(const StyledText::Span& span) const
{
    // Compares addresses, so the span must be an element of this block's own list, not a copy.
    const bool isLast = &span == &text.spans.back();
    return isLast ? static_cast<int>(text.characters.size()) : (&span + 1)->start;
}

} // namespace engine
