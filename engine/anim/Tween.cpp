/*
 * Builds tweens and sequences and gives callers handles to them. A factory makes a state object,
 * and Run hands it to the runner, which keeps it alive and moves it on frame by frame, so a handle
 * may be dropped. The handle's setters write straight into that shared state, so copies of a
 * handle act on the same tween. Settings that change what is on show before the start call
 * ShowEarly again to redo it. A sequence is a tween whose state holds other tweens at given times.
 */
#include "engine/anim/Tween.h"

#include "engine/anim/TweenState.h"
#include "engine/math/Random.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>

namespace engine {

using detail::TweenRunner;
using detail::TweenState;

namespace {

/// Further callbacks join the earlier ones.
void Join(std::function<void()>& slot, std::function<void()> callback)
{
    // The first callback goes in as it is: wrapping an empty slot would make the later first()
    // throw.
    if (!slot) {
        slot = std::move(callback);
        return;
    }
    // The old callback moves into the new one before the slot is overwritten. Adding A, B and C
    // gives ((A, B), C), so they run in the order in which they were added, and one that throws
    // keeps the later ones from running.
    slot = [first = std::move(slot), second = std::move(callback)] {
        first();
        second();
    };
}

class PropertyTween final : public detail::ValueTween
{
public:
    PropertyTween(BoundProperty property, const Values& end, double seconds)
        : ValueTween(end, seconds), property(std::move(property))
    {
    }

private:
    // An empty property counts as a lost target, so GoTo turns back before it reads or writes
    // through it.
    bool IsOrphan() const override { return !property || ValueTween::IsOrphan(); }
    Values Read() override { return property.Get(); }
    void Write(const Values& value) override { property.Set(value); }

    BoundProperty property;
};

class AccessorTween final : public detail::ValueTween
{
public:
    AccessorTween(std::function<Values()> get, std::function<void(const Values&)> set, const Values& end,
                  double seconds)
        : ValueTween(end, seconds), get(std::move(get)), set(std::move(set))
    {
    }

private:
    Values Read() override { return get(); }
    void Write(const Values& value) override { set(value); }
    // Drops the getter and setter once the tween is over, as what they captured would otherwise
    // live as long as the last handle.
    void Release() override
    {
        ValueTween::Release();
        get = nullptr;
        set = nullptr;
    }

    std::function<Values()> get;
    std::function<void(const Values&)> set;
};

class PauseTween final : public TweenState
{
public:
    using TweenState::TweenState;

private:
    // Nothing to show: the base class counts the time and runs the callbacks.
    void Show(double) override {}
};

/// Swings from side to side about the place where the node stood, each time less far.
class ShakeTween final : public TweenState
{
public:
    // Lays out the whole path beforehand as offsets from the node's place, with zero at both ends
    // so that the node leaves from there and comes back. With strength 10 and vibrato 4 the swings
    // reach 10, 7.5, 5 and 2.5, which makes six points and five legs. A vibrato below 1 counts as
    // 1.
    ShakeTween(Node* node, double seconds, float strength, int vibrato, float randomness)
        : TweenState(seconds), node(node)
    {
        const int count = std::max(vibrato, 1);
        float angle = Random::Common().Range(0.0F, 360.0F);
        swings.emplace_back();
        for (int i = 0; i < count; ++i) {
            const float reach = strength * static_cast<float>(count - i) / static_cast<float>(count);
            swings.push_back(Vec2{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))} * reach);
            // Half a turn, give or take the randomness: 90 gives a turn of 90 to 270 degrees.
            angle += 180 + Random::Common().Range(-randomness, randomness);
        }
        swings.emplace_back();
    }

private:
    void ReadStart() override { start = node->AnchoredPosition(); }
    // Finds the leg for this time and eases along it. With six points, half of the time gives 2.5:
    // halfway in time from point 2 to point 3. The ease of the tween itself plays no part here.
    void Show(double time) override
    {
        const double part = duration > 0 ? At(time).time / duration : 1;
        const double at = part * static_cast<double>(swings.size() - 1);
        // At the very end the position is the last point, which has no next one. Staying one short
        // makes it the end of the last leg instead of reading past the list.
        const std::size_t last = std::min(static_cast<std::size_t>(at), swings.size() - 2);
        const float way = Evaluate(Ease::OutQuad, static_cast<float>(at - static_cast<double>(last)));
        node->SetAnchoredPosition(start + Lerp(swings[last], swings[last + 1], way));
    }
    void Rewind(bool goesOn) override
    {
        // Puts the node back only if its place was read and the node still exists. When the motion
        // goes on, it stays put, and its new place is read as the next start.
        if (startIsRead && !goesOn && node)
            node->SetAnchoredPosition(start);
        TweenState::Rewind(goesOn);
    }

    Ref<Node> node;
    Vec2 start;
    std::vector<Vec2> swings;
};

template <class T>
Values ToValues(const T& value)
{
    if constexpr (std::is_same_v<T, Vec2>)
        return {value.x, value.y};
    else if constexpr (std::is_same_v<T, Color>)
        return {value.r, value.g, value.b, value.a};
    else
        return {static_cast<double>(value)};
}

// Turns the slots back into T. The unsigned case must come before the integral one, which would
// take it too and turn a negative value into a huge number. Whole numbers round to the nearest,
// halves away from zero, so 2.5 gives 3 and -2.5 gives -3.
template <class T>
T FromValues(const Values& value)
{
    const auto part = [&value](std::size_t i) { return static_cast<float>(value[i]); };
    if constexpr (std::is_same_v<T, Vec2>)
        return {part(0), part(1)};
    else if constexpr (std::is_same_v<T, Color>)
        return {part(0), part(1), part(2), part(3)};
    else if constexpr (std::is_unsigned_v<T>)
        return static_cast<T>(std::llround(std::max(value[0], 0.0))); // Some eases shoot below the start.
    else if constexpr (std::is_integral_v<T>)
        return static_cast<T>(std::llround(value[0]));
    else
        return static_cast<T>(value[0]);
}

std::shared_ptr<TweenState> Run(std::shared_ptr<TweenState> state)
{
    TweenRunner::Get().Add(state);
    state->ShowEarly();
    return state;
}

// A null target matches nothing; otherwise it would find the tweens that have no target.
auto HasTarget(const Object* target)
{
    return [target](const TweenState& tween) { return target && tween.target.Get() == target; };
}

} // namespace

// Tween

Tween& Tween::SetEase(Ease ease)
{
    // ValueTween::Show prefers a curve to the ease, so an old curve must go for the ease to count.
    state->ease = ease;
    state->curve = nullptr;
    return *this;
}

Tween& Tween::SetEase(std::function<float(float)> curve)
{
    state->curve = std::move(curve);
    return *this;
}

Tween& Tween::SetDelay(float seconds)
{
    state->delay = std::max(seconds, 0.0F);
    // A value tween of duration 0 has already written its end value when it was made. With a delay
    // it must wait, so this puts the old value back.
    state->ShowEarly();
    return *this;
}

Tween& Tween::SetLoops(int count, LoopType type)
{
    // Zero loops run once, as Total and At count at least one. A negative count is endless only if
    // the duration is above 0.
    state->loops = count;
    state->loopType = type;
    return *this;
}

Tween& Tween::SetUnscaled(bool unscaled)
{
    state->isUnscaled = unscaled;
    return *this;
}

Tween& Tween::SetTarget(const Object* target)
{
    state->target = target;
    // Set even for a null target, so that a tween bound to nothing differs from one that was not
    // bound.
    state->isBound = true;
    return *this;
}

Tween& Tween::From()
{
    state->isFrom = true;
    // Shows the given value at once, even before the delay, so that the old one is not seen while
    // the tween waits. After the tween has begun this has no effect.
    state->ShowEarly();
    return *this;
}

Tween& Tween::SetRelative()
{
    state->isRelative = true;
    // A value that is already on show was worked out from an absolute end. ShowEarly restores the
    // found value first, so From and SetRelative give the same result in either order.
    state->ShowEarly();
    return *this;
}

Tween& Tween::OnStart(std::function<void()> callback)
{
    Join(state->onStart, std::move(callback));
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> callback)
{
    Join(state->onComplete, std::move(callback));
    return *this;
}

Tween& Tween::OnKill(std::function<void()> callback)
{
    Join(state->onKill, std::move(callback));
    return *this;
}

void Tween::Pause()
{
    if (state)
        state->isPaused = true;
}

void Tween::Play()
{
    if (state)
        state->isPaused = false;
}

void Tween::Restart()
{
    // An ended tween is dropped by the runner, so a rewind would leave it standing at its start.
    if (!IsActive())
        return;
    state->Rewind(false);
    state->isPaused = false;
}

void Tween::Complete()
{
    if (IsActive())
        state->Complete();
}

void Tween::Kill()
{
    if (IsActive())
        state->End();
}

bool Tween::IsActive() const
{
    return state && !state->HasEnded();
}

float Tween::Duration() const
{
    // Total counts the delay once: three loops of 0.5 after a delay of 1 make 2.5, and this gives
    // 1.5.
    return state ? static_cast<float>(state->Total() - state->delay) : 0;
}

Task<> Tween::Wait(CancellationToken token, bool completeOnCancel) const
{
    return IsActive() ? state->Wait(token, completeOnCancel) : Task<>();
}

// Sequence

namespace {

detail::SequenceState& AsSequence(const std::shared_ptr<TweenState>& state)
{
    // The cast is unchecked and relies on the constructor below, which gives a Sequence this kind
    // of state.
    return static_cast<detail::SequenceState&>(*state);
}

} // namespace

Sequence::Sequence() : Tween(Run(std::make_shared<detail::SequenceState>())) {}

Sequence& Sequence::Append(Tween tween)
{
    // Appends at the end of the whole sequence, not of the last tween appended: after a tween of 2
    // seconds inserted at 0, the next one starts at 2.
    return Insert(static_cast<float>(state->duration), std::move(tween));
}

Sequence& Sequence::Join(Tween tween)
{
    return Insert(static_cast<float>(AsSequence(state).lastStart), std::move(tween));
}

// Takes the tween's length as it is now, so its delay and loops must be set before it goes in. An
// empty handle is passed over.
Sequence& Sequence::Insert(float at, Tween tween)
{
    if (tween.state)
        AsSequence(state).Insert(at, std::move(tween.state));
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds)
{
    // The pause adds no item, just length. In a sequence of 2 seconds, a pause of 0.5 sets
    // lastStart to 2 and the length to 2.5, so a Join right after it runs alongside the pause.
    AsSequence(state).lastStart = state->duration;
    state->duration += seconds;
    return *this;
}

Sequence& Sequence::AppendCallback(std::function<void()> callback)
{
    return InsertCallback(static_cast<float>(state->duration), std::move(callback));
}

Sequence& Sequence::InsertCallback(float at, std::function<void()> callback)
{
    // Leaves lastStart alone, so a Join after a callback still goes with the tween or pause before
    // it.
    AsSequence(state).InsertCall(at, std::move(callback));
    return *this;
}

// Tweens

template <class T>
Tween Tweens::To(std::function<T()> get, std::function<void(const T&)> set, T end, float seconds)
{
    // The state knows nothing but Values, so both callbacks are wrapped to convert on the way. No
    // target is bound here: what the callbacks use must outlive the tween unless SetTarget ties it
    // to an object.
    return Tween(Run(std::make_shared<AccessorTween>(
        [get = std::move(get)] { return ToValues<T>(get()); },
        [set = std::move(set)](const Values& value) { set(FromValues<T>(value)); }, ToValues<T>(end),
        seconds)));
}

// The template's body stands in this file, so a type used elsewhere needs its line here and its
// extern twin in the header, or it won't link.
template Tween Tweens::To<float>(std::function<float()>, std::function<void(const float&)>, float, float);
template Tween Tweens::To<int>(std::function<int()>, std::function<void(const int&)>, int, float);
template Tween Tweens::To<unsigned>(std::function<unsigned()>, std::function<void(const unsigned&)>, unsigned,
                                    float);
template Tween Tweens::To<double>(std::function<double()>, std::function<void(const double&)>, double, float);
template Tween Tweens::To<Vec2>(std::function<Vec2()>, std::function<void(const Vec2&)>, Vec2, float);
template Tween Tweens::To<Color>(std::function<Color()>, std::function<void(const Color&)>, Color, float);

Tween Tweens::Progress(std::function<void(float)> step, float seconds)
{
    // The getter's constant 0 makes the range 0 to 1 whenever the start is read. The step gets the
    // eased value, which may leave that range.
    return To<float>([] { return 0.0F; }, [step = std::move(step)](const float& part) { step(part); }, 1,
                     seconds);
}

Tween Tweens::Change(Object* owner, const Property& property, const Values& end, float seconds)
{
    return Change(BoundProperty(property, owner), end, seconds);
}

Tween Tweens::Change(const BoundProperty& property, const Values& end, float seconds)
{
    Tween tween(std::make_shared<PropertyTween>(property, end, seconds));
    // Bound before Run, because a tween of duration 0 writes its value in there.
    tween.SetTarget(property.Owner());
    Run(tween.state);
    return tween;
}

Tween Tweens::Move(Node* node, Vec2 anchoredPosition, float seconds)
{
    return Change(node, properties::Position, ToValues(anchoredPosition), seconds);
}
Tween Tweens::MoveX(Node* node, float anchoredX, float seconds)
{
    return Change(node, properties::X, {anchoredX}, seconds);
}
Tween Tweens::MoveY(Node* node, float anchoredY, float seconds)
{
    return Change(node, properties::Y, {anchoredY}, seconds);
}
Tween Tweens::LocalMove(Node* node, Vec2 localPosition, float seconds)
{
    return Change(node, properties::LocalPosition, ToValues(localPosition), seconds);
}
Tween Tweens::LocalMoveX(Node* node, float x, float seconds)
{
    return Change(node, properties::LocalX, {x}, seconds);
}
Tween Tweens::LocalMoveY(Node* node, float y, float seconds)
{
    return Change(node, properties::LocalY, {y}, seconds);
}
Tween Tweens::Scale(Node* node, float scale, float seconds)
{
    return Scale(node, Vec2{scale, scale}, seconds);
}
Tween Tweens::Scale(Node* node, Vec2 scale, float seconds)
{
    return Change(node, properties::Scale, ToValues(scale), seconds);
}
Tween Tweens::Rotate(Node* node, float degrees, float seconds)
{
    return Change(node, properties::Angle, {degrees}, seconds);
}
Tween Tweens::Rotate(Node* node, float x, float y, float z, float seconds)
{
    return Change(node, properties::Angles, {x, y, z}, seconds);
}
Tween Tweens::Resize(Node* node, Vec2 sizeDelta, float seconds)
{
    return Change(node, properties::Size, ToValues(sizeDelta), seconds);
}
Tween Tweens::Shake(Node* node, float seconds, float strength, int vibrato, float randomness)
{
    Tween tween(Run(std::make_shared<ShakeTween>(node, seconds, strength, vibrato, randomness)));
    // Lets Kill and IsTweening find the shake by its node, as Change does for the property tweens.
    tween.SetTarget(node);
    return tween;
}

Tween Tweens::DelayedCall(float seconds, std::function<void()> callback)
{
    Tween tween(Run(std::make_shared<PauseTween>(seconds)));
    // Killing the tween early drops the call, as End runs onKill but not onComplete.
    tween.OnComplete(std::move(callback));
    return tween;
}

int Tweens::Kill(const Object* target, bool complete)
{
    return TweenRunner::Get().ForEach(
        HasTarget(target), [complete](TweenState& tween) { complete ? tween.Complete() : tween.End(); });
}

bool Tweens::IsTweening(const Object* target)
{
    // Counts with an action that does nothing. Paused tweens count; those inside a sequence don't.
    return TweenRunner::Get().ForEach(HasTarget(target), [](TweenState&) {}) > 0;
}

} // namespace engine
