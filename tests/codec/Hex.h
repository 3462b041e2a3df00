#pragma once

#include <string>
#include <string_view>

/// Bytes from and to text such as "cd 01 2c"; blanks are for the eye.
inline std::string FromHex(std::string_view hex)
{
    const auto digit = [](char c) { return c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10; };
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); ++i)
        if (hex[i] != ' ') {
            bytes += static_cast<char>(digit(hex[i]) << 4 | digit(hex[i + 1]));
            ++i;
        }
    return bytes;
}

inline std::string ToHex(std::string_view bytes)
{
    std::string hex;
    for (const char c : bytes) {
        const auto byte = static_cast<unsigned char>(c);
        hex += hex.empty() ? "" : " ";
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}
