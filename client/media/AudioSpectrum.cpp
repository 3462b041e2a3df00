/*
 * Measures how loud a player is in bands of frequencies and draws a bar for each band.
 * AudioSpectrum reads samples in Update, turns them into 512 spectrum values and keeps the loudest
 * of each band as level, falling peak and smoothed mean. AudioSpectrumVisualizer hands its player
 * to AudioSpectrum, picks one of these three lists in its own Update and sets the bar lengths from
 * it.
 */
#include "client/media/AudioSpectrum.h"

#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/sound/Analysis.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace k7n {

REGISTER_COMPONENT(AudioSpectrum, engine::Component, bandType, samplingRate, fallSpeed, sensibility)
REGISTER_COMPONENT(AudioSpectrumVisualizer, engine::Component, AudioSpectrum, viewType, valueType, spacing,
                   strength, color)

namespace {

constexpr std::array<float, 31> thirds{20,   25,   31.5F, 40,   50,   63,    80,    100,   125,  160,  200,
                                       250,  315,  400,   500,  630,  800,   1000,  1250,  1600, 2000, 2500,
                                       3150, 4000, 5000,  6300, 8000, 10000, 12500, 16000, 20000};
constexpr std::array<float, 10> octaves{31.5F, 63, 125, 250, 500, 1000, 2000, 4000, 8000, 16000};
constexpr std::array<float, 8> eight{63, 125, 500, 1000, 2000, 4000, 6000, 8000};
constexpr std::array<float, 4> four{125, 500, 1000, 2000};
constexpr std::array<float, 4> fourVisual{250, 400, 600, 800};

/// The middle frequencies, and how far each band reaches from there.
struct Bands
{
    // Looks into the constant arrays above, so Bands can be returned and copied freely.
    std::span<const float> centres;
    // A band runs from centre / factor to centre * factor: 1000 with 1.414 covers about 707 to
    // 1414, where the band of 2000 begins. Centres that lie closer together, such as 4000 and
    // 6000, give bands that overlap.
    float factor;
};

Bands BandsOf(AudioSpectrum::BandType type)
{
    using Type = AudioSpectrum::BandType;
    switch (type) {
    case Type::FourBand:
        return {four, 1.414F};
    case Type::FourBandVisual:
        return {fourVisual, 1.26F};
    case Type::EightBand:
        return {eight, 1.414F};
    case Type::TenBand:
        return {octaves, 1.414F};
    case Type::TwentySixBand:
        // Leaves out the first centre and the last four, so it runs from 25 to 8000.
        return {std::span(thirds).subspan(1, 26), 1.122F};
    case Type::ThirtyOneBand:
        return {thirds, 1.122F};
    }
    return {octaves, 1.414F};
}

} // namespace

// Fixes the number of bands. Update runs over this many and indexes the centres of bandType with
// it, so the type must not change to one with fewer bands later.
void AudioSpectrum::Awake()
{
    const std::size_t count = BandsOf(bandType).centres.size();
    levels.resize(count);
    peakLevels.resize(count);
    meanLevels.resize(count);
}

void AudioSpectrum::SetSoundPlayer(engine::AudioPlayer* player)
{
    analyzed = player;
    // Kept apart from the pointer: after Dispose, Update goes on without samples, while a null
    // player given here halts it and the last levels stay.
    isAttached = player != nullptr;
}

float AudioSpectrum::Loudest(float from, float to) const
{
    const auto indexOf = [this](float frequency) {
        // The 512 values span half the sampling rate: at 44100, 1000 gives 1000 / 44100 * 1024 =
        // 23.2, so index 23. The highest bands can pass the end and are held at 511.
        const float index = std::floor(frequency / static_cast<float>(samplingRate) * 2 * 512);
        return static_cast<std::ptrdiff_t>(std::clamp(index, 0.0F, 511.0F));
    };
    const auto begin = linearSpectrumLevels.begin();
    // The end index is included, so the range is not empty even where both limits meet: the band
    // around 20 has index 0 for both.
    return *std::max_element(begin + indexOf(from), begin + indexOf(to) + 1);
}

void AudioSpectrum::Update()
{
    if (!isAttached)
        return;
    std::array<float, 1024> samples{};
    const int count = analyzed ? analyzed->ReadSamples(samples) : 0;
    engine::MeasureSpectrum(std::span(samples).first(static_cast<std::size_t>(count)), linearSpectrumLevels);

    const Bands bands = BandsOf(bandType);
    const auto seconds = static_cast<float>(engine::Loop::Get().DeltaTime());
    // Depends on the time passed, so the mean moves alike at any frame rate. With sensibility 8
    // and 1/60 second this is about 0.875: a mean of 0 moves to 0.125 for a value of 1.
    const float filter = std::exp(-sensibility * seconds);
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const float value = Loudest(bands.centres[i] / bands.factor, bands.centres[i] * bands.factor);
        levels[i] = value;
        // Rises at once and falls by fallSpeed a second: at 0.08, a peak of 0.5 is 0.46 after half
        // a second of silence.
        peakLevels[i] = std::max(value, peakLevels[i] - fallSpeed * seconds);
        meanLevels[i] = value - filter * (value - meanLevels[i]);
    }
}

void AudioSpectrumVisualizer::SetSoundPlayer(engine::AudioPlayer* player)
{
    if (!player || SoundPlayer)
        return;
    SoundPlayer = player;
    AudioSpectrum->SetSoundPlayer(player);
}

void AudioSpectrumVisualizer::StopSoundPlayer()
{
    // Lets SetSoundPlayer accept a player again.
    SoundPlayer = nullptr;
    for (std::size_t i = 0; i < meterRects.size(); ++i)
        SetBar(i, 0);
}

engine::Task<> AudioSpectrumVisualizer::SetStrength(float wanted, float speed,
                                                    engine::CancellationToken token)
{
    if (speed <= 0) {
        strength = wanted;
        return {};
    }
    // The time is the distance divided by the speed: from 1 to 4 at 2 a second takes 1.5 seconds.
    return engine::Tweens::To<float>(
               [this] { return strength; },
               [this](const float& value) { strength = std::clamp(value, 0.1F, 10.0F); }, wanted,
               std::abs(wanted - strength) / speed)
        .SetEase(engine::Ease::Linear)
        .SetTarget(this)
        .Wait(token);
}

void AudioSpectrumVisualizer::Update()
{
    if (!AudioSpectrum || !AudioSpectrum->IsAttachSoundPlayer())
        return;
    const std::vector<float>& values = valueType == SpectrumValueTupe::Level  ? AudioSpectrum->Levels()
                                       : valueType == SpectrumValueTupe::Peek ? AudioSpectrum->PeakLevels()
                                                                              : AudioSpectrum->MeanLevels();
    // Bars are made here at the first Update, once the number of bands is known.
    if (meterRects.size() != values.size())
        MakeBars(static_cast<int>(values.size()));
    // Adding 1 makes silence 0 instead of minus infinity. A value of 9 gives a length of 1, which
    // SetBar multiplies by the unit size.
    for (std::size_t i = 0; i < values.size(); ++i)
        SetBar(i, strength * std::log10(values[i] + 1));
}

// Needs unitSizeDelta from MakeBars; the thickness stays one unit.
void AudioSpectrumVisualizer::SetBar(std::size_t index, float length)
{
    const bool isHorizontal = viewType == SpectrumViewType::Horizontal;
    meterRects[index]->SetSizeDelta(isHorizontal ? engine::Vec2{unitSizeDelta.x, length * unitSizeDelta.y}
                                                 : engine::Vec2{length * unitSizeDelta.x, unitSizeDelta.y});
}

void AudioSpectrumVisualizer::MakeBars(int count)
{
    for (const auto& bar : meterRects)
        bar->Destroy();
    meterRects.clear();
    const bool isHorizontal = viewType == SpectrumViewType::Horizontal;
    const engine::Vec2 size = GetNode().Size();
    const auto bars = static_cast<float>(count);
    // The spacing is taken off once for each bar: 10 bars in 320 with spacing 2 are (320 - 20) /
    // 10 = 30 thick and begin at 0, 32, 64 and so on.
    const float unit = ((isHorizontal ? size.x : size.y) - spacing * bars) / bars;
    unitSizeDelta = {unit, unit};
    // Anchor and pivot share this corner, so a bar grows away from it: up from the bottom left, or
    // right from the top left, where the positions go down and are negative.
    const engine::Vec2 corner{0, isHorizontal ? 0.0F : 1.0F};
    for (int i = 0; i < count; ++i) {
        engine::Node* bar = GetNode().AddChild("Metar_" + std::to_string(i));
        bar->SetAnchors(corner, corner);
        bar->SetPivot(corner);
        const float at = (unit + spacing) * static_cast<float>(i);
        bar->SetAnchoredPosition(isHorizontal ? engine::Vec2{at, 0} : engine::Vec2{0, -at});
        auto* image = bar->AddComponent<engine::Image>();
        image->SetColor(color);
        image->SetRaycastTarget(false);
        meterRects.emplace_back(bar);
    }
}

} // namespace k7n
