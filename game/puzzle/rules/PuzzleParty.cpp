/*
 * Adds up the three values of all five places, raises the sum to `d` and scales it by `s`.
 */
#include "game/puzzle/rules/PuzzleParty.h"

#include <cmath>
#include <numeric>

namespace k7n::Puzzle {

float PuzzleParty::Omega() const
{
    const auto sum = [](const ForEach<float>& values) {
        return static_cast<float>(std::accumulate(values.begin(), values.end(), 0.0));
    };
    return std::pow(sum(Aura) + sum(Visual) + sum(Charisma), d) * s;
}

} // namespace k7n::Puzzle
