#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/AnimatorController.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Pose;

/// Plays the states of a file below `animations/`: each animates properties of nodes below this one and may
/// call operations of the game at marked moments. States follow one another by themselves or by parameters;
/// layers do so side by side.
///
///     animator->On("PlayMusicTitle", Bind(this, &ResultView::PlayMusicTitle));
///     co_await animator->PlayToEnd("result_in");
///
/// A state that the file lacks ends at once, so that no screen waits for missing art;
/// `TakeMissingAnimations` lists it. What a state has animated stays as it left it, and others may change it
/// once the state has ended.
class Animator : public Component, private Animated
{
    COMPONENT(Animator)

public:
    Animator();
    ~Animator() override;

    /// The file's name below `animations/`, without the ending.
    const std::string& Controller() const { return controller; }
    void SetController(std::string_view name);

    /// Starts a state at once, from a part of its length. An object that was inactive plays it when it gets
    /// active; without one it plays the first state.
    void Play(std::string_view state, int layer = 0, float normalisedTime = 0);
    /// The first state, from its start.
    void Play();
    /// Changes over to a state in this time, while the old one runs on.
    void CrossFade(std::string_view state, float seconds, int layer = 0, float normalisedTime = 0);
    /// Leaves everything as it is now, until the next `Play`.
    void Stop();

    struct StateInfo
    {
        std::string_view name;
        std::string_view clip;    ///< Has the state's name, unless the file says otherwise.
        float length = 0;         ///< In seconds, at the state's speed.
        float normalisedTime = 1; ///< 1 is its end, or the end of its first loop; it counts on from there.
        bool isLooping = false;
        bool HasEnded() const { return normalisedTime >= 1; }
    };
    StateInfo Current(int layer = 0) const;
    /// What it changes over to; without a name if it doesn't.
    StateInfo Next(int layer = 0) const;
    bool IsInTransition(int layer = 0) const { return !Next(layer).name.empty(); }

    /// Setting a parameter that the file lacks is allowed and has no effect.
    void SetBool(std::string_view parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
    void SetInt(std::string_view parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
    void SetFloat(std::string_view parameter, float value);
    /// Holds until a transition has used it.
    void SetTrigger(std::string_view parameter) { SetFloat(parameter, 1); }
    float GetFloat(std::string_view parameter) const;
    bool GetBool(std::string_view parameter) const { return GetFloat(parameter) != 0; }

    void SetLayerWeight(int layer, float weight);

    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; } ///< 0 holds everything.
    void SetUnscaled(bool value) { unscaled = value; }

    /// What happens when a clip calls this name. A clip may give a number along.
    void On(std::string_view call, Delegate<void()> handler);
    void OnValue(std::string_view call, Delegate<void(float)> handler);

    /// Ends when the present state has, looping ones with their first loop.
    Task<> WaitForEnd(int layer = 0, CancellationToken token = {});
    /// Ends when this state (or clip) has had its turn; at once when there is none of that name.
    Task<> WaitForState(std::string name, int layer = 0, CancellationToken token = {});
    Task<> PlayToEnd(std::string_view state, int layer = 0, CancellationToken token = {});

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Layer;
    struct Playing;
    struct Handler;

    void Load();
    void NoteMissing(std::string_view what) const;
    Layer& LayerAt(int index);
    const Layer* FindLayer(int index) const;
    void Begin(Layer& layer, std::string_view state, float normalisedTime, float fade);
    void Bind(const AnimationClip& clip, std::vector<int>& places);

    void Animate(double delta, double unscaledDelta) override;
    void Step(Layer& layer, float seconds);
    /// The transition of the current state that comes first within this time, and how long until then.
    const AnimatorController::Transition* FindTransition(const Layer& layer, float seconds,
                                                         float& wait) const;
    /// Until the state has come to this part of its length.
    float TimeUntil(const Playing& playing, float part) const;
    float Rate(const Playing& playing) const;
    void Move(Playing& playing, float seconds);
    void ShowPose();
    void FireCalls();
    StateInfo Describe(const Playing& playing) const;

    std::string controller;
    float speed = 1;
    bool unscaled = false;
    bool playsByItself = true;

    std::shared_ptr<const AnimatorController> data;
    bool hasLoaded = false;
    std::vector<float> parameters; ///< As the controller lists them.
    std::vector<std::unique_ptr<Layer>> layers;
    std::unique_ptr<Pose> pose;
    std::vector<Handler> handlers;
    std::vector<AnimationEvent> due;
    bool isChosen = false; ///< Somebody has said what to play.
    bool startsAnew = true;
};

} // namespace engine
