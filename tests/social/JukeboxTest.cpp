/*
 * Plays through the jukebox, from finding the sung line of a lyric to downloads, lost connections
 * and a music player that comes late. Tests fetch some songs beforehand, enter the scene and then
 * compare three views of the same state: the screen, the MediaPlayer service and the phone's own
 * music player. Songs must be fetched before the scene opens, since those already there form the
 * playlist and a tap on any other offers a download. Rows are counted from 0 and songs from 1, so
 * music_4.mp3 is in row 3.
 */
#include "client/assets/Loaders.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/player/MediaControls.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "game/music/JukeboxLists.h"
#include "tests/media/Build.h"
#include "tests/social/LateMusic.h"
#include "tests/social/SocialFixture.h"

#include <random>

using namespace k7n;
using namespace k7n::JukeboxTop;

namespace {

LyricParam Line(float start)
{
    return {.Sequence = 0, .StartTimeSeconds = start, .Lyric = {}};
}

class JukeboxTest : public SocialTest
{
protected:
    /// Songs that were listened to before.
    void Fetch(std::initializer_list<int> songs)
    {
        // The files are loaded one after another, with up to 60 seconds for each. The task's
        // result isn't needed, only that it is done.
        for (const int song : songs) {
            const std::string file = "music_" + std::to_string(song) + ".mp3";
            const auto load = engine::WithoutResult(ResourceManager::LoadAsync<JukeboxResource>(file));
            WaitUntil(
                file, [&] { return load.IsDone(); }, 60);
        }
    }
    void Enter()
    {
        Openings().OpenItemMenuScene();
        WaitForScene("ItemListScene");
        Openings().OpenJukeboxMenuScene();
        WaitForScene("JukeboxTopScene");
        // The scene appears before the music player is ready, so a tap right after WaitForScene
        // could come too early.
        WaitUntil("the player", [this] { return Player().IsInitialized(); });
        Wait(2);
    }
    static std::string Row(int place) { return "Songs/Bars[" + std::to_string(place) + "]"; }
    BackgroundAudio::MediaPlayer& Player() { return Service<BackgroundAudio::MediaPlayer>(); }
    std::string Current()
    {
        const auto* item = Player().CurrentMediaItem();
        // Gives an empty string when there is no current item, so callers can compare titles
        // without asking first.
        return item ? item->MediaMetadata.Title : "";
    }
};

} // namespace

TEST(Lyrics, TheLineThatIsSungIsTheLastOneThatHasBegun)
{
    const std::vector lines{Line(5), Line(9), Line(9), Line(14)};
    const std::pair<float, int> cases[] = {{0, 0},    {5, 0},     {5.1F, 0}, {9, 0},
                                           {9.1F, 1}, {14.5F, 3}, {600, 3}};
    for (const auto& [seconds, wanted] : cases)
        EXPECT_EQ(FindLine(lines, seconds), wanted) << seconds;
    EXPECT_EQ(FindLine({}, 3), -1);
}

TEST_F(JukeboxTest, PlaysWithItsWordsAndFetchesWhatIsMissing)
{
    Fetch({2, 4});
    Enter();
    Screenshot("Entered");
    EXPECT_FALSE(IsVisible("PlayButton"));
    EXPECT_FALSE(Player().IsPlaying()) << "nothing sounds by itself";

    Tap(Row(1));
    Wait(30);
    EXPECT_EQ(Current(), "ネオンの約束");
    EXPECT_TRUE(Player().IsPlaying());
    Screenshot("OneLine");
    Tap("WordsToggle");
    Wait(8);
    Screenshot("Words");
    Drag("SeekSlider", {100, 0});
    Wait(1);
    Screenshot("Later");

    // Song 1 wasn't fetched, so its row offers a download. The song that was playing stops for the
    // question, and the new one starts by itself once it is there.
    Tap(Row(0));
    WaitFor("DownloadSizeText");
    Wait(1);
    EXPECT_FALSE(Player().IsPlaying());
    Screenshot("Download");
    Tap("OkButton");
    WaitUntil(
        "the song", [this] { return Current() == "夜明けのフィルム" && Player().IsPlaying(); }, 60);
    Wait(2);
    Screenshot("Fetched");

    Tap("JukeboxTopScene/InfoButton");
    WaitForScene("InfoScene", 20);
    Wait(1);
    Screenshot("Help");
    EXPECT_TRUE(Player().IsPlaying()) << "it goes on below other screens";
    // Goes back through the history instead of a button, which must find the jukebox with its
    // music still running.
    HistoryManager::ReturnScene().Forget();
    WaitForScene("JukeboxTopScene");
    Wait(1);

    Tap("HideUIButton");
    Wait(1);
    Screenshot("Ground");
    Tap("ShowUIButton");
    Wait(0.5);
    Tap("BackButton");
    WaitForScene("ItemListScene");
    EXPECT_FALSE(phone->music->IsPlaying()) << "the music stays in the jukebox";
}

TEST_F(JukeboxTest, ShowsWhatThePlayerDoesWhoeverAskedForIt)
{
    Fetch({2, 4, 5});
    for (const int song : {2, 4, 5})
        phone->musicLengths[JukeboxLoader::JukeboxPath() / ("music_" + std::to_string(song) + ".mp3")] =
            9000 + song * 1000;
    Enter();
    const auto& songs = Get<JukeboxTopMusicContentLoop>("Songs").InfoList();
    // The fixed seed makes each run draw the same waits and actions, so a failure can be repeated;
    // the number in the message tells the step.
    std::minstd_rand random(7);
    // One entry is drawn at random, so PlayButton, listed twice, comes up twice as often as the
    // others. Adding or moving an entry changes the whole run.
    const std::function<void()> actions[] = {
        [&] { Tap("PlayButton"); },
        [&] { Tap("PlayButton"); },
        [&] { Tap("ShuffleButton"); },
        [&] { Tap("RepeatButton"); },
        [&] { Tap(Row(3)); },
        [&] { Tap(Row(4)); },
        [&] {
            // Gives a drag of -200 to 199, so the song is moved back as well as forward.
            Drag("SeekSlider", {static_cast<float>(random() % 400) - 200, 0});
        },
        [&] { phone->music->Next(); }, // From the phone's own controls.
        [&] { phone->music->Previous(); },
    };
    Tap(Row(1));
    for (int i = 0; i < 100; ++i) {
        // Waits between 0.5 and 8.4 seconds, so that actions meet a song at different places.
        Wait(0.5 + static_cast<double>(random() % 80) / 10);
        const std::string now = Current();
        // The title on the screen may hold more than the song's name, so it is searched and not
        // compared. With no current item the search is for an empty string, which is found in any
        // text.
        EXPECT_NE(TextOf("SongTexts/TitleText").find(now), std::string::npos) << i;
        for (const Song& song : songs) {
            // At most the current song is marked as playing, even while paused; IsSounding also
            // needs the phone's player to be running. Both are checked after each wait, whether
            // the screen or the phone caused the change.
            EXPECT_EQ(song->IsPlaying, song->MusicTitle == now) << i;
            EXPECT_EQ(song->IsSounding, song->IsPlaying && phone->music->IsPlaying()) << i;
        }
        actions[random() % std::size(actions)]();
    }
}

TEST_F(JukeboxTest, OtherControlsDriveTheSamePlayer)
{
    Fetch({2, 4});
    Enter();
    const engine::Container::Use scope(&root.GetContainer());
    // Each node is named after its button type, so the tests below can find it by that same name.
    // The place is its horizontal position, which keeps the three apart.
    const auto control = [this](const std::string& kind, float place) {
        Build(R"(<template><node name=")" + kind + R"(" size="60" pos=")" + std::to_string(place) +
                  R"( 300"><TouchArea/><MainButton/><MediaButton disableOnCondition="true" buttonType=")" +
                  kind + R"("/></node></template>)",
              Find("Ground"));
    };
    for (const auto& [kind, place] :
         {std::pair("Next", -700.0F), {"Previous", -600.0F}, {"LoopAll", -500.0F}})
        control(kind, place);
    auto* volume =
        Build(R"(<template><node size="200 20" pos="-300 300"><Slider/><VolumeBar slider="."/></node>
                            </template>)",
              Find("Ground"))
            ->Get<BackgroundAudio::UI::VolumeBar>();
    Tap(Row(1));
    Wait(1);
    const auto canUse = [this](const char* button) { return Get<MainButton>(button).IsEnabled(); };
    EXPECT_TRUE(canUse("Next"));
    // Only songs 2 and 4 are in the playlist. Row 1 is therefore its first item although row 0
    // stands above it, and one step on is already the last.
    EXPECT_FALSE(canUse("Previous")) << "nothing comes before the first song";
    Get<MainButton>("Next").OnClick();
    Wait(1);
    EXPECT_EQ(Current(), "ひかりのリール");
    EXPECT_FALSE(canUse("Next"));
    Get<MainButton>("LoopAll").OnClick();
    EXPECT_TRUE(canUse("Next")) << "the first song follows the last";

    // Hiding the button puts it out of step with the playlist. Pausing and resuming the app has to
    // set it right again, although the song and the repeat mode are the same as before.
    Get<MainButton>("Next").HideButton();
    app.SetPaused(true);
    app.SetPaused(false);
    Wait(0.1);
    EXPECT_TRUE(canUse("Next")) << "who comes back sees how things stand";

    volume->GetNode().Get<engine::Slider>()->SetValue(0.25F);
    EXPECT_FLOAT_EQ(phone->music->GetVolume(), 0.25F);
    // The first Toggle mutes and moves the slider to 0; the second brings back the volume from
    // before, 0.25, and not full volume.
    volume->Toggle();
    Wait(0.1);
    EXPECT_EQ(volume->GetNode().Get<engine::Slider>()->Value(), 0);
    volume->Toggle();
    EXPECT_FLOAT_EQ(phone->music->GetVolume(), 0.25F);
}

TEST_F(JukeboxTest, NewSongsLeadToIt)
{
    Openings().OpenUserProfileScene();
    WaitForScene("ProfileScene");
    auto* popUps = &Get<PopUpContainer>("ProfileScene");
    int closed = 0;
    const auto open = [&](std::vector<MusicId> songs, PersonalSongUnlockPopUpLayout layout) {
        Service<IMusicUtil>().OpenPersonalSongUnlockPopUp(popUps, std::move(songs),
                                                          engine::Lasting([&closed] { ++closed; }), layout);
        Wait(1);
    };
    open({MusicId{113}}, PersonalSongUnlockPopUpLayout::PuzzleMap);
    Screenshot("One");
    Tap("PuzzleMapCloseButton");
    Wait(1);
    EXPECT_EQ(closed, 1);
    // Leaving through JukeboxOpenButton must not run the callback, so closed stays at the 1 from
    // the first window.
    open({MusicId{101}, MusicId{102}, MusicId{103}}, PersonalSongUnlockPopUpLayout::Mission);
    Screenshot("Several");
    Tap("JukeboxOpenButton");
    WaitForScene("JukeboxTopScene");
    EXPECT_EQ(closed, 1) << "who opened it has gone";
}

TEST_F(JukeboxTest, TellsThatASongIsntThereAndFetchesItLater)
{
    Fetch({2});
    Enter();
    const auto fetch = [this] {
        Tap(Row(0));
        WaitFor("DownloadSizeText");
        Wait(0.5);
        Tap("OkButton");
    };
    // The fault is used up by the first download. The second goes through the same steps and gets
    // the song, so the failed one has left nothing behind that blocks it.
    sandbox.Fail("assets/Jukebox/", {.httpStatus = 404});
    fetch();
    WaitFor(WithText("通信エラー"));
    Wait(0.5);
    Tap(WithText("OK"));
    Wait(1);
    fetch();
    WaitUntil(
        "the song", [this] { return Current() == "夜明けのフィルム" && Player().IsPlaying(); }, 60);
}

TEST_F(JukeboxTest, TakesItsMusicAlongWhileWordsAreStillOnTheirWay)
{
    Fetch({2});
    Enter();
    // Song 2 is already on the phone, so its music needs no request; what fails is the rest that
    // the jukebox loads from the same path. The fault has to last, or a repeated request would
    // succeed and no message would come.
    sandbox.Fail("assets/Jukebox/", {.cut = SandboxFault::Cut::BeforeWork, .times = -1});
    Tap(Row(1));
    WaitFor(WithText("通信エラー"), 60); // They wait for the answer.
    EXPECT_TRUE(phone->music->IsPlaying());
    HistoryManager::ReturnScene().Forget();
    WaitForScene("ItemListScene");
    EXPECT_FALSE(phone->music->IsPlaying());
}

TEST_F(JukeboxTest, ATapStartsAMusicPlayerThatDidntCome)
{
    Fetch({2, 4});
    // The phone's player is replaced before the jukebox opens. Enter can't be used here, because
    // it waits for an initialized player and this one isn't until comes is set.
    phone->music = engine::New<LateMusic>();
    auto& music = static_cast<LateMusic&>(*phone->music);
    Openings().OpenItemMenuScene();
    WaitForScene("ItemListScene");
    Openings().OpenJukeboxMenuScene();
    WaitForScene("JukeboxTopScene");
    Wait(4);
    ExpectError("WexoAndroidMusic : Initialization failed");
    music.comes = true;
    Tap(Row(3));
    WaitUntil("the song", [this] { return Current() == "ひかりのリール" && Player().IsPlaying(); });
}

TEST_F(JukeboxTest, FetchesAFileAnewThatCantBePlayed)
{
    Fetch({2, 4});
    const auto file = JukeboxLoader::JukeboxPath() / "music_4.mp3";
    // A length of -1 makes the file one that the phone can't play, although it is there. It is set
    // before Enter, so the player meets it from the start.
    phone->musicLengths[file] = -1;
    Enter();
    Tap(Row(1));
    Wait(1);
    Tap(Row(3));
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Screenshot("Offered");
    // The unplayable file is deleted when the download is offered. If it stayed, it would count as
    // fetched and the song could not be loaded anew.
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_NE(TextOf("SongTexts/TitleText").find(Current()), std::string::npos);
    ExpectError("music_4.mp3");
    // Without this the new file, which has the same path, would be unplayable as well.
    phone->musicLengths.clear();
    Tap("OkButton");
    WaitUntil(
        "the song", [this] { return Current() == "ひかりのリール" && Player().IsPlaying(); }, 60);
}
