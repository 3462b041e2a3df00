#pragma once

#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

namespace engine {

/// Without the blanks and line ends around it.
inline std::string_view Trim(std::string_view text)
{
    constexpr std::string_view Blanks = " \t\r\n";
    const auto first = text.find_first_not_of(Blanks);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

/// For names in ASCII letters; all others stay as they are.
inline std::string ToLower(std::string_view text)
{
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return lower;
}

} // namespace engine
