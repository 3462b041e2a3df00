/*
 * Lets the board fall step by step. MakeStep repeats MakePass until a pass moves nothing, because
 * each move can open room for another. In a downward step the blocks able to fall are found first,
 * then pieces and blocks go down one cell; in a side step free pieces slip past obstacles instead.
 * Both kinds end with new pieces at the spawners. The moves go through DropPieceSingle, which
 * keeps mainLayer up to date.
 */
#include "game/puzzle/rules/play/FallingDrop.h"

#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr int up = PuzzleUtil::width;
// Seconds for one cell, so this is the shortest time and thus the fastest fall. From 0.1, steps
// that move something give 0.091, 0.083 and so on, and the sixth reaches 0.06.
constexpr float maxDropSpeed = 0.06F;
constexpr float dropSpeedAccelleration = 1.1F;

bool CanMove(const Piece& piece)
{
    return piece.allowedToDrop() &&
           (piece.status == PieceStatus::ready || piece.status == PieceStatus::massed ||
            piece.status == PieceStatus::drop || piece.status == PieceStatus::afterDrop);
}

} // namespace

bool FallingDrop::MakeStep()
{
    ++step;
    for (const auto& piece : board.pieceList)
        piece->PrepareForDropCheck();
    bool hasChanged = false;
    // What has made room lets others follow within the same step.
    while (MakePass())
        hasChanged = true;
    if (hasChanged) {
        speed = std::max(speed / dropSpeedAccelleration, maxDropSpeed);
        quietSideSteps = 0;
    } else if (IsSideStep()) {
        // Quiet downward steps neither count nor reset. Side steps alternate between left and
        // right, so two quiet ones in a row have tried both.
        ++quietSideSteps;
    }
    return hasChanged;
}

bool FallingDrop::MakePass()
{
    fallingBlocks.clear();
    if (!IsSideStep())
        FindFallingBlocks();
    // All decide by the board as it is; the lower ones make room first.
    CellList falling;
    // The bottom row has nowhere to fall and is left out. Going upwards by index means that a
    // piece's target has been vacated by the time it moves.
    for (int index = up; index < PuzzleUtil::mapSize && !IsSideStep(); ++index) {
        const Piece* piece = board.GetPieceFromIndex(index);
        if (piece && FallsNow(*piece, index))
            falling.push_back(index);
    }
    for (const int index : falling)
        DropPieceSingle(*board.GetPieceFromIndex(index), index - up, DropDirection::None);
    // On a side step the list is empty, and this does nothing.
    LowerBlocks();

    bool hasMoved = !falling.empty();
    for (int index = up; index < PuzzleUtil::mapSize && IsSideStep(); ++index) {
        Piece* piece = board.GetPieceFromIndex(index);
        if (piece && piece->blockId < 0 && !piece->isDroppedOneBeforeLoop && CanMove(*piece) &&
            MoveAside(*piece, index))
            hasMoved = true;
    }
    // The spawners come first in the condition, or a move would keep them from being asked.
    return CheckSpawnPiece() || hasMoved;
}

// Down.

/// Takes all blocks to fall, and holds back those that can't, until nothing changes: blocks that rest on each
/// other thus fall together.
void FallingDrop::FindFallingBlocks()
{
    for (const WaitingBlock& block : board.waitBlockDic)
        fallingBlocks.push_back(block.id);
    const auto isHeld = [this](int id) {
        return !std::ranges::all_of(board.FindBlock(id)->Pids, [this, id](int pid) {
            const Piece& piece = *board.GetPiece(pid);
            return CanMove(piece) && HasRoomBelow(board.GetPieceMapIndex(pid), id);
        });
    };
    // Each removal can take the support from a block checked earlier, so the search starts over.
    // If A rests on B and B on something fixed, B goes first and then A, since B no longer counts
    // as falling.
    while (true) {
        int* const held = std::find_if(fallingBlocks.begin(), fallingBlocks.end(), isHeld);
        if (held == fallingBlocks.end())
            return;
        fallingBlocks.erase(held, held + 1);
    }
}

bool FallingDrop::HasRoomBelow(int index, int blockId) const
{
    // Looks down the column for a gap. Free pieces, the block's own and those of blocks still
    // taken to fall may lie in between, as they move along; anything that stays, or the floor,
    // means no room.
    for (int below = index - up; below >= 0; below -= up) {
        const Piece* piece = board.GetPieceFromIndex(below);
        if (!piece)
            return true;
        const bool fallsToo =
            piece->blockId < 0 || piece->blockId == blockId || fallingBlocks.Contains(piece->blockId);
        if (!CanMove(*piece) || !fallsToo)
            return false;
    }
    return false;
}

bool FallingDrop::FallsNow(const Piece& piece, int index) const
{
    // A piece in a block follows the block's fate, even with a gap right beneath it.
    if (piece.blockId >= 0)
        return fallingBlocks.Contains(piece.blockId);
    return CanMove(piece) && HasRoomBelow(index, -1);
}

void FallingDrop::LowerBlocks()
{
    for (const int id : fallingBlocks) {
        WaitingBlock& block = *board.FindBlock(id);
        // The pieces have already been moved by MakePass. What remains is the block's own record
        // of its cells, which goes down one row before the check against the seek bar's lines.
        block.UpdateLineAndRowList(0, -1);
        board.CheckBlockWillbeDeleted(block, board.play->session->CheckDeleteLinesAndRows(), false);
    }
}

// To the sides.

bool FallingDrop::MoveAside(Piece& piece, int index)
{
    const auto isFree = [this](int cell) { return cell >= 0 && !board.GetPieceFromIndex(cell); };
    for (const int side : {1, -1}) {
        const int beside = Neighbour(index, side);
        // Diagonally down comes before plain sideways, and right before left. The cell beside may
        // be occupied; just the target must be free.
        const int target = beside < 0 ? -1 : Neighbour(beside, -up);
        if (!isFree(target))
            continue;
        DropPieceSingle(piece, target, DropDirection::None);
        return true;
    }
    // Right and left take turns, and none goes back where it came from.
    const int side = step % 8 == 0 ? 1 : -1;
    const DropDirection there = side > 0 ? DropDirection::Right : DropDirection::Left;
    const DropDirection back = side > 0 ? DropDirection::Left : DropDirection::Right;
    const int beside = Neighbour(index, side);
    // The direction is that of the last move, so a fall in between, which sets None, allows a
    // piece to return.
    if (!isFree(beside) || piece.direction == back || !CheckComings(index, -side))
        return false;
    DropPieceSingle(piece, beside, there);
    return true;
}

bool FallingDrop::CheckComings(int index, int side) const
{
    // Walks away from the side the piece wants to go to, along a row of free falling pieces. One
    // coming down above the row, or above the next cell, is reason enough to make room; a gap or a
    // resting piece ends the search.
    for (int at = index; at >= 0; at = Neighbour(at, side)) {
        if (at != index && !IsFreeFalling(at))
            return false;
        const int beside = Neighbour(at, side);
        if (IsFreeFalling(Neighbour(at, up)) || (beside >= 0 && IsFreeFalling(Neighbour(beside, up))))
            return true;
    }
    return false;
}

bool FallingDrop::IsFreeFalling(int index) const
{
    const Piece* piece = index < 0 ? nullptr : board.GetPieceFromIndex(index);
    return piece && piece->isDrop() && piece->blockId < 0;
}

// Moves.

void FallingDrop::DropPieceSingle(Piece& piece, int target, DropDirection direction)
{
    // The old cell is emptied before the new one is written, or the replacement would wipe out
    // both.
    std::ranges::replace(board.mainLayer, piece.pid, Board::nullId);
    board.mainLayer[static_cast<std::size_t>(target)] = piece.pid;
    piece.status = PieceStatus::drop;
    piece.isDroppedSingle = true;
    piece.direction = direction;
    board.view->PlayAnimation(piece, PieceAnimationType::Drop, piece.Position(), speed);
    board.CheckMovedDetector(piece);
}

bool FallingDrop::CheckSpawnPiece()
{
    bool hasSpawned = false;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        const int spawner = board.spawnerMap[static_cast<std::size_t>(index)];
        if (spawner < 0 || board.GetPieceFromIndex(index))
            continue;
        Piece* piece =
            board.GetNewPiece(board.SelectPieceRandom(&board.spawners[static_cast<std::size_t>(spawner)]));
        if (!piece)
            continue;
        // Starts one cell above the board cell it belongs to, so that it enters by falling.
        board.view->PlaceAt(*piece, PuzzleUtil::GetPosFromIndex(index) + Vec2{0, 1});
        DropPieceSingle(*piece, index, DropDirection::None);
        board.view->FadeFromZero(*piece);
        hasSpawned = true;
    }
    return hasSpawned;
}

} // namespace k7n::Puzzle
