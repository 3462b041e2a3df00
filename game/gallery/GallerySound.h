#pragma once

#include "engine/sound/Sound.h"
#include "engine/ui/Toggle.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Label;
class Line;
class Slider;
} // namespace engine

namespace k7n {

/// The scene's music and effects. What lies below it moves with the beat: `BeatLights`, `GalleryMixer`.
class GallerySound : public engine::Component
{
    COMPONENT(GallerySound)

public:
    engine::AudioPlayer& Music() const { return *music; }
    const engine::CueSheet& Effects() const { return *effects; }
    void PlayMusic(std::string_view cue);
    /// Does nothing where there is no gallery.
    static void PlayEffect(std::string_view cue);

protected:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    engine::Own<engine::CueSheet> AddSheet(std::string_view name);

    std::string cue;
    engine::Own<engine::CueSheet> songs;
    engine::Own<engine::CueSheet> effects;
    engine::Own<engine::CueSheet> controls;
    engine::Own<engine::AudioPlayer> music;
    engine::Own<engine::AudioPlayer> player;
};

/// One light for each beat of a bar.
class BeatLights : public engine::Component
{
    COMPONENT(BeatLights)

protected:
    void Start() override;

private:
    void Light(const engine::BeatInfo& beat);

    std::vector<engine::Ref<engine::Node>> lights;
};

/// The page on which music and effects are played and shown.
class GalleryMixer : public engine::Component, public engine::IUpdate
{
    COMPONENT(GalleryMixer)

public:
    void Update() override;

protected:
    void Start() override;

private:
    struct Song
    {
        engine::Ref<engine::Toggle> toggle;
        std::string cue;
        FIELDS(toggle, cue)
    };
    void ShowBeat(const engine::BeatInfo& beat);
    void AddEffectButtons();
    void ShowWave(std::span<const float> samples);
    void ShowSpectrum(std::span<const float> samples);

    engine::Ref<engine::Node> pulse;
    engine::Ref<engine::Node> ring;
    engine::Ref<engine::Label> barText;
    engine::Ref<engine::Label> beatText;
    engine::Ref<engine::Label> tempoText;
    std::vector<Song> songs;
    std::vector<engine::Ref<engine::Slider>> volumes;
    engine::Ref<engine::Toggle> filterSwitch;
    engine::Ref<engine::Toggle> pauseSwitch;
    engine::Ref<engine::Node> effectButton; ///< The template for each effect.
    engine::Ref<engine::Node> bar;          ///< The template for each band of the spectrum.
    engine::Ref<engine::Line> wave;
    std::vector<engine::Ref<engine::Node>> bars;
    std::vector<float> levels;
};

} // namespace k7n
