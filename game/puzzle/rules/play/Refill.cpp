/*
 * Fills the gaps of the board and brings it back to rest. `DropActionProcessLoop` looks for gaps
 * about ten times a second and runs one refill after another: it waits for explosions and swaps,
 * lets pieces fall or puts new ones straight into the gaps, and ends in `EndDropAction`, which
 * looks for matches, waiting swaps and moves. `inDropActionProcess` marks the board as busy
 * meanwhile. Kinds come from a spawner by weighted chance, and `Trial` counts what a draw would
 * match before its pieces are made.
 */
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/FallingDrop.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>
#include <limits>

namespace k7n::Puzzle {

namespace {

// A hair under a tenth of a second, so that rounding doesn't push a look that is just due to a
// later frame.
constexpr double LookForGapsSeconds = 0.1 - 1e-9;
constexpr int SettleMs = 200;
constexpr int MostSimulations = 10;

/// The first entry at which the sum of the weights passes a random number; the last one if none weighs
/// anything.
template <class F>
PieceId Draw(engine::Random& random, const std::vector<Spawner::Drop>& drops, F weightOf)
{
    int sum = 0;
    for (const Spawner::Drop& drop : drops)
        sum += weightOf(drop);
    // With weights 3, 1 and 6 a random 3 leaves 0 after the first and -1 after the second, which
    // is drawn. `weightOf` must give the same in both passes.
    int rest = random.Range(0, std::max(sum, 1));
    for (const Spawner::Drop& drop : drops) {
        rest -= weightOf(drop);
        if (rest < 0)
            return drop.id;
    }
    return drops.empty() ? PieceId::none : drops.back().id;
}

} // namespace

void PieceManager::SwitchSimlationCount(bool needSimulation)
{
    // `SpawnPiece_Flip` needs at least 1 here: with the initial 0 it would draw nothing for its
    // gaps.
    spawnSimulationCount = needSimulation ? MostSimulations : 1;
}

PieceId PieceManager::SelectPieceRandom(const Spawner* spawner)
{
    if (!spawner)
        return PieceId::none;
    const auto ratio = [](const Spawner::Drop& drop) { return drop.ratio; };
    const auto [pieces, gimmicks] = spawner->ratio;
    // With ratios 90 and 10, a number from 90 on means a gimmick.
    if (play->random.Range(0, std::max(pieces + gimmicks, 1)) >= pieces)
        return Draw(play->random, spawner->gimmicks, ratio);
    const PassiveSkillController& passive = *play->passiveSkill;
    const SpSkillController& sp = *play->spSkill;
    if (!passive.ShowerIsActive() && !sp.ShowerIsActive)
        return Draw(play->random, spawner->pieces, ratio);
    return Draw(play->random, spawner->pieces, [&](const Spawner::Drop& drop) {
        const PieceInfo* info = FindInfo(drop.id);
        const PieceColor color = info ? info->color : PieceColor::None;
        // Cut to whole numbers: a ratio of 5 at rates 1.5 and 1 weighs 7, and a weight below 1
        // counts as 0.
        return static_cast<int>(passive.GetShowerRate(color) * static_cast<float>(drop.ratio) *
                                sp.GetShowerRate(color));
    });
}

// The loop.

Task<> PieceManager::DropActionProcessLoop()
{
    while (true) {
        // One wait for many looks: most find nothing.
        double next = play->Now() + LookForGapsSeconds;
        const auto hasWork = [this, &next] {
            if (play->Now() < next)
                return false;
            next = play->Now() + LookForGapsSeconds;
            return (isReady() || IsFinished()) && (shouldCheckMoves || CheckNullPiece());
        };
        co_await engine::WaitUntil(hasWork, DestroyToken());
        // Gaps go first; a wanted look for moves keeps its flag until no gap is found here.
        if (CheckNullPiece())
            co_await DropActionProcess();
        else if (std::exchange(shouldCheckMoves, false))
            CheckNeedShuffle();
    }
}

Task<> PieceManager::DropActionProcess()
{
    co_await engine::WaitUntil([this] { return !inSpProcess() && swapsRunning == 0; }, DestroyToken());
    inDropActionProcess = true;
    if (options.isFlipMode)
        co_await SpawnPiece_Flip();
    else
        co_await DropAllPieces();
    EndDropAction();
}

void PieceManager::EndDropAction()
{
    // The statuses are set before the look for matches, which goes by them, and the flag falls
    // after it, so `IsBusy` covers both.
    for (const auto& piece : pieceList)
        piece->SetStatusOnEndDropAll();
    ActivateNewlyCreatedDetectors();
    if (!IsFinished())
        CheckWaitingForMatchPiece();
    inDropActionProcess = false;
    DelayedSwap();
    CheckNeedShuffle();
}

void PieceManager::ActivateNewlyCreatedDetectors()
{
    for (const int pid : mainLayer) {
        Piece* piece = GetPiece(pid);
        if (piece && piece->seekBarDetector && !piece->seekBarDetector->hasDetected)
            piece->seekBarDetector->canDetect = true;
    }
}

// Falling.

Task<> PieceManager::DropAllPieces()
{
    constexpr int MostSteps = 200;
    FallingDrop fall(*this);
    for (int step = 0; !fall.IsOver(); ++step) {
        // Stops a fall that doesn't end. The refill is still closed by `EndDropAction`, and gaps
        // that are left are found by the loop's next look.
        if (step == MostSteps) {
            engine::LogError("over 200 times");
            co_return;
        }
        const float seconds = fall.Speed();
        if (!fall.MakeStep())
            continue;
        // One more than the cut value: 0.0625 s gives 62 + 1 = 63 ms, so the wait isn't shorter
        // than the step.
        co_await engine::Delay(static_cast<int>(seconds * 1000) + 1, DestroyToken());
        DelayedSwap();
    }
}

// Filling gaps where they are.

namespace {

/// The board with new pieces in its gaps, before they are there.
class Trial
{
public:
    Trial(const Board& board, const CellList& gaps) : gaps(gaps)
    {
        for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
            const Piece* piece = board.GetPieceFromIndex(index);
            // `None` keeps a cell out of the count: it is empty, its piece doesn't match, or the
            // piece is in a state that can't join.
            const bool joins = piece && piece->isMatch() &&
                               (piece->status == PieceStatus::ready ||
                                (board.options.isPattern1 && piece->isMatchableBlock()));
            colors[static_cast<std::size_t>(index)] = joins ? piece->color() : PieceColor::None;
        }
    }
    PieceColor& At(int index) { return colors[static_cast<std::size_t>(index)]; }

    /// How many pieces would match at once through new ones.
    int CountMatches()
    {
        const auto lines = [this](int index) {
            return LinesThrough(index, [this, index](int other) { return At(other) == At(index); });
        };
        int count = 0;
        // A match of four with two gaps adds 4 at the first gap; the second is then marked and
        // skipped.
        std::array<bool, PuzzleUtil::mapSize> isCounted{};
        for (const int gap : gaps) {
            if (At(gap) == PieceColor::None || isCounted[static_cast<std::size_t>(gap)])
                continue;
            const CellList matched = LargestLines(gap, lines);
            if (matched.Size() < MinMatchCount)
                continue;
            count += matched.Size();
            for (const int cell : matched)
                isCounted[static_cast<std::size_t>(cell)] = true;
        }
        return count;
    }

private:
    const CellList& gaps;
    std::array<PieceColor, PuzzleUtil::mapSize> colors;
};

} // namespace

/// New pieces appear in the gaps: the first of several draws that makes no match, or else the one that makes
/// least.
Task<> PieceManager::SpawnPiece_Flip()
{
    CellList gaps;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        if (mainLayer[static_cast<std::size_t>(index)] == nullId)
            gaps.push_back(index);
    }
    Trial trial(*this, gaps);
    CellListOf<PieceId> drawn;
    CellListOf<PieceId> chosen;
    int fewest = std::numeric_limits<int>::max();
    // With counts of 6, 3, 3 and 0 the first, second and fourth draws are kept in turn, and the 0
    // ends the loop. The first is taken whatever its count.
    for (int i = 0; i < spawnSimulationCount && fewest > 0; ++i) {
        drawn.clear();
        for (const int gap : gaps) {
            const int spawner = spawnerMap[static_cast<std::size_t>(gap)];
            const PieceId id =
                SelectPieceRandom(spawner < 0 ? nullptr : &spawners[static_cast<std::size_t>(spawner)]);
            const PieceInfo* info = FindInfo(id);
            trial.At(gap) = info && info->isMatch ? info->color : PieceColor::None;
            drawn.push_back(id);
        }
        if (const int count = trial.CountMatches(); count < fewest) {
            fewest = count;
            chosen = drawn;
        }
    }
    for (std::size_t i = 0; i < gaps.size(); ++i) {
        Piece* piece = GetNewPiece(chosen[i]);
        // A kind without a record gives no piece, so the cell gets one of kind `none`, which has
        // to have a record.
        if (!piece)
            piece = GetNewPiece(PieceId::none);
        mainLayer[static_cast<std::size_t>(gaps[i])] = piece->pid;
        piece->status = PieceStatus::drop;
        view->Place(*piece);
        view->PlayAnimation(*piece, PieceAnimationType::EndDrop);
        view->FadeFromZero(*piece);
    }
    co_await engine::Delay(SettleMs, DestroyToken());
}

} // namespace k7n::Puzzle
