#pragma once

#include <bit>
#include <cstdint>

namespace engine {

/// A small fast source of random numbers that gives the same row for the same seed.
class Random
{
public:
    explicit Random(std::uint64_t seed = 1) : state(seed * 0x9E3779B97F4A7C15U + 0x632BE59BD9B4E019U) {}

    /// The one for everything that a player may find random. The app seeds it once; tests leave it alone.
    static Random& Common()
    {
        static Random common;
        return common;
    }

    std::uint32_t Next()
    {
        const std::uint64_t old = state;
        state = old * 6364136223846793005U + 1442695040888963407U;
        return std::rotr(static_cast<std::uint32_t>((old >> 18 ^ old) >> 27), static_cast<int>(old >> 59));
    }
    /// 0 to below 1.
    float Fraction() { return static_cast<float>(Next() >> 8) * 0x1p-24F; }
    float Range(float from, float to) { return from + (to - from) * Fraction(); }
    /// From `from` to below `to`, each equally likely.
    int Range(int from, int to)
    {
        const auto span = static_cast<std::uint32_t>(to) - static_cast<std::uint32_t>(from);
        return from + static_cast<int>(static_cast<std::uint64_t>(Next()) * span >> 32);
    }

private:
    std::uint64_t state;
};

} // namespace engine
