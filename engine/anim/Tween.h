#pragma once

#include "engine/core/Task.h"
#include "engine/math/Math.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

class CanvasGroup;
class Graphic;
class Material;
class Node;

/// Curves of a change over time. `Default` is what a tween uses that names none.
enum class Ease
{
    Default,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};
float Evaluate(Ease ease, float t);

enum class LoopType
{
    Restart,
    Yoyo,
    Incremental
};

/// A change over time, or a sequence of changes. It runs by itself from the next frame on, on game time
/// unless told otherwise, and ends with the object that it is bound to.
///
///     Tweens::Fade(group, 1, 0.25F).SetEase(Ease::OutQuad).OnComplete([this] { ... });
///     co_await Tweens::Move(node, {0, 40}, 0.3F).Wait(token);
class Tween
{
public:
    Tween() = default;

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    /// -1 is endless.
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);
    Tween& SetUnscaled(bool unscaled = true);
    /// For `Tweens::Kill(id)`. A tween of a node, graphic or group already carries it as its target.
    Tween& SetId(int id);
    Tween& SetTarget(const Object* target);
    Tween& From(); ///< Runs from the given value to the present one.
    Tween& SetRelative();
    Tween& OnStart(std::function<void()> callback);
    Tween& OnUpdate(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    Tween& OnKill(std::function<void()> callback);

    void Pause();
    void Play();
    void Restart();
    /// Jumps to the end, with its callbacks.
    void Complete();
    /// Stops where it is; those who wait go on.
    void Kill();
    bool IsActive() const;
    bool IsPlaying() const;
    float Duration() const;
    /// Ends with the tween, however that ends. A cancelled token kills the tween, or completes it.
    Task<> Wait(CancellationToken token = {}, bool completeOnCancel = false) const;

protected:
    struct State;
    friend class Tweens;
    friend class Sequence;
    explicit Tween(std::shared_ptr<State> state) : state(std::move(state)) {}
    std::shared_ptr<State> state;
};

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
    /// Any value, by getter and setter. Duration 0 acts at once.
    template <class T>
    static Tween To(std::function<T()> get, std::function<void(const T&)> set, T end, float seconds);
    /// From 0 to 1.
    static Tween Progress(std::function<void(float)> step, float seconds);

    static Tween Fade(CanvasGroup* group, float alpha, float seconds);
    static Tween Fade(Graphic* graphic, float alpha, float seconds);
    static Tween ChangeColor(Graphic* graphic, const Color& color, float seconds);
    static Tween Move(Node* node, Vec2 anchoredPosition, float seconds);
    static Tween MoveX(Node* node, float anchoredX, float seconds);
    static Tween MoveY(Node* node, float anchoredY, float seconds);
    static Tween LocalMove(Node* node, Vec2 localPosition, float seconds);
    static Tween LocalMoveX(Node* node, float x, float seconds);
    static Tween LocalMoveY(Node* node, float y, float seconds);
    static Tween WorldMove(Node* node, Vec2 worldPosition, float seconds);
    static Tween Scale(Node* node, float scale, float seconds);
    static Tween Scale(Node* node, Vec2 scale, float seconds);
    static Tween Rotate(Node* node, float degrees, float seconds);
    static Tween Resize(Node* node, Vec2 sizeDelta, float seconds);
    static Tween ChangeFloat(Material* material, std::string_view property, float value, float seconds);
    static Tween Shake(Node* node, float seconds, float strength, int vibrato = 10, float randomness = 90);
    static Tween DelayedCall(float seconds, std::function<void()> callback);

    /// Kills all tweens of a target or an id; with `complete` they jump to their end first, callbacks
    /// included.
    static int Kill(const Object* target, bool complete = false);
    static int Kill(int id, bool complete = false);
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
