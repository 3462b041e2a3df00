#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/Clip.h"
#include "engine/anim/Pose.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A stretch of a track in which properties go from one value to another. It may be changed before it plays,
/// such as to a text's length.
struct TimelineClip
{
    struct Change
    {
        std::string property;
        Values from{};
        Values to{};
    };

    std::string name;
    float start = 0;
    float length = 0;
    Ease ease = Ease::Default;
    std::vector<Change> changes;

    /// The values of "size"; zero where the clip doesn't change it.
    Vec2 StartSize() const;
    Vec2 EndSize() const;
    void SetStartSize(Vec2 size);
    void SetEndSize(Vec2 size);
};

struct TimelineTrack
{
    std::string name;
    std::vector<AnimationTrack> curves;
    std::vector<TimelineClip> clips; ///< By their start.

    TimelineClip* FindClip(std::string_view clip);
};

/// Plays a file below `timelines/`, whose tracks are bound to objects by name:
///
///     <timeline length="1.5">
///         <track name="Portrait" alpha="0: 0; 0.4: 1" />
///         <track name="Slogan">
///             <clip name="slogan_in" at="0.3" length="0.4" ease="OutCubic">
///                 <size from="0 40" to="300 40" />
///             </clip>
///         </track>
///     </timeline>
///
/// Between clips the last value holds, before the first one its start. A track is bound to the node of its
/// name below this one until something else is. Where there is no such file, every track exists and does
/// nothing.
class Director : public Component, public IFixedUpdate, private Animated
{
    COMPONENT(Director)

public:
    const std::string& Timeline() const { return timeline; }
    /// Changes the file. The time stays; bindings are made anew.
    void SetTimeline(std::string_view name);

    std::deque<TimelineTrack>& Tracks();
    /// None if the file lacks it.
    TimelineTrack* FindTrack(std::string_view name);
    /// A node, or one of its components. Throws `std::invalid_argument` when the file lacks the track.
    void Bind(std::string_view track, Object* object);

    double Time() const { return time; }
    void SetTime(double value) { time = value; }
    float Duration();
    /// Shows the present time.
    void Evaluate();

    void Play();
    void Pause() { isPlaying = false; }
    void Stop(); ///< Also goes back to the start, which shows when it plays again.
    bool IsPlaying() const { return isPlaying; }
    Task<> PlayToEnd(CancellationToken token = {});
    /// It has come to its end, or was stopped.
    Event<> stopped;

    bool playsByItself = true;
    bool hasFixedSteps = false; ///< Moves in the fixed steps instead of every frame.

protected:
    void OnEnable() override;
    void OnDisable() override { StopAnimating(); }

private:
    /// One property that a track changes, at its place in the pose.
    struct Binding
    {
        const TimelineTrack* track;
        std::string property;
        int place;
    };

    void Load();
    void BindTrack(const TimelineTrack& track, Object& object);
    void Animate(double delta, double unscaledDelta) override;
    void FixedUpdate() override;
    void Move(double delta);

    std::string timeline;
    std::deque<TimelineTrack> tracks; ///< Pointers to them stay valid.
    float length = 0;
    bool hasLoaded = false;
    bool isMissing = false;
    std::vector<Binding> bindings;
    Pose pose;
    double time = 0;
    bool isPlaying = false;
};

} // namespace engine
