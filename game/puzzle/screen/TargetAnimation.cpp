#include "game/puzzle/screen/TargetAnimation.h"

#include "client/frame/UtilText.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(TargetAnimationSlot, engine::Component, targetImage, rankText, countText)
REGISTER_COMPONENT(TargetAnimation, engine::Component, targetObjects, group)

void TargetAnimationSlot::Set(engine::Own<engine::Sprite> sprite, std::string_view letter, int count)
{
    GetNode().SetActive(true);
    targetImage->GetNode().SetActive(sprite != nullptr);
    rankText->SetText("<i>" + std::string(letter));
    if (!letter.empty())
        rankText->SetStyle("Rank" + std::string(letter));
    targetImage->SetSprite(std::move(sprite));
    countText->SetText(count < 1 ? "" : Util::GroupDigits(count));
}

void TargetAnimation::SetTarget(engine::Own<engine::Sprite> sprite, std::string_view letter, int count)
{
    if (targetCounts < targetObjects.size())
        targetObjects[targetCounts++]->Set(std::move(sprite), letter, count);
}

engine::Task<> TargetAnimation::Play()
{
    if (!willPlay())
        co_return;
    constexpr float FadeSeconds = 0.25F;
    constexpr int ShownMs = 1800;
    const engine::Finally isOver([this] { GetNode().SetActive(false); });
    GetNode().SetActive(true);
    group->SetAlpha(0);
    co_await engine::Tweens::Fade(group.Get(), 1, FadeSeconds).Wait(DestroyToken());
    for (std::size_t i = 0; i < targetCounts; ++i) {
        engine::Node& slot = targetObjects[i]->GetNode();
        slot.SetScale(0.7F);
        engine::Tweens::Scale(&slot, 1, FadeSeconds).SetEase(engine::Ease::OutBack);
    }
    co_await engine::Delay(ShownMs, DestroyToken());
    co_await engine::Tweens::Fade(group.Get(), 0, FadeSeconds).Wait(DestroyToken());
}

} // namespace k7n::Puzzle
