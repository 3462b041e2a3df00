/*
 * Moves the board on its own. The loop waits for the play to begin, then repeats a random pause, a
 * wait until the board can take a move, and one action: the leader's skill if it can be used,
 * otherwise the virtual `PlayAuto`. The plain version mixes random swaps and taps. The derived one
 * aims at a list of ids that its constructor takes from the score, and falls back on the plain
 * ways where no move serves them.
 */
#include "game/puzzle/rules/play/AutoSelectController.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>
#include <array>

namespace k7n::Puzzle {

namespace {

constexpr int FirstPauseMs = 1000;

/// What lies before a target, or becomes it.
std::vector<PieceId> GetTargetRelatedPieceIdArray(PieceId id)
{
    using enum PieceId;
    // The caller doesn't follow these relations further, so each case lists its whole chain:
    // Glass1 names Glass3 as well as Glass2.
    switch (id) {
    case Glass1:
        return {Glass2, Glass3};
    case Glass2:
        return {Glass3};
    case SwitchOn:
        return {SwitchOff, SwitchInactive};
    case SwitchOff:
        return {SwitchInactive};
    case Aruko:
        return {Bush};
    default:
        return {};
    }
}

} // namespace

Task<> AutoSelectController::StartAutoSelectLoop()
{
    // A second call while the loop is waiting returns at once; otherwise two loops would make
    // moves side by side.
    if (inProcess)
        co_return;
    inProcess = true;
    co_await engine::WaitUntil([this] { return play->session->isPlaying || play->board->IsFinished(); },
                               DestroyToken());
    co_await engine::Delay(FirstPauseMs, DestroyToken());
    while (play->isAutoPlay && !play->board->IsFinished()) {
        const auto [from, to] = GetPause();
        co_await engine::Delay(play->random.Range(from, to), DestroyToken());
        // Also true once auto play is off, so that the wait below ends and the loop can leave.
        const auto canMove = [this] {
            return !play->isAutoPlay || (!play->board->IsBusy() && play->board->isReady());
        };
        co_await engine::WaitUntil([this, canMove] { return canMove() || play->board->IsFinished(); },
                                   DestroyToken());
        // The wait may have ended without a chance to move. Back to the loop's condition, which
        // decides whether to go on.
        if (!play->isAutoPlay || !play->board->isReady())
            continue;
        // The skill goes before any move. Its task isn't awaited: the loop goes straight on to the
        // next pause.
        if (play->spSkill->CanActivate())
            play->spSkill->ActivateSpSkill().Forget();
        else
            PlayAuto();
    }
    inProcess = false;
}

void AutoSelectController::PlayAuto()
{
    PieceManager& board = *play->board;
    const auto tappable = board.GetTappablePieceList();
    if (!tappable.empty() && play->random.Range(0, 10) == 0)
        return TapRandomPiece();
    if (const auto swap = board.GetSwipablePairRandom(false))
        board.SwapPiece(*board.GetPieceFromIndex(swap->first), *board.GetPieceFromIndex(swap->second));
    else
        TapRandomPiece();
}

void AutoSelectController::TapRandomPiece()
{
    const auto tappable = play->board->GetTappablePieceList();
    if (!tappable.empty())
        play->board->TapPiece(*play->random.OneOf(tappable));
}

// Towards the targets.

IntelligentAutoSelectController::IntelligentAutoSelectController(Play* play) : AutoSelectController(play)
{
    // Read once, so the score must know its targets by now. An id may get in twice, which does no
    // harm, as the list is only searched.
    for (const PieceId id : this->play->score->GetTargetPieceIdList()) {
        targetPieceIds.push_back(id);
        for (const PieceId related : GetTargetRelatedPieceIdArray(id))
            targetPieceIds.push_back(related);
    }
}

void IntelligentAutoSelectController::PlayAuto()
{
    if (targetPieceIds.empty())
        AutoSelectController::PlayAuto();
    else if (!TapTarget())
        SwapTarget();
}

bool IntelligentAutoSelectController::IsTarget(const Piece* piece) const
{
    return std::ranges::find(targetPieceIds, piece->id()) != targetPieceIds.end();
}

bool IntelligentAutoSelectController::TapTarget()
{
    std::vector<Piece*> targets;
    for (Piece* piece : play->board->GetTappablePieceList())
        if (IsTarget(piece))
            targets.push_back(piece);
    if (targets.empty())
        return false;
    play->board->TapPiece(*play->random.OneOf(targets));
    return true;
}

void IntelligentAutoSelectController::SwapTarget()
{
    PieceManager& board = *play->board;
    std::vector<SwapPair> swaps;
    // Each cell is paired with at most two neighbours, so this limit cuts nothing off.
    board.GetSwipablePairList(swaps, PuzzleUtil::mapSize * 2, false);
    std::vector<SwapPair> useful;
    for (const SwapPair swap : swaps)
        if (std::ranges::any_of(board.GetMatchablePiecesSimple(swap, false),
                                [this](const Piece* piece) { return IsTarget(piece); }))
            useful.push_back(swap);
    // Without a useful swap, a tap is tried if there are no swaps at all or the draw says so.
    // Otherwise every possible swap becomes a candidate.
    if (useful.empty()) {
        const bool willTap = swaps.empty() || play->random.Range(0, 5) == 0;
        if (willTap && !board.GetTappablePieceList().empty())
            return TapRandomPiece();
        useful = std::move(swaps);
    }
    // Neither a swap nor a tap was possible: this turn passes without a move.
    if (useful.empty())
        return;
    const SwapPair swap = play->random.OneOf(useful);
    board.SwapPiece(*board.GetPieceFromIndex(swap.first), *board.GetPieceFromIndex(swap.second));
}

} // namespace k7n::Puzzle
