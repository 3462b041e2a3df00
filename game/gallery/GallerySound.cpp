/*
 * Plays the gallery's music and effects and makes them visible. GallerySound owns two players and
 * three cue sheets, loaded in Awake so that Start can already play. BeatLights and GalleryMixer
 * find it among their parents and listen to its music's beat, which sets off their lights, pulse
 * and numbers. Each frame the mixer also reads the latest samples and draws them as a wave and as
 * bars.
 */
#include "game/gallery/GallerySound.h"

#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Line.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "engine/sound/Analysis.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace k7n {

using namespace engine;

REGISTER_COMPONENT(GallerySound, Component, cue)
REGISTER_COMPONENT(BeatLights, Component, lights)
REGISTER_COMPONENT(GalleryMixer, Component, pulse, ring, barText, beatText, tempoText, songs, volumes,
                   filterSwitch, pauseSwitch, effectButton, bar, wave)

namespace {

constexpr int Bands = 512;
constexpr int Bars = 32;

/// Each bar shows some bands; higher ones more of them, as we hear it.
int FirstBandOf(int bar)
{
    // The power spreads the bars evenly by ratio, and bar / 4 pushes them a little further apart.
    // Bar 0 starts at band 1, bar 16 at 19 + 4 = 23 and bar 31 at 298 + 7 = 305. The end of the
    // last bar, 358 + 8 = 366, still lies within the 512 bands.
    return static_cast<int>(std::lround(std::pow(Bands * 0.7, static_cast<double>(bar) / Bars))) + bar / 4;
}

} // namespace

// GallerySound

Own<CueSheet> GallerySound::AddSheet(std::string_view name)
{
    const std::string path = "sounds/" + std::string(name);
    // The .awb file is optional; a sheet without one is added with empty bytes in its place.
    const bool hasStream = HasContent(path + ".awb");
    return AudioSystem::Get().AddCueSheet(name, ReadContent(path + ".acb"),
                                          hasStream ? ReadContent(path + ".awb") : Bytes());
}

void GallerySound::Awake()
{
    music = AudioSystem::Get().MakePlayer();
    // Only the music player gets a fader, so songs fade in and out while effects start at once.
    music->AttachFader();
    music->SetFadeIn(700);
    music->SetFadeOut(700);
    player = AudioSystem::Get().MakePlayer();
    songs = AddSheet("local_bgm");
    effects = AddSheet("local_se");
    controls = AddSheet("ActionControl");
}

void GallerySound::Start()
{
    PlayMusic(cue);
}

void GallerySound::OnDestroy()
{
    for (const auto& sheet : {songs, effects, controls}) {
        // A sheet is null if Awake never got to load it.
        if (sheet)
            AudioSystem::Get().RemoveCueSheet(sheet->Name());
    }
}

void GallerySound::PlayMusic(std::string_view wanted)
{
    music->SetCue("local_bgm", wanted);
    music->Start();
}

void GallerySound::PlayEffect(std::string_view cue)
{
    // Static, so that any page can play an effect without a reference to this component. In a
    // scene without a GallerySound the call does nothing.
    const auto all = SceneManager::Get().FindAll<GallerySound>();
    if (all.empty())
        return;
    all.front()->player->SetCue("", cue);
    all.front()->player->Start();
}

// BeatLights

void BeatLights::Start()
{
    GetInParent<GallerySound>()->Music().beat.Add(Bind(this, &BeatLights::Light));
}

void BeatLights::Light(const BeatInfo& beat)
{
    // Wraps around if a bar has more beats than there are lights: with four lights, beat 5 takes
    // light 1.
    const auto current = static_cast<std::size_t>(beat.beat) % lights.size();
    auto* light = lights[current]->Get<Graphic>();
    light->SetAlpha(1);
    // 60 / bpm is the length of one beat, 0.5 seconds at 120, so the light has dimmed when the
    // next beat comes.
    Tweens::Fade(light, 0.25F, 60 / beat.bpm);
    Tweens::Kill(lights[current]);
    // Beat 0 opens the bar and gets the bigger jump.
    lights[current]->SetScale(beat.beat == 0 ? 1.7F : 1.35F);
    Tweens::Scale(lights[current], 1, 60 / beat.bpm);
}

// GalleryMixer

void GalleryMixer::Start()
{
    auto* sound = GetInParent<GallerySound>();
    sound->Music().beat.Add(Bind(this, &GalleryMixer::ShowBeat));
    for (const Song& song : songs) {
        // Bound to sound, the object that the lambda uses. The cue is copied, so it doesn't depend
        // on the list.
        song.toggle->onValueChanged.Add(Delegate<void(bool)>(sound, [sound, cue = song.cue](bool isOn) {
            // The toggle that goes off reports too, and must not start its song again.
            if (isOn)
                sound->PlayMusic(cue);
        }));
    }
    // A slider's place in the list is the number of its category, so the order in the scene
    // matters.
    for (int category = 0; category < static_cast<int>(volumes.size()); ++category) {
        volumes[static_cast<std::size_t>(category)]->onValueChanged.Add(
            Lasting([category](float value) { AudioSystem::Get().SetCategoryVolume(category, value); }));
    }
    filterSwitch->onValueChanged.Add(
        [](bool isOn) { GallerySound::PlayEffect(isOn ? "bgm_filter_action_on" : "bgm_filter_action_off"); });
    pauseSwitch->onValueChanged.Add(
        Delegate<void(bool)>(sound, [sound](bool isOn) { sound->Music().Pause(isOn); }));
    AddEffectButtons();
    for (int i = 0; i < Bars; ++i)
        bars.push_back(Instantiate(*bar, bar->Parent()));
    // One remembered height for each bar, starting at 0. ShowSpectrum needs both lists filled.
    levels.resize(Bars);
}

void GalleryMixer::AddEffectButtons()
{
    for (const CueInfo& cue : GetInParent<GallerySound>()->Effects().Cues()) {
        Node* button = Instantiate(*effectButton, effectButton->Parent());
        button->GetInChildren<Label>(true)->SetText(cue.name);
        button->Get<Button>()->onClick.Add(Lasting([name = cue.name] { GallerySound::PlayEffect(name); }));
    }
}

void GalleryMixer::ShowBeat(const BeatInfo& beat)
{
    // Bars and beats count from 0 and are shown from 1.
    barText->SetText(std::to_string(beat.bar + 1));
    beatText->SetText(std::to_string(beat.beat + 1));
    tempoText->SetText(std::to_string(std::lround(beat.bpm)));

    const float length = 60 / beat.bpm;
    Tweens::Kill(pulse);
    pulse->SetScale(beat.beat == 0 ? 1.16F : 1.08F);
    Tweens::Scale(pulse, 1, length).SetEase(Ease::OutCubic);
    Tweens::Kill(ring);
    // The ring grows and fades out over the same beat, so it's invisible when the next one resets
    // it.
    ring->SetScale(1);
    Tweens::Scale(ring, 1.55F, length).SetEase(Ease::OutCubic);
    auto* light = ring->Get<Graphic>();
    light->SetAlpha(0.9F);
    Tweens::Fade(light, 0, length).SetEase(Ease::Linear);
}

void GalleryMixer::Update()
{
    // Starts out as silence. There are twice as many samples as bands for the spectrum.
    std::array<float, Bands * 2> samples{};
    GetInParent<GallerySound>()->Music().ReadSamples(samples);
    ShowWave(samples);
    ShowSpectrum(samples);
}

void GalleryMixer::ShowWave(std::span<const float> samples)
{
    // Every sixth sample is enough for the line: 171 points from 1024 samples. A sample of 1 lies
    // half the area's height away from one of 0.
    constexpr std::size_t Step = 6;
    const Rect area = wave->GetNode().LocalRect();
    std::vector<Vec2> points;
    for (std::size_t i = 0; i < samples.size(); i += Step) {
        const float along = static_cast<float>(i) / static_cast<float>(samples.size());
        points.push_back({area.x + area.width * along, area.height * 0.5F * samples[i]});
    }
    wave->SetPoints(std::move(points));
}

// Turns the loudest band of each bar into decibels and those into a share of the height: 0.1 is
// -20 dB and gives 40 / 48, about 0.83. The tiny addend keeps the logarithm finite in silence, and
// the lower limit keeps 2% of a silent bar in sight.
void GalleryMixer::ShowSpectrum(std::span<const float> samples)
{
    std::array<float, Bands> bands{};
    MeasureSpectrum(samples, bands);

    // A bar rises at once but sinks by at most 1.8 of its full height a second, 0.03 a frame at 60
    // frames.
    const auto fall = static_cast<float>(Loop::Get().DeltaTime() * 1.8);
    const float height = bar->Parent()->Size().y;
    for (int i = 0; i < Bars; ++i) {
        const auto from = bands.begin() + FirstBandOf(i);
        // Takes at least two bands, because low bars can start at the same one: bars 0 and 1 both
        // start at band 1, and an empty range would have no element to read.
        const float loudest = *std::max_element(from, std::max(from + 2, bands.begin() + FirstBandOf(i + 1)));
        // Decibels, from -60 to -12, over the bar's height.
        const float level = std::clamp((20 * std::log10(loudest + 1e-6F) + 60) / 48, 0.02F, 1.0F);
        float& shown = levels[static_cast<std::size_t>(i)];
        shown = std::max(level, shown - fall);
        bars[static_cast<std::size_t>(i)]->SetHeight(height * shown);
    }
}

} // namespace k7n
