/*
 * Leads through the result of a play as a chain of animator states on several layers. Initialize
 * fills in the texts and images, binds this class's operations to the calls of the animation and
 * then starts it; from there the calls, the buttons and, in a loop, a timed delay start the next
 * states. They share animationPhase, which keeps a step from running too early or twice. Some
 * tasks run side by side and meet through flags: one sets a flag when it is done, and another
 * waits for it before it goes on.
 */
#include "game/puzzle/result/PuzzleResultAnimation.h"

#include "client/frame/UtilText.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/ui/GradientImages.h"
#include "client/ui/Sound.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/math/Random.h"
#include "engine/text/Label.h"
#include "game/puzzle/menu/PuzzleLoopResultItemContent.h"
#include "game/puzzle/result/PuzzleResultCard.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/PuzzleRewards.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <array>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleResultAnimation, engine::Component, resultAnimator, characterColorImages,
                   puppetAnimationParent_in, puppetAnimationParent, movieTransform, rankLetter, rankLetters,
                   musicTitle, musicTitleText, musicSideText, musicSideLabelGradientImage, scoreText,
                   highScoreText, maxComboText, newRecordTag, totalCoinText, earnedCoinText,
                   itemContentPrefab, itemParent, itemScrollView, belowScore, levelBoostIcon, itemBoostIcon,
                   coinBoostIcon, staminaBoostIcon, staminaBoostText, eventItemIconImage,
                   eventStaminaIconImage, currentEventItemCountText, currentEventStaminaText,
                   totalEventItemCountText, nextEventStoryText, nextEventStoryGauge, eventBonusText,
                   eventRankText, eventRankBonusText, eventStaminaBoostIcon, eventStaminaBoostText,
                   totalEventStamina, eventResultRankBaseGradientImage, festiveParts, gloriousParts,
                   quietParts, members, resultCards, rankText, expToNextText, rankGaugeRect, nextButton,
                   rewardButton, eventNextButton, playAgainButton, okButton, skipItemAnimationButton,
                   skipEventAnimationButton, skipExpAnimationButton)

namespace {

// The animation's layers.
constexpr int MainLayer = 0;
constexpr int RankLayer = 1;
constexpr int InfoLayer = 2;
constexpr int PuppetLayer = 3;
constexpr int EventLayer = 4;

// How long a loop shows the next button before it goes on by itself.
constexpr int AutoMs = 1000;
/// A film that takes longer to come is left out.
constexpr int MovieMs = 2000;
constexpr float MusicTitleOutX = -596;

struct RankLook
{
    std::string_view name;
    GradientType gradient;
};
// The name is both the text of the event's rank and the name of the film that PrepareMovie asks
// for, so a change to one changes the other. The default covers E and also values outside the
// enum, so callers needn't clamp first.
constexpr RankLook LookOf(PuzzleScoreRank rank)
{
    using enum PuzzleScoreRank;
    switch (rank) {
    case SS:
        return {"SS", GradientType::ScoreSS};
    case S:
        return {"S", GradientType::ScoreS};
    case A:
        return {"A", GradientType::ScoreA};
    case B:
        return {"B", GradientType::ScoreB};
    case C:
        return {"C", GradientType::ScoreC};
    case D:
        return {"D", GradientType::ScoreD};
    default:
        return {"E", GradientType::ScoreE};
    }
}

void Paint(SimpleGradientImage& image, GradientType gradient)
{
    image.gradientType = gradient;
    image.ForceValidate();
}

void Show(MainButton& button, bool isShown)
{
    button.GetNode().SetActive(isShown);
}

} // namespace

void PuzzleResultAnimation::Initialize(Own<PuzzleResultAnimationInfo> resultAnimationInfo)
{
    // Everything below reads info, so it is taken over first.
    info = std::move(resultAnimationInfo);
    isSecondTutorialPuzzle = !tutorialUtil->HasSecondPuzzleTutorialClear();
    // Each image keeps its own alpha and takes only the colour from the character.
    for (engine::Graphic* image : characterColorImages)
        image->SetColor(info->CharacterColor.WithAlpha(image->GetColor().a));
    // The handlers are bound before Play at the end, so that a call marked at the very start of
    // the animation already finds its operation.
    BindAnimation();
    BindButtons();
    ShowPlay();
    ShowTeam();
    ShowBoosts();
    ShowEvent();
    SetItemIcons();
    const auto& before = info->OldCharacterCardInfos;
    // Contents without a card are hidden: with five contents and three cards, the last two. The
    // new cards and both lists of nice counts must be at least as long as the shown part of the
    // old cards, or at() throws.
    for (std::size_t i = 0; i < resultCards.size(); ++i) {
        resultCards[i]->GetNode().SetActive(i < before.size());
        if (i < before.size())
            resultCards[i]->Initialize(*before[i], *info->NewCharacterCardInfos.at(i),
                                       info->OldNiceCounts.at(i), info->NewNiceCounts.at(i));
    }
    shownRankExp = info->OldRankExp;
    ShowRank(shownRankExp);

    audio->PlaySE("local_se", "puzzle_result_start");
    // Started before the animation, so that the film loads while the first states play.
    // PlayRankTextAnimation waits for it later.
    PrepareMovie().Forget();
    if (info->IsLoop())
        CheckLoopIsContinuing().Forget();
    resultAnimator->Play();
}

void PuzzleResultAnimation::BindAnimation()
{
    // Binds one named call to an operation, which may be a member function or a lambda that takes
    // this object; std::invoke handles both.
    const auto on = [this](std::string_view call, auto operation) {
        resultAnimator->On(
            call, Bind(this, [this, operation] {
                // An operation that returns nothing is simply run. One that returns a task is
                // started and not waited for, so the animation goes on meanwhile.
                if constexpr (std::is_void_v<std::invoke_result_t<decltype(operation), decltype(this)>>)
                    std::invoke(operation, this);
                else
                    std::invoke(operation, this).Forget();
            }));
    };
    using Self = PuzzleResultAnimation;
    // The names are plain strings that must match the marks in the animation exactly; the compiler
    // can't check them.
    on("PlayPuppetAnimation", &Self::PlayPuppetAnimation);
    on("PlayPuppetOutAnimation", &Self::PlayPuppetOutAnimation);
    on("PlayRankTextAnimation", &Self::PlayRankTextAnimation);
    on("PlayRankTextDrainAnimation", &Self::PlayRankTextDrainAnimation);
    on("PlayMusicTitleAnimation", &Self::PlayMusicTitleAnimation);
    on("PlayPuzzleResultRightInfoAnimation", &Self::PlayPuzzleResultRightInfoAnimation);
    on("PlayPuzzleResultRightInfoDrainAnimation", &Self::PlayPuzzleResultRightInfoDrainAnimation);
    on("OnEndPuzzleResultRightInfoAnimation", &Self::OnEndPuzzleResultRightInfoAnimation);
    // Items and numbers run side by side. OnEndPuzzleResultRightInfoAnimation waits until both are
    // finished.
    on("PlayItemAnimation", [](Self* self) {
        self->ShowItems().Forget();
        self->PlayCountUpAnimation().Forget();
    });
    on("PlayPuzzleResultEventRewardAnimation", &Self::PlayPuzzleResultEventRewardAnimation);
    on("PlayEventRewardCountUpAnimation", &Self::PlayEventRewardCountUpAnimation);
    on("StartCardExpIncreaseAnimation", &Self::StartCardExpIncreaseAnimation);
    // The animation passes a number: 0 turns the buttons off, anything else turns them on.
    resultAnimator->OnValue("SetButtonsEnabled",
                            Bind(this, [this](float value) { SetButtonsEnabled(value != 0); }));
}

void PuzzleResultAnimation::BindButtons()
{
    // In a loop a tap does nothing, as ShowNextButton goes on after its delay. Once the loop is
    // off, IsLoop is false and the same button works again.
    nextButton->OnClick.Set(Bind(this, [this] {
        if (!info->IsLoop())
            PlaySecondPhaseAnimation();
    }));
    // Taps while the event still counts are ignored, as the phase isn't EventAnimationIsFinished
    // yet.
    eventNextButton->OnClick.Set(Bind(this, [this] {
        if (animationPhase == AnimationPhase::EventAnimationIsFinished)
            PlayPuzzleResultDrainAnimation();
    }));
    rewardButton->OnClick.Set(info->OpenAchievementSceneAction);
    playAgainButton->OnClick.Set(Bind(this, &PuzzleResultAnimation::OnClickPlayAgainButton));
    okButton->OnClick.Set(Bind(this, &PuzzleResultAnimation::OnClickLastOkButton));
    skipItemAnimationButton->OnClick.Set(Bind(this, &PuzzleResultAnimation::SkipItemAnimation));
    skipEventAnimationButton->OnClick.Set(Bind(this, &PuzzleResultAnimation::SkipEventAnimation));
    skipExpAnimationButton->OnClick.Set(Bind(this, &PuzzleResultAnimation::SkipExpAnimation));
    // The player's way back to a coin stage leads over the map.
    Show(*playAgainButton, !info->IsCoinStage);
}

// What it shows

void PuzzleResultAnimation::ShowPlay()
{
    // A rank outside the range takes the nearest end. The sprites run from E to SS, so the minus
    // one needs E to have the value 1, which gives index 0.
    const auto rank = std::clamp(info->Rank, PuzzleScoreRank::E, PuzzleScoreRank::SS);
    rankLetter->SetSprite(rankLetters.at(static_cast<std::size_t>(rank) - 1));
    // This is the high score from before this play, which is why the record tag starts hidden.
    highScoreText->SetText(Util::GroupDigits(info->OldHighScore));
    maxComboText->SetText(std::to_string(info->Combo));
    totalCoinText->SetText(Util::GroupDigits(info->TotalCoin));
    earnedCoinText->SetText(Gained(info->EarnedCoin));
    newRecordTag->SetActive(false);
    musicTitleText->SetText(info->MusicTitle);
    musicSideText->SetText(info->MusicSide);
    musicTitle->SetActive(!info->MusicTitle.empty());
    if (info->IsCoinStage)
        Paint(*musicSideLabelGradientImage, GradientType::CoinStage);
}

/// They are glad with the leader, or have a kind word for him.
void PuzzleResultAnimation::ShowTeam()
{
    // C is the lowest rank that counts as good. SS is good too, so it shows the festive and the
    // glorious parts together.
    const bool isGood = info->Rank >= PuzzleScoreRank::C;
    // Mixing the three moods gives up to three members different ones; a fourth takes the first
    // again, as 3 % 3 is 0. With a poor rank all three entries are the same, so everyone comforts.
    std::array<std::string, 3> moods{"cheer_", "leap_", "marvel_"};
    if (isGood)
        engine::Random::Common().Mix(moods);
    else
        moods.fill("comfort_");
    for (engine::Node* part : festiveParts)
        part->SetActive(isGood);
    for (engine::Node* part : quietParts)
        part->SetActive(!isGood);
    for (engine::Node* part : gloriousParts)
        part->SetActive(info->Rank == PuzzleScoreRank::SS);
    const auto& cards = info->OldCharacterCardInfos;
    for (std::size_t i = 0; i < members.size(); ++i) {
        // Card 0 is the leader, who isn't among the members, so member i shows card i + 1. With
        // three cards, members 0 and 1 have one and the others get null.
        const MstCharacterCard* card =
            i + 1 < cards.size()
                ? table->MstCharacterCardTable->TryFindByCharacterCardId(cards[i + 1]->CharacterCardId)
                : nullptr;
        // The path joins mood and character: "leap_" and character 12 give "characters/leap_12".
        if (card)
            members[i]->SetSprite(
                engine::Sprite::TryLoad("characters/" + moods.at(i % moods.size()) +
                                        std::to_string(static_cast<int>(card->CharacterId))));
        // A member is also hidden when there is a card but no picture for it, rather than leaving
        // an empty image.
        members[i]->GetNode().SetActive(card && members[i]->GetSprite());
    }
}

void PuzzleResultAnimation::ShowBoosts()
{
    levelBoostIcon->SetActive(info->LevelIsBoosted);
    itemBoostIcon->SetActive(info->ItemIsBoosted);
    coinBoostIcon->SetActive(info->CoinIsBoosted);
    // A count of 1 is an ordinary play, so the icon appears from 2 on.
    staminaBoostIcon->SetActive(info->BoostStaminaCount > 1);
    staminaBoostText->SetText("×" + std::to_string(info->BoostStaminaCount));
}

void PuzzleResultAnimation::ShowEvent()
{
    const RankLook look = LookOf(info->Rank);
    ShowEventCounts(0, 0);
    totalEventItemCountText->SetText(Util::GroupDigits(info->EventItemTotalCount));
    // Zero or less means that nothing is missing for a next story.
    const int missing = std::max(info->ItemCountForNextEventStory, 0);
    nextEventStoryText->SetText(Util::GroupDigits(missing));
    const auto total = static_cast<float>(info->EventItemTotalCount);
    // With 300 items and 100 missing the gauge is 300 / 400 = 0.75 full. With none missing it is
    // full, and this branch also avoids dividing 0 by 0 when there are no items at all.
    const float part = missing > 0 ? total / (total + static_cast<float>(missing)) : 1;
    // The present width is taken as the full one and then overwritten, so this may run just once:
    // a second run would shrink the gauge again. For a gauge of 400 by 20, a part of 0.75 gives
    // 300 and a part of 0 still gives 20.
    const engine::Vec2 fullGauge = nextEventStoryGauge->Size();
    nextEventStoryGauge->SetWidth(std::max(fullGauge.x * part, fullGauge.y)); // Round at its ends.
    eventBonusText->SetText("+" + std::to_string(info->EventBonus) + "%");
    eventRankText->SetText(look.name);
    Paint(*eventResultRankBaseGradientImage, look.gradient);
    eventRankBonusText->SetText(Util::GroupDigits(EventRankBonus()));
    eventStaminaBoostIcon->SetActive(info->BoostStaminaCount > 1);
    eventStaminaBoostText->SetText("×" + std::to_string(info->BoostStaminaCount));
    totalEventStamina->SetActive(info->NewEventStaminaCount > info->OldEventStaminaCount);
    // Without a sprite of its own the event keeps the picture that is already in place.
    if (info->EventItemSprite)
        eventItemIconImage->SetSprite(info->EventItemSprite);
    if (info->EventStaminaSprite)
        eventStaminaIconImage->SetSprite(info->EventStaminaSprite);
}

std::uint32_t PuzzleResultAnimation::EventRankBonus() const
{
    const MstPuzzleStage* stage = info->MstPuzzleStage;
    // Without a stage or a row of rates there is no bonus. The return below also protects the
    // later use of stage, as rates can be set only if stage is.
    const MstPuzzleRewardRate* rates = stage ? table->MstPuzzleRewardRateTable->TryFindByPuzzleRewardRateId(
                                                   stage->ClearRewardEventItemRewardRateId)
                                             : nullptr;
    if (!rates)
        return 0;
    using enum PuzzleScoreRank;
    const std::uint32_t rate = info->Rank == SS  ? rates->RankSS
                               : info->Rank == S ? rates->RankS
                               : info->Rank == A ? rates->RankA
                               : info->Rank == B ? rates->RankB
                               : info->Rank == C ? rates->RankC
                               : info->Rank == D ? rates->RankD
                                                 : rates->RankE;
    // The rate is a percentage of the stage's event items: 150 with 20 items gives 30. Multiplying
    // first keeps the precision, and the rest is dropped: 125 with 3 items is 375 / 100, so 3.
    return rate * stage->ClearRewardEventItem / 100;
}

/// What an event gives isn't shown to new players yet.
bool PuzzleResultAnimation::HasEventPhase() const
{
    return info->IsEventPuzzle && !isSecondTutorialPuzzle;
}

// The rank

Task<> PuzzleResultAnimation::PrepareMovie()
{
    MoviePlayerToCreate film{.MoviesToPlay = {MovieToPlay(LookOf(info->Rank).name)}};
    film.MiddlewareSettings.IsAdditiveMode = true;
    try {
        moviePlayer =
            co_await movieManager->PrepareMovie(std::move(film), movieTransform, DestroyToken(), {});
    } catch (const std::exception& e) {
        // If the component is being destroyed, the task ends here. Other errors only cost the
        // film: they are logged, and moviePlayer stays null.
        DestroyToken().ThrowIfCancellationRequested();
        engine::LogWarning(std::string("there is no film for the rank: ") + e.what());
    }
    // Set after a failure too, or the rank text would wait its full time for a film that can't
    // come.
    isMoviePrepared = true;
}

void PuzzleResultAnimation::PlayPuppetAnimation()
{
    info->PuppetAnimationAction(puppetAnimationParent_in,
                                Bind(this, [this] { puppetAnimationIsFinished = true; }));
    resultAnimator->Play("Puppetin", PuppetLayer);
}

void PuzzleResultAnimation::PlayPuppetOutAnimation()
{
    resultAnimator->Play("Puppetout", PuppetLayer);
    info->PuppetParentChangeAction(puppetAnimationParent);
}

Task<> PuzzleResultAnimation::PlayRankTextAnimation()
{
    // Waits at most 2000 / 1000.0 = 2 seconds. The rank text then appears with or without a film.
    co_await engine::WaitUntil([this] { return isMoviePrepared; }, engine::Within(MovieMs / 1000.0),
                               DestroyToken());
    // The player is null when the preparation failed or hasn't finished in time.
    if (moviePlayer && moviePlayer->GetStatus() != engine::MovieStatus::Error)
        movieManager->PlayMovie(moviePlayer).Forget();
    resultAnimator->Play("RankTextAnimation", RankLayer);
    audio->PlaySE("local_se", "puzzle_result_rank");
}

void PuzzleResultAnimation::PlayMusicTitleAnimation()
{
    engine::Tweens::Fade(musicTitle->Get<engine::CanvasGroup>(), 1, 0.4F);
}

void PuzzleResultAnimation::PlayRankTextDrainAnimation()
{
    resultAnimator->Play("RankTextDrain", RankLayer);
    engine::Tweens::Fade(musicTitle->Get<engine::CanvasGroup>(), 0, 0.5F);
    engine::Tweens::MoveX(musicTitle, MusicTitleOutX, 0.5F);
}

void PuzzleResultAnimation::PlayPuzzleResultRightInfoAnimation()
{
    itemAnimationIsAllowedToSkip = true;
    // These are the same four conditions that ShowBoosts uses for its icons. Keep them together,
    // so that the state with boosts plays whenever an icon is on.
    const bool isBoosted =
        info->BoostStaminaCount > 1 || info->LevelIsBoosted || info->ItemIsBoosted || info->CoinIsBoosted;
    // Two suffixes make four state names, which must exist on this layer. No items but a boost,
    // for example, plays "PuzzleResultRightInfoAnimation_noItem_Boost".
    resultAnimator->Play(std::string("PuzzleResultRightInfoAnimation") +
                             (itemIcons.empty() ? "_noItem" : "") + (isBoosted ? "_Boost" : ""),
                         InfoLayer);
}

Task<> PuzzleResultAnimation::OnEndPuzzleResultRightInfoAnimation()
{
    // The state can end before the numbers and items do, so both have to report first.
    co_await engine::WaitUntil([this] { return countUpAnimationIsFinished && itemAnimationIsFinished; },
                               DestroyToken());
    // Must be set before the next button or the loop goes on, because PlaySecondPhaseAnimation
    // does nothing in any other phase.
    animationPhase = AnimationPhase::RankAnimationIsFinished;
    // This button fills the screen and would otherwise catch the taps meant for the next one.
    Show(*skipItemAnimationButton, false);
    resultAnimator->SetSpeed(1);
    // Achievements are shown first.
    if (!hasRewardAchievement)
        co_await ShowNextButton();
}

Task<> PuzzleResultAnimation::ShowNextButton()
{
    resultAnimator->Play("NextButton", InfoLayer);
    if (!info->IsLoop())
        co_return;
    // The delay hangs on autoCts, which is cancelled when the loop is turned off or the component
    // is destroyed. After that, the player's tap on the next button leads on instead.
    co_await engine::Delay(AutoMs, autoCts.Token());
    PlaySecondPhaseAnimation();
}

// The event, the cards

void PuzzleResultAnimation::PlaySecondPhaseAnimation()
{
    // The button and the loop both come here. The first to arrive moves the phase on, so a second
    // tap or a late call has no effect.
    if (animationPhase != AnimationPhase::RankAnimationIsFinished)
        return;
    if (!HasEventPhase())
        return PlayPuzzleResultDrainAnimation();
    animationPhase = AnimationPhase::EventAnimation;
    resultAnimator->Play(
        itemIcons.empty() ? "PuzzleResultRightInfoDrain_noItem" : "PuzzleResultRightInfoDrain", InfoLayer);
}

void PuzzleResultAnimation::PlayPuzzleResultEventRewardAnimation()
{
    // The drain of the right side also plays when there is no event to show. The phase is
    // CardAnimation by then, so a call from that way doesn't bring up the event.
    if (animationPhase != AnimationPhase::EventAnimation)
        return;
    Show(*skipEventAnimationButton, true);
    resultAnimator->Play("PuzzleResultEventResultAnimation", EventLayer);
}

void PuzzleResultAnimation::PlayPuzzleResultDrainAnimation()
{
    // Reached from the second phase and from the event's next button; the check keeps the drain,
    // its sound and the tutorial from starting twice.
    if (animationPhase == AnimationPhase::CardAnimation)
        return;
    animationPhase = AnimationPhase::CardAnimation;
    Show(*skipExpAnimationButton, true);
    resultAnimator->Play("PuzzleResultDrain", MainLayer);
    audio->PlaySE("local_se", "puzzle_result_next");
    if (!info->IsDebug)
        SetGuidedTutorial().Forget();
}

void PuzzleResultAnimation::PlayPuzzleResultRightInfoDrainAnimation()
{
    // Clears away what is still on the screen. With an event, PlaySecondPhaseAnimation has already
    // drained the right side, so the event's result goes now.
    if (HasEventPhase())
        resultAnimator->Play("PuzzleResultEventResultDrain", EventLayer);
    else
        resultAnimator->Play(itemIcons.empty() ? "PuzzleResultRightInfoDrain_noItem"
                                               : "PuzzleResultRightInfoDrain",
                             InfoLayer);
}

Task<> PuzzleResultAnimation::SetGuidedTutorial()
{
    // The main layer was set to its drain just before this task started, so the tutorial comes
    // when that state has ended.
    co_await engine::WaitUntil([this] { return resultAnimator->Current(MainLayer).HasEnded(); },
                               DestroyToken());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::PuzzleResult, &GetNode());
}

void PuzzleResultAnimation::SetButtonsEnabled(bool enabled)
{
    // The other buttons, such as those for skipping and playing again, aren't touched by the
    // animation's value.
    for (MainButton* button : {nextButton.Get(), rewardButton.Get(), okButton.Get()})
        button->SetEnabled(enabled);
}

/// Once the loop is off, nothing goes on by itself any more.
Task<> PuzzleResultAnimation::CheckLoopIsContinuing()
{
    co_await engine::WaitUntil([this] { return !info->IsLoop(); }, DestroyToken());
    autoCts.Cancel();
}

void PuzzleResultAnimation::OnClickPlayAgainButton()
{
    // While the cards and the rank still grow, a tap only skips to the end; a later one asks to
    // play again. After OK it does nothing.
    if (!rankUpAnimationIsFinished)
        SkipExpAnimation();
    else if (!lastOkButotonIsClicked && !info->IsLoop())
        info->CheckPlayAgainAction();
}

void PuzzleResultAnimation::OnClickLastOkButton()
{
    // As with playing again, the first tap may only skip.
    if (!rankUpAnimationIsFinished)
        SkipExpAnimation();
    else if (!info->IsLoop() && !std::exchange(lastOkButotonIsClicked, true))
        info->OkButtonAction();
}

} // namespace k7n::Puzzle
