/*
 * Checks when beats and markers are told and on which sample a cue starts that waits for a beat.
 * AddMusic makes a cue with a given length and tempo; the tests finish it, call Load, and only
 * then play it. The tests move the time on themselves, frame by frame, so they can work out where
 * the music should be and compare that with what the handlers heard.
 */
#include "tests/sound/SoundFixture.h"

using namespace engine;

namespace {

class Beats : public SoundFixture
{
protected:
    BankCue& AddMusic(double seconds, double bpm)
    {
        // A short wave in a long cue: only the time counts here.
        BankCue& music = AddCue("music", AddSine(rate, 220, 0.2));
        music.length = static_cast<std::int64_t>(seconds * rate);
        music.bpm = bpm;
        music.firstBeat = 1234;
        return music;
    }
};

} // namespace

TEST_F(Beats, ComeOnceEachInTheFrameInWhichTheyFallThroughPausesAndLongFrames)
{
    // Quarters of a beat at an odd tempo: they fall between the frames of the app.
    const double bpm = 4 * 239.3;
    BankCue& music = AddMusic(600, bpm);
    constexpr std::int64_t markerGap = 54'321;
    // Each marker is named after its own position, so a missing, doubled or misplaced one shows in
    // the handler.
    for (std::int64_t at = 0; at < 600 * rate; at += markerGap)
        music.markers.push_back({at, std::to_string(at), ""});
    const std::size_t markers = music.markers.size();
    Load();
    auto player = Play("music");
    const double beatSeconds = 60 / bpm;

    double playedBefore = 0; // How far the music was one frame ago, and is now.
    double played = 0;
    int next = 0;
    double worst = 0;
    player->beat.Add(engine::Lasting([&](const BeatInfo& info) {
        // Bar and beat make one running number, which must go up by one at each call.
        ASSERT_EQ(info.bar * 4 + info.beat, next);
        const double ideal = 1234.0 / rate + next * beatSeconds;
        // Half a sample of rounding is all that there may be.
        EXPECT_GT(ideal, playedBefore - 0.6 / rate);
        EXPECT_LE(ideal, played + 0.6 / rate);
        // progress is measured in beats, so times the length of a beat it must give the time gone
        // since the ideal place.
        worst = std::max(worst, std::abs(played - ideal - info.progress * beatSeconds));
        ++next;
    }));
    std::size_t nextMarker = 0;
    player->marker.Add(engine::Lasting([&](std::string_view name) {
        const std::int64_t at = static_cast<std::int64_t>(nextMarker++) * markerGap;
        ASSERT_EQ(name, std::to_string(at));
        const double ideal = static_cast<double>(at) / rate;
        EXPECT_GT(ideal, playedBefore - 0.6 / rate);
        EXPECT_LE(ideal, played + 0.6 / rate);
    }));
    for (int frame = 0; player->Status() != PlayerStatus::PlayEnd; ++frame) {
        ASSERT_LT(frame, 100'000);
        // Frames 901 to 999 of each thousand are paused, and every 777th lasts 0.7 s, enough for
        // about eleven beats. Both meet at frame 6993.
        player->Pause(frame % 1000 > 900); // From the next frame on.
        const double length = frame % 777 == 0 ? 0.7 : 1.0 / 60;
        playedBefore = played;
        if (!player->IsPaused())
            played += length;
        loop.Frame(length);
    }
    // Rounded up because the first beat counts too: 2.5 beat lengths hold beats 0, 1 and 2.
    EXPECT_EQ(next, static_cast<int>(std::ceil((600 - 1234.0 / rate) / beatSeconds)));
    EXPECT_EQ(nextMarker, markers);
    EXPECT_LT(worst, 1.0 / rate);
}

TEST_F(Beats, FollowTheLoopAndThePitch)
{
    BankCue& music = AddMusic(8, 120);
    music.firstBeat = 0;
    music.loopStart = 2 * rate;
    music.loopEnd = 4 * rate;
    Load();
    auto player = Play("music");
    player->SetPitch(1200);
    std::vector<int> beats;
    player->beat.Add(
        engine::Lasting([&](const BeatInfo& info) { beats.push_back(info.bar * 4 + info.beat); }));
    // 1200 cents double the speed, so 2.9 s play 5.8 s of music. Beats 0 to 7 fill the first 4 s,
    // then the loop goes back to beat 4 at 2 s, and 1.8 s later the music stands at 3.8 s.
    Step(2.9);
    EXPECT_EQ(beats, (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 4, 5, 6, 7}));
    EXPECT_NEAR(static_cast<double>(player->TimeMs()), 3800, 1);
}

TEST_F(Beats, MarkersTellThePlayerOrSetTheGlobalLabel)
{
    BankCue& music = AddMusic(1, 120);
    music.markers = {{rate / 4, "minor", "tonality"}, {rate / 2, "limit_voice", ""}, {rate, "end", ""}};
    Load();
    auto player = Play("music");
    std::vector<std::string> told;
    player->marker.Add(engine::Lasting([&](std::string_view name) { told.emplace_back(name); }));
    // Only the marker at 0.25 s has passed. It names a selector, so it sets the label and isn't
    // told to the handler.
    Step(0.4);
    EXPECT_EQ(audio->GlobalSelectorLabel("tonality"), "minor");
    EXPECT_TRUE(told.empty());
    Step(0.2);
    EXPECT_EQ(told, std::vector<std::string>{"limit_voice"});
    Step(1);
    EXPECT_EQ(told, (std::vector<std::string>{"limit_voice", "end"}));
    EXPECT_EQ(player->Status(), PlayerStatus::PlayEnd);
}

TEST_F(Beats, ActionsStartOnTheSampleOfTheirBeat)
{
    BankCue& music = AddMusic(4, 120);
    music.firstBeat = 100;
    // Without tracks the music is silent, so the first sample that isn't zero belongs to the
    // action.
    music.tracks.clear();
    BankCue& action = AddCue("action", AddLevel(10, 0.1));
    action.everyBeats = 2;
    action.shiftBeats = 0.5;
    // Whatever sounds in its place keeps its beat.
    AddCue("tone", AddLevel(10, 0.5));
    // Reached by its index, as adding the tone may have moved the cue that the reference meant.
    bank.cues[1].choices.push_back({.cue = "tone", .conditions = {}});
    Load();
    auto player = Play("music");
    Step(1);
    player->StartOnBeat("sheet", "action");
    const std::vector<float> mix = Listen(1);
    // Two beats are a second: the next place is 0.25 s after the first beat of the second pair.
    const auto start = std::ranges::find_if(mix, [](float sample) { return sample != 0; }) - mix.begin();
    EXPECT_EQ(start, 100 + rate / 4);
    EXPECT_EQ(player->Status(), PlayerStatus::Playing);
}
