/*
 * Checks how the movie service prepares, plays, switches, loops and stops lists of movies. The
 * fixture encodes tiny movies straight into the movie cache, while its download callback merely
 * notes the names, so a test must call Film before Prepare. Tasks that need frames go through
 * Await, and Step lets time pass. A log listener counts warnings and errors, which is how the
 * tests see calls that are refused without an exception.
 */
#include "client/media/MovieManager.h"

#include "client/frame/UtilDevice.h"
#include "engine/core/Log.h"
#include "tests/draw/DrawFixture.h"
#include "tests/harness/TemporaryFolder.h"
#include "tools/media/MediaWriter.h"

using namespace k7n;
using engine::MovieStatus;

namespace {

/// The movie service with little movies of known lengths.
class MovieService : public engine::DrawTest
{
protected:
    MovieService()
    {
        engine::Folders::Get().data = folder;
        manager = engine::New<MovieManager>(
            [this](std::vector<std::string> names, CancellationToken) {
                // Replaces the list, so it holds the names of the latest request. The finished
                // task lets Prepare read its result without running a frame.
                downloads = names;
                return Task<>();
            },
            [this](engine::Node& node, const MovieButton&, engine::Delegate<void()>) {
                buttons.push_back(node.Name());
            },
            [] { return 0.4F; });
        parent = AddCanvas();
        listener = engine::AddLogListener([this](engine::LogLevel level, std::string_view) {
            errors += level == engine::LogLevel::Error;
            warnings += level == engine::LogLevel::Warning;
        });
    }
    // The listener captures this fixture and must not outlive it.
    ~MovieService() override { engine::RemoveLogListener(listener); }

    // Writes a movie of 25 pictures a second, so 10 pictures last 0.4 s.
    void Film(const std::string& name, int pictures, std::vector<MovieCue> cues = {})
    {
        MediaWriter::Settings settings;
        settings.width = 64;
        settings.height = 48;
        settings.framesPerSecond = 25;
        settings.cues = std::move(cues);
        MediaWriter writer(settings);
        for (int i = 0; i < pictures; ++i)
            writer.AddPicture(std::vector<std::uint8_t>(64 * 48 * 4, static_cast<std::uint8_t>(20 + i)));
        engine::WriteFile(MovieSearcher::CachePath() / name, writer.Finish());
    }
    Ref<MoviePlayer> Prepare(MoviePlayerToCreate wanted)
    {
        return manager->PrepareMovie(std::move(wanted), parent, {}, {64, 48}).Result();
    }
    void Step(double seconds)
    {
        // The tiny allowance keeps a rounding error in the summed frame times from adding one more
        // frame.
        for (const double end = loop.Time() + seconds - 1e-9; loop.Time() < end;)
            loop.Frame();
    }
    template <class T>
    T Await(Task<T> task)
    {
        // Gives up after 600 frames, so a task that never ends can't hang the test in this loop.
        for (int i = 0; i < 600 && !task.IsDone(); ++i)
            loop.Frame();
        return task.Result();
    }

    const TemporaryFolder folder;
    Own<MovieManager> manager;
    engine::Node* parent;
    std::vector<std::string> downloads;
    std::vector<std::string> buttons;
    int listener = 0;
    int errors = 0;
    int warnings = 0;
};

} // namespace

TEST_F(MovieService, PlaysAListAndTellsWhatComesNext)
{
    for (const char* name : {"a.usm", "b.usm", "c.usm"})
        Film(name, 10);
    // The names may come with or without their extension. Only the second movie has an action, so
    // a single button is made, for index 1.
    const Ref<MoviePlayer> player = Prepare({.MoviesToPlay = {{"a"}, {"b", [] {}}, {"c.usm"}}});
    EXPECT_EQ(downloads, (std::vector<std::string>{"a.usm", "b.usm", "c.usm"}));
    EXPECT_EQ(buttons, std::vector<std::string>{"MovieContent:1"});
    // Waiting for the end returns the index of the movie that follows, and after the last one that
    // is 0 again.
    for (const int next : {1, 2, 0}) {
        Await(manager->PlayMovie(player));
        EXPECT_EQ(player->GetStatus(), MovieStatus::Playing);
        EXPECT_EQ(Await(manager->WaitUntilMovieFinished(player, {})), next);
        EXPECT_EQ(player->GetStatus(), MovieStatus::PlayEnd);
        Step(0.5); // Its last picture stands for a while, which is no further end.
        Await(manager->PlayNextMovie(player));
        EXPECT_EQ(player->GetActiveMovie().Index, next);
    }
    Await(manager->PlayPreviousMovie(player));
    // Going back from the first movie wraps around to the last.
    EXPECT_EQ(player->GetActiveMovie().Index, 2);
    Await(manager->PauseMovie(player, true));
    Step(1);
    // The movie lasts 0.4 s, so after a whole second it would have ended if the pause had no
    // effect.
    EXPECT_EQ(player->GetStatus(), MovieStatus::Playing);
    // With false the player survives the stop and can play again; with true, as in
    // RefusesWhatItDoesntKnow, it is gone a frame later.
    Await(manager->StopMovie(player, false));
    Await(manager->PlayMovie(player));
    EXPECT_EQ(player->GetStatus(), MovieStatus::Playing);
}

TEST_F(MovieService, GoesOnByItselfPastAMovieThatCantBePlayed)
{
    Film("a.usm", 10);
    const Ref<MoviePlayer> player =
        Prepare({.MoviesToPlay = {{"a"}, {"missing"}}, .PlayerType = MoviePlayerType::AutoSwitch});
    Await(manager->PlayMovie(player));
    Step(1);
    EXPECT_EQ(player->GetStatus(), MovieStatus::Error);
    EXPECT_TRUE(player->GetActiveMovie().Image->IsEnabled()) << "the stand-in shows";
    Step(3.2);
    EXPECT_EQ(player->GetActiveMovie().Index, 1);
    Step(0.5);
    EXPECT_EQ(player->GetActiveMovie().Index, 0);
}

TEST_F(MovieService, LoopsBetweenItsCuePoints)
{
    // At 25 pictures a second the cue points are pictures 10 and 30, so the number must fall from
    // about 30 to about 10 at each jump.
    Film("loop.usm", 60, {{"loopstart", 0.4}, {"loopend", 1.2}});
    const Ref<MoviePlayer> player = Prepare({.MoviesToPlay = {{"loop"}}});
    Await(manager->PlayMovie(player));
    int before = 0;
    int jumps = 0;
    for (int i = 0; i < 600; ++i) {
        loop.Frame();
        const int number = player->GetActiveMovie().Controller->GetMovie().PictureNumber();
        if (number < before) {
            ++jumps;
            EXPECT_NEAR(before, 30, 1);
            EXPECT_NEAR(number, 10, 1);
        }
        before = number;
    }
    // The first jump comes after 1.2 s and the others every 0.8 s, so ten of them take about 8.4 s
    // of movie.
    EXPECT_GE(jumps, 10);
}

TEST_F(MovieService, RefusesWhatItDoesntKnow)
{
    EXPECT_THROW(Prepare({}), std::out_of_range);
    Film("a.usm", 10);
    const Ref<MoviePlayer> player = Prepare({.MoviesToPlay = {{"a"}}});
    Await(manager->PlayNextMovie(player));
    // A list of one has no next movie, which is worth a warning but neither an error nor an
    // exception.
    EXPECT_EQ(warnings, 1);
    Await(manager->StopMovie(player, true));
    loop.Frame();
    EXPECT_FALSE(player);
    EXPECT_EQ(errors, 0);
    // Waiting for a destroyed player, or for none, logs an error and returns 0 at once instead of
    // waiting forever.
    EXPECT_EQ(Await(manager->WaitUntilMovieFinished(player, {})), 0);
    EXPECT_EQ(Await(manager->WaitUntilMovieFinished(nullptr, {})), 0);
    EXPECT_EQ(errors, 2);
}

TEST_F(MovieService, WhoHasLeftMeanwhileGetsNoPlayer)
{
    Film("a.usm", 10);
    engine::CompletionSource<> download;
    // The download stays open until the test completes it, which leaves time to cancel while
    // PrepareMovie is still waiting.
    const Own<MovieManager> slow = engine::New<MovieManager>(
        [&](std::vector<std::string>, CancellationToken) { return download.GetTask(); }, nullptr,
        [] { return 0.4F; });
    engine::CancellationSource screen;
    const auto player = slow->PrepareMovie({.MoviesToPlay = {{"a"}}}, parent, screen.Token(), {64, 48});
    screen.Cancel();
    download.TrySetResult();
    EXPECT_FALSE(player.Result());
    EXPECT_TRUE(parent->Children().empty()) << "it would play on unseen";
}
