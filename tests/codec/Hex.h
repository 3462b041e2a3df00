#pragma once

#include "engine/core/Values.h"

#include <span>
#include <string>
#include <string_view>

/// Bytes from and to text such as "cd 01 2c"; blanks are for the eye, and 'text' stands for itself.
inline engine::Bytes FromHex(std::string_view hex)
{
    const auto digit = [](char c) { return c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10; };
    engine::Bytes bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); ++i)
        if (hex[i] == '\'') {
            while (hex.at(++i) != '\'')
                bytes.push_back(static_cast<std::uint8_t>(hex[i]));
        } else if (hex[i] != ' ') {
            bytes.push_back(static_cast<std::uint8_t>(digit(hex[i]) << 4 | digit(hex[i + 1])));
            ++i;
        }
    return bytes;
}

inline std::string ToHex(std::span<const std::uint8_t> bytes)
{
    std::string hex;
    for (const std::uint8_t byte : bytes) {
        hex += hex.empty() ? "" : " ";
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}
