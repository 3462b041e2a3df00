/*
 * Works buttons, toggles and sliders with a simulated finger. The fixture puts them on an empty
 * screen and counts taps, long presses and the releases after them. The tests press, move, wait
 * and let go, then compare the counters, the sounds played and the looks of the part. ButtonUmpire
 * is the lock common to the buttons: a press takes it, and it has to come free however that press
 * ends.
 */
#include "client/ui/Buttons.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sliders.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/ui/ScrollView.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

namespace {

struct ButtonTest : GameUiTest
{
    Node* screen = OpenEmpty();
    // These counters are shared by all buttons from MakeButton, so with two buttons on the screen
    // they hold the sum.
    int taps = 0;
    int longPresses = 0;
    int releases = 0;

    MainButton* MakeButton(const char* name = "mainButton")
    {
        auto* button = Make<MainButton>(screen, name);
        button->OnClick.Add(engine::Lasting([this] { ++taps; }));
        button->OnLongClick.Add(engine::Lasting([this] { ++longPresses; }));
        button->OnReleaseLongClick.Add(engine::Lasting([this] { ++releases; }));
        // Gives the new button one frame before a test touches it.
        app.StepFrames(1);
        return button;
    }
    /// Holds a button and lets go of it.
    void HoldFor(const Component* button, double seconds)
    {
        k7n::GameUiTest::Press(CenterOf(button));
        // With 0 seconds this is a plain tap: down and up again with no time between.
        Wait(seconds);
        Release();
    }
    using GameUiTest::Press;
};

} // namespace

TEST_F(ButtonTest, ATapIsSeenAtOnceHeardAndDone)
{
    MainButton* button = MakeButton();
    Press(CenterOf(button));
    EXPECT_FALSE(ButtonUmpire::IsEnabled());
    app.StepFrames(1);
    EXPECT_LT(button->GetNode().Scale().x, 1) << "it gives way within a frame";
    EXPECT_GT(button->GetNode().FindDeep("Light")->Get<Graphic>()->GetColor().a, 0);
    EXPECT_EQ(taps, 0);
    Release();
    // The click comes with the release itself, before another frame has passed, and not with the
    // press.
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(sounds->played, std::vector{CommonSE::Decision});
    EXPECT_TRUE(ButtonUmpire::IsEnabled()) << "before the release has been played";
    Wait(0.3);
    EXPECT_FLOAT_EQ(button->GetNode().Scale().x, 1);
}

TEST_F(ButtonTest, ItsEdgeCountsAlthoughItShrinks)
{
    MainButton* button = MakeButton();
    // Three units inside the edge, measured while the button is at rest. Once it has shrunk under
    // the finger this point lies beside the picture, but still has to count.
    const Vec2 edge = CenterOf(button) + Vec2{button->GetNode().Size().x / 2 - 3, 0};
    // The second round shows that the first has left the button with its full area.
    for (int i = 1; i <= 2; ++i) {
        Press(edge);
        Wait(0.2);
        EXPECT_TRUE(button->IsPressed());
        Release();
        Wait(0.3);
        EXPECT_EQ(taps, i);
    }
    // 3 inside plus 8 outward is 5 units beyond the edge.
    Press(edge + Vec2{8, 0});
    EXPECT_FALSE(button->IsPressed()) << "beside it";
    Release();
}

TEST_F(ButtonTest, LongPresses)
{
    MainButton* button = MakeButton();
    button->longClick = true;
    HoldFor(button, 0.2);
    EXPECT_EQ(taps, 1) << "too short";

    Press(CenterOf(button));
    // The limit lies between the 0.2 that was only a tap above and 0.35. Once the long press has
    // been told, the lock is free although the finger is still down, and the release counts as the
    // end of the long press, not as another tap.
    Wait(0.35);
    EXPECT_EQ(longPresses, 1) << "while the finger is still down";
    EXPECT_TRUE(ButtonUmpire::IsEnabled());
    EXPECT_EQ(releases, 0);
    Release();
    EXPECT_EQ(releases, 1);
    EXPECT_EQ(taps, 1);

    sounds->played.clear();
    Press(CenterOf(button));
    // Moving 30 units away calls the long press off. The 0.4 that follow would have been long
    // enough for one.
    MoveTo(CenterOf(button) + Vec2{30, 0});
    Wait(0.4);
    Release();
    EXPECT_EQ(longPresses, 1) << "the finger had moved on";
    EXPECT_EQ(sounds->played.size(), 1U);

    // Whatever a long press has opened is closed, also when its button is gone by then.
    Press(CenterOf(button));
    Wait(0.35);
    button->GetNode().Destroy();
    // The release is told when the button goes, not when the finger does: it is counted before
    // Release below.
    app.StepFrames(2);
    EXPECT_EQ(releases, 2);
    Release();
}

TEST_F(ButtonTest, AListThatScrollsIsNoLongPress)
{
    MainButton* button = MakeButton();
    button->longClick = true;
    Node* list = screen->AddChild("List");
    button->GetNode().SetParent(list);
    list->SetActive(false); // Until it is complete.
    list->AddComponent<ScrollView>()->content = &button->GetNode();
    list->SetActive(true);
    Press(CenterOf(button));
    // Thirty steps of 2 units make 60 in all. Each is small, but together they are a scroll, which
    // takes the press away from the button: no tap, no long press, no sound, and the lock is free.
    for (int i = 1; i <= 30; ++i)
        MoveTo(finger + Vec2{0, 2});
    Release();
    EXPECT_EQ(taps + longPresses, 0);
    EXPECT_TRUE(sounds->played.empty());
    EXPECT_TRUE(ButtonUmpire::IsEnabled());
}

TEST_F(ButtonTest, HeldButtonsRepeatOrSpringBack)
{
    MainButton* button = MakeButton();
    HoldFor(button, 2);
    EXPECT_EQ(taps, 0) << "a forgotten finger";

    // The same kind of long hold no longer comes to nothing, but taps again and again.
    button->unlimitedClick = true;
    HoldFor(button, 1.35);
    EXPECT_EQ(taps, 5) << "four while it was held, and one at the end";

    auto* more = Make<HoldDownButton>(screen, "stepButton");
    more->GetNode().SetAnchoredPosition({0, 200});
    int steps = 0;
    int clicks = 0;
    more->WhileHoldDown.Add(engine::Lasting([&] { ++steps; }));
    more->OnClick.Add(engine::Lasting([&] { ++clicks; }));
    app.StepFrames(1);
    // Too short for a step, so it counts as a click.
    HoldFor(more, 0.3);
    EXPECT_EQ(steps, 0);
    EXPECT_EQ(clicks, 1);
    Wait(0.2);
    HoldFor(more, 0.6);
    // One more or less is allowed, as the count depends on where the frames fall.
    EXPECT_NEAR(steps, 5, 1);
    // A hold that has made steps isn't also a click when it ends.
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, TheLockIsNeverHeldByNobody)
{
    // A Ref and not a plain pointer, because the last case destroys the button. The Ref is then
    // empty, and the loop can see that.
    const Ref<MainButton> button = MakeButton();
    struct End
    {
        const char* how;
        std::function<void(MainButton*)> act;
    };
    // The destroyed case has to be the last one, as there is no button left for another.
    const End ends[] = {
        {"greyed out", [](MainButton* b) { b->HideButton(); }},
        {"hidden", [](MainButton* b) { b->GetNode().SetActive(false); }},
        {"switched off", [](MainButton* b) { b->SetEnabled(false); }},
        {"destroyed", [](MainButton* b) { b->GetNode().Destroy(); }},
    };
    for (const End& end : ends) {
        Press(CenterOf(button.Get()));
        ASSERT_FALSE(ButtonUmpire::IsEnabled()) << end.how;
        end.act(button);
        // One frame is all the time there is to free the lock, and the finger is still down
        // meanwhile.
        app.StepFrames(1);
        EXPECT_TRUE(ButtonUmpire::IsEnabled()) << end.how;
        Release();
        if (!button)
            break;
        // Undoes all three of the milder ends, whichever has been used, so that the next case
        // starts with a button that can be pressed.
        button->GetNode().SetActive(true);
        button->SetEnabled(true);
        button->ShowButton();
        Wait(0.3);
        EXPECT_FLOAT_EQ(button->GetNode().Scale().x, 1) << end.how;
    }
    // None of the four ends may count as a tap, neither when it happens nor when the finger is
    // lifted afterwards.
    EXPECT_EQ(taps, 0);
}

TEST_F(ButtonTest, AButtonGreyedOutByItsOwnTapStaysSo)
{
    MainButton* button = MakeButton();
    // Runs in the middle of the button's own click. What the button does after its handlers must
    // not bring its normal looks back, and the second tap below must find it greyed out.
    button->OnClick.Add(engine::Lasting([button] { button->HideButton(); }));
    HoldFor(button, 0);
    HoldFor(button, 0);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(button->GetNode().FindDeep("Grayout")->IsActive());
}

TEST_F(ButtonTest, OnlyOneIsHeldAtATime)
{
    MainButton* first = MakeButton();
    MainButton* second = MakeButton();
    second->GetNode().SetAnchoredPosition({0, 200});
    // Without this the second finger might not reach the buttons at all, and the test would say
    // nothing about them.
    Input::Get().SetMultiTouchEnabled(true);
    Press(CenterOf(first));
    Input::Get().PointerDown(1, CenterOf(second));
    app.StepFrames(1);
    EXPECT_FALSE(second->IsPressed());
    Input::Get().PointerUp(1, CenterOf(second));
    Release();
    // Both buttons count into taps, so 1 means that only the first has clicked.
    EXPECT_EQ(taps, 1);
}

TEST_F(ButtonTest, TogglesOfAGroup)
{
    auto* group = screen->AddComponent<SimpleToggleGroup>();
    auto* first = Make<SimpleToggle>(screen, "toggleTab", {{"on", "true"}});
    auto* second = Make<SimpleToggle>(screen, "toggleTab");
    second->GetNode().SetAnchoredPosition({0, 200});
    std::vector<bool> told;
    for (SimpleToggle* toggle : {first, second})
        toggle->Onclick = engine::Lasting([&told](bool isOn) { told.push_back(isOn); });
    app.StepFrames(1);

    HoldFor(first, 0);
    EXPECT_TRUE(told.empty()) << "the one that is on can't be tapped off";
    HoldFor(second, 0);
    // A single entry: the second toggle has told of its change, while the first went off without
    // calling its handler.
    EXPECT_EQ(told, std::vector{true});
    EXPECT_FALSE(first->IsOn());
    EXPECT_EQ(group->Toggles().size(), 2U);
    // Code may switch off the only one that is on and so leave the group with none, which a tap
    // can't do.
    second->SetIsOn(false);
    EXPECT_EQ(told.size(), 1U) << "code tells nobody";
    EXPECT_FALSE(first->IsOn() || second->IsOn());
}

TEST_F(ButtonTest, ASwitchShowsItsState)
{
    auto* toggle = Make<SimpleToggle>(screen, "toggleSwitch", {{"on", "true"}});
    // The knob's place gives the state: right of the middle for on, left of it for off.
    const Node* knob = toggle->GetNode().FindDeep("Knob");
    app.StepFrames(1);
    EXPECT_GT(knob->LocalPosition().x, 0);
    HoldFor(toggle, 0);
    Wait(0.3);
    EXPECT_LT(knob->LocalPosition().x, 0);
    EXPECT_FALSE(toggle->GetNode().FindDeep("On")->IsActive());
    // However often it is hidden meanwhile, the knob stands where it belongs.
    toggle->GetNode().SetActive(false);
    toggle->SetIsOn(true);
    toggle->GetNode().SetActive(true);
    app.StepFrames(2);
    EXPECT_GT(knob->LocalPosition().x, 0);
    EXPECT_TRUE(toggle->GetNode().FindDeep("On")->IsActive());
}

TEST_F(ButtonTest, TheRangeSliderFollowsOnlyWithinItsArea)
{
    // At 0.5 the handle is in the middle, where the finger goes down.
    auto* slider = Make<DraggableRangeSlider>(screen, "rangeSlider", {{"value", "0.5"}});
    app.StepFrames(1);
    int ends = 0;
    slider->EndDrag = engine::Lasting([&ends](float) { ++ends; });
    const Vec2 middle = CenterOf(slider);
    Press(middle);
    MoveTo(middle + Vec2{80, 0});
    const float value = slider->Value();
    EXPECT_GT(value, 0.6F);
    // 200 units above the slider the finger has left its area. The value stays where it was, and
    // EndDrag is called although the finger is still down.
    MoveTo(middle + Vec2{160, 200});
    EXPECT_FLOAT_EQ(slider->Value(), value);
    EXPECT_EQ(ends, 1);
    MoveTo(middle + Vec2{160, 0});
    EXPECT_GT(slider->Value(), value) << "back in the area, it follows again";
    Release();
    // One end for leaving the area and one for letting go after the return.
    EXPECT_EQ(ends, 2);
}

TEST_F(ButtonTest, AGainEndsWhereTheBarDoes)
{
    // The bar is filled to 0.4, so a gain can be 1 - 0.4 = 0.6 at most. 5 is cut to that, and -1
    // to 0.
    auto* gain = Make<PredicSlider>(screen, "gainGauge", {{"value", "0.4"}});
    gain->SetValue(0.3F);
    EXPECT_FLOAT_EQ(gain->Value(), 0.3F);
    gain->SetValue(5);
    EXPECT_FLOAT_EQ(gain->Value(), 0.6F);
    gain->SetValue(-1);
    EXPECT_FLOAT_EQ(gain->Value(), 0);
}
