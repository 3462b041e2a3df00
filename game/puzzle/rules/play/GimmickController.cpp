/*
 * Starts and triggers what special pieces do, by their kind. OnCreate launches behaviour that runs
 * over time, while OnPreDelete sets off a piece's last effect, such as an explosion, a score or a
 * recovered life. Ranges of ids are tested before the switch, so they take precedence over its
 * cases.
 */
#include "game/puzzle/rules/play/GimmickController.h"

#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/ScoreManager.h"

namespace k7n::Puzzle {

namespace {

constexpr int ShownClothesScore = 10000;
constexpr int OtherClothesScore = 100;

} // namespace

void GimmickController::OnCreate(Piece& piece, bool calledByShuffle)
{
    const PieceId id = piece.id();
    // The task gets the piece's life token, which ends it with the piece's life as this kind, and
    // Forget lets it run unawaited.
    if (PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_shock))
        return SetShockPiece(piece, piece.LifeToken()).Forget();
    if (PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_moyamoya))
        return SetMoyamoyaPiece(piece, piece.LifeToken()).Forget();
    // Covers every id between the two, so the counters must stay together in the enum.
    if (id >= PieceId::Counter_Red && id <= PieceId::Counter_Green)
        return CountUp(piece, piece.LifeToken()).Forget();
    switch (id) {
    case PieceId::SwitchOff:
        // A switch that a shuffle has produced must not start another shuffle task.
        if (!calledByShuffle)
            ShuffleSwitch(piece.LifeToken()).Forget();
        return;
    case PieceId::Aruko:
        return HideAruko(piece, calledByShuffle, piece.LifeToken()).Forget();
    case PieceId::FittingRoom:
        return ActivateFittingRoom(piece, piece.LifeToken()).Forget();
    case PieceId::Boss1:
        return ActivateBoss1(piece, piece.LifeToken()).Forget();
    default:
        return;
    }
}

void GimmickController::OnPreDelete(Piece& piece)
{
    PieceManager& board = *play->board;
    const PieceId id = piece.id();
    if (CountsOnStatusChange(id))
        return GetMoyamoyaBonus();
    switch (id) {
    case PieceId::Bomb:
        return board.Explode(piece.Position(), piece.GroupId(), 1, true).Forget();
    case PieceId::Arrow_H:
        return board.ExplodeLine(piece.Position(), piece.GroupId(), 1, 0).Forget();
    case PieceId::Arrow_V:
        return board.ExplodeLine(piece.Position(), piece.GroupId(), 0, 1).Forget();
    case PieceId::SwitchOff:
        return board.DeletePieces({PieceId::SwitchInactive}, 1, false, true).Forget();
    case PieceId::Aruko:
        return board.view->ChangePieceSprite(piece, "piece_icon_20");
    case PieceId::Clothes1:
    case PieceId::Clothes2:
    case PieceId::Clothes3:
        // The clothes the fitting room shows at this moment pay 10000, others 100. This goes
        // straight to the score, without the passive bonus that PieceManager::AddScore adds.
        return play->score->AddScoreDirect(id == fittingRoomTargetPieceId ? ShownClothesScore
                                                                          : OtherClothesScore);
    case PieceId::Donut:
        return play->life->Recover(1);
    default:
        return;
    }
}

} // namespace k7n::Puzzle
