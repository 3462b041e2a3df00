#pragma once

#include "engine/core/Delegate.h"
#include "engine/movie/MovieDecoder.h"
#include "engine/sound/Sound.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace engine {

enum class MovieStatus
{
    Stopped,
    Header,
    WaitingToPrepare,
    Preparing,
    Ready,
    Playing,
    PlayEnd,
    Error,
    Stopping,
    ReadyForRendering
};

/// A movie that runs by the clock which `Update` brings: which picture is due, its sound, its cue points.
///
/// A movie that can't be played ends in the status `Error`, with the reason in the log.
class Movie : public Object
{
public:
    /// Replaces all files. Takes effect with the next preparation.
    void SetFile(std::filesystem::path file);
    /// Plays after the others, without a gap.
    void AppendFile(std::filesystem::path file);
    void SetLoop(bool value) { loops = value; }

    /// Reads ahead, so that `Play` starts at once.
    void Prepare();
    void Play();
    void Pause(bool value);
    bool IsPaused() const { return isPaused; }
    void Stop();
    /// Stops, but keeps the picture. `Seek` then tells with which one `Play` goes on.
    void StopForSeek();
    void Seek(int picture) { firstPicture = picture; }

    MovieStatus Status() const { return status; }
    /// The number of the picture on display, within its file.
    int PictureNumber() const { return number; }

    void SetSpeed(float value);
    void SetVolume(float value);
    /// Leaves the sound track out. To spare reading it, before the preparation.
    void SetSoundOn(bool value);
    /// How many pictures may be left out in a row to keep the time; after that the time waits. -1: any
    /// number.
    void SetMaxFrameDrop(int value) { maxFrameDrop = value; }

    Event<const MovieCuePoint&> cuePoint;

    /// Goes on by some seconds. Without any, it only looks whether the status has changed.
    void Update(double seconds);
    /// The picture that is new since it was last taken, or none.
    const Bitmap* NewPicture() const { return isNew ? &picture : nullptr; }
    const Bitmap* TakeNewPicture();

protected:
    void OnDestroy() override { Release(); }

private:
    void LookForStart();
    void Show(MovieStep step);
    void StartSound(std::unique_ptr<WaveReader> track);
    void HoldSound();
    void KeepInStepWithSound();
    void Release();

    std::vector<std::filesystem::path> files;
    std::unique_ptr<MovieDecoder> decoder;
    Own<AudioPlayer> player;
    MovieStatus status = MovieStatus::Stopped;
    bool loops = false;
    bool isPaused = false;
    bool wantsToPlay = false;
    bool isSoundOn = true;
    int firstPicture = 0;
    int maxFrameDrop = -1;
    float speed = 1;
    float volume = 1;
    double time = 0;
    double soundStart = 0; ///< When the sound began, in the movie's time.
    int number = 0;
    Bitmap picture;
    bool isNew = false;
};

} // namespace engine
