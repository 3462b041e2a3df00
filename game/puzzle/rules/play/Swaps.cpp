/*
 * Exchanges two neighbouring pieces when that makes a match, and passes taps on. SwapPiece tries
 * the exchange out and shows it; then CommitSwap carries it out, or, on a busy board, the pair
 * waits in reservedSwapPairs until DelayedSwap is called. Both rely on MatchSwapped, which needs
 * the pieces to lie in each other's cells already; if it finds nothing, the caller puts them back.
 * LivingPiece handles bridge the waits, as either piece may be gone afterwards.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"

#include <algorithm>
#include <cstdlib>

namespace k7n::Puzzle {

namespace {

constexpr float SwapSeconds = 0.15F;

} // namespace

bool PieceManager::CheckPieceSwapCondition(const Piece& first, const Piece& second) const
{
    const int from = GetPieceMapIndex(first.pid);
    const int to = GetPieceMapIndex(second.pid);
    if (from < 0 || to < 0 || !first.isSwap() || !second.isSwap() || first.willExplode || second.willExplode)
        return false;
    const int columns = std::abs(PuzzleUtil::Column(from) - PuzzleUtil::Column(to));
    const int lines = std::abs(PuzzleUtil::Row(from) - PuzzleUtil::Row(to));
    // One step along a row or column: a diagonal gives 2, and a piece with itself 0.
    return columns + lines == 1;
}

void PieceManager::SwapPiece(Piece& first, Piece& second)
{
    StopGuideAnimation();
    if (!CheckPieceSwapCondition(first, second))
        return;
    // Asked before the animation, which must know whether the pieces come back.
    const bool matches = WouldMatch(first, second);
    ShowSwap(first, second, !matches);
    if (!matches)
        return;
    if (!IsBusy()) {
        CommitSwap(LivingPiece(first), LivingPiece(second)).Forget();
        return;
    }
    // The board is about to change: whether it still matches is seen when that is over.
    first.isReservedSwap = second.isReservedSwap = true;
    // ShowSwap has run, so the pieces look exchanged while their cells are not.
    reservedSwapPairs.emplace_back(first, second);
}

void PieceManager::ExchangeCells(const Piece& first, const Piece& second)
{
    // Both must be on the map: an index below 0 would become a huge one in the cast. A second call
    // undoes the first.
    std::swap(mainLayer[static_cast<std::size_t>(GetPieceMapIndex(first.pid))],
              mainLayer[static_cast<std::size_t>(GetPieceMapIndex(second.pid))]);
}

bool PieceManager::WouldMatch(const Piece& first, const Piece& second)
{
    ExchangeCells(first, second);
    const bool matches = GetMatchable(GetPieceMapIndex(first.pid), false).Size() > 1 ||
                         GetMatchable(GetPieceMapIndex(second.pid), false).Size() > 1;
    // The trial must leave mainLayer as it was; nothing is awaited between the two exchanges.
    ExchangeCells(first, second);
    return matches;
}

void PieceManager::ShowSwap(Piece& first, Piece& second, bool isThereAndBack)
{
    const Vec2 from = first.Position();
    const Vec2 to = second.Position();
    for (Piece* piece : {&first, &second}) {
        piece->Move(isThereAndBack ? 2 * SwapSeconds : SwapSeconds);
        view->PlayAnimation(*piece, PieceAnimationType::Swap, piece == &first ? to : from, SwapSeconds,
                            isThereAndBack, piece == &second);
    }
}

/// The pieces lie in each other's cells from the beginning, and match once they have arrived.
Task<> PieceManager::CommitSwap(LivingPiece heldFirst, LivingPiece heldSecond)
{
    ExchangeCells(*heldFirst.Get(), *heldSecond.Get());
    // In this status ProcessSpecialPiece and TapPiece pass over both until they arrive.
    heldFirst.Get()->status = heldSecond.Get()->status = PieceStatus::doing;
    ++swapsRunning;
    co_await engine::Delay(static_cast<int>(SwapSeconds * 1000), DestroyToken());
    --swapsRunning;
    Piece* first = heldFirst.Get();
    Piece* second = heldSecond.Get();
    for (Piece* piece : {first, second}) {
        // A status that something else has set during the wait is kept.
        if (piece && piece->status == PieceStatus::doing)
            piece->status = PieceStatus::ready;
    }
    const auto isReady = [](const Piece* piece) { return piece && piece->status == PieceStatus::ready; };
    if (!isReady(first) || !isReady(second)) {
        // One has gone or become another kind on its way; the other one may still match.
        for (Piece* piece : {first, second}) {
            if (isReady(piece))
                CheckPieceMatchNextLoop(*piece);
        }
        co_return;
    }
    if (!MatchSwapped(*first, *second)) {
        // Something else has taken the pieces with which they matched.
        ShowSwap(*first, *second, false);
        ExchangeCells(*first, *second);
        // Where they came from, they may match by now.
        CheckPieceMatchNextLoop(*first);
        CheckPieceMatchNextLoop(*second);
    }
}

/// For two pieces that have changed places already.
bool PieceManager::MatchSwapped(Piece& first, Piece& second)
{
    bool hasMatched = false;
    // One swap may complete a match for each piece, yet SwapCount rises once.
    for (Piece* piece : {&first, &second}) {
        const CellList cells = GetMatchable(GetPieceMapIndex(piece->pid), false);
        if (cells.Size() < MinMatchCount)
            continue;
        MatchPiece(cells, piece->pid);
        hasMatched = true;
    }
    if (!hasMatched)
        return false;
    ++SwapCount;
    CheckMovedDetector(first);
    CheckMovedDetector(second);
    return true;
}

void PieceManager::DelayedSwap()
{
    // The list is taken out first, so a pair reserved during the loop waits for the next call and
    // can't upset this one.
    for (const auto& [heldFirst, heldSecond] : std::exchange(reservedSwapPairs, {})) {
        Piece* first = heldFirst.Get();
        Piece* second = heldSecond.Get();
        for (Piece* piece : {first, second}) {
            if (piece)
                piece->isReservedSwap = false;
        }
        // A pair that has lost a piece, or has one that isn't ready, is given up.
        const bool areThere =
            first && second && first->status == PieceStatus::ready && second->status == PieceStatus::ready;
        if (areThere) {
            // MatchSwapped expects the new places, so the cells are exchanged for it and put back
            // if nothing matches.
            ExchangeCells(*first, *second);
            if (MatchSwapped(*first, *second))
                continue;
            ExchangeCells(*first, *second);
        }
        // Reserving has shown them exchanged, so the survivors slide back to their own places.
        for (Piece* piece : {first, second}) {
            if (piece && !piece->isDead())
                view->PlayAnimation(*piece, PieceAnimationType::Swap, piece->Position(), SwapSeconds);
        }
    }
}

/// A clap piece that is moved under a bar feels it at once.
void PieceManager::CheckMovedDetector(Piece& piece)
{
    if (!piece.seekBarDetector || !piece.seekBarDetector->canDetect)
        return;
    const int index = GetPieceMapIndex(piece.pid);
    const auto bars = play->session->CheckDeleteLinesAndRows();
    const bool isUnderBar = std::ranges::any_of(
        bars.BarLineRowInfos, [index](const BarLineRowInfo& bar) { return bar.Covers(index); });
    // In a fever the whole board counts as covered.
    if (bars.IsFever || isUnderBar)
        play->gimmicks->OnDetectSeekBar(piece);
}

void PieceManager::TapPiece(Piece& piece)
{
    if (piece.status != PieceStatus::ready || !GimmickController::IsTappable(piece.id()))
        return;
    // Unlike in SwapPiece, a tap that does nothing leaves the guide running.
    StopGuideAnimation();
    piece.ForceDamage();
}

} // namespace k7n::Puzzle
