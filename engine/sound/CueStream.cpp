/*
 * Mixes the chosen tracks of a started cue into interleaved stereo. `Read` cuts each request into
 * pieces that end where `CueCourse` turns, clears each piece and lets `Mix` add the tracks to it.
 * Both work from `at`, the place in the cue, which moves on only after all tracks have had the
 * piece. `SetAudible` sets where the gains shall go, and `Mix` moves them there as sound is read.
 */
#include "engine/sound/CueStream.h"

#include <algorithm>

namespace engine {

namespace {

/// How long one arrangement of a music takes to give way to another.
constexpr float SwitchSeconds = 0.4F;

} // namespace

CueCourse::CueCourse(const BankCue& cue, std::int64_t start, bool loops)
    : start(std::clamp<std::int64_t>(start, 0, cue.length)), loopStart(cue.loopStart), loopEnd(cue.loopEnd),
      length(cue.length)
{
    // A cue of 100 frames at 48000 Hz gets a loop of 480; what lies past the end of its waves is
    // silent.
    if (loops && loopEnd == 0)
        loopEnd = length = std::max(length, BankCue::ShortestLoop(cue.samplingRate));
}

CueStream::CueStream(std::shared_ptr<const Bank> bank, const BankCue& cue, const CueCourse& course,
                     const std::vector<int>& chosen)
    : bank(std::move(bank)), cue(cue), course(course), at(course.start)
{
    scratch.reserve(UsualRead * 2);
    for (const int index : chosen) {
        const BankTrack& track = cue.tracks[static_cast<std::size_t>(index)];
        // The parameter `bank` has been moved from and is null, hence the member.
        tracks.push_back({OpenWave(this->bank->waves[static_cast<std::size_t>(track.wave)]), track.start,
                          track.volume * cue.volume});
    }
}

void CueStream::SetAudible(const std::vector<bool>& audible)
{
    for (std::size_t i = 0; i < tracks.size(); ++i) {
        tracks[i].isAudible = audible[i];
        if (!hasStarted)
            tracks[i].gain = audible[i] ? 1.0F : 0.0F;
    }
}

int CueStream::Read(float* out, int frames)
{
    hasStarted = true;
    int done = 0;
    while (done < frames) {
        if (course.LoopsAt(at)) {
            at = course.loopStart;
            // The waves have run on to the loop's end, so each must seek before it is mixed again.
            for (Track& track : tracks)
                track.isInPlace = false;
        }
        const std::int64_t turn = course.NextTurn(at);
        if (at == turn)
            break;
        const auto count = static_cast<int>(std::min<std::int64_t>(turn - at, frames - done));
        std::fill_n(out + done * 2, count * 2, 0.0F);
        for (Track& track : tracks)
            Mix(track, out + done * 2, count);
        at += count;
        done += count;
    }
    return done;
}

float CueStream::NextGain(const Track& track, int frames) const
{
    // At 48000 Hz a full fade takes 19200 frames, so a piece of 480 moves the gain by 0.025.
    const float step = static_cast<float>(frames) / (SwitchSeconds * static_cast<float>(cue.samplingRate));
    return track.isAudible ? std::min(track.gain + step, 1.0F) : std::max(track.gain - step, 0.0F);
}

void CueStream::Mix(Track& track, float* out, int frames)
{
    // With `at` 900, a track start of 1000 and 300 frames wanted, 100 are left out and 200 are
    // read from the wave's front.
    const std::int64_t before = std::max<std::int64_t>(track.start - at, 0);
    if (before >= frames)
        return;
    const float gainAtEnd = NextGain(track, frames);
    if (track.gain == 0 && gainAtEnd == 0) {
        // A silent track isn't decoded, so its wave falls behind and must seek when it fades in.
        track.isInPlace = false;
        return;
    }
    if (!track.isInPlace) {
        track.wave->Seek(at + before - track.start);
        track.isInPlace = true;
    }
    const auto count = frames - static_cast<int>(before);
    scratch.resize(static_cast<std::size_t>(count) * 2);
    const int read = track.wave->Read(scratch.data(), count);
    const float step = (gainAtEnd - track.gain) / static_cast<float>(frames);
    float gain = track.gain + step * static_cast<float>(before);
    float* to = out + before * 2;
    for (int i = 0; i < read; ++i, gain += step) {
        to[i * 2] += scratch[static_cast<std::size_t>(i) * 2] * gain * track.volume;
        to[i * 2 + 1] += scratch[static_cast<std::size_t>(i) * 2 + 1] * gain * track.volume;
    }
    track.gain = gainAtEnd;
}

} // namespace engine
