#pragma once

#include "sandbox/game/Luck.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"

#include <vector>

namespace k7n {
struct MstConstant;
struct MstEventA;
struct MstPuzzleStage;
} // namespace k7n

namespace k7n::sandbox {

/// What a won play of a stage gives; with the plays that follow on it, if they are skipped.
class Harvest
{
public:
    /// Events go by when the play was started.
    Harvest(const Call& call, Player& player, const MstPuzzleStage& stage, PuzzleScoreRank rank,
            const PuzzleStartInParam& play, engine::DateTime start);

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
    engine::Dictionary<ItemId, std::uint32_t> eventBonuses; ///< In percent, for each event's points.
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
    /// What the team adds to an event's points, in percent.
    std::uint32_t TeamBonus(const MstEventA& event) const;
    void GiveEventItems();

    const Call& call;
    Player& player;
    const MstPuzzleStage& stage;
    PuzzleScoreRank rank;
    const PuzzleStartInParam& play;
    engine::DateTime start;
    Luck luck;
    std::uint32_t boost;
    const MstConstant& constants;
};

} // namespace k7n::sandbox
