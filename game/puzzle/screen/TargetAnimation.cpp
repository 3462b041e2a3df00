/*
 * Fills a fixed set of slots one after another, then shows them together for a set time. SetTarget
 * gives a target to the next free slot and counts it; without such a call, Play ends at once and
 * shows nothing.
 */
#include "game/puzzle/screen/TargetAnimation.h"

#include "client/frame/UtilText.h"
#include "engine/anim/Animator.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(TargetAnimationSlot, engine::Component, targetImage, rankText, countText)
REGISTER_COMPONENT(TargetAnimation, engine::Component, targetObjects, animator)

void TargetAnimationSlot::Set(engine::Own<engine::Sprite> sprite, std::string_view letter, int count)
{
    GetNode().SetActive(true);
    // Tested before the move below, which leaves the pointer empty.
    targetImage->GetNode().SetActive(sprite != nullptr);
    rankText->SetText("<i>" + std::string(letter));
    if (!letter.empty())
        rankText->SetStyle("Rank" + std::string(letter));
    targetImage->SetSprite(std::move(sprite));
    countText->SetText(count < 1 ? "" : Util::GroupDigits(count));
}

void TargetAnimation::SetTarget(engine::Own<engine::Sprite> sprite, std::string_view letter, int count)
{
    // Once the slots are used up, further targets are dropped.
    if (targetCounts < targetObjects.size())
        targetObjects[targetCounts++]->Set(std::move(sprite), letter, count);
}

engine::Task<> TargetAnimation::Play()
{
    if (!willPlay())
        co_return;
    constexpr int ShownMs = 5850;
    // Hides the node however the coroutine ends, also when the wait throws.
    const engine::Finally isOver([this] { GetNode().SetActive(false); });
    GetNode().SetActive(true);
    animator->Play("puzzleTargets");
    co_await engine::Delay(ShownMs, DestroyToken());
}

} // namespace k7n::Puzzle
