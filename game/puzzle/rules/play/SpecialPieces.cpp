/*
 * Turns pieces into special, shocked or sleeping ones, and lets explosions run over the board.
 * CreateSpecialPiece waits for its animations and holds the piece by a LivingPiece, since it may
 * be gone when a wait is over. Explode and ExplodeLine go outwards step by step; both do damage
 * through ProcessSpecialPiece and keep spProcessCount raised while they run.
 * ChangePiecesBySeekBarGimmick works at once, without waiting, on the cells a bar covers.
 */
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace k7n::Puzzle {

namespace {

constexpr int GatherMs = 160;
constexpr int SwellMs = 200;
/// Within which a piece springs up as another one; it changes when it is smallest.
constexpr int ShrinkMs = 40;
constexpr int GrowMs = 100;
constexpr int RingMs = 65;
constexpr int AfterBlastMs = 360;
constexpr int LineStepMs = 40;
constexpr int LongestLine = 10;

PieceId GetSpecialPieceId(int blockSize)
{
    // Blocks of up to 4 give Clap_R, 5 the next id, 6 and more the one after.
    return PieceId::Clap_R + std::clamp(blockSize - 4, 0, 2);
}

} // namespace

// What large blocks and skills leave.

Task<> PieceManager::CreateSpecialPiece(Piece& start, int blockSize)
{
    const LivingPiece living(start);
    co_await engine::Delay(GatherMs, DestroyToken());
    if (!living)
        co_return;
    // It isn't deleted, so it is counted here.
    if (!GimmickController::CountsOnStatusChange(start.id()))
        play->score->AddTarget(start.id(), 1, false);
    co_await CreateSpecialPiece(start, GetSpecialPieceId(blockSize), {}, false, false);
}

Task<> PieceManager::CreateSpecialPiece(Piece& piece, PieceId id, std::string effectName,
                                        bool changeBySpSkill, bool playPreAnimation)
{
    const PieceInfo* info = FindInfo(id);
    if (!info) {
        piece.status = PieceStatus::ready;
        co_return;
    }
    const LivingPiece living(piece);
    if (playPreAnimation) {
        view->ScaleRender(piece, 1.4F, SwellMs / 1000.0F);
        co_await engine::Delay(SwellMs, DestroyToken());
    }
    view->PlayAnimation(piece, PieceAnimationType::CreateSP);
    co_await engine::Delay(ShrinkMs, DestroyToken());
    if (!living)
        co_return;
    piece.Init(*info, true);
    view->ShowParticle(effectName, piece.Position());
    PlaySkillSe(changeBySpSkill);
    piece.Move(GrowMs / 1000.0F);
}

// Explosions.

Task<> PieceManager::Explode(Vec2 from, PieceGroupId group, int range, bool isSquare)
{
    ++spProcessCount;
    const engine::Finally isOver([this] { --spProcessCount; });
    const int x = static_cast<int>(from.x);
    const int y = static_cast<int>(from.y);
    for (int ring = 1; ring <= range; ++ring) {
        // Unless square, ring 1 is a cross of four cells (i * j = 0), ring 2 leaves out the four
        // corners (4 is not below 4), and ring 3 three cells at each corner (6 and 9).
        const int corner = ring == 1 ? 1 : 2 * ring;
        // Each ring goes over the inner cells again, so what has become ready there since is hit
        // too.
        for (int i = -ring; i <= ring; ++i) {
            for (int j = -ring; j <= ring; ++j) {
                if ((i != 0 || j != 0) && (isSquare || std::abs(i * j) < corner))
                    ProcessSpecialPiece(x + i, y + j, group);
            }
        }
        co_await engine::Delay(RingMs, DestroyToken());
    }
    if (!isSquare)
        ShowBlast(x, y, range);
    // spProcessCount stays raised meanwhile: for a range of 2 that is 2 * 65 + 360 = 490 ms in
    // all.
    co_await engine::Delay(AfterBlastMs, DestroyToken());
}

/// The pieces around an explosion are pressed away from it.
void PieceManager::ShowBlast(int x, int y, int range)
{
    for (int i = -range - 1; i <= range + 1; ++i) {
        for (int j = -range - 1; j <= range + 1; ++j) {
            const bool isOnAxis = i == 0 || j == 0;
            // The cells just outside the round shape: for a range of 2, three steps along an axis,
            // or four in all elsewhere, as 1 + 3 or 2 + 2.
            if (std::abs(i) + std::abs(j) != range + (isOnAxis ? 1 : 2) ||
                !PuzzleUtil::CheckPos(x + i, y + j))
                continue;
            Piece* piece = GetPieceFromIndex(PuzzleUtil::GetIndexFromPos(x + i, y + j));
            // The last argument is opposite for cells on opposite sides; where i + j is 0, the
            // sign of i decides.
            if (piece)
                view->PlayAnimation(*piece,
                                    i * i > j * j ? PieceAnimationType::BlastHorizontal
                                                  : PieceAnimationType::BlastVertical,
                                    {}, 0.15F, false, i + j != 0 ? i + j < 0 : i > 0);
        }
    }
}

/// Outwards in both directions, a cell on each side at a time.
Task<> PieceManager::ExplodeLine(Vec2 from, PieceGroupId group, int x, int y)
{
    // Without a direction each step would hit the starting cell.
    if (x == 0 && y == 0)
        co_return;
    ++spProcessCount;
    const engine::Finally isOver([this] { --spProcessCount; });
    const int startX = static_cast<int>(from.x);
    const int startY = static_cast<int>(from.y);
    for (int i = 1; i <= LongestLine; ++i) {
        // Kept apart, because a joined condition would skip the second side once the first is
        // there.
        const bool isThere = ProcessSpecialPiece(startX + i * x, startY + i * y, group);
        const bool isHere = ProcessSpecialPiece(startX - i * x, startY - i * y, group);
        if (!isThere && !isHere)
            co_return;
        co_await engine::Delay(LineStepMs, DestroyToken());
    }
}

// The result tells whether the cell is on the board, not whether something was hit, so lines run
// on across gaps.
bool PieceManager::ProcessSpecialPiece(int x, int y, PieceGroupId group)
{
    if (!PuzzleUtil::CheckPos(x, y))
        return false;
    const int index = PuzzleUtil::GetIndexFromPos(x, y);
    for (Piece* piece : {GetPieceFromIndex(index), GetFixGimmickPieceFromIndex(index)}) {
        if (piece && piece->blockId < 0 &&
            (piece->status == PieceStatus::ready || piece->status == PieceStatus::drop))
            piece->PowerDamage(group);
    }
    return true;
}

// Bars with lightning or sleep.

void PieceManager::ChangePiecesBySeekBarGimmick(const BarLineRowInfo& info)
{
    const auto [effect, percentage] = info.BarEffect;
    const bool isShock = effect == static_cast<int>(BarEffect::Lightning);
    if ((!isShock && effect != static_cast<int>(BarEffect::Sleep)) || percentage <= 0)
        return;
    const int addition = isShock ? PuzzleUtil::pieceId_addition_shock : PuzzleUtil::pieceId_addition_sleep;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* piece = info.Covers(index) ? GetPieceFromIndex(index) : nullptr;
        // The roll comes last, so random numbers are drawn for fitting pieces alone; 30 percent
        // means a roll up to 30.
        if (!piece || !PuzzleUtil::IsNormalPiece(piece->id()) || piece->blockId >= 0 || !piece->isSwap() ||
            percentage < play->random.Range(0.0F, 100.0F))
            continue;
        // Init overwrites the id, and Recover needs the plain one to bring it back. Sleeping
        // pieces get no such timer here.
        const PieceId plain = piece->id();
        const PieceInfo* changed = FindInfo(plain + addition);
        if (!changed)
            continue;
        StopGuiding(*piece);
        piece->Init(*changed);
        if (isShock)
            piece->Recover(plain, 2 * info.bpc, true).Forget();
    }
}

} // namespace k7n::Puzzle
