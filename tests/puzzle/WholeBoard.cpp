/*
 * Checks that a board agrees with itself and with what a player would see. A `DrawnPieces` set as
 * the board's view notes where one-way moves lead, and `ExpectWholeBoard` compares those places
 * with the cells, after it has checked cells, states and waiting blocks. Its assertions are fatal
 * but end just the function they stand in, so a caller that wants to stop has to ask for that.
 */
#include "tests/puzzle/WholeBoard.h"

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace k7n::Puzzle {

using namespace PuzzlePrototype;

DrawnPieces::DrawnPieces(const Board& board)
{
    for (const auto& piece : board.pieceList)
        places[piece->pid] = piece->Position();
}

void DrawnPieces::PlayAnimation(Piece& piece, PieceAnimationType type, Vec2 to, float /*seconds*/,
                                bool isThereAndBack, bool /*alter*/)
{
    // The goal is noted as soon as the animation starts. A swap there and back ends where it
    // began, so the old place stays.
    const bool isMove = type == PieceAnimationType::Swap || type == PieceAnimationType::Drop ||
                        type == PieceAnimationType::Gather;
    if (isMove && !isThereAndBack)
        places[piece.pid] = to;
}

static void ExpectDrawnWhereItLies(const PieceManager& board, const DrawnPieces& drawn)
{
    // The block has left the list, but the piece still carries its id.
    const auto isGathering = [&board](const Piece& piece) {
        return piece.blockId >= 0 && std::ranges::find(board.waitBlockDic, piece.blockId,
                                                       &WaitingBlock::id) == board.waitBlockDic.end();
    };
    for (const int pid : board.mainLayer) {
        const Piece* piece = board.GetPiece(pid);
        // One whose swap waits is shown where it will lie, one that gathers where it goes.
        if (!piece || piece->isDead() || piece->isReservedSwap || isGathering(*piece))
            continue;
        const Vec2 place = drawn.PlaceOf(*piece);
        ASSERT_TRUE(place == piece->Position())
            << "piece " << pid << " lies in (" << piece->Position().x << ',' << piece->Position().y
            << "), is drawn at (" << place.x << ',' << place.y << ')';
    }
}

void ExpectWholeBoard(const PieceManager& board)
{
    std::vector<int> lying(board.mainLayer.begin(), board.mainLayer.end());
    // Several cells may be empty at once, which must not count as a duplicate.
    std::erase(lying, Board::nullId);
    std::ranges::sort(lying);
    ASSERT_EQ(std::ranges::adjacent_find(lying), lying.end()) << "a piece lies in two cells";
    for (const auto& piece : board.pieceList) {
        const bool isOnBoard = std::ranges::binary_search(lying, piece->pid);
        ASSERT_EQ(isOnBoard, piece->status != PieceStatus::rest) << "piece " << piece->pid;
        if (piece->status == PieceStatus::ready)
            ASSERT_LT(piece->blockId, 0);
    }
    // `Pids` and `lineList` run side by side, and lines count from 1: a piece in row 0 is listed
    // with 1.
    for (const WaitingBlock& block : board.waitBlockDic) {
        for (std::size_t i = 0; i < block.Pids.size(); ++i) {
            const Piece& piece = *board.GetPiece(block.Pids[i]);
            ASSERT_EQ(piece.blockId, block.id);
            ASSERT_EQ(block.lineList[i], PuzzleUtil::Row(piece.Index()) + 1);
        }
    }
    if (const auto* drawn = dynamic_cast<const DrawnPieces*>(board.view.Get()))
        ExpectDrawnWhereItLies(board, *drawn);
}

} // namespace k7n::Puzzle
