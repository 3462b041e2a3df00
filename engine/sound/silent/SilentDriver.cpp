/*
 * Keeps a mixer running without a sound device: Update turns the passed unscaled time into a
 * sample position and renders up to it, and TakeMix hands out what was rendered since the call
 * before.
 */
#include "engine/core/Loop.h"
#include "engine/sound/AudioDriver.h"

#include <cmath>

namespace engine {

namespace {

class SilentDriver final : public AudioDriver
{
public:
    explicit SilentDriver(Mixer& mixer) : mixer(mixer) {}

    std::int64_t Update() override
    {
        if (isSuspended)
            return position;
        seconds += Loop::Get().UnscaledDeltaTime();
        // Rounds the total time, not each frame's share, so that rounding errors don't add up.
        const std::int64_t now = std::llround(seconds * Mixer::SamplingRate);
        while (position < now) {
            const auto count = static_cast<int>(std::min<std::int64_t>(now - position, chunk));
            // Without recording each chunk overwrites the last one, so the buffer stays small.
            const std::size_t start = isRecording ? mix.size() : 0;
            mix.resize(start + static_cast<std::size_t>(count) * 2);
            mixer.Render(mix.data() + start, count);
            position += count;
        }
        return position;
    }

    void SetSuspended(bool suspended) override { isSuspended = suspended; }

    std::vector<float> TakeMix() override
    {
        std::vector<float> taken;
        if (isRecording)
            taken.swap(mix);
        // The first call only starts the recording and returns nothing.
        isRecording = true;
        mix.clear();
        return taken;
    }

private:
    static constexpr std::int64_t chunk = 4096;

    Mixer& mixer;
    double seconds = 0;
    std::int64_t position = 0;
    std::vector<float> mix;
    bool isRecording = false;
    bool isSuspended = false;
};

} // namespace

std::unique_ptr<AudioDriver> MakeSilentDriver(Mixer& mixer)
{
    return std::make_unique<SilentDriver>(mixer);
}

} // namespace engine
