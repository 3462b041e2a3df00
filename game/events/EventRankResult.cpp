/*
 * Plays the closing summary of an event, step by step. Init puts the pieces into their hidden
 * starting state, creates one or two rank labels from a prefab, and then starts the animation and
 * the loading of the character picture side by side. StartAnimation unfolds the base, fades in the
 * logo, slides in the labels and shows the hint for closing. Only after that does it enable the
 * curtain button, so any step awaited before that point delays closing.
 */
#include "game/events/EventRankResult.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "schema/messages/Events.h"

#include <array>
#include <stdexcept>

namespace k7n::Event {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(EventRankResultLabel, Component, labelText, rankNo, labelCanvasGroup, rankCanvasGroup)
REGISTER_COMPONENT(EventRankResult, PopUpBase, curtainBtn, baseLabel, logo, characters, labelParent,
                   rankLabelPrefab, backLabel, backText, arrow1, arrow2, arrow3)

namespace {

// Four awaited steps of this length precede the enabling of the curtain button: base, logo, label
// and closing hint. Together they take 4 x 0.3 = 1.2, and changing the value stretches all of
// them.
constexpr float Step = 0.3F;

int NameOf(RankingType type)
{
    if (type == RankingType::HighScore)
        return 70100019;
    if (type == RankingType::Event)
        return 70100018;
    throw std::out_of_range("a ranking without a name");
}

} // namespace

void EventRankResultLabel::Init(const RankingInfo* rankingInfo, RankingType type)
{
    // A rank of 0 counts as no rank, just like a missing record, and both show a dash.
    const bool hasRank = rankingInfo != nullptr && rankingInfo->Rank != 0;
    rankNo->SetText(hasRank ? Util::GroupDigits(rankingInfo->Rank) : "-");
    // The record's own type wins. The parameter supplies the heading when there is no record to
    // ask.
    textUtil->SetLabelText(labelText, NameOf(rankingInfo != nullptr ? rankingInfo->RankingType : type));
}

Task<> EventRankResultLabel::StartAnimation()
{
    engine::Node& label = labelCanvasGroup->GetNode();
    // The laid-out position is the target: a label at x = 120 jumps to 70 and slides back to 120.
    // Calling this again during the slide would take a point on the way for the target.
    const float place = label.AnchoredPosition().x;
    label.SetAnchoredPosition({place - 50, label.AnchoredPosition().y});
    Tweens::Fade(labelCanvasGroup, 1, Step).SetEase(Ease::OutSine);
    co_await Tweens::MoveX(&label, place, Step).SetEase(Ease::OutSine).Wait(DestroyToken());
    // Not awaited, so the task ends as this fade begins and the caller moves on while the rank is
    // still appearing.
    Tweens::Fade(rankCanvasGroup, 1, Step).SetEase(Ease::OutSine);
}

void EventRankResult::Init(const RankingInfo* eventRankInfo, const RankingInfo* highScoreRankInfo,
                           const EventData& eventData)
{
    OpenWindow().Forget();
    logoPicture.Show(logo, eventData.BannerFileName);
    // Fades of length zero set the starting state at once. They have to come before
    // StartAnimation, which fades and scales from here.
    Tweens::Fade(baseLabel, 0, 0);
    baseLabel->GetNode().SetScale({1, 0});
    Tweens::Fade(logo, 0, 0);
    if (eventData.eventType_A == EventAType::ExchangeAndRanking)
        eventRankLabel = AddLabel(eventRankInfo, RankingType::Event);
    highScoreRankLabel = AddLabel(highScoreRankInfo, RankingType::HighScore);
    StartAnimation().Forget();
    ShowCharacters(eventData.EventId).Forget();
}

Task<> EventRankResult::ShowCharacters(k7n::EventId id)
{
    const auto picture = co_await eventUtil->GetEventCharacterImage(id);
    // An event without further data yields no picture. The image then stays as it was.
    if (!picture || !characters)
        co_return;
    characters->SetSprite(picture);
    characters->GetNode().SetActive(true);
    Tweens::Fade(characters, 0, 0);
    Tweens::Fade(characters, 1, Step).SetEase(Ease::OutSine);
}

EventRankResultLabel* EventRankResult::AddLabel(const RankingInfo* info, RankingType type)
{
    engine::Node* const label = engine::Instantiate(*rankLabelPrefab, labelParent);
    label->SetActive(true);
    auto* const content = label->Get<EventRankResultLabel>();
    content->Init(info, type);
    return content;
}

Task<> EventRankResult::StartAnimation()
{
    const CancellationToken token = DestroyToken();
    Tweens::Fade(baseLabel, 0.63F, Step).SetEase(Ease::OutSine);
    co_await Tweens::Scale(&baseLabel->GetNode(), {1, 1}, Step).SetEase(Ease::OutSine).Wait(token);
    co_await Tweens::Fade(logo, 1, Step).SetEase(Ease::OutSine).Wait(token);
    // Both labels slide in together, as just the high score one is awaited. The event label is
    // missing for events of another type, while the high score label is created in every case and
    // needs no check.
    if (eventRankLabel)
        eventRankLabel->StartAnimation().Forget();
    co_await highScoreRankLabel->StartAnimation();
    co_await SetCloseLabel();
    curtainBtn->SetEnabled(true);
}

Task<> EventRankResult::SetCloseLabel()
{
    co_await Tweens::Fade(backLabel, 1, Step).Wait(DestroyToken());
    Tweens::Fade(backText, 0, 1.2F).SetEase(Ease::InQuart).SetLoops(-1, engine::LoopType::Yoyo);
    // This loop ends only through its token. Awaiting it would keep StartAnimation from ever
    // reaching the line that enables the curtain button.
    SetArrows(DestroyToken()).Forget();
}

/// One after the other, they go out and light up again.
Task<> EventRankResult::SetArrows(CancellationToken token)
{
    // The pause at the end of one round runs into the pause at the start of the next, so the
    // arrows stay lit for 900 + 900 = 1800 between rounds, but just 900 before the first.
    for (;;) {
        co_await engine::Delay(900, token);
        for (const float alpha : {0.0F, 1.0F}) {
            for (const auto& arrow : {arrow1, arrow2, arrow3})
                co_await Tweens::Fade(arrow, alpha, 0.1F).Wait(token);
        }
        co_await engine::Delay(900, token);
    }
}

} // namespace k7n::Event
