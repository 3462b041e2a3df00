/*
 * Fills the pages that tell what skipped plays brought: rewards, event points, and the ranks of
 * player and cards. Each page's Init writes its labels and then calls the shared Show, which keeps
 * the follow-up, wires the button and opens the window. Amounts owned come from the user's item
 * table, while gains come from the reward messages and stand beside them without being added. The
 * rank page also clears the cached old figures after reading them, so that step must stay behind
 * the reading.
 */
#include "game/teams/SkipResults.h"

#include "client/frame/UtilText.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/PuzzleRewards.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::TeamSetting {

COMPONENT_FIELDS(SkipResultPage, PopUpBase, nextBtn)
REGISTER_COMPONENT(SkipResultItemContent, LoopContent, rewardContentIcon, firstDropLabel, eventDropLabel)
REGISTER_COMPONENT(SkipResultItemContentLoop, BasicLoopList)
REGISTER_COMPONENT(SkipResultItemPopUp, SkipResultPage, pageText, currentCoin, rewardCoin,
                   skipResultItemContentLoop)
REGISTER_COMPONENT(SkipResultEventPopUp, SkipResultPage, getEventPoint, eventPointRate, totalEventPoint,
                   totalEventStamina, eventPointIcon, eventStaminaIcon)
REGISTER_COMPONENT(SkipResultRankCardContent, Component, cardContent, levelUpText, rankUpMark, oldRank,
                   newRank, getExp, totalExp, totalNice, newNice, expSlider)
REGISTER_COMPONENT(SkipResultRankPopUp, SkipResultPage, pageText, oldRank, newRank, totalExp, rankUpMark,
                   expSlider, contents)

namespace {

// The plus sign is fixed, so the number should be zero or more: 20 gives (+20).
std::string Gain(std::int64_t number)
{
    return "(+" + Util::GroupDigits(number) + ")";
}
// Shows the two side by side and doesn't add them: 120 with a gain of 20 reads 120(+20), the gain
// in its own colour.
std::string WithGain(std::int64_t number, std::int64_t gain)
{
    return Util::GroupDigits(number) + "<color=#33FFCCFF>" + Gain(gain) + "</color>";
}

using Rewards = engine::List<engine::Shared<RewardContent>>;

// Adds up in 64 bits, and an empty list gives 0. The entries must not be null.
std::int64_t Sum(const Rewards& rewards)
{
    std::int64_t sum = 0;
    for (const auto& reward : rewards)
        sum += reward->RewardCount;
    return sum;
}

// The rank's number is the index, so the array has to follow the order of PuzzleScoreRank: 1 picks
// RankE, 3 picks RankC. Zero and numbers past the end give a rate of 0.
std::uint32_t RateOf(const MstPuzzleRewardRate& rate, PuzzleScoreRank rank)
{
    const std::uint32_t rates[] = {0,          rate.RankE, rate.RankD, rate.RankC,
                                   rate.RankB, rate.RankA, rate.RankS, rate.RankSS};
    const auto index = static_cast<std::size_t>(rank);
    return index < std::size(rates) ? rates[index] : 0;
}

} // namespace

// The bounds are the total experience at which this level and the next one begin. With 100 and
// 300, an exp of 150 gives 50 / 200 = 0.25, 90 gives 0 and 300 gives 1.
float PartOfLevel(std::uint32_t exp, std::pair<std::uint32_t, std::uint32_t> bounds)
{
    const auto [start, next] = bounds;
    // Besides the last level, this catches bounds that are equal or reversed, so the division
    // below never meets a zero.
    if (next == ICardUtil::NoNextLevel || next <= start || exp >= next)
        return 1;
    // The comparison comes before the subtraction because the numbers are unsigned: 90 - 100 would
    // wrap to a huge value.
    return exp <= start ? 0 : static_cast<float>(exp - start) / static_cast<float>(next - start);
}

// What all pages share

void SkipResultPage::Show(Delegate<void()> next)
{
    // Kept before the button is wired, since CurtainCallBack hands it to Leave. The button and a
    // tap beside the page thus take the same way out.
    callback = std::move(next);
    nextBtn->OnClick.Set(Bind(this, &SkipResultPage::CurtainCallBack));
    OpenWindow().Forget();
}

// Rewards

std::vector<Own<SkipResultItemData>> SkipResultItemPopUp::ListRewards(const PuzzleRewardDropInfo& drop)
{
    std::vector<Own<SkipResultItemData>> list;
    // Skips an absent reward, which lets the single RankRewardContent go through the same path as
    // the lists.
    const auto add = [&list](const engine::Shared<RewardContent>& reward, bool isFirst, bool isEvent) {
        if (!reward)
            return;
        auto data = engine::New<SkipResultItemData>();
        data->rewardContent = reward;
        data->isFirstReward = isFirst;
        data->isEventReward = isEvent;
        list.push_back(std::move(data));
    };
    const auto addAll = [&](const Rewards& rewards, bool isFirst, bool isEvent) {
        for (const auto& reward : rewards)
            add(reward, isFirst, isEvent);
    };
    // The order of these calls is the order of the rows. Only the first-time rewards carry the
    // first flag, and only the three event lists carry the event flag.
    addAll(drop.LotteryRewardContents, false, false);
    addAll(drop.BasicRewardContents, false, false);
    addAll(drop.FirstRewardContents, true, false);
    add(drop.RankRewardContent, false, false);
    addAll(drop.EventItemLotteryRewardContents, false, true);
    addAll(drop.EventItemRewardContents, false, true);
    addAll(drop.EventStaminaRewardContents, false, true);
    return list;
}

void SkipResultItemPopUp::Init(const PuzzleRewardDropInfo& drop, const PuzzleRewardOtherInfo& other,
                               int pages, Delegate<void()> next)
{
    // This page counts itself as the first, so with three pages it reads 1/3.
    pageText->SetText("1/" + std::to_string(pages));
    currentCoin->SetText(Util::GroupDigits(userData->UserItemTable->FindById(ItemId::Coin)->ItemCount));
    // Widened before adding, so that two large 32-bit counts can't overflow. Coins for clearing
    // and for erased pieces appear as one gain: 300 and 45 give (+345).
    rewardCoin->SetText(Gain(std::int64_t{other.ClearRewardCoinCount} + other.CoinPieceEraseCoinCount));
    skipResultItemContentLoop->Init(ListRewards(drop));
    Show(std::move(next));
}

void SkipResultItemContent::ShowData()
{
    // The qualified name picks the version of RewardContentIcon, even if the icon's own class has
    // another SetIcon. The icon isn't waited for, so the labels are set at once.
    rewardContentIcon->RewardContentIcon::SetIcon(*info->rewardContent, true).Forget();
    firstDropLabel->SetActive(info->isFirstReward);
    eventDropLabel->SetActive(info->isEventReward);
}

// The event

void SkipResultEventPopUp::Init(const PuzzleRewardDropInfo& drop, const MstPuzzleStage& stage, EventId event,
                                const engine::Dictionary<ItemId, std::uint32_t>& bonusRates,
                                PuzzleScoreRank rank, Delegate<void()> next)
{
    const MstPuzzleRewardRate* rate =
        table->MstPuzzleRewardRateTable->TryFindByPuzzleRewardRateId(stage.ClearRewardEventItemRewardRateId);
    // The rate is a percentage of the stage's amount: 150 turns 30 into 45. Without a rate row
    // this shows 0, and the bonus has its own label and isn't included.
    getEventPoint->SetText(
        Util::GroupDigits(rate ? RateOf(*rate, rank) * stage.ClearRewardEventItem / 100 : 0));
    const MstEventA* row = table->MstEventATable->TryFindByEventId(event);
    const ItemId points = row ? row->EventItemId : ItemId{};
    const ItemId stamina = row ? row->EventStaminaItemId : ItemId{};
    // Bonuses are keyed by item, so this looks up the event's point item; no entry reads as +0%.
    const std::uint32_t* bonus = bonusRates.Find(points);
    eventPointRate->SetText("+" + std::to_string(bonus ? *bonus : 0) + "%");
    // Drawn and fixed drops count as one gain: 20 and 30 give (+50).
    totalEventPoint->SetText(
        WithGain(userData->UserItemTable->FindById(points)->ItemCount,
                 Sum(drop.EventItemLotteryRewardContents) + Sum(drop.EventItemRewardContents)));
    totalEventStamina->SetText(WithGain(userData->UserItemTable->FindById(stamina)->ItemCount,
                                        Sum(drop.EventStaminaRewardContents)));
    // Not waited for, so the page opens without delay and the pictures follow.
    ShowIcons(event).Forget();
    Show(std::move(next));
}

// Fetches the two pictures one after the other. One that can't be had leaves its image as it was.
Task<> SkipResultEventPopUp::ShowIcons(EventId event)
{
    if (const auto icon = co_await eventUtil->GetEventItemSprite(event))
        eventPointIcon->SetSprite(icon);
    if (const auto icon = co_await eventUtil->GetStaminaIconSprite(event))
        eventStaminaIcon->SetSprite(icon);
}

// Ranks and levels

void SkipResultRankCardContent::Init(const CharacterCardRankInfo& info)
{
    // The rank alone decides this, and levelUpText follows it too: a card that gained experience
    // but no rank shows neither mark nor new rank.
    const bool hasRisen = info.CardRank != info.NewCardRank;
    cardContent->SetInfo(info.CharacterCardId);
    cardContent->NotTap();
    oldRank->SetText(std::to_string(info.CardRank));
    newRank->SetText(std::to_string(info.NewCardRank));
    newRank->GetNode().SetActive(hasRisen);
    rankUpMark->SetActive(hasRisen);
    levelUpText->SetActive(hasRisen);
    // Widened first, so the subtraction is signed: from 1000 to 1200 gives (+200).
    getExp->SetText(Gain(std::int64_t{info.NewCardTotalExp} - info.CardTotalExp));
    totalExp->SetText(Util::GroupDigits(info.NewCardTotalExp));
    // The gauge shows the state after the plays, within the bounds that came with the message.
    expSlider->SetValue(PartOfLevel(info.NewCardTotalExp, info.NextLvExp));
    totalNice->SetText(Util::GroupDigits(info.NewNiceCount));
    newNice->SetText(Gain(std::int64_t{info.NewNiceCount} - info.NiceCount));
}

void SkipResultRankPopUp::Init(int page, const ParamInfo& param,
                               const std::vector<CharacterCardRankInfo>& cards, Delegate<void()> next)
{
    const std::string number = std::to_string(page);
    // This page is the last one, so its number is also the total: page 3 reads 3/3.
    pageText->SetText(number + "/" + number);
    // Has to be read before ClearCache below, as it is the only source here for the rank before
    // the plays.
    const std::uint32_t before = paramUtil->CalRank(paramUtil->GetOldParam().first);
    const std::uint32_t now = paramUtil->CalRank(param.RankTotalExp);
    oldRank->SetText(std::to_string(before));
    newRank->SetText(std::to_string(now));
    newRank->GetNode().SetActive(before != now);
    rankUpMark->SetActive(before != now);
    totalExp->SetText(Util::GroupDigits(param.RankTotalExp));
    expSlider->SetValue(PartOfLevel(param.RankTotalExp, paramUtil->CalNextRankData(param.RankTotalExp)));
    paramUtil->ClearCache();
    // The slots are fixed and the team may be smaller: with five slots and three cards, the last
    // two are hidden. Cards beyond the slots aren't shown.
    for (std::size_t i = 0; i < contents.size(); ++i) {
        contents[i]->GetNode().SetActive(i < cards.size());
        if (i < cards.size())
            contents[i]->Init(cards[i]);
    }
    Show(std::move(next));
}

} // namespace k7n::TeamSetting
