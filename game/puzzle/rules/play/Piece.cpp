/*
 * Runs the lives of a pooled piece: Init starts one, Delete ends it, and RemovePiece takes the
 * piece off the board. As the same object is used again, Reset raises lives and cancels what the
 * old life had running, and code that resumes after a wait asks LivingPiece before it touches the
 * piece. Damage goes through ForceDamage and CheckDie to Delete, which tells the gimmicks, the
 * score and the view in turn.
 */
#include "game/puzzle/rules/play/Piece.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/ScoreManager.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr float SwellSeconds = 0.2F;
constexpr float SwellScale = 1.4F;
constexpr float LeaveSeconds = 0.15F;

DetectorType DetectorOf(PieceId id)
{
    // Clap_R gives 1, which is DetectorType::Clap_R; the clap ids must follow one another as the
    // detector types do.
    return static_cast<DetectorType>(static_cast<int>(id) - static_cast<int>(PieceId::Clap_R) + 1);
}

} // namespace

// What it is.

bool Piece::isMoving() const
{
    return play->Now() < movingUntil;
}

bool Piece::isMatchableBlock() const
{
    return status == PieceStatus::massed && play->board->CheckMatchableBlock(blockId);
}

int Piece::Index() const
{
    const int index = play->board->GetPieceMapIndex(pid);
    // A fixed gimmick missing from the main lookup is searched for in downLayer; for other kinds
    // -1 is final.
    if (index >= 0 || !info || info->race != PieceRace::fixGimmick)
        return index;
    const Layer& layer = play->board->downLayer;
    const auto found = std::ranges::find(layer, pid);
    return found == layer.end() ? -1 : static_cast<int>(found - layer.begin());
}

Vec2 Piece::Position() const
{
    constexpr Vec2 outOfMap{-20, 0};
    const int index = Index();
    return index < 0 ? outOfMap : PuzzleUtil::GetPosFromIndex(index);
}

// Its lives.

void Piece::Init(const PieceInfo& newInfo, bool playCreateAnimation)
{
    // Reset comes first, while info still names the former kind. Only a pointer to newInfo is
    // kept, so it must outlive the piece's use of it.
    Reset();
    info = &newInfo;
    hp = newInfo.hp;
    blockId = -1;
    BlockShape = {};
    status = PieceStatus::ready;
    ShowKind();
    play->board->view->OnInit(*this, playCreateAnimation);
    play->gimmicks->OnCreate(*this, false);
}

void Piece::PlayChangePieceAnimation(bool calledByShuffle)
{
    Reset();
    ShowKind();
    play->board->view->OnChange(*this);
    play->gimmicks->OnCreate(*this, calledByShuffle);
}

void Piece::ShowKind()
{
    hasMoneyIcon = info->coinCount > 0;
    seekBarDetector.reset();
    if (PuzzleUtil::IsClapPiece(id()))
        seekBarDetector = PieceSeekBarDetector{.DetectorType = DetectorOf(id())};
}

void Piece::Reset()
{
    EndLife();
    movingUntil = 0;
    willExplode = false;
    deletedByDamage = false;
    waitForCheckMatch = false;
    if (std::exchange(isReservedSwap, false))
        play->board->view->Place(*this);
    if (info)
        play->board->view->OnReset(*this);
}

void Piece::EndLife()
{
    // From here on, a LivingPiece made earlier reads as none.
    ++lives;
    if (recovery)
        recovery->source.Cancel();
    recovery.reset();
    if (life)
        life->Cancel();
    life.reset();
}

CancellationToken Piece::LifeToken()
{
    if (!life)
        life.emplace();
    return life->Token();
}

Task<> Piece::Recover(PieceId id, float seconds, bool forceOverwrite)
{
    if (recovery && !forceOverwrite)
        co_return;
    if (recovery)
        recovery->source.Cancel();
    recovery.emplace(Recovery{id, {}});
    co_await play->timers->StartTimerAsync(seconds, recovery->source.Token());
    const PieceInfo* plain = play->board->FindInfo(id);
    // Cleared before BecomePlain, so that the Reset in there finds no wait left to cancel.
    recovery.reset();
    if (plain && !isDead())
        BecomePlain(*plain);
}

void Piece::BecomePlain(const PieceInfo& plain)
{
    // Init would set blockId to -1 and tear the piece out of its block, so only its kind changes
    // here.
    if (blockId >= 0) {
        // It stays in its block.
        ChangePiece(plain);
        play->board->view->ResetPieceSprite(*this);
        return;
    }
    Init(plain);
    play->board->CheckPieceMatchNextLoop(*this);
}

// Movements.

void Piece::Move(float seconds)
{
    // Ends a hair early, so that rounding can't leave the piece moving at the very end: Move(0.2F)
    // at 10 s is over at 10.2 s.
    movingUntil = play->Now() + seconds - 1e-6;
}

int Piece::SetBlockId(int newId)
{
    const int old = std::exchange(blockId, newId);
    if (newId < 0)
        return old;
    movingUntil = 0;
    // Reported only when a piece without a block enters one; a merge passes it from one id to
    // another without a second report.
    if (old < 0)
        play->gimmicks->OnMatch(*this);
    return old;
}

void Piece::PrepareForDropCheck()
{
    isDroppedOneBeforeLoop = isDroppedSingle;
    isDroppedSingle = false;
    isChecked = false;
}

void Piece::SetStatusOnEndDropAll()
{
    if (status != PieceStatus::drop && status != PieceStatus::afterDrop)
        return;
    // A piece that fell with its block is massed again. The flag lets the next
    // CheckWaitingForMatchPiece look at it.
    status = blockId < 0 ? PieceStatus::ready : PieceStatus::massed;
    waitForCheckMatch = true;
}

// Damage and death.

void Piece::HitDamage(PieceGroupId group)
{
    if (info && std::ranges::find(info->HitGroup, group) != info->HitGroup.end())
        TakeHit();
}

void Piece::PowerDamage(PieceGroupId group)
{
    if (info && std::ranges::find(info->PowerHitGroup, group) != info->PowerHitGroup.end())
        TakeHit();
}

void Piece::TakeHit()
{
    play->board->view->PlayOnHitParticle(*this);
    ForceDamage(1);
}

void Piece::ForceDamage(int damage)
{
    hp -= damage;
    CheckDie().Forget();
}

Task<> Piece::CheckDie()
{
    // deletedByDamage stops a second hit during the swelling from starting another death.
    if (hp > 0 || deletedByDamage || isDead())
        co_return;
    deletedByDamage = true;
    const LivingPiece living(*this);
    // From now on it matches no more: a block would keep it beyond its end.
    willExplode = true;
    if (GimmickController::HasDeleteAnimation(*this)) {
        play->board->view->ScaleRender(*this, SwellScale, SwellSeconds);
        co_await engine::Delay(static_cast<int>(SwellSeconds * 1000));
        if (!living)
            co_return;
    }
    // Kept because Delete may turn the piece into another kind at once, after which id() could
    // give that one.
    const PieceId dying = id();
    play->board->view->PlayDeleteParticle(*this);
    Delete();
    play->board->PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(dying, 1, false);
}

void Piece::Delete(const Leaving& leaving)
{
    if (isDead())
        return;
    play->gimmicks->OnPreDelete(*this);
    // Must be read before status is overwritten; RemoveAfter needs it later.
    isDeletedAsAPart = status == PieceStatus::massed;
    status = PieceStatus::dead;
    const bool isCounted = !GimmickController::CountsOnStatusChange(id()) &&
                           play->score->AddTarget(id(), 1, leaving.playTargetSe);
    // Pieces of a block give no points here, as the block gives them as a whole.
    if (blockId < 0)
        play->passiveSkill->AddPoint(color(), 1);
    GetPieceMoney();
    seekBarDetector.reset();
    if (!info->ConvertPieceIds.empty()) {
        const int pick = play->random.Range(0, static_cast<int>(info->ConvertPieceIds.size()));
        // A converted piece stays on the board as a new kind, so neither Leave nor removal
        // follows.
        play->board->ChangePieceAsNew(*this, info->ConvertPieceIds[static_cast<std::size_t>(pick)]);
        return;
    }
    play->board->view->Leave(*this, leaving, isCounted);
    const bool isAtOnce =
        leaving.isImmediate ||
        (isCounted && !isDeletedAsAPart && info->TargetEffectType == TargetEffectType::MoveDirectlyToTarget);
    RemoveAfter(isAtOnce ? 0 : LeaveSeconds).Forget();
}

Task<> Piece::RemoveAfter(float seconds)
{
    // If the piece has begun another life during the wait, it is no longer this call's to remove.
    const LivingPiece living(*this);
    if (seconds > 0)
        co_await engine::Delay(static_cast<int>(seconds * 1000));
    if (living)
        play->board->RemovePiece(*this, isDeletedAsAPart);
}

void Piece::RemoveToAvoidError()
{
    // Takes the short way out: no gimmick, target or coin is served as in Delete.
    status = PieceStatus::dead;
    play->board->RemovePiece(*this, true);
}

void Piece::GetPieceMoney(bool playDeleteAnimation, Vec2 destination)
{
    // The flag is cleared as it is read, so a repeated call pays nothing.
    if (std::exchange(hasMoneyIcon, false))
        play->board->PayOut(*this, playDeleteAnimation, destination);
}

} // namespace k7n::Puzzle
