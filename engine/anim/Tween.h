#pragma once

#include "engine/anim/Curve.h"
#include "engine/core/Task.h"
#include "engine/math/Math.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {

class CanvasGroup;
class Graphic;
class Image;
class Material;
class Node;
struct Property;
class BoundProperty;

namespace detail {
class TweenState;
}

enum class LoopType
{
    Restart,
    Yoyo,       ///< There and back; each way is one loop.
    Incremental ///< Each loop goes on from where the last one ended.
};

/// A change over time, or a sequence of changes. It runs by itself from the next frame on, on game time
/// unless told otherwise, and ends with the object that it changes or is bound to.
///
///     Tweens::Fade(group, 1, 0.25F).SetEase(Ease::OutQuad).OnComplete([this] { ... });
///     co_await Tweens::Move(node, {0, 40}, 0.3F).Wait(token);
///
/// The value from which it starts is read when it starts, after its delay. A tween of duration 0 acts at
/// once. Handles are cheap to copy, and an empty one behaves like a tween that has ended.
class Tween
{
public:
    Tween() = default;

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::function<float(float)> curve);
    /// Waits once before the first loop. In a sequence the wait is part of the tween's length.
    Tween& SetDelay(float seconds);
    /// -1 is endless.
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);
    Tween& SetUnscaled(bool unscaled = true);
    /// Ends with this object, too, and is found by it. A tween of a node, graphic or group has that already.
    Tween& SetTarget(const Object* target);
    Tween& From(); ///< Runs from the given value to the present one.
    Tween& SetRelative();
    // Further callbacks join the earlier ones.
    Tween& OnStart(std::function<void()> callback); ///< Before the start value is read.
    Tween& OnComplete(std::function<void()> callback);
    Tween& OnKill(std::function<void()> callback); ///< However it ends.

    void Pause();
    void Play();
    /// Back to its first values and its delay. It must still run.
    void Restart();
    /// Jumps to the end, with its callbacks. An endless one stops where it is.
    void Complete();
    /// Stops where it is; those who wait go on.
    void Kill();
    bool IsActive() const; ///< Has not ended; it may be paused.
    /// Of all loops, without the delay; infinite for an endless one.
    float Duration() const;
    /// Ends with the tween, however that ends. A cancelled token kills the tween, or completes it.
    Task<> Wait(CancellationToken token = {}, bool completeOnCancel = false) const;

protected:
    friend class Tweens;
    friend class Sequence;
    explicit Tween(std::shared_ptr<detail::TweenState> state) : state(std::move(state)) {}
    std::shared_ptr<detail::TweenState> state;
};

/// Tweens, pauses and calls in their order. It starts like any other tween, so build it within one frame.
class Sequence : public Tween
{
public:
    Sequence();
    Sequence& Append(Tween tween);
    Sequence& Join(Tween tween); ///< Starts together with the last one appended.
    Sequence& Insert(float at, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> callback);
    Sequence& InsertCallback(float at, std::function<void()> callback);
};

class Tweens
{
public:
    /// Any value, by getter and setter. Whole numbers are rounded.
    template <class T>
    static Tween To(std::function<T()> get, std::function<void(const T&)> set, T end, float seconds);
    /// From 0 to 1.
    static Tween Progress(std::function<void(float)> step, float seconds);
    /// Any of the properties that animation files know, too (see `Property.h`).
    static Tween Change(Object* owner, const Property& property, const Values& end, float seconds);
    static Tween Change(const BoundProperty& property, const Values& end, float seconds);

    static Tween Fade(CanvasGroup* group, float alpha, float seconds);
    static Tween Fade(Graphic* graphic, float alpha, float seconds);
    static Tween ChangeColor(Graphic* graphic, const Color& color, float seconds);
    static Tween Fill(Image* image, float amount, float seconds);
    static Tween Move(Node* node, Vec2 anchoredPosition, float seconds);
    static Tween MoveX(Node* node, float anchoredX, float seconds);
    static Tween MoveY(Node* node, float anchoredY, float seconds);
    static Tween LocalMove(Node* node, Vec2 localPosition, float seconds);
    static Tween LocalMoveX(Node* node, float x, float seconds);
    static Tween LocalMoveY(Node* node, float y, float seconds);
    static Tween Scale(Node* node, float scale, float seconds);
    static Tween Scale(Node* node, Vec2 scale, float seconds);
    /// Turns about the upright axis of the screen; 360 is a whole turn, and 0 from there is a turn back.
    static Tween Rotate(Node* node, float degrees, float seconds);
    static Tween Rotate(Node* node, float x, float y, float z, float seconds);
    static Tween Resize(Node* node, Vec2 sizeDelta, float seconds);
    static Tween ChangeFloat(Material* material, std::string_view property, float value, float seconds);
    static Tween ChangeColor(Material* material, std::string_view property, const Color& color,
                             float seconds);
    /// Throws the node about its place, ever less, and leaves it there. `vibrato` is the number of swings;
    /// `randomness`, in degrees, how far each strays from the opposite of the last.
    static Tween Shake(Node* node, float seconds, float strength, int vibrato = 10, float randomness = 90);
    static Tween DelayedCall(float seconds, std::function<void()> callback);

    /// Kills all tweens of a target; with `complete` they jump to their end first, callbacks
    /// included. What stands in a sequence belongs to that sequence. Gives their number.
    static int Kill(const Object* target, bool complete = false);
    static bool IsTweening(const Object* target);
};

extern template Tween Tweens::To<float>(std::function<float()>, std::function<void(const float&)>, float,
                                        float);
extern template Tween Tweens::To<int>(std::function<int()>, std::function<void(const int&)>, int, float);
extern template Tween Tweens::To<unsigned>(std::function<unsigned()>, std::function<void(const unsigned&)>,
                                           unsigned, float);
extern template Tween Tweens::To<double>(std::function<double()>, std::function<void(const double&)>, double,
                                         float);
extern template Tween Tweens::To<Vec2>(std::function<Vec2()>, std::function<void(const Vec2&)>, Vec2, float);
extern template Tween Tweens::To<Color>(std::function<Color()>, std::function<void(const Color&)>, Color,
                                        float);

} // namespace engine
