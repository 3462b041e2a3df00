#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Object.h"
#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <set>
#include <utility>

namespace k7n {

/// The player's records of all puzzle stages, the stage last chosen on each map, and what was announced to
/// him as newly open. A stage has up to five sides.
class UserPuzzleMapTable final : public engine::Object
{
public:
    using Stage = engine::Shared<PuzzleStageInfo>;
    using Stages = engine::List<Stage>;
    using StageStatus = std::pair<PuzzleStageNo, PuzzleType>;
    using CoinStages = engine::Dictionary<PuzzleMapId, Stages>;

    UserPuzzleMapTable();
    ~UserPuzzleMapTable() override;

    /// None before the first login.
    engine::Shared<k7n::PuzzleInfo> PuzzleInfo;
    PuzzleMapId LastPlayedPuzzleMapId() const;
    PuzzleStageNo LastPlayedPuzzleStageNo() const;
    PuzzleType LastPlayedPuzzleType() const;

    /// The first time, the stage last played also becomes the chosen one. Later the choice is the player's.
    void SetInfos(const engine::Shared<k7n::PuzzleInfo>& info);
    void UpdateInfos(const engine::Shared<k7n::PuzzleInfo>& info);
    /// Puts a new record of a stage's side in the old one's place.
    void ReplacePuzzleStageInfo(PuzzleMapId id, const Stage& info);
    void Forget();

    /// The chosen map and stages.
    PuzzleMapId LastSelectPuzzleMapId{};
    void UpdateLastPlayedPuzzleMapId(PuzzleMapId id) { LastSelectPuzzleMapId = id; }
    void UpdateLastPlayedPuzzleStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType type);
    void UpdateLastPlayedPuzzleStageNo(PuzzleMapId id, PuzzleStageNo no);
    void UpdateLastPlayedPuzzleStageType(PuzzleMapId id, PuzzleType type);
    /// (0, 0) for a map of which no stage was chosen yet.
    StageStatus GetLastSelectStageStatus(PuzzleMapId id) const;

    /// None, or an empty list, for what the player has no record of.
    engine::Shared<PuzzleMapInfo> GetPuzzleMapInfo(PuzzleMapId id) const;
    Stages GetPuzzleStageInfoList(PuzzleMapId id, PuzzleStageNo no) const;
    Stage GetPuzzleStageInfo(PuzzleMapId id, PuzzleStageNo no, PuzzleType type) const;

    /// Songs and coin stages that were announced as newly open. Whoever announces more changes the copy that
    /// he got and hands it back, which stores it.
    std::set<MusicId> UnlockedPersonalSongMusicIds() const;
    void SetUnlockedPersonalSongMusicIds(const std::set<MusicId>& value);
    CoinStages UnlockedCoinStageInfos() const;
    void SetUnlockedCoinStageInfos(const CoinStages& value);

private:
    engine::Dictionary<PuzzleMapId, StageStatus> lastSelectStageStatus;
};

} // namespace k7n
