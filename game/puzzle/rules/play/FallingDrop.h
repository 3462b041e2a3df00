#pragma once

#include "game/puzzle/rules/play/PieceManager.h"

namespace k7n::Puzzle {

/// One fall of the board, for plays whose gaps don't fill where they are.
///
/// It goes in steps, in each of which a piece moves by one cell at most: down, or with every fourth step to a
/// side. Waiting blocks fall as a whole, and whatever rests on one another falls together. Cells with a
/// spawner get new pieces from above.
class FallingDrop
{
public:
    explicit FallingDrop(PieceManager& board) : board(board) {}
    /// Moves all that can move in this step.
    bool MakeStep();
    /// A rightward and a leftward step, and all between them, have found nothing to move.
    bool IsOver() const { return quietSideSteps >= 2; }
    float Speed() const { return speed; } ///< Seconds for one cell.

private:
    bool IsSideStep() const { return step % 4 == 0; }
    bool MakePass();

    void FindFallingBlocks();
    /// Whether there is a gap below, down to which everything falls.
    bool HasRoomBelow(int index, int blockId) const;
    bool FallsNow(const Piece& piece, int index) const;
    void LowerBlocks();

    bool MoveAside(Piece& piece, int index);
    /// Whether free pieces are about to come down behind this one, so that it should make room.
    bool CheckComings(int index, int step) const;
    bool IsFreeFalling(int index) const;

    void DropPieceSingle(Piece& piece, int target, DropDirection direction);
    bool CheckSpawnPiece();

    PieceManager& board;
    int step = 0;
    float speed = 0.1F;
    int quietSideSteps = 0;
    CellList fallingBlocks; ///< By id.
};

} // namespace k7n::Puzzle
