/*
 * Finds out whether the player still has a move, and shuffles the board or lets the skill fill up
 * if not. CheckNeedShuffle decides, Shuffle runs the announcement, the new colours and their
 * display as one task, and Rearrange does the colouring. A second loop shows a hint after idle
 * spans. Stories use WaitForStartStory and FinishStory as a pair around their pause. All of them
 * share puzzleStatus, and after each wait they must reckon with a play that has finished
 * meanwhile.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>

// What the board does when the player can't go on: it shuffles itself, or shows a move; and the pauses in
// which something else is shown.

namespace k7n::Puzzle {

namespace {

constexpr int ConsolationScore = 10000;
constexpr int AnnouncementMs = 500;
constexpr int PieceIntervalMs = 10;
constexpr double ShuffleSeconds = 1.5;
// Each try draws all colours anew, so a board that can't be solved doesn't hold the task forever.
constexpr int MostTries = 11;
constexpr int MostCorrections = 3000;
constexpr int MostMovesToChooseFrom = 19;

} // namespace

// Shuffles.

void PieceManager::CheckNeedShuffle()
{
    if (!isReady())
        return;
    const bool isStuck = NeedShuffle();
    if (!waitBlockDic.empty()) {
        // The next bar changes the board.
        if (!isStuck)
            play->spSkill->StopAutoSpIncrease();
        return;
    }
    // Some pieces are still on their way to something else.
    const auto isChanging = [](const Own<Piece>& piece) { return piece->status == PieceStatus::doing; };
    if (isStuck && std::ranges::any_of(pieceList, isChanging)) {
        // Asks for the check to be repeated, since the pieces that are changing may bring a move.
        shouldCheckMoves = true;
        return;
    }
    // Either there is a move, or a shuffle begins; Shuffle turns the increase on again if it finds
    // no move.
    play->spSkill->StopAutoSpIncrease();
    if (isStuck)
        Shuffle().Forget();
}

Task<> PieceManager::Shuffle()
{
    // Only coloured pieces that can be swapped take part. Others keep their place and kind.
    const auto findCells = [this] {
        CellList cells;
        for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
            const Piece* piece = GetPieceFromIndex(index);
            if (piece && PuzzleUtil::IsColorPiece(piece->id()) && piece->isSwap())
                cells.push_back(index);
        }
        return cells;
    };
    // Where so little can be moved, only a skill helps.
    if (findCells().empty())
        co_return play->spSkill->StartAutoSpIncrease();
    // Set before the first wait, so that whatever runs meanwhile sees a shuffle in progress.
    puzzleStatus = PuzzleStatus::shuffle;
    // Taken before the announcement, so the whole shuffle, not just its display, is measured
    // against ShuffleSeconds.
    const double start = play->Now();
    play->screen->PlayShuffleAnimation();
    co_await engine::Delay(AnnouncementMs, DestroyToken());
    play->score->AddScoreDirect(ConsolationScore);
    // Some may have gone meanwhile.
    const CellList cells = findCells();
    bool hasMoves = false;
    for (int i = 0; i < MostTries && !hasMoves; ++i)
        hasMoves = Rearrange(cells);
    co_await ShowRearranged(cells, start);
    play->screen->EndShuffleAnimation();
    // The status may have changed during the waits, for instance to finish, and must not be
    // overwritten then.
    if (puzzleStatus == PuzzleStatus::shuffle)
        puzzleStatus = PuzzleStatus::ready;
    if (!hasMoves)
        play->spSkill->StartAutoSpIncrease();
}

/// Gives the cells new colours that make no match by themselves; tells whether there is a move then.
bool PieceManager::Rearrange(const CellList& cells)
{
    const auto& ids = initialSpawnedPieceIds;
    if (ids.empty())
        return false;
    const auto change = [&](int index, std::size_t place) {
        // The remainder wraps the place round: with 4 kinds, the one after place 3 is 4 % 4 = 0.
        if (const PieceInfo* info = FindInfo(ids[place % ids.size()]))
            GetPieceFromIndex(index)->ChangePiece(*info);
    };
    const auto isInLine = [this](int index) {
        const Piece* piece = GetPieceFromIndex(index);
        return piece->color() != PieceColor::None && LinesThrough(index, [&](int other) {
                                                         const Piece* next = GetPieceFromIndex(other);
                                                         return next && next->color() == piece->color();
                                                     }).Size() > 1;
    };
    for (const int index : cells)
        change(index, static_cast<std::size_t>(play->random.Range(0, static_cast<int>(ids.size()))));
    // With one kind only there is nothing to change to, and the lines stay.
    bool hasChanged = ids.size() > 1;
    for (int pass = 0; hasChanged && pass < MostCorrections; ++pass) {
        hasChanged = false;
        for (const int index : cells) {
            if (!isInLine(index))
                continue;
            const auto now = std::ranges::find(ids, GetPieceFromIndex(index)->id());
            // A kind that isn't in the list is found at its end: with 4 kinds that gives (4 + 1) %
            // 4 = 1, still a valid place.
            change(index, static_cast<std::size_t>(now - ids.begin()) + 1);
            hasChanged = true;
        }
    }
    return !NeedShuffle();
}

Task<> PieceManager::ShowRearranged(const CellList& cells, double start)
{
    for (const int index : cells) {
        // One that is being deleted or changed meanwhile must come to its end.
        Piece* piece = GetPieceFromIndex(index);
        if (piece && piece->status == PieceStatus::ready)
            piece->PlayChangePieceAnimation(true);
        co_await engine::Delay(PieceIntervalMs, DestroyToken());
    }
    // With 40 cells the display takes about 0.4 seconds after an announcement of 0.5, so some 0.6
    // remain. A longer display leaves nothing to wait for.
    const double rest = start + ShuffleSeconds - play->Now();
    if (rest > 0)
        co_await engine::Delay(static_cast<int>(rest * 1000), DestroyToken());
}

// Hints.

Task<> PieceManager::StartGuideAnimationLoop()
{
    // A play may finish before it ever starts; without the second condition the loop would wait
    // on.
    co_await engine::WaitUntil([this] { return play->session->isPlaying || IsFinished(); }, DestroyToken());
    while (!IsFinished()) {
        // At least one millisecond, so that a span of zero doesn't turn this into a loop without a
        // pause.
        co_await engine::Delay(std::max(options.guideSpan, 1), DestroyToken());
        if (play->isAutoPlay || !guideList.empty() || IsBusy() || !isReady())
            continue;
        // The first idle moment only counts.
        if (std::exchange(willGuide, true))
            StartGuideAnimation();
    }
}

std::optional<SwapPair> PieceManager::GetSwipablePairRandom(bool allNormalOrCoin)
{
    // Moves further down are a little more likely.
    const auto wanted = static_cast<std::size_t>(play->random.Range(1, MostMovesToChooseFrom + 1));
    GetSwipablePairList(swaps, wanted, allNormalOrCoin);
    if (swaps.empty())
        return {};
    // `wanted` starts at 1 and may exceed the moves found: 8 with 5 moves gives 7 % 5 = 2. The
    // list must not be empty here.
    return swaps[(wanted - 1) % swaps.size()];
}

void PieceManager::StartGuideAnimation()
{
    // A swap comes first, a piece to tap only if there is none. If neither exists, or a piece is
    // recovering, guideList stays empty and the loop tries again after the next span.
    Pieces pieces;
    if (const auto swap = GetSwipablePairRandom(true))
        pieces = GetMatchablePiecesSimple(*swap, true);
    else if (const Pieces tappable = GetTappablePieceList(); !tappable.empty())
        pieces.push_back(play->random.OneOf(tappable));
    // What changes back in a moment is no good advice.
    if (std::ranges::any_of(pieces, &Piece::IsRecovering))
        return;
    for (Piece* piece : pieces) {
        // Held as a LivingPiece because the pool may put the piece to another use before the hint
        // ends; StopGuideAnimation therefore checks each for null.
        guideList.push_back(LivingPiece(*piece));
        view->PlayAnimation(*piece, PieceAnimationType::Guide);
    }
}

void PieceManager::StopGuiding(const Piece& piece)
{
    // Only a piece of the hint ends it, but then for all its pieces.
    if (std::ranges::find(guideList, &piece, &LivingPiece::Get) != guideList.end())
        StopGuideAnimation();
}

void PieceManager::StopGuideAnimation()
{
    for (const LivingPiece& held : guideList) {
        if (Piece* piece = held.Get())
            view->StopGuideAnimation(*piece);
    }
    guideList.clear();
    // The next idle span only counts again, so a new hint takes at least two.
    willGuide = false;
}

// Pauses.

Task<bool> PieceManager::WaitForStartStory(PuzzleStatus reason, CancellationToken token)
{
    // Set already while waiting, so that others know of the story before the board is ready for
    // it.
    isPlayingStory = true;
    co_await engine::WaitUntil([this] { return isReady() || IsFinished(); }, std::move(token));
    if (IsFinished()) {
        // The status stays at finish and the caller gets false: there is no pause to end. After
        // true, FinishStory has to follow, or the status remains at `reason`.
        isPlayingStory = false;
        co_return false;
    }
    // Another pause may have ended meanwhile.
    isPlayingStory = true;
    puzzleStatus = reason;
    play->screen->HideSessionResultWord();
    co_return true;
}

void PieceManager::FinishStory()
{
    isPlayingStory = false;
    if (!IsFinished())
        puzzleStatus = PuzzleStatus::ready;
}

} // namespace k7n::Puzzle
