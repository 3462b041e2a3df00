/*
 * Turns bytes into Base64 text and back, three bytes to four digits. Both directions gather a
 * group in a 24-bit number with the first byte on top, and cut it up again from there. `Digits` is
 * the one alphabet: the table for reading is built from it at compile time, so the two can't
 * disagree.
 */
#include "engine/io/Files.h"

#include <array>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Maps a character to its value from 0 to 63; -1 marks what isn't a digit. That includes '=', so
// padding in a wrong place is refused.
constexpr std::array<std::int8_t, 256> Values = [] {
    std::array<std::int8_t, 256> values{};
    values.fill(-1);
    for (std::size_t i = 0; i < Digits.size(); ++i)
        values[static_cast<unsigned char>(Digits[i])] = static_cast<std::int8_t>(i);
    return values;
}();

} // namespace

std::string ToBase64(std::span<const std::uint8_t> data)
{
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < data.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(3, data.size() - i);
        std::uint32_t group = 0;
        // Missing bytes count as zero. For the single byte 0x4D the group is 0x4D0000, its first
        // two digits are 19 and 16, and the text is "TQ==".
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < count ? data[i + k] : 0U);
        for (std::size_t k = 0; k < 4; ++k)
            text += k <= count ? Digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

Bytes FromBase64(std::string_view text)
{
    if (text.size() % 4 != 0)
        throw std::runtime_error("not Base64: the length is no multiple of 4");
    Bytes data;
    data.reserve(text.size() / 4 * 3);
    for (std::size_t i = 0; i < text.size(); i += 4) {
        const bool isLast = i + 4 == text.size();
        // Only the last group may be padded.
        const std::size_t padding = !isLast ? 0 : text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 4; ++k) {
            const int value = k + padding >= 4 ? 0 : Values[static_cast<unsigned char>(text[i + k])];
            if (value < 0)
                throw std::runtime_error("not Base64: a wrong character at " + std::to_string(i + k));
            group = group << 6 | static_cast<std::uint32_t>(value);
        }
        // Each '=' takes one byte away: "TQ==" has a padding of 2 and gives one byte, 0x4D.
        for (std::size_t k = 0; k + padding < 3; ++k)
            data.push_back(static_cast<std::uint8_t>(group >> (16 - 8 * k)));
    }
    return data;
}

} // namespace engine
