#pragma once

#include "engine/sound/Bank.h"
#include "engine/sound/SoundSource.h"

#include <memory>
#include <vector>

namespace engine {

/// How a cue runs from its start over its loop to its end. Places are frames of the cue's sampling rate.
struct CueCourse
{
    std::int64_t start = 0;
    std::int64_t loopStart = 0;
    std::int64_t loopEnd = 0; ///< 0: no loop.
    std::int64_t length = 0;

    CueCourse() = default;
    /// With `loops`, a cue without a loop of its own starts again from the front.
    CueCourse(const BankCue& cue, std::int64_t start, bool loops);

    bool LoopsAt(std::int64_t at) const { return loopEnd > 0 && at == loopEnd; }
    /// Where the way from `at` next leads somewhere else: the loop's end or the cue's.
    std::int64_t NextTurn(std::int64_t at) const { return loopEnd > 0 && at <= loopEnd ? loopEnd : length; }
};

/// The sound of a started cue: its tracks, each where it belongs.
class CueStream final : public SoundSource
{
public:
    /// Opens the waves of these tracks; throws when one can't be decoded.
    CueStream(std::shared_ptr<const Bank> bank, const BankCue& cue, const CueCourse& course,
              const std::vector<int>& tracks);

    int SamplingRate() const override { return cue.samplingRate; }
    int Read(float* out, int frames) override;

    /// Fades tracks in and out, in the order in which they were given. Before the first reading: at once.
    void SetAudible(const std::vector<bool>& audible);

private:
    struct Track
    {
        std::unique_ptr<WaveReader> wave;
        std::int64_t start;
        float volume;
        float gain = 1;
        bool isAudible = true;
        bool isInPlace = false; ///< The wave stands where the cue does.
    };
    void Mix(Track& track, float* out, int frames);
    float NextGain(const Track& track, int frames) const;

    std::shared_ptr<const Bank> bank;
    const BankCue& cue;
    CueCourse course;
    std::vector<Track> tracks;
    std::vector<float> scratch;
    std::int64_t at;
    bool hasStarted = false;
};

} // namespace engine
