#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Values.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Spin.h"

#include <vector>

namespace k7n {
struct MstSpinReelArray;
struct SpinOneTurnLotteryResult;
} // namespace k7n

namespace k7n::Spin {

/// What a turn lets hope for before its reel runs.
enum class RareConfirmedDirectingType : std::int32_t
{
    None = 0,
    RDirecting = 1,
    SRDirecting = 2
};

/// A frame of the reel. Four of a turn's frames are films that can be hit; the others only fill the reel.
struct FilmData
{
    k7n::FilmId FilmId{};
    CharacterId ImageCharaId{};
    k7n::FilmRarityCode FilmRarityCode{}; ///< None for a frame of a kind that this version doesn't know.
    engine::List<CharacterId> DropCharacterIds;
    k7n::SnapshotId SnapshotId{};
    k7n::Spin::RareConfirmedDirectingType RareConfirmedDirectingType{};
    bool IsRaising = false; ///< Looks plain and turns out to be an SR one.
    bool IsDummy = true;
};

/// The frames of a turn in the order in which they pass. What was drawn too short leaves frames that can't be
/// hit.
std::vector<FilmData> MakeFilms(const SpinOneTurnLotteryResult& draw, const MstSpinReelArray& reel,
                                RareConfirmedDirectingType announced);

/// `lottery` is a number from 1 to 100.
RareConfirmedDirectingType Announce(const MstSpinReelArray& reel, std::uint32_t lottery);

} // namespace k7n::Spin
