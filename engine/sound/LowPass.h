#pragma once

#include <cmath>
#include <numbers>

namespace engine {

/// Takes the heights out of interleaved stereo, 12 dB per octave. The cutoff may change at any time.
class LowPass
{
public:
    /// `cutoff` as a fraction of the sampling rate.
    void Run(float* samples, int frames, float cutoff)
    {
        // A state-variable filter in the form that keeps its sound while the cutoff moves.
        const float g = std::tan(std::numbers::pi_v<float> * std::fmin(cutoff, 0.49F));
        const float a1 = 1 / (1 + g * (g + std::numbers::sqrt2_v<float>));
        const float a2 = g * a1;
        const float a3 = g * a2;
        for (int side = 0; side < 2; ++side) {
            float& first = memory[side][0];
            float& second = memory[side][1];
            for (int i = side; i < frames * 2; i += 2) {
                const float rest = samples[i] - second;
                const float band = a1 * first + a2 * rest;
                const float low = second + a2 * first + a3 * rest;
                first = 2 * band - first;
                second = 2 * low - second;
                samples[i] = low;
            }
        }
    }
    void Reset() { *this = LowPass(); }

private:
    float memory[2][2] = {};
};

} // namespace engine
