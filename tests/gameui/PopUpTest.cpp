/*
 * Tests the stack of pop-ups: opening, closing, the order of frames and cameras, the curtain, and
 * animations that are interrupted. The fixture puts a PopUpContainer on an empty screen; Create
 * adds a pop-up to it, OpenNew also opens it and waits until it stands. Most calls start a task
 * that goes on over the following frames, so a test has to wait before it looks. ExpectOrder may
 * be asked after any frame, ExpectSettled only when nothing moves any more.
 */
#include "client/ui/PopUp.h"

#include "client/frame/RenderFeatureManager.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/math/Random.h"
#include "game/gallery/UiGallery.h"
#include "tests/gameui/UiFixture.h"

#include <algorithm>

using namespace engine;
using namespace k7n;

namespace {

// Differs from SamplePopUp in its type name alone, and under that name the container has nothing
// to make.
struct UnknownPopUp : SamplePopUp
{
    static constexpr std::string_view StaticTypeName = "UnknownPopUp";
};

/// What a template would say.
struct StayingPopUp : SamplePopUp
{
    // Naming the member through the derived class satisfies the access rules, while the pointer
    // belongs to the class that declares it. So it can be used on a plain SamplePopUp without a
    // cast.
    static void LetStay(SamplePopUp& popUp) { popUp.*(&StayingPopUp::isCloseAtCreateNewPopUp) = false; }
};

/// Something goes wrong at the first try to close it.
struct StubbornPopUp : SamplePopUp
{
    int tries = 0;
    // Does nothing, so this one can be added as a bare component without the parts of a real
    // window.
    void Initialize() override {}
    Task<> BeforeLeaving() override
    {
        // This is no coroutine, so the exception leaves the call itself and isn't stored in a
        // task.
        if (++tries == 1)
            throw std::runtime_error("its sound can't be had");
        return {};
    }
};

struct PopUpTest : GameUiTest
{
    Node* screen = OpenEmpty();
    PopUpContainer* stack = screen->AddComponent<PopUpContainer>();

    PopUpTest() { RenderFeatureManager::Instance(); }

    Ref<SamplePopUp> Create(bool isSpin = false)
    {
        return stack->CreatePopup<SamplePopUp>({.IsSpin = isSpin});
    }
    // The Ref becomes empty when the pop-up is destroyed, which is how the tests see that it has
    // gone.
    Ref<SamplePopUp> OpenNew(bool isSpin = false)
    {
        const Ref<SamplePopUp> popUp = Create(isSpin);
        popUp->OpenWindow().Forget();
        Wait(0.3);
        return popUp;
    }
    static BlurLayer Blur() { return RenderFeatureManager::Instance().BlurType(); }
    static std::size_t Cameras() { return Camera::Main() ? Camera::Main()->Stack().size() : 0; }

    /// What must hold in every frame, whatever is tapped.
    void ExpectOrder() const
    {
        std::vector<const PopUpFrame*> frames;
        for (const auto& popUp : stack->PopUps()) {
            // An ASSERT ends only this function. A caller that loops must ask HasFatalFailure
            // itself.
            ASSERT_TRUE(popUp);
            ASSERT_TRUE(popUp->GetPopUpFrame()) << "each has a frame";
            frames.push_back(popUp->GetPopUpFrame());
        }
        // Sorting by address brings equal frames together, so adjacent_find discovers a frame that
        // two pop-ups share.
        std::ranges::sort(frames);
        ASSERT_EQ(std::ranges::adjacent_find(frames), frames.end()) << "of its own";
        ASSERT_EQ(Cameras(), frames.size());
        int blurring = 0;
        // Depths may be equal but must not fall from one camera of the stack to the next.
        float depth = -1;
        for (const auto& camera : Camera::Main()->Stack()) {
            ASSERT_GE(camera->depth, depth);
            depth = camera->depth;
            blurring += camera->rendererIndex == PopUpFrame::PopUpRender ? 1 : 0;
        }
        // However many pop-ups there are, at most one camera may use the renderer PopUpRender.
        ASSERT_LE(blurring, 1);
        ASSERT_GE(TouchBlock::Instance().Count(), 0);
    }
    /// What must hold once everything has settled.
    void ExpectSettled() const
    {
        ExpectOrder();
        EXPECT_TRUE(ButtonUmpire::IsEnabled()) << "no finger is down";
        const auto& all = stack->PopUps();
        // Only the last pop-up, the top one, is open. With an empty stack the loop doesn't run, so
        // back() isn't called on nothing.
        for (const auto& popUp : all)
            EXPECT_EQ(popUp->GetRebuildData().IsOpened, popUp.Get() == all.back().Get());
        // Expects the normal colour whenever a pop-up is left, so this check doesn't fit a stack
        // whose curtain has the spin colour.
        EXPECT_EQ(Blur(), all.empty() ? BlurLayer::None : BlurLayer::UI | BlurLayer::NormalColor);
    }
};

} // namespace

TEST_F(PopUpTest, ANewOneClosesTheTopAndGivesItBack)
{
    const Ref<SamplePopUp> first = OpenNew();
    const Ref<SamplePopUp> second = OpenNew();
    EXPECT_FALSE(first->GetRebuildData().IsOpened);
    EXPECT_FALSE(first->GetNode().IsActive());
    EXPECT_EQ(Blur(), BlurLayer::UI | BlurLayer::NormalColor);

    stack->DeletePopup().Forget();
    stack->DeletePopup().Forget(); // A second tap on the same button.
    Wait(0.5);
    EXPECT_FALSE(second);
    // The second call was meant for the same pop-up, so the one below must not be gone as well; it
    // has been opened again.
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->GetNode().IsActive());
    ExpectSettled();

    stack->DeletePopup().Forget();
    Wait(0.5);
    EXPECT_EQ(Cameras(), 0U);
    EXPECT_EQ(Blur(), BlurLayer::None);
    stack->DeletePopup().Forget(); // There is none; that is only a warning.
}

TEST_F(PopUpTest, OneThatStaysOpenIsNotOpenedAgain)
{
    const Ref<SamplePopUp> first = OpenNew();
    // Has to be set before the next pop-up is created, since that is when the top one would be
    // closed.
    StayingPopUp::LetStay(*first);
    OpenNew();
    EXPECT_TRUE(first->GetRebuildData().IsOpened);
    stack->DeletePopup().Forget();
    app.StepFrames(20);
    EXPECT_FLOAT_EQ(first->GetNode().GetInChildren<CanvasGroup>()->Alpha(), 1) << "it doesn't fade in anew";
}

TEST_F(PopUpTest, ItClosesItselfOnceWhateverElseHappens)
{
    int followed = 0;
    const auto count = engine::Lasting([&followed] { ++followed; });
    const Ref<SamplePopUp> below = OpenNew();
    const Ref<SamplePopUp> left = OpenNew();
    left->Leave(count).Forget();
    left->Leave(count).Forget(); // A second tap means this one, not the one below.
    // Puts the new pop-up into the middle of the closing animation.
    Wait(0.05);
    const Ref<SamplePopUp> above = OpenNew();
    Wait(0.5);
    EXPECT_FALSE(left);
    EXPECT_TRUE(below);
    EXPECT_TRUE(above->GetRebuildData().IsOpened);
    // Both calls to Leave were given the same callback, but only one may run it. The exchange also
    // sets the counter back to 0 for the second half.
    EXPECT_EQ(std::exchange(followed, 0), 1);
    ExpectSettled();

    // With the screen goes everybody who has asked.
    const Task<bool> leaving = above->Leave(count);
    Wait(0.05);
    Open("Next");
    Wait(0.5);
    // The task does end, but with false, and the callback isn't run, because its screen has gone.
    EXPECT_FALSE(leaving.Result());
    EXPECT_EQ(followed, 0);
}

TEST_F(PopUpTest, ItCanBeClosedAgainWhenTheFirstTryFails)
{
    auto* popUp = screen->AddComponent<StubbornPopUp>();
    // The guard against closing twice must be lifted when the first try fails. Otherwise the next
    // call would do nothing and tries would stay at 1.
    EXPECT_THROW(popUp->Leave().Result(), std::runtime_error);
    popUp->Leave().Forget();
    EXPECT_EQ(popUp->tries, 2);
}

TEST_F(PopUpTest, OneBelowCanBeDeletedByName)
{
    const Ref<SamplePopUp> first = OpenNew();
    const Ref<SamplePopUp> second = OpenNew();
    stack->DeletePopup(first).Forget();
    Wait(0.5);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second->GetRebuildData().IsOpened);
    ExpectSettled();
}

TEST_F(PopUpTest, TheColourOfTheCurtainIsThatOfWhatRemains)
{
    OpenNew();
    OpenNew(true);
    // The spin pop-up lies over a normal one, and the curtain keeps the normal colour. Only when
    // it is alone on the stack, as at the end, does its own colour show.
    EXPECT_EQ(Blur(), BlurLayer::UI | BlurLayer::NormalColor);
    stack->DeletePopup().Forget();
    Wait(0.5);
    EXPECT_EQ(Blur(), BlurLayer::UI | BlurLayer::NormalColor);
    stack->DeletePopup().Forget();
    Wait(0.5);
    OpenNew(true);
    EXPECT_EQ(Blur(), BlurLayer::UI | BlurLayer::SpinColor);
}

TEST_F(PopUpTest, TheCurtainAnswersOneTap)
{
    const Ref<SamplePopUp> popUp = OpenNew();
    auto* curtain = popUp->GetNode().FindDeep("Curtain")->Get<MainButton>();
    // The handler is called directly, without a finger, so no lock between buttons can hide a
    // second close.
    curtain->OnClick();
    curtain->OnClick();
    // Initializing again must neither add a second handler nor make the curtain answer once more:
    // a single closing sound is expected for all three clicks.
    popUp->Initialize();
    curtain->OnClick();
    EXPECT_EQ(sounds->played, std::vector{CommonSE::Close});
    Wait(0.5);
    EXPECT_FALSE(popUp);
}

TEST_F(PopUpTest, ADoubleClickDoesNotCloseWhatItOpens)
{
    // A place beside the window, where a touch meets the curtain.
    constexpr Vec2 Corner{20, 20};
    const Ref<SamplePopUp> popUp = Create(false);
    popUp->OpenWindow().Forget();
    // The window is still opening at 0.15, so the first touch is ignored; the one after a further
    // 0.5 closes it.
    Wait(0.15);
    Touch(Corner);
    Wait(0.5);
    ASSERT_TRUE(popUp);
    Touch(Corner);
    Wait(0.5);
    EXPECT_FALSE(popUp);
}

TEST_F(PopUpTest, TheOldOneMayStayUntilTheNextHasCome)
{
    const Ref<SamplePopUp> first = OpenNew();
    const Ref<PopUpFrame> frame = first->GetPopUpFrame();
    stack->InjectContainer(*services);
    // With true the pop-up leaves the list at once, but its frame stays until the next pop-up has
    // come, so there is no gap between the two.
    stack->DeletePopup(true).Forget();
    Wait(0.5);
    EXPECT_TRUE(frame);
    EXPECT_TRUE(stack->PopUps().empty());
    OpenNew();
    EXPECT_FALSE(frame);
    ExpectSettled();
}

TEST_F(PopUpTest, WindowsOpenWhileTheGameStandsStill)
{
    // With a time scale of 0 the game's clock stands still, so the animations of windows must not
    // run on it.
    app.GetLoop().SetTimeScale(0);
    const Ref<SamplePopUp> popUp = OpenNew();
    EXPECT_TRUE(popUp->GetRebuildData().IsOpened);
    stack->DeletePopup().Forget();
    Wait(0.5);
    EXPECT_TRUE(stack->PopUps().empty());
    app.GetLoop().SetTimeScale(1);

    const Ref<SamplePopUp> late = Create();
    late->OpenWindow().Forget();
    Wait(0.05);
    app.GetLoop().SetTimeScale(0); // In the middle of it.
    Wait(0.3);
    // The opening has come to its end although the clock was stopped halfway.
    EXPECT_TRUE(late->GetNode().GetInChildren<CanvasGroup>()->IsInteractable());
    app.GetLoop().SetTimeScale(1);
}

TEST_F(PopUpTest, WindowsThatAreInterruptedTellAllWhoWait)
{
    const Ref<SamplePopUp> popUp = Create();
    auto* window = popUp->GetNode().GetInChildren<MainWindow>(true);
    ASSERT_TRUE(window);
    std::string told;
    // Each callback adds its letter, so the string records who has been told and in which order.
    const auto tell = [&told](char what) { return engine::Lasting([&told, what] { told += what; }); };
    window->Open(tell('o'), CommonSE::None).Forget();
    Wait(0.05);
    window->Close(tell('c'), CommonSE::None).Forget();
    // Closing cuts the opening short, and whoever waited for the opening is told within that very
    // call.
    EXPECT_EQ(told, "o");
    Wait(0.05);
    const auto closed = window->Close(tell('d'), CommonSE::None);
    // The window is closing already; a second Close has to wait as well instead of ending at once.
    EXPECT_FALSE(closed.IsDone());
    window->Open(tell('p'), CommonSE::None).Forget();
    // The new opening ends both closings, so c and d are told in the order they were asked for. p
    // follows only when the window is open.
    EXPECT_EQ(told, "ocd");
    Wait(0.5);
    EXPECT_EQ(told, "ocdp");
    EXPECT_TRUE(window->GetNode().IsActive());
}

TEST_F(PopUpTest, OneThatIsOpenedWhileItClosesIsThere)
{
    const Ref<SamplePopUp> popUp = OpenNew();
    popUp->CloseWindow().Forget();
    // The closing has only begun. When the opening takes over, the rest of the closing must not
    // hide the window after all.
    Wait(0.05);
    popUp->OpenWindow().Forget();
    Wait(0.5);
    EXPECT_TRUE(popUp->GetNode().IsActive());
    EXPECT_TRUE(popUp->GetRebuildData().IsOpened);
}

TEST_F(PopUpTest, ARibbonGoesByItselfOrWithATap)
{
    int closed = 0;
    const auto show = [&] {
        // The 1 is how long the ribbon stays: after 0.5 it is still there, after 1.5 it has
        // closed.
        stack->CreatePopup<BlackRibbon>()->Init("コピーしました", 1, engine::Lasting([&] { ++closed; }));
    };
    show();
    Wait(0.5);
    EXPECT_EQ(closed, 0);
    Wait(1);
    EXPECT_EQ(closed, 1);
    show();
    Wait(0.4);
    // A touch ends the ribbon before its time.
    k7n::GameUiTest::Press({800, 200});
    Release();
    Wait(0.3);
    EXPECT_EQ(closed, 2);
    // Long enough for the ribbon's own time to run out too, which must not report the closing
    // again.
    Wait(2);
    EXPECT_EQ(closed, 2);
    ExpectSettled();
}

TEST_F(PopUpTest, AnUnknownPopUpIsRefusedBeforeAnythingIsMade)
{
    // The refusal has to come before a frame or camera is made, or they would be left behind
    // without a pop-up.
    EXPECT_THROW(stack->CreatePopup<UnknownPopUp>(), std::invalid_argument);
    EXPECT_TRUE(stack->PopUps().empty());
    EXPECT_EQ(Cameras(), 0U);
}

TEST_F(PopUpTest, AStackCanBeMadeAnew)
{
    OpenNew();
    OpenNew();
    std::vector<RebuildData> described;
    // The descriptions are copied out, from bottom to top, before the pop-ups they come from are
    // deleted.
    for (const auto& popUp : stack->PopUps())
        described.push_back(popUp->GetRebuildData());
    for (int i = 0; i < 2; ++i) {
        stack->DeletePopup().Forget();
        // Without this wait the second call would be taken for a second tap on the first, and one
        // pop-up would remain.
        Wait(0.5);
    }
    stack->RebuildPopUpList(described);
    Wait(0.5);
    EXPECT_EQ(stack->PopUps().size(), 2U);
    // Both are back on the stack, but only the upper one is open, as before.
    ExpectSettled();
    stack->DeletePopup().Forget();
    Wait(0.5);
    ExpectSettled();
}

TEST_F(PopUpTest, ASceneThatGoesLeavesNothingBehind)
{
    OpenNew();
    const PopUpBase* waiting = OpenNew();
    // Keeps the object itself in memory after its node has gone, so the plain pointer can still be
    // used below.
    const KeepAlive held(waiting); // As by a coroutine that waits for an answer.
    Open("Next");
    EXPECT_EQ(Cameras(), 0U);
    EXPECT_EQ(Blur(), BlurLayer::None);
    // The pop-up still exists, but its container doesn't. Asking for it must throw instead of
    // giving out a dead one.
    EXPECT_THROW(waiting->GetController()->PopUps(), ObjectDestroyed);
}

/// Taps anywhere and at any time, twice and in the middle of animations; and calls that come meanwhile.
TEST_F(PopUpTest, StandsRandomTaps)
{
    for (std::uint64_t seed = 1; seed <= 40; ++seed) {
        SCOPED_TRACE(seed);
        // The seed fixes the whole run, and the trace names it when a check fails, so a failure
        // can be repeated.
        Random random(seed);
        for (int i = 0; i < 60; ++i) {
            const auto count = static_cast<int>(stack->PopUps().size());
            // The upper bound is excluded, as the index in case 3 needs it. Of the seven values
            // two create, one deletes the top, one deletes any, one blocks touches, and 5 and 6 go
            // to the default, a tap.
            switch (random.Range(0, 7)) {
            case 0:
            case 1:
                // Keeps the stack at six pop-ups at most.
                if (count < 6)
                    Create()->OpenWindow().Forget();
                break;
            case 2:
                stack->DeletePopup().Forget();
                break;
            case 3:
                if (count > 0)
                    stack->DeletePopup(stack->PopUps()[static_cast<std::size_t>(random.Range(0, count))])
                        .Forget();
                break;
            case 4: {
                // Touches are blocked for one to three frames; the hold ends with this block of
                // braces.
                const TouchBlock::Hold hold;
                app.StepFrames(random.Range(1, 4));
                break;
            }
            default:
                GameUiTest::Press({random.Range(0.0F, 1600.0F), random.Range(0.0F, 900.0F)});
                // Between 0 and 11 frames, so some presses are quick taps and others are held
                // across an animation.
                app.StepFrames(random.Range(0, 12));
                Release();
            }
            app.StepFrames(random.Range(0, 10));
            ExpectOrder();
            if (HasFatalFailure())
                return;
        }
        Wait(0.7);
        // The stack isn't emptied between seeds: the next one starts with the pop-ups that are
        // left, once they have come to rest.
        ExpectSettled();
        EXPECT_EQ(TouchBlock::Instance().Count(), 0);
    }
}
