/*
 * Turns the samples that a player is putting out into levels for a number of frequency bands and
 * draws them each frame, as bars or as a line. Both Update methods go through SpectrumOf. The bars
 * move only part of the way to their new heights, while the line follows the levels directly.
 */
#include "game/debug/Spectrum.h"

#include "engine/scene/Templates.h"
#include "engine/sound/Analysis.h"

#include <algorithm>
#include <array>
#include <bit>

namespace k7n::DebugMode {

REGISTER_COMPONENT(AudioVisualizer_Visual, engine::Component, visualParent, contentPrefab, count)
REGISTER_COMPONENT(AudioVisualizer_Line, engine::Component, lineRenderer)

namespace {

std::vector<float> SpectrumOf(const engine::AudioPlayer* player, int bands, engine::SpectrumWindow window)
{
    std::vector<float> samples(static_cast<std::size_t>(bands) * 2);
    // ReadSamples fills the buffer before resize cuts it to the number read, which is 0 without a
    // player; levels keeps its length regardless.
    samples.resize(player ? static_cast<std::size_t>(player->ReadSamples(samples)) : 0);
    std::vector<float> levels(static_cast<std::size_t>(bands));
    engine::MeasureSpectrum(samples, levels, window);
    return levels;
}

} // namespace

// Bars

int AudioVisualizer_Visual::ClosestSampling(int wanted)
{
    // Clamping keeps both powers within 64 to 1024. 700 lies 188 above 512 and 324 below 1024, so
    // 512 wins; 96, halfway, goes up to 128.
    const auto number = static_cast<unsigned>(std::clamp(wanted, 64, 1024));
    const unsigned below = std::bit_floor(number);
    const unsigned above = std::bit_ceil(number);
    return static_cast<int>(number - below < above - number ? below : above);
}

float AudioVisualizer_Visual::NextHeight(float height, float level, float senstivity)
{
    constexpr float Gain = 410 * 5;
    // A level of 0.1 aims at 205 + 15 = 220; from 15 with a senstivity of 0.5 the bar gets to
    // 117.5 in this frame.
    const float target = level * Gain + min_Height;
    return std::clamp(height + (target - height) * std::clamp(senstivity, 0.0F, 1.0F), min_Height,
                      max_Height);
}

void AudioVisualizer_Visual::Awake()
{
    for (int i = 0; i < count; ++i) {
        visualizerContents.emplace_back(engine::Instantiate(*contentPrefab, visualParent.Get()));
        visualizerContents.back()->SetActive(true);
    }
}

void AudioVisualizer_Visual::Update()
{
    const auto levels = SpectrumOf(audioSource.Get(), sampling, engine::SpectrumWindow::Rectangular);
    for (std::size_t i = 0; i < std::min(levels.size(), visualizerContents.size()); ++i) {
        engine::Node& bar = *visualizerContents[i];
        bar.SetHeight(NextHeight(bar.Size().y, levels[i], updateSenstivity));
    }
}

// A line

void AudioVisualizer_Line::Update()
{
    if (!audioSource || audioSource->Status() != engine::PlayerStatus::Playing)
        return;
    const auto levels = SpectrumOf(audioSource.Get(), RESOLUTION, engine::SpectrumWindow::BlackmanHarris);
    // Music has next to nothing in the upper half.
    const engine::Vec2 size = GetNode().Size();
    std::vector<engine::Vec2> points;
    for (std::size_t i = 0; i < RESOLUTION / 2; ++i)
        points.push_back({(static_cast<float>(i) / (RESOLUTION / 2) - 0.5F) * size.x,
                          std::min(levels[i] * m_AmpGain, size.y) - size.y / 2});
    lineRenderer->SetPoints(std::move(points));
}

} // namespace k7n::DebugMode
