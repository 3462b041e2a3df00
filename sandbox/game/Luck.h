#pragma once

#include "sandbox/game/Features.h"
#include "schema/runtime/RecordRange.h"

#include <random>

namespace k7n::sandbox {

/// Chance, as one call of a player meets it. Whoever makes the same calls on a server with the same seed has
/// the same luck.
class Luck
{
public:
    Luck(const Call& call, Player& player);

    /// 0 to `limit` - 1.
    std::uint32_t Below(std::uint32_t limit);
    bool Hits(std::uint32_t percent) { return Below(100) < percent; }

    /// One of the rows, each as often as its weight; null when none weighs anything.
    template <class Row, class F>
    const Row* Pick(const RecordRange<Row>& rows, F weight)
    {
        std::uint32_t sum = 0;
        for (const Row& row : rows)
            sum += weight(row);
        std::uint32_t left = sum > 0 ? Below(sum) : 0;
        for (const Row& row : rows) {
            const std::uint32_t own = weight(row);
            if (left < own)
                return &row;
            left -= own;
        }
        return nullptr;
    }

private:
    std::mt19937 source;
};

} // namespace k7n::sandbox
