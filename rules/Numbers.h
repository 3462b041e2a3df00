#pragma once

#include <cstdint>

/// Numbers as the game's server makes them: ratios in single precision, cut towards zero, and sums that wrap.
namespace k7n {

/// Below zero it is 0, and beyond the range the largest number.
constexpr std::uint32_t Truncate(float value)
{
    if (!(value > 0))
        return 0;
    return value >= 4294967296.0F ? 0xFFFFFFFF : static_cast<std::uint32_t>(value);
}

constexpr std::uint32_t Percent(std::uint32_t value, std::uint32_t rate)
{
    return Truncate(static_cast<float>(value * rate) / 100);
}

} // namespace k7n
