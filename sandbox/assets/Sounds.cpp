/*
 * Turns a name into finished sound files: banks for music, voices and puzzle sounds, single mp3
 * songs, and lyrics. For banks, the music, voice and puzzle text makers are tried in turn, and the
 * first text that isn't empty goes to MakeBank. Written scores take precedence over composed
 * music, which follows from a SongPlan derived from a number and, where there is one, a tempo row.
 * The slow building goes through Workshop::Make, with the text of the bank or song as the source
 * that identifies the result.
 */
#include "engine/io/Bundle.h"
#include "sandbox/assets/PuzzleSounds.h"
#include "sandbox/assets/Voices.h"
#include "sandbox/assets/Workshop.h"
#include "schema/files/Lyrics.h"
#include "schema/master/Music.h"
#include "schema/runtime/Document.h"
#include "tools/media/MediaWriter.h"
#include "tools/soundbank/Band.h"
#include "tools/soundbank/BankText.h"
#include "tools/soundbank/Keys.h"
#include "tools/soundbank/Song.h"

#include <algorithm>
#include <array>

namespace k7n {

namespace {

using soundbank::Score;
using soundbank::SongPlan;

/// A piece that nobody has written is composed; the same number always gives the same one.
SongPlan PlanOf(std::uint32_t number, const MstMusicInfo* tempo)
{
    // Style and key are picked by remainders of 5 and 7, so a pair comes back after 35 numbers.
    // Number 12 gives styles[2], "calm", and keys[5], which is 9.
    constexpr std::array styles = {"pop", "dance", "calm", "tender", "tense"};
    constexpr std::array keys{0, 2, 3, 5, 7, 9, 10};
    constexpr int loopBars = 16;
    SongPlan plan{.style = styles[number % styles.size()],
                  .seed = static_cast<int>(number),
                  .bpm = 104,
                  .key = keys[number % keys.size()],
                  .bars = loopBars};
    if (tempo) {
        plan.bpm = tempo->BPM;
        // Adding 3 before the division rounds up, so that the plan covers the whole piece: 9 bars
        // of 3 are 27 beats, and (27 + 3) / 4 gives 7 bars.
        plan.bars = (tempo->Bars * tempo->Measure + 3) / 4; // The composer counts to four.
    }
    return plan;
}

// The short form of a composed song, from which a bank can compose it again. The tempo is cut to a
// whole number here.
std::string TextOf(const SongPlan& plan)
{
    return "<song style=\"" + plan.style + "\" key=\"" + std::string(soundbank::KeyName(plan.key)) +
           "\" seed=\"" + std::to_string(plan.seed) + "\" bpm=\"" +
           std::to_string(static_cast<int>(plan.bpm)) + "\" bars=\"" + std::to_string(plan.bars) + "\"/>";
}

/// "music_3": the song with that number.
std::string ScoreOf(const Workshop& workshop, MusicId song)
{
    return workshop.Score("music_" + std::to_string(static_cast<std::uint32_t>(song)));
}

std::string TextOf(const std::string& score)
{
    // CDATA lets a score hold characters such as < and & without being read as markup. The score
    // itself must not contain the sequence that closes the section.
    return "<song><![CDATA[" + score + "]]></song>";
}

std::string LoopedCue(const std::string& name, const std::string& song)
{
    return "<cue name=\"" + name + "\" category=\"music\" loop=\"true\" release=\"0.7\">" + song + "</cue>";
}

/// A stage counts quarters of a beat, four to each "bar". Scores tell the rest by themselves.
std::string StageCue(const std::string& name, const std::string& score, const SongPlan& plan)
{
    // Most stages last two minutes, or as long as a short song. Shortly before, the leader speaks up. The
    // result needn't wait for the song, as all last longer than one minute: whoever has cleared a stage wants
    // to see it.
    const double littleTimeLeft = std::min(100.0, plan.Seconds() - 20);
    // A plan of 90 seconds puts "limit_voice" at 70, one of 150 seconds puts it at 100. The "end"
    // marker stands at 60 in both.
    std::string content = "<beats perBeat=\"4\" perBar=\"4\"/><marker name=\"end\" at=\"60\"/>"
                          "<marker name=\"limit_voice\" at=\"" +
                          std::to_string(littleTimeLeft) + "\"/>";
    // The label names the key in the same words as the "combo_se_tonality" conditions in
    // PuzzleSheet, which is how combo sounds come to match the music. Both sides must keep using
    // Tonality.
    if (score.empty())
        content += "<label at=\"0\" selector=\"combo_se_tonality\" label=\"" + soundbank::Tonality(plan.key) +
                   "\"/>" + TextOf(plan);
    else
        content += TextOf(score);
    return "<cue name=\"" + name + "\" category=\"music\" release=\"0.4\">" + content + "</cue>";
}

// Looks for music from the most specific source to the most general: a score named after the cue,
// then the song of its first track, then a piece composed from the cue's own number.
std::string MusicCue(const Workshop& workshop, const MstMusicCue& cue)
{
    const std::string name = cue.MusicCueName;
    if (const std::string score = workshop.Score(name); !score.empty())
        return LoopedCue(name, TextOf(score));
    const MstMusicInfo* tempo =
        cue.Tracks.empty() ? nullptr
                           : workshop.Master().MstMusicInfoTable().TryFindByMusicInfoId(cue.Tracks[0]);
    // With no track to tell tempo and length, the plan keeps its defaults of 104 beats per minute
    // and 16 bars.
    if (!tempo)
        return LoopedCue(name, TextOf(PlanOf(static_cast<std::uint32_t>(cue.MusicCueId), nullptr)));
    const std::string score = ScoreOf(workshop, tempo->MusicId);
    // The plan is needed even when there is a score, since StageCue takes the time of its
    // "limit_voice" marker from the plan's length.
    SongPlan plan = PlanOf(static_cast<std::uint32_t>(tempo->MusicId), tempo);
    if (!name.starts_with("bgm_profile"))
        return StageCue(name, score, plan);
    // A profile's music is a loop and not a stage, so a composed one gets the loop length in place
    // of the song's own.
    plan.bars = 16;
    return LoopedCue(name, score.empty() ? TextOf(plan) : TextOf(score));
}

// Collects the cues of each sheet whose download file has this name. If there are none, a score of
// that name becomes a bank with one looped cue.
std::string MusicSheet(const Workshop& workshop, const std::string& name)
{
    const MemoryDatabase& master = workshop.Master();
    std::string cues;
    for (const MstMusicCueSheet& sheet : master.MstMusicCueSheetTable().All()) {
        if (sheet.DownloadFileName != name.c_str())
            continue;
        for (const MstMusicCue& cue : master.MstMusicCueTable().All()) {
            if (cue.MusicCueSheetId == sheet.MusicCueSheetId)
                cues += MusicCue(workshop, cue);
        }
    }
    // A story's music is a bank by itself.
    if (const std::string score = cues.empty() ? workshop.Score(name) : ""; !score.empty())
        cues = LoopedCue(name, TextOf(score));
    // An empty text tells MakeSounds that the name isn't one of music, so it goes on to the other
    // makers.
    return cues.empty() ? "" : "<bank stream=\"true\">" + cues + "</bank>";
}

JukeboxLyricsInfo LyricsOf(const Score& score)
{
    JukeboxLyricsInfo lyrics;
    for (const Score::Mark& line : score.words) {
        // The size is read before the new line is added, so the first line gets Sequence 1.
        lyrics.LyricParams.push_back(
            LyricParam{.Sequence = static_cast<int>(lyrics.LyricParams.size()) + 1,
                       .StartTimeSeconds = static_cast<float>(score.Seconds(line.at)),
                       .Lyric = line.text});
    }
    return lyrics;
}

} // namespace

MadeFiles MakeSounds(const Workshop& workshop, const std::string& name)
{
    std::string text = MusicSheet(workshop, name);
    for (const auto& sheet : {VoiceSheet, PuzzleSheet}) {
        // Once a maker has given a text, the later ones aren't asked.
        if (text.empty())
            text = sheet(workshop.Master(), name);
    }
    return text.empty() ? MadeFiles() : MakeBank(workshop, text);
}

// The story names found here are resolved by the last step of MusicSheet, which reads the score of
// the same name. The songs folder has to exist, as the iterator throws if it can't be opened.
std::vector<std::string> SoundNames(const Workshop& workshop)
{
    std::vector<std::string> names = VoiceSheetNames(workshop.Master());
    names.emplace_back("puzzle_music_central");
    for (const auto& entry : std::filesystem::directory_iterator(workshop.Songs())) {
        if (const std::string name = entry.path().stem(); name.starts_with("bgm_story_"))
            names.push_back(name);
    }
    return names;
}

MadeFiles MakeBank(const Workshop& workshop, const std::string& text)
{
    // Make keeps a single block of bytes for each source, so the bank and its stream are bundled
    // into one and taken apart again below. The part names must agree in both places.
    const engine::Bundle both(workshop.Make(Craft::Sounds, text, [&] {
        const auto files = soundbank::BuildBank(text);
        const engine::BundleFile parts[] = {{"bank", files.bank}, {"stream", files.stream}};
        return engine::WriteBundle(parts);
    }));
    const auto part = [&](const char* which) {
        const auto data = both.Find(which)->data;
        return engine::Bytes(data.begin(), data.end());
    };
    MadeFiles files{{".acb", part("bank")}};
    // A bank without streamed data yields the ".acb" alone.
    if (engine::Bytes stream = part("stream"); !stream.empty())
        files[".awb"] = std::move(stream);
    return files;
}

static MadeFiles MakeMp3(const Workshop& workshop, const std::string& score, const SongPlan& plan)
{
    // This text decides which kept file is found, so it has to follow the same choice between
    // score and plan as the work below. The "mp3 " in front keeps it apart from banks, which share
    // Craft::Sounds.
    const std::string text = score.empty() ? TextOf(plan) : score;
    return {{".mp3", workshop.Make(Craft::Sounds, "mp3 " + text, [&] {
                 MediaWriter writer({.container = "mp3",
                                     .soundCodec = "libmp3lame",
                                     .samplingRate = soundbank::SamplingRate});
                 writer.AddSound(score.empty() ? Compose(plan) : Perform(Score::Read(score)));
                 return writer.Finish();
             })}};
}

MadeFiles MakeSong(const Workshop& workshop, const std::string& name)
{
    const auto songs = workshop.Master().MstMusicTable().All();
    // A row names both an audio and a lyrics file, and either finds it. Which of the two was asked
    // for is settled further down.
    const auto song = std::ranges::find_if(songs, [&](const MstMusic& row) {
        return row.AudioFileName == name.c_str() || row.LyricsFileName == name.c_str();
    });
    // A name outside the table can still be a written score. The empty plan passed along goes
    // unused then, because the score isn't empty.
    if (song == songs.end()) {
        const std::string score = workshop.Score(name);
        return score.empty() ? MadeFiles() : MakeMp3(workshop, score, {});
    }
    const std::string score = ScoreOf(workshop, song->MusicId);
    // A song without a score still gets a lyrics file, with no lines in it.
    if (song->LyricsFileName == name.c_str())
        return {{".k7nlyrics", Encode(score.empty() ? JukeboxLyricsInfo() : LyricsOf(Score::Read(score)))}};

    const auto tempos = workshop.Master().MstMusicInfoTable().All();
    const auto tempo = std::ranges::find(tempos, song->MusicId, &MstMusicInfo::MusicId);
    SongPlan plan =
        PlanOf(static_cast<std::uint32_t>(song->MusicId), tempo == tempos.end() ? nullptr : &*tempo);
    // The plan serves a song file here, not a looped cue, so looping is turned off after PlanOf
    // has filled in the rest.
    plan.loops = false;
    return MakeMp3(workshop, score, plan);
}

} // namespace k7n
