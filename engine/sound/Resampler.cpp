/*
 * Turns the frames of a source into output frames at another speed, weighting the sixteen source
 * frames around each output place with a table that is built once. Read pulls into the window as
 * many frames as the output will pass, interpolates or copies, then drops the passed ones. Between
 * two reads the window is sixteen frames long again, with the next output frame at Centre or a
 * fraction behind it. The step may change from read to read, since only the fraction is carried
 * over.
 */
#include "engine/sound/Resampler.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr int Taps = 16;
constexpr int Centre = Taps / 2 - 1; ///< The tap that meets the frame at fraction 0.
constexpr int Phases = 256;
constexpr Resampler::Step One = Resampler::Step{1} << Resampler::FractionBits;

using Kernel = std::array<std::array<float, Taps>, Phases + 1>;

/// A sinc under a Blackman window, for each fraction of a frame.
Kernel MakeKernel()
{
    constexpr double pi = std::numbers::pi;
    Kernel kernel{};
    for (int phase = 0; phase <= Phases; ++phase) {
        double sum = 0;
        std::array<double, Taps> row{};
        for (int tap = 0; tap < Taps; ++tap) {
            const double x = tap - Centre - static_cast<double>(phase) / Phases;
            const double window =
                0.42 + 0.5 * std::cos(2 * pi * x / Taps) + 0.08 * std::cos(4 * pi * x / Taps);
            row[static_cast<std::size_t>(tap)] = (x == 0 ? 1 : std::sin(pi * x) / (pi * x)) * window;
            sum += row[static_cast<std::size_t>(tap)];
        }
        // The weights of a row add up to 1, so a steady signal keeps its level at every fraction.
        for (std::size_t tap = 0; tap < Taps; ++tap)
            kernel[static_cast<std::size_t>(phase)][tap] = static_cast<float>(row[tap] / sum);
    }
    return kernel;
}

const Kernel kernel = MakeKernel();

void Interpolate(const float* frames, Resampler::Step fraction, float* out)
{
    // A fraction of 0.501 gives the place 128.256: rows 128 and 129 are mixed, the latter with a
    // weight of 0.256.
    const double place = static_cast<double>(fraction) / static_cast<double>(One) * Phases;
    const auto phase = static_cast<std::size_t>(place);
    const auto rest = static_cast<float>(place - static_cast<double>(phase));
    const auto& a = kernel[phase];
    // The fraction is below one frame, so phase is 255 at most, and the extra last row serves as
    // its neighbour.
    const auto& b = kernel[phase + 1];
    float left = 0;
    float right = 0;
    for (std::size_t tap = 0; tap < Taps; ++tap) {
        const float weight = a[tap] + (b[tap] - a[tap]) * rest;
        left += frames[tap * 2] * weight;
        right += frames[tap * 2 + 1] * weight;
    }
    out[0] = left;
    out[1] = right;
}

} // namespace

Resampler::Step Resampler::MakeStep(double ratio)
{
    // More than that is a mistake in the content, and would only cost time.
    return static_cast<Step>(std::llround(std::clamp(ratio, 1.0 / 64, 64.0) * static_cast<double>(One)));
}

Resampler::Resampler(std::unique_ptr<SoundSource> source) : source(std::move(source))
{
    held.reserve((UsualRead + Taps) * 2);
}

void Resampler::Fill(int frames)
{
    const std::size_t before = held.size();
    held.resize(before + static_cast<std::size_t>(frames) * 2);
    int read = 0;
    if (!isDrained) {
        read = source->Read(held.data() + before, frames);
        if (read < frames) {
            isDrained = true;
            // Counted from the next output frame, not from the window's start. If the source ends
            // after 5 of the first 9 frames, 7 - 7 + 5 = 5 are left.
            framesLeft = static_cast<std::int64_t>(before / 2) - Centre + read;
        }
    }
    std::fill(held.begin() + static_cast<std::ptrdiff_t>(before) + read * 2, held.end(), 0.0F);
}

int Resampler::Read(float* out, int frames, Step step)
{
    if (!hasStarted) {
        hasStarted = true;
        // Seven silent frames stand before the source's first, and nine real ones complete the
        // sixteen. The first output frame so falls exactly on the source's first.
        held.assign(Centre * 2, 0.0F);
        Fill(Taps - Centre);
    }
    const Step end = fraction + step * static_cast<Step>(frames);
    const auto passed = static_cast<int>(end >> FractionBits);
    // Must come before the output is made: the last frame may begin at index `passed`, and needs
    // sixteen frames from there.
    Fill(passed);
    if (step == One && fraction == 0) {
        std::copy_n(held.begin() + Centre * 2, frames * 2, out);
    } else {
        Step at = fraction;
        for (int i = 0; i < frames; ++i, at += step)
            Interpolate(held.data() + (at >> FractionBits) * 2, at & (One - 1), out + i * 2);
    }
    // The vector keeps its memory here, so later reads of the same size take no more.
    held.erase(held.begin(), held.begin() + passed * 2);
    fraction = end & (One - 1);
    if (isDrained)
        framesLeft -= passed;
    return passed;
}

} // namespace engine
