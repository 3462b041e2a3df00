/*
 * Tries the small moving parts of a screen one by one: groups that slide in, curtains, the header,
 * the sort button and a picture that is uncovered. Each test makes its part on an empty screen,
 * starts an animation and looks at alpha, position or size midway and at the end. Many checks
 * concern a second call that comes while the first still runs, which may be ignored, replace it or
 * cancel it. Callbacks add letters or words to a string, so that one comparison shows both their
 * number and their order.
 */
#include "client/ui/Animations.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "engine/draw/Image.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

namespace {

struct ScreenPartsTest : GameUiTest
{
    // Opened after the base constructor has run, so the scene already has the container with the
    // services.
    Node* screen = OpenEmpty();

    // Taps a component instead of a name, and hides the inherited Tap in this fixture. The wait
    // lets what the tap started come to its end.
    void Tap(const Component* part)
    {
        Press(CenterOf(part));
        Release();
        Wait(0.3);
    }
    using GameUiTest::Press;
};

} // namespace

TEST_F(ScreenPartsTest, PartsComeInFromTheirSides)
{
    using Direction = DefaultCanvasFadeController::Direction;
    auto* parts = Make<DefaultCanvasFadeController>(screen, "screenGroups");
    const Node* top = parts->GetNode().Find("Top");
    const Node* left = parts->GetNode().Find("Left");
    const auto alpha = [](const Node* part) { return part->Get<CanvasGroup>()->Alpha(); };
    app.StepFrames(1);
    // The directions are flags: only the named groups are hidden, so the center keeps its alpha of
    // 1.
    parts->AllHide(Direction::Top | Direction::Left);
    EXPECT_EQ(alpha(top), 0);
    EXPECT_EQ(alpha(parts->GetNode().Find("Center")), 1);

    const Task<> shown =
        parts->Show(Direction::Top | Direction::Left, DefaultCanvasFadeController::Movable::Top);
    // Only groups named in the second argument move: the top one starts 30 above its place, while
    // the left one fades in where it is.
    EXPECT_FLOAT_EQ(top->AnchoredPosition().y, 30);
    EXPECT_FLOAT_EQ(left->AnchoredPosition().x, 0) << "it only fades";
    app.StepFrames(5);
    // A call during a running Show returns a finished task and leaves the first one going.
    EXPECT_TRUE(parts->Show().IsDone()) << "one at a time";
    EXPECT_FALSE(shown.IsDone());
    EXPECT_FALSE(top->Get<CanvasGroup>()->IsInteractable());
    Wait(0.3);
    EXPECT_TRUE(shown.IsDone());
    EXPECT_EQ(top->AnchoredPosition(), Vec2());
    EXPECT_TRUE(top->Get<CanvasGroup>()->IsInteractable());
    EXPECT_EQ(alpha(left), 1);
    EXPECT_FALSE(parts->Show().IsDone()) << "and again";
    app.StepFrames(5);
    // Hides in the middle of the second Show. If that one went on, alpha would be back at 1 after
    // the wait.
    parts->AllHide();
    Wait(0.3);
    EXPECT_EQ(alpha(top), 0) << "what was on its way comes no more";
}

TEST_F(ScreenPartsTest, ACurtainThatIsTakenAwayAtOnce)
{
    auto* curtain = Make<LoadingCurtain>(screen, "loadingCurtain");
    std::string told;
    curtain->Show(engine::Lasting([&told] { told += "up "; }));
    Wait(0.2);
    curtain->Hide(engine::Lasting([&told] { told += "down "; }));
    // Calls the curtain back before it is down, so the callback of that Hide is dropped and "down
    // " never appears in the result.
    curtain->Show();
    Wait(0.3);
    EXPECT_TRUE(curtain->GetNode().IsActive()) << "asked for again while it went";
    curtain->Hide(engine::Lasting([&told] { told += "gone"; }));
    Wait(0.2);
    EXPECT_FALSE(curtain->GetNode().IsActive());
    EXPECT_EQ(told, "up gone");
}

TEST_F(ScreenPartsTest, DarknessComesAndGoes)
{
    auto* curtain = Make<FadeCurtain>(screen, "fadeCurtain");
    const auto* group = curtain->Get<CanvasGroup>();
    // "In" is meant for the curtain: its alpha rises to 1 and covers the screen, and FadeOut
    // uncovers it.
    const Task<> dark = curtain->FadeIn();
    Wait(0.3);
    EXPECT_TRUE(dark.IsDone());
    EXPECT_FLOAT_EQ(group->Alpha(), 1);
    curtain->FadeOut().Forget();
    Wait(0.3);
    EXPECT_FLOAT_EQ(group->Alpha(), 0);
}

TEST_F(ScreenPartsTest, HeadAndSortingTellOfTheirTaps)
{
    auto* head = Make<LabelReturnButton>(screen, "header", {{"title", "ミッション"}});
    app.StepFrames(1);
    std::string told;
    head->OnClick.Add(engine::Lasting([&told] { told += 'a'; }));
    head->AddCallBack(engine::Lasting([&told] { told += 'b'; }));
    Tap(head->ReturnBtn());
    // Replaces both earlier listeners: the first tap adds "ab", the second only "c". Had they
    // stayed, the result would be "ababc".
    head->SetCallBack(engine::Lasting([&told] { told += 'c'; }));
    Tap(head->ReturnBtn());
    EXPECT_EQ(told, "abc");

    auto* sorting = Make<MainSortFilterButton>(screen, "sortFilterButton");
    const Node* arrow = sorting->GetNode().FindDeep("Arrow");
    // The order starts as ascending, so the first tap reports true and turns the arrow to 180, and
    // the second reports false and turns it back to 0.
    sorting->OnDecsChange = engine::Lasting([&told](bool isDesc) { told += isDesc ? '>' : '<'; });
    app.StepFrames(1);
    const auto* order = sorting->GetNode().FindDeep("DescBtn")->Get<MainButton>();
    Tap(order);
    EXPECT_FLOAT_EQ(arrow->AngleZ(), 180);
    Tap(order);
    EXPECT_FLOAT_EQ(arrow->AngleZ(), 0);
    EXPECT_EQ(told, "abc><");
}

TEST_F(ScreenPartsTest, APictureIsUncovered)
{
    Node* holder = screen->AddChild("Holder");
    // Inactive while it is put together, so that the animation becomes active with its content
    // already set.
    holder->SetActive(false);
    holder->AddComponent<RectMask>();
    Node* picture = holder->AddChild("Content");
    picture->SetSizeDelta({300, 80});
    auto* image = picture->AddComponent<Image>();
    auto* slide = holder->AddComponent<SlideAnimation>();
    slide->SetContent(image);
    holder->SetActive(true);
    const Task<> sliding = slide->SlideIn();
    app.StepFrames(6);
    EXPECT_GT(image->GetColor().a, 0);
    // Midway the holder is still narrower than its picture of 300; the mask cuts off the rest.
    EXPECT_LT(holder->SizeDelta().x, 300);
    const Task<> fading = slide->FadeIn();
    EXPECT_TRUE(sliding.IsDone()) << "the newer one replaces it";
    // The slide that was cut short must leave the full size behind, or the picture would fade in
    // half covered.
    EXPECT_EQ(holder->SizeDelta(), (Vec2{300, 80}));
    Wait(0.3);
    EXPECT_TRUE(fading.IsDone());
    EXPECT_FLOAT_EQ(image->GetColor().a, 1);
}
