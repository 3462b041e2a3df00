/*
 * Reads the cast from text compiled into the program. PersonOf cuts out the lines of one person;
 * Text, Color and Number search them by key, and a value that begins with "@" is looked up once
 * more through SharedText.
 */
#include "tools/cast/People.h"

#include "engine/core/Strings.h"
#include "tools/cast/Look.h"

#include <charconv>
#include <string>

namespace cast {

namespace {

constexpr std::string_view People =
#include "tools/cast/people.txt"
    ;

/// What follows a word at the start of a line.
std::string_view After(std::string_view text, std::string_view start)
{
    for (std::size_t at = 0; (at = text.find(start, at)) != std::string_view::npos; at += start.size()) {
        const std::string_view rest = text.substr(at + start.size());
        // A longer word fails here: a search for "eye" passes over "eyes blue".
        if (rest.starts_with(' '))
            return engine::Trim(rest.substr(0, rest.find('\n')));
    }
    return {};
}

} // namespace

std::string_view SharedText(std::string_view name)
{
    return After(People, "\n@" + std::string(name));
}

std::string_view Person::Text(std::string_view key) const
{
    const std::string_view text = After(lines, "\n  " + std::string(key));
    return text.starts_with('@') ? SharedText(text.substr(1)) : text;
}

engine::Color Person::Color(std::string_view key) const
{
    std::uint32_t rgb = 0;
    // The key must exist, as substr(1) throws on an empty text.
    const std::string_view text = Text(key).substr(1);
    std::from_chars(text.data(), text.data() + text.size(), rgb, 16);
    return engine::Color::FromRgb(rgb);
}

float Person::Number(std::string_view key, float fallback) const
{
    const std::string_view text = Text(key);
    // On failure from_chars leaves fallback untouched.
    std::from_chars(text.data(), text.data() + text.size(), fallback);
    return fallback;
}

Person PersonOf(std::uint32_t id)
{
    // Each begins after an empty line; what several share stands before them.
    std::string_view rest = People;
    // Id 1 gives 0 and skips one block, the shared one; id 0 gives the last person.
    for (std::uint32_t i = 0; i <= (id + CastSize - 1) % CastSize; ++i)
        rest.remove_prefix(rest.find("\n\n") + 2);
    return Person(rest.substr(0, rest.find("\n\n")));
}

} // namespace cast
