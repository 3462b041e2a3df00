#pragma once

#include "client/frame/CardData.h"
#include "client/frame/IconData.h"
#include "client/frame/StageData.h"
#include "engine/draw/Texture.h"
#include "engine/math/Math.h"
#include "schema/messages/PuzzleRecords.h"

#include <array>
#include <set>
#include <span>
#include <string>
#include <utility>
#include <vector>

/// The rules about puzzle maps and their stages.
namespace k7n {

struct TeamPuzzleInfo;
struct TeamStoryInfo;

class IPuzzleMapUtil : public engine::Object
{
public:
    using StageRecord = engine::Shared<PuzzleStageInfo>;
    using StageRecords = std::vector<StageRecord>;

    // Fetches ahead what the maps show.
    virtual Task<> LoadAllPuzzleMapPuppet(bool isShowLoading, CancellationToken) = 0;
    virtual Task<> LoadAllPuzzleMapIcon(bool isShowLoading, CancellationToken) = 0;

    /// The maps of the cast, and those of events that are open.
    virtual std::vector<Own<PuzzleMapData>> GetPuzzleMapDataList() = 0;
    virtual Own<PuzzleMapData> GetPuzzleMapData(PuzzleMapId) = 0;
    /// Whether the player has a card of this character, which opens the character's map.
    virtual bool HasAnyCharacterCardByCharacterId(CharacterId) = 0;

    // Stages. `PuzzleType` is a side of the stage.
    virtual bool IsHidden(PuzzleMapId, PuzzleStageNo, PuzzleType) = 0;
    virtual bool IsUnlockStage(PuzzleMapId, PuzzleStageNo, PuzzleType) = 0;
    /// Of the player's record; a stage without one is locked.
    virtual bool IsUnlockStage(const PuzzleStageInfo*) = 0;
    /// One that gives coins, and can't be played again for a while.
    virtual bool IsCoinStage(PuzzleMapId, PuzzleStageNo, PuzzleType) = 0;
    virtual bool IsPlayableCoinStage() = 0;
    virtual MusicType GetStageMusicType(PuzzleMapId, PuzzleStageNo) = 0;
    /// The open sides of a map on which this piece plays. Throws when there are none.
    virtual StageRecords GetPuzzleStageInfosByPuzzleMapIdAndMusicId(PuzzleMapId, MusicId) = 0;
    /// What opens a stage; none for a condition that doesn't exist.
    virtual Own<PuzzleStageUnlockConditionData>
    GetPuzzleStageUnlockCondition(PuzzleStageUnlockConditionId, PuzzleMapId currentPuzzleMapId,
                                  PuzzleStageNo currentPuzzleStageNo) = 0;
    /// By the player's own record of the stage, or by another one.
    virtual Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData&) = 0;
    virtual Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData&,
                                                                const PuzzleStageInfo* record) = 0;

    // What has been unlocked and wasn't told to the player yet. To ask is to tell.
    virtual std::set<MusicId> GetMusicIdsOfNewlyUnlockedPersonalSongs(PuzzleMapId) = 0;
    virtual StageRecords GetStageInfosOfNewlyUnlockedCoinStage(PuzzleMapId) = 0;

    // How a character's map looks.
    virtual engine::Color GetPuzzleStageCharacterColor(CharacterId) = 0;
    virtual std::string GetPuzzleStageLiveClipName(CharacterId) = 0;
    virtual std::string GetTerminalPuppetName(CharacterId) = 0;
};

/// A page of the explanations of what is special on a stage.
struct TutorialListData
{
    std::string tutorialName;
    std::string tutorialDescription;
    std::string tutorialDescriptionFileName;
    std::string tutorialIconFileName; ///< May be empty.
};

class IStageUtil : public engine::Object
{
public:
    using StageInfo = engine::Shared<PuzzlePrototype::StageInfo>;
    /// Fetches all sides of a stage.
    virtual Task<> GetStageInfoList(PuzzleMapId, PuzzleStageNo, CancellationToken) = 0;
    /// None when the file can be neither read nor decoded.
    virtual Task<StageInfo> GetStageInfo(std::string fileName, CancellationToken) = 0;
    virtual Task<StageInfo> GetStageInfo(PuzzleMapId, PuzzleStageNo, PuzzleType, CancellationToken) = 0;
    virtual Task<StageInfo> GetStoryStageInfo(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                              StoryTargetSectionNo, CancellationToken) = 0;

    // Fills a team with the player's best cards for a stage.
    virtual void SetRecommendParty(TeamPuzzleInfo&, const StageData&) = 0;
    virtual void SetRecommendParty(TeamStoryInfo&, const StageData&) = 0;
    /// Whether the skill of each card can do something on the stage: the leader's, the three members', and
    /// that of the support card.
    using SkillAvailableList = std::array<bool, 5>;
    virtual SkillAvailableList CheckTeamNotAvailableSkill(const TeamPuzzleInfo&, const StageData&,
                                                          const SupportCardData*) = 0;
    virtual SkillAvailableList CheckStoryTeamNotAvailableSkill(const TeamStoryInfo&, const StageData&,
                                                               const SupportCardData*) = 0;
    virtual float CalPredicScore(std::uint32_t totalParam, int session, int combo) = 0;

    /// What the stage gives for sure at the first time, and the items that it is known for.
    virtual std::pair<DirectRewardGroupId, std::vector<ItemId>>
        GetPickUpDropItemList(PuzzleMapId, PuzzleStageNo, PuzzleType) = 0;
    /// What explains a stage, and then these. With `setShowOnStart`, only what comes up by itself.
    virtual std::vector<TutorialListData> GetStageGimmickTutorialList(const PuzzlePrototype::StageInfo&,
                                                                      std::span<const std::uint32_t> extraIds,
                                                                      bool setShowOnStart) = 0;
    /// The picture of a piece that hides its kind; none for any other piece.
    virtual Own<engine::Sprite> GetMoyaMoyaPieceIconSprite(int pieceId,
                                                           std::span<const Own<engine::Sprite>> sprites) = 0;
};

} // namespace k7n
