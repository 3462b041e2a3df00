#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"

#include <algorithm>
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
    bool isTutorial = false; ///< Nobody judges the turns.

    int comboCount = 0;
    int MaxComboCount = 0;
    int MinComboCount = std::numeric_limits<int>::max();
    /// Of the whole play. One that still goes on counts, too.
    int LargestCombo() const { return std::max(MaxComboCount, comboCount); }

    /// An orb flies from the place, in cells, to the counter.
    void AddCombo(int addCount, bool showOrb = false, Vec2 orbStartPos = {});
    void AddComboBySpSkill(std::uint32_t addCount);
    /// The combo outlives so many turns.
    void AddComboContinueSessionCount(int addition) { comboContinueSessionCount += addition; }
    /// The turn is over.
    Task<> ResetComboCount();
    static PuzzleVoiceType WordFor(int combo);

    /// With the place of an orb.
    engine::Event<Vec2> orbShown;
    engine::Event<int> comboReset; ///< So many are rewarded.

private:
    void PlaySessionResultWord();

    int comboContinueSessionCount = 0;
};

} // namespace k7n::Puzzle
