#pragma once

#include <algorithm>
#include <cctype>
#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Without the blanks and line ends around it.
inline std::string_view Trim(std::string_view text)
{
    constexpr std::string_view Blanks = " \t\r\n";
    const auto first = text.find_first_not_of(Blanks);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

/// All that stands between the separators, also where that is nothing.
inline std::vector<std::string_view> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string_view> parts;
    for (auto end = text.find(separator); end != text.npos; end = text.find(separator)) {
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    parts.push_back(text);
    return parts;
}

/// What stands between any number of these signs.
inline std::vector<std::string_view> Words(std::string_view text, std::string_view separators = " \t\r\n")
{
    std::vector<std::string_view> words;
    for (auto start = text.find_first_not_of(separators); start != text.npos;) {
        const auto end = std::min(text.find_first_of(separators, start), text.size());
        words.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(separators, end);
    }
    return words;
}

/// For names in ASCII letters; all others stay as they are.
inline std::string ToLower(std::string_view text)
{
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return lower;
}

/// The whole text as a number; none if it is anything else. "nan" and "inf" are numbers, too.
template <class T>
std::optional<T> ToNumber(std::string_view text)
{
    T number{};
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

} // namespace engine
