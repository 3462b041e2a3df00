/*
 * Plays cues, or a single given source, through one channel of the mixer and keeps its own record
 * of the voices it started. Starts, stops and settings go to the mixer at once; what became of
 * them returns later as events through `Receive`, which updates places, fades and status and drops
 * ended voices. One voice, named by `mainVoice`, decides status, time, beats and markers, while
 * cues started on a beat sound beside it. Times are reckoned from what is heard, not from what is
 * already mixed.
 */
#include "engine/sound/Player.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>

namespace engine {

Player::Player(System& system) : system(&system), channel(system.GetMixer().AddChannel()) {}

void Player::OnDestroy()
{
    // The system may be gone before its player; then there is nothing to sign off from.
    if (System* owner = system.Get()) {
        owner->Forget(channel);
        owner->GetMixer().RemoveChannel(channel);
    }
}

// Settings.

void Player::SetCue(std::string_view sheet, std::string_view cue)
{
    sheetName = sheet;
    cueName = cue;
    // `Start` prefers a source to the named cue, so one left over would hide the new choice.
    source = nullptr;
}

void Player::SetVolume(float value)
{
    volume = value;
    SendVolume();
}

void Player::SetControl(std::string_view name, float value)
{
    // Kept by name even if the present cue has no such control, so that it holds for cues started
    // later.
    controls.insert_or_assign(std::string(name), std::clamp(value, 0.0F, 1.0F));
    SendVolume();
}

// Multiplies the volume by what each control of the main cue gives. With a volume of 0.8 and a
// control from 0.5 to 1 set to 0.5, the channel gets 0.8 * 0.75 = 0.6. A control that was never
// set counts as 1 and gives its `high`. The result applies to the whole channel, voices started on
// a beat included.
void Player::SendVolume()
{
    float product = volume;
    if (const Voice* main = Main(); main && main->cue) {
        for (const BankControl& control : main->cue->controls) {
            const auto value = controls.find(control.name);
            product *= std::lerp(control.low, control.high, value == controls.end() ? 1.0F : value->second);
        }
    }
    system->GetMixer().SetVolume(channel, product);
}

void Player::SetPitch(float cents)
{
    system->GetMixer().SetPitch(channel, cents);
}

void Player::SetSelectorLabel(std::string_view selector, std::string_view label)
{
    labels.insert_or_assign(std::string(selector), std::string(label));
    FollowLabels();
}

std::string Player::LabelOf(std::string_view selector) const
{
    // The player's own label goes before the global one.
    const auto own = labels.find(selector);
    return own == labels.end() ? system->GlobalSelectorLabel(selector) : own->second;
}

// Gives one entry per track of the voice, in the order of `voice.tracks`, whose numbers point into
// the cue's tracks.
std::vector<bool> Player::AudibleTracks(const Voice& voice) const
{
    std::vector<bool> audible;
    for (const int track : voice.tracks)
        audible.push_back(Sheet::Holds(voice.cue->tracks[static_cast<std::size_t>(track)].conditions,
                                       [this](std::string_view selector) { return LabelOf(selector); }));
    return audible;
}

void Player::FollowLabels()
{
    for (const Voice& voice : voices) {
        // One track out of several was chosen when it started, and stays.
        if (voice.cue && voice.cue->order == BankCue::Order::Together)
            system->GetMixer().SetAudible(channel, voice.id, AudibleTracks(voice));
    }
}

// Starts and stops.

void Player::Start()
{
    // Lets go of the main voice alone; what was started on a beat plays on. With a fader the old
    // voice fades while the new one comes in.
    for (Voice& voice : voices) {
        if (voice.id == mainVoice)
            LetGo(voice, hasFader && !isPaused ? fadeOutMs : 0);
    }
    // Comes after the old voice is let go: on a paused channel that ends at once, whereas resuming
    // first would let it be heard again.
    Pause(false);
    // Playing a source uses it up, so another start without a new one plays the named cue.
    mainVoice = source ? PlaySource() : PlayCue(sheetName, cueName, true);
    status = mainVoice ? PlayerStatus::Preparing : PlayerStatus::Error;
    // Needs the new `mainVoice`, whose cue decides which controls count.
    SendVolume();
}

void Player::StartOnBeat(std::string_view sheet, std::string_view cue)
{
    PlayCue(sheet, cue, false);
}

int Player::PlayCue(std::string_view sheetWanted, std::string_view cueWanted, bool isMain)
{
    Sheet* sheet = system->FindSheet(sheetWanted, cueWanted);
    const auto selection =
        sheet ? sheet->Select(cueWanted, [this](std::string_view selector) { return LabelOf(selector); })
              : std::nullopt;
    if (!selection) {
        LogWarning("there is no cue \"" + std::string(cueWanted) + "\" in cue sheet \"" +
                   std::string(sheetWanted) + "\"");
        return 0;
    }
    const BankCue& cue = *selection->cue;
    // Carried out before the source is made, so they hold even if that fails.
    for (const BankAction& action : cue.actions)
        system->GetMixer().Act(action);
    Mixer::Start start;
    // The cue is passed as a bare pointer, so its bank travels with it.
    start.bank = sheet->GetBank();
    start.cue = &cue;
    // A start of 1500 ms at 44100 Hz is frame 66150. Start time and looping are for the main cue
    // only.
    start.course = CueCourse(cue, isMain ? startMs * cue.samplingRate / 1000 : 0, isMain && loops);
    // A category set on the player, 0 or above, overrides the cue's own.
    start.category = isMain && category >= 0 ? category : cue.category;
    start.fadeInMs = isMain && hasFader ? fadeInMs : 0;
    // Without a rule the mixer starts the voice at once.
    start.beatRule = isMain ? nullptr : selection->asked;
    try {
        start.source = std::make_unique<CueStream>(start.bank, cue, start.course, selection->tracks);
    } catch (const std::exception& e) {
        LogError("cue \"" + cue.name + "\" of cue sheet \"" + sheet->Name() + "\": " + e.what());
        return 0;
    }
    return AddVoice(std::move(start), selection->tracks);
}

int Player::PlaySource()
{
    Mixer::Start start;
    start.source = std::move(source);
    start.category = category;
    start.fadeInMs = hasFader ? fadeInMs : 0;
    return AddVoice(std::move(start), {});
}

int Player::AddVoice(Mixer::Start start, std::vector<int> tracks)
{
    Voice voice;
    voice.bank = start.bank;
    voice.cue = start.cue;
    voice.tracks = std::move(tracks);
    // What is needed from the source is read or set before `Play` takes it over. The tracks are
    // thus right from the first sample.
    voice.samplingRate = start.source->SamplingRate();
    voice.isFading = start.fadeInMs > 0;
    if (voice.cue && voice.cue->order == BankCue::Order::Together)
        static_cast<CueStream&>(*start.source).SetAudible(AudibleTracks(voice));
    voice.id = system->GetMixer().Play(channel, std::move(start));
    voices.push_back(std::move(voice));
    return voices.back().id;
}

void Player::Stop(bool ignoreRelease)
{
    bool isOver = true;
    for (Voice& voice : voices) {
        // The player's fader, if there is one, replaces the cue's own release, even with a time of
        // 0.
        const int release = hasFader ? fadeOutMs : voice.cue ? voice.cue->releaseMs : 0;
        const int fadeMs = ignoreRelease || isPaused ? 0 : release;
        LetGo(voice, fadeMs);
        // A main voice that fades keeps its status until its Stopped event comes. If it ends at
        // once, or there is none, the player is stopped right here.
        isOver = isOver && (fadeMs == 0 || voice.id != mainVoice);
    }
    if (!isOver)
        return;
    mainVoice = 0;
    status = PlayerStatus::Stopped;
}

void Player::LetGo(Voice& voice, int fadeMs)
{
    // The record stays in `voices` until the mixer reports the end.
    voice.isFading = fadeMs > 0;
    system->GetMixer().Stop(channel, voice.id, fadeMs);
}

void Player::Pause(bool value)
{
    isPaused = value;
    system->GetMixer().SetPaused(channel, value);
}

// What is heard.

const Player::Voice* Player::Main() const
{
    // Voice ids start at 1, so a `mainVoice` of 0 finds nothing. The pointer holds until `voices`
    // changes.
    const auto found = std::ranges::find(voices, mainVoice, &Voice::id);
    return found == voices.end() ? nullptr : &*found;
}

bool Player::IsFading() const
{
    return std::ranges::any_of(voices, &Voice::isFading);
}

std::int64_t Player::TimeMs() const
{
    const Voice* main = Main();
    if (!main)
        return 0;
    // Runs on from the last reported place at its speed. With place 48000 reported for frame 1000,
    // speed 1, frame 25000 heard and 48000 Hz, it is at 72000, which is 1500 ms. While paused the
    // speed is 0 and the time stands still.
    const double place = main->place + static_cast<double>(system->Heard() - main->since) * main->speed;
    // The small addition keeps a value that rounding left just under a whole millisecond from
    // being floored to the one before.
    return std::llround(std::floor(place * 1000 / main->samplingRate + 1e-6));
}

int Player::ReadSamples(std::span<float> out) const
{
    return system->GetMixer().ReadSamples(channel, system->Heard(), out);
}

void Player::Receive(const MixEvent& event)
{
    // Events may still come for a voice that is no longer known; they are dropped.
    const auto voice = std::ranges::find(voices, event.voice, &Voice::id);
    if (voice == voices.end())
        return;
    const bool isMain = voice->id == mainVoice;
    using Kind = MixEvent::Kind;
    switch (event.kind) {
    case Kind::Place:
        voice->since = event.at;
        voice->place = event.place;
        voice->speed = event.speed;
        // The first place report means that the voice is now being rendered.
        if (isMain && status == PlayerStatus::Preparing)
            status = PlayerStatus::Playing;
        return;
    case Kind::FadedIn:
        voice->isFading = false;
        return;
    case Kind::Beat:
        if (isMain)
            TellBeat(*voice, event);
        return;
    case Kind::Marker:
        if (isMain)
            TellMarker(voice->cue->markers[static_cast<std::size_t>(event.marker)]);
        return;
    case Kind::Ended:
    case Kind::Stopped:
    case Kind::Failed:
        // Makes `voice` invalid, which is why `isMain` was worked out above.
        voices.erase(voice);
        if (!isMain)
            return;
        mainVoice = 0;
        status = event.kind == Kind::Ended     ? PlayerStatus::PlayEnd
                 : event.kind == Kind::Stopped ? PlayerStatus::Stopped
                                               : PlayerStatus::Error;
        return;
    }
}

void Player::TellBeat(const Voice& voice, const MixEvent& event)
{
    // The event is handled some time after its beat. If 2400 frames have been heard since at speed
    // 1 and a beat has 24000, the progress is 0.1.
    const double sinceBeat = static_cast<double>(system->Heard() - event.at) * voice.speed;
    BeatInfo info;
    info.bar = event.bar;
    info.beat = event.beat;
    info.progress = static_cast<float>(sinceBeat / voice.cue->FramesPerBeat());
    info.bpm = static_cast<float>(voice.cue->bpm);
    info.beatsPerBar = voice.cue->beatsPerBar;
    beat(info);
}

void Player::TellMarker(const BankMarker& told)
{
    // The listener may end this player, and its bank with it.
    const BankMarker copy = told;
    // A marker with a selector isn't told to the listener: its name becomes that selector's global
    // label.
    if (copy.selector.empty())
        marker(copy.name);
    else
        system->SetGlobalSelectorLabel(copy.selector, copy.name);
}

} // namespace engine
