#include "engine/io/Bundle.h"
#include "sandbox/assets/PuzzleSounds.h"
#include "sandbox/assets/Voices.h"
#include "sandbox/assets/Workshop.h"
#include "schema/files/Lyrics.h"
#include "schema/master/Music.h"
#include "schema/runtime/Document.h"
#include "tools/media/MediaWriter.h"
#include "tools/soundbank/BankText.h"
#include "tools/soundbank/Song.h"

#include <algorithm>
#include <array>

namespace k7n {

namespace {

constexpr std::array Styles = {"pop", "dance", "calm", "tender", "tense"};

int KeyOf(std::uint32_t seed)
{
    constexpr std::array keys{0, 2, 3, 5, 7, 9, 10};
    return keys[seed % keys.size()];
}

/// The attributes of a piece; the same number always gives the same piece.
std::string Song(std::uint32_t seed, int bpm, int bars)
{
    return "<song style=\"" + std::string(Styles[seed % Styles.size()]) + "\" key=\"" +
           std::string(KeyName(KeyOf(seed))) + "\" seed=\"" + std::to_string(seed) + "\" bpm=\"" +
           std::to_string(bpm) + "\" bars=\"" + std::to_string(bars) + "\"/>";
}

std::string Cue(const std::string& name, const char* category, const std::string& more,
                const std::string& content)
{
    return "<cue name=\"" + name + "\" category=\"" + category + "\" " + more + ">" + content + "</cue>";
}

/// A stage counts quarters of a beat, four to each "bar".
constexpr const char* StageClock = "<beats perBeat=\"4\" perBar=\"4\"/>";

std::string Marker(const std::string& name, int bar)
{
    return "<marker name=\"" + name + "\" at=\"" + std::to_string(std::max(bar, 0)) + " bars\"/>";
}

const MstMusicInfo* TempoOf(const MemoryDatabase& master, const MstMusicCue& cue)
{
    return cue.Tracks.empty() ? nullptr : master.MstMusicInfoTable().TryFindByMusicInfoId(cue.Tracks[0]);
}

/// As long as its tempo data tell; a cue without them is a short loop.
std::string MusicCue(const MemoryDatabase& master, const MstMusicCue& cue)
{
    const auto seed = static_cast<std::uint32_t>(cue.MusicCueId);
    constexpr int loopBars = 16;
    const MstMusicInfo* tempo = TempoOf(master, cue);
    if (!tempo || cue.MusicCueName.starts_with("bgm_profile"))
        return Cue(cue.MusicCueName, "music", "loop=\"true\" release=\"0.7\"",
                   Song(seed % 1000, tempo ? tempo->BPM : 104, loopBars));
    const int bars = (tempo->Bars * tempo->Measure + 3) / 4; // The composer counts to four.
    return Cue(cue.MusicCueName, "music", "release=\"0.4\"",
               StageClock + Marker("limit_voice", bars - 4) + Marker("end", bars) +
                   "<label at=\"0\" selector=\"combo_se_tonality\" label=\"" + Tonality(KeyOf(seed)) +
                   "\"/>" + Song(seed, tempo->BPM, bars));
}

std::string MusicSheet(const MemoryDatabase& master, const std::string& name)
{
    std::string cues;
    for (const MstMusicCueSheet& sheet : master.MstMusicCueSheetTable().All()) {
        if (sheet.DownloadFileName != name.c_str())
            continue;
        for (const MstMusicCue& cue : master.MstMusicCueTable().All()) {
            if (cue.MusicCueSheetId == sheet.MusicCueSheetId)
                cues += MusicCue(master, cue);
        }
    }
    return cues.empty() ? "" : "<bank stream=\"true\">" + cues + "</bank>";
}

/// A line every few seconds.
JukeboxLyricsInfo LyricsOf(const MstMusic& music, double seconds)
{
    constexpr std::array lines = {"夜のむこうで フィルムが回る", "きみの声だけ 色づいていく",
                                  "まだ見ぬ場面へ 手をのばして", "さあ 幕をあげよう",
                                  "光のつぶが 歌になるまで",     "ずっと ここで待っている"};
    constexpr double gap = 5;
    JukeboxLyricsInfo lyrics;
    const auto seed = static_cast<std::size_t>(music.MusicId);
    for (int i = 0; (i + 2) * gap < seconds; ++i) {
        lyrics.LyricParams.push_back(
            LyricParam{.Sequence = i + 1,
                       .StartTimeSeconds = static_cast<float>((i + 1) * gap),
                       .Lyric = lines[(seed + static_cast<std::size_t>(i)) % lines.size()]});
    }
    return lyrics;
}

} // namespace

MadeFiles MakeSounds(const Workshop& workshop, const std::string& name)
{
    for (const auto& sheet : {MusicSheet, VoiceSheet, PuzzleSheet}) {
        if (const std::string text = sheet(workshop.Master(), name); !text.empty())
            return MakeBank(workshop, text);
    }
    return {};
}

MadeFiles MakeBank(const Workshop& workshop, const std::string& text)
{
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
    if (engine::Bytes stream = part("stream"); !stream.empty())
        files[".awb"] = std::move(stream);
    return files;
}

MadeFiles MakeSong(const Workshop& workshop, const std::string& name)
{
    const auto songs = workshop.Master().MstMusicTable().All();
    const auto music = std::ranges::find_if(songs, [&](const MstMusic& row) {
        return row.AudioFileName == name.c_str() || row.LyricsFileName == name.c_str();
    });
    if (music == songs.end())
        return {};
    const auto number = static_cast<std::uint32_t>(music->MusicId);
    const soundbank::SongPlan plan{.style = Styles[number % Styles.size()],
                                   .seed = static_cast<int>(number),
                                   .bpm = 100.0 + number * 7 % 50,
                                   .bars = 24,
                                   .loops = false};
    if (music->LyricsFileName == name.c_str())
        return {{".k7nlyrics", Encode(LyricsOf(*music, plan.Seconds()))}};
    const std::string source = "song " + std::to_string(number) + " " + std::to_string(plan.Seconds());
    return {{".mp3", workshop.Make(Craft::Sounds, source, [&] {
                 MediaWriter writer({.container = "mp3",
                                     .soundCodec = "libmp3lame",
                                     .samplingRate = soundbank::SamplingRate});
                 writer.AddSound(soundbank::Compose(plan));
                 return writer.Finish();
             })}};
}

} // namespace k7n
