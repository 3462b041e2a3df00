#pragma once

#include "sandbox/game/Luck.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"

#include <vector>

namespace k7n {
struct MstConstant;
struct MstPuzzleStage;
} // namespace k7n

namespace k7n::sandbox {

/// What a won play of a stage gives; with the plays that follow on it, if they are skipped.
class Harvest
{
public:
    Harvest(const Call& call, Player& player, const MstPuzzleStage& stage, PuzzleScoreRank rank,
            const PuzzleStartInParam& play);

    /// One play's rewards.
    void Gather(std::uint32_t coinsOfPieces);
    void GiveFirstReward(PuzzleStageInfo& record);

    // Goals of the stage that are reached for the first time. What they give is told in the list.
    void GiveRankRewards(PuzzleScoreRank before, RecordList<RewardContent>& list);
    void GiveComboRewards(std::uint32_t before, std::uint32_t now, RecordList<RewardContent>& list);
    /// By their numbers, from 1 to 4.
    void GiveExtraRewards(const engine::List<std::uint32_t>& goals, RecordList<RewardContent>& list);

    // For the answer.
    std::vector<engine::Shared<CharacterCardInfo>> team;
    RecordList<CharacterInfo> characters;
    RecordList<EventInfo> events;
    RewardCategoryInfo changed;
    PuzzleRewardDropInfo drops;
    PuzzleRewardOtherInfo coins;

private:
    void GiveGroup(DirectRewardGroupId group, RecordList<RewardContent>& list);
    void Give(const RewardAmount& reward, RecordList<RewardContent>& list);
    void FindTeam();
    void GiveDrops();
    /// Grows with the stamina that was spent, up to the limit of the week.
    void GiveRankReward();
    void GiveCoins(std::uint32_t ofPieces);
    void GiveCardExp();
    void GiveNice();
    /// In percent, with what the team adds.
    std::uint32_t EventFactor(EventId id) const;
    void GiveEventItems();

    const Call& call;
    Player& player;
    const MstPuzzleStage& stage;
    PuzzleScoreRank rank;
    const PuzzleStartInParam& play;
    Luck luck;
    std::uint32_t boost;
    const MstConstant& constants;
};

} // namespace k7n::sandbox
