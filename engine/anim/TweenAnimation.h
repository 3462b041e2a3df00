#pragma once

#include "engine/anim/Tween.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine {

/// A tween that stands in a scene file: `<TweenAnimation property="scale" from="0.9" to="1" duration="0.2"
/// />`.
class TweenAnimation : public Component
{
    COMPONENT(TweenAnimation)

public:
    std::string property; ///< As in animation files.
    std::string from;     ///< Empty: what is there when it first plays.
    std::string to;
    float duration = 1;
    float delay = 0;
    Ease ease = Ease::Default;
    Curve curve;   ///< Takes the ease's place if it has keys: "0: 0; 0.6: 1.3; 1: 1".
    int loops = 1; ///< -1 is endless.
    LoopType loopType = LoopType::Restart;
    bool isRelative = false;
    bool isUnscaled = false;
    bool playsByItself = true; ///< Whenever the object becomes active.

    /// From the start, also while it runs.
    void Restart();
    /// Goes on where it was paused; else from the start.
    void Play();
    void Pause() { tween.Pause(); }
    /// Stops where it is.
    void Stop() { tween.Kill(); }
    /// The one that runs, or has run.
    const Tween& Current() const { return tween; }
    /// Each time that it comes to its end. Listeners stay for the next time.
    Event<> completed;

protected:
    void OnEnable() override;
    void OnDisable() override { Pause(); }

private:
    Tween tween;
    Values first{};
    bool hasFirst = false;
};

} // namespace engine
