#pragma once

#include "game/puzzle/rules/board/Piece.h"

namespace k7n::Puzzle {

/// What pieces do by themselves. The board calls it whenever something happens to one of them.
class GimmickController final : public Part
{
public:
    using Part::Part;

    /// A piece has become this kind.
    void OnCreate(Piece&, bool /*calledByShuffle*/) {}
    void OnPreDelete(Piece&) {}
    void OnMatch(Piece&) {}
    /// A seek bar has reached a clapperboard.
    void OnDetectSeekBar(Piece&) {}
    /// One that is left when the stage is cleared.
    void DeleteClapPieceAfterClearAnimation(Piece&) {}

    static bool IsTappable(PieceId id) { return id >= PieceId::Bomb && id <= PieceId::Arrow_H; }
    /// Counts towards targets when its state changes, not when it is deleted.
    static bool CountsOnStatusChange(PieceId id)
    {
        return PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_moyamoya);
    }
    /// Swells before it dies of damage.
    static bool HasDeleteAnimation(const Piece& piece)
    {
        return piece.info->race != PieceRace::fixGimmick &&
               (piece.id() < PieceId::SwitchOn || piece.id() > PieceId::SwitchInactive);
    }
};

} // namespace k7n::Puzzle
