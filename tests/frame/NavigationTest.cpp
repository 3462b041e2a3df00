#include "client/frame/ErrorPopUps.h"
#include "client/frame/SceneLoader.h"
#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <random>

using namespace k7n;

namespace {

/// What happened, in order: "HomeScene.Model.Initialize", "curtain up", ...
std::vector<std::string> events;

struct StubSceneDataPack
{
    int number = 0;
};

class StubModel : public Model
{
public:
    std::string scene;
    int number = 0;
    static inline std::string failing; ///< The scene whose model throws.
    void Initialize() override
    {
        number = sceneDataPack->GetData<StubSceneDataPack>().number;
        events.push_back("initialize " + std::to_string(number));
        if (failing == "initialize")
            throw std::runtime_error("expected in this test");
    }
    void ReceiveData(const std::any& data) override { number = std::any_cast<int>(data); }
};

class StubView : public View
{
    COMPONENT(StubView)

public:
    int refreshed = 0;
    void Initialize() override { events.push_back("view"); }
    void Refresh() override { ++refreshed; }
};
REGISTER_COMPONENT(StubView, View)

class StubPresenter : public Presenter<StubView, StubModel>
{
public:
    explicit StubPresenter(Container& scope) : Presenter(scope) {}
    void BindToModel() override { events.push_back("bind"); }
    void BindToView() override {}
};

class StubScope : public MVPLifetimeScope<StubPresenter, StubModel, StubView>
{
    COMPONENT(StubScope)

public:
    void SetView(StubView* value) { view = value; }
};
REGISTER_COMPONENT(StubScope, MVPLifetimeScope)

class StubPopUps : public IErrorPopUps
{
public:
    int errors = 0;
    int maintained = -1;
    Task<bool> ShowError(std::exception_ptr) override
    {
        ++errors;
        co_return false;
    }
    Task<> CheckIsMaintenance(ApiFunctionCode function) override
    {
        if (static_cast<int>(function) == maintained)
            throw engine::OperationCanceled();
        co_return;
    }
};

struct NavigationTest : testing::Test
{
    engine::Loop loop;
    Own<Container> root = engine::New<Container>();
    Own<engine::SceneManager> scenes = engine::New<engine::SceneManager>();
    SceneLoader* loader = nullptr;
    StubPopUps* popUps = nullptr;
    int curtains = 0;
    int blockers = 0;

    NavigationTest()
    {
        StubModel::failing.clear();
        root->Register<PausableUtil, IPausableUtil>(engine::Lifetime::Single);
        root->Register<SceneLoader, ISceneLoader, SceneLoader>(engine::Lifetime::Single);
        root->Register<StubPopUps, IErrorPopUps, StubPopUps>(engine::Lifetime::Single);
        popUps = &root->Resolve<StubPopUps>();
        scenes->SetRootContainer(root.Get());
        scenes->SetBuilder([](engine::Scene& scene) {
            if (scene.Name() == "BrokenScene")
                throw std::runtime_error("expected in this test");
            auto* node = scene.AddRoot("Root");
            auto* scope = node->AddComponent<StubScope>();
            scope->SetView(node->AddComponent<StubView>());
        });
        loader = &root->Resolve<SceneLoader>();
        const auto first = scenes->LoadAsync("SplashScene", LoadSceneMode::Single, [this] {
            auto container = engine::New<Container>(root.Get());
            return container;
        });
        loop.Frame();
        loader->Initialize([this](const auto&) { ++blockers; }, [this](const auto&) { --blockers; },
                           [this]() -> Task<> { return Curtain(1); },
                           [this]() -> Task<> { return Curtain(-1); });
        Settle();
        events.clear();
    }
    ~NavigationTest() override { scenes->Clear(); }

    Task<> Curtain(int change)
    {
        curtains += change;
        events.push_back(change > 0 ? "curtain up" : "curtain down");
        return engine::DelayFrames(2);
    }
    void Settle()
    {
        for (int i = 0; i < 60; ++i)
            loop.Frame();
    }
    std::vector<std::string> OpenScenes() const
    {
        std::vector<std::string> names;
        for (const auto& scene : scenes->Scenes())
            names.push_back(scene->Name());
        return names;
    }
    static std::vector<std::string> Recorded()
    {
        std::vector<std::string> names;
        for (const auto& entry : HistoryManager::Entries())
            names.push_back(entry.sceneName);
        return names;
    }
    int NumberOf(std::string_view name) const
    {
        return scenes->Find(name)->GetContainer()->Resolve<StubModel>().number;
    }
    using Names = std::vector<std::string>;
};

} // namespace

TEST_F(NavigationTest, AScreenStartsInOrderUnderItsCurtain)
{
    const auto load = loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single, StubSceneDataPack{7});
    Settle();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(events, (Names{"curtain up", "initialize 7", "view", "bind", "curtain down"}));
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    EXPECT_EQ(curtains, 0);
    EXPECT_EQ(blockers, 0);
    EXPECT_THROW(loader->LoadSceneAsync("  ", LoadSceneMode::Single).Result(), std::invalid_argument);
    EXPECT_EQ(curtains, 0);
}

TEST_F(NavigationTest, AScreenOnTopReachesTheOneBelow)
{
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    loader->LoadSceneAsync("GachaHomeScene", LoadSceneMode::Additive).Forget();
    Settle();
    auto& parent = scenes->Find("GachaHomeScene")->GetContainer()->Resolve<ParentPresenter>();
    parent.Presenter()->ReceiveData(5);
    EXPECT_EQ(NumberOf("HomeScene"), 5);
    EXPECT_EQ(scenes->Find("HomeScene")->FindComponent<StubView>()->refreshed, 1);
    EXPECT_EQ(loader->FindContainer<StubScope>(), scenes->Find("GachaHomeScene")->GetContainer());
}

TEST_F(NavigationTest, AFailingStartShowsOneErrorAndThePlayerGoesOn)
{
    StubModel::failing = "initialize";
    const auto load = loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single);
    Settle();
    StubModel::failing.clear();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(popUps->errors, 1);
    EXPECT_EQ(events, (Names{"curtain up", "initialize 0", "curtain down"}));
    EXPECT_EQ(blockers, 0);

    loader->LoadSceneAsync("BrokenScene", LoadSceneMode::Additive).Forget();
    loader->LoadSceneAsync("NewsScene", LoadSceneMode::Additive).Forget();
    Settle();
    EXPECT_EQ(popUps->errors, 2);
    EXPECT_EQ(blockers, 0);
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "NewsScene"}));
    EXPECT_EQ(Recorded(), (Names{"SplashScene", "HomeScene", "NewsScene"}));
}

TEST_F(NavigationTest, ReturnRebuildsTheScreensBelowWithTheirArguments)
{
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single, StubSceneDataPack{1}).Forget();
    loader->LoadSceneAsync("A", LoadSceneMode::Additive, StubSceneDataPack{2}).Forget();
    loader->LoadSceneAsync("B", LoadSceneMode::Additive, StubSceneDataPack{3}).Forget();
    loader->LoadSceneAsync("PuzzleScene", LoadSceneMode::Single).Forget();
    Settle();
    events.clear();
    HistoryManager::ReturnScene().Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "A", "B"}));
    EXPECT_EQ(NumberOf("B"), 3);
    EXPECT_EQ(std::ranges::count(events, "curtain up"), 1);
    EXPECT_EQ(events.front(), "curtain up");
    EXPECT_EQ(events.back(), "curtain down");
    EXPECT_EQ(HistoryManager::GetSceneDisplayType(), SceneDisplayType::Return);

    HistoryManager::ReturnSceneDirect("A", false, true).Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "A"}));
}

TEST_F(NavigationTest, MaintenanceKeepsThePlayerWhereHeIs)
{
    loader->LoadSceneAsync("GachaHomeScene", LoadSceneMode::Single).Forget();
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    Settle();
    popUps->maintained = 2;
    const auto back = HistoryManager::ReturnScene();
    Settle();
    EXPECT_EQ(back.Status(), engine::TaskStatus::Canceled);
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    popUps->maintained = -1;
    HistoryManager::ReturnScene().Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), Names{"GachaHomeScene"});
}

namespace {

/// The simplest thing that says where the player is: a list of roots, each with the screens on top of it.
struct StackModel
{
    struct Root
    {
        std::string name;
        std::vector<std::string> onTop;
    };
    std::vector<Root> roots{{"SplashScene", {}}};

    void OpenSingle(const std::string& name)
    {
        if (roots.back().onTop.empty() && roots.back().name == name)
            roots.pop_back();
        roots.push_back({name, {}});
    }
    void OpenOnTop(const std::string& name)
    {
        std::erase(roots.back().onTop, name);
        roots.back().onTop.push_back(name);
    }
    void Return()
    {
        if (!roots.back().onTop.empty())
            roots.back().onTop.pop_back();
        else if (roots.size() > 1)
            roots.pop_back();
    }
    std::vector<std::string> Visible() const
    {
        std::vector<std::string> names{roots.back().name};
        names.insert(names.end(), roots.back().onTop.begin(), roots.back().onTop.end());
        return names;
    }
};

} // namespace

TEST_F(NavigationTest, ARandomWalkEndsWhereTheSimpleModelSays)
{
    std::mt19937 random(20261222);
    const auto pick = [&random](int count) {
        return static_cast<int>(random() % static_cast<unsigned>(count));
    };
    const std::array singles{"HomeScene", "PuzzleScene", "SpinScene", "StoryScene"};
    const std::array tops{"GachaHomeScene", "NewsScene", "MissionScene", "ProfileScene"};
    StackModel model;
    for (int step = 0; step < 300; ++step) {
        const int what = pick(10);
        if (what < 2) {
            const std::string name = singles[static_cast<std::size_t>(pick(4))];
            model.OpenSingle(name);
            loader->LoadSceneAsync(name, LoadSceneMode::Single).Forget();
        } else if (what < 6) {
            const std::string name = tops[static_cast<std::size_t>(pick(4))];
            model.OpenOnTop(name);
            loader->LoadSceneAsync(name, LoadSceneMode::Additive).Forget();
            if (pick(3) == 0)
                continue; // The next one comes in the same frame.
        } else {
            Settle();
            model.Return();
            HistoryManager::ReturnScene().Forget();
        }
        Settle();
        ASSERT_EQ(OpenScenes(), model.Visible()) << "step " << step;
        ASSERT_EQ(HistoryManager::GetLastLoadedSceneName(), model.Visible().back());
        ASSERT_TRUE(HistoryManager::IsSceneLoadEnd());
        ASSERT_EQ(curtains, 0);
        ASSERT_EQ(blockers, 0);
    }
}
