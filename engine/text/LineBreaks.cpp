/*
 * Finds where lines may break and where a cursor may stop, by handing the text to ICU and
 * translating its answers back into indexes of the UTF-32 text. Line breaks are stored as flags
 * that can be extended as the text grows, and phrase breaks are corrected afterwards. The
 * iterators and their buffers are shared between calls, so two threads must not be in here at
 * once.
 */
#include "engine/text/LineBreaks.h"

#include <unicode/ubrk.h>

#include <algorithm>
#include <memory>
#include <string>

namespace engine {

namespace {

/// ICU reads UTF-16 and counts in it.
class Boundaries
{
public:
    Boundaries(UBreakIteratorType type, const char* locale)
    {
        // If opening fails, Visit reports nothing: no breaks are marked, and the cursor functions
        // give the text's end or start.
        UErrorCode error = U_ZERO_ERROR;
        iterator.reset(ubrk_open(type, locale, nullptr, 0, &error));
    }

    /// Calls back for each boundary but the first, as an index of the text.
    template <class F>
    void Visit(std::u32string_view text, F&& visit)
    {
        units.clear();
        starts.clear();
        for (std::size_t i = 0; i < text.size(); ++i) {
            const char32_t character = text[i];
            starts.push_back(static_cast<int>(i));
            if (character > 0xFFFF) {
                // U+1F600 becomes D83D and DE00. Both units get the same index, so "A", this
                // character and "B" have the starts 0, 1, 1, 2 and, for the end, 3.
                units += static_cast<char16_t>(0xD7C0 + (character >> 10));
                units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
                starts.push_back(static_cast<int>(i));
            } else {
                units += static_cast<char16_t>(character);
            }
        }
        starts.push_back(static_cast<int>(text.size()));
        if (!iterator)
            return;
        UErrorCode error = U_ZERO_ERROR;
        // ICU keeps pointing into the buffer, so it must stay unchanged until the loop ends; the
        // callback must not visit with the same object.
        ubrk_setText(iterator.get(), units.data(), static_cast<int>(units.size()), &error);
        for (int at = ubrk_next(iterator.get()); at != UBRK_DONE; at = ubrk_next(iterator.get()))
            visit(starts[static_cast<std::size_t>(at)]);
    }

private:
    struct Close
    {
        void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
    };
    std::unique_ptr<UBreakIterator, Close> iterator;
    std::u16string units;
    std::vector<int> starts;
};

Boundaries& LetterBoundaries()
{
    static Boundaries boundaries(UBRK_CHARACTER, "ja");
    return boundaries;
}

/// Words that the phrases' dictionary tears apart.
constexpr std::u32string_view WholeWords[]{U"やすくな", U"くださ", U"いただ", U"クリアする"};

void KeepWordsWhole(std::u32string_view text, std::size_t from, std::vector<bool>& canBreakBefore)
{
    for (const std::u32string_view word : WholeWords) {
        for (std::size_t at = text.find(word, from); at != text.npos; at = text.find(word, at + 1)) {
            // The break before the word stays: a word of three found at 3 loses those at 4 and 5.
            for (std::size_t inside = at + 1; inside < at + word.size(); ++inside)
                canBreakBefore[inside] = false;
        }
    }
    for (std::size_t i = from + 1; i < text.size(); ++i) {
        if (text[i - 1] == U'第') // An ordinal belongs to its number.
            canBreakBefore[i] = false;
    }
}

} // namespace

void FindLineBreaks(std::u32string_view text, LineBreaks where, std::vector<bool>& canBreakBefore)
{
    static Boundaries letters(UBRK_LINE, "ja@lb=strict");
    static Boundaries phrases(UBRK_LINE, "ja@lb=strict;lw=phrase");
    Boundaries& boundaries = where == LineBreaks::Phrases ? phrases : letters;
    // Flags already there are kept. With 4 flags and 10 characters the search starts at character
    // 4, and a boundary at 2 of that part sets flag 6.
    const std::size_t known = canBreakBefore.size();
    if (known > text.size())
        return;
    canBreakBefore.resize(text.size() + 1);
    boundaries.Visit(text.substr(known),
                     [&](int at) { canBreakBefore[known + static_cast<std::size_t>(at)] = true; });
    if (where == LineBreaks::Phrases)
        KeepWordsWhole(text, known, canBreakBefore);
}

// An "e" with a combining accent is one letter, so from 0 the answer is 2. At the end it is the
// text's length.
int NextLetter(std::u32string_view text, int from)
{
    int next = static_cast<int>(text.size());
    LetterBoundaries().Visit(text, [&](int at) {
        if (at > from)
            next = std::min(next, at);
    });
    return next;
}

int PreviousLetter(std::u32string_view text, int from)
{
    // Visit leaves out the boundary at 0, so it is the starting value here.
    int previous = 0;
    LetterBoundaries().Visit(text, [&](int at) {
        if (at < from)
            previous = std::max(previous, at);
    });
    return previous;
}

} // namespace engine
