/*
 * Keeps a player's event records up to date and ranks players by their event scores. CatchUp goes
 * through the active events, refreshes item counts, makes sure that both rankings have a record,
 * and pays out places once the results are announced. FillRankings later fills those records with
 * rows for display. Both get their order from PlacesOf, which asks ScoreOf for each player. The
 * scores and the marks for results already told live in the player's counts under names built from
 * the event.
 */
#include "sandbox/game/Events.h"

#include "sandbox/game/Costs.h"
#include "sandbox/game/Friends.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/Events.h"

#include <algorithm>

namespace k7n::sandbox {

namespace {

constexpr std::size_t TopCount = 10;
// Applies to each side, so up to six neighbours are shown.
constexpr std::size_t NearbyCount = 3;

/// Under this name, the server keeps that a player has been told his place.
std::string ToldPlace(const RankingInfo& ranking)
{
    return "ranking/" + EnumText(ranking.EventId) + "/" + EnumText(ranking.RankingType);
}

/// And here, the score with which he went into the results.
std::string FinalScore(const RankingInfo& ranking)
{
    return ToldPlace(ranking) + "/score";
}

// CountHighScore writes under this name and ScoreOf reads it, so both must build it here.
std::string HighScore(EventId event)
{
    return "highscore/" + EnumText(event);
}

// A score frozen by RewardPlace comes before everything else. Neighbours get one from their rank:
// rank 10 gives 4,100 in an Event ranking and 82,700 otherwise. For the rest it is the kept high
// score or the total of event items gained, and 0 where there is no record.
std::uint32_t ScoreOf(const Call& call, const Player& player, const RankingInfo& ranking)
{
    if (const std::uint32_t* final = player.counts.Find(FinalScore(ranking)))
        return *final;
    // Whom nobody plays is as good as his rank.
    if (IsNeighbour(player))
        return RankOf(*player.state.ParamInfo, call.master) *
               (ranking.RankingType == RankingType::Event ? 410 : 8'270);
    if (ranking.RankingType == RankingType::HighScore) {
        const std::uint32_t* score = player.counts.Find(HighScore(ranking.EventId));
        return score ? *score : 0;
    }
    const auto event = FindRecord(player.state.EventInfos, Key{&EventInfo::EventId, ranking.EventId});
    return event ? event->EventItemTotalGetCount : 0;
}

struct Place
{
    // Not owned: a place is valid only as long as the list of players it was taken from.
    const Player* player;
    std::uint32_t score;
};

std::vector<Place> PlacesOf(const Call& call, const RankingInfo& ranking)
{
    std::vector<Place> places;
    for (const auto& player : call.players.All()) {
        // A score of 0 earns no place, so such a player is missing from the list and not last in
        // it.
        if (const std::uint32_t score = ScoreOf(call, *player, ranking); score > 0 && player->hasInitialData)
            places.push_back({player.get(), score});
    }
    // Highest first. Being stable, the sort leaves players with equal scores in the order of the
    // player list, and they still get different ranks.
    std::ranges::stable_sort(places, std::greater(), &Place::score);
    return places;
}

void Fill(const Call& call, const Player& player, RankingInfo& ranking)
{
    const std::vector<Place> places = PlacesOf(call, ranking);
    const auto rows = [&](std::size_t from, std::size_t to) {
        RecordList<Ranking> list;
        list.clear();
        for (std::size_t i = from; i < std::min(to, places.size()); ++i)
            list.push_back(Ranking{.FriendInfo = SeenBy(call, *places[i].player, player),
                                   .Rank = static_cast<std::uint32_t>(i + 1),
                                   .Score = places[i].score});
        return list;
    };
    // If the player is not found, this equals places.size(), which hasPlace tests below.
    const auto own =
        static_cast<std::size_t>(std::ranges::find(places, &player, &Place::player) - places.begin());
    const bool hasPlace = own < places.size();
    ranking.Rank = hasPlace ? static_cast<std::uint32_t>(own + 1) : 0;
    ranking.Score = hasPlace ? places[own].score : 0;
    // Indexes start at 0 and ranks at 1. A player at index 1 has rank 2; the min in the next call
    // keeps 1 - 3 from wrapping, so he gets one row above and up to three below.
    ranking.TopRankingUsers = rows(0, TopCount);
    // Without a place there is nobody next to it.
    ranking.HigherNearbyRankingUsers = rows(hasPlace ? own - std::min(own, NearbyCount) : own, own);
    ranking.LowerNearbyRankingUsers = rows(own + 1, own + 1 + NearbyCount);
    ranking.PickUpScores.clear();
}

/// The results are told only once, and nothing that is reached later changes them: who comes later has no
/// place.
void RewardPlace(const Call& call, Player& player, const RankingInfo& ranking)
{
    const std::string mark = ToldPlace(ranking);
    // CatchUp comes here again on later calls while the event runs; the mark stops a second
    // present.
    if (player.counts.Contains(mark))
        return;
    player.counts[mark] = 1;
    // The right side of an assignment is evaluated first, so ScoreOf runs before the entry exists
    // and does not find a fresh 0 in it. PlacesOf must follow, to rank the player by the frozen
    // score.
    player.counts[FinalScore(ranking)] = ScoreOf(call, player, ranking);
    const std::vector<Place> places = PlacesOf(call, ranking);
    const auto own =
        static_cast<std::size_t>(std::ranges::find(places, &player, &Place::player) - places.begin());
    PresentId reward{};
    for (const auto& row : call.master.MstEventRankingRewardTable().FindByEventIdAndRankingType(
             ranking.EventId, ranking.RankingType)) {
        // The last matching row wins, which relies on rows with rising StartRank: with starts of
        // 1, 2 and 11, rank 5 gets the row that starts at 2.
        if (own < places.size() && row.StartRank <= own + 1)
            reward = row.PresentId;
    }
    if (reward != PresentId{})
        SendPresent(call, player, reward);
}

/// The points of an event that is over buy nothing any more.
void TakePoints(const Call& call, Player& player, EventId id)
{
    const MstEventA* event = call.master.MstEventATable().TryFindByEventId(id);
    const auto points =
        event ? FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, event->EventItemId}) : nullptr;
    if (points)
        points->ItemCount = 0;
}

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    ForEachActive(call.master.MstEventTable(), [&](const MstEvent& event) {
        // Stands before the check for running events, so that it is also reached for those that
        // are not.
        if (call.now >= event.EndTime)
            TakePoints(call, player, event.EventId);
        if (!IsRunning(event, call.now))
            return;
        CountItems(call, player, *FindOrAdd(state.EventInfos, Key{&EventInfo::EventId, event.EventId}));
        for (const auto type : {RankingType::HighScore, RankingType::Event}) {
            const auto ranking = FindOrAdd(state.RankingInfos, Key{&RankingInfo::EventId, event.EventId},
                                           Key{&RankingInfo::RankingType, type});
            if (call.now >= event.AnnouncementStartTime)
                RewardPlace(call, player, *ranking);
        }
    });
}

} // namespace

bool IsPlayable(const MstEvent& event, engine::DateTime time)
{
    // The opening moment is included, the start of the aggregation is not.
    return event.IsActive && time >= event.OpenStartTime && time < event.AggregateStartTime;
}

void CountHighScore(Player& player, EventId event, std::uint32_t score)
{
    std::uint32_t& highest = player.counts[HighScore(event)];
    // Only a better score replaces the old one: 500 followed by 300 stays 500.
    highest = std::max(highest, score);
}

void CountItems(const Call& call, const Player& player, EventInfo& info)
{
    const MstEventA* event = call.master.MstEventATable().TryFindByEventId(info.EventId);
    if (!event)
        return;
    // Copies of the item counts, which go stale when items change until this runs again.
    info.EventItemPossessionCount = CountOf(player, event->EventItemId);
    info.EventStaminaPossessionCount = CountOf(player, event->EventStaminaItemId);
}

void FillRankings(const Call& call, Player& player)
{
    // Only rankings that CatchUp has added a record for are filled.
    for (const auto& ranking : player.state.RankingInfos)
        Fill(call, player, *ranking);
}

const Feature EventFeature{.catchUp = CatchUp};

} // namespace k7n::sandbox
