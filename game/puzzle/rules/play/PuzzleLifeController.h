#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/play/Part.h"

namespace k7n::Puzzle {

/// Up to five hearts. A turn without a combo costs some; without any the play is lost.
class PuzzleLifeController final : public Part
{
public:
    using Part::Part;
    static constexpr int maxLife = 5;

    void Init(int defaultLife, int newDamage, float recovery);
    int Life = maxLife;
    bool guardIsActive = false;
    /// Of no consequence any more.
    void Finish() { isActive = false; }

    void Damage(int count);
    void SessionDamage();
    /// Whether a turn without a combo would leave a heart.
    bool SurvivesTurn() const { return guardIsActive || !isActive || Life > damage; }
    /// Parts of hearts are lost.
    void Recover(float count);
    void RecoverOnDeletePiece(int pieceCount) { Recover(recoveryRate * static_cast<float>(pieceCount)); }
    Task<> DamageGuard(int milliseconds);

    engine::Event<> damaged;
    engine::Event<> recovered;

private:
    int damage = 0;
    float recoveryRate = 0;
    bool isActive = true;
};

} // namespace k7n::Puzzle
