/*
 * Plays a tween described by a component's fields. Restart kills the old tween, looks up the
 * property by name and builds a new tween from the fields, so changed fields count from the next
 * restart. A missing property or unreadable values are logged, and nothing plays.
 */
#include "engine/anim/TweenAnimation.h"

#include "engine/anim/Property.h"
#include "engine/core/Log.h"
#include "engine/scene/Node.h"

#include <stdexcept>

namespace engine {

REGISTER_COMPONENT(TweenAnimation, Component, property, from, to, duration, delay, ease, curve, loops,
                   loopType, isRelative, isUnscaled, playsByItself)

void TweenAnimation::OnEnable()
{
    if (playsByItself)
        Restart();
    else
        tween.Play();
}

void TweenAnimation::Play()
{
    if (tween.IsActive())
        tween.Play();
    else
        Restart();
}

void TweenAnimation::Restart()
{
    tween.Kill();
    if (property.empty())
        return;
    const auto bound = BoundProperty::Find(GetNode(), property);
    if (!bound) {
        LogError("TweenAnimation of " + GetNode().Name() + ": it has no \"" + property + "\" to change");
        return;
    }
    try {
        // Kept from the first play, so that a replay starts from the same value and not from where
        // the last one stopped.
        if (!std::exchange(hasFirst, true))
            first = from.empty() ? bound.Get() : ParseValues(from);
        // Must come before Change, whose tween takes the present value as its start.
        bound.Set(first);
        tween = Tweens::Change(bound, ParseValues(to), duration);
    } catch (const std::invalid_argument& e) {
        LogError("TweenAnimation of " + GetNode().Name() + ": " + e.what());
        return;
    }
    tween.SetEase(ease).SetDelay(delay).SetLoops(loops, loopType).SetUnscaled(isUnscaled);
    if (!curve.IsEmpty())
        tween.SetEase(curve);
    if (isRelative)
        tween.SetRelative();
    tween.OnComplete([self = Ref<TweenAnimation>(this)] { self->completed(); });
}

} // namespace engine
