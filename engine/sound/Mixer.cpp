/*
 * Mixes the voices of the channels into interleaved stereo, in blocks of at most 128 frames, while
 * other threads start, stop and change them under one lock. In a block the voices add into the
 * buses of their categories, the buses then go through residue, filter and gain into the output,
 * and the master gain comes last. Alongside the sound, events are noted with their output frame
 * and wait in a sorted list for `TakeEvents`, which also disposes of ended voices. A jump in a
 * wave is put into the bus's residue, which dies away over the following frames. `position` is the
 * first frame of the current block until that block is done.
 */
#include "engine/sound/Mixer.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// The lock is held for one block at a time, so this bounds how long a caller waits for the mix.
// Gains run in a straight line within a block.
constexpr int BlockFrames = 128;
// 16384 frames at 48000 Hz are about 341 ms of memory for each channel.
constexpr std::int64_t RingFrames = 16'384;
/// Changes of volume take this long: short enough to be at once, long enough not to click.
constexpr int GlideMs = 10;
/// How much of a jump is left after one frame; it is gone after some 10 ms.
constexpr float ResidueDecay = 0.99F;

// Multiplies in 64 bits: 50000 ms give 2.4 thousand million before the division, too much for an
// int. 10 ms give 480 frames.
int ToFrames(int milliseconds)
{
    return static_cast<int>(std::int64_t{milliseconds} * Mixer::SamplingRate / 1000);
}

// Expects a frame of 0 or more. Frame 16384 shares its slot with frame 0, so a new sample
// overwrites the one a full ring before it.
std::size_t RingIndex(std::int64_t frame)
{
    return static_cast<std::size_t>(frame % RingFrames);
}

} // namespace

// Gives the first output frame at or after which `passed` source frames are behind the voice,
// rounded up. With a first frame of 1000, a fraction of 0.5 and a step of 0.5, 3 passed frames
// leave 2.5 to go, which takes 5 output frames: 1005.
std::int64_t Mixer::Passage::FrameOf(std::int64_t passed) const
{
    const auto way =
        static_cast<std::int64_t>(static_cast<Resampler::Step>(passed) << Resampler::FractionBits);
    // Signed on purpose: with nothing passed and a fraction above 0 this is negative and must give
    // the first frame, where an unsigned value would wrap to a huge one.
    const auto rest = way - static_cast<std::int64_t>(fraction);
    return rest <= 0 ? firstFrame
                     : firstFrame +
                           static_cast<std::int64_t>((static_cast<Resampler::Step>(rest) + step - 1) / step);
}

// Channels and their settings.

int Mixer::AddChannel()
{
    // The channel and its ring are allocated before the lock is taken, so that the mix doesn't
    // wait for it.
    auto channel = std::make_unique<Channel>();
    channel->recent.resize(static_cast<std::size_t>(RingFrames));
    const std::lock_guard guard(lock);
    // Channels and voices draw from one counter that starts at 1. This leaves 0 free to mean
    // "none", and a higher voice id means a later start.
    channel->id = nextId++;
    channel->since = position;
    channels.push_back(std::move(channel));
    return channels.back()->id;
}

void Mixer::RemoveChannel(int id)
{
    const std::lock_guard guard(lock);
    Channel* channel = Find(id);
    if (!channel)
        return;
    // `End` takes the voice out of the vector, so the loop runs until that is empty rather than
    // over its elements. The Stopped events outlive the channel.
    while (!channel->voices.empty())
        End(*channel, *channel->voices.back(), MixEvent::Kind::Stopped, position);
    std::erase_if(channels, [channel](const auto& entry) { return entry.get() == channel; });
}

// The caller holds the lock, and the pointer is good only as long as it does: another thread might
// remove the channel afterwards.
Mixer::Channel* Mixer::Find(int id) const
{
    const auto found = std::ranges::find(channels, id, [](const auto& channel) { return channel->id; });
    return found == channels.end() ? nullptr : found->get();
}

Mixer::Voice* Mixer::FindVoice(int channelId, int id) const
{
    const Channel* channel = Find(channelId);
    if (!channel)
        return nullptr;
    const auto found = std::ranges::find(channel->voices, id, [](const auto& voice) { return voice->id; });
    return found == channel->voices.end() ? nullptr : found->get();
}

// Categories such as -1 or 7 land in the extra bus behind the regular ones, at index 3.
Mixer::Bus& Mixer::BusOf(const Voice& voice)
{
    const int category = voice.start.category;
    return buses[static_cast<std::size_t>(category >= 0 && category < Categories ? category : Categories)];
}

void Mixer::SetVolume(int id, float volume)
{
    const std::lock_guard guard(lock);
    // A silent channel has nothing that could click, so it gets no glide; a cue started next would
    // otherwise begin on the way from the old volume.
    if (Channel* channel = Find(id))
        channel->volume.MoveTo(volume, channel->voices.empty() ? 0 : ToFrames(GlideMs));
}

void Mixer::SetPitch(int id, float cents)
{
    const std::lock_guard guard(lock);
    // 1200 cents double the speed, -1200 halve it. `RenderVoice` picks the change up in the next
    // block and reports the new speed there.
    if (Channel* channel = Find(id))
        channel->pitch = std::exp2(static_cast<double>(cents) / 1200);
}

void Mixer::SetPaused(int id, bool paused)
{
    const std::lock_guard guard(lock);
    Channel* channel = Find(id);
    // Setting the same state again must do nothing, or the voices would get needless Place events
    // and be eased in amid steady sound.
    if (!channel || channel->isPaused == paused)
        return;
    // Comes before the loop because `ReportPlace` reads it to give a speed of 0 while paused.
    channel->isPaused = paused;
    for (const auto& voice : channel->voices) {
        // A voice that waits or was never rendered has no place to report yet; its first
        // `RenderVoice` does so, as its step then changes from 0.
        if (voice->isWaiting || voice->step == 0)
            continue;
        // No sample is lost or repeated: what is heard of the jump is eased by the bus.
        for (int side = 0; paused && side < 2; ++side)
            BusOf(*voice).residue[side] += std::exchange(voice->last[side], 0.0F);
        voice->joins = true;
        ReportPlace(*channel, *voice, position);
    }
}

void Mixer::SetAudible(int channel, int id, const std::vector<bool>& tracks)
{
    const std::lock_guard guard(lock);
    // The cast relies on whoever calls `Play` with a cue to pass a `CueStream` as its source.
    if (Voice* voice = FindVoice(channel, id); voice && voice->start.cue)
        static_cast<CueStream&>(voice->resampler.Source()).SetAudible(tracks);
}

void Mixer::SetMasterVolume(float volume)
{
    const std::lock_guard guard(lock);
    master.MoveTo(volume, ToFrames(GlideMs));
}

void Mixer::SetCategoryVolume(int category, float volume)
{
    const std::lock_guard guard(lock);
    // A negative category turns into a huge index, for which `at` throws `std::out_of_range`.
    buses.at(static_cast<std::size_t>(category)).volume.MoveTo(volume, ToFrames(GlideMs));
}

void Mixer::SetCategoryMute(int category, bool muted)
{
    const std::lock_guard guard(lock);
    // Mute has a glide of its own, so a volume set while muted is kept and holds once the mute is
    // lifted.
    buses.at(static_cast<std::size_t>(category)).mute.MoveTo(muted ? 0 : 1, ToFrames(GlideMs));
}

void Mixer::Act(const BankAction& action)
{
    const std::lock_guard guard(lock);
    Bus& bus = buses.at(static_cast<std::size_t>(action.category));
    // An action of 0 ms still takes 10 ms, to avoid a click.
    const int frames = ToFrames(std::max(action.milliseconds, GlideMs));
    if (action.kind == BankAction::Kind::Volume)
        bus.action.MoveTo(action.value, frames);
    else
        bus.cutoff.MoveTo(action.value > 0 ? std::min(std::log2(action.value), openCutoff) : openCutoff,
                          frames);
}

// Voices.

int Mixer::Play(int channelId, Start start)
{
    const std::lock_guard guard(lock);
    Channel* channel = Find(channelId);
    if (!channel)
        return 0;
    // Done before the new voice exists, so that it isn't counted against its own limit.
    if (start.cue && start.cue->limit > 0)
        GiveWay(*start.cue);
    // Takes the source out of `start`; from here on it is reached through the resampler, while
    // `start` goes on to hold the bank, cue and course.
    Resampler resampler(std::move(start.source));
    auto voice = std::make_unique<Voice>(Voice{nextId++, std::move(start), std::move(resampler), 0});
    voice->place = voice->start.course.start;
    // A start from the middle of a cue may begin on a high sample, which would click.
    voice->joins = voice->place > 0;
    voice->isWaiting = voice->start.beatRule != nullptr;
    if (const int fade = ToFrames(voice->start.fadeInMs); fade > 0) {
        voice->fade = Glide(0);
        voice->fade.MoveTo(1, fade, true);
        voice->isFadingIn = true;
    }
    channel->voices.push_back(std::move(voice));
    return channel->voices.back()->id;
}

void Mixer::Stop(int channelId, int id, int fadeMs)
{
    const std::lock_guard guard(lock);
    Voice* voice = FindVoice(channelId, id);
    if (!voice)
        return;
    Channel& channel = *Find(channelId);
    const int frames = ToFrames(fadeMs);
    // A paused channel or a waiting voice isn't rendered, so a fade would never get to its end
    // there. Such voices stop at once.
    if (frames <= 0 || channel.isPaused || voice->isWaiting) {
        End(channel, *voice, MixEvent::Kind::Stopped, position);
        return;
    }
    voice->isEnding = true;
    // Otherwise `RenderVoice` would report the end of this fade as FadedIn. It ends the voice
    // itself once the glide has come to rest.
    voice->isFadingIn = false;
    voice->fade.MoveTo(0, frames, true);
}

// Ends the oldest voices of a cue until one more fits its limit. With a limit of 2 and 2 playing,
// the first goes and one stays; with 1 playing, none goes. Voices that are fading out don't count.
void Mixer::GiveWay(const BankCue& cue)
{
    std::vector<std::pair<Channel*, Voice*>> same;
    for (const auto& channel : channels) {
        for (const auto& voice : channel->voices) {
            if (voice->start.cue == &cue && !voice->isEnding)
                same.emplace_back(channel.get(), voice.get());
        }
    }
    // Collected first and ended afterwards, as `End` erases from the vectors that were walked
    // above.
    std::ranges::sort(same, {}, [](const auto& entry) { return entry.second->id; });
    for (std::size_t i = 0; i + static_cast<std::size_t>(cue.limit) <= same.size(); ++i)
        End(*same[i].first, *same[i].second, MixEvent::Kind::Stopped, position);
}

// Moves the voice from its channel to `ended`. The object itself stays where it is, so the
// caller's reference holds, but iterators into `channel.voices` don't.
void Mixer::End(Channel& channel, Voice& voice, MixEvent::Kind why, std::int64_t frame)
{
    // What the voice played last goes on from here in the residue and fades, instead of dropping
    // to 0 in one frame.
    for (int side = 0; side < 2; ++side)
        BusOf(voice).residue[side] += voice.last[side];
    Report(why, channel, voice, frame);
    const auto entry =
        std::ranges::find(channel.voices, &voice, [](const auto& candidate) { return candidate.get(); });
    ended.push_back(std::move(*entry));
    channel.voices.erase(entry);
}

// Events.

MixEvent& Mixer::Report(MixEvent::Kind kind, const Channel& channel, const Voice& voice, std::int64_t frame)
{
    // Voices are mixed one after another, and so their events come in no order.
    MixEvent& event = *events.emplace(std::ranges::upper_bound(events, frame, {}, &MixEvent::at));
    // Events of the same frame keep the order of their reports, as each goes in behind its equals.
    // The reference must be used before the next `Report`, which may move the entries.
    event.kind = kind;
    event.at = frame;
    event.channel = channel.id;
    event.voice = voice.id;
    return event;
}

void Mixer::ReportPlace(const Channel& channel, const Voice& voice, std::int64_t frame)
{
    constexpr double one = static_cast<double>(Resampler::Step{1} << Resampler::FractionBits);
    MixEvent& event = Report(MixEvent::Kind::Place, channel, voice, frame);
    // The resampler's fraction belongs to the voice's present place, so this must be called before
    // `Read` moves the resampler on.
    event.place = static_cast<double>(voice.place) + static_cast<double>(voice.resampler.Fraction()) / one;
    event.speed = channel.isPaused ? 0 : static_cast<double>(voice.step) / one;
}

void Mixer::TakeEvents(std::int64_t until, std::vector<MixEvent>& to)
{
    // Destroys the voices of the previous call before locking, so that the mix doesn't wait for
    // their destructors.
    toFree.clear();
    const std::lock_guard guard(lock);
    toFree.swap(ended);
    // Events in frame `until` itself are included. Later ones, mixed ahead of what is heard, stay
    // for another call.
    const auto end = std::ranges::upper_bound(events, until, {}, &MixEvent::at);
    to.insert(to.end(), events.begin(), end);
    events.erase(events.begin(), end);
}

std::int64_t Mixer::Position() const
{
    const std::lock_guard guard(lock);
    return position;
}

// Fills `out` from its start, oldest sample first, and leaves the rest of it alone if there are
// fewer. Expects `until` to be no later than `position`, as the ring holds nothing newer.
int Mixer::ReadSamples(int id, std::int64_t until, std::span<float> out) const
{
    const std::lock_guard guard(lock);
    const Channel* channel = Find(id);
    if (!channel)
        return 0;
    // The latest of three bounds wins: the room in `out`, the channel's birth and the reach of the
    // ring. At position 20000 the ring gives nothing before frame 3744.
    const std::int64_t from = std::max(
        {until - static_cast<std::int64_t>(out.size()), channel->since, position - RingFrames + BlockFrames});
    for (std::int64_t frame = from; frame < until; ++frame)
        out[static_cast<std::size_t>(frame - from)] = channel->recent[RingIndex(frame)];
    // If `until` lies before the channel's birth, the difference is negative and counts as 0.
    return static_cast<int>(std::max<std::int64_t>(until - from, 0));
}

// Mixing.

void Mixer::Render(float* out, int frames)
{
    // 300 frames are mixed as 128, 128 and 44. Between the blocks the lock is free, so other
    // threads get a turn.
    while (frames > 0) {
        const std::lock_guard guard(lock);
        const int count = std::min(frames, BlockFrames);
        RenderBlock(out, count);
        position += count;
        out += count * 2;
        frames -= count;
    }
}

void Mixer::RenderBlock(float* out, int frames)
{
    const auto size = static_cast<std::size_t>(frames) * 2;
    for (Bus& bus : buses)
        bus.samples.assign(size, 0.0F);
    for (const auto& channel : channels)
        RenderChannel(*channel, frames);
    std::fill_n(out, size, 0.0F);
    for (Bus& bus : buses)
        FinishBus(bus, out, frames);
    // The value is read before `Advance`, so that the gain runs from the block's start to its end
    // and the next block goes on from there.
    const float gain = master.Value();
    const float step = (master.Advance(frames) - gain) / static_cast<float>(frames);
    for (int i = 0; i < frames; ++i) {
        out[i * 2] *= gain + step * static_cast<float>(i);
        out[i * 2 + 1] *= gain + step * static_cast<float>(i);
    }
}

void Mixer::RenderChannel(Channel& channel, int frames)
{
    // `AddSamples` adds to the ring, so the slots must be cleared first. Coming before the early
    // return, this also gives silence for a paused channel in place of samples from one ring ago.
    for (int i = 0; i < frames; ++i)
        channel.recent[RingIndex(position + i)] = 0;
    channel.gain = channel.volume.Value();
    channel.gainAtEnd = channel.volume.Advance(frames);
    if (channel.isPaused || channel.voices.empty())
        return;
    bool hasBeat = false;
    playing.clear();
    released.clear();
    for (const auto& voice : channel.voices) {
        if (voice->isWaiting)
            continue;
        // A copy, because `RenderVoice` may end a voice and so change `channel.voices`.
        playing.push_back(voice.get());
        // Taken before the mixing: if the music ends in this block, voices that still wait start
        // with the next one.
        hasBeat = hasBeat || (voice->start.cue && voice->start.cue->bpm > 0 && !voice->isEnding);
    }
    // These come first, as music among them may release waiting voices and set the frame in which
    // they start.
    for (Voice* voice : playing)
        RenderVoice(channel, *voice, 0, frames);
    if (!hasBeat) {
        // Nothing to wait for.
        for (const auto& voice : channel.voices) {
            if (std::exchange(voice->isWaiting, false))
                released.push_back(voice.get());
        }
    }
    for (Voice* voice : released)
        RenderVoice(channel, *voice, std::exchange(voice->startsAt, 0), frames);
}

void Mixer::RenderVoice(Channel& channel, Voice& voice, int from, int frames)
{
    const int count = frames - from;
    // A voice released on the very end of a block has nothing to play in it. It no longer waits,
    // and starts at frame 0 of the next block.
    if (count == 0)
        return;
    // A source of 44100 Hz at normal pitch moves 0.91875 of its frames per output frame.
    const Resampler::Step step =
        Resampler::MakeStep(channel.pitch * voice.resampler.Source().SamplingRate() / SamplingRate);
    // The first block of a voice always reports its place, since its step was 0 until then.
    if (std::exchange(voice.step, step) != step)
        ReportPlace(channel, voice, position + from);
    // Keeps the fraction from before `Read`, which `FrameOf` needs to count from the block's
    // start.
    const Passage passage{position + from, voice.resampler.Fraction(), step};
    scratch.resize(static_cast<std::size_t>(count) * 2);
    std::int64_t passed = 0;
    try {
        passed = voice.resampler.Read(scratch.data(), count, step);
    } catch (const std::exception& e) {
        LogError(std::string("a sound breaks off: ") + e.what());
        // None of this block has been added yet, so the voice ends in its first frame here.
        End(channel, voice, MixEvent::Kind::Failed, position + from);
        return;
    }
    const float gain = voice.fade.Value();
    AddSamples(channel, voice, from, frames, channel.gain * gain,
               channel.gainAtEnd * voice.fade.Advance(count));
    // Fades are looked at once per block, so the event carries the frame after the block.
    if (voice.isFadingIn && !voice.fade.IsMoving()) {
        voice.isFadingIn = false;
        Report(MixEvent::Kind::FadedIn, channel, voice, position + frames);
    }
    std::optional<std::int64_t> end;
    if (voice.start.cue) {
        end = FollowCourse(channel, voice, passed, passage);
    } else {
        voice.place += passed;
        if (voice.resampler.IsOver())
            end = position + frames;
    }
    // A cue that reaches its end in the block in which its fade-out ends counts as Ended, not
    // Stopped.
    if (end)
        End(channel, voice, MixEvent::Kind::Ended, *end);
    else if (voice.isEnding && !voice.fade.IsMoving())
        End(channel, voice, MixEvent::Kind::Stopped, position + frames);
}

void Mixer::AddSamples(Channel& channel, Voice& voice, int from, int frames, float gain, float gainAtEnd)
{
    Bus& bus = BusOf(voice);
    const float step = (gainAtEnd - gain) / static_cast<float>(frames - from);
    const float* in = scratch.data();
    // Takes the first sample off the residue. For a voice that starts with the block, a first
    // sample of 0.5 meets -0.5 and gives 0, and then the difference dies away.
    if (std::exchange(voice.joins, false)) {
        bus.residue[0] -= in[0] * gain;
        bus.residue[1] -= in[1] * gain;
    }
    float* out = bus.samples.data();
    for (int i = from; i < frames; ++i, in += 2, gain += step) {
        voice.last[0] = in[0] * gain;
        voice.last[1] = in[1] * gain;
        out[i * 2] += voice.last[0];
        out[i * 2 + 1] += voice.last[1];
        // Taken ahead of the bus, so `ReadSamples` shows channel volume and fades, but no category
        // volume, filter or master.
        channel.recent[RingIndex(position + i)] += (voice.last[0] + voice.last[1]) / 2;
    }
}

// Splits the way through the block at the turns of the course. With a loop from 1000 to 5000, a
// place of 4900 and 250 passed frames, it goes 100 frames to 5000, jumps to 1000 and goes the
// remaining 150 to 1150.
std::optional<std::int64_t> Mixer::FollowCourse(Channel& channel, Voice& voice, std::int64_t passed,
                                                const Passage& passage)
{
    const CueCourse& course = voice.start.course;
    std::int64_t done = 0;
    while (true) {
        if (course.LoopsAt(voice.place)) {
            voice.place = course.loopStart;
            // Not done by `ReportPlace`: the resampler has already read the whole block, so its
            // fraction doesn't belong to this place.
            MixEvent& event = Report(MixEvent::Kind::Place, channel, voice, passage.FrameOf(done));
            event.place = static_cast<double>(voice.place);
            event.speed = static_cast<double>(passage.step) / 0x1p32;
        }
        const std::int64_t turn = course.NextTurn(voice.place);
        // Loops were handled above, so a place on the turn is the end of the cue.
        if (voice.place == turn) {
            // What lies on the very end belongs to the cue as well.
            ReportMarkers(channel, voice, turn + 1, done, passage);
            return passage.FrameOf(done);
        }
        const std::int64_t end = std::min(turn, voice.place + passed - done);
        if (end == voice.place)
            return std::nullopt;
        ReportBeats(channel, voice, end, done, passage);
        ReportMarkers(channel, voice, end, done, passage);
        // A cue that is fading out no longer sets the beat for others.
        if (!voice.isEnding)
            ReleaseWaiting(channel, voice, end, done, passage);
        // Moves on only after the reports, which reckon from the old place and `done`.
        done += end - voice.place;
        voice.place = end;
    }
}

void Mixer::ReportBeats(const Channel& channel, const Voice& voice, std::int64_t end, std::int64_t passed,
                        const Passage& passage)
{
    const BankCue& cue = *voice.start.cue;
    if (cue.bpm <= 0 || end <= cue.firstBeat)
        return;
    // Each beat's place is worked out on its own, so that roundings don't add up.
    const double length = cue.FramesPerBeat();
    const double before = static_cast<double>(voice.place - cue.firstBeat) / length;
    // May begin with the beat before the place, which is skipped below. With beats 24000 frames
    // apart from 0 and a place of 23990, beat 0 is passed over and beat 1 is reported if `end` is
    // above 24000. As `end` is excluded, a beat on a border is told once.
    for (auto beat = static_cast<std::int64_t>(std::max(before, 0.0));; ++beat) {
        const std::int64_t at = cue.firstBeat + std::llround(static_cast<double>(beat) * length);
        if (at >= end)
            return;
        if (at < voice.place)
            continue;
        MixEvent& event =
            Report(MixEvent::Kind::Beat, channel, voice, passage.FrameOf(passed + at - voice.place));
        // Both count from 0: beat 5 in bars of 4 is bar 1, beat 1.
        event.bar = static_cast<int>(beat / cue.beatsPerBar);
        event.beat = static_cast<int>(beat % cue.beatsPerBar);
    }
}

void Mixer::ReportMarkers(const Channel& channel, const Voice& voice, std::int64_t end, std::int64_t passed,
                          const Passage& passage)
{
    const auto& markers = voice.start.cue->markers;
    // The search needs the markers sorted by `at`.
    for (auto marker = std::ranges::lower_bound(markers, voice.place, {}, &BankMarker::at);
         marker != markers.end() && marker->at < end; ++marker) {
        const std::int64_t frame = passage.FrameOf(passed + marker->at - voice.place);
        Report(MixEvent::Kind::Marker, channel, voice, frame).marker =
            static_cast<int>(marker - markers.begin());
    }
}

void Mixer::ReleaseWaiting(Channel& channel, const Voice& music, std::int64_t end, std::int64_t passed,
                           const Passage& passage)
{
    const BankCue& cue = *music.start.cue;
    if (cue.bpm <= 0)
        return;
    for (const auto& voice : channel.voices) {
        if (!voice->isWaiting)
            continue;
        // The waiting cue says how many beats apart and how far shifted its starts may be; the
        // length of a beat comes from the music. 4 beats of 24000 frames allow a start every
        // 96000.
        const BankCue& rule = *voice->start.beatRule;
        const double every = rule.everyBeats * cue.FramesPerBeat();
        const double first = static_cast<double>(cue.firstBeat) + rule.shiftBeats * cue.FramesPerBeat();
        // Picks the first start after the music's place. Before the first one the count would be 0
        // or less and is held at 0.
        const double count =
            std::max(std::floor((static_cast<double>(music.place) - first) / every) + 1, 0.0);
        const std::int64_t at = std::llround(first + count * every);
        // A start on `end` itself is taken now, because the next stretch begins there and looks
        // only for later ones. With starts every 24000, a stretch up to 24000 releases; from 24000
        // on the next would be 48000.
        if (at > end)
            continue;
        voice->isWaiting = false;
        voice->startsAt = static_cast<int>(passage.FrameOf(passed + at - music.place) - position);
        released.push_back(voice.get());
    }
}

void Mixer::FinishBus(Bus& bus, float* out, int frames)
{
    float* samples = bus.samples.data();
    for (int side = 0; side < 2; ++side) {
        float rest = bus.residue[side];
        // Cuts off the tail, which would otherwise go on shrinking for a very long time.
        if (std::abs(rest) < 1e-6F)
            rest = 0;
        // The rest carries over: after a block of 128 frames some 28 % of it is left. It is added
        // before filter and gain, and so is treated like the sound it continues.
        for (int i = 0; rest != 0 && i < frames; ++i, rest *= ResidueDecay)
            samples[i * 2 + side] += rest;
        bus.residue[side] = rest;
    }
    // Once the cutoff rests at open, the samples pass by the filter untouched.
    if (bus.cutoff.IsMoving() || bus.cutoff.Value() < openCutoff)
        bus.filter.Run(samples, frames, std::exp2(bus.cutoff.Advance(frames)) / SamplingRate);
    else
        bus.filter.Reset();
    float gain = bus.volume.Value() * bus.action.Value() * bus.mute.Value();
    const float gainAtEnd =
        bus.volume.Advance(frames) * bus.action.Advance(frames) * bus.mute.Advance(frames);
    // The three gains are multiplied first and the product runs in a straight line.
    const float step = (gainAtEnd - gain) / static_cast<float>(frames);
    for (int i = 0; i < frames; ++i, gain += step) {
        out[i * 2] += samples[i * 2] * gain;
        out[i * 2 + 1] += samples[i * 2 + 1] * gain;
    }
}

} // namespace engine
