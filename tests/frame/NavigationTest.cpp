/*
 * Drives the scene loader and the history of screens frame by frame, with stub screens that note
 * their steps. A load is mostly started without waiting for it; Frames stops in the middle of the
 * work and Settle lets it finish. Afterwards the tests compare the open scenes with the recorded
 * ones and check that curtains and blockers are back at 0. Static fields of the stubs set how long
 * later screens load or close and at which step they fail, so they must be set before the load
 * they are meant for. The first tests follow single cases, the last ones compare long random
 * sequences with simple rules.
 */
#include "engine/draw/Camera.h"
#include "tests/frame/StubScreens.h"

#include <random>

using namespace k7n;

using NavigationTest = ScreensTest;

TEST_F(NavigationTest, AScreenStartsInOrderUnderItsCurtain)
{
    // The 7 travels with the load and comes out again in "initialize 7", which shows that the
    // screen got its argument before it was initialized.
    const auto load = loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single, StubSceneDataPack{7});
    Settle();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(events, (Names{"curtain up", "initialize 7", "view", "bind", "curtain down"}));
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    EXPECT_EQ(curtains, 0);
    EXPECT_EQ(blockers, 0);
    // A name of blanks is refused with an exception, and no curtain may stay up for a load that
    // never began.
    EXPECT_THROW(loader->LoadSceneAsync("  ", LoadSceneMode::Single).Result(), std::invalid_argument);
    EXPECT_EQ(curtains, 0);
}

TEST_F(NavigationTest, AScreenOnTopReachesTheOneBelow)
{
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    loader->LoadSceneAsync("GachaHomeScene", LoadSceneMode::Additive).Forget();
    Settle();
    // The upper screen's container knows the presenter of the screen below. The 5 therefore
    // arrives in HomeScene, whose view refreshes once.
    auto& parent = scenes->Find("GachaHomeScene")->GetContainer()->Resolve<ParentPresenter>();
    parent.Presenter()->ReceiveData(5);
    EXPECT_EQ(NumberOf("HomeScene"), 5);
    EXPECT_EQ(scenes->Find("HomeScene")->FindComponent<StubView>()->refreshed, 1);
    // Both screens have such a scope; the one on top is found.
    EXPECT_EQ(loader->FindContainer<StubScope>(), scenes->Find("GachaHomeScene")->GetContainer());
}

TEST_F(NavigationTest, AFailingStartShowsOneErrorAndThePlayerGoesOn)
{
    StubModel::failing = "scope";
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    Settle();
    // Reads the count and sets it back to 0, so the next failure is counted from the start.
    EXPECT_EQ(std::exchange(popUps->errors, 0), 1);
    EXPECT_EQ(std::exchange(events, {}), (Names{"curtain up", "curtain down"}));

    StubModel::failing = "initialize";
    const auto load = loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single);
    Settle();
    // The flag is shared by all stub screens and would make the next load fail too.
    StubModel::failing.clear();
    EXPECT_EQ(load.Status(), engine::TaskStatus::Canceled); // Who waited doesn't go on as if it were there.
    EXPECT_EQ(popUps->errors, 1);
    // The failure comes before the view and the bindings, so neither is noted, but the curtain
    // still goes down.
    EXPECT_EQ(events, (Names{"curtain up", "initialize 0", "curtain down"}));
    EXPECT_EQ(blockers, 0);

    // Something that the screen needs is gone, and half of it would stay.
    StubModel::failing = "lost";
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    Settle();
    StubModel::failing.clear();
    // One error is left from the failure above, so 2 means that exactly one was added. The count
    // goes back to 1 for the rounds of the loop, which reckon in the same way.
    EXPECT_EQ(std::exchange(popUps->errors, 1), 2);

    // The same where a start goes on after the bindings.
    for (const char* late : {"late", "late and lost"}) {
        StubModel::failing = late;
        const auto start = loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single);
        Settle();
        StubModel::failing.clear();
        EXPECT_EQ(start.Status(), engine::TaskStatus::Canceled) << late;
        EXPECT_EQ(std::exchange(popUps->errors, 1), 2) << late;
        EXPECT_EQ(blockers, 0) << late;
    }

    // The second load is asked for while the first is about to fail. It must open all the same,
    // with one more error, and the broken scene must leave no trace in the record.
    loader->LoadSceneAsync("BrokenScene", LoadSceneMode::Additive).Forget();
    loader->LoadSceneAsync("NewsScene", LoadSceneMode::Additive).Forget();
    Settle();
    EXPECT_EQ(popUps->errors, 2);
    EXPECT_EQ(blockers, 0);
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "NewsScene"}));
    EXPECT_EQ(Recorded(), (Names{"SplashScene", "HomeScene", "NewsScene"}));

    loader->LoadSceneAsync("BrokenScene", LoadSceneMode::Single).Forget();
    Settle();
    EXPECT_EQ(curtains, 0);
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "NewsScene"); // So that it can be opened once more.
}

TEST_F(NavigationTest, AScreenIsSeenWhenItIsReadyOrNeverWillBe)
{
    auto* main = scenes->Persistent().AddRoot("MainCamera")->AddComponent<engine::Camera>();
    auto* window = scenes->Persistent().AddRoot("Window")->AddComponent<engine::Camera>();
    window->isOverlay = true;
    // Looks the canvas up each time, as a second load replaces the scene and with it the canvas.
    const auto canvas = [this] { return scenes->Find("NewsScene")->FindComponent<engine::Canvas>(); };
    const auto open = [this] { loader->LoadSceneAsync("NewsScene", LoadSceneMode::Additive).Forget(); };
    StubModel::loadingFrames = 20;
    // The second one takes the place of the first.
    for (int i = 0; i < 2; ++i) {
        open();
        // After 10 of 20 loading frames the screen isn't ready, so the main camera mustn't show it
        // yet.
        Frames(10);
        EXPECT_NE(canvas()->ShownBy(), main);
        Settle();
        EXPECT_EQ(canvas()->ShownBy(), main);
    }
    open();
    Frames(10);
    // A window takes the canvas while the screen still loads. Becoming ready must not hand it back
    // to the main camera.
    canvas()->SetCamera(window);
    Settle();
    EXPECT_EQ(canvas()->ShownBy(), window) << "a window has taken it meanwhile";
    // A screen whose start fails must be shown as well; otherwise an invisible one would lie on
    // top of the others.
    for (const char* step : {"scope", "initialize", "lost"}) {
        StubModel::failing = step;
        open();
        Settle();
        EXPECT_EQ(canvas()->ShownBy(), main) << step;
    }
}

TEST_F(NavigationTest, ASceneThatIsNoScreenIsReadyAtOnce)
{
    const auto load = loader->LoadSceneAsync("PlainScene", LoadSceneMode::Single);
    Settle();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(curtains, 0);
}

TEST_F(NavigationTest, ReturnRebuildsTheScreensBelowWithTheirArguments)
{
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single, StubSceneDataPack{1}).Forget();
    loader->LoadSceneAsync("A", LoadSceneMode::Additive, StubSceneDataPack{2}).Forget();
    loader->LoadSceneAsync("B", LoadSceneMode::Additive, StubSceneDataPack{3}).Forget();
    // Takes the place of all three screens. They exist from here on just in the history, with the
    // arguments 1, 2 and 3.
    loader->LoadSceneAsync("PuzzleScene", LoadSceneMode::Single).Forget();
    Settle();
    events.clear();
    HistoryManager::ReturnScene().Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "A", "B"}));
    EXPECT_EQ(NumberOf("B"), 3);
    // One curtain covers the whole rebuilding, from the first event to the last, though three
    // screens start beneath it.
    EXPECT_EQ(std::ranges::count(events, "curtain up"), 1);
    EXPECT_EQ(events.front(), "curtain up");
    EXPECT_EQ(events.back(), "curtain down");
    EXPECT_EQ(HistoryManager::GetSceneDisplayType(), SceneDisplayType::Return);

    // Goes back to a named screen: B, which lay above A, is gone, while A and the screen below it
    // stay.
    HistoryManager::ReturnSceneDirect("A", false, true).Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "A"}));
}

TEST_F(NavigationTest, WhatAScreenKeepsIsFilledOnceAndComesBack)
{
    const auto pack = engine::New<SceneDataPack>();
    // A filler that throws leaves nothing behind, so the next call fills again.
    EXPECT_THROW(pack->Kept<int>([]() -> int { throw std::runtime_error("nothing is saved yet"); }),
                 std::runtime_error);
    // Fills with 3 and raises the kept value itself to 4. The pack made for the return carries the
    // 4 along, so its own filler, which would give 3, isn't used.
    pack->Kept<int>([] { return 3; }) += 1;
    const auto later = pack->ForReturn();
    EXPECT_EQ(later->Kept<int>([] { return 3; }), 4);
}

TEST_F(NavigationTest, TheCurtainWaitsForTheScreenThatComesNotForOneThatLeaves)
{
    StubModel::loadingFrames = 30;
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    Frames(8);
    StubModel::loadingFrames = 0;
    loader->LoadSceneAsync("PuzzleScene", LoadSceneMode::Single).Forget();
    Frames(8);
    ASSERT_EQ(OpenScenes(), Names{"PuzzleScene"});
    // The first home screen needs 30 frames and has had 8 + 8 + 40 = 56 by the check below, while
    // the second has had 40 of its 50. If the end of the first one counted, the curtain would
    // already be down.
    StubModel::loadingFrames = 50;
    const auto back = HistoryManager::ReturnScene();
    Frames(40); // The first home screen has given up by now, the second still loads.
    EXPECT_FALSE(back.IsDone());
    EXPECT_EQ(curtains, 1);
    Settle();
    EXPECT_TRUE(back.IsDone());
    EXPECT_EQ(curtains, 0);
}

TEST_F(NavigationTest, MaintenanceKeepsThePlayerWhereHeIs)
{
    loader->LoadSceneAsync("GachaHomeScene", LoadSceneMode::Single).Forget();
    loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
    Settle();
    // Closes the function that GachaHomeScene belongs to; -1 closes none. The refused return must
    // not use up the history, as the second attempt has to find the same screen.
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

TEST_F(NavigationTest, AScreenClosesItselfOnceWhateverElseHappens)
{
    const auto open = [this](const char* scene, LoadSceneMode mode) {
        loader->LoadSceneAsync(scene, mode).Forget();
    };
    int followed = 0;
    const auto count = engine::Lasting([&followed] { ++followed; });
    // Closing takes 10 frames, so the further taps and the other load fall into the middle of it.
    StubView::closingFrames = 10;
    open("HomeScene", LoadSceneMode::Single);
    open("MissionScene", LoadSceneMode::Additive);
    open("NewsScene", LoadSceneMode::Additive);
    Settle();
    events.clear();

    // Three hasty taps, and another screen that comes meanwhile.
    StubModel& news = ModelOf("NewsScene");
    // The first call does the closing and answers true. The last finds the screen already leaving
    // and answers false, and the follow-up runs once for all three.
    const std::array taps{news.LeaveScreen(count), news.LeaveScreen(count), news.LeaveScreen(count)};
    Frames(5);
    open("ProfileScene", LoadSceneMode::Additive);
    Settle();
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "MissionScene", "ProfileScene"}));
    EXPECT_EQ(Recorded(), (Names{"SplashScene", "HomeScene", "MissionScene", "ProfileScene"}));
    EXPECT_EQ(std::ranges::count(events, "closing"), 1);
    EXPECT_EQ(std::exchange(followed, 0), 1);
    EXPECT_TRUE(taps[0].Result());
    EXPECT_FALSE(taps[2].Result());

    // Whoever asked is gone, or somebody else has closed the screen.
    auto caller = engine::New<SceneDataPack>();
    // The follow-up is bound to the caller, who is gone before the closing ends. The screen still
    // closes and the answer is true, but the follow-up is dropped.
    const Task<bool> asked = ModelOf("ProfileScene").LeaveScreen(Bind(caller.Get(), [&] { ++followed; }));
    // This closing is overtaken by the removal below. It answers false and doesn't run its
    // follow-up, as it wasn't the one that closed the screen.
    const Task<bool> late = ModelOf("MissionScene").LeaveScreen(count);
    caller = nullptr;
    HistoryManager::RemoveAdditiveScene("MissionScene", true).Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    EXPECT_TRUE(asked.Result());
    EXPECT_FALSE(late.Result());
    EXPECT_EQ(followed, 0);

    // A single screen gives way with all that lies on it.
    open("PuzzleScene", LoadSceneMode::Single);
    open("NewsScene", LoadSceneMode::Additive);
    Settle();
    ModelOf("PuzzleScene").LeaveScreen(count).Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    EXPECT_EQ(followed, 1);
    EXPECT_EQ(curtains, 0);
}

TEST_F(NavigationTest, WhoCantGoBackYetStillHasHisWindow)
{
    loader->LoadSceneAsync("GachaHomeScene", LoadSceneMode::Single).Forget();
    loader->LoadSceneAsync("NewsScene", LoadSceneMode::Additive).Forget();
    Settle();
    events.clear();
    // The screen below is under maintenance, so the window on top must not even begin to close: no
    // event is noted. Once the maintenance is over, the same call works.
    popUps->maintained = 2;
    ModelOf("NewsScene").LeaveScreen().Forget();
    Settle();
    EXPECT_EQ(events, Names{});
    popUps->maintained = -1;
    ModelOf("NewsScene").LeaveScreen().Forget();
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
    // Never becomes empty, as Return keeps the last root; the calls to back() rely on that.
    std::vector<Root> roots{{"SplashScene", {}}};

    void OpenSingle(const std::string& name)
    {
        // Opening the root that is already there replaces it, so one return leads past it. With
        // screens on top, it is recorded a second time, because a return has to bring those
        // screens back.
        if (roots.back().onTop.empty() && roots.back().name == name)
            roots.pop_back();
        roots.push_back({name, {}});
    }
    void OpenOnTop(const std::string& name)
    {
        // A screen lies on top at most once. With News and Mission open, opening News again gives
        // Mission, News.
        std::erase(roots.back().onTop, name);
        roots.back().onTop.push_back(name);
    }
    // Takes away the topmost screen first and the root just when nothing lies on it.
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
    // The seed is fixed, so a failing step fails again in the next run.
    std::mt19937 random(20261222);
    const auto pick = [&random](int count) {
        return static_cast<int>(random() % static_cast<unsigned>(count));
    };
    const std::array singles{"HomeScene", "PuzzleScene", "SpinScene", "StoryScene"};
    const std::array tops{"GachaHomeScene", "NewsScene", "MissionScene", "ProfileScene"};
    StackModel model;
    for (int step = 0; step < 300; ++step) {
        // Of ten numbers two open a single screen, four open one on top and four go back.
        const int what = pick(10);
        if (what < 2) {
            const std::string name = singles[static_cast<std::size_t>(pick(4))];
            model.OpenSingle(name);
            loader->LoadSceneAsync(name, LoadSceneMode::Single).Forget();
        } else if (what < 6) {
            const std::string name = tops[static_cast<std::size_t>(pick(4))];
            model.OpenOnTop(name);
            loader->LoadSceneAsync(name, LoadSceneMode::Additive).Forget();
            // One time in three the loop goes on without letting the load finish, and the checks
            // wait until a later step has settled.
            if (pick(3) == 0)
                continue; // The next one comes in the same frame.
        } else {
            // A load may still be under way from the step before. It has to finish first, as the
            // model knows just the order of finished steps.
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

/// As a call's error leads there, whose screen goes on with its own plans.
TEST_F(NavigationTest, NothingLeadsAwayFromTheTitleThatWasPlannedBefore)
{
    // The ways in which a screen could still lead elsewhere: one more on top, another single one,
    // one step back and a jump back by name.
    const std::function<Task<>()> plans[]{
        [this] { return loader->LoadSceneAsync("NewsScene", LoadSceneMode::Additive); },
        [this] { return loader->LoadSceneAsync("PuzzleScene", LoadSceneMode::Single); },
        [] { return HistoryManager::ReturnScene(); },
        [] { return HistoryManager::ReturnSceneDirect("HomeScene", false, true); },
    };
    for (const auto& plan : plans) {
        // Lets the plan come 0 to 4 frames after the title was asked for, to meet different stages
        // of its loading.
        for (int frames = 0; frames < 5; ++frames) {
            loader->LoadSceneAsync("HomeScene", LoadSceneMode::Single).Forget();
            loader->LoadSceneAsync("SpinScene", LoadSceneMode::Single).Forget();
            Settle();
            const Ref<engine::Scene> planning = scenes->Find("SpinScene");
            loader->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
            Frames(frames);
            // Once the planning screen itself is gone, it can't ask for anything any more, and
            // later frames add nothing.
            if (!planning)
                break;
            const Task<> late = plan();
            Settle();
            EXPECT_EQ(OpenScenes(), Names{"TitleScene"}) << frames;
            // A plan that is dropped must still come to an end, or whoever waits for it would wait
            // forever.
            EXPECT_TRUE(late.IsDone());
            EXPECT_EQ(curtains, 0);
        }
    }
}

/// Nobody waits for anybody here, and much fails. Wherever that ends, the player can go on.
TEST_F(NavigationTest, HastyPlayersLeaveNothingHalfOpen)
{
    using H = HistoryManager;
    const std::array singles{"HomeScene", "PuzzleScene", "SpinScene", "TitleScene"};
    const std::array tops{"GachaHomeScene", "NewsScene", "MissionScene", "PlainScene", "BrokenScene"};
    for (unsigned seed = 1; seed <= 1000; ++seed) {
        std::mt19937 random(seed);
        const auto pick = [&random](std::size_t count) { return random() % count; };
        const auto single = [&] { return std::string(singles[pick(singles.size())]); };
        const auto top = [&] { return std::string(tops[pick(tops.size())]); };
        const auto openSingle = [&] { return loader->LoadSceneAsync(single(), LoadSceneMode::Single); };
        const auto openTop = [&] { return loader->LoadSceneAsync(top(), LoadSceneMode::Additive); };
        // One of the 13 is drawn per step; those that are listed more than once come up more
        // often, such as opening on top with 3 of 13.
        const std::function<Task<>()> actions[]{
            openTop,
            openTop,
            openTop,
            openSingle,
            [&] {
                return loader->LoadMultiSceneAsync({openSingle, openTop});
            },
            [&] {
                H::CancelSceneLoad(); // As a pop-up does that leads away.
                return openSingle();
            },
            [&] { return H::ReturnScene(); },
            [&] { return H::ReturnScene(); },
            [&] { return H::ReturnScene(true); },
            [&] { return H::ReturnSceneDirect(pick(2) == 0 ? single() : top(), pick(2) == 0, true); },
            [&] { return H::RemoveAdditiveScene(top(), true); },
            [&] { return H::RemoveAllAdditiveScene(); },
            [&] {
                const auto& screens = H::Entries();
                // Leaves any recorded screen, not just the front one. The record must hold at
                // least one entry, as pick divides by its size.
                return engine::WithoutResult(
                    H::Leave(screens[pick(screens.size())].pack, H::RefreshFrontScreen));
            },
        };
        std::vector<Task<>> tasks;
        for (int step = 0; step < 12; ++step) {
            // Screens load for 0 to 11 frames, but the next action follows after 0 to 7, so
            // actions often overlap. One in eight steps has starts fail, and one in eight has a
            // maintenance.
            StubModel::loadingFrames = static_cast<int>(pick(12));
            StubModel::failing = pick(8) == 0 ? "initialize" : "";
            popUps->maintained = pick(8) == 0 ? 2 : -1;
            tasks.push_back(actions[pick(std::size(actions))]());
            Frames(static_cast<int>(pick(8)));
        }
        StubModel::failing.clear();
        Settle();
        Settle();
        SCOPED_TRACE("seed " + std::to_string(seed));
        // However a task ended, by success, failure or being overtaken, it must have ended.
        ASSERT_TRUE(std::ranges::all_of(tasks, [](const Task<>& task) { return task.IsDone(); }));
        Names known = H::GetCurrentAdditiveSceneNameList();
        known.push_back(H::GetActualSingleSceneName());
        // The history lists the topmost screen first and the single one was added last. Turned
        // round, the list runs from the bottom to the top like the open scenes, and its last name
        // is the front screen.
        std::ranges::reverse(known);
        ASSERT_EQ(OpenScenes(), known);
        ASSERT_EQ(H::GetLastLoadedSceneName(), known.back());
        ASSERT_TRUE(H::IsSceneLoadEnd());
        ASSERT_EQ(curtains, 0);
        ASSERT_EQ(blockers, 0);
    }
}
