#include "client/frame/SceneLoader.h"
#include "tests/harness/AppTest.h"

using namespace k7n;

namespace {

class FakeScenes final : public ISceneLoader
{
public:
    std::vector<std::string> opened;
    using ISceneLoader::FindContainer;
    using ISceneLoader::LoadSceneAsync;
    void Initialize(Action, Action, Curtain, Curtain) override {}
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode, Own<SceneDataPack>, bool, std::string) override
    {
        opened.push_back(std::move(scene));
        return {};
    }
    Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>>) override { return {}; }
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>&) override { return nullptr; }
};

class OpeningMovieTest : public AppTest
{
protected:
    OpeningMovieTest()
    {
        const auto makeScope = [this] {
            auto scope = engine::New<Container>();
            scope->RegisterInstance<FakeScenes, ISceneLoader>(scenes.Get());
            return scope;
        };
        const auto opened = app.Scenes().LoadAsync("MovieScene", LoadSceneMode::Single, makeScope);
        WaitUntil("the scene", [&] { return opened.IsDone(); });
    }
    Own<FakeScenes> scenes = engine::New<FakeScenes>();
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
    Tap("EndButton");
    EXPECT_EQ(scenes->opened, std::vector<std::string>{"TitleScene"});
    Wait(10);
    EXPECT_EQ(scenes->opened.size(), 1U);
}

} // namespace
