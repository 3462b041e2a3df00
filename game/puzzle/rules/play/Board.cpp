/*
 * Answers what lies where and which moves are possible, without changing the board. The layers
 * hold places in the pool, through which the pieces are found. The search for moves starts in
 * `VisitSwaps`, which offers pairs of neighbours to `CheckMatchSimple`; that one follows lines
 * through a cell with `Continues` as the test for each further piece. `AddMatchable` follows the
 * same lines but collects their pieces, so both must keep the same conditions.
 */
#include "game/puzzle/rules/play/Board.h"

#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/play/GimmickController.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr int width = PuzzleUtil::width;
constexpr int mapSize = PuzzleUtil::mapSize;
} // namespace

// What lies where.

int Board::GetPieceMapIndex(int pid) const
{
    // Searches the main layer alone: a piece that lies only in the lower layer gives -1. Asked for
    // `nullId`, it finds the first empty cell.
    const auto found = std::ranges::find(mainLayer, pid);
    return found == mainLayer.end() ? -1 : static_cast<int>(found - mainLayer.begin());
}

CellListOf<Piece*> Board::GetPieceListFromPieceId(PieceId id) const
{
    CellListOf<Piece*> pieces;
    for (int index = 0; index < mapSize; ++index) {
        // A cell can add a piece from each layer, which could make twice as many as there are
        // cells; the list stops at `mapSize`.
        for (Piece* piece : {GetPieceFromIndex(index), GetFixGimmickPieceFromIndex(index)}) {
            if (piece && piece->id() == id && pieces.Size() < mapSize)
                pieces.push_back(piece);
        }
    }
    return pieces;
}

bool Board::CheckNullPiece() const
{
    return std::ranges::find(mainLayer, nullId) != mainLayer.end();
}

bool Board::CheckAllPieceReady() const
{
    // Goes through the whole pool, not just the pieces in a layer. An empty pool counts as ready.
    return std::ranges::all_of(pieceList, [](const Own<Piece>& piece) {
        return piece->status == PieceStatus::ready || piece->status == PieceStatus::rest ||
               piece->status == PieceStatus::massed;
    });
}

const PieceInfo* Board::FindInfo(PieceId id) const
{
    const auto found = PieceInfoDic.find(id);
    return found == PieceInfoDic.end() ? nullptr : &found->second;
}

WaitingBlock* Board::FindBlock(int blockId)
{
    // The pointer leads into a vector: don't keep it while blocks are added or removed.
    const auto found = std::ranges::find(waitBlockDic, blockId, &WaitingBlock::id);
    return found == waitBlockDic.end() ? nullptr : &*found;
}

bool Board::CheckMatchableBlock(int blockId) const
{
    // The cast only lets this method share the search; the block is read as const. An unknown id
    // gives false.
    const WaitingBlock* block = const_cast<Board*>(this)->FindBlock(blockId);
    return block && block->CanMatch();
}

std::array<bool, PuzzleUtil::width> Board::GetMazeLine(int line) const
{
    std::array<bool, PuzzleUtil::width> colored{};
    // An empty cell has the colour -2 from `ColorAt`, so it comes out as false here.
    std::ranges::transform(GetLinePieceColors(line), colored.begin(), [](int color) { return color > 0; });
    return colored;
}

std::array<bool, PuzzleUtil::height> Board::GetMazeRow(int row) const
{
    std::array<bool, PuzzleUtil::height> colored{};
    std::ranges::transform(GetRowPieceColors(row), colored.begin(), [](int color) { return color > 0; });
    return colored;
}

int Board::ColorAt(int index) const
{
    const Piece* piece = GetPieceFromIndex(index);
    return piece ? static_cast<int>(piece->color()) : -2;
}

std::array<int, PuzzleUtil::width> Board::GetLinePieceColors(int line) const
{
    std::array<int, PuzzleUtil::width> colors{};
    for (int i = 0; i < PuzzleUtil::width; ++i)
        colors[static_cast<std::size_t>(i)] = ColorAt(line * width + i);
    return colors;
}

std::array<int, PuzzleUtil::height> Board::GetRowPieceColors(int row) const
{
    std::array<int, PuzzleUtil::height> colors{};
    // A row runs across the lines: its neighbouring cells lie a whole width apart.
    for (int i = 0; i < PuzzleUtil::height; ++i)
        colors[static_cast<std::size_t>(i)] = ColorAt(i * width + row);
    return colors;
}

// Possible moves.

/// Whether the piece in a cell goes on the line of another one that comes from the cell `from`.
bool Board::Continues(int index, const Piece& line, int from, bool allNormalOrCoin) const
{
    // The piece in `from` is the one that moves away, so its old cell counts as empty. Otherwise
    // it could extend its own line.
    const Piece* piece = index == from ? nullptr : GetPieceFromIndex(index);
    // Pieces that already belong to a block can continue a line only under `isPattern1`.
    return piece && piece->color() == line.color() && piece->isMatch() &&
           (options.isPattern1 || piece->blockId < 0) &&
           (!allNormalOrCoin || PuzzleUtil::IsNormalOrCoinPiece(piece->id()));
}

bool Board::CheckMatchSimple(int index, const Piece& piece, int from, bool allNormalOrCoin) const
{
    if (piece.color() == PieceColor::None ||
        (allNormalOrCoin && !PuzzleUtil::IsNormalOrCoinPiece(piece.id())))
        return false;
    // The cell itself is the first entry, so a second one means that a line was found.
    return LinesThrough(index, [&](int cell) {
               return Continues(cell, piece, from, allNormalOrCoin);
           }).Size() > 1;
}

/// Calls `visit` for each swap that would make a match, until it returns false.
template <class F>
void Board::VisitSwaps(bool allNormalOrCoin, F visit) const
{
    // One that only moves about now can be swapped in a moment.
    const auto canBeSwapped = [](const Piece* piece) {
        return piece && piece->info->isSwap && piece->status == PieceStatus::ready && !piece->isReservedSwap;
    };
    for (int index = 0; index < mapSize; ++index) {
        const Piece* piece = GetPieceFromIndex(index);
        if (!canBeSwapped(piece))
            continue;
        // Looking just one cell and one width ahead meets each pair once; the other two neighbours
        // have met this cell already or will do so as `index`.
        for (const int next : {Neighbour(index, 1), Neighbour(index, width)}) {
            const Piece* neighbour = next < 0 ? nullptr : GetPieceFromIndex(next);
            // Swapping equal colours would leave the lines as they are.
            if (!canBeSwapped(neighbour) || neighbour->color() == piece->color())
                continue;
            // Tries the swap both ways: the neighbour's piece in this cell, then this piece in the
            // neighbour's cell, each time with the cell it left as empty. A pair that matches both
            // ways is still visited once.
            if ((CheckMatchSimple(index, *neighbour, next, allNormalOrCoin) ||
                 CheckMatchSimple(next, *piece, index, allNormalOrCoin)) &&
                !visit(SwapPair(index, next)))
                return;
        }
    }
}

bool Board::NeedShuffle() const
{
    bool isStuck = true;
    // This assigns and returns false, which ends the search at the first swap. If there is none,
    // `isStuck` keeps its true.
    VisitSwaps(false, [&isStuck](SwapPair) { return isStuck = false; });
    return isStuck;
}

void Board::GetSwipablePairList(std::vector<SwapPair>& list, std::size_t maxListCount,
                                bool allNormalOrCoin) const
{
    list.clear();
    VisitSwaps(allNormalOrCoin, [&](SwapPair swap) {
        list.push_back(swap);
        return list.size() < maxListCount;
    });
}

CellListOf<Piece*> Board::GetMatchablePiecesSimple(SwapPair swap, bool allNormalOrCoin) const
{
    CellListOf<Piece*> pieces;
    // First the piece from `first` in the cell `second`, then the reverse. The two have different
    // colours in any swap that `VisitSwaps` offers, so no piece is listed twice.
    AddMatchable(pieces, swap.second, swap.first, allNormalOrCoin);
    AddMatchable(pieces, swap.first, swap.second, allNormalOrCoin);
    return pieces;
}

void Board::AddMatchable(CellListOf<Piece*>& pieces, int index, int from, bool allNormalOrCoin) const
{
    Piece* moved = GetPieceFromIndex(from);
    if (!moved || moved->color() == PieceColor::None ||
        (allNormalOrCoin && !PuzzleUtil::IsNormalOrCoinPiece(moved->id())))
        return;
    const CellList cells =
        LinesThrough(index, [&](int cell) { return Continues(cell, *moved, from, allNormalOrCoin); });
    // The first entry is the cell to be entered, where the other piece of the swap still lies. It
    // is skipped, and the moving piece is added below in its stead.
    for (std::size_t i = 1; i < cells.size(); ++i)
        pieces.push_back(GetPieceFromIndex(cells[i]));
    if (cells.size() > 1)
        pieces.push_back(moved);
}

CellListOf<Piece*> Board::GetTappablePieceList() const
{
    CellListOf<Piece*> pieces;
    for (int index = 0; index < mapSize; ++index) {
        Piece* piece = GetPieceFromIndex(index);
        // A piece in a waiting block is about to be deleted with it and can't be tapped. Fixed
        // gimmicks don't appear, as only the main layer is read.
        if (piece && piece->blockId < 0 && piece->status == PieceStatus::ready &&
            GimmickController::IsTappable(piece->id()))
            pieces.push_back(piece);
    }
    return pieces;
}

} // namespace k7n::Puzzle
