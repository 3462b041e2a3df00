/*
 * Moves a scroll view with a finger, a wheel and a scrollbar and checks how far its content has
 * shifted. The content is 700 units taller than the view, so an offset of 0 is normalized position
 * 1 and an offset of 700 is position 0. The pointer helpers of the fixture run frames themselves,
 * so an event has been handled by the time an expectation reads the view.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/Button.h"
#include "tests/ui/UiFixture.h"

using namespace engine;

namespace {

/// A view of 400 x 300 on a list of 400 x 1000, which starts at its upper end.
struct ScrollViewTest : UiTest
{
    Node* node = AddBox(canvas, "View", {100, 100, 400, 300});
    Node* content = node->AddChild("Content");
    ScrollView* view;
    std::vector<Vec2> changes;

    ScrollViewTest()
    {
        content->SetAnchors({0, 1}, {1, 1});
        content->SetPivot({0, 1});
        content->SetSizeDelta({0, 1000});
        // Switched off while the view is added, so that its content is already assigned when it
        // becomes active.
        node->SetActive(false);
        view = node->AddComponent<ScrollView>();
        view->content = content;
        node->SetActive(true);
        loop.Frame();
        view->onValueChanged.Add(engine::Lasting([this](Vec2 position) { changes.push_back(position); }));
    }
    float Y() const { return content->AnchoredPosition().y; }
};

} // namespace

TEST_F(ScrollViewTest, TheContentFollowsTheFingerAndCoasts)
{
    EXPECT_EQ(view->NormalizedPosition().y, 1);
    Press({300, 150});
    Move({300, 170});
    Move({300, 250});
    // The first move of 20 only starts the drag. The offset counts from there, 250 - 170 = 80, not
    // from the press at 150.
    EXPECT_FLOAT_EQ(Y(), 80) << "from where the drag began";
    EXPECT_FLOAT_EQ(content->AnchoredPosition().x, 0);
    EXPECT_FLOAT_EQ(changes.back().y, 1 - 80 / 700.0F);
    Release({300, 250});
    const float speed = view->Velocity().y;
    EXPECT_GT(speed, 100);
    Wait(1);
    EXPECT_NEAR(view->Velocity().y, speed * 0.135F, speed * 0.01F);
    const float later = Y();
    EXPECT_GT(later, 100);
    Press({300, 150});
    EXPECT_EQ(view->Velocity().y, 0) << "a touch stops it";
    Release({300, 150});

    view->scrollFactor = 0.5F;
    view->inertia = false;
    const float from = Y();
    Press({300, 150});
    Move({300, 170});
    Move({300, 190});
    EXPECT_FLOAT_EQ(Y(), from + 10);
}

TEST_F(ScrollViewTest, ATouchThatStopsItIsNoClick)
{
    int clicks = 0;
    auto* row = AddBox(content, "Row", {0, 0, 400, 1000})->AddComponent<Button>();
    row->onClick.Add(engine::Lasting([&clicks] { ++clicks; }));
    Press({300, 150});
    Move({300, 170});
    Move({300, 250});
    Release({300, 250});
    Wait(0.1F);
    // The view is still coasting, so this press stops it and gives the button no click.
    Press({300, 200});
    Release({300, 200});
    EXPECT_EQ(clicks, 0);
    Press({300, 200});
    Release({300, 200});
    EXPECT_EQ(clicks, 1);

    view->movementType = ScrollView::MovementType::Clamped;
    // This is an offset of 0.8 * 700 = 560. The drag adds 300 - 170 = 130, which leaves 10 units
    // to coast before the end at 700.
    view->SetNormalizedPosition({0, 0.2F});
    Press({300, 150});
    Move({300, 170});
    Move({300, 300});
    Release({300, 300});
    Wait(0.5F);
    EXPECT_EQ(view->NormalizedPosition().y, 0);
    Press({300, 200});
    Release({300, 200});
    EXPECT_EQ(clicks, 2) << "it has stopped by itself at its end";
}

TEST_F(ScrollViewTest, ElasticEndsGiveWayAndPullBack)
{
    Press({300, 350});
    Move({300, 330});
    Move({300, 130});
    EXPECT_LT(Y(), -50);
    EXPECT_GT(Y(), -150) << "ever harder";
    Release({300, 130});
    Wait(1);
    EXPECT_NEAR(Y(), 0, 0.1F);

    view->movementType = ScrollView::MovementType::Clamped;
    Drag({300, 350}, {300, 130});
    EXPECT_NEAR(Y(), 0, 0.1F);
    view->movementType = ScrollView::MovementType::Unrestricted;
    view->inertia = false;
    Drag({300, 350}, {300, 130});
    Wait(1);
    EXPECT_LT(Y(), -100);
}

TEST_F(ScrollViewTest, PositionsWheelsAndScrollbarsMoveIt)
{
    view->SetNormalizedPosition({0, 0});
    EXPECT_EQ(Y(), 700);
    view->SetNormalizedPosition(0.5F, true);
    EXPECT_EQ(Y(), 350);
    input->PointerScroll({300, 200}, {0, -1});
    loop.Frame();
    // One step of the wheel moves the content by 60 units, from 350 to 410.
    EXPECT_EQ(Y(), 410) << "towards the player is down the list";
    input->PointerScroll({300, 200}, {0, 100});
    Wait(1);
    EXPECT_NEAR(Y(), 0, 0.1F);

    auto* bar = AddBox(canvas, "Bar", {510, 100, 20, 300})->AddComponent<Scrollbar>();
    view->SetVerticalScrollbar(bar);
    bar->SetValue(0.25F);
    // (1 - 0.25) * 700 = 525, and the handle below covers 300 / 1000 of the bar.
    EXPECT_FLOAT_EQ(Y(), 525);
    loop.Frame();
    EXPECT_FLOAT_EQ(bar->HandleSize(), 0.3F);
    view->SetNormalizedPosition(1, true);
    loop.Frame();
    EXPECT_FLOAT_EQ(bar->Value(), 1);
    view->SetVerticalScrollbar(nullptr);
    bar->SetValue(0);
    // Were the bar still attached, its value of 0 would have moved the content to 700.
    EXPECT_EQ(Y(), 0);
}

TEST_F(ScrollViewTest, ListenersMayRemoveIt)
{
    // The first change destroys the node in the middle of the drag, so the later moves and the
    // release find no view.
    view->onValueChanged.Add(engine::Lasting([this](Vec2) { node->Destroy(); }));
    Drag({300, 150}, {300, 250});
    EXPECT_EQ(canvas->Find("View"), nullptr);
}
