/*
 * Picks pieces or waiting blocks at random and then changes, damages, deletes or shuffles them.
 * The slower actions go through OneAfterAnother, which marks the picked pieces as doing, so that
 * other picks pass them over, and starts the action on each in turn. The actions run on by
 * themselves, so the wait after the last piece has to cover its animation before the board is told
 * to look for matches. Since pieces can vanish during waits, they are held as LivingPiece and
 * tested again.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/Shuffled.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"

#include <algorithm>

// What skills and gimmicks do to the board.

namespace k7n::Puzzle {

namespace {

constexpr int coin = PuzzleUtil::pieceId_addition_coin;
constexpr int SwellMs = 200;
constexpr int VanishMs = 150;
constexpr std::string_view GeneralSe = "puzzle_general_se";

bool Contains(std::span<const PieceId> ids, PieceId id)
{
    return std::ranges::find(ids, id) != ids.end();
}

} // namespace

void PieceManager::PlaySkillSe(bool changeBySpSkill)
{
    if (changeBySpSkill)
        view->PlaySE(GeneralSe, "skill_piece_gen");
}

// Picking.

template <class F>
PieceManager::Pieces PieceManager::GetRandomPieces(int count, F wanted)
{
    Pieces pieces;
    // Going through the cells in random order and stopping early makes the choice random. The
    // result is shorter than the count if too few pieces fit, and empty for a count of zero or
    // less.
    for (const int index : ShuffledCells(play->random)) {
        if (pieces.Size() >= count)
            break;
        Piece* piece = GetPieceFromIndex(index);
        if (piece && wanted(*piece))
            pieces.push_back(piece);
    }
    return pieces;
}

PieceManager::Pieces PieceManager::GetRandomPieces(PieceId targetId, int count,
                                                   std::span<const PieceId> notTargetIds,
                                                   bool includeCoinPieces)
{
    const auto isTarget = [targetId](PieceId id) {
        // The kind baseRandom stands for any colour piece; another kind must match exactly.
        return targetId == PieceId::baseRandom ? PuzzleUtil::IsColorPiece(id) : id == targetId;
    };
    return GetRandomPieces(count, [&](const Piece& piece) {
        const PieceId id = piece.id();
        // A coin piece is tested as the plain kind under it, by taking the coin addition off its
        // id. The excluded ids are compared with the full id, coin addition included.
        return piece.status == PieceStatus::ready && !piece.isReservedSwap && !Contains(notTargetIds, id) &&
               (isTarget(id) || (includeCoinPieces && isTarget(id - coin)));
    });
}

PieceManager::Pieces PieceManager::GetRandomPieces(std::span<const PieceId> ids, int count)
{
    // Fixed gimmicks lie in a layer of their own.
    Pieces pieces = GetRandomPieces(PuzzleUtil::mapSize, [ids](const Piece& piece) {
        return piece.status == PieceStatus::ready && Contains(ids, piece.id());
    });
    // Both layers are gathered in full before mixing and cutting to the count; stopping at the
    // count earlier would favour the pieces of the first layer.
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* gimmick = GetFixGimmickPieceFromIndex(index);
        if (gimmick && gimmick->status == PieceStatus::ready && Contains(ids, gimmick->id()) &&
            pieces.Size() < PuzzleUtil::mapSize)
            pieces.push_back(gimmick);
    }
    play->random.Mix(pieces);
    // A negative count becomes 0, as the cast would turn it into a huge size.
    pieces.resize(std::min(pieces.size(), static_cast<std::size_t>(std::max(count, 0))));
    return pieces;
}

CellList PieceManager::GetRandomWaitingBlocks(std::span<const PieceColor> excludingColors, int count)
{
    CellList ids;
    for (const WaitingBlock& block : waitBlockDic) {
        if (std::ranges::find(excludingColors, block.PieceColor) == excludingColors.end())
            ids.push_back(block.id);
    }
    // If all of them are taken anyway, their order doesn't matter and no random numbers are used
    // up.
    if (ids.Size() > count)
        play->random.Mix(ids);
    ids.resize(std::min(ids.size(), static_cast<std::size_t>(std::max(count, 0))));
    return ids;
}

// Changing pieces.

template <class F>
Task<> PieceManager::OneAfterAnother(Pieces pieces, int lastWaitMs, F action)
{
    // The wave runs by ascending x, and within the same x from the largest y down, whatever order
    // the pick had.
    std::sort(pieces.begin(), pieces.end(), [](const Piece* a, const Piece* b) {
        const Vec2 from = a->Position();
        const Vec2 to = b->Position();
        return from.x != to.x ? from.x < to.x : from.y > to.y;
    });
    CellListOf<LivingPiece> held;
    for (Piece* piece : pieces) {
        // All are claimed before the first action, so a second skill that starts during the wave
        // doesn't pick them too.
        piece->status = PieceStatus::doing;
        held.push_back(LivingPiece(*piece));
    }
    // The wave takes about a second at most: 10 pieces come 50 ms apart, 40 pieces 25 ms apart.
    // The inner maximum avoids dividing by zero for an empty pick, which then ends without a wait.
    const int interval = std::min(1000 / std::max(held.Size(), 1), 50);
    for (std::size_t i = 0; i < held.size(); ++i) {
        // Something else may have taken it meanwhile.
        Piece* piece = held[i].Get();
        if (piece && piece->status == PieceStatus::doing)
            action(*piece);
        // After the last piece the caller's own wait applies, so that this ends when the last
        // action is through.
        co_await engine::Delay(i + 1 < held.size() ? interval : lastWaitMs, DestroyToken());
    }
}

template <class F>
Task<> PieceManager::ChangePicked(Pieces pieces, std::string effectName, bool changeBySpSkill, F newId)
{
    // The wait of 360 ms outlasts the 350 ms that ChangeOne needs for the last piece, so the check
    // for matches below sees its new kind.
    co_await OneAfterAnother(pieces, SwellMs + VanishMs + 10, [&](Piece& piece) {
        const PieceId id = newId(piece.id());
        if (!FindInfo(id)) {
            // OneAfterAnother has marked it as doing; without this a piece whose new kind is
            // unknown would stay claimed.
            piece.status = PieceStatus::ready;
            return;
        }
        StopGuiding(piece);
        ChangeOne(piece, id, effectName, changeBySpSkill).Forget();
        PuzzleDeletedPieceCounter.AddCreatedPieceInfoCount(id, 1, changeBySpSkill);
    });
    shouldCheckMoves = true;
    // During a drop the check is not made from here; the flag above is still set.
    if (!inDropActionProcess)
        CheckWaitingForMatchPiece();
}

Task<> PieceManager::ChangeOne(Piece& piece, PieceId id, std::string effectName, bool changeBySpSkill)
{
    // Has to be taken before the first wait, while the reference is known to be good.
    const LivingPiece living(piece);
    view->ScaleRender(piece, 1.4F, SwellMs / 1000.0F);
    co_await engine::Delay(SwellMs, DestroyToken());
    view->ScaleRender(piece, 0, VanishMs / 1000.0F);
    co_await engine::Delay(VanishMs, DestroyToken());
    if (!living)
        co_return;
    // ChangePicked has made sure that this kind exists. The piece changes while it is shrunk to
    // nothing, so the switch of picture isn't seen.
    piece.Init(*FindInfo(id));
    view->ShowParticle(effectName, piece.Position());
    PlaySkillSe(changeBySpSkill);
    piece.waitForCheckMatch = true;
}

Task<> PieceManager::ChangePieces(PieceId targetId, int count, PieceId destinationId, std::string effectName,
                                  bool changeBySpSkill, bool includeCoinPieces)
{
    // Pieces that are of the wanted kind already are left out, so the count isn't spent on them.
    const Pieces pieces = GetRandomPieces(targetId, count, std::span(&destinationId, 1), includeCoinPieces);
    co_await ChangePicked(pieces, std::move(effectName), changeBySpSkill, [destinationId](PieceId id) {
        // A coin piece keeps its coin: the addition is put on top of the new colour.
        return destinationId + (PuzzleUtil::IsCoinPiece(id) ? coin : 0);
    });
}

Task<> PieceManager::ChangePieces(PieceId targetId, int count, CardAttributeCode attribute,
                                  std::string effectName, bool changeBySpSkill, bool includeCoinPieces)
{
    const auto ids = PuzzleUtil::GetPieceIdsFromAttributeCode(attribute, includeCoinPieces);
    if (ids.empty())
        co_return;
    const Pieces pieces = GetRandomPieces(targetId, count, ids, includeCoinPieces);
    co_await ChangePicked(pieces, std::move(effectName), changeBySpSkill, [this, ids](PieceId id) {
        // Each piece draws for itself between the first two kinds of the attribute; the upper
        // bound of Range is not included.
        return ids[static_cast<std::size_t>(play->random.Range(0, 2))] +
               (PuzzleUtil::IsCoinPiece(id) ? coin : 0);
    });
}

Task<> PieceManager::ChangePiecesToSpecialPiece(PieceId targetId, int count, PieceId destinationId,
                                                std::string effectName, bool changeBySpSkill)
{
    const Pieces pieces = GetRandomPieces(targetId, count, std::span(&destinationId, 1), false);
    constexpr int UntilLastIsMadeMs = 300;
    co_await OneAfterAnother(pieces, UntilLastIsMadeMs, [&](Piece& piece) {
        CreateSpecialPiece(piece, destinationId, effectName, changeBySpSkill, true).Forget();
    });
    // Comes after the whole wave, when the last special piece has had its 300 ms.
    shouldCheckMoves = true;
    ActivateNewlyCreatedDetectors();
}

void PieceManager::ChangeRandomNormalPiecesToSpecialPieces(int addition, int count,
                                                           std::string_view effectName, bool changeBySpSkill)
{
    const Pieces pieces = GetRandomPieces(count, [this, addition](const Piece& piece) {
        // Members of waiting blocks are left out. The kind with the addition must exist too, as
        // the loop below uses it without a test.
        return PuzzleUtil::IsNormalPiece(piece.id()) && piece.blockId < 0 &&
               piece.status == PieceStatus::ready && !piece.isReservedSwap && FindInfo(piece.id() + addition);
    });
    for (Piece* piece : pieces) {
        StopGuiding(*piece);
        piece->Init(*FindInfo(piece->id() + addition));
        view->ShowParticle(effectName, piece->Position());
        PlaySkillSe(changeBySpSkill);
        // The id is read after Init, so the new kind is what gets counted.
        PuzzleDeletedPieceCounter.AddCreatedPieceInfoCount(piece->id(), 1, changeBySpSkill);
    }
}

void PieceManager::ChangeRandomPiecesToMoney(int count, bool changeBySpSkill, std::string_view effectName)
{
    ChangeRandomNormalPiecesToSpecialPieces(coin, count, effectName, changeBySpSkill);
}

void PieceManager::ChangeRandomPiecesToMoneyByCombo(int comboCount)
{
    if (play->isStory || comboCount <= 0)
        return;
    // From so many combos on, between so many coins.
    struct Reward
    {
        int combo, from, to;
    };
    // Must stay sorted from the highest combo down, since the first fitting row wins. The row for
    // 1 catches the rest, and counts below 1 have returned above, so a row is always found.
    constexpr std::array Rewards{Reward{20, 10, 10}, Reward{15, 7, 10}, Reward{10, 5, 7}, Reward{5, 3, 5},
                                 Reward{1, 1, 3}};
    const Reward& reward =
        *std::ranges::find_if(Rewards, [=](const Reward& r) { return comboCount >= r.combo; });
    // The 1 makes the upper number possible too: a combo of 12 takes the row for 10 and draws from
    // 5 to 7 coins.
    ChangeRandomPiecesToMoney(play->random.Range(reward.from, reward.to + 1), false, {});
}

void PieceManager::ChangePieceToNormal(Piece& piece, std::string_view effectName)
{
    // The last two digits are the plain kind, and additions are whole hundreds above it: an id of
    // 203 would give 3.
    const PieceId plain{static_cast<int>(piece.id()) % 100};
    const PieceInfo* info = FindInfo(plain);
    // Leaves the piece as it is if it has no colour, is plain already, or has no known normal kind
    // to go back to.
    if (piece.color() == PieceColor::None || PuzzleUtil::IsNormalPiece(piece.id()) ||
        !PuzzleUtil::IsNormalPiece(plain) || !info)
        return;
    piece.BecomePlain(*info);
    view->ShowParticle(effectName, piece.Position());
}

void PieceManager::ChangePiecesToNormal(std::span<const PieceId> ids, int count, std::string_view effectName)
{
    for (Piece* piece : GetRandomPieces(ids, count))
        ChangePieceToNormal(*piece, effectName);
}

// Changing waiting blocks: they stay what they are but for the colour of their pieces.

template <class F>
void PieceManager::ChangeBlocks(const CellList& blockIds, std::string_view effectName, bool changeBySpSkill,
                                F idOfBlock)
{
    for (const int blockId : blockIds) {
        // Drawn once for each block, not for each piece, so that a block keeps a single colour.
        const PieceId plain = idOfBlock();
        for (const int pid : FindBlock(blockId)->Pids) {
            Piece& piece = *GetPiece(pid);
            const PieceInfo* info = FindInfo(PuzzleUtil::IsCoinPiece(piece.id()) ? plain + coin : plain);
            // If the new colour has no coin kind, the piece loses its coin rather than its change.
            // The callers have checked that the plain kind exists.
            piece.ChangePiece(info ? *info : *FindInfo(plain));
            view->ResetPieceSprite(piece);
            view->ShowParticle(effectName, piece.Position());
            PlaySkillSe(changeBySpSkill);
            PuzzleDeletedPieceCounter.AddCreatedPieceInfoCount(piece.id(), 1, changeBySpSkill);
        }
    }
}

void PieceManager::ChangeWaitingBlocks(int count, PieceId destinationId, std::string_view effectName,
                                       bool changeBySpSkill)
{
    const PieceInfo* info = FindInfo(destinationId);
    if (!info || !FindInfo(destinationId + coin))
        return;
    ChangeBlocks(GetRandomWaitingBlocks(std::span(&info->color, 1), count), effectName, changeBySpSkill,
                 [destinationId] { return destinationId; });
}

void PieceManager::ChangeWaitingBlocks(int count, CardAttributeCode attribute, std::string_view effectName,
                                       bool changeBySpSkill)
{
    const auto ids = PuzzleUtil::GetPieceIdsFromAttributeCode(attribute);
    if (ids.empty() || !FindInfo(ids[0]) || !FindInfo(ids[1]))
        return;
    // Blocks in either of the two colours are left out, so each chosen block really changes
    // colour.
    const std::array colors{FindInfo(ids[0])->color, FindInfo(ids[1])->color};
    ChangeBlocks(GetRandomWaitingBlocks(colors, count), effectName, changeBySpSkill,
                 [this, ids] { return ids[static_cast<std::size_t>(play->random.Range(0, 2))]; });
}

// Damage and deletion.

void PieceManager::DamagePieces(std::span<const PieceId> ids, int count, int damage)
{
    for (Piece* piece : GetRandomPieces(ids, count))
        piece->ForceDamage(damage);
}

// The ids are taken by value because the coroutine can outlive the caller's list.
Task<> PieceManager::DeletePieces(std::vector<PieceId> ids, int count, bool deleteBySpSkill,
                                  bool includeCoinPieces)
{
    const auto isWanted = [&](PieceId id) {
        return Contains(ids, id) ||
               (includeCoinPieces && PuzzleUtil::IsCoinPiece(id) && Contains(ids, id - coin));
    };
    const Pieces pieces = GetRandomPieces(count, [&](const Piece& piece) {
        return piece.blockId < 0 && piece.status != PieceStatus::doing && !piece.isDead() &&
               isWanted(piece.id());
    });
    // The last wait equals the swell in DeleteOne, after which the piece is deleted.
    co_await OneAfterAnother(pieces, SwellMs,
                             [&](Piece& piece) { DeleteOne(piece, deleteBySpSkill).Forget(); });
}

Task<> PieceManager::DeleteOne(Piece& piece, bool deleteBySpSkill)
{
    const LivingPiece living(piece);
    // The hit is dealt before the swell, 200 ms ahead of the deletion.
    HitDamage(GetPieceMapIndex(piece.pid), piece.GroupId());
    view->ScaleRender(piece, 1.4F, SwellMs / 1000.0F);
    co_await engine::Delay(SwellMs, DestroyToken());
    if (!living)
        co_return;
    view->PlayDeleteParticle(piece);
    FinishDeletion(piece, deleteBySpSkill);
}

void PieceManager::FinishDeletion(Piece& piece, bool deleteBySpSkill)
{
    // Kept for the count below, which comes after the piece is deleted.
    const PieceId id = piece.id();
    piece.Delete({.playTargetSe = true});
    PuzzleDeletedPieceCounter.AddErasedPieceInfoCount(id, 1, deleteBySpSkill);
    view->PlaySE(GeneralSe, deleteBySpSkill ? "skill_piece_del" : "regular_piece_del_se");
}

Task<> PieceManager::DeleteCoinPieces(int count, bool deleteBySpSkill)
{
    if (count <= 0)
        co_return;
    // The pick comes after this wait, so it is made from the board as it is once it has settled.
    co_await engine::WaitUntil([this] { return !IsBusy(); }, DestroyToken());
    const Pieces pieces = GetRandomPieces(count, [](const Piece& piece) {
        return PuzzleUtil::IsCoinPiece(piece.id()) && piece.blockId < 0 &&
               (piece.status == PieceStatus::ready || piece.status == PieceStatus::drop);
    });
    // Hit and deletion come in one step here, without a swell, so nothing has to be waited for
    // after the last piece.
    co_await OneAfterAnother(pieces, 0, [&](Piece& piece) {
        HitDamage(GetPieceMapIndex(piece.pid), piece.GroupId());
        FinishDeletion(piece, deleteBySpSkill);
    });
}

void PieceManager::ShuffleParticularPieces(std::span<const PieceId> ids)
{
    Pieces pieces;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        Piece* piece = GetPieceFromIndex(index);
        if (piece && Contains(ids, piece->id()) && !piece->isDead() && piece->status != PieceStatus::doing &&
            piece->hp > 0)
            pieces.push_back(piece);
    }
    CellListOf<const PieceInfo*> kinds;
    for (const Piece* piece : pieces)
        kinds.push_back(piece->info);
    // Only the pieces are mixed; the kinds keep the old order. With A, B, C of kinds 1, 2, 3 mixed
    // to C, A, B, C gets 1, A gets 2 and B gets 3. The number of each kind stays the same, and a
    // piece may get its own kind back.
    play->random.Mix(pieces);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        pieces[i]->ChangePiece(*kinds[i]);
        pieces[i]->PlayChangePieceAnimation(true);
    }
}

} // namespace k7n::Puzzle
