/*
 * Lets a player draw cards for a price, and turns the points of finished exchanges into feathers.
 * CatchUp keeps a record with run counts for the gachas that are open to the player, and StartDay
 * clears the counts of the day. GachaRun builds on these records: it checks time and limits,
 * draws, takes the price, hands out cards and extras, and only then counts the run. A gacha with
 * nothing left to draw loses its record and leaves a mark in player.counts, which keeps CatchUp
 * from opening it anew.
 */
#include "schema/master/Gacha.h"

#include "sandbox/game/Cards.h"
#include "sandbox/game/Costs.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Luck.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Shops.h"
#include "schema/messages/Gacha.h"

#include <algorithm>

namespace k7n::sandbox {

namespace {

constexpr std::size_t LongestHistory = 100;

// Null when the player has no record of the gacha or of this button. The result is shared with the
// player's state, so GachaRun counts a run by changing it in place.
engine::Shared<GachaButtonInfo> CountsOf(const Player& player, const MstGachaButton& button)
{
    const auto gacha = FindRecord(player.state.GachaInfos, Key{&GachaInfo::OpenGachaId, button.GachaId});
    return gacha ? FindRecord(gacha->GachaButtonInfos,
                              Key{&GachaButtonInfo::GachaButtonId, button.GachaButtonId})
                 : nullptr;
}

/// Of a gacha that will never open again for this player.
std::string ClosedMark(GachaId gacha)
{
    return "closedGacha/" + std::to_string(static_cast<std::uint32_t>(gacha));
}

// A MaxGachaRunCount of 0 means no limit, so such a button is never used up. With a limit of 3,
// the third run uses it up.
bool IsUsedUp(const MstGachaButton& button, const GachaButtonInfo& counts)
{
    return button.MaxGachaRunCount > 0 && counts.GachaRunCount >= button.MaxGachaRunCount;
}

/// A gacha is closed to the player outside its time, and when nothing of it can ever be drawn again.
bool IsOpen(const Call& call, const GachaInfo& info)
{
    const MstGacha* gacha = call.master.MstGachaTable().TryFindByGachaId(info.OpenGachaId);
    // The limit of the day plays no part here: a gacha that is merely done for today stays open
    // and keeps its record.
    return gacha && IsRunning(*gacha, call.now) &&
           std::ranges::any_of(info.GachaButtonInfos, [&](const auto& counts) {
               const MstGachaButton* button =
                   call.master.MstGachaButtonTable().TryFindByGachaButtonId(counts->GachaButtonId);
               // A button that isn't in the master data can't keep its gacha open.
               return button && !IsUsedUp(*button, *counts);
           });
}

// First adds the missing records, then drops those that are not open. FindOrAdd leaves the counts
// of known buttons as they are, so this can run again without giving back any runs.
void CatchUp(const Call& call, Player& player)
{
    auto& gachas = player.state.GachaInfos;
    ForEachActive(call.master.MstGachaButtonTable(), [&](const MstGachaButton& button) {
        const MstGacha* gacha = call.master.MstGachaTable().TryFindByGachaId(button.GachaId);
        // Without the check of the mark, a gacha that was drawn empty would come back with counts
        // of 0, and its limits would start over.
        if (!gacha || !IsRunning(*gacha, call.now) || player.counts.Contains(ClosedMark(button.GachaId)))
            return;
        const auto info = FindOrAdd(gachas, Key{&GachaInfo::OpenGachaId, button.GachaId});
        FindOrAdd(info->GachaButtonInfos, Key{&GachaButtonInfo::GachaButtonId, button.GachaButtonId});
    });
    // This also removes a gacha whose time is over. It gets no mark, because its dates alone keep
    // it closed.
    std::erase_if(gachas, [&](const auto& gacha) { return !IsOpen(call, *gacha); });
}

// Only the count of the day goes back to 0. The total has to stay, since MaxGachaRunCount applies
// across days.
void StartDay(const Call&, Player& player, DayChange)
{
    for (const auto& gacha : player.state.GachaInfos) {
        for (const auto& button : gacha->GachaButtonInfos)
            button->NowTodayGachaRunCount = 0;
    }
}

/// All buttons of a campaign share its limits.
void CheckCampaign(const Call& call, const Player& player, const MstGachaButton& button)
{
    const MstCampaignGacha* campaign =
        call.master.MstCampaignGachaTable().TryFindByCampaignId(button.CampaignId);
    // A button without a campaign has only its own limits, which GachaRun checks itself.
    if (!campaign)
        return;
    if (!IsRunning(*campaign, call.now))
        throw Refusal(ErrorStatusCode::GachaExpired, "the campaign is over");
    std::uint32_t total = 0;
    std::uint32_t today = 0;
    // Adds up the runs of every button of the campaign. With 2 runs on one button and 1 on
    // another, the limits are checked against 3. A button without a record adds nothing.
    for (const MstGachaButton& each : call.master.MstGachaButtonTable().FindByCampaignId(button.CampaignId)) {
        if (const auto counts = CountsOf(player, each)) {
            total += counts->GachaRunCount;
            today += counts->NowTodayGachaRunCount;
        }
    }
    CheckLimit(campaign->MaxGachaRunCount, total, 1, ErrorStatusCode::GachaExpired);
    CheckLimit(campaign->MaxTodayGachaRunCount, today, 1, ErrorStatusCode::GachaExpired);
}

/// Tickets stand in for the crystals of as many cards, except in the steps of a step-up gacha.
std::vector<Cost> PriceOf(const Player& player, const MstGachaButton& button)
{
    // A button that names no cost item is free: the price is an empty list.
    if (button.CostItemId == ItemId{})
        return {};
    if (button.CostItemId != ItemId::FreeCrystal || button.GachaStepNo != GachaStepNo{})
        return {{button.CostItemId, button.CostItemCount}};
    const auto owned = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, ItemId::GachaTicket});
    const std::uint32_t tickets = std::min(owned ? owned->ItemCount : 0, button.ReturnCardCount);
    // The price of one card, rounded down. The max avoids a division by zero for a button that
    // returns no cards.
    const std::uint32_t each = button.CostItemCount / std::max(button.ReturnCardCount, 1U);
    std::vector<Cost> price;
    if (tickets > 0)
        price.push_back({ItemId::GachaTicket, tickets});
    // The crystals are what is left of the full price, so a remainder of the division above is
    // paid in crystals. Ten cards for 3000 with 4 tickets cost 4 tickets and 3000 - 300 * 4 = 1800
    // crystals; with 10 tickets or more, no crystals at all.
    if (tickets < button.ReturnCardCount)
        price.push_back({ItemId::FreeCrystal, button.CostItemCount - each * tickets});
    return price;
}

// Draws in two steps: first a set, weighted by LotteryRate, then a card of this set, all with the
// same weight. The chance of a card thus depends on the size of its set: with rates of 90 and 10
// for sets of 30 and 2 cards, a card of the first has 3% and one of the second 5%.
CharacterCardId DrawCard(const Call& call, Luck& luck, GachaLotteryGroupId group)
{
    const auto sets = call.master.MstGachaLotteryTable().FindByGachaLotteryGroupId(group);
    const auto* set = luck.Pick(sets, [](const MstGachaLottery& row) { return row.LotteryRate; });
    if (!set)
        throw Refusal(ErrorStatusCode::NotRecordFound, "this lottery has no cards");
    const auto cards = call.master.MstGachaReturnTable().FindByGachaReturnGroupId(set->GachaReturnGroupId);
    const auto* card = luck.Pick(cards, [](const MstGachaReturn&) { return 1U; });
    if (!card)
        throw Refusal(ErrorStatusCode::NotRecordFound, "this set has no cards");
    return card->CharacterCardId;
}

/// The last card may come from a lottery of its own, with better cards.
std::vector<CharacterCardId> DrawCards(const Call& call, Player& player, const MstGacha& gacha,
                                       const MstGachaButton& button)
{
    Luck luck(call, player);
    std::vector<CharacterCardId> cards;
    // Counts from 1 so that the last card is the one where i equals ReturnCardCount. A button that
    // returns a single card and has a fixed lottery draws this card from it.
    for (std::uint32_t i = 1; i <= button.ReturnCardCount; ++i) {
        const bool isFixed =
            i == button.ReturnCardCount && button.FixedGachaLotteryGroupId != GachaLotteryGroupId{};
        cards.push_back(
            DrawCard(call, luck, isFixed ? button.FixedGachaLotteryGroupId : gacha.GachaLotteryGroupId));
    }
    return cards;
}

/// The newest come first, and the oldest are forgotten.
void AddToHistory(Player& player, GachaHistoryInfo entry)
{
    auto& all = player.state.GachaHistoryInfos;
    if (all.IsNull())
        all.clear();
    all.insert(all.begin(), engine::Shared<GachaHistoryInfo>(std::move(entry)));
    // With 100 entries the new one makes 101, and the cut drops the last, which is the oldest. The
    // min keeps a shorter list from being filled up with empty entries.
    all.resize(std::min(all.size(), LongestHistory));
}

/// The player's record of a gacha; none any more when he has drawn all that it gives.
engine::Shared<GachaInfo> RecordAfterRun(const Call& call, Player& player, GachaId gacha)
{
    const auto info = FindRecord(player.state.GachaInfos, Key{&GachaInfo::OpenGachaId, gacha});
    // GachaRun has already found the gacha running at the same call.now, so a closed one here
    // means that its buttons are used up. The run must be counted before this is asked.
    if (IsOpen(call, *info))
        return info;
    // The mark outlives the record that is erased next, and CatchUp looks for it.
    player.counts[ClosedMark(gacha)] = 1;
    std::erase(player.state.GachaInfos, info);
    return nullptr;
}

// All checks and the draw come before the payment, so a closed gacha, a reached limit or an empty
// lottery refuses before anything is taken. Later failures are left to the caller, which restores
// the players on any exception.
GachaRunOutParam GachaRun(Call& call, Player& player, const GachaRunInParam& request)
{
    const MstGachaButton* button =
        call.master.MstGachaButtonTable().TryFindByGachaButtonId(request.GachaButtonId);
    const MstGacha* gacha = button ? call.master.MstGachaTable().TryFindByGachaId(button->GachaId) : nullptr;
    const auto counts = button ? CountsOf(player, *button) : nullptr;
    // No counts means that CatchUp has made no record of this button for the player, so the gacha
    // is closed to him even if its time is running.
    if (!gacha || !counts || !IsRunning(*gacha, call.now))
        throw Refusal(ErrorStatusCode::GachaExpired, "this gacha is closed");
    CheckLimit(button->MaxGachaRunCount, counts->GachaRunCount, 1, ErrorStatusCode::GachaExpired);
    CheckLimit(button->MaxTodayGachaRunCount, counts->NowTodayGachaRunCount, 1,
               ErrorStatusCode::GachaExpired);
    CheckCampaign(call, player, *button);
    const std::vector<CharacterCardId> drawn = DrawCards(call, player, *gacha, *button);

    RewardCategoryInfo changed;
    GachaHistoryInfo history{.GachaId = gacha->GachaId, .GachaRunTime = call.now};
    history.ConsumedItems = Pay(player, PriceOf(player, *button), changed);
    GachaRunOutParam answer;
    for (const CharacterCardId card : drawn) {
        // Has to be asked before AddCard, or the card just added would be found. It is asked for
        // each card, so a second copy within the same draw is not new.
        const bool isNew =
            !FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, card});
        Note(answer.CharacterCardInfos, AddCard(call, player, card));
        answer.CharacterCardGetResults.push_back(
            CharacterCardGetResult{.CharacterCardId = card, .IsNew = isNew});
        history.GachaResults.push_back(card);
    }
    // One point for each card: a draw of ten gives ten of the item that the exchange takes. They
    // go into the same changes as the payment, and so into answer.ItemInfos.
    if (const auto* exchange = call.master.MstExchangeTable().TryFindByExchangeId(gacha->ExchangeId))
        Grant(call, player,
              {RewardTypeCode::Item, static_cast<RewardTargetId>(exchange->CostItemId),
               button->ReturnCardCount},
              changed);
    answer.ItemInfos = changed.ItemInfos;
    // The bonus is collected apart from the other changes, because the answer reports it in a
    // field of its own.
    if (button->DirectRewardGroupId != DirectRewardGroupId{}) {
        RewardCategoryInfo bonus;
        Grant(call, player, button->DirectRewardGroupId, bonus);
        answer.RewardCategoryInfo = std::move(bonus);
    }

    // Counts cards and not runs: a draw of ten moves these missions by 10.
    AddToMissions(call, player, MissionType::GachaTotalRunCountByGachaGroup,
                  static_cast<std::uint32_t>(drawn.size()));
    // These must precede RecordAfterRun, which decides by the new count whether the last possible
    // run has been made.
    ++counts->GachaRunCount;
    ++counts->NowTodayGachaRunCount;
    AddToHistory(player, std::move(history));
    // Taken after AddToHistory, so the list in the answer begins with this run.
    answer.GachaHistoryInfos = player.state.GachaHistoryInfos;
    answer.GachaInfo = RecordAfterRun(call, player, gacha->GachaId);
    return answer;
}

/// The points of exchanges that are over become feathers, one for one.
GachaPtConvertOutParam GachaPtConvert(Call& call, Player& player, const GachaPtConvertInParam&)
{
    std::vector<Cost> points;
    ForEachActive(call.master.MstExchangeTable(), [&](const MstExchange& exchange) {
        const auto owned = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, exchange.CostItemId});
        if (exchange.ExchangeCategoryCode == ExchangeCategoryCode::GachaPt && call.now >= exchange.EndTime &&
            owned && owned->ItemCount > 0)
            points.push_back({exchange.CostItemId, owned->ItemCount});
    });
    // With nothing to convert, the answer stays empty and the player's items are untouched.
    if (points.empty())
        return {};
    RewardCategoryInfo changed;
    GachaPtConvertOutParam answer;
    answer.ConsumedItems = Pay(player, points, changed);
    // One grant for each kind of points: 30 of one and 12 of another give 42 feathers in two
    // steps.
    for (const Cost& cost : points)
        Grant(call, player,
              {RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::PinkFeather),
               static_cast<std::uint32_t>(cost.count)},
              changed);
    answer.ItemInfos = changed.ItemInfos;
    return answer;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<GachaRun>("api/GachaRun"),
    AnsweredBy<GachaPtConvert>("api/GachaPtConvert"),
};

} // namespace

const Feature GachaFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
