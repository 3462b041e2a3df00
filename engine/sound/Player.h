#pragma once

#include "engine/sound/System.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

/// The player over a channel of the mixer. It knows of the mix what has been heard: the events tell it.
class Player final : public AudioPlayer
{
public:
    explicit Player(System& system);

    int Channel() const { return channel; }
    void Receive(const MixEvent& event);
    /// A label has changed: tracks come in and go out.
    void FollowLabels();

    void SetCue(std::string_view sheet, std::string_view cue) override;
    void SetSource(std::unique_ptr<SoundSource> value) override { source = std::move(value); }
    void SetStartTime(std::int64_t ms) override { startMs = ms; }
    void SetVolume(float value) override;
    void SetPitch(float cents) override;
    void SetLoop(bool value) override { loops = value; }
    void SetSelectorLabel(std::string_view selector, std::string_view label) override;
    void SetCategory(int value) override { category = value; }
    void SetControl(std::string_view name, float value) override;
    void Start() override;
    void Stop(bool ignoreRelease) override;
    void Pause(bool value) override;
    bool IsPaused() const override { return isPaused; }
    PlayerStatus Status() const override { return status; }
    std::int64_t TimeMs() const override;

    void AttachFader() override { hasFader = true; }
    void DetachFader() override { hasFader = false; }
    void SetFadeIn(int ms) override { fadeInMs = ms; }
    void SetFadeOut(int ms) override { fadeOutMs = ms; }
    bool IsFading() const override;

    void StartOnBeat(std::string_view sheet, std::string_view cue) override;
    int ReadSamples(std::span<float> out) const override;

protected:
    void OnDestroy() override;

private:
    /// A started cue that is still heard.
    struct Voice
    {
        int id;
        std::shared_ptr<const Bank> bank;
        const BankCue* cue = nullptr; ///< None for a source that is no cue.
        std::vector<int> tracks;
        int samplingRate = 0;
        bool isFading = false;
        // Where it was in the output frame `since`, and how it goes on from there.
        std::int64_t since = 0;
        double place = 0;
        double speed = 0;
    };

    std::string LabelOf(std::string_view selector) const;
    std::vector<bool> AudibleTracks(const Voice& voice) const;
    /// These give the new voice's id, or 0 if nothing can be played.
    int PlayCue(std::string_view sheet, std::string_view cue, bool isMain);
    int PlaySource();
    int AddVoice(Mixer::Start start, std::vector<int> tracks);
    void LetGo(Voice& voice, int fadeMs);
    void SendVolume();
    const Voice* Main() const;
    void TellBeat(const Voice& voice, const MixEvent& event);
    void TellMarker(const BankMarker& told);

    Ref<System> system;
    int channel;
    std::string sheetName;
    std::string cueName;
    std::unique_ptr<SoundSource> source;
    std::int64_t startMs = 0;
    float volume = 1;
    bool loops = false;
    int category = -1;
    std::map<std::string, std::string, std::less<>> labels;
    std::map<std::string, float, std::less<>> controls;
    bool hasFader = false;
    int fadeInMs = 0;
    int fadeOutMs = 500;

    PlayerStatus status = PlayerStatus::Stopped;
    bool isPaused = false;
    std::vector<Voice> voices;
    int mainVoice = 0; ///< The one of the last start; others fade out or came on the beat.
};

} // namespace engine
