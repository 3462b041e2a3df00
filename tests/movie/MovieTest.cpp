/*
 * Tests movie playback against a clock that moves only when a test steps it. Make() writes a small
 * movie whose picture brightness encodes the picture number, with an optional sine tone and cue
 * points. Some tests drive a Movie by hand through Step() and compare picture numbers or the mixed
 * sound; others put a MovieSurface on an image, run the loop's frames and measure the brightness
 * drawn. After Play() a movie is still preparing, and its first update makes it ready without
 * using up time, so many tests spend one update before they count.
 */
#include "engine/core/Log.h"
#include "engine/movie/MovieSurface.h"
#include "tests/draw/DrawFixture.h"
#include "tests/harness/TemporaryFolder.h"
#include "tools/media/MediaWriter.h"

#include <cmath>
#include <numbers>

using namespace engine;
using k7n::MediaWriter;

namespace {

constexpr int FramesPerSecond = 25;

/// Movies whose pictures tell their number by their brightness.
class Movies : public DrawTest
{
protected:
    const k7n::TemporaryFolder folder;

    // The values run from 20 to 216 in steps of 4 and repeat after 50 pictures: number 5 gives 40,
    // and so does number 55.
    static int Grey(int number) { return 20 + number % 50 * 4; }

    std::filesystem::path Make(const std::string& name, int pictures, std::vector<k7n::MovieCue> cues = {},
                               double tone = 0, int width = 64)
    {
        MediaWriter::Settings settings;
        settings.width = width;
        settings.height = 48;
        settings.framesPerSecond = FramesPerSecond;
        settings.quality = 12;
        settings.cues = std::move(cues);
        if (tone > 0)
            settings.soundCodec = "libvorbis";
        MediaWriter writer(settings);
        std::vector<float> sound;
        // One picture lasts 48000 / 25 = 1920 samples, so the tone is as long as the pictures.
        // Each sample is put in twice, once per channel.
        for (int i = 0; tone > 0 && i < pictures * 48000 / FramesPerSecond; ++i)
            sound.insert(sound.end(), 2,
                         static_cast<float>(0.5 * std::sin(2 * std::numbers::pi * tone * i / 48000)));
        for (int i = 0; i < pictures; ++i)
            writer.AddPicture(std::vector<std::uint8_t>(static_cast<std::size_t>(width) * 48 * 4,
                                                        static_cast<std::uint8_t>(Grey(i))));
        if (tone > 0)
            writer.AddSound(sound);
        const auto path = folder / name;
        WriteFile(path, writer.Finish());
        return path;
    }

    /// Steps the clock and the movie by a frame of the app.
    void Step(Movie& movie, double seconds = 1.0 / 60)
    {
        // The loop goes first, since the movie is given the time of the frame that has just begun.
        loop.Frame(seconds);
        movie.Update(loop.UnscaledDeltaTime());
    }
};

} // namespace

TEST_F(Movies, ShowThePictureThatIsDueOnTheSteppedClock)
{
    auto movie = New<Movie>();
    movie->SetFile(Make("count.mkv", 40));
    movie->Play();
    EXPECT_EQ(movie->Status(), MovieStatus::Preparing);
    movie->Update(0);
    ASSERT_EQ(movie->Status(), MovieStatus::Playing);
    for (int frame = 0; frame < 95; ++frame) {
        // The small addition keeps a product that should be whole from being cut to the number
        // below: frame 12 is due for 12 / 60 * 25 = 5, even if rounding makes it 4.999.
        const int expected = static_cast<int>(frame / 60.0 * FramesPerSecond + 1e-6);
        ASSERT_EQ(movie->PictureNumber(), expected) << frame;
        // At 60 frames for 25 pictures, many frames bring nothing new, and then there is no
        // picture to look at.
        if (const Bitmap* picture = movie->TakeNewPicture())
            ASSERT_NEAR(picture->pixels[1000], Grey(expected), 4) << frame;
        Step(*movie);
    }
    // The 95 steps make about 1.58 s of the movie's 1.6 s, so this one leads past the end. The
    // last picture, 39, stays current.
    Step(*movie, 0.1);
    EXPECT_EQ(movie->Status(), MovieStatus::PlayEnd);
    EXPECT_EQ(movie->PictureNumber(), 39);
}

TEST_F(Movies, LoopThroughSpeedAndPauseWithoutLosingTime)
{
    auto movie = New<Movie>();
    movie->SetFile(Make("loop.mkv", 20));
    movie->SetLoop(true);
    movie->SetSpeed(2);
    movie->Play();
    movie->Update(0);
    double time = 0;
    for (int frame = 0; frame < 300; ++frame) {
        ASSERT_EQ(movie->PictureNumber(), static_cast<int>(time * FramesPerSecond + 1e-6) % 20) << frame;
        // Frames 8 and 9 of every ten are paused and add no time. The others add 2 / 60 s each, so
        // 24 of them fill the 0.8 s of a round, and an error at the seam would add up over the ten
        // rounds.
        movie->Pause(frame % 10 > 7);
        time += movie->IsPaused() ? 0 : 2 / 60.0;
        Step(*movie);
    }
}

TEST_F(Movies, JumpBackBetweenCuePoints)
{
    auto movie = New<Movie>();
    movie->SetFile(Make("cues.mkv", 100, {{"loopstart", 0.4}, {"", 0.5}, {"loopend", 2}}));
    std::vector<std::string> told;
    double loopStart = 0;
    movie->cuePoint.Add(engine::Lasting([&](const MovieCuePoint& point) {
        told.push_back(point.name);
        const double seconds = static_cast<double>(point.time) / point.unit;
        if (point.name == "loopstart")
            loopStart = seconds;
        if (point.name != "loopend")
            return;
        // The cue at 2 s is told once its own picture, 2 * 25 = 50, is current; the rate worked
        // out below depends on that.
        EXPECT_EQ(movie->PictureNumber(), 50);
        movie->StopForSeek();
        // Seek() takes a picture number. The current picture over its seconds gives the rate, so
        // 0.4 * 50 / 2 = 10; the small addition guards against rounding down to 9.
        movie->Seek(static_cast<int>(loopStart * movie->PictureNumber() / seconds + 1e-3));
    }));
    movie->Play();
    for (int frame = 0; frame < 130; ++frame)
        Step(*movie);
    // Stopping within the callback holds: the steps left after 2 s bring no further cue, and the
    // movie stays stopped until Play() takes it up at picture 10.
    EXPECT_EQ(told, (std::vector<std::string>{"loopstart", "", "loopend"}));
    EXPECT_EQ(movie->Status(), MovieStatus::Stopped);
    movie->Play();
    movie->Update(0);
    EXPECT_EQ(movie->PictureNumber(), 10);
    Step(*movie, 0.2);
    EXPECT_EQ(movie->PictureNumber(), 15);
}

TEST_F(Movies, PlayFilesOneAfterAnother)
{
    auto movie = New<Movie>();
    movie->SetFile(Make("first.mkv", 10));
    movie->AppendFile(Make("second.mkv", 10));
    movie->Play();
    movie->Update(0);
    std::vector<int> numbers;
    for (int i = 0; movie->Status() == MovieStatus::Playing && i < 30; ++i) {
        numbers.push_back(movie->PictureNumber());
        // Slightly more than a picture's time, so that rounding can't show a number twice; over 20
        // steps the surplus is far too small to skip one.
        Step(*movie, 1.0 / FramesPerSecond + 1e-6);
    }
    EXPECT_EQ(numbers, (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
}

TEST_F(Movies, DropNoMorePicturesThanAllowed)
{
    auto movie = New<Movie>();
    movie->SetFile(Make("drop.mkv", 60));
    movie->SetMaxFrameDrop(2);
    movie->Play();
    movie->Update(0);
    Step(*movie, 1); // 25 pictures are due; two may be left out.
    // From picture 0, leaving out 1 and 2 leads to 3, however late it is.
    EXPECT_EQ(movie->PictureNumber(), 3);
    Step(*movie, 1.0 / FramesPerSecond);
    // By the clock 26 would be due. The lag isn't made up at once: only 4 is left out here.
    EXPECT_EQ(movie->PictureNumber(), 5);
}

TEST_F(Movies, TheirSoundGoesThroughTheMixerInStep)
{
    const auto audio = AudioSystem::Make(AudioSystem::Driver::Silent);
    auto movie = New<Movie>();
    movie->SetFile(Make("tone.mkv", 50, {}, 300));
    movie->SetVolume(0.5F);
    movie->Play();
    movie->Update(0);
    // Throws away what was mixed before the first step, so that index 0 of the next mix is the
    // start of the tone.
    audio->TakeMix();
    for (int i = 0; i < 60; ++i)
        Step(*movie);
    const std::vector<float> mix = audio->TakeMix();
    // One second gives 96000 values, two per sample; the loop looks at one channel and leaves out
    // both ends. The tone's 0.5 at half volume makes 0.25, and the phase is counted from the very
    // first sample, so a late start would fail.
    for (std::size_t i = 10'000; i < 90'000; i += 2)
        ASSERT_NEAR(mix[i], 0.25 * std::sin(2 * std::numbers::pi * 300 * static_cast<double>(i / 2) / 48000),
                    0.02);
    movie->SetSoundOn(false);
    Step(*movie);
    // The step in which the sound is switched off is thrown away; silence is asked for at the end
    // of the next one.
    audio->TakeMix();
    Step(*movie);
    EXPECT_NEAR(audio->TakeMix().back(), 0, 1e-4);
    EXPECT_EQ(movie->PictureNumber(), 25);
}

TEST_F(Movies, GoOnAfterAPauseWhereTheyAndTheirSoundWere)
{
    const auto audio = AudioSystem::Make(AudioSystem::Driver::Silent);
    auto movie = New<Movie>();
    movie->SetFile(Make("pause.mkv", 100, {}, 300));
    movie->Play();
    movie->Pause(true);
    audio->TakeMix();
    Step(*movie);
    Step(*movie);
    // Two frames of 1 / 60 s are 1600 samples in two channels, and all of them must be zero.
    EXPECT_EQ(audio->TakeMix(), std::vector<float>(2 * 1600)) << "it was paused before it was ready";
    for (int picture = 0; picture < 50; picture += 25) {
        movie->Pause(false);
        for (int i = 0; i < 61; ++i)
            Step(*movie);
        EXPECT_NEAR(movie->PictureNumber(), picture + 25, 1);
        movie->Pause(true);
        // If this paused second counted, the next round would be 25 pictures too far on.
        Step(*movie, 1);
    }
    movie->SetSpeed(0); // It stands still, too.
    movie->Pause(false);
    Step(*movie, 1);
    Step(*movie);
    EXPECT_NEAR(movie->PictureNumber(), 50, 1);
}

TEST_F(Movies, EndWithAnErrorWhenTheirFileIsCut)
{
    const Bytes whole = ReadFile(Make("whole.mkv", 30));
    const auto cut = folder / "cut.mkv";
    for (std::size_t size = 0; size < whole.size(); size += 37) {
        WriteFile(cut, std::span(whole).first(size));
        auto movie = New<Movie>();
        movie->SetFile(cut);
        movie->SetLoop(true);
        movie->Play();
        movie->Update(0);
        // A late cut may leave pictures that can be shown, so an error isn't demanded at every
        // size. One update must settle the matter, though: nothing may hang in preparation, even
        // when looping.
        ASSERT_NE(movie->Status(), MovieStatus::Preparing) << size;
    }
}

TEST_F(Movies, SurfacesShowTheMovieOrTheirPlaceholder)
{
    auto* image = Add<Image>(AddCanvas(), {0, 0, 400, 300});
    image->SetSprite(
        Sprite::Make(Texture::Make({8, 8, std::vector<std::uint8_t>(8 * 8 * 4, 255)}), "placeholder"));
    auto* surface = image->GetNode().AddComponent<MovieSurface>();
    const auto brightness = [&] { return At(Draw(), 200, 150).r * 255; };
    surface->SetFile((folder / "missing.mkv").string());
    surface->Play();
    // Counted after Play(), since the missing file is reported during the next frame, and only
    // once.
    const int errors = LoggedErrorCount();
    loop.Frame();
    EXPECT_EQ(surface->Status(), MovieStatus::Error);
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
    EXPECT_NEAR(brightness(), 255, 1);

    surface->SetFile(Make("shown.mkv", 100).string());
    surface->Play();
    loop.Frame(0.2);
    // The first frame readies the movie, and the second moves it by 0.2 s to picture 5, with
    // brightness 40.
    loop.Frame(0.2);
    EXPECT_NEAR(brightness(), Grey(5), 6);
    image->SetAlpha(0); // Unseen, it goes on without drawing.
    loop.Frame(0.2);
    image->SetAlpha(1);
    // A frame without time: picture 10 has to come from the 0.2 s spent unseen.
    loop.Frame(0.0);
    EXPECT_NEAR(brightness(), Grey(10), 6);
    surface->Stop();
    EXPECT_EQ(surface->Status(), MovieStatus::Stopped);
    EXPECT_NEAR(brightness(), 255, 1);
}

TEST_F(Movies, TakeNoPictureThatNobodySees)
{
    Node* canvas = AddCanvas();
    auto* image = Add<Image>(canvas, {100, 100, 200, 100});
    auto* surface = image->GetNode().AddComponent<MovieSurface>();
    auto* cover = Add<Image>(canvas, {0, 0, 400, 300});
    cover->SetColor({0, 0, 0, 1});
    cover->SetAlpha(0);
    surface->SetFile(Make("covered.mkv", 100).string());
    surface->Play();
    const auto brightness = [&] {
        // Every call moves the movie on by five pictures before it draws, so the calls below stand
        // for pictures 0, 5, 10, 15, 20 and 25.
        loop.Frame(0.2);
        return At(Draw(), 200, 150).r * 255;
    };
    brightness();
    EXPECT_NEAR(brightness(), Grey(5), 6);

    cover->SetAlpha(1);
    EXPECT_EQ(brightness(), 0);
    EXPECT_TRUE(surface->GetMovie().NewPicture()) << "it waits for somebody who wants to see it";
    cover->SetAlpha(0.5F);
    // Picture 15 has brightness 80, and the half-transparent black above it leaves 40.
    EXPECT_NEAR(brightness(), Grey(15) / 2, 4) << "it shimmers through";
    EXPECT_FALSE(surface->GetMovie().NewPicture());
    cover->SetAlpha(1);
    brightness();
    cover->GetNode().SetActive(false);
    EXPECT_NEAR(brightness(), Grey(25), 6) << "with the first frame that shows it, it is where it would be";
}

TEST_F(Movies, BeginUnseenAfterAnotherOfOtherSize)
{
    auto* image = Add<Image>(AddCanvas(), {0, 0, 400, 300});
    auto* surface = image->GetNode().AddComponent<MovieSurface>();
    for (const int width : {64, 96}) {
        surface->SetFile(Make(std::to_string(width) + ".mkv", 100, {}, 0, width).string());
        image->SetEnabled(false);
        surface->Play();
        loop.Frame(0.2);
        Draw();
        loop.Frame(0.2);
        // Paused at picture 5 before it was ever seen: no newer picture will come, so the one that
        // is waiting must still be shown. The second round does this with a wider picture than the
        // surface had before.
        surface->Pause(true);
        Draw();
        image->SetEnabled(true);
        loop.Frame(0.2);
        EXPECT_NEAR(At(Draw(), 200, 150).r * 255, Grey(5), 6);
        surface->Stop();
    }
}
