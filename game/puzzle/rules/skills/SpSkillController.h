#pragma once

#include "game/puzzle/rules/Part.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

namespace k7n::Puzzle {

/// The leader's skill and the SP that charge it.
class SpSkillController final : public Part
{
public:
    using Part::Part;

    float sp = 0;
    float spMax = 100;
    float spCostCoef = 1;
    std::uint32_t skillActivatedCount = 0;
    bool ShowerIsActive = false;
    bool IsAutoSpAddActive = false;

    void AddSp(float addition, bool playRiseParticle = true) { sp += playRiseParticle ? addition : addition; }
    /// For the end of the turn.
    void StoreSessionSp(float addition) { session_sp += addition; }
    void AddSessionSpAll()
    {
        AddSp(session_sp * spCostCoef);
        session_sp = 0;
    }
    bool IsExpectedToReachMax() const { return sp + session_sp * spCostCoef >= spMax; }
    float GetShowerRate(PieceColor) const { return 1; }

    /// While no move is left, SP rise by themselves.
    void StartAutoSpIncrease() { IsAutoSpAddActive = true; }
    void StopAutoSpIncrease() { IsAutoSpAddActive = false; }

private:
    float session_sp = 0;
};

} // namespace k7n::Puzzle
