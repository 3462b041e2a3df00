/*
 * Converts between UTF-8 and UTF-32 and measures UTF-8 text in UTF-16 units. The functions that
 * read UTF-8 do so through TakeCharacter, which takes at least one byte at each call, so their
 * loops end on broken text too and agree on what counts as a character.
 */
#include "engine/text/Utf.h"

#include <cstddef>
#include <cstdint>

namespace engine {

namespace {

constexpr char32_t Broken = 0xFFFD;

} // namespace

char32_t TakeCharacter(std::string_view& text)
{
    const auto first = static_cast<std::uint8_t>(text[0]);
    // Zero marks bytes that cannot begin a character: continuation bytes, 0xC0 and 0xC1, and those
    // from 0xF5 on.
    const std::size_t length = first < 0x80   ? 1
                               : first < 0xC2 ? 0
                               : first < 0xE0 ? 2
                               : first < 0xF0 ? 3
                               : first < 0xF5 ? 4
                                              : 0;
    if (length == 1) {
        text.remove_prefix(1);
        return first;
    }
    // Keeps the payload of the first byte: 5 bits for a length of 2, 4 for 3, 3 for 4.
    char32_t character = first & (0x7FU >> length);
    bool isWhole = length != 0 && length <= text.size();
    for (std::size_t i = 1; isWhole && i < length; ++i) {
        const auto next = static_cast<std::uint8_t>(text[i]);
        isWhole = (next & 0xC0) == 0x80;
        character = character << 6 | (next & 0x3FU);
    }
    // The least character each length may hold. E0 80 80 decodes to 0, which is below 0x800, and
    // is refused as overlong.
    constexpr char32_t Least[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    if (!isWhole || character < Least[length] || isSurrogate || character > 0x10FFFF) {
        // Only one byte goes, so that a good character after it survives: E2 41 reads as U+FFFD
        // and then A.
        text.remove_prefix(1);
        return Broken;
    }
    text.remove_prefix(length);
    return character;
}

void AppendUtf8(std::string& text, char32_t character)
{
    const auto add = [&text](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        add(character);
    } else if (character < 0x800) {
        add(0xC0 | character >> 6);
        add(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        add(0xE0 | character >> 12);
        add(0x80 | (character >> 6 & 0x3F));
        add(0x80 | (character & 0x3F));
    } else {
        add(0xF0 | character >> 18);
        add(0x80 | (character >> 12 & 0x3F));
        add(0x80 | (character >> 6 & 0x3F));
        add(0x80 | (character & 0x3F));
    }
}

std::u32string ToUtf32(std::string_view text)
{
    std::u32string result;
    // Enough in any case: each character takes up one byte or more.
    result.reserve(text.size());
    while (!text.empty())
        result += TakeCharacter(text);
    return result;
}

std::string ToUtf8(std::u32string_view text)
{
    std::string result;
    // Three bytes suffice up to U+FFFF; beyond that the string may have to grow.
    result.reserve(text.size() * 3);
    for (const char32_t character : text)
        AppendUtf8(result, character);
    return result;
}

int Utf16Length(std::string_view text)
{
    int length = 0;
    while (!text.empty())
        length += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}

std::string_view TakeUtf16(std::string_view text, int units)
{
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view next = rest;
        // With 2 units, a letter followed by an emoji leaves 1 and then -1: only the letter is
        // kept.
        units -= TakeCharacter(next) > 0xFFFF ? 2 : 1;
        if (units < 0)
            break;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}

} // namespace engine
