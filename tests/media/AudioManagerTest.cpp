/*
 * Runs the audio service in a simulated frame loop and checks what a game would notice: player
 * limits, end callbacks, lip sync, bank loading, music changes, volumes and the mixed signal
 * itself. The fixture defines one bank of cues, serves it through a fake download that takes 100
 * ms, and has it loaded before a test body starts. Time moves on as Step and Start run frames, so
 * a check that directly follows a call tests its immediate effect. Several tests share the counter
 * ended, which countEnd raises.
 */
#include "client/media/AudioManager.h"

#include "client/frame/UtilStore.h"
#include "engine/core/Log.h"
#include "engine/sound/SoundSource.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sound/SoundFixture.h"
#include "tools/media/MediaWriter.h"

#include <filesystem>

using namespace k7n;
using engine::PlayerStatus;

namespace {

/// The audio service over cues of one second, in banks that lie in a sound cache or are "downloaded" to it.
class Audio : public engine::SoundFixture
{
protected:
    Audio()
    {
        engine::Folders::Get().data = folder;
        AddCue("short", AddLevel(rate, 0.1));
        AddCue("other", AddLevel(rate, 0.1));
        AddCue("loop", AddLevel(rate, 0.1)).releaseMs = 500;
        AddCue("voice", AddLevel(rate, 0.1)).userData = "text:{おはよう}title:{あさ}";
        AddCue("voice2", AddLevel(rate, 0.1)).userData = "text:{またね}";
        engine::BankCue& song = AddCue("song", AddLevel(10 * rate, 0.1));
        song.category = 0;
        AddCue("song2", AddLevel(10 * rate, 0.1)).category = 0;
        // A level with a click on each beat.
        engine::BankCue& clicks = AddCue(
            "clicks", AddWave(10 * rate, [](int i) { return i % (rate / 2) < clickFrames ? 0.6 : 0.1; }));
        clicks.category = 0;
        // At 120 beats a minute a beat lasts 0.5 s, which is the rate / 2 frames between the
        // clicks above. Changing one without the other would break the beat checks of the recorded
        // mix.
        clicks.bpm = 120;
        manager = engine::New<AudioManager>();
        // Three is the number of effects that may sound at once, and the tests reach it on
        // purpose. Puzzle gets no volume keys here, which EachContextHasItsVolumes depends on.
        manager->Initialize(3,
                            [this](std::vector<std::string> names, CancellationToken token) {
                                return Download(names, token);
                            },
                            cache,
                            {{VolumeType::System, {"mute_system", "bgm_system", "se_system", "voice_system"}},
                             {VolumeType::Story, {"mute_story", "bgm_story", "", "voice_story"}}});
        // The bank is written out when the download runs, so the cues must have been added before
        // this call.
        AddBank("bank").Forget();
        Step(0.1);
    }

    Task<> Download(std::vector<std::string> names, CancellationToken token)
    {
        co_await engine::Delay(100, token);
        for (const std::string& name : names) {
            downloads.push_back(name);
            // Whatever name is asked for, the file holds the same cues, so a test can fill the
            // cache with many sheets without defining more sounds.
            engine::WriteFile(cache + name, bank.Write().bank);
        }
    }
    Task<> AddBank(const std::string& name, bool replaces = false)
    {
        auto added = manager->AddCueSheet({name, name + ".acb", ""}, true, replaces);
        // Two tenths of a second outlast the 100 ms of the fake download, so callers can forget
        // the task and look at the result right away.
        Step(0.2);
        return added;
    }
    // Plays music from the fixture's bank and runs frames until the service reports that it has
    // started, for 300 frames at most. A wait inside the service, such as for an earlier fade,
    // therefore shows up as loop time spent in here.
    SoundPlayerInfo* Start(AudioManager::Music music)
    {
        music.cueSheetName = "bank";
        auto started = manager->PlayBGMWithInfo(std::move(music));
        for (int i = 0; i < 300 && !started.IsDone(); ++i)
            loop.Frame();
        return started.Result();
    }

    static constexpr int clickFrames = 24;
    const TemporaryFolder folder;
    const std::string cache = (folder / "Sound/").string();
    engine::Store store{folder / "store"};
    std::vector<std::string> downloads;
    // Declared after the folder, the cache path and the download list, so it is destroyed before
    // them; its download callback uses the path and the list.
    engine::Own<AudioManager> manager;
    int ended = 0;
    const AudioManager::Callback countEnd = engine::Lasting([this] { ++ended; });
};

} // namespace

TEST_F(Audio, PlaysUpToALimit)
{
    for (int i = 0; i < 3; ++i)
        manager->PlaySE("bank", "short", countEnd);
    // Three cues of one second hold the three players, so the fourth gets none, and its callback
    // runs inside the call instead of after a second.
    EXPECT_EQ(manager->PlaySE("bank", "short", countEnd), nullptr);
    EXPECT_EQ(ended, 1) << "who can't play is told at once";
    Step(1.1);
    // One refusal and three natural ends make four.
    EXPECT_EQ(ended, 4);

    EXPECT_EQ(manager->PlaySE("bank", "nothing", countEnd), nullptr);
    EXPECT_EQ(manager->PlaySE("no bank", "short", countEnd), nullptr);
    // These three starts need the full limit, so they would fail if a missing cue or a missing
    // bank had used up a player.
    for (int i = 0; i < 3; ++i)
        EXPECT_NE(manager->PlaySE("bank", "short"), nullptr) << "a failed start has kept a player";
}

TEST_F(Audio, AKeptPlayerSpeaksOnlyForItsOwnSound)
{
    engine::Ref<engine::AudioPlayer> next;
    // The second voice starts from within the end callback of the first, so the old reference is
    // still held while a new sound is already playing.
    const engine::Ref<engine::AudioPlayer> kept = manager->PlayVoice(
        "bank", "voice", engine::Lasting([&] { next = manager->PlayVoice("bank", "voice2"); }));
    auto end = AudioManager::WaitUntilEnd(kept, {});
    Step(1.1);
    EXPECT_TRUE(end.IsDone());
    ASSERT_TRUE(next);
    // Stopping through the reference to the finished voice must not reach the one that followed
    // it.
    manager->StopSound(kept.Get());
    Step(0.1);
    EXPECT_EQ(next->Status(), PlayerStatus::Playing);
}

TEST_F(Audio, ALoopGivesItsPlayerBackWhenItIsSilent)
{
    const engine::Ref<engine::AudioPlayer> looping = manager->PlayLoopingSE("bank", "loop", countEnd);
    // Three seconds are three times the length of the cue, so a player that is still busy has
    // really looped.
    Step(3);
    EXPECT_EQ(looping->Status(), PlayerStatus::Playing);
    manager->StopAllSEs();
    Step(0.1);
    EXPECT_EQ(looping->Status(), PlayerStatus::Playing) << "only its name or its player stops a loop";

    int stopped = 0;
    // Two callbacks are told apart here: the one given at the start fires as soon as the stop is
    // asked for, the one given to the stop waits until the sound is silent.
    manager->StopSE("loop", 0.3F, engine::Lasting([&] { ++stopped; }));
    EXPECT_EQ(ended, 1);
    manager->PlayLoopingSE("bank", "loop");
    manager->PlayLoopingSE("bank", "loop");
    // The fading loop and the two new ones take up all three players, so an effect finds none
    // free.
    EXPECT_EQ(manager->PlaySE("bank", "short"), nullptr) << "it still fades out";
    EXPECT_EQ(stopped, 0);
    // Longer than both the fade of 0.3 s and the cue's release of 0.5 s.
    Step(0.6);
    EXPECT_EQ(stopped, 1);
    EXPECT_NE(manager->PlaySE("bank", "short"), nullptr);
}

TEST_F(Audio, ACancelledSoundStopsAtOnce)
{
    engine::CancellationSource source;
    // The test owns the player that is returned, so it can still ask for the status after the
    // sound has been cancelled.
    const engine::Own<engine::AudioPlayer> player(
        manager->PlaySE("bank", "short", countEnd, true, source.Token()));
    Step(0.1);
    source.Cancel();
    Step(0.05);
    // Only 0.15 s have passed of a cue that lasts one second, so it was the cancelled token that
    // stopped it.
    EXPECT_EQ(player->Status(), PlayerStatus::Stopped);
    EXPECT_EQ(ended, 1);
}

TEST_F(Audio, ANewVoiceSilencesTheOneBefore)
{
    LipSyncAnalyzerManager& lips = manager->GetLipSyncAnalyzerManager();
    SoundPlayerInfo* first = manager->PlayVoiceWithInfo("bank", "voice", countEnd);
    engine::AudioPlayer* effect = manager->PlaySE("bank", "short");
    Step(0.1);
    const SoundPlayerInfo* second = manager->PlayVoiceWithInfo("bank", "voice2");
    // No frame has run since the second voice started, so the first is stopped within that call,
    // and the analyzer has moved to the new player as well.
    EXPECT_EQ(first->Player->Status(), PlayerStatus::Stopped);
    EXPECT_EQ(lips.GetAnalyzer()->Player(), second->Player.Get());
    Step(0.1);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(second->Player->Status(), PlayerStatus::Playing);
    EXPECT_EQ(effect->Status(), PlayerStatus::Playing);
    Step(1);
    EXPECT_EQ(lips.GetAnalyzer()->Player(), nullptr);

    LipSyncAnalyzerManager::SetAnalyzersInUseCount(5);
    // The count is limited to two, whatever is asked for.
    EXPECT_EQ(LipSyncAnalyzerManager::AnalyzersInUseCount(), 2);
    const SoundPlayerInfo* a = manager->PlayVoiceWithInfo("bank", "voice");
    const SoundPlayerInfo* b = manager->PlayVoiceWithInfo("bank", "voice");
    EXPECT_NE(a->Player->Status(), PlayerStatus::Stopped);
    manager->PlayVoiceWithInfo("bank", "voice");
    // The two sides are equal just when one of the two voices has stopped and the other has not:
    // the third voice displaces one, and the test leaves open which.
    EXPECT_EQ(a->Player->Status() == PlayerStatus::Stopped, b->Player->Status() != PlayerStatus::Stopped);
    // The count is static and would otherwise carry over into later tests.
    LipSyncAnalyzerManager::SetAnalyzersInUseCount(1);
}

TEST_F(Audio, VoicesBringTheirTexts)
{
    struct Case
    {
        // The cases cover both orders of the two labels, a title whose brace is never closed and
        // which is read to the end, and data without labels, which yields neither value.
        std::string_view data;
        std::optional<std::string> title;
        std::optional<std::string> text;
    };
    for (const Case& c :
         {Case{"title:{あさ}text:{おはよう}", "あさ", "おはよう"},
          Case{"text:{おはよう} title:{あさ}", "あさ", "おはよう"}, Case{"text:{おはよう}", {}, "おはよう"},
          Case{"title:{あさ", "あさ", {}}, Case{"", {}, {}}, Case{"plain", {}, {}}}) {
        const VoiceUserData data = AudioManager::GetVoiceUserData(c.data);
        EXPECT_EQ(data.Title, c.title) << c.data;
        EXPECT_EQ(data.Text, c.text) << c.data;
    }
    EXPECT_EQ(manager->GetVoiceUserData("bank", "voice").Text, "おはよう");
    EXPECT_FALSE(manager->GetVoiceUserData("no bank", "voice").Text);
}

TEST_F(Audio, ADamagedBankIsFetchedAnew)
{
    int pages = 1; // Of a network that answers by itself.
    const auto download = [&](std::vector<std::string> names, CancellationToken) {
        for (const std::string& name : names) {
            // A file that exists is not fetched again, so a second attempt gets new content only
            // if the service has deleted the damaged file first.
            if (!std::filesystem::exists(cache + name))
                engine::WriteFile(cache + name,
                                  pages-- > 0 ? engine::Bytes{'<', 'p', '>'} : bank.Write().bank);
        }
        return Task<>();
    };
    manager->Initialize(3, download, cache, {});
    AddBank("song").Forget();
    // The first fetch writes the page and brings pages to 0, the second writes the real bank, and
    // both happen within one AddBank.
    EXPECT_TRUE(manager->FindCueSheet("song", true));

    // The server itself has a damaged one, for a while.
    pages = 2;
    AddBank("other").Forget();
    // One AddBank tries twice. With pages at 2 both tries get a page, so the sheet is missing; the
    // next AddBank finds pages at 0 and succeeds.
    EXPECT_FALSE(manager->FindCueSheet("other", true));
    AddBank("other").Forget();
    EXPECT_TRUE(manager->FindCueSheet("other", true));
}

TEST_F(Audio, TheOldestOfThirteenBanksGivesWay)
{
    // Together with the fixture's own bank these twelve make thirteen, which is the limit.
    for (int i = 1; i < 13; ++i)
        AddBank("bank" + std::to_string(i)).Forget();
    AddBank("late").Forget();
    // Without the replacing flag a full cache turns the newcomer away; with it, below, the oldest
    // bank makes room.
    EXPECT_EQ(audio->FindCueSheet(cache + "late"), nullptr);
    EXPECT_NE(audio->FindCueSheet(cache + "bank"), nullptr);
    AddBank("late", true).Forget();
    EXPECT_NE(audio->FindCueSheet(cache + "late"), nullptr);
    EXPECT_EQ(audio->FindCueSheet(cache + "bank"), nullptr);
    EXPECT_EQ(std::ranges::count(downloads, "bank.acb"), 1);
}

TEST_F(Audio, MusicThatPlaysKeepsItsBank)
{
    Start({.cueName = "song"});
    // The thirteenth addition is the fourteenth bank. The oldest one is in use by the music, so
    // the next oldest, bank1, has to go.
    for (int i = 1; i <= 13; ++i)
        AddBank("bank" + std::to_string(i), true).Forget();
    EXPECT_NE(audio->FindCueSheet(cache + "bank"), nullptr);
    EXPECT_EQ(audio->FindCueSheet(cache + "bank1"), nullptr);
}

TEST_F(Audio, BanksAreReadBesideTheMainThreadUnlessTheyAreNeededAtOnce)
{
    const auto add = [this](const std::string& name) {
        engine::WriteFile(cache + name + ".acb", bank.Write().bank);
        manager->AddCueSheetInCache({name, name + ".acb", ""});
        // The file already lies in the cache, yet the sheet is not there on return, because it is
        // still being read.
        EXPECT_EQ(audio->FindCueSheet(cache + name), nullptr);
    };
    add("later");
    Step(0.05);
    EXPECT_NE(audio->FindCueSheet(cache + "later"), nullptr);
    add("now");
    // No frame has passed since the request, so playing has to wait for the reading to finish
    // instead of reporting a missing bank.
    EXPECT_NE(manager->PlaySEInCache("now", "short"), nullptr);
    add("never");
    // Removed while it is still being read: the result must be dropped and not turn up later.
    manager->RemoveCueSheetInCache("never");
    Step(0.05);
    EXPECT_EQ(audio->FindCueSheet(cache + "never"), nullptr);
}

TEST_F(Audio, ActionsSoundOverTheMusic)
{
    const SoundPlayerInfo* info = Start({.cueName = "clicks", .useFader = false});
    Step(1);
    manager->PlayBGMAction("short");
    Step(2);
    // One second before the action and two after it make 3000 ms, so the music was neither paused
    // nor restarted.
    EXPECT_NEAR(info->Player->TimeMs(), 3000, 40);
}

TEST_F(Audio, MusicGoesOnOrFadesOver)
{
    const SoundPlayerInfo* info = Start({.cueName = "song"});
    Step(1);
    EXPECT_EQ(Start({.cueName = "song"}), info);
    EXPECT_GE(info->Player->TimeMs(), 1000) << "what plays goes on";
    Start({.cueName = "song", .useStartTime = true, .startTime = 5, .useFader = false});
    Step(0.1);
    // An explicit start time moves music that is already playing: 5 s plus the 0.1 s stepped
    // since.
    EXPECT_NEAR(info->Player->TimeMs(), 5100, 40);

    Start({.cueName = "song2"});
    const double before = loop.Time();
    Start({.cueName = "song"});
    // Start runs frames until the music has begun, so the loop time it used is the wait for the
    // fade to song2.
    EXPECT_NEAR(loop.Time() - before, 0.7, 0.05) << "the fade before is heard to its end";

    Step(1);
    manager->StopBGM(5, countEnd);
    Step(0.5);
    EXPECT_EQ(ended, 0);
    Start({.cueName = "song2"});
    EXPECT_EQ(ended, 1) << "a new music ends the fade of the old one";
    // The info is a live object, not a snapshot: the pointer obtained for song now describes
    // song2.
    EXPECT_EQ(info->CueName, "song2");

    manager->PauseBGM();
    Step(0.1);
    const auto place = info->Player->TimeMs();
    Step(1);
    EXPECT_EQ(info->Player->TimeMs(), place);
    manager->UnPauseBGM();
    Step(1);
    EXPECT_GT(info->Player->TimeMs(), place);

    manager->StopBGM(0.2F);
    Step(1);
    manager->StopBGM(0.2F, countEnd);
    Step(0.05);
    // Just 0.05 s have passed, less than the fade of 0.2 s, so the callback does not wait for a
    // fade when there is nothing to fade.
    EXPECT_EQ(ended, 2) << "nothing plays any more";
    EXPECT_EQ(Start({.cueName = "song"}), info);
}

TEST_F(Audio, MusicThatHasHardlyBegunCanBeStopped)
{
    const SoundPlayerInfo* info = Start({.cueName = "song", .useFader = false});
    manager->StopBGM();
    Step(0.1);
    EXPECT_EQ(info->Player->Status(), PlayerStatus::Stopped);
}

TEST_F(Audio, ASelectorChangesTheMusicThatPlays)
{
    const SoundPlayerInfo* plain = Start({.cueName = "song"});
    Step(1);
    const SoundPlayerInfo* info = Start({.cueName = "song", .selectorName = "part", .selectorLabel = "a"});
    // A selector makes the same cue count as different music, which gets a player of its own while
    // the old one fades out. Another label for the same selector, further down, changes the
    // playing music in place and keeps its position.
    EXPECT_NE(info, plain);
    Step(1);
    EXPECT_EQ(plain->Player->Status(), PlayerStatus::Stopped);
    const auto place = info->Player->TimeMs();
    EXPECT_EQ(Start({.cueName = "song", .selectorName = "part", .selectorLabel = "b"}), info);
    EXPECT_GE(info->Player->TimeMs(), place);
}

TEST_F(Audio, EachContextHasItsVolumes)
{
    EXPECT_EQ(Util::LoadFloat("se_system", -1), 1) << "stored one frame after the start";
    manager->SetSEVolume(0.2F);
    manager->SetBGMVolume(0.5F, VolumeType::Story);
    // A volume set for Story is heard at once, although System is the current context; switching
    // back to System restores its own value of 1.
    EXPECT_FLOAT_EQ(audio->CategoryVolume(0), 0.5F);

    manager->SwitchVolumeType(VolumeType::Story);
    EXPECT_FLOAT_EQ(audio->CategoryVolume(1), 1);
    manager->SwitchVolumeType(VolumeType::System);
    EXPECT_FLOAT_EQ(audio->CategoryVolume(0), 1);
    EXPECT_FLOAT_EQ(audio->CategoryVolume(1), 0.2F);
    manager->SwitchVolumeType(VolumeType::Puzzle);
    EXPECT_FLOAT_EQ(audio->CategoryVolume(1), 0.2F) << "a context without keys changes nothing";
    EXPECT_THROW(manager->SetSEVolume(1, VolumeType::Puzzle), std::out_of_range);
}

TEST_F(Audio, APitchLastsAsLongAsItsSound)
{
    engine::AudioPlayer& player = *Start({.cueName = "song", .useFader = false})->Player;
    manager->SetPitch(&player, 1200);
    Step(1);
    // The pitch is in cents: 1200 double the speed, so one second moves the music on by 2000 ms.
    // The second start uses the same player and must run at normal speed again.
    EXPECT_NEAR(player.TimeMs(), 2000, 40) << "an octave higher is twice as fast";
    manager->StopBGM();
    Step(0.1);
    Start({.cueName = "song", .useFader = false});
    Step(1);
    EXPECT_NEAR(player.TimeMs(), 1000, 40);
}

TEST_F(Audio, ARecordedMixHasTheLevelsFadesAndBeatsThatWereAskedFor)
{
    std::vector<double> beats;
    const double start = loop.UnscaledTime();
    // The mix taken at the end counts its samples from this call, so sample 0 lies at start.
    audio->TakeMix();
    Step(0.1);
    Start({.cueName = "clicks",
           .fadeTime = 0.5F,
           .beforePlayAction = engine::Lasting([&](engine::AudioPlayer* player) {
               player->beat.Add(engine::Lasting([&](const engine::BeatInfo& beat) {
                   // Beats are noticed once a frame, usually a little late. Progress tells how
                   // much of the 0.5 s beat has already passed, and subtracting it gives the exact
                   // moment.
                   beats.push_back(loop.UnscaledTime() - start - beat.progress * 0.5);
               }));
           })});
    const double music = loop.UnscaledTime() - start;
    // Steps to a moment counted from the start of the music. Because the target is absolute, what
    // one step overshoots is not added to the next.
    const auto until = [&](double seconds) { Step(music + seconds - (loop.UnscaledTime() - start)); };
    until(1.1);
    manager->PlaySE("bank", "short");
    until(1.6);
    manager->SetBGMVolume(0.5F);
    until(2.6);
    manager->StopBGM(1);
    until(4);
    engine::WriteFile(folder / "mix.flac", k7n::EncodeFlac(audio->TakeMix(), rate));

    const auto file = engine::OpenAudioFile(folder / "mix.flac");
    std::vector<float> mix(static_cast<std::size_t>(file->Length()) * 2);
    file->Read(mix.data(), static_cast<int>(file->Length()));
    const auto at = [&](double seconds) {
        // The samples are interleaved in stereo, so the frame index is doubled and the left
        // channel is read.
        return mix.at(static_cast<std::size_t>(std::lround((music + seconds) * rate)) * 2);
    };
    struct Moment
    {
        double seconds;
        double level;
    };
    constexpr double half = std::numbers::sqrt2 / 2; // Halfway through a fade at equal power.
    // The levels follow from the calls above. At 1.3 s music and effect add up to 0.1 + 0.1; at
    // 1.8 s the music is halved, 0.05 + 0.1; at 2.4 s the effect has ended. The fade-out runs from
    // 2.6 s to 3.6 s, so 3.1 s is its middle. None of the moments falls on a half second, where a
    // click would raise the level.
    for (const Moment& moment : {Moment{-0.01, 0},
                                 {0.25 + 0.01, 0.1 * half},
                                 {0.8, 0.1},
                                 {1.3, 0.2},
                                 {1.8, 0.15},
                                 {2.4, 0.05},
                                 {3.1 + 0.01, 0.05 * half},
                                 {3.8, 0}})
        EXPECT_NEAR(at(moment.seconds), moment.level, 0.003) << moment.seconds;

    // Beats at 0, 0.5 and so on up to 3.5 s fit in before the music ends at 3.6 s.
    ASSERT_EQ(beats.size(), 8U);
    // The first and last beats are skipped, as they lie where the fades leave hardly any sound.
    // For the others the level must jump between four samples before the beat and four after it,
    // which is still inside the click of 24 frames.
    for (std::size_t i = 1; i < beats.size() - 1; ++i) {
        EXPECT_GT(at(beats[i] - music + 4.0 / rate), at(beats[i] - music - 4.0 / rate) + 0.04F) << i;
        EXPECT_NEAR(beats[i] - beats[i - 1], 0.5, 1.0 / rate);
    }
}
