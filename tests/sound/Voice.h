/*
 * Makes a quarter of a second of a vowel-like sound at 48000 samples a second: a falling sawtooth
 * goes through three resonances in turn and is then scaled to a peak of 0.5.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace engine {

/// A buzz of the vocal cords through three resonances: a vowel.
inline std::vector<float> Speak(float pitch, std::array<float, 3> formants)
{
    std::vector<float> sound(48000 / 4);
    for (std::size_t i = 0; i < sound.size(); ++i) {
        const double turns = static_cast<double>(i) * pitch / 48000;
        sound[i] = static_cast<float>(1 - 2 * (turns - std::floor(turns)));
    }
    for (const float hertz : formants) {
        const double radius = std::exp(-std::numbers::pi * 90 / 48000);
        const double a = 2 * radius * std::cos(2 * std::numbers::pi * hertz / 48000);
        // The radius is below 1, so the ringing dies away. The factor 1 - a - b below leaves a
        // constant input at its own level.
        const double b = -radius * radius;
        double before = 0;
        double earlier = 0;
        for (float& sample : sound) {
            const double now = sample * (1 - a - b) + a * before + b * earlier;
            earlier = std::exchange(before, now);
            sample = static_cast<float>(now);
        }
    }
    const float peak = std::abs(*std::ranges::max_element(sound, {}, [](float s) { return std::abs(s); }));
    for (float& sample : sound)
        sample *= 0.5F / peak;
    return sound;
}

} // namespace engine
