/*
 * Builds a sound bank from its XML form, making the sounds it describes on the way. BuildBank
 * parses the text and a Builder walks through it, turning a cue element into tracks, markers and
 * rules. Sounds are composed, performed, spoken, played from notes or read from files as stereo
 * float samples, mixed per track, and stored as waves that equal descriptions share. The score and
 * tempo of the current cue are kept in the Builder, so they have to be read before the times and
 * tracks that depend on them. Mistakes are thrown with the name of the element.
 */
#include "tools/soundbank/BankText.h"

#include "engine/core/Strings.h"
#include "engine/io/Files.h"
#include "engine/sound/EncodedSound.h"
#include "tools/media/MediaWriter.h"
#include "tools/soundbank/Band.h"
#include "tools/soundbank/Keys.h"
#include "tools/soundbank/Mixdown.h"
#include "tools/soundbank/Song.h"
#include "tools/soundbank/Speech.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <deque>
#include <map>
#include <optional>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace k7n::soundbank {

namespace {

using engine::Bank;
using engine::BankAction;
using engine::BankCondition;
using engine::BankCue;
using engine::BankTrack;
using engine::BankWave;
using engine::Trim;
using engine::Words;
using pugi::xml_node;

[[noreturn]] void Fail(const xml_node& node, const std::string& problem)
{
    throw std::runtime_error(std::string("<") + node.name() + "> " + problem);
}

/// "C6", "F#5", "Bb3" as a MIDI number.
int ParsePitch(const xml_node& node, std::string_view text)
{
    // The place of a letter in this string is its distance from C in semitones, and the blanks
    // stand for the black keys: D is at 2, F at 5, B at 11.
    constexpr std::string_view letters = "C D EF G A B";
    const auto letter = text.empty() ? std::string_view::npos : letters.find(text[0]);
    // C0 is 12 as a MIDI number. So C6 is 0 + 12 + 72 = 84, F#5 is 5 + 12 + 1 + 60 = 78, and Bb3
    // is 11 + 12 - 1 + 36 = 58.
    int pitch = static_cast<int>(letter) + 12;
    std::size_t at = 1;
    if (at < text.size() && (text[at] == '#' || text[at] == 'b'))
        pitch += text[at++] == '#' ? 1 : -1;
    int octave = 0;
    const auto result = std::from_chars(text.data() + at, text.data() + text.size(), octave);
    // An unknown letter has made a meaningless pitch by now, which is dropped here. A blank needs
    // its own test because it would be found among the letters. The octave has to take up the
    // whole rest of the text and lie from 0 to 10.
    if (letter == std::string_view::npos || text[0] == ' ' || result.ec != std::errc() ||
        result.ptr != text.data() + text.size() || octave < 0 || octave > 10)
        Fail(node, "has a note \"" + std::string(text) + "\"; notes are written like C6 or F#5");
    return pitch + octave * 12;
}

std::vector<BankCondition> ParseConditions(const xml_node& node)
{
    std::vector<BankCondition> conditions;
    for (const std::string_view part : Words(node.attribute("when").value(), ",")) {
        // Splits at the first "=", so a value may contain another one. Blanks around both halves
        // are dropped.
        const auto equals = part.find('=');
        if (equals == std::string_view::npos)
            Fail(node, "has a condition without \"=\"");
        conditions.push_back(
            {std::string(Trim(part.substr(0, equals))), std::string(Trim(part.substr(equals + 1)))});
    }
    return conditions;
}

/// The place of a text among the allowed ones; the first is the default.
int Choose(const xml_node& node, const char* attribute, std::initializer_list<std::string_view> names)
{
    const std::string_view value = node.attribute(attribute).value();
    const auto* found = std::ranges::find(names, value);
    // Tested before the failure below, so a missing or empty attribute means the first name.
    // Callers may cast the result to an enum, so the names have to be in the enum's order.
    if (value.empty())
        return 0;
    if (found == names.end())
        Fail(node, std::string("has an unknown ") + attribute + " \"" + std::string(value) + "\"");
    return static_cast<int>(found - names.begin());
}

// The fallback stands in only for a missing attribute; an empty one is refused. The result is the
// place in the list, and AddTrack relies on voices being 2, so the order must not change.
int ParseCategory(const xml_node& node, const char* fallback)
{
    const char* value = node.attribute("category").as_string(fallback);
    constexpr std::string_view names[] = {"music", "effects", "voices"};
    const auto* found = std::ranges::find(names, value);
    if (found == std::end(names))
        Fail(node, std::string("has an unknown category \"") + value + "\"");
    return static_cast<int>(found - std::begin(names));
}

// Collects one bank, so it is meant for a single Build. The score and the tempo belong to the cue
// that is being read, while the waves, their bytes and the table of known sounds are shared by the
// whole bank.
class Builder
{
public:
    explicit Builder(const std::filesystem::path& folder) : folder(folder) {}

    Bank::Files Build(const xml_node& root)
    {
        // Long sounds go to the second file, which is only looked into while they play.
        isStreamed = root.attribute("stream").as_bool();
        // Short sounds start fastest as they are; a bank of many may rather be small.
        isCompressed = root.attribute("compressed").as_bool();
        for (const xml_node& node : root.children()) {
            const std::string_view name = node.name();
            if (name == "selector")
                bank.selectors.push_back({node.attribute("name").value(), node.attribute("label").value()});
            else if (name == "cue")
                AddCue(node);
            else if (node.type() == pugi::node_element)
                Fail(node, "has no place in a bank");
        }
        // The bytes of the waves lie in this object, which is still alive while the bank is
        // written.
        return bank.Write();
    }

private:
    void AddCue(const xml_node& node)
    {
        BankCue cue;
        cue.name = node.attribute("name").value();
        // Names have to be unique within the bank, since they are what a cue is found by. The
        // check works because a cue is added to the bank at the end of this method.
        if (cue.name.empty() || bank.Find(cue.name))
            Fail(node, "needs a name of its own, not \"" + cue.name + "\"");
        // Without an id of its own a cue gets the number of cues before it, so inserting one
        // shifts the default ids of those after it.
        cue.id = node.attribute("id").as_int(static_cast<int>(bank.cues.size()));
        cue.userData = node.attribute("text").value();
        // The cue's own category comes first, then the bank's, then effects.
        cue.category = ParseCategory(node, node.parent().attribute("category").as_string("effects"));
        cue.volume = node.attribute("volume").as_float(1);
        cue.releaseMs = ToMs(node.attribute("release").as_double(0));
        cue.limit = node.attribute("limit").as_int();
        // The names have to stand in the order of the values of BankCue::Order, since their place
        // is cast to it.
        cue.order = static_cast<BankCue::Order>(Choose(node, "order", {"together", "turn", "random"}));
        cue.everyBeats = node.attribute("every").as_double(1);
        cue.shiftBeats = node.attribute("shift").as_double();
        // The score comes first because it sets the tempo, and the tempo comes before the tracks
        // because their times may be in beats or bars. The first song anywhere below the cue
        // counts, also one inside a track.
        ReadScore(node.select_node(".//song").node(), node.attribute("loop").as_bool());
        AddBeats(cue, node);
        AddTracks(cue, node);
        // The tracks have set the length to the end of the last sound; a written length replaces
        // it, whether shorter or longer.
        if (const auto length = node.attribute("length"))
            cue.length = ToFrames(cue, node, length.value());
        // Has to follow the final length. A loopEnd left at 0 is how AddMoments knows that the cue
        // does not loop.
        if (node.attribute("loop").as_bool())
            cue.loopEnd = cue.length;
        if (score)
            AddMoments(cue);
        for (const xml_node& child : node.children())
            AddPart(cue, child);
        // Markers come from the score and from the elements in any order, so they are put in order
        // of time once all are there.
        std::ranges::sort(cue.markers, {}, &engine::BankMarker::at);
        bank.cues.push_back(std::move(cue));
    }

    static int ToMs(double seconds) { return static_cast<int>(std::lround(seconds * 1000)); }

    /// "2.5" are seconds, "3 beats" and "8 bars" those of the cue's song.
    std::int64_t ToFrames(const BankCue& cue, const xml_node& node, const std::string& text) const
    {
        // After stod this is where the number stopped, and the trimmed rest is the unit. At 120
        // beats a minute "3 beats" are 1.5 seconds, or 72000 frames at a rate of 48000; "8 bars"
        // of four beats are 16 seconds.
        std::size_t end = 0;
        double value = 0;
        try {
            value = std::stod(text, &end);
        } catch (const std::exception&) {
            Fail(node, "has no time \"" + text + "\"");
        }
        const std::string_view unit = Trim(std::string_view(text).substr(end));
        if (unit == "beats" || unit == "beat")
            value *= 60 / songBpm;
        else if (unit == "bars" || unit == "bar")
            value *= (score ? score->beatsPerBar : SongPlan::BeatsPerBar) * 60 / songBpm;
        else if (!unit.empty())
            Fail(node, "has a time in \"" + std::string(unit) + "\"");
        // Written as a negated range so that "nan", which stod accepts, is refused along with
        // negative and huge values.
        if (!(value >= 0 && value < 100'000))
            Fail(node, "has an impossible time");
        return std::llround(value * cue.samplingRate);
    }

    /// A song is written into the bank or into a file of its own; one that is neither gets composed.
    void ReadScore(const xml_node& song, bool isLooped)
    {
        // Without this, a cue that has no score would go on with the one of the cue before it.
        score.reset();
        std::string text = song.text().get();
        // A score file wins over text inside the element. A cue without a song arrives here as an
        // empty node, whose text is empty as well, and leaves below with no score.
        if (const auto file = song.attribute("score"))
            text = engine::ReadTextFile(folder / file.value());
        if (Trim(text).empty())
            return;
        try {
            score = Score::Read(text, isLooped);
        } catch (const std::exception& e) {
            // Names the song element in the message, which the score's reader does not know about.
            Fail(song, e.what());
        }
    }

    /// Whoever plays along is told of the sections, of the end, and of the scale that is in force.
    void AddMoments(BankCue& cue) const
    {
        const auto frameOf = [&](double beats) {
            return std::llround(score->Seconds(beats) * cue.samplingRate);
        };
        // Set to a value that is not meant to be a key, so that the first section announces its
        // scale.
        int key = -1;
        for (const Score::Section& section : score->sections) {
            cue.markers.push_back({frameOf(section.start), section.name, ""});
            // Exchange hands back the key before and stores the new one, so the scale is told only
            // when it changes, and Tonality already sees the new key. Sections in the keys 0, 0
            // and 7 announce it at the first and the third.
            if (section.key != std::exchange(key, section.key))
                cue.markers.push_back({frameOf(section.start), Tonality(key), "combo_se_tonality"});
        }
        for (const Score::Mark& marker : score->markers)
            cue.markers.push_back({frameOf(marker.at), marker.text, ""});
        // A looping cue has no end to tell of.
        if (cue.loopEnd == 0)
            cue.markers.push_back({frameOf(score->length), "end", ""});
    }

    void AddBeats(BankCue& cue, const xml_node& node)
    {
        const xml_node song = node.select_node(".//song").node();
        // The tempo for times in beats: the score's if there is one, else the song's, else that of
        // the beats element, else 120. It is set anew for each cue, and ToFrames depends on it.
        songBpm = song.attribute("bpm").as_double(node.child("beats").attribute("bpm").as_double(120));
        if (score)
            songBpm = score->tempo;
        if (song)
            cue.bpm = songBpm;
        if (const xml_node beats = node.child("beats")) {
            // The count may be finer than the song's own beat: quarters of it, for instance.
            cue.bpm = beats.attribute("bpm").as_double(songBpm * beats.attribute("perBeat").as_double(1));
            cue.beatsPerBar = beats.attribute("perBar").as_int(score ? score->beatsPerBar : 4);
            // Beats and bars in this time are the song's own, not the finer count set above.
            cue.firstBeat = ToFrames(cue, beats, beats.attribute("first").as_string("0"));
        }
    }

    void AddPart(BankCue& cue, const xml_node& node)
    {
        const std::string_view name = node.name();
        if (name == "marker") {
            cue.markers.push_back(
                {ToFrames(cue, node, node.attribute("at").value()), node.attribute("name").value(), ""});
        } else if (name == "label") {
            cue.markers.push_back({ToFrames(cue, node, node.attribute("at").value()),
                                   node.attribute("label").value(), node.attribute("selector").value()});
        } else if (name == "action") {
            // Having a lowPass attribute decides the kind of the action, and a volume beside it is
            // then not read.
            const auto lowPass = node.attribute("lowPass");
            cue.actions.push_back({lowPass ? BankAction::Kind::LowPass : BankAction::Kind::Volume,
                                   ParseCategory(node, "music"),
                                   lowPass ? lowPass.as_float() : node.attribute("volume").as_float(1),
                                   ToMs(node.attribute("over").as_double(0.3))});
        } else if (name == "choose") {
            cue.choices.push_back({node.attribute("cue").value(), ParseConditions(node)});
        } else if (name == "control") {
            cue.controls.push_back({node.attribute("name").value(), node.attribute("low").as_float(0),
                                    node.attribute("high").as_float(1)});
        } else if (node.type() == pugi::node_element && name != "beats" && name != "track" &&
                   !IsSound(node)) {
            Fail(node, "has no place in a cue");
        }
    }

    // Goes together with MakeSound, which takes whatever is not a song, a speech or a file for
    // notes. A new kind of sound has to be added to both.
    static bool IsSound(const xml_node& node)
    {
        const std::string_view name = node.name();
        return name == "notes" || name == "song" || name == "speech" || name == "file";
    }

    /// Sounds that stand in the cue itself are one track; the others are told apart.
    void AddTracks(BankCue& cue, const xml_node& node)
    {
        // Here AddTrack reads the attributes of the cue itself, whose volume is already in
        // cue.volume. Setting the track back to 1 keeps it from counting twice.
        if (std::ranges::any_of(node.children(), IsSound))
            AddTrack(cue, node).volume = 1;
        for (const xml_node& child : node.children("track")) {
            // This reference holds until the next track is added, as the list may move its
            // elements when it grows.
            BankTrack& track = AddTrack(cue, child);
            track.conditions = ParseConditions(child);
            track.start = ToFrames(cue, child, child.attribute("at").as_string("0"));
            // AddTrack has counted the sound as if it started at 0; this adds the delay, so a late
            // track is not cut off.
            cue.length = std::max(cue.length, track.start + FramesOf(track));
        }
    }

    BankTrack& AddTrack(BankCue& cue, const xml_node& node)
    {
        // A track also loops when its cue does.
        const bool loops = node.attribute("loop").as_bool() || node.parent().attribute("loop").as_bool();
        // Only one voice speaks at a time, and there are many of them.
        constexpr int voices = 2;
        const bool isSmall = isCompressed || cue.category == voices;
        std::ostringstream text;
        // The key starts with both flags because the same sounds give another wave when they loop
        // or are encoded: "10" is looped and not small. The track's volume and start are left out,
        // so tracks that differ in those alone share a wave.
        text << loops << isSmall;
        for (const xml_node& child : node.children()) {
            if (IsSound(child))
                child.print(text);
        }
        // Reserves the entry and tells whether it is new in one step. The costly making of the
        // samples is done only then.
        const auto [wave, isNew] = known.try_emplace(text.str());
        if (isNew)
            wave->second = AddWave(MakeSamples(node, loops), isSmall);
        BankTrack& track = cue.tracks.emplace_back();
        track.wave = wave->second;
        cue.length = std::max(cue.length, FramesOf(track));
        track.volume = node.attribute("volume").as_float(1);
        return track;
    }

    std::int64_t FramesOf(const BankTrack& track) const
    {
        return bank.waves[static_cast<std::size_t>(track.wave)].frames;
    }

    Samples MakeSamples(const xml_node& node, bool loops) const
    {
        Samples samples;
        for (const xml_node& child : node.children()) {
            if (IsSound(child))
                AddSamples(samples, MakeSound(child, loops));
        }
        if (samples.empty())
            Fail(node, "has no sound");
        return samples;
    }

    static void AddSamples(Samples& to, const Samples& from)
    {
        // Grows to the longer of the two, filling up with silence, so all sounds of a track start
        // together. Sums may go beyond 1 here; AddWave limits them for waves stored as they are.
        to.resize(std::max(to.size(), from.size()));
        for (std::size_t i = 0; i < from.size(); ++i)
            to[i] += from[i];
    }

    Samples MakeSound(const xml_node& node, bool loops) const
    {
        const std::string_view name = node.name();
        if (name == "song")
            return MakeSong(node, loops);
        if (name == "speech")
            return MakeSpeech(node);
        return name == "file" ? ReadSound(node) : PlayNotes(node);
    }

    static Samples MakeSpeech(const xml_node& node)
    {
        try {
            // Only an invalid_argument is turned into a message about this element; other errors
            // pass through unchanged.
            return CutSilence(Speak(node.attribute("by").value(), node.text().get()));
        } catch (const std::invalid_argument& e) {
            Fail(node, e.what());
        }
    }

    Samples MakeSong(const xml_node& node, bool loops) const
    {
        // With a score the attributes below are not used, since the plan is for composing alone.
        if (score)
            return Perform(*score);
        SongPlan plan;
        plan.style = node.attribute("style").as_string("calm");
        plan.seed = node.attribute("seed").as_int(1);
        plan.bpm = node.attribute("bpm").as_double(120);
        // The key is a note without an octave, so "0" is added to make it one that ParsePitch
        // accepts, and the remainder takes the octave away again: "F#" becomes F#0, which is 18,
        // and so 6.
        plan.key = ParsePitch(node, std::string(node.attribute("key").as_string("C")) + "0") % 12;
        plan.bars = node.attribute("bars").as_int(32);
        plan.energy = node.attribute("energy").as_float(1);
        plan.loops = loops;
        return Compose(plan);
    }

    /// Notes one after another, "." for a rest and "+" between those of a chord.
    static Samples PlayNotes(const xml_node& node)
    {
        const Instrument* instrument = Instrument::Find(node.attribute("play").value());
        if (!instrument)
            Fail(node, std::string("is played on an unknown instrument \"") + node.attribute("play").value() +
                           "\"");
        const double gap = node.attribute("gap").as_double(0.1);
        // One note serves as the pattern for all: pitch and start change as the text is read, and
        // a copy is kept for each pitch.
        Note note;
        note.instrument = instrument;
        note.start = node.attribute("at").as_double();
        note.length = node.attribute("length").as_float(static_cast<float>(gap));
        note.volume = node.attribute("volume").as_float(1);
        note.pan = node.attribute("pan").as_float();
        std::vector<Note> notes;
        for (const std::string_view chord : Words(node.text().get())) {
            if (chord != ".") {
                for (const std::string_view pitch : Words(chord, "+")) {
                    note.pitch = static_cast<float>(ParsePitch(node, pitch));
                    notes.push_back(note);
                }
            }
            // Moves on after a rest too, and once for a whole chord. With a gap of 0.1, "C5 .
            // E5+G5" puts C5 at 0 and the other two at 0.2.
            note.start += gap;
        }
        // The notes were gathered first because the mix wants its length at the start. By now the
        // start is one gap past the last chord, so in the example above it is 0.3 + 0.1 = 0.4
        // seconds.
        Mixdown mix(note.start + static_cast<double>(note.length), false);
        for (const Note& each : notes)
            mix.Add(each);
        return CutSilence(mix.Finish(0));
    }

    /// Ends a sound where nobody hears it any more.
    static Samples CutSilence(Samples samples)
    {
        const auto end = std::find_if(samples.rbegin(), samples.rend(),
                                      [](float sample) { return std::abs(sample) > 0.0015F; });
        // Keeps everything up to the last sample that is loud enough, rounded up to a whole left
        // and right pair, so 7 samples become 8. If none is loud enough, nothing is left.
        samples.resize(static_cast<std::size_t>(samples.rend() - end + 1) / 2 * 2);
        // Counts single samples of both channels: 48000 / 50 = 960, which are 480 frames or 10
        // milliseconds. The last sample becomes 0, which keeps the cut from clicking.
        const std::size_t fade = std::min<std::size_t>(samples.size(), SamplingRate / 50);
        for (std::size_t i = 0; i < fade; ++i)
            samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
        return samples;
    }

    Samples ReadSound(const xml_node& node) const
    {
        const auto reader = engine::OpenAudioFile(engine::ReadFile(folder / node.attribute("name").value()));
        // Nothing here converts between rates, so a file at another one would play too fast or too
        // slow.
        if (reader->SamplingRate() != SamplingRate)
            Fail(node, "has not the sampling rate 48000");
        Samples samples;
        constexpr std::size_t step = 8192;
        for (int read = step; read == step;) {
            const std::size_t before = samples.size();
            // Makes room for a full block before reading, then shrinks to what came. A block that
            // is not full ends the loop: 20000 frames are read as 8192, 8192 and 3616.
            samples.resize(before + step * 2);
            read = reader->Read(samples.data() + before, step);
            samples.resize(before + static_cast<std::size_t>(read) * 2);
        }
        return samples;
    }

    int AddWave(const Samples& samples, bool isSmall)
    {
        // In frames, so three seconds. A sound of exactly this length still counts as short.
        constexpr std::size_t longSound = SamplingRate * 3;
        BankWave wave;
        wave.samplingRate = SamplingRate;
        wave.channels = 2;
        wave.frames = static_cast<std::int64_t>(samples.size() / 2);
        // The new entry is filled through this reference in either branch below.
        auto& data = files.emplace_back();
        if (isSmall || samples.size() / 2 > longSound) {
            wave.format = BankWave::Format::Encoded;
            // Set for encoded waves alone; short ones stored as they are keep the default, even in
            // a streamed bank.
            wave.isStreamed = isStreamed;
            // Handed to FromFile and kept until Write has returned.
            std::vector<std::uint8_t> memory;
            data = engine::EncodedSound::FromFile(engine::MediaFile(EncodeOgg(samples, SamplingRate)), memory)
                       .Write();
        } else {
            for (const float sample : samples) {
                const auto value =
                    static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0F, 1.0F) * 32767));
                data.push_back(static_cast<std::uint8_t>(value));
                data.push_back(static_cast<std::uint8_t>(value >> 8));
            }
        }
        wave.data = data;
        bank.waves.push_back(wave);
        // The place in bank.waves, which tracks keep as their wave. Waves are only added at the
        // end, so it stays right.
        return static_cast<int>(bank.waves.size()) - 1;
    }

    // A reference, so the path has to outlive the Builder.
    const std::filesystem::path& folder;
    Bank bank;
    // A deque leaves its elements where they are when it grows at the end, so references to
    // earlier bytes stay good. A vector would not promise that.
    std::deque<std::vector<std::uint8_t>> files;
    std::optional<Score> score; ///< Of the cue at hand.
    double songBpm = 120;
    bool isStreamed = false;
    bool isCompressed = false;
    std::map<std::string, int> known; ///< Waves by the text that they were made of.
};

} // namespace

Bank::Files BuildBank(std::string_view xml, const std::filesystem::path& folder)
{
    pugi::xml_document document;
    const auto result = document.load_buffer(xml.data(), xml.size());
    if (!result)
        throw std::runtime_error(
            "line " +
            std::to_string(1 +
                           std::ranges::count(xml.substr(0, static_cast<std::size_t>(result.offset)), '\n')) +
            ": " + result.description());
    // The parser's default settings drop the XML declaration and comments, so they may stand
    // before the bank element.
    if (std::string_view(document.first_child().name()) != "bank")
        throw std::runtime_error("there is no <bank> in it");
    return Builder(folder).Build(document.first_child());
}

} // namespace k7n::soundbank
