/*
 * Gathers matching pieces into waiting blocks and lets the bars delete them. A flagged piece waits
 * for a short quiet time; then the batch check searches for lines around each flagged cell, and
 * MatchPiece merges what it finds into one block in waitBlockDic. A block under a bar, or any
 * block during fever, starts a countdown, at whose end DeleteProcess takes over. Block ids, not
 * references, are carried across waits, since blocks can merge or disappear meanwhile.
 */
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/play/BeatSounds.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr int CascadeWaitMs = 100;
/// A block goes a little before its beat, so that it has gone when the beat sounds.
constexpr float CountDownPart = 0.9F;

} // namespace

/// The cells that match with the piece in this one; only the cell itself if there are none.
CellList PieceManager::GetMatchable(int index, bool checkDropPiece) const
{
    const Piece* piece = GetPieceFromIndex(index);
    // Free means ready or, with options.isPattern1, lying in a block that can still grow, so that
    // a new line may extend it.
    const auto isFree = [this](const Piece& other) {
        return other.status == PieceStatus::ready || (options.isPattern1 && other.isMatchableBlock());
    };
    const auto joins = [&](int cell) {
        const Piece* other = GetPieceFromIndex(cell);
        return other && other->isMatch() && other->color() == piece->color() &&
               (isFree(*other) || (checkDropPiece && other->status == PieceStatus::drop));
    };
    // This guard has to come before LinesThrough, because joins reads piece without a null check.
    // checkDropPiece counts for neighbours only: a start piece that still falls is not free and
    // comes back alone.
    if (!piece || !piece->isMatch() || piece->color() == PieceColor::None || !isFree(*piece)) {
        CellList alone;
        alone.push_back(index);
        return alone;
    }
    return LinesThrough(index, joins);
}

// Waiting blocks.

void PieceManager::MatchPiece(const CellList& cells, int startPid)
{
    WaitingBlock& block = waitBlockDic.emplace_back();
    block.id = totalBlockCount++;
    block.startPid = startPid;
    block.PieceColor = GetPiece(startPid)->color();
    PuzzleDeletedPieceCounter.AddCreatedWaitingPieceInfoCount(
        block.PieceColor, static_cast<std::uint32_t>(cells.size()), block.WaitingPieceType, false, 1);

    CellList absorbed;
    const auto add = [&](Piece& piece, int index) {
        block.AddPid(piece.pid, PuzzleUtil::Column(index), PuzzleUtil::Row(index));
        piece.status = PieceStatus::massed;
        const int former = piece.SetBlockId(block.id);
        if (former >= 0 && former != block.id && !absorbed.Contains(former))
            absorbed.push_back(former);
    };
    for (const int index : cells)
        add(*GetPieceFromIndex(index), index);
    // All pieces of the touched blocks follow into the new one. Three cells, one of them from a
    // block of five, give 3 + 4 = 7 pieces, as the shared pid is skipped. The conditional yields a
    // copy of Pids, so the walk doesn't depend on the old block.
    for (std::size_t i = 0; i < absorbed.size(); ++i) {
        const WaitingBlock* former = FindBlock(absorbed[i]);
        for (const int pid : former ? former->Pids : CellList()) {
            if (!block.Pids.Contains(pid))
                add(*GetPiece(pid), GetPieceMapIndex(pid));
        }
    }
    // Erasing from waitBlockDic can move its elements and leave the reference block dangling, so
    // the block is looked up anew by its id. It is surely found, since its own id never enters
    // absorbed.
    const int id = block.id;
    std::erase_if(waitBlockDic,
                  [&absorbed](const WaitingBlock& other) { return absorbed.Contains(other.id); });

    WaitingBlock& whole = *FindBlock(id);
    SetBlockShapes(whole);
    if (play->session->isPlaying)
        play->session->sounds->PlayMatchSe();
    // A bar may lie on it already.
    CheckBlockWillbeDeleted(whole, play->session->CheckDeleteLinesAndRows(), false);
    CheckMatchablePieceExists();
}

void PieceManager::SetBlockShapes(const WaitingBlock& block)
{
    // The side step goes first, then the other step; a negative index at either stage means no
    // cell. For the upper left corner it goes one cell left and from there one row up, which is
    // width indices.
    const auto has = [this, &block](int from, int step, int sideStep = 0) {
        const int next = sideStep ? Neighbour(from, sideStep) : from;
        const int cell = next < 0 ? -1 : Neighbour(next, step);
        return cell >= 0 && block.Pids.Contains(mainLayer[static_cast<std::size_t>(cell)]);
    };
    constexpr int up = PuzzleUtil::width;
    for (const int pid : block.Pids) {
        Piece& piece = *GetPiece(pid);
        const int at = GetPieceMapIndex(pid);
        piece.BlockShape = BlockShape::Of({.up = has(at, up),
                                           .left = has(at, -1),
                                           .right = has(at, 1),
                                           .down = has(at, -up),
                                           .upperLeft = has(at, up, -1),
                                           .upperRight = has(at, up, 1),
                                           .lowerLeft = has(at, -up, -1),
                                           .lowerRight = has(at, -up, 1)});
        view->OnJoinBlock(piece);
    }
}

void PieceManager::CheckMatchablePieceExists()
{
    if (!isReady())
        return;
    if (NeedShuffle())
        play->spSkill->StartAutoSpIncrease();
    else
        play->spSkill->StopAutoSpIncrease();
}

// Matches that come about by themselves.

void PieceManager::CheckPieceMatchNextLoop(Piece& piece)
{
    // A flagged piece already stands in for the next check, so it doesn't prolong the wait.
    if (!piece.isMatch() || piece.waitForCheckMatch)
        return;
    piece.waitForCheckMatch = true;
    ReserveCheckWaitingForMatchPiece().Forget();
}

Task<> PieceManager::ReserveCheckWaitingForMatchPiece()
{
    // Only the latest request does the work. With requests at 0 and 60 ms, the first wakes at 100
    // ms, finds the counter raised and gives up; the second runs the check at about 160 ms.
    const int reservation = ++checkMatchReservation;
    co_await engine::Delay(CascadeWaitMs, DestroyToken());
    if (reservation == checkMatchReservation)
        CheckWaitingForMatchPiece();
}

void PieceManager::CheckWaitingForMatchPiece()
{
    // Makes waiting reservations void, since this run handles their pieces too.
    ++checkMatchReservation;
    CellList cells;
    // All flags are cleared before the first match, so a flag that a match sets stays for the next
    // check.
    for (const auto& piece : pieceList) {
        if (!std::exchange(piece->waitForCheckMatch, false))
            continue;
        const int index = GetPieceMapIndex(piece->pid);
        if (index >= 0) {
            cells.push_back(index);
        } else {
            engine::LogError(std::to_string(piece->pid) + " is out!");
            piece->RemoveToAvoidError();
        }
    }
    for (const int index : cells)
        CheckMatch(index);
}

bool PieceManager::CheckMatch(int index)
{
    // Falling pieces take part in the search, but one among the cells puts the whole match off. If
    // three have landed and a fourth of their colour is still falling into line, all four can
    // match together later.
    const CellList cells = LargestLines(index, [this](int cell) { return GetMatchable(cell, true); });
    if (cells.Size() < MinMatchCount)
        return false;
    // One that still falls will ask again when it has landed.
    const auto hasLanded = [this](int cell) { return GetPieceFromIndex(cell)->status != PieceStatus::drop; };
    if (!std::ranges::all_of(cells, hasLanded))
        return false;
    MatchPiece(cells, mainLayer[static_cast<std::size_t>(cells[0])]);
    return true;
}

// Under the bars.

void PieceManager::CheckAllBlocksWillBeDeleted(const CurrentBarLineRowInfoCollection& bars, bool isNewCell)
{
    if (isPlayingStory)
        return;
    if (play->session->HasBarEffects()) {
        for (const BarLineRowInfo& bar : bars.BarLineRowInfos)
            play->seekBarGimmick->CheckSeekBarGimmickOnPositionChanged(bar);
    }
    bool areMany = false;
    const Pieces detectors = FindDetectors(bars, areMany);
    const auto detect = [&] {
        for (Piece* piece : detectors)
            play->gimmicks->OnDetectSeekBar(*piece);
    };
    // Several long claps take the first places of the cell, else the blocks do.
    if (areMany)
        detect();
    for (std::size_t i = 0; i < waitBlockDic.size(); ++i)
        CheckBlockWillbeDeleted(waitBlockDic[i], bars, isNewCell);
    if (!areMany)
        detect();
    // The others have sounded already.
    if (isNewCell)
        play->session->sounds->EndCurrentDeleteFlow();
}

void PieceManager::CheckBlockWillbeDeleted(WaitingBlock& block, const CurrentBarLineRowInfoCollection& bars,
                                           bool isTypeA)
{
    const BarLineRowInfo* bar = block.FindBar(bars);
    // isPreDelete lets a block start a single countdown, however often the bars are checked.
    // During fever no bar has to lie on it, so bar can be null below.
    if (block.isPreDelete || (!bar && !bars.IsFever) || !play->session->isPlaying)
        return;
    block.deleteBarId = 0;
    if (bar)
        block.deleteBarType = bar->BarEffect.first;
    block.isPreDelete = true;
    block.AnimationSpan = play->session->TimeToNextDelete(isTypeA);
    if (options.expandBeforeDelete) {
        for (const int pid : block.Pids)
            view->PlayPreDeleteAnimation(*GetPiece(pid), block.AnimationSpan);
    }
    // An AnimationSpan of 0.5 s gives a wait of about 450 ms. The id is passed because the block
    // may be absorbed or erased before the time is up.
    CountDown(block.id, block.AnimationSpan * CountDownPart).Forget();
}

Task<> PieceManager::CountDown(int blockId, float seconds)
{
    co_await engine::Delay(static_cast<int>(seconds * 1000), DestroyToken());
    // No block under this id means that it is gone or was merged into another, which MatchPiece
    // has checked against the bars itself.
    WaitingBlock* block = FindBlock(blockId);
    if (!block || block->isCleared)
        co_return;
    block->readyToBeDeleted = true;
    DeleteProcess();
}

/// The clap pieces under the bars, the longest claps first.
CellListOf<Piece*> PieceManager::FindDetectors(const CurrentBarLineRowInfoCollection& bars,
                                               bool& areMany) const
{
    Pieces found;
    int longClaps = 0;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* piece = GetPieceFromIndex(index);
        if (!piece || !piece->seekBarDetector || !piece->seekBarDetector->canDetect)
            continue;
        const auto covers = [index](const BarLineRowInfo& bar) { return bar.Covers(index); };
        const auto count = static_cast<int>(std::ranges::count_if(bars.BarLineRowInfos, covers));
        if (!bars.IsFever && count == 0)
            continue;
        found.push_back(piece);
        // A single long clap under two bars already gives longClaps = 2 and so sets areMany;
        // Clap_R never adds to it. In fever a clap under no bar weighs as one.
        if (piece->id() != PieceId::Clap_R)
            longClaps += std::max(count, 1);
    }
    areMany = longClaps >= 2;
    // Sorting happens only when the claps go before the blocks; otherwise they stay in the order
    // of their cells. The stable sort keeps that order among equal ids.
    if (areMany)
        std::stable_sort(found.begin(), found.end(),
                         [](const Piece* a, const Piece* b) { return a->id() > b->id(); });
    return found;
}

void PieceManager::StartNewTurn()
{
    // Fever, pause nodes and stories leave the combo as it is.
    if (play->session->IsFever || play->session->IsPauseNode() || isPlayingStory)
        return;
    play->combo->ResetComboCount().Forget();
    play->session->sounds->ResetComboSeSequence();
}

} // namespace k7n::Puzzle
