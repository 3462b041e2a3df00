/*
 * Lets the player choose how many limit breaks a card gets, paid with duplicate cards or with
 * items, and plays the pop-up that celebrates them. The counter holds no choice of its own: it
 * reports the wanted count, the tab stores it, and RefreachCardInfo cuts it to the limits and
 * hands it back for display. The same refresh derives the limit break to aim for, which the cost,
 * the gain and the final request build on. The pop-up compares the count from before with the user
 * data, so it has to run after that data has been updated.
 */
#include "game/cardscreens/enhance/LimitBreakTab.h"

#include "client/frame/services/MusicUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/illust/CardThumbnail.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardEnhanceLimitBreakCostContent, engine::Component, minusBtn, plusBtn, maxBtn,
                   plusBtnGrayOut, maxBtnGrayOut, costCountText)
REGISTER_COMPONENT(CardEnhanceLimitBreakView, ViewBaseInCardEnhance, errorRibbon, before, after,
                   afterLimitBreakObj, limitBreakWithCardToggle, limitBreakWithItemToggle, duplicatedCardIcon,
                   limitBreakItem, limitBreakItemCountText, pinkLabelObj, grayLabelObj, levelUpPanel,
                   completeObj, limitBreakBtn, costCountClearBtn, limitBreakCostContent)
REGISTER_COMPONENT(CardEnhanceLimitBreakAnimationPopUp, PopUpBase, animator, starAnimators, cardLight,
                   cardThumbnail, beforeLvText, afterLvText, touchBlockObj)

namespace {

// Kept as a plain number, because steps are added to and subtracted from it.
constexpr auto FullLimitBreak = static_cast<std::uint32_t>(LimitBreakCount::Four);

} // namespace

// The counter.

void CardEnhanceLimitBreakCostContent::Start()
{
    minusBtn->OnClick.Set(Bind(this, &CardEnhanceLimitBreakCostContent::MinusBtn_OnClick));
    plusBtn->OnClick.Set(Bind(this, &CardEnhanceLimitBreakCostContent::PlusBtn_OnClick));
    maxBtn->OnClick.Set(Bind(this, &CardEnhanceLimitBreakCostContent::MaxBtn_OnClick));
}

void CardEnhanceLimitBreakCostContent::ShowData(std::uint32_t count, Limits newLimits)
{
    // Kept for the next press, which is judged by what is on display.
    limits = newLimits;
    currentCostCount = count;
    costCountText->SetText(std::to_string(count));
    count > 0 ? minusBtn->ShowButton() : minusBtn->HideButton();
    const bool canRise = count < limits.max;
    plusBtnGrayOut->SetActive(!canRise);
    maxBtnGrayOut->SetActive(!canRise);
    // At the maximum both buttons still take clicks, with another sound, since Raise may then have
    // to say what is missing.
    plusBtn->clickSE = maxBtn->clickSE = canRise ? CommonSE::Adjust : CommonSE::Forbidden;
}

void CardEnhanceLimitBreakCostContent::MinusBtn_OnClick()
{
    // Takes off at most what is there, so the unsigned count stops at zero.
    OnChange(currentCostCount - std::min(currentCostCount, limits.unit));
}

void CardEnhanceLimitBreakCostContent::Raise(std::uint32_t by, bool wantsAll)
{
    // Read before OnChange, which leads back into ShowData and replaces both the count and the
    // limits.
    const bool canRise = currentCostCount < limits.max;
    if (canRise)
        OnChange(std::min(currentCostCount + by, limits.max));
    // Missing supplies are reported when the count cannot rise, or when everything was asked for
    // and the stock falls short. With 10 of 15 needed items usable, asking for all raises the
    // count to 10 and reports as well.
    if (!limits.hasEnoughForAll && (!canRise || wantsAll))
        OnMissing();
}

// The tab.

void CardEnhanceLimitBreakView::Initialize()
{
    // Either toggle needs a full refresh, as the way of paying decides the limits and the cost on
    // display.
    limitBreakWithCardToggle->Onclick = {this, [this](bool) { RefreachCardInfo(); }};
    limitBreakWithItemToggle->Onclick = {this, [this](bool) { RefreachCardInfo(); }};
    (Choice().paysWithItems ? limitBreakWithItemToggle : limitBreakWithCardToggle)->SetIsOn(true);
    limitBreakItem->SetOnLongClickIsSameAsOnClick(true);
    limitBreakItem->SetShowPossession(false);
    duplicatedCardIcon->SetClickSE(CommonSE::None);
    limitBreakBtn->OnClick.Set(Bind(this, &CardEnhanceLimitBreakView::LimitBreakBtn_OnClick));
    costCountClearBtn->OnClick.Set(Bind(this, [this] {
        ChosenCount() = 0;
        RefreachCardInfo();
    }));
    // The count is stored first, because the refresh reads it, limits it and shows the result in
    // the counter.
    limitBreakCostContent->OnChange = {this, [this](std::uint32_t count) {
                                           ChosenCount() = count;
                                           RefreachCardInfo();
                                       }};
    limitBreakCostContent->OnMissing = {this, [this] { errorRibbon->Show(60200058); }};
}

bool CardEnhanceLimitBreakView::PaysWithCards() const
{
    return limitBreakWithCardToggle->IsOn();
}

void CardEnhanceLimitBreakView::SetItemList(const UsedItems& items)
{
    // Only the first item is used. An empty list leaves null, which CurrentLimits treats as
    // nothing to pay with.
    limitBreakItemData = items.empty() ? nullptr : items.front();
    if (!limitBreakItemData)
        return;
    limitBreakItem->InitItemDetailType(ItemDetailType::CardEnhanceWithItemRequiredCount, CardId());
    limitBreakItem->SetInfo(limitBreakItemData);
}

CardEnhanceLimitBreakCostContent::Limits CardEnhanceLimitBreakView::CurrentLimits() const
{
    // The limit breaks still open: a card with 1 has 3 left. Each takes one duplicate, so 2
    // duplicates allow 2.
    const std::uint32_t left = FullLimitBreak - Number(cardUserInfo->LimitBreakCount);
    if (PaysWithCards())
        return {.max = std::min(cardUserInfo->DuplicatedCardCount, left)};
    const std::uint32_t unit = limitBreakItemData ? limitBreakItemData->costCount : 0;
    // Without an item or a price there is nothing to choose, and the division below would be by
    // zero.
    if (unit == 0)
        return {};
    // Rounded down to whole steps: 12 items at 5 each make 10 usable. With 3 steps left 15 would
    // be needed, so the maximum is 10 and there is not enough for all.
    const std::uint32_t usable = CountOf(limitBreakItemData->itemId) / unit * unit;
    return {.max = std::min(usable, unit * left), .unit = unit, .hasEnoughForAll = usable >= unit * left};
}

void CardEnhanceLimitBreakView::RefreachCardInfo()
{
    ViewBaseInCardEnhance::RefreachCardInfo();
    Choice().paysWithItems = !PaysWithCards();
    // The exchange stores the present count and returns the one from the last refresh. If they
    // differ, both chosen counts start again at zero, whichever way was paid.
    if (std::exchange(Choice().before, cardUserInfo->LimitBreakCount) != cardUserInfo->LimitBreakCount)
        Choice().cards = Choice().items = 0; // The server has taken it.
    // What was chosen may be more than there is by now.
    const auto limits = CurrentLimits();
    ChosenCount() = std::min(ChosenCount(), limits.max);
    limitBreakCostContent->ShowData(ChosenCount(), limits);
    // Turns the chosen amount into limit breaks: 10 items at 5 each are 2 steps, which take a card
    // from 1 to 3. The lower bound of 1 avoids dividing by zero when no item is set.
    const std::uint32_t steps = ChosenCount() / std::max(limits.unit, 1U);
    nextLimitBreak =
        static_cast<LimitBreakCount>(std::min(FullLimitBreak, Number(cardUserInfo->LimitBreakCount) + steps));
    steps > 0 ? limitBreakBtn->ShowButton() : limitBreakBtn->HideButton();
    steps > 0 ? costCountClearBtn->ShowButton() : costCountClearBtn->HideButton();
    // Both this and ShowGain come last, as the gain is drawn from nextLimitBreak.
    ShowCost();
    ShowGain();
}

/// What one limit break takes, and whether the player has it.
void CardEnhanceLimitBreakView::ShowCost()
{
    const CharacterCardId id = CardId();
    const bool withCards = PaysWithCards();
    duplicatedCardIcon->GetNode().SetActive(withCards);
    limitBreakItem->GetNode().SetActive(!withCards);
    duplicatedCardIcon->SetInfo(engine::New<CardListData>(id));
    duplicatedCardIcon->SetLayout(CardLayoutType::Default);

    // The counts are for a single step, whatever the counter says, so the label tells whether even
    // one is possible.
    bool hasOne = false;
    if (withCards) {
        hasOne = cardUtil->IsLimitBreakWithCardEnhanceable(id).hasDuplicateCards;
        limitBreakItemCountText->SetText(std::to_string(cardUserInfo->DuplicatedCardCount) + "/1");
    } else {
        const auto state = cardUtil->IsLimitBreakWithItemEnhanceable(id);
        hasOne = state.hasEnoughItems;
        limitBreakItemCountText->SetText(std::to_string(state.limitBreakItemCount) + "/" +
                                         std::to_string(state.limitBreakItemCostCount));
    }
    pinkLabelObj->SetActive(hasOne);
    grayLabelObj->SetActive(!hasOne);
}

/// How far the card can grow, now and then.
void CardEnhanceLimitBreakView::ShowGain()
{
    const CharacterCardId id = CardId();
    const LimitBreakCount count = cardUserInfo->LimitBreakCount;
    const std::string level = std::to_string(cardUtil->GetCardLv(id));
    const std::uint32_t cap = cardUtil->CalCardMaxLevel(id, count);
    // At the full count no further step is previewed, which also keeps the cast below from going
    // past the last value.
    const bool canRise = Number(count) < FullLimitBreak;
    // With nothing chosen, the first step invites.
    const auto shown =
        canRise && nextLimitBreak == count ? static_cast<LimitBreakCount>(Number(count) + 1) : nextLimitBreak;
    const std::uint32_t nextCap = cardUtil->CalCardMaxLevel(id, shown);
    before.lvText->SetText(level);
    before.maxLvText->SetText(std::to_string(cap));
    before.pips->ShowLimitBreak(count);
    // The level is the same on both sides, because a limit break raises the cap and not the level
    // itself.
    after.lvText->SetText(level);
    Show(after.maxLvText, std::to_string(nextCap), nextCap > cap ? Change::Gain : Change::None);
    after.pips->ShowLimitBreak(count, shown);
    afterLimitBreakObj->SetActive(canRise);
    levelUpPanel->SetActive(canRise);
    completeObj->SetActive(!canRise);
}

void CardEnhanceLimitBreakView::LimitBreakBtn_OnClick()
{
    (PaysWithCards() ? LimitBreakWithCardAction : LimitBreakWithItemAction)(nextLimitBreak);
}

// The pop-up.

Task<> CardEnhanceLimitBreakAnimationPopUp::Run(CharacterCardId card, LimitBreakCount beforeCount)
{
    audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "limit_break_bgm"}).Forget();
    cardThumbnail->SetInfo(card);
    cardLight->Show(card);
    // The old cap has to be calculated from the count handed in, since the stored card already has
    // the new one.
    beforeLvText->SetText(std::to_string(cardUtil->CalCardMaxLevel(card, beforeCount)));
    afterLvText->SetText(std::to_string(cardUtil->GetCardMaxLevel(card)));
    const auto now = Number(userData->UserCharacterCardTable->FindById(card)->LimitBreakCount);
    OpenWindow().Forget();
    animator->Play("limit_break");
    // Stars from earlier limit breaks appear opened at once. Going from 1 to 3, index 0 is set
    // here and indices 1 and 2 are played after the pause, so there must be an animator for each
    // star up to the new count.
    for (std::size_t i = 0; i < Number(beforeCount); ++i)
        starAnimators[i]->Play("skill_upperlimit_star_opened");
    co_await engine::Delay(500, DestroyToken());
    for (std::size_t i = Number(beforeCount); i < now; ++i) {
        starAnimators[i]->Play("skill_upperlimit_star_after");
        // The sound belongs to the first new star only, however many follow.
        if (i == Number(beforeCount))
            audio->PlaySE("local_se", "gacha_arrival_lineup");
        co_await engine::Delay(DelayStartAnimationMilliSeconds, DestroyToken());
    }
    // The touch block is lifted only after the main animation has played out.
    co_await animator->WaitForEnd(0, DestroyToken());
    touchBlockObj->SetActive(false);
}

void CardEnhanceLimitBreakAnimationPopUp::CurtainCallBack()
{
    // Another tap during the closing would otherwise start the music again and leave twice.
    if (IsLeaving())
        return;
    audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "home_bgm"}).Forget();
    PlaySE(CommonSE::Decision);
    Leave().Forget();
}

} // namespace k7n::CardScreens
