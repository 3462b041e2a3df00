#pragma once

#include "game/puzzle/rules/play/PieceManager.h"

#include <map>

namespace k7n::Puzzle {

/// Notes where each piece is drawn, or is on its way to.
class DrawnPieces final : public IBoardView
{
public:
    explicit DrawnPieces(const Board& board);
    void PlaceAt(Piece& piece, Vec2 position) override { places[piece.pid] = position; }
    void PlayAnimation(Piece& piece, PieceAnimationType type, Vec2 to, float seconds, bool isThereAndBack,
                       bool alter) override;
    Vec2 PlaceOf(const Piece& piece) const { return places.at(piece.pid); }

private:
    std::map<int, Vec2> places;
};

/// Everything that must hold at any moment, whatever has happened; also for the eye, if it is a
/// `DrawnPieces`.
void ExpectWholeBoard(const PieceManager& board);

} // namespace k7n::Puzzle
