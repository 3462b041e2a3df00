/*
 * Fills a dial and turns a hand through one full circle over the same span, then destroys its own
 * node.
 */
#include "game/puzzle/screen/StopWatchAnimation.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(StopWatchAnimation, engine::Component, handBase, dial)

engine::Task<> StopWatchAnimation::Play(float span)
{
    const float seconds = span / 1000;
    dial->SetFillAmount(0);
    engine::Tweens::Fill(dial.Get(), 1, seconds).SetEase(engine::Ease::Linear);
    const float start = handBase->AngleZ();
    // The angle falls from where the hand stood, so halfway through it is 180 degrees below its
    // start.
    const auto turn = [hand = handBase, start](float part) { hand->SetAngle(start - 360 * part); };
    co_await engine::Tweens::Progress(turn, seconds).SetEase(engine::Ease::Linear).Wait(DestroyToken());
    GetNode().Destroy();
}

} // namespace k7n::Puzzle
