/*
 * Fills one place of the team: a card, its story level gauge, its lights and a small animated
 * figure. Initialize has to come first, since it stores the gauge width and the layout that the
 * other methods go by. After that cardId decides what is shown, and the experience and counts are
 * read from the user data at the moment of each call. Two things outlive the calls that start
 * them: the making of a figure, watched by a token from generating, and the run of the gauge, kept
 * in gauge so that a newer display can stop it.
 */
#include "game/spinlobby/SpinCharaPanel.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/GradientImages.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/spinlobby/SpinTeam.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinCharaPanel, engine::Component, cardContent, storyLvText, storyExpFillArea,
                   remainingText, miniCharaParent, organizeCharaArea, maxExpLabel, remainingExpArea, lights,
                   charaAreaButton, costumeButton, notOrganizeCharaArea, niceCountText, frameGradient,
                   baseGradient, staffShadow, levelUpPopAnimator, levelUpFrameAnimator)

namespace {

constexpr int StoryLevelText = 40000029;
constexpr engine::Vec2 FeetBelowHolder{0, -200};
constexpr float MiniCharaScale = 0.08F;

} // namespace

void SpinCharaPanel::Initialize(Own<SpinCardData> card, SpinLayout panelLayout,
                                const std::vector<CardAction>& onClickCardContent,
                                Delegate<void(CharacterCardId)> onClickCostumeButton)
{
    // The full width is read before ShowData, which already sets the gauge and so changes this
    // very width.
    maxStoryExpWidth = storyExpFillArea->Size().x;
    // ShowData chooses the areas to switch by the layout, so it is stored first.
    layout = panelLayout;
    ShowData(card->CharacterCardId);
    SetMiniChara(card->CostumeId);
    if (layout == SpinLayout::SpinResult)
        SetResultColors(card->CostumeId);
    cardContent->SetLayout(CardLayoutType::Default);
    cardContent->NotTap();
    if (layout != SpinLayout::SpinSelect)
        return;
    // Entry 0 answers a tap and entry 1 a long press. A shorter list is allowed: the button then
    // gets an empty delegate.
    const auto call = [&](std::size_t index) -> Delegate<void()> {
        if (index >= onClickCardContent.size())
            return {};
        return Lasting([card, action = onClickCardContent[index]] { action(*card); });
    };
    charaAreaButton->OnClick.Set(call(0));
    charaAreaButton->OnLongClick.Set(call(1));
    costumeButton->OnClick.Set(
        Lasting([card, action = std::move(onClickCostumeButton)] { action(card->CharacterCardId); }));
}

void SpinCharaPanel::ShowData(CharacterCardId id)
{
    cardId = id;
    ShowData();
}

void SpinCharaPanel::ShowData()
{
    // The default id stands for an empty place. Only the select layout switches between the filled
    // and the empty look, because the costume button and the empty area exist only there.
    const bool isFilled = cardId != CharacterCardId{};
    if (layout == SpinLayout::SpinSelect) {
        organizeCharaArea->SetActive(isFilled);
        notOrganizeCharaArea->SetActive(!isFilled);
        costumeButton->GetNode().SetActive(isFilled);
    }
    if (!isFilled)
        return;
    cardContent->SetInfo(cardId);
    ShowStoryLevel();
    const CharacterId character = CharacterOf(*table, cardId);
    // Only the hue changes; each light keeps the alpha it had.
    for (const auto& light : lights)
        light->SetColor(ColorUtil::GetCharacterColor(character).WithAlpha(light->GetColor().a));
}

void SpinCharaPanel::SetCostumeButtonEnable(bool enable)
{
    if (costumeButton)
        enable ? costumeButton->ShowButton() : costumeButton->HideButton();
}

// The figure

void SpinCharaPanel::SetMiniChara(CostumeMiniId costumeId)
{
    // No costume means no change: a figure that already stands there stays.
    if (costumeId == CostumeMiniId{})
        return;
    // costumeMiniId is set before the figure is made, so asking again for the same costume during
    // the wait starts no second one. Act then finds no figure, and Generate starts the idle
    // animation itself.
    if (costumeId == costumeMiniId) {
        Act("Idle_Loop");
        return;
    }
    costumeMiniId = costumeId;
    if (miniChara)
        miniChara->GetNode().Destroy();
    Generate(costumeId, generating.Renew()).Forget();
}

Task<> SpinCharaPanel::Generate(CostumeMiniId costumeId, CancellationToken token)
{
    SkeletalController* made = co_await SkeletalManager::GenerateCharacterSkeletal(
        *GetScene()->GetContainer(), costumeId, miniCharaParent, FeetBelowHolder, MiniCharaScale, "UI", 21001,
        "Idle_Loop", true, token);
    // Without a figure there is nothing to keep or to destroy.
    if (!made)
        co_return;
    // A figure can still arrive after its token was cancelled. It must go here, or it would stand
    // beside the one of the newer costume.
    if (token.IsCancellationRequested()) {
        made->GetNode().Destroy();
        co_return;
    }
    miniChara = made;
    Act("Idle_Loop");
}

/// The team stands side by side: each moves and blinks at times of his own.
void SpinCharaPanel::Act(std::string_view animation)
{
    // The fraction of 0.29 times the position in the row gives a fixed value from 0 up to 1 for
    // each place: index 1 gets 0.29, index 3 gets 0.87, and index 4 gets 1.16 and so 0.16.
    const float place = 0.29F * static_cast<float>(GetNode().SiblingIndex());
    if (miniChara)
        miniChara->PlayAnimationRandomTime(animation, place - std::floor(place), true);
}

void SpinCharaPanel::SetResultColors(CostumeMiniId costumeId)
{
    // The colours belong to the costume's character. If the costume is unknown or its character
    // has no colours, the images stay as they are.
    const MstCostumeMini* costume = table->MstCostumeMiniTable->TryFindByCostumeMiniId(costumeId);
    const auto* colors = costume ? SpinResultCharacterColor(costume->CharacterId) : nullptr;
    if (!colors)
        return;
    const auto paint = [](SimpleGradientImage& image, std::uint32_t top, std::uint32_t bottom) {
        image.topColor = engine::Color::FromRgb(top);
        image.bottomColor = engine::Color::FromRgb(bottom);
        image.ForceValidate();
    };
    paint(*frameGradient, colors->FrameTopColor, colors->FrameBottomColor);
    paint(*baseGradient, colors->BaseTopColor, colors->BaseBottomColor);
    staffShadow->SetColor(engine::Color::FromRgb(colors->StaffShadowColor));
}

// Numbers

std::string SpinCharaPanel::EvenDigits(std::uint32_t number)
{
    // Digits are set in a fixed width and commas outside of it, so 1234 becomes
    // <mspace=0.6em>1</mspace>,<mspace=0.6em>234. The last tag is left open: whoever appends text
    // closes it first, as ShowNiceCount does.
    std::string text = "<mspace=0.6em>";
    for (const char letter : Util::GroupDigits(number))
        letter == ',' ? text += "</mspace>,<mspace=0.6em>" : text += letter;
    return text;
}

void SpinCharaPanel::ShowNiceCount(std::uint32_t oldClient)
{
    if (cardId == CharacterCardId{})
        return;
    const auto character = userData->UserCharacterTable->FindById(CharacterOf(*table, cardId));
    // A character without an entry in the user data counts as 0. The old count is capped below, so
    // that the unsigned difference can't wrap: from 120 to 150 shows +30, and an old count of 160
    // against 150 shows +0.
    const std::uint32_t count = character ? character->NiceCount : 0;
    niceCountText->SetText(EvenDigits(count) + "</mspace> (<color=#E86C7F>+" +
                           EvenDigits(count - std::min(oldClient, count)) + "</mspace></color>)");
}

// The story level

float SpinCharaPanel::StoryLevel::Part() const
{
    // The highest level is full, and so is a level without any width, which would otherwise divide
    // by zero. Else, with start 100, next 300 and total 150, the part is 50 / 200 = 0.25.
    if (IsMax() || next <= start)
        return 1;
    return static_cast<float>(total - std::min(start, total)) / static_cast<float>(next - start);
}

std::uint32_t SpinCharaPanel::StoryExp() const
{
    // A card that isn't in the user data has no experience yet.
    const auto card = userData->UserCharacterCardTable->FindById(cardId);
    return card ? card->CardStoryLevelTotalExp : 0;
}

SpinCharaPanel::StoryLevel SpinCharaPanel::StoryLevelAt(std::uint32_t exp) const
{
    // Level and bounds are all worked out from the same exp, so they fit together for past
    // experience as well as for the present.
    const auto [start, next] = cardUtil->CalCardNextStoryLvData(cardId, exp);
    return {cardUtil->CalCardStoryLv(cardId, exp), cardUtil->GetCardStoryMaxLevel(cardId), exp, start, next};
}

void SpinCharaPanel::ShowStoryLevel()
{
    SetStoryLevel(StoryExp());
}

void SpinCharaPanel::SetStoryLevel(std::uint32_t oldExp)
{
    if (cardId == CharacterCardId{})
        return;
    // A gauge that still runs would write over the values set below.
    gauge.Kill();
    const StoryLevel level = StoryLevelAt(oldExp);
    Show(level);
    SetStoryExpGauge(level.Part());
    SetRemainingText(level.Missing());
}

void SpinCharaPanel::Show(const StoryLevel& level)
{
    const std::array values{StringReplaceParam{"{0}", std::to_string(level.level)},
                            StringReplaceParam{"{1}", std::to_string(level.max)}};
    textUtil->SetLabelText(storyLvText, StoryLevelText, values);
    // The label for the highest level and the area with the missing experience exclude each other.
    maxExpLabel->SetActive(level.IsMax());
    remainingExpArea->SetActive(!level.IsMax());
}

void SpinCharaPanel::SetStoryExpGauge(float fillAmount)
{
    // The clamp keeps the bar inside its frame: a part of 0.25 of a width of 400 gives 100, and
    // anything above 1 gives 400.
    storyExpFillArea->SetWidth(std::clamp(fillAmount, 0.0F, 1.0F) * maxStoryExpWidth);
}

void SpinCharaPanel::SetRemainingText(std::uint32_t remain)
{
    remainingText->SetText(EvenDigits(remain));
}

engine::Tween SpinCharaPanel::Run(float from, float to, std::uint32_t fromMissing, std::uint32_t toMissing,
                                  float seconds)
{
    // One progress moves the bar and the number together, so they arrive at the same time. The
    // values are captured by copy because the tween runs on after this call. The number goes
    // through double, as a float can't hold every large whole number.
    return engine::Tweens::Progress(
               [=, this](float part) {
                   SetStoryExpGauge(std::lerp(from, to, part));
                   SetRemainingText(static_cast<std::uint32_t>(std::lround(
                       std::lerp(static_cast<double>(fromMissing), static_cast<double>(toMissing), part))));
               },
               seconds)
        .SetTarget(this);
}

void SpinCharaPanel::IncreaseStoryExp(std::uint32_t oldStoryExp, float duration)
{
    if (cardId == CharacterCardId{})
        return;
    // The user data already holds the new experience. The old one is capped by it, so the gauge
    // doesn't run backwards.
    const StoryLevel now = StoryLevelAt(StoryExp());
    const StoryLevel old = StoryLevelAt(std::min(oldStoryExp, now.total));
    // The effects may still be on from an earlier level up.
    levelUpPopAnimator->GetNode().SetActive(false);
    levelUpFrameAnimator->GetNode().SetActive(false);
    gauge.Kill();
    Act("Cheer_Loop");
    Show(old);
    // Within one level a single run is enough, and at the highest level there is nothing left to
    // run.
    if (old.level == now.level) {
        if (!now.IsMax())
            gauge = Run(old.Part(), now.Part(), old.Missing(), now.Missing(), duration);
        return;
    }
    // Each of the two levels gets its share of the time.
    const std::uint32_t missing = old.Missing();
    // The time is split by experience: with 30 missing in the old level and 90 gained in the new
    // one, the share is 30 / 120 = 0.25, so 2 seconds become 0.5 and 1.5. The lower bound of 1
    // avoids a division by zero. Levels skipped in between get no run of their own.
    const float share =
        static_cast<float>(missing) / static_cast<float>(std::max(missing + now.total - now.start, 1U));
    gauge = Run(old.Part(), 1, missing, 0, duration * share).OnComplete([=, this] {
        LevelUp(now, duration * (1 - share));
    });
}

void SpinCharaPanel::LevelUp(const StoryLevel& now, float seconds)
{
    // IncreaseStoryExp has switched both nodes off, so they go on before their animations are
    // played.
    levelUpPopAnimator->GetNode().SetActive(true);
    levelUpFrameAnimator->GetNode().SetActive(true);
    levelUpPopAnimator->Play("spin_levelup_pop");
    levelUpFrameAnimator->Play("spin_levelup");
    Act("Result_Loop");
    Show(now);
    // The new level begins empty and with all of its experience missing. With start 300, next 500
    // and total 390, the bar runs from 0 to 0.45 while the number falls from 200 to 110.
    if (now.IsMax())
        SetStoryExpGauge(1);
    else
        gauge = Run(0, now.Part(), now.next - now.start, now.Missing(), seconds);
}

} // namespace k7n::Spin
