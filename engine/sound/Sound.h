#pragma once

#include "engine/core/Delegate.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Bank;
class SoundSource;

enum class PlayerStatus
{
    Stopped,
    Preparing,
    Playing,
    PlayEnd,
    Error
};

/// A named sound of a cue sheet.
struct CueInfo
{
    int id = 0;
    std::string name;
    std::string userData;      ///< A text that the makers stored with it, such as a voice's subtitle.
    std::int64_t lengthMs = 0; ///< Once through.
    int samplingRate = 0;
    bool loops = false;
};

/// Where the beat of a music is: bars and beats count from 0, as fine as its file counts them.
struct BeatInfo
{
    int bar = 0;
    int beat = 0;
    float progress = 0; ///< 0 to 1 within the beat, at the moment of the call.
    float bpm = 0;
    int beatsPerBar = 4;
};

/// Sounds that belong together, in one bank file: cues with their waves, loops, beats, markers, selector
/// tracks.
class CueSheet : public Object
{
public:
    virtual const std::string& Name() const = 0;
    virtual bool IsLoading() const = 0;
    virtual const std::vector<CueInfo>& Cues() const = 0;
    virtual const CueInfo* Find(std::string_view cue) const = 0;
    /// A cue that plays its sounds in turn starts again with the first.
    virtual void ResetTurn(std::string_view cue) = 0;
};

/// Plays one cue at a time. All calls take effect with the next frame's mixing; callbacks come on the main
/// thread.
///
/// It is playing from the first sample on until the last has sounded, a fade or release included; then it is
/// stopped, or at its end if the cue ended by itself.
class AudioPlayer : public Object
{
public:
    /// An empty sheet searches all that are loaded.
    virtual void SetCue(std::string_view sheet, std::string_view cue) = 0;
    /// Plays something that is no cue, such as a movie's sound, at the next start.
    virtual void SetSource(std::unique_ptr<SoundSource> source) = 0;
    virtual void SetStartTime(std::int64_t ms) = 0;
    virtual void SetVolume(float volume) = 0;
    virtual void SetPitch(float cents) = 0;
    virtual void SetLoop(bool loop) = 0;
    virtual void SetSelectorLabel(std::string_view selector, std::string_view label) = 0;
    /// Instead of the cue's own. -1: as the cue says.
    virtual void SetCategory(int category) = 0;
    /// A value by name, 0 to 1, that cues may follow.
    virtual void SetControl(std::string_view name, float value) = 0;
    virtual void Start() = 0;
    /// With the release time that the cue gives, or at once.
    virtual void Stop(bool ignoreRelease = false) = 0;
    virtual void Pause(bool paused) = 0;
    virtual bool IsPaused() const = 0;
    virtual PlayerStatus Status() const = 0;
    virtual std::int64_t TimeMs() const = 0;

    /// Cross-fades between the cues that this player starts, and on its stops.
    virtual void AttachFader() = 0;
    virtual void DetachFader() = 0;
    virtual void SetFadeIn(int ms) = 0;
    virtual void SetFadeOut(int ms) = 0;
    virtual bool IsFading() const = 0;

    /// Every beat of the music, none missed and none twice; the game's puzzle has no other clock.
    Event<const BeatInfo&> beat;
    /// Named moments in the music ("limit_voice", "end").
    Event<std::string_view> marker;
    /// Starts another cue on this player, in time with the next beat of its music that the cue waits for. The
    /// music goes on.
    virtual void StartOnBeat(std::string_view sheet, std::string_view cue) = 0;

    /// The last samples that it played, mono, for spectrum bars and lip-sync. Fewer when less was played.
    virtual int ReadSamples(std::span<float> out) const = 0;
};

/// The sound of the app, over a device or, headless and in tests, silently on the engine's clock.
class AudioSystem : public Object
{
public:
    enum class Driver
    {
        Device,
        Silent
    };
    /// Falls back to the silent driver, with a warning, when there is no device.
    static Own<AudioSystem> Make(Driver driver);
    static AudioSystem& Get();

    /// Registers a bank from its bytes; waves may come from a second file. Throws on broken data, naming it.
    /// A sheet of the same name is replaced. The system holds it until it is removed.
    virtual Own<CueSheet> AddCueSheet(std::string_view name, std::vector<std::uint8_t> bank,
                                      std::vector<std::uint8_t> stream = {}) = 0;
    /// The same for one that was read already, beside the main thread perhaps.
    virtual Own<CueSheet> AddCueSheet(std::string_view name, std::shared_ptr<const Bank> bank) = 0;
    /// What plays from it goes on to its end.
    virtual void RemoveCueSheet(std::string_view name) = 0;
    virtual CueSheet* FindCueSheet(std::string_view name) const = 0;

    virtual Own<AudioPlayer> MakePlayer() = 0;

    /// Categories: 0 music, 1 effects, 2 voices.
    virtual void SetCategoryVolume(int category, float volume) = 0;
    virtual float CategoryVolume(int category) const = 0;
    virtual void SetCategoryMute(int category, bool muted) = 0;
    virtual void SetMasterVolume(float volume) = 0;
    /// Holds all sound while the app is in the background.
    virtual void SetSuspended(bool suspended) = 0;
    /// Labels that all players follow which set none of their own.
    virtual void SetGlobalSelectorLabel(std::string_view selector, std::string_view label) = 0;
    virtual std::string GlobalSelectorLabel(std::string_view selector) const = 0;

    /// Keeps the mix in memory, for measuring: interleaved stereo floats of the time that has passed since
    /// the call before; the first call starts it. Silent driver only.
    virtual std::vector<float> TakeMix() = 0;
    virtual int SampleRate() const = 0;
};

} // namespace engine
