/*
 * Maps card attributes to piece kinds, colours to attributes, and card ids to icon names.
 */
#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <array>

namespace k7n::Puzzle {

namespace {

using enum PieceId;
constexpr int coin = PuzzleUtil::pieceId_addition_coin;
using Ids = std::array<PieceId, 4>;
// In each list the plain pieces come first, so that its first two are the list without coins.
constexpr Ids Sun{PinkPiece, RedPiece, PinkPiece + coin, RedPiece + coin};
constexpr Ids Moon{LightBluePiece, BluePiece, LightBluePiece + coin, BluePiece + coin};
constexpr Ids Star{YellowPiece, GreenPiece, YellowPiece + coin, GreenPiece + coin};

} // namespace

std::span<const PieceId> PuzzleUtil::GetPieceIdsFromAttributeCode(CardAttributeCode attributeCode,
                                                                  bool includeCoinPieces)
{
    const Ids* ids = nullptr;
    switch (attributeCode) {
    case CardAttributeCode::Sun:
        ids = &Sun;
        break;
    case CardAttributeCode::Moon:
        ids = &Moon;
        break;
    case CardAttributeCode::Star:
        ids = &Star;
        break;
    default:
        return {};
    }
    // The span points into a constant array, so it stays valid for as long as the program runs.
    return std::span(*ids).first(includeCoinPieces ? 4 : 2);
}

// Colours 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3; `None` gives -1.
CardAttributeCode PuzzleUtil::GetAttribute(PieceColor color)
{
    // Two colours each, in order.
    return static_cast<CardAttributeCode>(color == PieceColor::None ? -1 : (static_cast<int>(color) + 1) / 2);
}

std::string PuzzleUtil::GetResultCardIconName(CharacterCardId cardId)
{
    return "card_result_icon_" + std::to_string(static_cast<std::uint32_t>(cardId));
}

} // namespace k7n::Puzzle
