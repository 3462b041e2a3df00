/*
 * Plays the guided tutorial over a home screen and checks what it blocks and that its steps come
 * to an end. The fixture logs in, waits for the home scene and puts two buttons on its blank
 * screen; a tap that gets through to one adds its name to taps. The first test starts the tutorial
 * through ITutorialUtil, the second plays states 1 to 33 one by one through the manager.
 */
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "game/title/GuidedTutorialController.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using enum TutorialProgress;
using State = GuidedTutorialState;

namespace {

/// A home screen with two buttons, and what their taps have done.
struct GuidedTest : GameTest
{
    // Members are built before the constructor's body runs, so this is in place when the home
    // scene starts.
    const PlainHome home;
    GuidedTest() : GameTest({.catalogueLength = 10})
    {
        Start("HomeScene");
        LogIn();
        WaitForScene("HomeScene");
        screen = Find("BlankScreen");
        AddButton("GachaButton", {-200, -340});
        AddButton("OtherButton", {200, -340});
    }
    void AddButton(const std::string& name, engine::Vec2 place)
    {
        engine::Node* node = engine::Instantiate("quietButton", screen, {{"text", name}});
        node->SetName(name);
        node->SetAnchoredPosition(place);
        node->Get<MainButton>()->OnClick.Add(engine::Lasting([this, name] { taps += name; }));
    }
    /// Where the windows are.
    void TapTheMiddle()
    {
        auto& input = engine::Input::Get();
        input.PointerDown(0, {800, 450});
        Wait(0.05);
        input.PointerUp(0, {800, 450});
        Wait(0.05);
    }
    ITutorialUtil& Tutorials() { return Service<ITutorialUtil>(); }

    engine::Node* screen = nullptr;
    std::string taps;
};

} // namespace

TEST_F(GuidedTest, OnlyTheHighlightedControlCanBeTouched)
{
    Tutorials().SetTutorialProgress(InitializeTutorialClear);
    // Counts steps, not tutorials: the callback runs once when the curtain has been tapped twice,
    // and again when the highlighted button has been.
    int ends = 0;
    Tutorials().PlayGuildTutorial(GuidedTutorialScene::Home, screen, nullptr,
                                  engine::Lasting([&] { ++ends; }));
    Wait(1);
    EXPECT_FALSE(IsVisible("Speech1")) << "the first home stands free for a moment";
    WaitFor("Speech1", 4);
    Screenshot("explain");
    Tap("UserTapCurtain");
    Wait(0.3);
    Tap("UserTapCurtain");
    Wait(0.5);
    Screenshot("gacha");
    EXPECT_EQ(ends, 1) << "the first step has handed over";
    // Asks what a finger would hit at the other button's place; something must lie over it.
    EXPECT_NE(engine::Input::Get().NodeAt(engine::LocalToScreen(*Find("OtherButton"), {})),
              Find("OtherButton"));
    Tap("RaycastCurtain");
    EXPECT_EQ(taps, "");
    // One tap does both: it reaches the button and ends the step.
    Tap("GachaButton");
    Wait(0.3);
    EXPECT_EQ(taps, "GachaButton");
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(IsVisible("GuidedStep"));
}

TEST_F(GuidedTest, EveryStepCanBePlayedToItsEnd)
{
    Find("GachaButton")->Destroy(); // Steps whose control is missing hold nobody up.
    auto* manager = GuidedTutorialManager::Instance();
    auto* popUps = screen->AddComponent<PopUpContainer>();
    for (int state = 1; state <= 33; ++state) {
        SCOPED_TRACE(state);
        bool hasEnded = false;
        manager->SetIsPlayingGuidedTutorialMode(true);
        manager->PlayTutorial({static_cast<State>(state)}, {.parent = screen, .popUpContainer = popUps},
                              engine::Lasting([&] { hasEnded = true; }));
        ASSERT_TRUE(IsVisible("GuidedStep"));
        // A round answers whatever the step waits for: a tap on the curtain, a tap on a window, or
        // word from a script outside, which is given every time. Forty rounds of 0.15 seconds are
        // at least 6 seconds, after which the step counts as stuck.
        for (int i = 0; i < 40 && !hasEnded; ++i) {
            Wait(0.15);
            if (IsVisible("UserTapCurtain"))
                Tap("UserTapCurtain");
            else if (IsVisible("PopUps/Curtain"))
                TapTheMiddle();
            manager->SetExternalScriptIsCompleted();
        }
        EXPECT_TRUE(hasEnded);
        EXPECT_FALSE(IsVisible("GuidedStep"));
    }
}
