#pragma once

#include "game/puzzle/rules/Part.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

namespace k7n::Puzzle {

/// The automatic skills of the leader and the members.
class PassiveSkillController final : public Part
{
public:
    using Part::Part;

    /// A deleted block gives as many points as it has pieces, a piece of its own one.
    void AddPoint(PieceColor, float) {}
    int AddBonusScore(int) const { return 0; }
    float ComboBonusPSCoeff() const { return 1; }
    bool ShowerIsActive() const { return false; }
    float GetShowerRate(PieceColor) const { return 1; }
};

} // namespace k7n::Puzzle
