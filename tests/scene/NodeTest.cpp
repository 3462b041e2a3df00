/*
 * Tests the scene tree: the order of component hooks, destruction from inside hooks, failing
 * hooks, rectangles, scene loading and, at the end, colour parsing. Recorder writes each hook it
 * receives into a shared list, while Actor runs whatever function a test gives it. Tests change
 * the tree, run loop.Frame() where a hook or task needs a frame, and compare the list taken with
 * Take().
 */
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Lies outside the components so that the notes of OnDisable and OnDestroy can be read after their
// component is gone.
std::vector<std::string> calls;

class Recorder : public Component, public IUpdate
{
    COMPONENT(Recorder, Component, speed)

public:
    float speed = 1;
    void Note(const char* what) { calls.push_back(GetNode().Name() + "." + what); }
    void Awake() override { Note("Awake"); }
    void OnEnable() override { Note("OnEnable"); }
    void Start() override { Note("Start"); }
    void Update() override { Note("Update"); }
    void OnDisable() override { Note("OnDisable"); }
    void OnDestroy() override { Note("OnDestroy"); }
    void OnRectChanged() override { Note("OnRectChanged"); }
};
REGISTER_COMPONENT(Recorder)

/// Does whatever a test wants when it is told of something.
class Actor : public Component, public IUpdate
{
    COMPONENT(Actor)

public:
    // The defaults do nothing but are not empty: calling an empty std::function would throw from
    // the hook.
    std::function<void()> onAwake = [] {};
    std::function<void()> onUpdate = [] {};
    std::function<void()> onPause = [] {};
    std::function<void()> onDestroy = [] {};
    // Touches its node only after a frame, which leaves a test time to destroy the node while the
    // task waits.
    Task<> RenameLater()
    {
        co_await NextFrame();
        GetNode().SetName("Renamed");
    }
    void Awake() override { onAwake(); }
    void Update() override { onUpdate(); }
    void OnAppPause(bool) override { onPause(); }
    void OnDestroy() override { onDestroy(); }
};
REGISTER_COMPONENT(Actor, Component)

struct SceneTest : testing::Test
{
    Loop loop;
    // Declared after the loop and so destroyed before it: scenes end while the loop still exists.
    Own<SceneManager> scenes = New<SceneManager>();
    // Hooks that ran while an earlier fixture was torn down may have left notes behind.
    SceneTest() { calls.clear(); }
    // Empties the list as it returns it, so each check sees only what came since the last one.
    std::vector<std::string> Take() { return std::exchange(calls, {}); }
    using Calls = std::vector<std::string>;
};

} // namespace

TEST_F(SceneTest, HooksRunInOrderAndFollowActivity)
{
    Node* parent = scenes->Persistent().AddRoot("P");
    parent->SetActive(false);
    Node* child = parent->AddChild("C");
    child->AddComponent<Recorder>();
    // Under an inactive parent even Awake waits. It comes with the first activation, and Start
    // with the frame after that.
    EXPECT_EQ(Take(), Calls{});
    parent->SetActive(true);
    EXPECT_EQ(Take(), (Calls{"C.Awake", "C.OnEnable"}));
    loop.Frame();
    EXPECT_EQ(Take(), (Calls{"C.Start", "C.Update"}));
    parent->SetActive(false);
    // A whole frame passes while the parent is off. No Update may show up in the next check, and
    // Awake must not run a second time.
    loop.Frame();
    parent->SetActive(true);
    EXPECT_EQ(Take(), (Calls{"C.OnDisable", "C.OnEnable"}));
    const Ref<Node> ref = child;
    parent->Destroy();
    EXPECT_EQ(Take(), (Calls{"C.OnDisable", "C.OnDestroy"}));
    // The reference is empty straight after Destroy, without waiting for a frame.
    EXPECT_FALSE(ref);
    loop.Frame();
    EXPECT_EQ(Take(), Calls{});
}

TEST_F(SceneTest, AComponentCanLeaveItsNode)
{
    Node* node = scenes->Persistent().AddRoot("N");
    auto* recorder = node->AddComponent<Recorder>();
    loop.Frame();
    // Drops the notes from waking up and from the first frame.
    Take();
    recorder->Destroy();
    loop.Frame();
    // A recorder still attached would note OnRectChanged here.
    node->SetSize({1, 2});
    EXPECT_EQ(Take(), (Calls{"N.OnDisable", "N.OnDestroy"}));
    EXPECT_EQ(node->Get<Recorder>(), nullptr);
}

TEST_F(SceneTest, ATaskThatOutlivesItsNodeEndsQuietly)
{
    Node* node = scenes->Persistent().AddRoot("N");
    const auto task = node->AddComponent<Actor>()->RenameLater();
    const int errors = LoggedErrorCount();
    node->Destroy();
    loop.Frame();
    // When the frame comes, the task is canceled instead of reaching SetName on a dead node, and
    // that does not count as an error.
    EXPECT_EQ(task.Status(), TaskStatus::Canceled);
    EXPECT_EQ(LoggedErrorCount(), errors);
}

TEST_F(SceneTest, HooksMayEndTheirOwnNodeAndThoseAround)
{
    const auto add = [&](Node* parent) { return parent->AddChild("Child")->AddComponent<Actor>(); };
    Node* root = scenes->Persistent().AddRoot("Root");
    const Ref<Node> updated = root->AddChild("Updated");
    auto* inUpdate = add(updated);
    // The function being run is itself stored in the component. The component must therefore
    // outlive the hook, although its node is destroyed in the middle of it.
    inUpdate->onUpdate = [&] {
        updated->Destroy();
        inUpdate->SetEnabled(false); // Its memory is still there.
    };
    loop.Frame();
    EXPECT_FALSE(updated);

    const Ref<Node> paused = root->AddChild("Paused");
    // The first of two actors destroys the node while the second has yet to be told of the pause,
    // so the walk over them must bear losing what is ahead of it.
    add(paused)->onPause = [&] { paused->Destroy(); };
    add(paused);
    scenes->NotifyAppPause(true);
    EXPECT_FALSE(paused);

    // A part that takes everything with it when it goes.
    const Ref<Node> ended = root->AddChild("Ended");
    auto* last = add(ended);
    // Destroying the child calls back into destroying its parent, which again holds the child that
    // is just going. This nesting has to end, and with nothing left under the root.
    last->onDestroy = [&] { ended->Destroy(); };
    last->GetNode().Destroy();
    EXPECT_FALSE(ended);
    EXPECT_TRUE(root->Children().empty());
}

TEST_F(SceneTest, WhatFailsToWakeStaysOff)
{
    Node* node = scenes->Persistent().AddRoot("N");
    node->SetActive(false);
    auto* broken = node->AddComponent<Actor>();
    // Throws only once the node is activated below. The actor is then switched off and gets no
    // Update, while the recorder beside it goes through all its hooks.
    broken->onAwake = [] { throw std::runtime_error("on purpose"); };
    broken->onUpdate = [] { FAIL() << "it is half made"; };
    node->AddComponent<Recorder>();
    node->SetActive(true);
    loop.Frame();
    EXPECT_FALSE(broken->IsEnabled());
    EXPECT_EQ(Take(), (Calls{"N.Awake", "N.OnEnable", "N.Start", "N.Update"}));
}

TEST_F(SceneTest, AFailureAtTheEndStopsNobodyElse)
{
    Node* root = scenes->Persistent().AddRoot("Root");
    // Added before the recorder, so that its exception comes up while another component still
    // waits for its own OnDestroy.
    root->AddComponent<Actor>()->onDestroy = [] { throw std::runtime_error("on purpose"); };
    root->AddComponent<Recorder>();
    Take();
    const int errors = LoggedErrorCount();
    root->Destroy();
    EXPECT_EQ(Take(), (Calls{"Root.OnDisable", "Root.OnDestroy"}));
    // The exception does not leave Destroy; it ends as exactly one logged error.
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
}

TEST_F(SceneTest, RectanglesFollowAnchorsPivotsAndParents)
{
    Node* screen = scenes->Persistent().AddRoot("Screen");
    screen->SetSize({1600, 900});
    Node* bar = screen->AddChild("Bar");
    bar->SetAnchors({0, 1}, {1, 1});
    bar->SetPivot({0.5F, 1});
    bar->SetSizeDelta({-40, 80});
    // The size delta is added to the span of the anchors: 1600 - 40 wide and 0 + 80 high. The
    // pivot is at the top middle, so the position is the middle of the screen's upper edge, y =
    // 450.
    EXPECT_EQ(bar->Size(), (Vec2{1560, 80}));
    EXPECT_EQ(bar->WorldPosition(), (Vec2{0, 450}));
    Node* button = bar->AddChild("Button");
    button->SetAnchors({1, 0.5F}, {1, 0.5F});
    button->SetAnchoredPosition({-50, 0});
    // The bar reaches from x = -780 to 780 and from y = 370 to 450. Its right middle is (780,
    // 410), and 50 to the left of that is 730.
    EXPECT_EQ(button->WorldPosition(), (Vec2{730, 410}));
    screen->SetScale(0.5F);
    EXPECT_EQ(button->WorldPosition(), (Vec2{365, 205}));
    EXPECT_EQ(button->ToLocal({365, 205}), Vec2{});

    bar->AddComponent<Recorder>();
    Take();
    screen->SetSize({1800, 900});
    // The recorder's node was not touched itself: its anchors stretch it with the parent.
    EXPECT_EQ(Take(), Calls{"Bar.OnRectChanged"});

    button->SetParent(nullptr, true);
    // The wider screen moved the button to (900 - 20 - 50) / 2 = 415. Leaving the parent keeps
    // that place, and the scale inherited from the screen becomes the button's own.
    EXPECT_EQ(button->WorldPosition(), (Vec2{415, 205}));
    EXPECT_EQ(button->Scale(), (Vec2{0.5F, 0.5F}));
}

TEST_F(SceneTest, ATurnedCardGetsNarrow)
{
    Node* card = scenes->Persistent().AddRoot("Card");
    card->SetAngles(0, 60, 0);
    // Turning by 60 degrees about the vertical axis leaves cos 60 = 0.5 of the width, so 10
    // becomes 5 and the height stays.
    EXPECT_NEAR(card->ToWorld({10, 4}).x, 5, 1e-4);
    EXPECT_NEAR(card->ToWorld({10, 4}).y, 4, 1e-4);
    card->SetAngles(180, 0, 0);
    EXPECT_NEAR(card->ToWorld({10, 4}).y, -4, 1e-4);
}

TEST_F(SceneTest, LoadsRunOneAfterAnotherAndASingleOneUnloadsFirst)
{
    std::vector<std::string> events;
    scenes->SetBuilder([&](Scene& scene) {
        if (scene.Name() == "Broken")
            throw std::runtime_error("Broken.xml:3: no such component");
        scene.AddRoot("Root")->AddComponent<Recorder>();
    });
    scenes->sceneLoaded.Add(
        engine::Lasting([&](Scene* scene, LoadSceneMode) { events.push_back("+" + scene->Name()); }));
    scenes->sceneUnloaded.Add(engine::Lasting([&](Scene* scene) { events.push_back("-" + scene->Name()); }));
    const auto a = scenes->LoadAsync("A");
    const auto b = scenes->LoadAsync("B");
    const auto broken = scenes->LoadAsync("Broken");
    const auto c = scenes->LoadAsync("C", LoadSceneMode::Single);
    for (int i = 0; i < 10; ++i)
        loop.Frame();
    // The single load first removes what is there, the newest first. The broken scene sends no
    // event and does not hold up the load behind it.
    EXPECT_EQ(events, (Calls{"+A", "+B", "-B", "-A", "+C"}));
    EXPECT_THROW(broken.Result(), std::runtime_error);
    EXPECT_EQ(scenes->Active(), c.Result());
    EXPECT_EQ(scenes->Find("A"), nullptr);
    // The listener writes to a local list that dies before the fixture's scenes do, so an unload
    // during teardown must not reach it.
    scenes->sceneUnloaded.Clear();
}

TEST(Color, ReadsWebForms)
{
    Color color;
    EXPECT_TRUE(Color::TryParse("#33FFCCaa", color));
    EXPECT_EQ(color, Color::FromRgb(0x33FFCC, 0xAA / 255.0F));
    EXPECT_TRUE(Color::TryParse("#f80", color));
    // In the short form each digit counts twice: f80 is FF8800.
    EXPECT_EQ(color, Color::FromRgb(0xFF8800));
    for (const char* bad : {"", "#", "#12", "#12345", "#gggggg", "nocolour"})
        EXPECT_FALSE(Color::TryParse(bad, color)) << bad;
}
