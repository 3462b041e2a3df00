#pragma once

#include <array>
#include <span>

namespace engine {

enum class SpectrumWindow
{
    Rectangular,
    BlackmanHarris
};

/// How strong the frequencies are in the last samples, from 0 to half the sampling rate in equal bands. A
/// full sine gives 1 in its band. There are 64, 128, ... or 1024 bands; each needs two samples, and missing
/// ones count as silence.
void MeasureSpectrum(std::span<const float> samples, std::span<float> bands,
                     SpectrumWindow window = SpectrumWindow::BlackmanHarris);

/// What the last samples of a voice tell about the mouth that speaks.
struct VoiceShape
{
    float decibels = -96; ///< 0 at full scale.
    /// How much it sounds like each of the Japanese vowels: a, i, u, e, o. Together 1, or 0 in silence.
    std::array<float, 5> vowels{};
    float width = 0; ///< Of the lips, 0 to 1.
    float height = 0;

    /// Comes closer to another shape: by all of it after a time that is long against `window` seconds.
    void Follow(const VoiceShape& next, float seconds, float window);
};

/// Looks at up to 2048 samples; 1024 are enough.
VoiceShape MeasureVoice(std::span<const float> samples, int samplingRate);

} // namespace engine
