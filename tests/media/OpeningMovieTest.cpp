/*
 * Opens the movie scene with a recorder in place of the scene loader, so the move to the title is
 * noted instead of carried out. The tests check that it is asked for once, whether the movie ends
 * or is skipped.
 */
#include "tests/harness/AppTest.h"
#include "tests/harness/SceneRecorder.h"

using namespace k7n;

namespace {

class OpeningMovieTest : public AppTest
{
protected:
    OpeningMovieTest()
    {
        const auto makeScope = [this] {
            auto scope = engine::New<Container>();
            scope->RegisterInstance<SceneRecorder, ISceneLoader>(scenes.Get());
            return scope;
        };
        const auto opened = app.Scenes().LoadAsync("MovieScene", LoadSceneMode::Single, makeScope);
        WaitUntil("the scene", [&] { return opened.IsDone(); });
    }
    Own<SceneRecorder> scenes = engine::New<SceneRecorder>();
};

TEST_F(OpeningMovieTest, LeadsToTheTitleOnce)
{
    Wait(5);
    Screenshot("opening");
    EXPECT_TRUE(scenes->opened.empty());
    Wait(5);
    EXPECT_EQ(scenes->opened, std::vector<std::string>{"TitleScene"});
}

TEST_F(OpeningMovieTest, CanBeSkippedAtAnyTime)
{
    Tap("EndButton");
    // The second tap must not open the title again, and neither must the movie's own end during
    // the ten seconds below.
    Tap("EndButton");
    EXPECT_EQ(scenes->opened, std::vector<std::string>{"TitleScene"});
    Wait(10);
    EXPECT_EQ(scenes->opened.size(), 1U);
}

} // namespace
