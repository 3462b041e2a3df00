/*
 * Loads and stores unsigned numbers in big-endian order. Both directions go through the same byte
 * swap, which undoes itself, so a stored number loads back unchanged.
 */
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>

namespace engine::codec {

/// Reverses the bytes: numbers on the wire are big-endian, those of our machines little-endian.
template <std::unsigned_integral T>
constexpr T SwapBytes(T value)
{
    static_assert(std::endian::native == std::endian::little);
    if constexpr (sizeof(T) == 8)
        return __builtin_bswap64(value);
    else if constexpr (sizeof(T) == 4)
        return __builtin_bswap32(value);
    else if constexpr (sizeof(T) == 2)
        return __builtin_bswap16(value);
    else
        return value;
}

template <std::unsigned_integral T>
T LoadBig(const std::uint8_t* from)
{
    // Copied, not read through a cast pointer, since `from` may be unaligned. The caller makes
    // sure that sizeof(T) bytes are there.
    T value;
    std::memcpy(&value, from, sizeof value);
    return SwapBytes(value);
}

template <std::unsigned_integral T>
void StoreBig(std::uint8_t* to, T value)
{
    value = SwapBytes(value);
    std::memcpy(to, &value, sizeof value);
}

} // namespace engine::codec
