#pragma once

#include "engine/core/Task.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"

#include <array>
#include <vector>

namespace k7n {

/// Listens to a player and tells how loud a few bands of frequencies are.
class AudioSpectrum : public engine::Component, public engine::IUpdate
{
    COMPONENT(AudioSpectrum)

public:
    enum class BandType
    {
        FourBand,
        FourBandVisual,
        EightBand,
        TenBand,
        TwentySixBand,
        ThirtyOneBand
    };

    void SetSoundPlayer(engine::AudioPlayer* player);
    void Dispose() { analyzed = nullptr; }
    bool IsAttachSoundPlayer() const { return isAttached; }

    const std::vector<float>& Levels() const { return levels; }
    const std::vector<float>& PeakLevels() const { return peakLevels; } ///< They fall slowly.
    const std::vector<float>& MeanLevels() const { return meanLevels; }

    void Update() override;

protected:
    void Awake() override;
    void OnDestroy() override { Dispose(); }

private:
    float Loudest(float from, float to) const;

    BandType bandType = BandType::TenBand;
    int samplingRate = 44100;
    float fallSpeed = 0.08F;
    float sensibility = 8;

    engine::Ref<engine::AudioPlayer> analyzed;
    bool isAttached = false;
    std::array<float, 512> linearSpectrumLevels{};
    std::vector<float> levels;
    std::vector<float> peakLevels;
    std::vector<float> meanLevels;
};

/// A bar for each band.
class AudioSpectrumVisualizer : public engine::Component, public engine::IUpdate
{
    COMPONENT(AudioSpectrumVisualizer)

public:
    enum class SpectrumViewType
    {
        Horizontal, ///< Side by side; they grow upwards.
        Vertical    ///< One below the other; they grow to the right.
    };
    enum class SpectrumValueTupe
    {
        Level,
        Peek,
        Mean
    };

    /// Follows this player, unless it follows one already.
    void SetSoundPlayer(engine::AudioPlayer* player);
    void StopSoundPlayer();
    /// At `speed` a second, within 0.1 and 10; at once if that is 0.
    engine::Task<> SetStrength(float strength, float speed = 0, engine::CancellationToken token = {});
    /// Of bars that are made from now on.
    void SetColor(const engine::Color& value) { color = value; }

    void Update() override;

private:
    void MakeBars(int count);
    void SetBar(std::size_t index, float length);

    engine::Ref<k7n::AudioSpectrum> AudioSpectrum;
    SpectrumViewType viewType = SpectrumViewType::Horizontal;
    SpectrumValueTupe valueType = SpectrumValueTupe::Level;
    float spacing = 0;
    float strength = 1;
    engine::Color color{1, 1, 1, 1};

    engine::Vec2 unitSizeDelta;
    std::vector<engine::Ref<engine::Node>> meterRects;
    engine::Ref<engine::AudioPlayer> SoundPlayer;
};

} // namespace k7n
