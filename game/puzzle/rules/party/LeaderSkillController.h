#pragma once

#include <cstdint>

namespace k7n {
class ITable;
}

namespace k7n::Puzzle {

class PuzzleParty;

/// The leader's and the support card's leader skills, which strengthen the whole party before it plays.
class LeaderSkillController
{
public:
    static void Init(PuzzleParty& party, const ITable& table);
    /// `first` and `second` mean what the effect tells; one that doesn't exist changes nothing.
    static void Apply(PuzzleParty& party, std::uint32_t effect, std::uint32_t first, std::uint32_t second);
};

} // namespace k7n::Puzzle
