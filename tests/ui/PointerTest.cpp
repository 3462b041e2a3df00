/*
 * Sends fingers, scrolls and cancellations through the input and checks which component hears
 * what, and in which order. Recording components append to one shared log that each check takes
 * and empties, so the order between different nodes is seen too. A finger enters what lies under
 * it, offers itself for a drag and then presses; if it moves far enough, the press is given up for
 * the drag. Further tests cover objects destroyed or handlers throwing during a touch, what lets
 * touches through, touch phases and buttons.
 */
#include "engine/ui/Button.h"
#include "engine/ui/TouchArea.h"
#include "tests/ui/UiFixture.h"

using namespace engine;

namespace {

std::string calls;

std::string Take()
{
    return std::exchange(calls, {});
}

/// Writes down what it gets: "A.down A.up ".
class Recorder : public Component,
                 public IPointerDown,
                 public IPointerUp,
                 public IPointerClick,
                 public IPointerEnterExit
{
    COMPONENT(Recorder, Component)

public:
    std::function<void(PointerEvent&)> onDown;
    void Note(const char* what) { calls += GetNode().Name() + "." + what + " "; }
    void OnPointerDown(PointerEvent& event) override
    {
        // The note comes before the callback, so it is in the log even if the callback throws or
        // destroys the node.
        Note("down");
        if (onDown)
            onDown(event);
    }
    void OnPointerUp(PointerEvent&) override { Note("up"); }
    void OnPointerClick(PointerEvent&) override { Note("click"); }
    void OnPointerEnter(PointerEvent&) override { Note("enter"); }
    void OnPointerExit(PointerEvent&) override { Note("exit"); }
};
REGISTER_COMPONENT(Recorder)

class DragRecorder : public Component, public IDrag, public IScroll
{
    COMPONENT(DragRecorder, Component)

public:
    std::function<void(PointerEvent&)> onDrag;
    bool keepsPress = false;
    void Note(const char* what) { calls += GetNode().Name() + "." + what + " "; }
    void OnPotentialDrag(PointerEvent& event) override
    {
        Note("potential");
        // This call comes before the press is delivered, so clearing the target here means the
        // item hears neither down, up nor click.
        if (keepsPress)
            event.pressed = nullptr;
    }
    void OnBeginDrag(PointerEvent&) override { Note("begin"); }
    void OnDrag(PointerEvent& event) override
    {
        Note("drag");
        if (onDrag)
            onDrag(event);
    }
    void OnEndDrag(PointerEvent&) override { Note("end"); }
    void OnScroll(PointerEvent&) override { Note("scroll"); }
};
REGISTER_COMPONENT(DragRecorder)

class Hole : public Component, public IRaycastFilter
{
    COMPONENT(Hole, Component)

public:
    // Points up to x = 200 are refused, so the taps at 150 pass through a node with this
    // component.
    bool IsRaycastLocationValid(Vec2 screen) override { return screen.x > 200; }
};
REGISTER_COMPONENT(Hole)

struct PointerTest : UiTest
{
    Node* list = AddBox(canvas, "List", {100, 100, 400, 400});
    Node* item = AddBox(list, "Item", {0, 0, 200, 200});
    PointerTest()
    {
        list->AddComponent<DragRecorder>();
        item->AddComponent<Recorder>();
        // The log outlives a single test, so whatever an earlier one left is dropped here.
        Take();
    }
};

} // namespace

TEST_F(PointerTest, ATapGoesToTheFrontAndEndsInAClick)
{
    Press({150, 150});
    // The item handles no drags, so the offer goes up to its parent, the list.
    EXPECT_EQ(Take(), "Item.enter List.potential Item.down ");
    Release({155, 150});
    EXPECT_EQ(Take(), "Item.up Item.click Item.exit ");
    Tap({350, 350});
    EXPECT_EQ(Take(), "List.potential ") << "beside the item";
    input->PointerScroll({150, 150}, {0, 1});
    loop.Frame();
    EXPECT_EQ(Take(), "List.scroll ");
}

TEST_F(PointerTest, ADragTakesTheFingerFromWhatWasPressed)
{
    Press({150, 150});
    Take();
    Move({155, 150});
    EXPECT_EQ(Take(), "") << "below the threshold";
    Move({170, 150});
    // Moving 5 was too little, 20 is enough. The item gets its up when the drag begins, so it
    // doesn't stay pressed, but no click follows.
    EXPECT_EQ(Take(), "List.begin Item.up List.drag ");
    Move({400, 150});
    EXPECT_EQ(Take(), "Item.exit List.drag ");
    Move({180, 150});
    // Enter and exit keep following the finger during a drag, though the press is long gone.
    EXPECT_EQ(Take(), "Item.enter List.drag ");
    Release({180, 150});
    EXPECT_EQ(Take(), "List.end Item.exit ") << "no click after a drag";
}

TEST_F(PointerTest, WhatMayBeDraggedCanKeepThePressForItself)
{
    list->Get<DragRecorder>()->keepsPress = true;
    Tap({150, 150});
    EXPECT_EQ(Take(), "Item.enter List.potential Item.exit ");
}

TEST_F(PointerTest, ClearingTheDragTargetEndsTheDragSilently)
{
    // The first drag call clears the target; later moves and the release then reach nobody, not
    // even with an end.
    list->Get<DragRecorder>()->onDrag = [](PointerEvent& event) { event.dragged = nullptr; };
    Press({350, 350});
    Move({300, 350});
    Take();
    Move({250, 350});
    Release({250, 350});
    EXPECT_EQ(Take(), "");
}

TEST_F(PointerTest, ObjectsMayVanishInTheMiddleOfATouch)
{
    item->Get<Recorder>()->onDown = [this](PointerEvent&) { item->Destroy(); };
    Tap({150, 150});
    // The item destroys itself on the press, so up, click and exit have no receiver left.
    EXPECT_EQ(Take(), "Item.enter List.potential Item.down ");

    list->Get<DragRecorder>()->onDrag = [this](PointerEvent&) { list->Destroy(); };
    Drag({350, 350}, {250, 350});
    EXPECT_EQ(Take(), "List.potential List.begin List.drag ");
}

TEST_F(PointerTest, SomeThingsLetTouchesThrough)
{
    const auto firstHit = [this] {
        // Empties the log first, so the name before the first dot belongs to this tap.
        Take();
        Tap({150, 150});
        const std::string all = Take();
        return all.substr(0, all.find('.'));
    };
    Node* curtain = canvas->AddChild("Curtain");
    curtain->SetSize({3000, 3000});
    auto* area = curtain->AddComponent<TouchArea>();
    curtain->AddComponent<Recorder>();
    EXPECT_EQ(firstHit(), "Curtain");
    curtain->AddComponent<Hole>();
    EXPECT_EQ(firstHit(), "Item");
    // Two things change at once: the hole is switched off, and the area no longer takes touches.
    // The check after the area is back on shows that a disabled filter isn't asked.
    curtain->Get<Hole>()->SetEnabled(false);
    area->SetRaycastTarget(false);
    EXPECT_EQ(firstHit(), "Item");
    area->SetRaycastTarget(true);
    auto* group = curtain->AddComponent<CanvasGroup>();
    EXPECT_EQ(firstHit(), "Curtain");
    group->SetBlocksRaycasts(false);
    EXPECT_EQ(firstHit(), "Item");
    // The node is still hit, but its recorder no longer gets the enter, so the first note is the
    // drag offer to the list.
    item->Get<Recorder>()->SetEnabled(false);
    EXPECT_EQ(firstHit(), "List") << "a disabled component is deaf";
}

TEST_F(PointerTest, TouchesShowTheirPhasesFrameByFrame)
{
    const auto phases = [this] {
        std::string text;
        for (const Touch& touch : input->Touches())
            text += std::to_string(touch.fingerId) + "BMSEC"[static_cast<int>(touch.phase)];
        return text;
    };
    // Both come within one frame, as from a quick click.
    input->PointerDown(0, {9, 9});
    input->PointerUp(0, {9, 9});
    loop.Frame();
    // The release is held back for a frame, so code that looks once per frame sees a beginning and
    // an end even for the quickest tap.
    EXPECT_EQ(phases(), "0B");
    loop.Frame();
    EXPECT_EQ(phases(), "0E");
    loop.Frame();
    EXPECT_EQ(phases(), "");

    Press({10, 10}, 0);
    Press({50, 10}, 1);
    EXPECT_EQ(phases(), "0S1B");
    Move({60, 10}, 1);
    EXPECT_EQ(phases(), "0S1M");
    EXPECT_EQ(input->Touches()[1].delta, (Vec2{10, 0}));
    input->CancelPointers();
    // Cancelling doesn't touch the list at once; it is renewed with the next frame.
    EXPECT_EQ(phases(), "0S1M");

    input->SetMultiTouchEnabled(false);
    Press({10, 10}, 2);
    Press({50, 10}, 3);
    // The cancelled fingers are gone by now, and finger 3 is ignored while finger 2 is down.
    EXPECT_EQ(phases(), "2S");
    Release({10, 10}, 2);

    input->SetMultiTouchEnabled(true);
    input->SetPinching(true);
    Press({100, 200});
    EXPECT_EQ(phases(), "0B1B");
    // Pinching adds a second touch mirrored at the point 800,450: 1600 - 100 = 1500 and 900 - 200
    // = 700.
    EXPECT_EQ(input->Touches()[1].position, (Vec2{1500, 700}));
    input->SetPinching(false);
    loop.Frame();
    EXPECT_EQ(phases(), "0S1E");
}

TEST_F(PointerTest, AFaultyHandlerDoesNotStopTheOthers)
{
    item->Get<Recorder>()->onDown = [](PointerEvent&) { throw std::runtime_error("oops"); };
    const int errors = LoggedErrorCount();
    Tap({150, 150});
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
    // The one error costs only the rest of that handler; the touch runs on to its click and exit.
    EXPECT_EQ(Take(), "Item.enter List.potential Item.down Item.up Item.click Item.exit ");
}

TEST_F(PointerTest, ButtonsClickUnlessTheyAreOff)
{
    Node* node = AddBox(canvas, "Button", {600, 100, 100, 100});
    auto* button = node->AddComponent<Button>();
    int clicks = 0;
    button->onClick.Add(engine::Lasting([&] { ++clicks; }));
    Tap({650, 150});
    EXPECT_EQ(clicks, 1);
    Press({650, 150});
    EXPECT_NE(node->Get<BoxGraphic>()->GetColor(), Color()) << "a press shows in the same frame";
    Release({900, 150});
    EXPECT_EQ(node->Get<BoxGraphic>()->GetColor(), Color());
    EXPECT_EQ(clicks, 1) << "released beside it";

    // The first tap meets a group that is off, the second a button that is off; neither may count.
    canvas->AddComponent<CanvasGroup>()->SetInteractable(false);
    Tap({650, 150});
    canvas->Get<CanvasGroup>()->SetInteractable(true);
    button->SetInteractable(false);
    Tap({650, 150});
    EXPECT_EQ(clicks, 1);
    button->SetInteractable(true);
    EXPECT_EQ(node->Get<BoxGraphic>()->GetColor(), Color());

    // The listener of a closing window removes the button.
    button->onClick.Set(engine::Lasting([&] {
        ++clicks;
        node->Destroy();
    }));
    Tap({650, 150});
    EXPECT_EQ(clicks, 2);
}
