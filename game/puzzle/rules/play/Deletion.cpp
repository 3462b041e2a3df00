/*
 * Takes matched blocks and queued pieces off the board and turns them into combo, score, skill
 * points and coins. DeleteProcess hands a ready block to DeleteBlock, or to GatherBlock if it is
 * large enough to leave a special piece. Both score it through AddScoreOnBlockDeleted and strike
 * the surrounding cells with HitDamage. waitBlockDic and nextDeletePieces hold the waiting work,
 * and a step takes what was ready when it began.
 */
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Lines.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <algorithm>
#include <cmath>

namespace k7n::Puzzle {

namespace {

constexpr int MostFlights = 10; ///< To the targets, of one block.
constexpr float FlightInterval = 0.03F;
constexpr int GatherMs = 160;
constexpr PieceGroupId MatchGroup{0};

/// Of one piece, by its kind.
constexpr std::array sp_block{3, 5, 7, 9};

// Index into the score and SP tables: Clap_R gives 1, the id after it 2, and so on, while whatever
// is no clap piece gives 0. Clap ids must therefore stay consecutive and within the tables.
std::size_t ScoreKind(PieceId id)
{
    return PuzzleUtil::IsClapPiece(id)
               ? static_cast<std::size_t>(static_cast<int>(id - static_cast<int>(PieceId::Clap_R)) + 1)
               : 0;
}

} // namespace

void PieceManager::DeleteProcess()
{
    // What a deleted piece sets off may ask for more: the next step takes that.
    if (inDeleteProcess)
        return;
    CellList ids;
    for (const WaitingBlock& block : waitBlockDic) {
        if (block.readyToBeDeleted)
            ids.push_back(block.id);
    }
    if (ids.empty() && nextDeletePieces.empty())
        return;
    inDeleteProcess = true;
    // Shorter spans go first and the id breaks ties: spans 3, 3 and 1 with ids 7, 4 and 9 give the
    // order 9, 4, 7, however the blocks lie in waitBlockDic.
    std::sort(ids.begin(), ids.end(), [this](int a, int b) {
        return std::pair(FindBlock(a)->AnimationSpan, a) < std::pair(FindBlock(b)->AnimationSpan, b);
    });
    for (const int id : ids) {
        // A copy, since deleting pieces may touch waitBlockDic while the block is still being
        // worked through.
        const WaitingBlock block = *FindBlock(id);
        Piece& start = *GetPiece(block.startPid);
        // A special piece needs a cell to stand on, so a block whose starting piece has left the
        // map is deleted plainly, however large it is.
        if (options.isSp && block.Pids.Size() >= minSpecialMatchCount && GetPieceMapIndex(start.pid) >= 0)
            GatherBlock(block, start);
        else
            DeleteBlock(block);
        PuzzleDeletedPieceCounter.AddErasedWaitingPieceInfoCount(
            block.PieceColor, static_cast<std::uint32_t>(block.Pids.size()), block.WaitingPieceType, false,
            1);
        std::erase_if(waitBlockDic, [id](const WaitingBlock& other) { return other.id == id; });
    }
    // Deleting may append to this queue. With the length taken beforehand and access by index,
    // newcomers do no harm: if 3 are queued and 2 join on the way, the 3 are dropped and the 2
    // wait for the next step.
    const std::size_t queued = nextDeletePieces.size();
    for (std::size_t i = 0; i < queued; ++i) {
        Piece* piece = nextDeletePieces[i].Get();
        // It may have died since it was queued, and must not be counted twice.
        if (!piece || piece->isDead())
            continue;
        const PieceId id = piece->id();
        piece->Delete();
        PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(id, 1, false);
    }
    nextDeletePieces.erase(nextDeletePieces.begin(),
                           nextDeletePieces.begin() + static_cast<std::ptrdiff_t>(queued));
    StopGuideAnimation();
    inDeleteProcess = false;
}

/// The coins of a block fly to the first of them.
class CoinPurse
{
public:
    void Take(Piece& piece)
    {
        if (!piece.hasMoneyIcon)
            return;
        if (destination)
            return piece.GetPieceMoney(false, *destination);
        // The order of the Take calls decides the meeting point. GatherBlock takes the start
        // first, so a coin there draws the others; DeleteBlock goes by the order of Pids.
        destination = piece.Position();
        piece.GetPieceMoney(true);
    }

private:
    std::optional<Vec2> destination;
};

void PieceManager::DeleteBlock(const WaitingBlock& block)
{
    // Colour and place are copied, as the start dies within the loop while later pieces still need
    // them.
    const Piece& start = *GetPiece(block.startPid);
    const PieceColor color = start.color();
    const Vec2 startPosition = start.Position();
    play->passiveSkill->AddPoint(color, static_cast<float>(block.Pids.size()));
    CoinPurse purse;
    int order = 0;
    for (const int pid : block.Pids) {
        Piece& piece = *GetPiece(pid);
        const PieceId id = piece.id();
        purse.Take(piece);
        // The block scores once, in the turn of its start, so Pids has to contain startPid.
        if (pid == block.startPid)
            AddScoreOnBlockDeleted(block.Pids, color, block.deleteBarType, startPosition);
        HitDamage(GetPieceMapIndex(pid), MatchGroup);
        piece.Delete({.playTargetAnimation = order < MostFlights,
                      .delay = static_cast<float>(order) * FlightInterval,
                      .from = startPosition});
        PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(id, 1, false);
        ++order;
    }
}

/// A large block leaves something: its pieces gather on the one that made the match.
void PieceManager::GatherBlock(const WaitingBlock& block, Piece& start)
{
    const Vec2 to = start.Position();
    CoinPurse purse;
    purse.Take(start);
    // Score and points go by the start's colour and kind, so they are taken before
    // CreateSpecialPiece begins.
    AddScoreOnBlockDeleted(block.Pids, start.color(), block.deleteBarType, to);
    play->passiveSkill->AddPoint(start.color(), static_cast<float>(block.Pids.size()));
    HitDamage(GetPieceMapIndex(start.pid), MatchGroup);
    CreateSpecialPiece(start, block.Pids.Size()).Forget();
    int order = 0;
    for (const int pid : block.Pids) {
        Piece& piece = *GetPiece(pid);
        PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(piece.id(), 1, false);
        if (&piece == &start)
            continue;
        purse.Take(piece);
        HitDamage(GetPieceMapIndex(pid), MatchGroup);
        GatherPiece(piece, to,
                    {.isImmediate = true,
                     .playTargetAnimation = order < MostFlights,
                     .delay = static_cast<float>(order) * FlightInterval,
                     .from = to})
            .Forget();
        ++order;
    }
}

Task<> PieceManager::GatherPiece(Piece& piece, Vec2 to, Piece::Leaving leaving)
{
    const Vec2 way = to - piece.Position();
    view->PlayAnimation(piece, PieceAnimationType::Gather, to, GatherMs / 1000.0F, false,
                        std::abs(way.y) > std::abs(way.x));
    // Something else may end the piece's life during the wait, so it is checked again before
    // Delete.
    const LivingPiece living(piece);
    co_await engine::Delay(GatherMs, DestroyToken());
    if (living)
        piece.Delete(leaving);
}

void PieceManager::HitDamage(int mapIndex, PieceGroupId group)
{
    if (mapIndex < 0) {
        engine::LogError("index error!!!");
        return;
    }
    // Direct neighbours are hit, but not the cell itself, except for a fixed gimmick that shares
    // it. Neighbour gives a negative number beyond the edge.
    for (const int step : {1, -1, PuzzleUtil::width, -PuzzleUtil::width}) {
        const int next = Neighbour(mapIndex, step);
        if (Piece* piece = next < 0 ? nullptr : GetPieceFromIndex(next))
            piece->HitDamage(group);
    }
    if (Piece* gimmick = GetFixGimmickPieceFromIndex(mapIndex))
        gimmick->HitDamage(group);
}

void PieceManager::RemovePiece(Piece& piece, bool isDeletedAsBlock)
{
    if (!isDeletedAsBlock && piece.info->deleteScore > 0)
        AddScore(piece.info->deleteScore, false);
    ResetPiece(piece);
    std::ranges::replace(mainLayer, piece.pid, nullId);
    std::ranges::replace(downLayer, piece.pid, nullId);
}

void PieceManager::ChangePieceAsNew(Piece& piece, PieceId id)
{
    if (const PieceInfo* info = FindInfo(id)) {
        piece.Init(*info);
        CheckPieceMatchNextLoop(piece);
    } else {
        // An unknown kind removes the piece, which still pays its own deleteScore.
        RemovePiece(piece, false);
    }
}

void PieceManager::PayOut(Piece& piece, bool playDeleteAnimation, Vec2 destination)
{
    money += piece.info->coinCount;
    view->PayOut(piece, piece.info->coinCount, playDeleteAnimation, destination);
}

// Score.

/// A combo multiplies what blocks are worth.
float PieceManager::comboBonus() const
{
    // The first combo takes entry 0, and counts beyond the table keep its last entry: with 5
    // entries, a combo of 3 reads index 2 and one of 9 reads index 4.
    const int combo = play->combo->comboCount;
    if (combo < 1)
        return 1;
    const auto& bonuses = options.comboBonusArray;
    return bonuses[std::min(static_cast<std::size_t>(combo), bonuses.size()) - 1];
}

void PieceManager::AddScore(int addition, bool isBlock)
{
    play->score->AddScore(addition + play->passiveSkill->AddBonusScore(addition), play->combo->comboCount,
                          isBlock);
}

void PieceManager::AddScoreOnBlockDeleted(const CellList& pids, PieceColor color, int seekBarType,
                                          Vec2 scorePos)
{
    if (color == PieceColor::None)
        return;
    // Counted before comboBonus is read, so the block profits from its own combo: one that raises
    // the count from 0 to 1 already uses entry 0.
    play->combo->AddCombo(1, true, scorePos);

    // Special pieces come last and so grow most.
    std::array<int, BlockScores.size()> kinds{};
    for (const int pid : pids)
        ++kinds[ScoreKind(GetPiece(pid)->id())];
    float base = 0;
    float sp = 0;
    float growth = 1;
    int order = 0;
    for (std::size_t kind = 0; kind < kinds.size(); ++kind) {
        for (int i = 0; i < kinds[kind]; ++i, ++order) {
            // The first MinMatchCount pieces count at face value, and those after them by f, f
            // squared and so on. With f at 1.5, the second extra piece counts 2.25 times.
            if (order >= MinMatchCount)
                growth = std::pow(options.f, static_cast<float>(order - MinMatchCount + 1));
            base += growth * static_cast<float>(options.e_block[kind]);
            // SP doesn't grow with the size: three plain pieces and one Clap_R give 3 + 3 + 3 + 5
            // = 14 before the combo bonus.
            sp += static_cast<float>(sp_block[kind]);
        }
    }

    const float bonus = comboBonus();
    play->spSkill->StoreSessionSp(sp * bonus);
    play->life->RecoverOnDeletePiece(pids.Size());
    const float barFactor =
        play->session->HasBarEffects() ? play->seekBarGimmick->GetSeekBarAddScoreGimmickCoef(seekBarType) : 1;
    // The skill strengthens just what the combo adds: a bonus of 1.5 with a coefficient of 2 gives
    // 0.5 * 2 + 1 = 2, and a bonus of 1 stays 1.
    const float comboFactor = (bonus - 1) * play->passiveSkill->ComboBonusPSCoeff() + 1;
    AddScore(ScoreManager::Whole(base * (comboFactor * barFactor)), true);
}

void PieceManager::AddCombo(int addCount, Vec2 position, PieceId id, int virtualPieceCount)
{
    play->combo->AddCombo(addCount, true, position);
    if (virtualPieceCount <= 0)
        return;
    const int worth = virtualPieceCount * options.e_block[ScoreKind(id)];
    // Here the coefficient multiplies the whole bonus, so 1.5 and 2 give 3, unlike for a block.
    const float comboFactor = comboBonus() * play->passiveSkill->ComboBonusPSCoeff();
    AddScore(ScoreManager::Whole(comboFactor * static_cast<float>(worth)), false);
}

void PieceManager::AddSp(float addition, bool ignoreSpCostCoef)
{
    play->spSkill->AddSp(ignoreSpCostCoef ? addition : addition * play->spSkill->spCostCoef);
}

} // namespace k7n::Puzzle
