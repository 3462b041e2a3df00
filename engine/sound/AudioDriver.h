#pragma once

#include "engine/sound/Mixer.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

/// Lets a mixer run, and tells how much of it has been heard.
class AudioDriver
{
public:
    virtual ~AudioDriver() = default;
    /// Called once a frame. Gives the output frame that is heard now.
    virtual std::int64_t Update() = 0;
    /// Holds everything, as long as the app is in the background.
    virtual void SetSuspended(bool suspended) = 0;
    virtual std::vector<float> TakeMix() { return {}; }
};

/// Mixes by the engine's clock and plays nothing.
std::unique_ptr<AudioDriver> MakeSilentDriver(Mixer& mixer);
/// Throws when the machine has no device for sound.
std::unique_ptr<AudioDriver> MakeOpenAlDriver(Mixer& mixer);

} // namespace engine
