/*
 * Plays small made-up banks on the silent sound system and compares the mix with what arithmetic
 * predicts, sample by sample or by its loudness. A test fills the fixture's bank, loads it, starts
 * players and then lets time pass with Step or Listen. Sound moves on only in those stepped
 * frames, so a change of volume, a pause or a stop is heard in the next mix, and a level is
 * measured only after the fade before it has had time to finish.
 */
#include "engine/core/Log.h"
#include "engine/sound/SoundSource.h"
#include "tests/sound/SoundFixture.h"

using namespace engine;

namespace {

using Players = SoundFixture;

/// The largest step between neighbouring samples: a click is one.
float LargestStep(const std::vector<float>& mix)
{
    // With fewer than two samples there is no step, and the answer is 0.
    float largest = 0;
    for (std::size_t i = 1; i < mix.size(); ++i)
        largest = std::max(largest, std::abs(mix[i] - mix[i - 1]));
    return largest;
}

// The root mean square between two times in seconds: 0.1 to 0.2 covers samples 4800 to 9599. The
// mix must reach that far, since at() throws beyond its end, and the span must not be empty, since
// the sum is divided by its length.
float Rms(const std::vector<float>& mix, double from, double to)
{
    double sum = 0;
    const auto begin = static_cast<std::size_t>(from * 48000);
    const auto end = static_cast<std::size_t>(to * 48000);
    for (std::size_t i = begin; i < end; ++i)
        sum += static_cast<double>(mix.at(i)) * mix[i];
    return static_cast<float>(std::sqrt(sum / static_cast<double>(end - begin)));
}

// A full sine has a root mean square of its amplitude divided by the square root of 2.
constexpr float SineRms = 0.70711F;

} // namespace

TEST_F(Players, PlayAWaveSampleBySampleAndEnd)
{
    AddCue("ramp", AddWave(1000, [](int i) { return i / 1000.0; }));
    Load();
    auto player = Play("ramp");
    EXPECT_EQ(player->Status(), PlayerStatus::Preparing);
    const std::vector<float> mix = Listen(1.0 / 60);
    EXPECT_EQ(player->Status(), PlayerStatus::Playing);
    // One frame is 800 samples or 16.67 ms, told in whole milliseconds.
    EXPECT_EQ(player->TimeMs(), 16);
    for (std::size_t i = 0; i < 800; ++i)
        ASSERT_NEAR(mix[i], static_cast<float>(i) / 1000, 1e-4);
    // Only 200 of the 1000 samples are left, so the wave ends inside this frame and the place goes
    // back to 0.
    Step(1.0 / 60);
    EXPECT_EQ(player->Status(), PlayerStatus::PlayEnd);
    EXPECT_EQ(player->TimeMs(), 0);
}

TEST_F(Players, LoopWithoutASeam)
{
    // 100 periods, with a loop over the last 50.
    BankCue& cue = AddCue("tone", AddSine(48000, 100, 0.5));
    // A period is 480 samples, so the loop holds exactly 50 of them. The jump from 48000 back to
    // 24000 therefore keeps the phase, and one unbroken sine can be expected for all three
    // seconds.
    cue.loopStart = 24000;
    cue.loopEnd = 48000;
    Load();
    auto player = Play("tone");
    const std::vector<float> mix = Listen(3);
    for (std::size_t i = 0; i < mix.size(); ++i)
        ASSERT_NEAR(mix[i], 0.5 * std::sin(2 * std::numbers::pi * 100 * static_cast<double>(i) / rate), 1e-4);
}

TEST_F(Players, PitchAndSamplingRateKeepTheTone)
{
    const int wave = AddWave(
        44100, [](int i) { return 0.5 * std::sin(2 * std::numbers::pi * 1000 * i / 44100); }, 44100);
    AddCue("tone", wave);
    Load();
    // 600 cents make 1414 Hz and -1200 make 500 Hz. The wave lasts one second, and even the
    // fastest round uses only 0.71 s of it, so none reaches the end.
    for (const float cents : {0.0F, 600.0F, -1200.0F}) {
        auto player = audio->MakePlayer();
        player->SetPitch(cents);
        player->SetCue("", "tone");
        player->Start();
        const std::vector<float> mix = Listen(0.5);
        const double hertz = 1000 * std::exp2(cents / 1200);
        for (std::size_t i = 3000; i < mix.size(); ++i) // The one before has rung out.
            ASSERT_NEAR(mix[i], 0.5 * std::sin(2 * std::numbers::pi * hertz * static_cast<double>(i) / rate),
                        2e-3)
                << cents << " at " << i;
    }
}

TEST_F(Players, VolumesMultiplyAndChangeWithoutClicks)
{
    BankCue& cue = AddCue("tone", AddSine(4 * rate, 100, 1));
    cue.volume = 0.5F;
    cue.category = 1;
    cue.controls = {{"near", 0, 1}};
    Load();
    auto player = Play("tone");
    std::vector<float> mix = Listen(0.1);
    EXPECT_NEAR(Rms(mix, 0, 0.1), SineRms / 2, 1e-3);
    player->SetVolume(0.5F);
    player->SetControl("near", 0.5F);
    audio->SetCategoryVolume(1, 0.8F);
    audio->SetCategoryVolume(0, 0); // Another category's.
    audio->SetMasterVolume(0.9F);
    mix = Listen(0.2);
    // Only the second half is measured, when the changes have settled. The factors are cue,
    // player, control, category and master: 0.7071 * 0.125 * 0.72 is about 0.064.
    EXPECT_NEAR(Rms(mix, 0.1, 0.2), SineRms * 0.5F * 0.5F * 0.5F * 0.8F * 0.9F, 1e-3);
    audio->SetCategoryMute(1, true);
    const std::vector<float> silence = Listen(0.1);
    EXPECT_EQ(Rms(silence, 0.02, 0.1), 0);
    // Joined to the sound before it, so that the moment of muting is searched for a click too.
    mix.insert(mix.end(), silence.begin(), silence.end());
    // The tone itself rises by up to 0.0065 a sample.
    EXPECT_LT(LargestStep(mix), 0.01F);
}

TEST_F(Players, PauseCutsAndResumesWithoutLosingASampleOrClicking)
{
    AddCue("tone", AddSine(4 * rate, 100, 0.5));
    Load();
    auto player = Play("tone");
    std::vector<float> mix = Listen(0.1025); // In the middle of a wave.
    // The wave is not at zero here, so a hard cut would show as one large step between the two
    // mixes.
    player->Pause(true);
    const std::vector<float> pause = Listen(0.5);
    player->Pause(false);
    const std::vector<float> rest = Listen(0.5);
    EXPECT_LT(Rms(pause, 0.1, 0.5), 1e-5F);
    for (std::size_t i = 2000; i < rest.size(); ++i) {
        // The place is counted without the pause: sample i after it must continue where the first
        // mix ended. The first 2000 samples are left out because the sound is still fading in.
        const auto place = static_cast<double>(mix.size() + i);
        ASSERT_NEAR(rest[i], 0.5 * std::sin(2 * std::numbers::pi * 100 * place / rate), 1e-4);
    }
    mix.insert(mix.end(), pause.begin(), pause.end());
    mix.insert(mix.end(), rest.begin(), rest.end());
    EXPECT_LT(LargestStep(mix), 0.015F);
}

TEST_F(Players, TellThePlaceInAFileThroughPausesAndSpeeds)
{
    // A stereo source without an end: it fills two floats for each frame and always gives as many
    // frames as were asked for.
    struct Silence : SoundSource
    {
        int SamplingRate() const override { return 44100; }
        int Read(float* out, int frames) override
        {
            std::fill_n(out, frames * 2, 0.0F);
            return frames;
        }
    };
    auto player = audio->MakePlayer();
    player->SetSource(std::make_unique<Silence>());
    player->Start();
    Step(1);
    EXPECT_NEAR(player->TimeMs(), 1000, 1);
    player->Pause(true);
    Step(1);
    EXPECT_NEAR(player->TimeMs(), 1000, 1);
    player->Pause(false);
    player->SetPitch(1200);
    Step(1);
    // The place in the file counts, not the time passed: one second at normal speed, none in the
    // pause, then two for a second played an octave higher.
    EXPECT_NEAR(player->TimeMs(), 3000, 2);
}

TEST_F(Players, TheFaderCrossFadesAtEqualPowerAndStopsWhenSilent)
{
    AddCue("a", AddSine(9 * rate, 200, 0.5));
    AddCue("b", AddSine(9 * rate, 333, 0.5));
    Load();
    auto player = audio->MakePlayer();
    player->AttachFader();
    player->SetFadeIn(1000);
    player->SetFadeOut(1000);
    player->SetCue("sheet", "a");
    player->Start();
    std::vector<float> mix = Listen(1);
    // Halfway through an equal-power fade the gain is 0.7071, not 0.5, which is why SineRms stands
    // here twice: once for the sine and once for the gain.
    EXPECT_NEAR(Rms(mix, 0.45, 0.55), 0.5F * SineRms * SineRms, 0.01F);
    Step(0.1);
    EXPECT_FALSE(player->IsFading());
    player->SetCue("sheet", "b");
    player->Start();
    EXPECT_TRUE(player->IsFading());
    mix = Listen(1);
    // The two gains squared add up to 1 and the tones differ in pitch, so their powers add and the
    // loudness stays that of one tone throughout.
    for (const double at : {0.1, 0.3, 0.5, 0.7, 0.9})
        EXPECT_NEAR(Rms(mix, at - 0.03, at + 0.03), 0.5F * SineRms, 0.02F) << at;
    player->Stop();
    // With a fader, a stop only begins the fade out. The player counts as playing until the second
    // is over.
    EXPECT_EQ(player->Status(), PlayerStatus::Playing);
    mix = Listen(1.1);
    EXPECT_NEAR(Rms(mix, 0.45, 0.55), 0.5F * SineRms * SineRms, 0.02F);
    EXPECT_EQ(player->Status(), PlayerStatus::Stopped);
    EXPECT_EQ(Rms(mix, 1.05, 1.1), 0);
}

TEST_F(Players, ACueThatWasPausedIsNotHeardAgainWhenAnotherStarts)
{
    AddCue("tone", AddSine(4 * rate, 100, 0.5));
    // The new cue is silent, so whatever is heard after the start could only be the paused tone.
    AddCue("silence", AddLevel(4 * rate, 0));
    Load();
    auto player = Play("tone");
    player->AttachFader();
    Step(0.1);
    player->Pause(true);
    Step(0.1);
    player->SetCue("sheet", "silence");
    player->Start();
    EXPECT_FALSE(player->IsFading());
    EXPECT_EQ(Rms(Listen(0.5), 0, 0.5), 0);
}

TEST_F(Players, StopAtOnceEndsEvenAPausedOne)
{
    BankCue& cue = AddCue("tone", AddSine(rate, 100, 0.5));
    // The tone lasts a second and each part of the test stays well below that, so the player stops
    // because of Stop and not because the wave ran out.
    cue.releaseMs = 300;
    Load();
    auto player = Play("tone");
    Step(0.1);
    player->Stop(true);
    EXPECT_EQ(player->Status(), PlayerStatus::Stopped);
    player->Start();
    Step(0.1);
    player->Stop();
    Step(0.2);
    // 0.2 s of the 0.3 s release have passed. The next 0.2 s take it beyond the end.
    EXPECT_EQ(player->Status(), PlayerStatus::Playing); // The cue's release.
    Step(0.2);
    EXPECT_EQ(player->Status(), PlayerStatus::Stopped);
    player->Start();
    Step(0.1);
    player->Pause(true);
    player->Stop();
    // No frame is stepped in between: a paused player has to stop within the call, without its
    // release.
    EXPECT_EQ(player->Status(), PlayerStatus::Stopped);
}

TEST_F(Players, SelectorsChooseTracksWhileTheyPlay)
{
    const int quiet = AddLevel(9 * rate, 0.1);
    const int loud = AddLevel(9 * rate, 0.4);
    BankCue& cue = AddCue("music", quiet);
    cue.tracks[0].conditions = {{"map", "calm"}};
    cue.tracks.emplace_back().wave = loud;
    cue.tracks[1].conditions = {{"map", "wild"}};
    // The label that holds until a player or the whole system sets another, so the quiet track is
    // heard first.
    bank.selectors = {{"map", "calm"}};
    Load();
    auto player = Play("music");
    EXPECT_NEAR(Listen(0.1).back(), 0.1, 1e-4);
    player->SetSelectorLabel("map", "wild");
    const std::vector<float> change = Listen(1);
    EXPECT_NEAR(change.back(), 0.4, 1e-4);
    // From 0.1 to 0.4 in steps below 0.001 takes at least 300 samples: the tracks must blend, not
    // switch.
    EXPECT_LT(LargestStep(change), 0.001F);
    audio->SetGlobalSelectorLabel("map", "calm"); // Its own label goes first.
    EXPECT_NEAR(Listen(1).back(), 0.4, 1e-4);
}

TEST_F(Players, CuesAlternateAndChooseByLabel)
{
    BankCue& steps = AddCue("neon_minor", AddLevel(10, 0.1));
    steps.order = BankCue::Order::InTurn;
    steps.tracks.emplace_back().wave = AddLevel(10, 0.2);
    steps.tracks.emplace_back().wave = AddLevel(10, 0.3);
    AddCue("neon_major", AddLevel(10, 0.7));
    BankCue& action = bank.cues.emplace_back();
    action.name = "combo";
    action.choices = {{"neon_minor", {{"tone", "neon"}, {"key", "minor"}}},
                      {"neon_major", {{"tone", "neon"}, {"key", "major"}}}};
    Load();
    audio->SetGlobalSelectorLabel("tone", "neon");
    audio->SetGlobalSelectorLabel("key", "minor");
    // Each call makes a new player, so the turn has to be remembered outside of players. The
    // levels 0.1, 0.2, 0.3 and 0.7 come back as 1, 2, 3 and 7, read at the sixth of the wave's ten
    // samples.
    const auto level = [&] {
        auto player = Play("combo");
        return std::round(Listen(0.1)[5] * 10);
    };
    EXPECT_EQ(level(), 1);
    EXPECT_EQ(level(), 2);
    // Without this the third call would give 3.
    audio->FindCueSheet("sheet")->ResetTurn("neon_minor");
    EXPECT_EQ(level(), 1);
    audio->SetGlobalSelectorLabel("key", "major");
    EXPECT_EQ(level(), 7);
}

TEST_F(Players, TheOldestOfTooManyEqualOnesGivesWay)
{
    AddCue("hit", AddLevel(9 * rate, 0.1)).limit = 2;
    Load();
    auto first = Play("hit");
    auto second = Play("hit");
    Step(0.1);
    auto third = Play("hit");
    // Two sounds of 0.1 add up to 0.2; a third still sounding would make it 0.3.
    EXPECT_NEAR(Listen(0.1).back(), 0.2, 1e-4);
    EXPECT_EQ(first->Status(), PlayerStatus::Stopped);
    EXPECT_EQ(second->Status(), PlayerStatus::Playing);
    EXPECT_EQ(third->Status(), PlayerStatus::Playing);
}

TEST_F(Players, ControlCuesMuffleACategory)
{
    AddCue("high", AddSine(9 * rate, 8000, 0.5)).category = 0;
    BankCue& on = bank.cues.emplace_back();
    on.name = "filter_on";
    // The action acts on category 0, the one that the tone was put in above. This cue has no
    // track, so its own player ends by itself while the effect stays.
    on.actions = {{BankAction::Kind::LowPass, 0, 500, 100}};
    BankCue& off = bank.cues.emplace_back();
    off.name = "filter_off";
    off.actions = {{BankAction::Kind::LowPass, 0, 0, 100}};
    Load();
    auto music = Play("high");
    Step(0.1);
    auto control = Play("filter_on");
    // Unfiltered, the tone measures 0.35. The last tenth of a second is taken, when the filter has
    // finished moving.
    EXPECT_LT(Rms(Listen(0.3), 0.2, 0.3), 0.01F);
    EXPECT_EQ(control->Status(), PlayerStatus::PlayEnd);
    control = Play("filter_off");
    EXPECT_NEAR(Rms(Listen(0.3), 0.2, 0.3), 0.5F * SineRms, 0.01F);
}

TEST_F(Players, MissingCuesAndGonePlayersHarmNobody)
{
    AddCue("tone", AddSine(9 * rate, 100, 0.5));
    Load();
    std::string warning;
    const int listener = AddLogListener([&](LogLevel, std::string_view line) { warning = line; });
    auto player = Play("none");
    // The listener writes to a local string, so it goes as soon as the warning has been caught.
    RemoveLogListener(listener);
    EXPECT_EQ(player->Status(), PlayerStatus::Error);
    EXPECT_NE(warning.find("\"none\""), std::string::npos);
    // A player in error is not lost: a new cue and a start make it play again.
    player->SetCue("sheet", "tone");
    player->Start();
    Step(0.1);
    audio->RemoveCueSheet("sheet"); // The sound goes on.
    EXPECT_EQ(audio->FindCueSheet("sheet"), nullptr);
    EXPECT_GT(Rms(Listen(0.1), 0, 0.1), 0.3F);
    player = nullptr;
    EXPECT_LT(Rms(Listen(0.2), 0.1, 0.2), 1e-5F);
}

TEST_F(Players, GiveTheirLastSamplesWhateverTheirCategorysVolume)
{
    AddCue("tone", AddWave(9 * rate, [](int i) { return i % 100 / 100.0; }));
    Load();
    audio->SetCategoryVolume(1, 0);
    auto player = Play("tone");
    std::vector<float> samples(2000);
    Step(1.0 / 60);
    EXPECT_EQ(player->ReadSamples(samples), 800);
    // The samples are in order of time with the newest last: 799 % 100 is 99, which makes 0.99.
    // They are taken before the category's volume, which is 0 here.
    EXPECT_NEAR(samples[799], 0.99, 1e-3);
    Step(1);
    // By now far more has been played than the buffer holds, so its size is the limit.
    EXPECT_EQ(player->ReadSamples(samples), 2000);
}
