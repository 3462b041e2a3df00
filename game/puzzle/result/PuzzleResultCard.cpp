/*
 * Shows a team card with its values from before the play, then counts its experience up to the new
 * total, one level at a time. Initialize sets both totals, AddExp runs the loop, and CountTo moves
 * shownExp from one bound to the next by a tween. The bounds in cardNextLvData steer the gauge as
 * well as the loop, so ShowLevel has to renew them after each level. A skip doesn't cancel the
 * coroutine: it sets a flag and completes the tween, and the remaining levels pass without a wait.
 */
#include "game/puzzle/result/PuzzleResultCard.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleResultCard, engine::Component, levelText, incrementalExpText, expToNextLevelText,
                   expToNextLevelCaption, totalNiceText, incrementalNiceText, cardImage, gaugeRect,
                   levelUpAnimation)

namespace {

constexpr engine::Vec2 FullGauge{243, 26};
// For one step up to a bound, not for the whole count: a card that passes two levels and stops in
// the third takes 1.5 seconds.
constexpr float CountSeconds = 0.5F;
constexpr int TextIdExpToNextLevel = 20200022;

} // namespace

std::string Gained(std::int64_t amount)
{
    return amount > 0 ? "(+" + Util::GroupDigits(amount) + ")" : "";
}

void PuzzleResultCard::Initialize(const CharacterCardInfo& oldCardInfo, const CharacterCardInfo& newCardInfo,
                                  std::uint32_t oldNiceCount, std::uint32_t newNiceCount)
{
    expAnimationIsFinished = false;
    characterCardId = oldCardInfo.CharacterCardId;
    limitBreakCount = oldCardInfo.LimitBreakCount;
    picture.Show(cardImage, PuzzleUtil::GetResultCardIconName(characterCardId));

    shownExp = oldCardInfo.CardLevelTotalExp;
    // Never below the old total, so that the unsigned differences taken from it can't wrap.
    newExp = std::max(newCardInfo.CardLevelTotalExp, shownExp);
    ShowLevel();
    incrementalExpText->SetText(Gained(newExp - shownExp));
    totalNiceText->SetText(Util::GroupDigits(newNiceCount));
    // Capped for the same reason: 7 before and 5 now give 0 and an empty text, not a huge gain.
    incrementalNiceText->SetText(Gained(newNiceCount - std::min(oldNiceCount, newNiceCount)));
}

bool PuzzleResultCard::HasNextLevel() const
{
    // The second test also keeps ShowExp from dividing by zero when both bounds are equal.
    return cardNextLvData.second != ICardUtil::NoNextLevel && cardNextLvData.first < cardNextLvData.second;
}

void PuzzleResultCard::ShowLevel()
{
    shownLevel = cardUtil->CalCardLv(characterCardId, shownExp, limitBreakCount);
    cardNextLvData = cardUtil->CalCardNextLvData(characterCardId, shownExp, limitBreakCount);
    levelText->SetText("<size=24>Lv.</size>" + Util::GroupDigits(shownLevel));
    expToNextLevelCaption->SetActive(HasNextLevel());
    ShowExp(shownExp);
}

void PuzzleResultCard::ShowExp(std::uint32_t exp)
{
    float part = 1;
    if (HasNextLevel()) {
        const auto [start, end] = cardNextLvData;
        // With bounds of 100 and 300, an exp of 150 fills a quarter of the gauge and leaves 150 to
        // go.
        part = static_cast<float>(exp - start) / static_cast<float>(end - start);
        expToNextLevelText->SetText(Util::GroupDigits(end - exp));
    } else {
        textUtil->SetLabelText(expToNextLevelText, TextIdExpToNextLevel);
    }
    // Round at its ends, a new level's gauge is seen, too.
    gaugeRect->SetSizeDelta({std::clamp(FullGauge.x * part, FullGauge.y, FullGauge.x), FullGauge.y});
}

Task<> PuzzleResultCard::AddExp()
{
    while (shownExp < newExp && HasNextLevel()) {
        // Reaching the bound exactly is a level up. From 80 to 250 with bounds at 100 and 300, the
        // first round ends at 100 and the second at 250, where the loop breaks.
        const bool isLevelUp = newExp >= cardNextLvData.second;
        co_await CountTo(std::min(newExp, cardNextLvData.second));
        if (!isLevelUp)
            break;
        if (!isSkipped)
            PlayLevelUpAnimation();
        // Fetches the next bounds. With the old ones, a total beyond them would make the loop
        // count to the same bound for ever.
        ShowLevel();
    }
    expAnimationIsFinished = true;
}

Task<> PuzzleResultCard::CountTo(std::uint32_t exp)
{
    const std::uint32_t from = shownExp;
    if (!isSkipped) {
        tweener = engine::Tweens::Progress(
            [this, from, exp](float part) {
                ShowExp(from + static_cast<std::uint32_t>(part * static_cast<float>(exp - from)));
            },
            CountSeconds);
        tweener.SetTarget(this).SetEase(engine::Ease::Linear);
        co_await tweener.Wait(DestroyToken());
    }
    // Set after a skip, too, since the loop in AddExp moves on only by this value.
    shownExp = exp;
    ShowExp(exp);
}

void PuzzleResultCard::SkipExpAnimation()
{
    if (expAnimationIsFinished || std::exchange(isSkipped, true))
        return;
    // AddExp plays nothing once isSkipped is set, so the level up is played here, once for however
    // many levels are left.
    if (HasNextLevel() && newExp >= cardNextLvData.second)
        PlayLevelUpAnimation();
    tweener.Complete();
}

void PuzzleResultCard::PlayLevelUpAnimation()
{
    levelText->SetStyle("Mint");
    levelUpAnimation->Play();
    audio->PlaySE("local_se", "puzzle_result_card_lvup");
}

} // namespace k7n::Puzzle
