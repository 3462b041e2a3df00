#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Line.h"
#include "engine/sound/Sound.h"

#include <vector>

namespace k7n::DebugMode {

/// The frequencies of what plays, as a row of bars.
class AudioVisualizer_Visual : public engine::Component, public engine::IUpdate
{
    COMPONENT(AudioVisualizer_Visual)

public:
    int sampling = 1024;           ///< Bands: a power of two from 64 to 1024.
    float updateSenstivity = 0.5F; ///< How much of the way to its height a bar goes with each frame.

    void SetSoundPlayer(engine::AudioPlayer* player) { audioSource = player; }
    void Update() override;

    /// The power of two that is closest to a number, as far as it may be chosen.
    static int ClosestSampling(int wanted);
    static float NextHeight(float height, float level, float senstivity);

protected:
    void Awake() override;

private:
    static constexpr float min_Height = 15;
    static constexpr float max_Height = 425;

    Ref<engine::Node> visualParent;
    Ref<engine::Node> contentPrefab;
    int count = 64;
    Ref<engine::AudioPlayer> audioSource;
    std::vector<Ref<engine::Node>> visualizerContents; ///< The bars, the lowest frequencies first.
};

/// The same as a line, which stands still while nothing plays.
class AudioVisualizer_Line : public engine::Component, public engine::IUpdate
{
    COMPONENT(AudioVisualizer_Line)

public:
    void SetSoundPlayer(engine::AudioPlayer* player) { audioSource = player; }
    void Update() override;

private:
    static constexpr std::size_t RESOLUTION = 1024;

    Ref<engine::Line> lineRenderer;
    Ref<engine::AudioPlayer> audioSource;
    float m_AmpGain = 300;
};

} // namespace k7n::DebugMode
