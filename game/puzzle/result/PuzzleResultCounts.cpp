/*
 * Runs the counting parts of the result screen as coroutines: reward icons, score, event items,
 * card experience and player rank. A skip doesn't cancel them. It sets a flag, speeds up
 * resultAnimator and completes the shared countTween, so the same code goes on to the same end
 * values with its waits left out or cut short. Experience goes in a fixed order: the cards
 * together, then the rank, then the scenes loaded by PlayRankUpAnimation, whose callback brings
 * the buttons and, in a loop, the next play.
 */
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/puzzle/menu/PuzzleLoopResultItemContent.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "game/puzzle/result/PuzzleResultAnimation.h"
#include "game/puzzle/result/PuzzleResultCard.h"

#include <algorithm>
#include <cstdio>

// What counts up on the result screen, and how a tap brings it to its end.

namespace k7n::Puzzle {

namespace {

constexpr float SkippedSpeed = 100; ///< Of the animation.

// The rewards lie in rows of five.
constexpr int Columns = 5;
constexpr engine::Vec2 Cell{110, 98};
constexpr float Margin = 20;       ///< For the marks on the first row; the same below the last one.
constexpr float RoomForScore = 48; ///< What a single row leaves to it.
constexpr float IconSeconds = 0.2F;
// Between the starts of two icons. A fade takes 200 ms, so about four of them are under way at
// once.
constexpr int IconMs = 50;

constexpr float CountUpAnimationDuration = 1;
constexpr int RecordFrames = 40;
constexpr int LongestPuppetMs = 10'000;
constexpr float EventSeconds = 0.5F;
constexpr int EventAutoMs = 2000;

constexpr int CardExpMs = 1500; ///< Until the cards have come in.
constexpr engine::Vec2 FullRankGauge{422, 22};
constexpr float RankSeconds = 0.5F;
constexpr int LoopMs = 1000;
constexpr float FadeSeconds = 0.3F;

void Lower(engine::Node& node, float by)
{
    node.SetAnchoredPosition(node.AnchoredPosition() - engine::Vec2{0, by});
}

std::uint32_t Between(std::uint32_t from, std::uint32_t to, float part)
{
    // The difference is never below zero, so the unsigned subtraction can't wrap. From 10 to 30, a
    // part of 0.5 gives 20.
    return from + static_cast<std::uint32_t>(part * static_cast<float>(std::max(to, from) - from));
}

} // namespace

// Rewards

void PuzzleResultAnimation::SetItemIcons()
{
    const auto& drops = info->RewardDropInfo;
    itemScrollView->SetActive(drops != nullptr);
    if (!drops)
        return;
    const auto add = [this](const engine::Shared<RewardContent>& content, PuzzleLoopResultRewardType type) {
        if (!content)
            return;
        auto* icon = engine::Instantiate(itemContentPrefab, itemParent);
        icon->ShowData({.Type = type, .RewardContent = *content});
        // Invisible until ShowItems fades it in.
        icon->GetNode().Get<engine::CanvasGroup>()->SetAlpha(0);
        itemIcons.emplace_back(&icon->GetNode());
    };
    using enum PuzzleLoopResultRewardType;
    // The order of these calls is the order on the screen, since an icon's place follows from its
    // index in itemIcons.
    for (const auto& content : drops->FirstRewardContents)
        add(content, First);
    for (const auto& content : drops->BasicRewardContents)
        add(content, BasicReward);
    for (const auto& content : drops->LotteryRewardContents)
        add(content, DropReward);
    add(drops->RankRewardContent, RankReward);
    for (const auto& content : drops->EventItemLotteryRewardContents)
        add(content, DropReward);
    PlaceItemIcons();
}

/// A single row stands in the middle and leaves room to the score, and few rewards are larger.
void PuzzleResultAnimation::PlaceItemIcons() const
{
    // Up to four icons are drawn at 5/4 of the size. The scale is multiplied and the labels below
    // are moved from where they are, so a second call would add to the first.
    if (itemIcons.size() < Columns)
        itemParent->SetScale(itemParent->Scale() * (1.0F * Columns / (Columns - 1)));
    // 0 to 5 icons make one row, 6 to 10 make two.
    const int rows = (std::max(static_cast<int>(itemIcons.size()), 1) - 1) / Columns + 1;
    const float spare = rows == 1 ? RoomForScore : 0;
    // For a single row the score goes down by 24, half of the room, and what is below it by the
    // full 48. With more rows nothing moves.
    Lower(scoreText->GetNode(), spare / 2);
    for (engine::Node* node : belowScore)
        Lower(*node, spare);
    // Divided by the scale, as the icons are placed in the parent's own units and not in those of
    // the scroll view.
    const float room = (itemScrollView->Size().y - spare) / itemParent->Scale().y;
    const float margin = rows == 1 ? (room - Cell.y) / 2 : Margin;
    // Two rows need 2 * 20 + 2 * 98 = 236 in height.
    itemParent->SetSizeDelta({Cell.x * Columns, 2 * margin + Cell.y * static_cast<float>(rows)});
    for (std::size_t i = 0; i < itemIcons.size(); ++i) {
        const auto place = static_cast<int>(i);
        // Each icon starts 40 to the left of its final place, which ShowItems reaches with its 58
        // instead of 18. Index 7 of ten icons is column 2 in row 1: x is 238 and y is -20 - 49 -
        // 98 = -167.
        itemIcons[i]->SetAnchoredPosition(
            {static_cast<float>(place % Columns) * Cell.x + 18,
             -margin - Cell.y / 2 - static_cast<float>(place / Columns) * Cell.y});
    }
}

Task<> PuzzleResultAnimation::ShowItems()
{
    for (std::size_t i = 0; i < itemIcons.size(); ++i) {
        engine::Node* icon = itemIcons[i];
        // Counted from 0, so the third row is the first to scroll: the parent moves by 20 + 98,
        // times its scale, which takes the first row out of view.
        const int row = static_cast<int>(i) / Columns;
        const int column = static_cast<int>(i) % Columns;
        engine::Tweens::Fade(icon->Get<engine::CanvasGroup>(), 1, IconSeconds);
        engine::Tweens::MoveX(icon, static_cast<float>(column) * Cell.x + 58, IconSeconds);
        // Two rows are seen; the last ones stay in view.
        if (row > 1 && column == 0)
            engine::Tweens::MoveY(itemParent,
                                  (Margin + static_cast<float>(row - 1) * Cell.y) * itemParent->Scale().y,
                                  itemAnimationIsSkipped ? 0 : IconSeconds);
        // A skip drops only this wait. The icons that are left start together and still take their
        // fade time.
        if (!itemAnimationIsSkipped)
            co_await engine::Delay(IconMs, DestroyToken());
    }
    // Means that the last icon has been started; its fade can still be running.
    itemAnimationIsFinished = true;
}

// The score

Task<> PuzzleResultAnimation::PlayCountUpAnimation()
{
    const int score = info->Score;
    if (score > 0)
        audio->PlaySE("local_se", "puzzle_result_score");
    // An equal score is no record. With an old record of 0 or more, a new one is above zero, so
    // the division below is sound.
    const bool isNewRecord = info->OldHighScore < score;
    float rest = CountUpAnimationDuration;
    if (isNewRecord) {
        // Up to the old record alone, then together.
        const float first = rest * static_cast<float>(info->OldHighScore) / static_cast<float>(score);
        // An old record of 600 and a score of 1000 give 0.6 seconds for the score alone and 0.4
        // for both labels, so the speed stays the same throughout. An old record of 0 takes no
        // time here.
        co_await CountScore(info->OldHighScore, first, false);
        rest -= first;
    }
    co_await CountScore(score, rest, isNewRecord);
    // Nobody keeps the score of the tutorial's play.
    if (isNewRecord && !isSecondTutorialPuzzle) {
        newRecordTag->SetActive(true);
        if (!itemAnimationIsSkipped)
            co_await engine::DelayFrames(RecordFrames, DestroyToken());
    }
    // OpenAchievements may take this back when there is nothing to open the scene with.
    hasRewardAchievement = CheckRewardAchievementExist();
    if (hasRewardAchievement)
        co_await OpenAchievements();
    // Doesn't wait for the achievements to be closed: OpenAchievements only hands over a callback
    // for that.
    countUpAnimationIsFinished = true;
}

Task<> PuzzleResultAnimation::CountScore(int to, float seconds, bool isRecord)
{
    if (!itemAnimationIsSkipped && seconds > 0) {
        const int from = shownScore;
        countTween = engine::Tweens::Progress(
            [this, from, to, isRecord](float part) {
                // In double, because a float holds whole numbers exactly only up to 16,777,216,
                // and larger differences would be rounded.
                ShowScore(from + static_cast<int>(static_cast<double>(to - from) * part), isRecord);
            },
            seconds);
        countTween.SetTarget(this);
        co_await countTween.Wait(DestroyToken());
    }
    // Sets the exact end, also when there was no tween because of a skip or a duration of zero.
    ShowScore(to, isRecord);
}

void PuzzleResultAnimation::ShowScore(int value, bool isRecord)
{
    // The next CountScore starts from here, which joins the two halves of a record count.
    shownScore = value;
    const std::string text = Util::GroupDigits(value);
    scoreText->SetText(text);
    if (!isRecord)
        return;
    highScoreText->SetText(text);
    highScoreText->SetStyle("Mint");
}

bool PuzzleResultAnimation::CheckRewardAchievementExist() const
{
    const auto& rewards = info->RewardAchievementInfo;
    // Rewards whose three lists are all empty count as none.
    return rewards && (!rewards->ScoreRewardContents.empty() || !rewards->ComboRewardContents.empty() ||
                       !rewards->AchievementExtraRewardContents.empty());
}

/// Once the leader has said what there is to say.
Task<> PuzzleResultAnimation::OpenAchievements()
{
    co_await engine::WaitUntil([this] { return puppetAnimationIsFinished || itemAnimationIsSkipped; },
                               engine::Within(LongestPuppetMs / 1000.0), DestroyToken());
    // ShowNextButton runs from the callback. Without the delegate no callback would come, so the
    // flag is cleared.
    if (info->OpenAchievementSceneAnimationAction)
        info->OpenAchievementSceneAnimationAction(Bind(this, [this] { ShowNextButton().Forget(); }));
    else
        hasRewardAchievement = false;
}

void PuzzleResultAnimation::SkipItemAnimation()
{
    // The flag is set only when skipping is allowed, so a tap that comes too early is not
    // remembered. Later taps do nothing.
    if (!itemAnimationIsAllowedToSkip || std::exchange(itemAnimationIsSkipped, true))
        return;
    resultAnimator->SetSpeed(SkippedSpeed);
    info->PuppetAnimationSkipAction();
    skipItemAnimationButton->GetNode().SetActive(false);
    // Comes after the flag: the coroutine that was waiting goes on from here and has to find the
    // skip set.
    countTween.Complete();
}

// The event

void PuzzleResultAnimation::ShowEventCounts(float part, float gainAlpha)
{
    const auto show = [&](engine::Label& label, std::uint32_t from, std::uint32_t to, std::string_view size) {
        std::string text = Util::GroupDigits(Between(from, to, part));
        // At zero the gain is left out altogether, not drawn transparent.
        if (gainAlpha > 0) {
            // Two hex digits and the closing zero. They follow the colour as its alpha: 0.5
            // becomes 127 and so 7F, 1 becomes FF.
            std::array<char, 3> alpha{};
            std::snprintf(alpha.data(), alpha.size(), "%02X", static_cast<unsigned>(gainAlpha * 255));
            text += "<color=#33FFCC" + std::string(alpha.data()) + "><size=" + std::string(size) + "> (+" +
                    Util::GroupDigits(std::max(from, to) - from) + ")</size></color>";
        }
        label.SetText(text);
    };
    show(*currentEventItemCountText, info->OldEventItemCount, info->NewEventItemCount, "60%");
    show(*currentEventStaminaText, info->OldEventStaminaCount, info->NewEventStaminaCount, "100%");
}

Task<> PuzzleResultAnimation::PlayEventRewardCountUpAnimation()
{
    const auto run = [this](std::function<void(float)> step) {
        // Read at the start of each run, so a skip during the first count also takes the time from
        // the second.
        countTween = engine::Tweens::Progress(std::move(step), eventAnimationIsSkipped ? 0 : EventSeconds);
        countTween.SetTarget(this).SetEase(engine::Ease::Linear);
        return countTween.Wait(DestroyToken());
    };
    {
        // Ends the sound when the block is left, also when the wait is cancelled. The block closes
        // before the gain fades in, so that part is silent.
        const engine::Finally silence([this] { audio->StopLoopingSE("adjust", 0); });
        audio->PlayLoopingSE("local_se", "adjust");
        co_await run([this](float part) { ShowEventCounts(part, 0); });
    }
    co_await run([this](float part) { ShowEventCounts(1, part); });
    ShowEventCounts(1, 1);

    animationPhase = AnimationPhase::EventAnimationIsFinished;
    skipEventAnimationButton->GetNode().SetActive(false);
    // After a skip the animator still runs at 100 times its speed, and the clip for the button
    // would be over at once.
    resultAnimator->SetSpeed(1);
    resultAnimator->Play("NextButton_EventResult", 4);
    if (!info->IsLoop())
        co_return;
    // On a token other than the screen's own, so that this automatic step can be called off by
    // itself.
    co_await engine::Delay(EventAutoMs, autoCts.Token());
    PlayPuzzleResultDrainAnimation();
}

void PuzzleResultAnimation::SkipEventAnimation()
{
    if (std::exchange(eventAnimationIsSkipped, true))
        return;
    resultAnimator->SetSpeed(SkippedSpeed);
    skipEventAnimationButton->GetNode().SetActive(false);
    countTween.Complete();
}

// Who has grown

Task<> PuzzleResultAnimation::StartCardExpIncreaseAnimation()
{
    co_await engine::Delay(CardExpMs, DestroyToken());
    co_await PlayCardExp();
    // Set before the rank starts, since SkipExpAnimation decides by it which of the two counts a
    // tap ends.
    cardExpAnimationIsFinished = true;
    resultAnimator->SetSpeed(1);
    co_await AddExp();
    PlayRankUpAnimation();
}

Task<> PuzzleResultAnimation::PlayCardExp()
{
    for (PuzzleResultCard* card : resultCards) {
        // The cards count side by side. None is awaited here; their flags tell when they are done,
        // and a place without a card has its flag set from the start.
        if (!card->expAnimationIsFinished)
            card->AddExp().Forget();
    }
    const auto isOver = [this] {
        return std::ranges::all_of(resultCards,
                                   [](const auto& card) { return card->expAnimationIsFinished; });
    };
    // When nothing is left to count, the looping sound isn't started.
    if (isOver())
        co_return;
    const engine::Finally silence([this] { audio->StopLoopingSE("puzzle_result_card_exp", FadeSeconds); });
    audio->PlayLoopingSE("local_se", "puzzle_result_card_exp");
    co_await engine::WaitUntil(isOver, DestroyToken());
}

void PuzzleResultAnimation::ShowRank(std::uint32_t exp)
{
    rankText->SetText("<size=23>Lv.</size>" + std::to_string(paramUtil->CalRank(exp)));
    // Has to come before ShowRankExp, which draws against these bounds.
    nextRankData = paramUtil->CalNextRankData(exp);
    ShowRankExp(exp);
}

void PuzzleResultAnimation::ShowRankExp(std::uint32_t exp)
{
    const auto [start, next] = nextRankData;
    const float part =
        next > start ? static_cast<float>(exp - start) / static_cast<float>(next - start) : 1.0F;
    // Never narrower than it is high, so that a gauge at zero still shows its round ends.
    rankGaugeRect->SetSizeDelta(
        {std::clamp(FullRankGauge.x * part, FullRankGauge.y, FullRankGauge.x), FullRankGauge.y});
    // An exp at or beyond the bound shows 0 and doesn't wrap.
    expToNextText->SetText(Util::GroupDigits(std::max(next, exp) - exp));
}

/// Rank by rank. There is no next one for the highest.
Task<> PuzzleResultAnimation::AddExp()
{
    const std::uint32_t newExp = info->NewRankExp;
    while (shownRankExp < newExp && shownRankExp < nextRankData.second) {
        // From 950 to 2300 with bounds at 1000 and 2200, the steps end at 1000, 2200 and 2300. The
        // first two are rank ups, and the third breaks the loop.
        const bool isRankUp = newExp >= nextRankData.second;
        co_await CountRankExp(std::min(newExp, nextRankData.second));
        if (!isRankUp)
            break;
        if (!rankExpAnimationIsSkipped)
            audio->PlaySE("local_se", "puzzle_result_user_lvup");
        // Brings the new bounds. With the old ones shownRankExp would equal the next bound, and
        // the loop would end too early.
        ShowRank(shownRankExp);
    }
}

Task<> PuzzleResultAnimation::CountRankExp(std::uint32_t to)
{
    if (!rankExpAnimationIsSkipped) {
        audio->PlaySE("local_se", "puzzle_result_user_exp");
        const std::uint32_t from = shownRankExp;
        countTween = engine::Tweens::Progress(
            [this, from, to](float part) { ShowRankExp(Between(from, to, part)); }, RankSeconds);
        countTween.SetTarget(this).SetEase(engine::Ease::Linear);
        co_await countTween.Wait(DestroyToken());
    }
    shownRankExp = to;
    ShowRankExp(to);
}

void PuzzleResultAnimation::SkipExpAnimation()
{
    // One tap ends one part. The first ends the cards while they count; a later one, or the first
    // after they are done, ends the rank. Once both flags are set, a tap does nothing.
    if (!cardExpAnimationIsFinished && !cardExpAnimationIsSkipped) {
        cardExpAnimationIsSkipped = true;
        resultAnimator->SetSpeed(SkippedSpeed);
        for (PuzzleResultCard* card : resultCards)
            card->SkipExpAnimation();
    } else if (!rankUpAnimationIsFinished && !std::exchange(rankExpAnimationIsSkipped, true)) {
        resultAnimator->SetSpeed(SkippedSpeed);
        countTween.Complete();
    }
}

void PuzzleResultAnimation::PlayRankUpAnimation()
{
    resultUtil->LoadResultProcess({ResultSceneType::RankUp, ResultSceneType::ReceiveRankRewardOfMaxAtWeek},
                                  info->IsLoop(), Bind(this, [this] {
                                      // Returns at its first wait, so the buttons appear while the
                                      // loop's delay is still running.
                                      ContinueLoop().Forget();
                                      rankUpAnimationIsFinished = true;
                                      skipExpAnimationButton->GetNode().SetActive(false);
                                      resultAnimator->SetSpeed(1);
                                      resultAnimator->Play("CardResultButtonAnimation");
                                  }));
}

/// The next play, or the reason why there is none.
Task<> PuzzleResultAnimation::ContinueLoop()
{
    if (!info->IsLoop())
        co_return;
    // Settled before the delay, and passed on even when the loop goes on, as NotFinished.
    const LoopFinishType loopFinishType = CheckLoopWillBeForcedToFinish();
    co_await engine::Delay(LoopMs, autoCts.Token());
    info->FinishLoopAction(loopFinishType);
    // Asked again, because the loop may have been ended during the delay or by FinishLoopAction.
    if (info->IsLoop())
        info->PlayAgainAction();
}

LoopFinishType PuzzleResultAnimation::CheckLoopWillBeForcedToFinish() const
{
    // A changed date goes before missing stamina when both are true.
    if (info->CheckDateIsChangedFunc())
        return LoopFinishType::DateChanged;
    return info->CheckStaminaIsEnoughFunc() ? LoopFinishType::NotFinished : LoopFinishType::NoStamina;
}

} // namespace k7n::Puzzle
