/*
 * Works out and hands out what a cleared puzzle brings: drops, coins, experience, event items and
 * the rewards for goals. The constructor finds the team, and Gather then goes through the regular
 * rewards; first, rank, combo and extra rewards have calls of their own. Each step changes the
 * player at once and also notes the result in shared members, such as drops, coins and changed,
 * for whoever reports it. Amounts are mostly whole-number percentages, multiplied by the stamina
 * boost and by a rate for the score rank.
 */
#include "sandbox/game/Harvest.h"

#include "rules/CardRules.h"
#include "rules/EventBonus.h"
#include "sandbox/game/Campaigns.h"
#include "sandbox/game/Events.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleRewards.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/System.h"

#include <algorithm>
#include <array>
#include <utility>

namespace k7n::sandbox {

namespace {

// Picks the value for a rank from a list that runs from E to SS. Rank 1 is E and takes the first
// entry, 7 is SS and takes the last; values outside are clamped, so 0 counts as E.
template <class T>
T OfRank(PuzzleScoreRank rank, std::array<T, 7> fromEToSS)
{
    return fromEToSS[std::clamp(static_cast<std::uint32_t>(rank), 1U, 7U) - 1];
}

// A percentage. Without a row for this id it is 100, which leaves the amount as it is.
std::uint32_t RateOf(const Call& call, PuzzleRewardRateId id, PuzzleScoreRank rank)
{
    const MstPuzzleRewardRate* row = call.master.MstPuzzleRewardRateTable().TryFindByPuzzleRewardRateId(id);
    return row ? OfRank<std::uint32_t>(rank, {row->RankE, row->RankD, row->RankC, row->RankB, row->RankA,
                                              row->RankS, row->RankSS})
               : 100;
}

} // namespace

// A boost of 0 counts as 1, since a factor of 0 would wipe out the rewards. Throws when the player
// has no such team, so a Harvest that exists has looked up its cards.
Harvest::Harvest(const Call& call, Player& player, const MstPuzzleStage& stage, PuzzleScoreRank rank,
                 const PuzzleStartInParam& play, engine::DateTime start)
    : call(call), player(player), stage(stage), rank(rank), play(play), start(start), luck(call, player),
      boost(std::max(static_cast<std::uint32_t>(play.StaminaBoostCoefficient), 1U)),
      constants(ConstantsOf(call.master))
{
    FindTeam();
}

// Can run more than once on the same Harvest: coins, drops and the rank reward add to what is
// already noted. The coins of pieces are passed in, as they come from the play and not from the
// stage.
void Harvest::Gather(std::uint32_t coinsOfPieces)
{
    GiveDrops();
    GiveRankReward();
    GiveCoins(coinsOfPieces);
    GiveCardExp();
    GiveNice();
    GiveEventItems();
    AddRankExp(call, player, stage.ClearRewardRankExp * boost, changed);
    EarnPassPoints(call, player, stage.ClearRewardZembri * boost);
}

void Harvest::GiveFirstReward(PuzzleStageInfo& record)
{
    // The order of the conditions matters: the exchange sets the mark, so it may only run once the
    // rank is reached. Otherwise a poor first play would use up the reward. A second play at the
    // rank finds the mark set and gives nothing.
    if (rank >= stage.FirstFixedDropPuzzleScoreRank &&
        !std::exchange(record.HasReceivedFirstFixedDropReward, true))
        GiveGroup(stage.FirstFixedDropReward, drops.FirstRewardContents);
}

// Gives every row of the group; there is no draw. A group without rows gives nothing.
void Harvest::GiveGroup(DirectRewardGroupId group, RecordList<RewardContent>& list)
{
    for (const MstDirectReward& row : call.master.MstDirectRewardTable().FindByDirectRewardGroupId(group))
        Give({row.RewardTypeCode, row.RewardTargetId, row.RewardCount}, list);
}

// Grants the reward and adds it to the list that shows it. Equal rewards share one entry: two
// drops of 3 of the same item appear as 6.
void Harvest::Give(const RewardAmount& reward, RecordList<RewardContent>& list)
{
    Grant(call, player, reward, changed);
    FindOrAdd(list, Key{&RewardContent::RewardTypeCode, reward.type},
              Key{&RewardContent::RewardTargetId, reward.target})
        ->RewardCount += reward.count;
}

void Harvest::FindTeam()
{
    // A team belongs to a character, so the character comes from the map of the stage, and the
    // play only gives the number of the team.
    const MstPuzzleMap& map = call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId);
    const auto chosen =
        FindRecord(player.state.TeamPuzzleInfos, Key{&TeamPuzzleInfo::CharacterId, map.CharacterId},
                   Key{&TeamPuzzleInfo::TeamNo, play.TeamNo});
    if (!chosen)
        throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such puzzle team");
    for (const auto id :
         {chosen->TeamLeader, chosen->TeamMember1, chosen->TeamMember2, chosen->TeamMember3}) {
        // Places whose card the player doesn't have are skipped, so the team can hold fewer than
        // four cards, even none.
        if (const auto card =
                FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id}))
            team.push_back(card);
    }
}

void Harvest::GiveDrops()
{
    const auto group = OfRank<PuzzleDropRewardGroupId>(
        rank, {stage.PuzzleDropRewardGroupIdE, stage.PuzzleDropRewardGroupIdD, stage.PuzzleDropRewardGroupIdC,
               stage.PuzzleDropRewardGroupIdB, stage.PuzzleDropRewardGroupIdA, stage.PuzzleDropRewardGroupIdS,
               stage.PuzzleDropRewardGroupIdSS});
    std::uint32_t draws = OfRank<std::uint32_t>(
        rank, {stage.LotteryCountE, stage.LotteryCountD, stage.LotteryCountC, stage.LotteryCountB,
               stage.LotteryCountA, stage.LotteryCountS, stage.LotteryCountSS});
    // Added before the boost, so the extra draws are multiplied too: 3 draws and 2 extra with a
    // boost of 2 make 10.
    if (play.UseBoostItem3)
        draws += constants.DropCountGainItemIncreaseCount;
    const auto& table = call.master.MstPuzzleDropRewardTable();
    for (std::uint32_t i = 0; i < draws * boost; ++i) {
        // Only rows that don't belong to an event are drawn from. If there is nothing to pick,
        // this draw gives nothing and the next goes on.
        const auto rows = table.FindByPuzzleDropRewardGroupIdAndIsEvent(group, false);
        if (const auto* row = luck.Pick(rows, [](const auto& r) { return r.LotteryRate; }))
            Give({row->RewardTypeCode, row->RewardTargetId, row->RewardCount}, drops.LotteryRewardContents);
    }
    const auto basic = OfRank<PuzzleDropRewardBasicGroupId>(
        rank, {stage.PuzzleDropRewardBasicGroupIdE, stage.PuzzleDropRewardBasicGroupIdD,
               stage.PuzzleDropRewardBasicGroupIdC, stage.PuzzleDropRewardBasicGroupIdB,
               stage.PuzzleDropRewardBasicGroupIdA, stage.PuzzleDropRewardBasicGroupIdS,
               stage.PuzzleDropRewardBasicGroupIdSS});
    // The basic drops need no luck: each row is given, and the boost raises its count instead of
    // the number of draws.
    for (const auto& row :
         call.master.MstPuzzleDropRewardBasicTable().FindByPuzzleDropRewardBasicGroupId(basic))
        Give({row.RewardTypeCode, row.RewardTargetId, row.RewardCount * boost}, drops.BasicRewardContents);
}

void Harvest::GiveRankReward()
{
    // A reference, so the addition below counts towards the limit in the player's state.
    std::uint32_t& received = player.state.RankRewardInfo->GetCount;
    // Gives no more than the limit still allows: with 5 for a play, a boost of 2, a limit of 100
    // and 94 received, it is min(10, 6) = 6. The inner min keeps the unsigned difference from
    // wrapping if more than the limit has been received.
    const std::uint32_t count =
        std::min(constants.AddRankRewardByStamina * boost,
                 constants.RankRewardLimit - std::min(received, constants.RankRewardLimit));
    received += count;
    const RewardAmount reward{RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::RankReward), count};
    if (count > 0)
        Grant(call, player, reward, changed);
    const std::uint32_t before = drops.RankRewardContent ? drops.RankRewardContent->RewardCount : 0;
    // Set even when the count is 0, so the result shows a rank reward of 0 once the limit is
    // reached.
    drops.RankRewardContent = RewardContent{reward.type, reward.target, before + reward.count};
}

void Harvest::GiveCoins(std::uint32_t ofPieces)
{
    std::uint32_t percent = RateOf(call, stage.ClearRewardCoinRewardRateId, rank);
    // The item raises the rate by a share of itself: 120 with an increase of 50 becomes 120 + 60 =
    // 180. For 100 coins and a boost of 2 that makes 100 * 2 * 180 / 100 = 360, before campaigns.
    if (play.UseBoostItem2)
        percent += percent * constants.RewardCoinGainItemIncreaseRate / 100;
    const std::uint32_t ofClear =
        Raised(call, stage.ClearRewardCoin * boost * percent / 100, call.master.MstCampaignPuzzleTable(),
               &MstCampaignPuzzle::CoinRewardIncreaseRates);
    coins.ClearRewardCoinCount += ofClear;
    coins.CoinPieceEraseCoinCount += ofPieces;
    // Coins of erased pieces are added as they are; boost, rank, item and campaigns only raise the
    // coins of the clear.
    Grant(call, player, {RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::Coin), ofClear + ofPieces},
          changed);
}

void Harvest::GiveCardExp()
{
    const CardRules rules(call.master);
    const std::uint32_t rate = RateOf(call, stage.ClearRewardCardLevelExpRewardRateId, rank);
    std::uint32_t levels = 0;
    for (const auto& card : team) {
        // Starts from the rate of the rank for each card, since the match of the attribute differs
        // from card to card.
        std::uint32_t percent = rate;
        const CardAttributeCode own = rules.Card(card->CharacterCardId).CardAttributeCode;
        if (stage.CardAttributeCode == CardAttributeCode::All || stage.CardAttributeCode == own)
            percent += constants.CardLevelExpMatchAttributeIncreaseRate;
        // Comes after the attribute, so the item raises that part too: 100 and 20 for the match,
        // with an increase of 50, make 120 + 60 = 180.
        if (play.UseBoostItem1)
            percent += percent * constants.CardLevelExpGainItemIncreaseRate / 100;
        // The room up to the highest level that the card's limit breaks allow. It has to be taken
        // before the experience is added, and what goes beyond it is lost.
        const std::uint32_t most = rules.ExpToLevel(
            rules.MaxLevel(card->CharacterCardId, card->LimitBreakCount), card->CardLevelTotalExp);
        const auto level = [&] {
            return rules.Level(card->CharacterCardId, card->CardLevelTotalExp, card->LimitBreakCount);
        };
        // Subtracts the level before and adds the one after, so the sum over the team is the
        // levels gained: 10 to 12 and 5 to 6 give 3. The unsigned value wraps in between, but the
        // addition brings it back.
        levels -= level();
        const std::uint32_t exp =
            Raised(call, stage.ClearRewardCardLevelExp * boost * percent / 100,
                   call.master.MstCampaignPuzzleTable(), &MstCampaignPuzzle::CardLevelExpIncreaseRates);
        card->CardLevelTotalExp += std::min(exp, most);
        levels += level();
        Note(changed.CharacterCardInfos, card);
    }
    AddToMissions(call, player, MissionType::CardTotalLevelUpByPuzzle, levels);
}

void Harvest::GiveNice()
{
    const std::uint32_t count =
        stage.ClearRewardNice * boost * RateOf(call, stage.ClearRewardNiceRewardRateId, rank) / 100;
    // Each card brings its character the full count, so a character with two cards in the team
    // gets it twice.
    for (const auto& card : team) {
        const auto id =
            call.master.MstCharacterCardTable().FindByCharacterCardId(card->CharacterCardId).CharacterId;
        const auto character = FindOrAdd(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, id});
        character->NiceCount += count;
        Note(characters, character);
    }
}

// The sum of the bonuses of the team's cards and of the lent support card, if there is one.
// GiveEventItems uses it as a percentage on top of 100.
std::uint32_t Harvest::TeamBonus(const MstEventA& event) const
{
    std::uint32_t bonus = 0;
    const auto add = [&](CharacterCardId card) {
        bonus += EventBonus(event, call.master.MstCharacterCardTable().FindByCharacterCardId(card));
    };
    for (const auto& card : team)
        add(card->CharacterCardId);
    if (play.SupportCharacterCardId != CharacterCardId{})
        add(play.SupportCharacterCardId);
    return bonus;
}

void Harvest::GiveEventItems()
{
    ForEachActive(call.master.MstEventTable(), [&](const MstEvent& event) {
        const MstEventA* more = call.master.MstEventATable().TryFindByEventId(event.EventId);
        // Judged by the start of the play and not by its end, so a play begun in time still earns
        // its items after the event has closed.
        if (!more || !IsPlayable(event, start))
            return;
        const std::uint32_t bonus = eventBonuses[more->EventItemId] = TeamBonus(*more);
        // Each division rounds down before the next factor. With 10 items, a boost of 2, a rate of
        // 150 and a bonus of 30, it is 20 * 150 / 100 = 30, then 30 * 130 / 100 = 39. The event
        // stamina below gets no team bonus.
        const std::uint32_t items = stage.ClearRewardEventItem * boost *
                                    RateOf(call, stage.ClearRewardEventItemRewardRateId, rank) / 100 *
                                    (100 + bonus) / 100;
        const std::uint32_t stamina = stage.ClearRewardEventStamina * boost *
                                      RateOf(call, stage.ClearRewardEventStaminaRewardRateId, rank) / 100;
        const auto give = [&](ItemId item, std::uint32_t count, RecordList<RewardContent>& list) {
            if (count > 0)
                Give({RewardTypeCode::Item, static_cast<RewardTargetId>(item), count}, list);
        };
        give(more->EventItemId, items, drops.EventItemRewardContents);
        give(more->EventStaminaItemId, stamina, drops.EventStaminaRewardContents);
        const auto info = FindOrAdd(player.state.EventInfos, Key{&EventInfo::EventId, event.EventId});
        // Has to precede CountItems, which receives the record with the new total. The record is
        // noted even if this play gave no items.
        info->EventItemTotalGetCount += items;
        CountItems(call, player, *info);
        Note(events, info);
    });
}

// Goals

void Harvest::GiveRankRewards(PuzzleScoreRank before, RecordList<RewardContent>& list)
{
    const std::array rewards{stage.RewardScoreRankD, stage.RewardScoreRankC, stage.RewardScoreRankB,
                             stage.RewardScoreRankA, stage.RewardScoreRankS, stage.RewardScoreRankSS};
    for (std::uint32_t i = 0; i < rewards.size(); ++i) {
        // The list begins with D, which is rank 2; E has no reward.
        const auto goal = static_cast<PuzzleScoreRank>(i + 2);
        if (goal > before && goal <= rank)
            GiveGroup(rewards[i], list);
    }
}

void Harvest::GiveComboRewards(std::uint32_t before, std::uint32_t now, RecordList<RewardContent>& list)
{
    const std::pair<std::uint32_t, DirectRewardGroupId> rewards[] = {
        {stage.ComboBorderValue1, stage.RewardComboBorderValue1},
        {stage.ComboBorderValue2, stage.RewardComboBorderValue2},
        {stage.ComboBorderValue3, stage.RewardComboBorderValue3}};
    for (const auto& [border, reward] : rewards) {
        // A border counts when it lies above the old combo and not above the new one. From 30 to
        // 60 with borders at 30, 50 and 70, only 50 gives its reward. A border of 0 gives nothing,
        // as no old combo is below it.
        if (border > before && border <= now)
            GiveGroup(reward, list);
    }
}

void Harvest::GiveExtraRewards(const engine::List<std::uint32_t>& goals, RecordList<RewardContent>& list)
{
    const std::array rewards{stage.RewardPuzzleExtraNo1, stage.RewardPuzzleExtraNo2,
                             stage.RewardPuzzleExtraNo3, stage.RewardPuzzleExtraNo4};
    // Goals are numbered from 1, so goal 1 takes the first reward. Unlike rank and combo, nothing
    // is compared here: the caller passes only the goals that are newly reached.
    for (const std::uint32_t goal : goals)
        GiveGroup(rewards[goal - 1], list);
}

} // namespace k7n::sandbox
