/*
 * Turns elements of an animation file into clips. Each track element yields one curve per animated
 * attribute, calls are sorted by time, and the clip's length is worked out last because it depends
 * on both. An attribute that can't be read is reported and skipped, while the rest of the clip
 * stays.
 */
#include "engine/anim/Clip.h"

#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

std::vector<AnimationTrack> ReadTracks(const SceneFile& file, pugi::xml_node element)
{
    std::vector<AnimationTrack> tracks;
    for (const auto attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        if (name == "node" || name == "name")
            continue;
        // Only the part before the first dot picks the property; the track keeps the full name.
        // Without a dot, `substr` takes everything.
        const Property* property = Property::Find(name.substr(0, name.find('.')));
        if (!property) {
            file.Report(element, "nothing can animate \"" + std::string(name) + "\"");
            continue;
        }
        // Caught for each attribute, so that one bad curve doesn't cost its neighbours.
        try {
            Curve curve = Curve::Parse(attribute.value(), property->readWord);
            if (property->isStepped)
                curve.MakeStepped();
            tracks.push_back({element.attribute("node").value(), std::string(name), std::move(curve)});
        } catch (const std::invalid_argument& e) {
            file.Report(element, std::string(name) + " " + e.what());
        }
    }
    return tracks;
}

AnimationClip AnimationClip::Read(const SceneFile& file, pugi::xml_node element)
{
    AnimationClip clip;
    clip.name = element.attribute("name").value();
    clip.isLooping = element.attribute("loop").as_bool();
    for (const auto inner : element.children("track")) {
        for (AnimationTrack& track : ReadTracks(file, inner))
            clip.tracks.push_back(std::move(track));
    }
    for (const auto inner : element.children("call")) {
        AnimationEvent event{inner.attribute("at").as_float(), inner.attribute("name").value(),
                             inner.attribute("value").as_float()};
        // The upper bound puts a call behind those of the same time, so they keep the file's
        // order.
        const auto place = std::ranges::upper_bound(clip.events, event.time, {}, &AnimationEvent::time);
        clip.events.insert(place, std::move(event));
    }

    for (const AnimationTrack& track : clip.tracks)
        clip.length = std::max(clip.length, track.curve.Length());
    if (!clip.events.empty())
        clip.length = std::max(clip.length, clip.events.back().time);
    // Replaces the derived length, even with a shorter one: keys up to 0.5 and a length of 0.2
    // give 0.2.
    if (const auto length = element.attribute("length"))
        clip.length = std::max(length.as_float(), 0.0F);
    return clip;
}

} // namespace engine
