#pragma once

#include "engine/sound/CueStream.h"
#include "engine/sound/Glide.h"
#include "engine/sound/LowPass.h"
#include "engine/sound/Resampler.h"

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

namespace engine {

/// Something that happened in the mix, with the output frame in which it is heard.
struct MixEvent
{
    enum class Kind
    {
        Place, ///< From here on the cue runs from `place` at `speed`.
        Beat,
        Marker,
        FadedIn,
        Ended, ///< By itself.
        Stopped,
        Failed
    };
    Kind kind;
    std::int64_t at;
    int channel;
    int voice;
    int bar = 0;
    int beat = 0;
    int marker = 0;
    double place = 0; ///< In frames of the cue.
    double speed = 0; ///< Frames of the cue per output frame.
};

/// Mixes everything that sounds into one stream, in which each thing happens at its exact frame. It runs on
/// the thread of a driver; all its functions may be called from any thread.
///
/// A channel is what a player has; it carries voices, which are its started cues. Each voice goes through the
/// bus of its category.
class Mixer
{
public:
    static constexpr int SamplingRate = 48000;
    static constexpr int Categories = 3;

    struct Start
    {
        std::unique_ptr<SoundSource> source;
        std::shared_ptr<const Bank> bank; ///< None for a source that is no cue; then the rest is unused.
        const BankCue* cue = nullptr;
        CueCourse course;
        int category = -1; ///< Out of range: no category's volume applies.
        int fadeInMs = 0;
        const BankCue* beatRule = nullptr; ///< Waits for the beat of the channel's music that this cue names.
    };

    int AddChannel();
    void RemoveChannel(int channel);
    void SetVolume(int channel, float volume);
    void SetPitch(int channel, float cents);
    void SetPaused(int channel, bool paused);

    int Play(int channel, Start start);
    /// Fades out, or without a time ends at once; neither clicks.
    void Stop(int channel, int voice, int fadeMs);
    void SetAudible(int channel, int voice, const std::vector<bool>& tracks);

    void SetMasterVolume(float volume);
    void SetCategoryVolume(int category, float volume);
    void SetCategoryMute(int category, bool muted);
    void Act(const BankAction& action);

    /// Mixes the next frames, interleaved stereo.
    void Render(float* out, int frames);
    /// How many frames were mixed so far.
    std::int64_t Position() const;

    /// Moves the events up to an output frame to the end of `events`. Also frees what has ended.
    void TakeEvents(std::int64_t until, std::vector<MixEvent>& events);
    /// What a channel last played before an output frame, mono. Gives how many samples there were.
    int ReadSamples(int channel, std::int64_t until, std::span<float> out) const;

private:
    struct Voice
    {
        int id;
        Start start;
        Resampler resampler;
        std::int64_t place; ///< In the cue or the source; runs with the resampler.
        Resampler::Step step = 0;
        Glide fade{1};
        bool isFadingIn = false;
        bool isEnding = false;
        bool isWaiting = false;
        int startsAt = 0;       ///< Where in the block it stopped waiting.
        bool joins = false;     ///< Its next sample comes out of the middle of a wave.
        float last[2] = {0, 0}; ///< What it played last, to ease a cut.
    };
    struct Channel
    {
        int id;
        std::int64_t since; ///< The output frame in which it was made.
        Glide volume{1};
        float gain = 1; ///< The volume before and after this block.
        float gainAtEnd = 1;
        double pitch = 1;
        bool isPaused = false;
        std::vector<std::unique_ptr<Voice>> voices;
        std::vector<float> recent; ///< The last mono samples: a ring over the output frames.
    };
    struct Bus
    {
        Glide volume{1};
        Glide action{1};
        Glide mute{1};
        Glide cutoff{openCutoff}; ///< In octaves above 1 Hz.
        LowPass filter;
        float residue[2] = {0, 0};
        std::vector<float> samples;
    };
    /// What a voice has gone through within a block, to find the output frame of each place.
    struct Passage
    {
        std::int64_t firstFrame;
        Resampler::Step fraction;
        Resampler::Step step;
        std::int64_t FrameOf(std::int64_t passed) const;
    };
    static constexpr float openCutoff = 14.3F; ///< Lets everything through: some 20 kHz.

    Channel* Find(int channel) const;
    Voice* FindVoice(int channel, int voice) const;
    Bus& BusOf(const Voice& voice);
    void RenderBlock(float* out, int frames);
    void RenderChannel(Channel& channel, int frames);
    void RenderVoice(Channel& channel, Voice& voice, int from, int frames);
    /// Adds what is in `scratch` to the voice's bus and to the channel's memory.
    void AddSamples(Channel& channel, Voice& voice, int from, int frames, float gain, float gainAtEnd);
    /// Moves the voice's place on and reports what lies on the way. Gives the output frame in which the cue
    /// ends, or none.
    std::optional<std::int64_t> FollowCourse(Channel& channel, Voice& voice, std::int64_t passed,
                                             const Passage& passage);
    /// These look at the way from the voice's place to `end`; `passed` lies behind it in this block.
    void ReportBeats(const Channel& channel, const Voice& voice, std::int64_t end, std::int64_t passed,
                     const Passage& passage);
    void ReportMarkers(const Channel& channel, const Voice& voice, std::int64_t end, std::int64_t passed,
                       const Passage& passage);
    void ReleaseWaiting(Channel& channel, const Voice& music, std::int64_t end, std::int64_t passed,
                        const Passage& passage);
    void ReportPlace(const Channel& channel, const Voice& voice, std::int64_t frame);
    MixEvent& Report(MixEvent::Kind kind, const Channel& channel, const Voice& voice, std::int64_t frame);
    void End(Channel& channel, Voice& voice, MixEvent::Kind why, std::int64_t frame);
    void GiveWay(const BankCue& cue);
    void FinishBus(Bus& bus, float* out, int frames);

    mutable std::mutex lock;
    std::vector<std::unique_ptr<Channel>> channels;
    std::array<Bus, Categories + 1> buses;
    Glide master{1};
    std::vector<MixEvent> events;
    std::vector<std::unique_ptr<Voice>> ended;  ///< Freed by `TakeEvents`: that may take too long here.
    std::vector<std::unique_ptr<Voice>> toFree; ///< With its next call, outside of the lock.
    std::vector<float> scratch;
    std::vector<Voice*> playing;
    std::vector<Voice*> released;
    std::int64_t position = 0;
    int nextId = 1;
};

} // namespace engine
