#pragma once

#include "engine/core/Delegate.h"
#include "engine/models/SkeletonAsset.h"

#include <functional>
#include <map>

namespace engine {

/// An animation that a track plays.
class TrackEntry : public Object
{
public:
    const SkeletonAsset::Animation* animation = nullptr; ///< None: the track lets go of the figure.
    int track = 0;
    bool loop = false;
    float trackTime = 0;   ///< Since its start, over all loops.
    float mixDuration = 0; ///< How long it takes to replace the one before.
    /// Each time it comes to its end.
    std::function<void(TrackEntry&)> onComplete;

    float AnimationEnd() const { return animation ? animation->length : 0; }
    /// Where in the animation it is.
    float AnimationTime() const;

private:
    friend class SkeletonAnimationState;
    Own<TrackEntry> from; ///< What it replaces, while it does.
    float mixTime = 0;
    float eventTime = -1; ///< Up to where events have been told.
};

/// A figure's bones and slots at one moment.
struct SkeletonPose
{
    std::vector<SkeletonAsset::Pose> bones;
    std::vector<std::string_view> pictures;
};

/// Plays animations on several tracks at once; the higher ones have the last word on what they move.
class SkeletonAnimationState
{
public:
    explicit SkeletonAnimationState(const SkeletonAsset& asset) : asset(asset) {}

    /// Throws when there is no such animation.
    TrackEntry& SetAnimation(int track, std::string_view animation, bool loop);
    TrackEntry& SetEmptyAnimation(int track, float mixDuration);
    TrackEntry* Current(int track) const;

    void Update(float seconds);
    void Apply(SkeletonPose& pose) const;

    Event<TrackEntry&, const std::string&> onEvent;

private:
    TrackEntry& Set(int track, const SkeletonAsset::Animation* animation, bool loop);
    void TellEvents(TrackEntry& entry);
    void Blend(const TrackEntry& entry, float weight, SkeletonPose& pose) const;

    const SkeletonAsset& asset;
    std::map<int, Own<TrackEntry>> tracks;
};

} // namespace engine
