#pragma once

#include "client/frame/services/Puzzle.h"

namespace k7n {

class ICardUtil;
class IEventUtil;
class IMusicUtil;
class ITable;
class ITextUtil;
class IUserData;

/// Which maps and stages there are, and how far the player is with them. Whether a stage is open is the
/// server's word; this only tells why.
class PuzzleMapUtil final : public IPuzzleMapUtil
{
public:
    Task<> LoadAllPuzzleMapPuppet(bool isShowLoading, CancellationToken token) override;
    Task<> LoadAllPuzzleMapIcon(bool isShowLoading, CancellationToken token) override;

    std::vector<Own<PuzzleMapData>> GetPuzzleMapDataList() override;
    Own<PuzzleMapData> GetPuzzleMapData(PuzzleMapId id) override;
    bool HasAnyCharacterCardByCharacterId(CharacterId id) override;

    bool IsHidden(PuzzleMapId id, PuzzleStageNo no, PuzzleType side) override;
    bool IsUnlockStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side) override;
    bool IsUnlockStage(const PuzzleStageInfo* record) override;
    bool IsCoinStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side) override;
    bool IsPlayableCoinStage() override;
    MusicType GetStageMusicType(PuzzleMapId id, PuzzleStageNo no) override;
    StageRecords GetPuzzleStageInfosByPuzzleMapIdAndMusicId(PuzzleMapId id, MusicId music) override;

    Own<PuzzleStageUnlockConditionData>
    GetPuzzleStageUnlockCondition(PuzzleStageUnlockConditionId id, PuzzleMapId currentPuzzleMapId,
                                  PuzzleStageNo currentPuzzleStageNo) override;
    Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData& stage) override;
    Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData& stage,
                                                        const PuzzleStageInfo* record) override;

    std::set<MusicId> GetMusicIdsOfNewlyUnlockedPersonalSongs(PuzzleMapId id) override;
    StageRecords GetStageInfosOfNewlyUnlockedCoinStage(PuzzleMapId id) override;

    engine::Color GetPuzzleStageCharacterColor(CharacterId id) override;
    std::string GetPuzzleStageLiveClipName(CharacterId id) override;
    std::string GetTerminalPuppetName(CharacterId id) override;

private:
    const MstPuzzleStage* FindStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side) const;
    /// That of side A, whichever side is played; none when the master data have none.
    const MstMusic* MusicOf(PuzzleMapId id, PuzzleStageNo no) const;
    /// The player's records of a map that are open and for which this holds.
    template <class F>
    StageRecords Unlocked(PuzzleMapId id, F isWanted);

    /// How far an extra goal is; none for one that the player's record doesn't fit.
    std::optional<ExtraAchivementClearData> GetPuzzlePlayAchievement(PuzzleAchievementGroupId id,
                                                                     std::span<const std::uint32_t> counts);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IMusicUtil> musicUtil;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITextUtil> textUtil;
};

} // namespace k7n
