/*
 * Ends the play and then clears what would still have scored. FinishGame waits for the board to
 * come to rest before it changes the status. DeleteAllRemains takes a sorted list from
 * CollectRemains and clears its entries one after another, then the coins, and drops the waiting
 * blocks last. The clearing runs over time, so pieces and blocks are looked up again when their
 * turn comes.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr std::string_view GeneralSe = "puzzle_general_se";
constexpr int SwellMs = 200;

/// From left to right, and in each column from above.
bool IsBefore(int a, int b)
{
    // Cells of a column differ by whole rows, and the greater index lies higher.
    const int columns = PuzzleUtil::Column(a) - PuzzleUtil::Column(b);
    return columns != 0 ? columns < 0 : a > b;
}

} // namespace

/// Something that would still have scored: a clap piece, or a waiting block, which counts as its first
/// cell.
struct PieceManager::Remain
{
    int cell = 0;
    int blockId = -1; ///< None for a clap piece.
    LivingPiece clap;
};

Task<> PieceManager::FinishGame()
{
    co_await engine::WaitUntil([this] { return !IsBusy(); }, DestroyToken());
    puzzleStatus = PuzzleStatus::finish;
    StopGuideAnimation();
    play->spSkill->StopAutoSpIncrease();
}

std::vector<PieceManager::Remain> PieceManager::CollectRemains() const
{
    std::vector<Remain> remains;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* piece = GetPieceFromIndex(index);
        if (piece && PuzzleUtil::IsClapPiece(piece->id()) && !piece->isDead())
            remains.push_back({.cell = index, .clap = LivingPiece(*piece)});
    }
    for (const WaitingBlock& block : waitBlockDic) {
        int first = GetPieceMapIndex(block.Pids[0]);
        for (const int pid : block.Pids) {
            if (const int cell = GetPieceMapIndex(pid); IsBefore(cell, first))
                first = cell;
        }
        remains.push_back({.cell = first, .blockId = block.id});
    }
    // Clap pieces were added before the blocks, and a stable sort keeps them in front where both
    // share a cell.
    std::ranges::stable_sort(remains, IsBefore, &Remain::cell);
    return remains;
}

Task<> PieceManager::DeleteAllRemains()
{
    const std::vector<Remain> remains = CollectRemains();
    // Spreads the clearing over a second at most: 20 remains go 50 ms apart, while 5 would get 200
    // and are held to 100. An empty list must not reach the division.
    const int interval = remains.empty() ? 0 : std::min(1000 / static_cast<int>(remains.size()), 100);
    for (const Remain& remain : remains) {
        if (WaitingBlock* block = FindBlock(remain.blockId))
            ClearBlock(*block);
        else if (Piece* clap = remain.clap.Get(); clap && !clap->isDead())
            ClearClap(*clap);
        else
            continue; // A neighbour has taken it along.
        view->PlaySE(GeneralSe, "clear_combo_se");
        co_await engine::Delay(interval, DestroyToken());
    }
    co_await engine::Delay(300, DestroyToken());
    ClearCoins();
    co_await engine::Delay(800, DestroyToken());
    co_await engine::WaitUntil([this] { return !IsBusy(); }, DestroyToken());
    // The blocks stay listed until here because ClearCoins still asks whether a coin's block has
    // been cleared.
    waitBlockDic.clear();
}

void PieceManager::ClearClap(Piece& piece)
{
    const PieceId id = piece.id();
    view->PlayDeleteParticle(piece);
    play->gimmicks->DeleteClapPieceAfterClearAnimation(piece);
    view->ShowClapComboParticle(1, piece.Position());
    HitDamage(GetPieceMapIndex(piece.pid), piece.GroupId());
    piece.Delete();
    PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(id, 1, false);
}

void PieceManager::ClearBlock(WaitingBlock& block)
{
    // DeleteProcess picks blocks by readyToBeDeleted, so taking the flag away keeps it from
    // deleting and scoring this one a second time.
    block.isCleared = block.isPreDelete = true;
    block.readyToBeDeleted = false;
    const Piece& start = *GetPiece(block.startPid);
    AddScoreOnBlockDeleted(block.Pids, start.color(), -1, start.Position());
    // The pieces swell side by side, as none of these tasks is awaited. The score above has been
    // given once for the whole block.
    for (const int pid : block.Pids)
        ClearPiece(*GetPiece(pid)).Forget();
    PuzzleDeletedPieceCounter.AddErasedWaitingPieceInfoCount(
        block.PieceColor, static_cast<std::uint32_t>(block.Pids.size()), block.WaitingPieceType, false, 1);
}

Task<> PieceManager::ClearPiece(Piece& piece)
{
    const LivingPiece living(piece);
    // The neighbours are hit at once, while the piece still has its cell; it dies 200 ms later.
    HitDamage(GetPieceMapIndex(piece.pid), piece.GroupId());
    view->ScaleRender(piece, 1.4F, SwellMs / 1000.0F);
    co_await engine::Delay(SwellMs, DestroyToken());
    // If something else has ended its life meanwhile, it must not be deleted or counted again.
    if (!living)
        co_return;
    const PieceId id = piece.id();
    view->PlayDeleteParticle(piece);
    piece.Delete();
    PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(id, 1, false);
}

void PieceManager::ClearCoins()
{
    int coins = 0;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* piece = GetPieceFromIndex(index);
        if (!piece || !PuzzleUtil::IsCoinPiece(piece->id()) || piece->isDead())
            continue;
        // One that is in a late block pays with it.
        if (const WaitingBlock* block = FindBlock(piece->blockId); block && !block->isCleared)
            continue;
        piece->GetPieceMoney(true);
        ClearPiece(*piece).Forget();
        ++coins;
    }
    // Up to 4 coins play the first sound, 5 to 10 the second, and 11 or more the third.
    if (coins > 0)
        view->PlaySE(GeneralSe, coins < 5    ? "erase_coin_se_1"
                                : coins < 11 ? "erase_coin_se_2"
                                             : "erase_coin_se_3");
}

} // namespace k7n::Puzzle
