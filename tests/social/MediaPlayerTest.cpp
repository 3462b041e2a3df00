/*
 * Tests MediaPlayer without any screen, against a recorded phone whose calls and state can be read
 * back. Start hands over playlists and runs a few frames, because initializing takes place over
 * frames of the loop; after that the tests call the player directly and look at the current item,
 * the phone or the events. One test puts in a LateMusic to hold the start back. The last two check
 * playlist data and time texts, which need no player.
 */
#include "client/player/MediaControls.h"
#include "engine/core/Loop.h"
#include "engine/device/recorder/PhoneRecorder.h"
#include "tests/social/LateMusic.h"

#include <gtest/gtest.h>

using namespace k7n::BackgroundAudio;
using k7n::BackgroundAudio::UI::GetTimeInFormat;
using k7n::BackgroundAudio::UI::TimeFormat;

namespace {

// The title is made from the name, and the name is also the MediaUri, so short names are enough to
// tell pieces apart.
MediaItem Piece(const std::string& name, UriType type = UriType::LocalAsset)
{
    MediaItem item{.MetadataType = MetadataType::Custom, .MediaUri = name, .UriType = type};
    item.MediaMetadata.Title = "Title of " + name;
    return item;
}

struct MediaPlayerTest : testing::Test
{
    // The player is declared last, so it is built after the loop and the phone and destroyed
    // before them.
    engine::Loop loop;
    engine::Own<engine::PhoneRecorder> phone = engine::New<engine::PhoneRecorder>();
    engine::Own<MediaPlayer> player = engine::New<MediaPlayer>();

    void Run(double seconds)
    {
        // Sixty frames make a second, and the 0.5 rounds to the nearest frame: 0.1 seconds are 6.
        // The phone ticks after each frame of the loop, so it sees what that frame has started.
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); ++i) {
            loop.Frame();
            phone->Tick();
        }
    }
    void Start(std::vector<Playlist> playlists, int first = 0)
    {
        player->Initialize(std::move(playlists), first).Forget();
        Run(0.1);
    }
    std::string Playing()
    {
        const MediaItem* item = player->CurrentMediaItem();
        // An empty string means that nothing sounds, be it for want of an item or because the
        // player is paused.
        return item && player->IsPlaying() ? item->MediaUri : "";
    }
    /// What the system's player has loaded since the last time.
    std::string Loaded()
    {
        std::string all;
        for (const std::string& call : phone->Take())
            all += call + " ";
        return all;
    }
};

} // namespace

TEST_F(MediaPlayerTest, ItsPlaylistIsThatOfTheSystemsPlayer)
{
    Start({Playlist({Piece("x")}), Playlist({Piece("a"), Piece("b")})}, 1);
    EXPECT_EQ(Loaded(), "LoadMusic(a) ") << "the playlist that was asked for, and nothing plays yet";
    EXPECT_EQ(Playing(), "");
    player->Play(1);
    EXPECT_EQ(Playing(), "b");

    // The list becomes a, between, b. The playing piece moves from index 1 to 2 and must be
    // followed there, or the sound would change.
    EXPECT_TRUE(player->AddMediaItem(Piece("between"), 1));
    EXPECT_EQ(Playing(), "b") << "what plays goes on";
    EXPECT_FALSE(player->AddMediaItem(Piece("far", UriType::RemoteURL)));
    player->Play(Piece("between"));
    EXPECT_EQ(Playing(), "between");
    // A piece that isn't in the list is added at its end and played. It is the fourth, so its Id
    // is 3.
    player->Play(Piece("new"));
    EXPECT_EQ(Playing(), "new");
    EXPECT_EQ(player->CurrentPlaylist().MediaItems().back().Id, 3);
    // With a gone the list is between, b, new. The current piece is now at index 2, and one step
    // back is b; an index left at 3 would lead to new.
    player->RemoveMediaItem(0);
    player->Previous();
    EXPECT_EQ(Playing(), "b");

    // Preparing another playlist stops the sound and waits for Play, as at the start.
    player->Prepare(Playlist({Piece("other")}));
    Run(0.1);
    EXPECT_EQ(Playing(), "");
    player->Play();
    EXPECT_EQ(Playing(), "other");
    EXPECT_FALSE(player->HasNextMediaItem()) << "nothing is left of the list before";

    player->Release();
    player->Play();
    EXPECT_FALSE(phone->music->IsPlaying());
    EXPECT_EQ(player->Volume(), 1);
}

TEST_F(MediaPlayerTest, TellsStatesAsEvents)
{
    std::string told;
    const auto tell = [&told](const char* what) {
        return engine::Lasting(
            [&told, what](bool value) { told += std::string(what) + (value ? "+ " : "- "); });
    };
    player->Events.onIsPlayingChanged.Add(tell("playing"));
    player->Events.onShuffleModeEnabled.Add(tell("shuffle"));
    player->Events.onRepeatModeChanged.Add(engine::Lasting(
        [&told](RepeatMode mode) { told += "repeat" + std::to_string(static_cast<int>(mode)) + " "; }));
    player->Events.onDownloadProgress.Add(engine::Lasting([&told](const std::string& file, float part) {
        told += file + "=" + std::to_string(static_cast<int>(part * 100)) + " ";
    }));
    Start({Playlist({Piece("a")})});
    player->Play();
    player->SetRepeatMode(RepeatMode::All);
    player->SetShuffleMode(true);
    player->Pause();
    // The phone reports file and part in one string. It is split at the last underscore, since the
    // file name has one too: music_1.mp3 and 0.5, told as 50. Text that doesn't fit this form
    // raises no event.
    phone->music->downloadProgressed("music_1.mp3_0.5");
    phone->music->downloadProgressed("nonsense");
    EXPECT_EQ(told, "playing+ repeat2 shuffle+ playing- music_1.mp3=50 ");
}

TEST_F(MediaPlayerTest, LetsGoOfASystemsPlayerThatIsStillStarting)
{
    phone->music = engine::New<LateMusic>();
    auto& music = static_cast<LateMusic&>(*phone->music);
    // The player is built anew after the phone's music was exchanged, so that it works with the
    // late one.
    player = engine::New<MediaPlayer>();
    Start({Playlist({Piece("a")})});
    EXPECT_TRUE(music.IsAsked());
    // IsAsked tells whether the start was requested, even while IsInitialized is still false.
    // Release has to withdraw that request; otherwise the old start would finish once comes is set
    // and revive a player that was let go.
    player->Release();
    EXPECT_FALSE(music.IsAsked());
    music.comes = true;
    Run(0.1);
    EXPECT_FALSE(player->IsInitialized());
    Start({Playlist({Piece("a")})});
    EXPECT_TRUE(player->IsInitialized());
}

TEST(MediaItems, TellWhatIsKnownOfThem)
{
    const Playlist list({Piece("a"), {.MediaUri = "b", .UriType = UriType::LocalAsset}}, "List");
    // The number in the makeshift title counts from 1, so the item at index 1 is #2.
    EXPECT_EQ(list.MediaItems()[1].MediaMetadata.Title, "Title #2") << "until somebody knows better";
    // Each item's metadata is a JSON text inside the outer JSON, hence the escaped quotes. Fields
    // without a value are written as null and not left out.
    EXPECT_EQ(GetPlaylistJson(Playlist({Piece("a")})),
              R"({"trackSize":1,"uriPathType":3,"mediaMetadataJson":["{\"metadataType\":1,\"uri\":\"a\",)"
              R"(\"albumTitle\":null,\"albumArtist\":null,\"title\":\"Title of a\",\"artist\":null,)"
              R"(\"genre\":null,\"date\":null,\"artworkDataBase64\":null}"]})");
}

TEST(SeekBar, TellsTimes)
{
    EXPECT_EQ(GetTimeInFormat(75.4F, TimeFormat::MinSec), "1:15");
    EXPECT_EQ(GetTimeInFormat(75.4F, TimeFormat::Sec), "75");
    // The third argument adds the thousandths: 75.4 seconds are 1 minute, 15 seconds and 400.
    EXPECT_EQ(GetTimeInFormat(75.4F, TimeFormat::MinSec, true), "1:15:400");
    // 3725 is 3600 + 2 * 60 + 5. The leading number stands as it is, and those after it are filled
    // up to two digits.
    EXPECT_EQ(GetTimeInFormat(3725, TimeFormat::HourMinSec), "1:02:05");
}
