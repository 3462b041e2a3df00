/*
 * Plays single widgets on an empty screen and checks what comes of it: where a text stands, what a
 * touch hits, which option a line shows. A test builds its widget below `screen`, steps the app by
 * frames or seconds, sends fingers through the input and then reads positions, texts and counts
 * back from the nodes. The clock is stepped, so the waits are sums of pauses and travel times, and
 * it matters whether a frame passes before a check. Some tests set the time scale to 0 to show
 * what still runs.
 */
#include "client/frame/InterfaceComponents.h"
#include "client/frame/TextUtil.h"
#include "client/ui/ExtendedScrollRect.h"
#include "client/ui/FlexibleDropdown.h"
#include "client/ui/GradientImages.h"
#include "client/ui/PinchZoom.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/TabButton.h"
#include "client/ui/TapEffectManager.h"
#include "client/ui/TextScroll.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/UtilPrefab.h"
#include "engine/draw/Image.h"
#include "engine/math/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "tests/gameui/UiFixture.h"
#include "tests/harness/OwnContent.h"

using namespace engine;
using namespace k7n;

namespace {

struct WidgetTest : GameUiTest
{
    // Opened while the fixture is being built, so it is there before the first line of a test
    // body.
    Node* screen = OpenEmpty();

    using GameUiTest::Press;
    // Lets go exactly `way` from the middle of the part. Length and speed follow from the numbers:
    // 90 units in 6 moves are 15 a move. With 0 frames no move is made, just a press and a
    // release.
    void DragBy(const Component* part, Vec2 way, int frames)
    {
        const Vec2 from = CenterOf(part);
        Press(from);
        // Each place is counted from the start, not added to the last one, so rounding can't pile
        // up and the last fraction, frames / frames, is exactly 1.
        for (int i = 1; i <= frames; ++i)
            MoveTo(from + way * (static_cast<float>(i) / static_cast<float>(frames)));
        Release();
    }
};

} // namespace

TEST_F(WidgetTest, ALongLineMovesToItsEndAndStartsAnew)
{
    auto* line = Make<TextScroll>(screen, "textScroll");
    const Node& text = line->GetText()->GetNode();
    line->SetText("短い");
    // A negative distance means that the text is narrower than its window, so it has nowhere to go
    // and must still stand at 0 after five seconds.
    EXPECT_LT(line->Distance(), 0);
    Wait(5);
    EXPECT_FLOAT_EQ(text.AnchoredPosition().x, 0);

    line->SetText("星めぐりシネマの上映は、今夜のレイトショーで最終回となります");
    const float distance = line->Distance();
    ASSERT_GT(distance, 100);
    // 0.04 seconds a unit are 25 units a second: a text that sticks out by 100 takes 4 seconds.
    EXPECT_FLOAT_EQ(line->Duration(), distance * 0.04F);
    // The waits follow a round of two seconds' rest, the way to the end and two seconds' rest
    // there. 1.9 is just inside the first rest; the next wait ends 0.2 seconds after the arrival.
    Wait(1.9);
    EXPECT_FLOAT_EQ(text.AnchoredPosition().x, 0) << "time to begin reading";
    Wait(line->Duration() + 0.3);
    EXPECT_NEAR(text.AnchoredPosition().x, -distance, 1);
    // Now 2.4 seconds after the arrival, so the rest at the end is over. At 25 units a second, -20
    // leaves room for 0.8 seconds of a new run.
    Wait(2.2);
    EXPECT_GT(text.AnchoredPosition().x, -20) << "from the start";

    line->SetText("入りきらない文字は短くしなければなりません、たぶん", false, false, true);
    EXPECT_TRUE(line->GetText()->Text().ends_with("..."));
    EXPECT_LE(line->GetText()->PreferredWidth(), line->GetViewport()->Size().x);
    line->SetText("入りきらない Midnight Reel の長い長い長い長い長い長い題名です",
                  TextScroll::FontStyle::JukeboxMusicTitle, false, false, true);
    // The cut falls inside the Latin part of a tagged text. The dots must come before the closing
    // tags, and these must stay whole, or the label would show pieces of them.
    EXPECT_NE(line->GetText()->Text().find(" Midni...</size></material></font>"), std::string::npos);
    EXPECT_LE(line->GetText()->PreferredWidth(), line->GetViewport()->Size().x);
    // Where nothing fits, the dots are all that is left.
    line->GetViewport()->Parent()->Parent()->SetSizeDelta({2, 40});
    line->SetText("文字", false, false, true);
    EXPECT_EQ(line->GetText()->Text(), "...");
}

TEST_F(WidgetTest, LinesOfASongMoveInStep)
{
    auto* song = Make<TextScrollList>(screen, "songLines");
    // Narrow enough for both texts to stick out; the durations asserted below depend on it.
    song->GetNode().SetSizeDelta({200, 72});
    const auto lines = song->GetNode().AllInChildren<TextScroll>();
    // Asserted, not just expected: the lines are reached by index from here on.
    ASSERT_EQ(lines.size(), 2U);
    const auto place = [](const TextScroll* line) { return line->GetText()->GetNode().AnchoredPosition().x; };
    const std::string title = "星めぐりシネマの上映は今夜で最終回";
    const std::string artist = "うたう天文台と夜ふかしの合唱団";
    using Style = TextScroll::FontStyle;

    song->SetTexts({{title, Style::JukeboxMusicTitle}}, true, false);
    EXPECT_EQ(lines[0]->GetText()->Text(), "") << "one text for two lines";
    song->SetTexts({{title, Style::JukeboxMusicTitle}, {artist, Style::JukeboxArtist}}, true, false);
    // The gap makes the next check mean something. Alone, the shorter line would end its rest at 4
    // + its own duration, which is before 3 + the longer one's. The check comes at 3.9 + the
    // longer one's, when it would be back at the start.
    ASSERT_GT(lines[0]->Duration(), lines[1]->Duration() + 1);
    // More than one second at 25 units a second means an end beyond -25, so a line resting there
    // does pass the check against -20.
    ASSERT_GT(lines[1]->Duration(), 1);
    Wait(2 + lines[0]->Duration() + 1.9);
    EXPECT_LT(place(lines[1]), -20) << "waits for the longer one";
    // Brings the time to 6.1 + the longer duration: both rests at the ends and the new one at the
    // start are over by 0.1 seconds, about 2.5 units of movement.
    Wait(2.2);
    EXPECT_NEAR(place(lines[0]), place(lines[1]), 0.1);
    EXPECT_GT(place(lines[0]), -10) << "both from the start";
}

TEST_F(WidgetTest, ScriptsGetTheirOwnFonts)
{
    // The two scripts get the opening "L" or "J" and share the closing "E"; a new pair begins
    // where the script changes.
    EXPECT_EQ(TextScroll::AnalysisText("Aあ", "L", "J", "E"), "LAEJあE");
    EXPECT_EQ(TextScroll::AnalysisText("夜、夜", "L", "J", "E"), "J夜EL、EJ夜E") << "marks count as Latin";
    // An empty text gets no tags, not an empty pair.
    EXPECT_EQ(TextScroll::AnalysisText("", "L", "J", "E"), "");
}

TEST_F(WidgetTest, GradientsAndSlants)
{
    // A quad 50 wide and 100 high, in the order lower left, upper left, upper right, lower right.
    // The first corner keeps its zeros, and `uv1` runs from 0 to 1 across the quad.
    const auto corners = [] {
        std::vector<Vertex> mesh(4);
        mesh[1].position = {0, 100};
        mesh[2].position = {50, 100};
        mesh[3].position = {50, 0};
        mesh[1].uv1 = {0, 1};
        mesh[2].uv1 = {1, 1};
        mesh[3].uv1 = {1, 0};
        return mesh;
    };
    Node* node = screen->AddChild("Picture");
    node->AddComponent<Image>();
    auto* popUp = node->AddComponent<PopUpGradientImage>();
    popUp->italic = 0.2F;
    auto mesh = corners();
    popUp->ModifyMesh(mesh);
    EXPECT_EQ(mesh[0].position, (Vec2{0, 0})) << "the lower edge stays";
    // The slant moves a corner by its height above the resting edge: 0.2 * 100 = 20.
    EXPECT_EQ(mesh[1].position, (Vec2{20, 100}));
    popUp->invertY = true;
    // ModifyMesh changes the corners in place, so the second case needs fresh ones.
    mesh = corners();
    popUp->ModifyMesh(mesh);
    // Measured from the upper edge, the lower one is 100 below: 0.2 * -100 = -20. The `uv1` of the
    // upper corner turns from 1 to 0 as well.
    EXPECT_EQ(mesh[0].position, (Vec2{-20, 0})) << "now the upper one does";
    EXPECT_EQ(mesh[1].position, (Vec2{0, 100}));
    EXPECT_EQ(mesh[1].uv1, (Vec2{0, 0}));

    // Three corners on one spot have neither width nor height; they must come out where they were.
    std::vector<Vertex> flat(3);
    popUp->ModifyMesh(flat);
    EXPECT_EQ(flat[0].position, Vec2{});

    // A box paints itself: no material of its own that would part it from its neighbours.
    Node* boxed = screen->AddChild("Box");
    auto* box = boxed->AddComponent<BoxGraphic>();
    auto* gradient = boxed->AddComponent<SimpleGradientImage>();
    gradient->gradientType = GradientType::OKButton;
    gradient->ForceValidate();
    EXPECT_EQ(box->GetMaterial(), nullptr);
    // The left colour becomes the end of the fill, not its beginning; together with the angle of
    // 90 this settles which side it is on.
    EXPECT_EQ(box->fillEnd, GradientUtil::GetTwoColorsGradient(GradientType::OKButton)->LeftColor);
    EXPECT_FLOAT_EQ(box->gradientAngle, 90);
}

TEST_F(WidgetTest, ADropdownRefillsItsLines)
{
    auto* dropdown = Make<FlexibleDropdown>(screen, "flexibleDropdown");
    for (int i = 0; i < 500; ++i)
        dropdown->options.push_back({"Stage " + std::to_string(i), Color{1, 1, 1, 1}});
    dropdown->Init();
    dropdown->Open();
    app.StepFrames(1);
    auto& view = *dropdown->GetNode().GetInChildren<ScrollView>();
    const auto lines = dropdown->GetNode().AllInChildren<FlexibleDropdownItem>();
    // 500 options share fewer than 12 lines, so scrolling has to hand the same lines on to other
    // options.
    EXPECT_LT(lines.size(), 12U);

    // The fixed seed makes the jumps the same in each run, so a failure can be repeated.
    Random random(3);
    for (int i = 0; i < 50; ++i) {
        view.SetNormalizedPosition(random.Fraction(), true);
        app.StepFrames(1);
        // Each line stands where its option belongs.
        const Rect shown = view.ViewRect().LocalRect();
        int seen = 0;
        for (const auto* line : lines) {
            const Vec2 at = view.ViewRect().ToLocal(line->GetNode().WorldPosition());
            // Judges a line by its own point: if that lies outside the window, its text is not
            // looked at.
            if (!line->GetNode().IsActive() || at.y < shown.y || at.y > shown.Top())
                continue;
            ++seen;
            const float height = view.content->Size().y / 500;
            // Lines lie below the top of the content, so their y is negative. If a line were 40
            // high, one at -300 would be 7.5 heights down, and the cut to 7 names the option whose
            // strip it stands in.
            const int wanted = static_cast<int>(-line->GetNode().LocalPosition().y / height);
            EXPECT_EQ(line->GetInChildren<Label>()->Text(), "Stage " + std::to_string(wanted));
        }
        // Without this count the loop would also pass if all lines were hidden. Three may be out
        // of view.
        EXPECT_GE(seen, static_cast<int>(lines.size()) - 3);
    }
    dropdown->OnSelectItem(7);
    EXPECT_FALSE(dropdown->IsOpened());
    EXPECT_EQ(dropdown->GetNode().GetInChildren<InputField>()->Text(), "Stage 7");
    dropdown->OnEndEdit("Stage 42");
    EXPECT_EQ(dropdown->Value(), 42);
    // All the options begin with "Stage" but none is just that, so a part of a name selects
    // nothing.
    dropdown->OnEndEdit("Stage");
    EXPECT_EQ(dropdown->Value(), -1);
}

TEST_F(WidgetTest, AMapZoomsAndStaysOverItsWindow)
{
    ZoomArea area;
    Node* window = screen->AddChild("Window");
    window->SetSizeDelta({500, 500});
    Node* map = window->AddChild("Map");
    map->SetSizeDelta({900, 900});
    area.SetUp(*map, *window);
    // The map may move by half of what it is larger than its window: (900 - 500) / 2 = 200, and at
    // scale 2 (1800 - 500) / 2 = 650.
    EXPECT_EQ(area.Adjust({1000, -1000}, 1), (Vec2{200, -200}));
    EXPECT_EQ(area.Adjust({1000, -1000}, 2), (Vec2{650, -650}));
    area.Zoom(*map, 10);
    EXPECT_FLOAT_EQ(map->Scale().x, 3);
    // The furthest place allowed at scale 3: (2700 - 500) / 2 = 1100. Zooming back to 1 shrinks
    // the limit to 200, and the map has to be pulled in with it.
    map->SetLocalPosition({1100, 0});
    area.Zoom(*map, -10);
    EXPECT_FLOAT_EQ(map->Scale().x, 1);
    EXPECT_EQ(map->LocalPosition(), (Vec2{200, 0}));
}

TEST_F(WidgetTest, TwoFingersZoomAMap)
{
    OwnContent content;
    content.Write("templates/zoomSample.xml",
                  R"(<template><node size="800 600"><TouchArea/><ScrollView content="Map"/>
                     <MapPinchInOut map="Map" scrollRect="." thisCanvas="."/>
                     <node name="Map" size="800 600"/></node></template>)");
    const Node* map = Make<ScrollView>(screen, "zoomSample")->content;
    app.StepFrames(1);
    Input& input = Input::Get();
    const Vec2 middle{800, 450};
    // Both fingers start on one spot, so their distance grows from 0.
    for (int finger : {0, 1})
        input.PointerDown(finger, middle);
    // Both fingers move before the frame is stepped, so it sees them as a pair. They part by 16 a
    // step and end 480 apart.
    for (int i = 1; i <= 30; ++i) {
        for (int finger : {0, 1})
            input.PointerMove(finger, middle + Vec2{finger == 0 ? -8.0F : 8.0F, 0} * static_cast<float>(i));
        app.StepFrames(1);
    }
    EXPECT_GT(map->Scale().x, 1.5F);
    for (int finger : {0, 1})
        input.PointerUp(finger, middle);
    app.StepFrames(2);
}

TEST_F(WidgetTest, ScrollViewsTellOfTheirDrags)
{
    Node* node = screen->AddChild("View");
    node->SetSizeDelta({400, 300});
    node->SetActive(false); // Until it is complete.
    node->AddComponent<BoxGraphic>();
    auto* view = node->AddComponent<ExtendedScrollRect>();
    Node* content = node->AddChild("Content");
    content->SetSizeDelta({400, 3000});
    view->content = content;
    view->horizontal = false;
    node->SetActive(true);
    Vec2 way;
    float seconds = 0;
    int ends = 0;
    // `ends` is counted apart from the values, since a call that brings the same numbers again
    // would otherwise go unseen.
    view->SetOnEndDragAction(engine::Lasting([&](Vec2 w, float s) { way = w, seconds = s, ++ends; }));
    app.StepFrames(1);

    DragBy(view, {0, 90}, 6);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(way.y, -90, 20) << "from the end back to the start";
    // Six moves at 60 frames a second make 0.1 seconds.
    EXPECT_NEAR(seconds, 0.1, 0.03);
    const float coasting = view->Velocity().y;
    EXPECT_GT(coasting, 0);
    Press(CenterOf(view));
    EXPECT_GT(view->Velocity().y, 0) << "a touch doesn't stop it";
    Release();
    // Ends the coasting, which would otherwise shift the place that the next drag is measured
    // against.
    view->StopMovement();
    app.StepFrames(1);

    // The drag below lasts 0.1 seconds, less than this, so the content must not follow it. The
    // count of ends has still risen to 2 by then.
    view->SetDragTime(0.2F);
    const float place = content->AnchoredPosition().y;
    DragBy(view, {0, -60}, 6);
    EXPECT_FLOAT_EQ(content->AnchoredPosition().y, place) << "too short to count";
    EXPECT_EQ(ends, 2);

    // Lifts the limit, so that what holds the content below is CancelDrag and not the short time.
    view->SetDragTime(0);
    const Vec2 from = CenterOf(view);
    Press(from);
    MoveTo(from + Vec2{0, 40});
    view->CancelDrag();
    // Taken after the cancelling, while the finger is still down: further moves and the release
    // must change neither the place nor the count.
    const float held = content->AnchoredPosition().y;
    MoveTo(from + Vec2{0, 90});
    Release();
    EXPECT_FLOAT_EQ(content->AnchoredPosition().y, held);
    EXPECT_EQ(ends, 2) << "nobody hears of its end";
}

TEST_F(WidgetTest, SwipesGoLeftOrRight)
{
    Node* node = screen->AddChild("Area");
    node->SetSizeDelta({1000, 600});
    node->AddComponent<BoxGraphic>();
    auto* curtain = node->AddComponent<SwipeCurtain>();
    std::string told;
    // The first action is for the left, the second for the right. One string keeps both the number
    // and the order of the calls.
    curtain->Init(engine::Lasting([&] { told += 'L'; }), engine::Lasting([&] { told += 'R'; }));
    app.StepFrames(1);
    DragBy(curtain, {150, 0}, 5);
    DragBy(curtain, {-150, 0}, 5);
    // 90 units are too few for a swipe while 150 are enough; the limit lies somewhere between.
    DragBy(curtain, {90, 0}, 5);
    EXPECT_EQ(told, "RL");
}

TEST_F(WidgetTest, EveryTouchIsAnswered)
{
    TapEffects effects;
    effects.Initialize();
    // Looks for the parent anew each time and counts 0 as long as there is none.
    const auto lights = [this] {
        const Node* parent = Find("EffectParent");
        return parent ? parent->Children().size() : 0;
    };
    Press({300, 400});
    EXPECT_EQ(lights(), 1U);
    Release();
    // The first light is still there when the second touch comes, hence two.
    Press({900, 100});
    Release();
    EXPECT_EQ(lights(), 2U);
    app.GetLoop().SetTimeScale(0);
    Wait(1.1);
    EXPECT_EQ(lights(), 0U) << "by real time";
    app.GetLoop().SetTimeScale(1);
}

TEST_F(WidgetTest, TouchesStayBlockedFromOneFrameToTheNext)
{
    auto& block = TouchBlock::Instance();
    block.Initialize();
    // Asks what a finger in the middle of the screen would meet and whether that belongs to the
    // blocking canvas.
    const auto catches = [] {
        const Node* hit = Input::Get().NodeAt({800, 450});
        return hit && hit->GetInParent<TouchBlockCanvas>();
    };
    EXPECT_FALSE(catches());
    block.AddBlocker();
    EXPECT_TRUE(catches());
    // The count goes from 1 to 0 and back to 1 before a frame passes. An unblocking put off to a
    // later frame must notice that it is wanted again.
    block.ReduceBlocker();
    block.AddBlocker();
    app.StepFrames(2);
    EXPECT_TRUE(catches()) << "taken again within the frame";
    // One more than was taken: the count stops at 0, or the next blocker would have no effect. The
    // instance is shared, so the test has to leave it free.
    block.ReduceBlocker();
    block.ReduceBlocker();
    EXPECT_EQ(block.Count(), 0);
    app.StepFrames(2);
    EXPECT_FALSE(catches());
}

TEST_F(WidgetTest, TheOpenTabCantBeTappedAgain)
{
    auto* tab = Make<TabButton>(screen, "tabButton", {{"text", "デイリー"}});
    app.StepFrames(1);
    tab->SetTab(true);
    EXPECT_FALSE(tab->Button()->IsEnabled());
    // Visible here means that an active node of this name is found.
    EXPECT_TRUE(IsVisible("On"));
    tab->SetTab(false);
    EXPECT_TRUE(tab->Button()->IsEnabled());
    EXPECT_FALSE(IsVisible("On"));
}

TEST_F(WidgetTest, OverlaysLieAboveThoseBeforeThem)
{
    std::vector<Canvas*> canvases;
    // Steps a frame before reading the order, so the overlay has had time to set it.
    const auto add = [&] {
        Node* node = app.Scenes().Find("Empty")->AddRoot("Overlay");
        canvases.push_back(node->AddComponent<Canvas>());
        node->AddComponent<OverlayCanvas>();
        app.StepFrames(1);
        return canvases.back()->SortingOrder();
    };
    EXPECT_EQ(add(), 1001);
    EXPECT_EQ(add(), 1002);
    // Entries of destroyed canvases stay in the list to keep the indices, but must not be used
    // again. The next order follows the highest one left, 1002, not the number of overlays, which
    // would give 1002 twice.
    canvases[0]->GetNode().Destroy();
    EXPECT_EQ(add(), 1003);
    canvases[1]->GetNode().Destroy();
    canvases[2]->GetNode().Destroy();
    EXPECT_EQ(add(), 1001) << "all were gone";
}

TEST_F(WidgetTest, AButtonWorksWhileTheGameStandsStill)
{
    auto* node = screen->AddChild("PauseButton");
    node->AddComponent<BoxGraphic>();
    auto* button = node->AddComponent<TimeScaleIgnoreButton>();
    int clicks = 0;
    button->Init(engine::Lasting([&clicks] { ++clicks; }));
    app.GetLoop().SetTimeScale(0);
    // Frames are still stepped at time scale 0, so whatever the button does in them can't rest on
    // scaled time.
    const auto scaleAfter = [&](int frames) {
        app.StepFrames(frames);
        return node->Scale().x;
    };

    Press(CenterOf(button));
    EXPECT_LT(scaleAfter(3), 0.97);
    EXPECT_LT(scaleAfter(20), 0.97) << "as long as the finger stays";
    Release();
    EXPECT_FLOAT_EQ(scaleAfter(1), 1);
    EXPECT_EQ(clicks, 1);

    Press(CenterOf(button));
    // Beyond the right edge of a screen 1600 wide, so the release no longer lies over the button.
    MoveTo({2000, 450});
    Release();
    EXPECT_FLOAT_EQ(scaleAfter(8), 1);
    EXPECT_EQ(clicks, 1) << "the finger left it";
    app.GetLoop().SetTimeScale(1);
}

TEST_F(WidgetTest, StreaksRunInStepAndStopWithTheirScreen)
{
    auto* clock = screen->AddComponent<TagStreakSceneTime>();
    auto* tag = Make<TagStreak>(screen, "streakTag");
    tag->GetNode().SetScale(5);
    const auto shown = [tag] {
        return tag->GetNode().GetInChildren<BoxGraphic>()->OwnMaterial().GetFloat("_ShaderTime");
    };
    Wait(0.5);
    Screenshot("streak");
    EXPECT_NEAR(shown(), 0.5, 0.05);
    clock->Pause();
    Wait(1);
    EXPECT_NEAR(shown(), 0.5, 0.05) << "covered by another screen";
    // Switching it off and on begins a new run and ends the pause: after 0.1 seconds the streak
    // shows 0.1, not 0.6.
    clock->SetEnabled(false);
    clock->SetEnabled(true);
    Wait(0.1);
    EXPECT_NEAR(shown(), 0.1, 0.05) << "from the start";
}
