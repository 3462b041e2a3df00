/*
 * Presents rewards as a row of cards that fade in one after another. Both ways of opening end in
 * InitWindow, which resets the window and opens it, and then ShowReward, which builds the cards
 * and starts Present. Present runs the animation on its own and shows the OK button last. A tap,
 * or the end of the wait if the window closes by itself, leads to Close, which passes on the
 * caller's action. The flags isPopUp and isAutoClose steer this path and must be set before
 * InitWindow.
 */
#include "client/ui/icons/RewardReceivePass.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/Window.h"
#include "client/user/RewardUtil.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapAchievementRewardItem, engine::Component, rewardContentIcon, itemNameText,
                   canvasGroup)

void PuzzleMapAchievementRewardItem::SetItem(RewardTypeCode rewardTypeCode, RewardTargetId rewardTargetId,
                                             std::uint32_t count)
{
    const RewardContent reward{
        .RewardTypeCode = rewardTypeCode, .RewardTargetId = rewardTargetId, .RewardCount = count};
    // The card's icon can't be tapped, and nobody waits for its picture, which may arrive after
    // the card has been laid out.
    rewardContentIcon->SetIcon(reward, false).Forget();
    itemNameText->SetText(rewardUtil->GetRewardName(rewardTypeCode, rewardTargetId));
    // Invisible until FadeIn, so that all cards can be laid out before the first one appears.
    canvasGroup->SetAlpha(0);
}

void PuzzleMapAchievementRewardItem::FadeIn(float duration)
{
    engine::Tweens::Fade(canvasGroup.Get(), 1, duration);
}

} // namespace k7n::PuzzleMap

namespace k7n {

using engine::Tweens;

REGISTER_COMPONENT(ZembriPassRewardReceivePass, PopUpBase, rewardReceiveObj, okBtn, okButtonCanvasGroup,
                   rewardReceiveScroll, rewardReceiveScrollContent, rewardReceiveItemPrefab, titleText,
                   baseObj, windowBaseRect, WindowBaseRewardModeSize)

namespace {

// From one card's centre to the next: a card's width of 246 and a gap of 60.
constexpr float CardStep = 306;
constexpr int MostWithoutScrolling = 5;

} // namespace

// The row

float ZembriPassRewardReceivePass::GetContentSize(int contentCount, bool isScrollable)
{
    // Up to five cards get the fixed row width. Six need 5 * 306 + 246 = 1776, which is what the
    // scroll view then moves over.
    constexpr float row = 1464;
    constexpr float card = 246;
    return isScrollable ? static_cast<float>(contentCount - 1) * CardStep + card : row;
}

engine::Vec2 ZembriPassRewardReceivePass::GetItemPosition(int index, int contentCount)
{
    constexpr float height = 56;
    // Spreads the cards evenly about zero: three stand at -306, 0 and 306, two at -153 and 153. A
    // single card stands at 0.
    return {static_cast<float>(index) * CardStep - static_cast<float>(contentCount - 1) * CardStep / 2,
            height};
}

// Opening

void ZembriPassRewardReceivePass::OpenAchievementRewardPopup(std::span<const DirectRewardGroupId> groups,
                                                             RewardReceivePopupType type,
                                                             bool shouldCombineDuplicates,
                                                             Delegate<void()> onClose)
{
    // A group can hold several rewards; they are lined up in the order of the groups passed in.
    std::vector<RewardContent> rewards;
    for (const DirectRewardGroupId group : groups) {
        for (const MstDirectReward& row : table->MstDirectRewardTable->FindByDirectRewardGroupId(group))
            rewards.push_back({.RewardTypeCode = row.RewardTypeCode,
                               .RewardTargetId = row.RewardTargetId,
                               .RewardCount = row.RewardCount});
    }
    // This overload leaves isAutoClose and isPopUp alone; on a new object they are false and true.
    InitWindow(type, std::move(onClose), true);
    ShowReward(shouldCombineDuplicates ? CombineRewards(rewards) : rewards);
}

void ZembriPassRewardReceivePass::OpenAchievementRewardPopup(const std::vector<RewardContent>& rewards,
                                                             RewardReceivePopupType type,
                                                             Delegate<void()> onClose, bool autoClose,
                                                             bool popUp, bool isUseBase)
{
    // Both are set first because InitWindow reads isPopUp to choose how to open, and Present reads
    // isAutoClose at its end.
    isAutoClose = autoClose;
    isPopUp = popUp;
    InitWindow(type, std::move(onClose), isUseBase);
    ShowReward(rewards);
}

// Gives the id of the title's text. Shop has none of its own and shares the last one with values
// outside the enum.
int ZembriPassRewardReceivePass::TitleOf(RewardReceivePopupType type)
{
    switch (type) {
    case RewardReceivePopupType::BeginnerMission:
        return 10500002;
    case RewardReceivePopupType::PuzzleMapAchievement:
        return 20400101;
    case RewardReceivePopupType::PassPreview:
        return 10500019;
    case RewardReceivePopupType::Shop:
        break;
    }
    return 80100001;
}

void ZembriPassRewardReceivePass::InitWindow(RewardReceivePopupType type, Delegate<void()> onClose,
                                             bool isUseBase)
{
    onCloseAction = std::move(onClose);
    // Lets a window that stands in a screen report its closing again each time it is opened.
    isSeen = false;
    baseObj->SetActive(isUseBase);
    textUtil->SetLabelText(titleText, TitleOf(type));
    // The row and the OK button stay out of sight until Present brings them in.
    rewardReceiveObj->SetActive(false);
    okButtonCanvasGroup->SetAlpha(0);
    okBtn->OnClick.Set(Bind(this, &ZembriPassRewardReceivePass::CurtainCallBack));
    // A pop-up opens itself; otherwise the window within the screen is opened, if there is one.
    if (isPopUp)
        OpenWindow().Forget();
    else if (mainWindow)
        mainWindow->Open();
}

void ZembriPassRewardReceivePass::ShowReward(const std::vector<RewardContent>& rewards)
{
    const int count = static_cast<int>(rewards.size());
    const bool isScrollable = count > MostWithoutScrolling;
    rewardReceiveScroll->horizontal = isScrollable;
    rewardReceiveScrollContent->SetWidth(GetContentSize(count, isScrollable));
    // Cards from an earlier opening would otherwise stay in the row beside the new ones.
    for (const auto& card : cards)
        card->GetNode().Destroy();
    cards.clear();
    for (const RewardContent& reward : rewards) {
        engine::Node* node =
            engine::Instantiate(rewardReceiveItemPrefab->GetNode(), rewardReceiveScrollContent);
        node->SetActive(true);
        // The new card isn't in the list yet, so the list's size is its index: 0 for the first.
        node->SetAnchoredPosition(GetItemPosition(static_cast<int>(cards.size()), count));
        cards.emplace_back(node->Get<PuzzleMap::PuzzleMapAchievementRewardItem>());
        cards.back()->SetItem(reward.RewardTypeCode, reward.RewardTargetId, reward.RewardCount);
    }
    // Runs on after this method has returned, and reads the cards just stored.
    Present(count).Forget();
}

Task<> ZembriPassRewardReceivePass::Present(int count)
{
    constexpr float fade = 0.4F;
    {
        // Lives to the end of the inner block, so it covers the animation but not the wait before
        // closing by itself.
        const TouchBlock::Hold hold;
        // Not awaited: the window grows while the move below runs, and both take the same time.
        Tweens::To<engine::Vec2>([this] { return windowBaseRect->Size(); },
                                 [this](const engine::Vec2& size) { windowBaseRect->SetSize(size); },
                                 WindowBaseRewardModeSize, fade)
            .SetTarget(this);
        co_await Tweens::MoveY(windowBaseRect, 0, fade).Wait(DestroyToken());
        rewardReceiveObj->SetActive(true);
        rewardReceiveScroll->SetNormalizedPosition(0, false);
        const auto place = [this] { return rewardReceiveScroll->NormalizedPosition().x; };
        const auto move = [this](const float& value) {
            rewardReceiveScroll->SetNormalizedPosition(value, false);
        };
        // The scroll's length grows with the row: 6 cards take 0.4 seconds and 8 take 0.6. The
        // formula would reach zero at two cards, but it is used only above five. The delay lets
        // the first cards appear before the row moves.
        if (count > MostWithoutScrolling)
            Tweens::To<float>(place, move, 1, static_cast<float>(count) * 0.1F - 0.2F)
                .SetEase(engine::Ease::Linear)
                .SetDelay(0.6F)
                .SetTarget(this);
        // The loop waits only for the short delay, not for the fade, so neighbouring cards fade in
        // overlapped.
        for (std::size_t i = 0; i < cards.size(); ++i) {
            cards[i]->FadeIn(fade);
            co_await engine::Delay(100, DestroyToken());
        }
        co_await Tweens::Fade(okButtonCanvasGroup.Get(), 1, fade).Wait(DestroyToken());
    }
    if (!isAutoClose)
        co_return;
    co_await engine::Delay(1000, DestroyToken());
    co_await Close();
}

Task<> ZembriPassRewardReceivePass::Close()
{
    // A pop-up hands the action to Leave. In a screen the window stays, so OK can be tapped again
    // or be followed by the automatic closing; exchange returns false only the first time, and the
    // action runs once for each opening.
    if (isPopUp)
        co_await Leave(onCloseAction);
    else if (!std::exchange(isSeen, true))
        onCloseAction();
}

} // namespace k7n
