// Whatever makes a card stronger, and what becomes of spare copies.

#include "schema/messages/CardGrowth.h"

#include "rules/CardRules.h"
#include "sandbox/game/Campaigns.h"
#include "sandbox/game/Costs.h"
#include "sandbox/game/Luck.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stories.h"
#include "schema/master/Campaigns.h"
#include "schema/master/CardItems.h"
#include "schema/master/Cards.h"
#include "schema/master/System.h"
#include "schema/messages/Cards.h"

namespace k7n::sandbox {

namespace {

// The top of the limit breaks as a number: LimitBreakSteps allows no count above it, and Convert
// works out from it how many copies a card may still need.
constexpr auto FullLimitBreak = static_cast<std::uint32_t>(LimitBreakCount::Four);

// Hands out the record that the player's state holds, not a copy, so what the callers change in it
// is changed for the player. It never returns null; a missing card ends the request.
engine::Shared<CharacterCardInfo> OwnCard(Player& player, CharacterCardId id)
{
    auto card = FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id});
    if (!card)
        throw Refusal(ErrorStatusCode::NotRecordFound, "the player doesn't have this card");
    return card;
}

/// Items of experience, as they were chosen: what each gives and costs.
struct Portion
{
    ItemId item{};
    std::uint64_t count = 0;
    std::uint64_t exp = 0;  ///< Of one.
    std::uint64_t coin = 0; ///< For one.
};
using Portions = std::vector<Portion>;

// What GainOf decides before anything is paid: PayFor needs the returned items, the caller adds
// the experience to the card.
struct Gain
{
    // With the bonus of a great success already in it, and never more than the room that was left.
    std::uint32_t exp = 0;
    bool isGreat = false;
    // Numbers of items, not experience; stays empty without a great success.
    std::map<ItemId, std::uint32_t> returned;
};

/// A great success gives more experience; items that the card doesn't need for its highest level any more
/// come back, the strongest first.
Gain GainOf(Luck luck, const Portions& portions, std::uint32_t lotteryRate, std::uint32_t increaseRate,
            std::uint32_t room)
{
    Gain gain{.isGreat = luck.Hits(lotteryRate)};
    // A great success with an increase of 50 makes this 150, an ordinary one leaves it at 100.
    const std::uint64_t percent = 100 + (gain.isGreat ? increaseRate : 0);
    std::uint64_t sum = 0;
    for (const Portion& portion : portions)
        sum += portion.exp * portion.count;
    // Catches an empty choice as well as one whose counts are all zero, before anything is paid.
    if (sum == 0)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "nothing was chosen");
    // Only a great success gives items back. Without one, whatever goes beyond the room is lost in
    // the cap below.
    if (gain.isGreat) {
        // Sorted as a copy, because the caller's portions are const and are still needed for the
        // payment.
        Portions strongest = portions;
        std::ranges::sort(strongest, std::greater(), &Portion::exp);
        for (const Portion& portion : strongest) {
            // The least experience that fills the room once the bonus is added, rounded up. For a
            // room of 1000 at 150 percent it is 667, which gives 1000; rounded down, 666 would
            // give 999 and miss the level.
            const std::uint64_t needed = (std::uint64_t{room} * 100 + percent - 1) / percent;
            // Only whole items are spare: with a sum of 1000, 667 needed and 100 for each item,
            // 333 / 100 gives 3. The conditions keep the unsigned difference from wrapping round
            // and the division from meeting a zero.
            const std::uint64_t spare = sum > needed && portion.exp > 0 ? (sum - needed) / portion.exp : 0;
            if (const std::uint64_t count = std::min(spare, portion.count); count > 0) {
                gain.returned[portion.item] = static_cast<std::uint32_t>(count);
                // The next, weaker portion is measured against what is left. As the division
                // rounds down, the sum never drops below what is needed.
                sum -= count * portion.exp;
            }
        }
    }
    // The cap is applied in 64 bits, before the cast, so the result always fits. In the example
    // above 700 remain, which make 1050 and are cut to 1000.
    gain.exp = static_cast<std::uint32_t>(std::min<std::uint64_t>(sum * percent / 100, room));
    return gain;
}

/// Takes the items and their coins; items that come back were never taken.
void PayFor(Player& player, const Portions& portions, const Gain& gain, RewardCategoryInfo& changed)
{
    std::vector<Cost> costs;
    std::uint64_t coins = 0;
    for (const Portion& portion : portions) {
        costs.push_back({portion.item, portion.count});
        coins += portion.coin * portion.count;
    }
    // The coins join the items in one list, so that a single call to Pay settles the whole price.
    costs.push_back({ItemId::Coin, coins});
    Pay(player, costs, changed);
    for (const auto& [item, count] : gain.returned)
        AddItem(player, item, count);
}

// Checks the items and the room first, then draws the luck, takes the payment and only then raises
// the card.
CardLevelExpGiveWithItemOutParam GiveLevelExp(Call& call, Player& player,
                                              const CardLevelExpGiveWithItemInParam& request)
{
    const auto card = OwnCard(player, request.CharacterCardId);
    const CardRules rules(call.master);
    const CardAttributeCode attribute = rules.Card(card->CharacterCardId).CardAttributeCode;
    Portions portions;
    for (const auto& chosen : request.ConsumeItems) {
        const auto* row = call.master.MstItemCardLevelExpTable().TryFindByItemId(chosen->ItemId);
        // An item must be meant for all attributes or for the card's own; a single wrong one
        // refuses the whole request, while nothing has been taken yet.
        if (!row || (row->CardAttributeCode != CardAttributeCode::All && row->CardAttributeCode != attribute))
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "this item gives the card nothing");
        portions.push_back(
            {row->ItemId, chosen->Count, rules.ExpOfItem(row->ItemId, card->CharacterCardId), row->CostCoin});
    }

    // Works the level out anew from the card's present total at each call, so it can be asked
    // before and after the gain.
    const auto level = [&] {
        return rules.Level(card->CharacterCardId, card->CardLevelTotalExp, card->LimitBreakCount);
    };
    const std::uint32_t before = level();
    // The highest level depends on the limit break, so a card without room here may get some again
    // after BreakWithCard or BreakWithItem.
    const std::uint32_t room = rules.ExpToLevel(rules.MaxLevel(card->CharacterCardId, card->LimitBreakCount),
                                                card->CardLevelTotalExp);
    if (room == 0)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the card can't rise further now");
    const MstConstant& constant = rules.Constant();
    // Campaigns raise the rate in proportion, not by points: a rate of 10 with a campaign of 50
    // percent becomes 15.
    const std::uint32_t rate =
        Raised(call, constant.CardLevelExpGreatSuccessLotteryRate, call.master.MstCampaignCardTrainingTable(),
               &MstCampaignCardTraining::CardLevelExpUpGreatSuccessIncreaseRates);
    const Gain gain =
        GainOf(Luck(call, player), portions, rate, constant.CardLevelExpGreatSuccessIncreaseRate, room);
    RewardCategoryInfo changed;
    PayFor(player, portions, gain, changed);
    // Comes after the payment, so if Pay throws, the card keeps its old experience. The gain is
    // within the room, so the total doesn't pass the highest level.
    card->CardLevelTotalExp += gain.exp;
    AddToMissions(call, player, MissionType::CardTotalLevelUp);
    // Counts the levels that were gained, which is 0 when the experience doesn't reach the next
    // one.
    AddToMissions(call, player, MissionType::CardTotalLevelUpByItem, level() - before);

    CardLevelExpGiveWithItemOutParam answer{
        .CharacterCardInfo = card, .ItemInfos = changed.ItemInfos, .GreatSuccess = gain.isGreat};
    // Makes the list an empty one instead of null, for the case that nothing comes back.
    answer.ReturnedItems.clear();
    for (const auto& [item, count] : gain.returned)
        answer.ReturnedItems.push_back(ItemCount{.ItemId = item, .Count = count});
    return answer;
}

// Goes the same way as GiveLevelExp, with the story's own experience, rates and highest level.
CardStoryLevelExpGiveWithItemOutParam GiveStoryExp(Call& call, Player& player,
                                                   const CardStoryLevelExpGiveWithItemInParam& request)
{
    const auto card = OwnCard(player, request.CharacterCardId);
    const CardRules rules(call.master);
    // The request has a field for each of the three sizes instead of a list. A size with a count
    // of zero adds neither experience nor coins, and GainOf refuses if all three are zero.
    const std::pair<ItemId, std::uint32_t> chosen[] = {
        {ItemId::SmallCardStoryLevelExpItem, request.SmallCardStoryLevelExpItemCount},
        {ItemId::MediumCardStoryLevelExpItem, request.MediumCardStoryLevelExpItemCount},
        {ItemId::LargeCardStoryLevelExpItem, request.LargeCardStoryLevelExpItemCount}};
    Portions portions;
    for (const auto& [item, count] : chosen) {
        const auto& row = call.master.MstItemCardStoryLevelExpTable().FindByItemId(item);
        portions.push_back({item, count, row.AddExp, row.CostCoin});
    }

    const auto level = [&] { return rules.StoryLevel(card->CharacterCardId, card->CardStoryLevelTotalExp); };
    const std::uint32_t before = level();
    // Unlike the card's level, the story's highest level is asked for without the limit break.
    const std::uint32_t room = rules.ExpToMaxStoryLevel(card->CharacterCardId, card->CardStoryLevelTotalExp);
    if (room == 0)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the card's story is told");
    const MstConstant& constant = rules.Constant();
    const std::uint32_t rate = Raised(call, constant.CardStoryLevelExpGreatSuccessLotteryRate,
                                      call.master.MstCampaignCardTrainingTable(),
                                      &MstCampaignCardTraining::CardStoryLevelExpUpGreatSuccessIncreaseRates);
    const Gain gain =
        GainOf(Luck(call, player), portions, rate, constant.CardStoryLevelExpGreatSuccessIncreaseRate, room);
    RewardCategoryInfo changed;
    PayFor(player, portions, gain, changed);
    card->CardStoryLevelTotalExp += gain.exp;
    // Gets only the call and the player, so the new total must be in the card before this, and the
    // answer below must read the story records after it.
    UnlockStories(call, player);
    AddToMissions(call, player, MissionType::CardTotalStoryLevelUpByItem, level() - before);

    // Sizes of which nothing came back have no entry in the map and count as 0.
    const auto returned = [&](ItemId item) {
        const auto found = gain.returned.find(item);
        return found == gain.returned.end() ? 0 : found->second;
    };
    return {.CharacterCardInfo = card,
            .ItemInfos = changed.ItemInfos,
            .GreatSuccess = gain.isGreat,
            .SmallCardStoryLevelExpItemCount = returned(ItemId::SmallCardStoryLevelExpItem),
            .MediumCardStoryLevelExpItemCount = returned(ItemId::MediumCardStoryLevelExpItem),
            .LargeCardStoryLevelExpItemCount = returned(ItemId::LargeCardStoryLevelExpItem),
            .CharacterCardStoryInfos = player.state.CharacterCardStoryInfos};
}

/// Takes what a step costs, or refuses it.
void PayStep(Player& player, const CardStep& step, RewardCategoryInfo& changed)
{
    // Refuses before anything is paid if the card is at the end, a condition of the step is open,
    // or there is no list of items for it.
    if (step.isLast || step.condition != 0 || !step.items)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the card can't take this step now");
    // Coins and items go into one payment, so that a step has one price and not two that could be
    // settled apart.
    std::vector<Cost> costs{{ItemId::Coin, step.costCoin}};
    for (const auto& [item, count] : *step.items)
        costs.push_back({item, count});
    Pay(player, costs, changed);
}

// The number after this one. It knows no upper end, so it's only to be used after PayStep, which
// refuses at the last step.
template <class T>
T Next(T value)
{
    return static_cast<T>(static_cast<std::uint32_t>(value) + 1);
}

/// The three skills rise alike.
template <class Out, class Level>
Out RaiseSkill(Call& call, Player& player, CharacterCardId id, Level CharacterCardInfo::*level,
               CardStep (CardRules::*next)(const CharacterCardInfo&) const, MissionType reached,
               MissionType counted)
{
    // The member pointers choose which skill this is: one names the field to raise, the other the
    // rule that tells the price of the next level.
    const auto card = OwnCard(player, id);
    RewardCategoryInfo changed;
    // The price is worked out from the level the card has now, so this must come before the level
    // is raised.
    PayStep(player, (CardRules(call.master).*next)(*card), changed);
    (*card).*level = Next((*card).*level);
    const auto now = static_cast<std::uint32_t>((*card).*level);
    // The reached level is reported twice, once without a target and once for this very card. Both
    // get the new level itself, while the count further down is added to.
    SetMissions(call, player, reached, now);
    SetMissions(call, player, reached, now, {static_cast<std::uint32_t>(id)});
    AddToMissions(call, player, counted);
    return {.CharacterCardInfo = card, .ItemInfos = changed.ItemInfos};
}

CardAutoSkillLevelUpOutParam RaiseAutoSkill(Call& call, Player& player,
                                            const CardAutoSkillLevelUpInParam& request)
{
    // The type of the answer can't be deduced from the arguments and has to be named; the type of
    // the level follows from the member pointer.
    return RaiseSkill<CardAutoSkillLevelUpOutParam>(
        call, player, request.CharacterCardId, &CharacterCardInfo::AutoSkillLevel,
        &CardRules::NextAutoSkillLevel, MissionType::CardAutoSkillLevel,
        MissionType::CardAutoSkillLevelUpCount);
}
CardSpSkillLevelUpOutParam RaiseSpSkill(Call& call, Player& player, const CardSpSkillLevelUpInParam& request)
{
    return RaiseSkill<CardSpSkillLevelUpOutParam>(
        call, player, request.CharacterCardId, &CharacterCardInfo::SpSkillLevel, &CardRules::NextSpSkillLevel,
        MissionType::CardSpSkillLevel, MissionType::CardSpSkillLevelUpCount);
}
CardCombinationLevelUpOutParam RaiseCombination(Call& call, Player& player,
                                                const CardCombinationLevelUpInParam& request)
{
    return RaiseSkill<CardCombinationLevelUpOutParam>(
        call, player, request.CharacterCardId, &CharacterCardInfo::CombinationLevel,
        &CardRules::NextCombinationLevel, MissionType::CardCombinationLevel,
        MissionType::CardCombinationLevelUpCount);
}

CardRevisionOutParam Train(Call& call, Player& player, const CardRevisionInParam& request)
{
    const auto card = OwnCard(player, request.CharacterCardId);
    // Kept apart from the rewards further down, because the answer tells what was paid and what
    // was won in different fields.
    RewardCategoryInfo paid;
    PayStep(player, CardRules(call.master).NextRevision(*card), paid);
    // Raised before the row is looked up, so the reward is that of the rank just reached, not of
    // the one left behind.
    card->RevisionRank = Next(card->RevisionRank);
    const auto* rank = call.master.MstCharacterCardRevisionTable().TryFindByCharacterCardIdAndRevisionRank(
        card->CharacterCardId, card->RevisionRank);
    // Filled only if the new rank has a reward group; many callers' steps may end without one, and
    // then no reward is told.
    engine::Shared<RewardCategoryInfo> rewards;
    if (rank && rank->DirectRewardGroupId != DirectRewardGroupId{}) {
        RewardCategoryInfo changed;
        Grant(call, player, rank->DirectRewardGroupId, changed);
        rewards = std::move(changed);
    }
    const auto now = static_cast<std::uint32_t>(card->RevisionRank);
    SetMissions(call, player, MissionType::CardRevision, now);
    AddToMissions(call, player, MissionType::CardRevisionCount);
    return {.CharacterCardInfo = card, .ItemInfos = paid.ItemInfos, .RewardCategoryInfo = rewards};
}

/// How many steps it is to the wanted count.
std::uint32_t LimitBreakSteps(const CharacterCardInfo& card, LimitBreakCount wanted)
{
    const auto now = static_cast<std::uint32_t>(card.LimitBreakCount);
    const auto then = static_cast<std::uint32_t>(wanted);
    // A wanted count at or below the present one would wrap round in the unsigned subtraction; one
    // above the top would lift the card past its last break. From 1 to 3 it is 2 steps.
    if (then <= now || then > FullLimitBreak)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "no such limit break is left");
    return then - now;
}

// Pays with spare copies of the card itself, one for each step, and may take several steps at
// once.
CardLimitBreakWithCharacterCardOutParam BreakWithCard(Call& call, Player& player,
                                                      const CardLimitBreakWithCharacterCardInParam& request)
{
    const auto card = OwnCard(player, request.CharacterCardId);
    const std::uint32_t steps = LimitBreakSteps(*card, request.LimitBreakCount);
    // Also keeps the unsigned count of copies from wrapping round in the subtraction below.
    if (card->DuplicatedCardCount < steps)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player has too few copies of the card");
    card->DuplicatedCardCount -= steps;
    card->LimitBreakCount = request.LimitBreakCount;
    AddToMissions(call, player, MissionType::CardTotalLimitBreak, steps);
    return {.CharacterCardInfo = card};
}

// The other way to the same limit break: it leaves the copies alone and pays with an item that
// depends on the card.
CardLimitBreakWithItemOutParam BreakWithItem(Call& call, Player& player,
                                             const CardLimitBreakWithItemInParam& request)
{
    const auto card = OwnCard(player, request.CharacterCardId);
    const std::uint32_t steps = LimitBreakSteps(*card, request.LimitBreakCount);
    const auto [item, count] = CardRules(call.master).LimitBreakItem(card->CharacterCardId);
    RewardCategoryInfo changed;
    // The price grows with the steps: 5 items a step make 10 for two. Widening first keeps the
    // product from overflowing 32 bits.
    Pay(player, {{item, std::uint64_t{count} * steps}}, changed);
    card->LimitBreakCount = request.LimitBreakCount;
    AddToMissions(call, player, MissionType::CardTotalLimitBreak, steps);
    return {.CharacterCardInfo = card,
            .ItemInfo = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, item})};
}

// Turns spare copies into feathers in two passes: the first checks every card and adds up, the
// second takes the copies. A refusal in the first thus leaves all cards as they were.
CardConvertOutParam Convert(Call& call, Player& player, const CardConvertInParam& request)
{
    struct Spare
    {
        engine::Shared<CharacterCardInfo> card;
        std::uint32_t count;
    };
    std::vector<Spare> spares;
    std::uint32_t feathers = 0;
    const CardRules rules(call.master);
    for (const CharacterCardId id : request.CharacterCardIds) {
        const auto card = OwnCard(player, id);
        // The copies that the limit breaks still left would use up, one for each. A card at 1 of 4
        // keeps 3, so of 5 copies 2 are spare; without the exclusion all 5 are.
        const std::uint32_t kept = request.IsCardForLimitBreakExcluded
                                       ? FullLimitBreak - static_cast<std::uint32_t>(card->LimitBreakCount)
                                       : 0;
        // The copies aren't taken until the second pass, so a card named twice would otherwise be
        // paid for twice.
        const bool isTwice =
            std::ranges::any_of(spares, [&](const Spare& spare) { return spare.card == card; });
        if (card->DuplicatedCardCount <= kept || isTwice)
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "there is no copy to spare");
        spares.push_back({card, card->DuplicatedCardCount - kept});
        // Each copy brings what its card's rarity is worth: 2 copies at 10 feathers add 20.
        feathers += spares.back().count * call.master.MstCharacterCardRarityTable()
                                              .FindByCardRarityCode(rules.Card(id).CardRarityCode)
                                              .AcquiredPinkFeatherCount;
    }
    CardConvertOutParam answer;
    answer.CharacterCardInfos.clear();
    for (const Spare& spare : spares) {
        spare.card->DuplicatedCardCount -= spare.count;
        answer.CharacterCardInfos.push_back(spare.card);
    }
    AddItem(player, ItemId::PinkFeather, feathers);
    // Looked up after the feathers were added, so that the record is there even if these are the
    // player's first.
    answer.ItemInfo = FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, ItemId::PinkFeather});
    return answer;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<GiveLevelExp>("api/CardLevelExpGiveWithItem"),
    AnsweredBy<GiveStoryExp>("api/CardStoryLevelExpGiveWithItem"),
    AnsweredBy<RaiseAutoSkill>("api/CardAutoSkillLevelUp"),
    AnsweredBy<RaiseSpSkill>("api/CardSpSkillLevelUp"),
    AnsweredBy<RaiseCombination>("api/CardCombinationLevelUp"),
    AnsweredBy<Train>("api/CardRevision"),
    AnsweredBy<BreakWithCard>("api/CardLimitBreakWithCharacterCard"),
    AnsweredBy<BreakWithItem>("api/CardLimitBreakWithItem"),
    AnsweredBy<Convert>("api/CardConvert"),
};

} // namespace

const Feature CardGrowthFeature{.endpoints = Rows};

} // namespace k7n::sandbox
