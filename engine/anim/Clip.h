#pragma once

#include "engine/anim/Property.h"

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneFile;

/// A call that an animation makes at a marked moment.
struct AnimationEvent
{
    float time = 0;
    std::string name;
    float value = 0;
};

/// One property of one object over time.
struct AnimationTrack
{
    std::string node; ///< Its path below the animated object; empty for that object itself.
    std::string property;
    Curve curve;
};

struct AnimationClip
{
    std::string name;
    float length = 0;
    bool isLooping = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events; ///< By time.

    /// Reads an element with its tracks and calls:
    ///
    ///     <state name="in" length="0.5" loop="false">
    ///         <track node="Panel/Title" alpha="0: 0; 0.2: 1" y="0: -40; 0.3: 0 OutBack" />
    ///         <call at="0.3" name="PlayTitleVoice" value="2" />
    ///     </state>
    ///
    /// Without a length it is as long as the last key or call. What can't be read is logged with its line.
    static AnimationClip Read(const SceneFile& file, pugi::xml_node element);
};

/// The tracks that an element's attributes describe.
std::vector<AnimationTrack> ReadTracks(const SceneFile& file, pugi::xml_node element);

} // namespace engine
