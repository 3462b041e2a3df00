#pragma once

#include "game/puzzle/rules/Part.h"

#include <limits>

namespace k7n::Puzzle {

/// Counts what is deleted within a turn, and gives the turn's reward at its end.
class ComboCounter final : public Part
{
public:
    using Part::Part;

    enum class ComboCounterStatus
    {
        Normal,
        NotReset, ///< Turns add up, without rewards.
        Disabled
    };
    ComboCounterStatus status = ComboCounterStatus::Normal;

    int comboCount = 0;
    int MaxComboCount = 0;
    int MinComboCount = std::numeric_limits<int>::max();

    /// An orb flies from the place, in cells, to the counter.
    void AddCombo(int addCount, bool /*showOrb*/ = false, Vec2 /*orbStartPos*/ = {})
    {
        comboCount += addCount;
        MaxComboCount = std::max(MaxComboCount, comboCount);
    }
    /// The combo outlives so many turns.
    void AddComboContinueSessionCount(int) {}
    Task<> ResetComboCount()
    {
        comboCount = 0;
        return {};
    }
};

} // namespace k7n::Puzzle
