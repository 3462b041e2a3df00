/*
 * Plays skeleton animations on numbered tracks and mixes them into a pose. Setting an animation
 * puts a new entry on its track and keeps the replaced one inside it for as long as the mix lasts.
 * Update moves the times on, tells events and completions, and ends finished mixes; Apply then
 * only reads those times and blends track after track, lowest number first, over what the pose
 * already holds. Listeners may set animations or times while Update runs, and much of its order is
 * there to allow that.
 */
#include "engine/models/SkeletonAnimation.h"

#include <cmath>
#include <stdexcept>

namespace engine {

// With a length of 2 and a track time of 5, a looping entry is at 1 and any other stays at 2.
// Without an animation the end is 0, and the early return keeps fmod from dividing by it.
float TrackEntry::AnimationTime() const
{
    const float end = AnimationEnd();
    if (end <= 0)
        return 0;
    return loop ? std::fmod(trackTime, end) : std::min(trackTime, end);
}

TrackEntry& SkeletonAnimationState::SetAnimation(int track, std::string_view name, bool loop)
{
    const SkeletonAsset::Animation* animation = asset.FindAnimation(name);
    // Thrown before Set is called, so an unknown name leaves the track as it was.
    if (!animation)
        throw std::invalid_argument("there is no animation " + std::string(name));
    return Set(track, animation, loop);
}

// The entry has no animation of its own; it only carries the mix in which the old one fades. It
// stays on the track afterwards, so Current still returns it.
TrackEntry& SkeletonAnimationState::SetEmptyAnimation(int track, float mixDuration)
{
    TrackEntry& entry = Set(track, nullptr, false);
    entry.mixDuration = mixDuration;
    return entry;
}

TrackEntry& SkeletonAnimationState::Set(int track, const SkeletonAsset::Animation* animation, bool loop)
{
    auto entry = New<TrackEntry>();
    entry->animation = animation;
    entry->track = track;
    entry->loop = loop;
    // A track that is used for the first time gets an empty place here, and the new entry then has
    // nothing to mix from. With the mixDuration of 0 that a new entry has, the next Update drops
    // the old one; a caller who wants a soft change sets it on the returned entry.
    Own<TrackEntry>& place = tracks[track];
    entry->from = std::move(place);
    if (entry->from)
        entry->from->from = nullptr; // Two at a time are enough for a soft change.
    place = entry;
    return *place;
}

TrackEntry* SkeletonAnimationState::Current(int track) const
{
    const auto found = tracks.find(track);
    return found == tracks.end() ? nullptr : found->second.Get();
}

void SkeletonAnimationState::Update(float seconds)
{
    // What hears of an event may set other animations.
    std::vector<Own<TrackEntry>> now;
    // The copies keep each entry alive although a listener replaces it, and the loop below doesn't
    // walk a map that is being changed. An entry set meanwhile gets its first time in the next
    // Update.
    for (const auto& [track, entry] : tracks)
        now.push_back(entry);
    for (const Own<TrackEntry>& entry : now) {
        if (entry->from) {
            entry->mixTime += seconds;
            // Only the time of the replaced entry goes on here, so that it keeps moving while it
            // fades; its events and its completion are not told.
            entry->from->trackTime += seconds;
            if (entry->mixTime >= entry->mixDuration)
                entry->from = nullptr;
        }
        if (!entry->animation)
            continue;
        const float end = entry->AnimationEnd();
        const float before = entry->trackTime;
        entry->trackTime += seconds;
        TellEvents(*entry);
        // With a length of 2, going from 1.9 to 2.1 takes the round from 0 to 1. A frame that
        // passes several rounds still completes once. Without a loop only the step over the end
        // counts, not the time spent there.
        const bool isRound =
            end > 0 && (entry->loop ? std::floor(entry->trackTime / end) > std::floor(before / end)
                                    : before < end && entry->trackTime >= end);
        // A listener in TellEvents may have put something else on the track; the replaced entry
        // then doesn't complete.
        if (isRound && entry->onComplete && Current(entry->track) == entry.Get()) {
            const auto call = entry->onComplete; // The call may replace it.
            call(*entry);
        }
    }
}

/// Each event once, also those at the very start and those that a long frame has passed.
void SkeletonAnimationState::TellEvents(TrackEntry& entry)
{
    const SkeletonAsset::Animation& animation = *entry.animation;
    const float to = entry.trackTime;
    // Events count when they lie after `from` and not after `to`. The start value of -1 lets an
    // event at 0 through. The mark moves before any listener is called, and it also follows a time
    // that was set back, so those events are told again.
    const float from = std::exchange(entry.eventTime, to);
    if (animation.events.empty() || to <= from)
        return;
    const float length = animation.length;
    const int firstRound = entry.loop && length > 0 ? static_cast<int>(std::max(from, 0.0F) / length) : 0;
    const int lastRound = entry.loop && length > 0 ? static_cast<int>(to / length) : 0;
    // With a length of 2 and an event at 0.5, going from 1.9 to 4.6 covers rounds 0 to 2: 0.5 has
    // been passed already, 2.5 and 4.5 are told.
    for (int round = firstRound; round <= lastRound; ++round) {
        for (const SkeletonAsset::Animation::Event& event : animation.events) {
            const float at = static_cast<float>(round) * length + event.time;
            if (at <= from || at > to)
                continue;
            onEvent(entry, event.name);
            if (entry.trackTime != to) { // A listener has set another time.
                entry.eventTime = entry.trackTime;
                return;
            }
        }
    }
}

void SkeletonAnimationState::Blend(const TrackEntry& entry, float weight, SkeletonPose& pose) const
{
    if (!entry.animation || weight <= 0)
        return;
    using Kind = SkeletonAsset::Animation::Track::Kind;
    const float time = entry.AnimationTime();
    for (const SkeletonAsset::Animation::Track& track : entry.animation->tracks) {
        const auto index = static_cast<std::size_t>(track.bone);
        const SkeletonAsset::Pose& setup = asset.bones[index].setup;
        SkeletonAsset::Pose& bone = pose.bones[index];
        const float change = track.curve(time);
        // Goes from what lower tracks have left towards this track's value, so bones without a
        // track here keep what they had.
        const auto blend = [weight](float& value, float to) { value = Lerp(value, to, weight); };
        switch (track.kind) {
        case Kind::X:
            blend(bone.position.x, setup.position.x + change);
            break;
        case Kind::Y:
            blend(bone.position.y, setup.position.y + change);
            break;
        case Kind::Angle:
            blend(bone.angle, setup.angle + change);
            break;
        case Kind::ScaleX:
            // Scale curves multiply where the others add, so 1 is their rest value: a setup scale
            // of 2 and a curve at 1.5 aim at 3.
            blend(bone.scale.x, setup.scale.x * change);
            break;
        case Kind::ScaleY:
            blend(bone.scale.y, setup.scale.y * change);
            break;
        }
    }
    // Pictures can't be mixed, so they switch as a whole at half weight.
    if (weight < 0.5F)
        return;
    for (const SkeletonAsset::Animation::Change& change : entry.animation->changes) {
        // The changes are sorted by time, so the last one written for a slot is the latest that
        // has been reached.
        if (change.time <= time)
            pose.pictures[static_cast<std::size_t>(change.slot)] = change.picture;
    }
}

void SkeletonAnimationState::Apply(SkeletonPose& pose) const
{
    for (const auto& [track, entry] : tracks) {
        // The lower bound avoids a division by zero when Apply comes before the first Update of an
        // entry without a mix; its weight is then 0 and the old one still shows.
        const float weight = entry->from ? entry->mixTime / std::max(entry->mixDuration, 1e-4F) : 1;
        // Under a new animation the old one stays at full weight and is covered bit by bit; fading
        // both would let lower tracks shine through. Towards an empty entry it really fades: 0.1 s
        // into a mix of 0.4 s it has 0.75 left.
        if (entry->from)
            Blend(*entry->from, entry->animation ? 1 : 1 - weight, pose);
        Blend(*entry, weight, pose);
    }
}

} // namespace engine
