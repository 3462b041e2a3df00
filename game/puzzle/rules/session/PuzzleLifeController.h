#pragma once

#include "game/puzzle/rules/Part.h"

namespace k7n::Puzzle {

/// Up to five hearts. A turn without a combo costs some; without any the play is lost.
class PuzzleLifeController final : public Part
{
public:
    using Part::Part;

    int Life = 5;
    void SessionDamage() {}
    void RecoverOnDeletePiece(int) {}
};

} // namespace k7n::Puzzle
