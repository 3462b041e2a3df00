#pragma once

#include "game/puzzle/rules/board/BlockShape.h"
#include "game/puzzle/rules/board/PieceInfo.h"
#include "game/puzzle/rules/play/Part.h"

#include <optional>

namespace k7n::Puzzle {

/// The movements that every piece knows; `PieceLook` has their shapes.
enum class PieceAnimationType : std::uint8_t
{
    Swap,
    Join,
    Gather,
    CreateSP,
    Drop,
    EndDrop,
    Explode,
    Guide,
    Blink,
    BlastVertical,
    BlastHorizontal,
    Shake,
    BossScale,
    BossTalk
};

enum class DropDirection : std::uint8_t
{
    None,
    Left,
    Right
};

enum class DetectorType : std::uint8_t
{
    None,
    Clap_R,
    Clap_SR,
    Clap_SSR,
    Others
};

/// A clap piece feels when a bar reaches it.
struct PieceSeekBarDetector
{
    k7n::Puzzle::DetectorType DetectorType = k7n::Puzzle::DetectorType::None;
    bool canDetect = false;
    bool hasDetected = false; ///< It does so once.
};

/// A piece of the pool: what lies in a cell of the board, is on its way there, or rests.
///
/// Its place is told by the layers of the board; how it looks and moves, by the `BoardView`, which is told
/// everything and asked nothing.
class Piece final : public Part
{
public:
    Piece(Play* play, int pid) : Part(play), pid(pid) {}

    const int pid; ///< Its place in the pool.
    const PieceInfo* info = nullptr;
    PieceStatus status = PieceStatus::rest;
    int hp = 0;
    int blockId = -1;
    k7n::Puzzle::BlockShape BlockShape;
    std::optional<PieceSeekBarDetector> seekBarDetector;
    bool hasMoneyIcon = false; ///< Carries coins that are not paid out yet.
    bool willExplode = false;
    bool isReservedSwap = false; ///< Is shown in another cell than it lies in, until the board is quiet.
    bool waitForCheckMatch = false;

    // What the falling of pieces notes on them.
    bool isDroppedSingle = false;
    bool isDroppedOneBeforeLoop = false;
    bool isChecked = false;
    DropDirection direction = DropDirection::None;

    PieceId id() const { return info ? info->id : PieceId::none; }
    PieceColor color() const { return info ? info->color : PieceColor::None; }
    PieceGroupId GroupId() const { return info ? info->GroupId : PieceGroupId{-1}; }
    bool isMoving() const;
    bool isSwap() const
    {
        return info && info->isSwap && !isReservedSwap && status == PieceStatus::ready && !isMoving();
    }
    bool isMatch() const { return info && info->isMatch && !willExplode; }
    bool isDrop() const { return info && info->isDrop; }
    bool allowedToDrop() const { return isDrop() && !isDroppedSingle; }
    bool isDead() const { return status == PieceStatus::dead || status == PieceStatus::rest; }
    /// In a block that new pieces may still join.
    bool isMatchableBlock() const;

    /// Its cell among the main pieces or the fixed gimmicks; -1 for a piece that lies nowhere.
    int Index() const;
    /// Where it lies, in cells.
    Vec2 Position() const;

    /// Makes it a piece of this kind, with everything that belongs to a new one.
    void Init(const PieceInfo& newInfo, bool playCreateAnimation = false);
    /// The same piece becomes another kind: it keeps its state, its block and its hit points.
    void ChangePiece(const PieceInfo& newInfo) { info = &newInfo; }
    /// Shows what `ChangePiece` has made of it, and starts what that kind does.
    void PlayChangePieceAnimation(bool calledByShuffle);
    /// Loses its burden.
    void BecomePlain(const PieceInfo& plain);
    /// Turns back into another kind after some seconds of action time. While one such wait runs, another is
    /// ignored unless it takes the place by force.
    Task<> Recover(PieceId id, float seconds, bool forceOverwrite = false);
    bool IsRecovering() const { return recovery.has_value(); }
    void Reset();

    // Damage. Groups are those of the piece that hits.
    void HitDamage(PieceGroupId group);
    void PowerDamage(PieceGroupId group);
    void ForceDamage() { ForceDamage(hp); }
    void ForceDamage(int damage);

    /// How a deleted piece leaves, if a target counts it.
    struct Leaving
    {
        bool isImmediate = false;
        bool playTargetSe = false;
        bool playTargetAnimation = true;
        float delay = 0;
        std::optional<Vec2> from; ///< Where its flight to the target starts.
    };
    void Delete(const Leaving& leaving);
    void Delete() { Delete(Leaving()); }
    /// Takes it off the board at once: it can't be where it is.
    void RemoveToAvoidError();
    /// Pays out the coins that it carries.
    void GetPieceMoney(bool playDeleteAnimation = false, Vec2 destination = {});

    int SetBlockId(int newId);
    void PrepareForDropCheck();
    void SetStatusOnEndDropAll();

    /// For this long it can't be swapped.
    void Move(float seconds);

    /// Which of its lives this is: `LivingPiece` looks at it.
    int Life() const { return lives; }
    /// Cancelled as soon as it becomes another kind or leaves the board: for what a gimmick does all its
    /// life.
    CancellationToken LifeToken();

private:
    struct Recovery
    {
        PieceId id;
        engine::CancellationSource source;
    };

    void ShowKind();
    void TakeHit();
    Task<> CheckDie();
    Task<> RemoveAfter(float seconds);
    void EndLife();

    std::optional<engine::CancellationSource> life;
    std::optional<Recovery> recovery;
    int lives = 0;
    double movingUntil = 0;
    bool deletedByDamage = false;
    bool isDeletedAsAPart = false;
};

/// A piece as it is now, for whoever holds it across a wait. Pieces are used again, so it reads as none from
/// the moment at which that one has become another kind or has left the board.
class LivingPiece
{
public:
    LivingPiece() = default;
    explicit LivingPiece(Piece& piece) : piece(&piece), life(piece.Life()) {}
    Piece* Get() const { return piece && piece->Life() == life ? piece.Get() : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }

private:
    Ref<Piece> piece;
    int life = 0;
};

} // namespace k7n::Puzzle
