/*
 * Holds the parts that the enhancement tabs share: the base refresh, the shortage ribbon, the exp
 * gauge and the rows and tiles that show costs. The tabs push values in, and the widgets look up
 * what the player owns at the moment they draw. Item rows don't change the chosen amounts
 * themselves: they report taps through callbacks and wait to be redrawn with the new total. The
 * ribbon and the gauge run over time, so each has its own way to stop an older run from disturbing
 * a newer one.
 */
#include "game/cardscreens/enhance/EnhanceWidgets.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"

namespace k7n::CardScreens {

COMPONENT_FIELDS(ViewBaseInCardEnhance, View)
REGISTER_COMPONENT(CoinOrItemInsufficientRibbon, engine::Component, curtain, ribbon, text)
REGISTER_COMPONENT(CardExpGauge, engine::Component, expSlider, expPredicSlider, toNextLvExpText,
                   nextLvTextObj, levelMaxLight, speed)
REGISTER_COMPONENT(CardLight, engine::Component, light)
REGISTER_COMPONENT(CardEnhanceCoinUseBar, engine::Component, usedCoinText, possesionText, nextPossesionText)
REGISTER_COMPONENT(CardEnhanceItemContent, LoopContentBase<Own<CardEnhanceExpItemData>>, itemContent,
                   minusBtn, plusBtn, maxBtn, minusBtnGrayOut, plusBtnGrayOut, maxBtnGrayOut, chosenFrame,
                   itemCountText)
REGISTER_COMPONENT(CardEnhanceItemContentLoop, ContentLoopVertical<Own<CardEnhanceExpItemData>>)
REGISTER_COMPONENT(CardEnhanceItemCostContent, engine::Component, itemContent, itemNameText, pinkLabelObj,
                   grayLabelObj, countText)

void ViewBaseInCardEnhance::RefreachCardInfo()
{
    // Both values are a snapshot. They hold until the next refresh, so a step that changes the
    // card or the coins has to be followed by one.
    cardUserInfo = userData->UserCharacterCardTable->FindById(CardId());
    userCoin = CountOf(ItemId::Coin);
}

std::uint32_t ViewBaseInCardEnhance::CountOf(ItemId item) const
{
    return userData->UserItemTable->FindById(item)->ItemCount;
}

void CardLight::Show(CharacterCardId card)
{
    light->SetColor(
        ColorUtil::GetCharacterColor(table->MstCharacterCardTable->FindByCharacterCardId(card).CharacterId));
}

// The ribbon.

Task<> CoinOrItemInsufficientRibbon::Run(int textId)
{
    // Each showing gets its own number. If the first takes 1 and a second starts 500 ms later with
    // 2, the first wakes up, finds 1 against 2 and leaves the newer ribbon open.
    const int show = ++shows;
    GetNode().SetActive(true);
    text->SetText(textUtil->GetText(textId));
    curtain->GetNode().SetActive(true);
    curtain->OnClick.Set(Bind(this, &CoinOrItemInsufficientRibbon::Close));
    // Stops a closing tween that may still be running, which would otherwise pull the ribbon shut
    // while it opens.
    engine::Tweens::Kill(ribbon);
    ribbon->SetScale({1, 0});
    engine::Tweens::Scale(ribbon, engine::Vec2{1, 1}, 0.1F);
    // The time includes the 0.1 seconds of opening. The token ends the wait when the component is
    // destroyed.
    co_await engine::Delay(1100, DestroyToken());
    if (show == shows)
        Close();
}

void CoinOrItemInsufficientRibbon::Close()
{
    // Moves the number on, so that a `Run` still waiting doesn't close the ribbon a second time
    // after a tap on the curtain.
    ++shows;
    curtain->GetNode().SetActive(false);
    engine::Tweens::Kill(ribbon);
    engine::Tweens::Scale(ribbon, engine::Vec2{1, 0}, 0.1F);
}

// The gauge.

void CardExpGauge::SetValue(LevelBounds bounds, std::uint32_t totalExp, std::uint32_t nextTotalExp)
{
    // A sweep still running would go on writing to the slider and overwrite the values set here.
    StopAnimation();
    // At the last level there is no upper bound to measure against. The gauge then shows an empty
    // bar, a full prediction and 0 exp to go.
    const bool fills = bounds.second == ICardUtil::NoNextLevel;
    const double length = fills ? 1 : bounds.second - bounds.first;
    // Exp below the lower bound counts as 0, as happens when the bounds are those of a level still
    // to be reached. With bounds 300 to 500, 250 gives 0 and 400 gives 0.5.
    const auto part = [&](std::uint32_t exp) {
        return exp > bounds.first ? static_cast<float>((exp - bounds.first) / length) : 0.0F;
    };
    levelMaxLight->SetActive(false);
    expSlider->SetRange(0, 1);
    expSlider->SetValueWithoutNotify(fills ? 0 : part(totalExp));
    expPredicSlider->GetNode().SetActive(true);
    // Holds only the gain, not the end point. With bounds 100 to 300, going from 150 to 250, the
    // bar is at 0.25, the prediction is 0.75 - 0.25 = 0.5 and the text says 50.
    expPredicSlider->SetValue(fills ? 1 : part(nextTotalExp) - expSlider->Value());
    nextLvTextObj->SetActive(true);
    Show(toNextLvExpText, Util::GroupDigits(fills ? 0 : bounds.second - nextTotalExp),
         nextTotalExp > totalExp ? Change::Gain : Change::None);
}

void CardExpGauge::SetMaxLevel()
{
    // As in `SetValue`, a running sweep must not move the bar away from full.
    StopAnimation();
    expSlider->SetRange(0, 1);
    expSlider->SetValueWithoutNotify(1);
    expPredicSlider->SetValue(0);
    levelMaxLight->SetActive(true);
    nextLvTextObj->SetActive(false);
    Show(toNextLvExpText, "MAX", Change::Gain);
}

Task<> CardExpGauge::Sweep(float from, float to, float secondsForAll, CancellationToken token)
{
    expSlider->SetValueWithoutNotify(from);
    // Captures the slider's handle instead of `this` and tests it each time, since a step may
    // still arrive when the slider is gone.
    const auto step = [slider = expSlider, from, to](float part) {
        if (slider)
            slider->SetValueWithoutNotify(from + (to - from) * part);
    };
    // The time shrinks with the distance, so the bar moves at an even pace: from 0.25 to 1 at 0.4
    // seconds for a full bar takes 0.3.
    engine::Tween sweep =
        engine::Tweens::Progress(step, secondsForAll * (to - from)).SetTarget(expSlider.Get());
    co_await sweep.Wait(token);
    // Throws so that a stopped run ends here; otherwise `PlayAnimation` would go on to the level
    // sound and `onLevel`.
    token.ThrowIfCancellationRequested();
}

Task<> CardExpGauge::PlayAnimation(LevelBounds lvData, LevelBounds nextLvData, std::uint32_t currentTotalExp,
                                   std::uint32_t nextTotalExp, std::uint32_t levelUpCount,
                                   Delegate<void()> onLevel)
{
    // All sweeps of this run share the token, so cancelling it ends the whole run and not just the
    // current sweep.
    const CancellationToken token = running.Renew();
    const auto part = [](LevelBounds bounds, std::uint32_t exp) {
        if (bounds.second == ICardUtil::NoNextLevel)
            return 1.0F;
        return static_cast<float>(exp - bounds.first) / static_cast<float>(bounds.second - bounds.first);
    };
    // However many levels they are, nobody waits for much longer than two seconds.
    constexpr float longest = 2.2F;
    // One is added for the last, partial sweep, which also keeps the divisor above zero. Four
    // level-ups allow 2.2 / 5 = 0.44 seconds for each full bar, or `speed` if that is shorter.
    const float seconds = std::min(speed, longest / static_cast<float>(levelUpCount + 1));
    levelMaxLight->SetActive(false);
    expPredicSlider->SetValue(0);
    float from = part(lvData, currentTotalExp);
    // Each level gained fills the bar to its end, reports the level and starts again from empty.
    // Without a level-up, only the last sweep below runs.
    for (std::uint32_t level = 0; level < levelUpCount; ++level) {
        co_await Sweep(from, 1, seconds, token);
        audio->PlaySE("local_se", "puzzle_result_card_lvup");
        onLevel();
        from = 0;
    }
    if (nextLvData.second != ICardUtil::NoNextLevel)
        co_await Sweep(from, part(nextLvData, nextTotalExp), seconds, token);
    else
        SetMaxLevel();
}

void CardExpGauge::OnDisable()
{
    // Hiding the gauge ends both the run and its sound, which would otherwise be heard on after
    // the tab is gone.
    StopAnimation();
    audio->StopSE("puzzle_result_card_lvup");
}

// Costs.

void CardEnhanceCoinUseBar::SetCoin(std::int64_t usedCoin)
{
    // Signed and 64 bits wide, because the remainder may fall below zero: 500 coins and a cost of
    // 800 show -300 as `Short`. Spending exactly all of them still counts as `Gain`.
    const std::int64_t coins = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    usedCoinText->SetText(Util::GroupDigits(usedCoin));
    possesionText->SetText(Util::GroupDigits(coins));
    Show(nextPossesionText, Util::GroupDigits(coins - usedCoin),
         usedCoin == 0      ? Change::None
         : coins < usedCoin ? Change::Short
                            : Change::Gain);
}

void CardEnhanceItemContent::Init(const Callbacks& funcList)
{
    actions = funcList;
    // `action` is captured by value, as the click handler outlives this call.
    const auto change = [this](MainButton* button, Action action) {
        button->OnClick.Set(Bind(this, [this, action] { Change(action); }));
    };
    change(minusBtn, Minus);
    change(plusBtn, Plus);
    change(maxBtn, Max);
}

void CardEnhanceItemContent::InitItemDetailType(CharacterCardId card)
{
    itemContent->InitItemDetailType(ItemDetailType::CardEnhance, card);
    itemContent->SetOnLongClickIsSameAsOnClick(true);
}

void CardEnhanceItemContent::ShowData(std::int64_t totalCostCoin)
{
    // A row may exist before it has been given an item, and `UpdateContentList` goes through all
    // rows.
    if (!info)
        return;
    itemContent->SetInfo(info);
    itemCountText->SetText(Util::GroupDigits(info->costCount));
    itemCountText->SetColor(info->costCount > 0 ? engine::Color::FromRgb(0xFFFFFF)
                                                : engine::Color::FromRgb(0x8F90C8));
    chosenFrame->SetActive(info->costCount > 0);
    const std::int64_t owned = userData->UserItemTable->FindById(info->itemId)->ItemCount;
    const std::int64_t coins = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    itemContent->SetPossession(static_cast<std::uint32_t>(owned));
    // Asks whether one more piece can be paid for on top of everything chosen so far. With a total
    // of 900 and a price of 100, it takes 1000 coins.
    canPayCostCoin = coins >= totalCostCoin + info->costCoinPerOne;
    canPayCostItem = info->costCount < owned;
    // `remainExp` greys the buttons out as well, once the card has no room for more exp.
    const bool isAllowed = canPayCostCoin && canPayCostItem && info->remainExp > 0;
    // All three answer a tap: it then says what is missing.
    minusBtnGrayOut->SetActive(info->costCount == 0);
    plusBtnGrayOut->SetActive(!isAllowed);
    maxBtnGrayOut->SetActive(!isAllowed);
    minusBtn->clickSE = info->costCount > 0 ? CommonSE::Adjust : CommonSE::None;
    plusBtn->clickSE = maxBtn->clickSE = isAllowed ? CommonSE::Adjust : CommonSE::Forbidden;
}

bool CardEnhanceItemContent::TryPayCost()
{
    // Uses the flags from the last `ShowData`, so the rows have to be redrawn after each change of
    // the amounts or the total.
    if (canPayCostCoin && canPayCostItem)
        return true;
    if (canPayCostItem)
        actions[NoCoin](info);
    else if (canPayCostCoin)
        actions[NoItem](info);
    return false;
}

void CardEnhanceItemContent::Change(Action action)
{
    // Taking a piece away costs nothing and needs only a chosen one; adding has to pass
    // `TryPayCost`, which itself reports a shortage.
    if (info && (action == Minus ? info->costCount > 0 : TryPayCost()))
        actions[action](info);
}

void CardEnhanceItemContentLoop::SetInitItemDetailType(CharacterCardId id)
{
    // Kept for rows that are filled later, which get it in `ContentSetInfo`; the loop brings the
    // present rows up to date.
    card = id;
    for (const auto& item : Contents())
        static_cast<CardEnhanceItemContent&>(*item).InitItemDetailType(card);
}

void CardEnhanceItemContentLoop::UpdateContentList(std::int64_t cost)
{
    // The total covers all rows, so a change in one can grey out the buttons of the others. That
    // is why every row is redrawn.
    totalCostCoin = cost;
    for (const auto& item : Contents())
        static_cast<CardEnhanceItemContent&>(*item).ShowData(totalCostCoin);
}

void CardEnhanceItemContentLoop::ContentSetInfo(Content& item, const Own<CardEnhanceExpItemData>& /*info*/)
{
    auto& row = static_cast<CardEnhanceItemContent&>(item);
    row.InitItemDetailType(card);
    row.ShowData(totalCostCoin);
}

void CardEnhanceItemCostContent::SetInfo(Own<CardEnhanceUsedItemData> item, CharacterCardId card)
{
    const std::uint32_t owned = userData->UserItemTable->FindById(item->itemId)->ItemCount;
    const bool isEnough = owned >= item->costCount;
    // Only the text is capped: 1200 owned and 5 needed show "999+/5", while `isEnough` compares
    // the real count.
    countText->SetText((owned > 999 ? "999+" : std::to_string(owned)) + "/" +
                       std::to_string(item->costCount));
    pinkLabelObj->SetActive(isEnough);
    grayLabelObj->SetActive(!isEnough);
    itemNameText->SetText(std::string(table->MstItemTable->FindByItemId(item->itemId).ItemName));
    itemContent->SetShowPossession(false);
    itemContent->SetOnLongClickIsSameAsOnClick(true);
    itemContent->InitItemDetailType(ItemDetailType::CardEnhanceWithItemRequiredCount, card);
    itemContent->SetInfo(item);
}

void CardEnhanceItemCostContent::ShowAll(const UsedItems& items, CharacterCardId card)
{
    constexpr float Room = 3; // More of them stand closer together.
    // Up to three tiles keep their full size, and six are scaled to 3 / 6 = 0.5. Counting at least
    // one avoids dividing by zero for an empty list.
    GetNode().Parent()->SetScale(
        std::min(1.0F, Room / static_cast<float>(std::max<std::size_t>(items.size(), 1))));
    while (tiles.size() < items.size())
        tiles.emplace_back(engine::Instantiate(Ref<CardEnhanceItemCostContent>(this), GetNode().Parent()));
    // Tiles beyond the list are hidden and not destroyed, so a longer list can use them again
    // later.
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->GetNode().SetActive(i < items.size());
        if (i < items.size())
            tiles[i]->SetInfo(items[i], card);
    }
}

} // namespace k7n::CardScreens
