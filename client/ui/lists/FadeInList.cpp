/*
 * Lets the objects of a list fade in one by one, and moves them when entries leave. FadeIn first
 * ends a running fade through CancelFadeIn, hides everything, and then starts a short fade for
 * each active object in the order of their places. The waits hang on the token of `fading`, while
 * running slides are kept in `slides`, so that Place can finish them before it gives an object a
 * new place.
 */
#include "client/ui/lists/FadeInList.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"

#include <algorithm>

namespace k7n {

COMPONENT_FIELDS(FadeInList, BasicLoopList)

namespace {

constexpr float fadeSeconds = 7.0F / 60;
constexpr float slideSeconds = 0.2F;

engine::CanvasGroup* GroupOf(const LoopContent& item)
{
    return item.GetNode().GetOrAdd<engine::CanvasGroup>();
}

} // namespace

// The templates in the header wait through these two, so the header needs no include of the
// engine's loop.
Task<> detail::WaitFrames(int count, CancellationToken token)
{
    return engine::DelayFrames(count, token);
}

Task<> detail::WaitMilliseconds(int count, CancellationToken token)
{
    return engine::Delay(count, token);
}

void FadeInList::Build()
{
    BasicLoopList::Build();
    isFirst = true;
    HideAll();
}

void FadeInList::HideAll()
{
    for (const Ref<LoopContent>& item : contents)
        GroupOf(*item)->SetAlpha(0);
}

void FadeInList::CancelFadeIn()
{
    fading.Renew();
    for (const Ref<LoopContent>& item : contents) {
        if (!item)
            continue;
        engine::Tweens::Kill(GroupOf(*item));
        GroupOf(*item)->SetAlpha(1);
    }
}

Task<> FadeInList::FadeIn()
{
    CancelFadeIn();
    HideAll();
    // Taken after CancelFadeIn, which renews the source; a token from before would belong to the
    // run that has just been ended.
    const CancellationToken token = fading.Token();
    if (isFirst) {
        co_await engine::DelayFrames(6, token);
        isFirst = false;
    }
    std::vector<Ref<LoopContent>> order = contents;
    std::ranges::stable_sort(order, {}, [this](const Ref<LoopContent>& item) { return Along(*item); });
    for (const Ref<LoopContent>& item : order) {
        if (!item->GetNode().IsActiveSelf())
            continue;
        // A fade lasts 7 frames at 60 a second and the next begins after 3, so neighbours overlap.
        engine::Tweens::Fade(GroupOf(*item), 1, fadeSeconds);
        co_await engine::DelayFrames(3, token);
    }
}

void FadeInList::FadeOut(const LoopContent& item)
{
    engine::Tweens::Fade(GroupOf(item), 0, slideSeconds);
}

void FadeInList::SlideFrom(LoopContent& item, float seenAt)
{
    const Vec2 place = item.GetPos();
    const float way = seenAt - SeenAt(item);
    // Seen at 300 and now at 200, a vertical object starts 100 lower, as y grows upwards, and
    // slides up to its place.
    item.SetPos(axis == Axis::Vertical ? Vec2{place.x, place.y - way} : Vec2{place.x + way, place.y});
    slides.push_back(engine::Tweens::Move(&item.GetNode(), place, slideSeconds));
}

/// Who is on the way to a place that is no longer his doesn't go on.
void FadeInList::Place(LoopContent& item)
{
    // Completes all slides, not just this object's; one still running would pull its object back
    // to the old target.
    for (engine::Tween& slide : slides)
        slide.Complete();
    slides.clear();
    BasicLoopList::Place(item);
}

/// Past the end, there is nothing to see.
Task<> FadeInList::MoveTo(float offset, bool immediately)
{
    offset = std::min(offset, std::max(ContentLength() - ViewLength(), 0.0F));
    const auto set = [this](const float& value) {
        SetOffset(value);
        AdjustContent();
    };
    return engine::Tweens::To<float>([this] { return Offset(); }, set, offset, immediately ? 0 : slideSeconds)
        .SetEase(engine::Ease::OutCubic)
        .SetTarget(this)
        .Wait(DestroyToken());
}

} // namespace k7n
