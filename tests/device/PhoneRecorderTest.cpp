/*
 * Checks the recorder that stands in for a phone: it writes down what was asked of it and gives
 * answers the test sets beforehand. The music player needs no sound files, as musicLengths says
 * how long an address plays, and the tests move time on with Run, frame by frame. Take hands over
 * the lines so far and empties the list, so each check sees only what is new.
 */
#include "engine/device/recorder/PhoneRecorder.h"

#include "engine/core/Loop.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

using Lines = std::vector<std::string>;

struct Recorded : testing::Test
{
    Loop loop;
    Own<PhoneRecorder> phone = New<PhoneRecorder>();
};

/// Three songs of 10 seconds each, and what the player says of them.
struct Music : Recorded
{
    MusicPlayer& music = *phone->music;
    Lines states;

    Music()
    {
        music.stateChanged.Add(
            engine::Lasting([this](std::string_view state) { states.emplace_back(state); }));
        for (int i = 0; i < 3; ++i) {
            const std::string address = "song" + std::to_string(i);
            phone->musicLengths[address] = 10'000;
            music.AddMediaItem(i, {.address = address});
        }
        music.Prepare();
        // Six frames let the loading finish, so a test starts with the player ready.
        Run(0.1);
    }
    void Run(double seconds)
    {
        // Sixty frames a second. Adding 0.5 rounds, as a product a little under a whole number
        // would lose a frame.
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); ++i) {
            loop.Frame();
            phone->Tick();
        }
    }
    Lines Take() { return std::exchange(states, {}); }
};

} // namespace

TEST_F(Recorded, OnlyWebPagesReachTheBrowser)
{
    // http and https pass in either case of letters; other schemes, blanks, line ends and text
    // without a scheme are dropped.
    for (const char* address : {"https://example.com/?a=b", "HTTP://example.com", "file:///etc/passwd",
                                "javascript:1", "https:// x", "https://a\n", "-x", ""})
        phone->system->OpenUrl(address);
    EXPECT_EQ(phone->Take(), (Lines{"OpenUrl(https://example.com/?a=b)", "OpenUrl(HTTP://example.com)"}));
}

TEST_F(Recorded, ListsWhatWasAskedAndAnswersAsTold)
{
    phone->system->Vibrate(30);
    phone->notifications->Schedule({.text = "全回復", .time = DateTime::FromDate(2026, 1, 2, 3, 4, 5)});
    // Without a credential SignIn answers nullopt, yet it is listed with what it asked for.
    phone->credential = std::nullopt;
    const auto signedIn = phone->signIn->SignIn(SignInService::Messenger, {"openid", "profile"});
    loop.Frame();
    EXPECT_EQ(signedIn.Result(), std::nullopt);
    EXPECT_EQ(phone->Take(), (Lines{"Vibrate(30)", "Schedule(, 全回復, 2026-01-02 03:04:05, 0)",
                                    "SignIn(Messenger) openid profile"}));
    EXPECT_EQ(phone->Take(), Lines{});
}

TEST_F(Music, PlaysTheListToItsEnd)
{
    EXPECT_EQ(Take(), (Lines{"ON_IS_LOADING_CHANGED_TRUE", "ON_IS_LOADING_CHANGED_FALSE", "ON_READY",
                             "ON_PREPARED"}));
    EXPECT_EQ(music.GetDuration(), 10'000);
    Run(1);
    EXPECT_EQ(music.GetCurrentPosition(), 0) << "nothing plays before it is told to";
    music.Play();
    Run(4);
    EXPECT_NEAR(music.GetCurrentPosition(), 4000, 20);
    music.Pause();
    Run(1);
    EXPECT_NEAR(music.GetCurrentPosition(), 4000, 20);
    music.SeekTo(9000);
    music.Play();
    // From 9 seconds, two more run past the end at 10 and about one second into song 1.
    Run(2);
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 1);
    EXPECT_TRUE(music.IsPlaying());
    Take();
    // About 19 seconds are left: 9 of song 1 and 10 of song 2.
    Run(20);
    EXPECT_FALSE(music.IsPlaying());
    EXPECT_EQ(Take().back(), "ON_COMPLETE");
}

TEST_F(Music, RepeatsAndShuffles)
{
    music.SetRepeatMode(MusicPlayer::Repeat::One);
    music.PlayAtIndex(2);
    Run(25);
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 2);
    // All wraps at both ends: Next from 2 gives 0, Previous from 0 gives 2.
    music.SetRepeatMode(MusicPlayer::Repeat::All);
    music.Next();
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 0);
    music.Previous();
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 2);
    music.SetShuffleMode(true);
    std::set<int> heard;
    for (int i = 0; i < 3; ++i) {
        heard.insert(music.GetCurrentMediaItemIndex());
        music.Next();
    }
    EXPECT_EQ(heard.size(), 3U) << "each song once before one comes again";
}

TEST_F(Music, GoesOnWithTheNextWhenASongIsTakenAway)
{
    music.PlayAtIndex(1);
    Run(4);
    // Song 1 moves up to index 0 and plays on.
    music.RemoveMediaItem(0);
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 0);
    EXPECT_NEAR(music.GetCurrentPosition(), 4000, 40) << "the song that plays isn't disturbed";
    EXPECT_TRUE(music.HasNext());
    // Now the playing song itself goes: the next one takes its index and starts from 0.
    music.RemoveMediaItem(0);
    Run(1);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_NEAR(music.GetCurrentPosition(), 1000, 40);
    EXPECT_FALSE(music.HasNext());
    music.RemoveMediaItem(0);
    EXPECT_FALSE(music.IsPlaying());
    EXPECT_EQ(music.GetDuration(), 0);
}

TEST_F(Music, ASongThatIsMissingFailsAndTheListGoesOnWhenAsked)
{
    std::string error;
    music.failed.Add(engine::Lasting([&](std::string_view text) { error = text; }));
    // A negative length makes the song fail to load.
    phone->musicLengths["song1"] = -1;
    music.PlayAtIndex(1);
    Run(0.1);
    EXPECT_NE(error.find("song1"), std::string::npos);
    EXPECT_FALSE(music.IsPlaying());
    music.PlayAtIndex(0);
    music.PlayAtIndex(2); // At once: only the newest choice counts.
    Run(1);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.GetCurrentMediaItemIndex(), 2);
}
