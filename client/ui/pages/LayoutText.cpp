/*
 * Trims texts and takes them apart into lines without copying, by narrowing views, so the caller's
 * text must outlive the results.
 */
#include "client/ui/pages/LayoutText.h"

#include "engine/core/Log.h"
#include "engine/text/Utf.h"

#include <algorithm>

namespace k7n::Pages {

namespace {

bool IsWhite(char32_t c)
{
    // Needs whole characters: the bytes 0x85 and 0xA0 also occur inside other letters. U+200B,
    // which has no width, doesn't count.
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 ||
           (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
           c == 0x3000;
}

std::string_view TrimStart(std::string_view text)
{
    while (!text.empty()) {
        std::string_view rest = text;
        if (!IsWhite(engine::TakeCharacter(rest)))
            break;
        text = rest;
    }
    return text;
}

} // namespace

void WUNError::CustomLog(std::string_view message)
{
    engine::LogInfo("<color=#8765d5>[UILayout] " + std::string(message) + "</color>");
}

std::string_view WUNStringOperation::Trim(std::string_view text)
{
    return TrimEnd(TrimStart(text));
}

std::string_view WUNStringOperation::TrimEnd(std::string_view text)
{
    while (!text.empty()) {
        std::size_t last = text.size() - 1;
        // Back to the first byte of the last character; U+3000, for one, has three. If decoding
        // leaves bytes over, trimming stops.
        while (last > 0 && (text[last] & 0xC0) == 0x80)
            --last;
        std::string_view character = text.substr(last);
        if (!IsWhite(engine::TakeCharacter(character)) || !character.empty())
            break;
        text = text.substr(0, last);
    }
    return text;
}

std::optional<std::string_view> WUNStringOperation::TakeLine(std::string_view& text)
{
    if (text.empty())
        return {};
    // "a\r\n\r\nb" gives "a", an empty line and "b"; "a\n" gives only "a".
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(end);
    if (text.starts_with("\r\n"))
        text.remove_prefix(2);
    else if (!text.empty())
        text.remove_prefix(1);
    return line;
}

} // namespace k7n::Pages
