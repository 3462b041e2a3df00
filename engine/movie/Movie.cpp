/*
 * Runs a movie by a clock that the caller advances: a decoder hands over timed steps, and each
 * update shows those that are due. Preparing makes the decoder; its first picture makes the movie
 * ready, and it plays once that is wanted too. While sound plays, it corrects the movie's time
 * whenever the two drift apart. An end or error step releases decoder and player, but the last
 * picture stays. Cue point listeners run in the middle of this and may stop or restart the movie,
 * so its state is looked at again after them.
 */
#include "engine/movie/Movie.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// The sound of a movie. What loops without a gap for the eye does so for the ear.
class MovieSound final : public SoundSource
{
public:
    MovieSound(std::unique_ptr<WaveReader> wave, bool loops) : wave(std::move(wave)), loops(loops) {}
    int SamplingRate() const override { return wave->SamplingRate(); }
    int Read(float* out, int frames) override
    {
        int done = wave->Read(out, frames);
        // With 300 of 1000 frames left, this reads 300, rewinds and asks for 700 more, written 600
        // floats further on, as a frame has two.
        if (done < frames && loops && wave->Length() > 0) {
            wave->Seek(0);
            done += wave->Read(out + done * 2, frames - done);
        }
        return done;
    }

private:
    std::unique_ptr<WaveReader> wave;
    bool loops;
};

/// Ears and eyes forgive less than this.
constexpr double LargestOffset = 0.04;

} // namespace

void Movie::SetFile(std::filesystem::path file)
{
    files = {std::move(file)};
}

void Movie::AppendFile(std::filesystem::path file)
{
    files.push_back(file);
    if (decoder)
        decoder->Append(std::move(file));
}

// Starting and stopping.

void Movie::Prepare()
{
    Release();
    if (files.empty()) {
        status = MovieStatus::Error;
        return;
    }
    decoder = std::make_unique<MovieDecoder>(MovieDecoder::Settings{files, loops, isSoundOn, firstPicture});
    // The picture to start with counts for one preparation only; the next begins at 0 unless Seek
    // is called again.
    firstPicture = 0;
    status = MovieStatus::Preparing;
}

void Movie::Play()
{
    wantsToPlay = true;
    if (status != MovieStatus::Preparing && status != MovieStatus::Ready && status != MovieStatus::Playing)
        Prepare();
    Pause(false);
}

void Movie::Pause(bool value)
{
    isPaused = value;
    HoldSound();
}

void Movie::Stop()
{
    StopForSeek();
    firstPicture = 0;
    number = 0;
}

void Movie::StopForSeek()
{
    Release();
    wantsToPlay = false;
    isPaused = false;
    status = MovieStatus::Stopped;
}

void Movie::Release()
{
    decoder = nullptr;
    player = nullptr;
}

// Sound.

void Movie::SetSpeed(float value)
{
    speed = std::max(value, 0.0F);
    // Pitch is in 1200ths of an octave: speed 2 gives 1200, speed 0.5 gives -1200. Speed 0 has no
    // logarithm, so the sound is held instead.
    if (player && speed > 0)
        player->SetPitch(1200 * std::log2(speed));
    HoldSound();
}

void Movie::HoldSound()
{
    if (player)
        player->Pause(isPaused || speed == 0);
}

void Movie::SetVolume(float value)
{
    volume = value;
    if (player)
        player->SetVolume(value);
}

void Movie::SetSoundOn(bool value)
{
    isSoundOn = value;
    if (!value)
        player = nullptr;
}

void Movie::StartSound(std::unique_ptr<WaveReader> track)
{
    if (!isSoundOn)
        return;
    player = AudioSystem::Get().MakePlayer();
    player->SetVolume(volume);
    player->SetPitch(speed > 0 ? 1200 * std::log2(speed) : 0);
    player->SetSource(std::make_unique<MovieSound>(std::move(track), loops));
    player->Start();
    HoldSound();
    soundStart = time;
}

void Movie::KeepInStepWithSound()
{
    if (!player || player->Status() != PlayerStatus::Playing)
        return;
    // What is heard leads: a device plays with some delay, and by a clock of its own.
    const double heard = soundStart + static_cast<double>(player->TimeMs()) / 1000;
    // Small differences stay, to keep pictures even: heard 2.10 against 2.05 moves the time to
    // 2.10, while 2.08 against 2.05 changes nothing.
    if (std::abs(heard - time) > LargestOffset)
        time = heard;
}

// Running.

void Movie::Update(double seconds)
{
    if (status == MovieStatus::Preparing || (status == MovieStatus::Ready && wantsToPlay)) {
        LookForStart();
        return;
    }
    if (status != MovieStatus::Playing || isPaused)
        return;
    time += seconds * speed;
    KeepInStepWithSound();
    const KeepAlive keep(this);
    const bool isStepped = Loop::Get().IsStepped();
    // Cue points may stop the movie.
    for (int dropped = 0; status == MovieStatus::Playing; ++dropped) {
        const MovieStep* next = decoder->Next(isStepped);
        if (!next || next->time > time + 1e-6)
            return;
        // With a limit of 2, up to three due pictures are taken in one update and the last stays
        // visible. If a fourth is due as well, the clock goes back to its time, so it comes next.
        if (maxFrameDrop >= 0 && dropped > maxFrameDrop) {
            time = next->time;
            return;
        }
        Show(decoder->Take());
    }
}

void Movie::LookForStart()
{
    const MovieStep* first = decoder->Next(Loop::Get().IsStepped());
    if (!first)
        return;
    if (first->kind != MovieStep::Kind::Picture) {
        Show(decoder->Take());
        return;
    }
    status = MovieStatus::Ready;
    if (!wantsToPlay)
        return;
    status = MovieStatus::Playing;
    // This has to come before Show, which may start the sound and note the current time as its
    // beginning.
    time = 0;
    Show(decoder->Take());
}

void Movie::Show(MovieStep step)
{
    if (step.kind == MovieStep::Kind::Error)
        LogError("can't play the movie " + files.front().string() + ": " + step.error);
    if (step.kind == MovieStep::Kind::Picture) {
        number = step.number;
        // The swap leaves the old bitmap in the step, so that its memory can go back to the
        // decoder.
        std::swap(picture, step.picture);
        isNew = true;
        decoder->Recycle(std::move(step.picture));
        if (step.sound)
            StartSound(std::move(step.sound));
    }
    const MovieDecoder* running = decoder.get();
    for (const MovieCuePoint& point : step.cuePoints)
        cuePoint(point);
    // A cue point at the very end may have sent the movie elsewhere.
    if (step.kind == MovieStep::Kind::Picture || decoder.get() != running)
        return;
    // Reached only if no listener replaced or dropped the decoder; otherwise this would end the
    // movie that the listener has just started.
    Release();
    wantsToPlay = false;
    status = step.kind == MovieStep::Kind::End ? MovieStatus::PlayEnd : MovieStatus::Error;
}

const Bitmap* Movie::TakeNewPicture()
{
    return std::exchange(isNew, false) ? &picture : nullptr;
}

} // namespace engine
