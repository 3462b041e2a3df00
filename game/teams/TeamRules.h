#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Puzzle.h"
#include "client/user/TeamCards.h"
#include "schema/messages/Teams.h"

#include <vector>

namespace k7n {
class ITable;
class IUserData;
struct MstPuzzleStage;
} // namespace k7n

/// What the team screens work out without showing it.
namespace k7n::TeamSetting {

/// A team's strength on a stage: the sum of its cards, and what is added to it.
struct TeamTotal
{
    std::uint32_t aura = 0;
    std::uint32_t visual = 0;
    std::uint32_t charisma = 0;
    std::uint32_t cards = 0;
    std::uint32_t attributeBonus = 0;
    std::uint32_t leaderBonus = 0;
    std::uint32_t combinationBonus = 0;
    std::uint32_t Sum() const { return cards + attributeBonus + leaderBonus + combinationBonus; }
};
/// `cards`: the team's four, and the borrowed one.
TeamTotal TotalOf(ICardUtil& cardUtil, const ICardUtil::Cards& cards, CardAttributeCode attribute);

/// What plays of a stage cost: stamina, or the item of an event.
struct PlayCost
{
    ItemId item{}; ///< None: stamina.
    std::uint32_t each = 0;
    std::uint32_t available = 0;
    bool Covers(std::uint32_t plays) const { return std::uint64_t{each} * plays <= available; }
};
PlayCost CostOf(const ITable& table, const IUserData& userData, const MstPuzzleStage& stage);

constexpr std::uint32_t MaxBoost = 3;
/// The highest multiple up to the one that the player wants which his stamina covers; at least 1.
std::uint32_t AffordableBoost(const PlayCost& cost, int wanted);

const MstPuzzleStage* FindStage(const ITable& table, const PuzzleStageData& stage);

/// Which team of each character the player used last, as this device keeps it.
class TeamSelection
{
public:
    /// What is damaged starts afresh.
    static TeamSelection Load();
    void Save() const;
    /// The first team, for a character that has none yet.
    SelectedTeamData& Of(CharacterId character);

private:
    std::vector<SelectedTeamData> teams;
};

} // namespace k7n::TeamSetting
