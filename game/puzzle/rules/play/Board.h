#pragma once

#include "client/frame/packs/PuzzleRules.h"
#include "game/puzzle/rules/board/WaitingBlock.h"
#include "game/puzzle/rules/play/Piece.h"

#include <array>
#include <optional>
#include <utility>
#include <vector>

namespace k7n::Puzzle {

/// One piece for each cell, by its place in the pool.
using Layer = std::array<int, PuzzleUtil::mapSize>;

/// Two neighbouring cells whose pieces could be swapped.
using SwapPair = std::pair<int, int>;

/// What lies where, and what could be done with it. `PieceManager` is what happens to it.
class Board
{
public:
    static constexpr int nullId = -1;

    PieceInfos PieceInfoDic;
    std::vector<Own<Piece>> pieceList; ///< The pool.
    Layer mainLayer;
    Layer downLayer;                        ///< Fixed gimmicks, under the others.
    std::vector<WaitingBlock> waitBlockDic; ///< In the order in which they were made.
    bool hasFixGim = false;
    RuleOptions options;

    Board()
    {
        mainLayer.fill(nullId);
        downLayer.fill(nullId);
    }

    /// None for a place that the pool doesn't have.
    Piece* GetPiece(int pid) const
    {
        return pid >= 0 && pid < static_cast<int>(pieceList.size())
                   ? pieceList[static_cast<std::size_t>(pid)].Get()
                   : nullptr;
    }
    Piece* GetPieceFromIndex(int index) const { return GetPiece(mainLayer[static_cast<std::size_t>(index)]); }
    Piece* GetFixGimmickPieceFromIndex(int index) const
    {
        return GetPiece(downLayer[static_cast<std::size_t>(index)]);
    }
    /// The cell in which a piece lies, or -1.
    int GetPieceMapIndex(int pid) const;
    CellListOf<Piece*> GetPieceListFromPieceId(PieceId id) const;
    bool CheckNullPiece() const;
    bool CheckAllPieceReady() const;
    const PieceInfo* FindInfo(PieceId id) const;
    WaitingBlock* FindBlock(int blockId);
    bool CheckMatchableBlock(int blockId) const;

    // By colour, for what looks at whole lines.
    std::array<bool, PuzzleUtil::width> GetMazeLine(int line) const;
    std::array<bool, PuzzleUtil::height> GetMazeRow(int row) const;
    std::array<int, PuzzleUtil::width> GetLinePieceColors(int line) const;
    std::array<int, PuzzleUtil::height> GetRowPieceColors(int row) const;

    // Possible moves. With `allNormalOrCoin`, pieces with a burden don't count.

    /// Whether a piece would complete a line in this cell, having come from that neighbour.
    bool CheckMatchSimple(int index, const Piece& piece, int from, bool allNormalOrCoin) const;
    /// No swap would make a match.
    bool NeedShuffle() const;
    /// At most so many, from the lower left corner on.
    void GetSwipablePairList(std::vector<SwapPair>& list, std::size_t maxListCount,
                             bool allNormalOrCoin) const;
    /// All pieces that would make up the lines of that swap.
    CellListOf<Piece*> GetMatchablePiecesSimple(SwapPair swap, bool allNormalOrCoin) const;
    CellListOf<Piece*> GetTappablePieceList() const;

private:
    int ColorAt(int index) const;
    bool Continues(int index, const Piece& line, int from, bool allNormalOrCoin) const;
    void AddMatchable(CellListOf<Piece*>& pieces, int index, int from, bool allNormalOrCoin) const;
    template <class F>
    void VisitSwaps(bool allNormalOrCoin, F visit) const;
};

} // namespace k7n::Puzzle
