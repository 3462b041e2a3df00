/*
 * Keeps the pool of pieces and lays out the board for a stage. Init fills the pool and sets the
 * loops for drops and hints going. SetMapData takes over the spawners, then draws the open cells
 * and places pieces until the board has a move, and lays the fixed gimmicks under them last. The
 * layers hold the pids of pieces, not pointers; a piece that is no longer needed goes back to rest
 * in the pool instead of being destroyed.
 */
#include "engine/core/Log.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

/// A stage may leave no way to a possible move: then the board shuffles itself.
constexpr int MostSetUps = 50;
// Changing one cell can make a line through another, so the passes need an end even if they never
// settle.
constexpr int MostCorrections = 3000;

/// A cell's next colour, in the order of its spawner.
PieceId NextOf(const Spawner& spawner, PieceId id)
{
    const auto& drops = spawner.pieces;
    const auto found = std::ranges::find(drops, id, &Spawner::Drop::id);
    // With three drops the last leads to 3 % 3 = 0, the first. An id that isn't among them leads
    // to the second. The list must not be empty, or the remainder has no meaning.
    const std::size_t next = found == drops.end() ? 1 : static_cast<std::size_t>(found - drops.begin()) + 1;
    return drops[next % drops.size()].id;
}

} // namespace

PieceManager::PieceManager(Play* play) : Part(play), view(engine::New<IBoardView>()) {}

void PieceManager::Init(const RuleOptions& newOptions, PieceInfos infos)
{
    options = newOptions;
    minSpecialMatchCount = options.isPattern1 ? 6 : 4;
    if (options.comboBonusArray.empty())
        options.comboBonusArray.assign(ComboBonuses.begin(), ComboBonuses.end());
    // A short table keeps the usual values of the kinds that it lacks.
    for (std::size_t kind = options.e_block.size(); kind < BlockScores.size(); ++kind)
        options.e_block.push_back(BlockScores[kind]);
    PieceInfoDic = std::move(infos);
    SwitchSimlationCount(true);
    // Enough for a full board and one more row; TakeFromPool adds more when these are all in use.
    while (pieceList.size() < PuzzleUtil::mapSize + PuzzleUtil::width)
        CreatePiece();
    DropActionProcessLoop().Forget();
    StartGuideAnimationLoop().Forget();
}

// The pool.

Piece& PieceManager::CreatePiece()
{
    // The number handed over is the size before the push, which is the piece's place in the list.
    pieceList.push_back(engine::New<Piece>(play.Get(), static_cast<int>(pieceList.size())));
    return *pieceList.back();
}

Piece& PieceManager::TakeFromPool()
{
    const auto free =
        std::ranges::find(pieceList, PieceStatus::rest, [](const Own<Piece>& p) { return p->status; });
    // References stay valid when the list grows, because it holds owning pointers and the pieces
    // themselves don't move.
    return free == pieceList.end() ? CreatePiece() : **free;
}

Piece* PieceManager::GetNewPiece(PieceId id)
{
    if (id == PieceId::baseRandom)
        id = static_cast<PieceId>(play->random.Range(static_cast<int>(PieceId::LightBluePiece),
                                                     static_cast<int>(PieceId::GreenPiece) + 1));
    // Looked up before the pool is touched, so an unknown id takes no piece. Callers have to
    // expect null.
    const PieceInfo* info = FindInfo(id);
    if (!info)
        return nullptr;
    Piece& piece = TakeFromPool();
    piece.Init(*info);
    return &piece;
}

void PieceManager::ResetPiece(Piece& piece)
{
    // The layers are left alone: whoever resets a piece on the board must also clear its cell, as
    // ClearBoard does.
    piece.Reset();
    piece.status = PieceStatus::rest;
    piece.blockId = -1;
}

// The map.

void PieceManager::ClearBoard()
{
    for (const auto& piece : pieceList)
        ResetPiece(*piece);
    mainLayer.fill(nullId);
    downLayer.fill(nullId);
    // These lists speak of pieces that have just been put to rest, so they must go together with
    // the layers.
    waitBlockDic.clear();
    nextDeletePieces.clear();
    reservedSwapPairs.clear();
    guideList.clear();
}

void PieceManager::SetMapData(const StageMap& map)
{
    spawners = map.spawners;
    spawnerMap = map.spawnerMap;
    CheckInitialSpawnedPieceIds();
    // A play that is already finished gets its status back at the end, so that a new map doesn't
    // revive it.
    const PuzzleStatus before = std::exchange(puzzleStatus, PuzzleStatus::init);
    for (int attempt = 0; attempt < MostSetUps; ++attempt) {
        ClearBoard();
        // Each attempt needs a fresh copy, since ResolveRandomCells overwrites the marks of the
        // open cells. If no attempt yields a move, the last board stays.
        StageMap cells = map;
        ResolveRandomCells(cells);
        for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
            const auto cell = static_cast<std::size_t>(index);
            if (Piece* piece = GetNewPiece(cells.map[cell])) {
                mainLayer[cell] = piece->pid;
                view->Place(*piece);
            }
        }
        if (!NeedShuffle())
            break;
    }
    // After the attempts, because ClearBoard would empty downLayer again.
    SetFixGimmickMapData(map);
    puzzleStatus = before == PuzzleStatus::finish ? before : PuzzleStatus::ready;
    shouldCheckMoves = true;
}

void PieceManager::CheckInitialSpawnedPieceIds()
{
    // Collects each kind once, however many spawners drop it, so that Rearrange draws all kinds
    // with equal chance. Spawners that no cell uses and drops with a ratio of zero don't count.
    initialSpawnedPieceIds.clear();
    for (const int place : spawnerMap) {
        if (place < 0)
            continue;
        for (const Spawner::Drop& drop : spawners[static_cast<std::size_t>(place)].pieces) {
            if (drop.ratio > 0 &&
                std::ranges::find(initialSpawnedPieceIds, drop.id) == initialSpawnedPieceIds.end())
                initialSpawnedPieceIds.push_back(drop.id);
        }
    }
}

/// Chooses pieces for the open cells, and changes those that would make a match before the play begins.
void PieceManager::ResolveRandomCells(StageMap& cells)
{
    const auto at = [&cells](int index) -> PieceId& { return cells.map[static_cast<std::size_t>(index)]; };
    CellList open;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        if (at(index) != PieceId::baseRandom)
            continue;
        at(index) = SelectPieceRandom(cells.SpawnerOf(index));
        // Only these cells may be changed later; what the stage has fixed stays, even if it forms
        // a line.
        open.push_back(index);
    }
    const auto isInLine = [&](int index) {
        const PieceInfo* info = FindInfo(at(index));
        const auto joins = [&](int other) {
            const PieceInfo* next = FindInfo(at(other));
            return next && next->color == info->color;
        };
        return info && info->color != PieceColor::None && LinesThrough(index, joins).Size() > 1;
    };
    bool hasChanged = !open.empty();
    // Each pass sees the changes of the one before, and the first that changes nothing ends the
    // loop.
    for (int pass = 0; hasChanged && pass < MostCorrections; ++pass) {
        hasChanged = false;
        for (const int index : open) {
            const Spawner* spawner = cells.SpawnerOf(index);
            // A spawner with a single kind has nothing to change to, and would only use up the
            // passes.
            if (!spawner || spawner->pieces.size() < 2 || !isInLine(index))
                continue;
            at(index) = NextOf(*spawner, at(index));
            hasChanged = true;
        }
    }
}

void PieceManager::SetFixGimmickMapData(const StageMap& map)
{
    hasFixGim = false;
    for (int index = 0; index < PuzzleUtil::mapSize && map.hasFixGimmicks; ++index) {
        const auto cell = static_cast<std::size_t>(index);
        // Ids up to baseRandom stand for no gimmick here.
        if (map.fixGimmickMap[cell] <= PieceId::baseRandom)
            continue;
        Piece* piece = GetNewPiece(map.fixGimmickMap[cell]);
        if (!piece)
            continue;
        hasFixGim = true;
        downLayer[cell] = piece->pid;
        view->Place(*piece);
    }
}

} // namespace k7n::Puzzle
