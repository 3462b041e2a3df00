#pragma once

#include "engine/sound/SoundSource.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

/// Reads a source at any speed. At its own speed the samples come out as they went in.
class Resampler
{
public:
    /// Frames of the source per frame of the output, in steps of 2^-32: ten minutes drift by less than a
    /// hundredth of a sample.
    using Step = std::uint64_t;
    static constexpr int FractionBits = 32;
    static Step MakeStep(double ratio);

    explicit Resampler(std::unique_ptr<SoundSource> source);

    SoundSource& Source() const { return *source; }
    /// Where in the source's frame the next output frame lies.
    Step Fraction() const { return fraction; }

    /// Fills stereo frames, silent ones after the source's end. Gives how many frames of the source have
    /// passed.
    int Read(float* out, int frames, Step step);
    /// The source has ended, and so has all that was read ahead.
    bool IsOver() const { return framesLeft <= 0; }

private:
    void Fill(int frames);

    std::unique_ptr<SoundSource> source;
    std::vector<float> held; ///< The frames around the next output frame.
    Step fraction = 0;
    bool hasStarted = false;
    bool isDrained = false;
    std::int64_t framesLeft = 1; ///< Counts only once the source is drained.
};

} // namespace engine
