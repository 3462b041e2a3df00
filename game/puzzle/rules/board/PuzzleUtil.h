#pragma once

#include "engine/math/Math.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Puzzle.h"

#include <cstdint>
#include <span>
#include <string>

namespace k7n::Puzzle {

/// What can lie on the board. A colour piece may carry something: its id is then that much higher.
enum class PieceId : std::int32_t
{
    unusable = -2, ///< A cell that is cut out of the board.
    none = -1,
    baseRandom = 0, ///< Whatever the cell's spawner gives.
    RedPiece = 1,
    PinkPiece,
    LightBluePiece,
    BluePiece,
    YellowPiece,
    GreenPiece,
    Clap_R = 100'001,
    Clap_SR,
    Clap_SSR,
    Glass1 = 100'007,
    Glass2,
    Glass3,
    Bomb,
    Arrow_V,
    Arrow_H,
    SwitchOn,
    SwitchOff,
    SwitchInactive,
    Bush,
    Aruko, ///< Walks from bush to bush.
    Counter_Red,
    Counter_Pink,
    Counter_LightBlue,
    Counter_Blue,
    Counter_Yellow,
    Counter_Green,
    FittingRoom,
    Clothes1,
    Clothes2,
    Clothes3,
    Donut,
    Boss1
};
constexpr PieceId operator+(PieceId id, int addition)
{
    return static_cast<PieceId>(static_cast<int>(id) + addition);
}
constexpr PieceId operator-(PieceId id, int subtraction)
{
    return id + -subtraction;
}

enum class PieceRace : std::int32_t
{
    placeholder = -1,
    mainPiece = 0,
    specialPiece = 1,
    gimmick = 2,
    fixGimmick = 3 ///< Lies under the other pieces and never moves.
};

enum class PieceStatus : std::uint8_t
{
    ready,     ///< Idle: it may be swapped, tapped and matched.
    drop,      ///< Falls; a match waits for it.
    doing,     ///< Takes part in a swap or is about to change.
    dead,      ///< Is being deleted.
    rest,      ///< In the pool, free for use.
    massed,    ///< Part of a waiting block.
    afterDrop, ///< Has landed before all others have.
    simulated  ///< Lent to a refill that is only tried out.
};

enum class PuzzleStatus : std::uint8_t
{
    init,
    ready,
    shuffle,
    story,
    finish,
    Tutorial
};

/// When the leader speaks, and which word is shown.
enum class PuzzleVoiceType : std::int32_t
{
    None = 0,
    Sad = 1,
    OK,
    Cool,
    Great,
    Stylish,
    Marvelous,
    SpMax,
    LittleTime,
    GameOver,
    Clear,
    Target,
    LittleLife
};

/// The board's measures and what the ids of pieces tell.
///
/// Cells count from the lower left corner, row by row upwards: this holds everywhere from the moment a stage
/// is read. A wide stage shows a window of the same size, whose lower left cell is the start.
class PuzzleUtil
{
public:
    static constexpr int width = 10;
    static constexpr int height = 8;
    static constexpr int mapSize = width * height;

    static constexpr int pieceId_addition_coin = 100;
    static constexpr int pieceId_addition_shock = 200;
    static constexpr int pieceId_addition_sleep = 300;
    static constexpr int pieceId_addition_moyamoya = 400;
    static constexpr int pieceId_min_normal_piece = 1;
    static constexpr int pieceId_max_normal_piece = 20;

    // What is drawn in front of what.
    static constexpr int fixGimmickPieceOrder = 102;
    static constexpr int normalPieceOrder = 113;
    static constexpr int blockPieceOrder = 119;
    static constexpr int targetMockPieceOrder = 120;

    static constexpr int Column(int index) { return index % width; }
    static constexpr int Row(int index) { return index / width; }
    static constexpr int GetIndexFromPos(int x, int y) { return y * width + x; }
    static engine::Vec2 GetPosFromIndex(int index)
    {
        return {static_cast<float>(Column(index)), static_cast<float>(Row(index))};
    }
    /// Whether the board has such a cell.
    static constexpr bool CheckPos(int x, int y) { return x >= 0 && x < width && y >= 0 && y < height; }

    static constexpr bool IsWithin(PieceId id, int addition)
    {
        const int plain = static_cast<int>(id) - addition;
        return plain >= pieceId_min_normal_piece && plain <= pieceId_max_normal_piece;
    }
    static constexpr bool IsNormalPiece(PieceId id) { return IsWithin(id, 0); }
    static constexpr bool IsCoinPiece(PieceId id) { return IsWithin(id, pieceId_addition_coin); }
    /// What a target counts it as: coins make no difference.
    static constexpr PieceId WithoutCoin(PieceId id)
    {
        return IsCoinPiece(id) ? id - pieceId_addition_coin : id;
    }
    static constexpr bool IsNormalOrCoinPiece(PieceId id) { return IsNormalPiece(id) || IsCoinPiece(id); }
    static constexpr bool IsClapPiece(PieceId id) { return id >= PieceId::Clap_R && id <= PieceId::Clap_SSR; }
    /// The six that players know.
    static constexpr bool IsColorPiece(PieceId id)
    {
        return id >= PieceId::RedPiece && id <= PieceId::GreenPiece;
    }

    /// The two colours of a card's attribute, in the order on which skills rely; none for another attribute.
    static std::span<const PieceId> GetPieceIdsFromAttributeCode(CardAttributeCode attributeCode,
                                                                 bool includeCoinPieces = false);
    static CardAttributeCode GetAttribute(PieceColor color);
    static std::string GetResultCardIconName(CharacterCardId cardId);
};

} // namespace k7n::Puzzle
