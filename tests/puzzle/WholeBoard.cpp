#include "tests/puzzle/WholeBoard.h"

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace k7n::Puzzle {

using namespace PuzzlePrototype;

void ExpectWholeBoard(const PieceManager& board)
{
    std::vector<int> lying(board.mainLayer.begin(), board.mainLayer.end());
    std::erase(lying, Board::nullId);
    std::ranges::sort(lying);
    ASSERT_EQ(std::ranges::adjacent_find(lying), lying.end()) << "a piece lies in two cells";
    for (const auto& piece : board.pieceList) {
        const bool isOnBoard = std::ranges::binary_search(lying, piece->pid);
        ASSERT_EQ(isOnBoard, piece->status != PieceStatus::rest) << "piece " << piece->pid;
        if (piece->status == PieceStatus::ready)
            ASSERT_LT(piece->blockId, 0);
    }
    for (const WaitingBlock& block : board.waitBlockDic) {
        for (std::size_t i = 0; i < block.Pids.size(); ++i) {
            const Piece& piece = *board.GetPiece(block.Pids[i]);
            ASSERT_EQ(piece.blockId, block.id);
            ASSERT_EQ(block.lineList[i], PuzzleUtil::Row(piece.Index()) + 1);
        }
    }
}

} // namespace k7n::Puzzle
