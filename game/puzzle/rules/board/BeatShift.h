#pragma once

#include <cstdint>

namespace k7n::Puzzle {

/// Where within a cell of the bar's way a sound or a deletion is placed: sounds that come together take
/// turns.
enum class BeatShift : std::int8_t
{
    None = -1,
    Zero = 0,
    HalfMinus,
    HalfPlus,
    One,
    OneMinus,
    QuarterMinus,
    ThreeQuarterMinus
};

} // namespace k7n::Puzzle
