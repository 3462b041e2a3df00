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
    virtual Task<> LoadAllPuzzleMapBackground(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapPuppet(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapLiveClip(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapIcon(bool /*isShowLoading*/, CancellationToken) { return {}; }

    /// The maps of the cast, and those of events that are open.
    virtual std::vector<Own<PuzzleMapData>> GetPuzzleMapDataList() { return {}; }
    virtual Own<PuzzleMapData> GetPuzzleMapData(PuzzleMapId) { return engine::New<PuzzleMapData>(); }
    /// Whether the player has a card of this character, which opens the character's map.
    virtual bool HasAnyCharacterCardByCharacterId(CharacterId) { return false; }

    // Stages. `PuzzleType` is a side of the stage.
    virtual bool IsHidden(PuzzleMapId, PuzzleStageNo, PuzzleType) { return false; }
    virtual bool IsUnlockStage(PuzzleMapId, PuzzleStageNo, PuzzleType) { return false; }
    /// Of the player's record; a stage without one is locked.
    virtual bool IsUnlockStage(const PuzzleStageInfo*) { return false; }
    /// One that gives coins, and can't be played again for a while.
    virtual bool IsCoinStage(PuzzleMapId, PuzzleStageNo, PuzzleType) { return false; }
    virtual bool IsPlayableCoinStage() { return false; }
    virtual MusicType GetStageMusicType(PuzzleMapId, PuzzleStageNo) { return MusicType::Normal; }
    /// The open sides of a map on which this piece plays. Throws when there are none.
    virtual StageRecords GetPuzzleStageInfosByPuzzleMapIdAndMusicId(PuzzleMapId, MusicId) { return {}; }
    /// What opens a stage; none for a condition that doesn't exist.
    virtual Own<PuzzleStageUnlockConditionData>
    GetPuzzleStageUnlockCondition(PuzzleStageUnlockConditionId, PuzzleMapId /*currentPuzzleMapId*/,
                                  PuzzleStageNo /*currentPuzzleStageNo*/)
    {
        return {};
    }
    /// By the player's own record of the stage, or by another one.
    virtual Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData&)
    {
        return engine::New<PuzzleAchievementData>();
    }
    virtual Own<PuzzleAchievementData> GetPuzzleAchievementData(const PuzzleStageData&,
                                                                const PuzzleStageInfo* /*record*/)
    {
        return engine::New<PuzzleAchievementData>();
    }

    // What has been unlocked and wasn't told to the player yet. To ask is to tell.
    virtual std::set<MusicId> GetMusicIdsOfNewlyUnlockedPersonalSongs(PuzzleMapId) { return {}; }
    virtual StageRecords GetStageInfosOfNewlyUnlockedCoinStage(PuzzleMapId) { return {}; }

    // How a character's map looks.
    virtual engine::Color GetPuzzleStageCharacterColor(CharacterId) { return {}; }
    virtual std::string GetPuzzleStageLiveClipName(CharacterId) { return {}; }
    virtual std::string GetTerminalPuppetName(CharacterId) { return {}; }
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
    virtual Task<> GetStageInfoList(PuzzleMapId, PuzzleStageNo, CancellationToken) { return {}; }
    /// None when the file can be neither read nor decoded.
    virtual Task<StageInfo> GetStageInfo(std::string /*fileName*/, CancellationToken) { return None(); }
    virtual Task<StageInfo> GetStageInfo(PuzzleMapId, PuzzleStageNo, PuzzleType, CancellationToken)
    {
        return None();
    }
    virtual Task<StageInfo> GetStoryStageInfo(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                              StoryTargetSectionNo, CancellationToken)
    {
        return None();
    }

    // Fills a team with the player's best cards for a stage.
    virtual void SetRecommendParty(TeamPuzzleInfo&, const StageData&) {}
    virtual void SetRecommendParty(TeamStoryInfo&, const StageData&) {}
    /// Whether the skill of each card can do something on the stage: the leader's, the three members', and
    /// that of the support card.
    using SkillAvailableList = std::array<bool, 5>;
    virtual SkillAvailableList CheckTeamNotAvailableSkill(const TeamPuzzleInfo&, const StageData&,
                                                          const SupportCardData*)
    {
        return {true, true, true, true, true};
    }
    virtual SkillAvailableList CheckStoryTeamNotAvailableSkill(const TeamStoryInfo&, const StageData&,
                                                               const SupportCardData*)
    {
        return {true, true, true, true, true};
    }
    virtual float CalPredicScore(std::uint32_t /*totalParam*/, int /*session*/, int /*combo*/) { return 0; }

    /// What the stage gives for sure at the first time, and the items that it is known for.
    virtual std::pair<DirectRewardGroupId, std::vector<ItemId>>
    GetPickUpDropItemList(PuzzleMapId, PuzzleStageNo, PuzzleType)
    {
        return {};
    }
    /// What explains a stage, and then these. With `setShowOnStart`, only what comes up by itself.
    virtual std::vector<TutorialListData>
    GetStageGimmickTutorialList(const PuzzlePrototype::StageInfo&,
                                std::span<const std::uint32_t> /*extraIds*/, bool /*setShowOnStart*/)
    {
        return {};
    }
    /// The picture of a piece that hides its kind; none for any other piece.
    virtual Own<engine::Sprite> GetMoyaMoyaPieceIconSprite(int /*pieceId*/,
                                                           std::span<const Own<engine::Sprite>> /*sprites*/)
    {
        return {};
    }

private:
    Task<StageInfo> None() { co_return nullptr; }
};

} // namespace k7n
