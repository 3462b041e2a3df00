/*
 * Declares the service behind IStageUtil, which finds stage files and matches cards to stages.
 * Puzzle and story stages have separate entry points, since their keys and team types differ, but
 * they meet in the private templates Recommend and Check. Everything it knows comes from the
 * injected tables and card service.
 */
#pragma once

#include "client/frame/services/Cards.h"
#include "client/frame/services/Puzzle.h"

#include <span>
#include <vector>

namespace k7n {

class ITable;

/// The files of puzzle stages, and how the player's cards suit them.
class StageUtil : public IStageUtil
{
public:
    // Ends when the files of all puzzle types of that stage have been tried; it doesn't tell which
    // of them failed.
    Task<> GetStageInfoList(PuzzleMapId mapId, PuzzleStageNo stageNo, CancellationToken token) override;
    Task<StageInfo> GetStageInfo(std::string fileName, CancellationToken token) override;
    Task<StageInfo> GetStageInfo(PuzzleMapId mapId, PuzzleStageNo stageNo, PuzzleType type,
                                 CancellationToken token) override;
    Task<StageInfo> GetStoryStageInfo(StoryTypeCode typeCode, StoryTargetBaseId baseId,
                                      StoryTargetChapterId chapterId, StoryTargetSectionNo sectionNo,
                                      CancellationToken token) override;

    // Changes the given team in place.
    void SetRecommendParty(TeamPuzzleInfo& team, const StageData& stage) override;
    void SetRecommendParty(TeamStoryInfo& team, const StageData& stage) override;
    // Despite the name, true in the list means that a place's skills are available.
    SkillAvailableList CheckTeamNotAvailableSkill(const TeamPuzzleInfo& team, const StageData& stage,
                                                  const SupportCardData* support) override;
    SkillAvailableList CheckStoryTeamNotAvailableSkill(const TeamStoryInfo& team, const StageData& stage,
                                                       const SupportCardData* support) override;
    float CalPredicScore(std::uint32_t totalParam, int session, int combo) override;

    std::pair<DirectRewardGroupId, std::vector<ItemId>>
    GetPickUpDropItemList(PuzzleMapId mapId, PuzzleStageNo stageNo, PuzzleType type) override;
    std::vector<TutorialListData> GetStageGimmickTutorialList(const PuzzlePrototype::StageInfo& stage,
                                                              std::span<const std::uint32_t> extraIds,
                                                              bool setShowOnStart) override;
    Own<engine::Sprite> GetMoyaMoyaPieceIconSprite(int pieceId,
                                                   std::span<const Own<engine::Sprite>> sprites) override;

private:
    using Pieces = std::span<const PieceInfoId>;
    /// What a stage wants of a team.
    struct Wishes
    {
        CharacterId leader{}; ///< 0 for anybody.
        CardAttributeCode attribute{};
        // Only a view into a table row, so it must not be kept longer than that row.
        Pieces pieces;
    };

    // Defined in the source file, so it can be used only there. It suits any team type with
    // TeamLeader and TeamMember1 to TeamMember3.
    template <class Team>
    void Recommend(Team& team, const Wishes& wishes);
    template <class Team>
    SkillAvailableList Check(const Team& team, Pieces pieces, const SupportCardData* support);
    /// The player's cards, the best first.
    std::vector<CharacterCardId> RecommendCardListSort(CardAttributeCode attribute);
    // Stricter than the member check, which it includes.
    bool IsLeaderSkillAvailable(CharacterCardId id, Pieces pieces);
    bool IsMemberSkillAvailable(CharacterCardId id, Pieces pieces);

    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
};

} // namespace k7n
