/*
 * Fills the bars that tell a player what a draw costs, which step of a step-up gacha comes next,
 * and how many exchange points there are. The cost bar splits a button's price into a ticket part
 * and a crystal part, hides a part of 0, and turns to the free text when the button names no cost
 * item. The step bar has two ways in, for the list and for the question before a draw, which share
 * one method for title, text and reward icons. Clicks go straight to the delegates handed in.
 */
#include "game/gacha/GachaBars.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Layout.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <cmath>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaCostInfoBar, engine::Component, ticket, crystal, freeText, freeGachaTimesPerDayText,
                   fukidashi, fukidashiText, defaultImage)
REGISTER_COMPONENT(StepGachaInfoBar, engine::Component, titleText, stepText, infoButton, rewardIcon)
REGISTER_COMPONENT(GachaExchangeInfoBar, engine::Component, exchangePtText, exchangePtIcon, defaultImage,
                   exchangeButton)

void GachaCostInfoBar::SetCost(Cost& cost, ItemId item, std::int64_t count)
{
    // A count of 0 hides the whole group, which is how Show leaves out the part it doesn't need.
    // An item without a master row gives an empty picture name, not a failure.
    cost.group->SetActive(count > 0);
    const StringReplaceParam value{"<val>", Util::GroupDigits(count)};
    textUtil->SetLabelText(cost.count, 70000004, {&value, 1});
    const MstItem* master = table->MstItemTable->TryFindByItemId(item);
    cost.picture.Show(cost.icon, master ? std::string(master->ItemFileName) : std::string(), defaultImage);
}

void GachaCostInfoBar::Show(const MstGachaButton& button)
{
    // Both labels start hidden, as the same bar may have shown a free button before; the branch
    // without a cost item switches them on again.
    freeText->GetNode().SetActive(false);
    freeGachaTimesPerDayText->GetNode().SetActive(false);
    const std::int64_t price = button.CostItemCount;
    const bool isStep = button.GachaStepNo != GachaStepNo{};
    std::int64_t crystals = 0;
    std::int64_t tickets = 0;
    ItemId other = ItemId::GachaTicket;
    // Tickets stand in for crystals when the price is in free crystals and the button is no step.
    // With a price of 3000 for 10 cards and 4 tickets owned, 4 tickets and 3000 - 4 * 300 = 1800
    // crystals are shown; with 10 or more tickets, no crystals. The check on cards keeps a count
    // of 0 from dividing by zero.
    if (button.CostItemId == ItemId::FreeCrystal && !isStep) {
        // Each ticket pays for one of the cards.
        const std::int64_t cards = button.ReturnCardCount;
        const std::int64_t owned = userData->UserItemTable->FindById(ItemId::GachaTicket)->ItemCount;
        tickets = std::min(owned, cards);
        crystals = price - tickets * (cards > 0 ? price / cards : 0);
    } else if (button.CostItemId == ItemId::FreeCrystal || button.CostItemId == ItemId::PaidCrystal) {
        // Steps and prices in paid crystals take no tickets, so the full price stands in crystals.
        crystals = price;
    } else if (button.CostItemId != ItemId{}) {
        tickets = price;
        // Another item borrows the ticket group, with its own picture in place of the ticket's.
        other = button.CostItemId;
    }
    SetCost(ticket, other, tickets);
    SetCost(crystal, button.CostItemId == ItemId::PaidCrystal ? ItemId::PaidCrystal : ItemId::FreeCrystal,
            crystals);
    if (button.CostItemId == ItemId{}) {
        SetFreeGachaText();
        // The number of draws per day is told for a free button that belongs to a campaign and has
        // a limit above 0.
        if (button.MaxTodayGachaRunCount > 0 && button.CampaignId != CampaignId{}) {
            const StringReplaceParam value{"<val>", std::to_string(button.MaxTodayGachaRunCount)};
            textUtil->SetLabelText(freeGachaTimesPerDayText, 70000012, {&value, 1});
            freeGachaTimesPerDayText->GetNode().SetActive(true);
        }
    }
    // A step's speech bubble is shown by StepGachaInfoBar instead, so it is kept empty here.
    SetFukidashi(isStep ? std::string() : std::string(button.SpeechBubble));
}

void GachaCostInfoBar::SetFreeGachaText()
{
    ticket.group->SetActive(false);
    crystal.group->SetActive(false);
    freeText->GetNode().SetActive(true);
}

/// One line or two; there is no room for more. A line that would reach the next button's bubble goes on
/// below.
void GachaCostInfoBar::SetFukidashi(const std::string& text)
{
    constexpr float Rim = 28;
    const auto breaks = std::ranges::count(text, '\n');
    fukidashiText->SetText(text);
    // Rounded up, so that a fraction of a unit doesn't make the label narrower than its text.
    const float width = std::ceil(fukidashiText->PreferredWidth());
    const float room = GetNode().Size().x - Rim;
    fukidashiText->GetNode().GetOrAdd<engine::LayoutElement>()->SetPreferredSize({std::min(width, room), -1});
    fukidashi->SetActive(!text.empty() && breaks <= 1);
    // On a bar 300 wide the room is 272: a text of 200 stays on one line at height 44, one of 280
    // is held to 272 and gets 70. A break in the text gives 70 whatever the width, and two breaks
    // hide the bubble.
    fukidashi->SetHeight(breaks == 1 || width > room ? 70 : 44);
}

// Steps

void StepGachaInfoBar::Init(const MstGachaButton& button, const std::vector<const MstDirectReward*>& rewards,
                            Delegate<void()> ShowStepUpInfo)
{
    infoButton->OnClick.Set(std::move(ShowStepUpInfo));
    Show(button, 70000017, std::string(button.SpeechBubble), rewards);
    // Comes after Show, which fills the bar without deciding whether it is seen. Either a text or
    // a reward is enough to keep it.
    GetNode().SetActive(!button.SpeechBubble.empty() || !rewards.empty());
}

// Breaks become spaces, so the text runs on as one paragraph. Unlike Init, this leaves the bar's
// visibility to the caller.
void StepGachaInfoBar::InitQuestion(const MstGachaButton& button,
                                    const std::vector<const MstDirectReward*>& rewards)
{
    infoButton->GetNode().SetActive(false);
    Show(button, 70000033, Util::ReplaceAll(std::string(button.SpeechBubble), "\n", " "), rewards);
}

void StepGachaInfoBar::Show(const MstGachaButton& button, int titleId, const std::string& text,
                            const std::vector<const MstDirectReward*>& rewards)
{
    const StringReplaceParam step{"<val>", std::to_string(static_cast<int>(button.GachaStepNo))};
    textUtil->SetLabelText(titleText, titleId, {&step, 1});
    stepText->SetText(text);
    stepText->GetNode().SetActive(!text.empty());
    ShowRewards(rewards, *rewardIcon);
}

void StepGachaInfoBar::ShowRewards(const std::vector<const MstDirectReward*>& rewards,
                                   const RewardContentIcon& icon)
{
    for (const MstDirectReward* reward : rewards) {
        // The last comparison goes by the order of the enum: a type numbered after Music gets no
        // icon either.
        if (reward->RewardTypeCode == RewardTypeCode::Honor ||
            reward->RewardTypeCode == RewardTypeCode::Music || reward->RewardTypeCode > RewardTypeCode::Music)
            continue;
        // The icon's parent is copied, so whatever surrounds the icon comes along. The copy is
        // switched on by itself, and the template is left as it is.
        engine::Node* holder = icon.GetNode().Parent();
        engine::Node* copy = engine::Instantiate(*holder, holder->Parent());
        copy->SetActive(true);
        copy->GetInChildren<RewardContentIcon>(true)
            ->SetIcon({reward->RewardTypeCode, reward->RewardTargetId, reward->RewardCount}, true)
            .Forget();
    }
}

// Points

void GachaExchangeInfoBar::Init(Delegate<void()> ToExchangeShop)
{
    exchangeButton->OnClick.Set(std::move(ToExchangeShop));
}

void GachaExchangeInfoBar::SetInfo(std::uint32_t exchangePt, const std::string& exchangePtName)
{
    // One point above the limit, 1,000,000, shows the limit with a plus; exactly 999,999 has none.
    exchangePtText->SetText(Util::GroupDigits(std::min(exchangePt, MaxExchangePt)) +
                            (exchangePt > MaxExchangePt ? "+" : ""));
    picture.Show(exchangePtIcon, exchangePtName, defaultImage);
}

} // namespace k7n::Gacha
