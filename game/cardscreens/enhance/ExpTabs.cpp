/*
 * Runs the two tabs on which experience items raise a card's level or its story level. Each press
 * on an item changes the selection through the functions of ExpChoice, after which UpdatePanelInfo
 * derives coins, experience, levels and buttons from it and stores it for a later visit. The
 * shared base does this work and asks the concrete tab for its levels, costs and texts through
 * virtual methods. OkBtn_OnClick notes the old experience and sends the selection; PlayEffect
 * later runs the gauge from that experience to the new one, so it must come after the card has
 * been updated.
 */
#include "game/cardscreens/enhance/ExpTabs.h"

#include "client/frame/AssetNames.h"
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/CardItems.h"
#include "schema/master/Cards.h"

namespace k7n::CardScreens {

COMPONENT_FIELDS(CardEnhanceExpView, ViewBaseInCardEnhance, errorRibbon, cardLvText, cardNextLvText,
                 cardMaxLvText, cardNextLvObj, cardExpGauge, enhanceCoinUseBar, levelUpPanel, completeObj,
                 enhanceLockObj, clearBtn, okBtn, cardEnhanceItemContentLoop, successAnimator,
                 cardLevelAnimator, levelUpText, levelMaxText, animatorSkipBtn)
REGISTER_COMPONENT(CardEnhanceLevelUpView, CardEnhanceExpView, allParamText, nextAllParamText, totalParamObj,
                   auraText, visualText, charismaText)
REGISTER_COMPONENT(CardEnhanceStoryLevelUpView, CardEnhanceExpView, storyBtn)

void CardEnhanceExpView::Initialize()
{
    using Item = Own<CardEnhanceExpItemData>;
    // The callbacks follow the order of CardEnhanceItemContent::Action: Plus, Minus, Max, NoCoin,
    // NoItem. Swapping two of them would swap what the buttons do.
    cardEnhanceItemContentLoop->Init(
        {}, {Bind(this, &CardEnhanceExpView::Plus), Bind(this, &CardEnhanceExpView::Minus),
             Bind(this, &CardEnhanceExpView::Max), Bind(this, [this](const Item&) { ShowMissing(60200057); }),
             Bind(this, [this](const Item&) { ShowMissing(60200058); })});
    okBtn->OnClick.Set(Bind(this, &CardEnhanceExpView::OkBtn_OnClick));
    clearBtn->OnClick.Set(Bind(this, &CardEnhanceExpView::ClearBtn_OnClick));
    animatorSkipBtn->OnClick.Set(Bind(this, &CardEnhanceExpView::Skip));
    animatorSkipBtn->GetNode().SetActive(false);
}

void CardEnhanceExpView::SetEnhanceCardData(Own<EnhanceCardData> card)
{
    // The base takes the card first, because CardId() is needed right after it.
    ViewBaseInCardEnhance::SetEnhanceCardData(std::move(card));
    cardEnhanceItemContentLoop->SetInitItemDetailType(CardId());
}

void CardEnhanceExpView::SetItemList(ExpItems items)
{
    allItemList = std::move(items);
    // Calls the base version on purpose. The override would go on to KeepChoice and overwrite the
    // stored choice with the present selection before TakeUpChoice has read it.
    ViewBaseInCardEnhance::RefreachCardInfo();
    TakeUpChoice();
    cardEnhanceItemContentLoop->RefreshInfoList(allItemList);
}

/// Where the player left it. A card that has grown since has probably eaten it.
void CardEnhanceExpView::TakeUpChoice()
{
    if (Kept().totalExp != TotalExp())
        return;
    // The choice is stored as ids and counts and matched against the new list. Items no longer
    // listed are dropped, and counts shrink to what is owned: 5 kept with 3 left gives 3.
    for (const auto& [id, count] : Kept().items) {
        const auto item = std::ranges::find(allItemList, id, [](const auto& each) { return each->itemId; });
        if (item == allItemList.end())
            continue;
        (*item)->costCount = std::min(count, CountOf(id));
        selectItemList.push_back(*item);
    }
}

void CardEnhanceExpView::KeepChoice()
{
    // The experience acts as a stamp: TakeUpChoice restores the items only while the card still
    // has this total.
    Kept().totalExp = TotalExp();
    Kept().items.clear();
    for (const auto& item : selectItemList)
        Kept().items.emplace_back(item->itemId, item->costCount);
}

void CardEnhanceExpView::RefreachCardInfo()
{
    ViewBaseInCardEnhance::RefreachCardInfo();
    UpdatePanelInfo();
}

void CardEnhanceExpView::UpdatePanelInfo()
{
    KeepChoice();
    std::int64_t usedCoin = 0;
    sumExp = 0;
    for (const auto& item : selectItemList) {
        // Widened before multiplying, as 50,000 items at 100,000 coins each already exceed 32
        // bits.
        usedCoin += std::int64_t{GetCostCoin(item->itemId)} * item->costCount;
        sumExp += GetAddExp(item->itemId) * item->costCount;
    }
    enhanceCoinUseBar->SetCoin(usedCoin);

    const std::uint32_t level = LevelAt(TotalExp());
    const std::uint32_t nextTotal = TotalExp() + sumExp;
    const std::uint32_t nextLevel = LevelAt(nextTotal);
    const std::uint32_t maxLevel = MaxLevel();
    const bool isBelowCap = level < maxLevel;
    Show(cardLvText, std::to_string(level), isBelowCap ? Change::None : Change::Gain);
    Show(cardNextLvText, std::to_string(nextLevel), nextLevel == level ? Change::None : Change::Gain);
    cardMaxLvText->SetText("/" + std::to_string(maxLevel));
    cardNextLvObj->SetActive(isBelowCap);
    // The bounds are those of the level that the choice leads to. Once that is a new level, the
    // present experience lies below them, so 0 is passed in its place. If a level starts at 1500,
    // a card at 1200 with 400 chosen is shown with 0 and 1600.
    if (isBelowCap)
        cardExpGauge->SetValue(BoundsAt(nextTotal), nextLevel == level ? TotalExp() : 0, nextTotal);
    else
        cardExpGauge->SetMaxLevel();

    const bool isComplete = IsComplete();
    completeObj->SetActive(isComplete);
    levelUpPanel->SetActive(!isComplete);
    // Shown when the card is at its present cap but could still be raised further. On the story
    // tab IsComplete is the same test as reaching the cap, so this stays hidden there.
    enhanceLockObj->SetActive(!isBelowCap && !isComplete);
    ShowParameters(nextTotal, isBelowCap);

    // Subtracted in 64 bits because the choice may exceed what is needed: 300 minus 350 has to
    // give -50, not a huge unsigned number. ExpChoice relies on the sign.
    remainExpToMaxLevel = static_cast<std::int32_t>(std::int64_t{RemainExp()} - sumExp);
    // Set on unchosen items too, and before UpdateContentList refreshes the rows.
    for (const auto& item : allItemList)
        item->remainExp = remainExpToMaxLevel;
    // Tests the sum and not the list, since items whose count went back to zero stay in the
    // selection.
    sumExp > 0 ? clearBtn->ShowButton() : clearBtn->HideButton();
    sumExp > 0 && userCoin >= usedCoin&& isBelowCap ? okBtn->ShowButton() : okBtn->HideButton();
    cardEnhanceItemContentLoop->UpdateContentList(usedCoin);
}

ExpItemFacts CardEnhanceExpView::Facts()
{
    // The getters are virtual, so each tab brings its own experience and coin tables to the same
    // choosing rules.
    return {.getOwnedCount = Bind(this, &CardEnhanceExpView::CountOf),
            .getAddExp = Bind(this, &CardEnhanceExpView::GetAddExp),
            .getCostCoin = Bind(this, &CardEnhanceExpView::GetCostCoin)};
}

/// The one on the card looks forward to it.
void CardEnhanceExpView::ShowChoice()
{
    // Has to come first, because it computes the sumExp on which the pose depends.
    UpdatePanelInfo();
    Act(sumExp > 0 ? "Cheer_Loop" : "Idle_Loop");
}

void CardEnhanceExpView::Plus(const Own<CardEnhanceExpItemData>& item)
{
    if (PlusLevelUpItem(item, remainExpToMaxLevel, Facts(), selectItemList))
        ShowChoice();
}

void CardEnhanceExpView::Minus(const Own<CardEnhanceExpItemData>& item)
{
    if (MinusLevelUpItem(item, selectItemList))
        ShowChoice();
}

void CardEnhanceExpView::Max(const Own<CardEnhanceExpItemData>& item)
{
    if (MaxLevelUpItem(item, remainExpToMaxLevel, Facts(), selectItemList))
        ShowChoice();
}

void CardEnhanceExpView::ShowMissing(int textId)
{
    // Once the choice reaches the highest level, neither coins nor items are what holds the card
    // back, so the ribbon stays away.
    if (LevelAt(TotalExp() + sumExp) < MaxLevel())
        errorRibbon->Show(textId);
}

void CardEnhanceExpView::OkBtn_OnClick()
{
    // Noted before sending, because TotalExp() gives the new value by the time PlayEffect needs
    // the old one.
    actualTotalExp = TotalExp();
    LevelUpAction(UsedItems(selectItemList.begin(), selectItemList.end()));
}

void CardEnhanceExpView::ClearSelection()
{
    // The items live on in allItemList, so their counts must be reset before the selection forgets
    // them. Nothing is redrawn here; that is left to the caller or to the end of the show.
    for (const auto& item : selectItemList)
        item->costCount = 0;
    selectItemList.clear();
}

void CardEnhanceExpView::ClearBtn_OnClick()
{
    ClearSelection();
    ShowChoice();
}

// The show.

void CardEnhanceExpView::PlayEffect(bool isGreatSuccess, Delegate<void()> action)
{
    receiveItemAction = std::move(action);
    PlayEnhanceVoice(isGreatSuccess);
    Act("Result_Loop");
    successAnimator->GetNode().SetActive(true);
    successAnimator->Play(isGreatSuccess ? "card_greatsuccess" : "card_success");
    cardLevelAnimator->GetNode().SetActive(false);
    animatorSkipBtn->GetNode().SetActive(true);
    // Each show gets its own number, by which an older one still waiting can tell that it has been
    // replaced.
    RunEffect(++effects, LevelAt(TotalExp()) - LevelAt(actualTotalExp)).Forget();
}

Task<> CardEnhanceExpView::RunEffect(int effect, std::uint32_t levelUps)
{
    const std::uint32_t before = LevelAt(actualTotalExp);
    Show(cardLvText, std::to_string(before));
    // Shared with the callback so that the count carries over from one call to the next: a card
    // going from 12 to 15 shows 13, 14 and 15.
    const auto shown = std::make_shared<std::uint32_t>(before);
    try {
        co_await cardExpGauge->PlayAnimation(
            BoundsAt(actualTotalExp), BoundsAt(TotalExp()), actualTotalExp, TotalExp(), levelUps,
            Bind(this, [this, shown] { Show(cardLvText, std::to_string(++*shown), Change::Gain); }));
    } catch (const engine::OperationCanceled&) {
        // A tap, or another tab: what follows comes at once.
    }
    // Stands after the try block because C++ forbids co_await inside a handler, and a stopped
    // gauge needs the same ending as a finished one.
    co_await FinishEffect(effect);
}

/// Once for each show, however it came to its end.
Task<> CardEnhanceExpView::FinishEffect(int effect)
{
    // An outdated show returns before it touches finishedEffect. Numbers start at 1, so the
    // initial 0 never counts as a finished show.
    if (effect != effects || std::exchange(finishedEffect, effect) == effect)
        co_return;
    UpdatePanelInfo();
    animatorSkipBtn->GetNode().SetActive(bool(receiveItemAction)); // Taps only wait for a window.
    // On a hidden tab the level animation and the pause are skipped, and the action follows at
    // once.
    const bool isShown = GetNode().IsActive();
    if (isShown && LevelAt(TotalExp()) > LevelAt(actualTotalExp)) {
        const bool isAtCap = LevelAt(TotalExp()) >= MaxLevel();
        levelUpText->SetActive(!isAtCap);
        levelMaxText->SetActive(isAtCap);
        cardLevelAnimator->GetNode().SetActive(true);
        co_await cardLevelAnimator->PlayToEnd(LevelUpState(), 0, DestroyToken());
        // Another show may have begun during the wait, and the animators now belong to it.
        if (effect != effects)
            co_return;
        cardLevelAnimator->GetNode().SetActive(false);
    }
    if (receiveItemAction && isShown)
        co_await engine::Delay(500, DestroyToken());
    successAnimator->GetNode().SetActive(false);
    animatorSkipBtn->GetNode().SetActive(false);
    // The member is emptied before the call, so an action that starts another show can set a new
    // one without losing it.
    std::exchange(receiveItemAction, {})();
}

void CardEnhanceExpView::Skip()
{
    // Cancels only the gauge. RunEffect catches that and carries on with FinishEffect, so the
    // closing steps still run.
    cardExpGauge->StopAnimation();
}

void CardEnhanceExpView::PlayEnhanceVoice(bool isGreatSuccess)
{
    const std::string kind = isGreatSuccess ? "vo_training_great_" : "vo_training_success_";
    const auto& card = table->MstCharacterCardTable->FindByCharacterCardId(CardId());
    audio->PlayVoice(Util::GetGeneralCharacterCueSheetName(card.CharacterId),
                     kind + std::to_string(engine::Random::Common().Range(1, 3)));
}

// Card levels.

std::uint32_t CardEnhanceLevelUpView::LevelAt(std::uint32_t totalExp)
{
    return cardUtil->CalCardLv(CardId(), totalExp, cardUserInfo->LimitBreakCount);
}

CardEnhanceExpView::LevelBounds CardEnhanceLevelUpView::BoundsAt(std::uint32_t totalExp)
{
    return cardUtil->CalCardNextLvData(CardId(), totalExp, cardUserInfo->LimitBreakCount);
}

std::uint32_t CardEnhanceLevelUpView::GetAddExp(ItemId item)
{
    return CardRules(*table).ExpOfItem(item, CardId());
}

std::uint32_t CardEnhanceLevelUpView::GetCostCoin(ItemId item)
{
    // An item without a row costs nothing.
    const auto* row = table->MstItemCardLevelExpTable->TryFindByItemId(item);
    return row ? row->CostCoin : 0;
}

void CardEnhanceLevelUpView::ShowParameters(std::uint32_t nextTotalExp, bool isBelowCap)
{
    const auto now = cardUtil->GetAllCardParam(CardId());
    // Only the experience differs from the present state; rank and limit breaks stay as they are,
    // so the difference is what the levels alone bring.
    const auto next = cardUtil->CalAllCardParam(CardId(), nextTotalExp, cardUserInfo->RevisionRank,
                                                cardUserInfo->LimitBreakCount);
    const auto change = [&](std::uint32_t before, std::uint32_t after) {
        // Below the cap an unchanged value stays plain, while at the cap every value is marked as
        // a gain, even 1200 beside 1200.
        return isBelowCap && before == after ? Change::None : Change::Gain;
    };
    totalParamObj->SetActive(isBelowCap);
    allParamText->SetText(Util::GroupDigits(SumOf(now)));
    Show(nextAllParamText, Util::GroupDigits(SumOf(next)), change(SumOf(now), SumOf(next)));
    Show(auraText, Util::GroupDigits(next[0]), change(now[0], next[0]));
    Show(visualText, Util::GroupDigits(next[1]), change(now[1], next[1]));
    Show(charismaText, Util::GroupDigits(next[2]), change(now[2], next[2]));
}

// Story levels.

void CardEnhanceStoryLevelUpView::Initialize()
{
    CardEnhanceExpView::Initialize();
    // The delegate is looked up at the click, so it may be assigned after Initialize.
    storyBtn->OnClick.Set(Bind(this, [this] { OpenStotyScene(); }));
}

std::uint32_t CardEnhanceStoryLevelUpView::GetAddExp(ItemId item)
{
    const auto* row = table->MstItemCardStoryLevelExpTable->TryFindByItemId(item);
    return row ? row->AddExp : 0;
}

std::uint32_t CardEnhanceStoryLevelUpView::GetCostCoin(ItemId item)
{
    const auto* row = table->MstItemCardStoryLevelExpTable->TryFindByItemId(item);
    return row ? row->CostCoin : 0;
}

} // namespace k7n::CardScreens
