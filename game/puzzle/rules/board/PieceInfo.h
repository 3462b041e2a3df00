#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <map>
#include <string>
#include <vector>

namespace k7n {

class ITable;

namespace Puzzle {

struct SEFileNameInfo
{
    std::string SheetName;
    std::string CueName;
};

/// Particles with the sound that goes with them; either may be missing.
struct PieceEffect
{
    std::vector<std::string> particles;
    SEFileNameInfo sound;
};

/// What makes a kind of piece what it is.
struct PieceInfo
{
    PieceId id = PieceId::none;
    PieceGroupId GroupId{-1};
    std::vector<PieceId> ConvertPieceIds; ///< It becomes one of these instead of vanishing.
    PieceRace race = PieceRace::mainPiece;
    int coinCount = 0;
    int hp = 1;
    PieceColor color = PieceColor::None;
    bool isSwap = false;
    bool isDrop = false;
    bool isMatch = false;
    std::vector<PieceGroupId> HitGroup;      ///< Whose matches beside it cost it a hit point.
    std::vector<PieceGroupId> PowerHitGroup; ///< Whose explosions do.
    std::string mainSprite;
    std::vector<std::string> Particles; ///< Play for as long as it is there.
    std::vector<PieceEffect> OnCreate;  ///< One of them is picked.
    std::vector<PieceEffect> OnDestroy;
    std::vector<PieceEffect> OnHit;
    int deleteScore = 0;
    k7n::TargetEffectType TargetEffectType = k7n::TargetEffectType::NoCollectionPlayDestruction;
};

using PieceInfos = std::map<PieceId, PieceInfo>;

/// All kinds that the master data know, and those that stand for no piece. Without master data: the six
/// colours.
PieceInfos LoadPieceInfo(const ITable* table, bool isDarkMode);

} // namespace Puzzle
} // namespace k7n
