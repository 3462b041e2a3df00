#pragma once

#include <bit>
#include <cstdint>
#include <iterator>
#include <ranges>
#include <utility>

namespace engine {

/// A small fast source of random numbers that gives the same row for the same seed.
class Random
{
public:
    explicit Random(std::uint64_t seed = 1) : state(seed * 0x9E3779B97F4A7C15U + 0x632BE59BD9B4E019U) {}

    /// The one that draws whatever a player may find random, on the main thread. What has to come again as a
    /// whole, as a puzzle does, draws from a source of its own, seeded with `NewSeed`. The app seeds this one
    /// at its start; tests leave it alone.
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
    /// Any entry of the list, each equally likely. There has to be one.
    template <std::ranges::forward_range List>
    requires std::ranges::borrowed_range<List>
    decltype(auto) OneOf(List&& list)
    {
        return *std::next(std::ranges::begin(list), Range(0, static_cast<int>(std::ranges::distance(list))));
    }
    /// Puts the entries into any order, each equally likely.
    template <std::ranges::random_access_range List>
    void Mix(List&& list)
    {
        const auto first = std::ranges::begin(list);
        for (int i = static_cast<int>(std::ranges::distance(list)) - 1; i > 0; --i)
            std::swap(first[i], first[Range(0, i + 1)]);
    }

private:
    std::uint64_t state;
};

} // namespace engine
