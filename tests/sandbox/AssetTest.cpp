/*
 * Fetches assets over HTTP from a Sandbox and reads them back with the engine's decoders, checking
 * pictures, stages, music, voices and texts by content. The fixture holds the loop that moves
 * requests along and a sandbox with default options. Tests that need folders of their own start
 * another Sandbox and pass it to the two-argument Get, which returns the raw response, refusals
 * included; the one-argument Get expects success and returns the body. The voice line test at the
 * end of the sound tests compares the master tables with the sheet texts directly.
 */
#include "engine/draw/Texture.h"
#include "engine/io/Bundle.h"
#include "engine/io/Files.h"
#include "engine/sound/Bank.h"
#include "engine/sound/Sheet.h"
#include "engine/sound/SoundSource.h"
#include "sandbox/assets/Voices.h"
#include "schema/files/Catalogue.h"
#include "schema/files/Lighting.h"
#include "schema/files/Lyrics.h"
#include "schema/files/Stage.h"
#include "schema/master/Voices.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sandbox/Caller.h"
#include "tools/soundbank/Band.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <set>

using namespace k7n;
using engine::Bytes;

namespace {

// 64 MiB, the limit handed to the decompressors.
constexpr std::size_t MaxSize = 64U << 20;

/// Of one channel of two.
double VolumeOf(std::span<const float> samples, std::size_t side)
{
    // The root of the summed squares, not divided by the number of samples, so two results compare
    // fairly only for buffers of equal length. Side 0 takes samples 0, 2, 4 and side 1 takes 1, 3,
    // 5.
    double sum = 0;
    for (std::size_t i = side; i < samples.size(); i += 2)
        sum += static_cast<double>(samples[i]) * static_cast<double>(samples[i]);
    return std::sqrt(sum);
}

struct SandboxAssets : testing::Test
{
    // Declared before the sandbox, so it is built first and destroyed last.
    engine::Loop loop;
    Sandbox sandbox;

    engine::HttpResponse Get(const std::string& path, const Sandbox& from)
    {
        // The request advances while frames run, so waiting without calling Frame would never end.
        const auto task = engine::Send({.url = from.AssetUrl() + path});
        while (!task.IsDone())
            loop.Frame();
        return task.Result();
    }
    Bytes Get(const std::string& path)
    {
        const engine::HttpResponse response = Get(path, sandbox);
        // A failed expectation does not stop the test; the body is returned all the same, and
        // decoding it may then fail too.
        EXPECT_EQ(response.outcome, engine::HttpOutcome::Success) << path << ": " << response.status;
        return response.body;
    }
    FileAssetListFile Catalogue(const Sandbox& from)
    {
        return Decode<FileAssetListFile>(
            engine::Inflate(Get("Tables/FileAssetList.k7nwexo", from).body, MaxSize));
    }
};

TEST_F(SandboxAssets, HaveACatalogueOfWhatTheyServe)
{
    const FileAssetListFile catalogue = Catalogue(sandbox);
    std::set<std::string> names;
    std::set<AssetType> types;
    for (const auto& file : catalogue.Files) {
        EXPECT_TRUE(names.insert(file->filename).second) << file->filename << " comes twice";
        EXPECT_GT(file->size, 0);
        types.insert(file->type);
    }
    EXPECT_TRUE(names.contains("card_illust_1"));
    EXPECT_TRUE(names.contains("puzzle_music_1.awb"));
    EXPECT_TRUE(names.contains("liveclip_1.usm"));
    EXPECT_EQ(types.size(), 7U);
    EXPECT_FALSE(Get("Tables/master_data.k7n").empty());
}

TEST_F(SandboxAssets, DrawPicturesByTheirNames)
{
    const Bytes packed = Get("Files/Windows/card_icon_3");
    // The platform in the path makes no difference to the bytes of this picture.
    EXPECT_EQ(packed, Get("Files/IOS/card_icon_3"));
    const engine::Bundle bundle(engine::DecodeLzma(packed, MaxSize));
    ASSERT_EQ(bundle.Files().size(), 1U);
    EXPECT_EQ(bundle.Files()[0].Stem(), "card_icon_3");
    const auto picture = engine::Bitmap::Decode(bundle.Files()[0].data);
    EXPECT_EQ(picture.width, picture.height);
    EXPECT_NE(packed, Get("Files/Windows/card_icon_4"));
}

TEST_F(SandboxAssets, ServeDrawingsAndWhatIsCutOutOfThem)
{
    const TemporaryFolder folder;
    // Paints a black sheet with one coloured square. The stream is a temporary, so the file is
    // flushed and closed before the next statement asks a sandbox for it.
    const auto draw = [&](const std::string& color) {
        std::ofstream(folder / "card_illust_3.svg")
            << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"2100\" height=\"1200\">"
               "<rect width=\"2100\" height=\"1200\" fill=\"#000\"/>"
               "<rect x=\"636\" y=\"164\" width=\"540\" height=\"540\" fill=\""
            << color << "\"/></svg>";
    };
    // Each sandbox finds what the one before it has kept.
    const auto open = [&](const std::string& name) {
        const Sandbox other({.pictures = folder, .madeFiles = folder / "kept"});
        const engine::Bundle bundle(engine::DecodeLzma(Get("Files/Windows/" + name, other).body, MaxSize));
        return engine::Bitmap::Decode(bundle.Files().at(0).data);
    };
    // Looks at the first pixel alone and lets each channel be off by up to 8. That is enough here:
    // the whole drawing is black in its corner, while the icon cut from the square is coloured
    // right to its edge.
    const auto looksLike = [](const engine::Bitmap& picture, int red, int green, int blue) {
        const auto* pixel = picture.pixels.data();
        return std::abs(pixel[0] - red) < 9 && std::abs(pixel[1] - green) < 9 &&
               std::abs(pixel[2] - blue) < 9;
    };

    // This makes a chain: the poster shows the icon, and the icon is cut out of the illustration.
    std::ofstream(folder / "poster.svg")
        << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"400\" height=\"400\">"
           "<image href=\"picture:card_icon_3\" width=\"400\" height=\"400\"/></svg>";

    draw("#00f");
    const auto whole = open("card_illust_3");
    EXPECT_EQ(std::pair(whole.width, whole.height), std::pair(2100, 1200));
    EXPECT_TRUE(looksLike(whole, 0, 0, 0));
    const auto face = open("card_icon_3");
    EXPECT_EQ(face.width, face.height);
    EXPECT_TRUE(looksLike(face, 0, 0, 255));
    EXPECT_TRUE(looksLike(open("poster"), 0, 0, 255)) << "one drawing shows another";
    // Only the illustration changes, while the kept folder still holds the blue results. The icon
    // must be made anew, and so must the poster, although its own file is untouched.
    draw("#f00");
    EXPECT_TRUE(looksLike(open("card_icon_3"), 255, 0, 0)) << "an old picture came for a new drawing";
    EXPECT_TRUE(looksLike(open("poster"), 255, 0, 0)) << "what it shows is old";
}

TEST_F(SandboxAssets, MakeStagesToTheirSongs)
{
    const auto lastBarOf = [&](const std::string& name) {
        const auto stage = Decode<PuzzlePrototype::StageInfo>(Get("Stages/" + name + ".k7nStage"));
        EXPECT_EQ(stage.map.size(), 80U) << name;
        return stage.phaseList[0]->bgmInfo->lastBar;
    };
    // The same stage takes as long to a fast song as to a slow one, after the bars in which it opens.
    EXPECT_EQ(lastBarOf("Stage1_1_1"), std::lround(90 / (4 * 60.0 / 110)) + 1);
    // At 110 beats a minute a bar lasts 2.18 seconds, so 90 seconds are 41.25 bars, rounded to 41,
    // plus 1 is 42. At 176 a bar lasts 1.36 seconds, which gives 66 bars plus 2, so 68.
    EXPECT_EQ(lastBarOf("Stage6_1_1"), std::lround(90 / (4 * 60.0 / 176)) + 2);
    // The results are dropped, but the calls still check that these stages are served, decode and
    // have 80 map entries.
    lastBarOf("StoryStage1_1_1_4");
    lastBarOf("prologue_stage");
    EXPECT_EQ(Get("Stages/Stage99_1_1.k7nStage", sandbox).status, 404);
}

TEST_F(SandboxAssets, PlayMusicOfTheRightLength)
{
    const auto bank = engine::Bank::Read(Get("Musics/puzzle_music_1.acb"), Get("Musics/puzzle_music_1.awb"));
    const engine::BankCue* cue = bank->Find("bgm_puzzle_1");
    ASSERT_TRUE(cue);
    EXPECT_EQ(cue->bpm, 4 * 148) << "a stage counts quarters of a beat";
    EXPECT_EQ(cue->beatsPerBar, 4);
    EXPECT_EQ(cue->markers.back().name, "end");
    // 108 bars of four beats, and what rings on.
    const double seconds = static_cast<double>(cue->length) / cue->samplingRate;
    // 108 bars of four beats at 148 are about 175.1 seconds, so the cue must end between 175.1 and
    // 181.1.
    EXPECT_GE(seconds, 108 * 4 * 60.0 / 148);
    EXPECT_LT(seconds, 108 * 4 * 60.0 / 148 + 6);
    // A stage of two minutes is nearly over then.
    const auto warning = std::ranges::find(cue->markers, "limit_voice", &engine::BankMarker::name);
    // Has to stop the test, since the next line dereferences the iterator.
    ASSERT_NE(warning, cue->markers.end());
    EXPECT_NEAR(static_cast<double>(warning->at) / cue->samplingRate, 100, 0.1);
}

TEST_F(SandboxAssets, AnswerCombosInTheKeyOfTheMusic)
{
    const auto music = engine::Bank::Read(Get("Musics/puzzle_music_2.acb"), Get("Musics/puzzle_music_2.awb"));
    const auto& markers = music->cues.front().markers;
    // Searches by selector, not by name: the marker's name is the key itself, which the test takes
    // from the music instead of fixing it here.
    const auto found = std::ranges::find(markers, "combo_se_tonality", &engine::BankMarker::selector);
    ASSERT_NE(found, markers.end());
    const engine::BankMarker& key = *found;
    const auto central =
        engine::Bank::Read(Get("Musics/puzzle_music_central.acb"), Get("Musics/puzzle_music_central.awb"));
    // A quarter into a cell of two beats.
    const engine::BankCue* action = central->Find("combo_se_action_8_25");
    ASSERT_TRUE(action);
    // Both numbers count quarters of a beat: 8 of them make the cell of two beats, and 2 of 8 are
    // the quarter by which the action is shifted.
    EXPECT_EQ(action->everyBeats, 8);
    EXPECT_EQ(action->shiftBeats, 2);
    engine::Sheet sheet("central", central);
    // Plays the part of the running game: asked for the selector of the key it answers with the
    // music's key, and to any other selector with the marimba. The chosen cue's name must
    // therefore join the two.
    const auto chosen = sheet.Select(action->name, [&](std::string_view selector) -> std::string {
        return selector == key.selector ? key.name : "tone_marimba";
    });
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->cue->name, "tone_marimba_" + key.name);
    EXPECT_EQ(chosen->cue->tracks.size(), 12U);
    EXPECT_TRUE(central->Find("combo_se_clap_action_16_75"));
    EXPECT_TRUE(central->Find("match_se_action"));
}

TEST_F(SandboxAssets, PlayWrittenPiecesByTheirNames)
{
    const auto calm = engine::Bank::Read(Get("Musics/bgm_story_calm.acb"), Get("Musics/bgm_story_calm.awb"));
    const engine::BankCue* cue = calm->Find("bgm_story_calm");
    ASSERT_TRUE(cue);
    EXPECT_EQ(cue->loopEnd, cue->length);
    EXPECT_TRUE(engine::Bank::Read(Get("Musics/puzzle_result.acb"), Get("Musics/puzzle_result.awb"))
                    ->Find("puzzle_result_bgm"));

    // In the jukebox each ear hears what it hears of the score.
    const TemporaryFolder songs;
    // The pan makes the two ears differ, so swapped or mixed channels would show in the comparison
    // below.
    const std::string text = "tempo 120\nkey C\ntune melody flute pan 40\nsection a\n  chords I | IV\n"
                             "  melody 1234 | 5---\nform a a";
    std::ofstream(songs / "short.score") << text;
    const Sandbox other({.songs = songs, .madeFiles = {}});
    const auto song = engine::OpenAudioFile(Get("Jukebox/short.mp3", other).body);
    // The same text performed directly serves as the reference for what the server encoded.
    const soundbank::Samples played = soundbank::Perform(soundbank::Score::Read(text));
    std::vector<float> heard(played.size());
    // Read counts pairs of samples, hence the half. The buffer starts as zeros, so a song that
    // ends early leaves silence and lowers its volume.
    song->Read(heard.data(), static_cast<int>(heard.size() / 2));
    // MP3 does not keep the exact samples, so each side is compared by volume, within 5 percent.
    for (const std::size_t side : {0U, 1U})
        EXPECT_NEAR(VolumeOf(heard, side) / VolumeOf(played, side), 1, 0.05) << side;
}

TEST_F(SandboxAssets, GiveEverybodyAVoice)
{
    const auto akane = engine::Bank::Read(Get("Musics/voice_akane_general.acb"));
    // Stops the test if the cue is missing, because the next check reads through the pointer.
    ASSERT_TRUE(akane->Find("vo_home_1"));
    // What the speech bubble shows.
    EXPECT_NE(akane->Find("vo_home_1")->userData.find("text:{おはよう。時間ぴったり。\nえらい！}"),
              std::string::npos);
    EXPECT_TRUE(akane->Find("vo_puzzle_1"));
    EXPECT_TRUE(engine::Bank::Read(Get("Musics/voice_3.acb"))->Find("card_vo_skill"));
    EXPECT_EQ(Get("Musics/voice_nobody_general.acb", sandbox).status, 404);
}

TEST_F(SandboxAssets, LeaveNobodySpeechless)
{
    const MemoryDatabase master(engine::ReadFile(K7N_MASTER_DATA));
    const std::vector<std::string> sheets = VoiceSheetNames(master); // The cast's come first.
    // The quotes around the cue name matter: without them vo_home_1 would also be found inside
    // vo_home_10.
    const auto expectLine = [&](const std::string& sheet, const std::string& cue) {
        EXPECT_NE(VoiceSheet(master, sheet).find("\"" + cue + "\""), std::string::npos)
            << sheet << " " << cue;
    };
    for (const MstHomeVoice& line : master.MstHomeVoiceTable().All()) {
        // The target is a card's number or a character's, depending on the type code. Card 3 leads
        // to voice_3, whereas character 1 leads to sheets[0], which is why the order of the sheet
        // names counts.
        const auto target = static_cast<std::size_t>(line.HomeVoiceTargetId);
        const bool isOfCard = line.HomeVoiceTypeCode == HomeVoiceTypeCode::Card;
        expectLine(isOfCard ? "voice_" + std::to_string(target) : sheets[target - 1], line.VoiceCueName);
    }
    for (const MstCharacterPuzzleVoice& line : master.MstCharacterPuzzleVoiceTable().All())
        expectLine(sheets[static_cast<std::size_t>(line.CharacterId) - 1],
                   "vo_puzzle_" + std::to_string(static_cast<int>(line.PuzzleVoiceNo)));
}

TEST_F(SandboxAssets, ServeWordsAndLight)
{
    // Both files are decoded as they arrive, without the separate unpacking step that the
    // catalogue and the scripts need.
    const auto lyrics = Decode<JukeboxLyricsInfo>(Get("Jukebox/lyrics_1.k7nlyrics"));
    EXPECT_GT(lyrics.LyricParams.size(), 3U);
    const auto light = Decode<Lighting::LightingLayerList>(Get("LightingSets/lighting_e"));
    EXPECT_TRUE(light.LightingLayers.begin()->second->IsActive);
}

TEST_F(SandboxAssets, PreferWhatSomebodyMade)
{
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder / "Scripts");
    std::ofstream(folder / "Scripts/prologue_b.k7nscript") << "a story";
    std::ofstream(folder / "secret.txt") << "nobody's business";
    {
        const Sandbox other({.files = folder});
        // The file was written as plain text, yet it arrives packed with LZMA like a script the
        // sandbox makes itself.
        const Bytes story = engine::DecodeLzma(Get("Scripts/prologue_b.k7nscript", other).body, MaxSize);
        EXPECT_EQ(std::string(story.begin(), story.end()), "a story");
        // secret.txt does exist in the served folder, so 404 means that the path was refused:
        // asked for directly, by way of the parent folder, with the dots or the slash
        // percent-encoded, or with a doubled slash. The last path simply names no file.
        for (const char* path :
             {"secret.txt", "Scripts/../secret.txt", "Scripts/%2e%2e/secret.txt", "Scripts/..%2fsecret.txt",
              "Scripts//secret.txt", "Scripts/missing.k7nscript"})
            EXPECT_EQ(Get(path, other).status, 404) << path;
    }
}

TEST_F(SandboxAssets, ComeSlowlyOnDemand)
{
    const std::string path = "Files/Windows/card_icon_3";
    const std::size_t size = Get(path).size();
    // At twice the size per second the picture takes about half a second. The limit of 300
    // milliseconds below leaves a margin, and as it is a lower bound, a slow machine cannot break
    // it.
    sandbox.SetBytesPerSecond(size * 2);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Get(path).size(), size);
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(300));
}

} // namespace
