/*
 * Feeds made-up sound to the voice and spectrum measurements and compares the results with what
 * was put in. Voices come from Speak, which gets a pitch and three formants; the spectrum is
 * checked with a sine of known strength.
 */
#include "engine/sound/Analysis.h"

#include "tests/sound/Voice.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

using namespace engine;

TEST(Analysis, FindsTheVowelsOfLowAndHighVoices)
{
    const std::array<float, 3> formants[] = {
        {800, 1250, 2700}, {300, 2300, 3000}, {350, 1300, 2400}, {500, 1950, 2600}, {500, 850, 2500}};
    for (const float pitch : {120.0F, 230.0F}) {
        for (std::size_t vowel = 0; vowel < 5; ++vowel) {
            auto wanted = formants[vowel];
            // The high voice gets formants 12 % higher, 800 Hz becoming 896, so a vowel must be
            // found without exact frequencies.
            for (float& hertz : wanted)
                hertz *= pitch > 200 ? 1.12F : 1;
            const VoiceShape shape = MeasureVoice(Speak(pitch, wanted), 48000);
            const auto found = std::ranges::max_element(shape.vowels) - shape.vowels.begin();
            EXPECT_EQ(found, static_cast<std::ptrdiff_t>(vowel)) << pitch;
            EXPECT_GT(shape.height, 0.1F);
        }
    }
}

TEST(Analysis, AQuietVoiceClosesTheMouthWithinTheSmoothingTime)
{
    VoiceShape mouth = MeasureVoice(Speak(120, {800, 1250, 2700}), 48000);
    EXPECT_NEAR(mouth.decibels, -14, 5);
    const VoiceShape silence = MeasureVoice(std::vector<float>(1024), 48000);
    EXPECT_EQ(silence.decibels, -96);
    // Twelve frames are 0.2 s, twice the 0.1 s that Follow is given.
    for (int frame = 0; frame < 12; ++frame)
        mouth.Follow(silence, 1.0F / 60, 0.1F);
    EXPECT_LT(mouth.height, 0.01F);
}

TEST(Analysis, ASineFillsItsBandOnly)
{
    std::vector<float> samples(3000);
    // A hundred periods in 1024 samples put the sine right on band 100 of the 512.
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] =
            static_cast<float>(0.5 * std::sin(2 * std::numbers::pi * 100 * static_cast<double>(i) / 1024));
    std::vector<float> bands(512);
    for (const auto window : {SpectrumWindow::Rectangular, SpectrumWindow::BlackmanHarris}) {
        MeasureSpectrum(samples, bands, window);
        EXPECT_NEAR(bands[100], 0.5F, 1e-3F);
        // Bands 95 to 105 are left out, as a window spreads the sine to its neighbours.
        EXPECT_LT(*std::max_element(bands.begin(), bands.begin() + 95), 1e-3F);
        EXPECT_LT(*std::max_element(bands.begin() + 106, bands.end()), 1e-3F);
    }
    // Without samples, the figures of the last round must give way to zeros.
    MeasureSpectrum(std::span(samples).first(0), bands);
    EXPECT_EQ(*std::ranges::max_element(bands), 0);
}
