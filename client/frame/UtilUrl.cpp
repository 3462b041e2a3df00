/*
 * Percent-encodes a text byte by byte, so a UTF-8 character of several bytes yields several
 * groups.
 */
#include "client/frame/UtilUrl.h"

#include <cctype>

namespace k7n::Util {

std::string EscapeForUrl(std::string_view text)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (const char c : text) {
        // A negative char would be invalid for std::isalnum and as an index below.
        const auto byte = static_cast<unsigned char>(c);
        if (std::isalnum(byte) || std::string_view("-_.~").find(c) != std::string_view::npos)
            escaped += c;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

} // namespace k7n::Util
