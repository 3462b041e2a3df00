/*
 * Checks the animator, the timeline director and authored tweens against small XML files that each
 * test writes into a temporary folder. A test builds its component on the fixture's nodes, steps
 * the loop by hand and compares positions, sizes and states at known times. Callbacks append
 * letters to one string, which shows both their order and their number. Problems are told apart by
 * two global records, the error count and the list of missing animations, and the fixture notes or
 * empties these before each test.
 */
#include "engine/anim/Animator.h"

#include "engine/anim/Missing.h"
#include "engine/anim/Timeline.h"
#include "engine/anim/TweenAnimation.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace engine;

namespace {

// Members are built from top to bottom, so the order matters: the nodes come from the scenes, and
// the loop is there before both. Title lies two levels below node, where tracks reach it as
// "Panel/Title".
struct AnimatorTest : testing::Test
{
    k7n::TemporaryFolder folder;
    Loop loop;
    Own<SceneManager> scenes = New<SceneManager>();
    Node* node = scenes->Persistent().AddRoot("Screen");
    Node* title = node->AddChild("Panel")->AddChild("Title");
    std::string calls;
    // The count runs on through the whole program, so Errors() gives only what came after this.
    int errors = LoggedErrorCount();

    AnimatorTest()
    {
        Folders::Get().content = folder;
        // Empties the list of what earlier tests missed.
        TakeMissingAnimations();
    }

    /// Each test has a file of its own name, as files are read once.
    std::string Write(std::string_view kind, std::string_view text)
    {
        const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        WriteFile(folder / kind / (name + ".xml"), text);
        return name;
    }
    // The animator sits on node, so a track without a path moves node itself.
    Animator* MakeAnimator(std::string_view text)
    {
        const std::string name = Write("animations", text);
        auto* animator = node->AddComponent<Animator>();
        animator->SetController(name);
        return animator;
    }
    auto Note(char what)
    {
        return Delegate<void()>(engine::Lasting([this, what] { calls += what; }));
    }
    void Run(double seconds)
    {
        // A sixteenth of a second is exact in binary, so times add up without rounding and tests
        // may compare with EXPECT_EQ. Run(0.5) makes eight frames; a part of a frame counts as a
        // whole one.
        for (double at = 0; at < seconds - 1e-9; at += 0.0625)
            loop.Frame(0.0625);
    }
    int Errors() const { return LoggedErrorCount() - errors; }
};

/// Plays something on the animator above it when it wakes.
class Follower : public Component
{
    COMPONENT(Follower, Component)

protected:
    // Runs as soon as its node is switched on, which may be in the middle of the animator's own
    // work.
    void OnEnable() override { GetInParent<Animator>()->Play("wave", 1); }
};
REGISTER_COMPONENT(Follower)

} // namespace

TEST_F(AnimatorTest, AStateAnimatesNodesBelowAndReportsItsTime)
{
    auto* animator = MakeAnimator(R"(<animator>
        <state name="in" length="2">
            <track node="Panel/Title" y="0: -40; 1: 0 Linear" scale="0.5: 2; 1: 1 Linear" />
            <track active="0: true; 1.5: false" />
        </state>
        <state name="out" length="0.5" speed="2"><track x="0: 0; 0.5: 100 Linear" /></state>
    </animator>)");
    EXPECT_EQ(title->AnchoredPosition().y, -40) << "It starts by itself, and at once.";
    // A quarter of the two seconds is halfway between the keys at 0 and 1, hence -20.
    Run(0.5);
    EXPECT_EQ(title->AnchoredPosition().y, -20);
    EXPECT_EQ(animator->Current().name, "in");
    EXPECT_EQ(animator->Current().normalisedTime, 0.25F);
    // Starts halfway, where x is 50. At double speed the half second lasts 0.25, so the other half
    // needs only 0.125.
    animator->Play("out", 0, 0.5F);
    EXPECT_EQ(animator->Current().length, 0.25F) << "The length is the new state's right after Play.";
    EXPECT_EQ(node->AnchoredPosition().x, 50);
    Run(0.125);
    EXPECT_EQ(node->AnchoredPosition().x, 100);
    EXPECT_TRUE(animator->Current().HasEnded());

    node->SetAnchoredPosition({7, 0});
    loop.Frame();
    EXPECT_EQ(node->AnchoredPosition().x, 7) << "What a finished state has moved is free again.";

    // Three quarters of two seconds is 1.5, just where the second track switches the node off.
    animator->Play("in", 0, 0.75F);
    EXPECT_FALSE(node->IsActiveSelf());
    EXPECT_EQ(Errors(), 0);
}

TEST_F(AnimatorTest, StatesFollowByTimeAndParameter)
{
    auto* animator = MakeAnimator(R"(<animator>
        <parameter name="IsExit" />
        <parameter name="Tap" trigger="true" />
        <parameter name="Count" value="1" />
        <state name="start" length="0.5"><next state="loop" /></state>
        <state name="loop" length="1" loop="true">
            <next state="end" when="IsExit, Count > 2" after="1" />
        </state>
        <state name="end" length="0.25"><next state="start" when="Tap" /></state>
        <any><next state="start" when="Count == 9" /></any>
    </animator>)");
    // Start takes 0.5 of this, and the 0.25 left over goes to the loop.
    Run(0.75);
    EXPECT_EQ(animator->Current().name, "loop");
    EXPECT_EQ(animator->Current().normalisedTime, 0.25F)
        << "The rest of the frame belongs to the next state.";
    animator->SetBool("IsExit", true);
    Run(1);
    EXPECT_EQ(animator->Current().normalisedTime, 1.25F) << "Not all conditions hold.";
    animator->SetInt("Count", 3);
    // This reaches 1.9375 rounds, one frame short of the end of the second. The next two frames
    // cross it, and only there may the loop be left.
    Run(0.6875);
    EXPECT_EQ(animator->Current().name, "loop");
    Run(0.125);
    EXPECT_EQ(animator->Current().name, "end") << "It leaves at the end of a loop.";
    // End is long over by then but stays, as it waits for Tap. The trigger is used up by the
    // change it causes.
    Run(1);
    animator->SetTrigger("Tap");
    Run(0.0625);
    EXPECT_EQ(animator->Current().name, "start");
    EXPECT_FALSE(animator->GetBool("Tap"));
    // IsExit and Count still hold, so after start and one round of the loop it is back in end by
    // 1.5 seconds. From there only the rule for any state can lead to start without a new Tap.
    Run(3);
    animator->SetInt("Count", 9);
    loop.Frame(0.0625);
    EXPECT_EQ(animator->Current().name, "start");
}

TEST_F(AnimatorTest, CallsComeOnceInOrderAndMayChangeTheState)
{
    // The calls stand out of order in the file on purpose; they have to come by their time.
    auto* animator = MakeAnimator(R"(<animator>
        <state name="a" length="1">
            <call at="1" name="End" /><call at="0" name="Begin" /><call at="0.5" name="Icon" value="3" />
        </state>
        <state name="loop" length="0.25" loop="true"><call at="0.25" name="Beat" /></state>
    </animator>)");
    animator->On("Begin", Note('b'));
    animator->On("Beat", Note('.'));
    animator->OnValue(
        "Icon", engine::Lasting([&](float value) { calls += std::to_string(static_cast<int>(value)); }));
    animator->On("End", engine::Lasting([&] {
                     calls += 'e';
                     animator->Play("loop");
                 }));
    Run(0.5);
    EXPECT_EQ(calls, "b3");
    // Half a second finishes the first state, whose last call starts the loop. The other half
    // holds two rounds of 0.25, hence two dots.
    Run(1);
    EXPECT_EQ(calls, "b3e..");
    calls.clear();
    animator->Play("a", 0, 1);
    loop.Frame(0.0625);
    EXPECT_EQ(calls, "e") << "A jump to the end still tells that it has ended.";
    animator->Play("a");
    // Cleared after Play, so the "b" expected below has to come from a frame and not from within
    // Play.
    calls.clear();
    loop.Frame();
    // Five seconds outlast the state by far, yet no Beat of the loop that End starts is expected
    // from the same frame.
    loop.Frame(5);
    EXPECT_EQ(calls, "b3e") << "A long frame skips none.";

    // The animator loses its own node while it is still handing out calls. Nothing may use node
    // after this frame.
    animator->On("Begin", engine::Lasting([&] { node->Destroy(); }));
    animator->Play("a");
    loop.Frame();
    EXPECT_EQ(Errors(), 0);
}

TEST_F(AnimatorTest, CrossFadeAndLayersMix)
{
    auto* animator = MakeAnimator(R"(<animator>
        <state name="left" length="9"><track x="0: -100" /></state>
        <state name="right" length="9"><track x="0: 100" /></state>
        <layer><state name="up" length="9"><track x="0: 20" y="0: 40" /></state></layer>
    </animator>)");
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{-100, 0})) << "The upper layer waits until it is told.";
    animator->CrossFade("right", 0.5F);
    // Halfway through the fade -100 and 100 meet at 0. The old state stays the current one until
    // the fade is over.
    Run(0.25);
    EXPECT_EQ(node->AnchoredPosition().x, 0);
    EXPECT_EQ(animator->Current().name, "left");
    EXPECT_EQ(animator->Next().name, "right");
    Run(0.25);
    EXPECT_EQ(node->AnchoredPosition().x, 100);
    EXPECT_FALSE(animator->IsInTransition());
    animator->Play("up", 1);
    // Half the weight goes halfway from the lower layer to the upper: x from 100 towards 20 is 60,
    // y from 0 towards 40 is 20.
    animator->SetLayerWeight(1, 0.5F);
    Run(0.25);
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{60, 20}));
}

TEST_F(AnimatorTest, WhatItWakesMayPlayOnIt)
{
    // Title has to be off before the animator starts, so that the first state's track wakes it.
    // The Follower then calls Play on the animator while that is still applying the state. Both
    // must survive: the y of the first state and the angle of the second.
    title->SetActive(false);
    title->AddComponent<Follower>();
    auto* animator = MakeAnimator(R"(<animator>
        <state name="in" length="1"><track node="Panel/Title" active="0: true" y="0: 5" /></state>
        <layer><state name="wave" length="1"><track node="Panel" x="0: 1" y="0: 2" scale="0: 3" angle="0: 4" /></state></layer>
    </animator>)");
    EXPECT_EQ(animator->Current(1).name, "wave");
    EXPECT_EQ(title->AnchoredPosition().y, 5);
    EXPECT_EQ(title->Parent()->AngleZ(), 4);
}

TEST_F(AnimatorTest, SpeedClockAndActivity)
{
    auto* animator =
        MakeAnimator(R"(<animator><state name="a" length="1" /><state name="b" length="1" /></animator>)");
    const auto time = [animator] { return animator->Current().normalisedTime; };
    loop.SetTimeScale(0);
    Run(0.25);
    EXPECT_EQ(time(), 0);
    // Unscaled, it follows the loop's own time, which passes even at a time scale of 0.
    animator->SetUnscaled(true);
    Run(0.25);
    EXPECT_EQ(time(), 0.25F);
    animator->SetSpeed(0);
    Run(0.25);
    EXPECT_EQ(time(), 0.25F);
    animator->SetSpeed(100);
    // At this speed a frame of a hundredth of a second covers the whole state.
    loop.Frame();
    EXPECT_GE(time(), 1);

    animator->SetSpeed(1);
    animator->Play("b");
    Run(0.25);
    animator->SetEnabled(false);
    Run(0.25);
    animator->SetEnabled(true);
    EXPECT_EQ(animator->Current().name, "b") << "A switched-off one goes on where it was.";
    node->SetActive(false);
    node->SetActive(true);
    EXPECT_EQ(animator->Current().name, "a") << "An object that comes back plays from the start.";
    // A Play on an object that is off is kept and replaces the first state when it comes back.
    node->SetActive(false);
    animator->Play("b");
    node->SetActive(true);
    EXPECT_EQ(animator->Current().name, "b");
}

TEST_F(AnimatorTest, MissingArtHangsNobody)
{
    auto* animator = node->AddComponent<Animator>();
    // No such file exists. States asked of it count as ended at once, on layers it never had too,
    // so that code waiting for an animation goes on.
    animator->SetController("Nowhere");
    animator->SetBool("IsExit", true);
    EXPECT_TRUE(animator->Current().HasEnded());
    animator->Play("PM_UI_in", 3);
    EXPECT_EQ(animator->Current(3).name, "PM_UI_in");
    EXPECT_TRUE(animator->Current(3).HasEnded());
    EXPECT_TRUE(animator->PlayToEnd("x").IsDone());
    EXPECT_TRUE(animator->WaitForState("y").IsDone());
    // Missing art goes on this list and not into the error log, which stays empty.
    const auto missing = TakeMissingAnimations();
    EXPECT_EQ(missing.size(), 5U);
    EXPECT_EQ(missing.front(), "Nowhere: PM_UI_in");
    EXPECT_EQ(Errors(), 0);
}

TEST_F(AnimatorTest, WaitsEndWithTheStateOrTheAnimator)
{
    auto* animator = MakeAnimator(R"(<animator>
        <parameter name="Close" />
        <state name="in" length="0.5"><next state="loop" /></state>
        <state name="loop" length="0.5" loop="true"><next state="out" when="Close" /></state>
        <state name="out" length="0.5" />
    </animator>)");
    const auto in = animator->PlayToEnd("in");
    // The state's time is just up here, but the wait ends only with the next frame.
    Run(0.5);
    EXPECT_FALSE(in.IsDone());
    Run(0.0625);
    EXPECT_TRUE(in.IsDone());
    animator->Play("loop");
    // The wait begins while the loop still plays and has to last through four rounds of it until
    // Close is set.
    const auto out = animator->WaitForState("out");
    Run(2);
    animator->SetBool("Close", true);
    Run(0.25);
    EXPECT_FALSE(out.IsDone());
    Run(0.5);
    EXPECT_TRUE(out.IsDone());
    const auto cut = animator->PlayToEnd("loop");
    // Without an animator nothing could finish this wait any more, and whoever waits would hang.
    node->Destroy();
    loop.Frame();
    EXPECT_TRUE(cut.IsDone());
}

TEST_F(AnimatorTest, BrokenFilesAreReportedByLineAndPlayWhatTheyCan)
{
    std::vector<std::string> lines;
    const int listener = AddLogListener([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
    auto* animator = MakeAnimator("<animator>\n"
                                  "<state name='a' clip='none'>\n"
                                  "<track x='0: 5; oops' y='0: 3' colour='0: 1' />\n"
                                  "<next state='nowhere' />\n"
                                  "<next state='a' when='Nothing' />\n"
                                  "</state></animator>");
    // The listener writes to a local vector, so it goes before ASSERT_EQ may leave the test.
    RemoveLogListener(listener);
    // The unreadable key costs the whole x track, so x stays 0, while y from the same element
    // still plays.
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{0, 3}));
    ASSERT_EQ(lines.size(), 5U);
    for (const auto& [index, place] :
         {std::pair{0, ".xml:2: "}, {1, ".xml:3: "}, {2, ".xml:3: "}, {4, ".xml:4: "}})
        EXPECT_NE(lines[static_cast<std::size_t>(index)].find(place), std::string::npos)
            << lines[static_cast<std::size_t>(index)];
    loop.Frame(1);
    loop.Frame(1);
    EXPECT_TRUE(animator->Current().HasEnded());
}

TEST_F(AnimatorTest, TimelineShowsAnyTimeAndItsClipsCanBeChanged)
{
    const std::string name = Write("timelines", R"(<timeline>
        <track name="Title" y="0: 0; 1: 10 Linear" />
        <track name="Box">
            <clip name="b" at="1" length="0.5" ease="Linear"><size from="80 10" to="0 10" /></clip>
            <clip name="a" at="0.25" length="0.5" ease="Linear"><size from="0 10" to="80 10" /></clip>
        </track>
    </timeline>)");
    // The node's name differs from the track's, so only Bind can join them. Title is never bound
    // and is found by its name.
    Node* box = node->AddChild("Other");
    auto* director = node->AddComponent<Director>();
    director->playsByItself = false;
    director->SetTimeline(name);
    director->Bind("Box", box);
    EXPECT_THROW(director->Bind("Bix", box), std::invalid_argument);
    // Replaces the 80 from the file, which the widths below show.
    director->FindTrack("Box")->FindClip("a")->SetEndSize({200, 20});
    EXPECT_EQ(director->Duration(), 1.5F);
    // Clip a runs from 0.25 to 0.75, so 0.5 is halfway to 200. Its end holds through the gap at
    // 0.9, and 1.25 is halfway through b, from 80 to 0. That b stands first in the file makes no
    // difference.
    for (const auto& [time, width] : {std::pair{0.0, 0.0F}, {0.5, 100}, {0.9, 200}, {1.25, 40}, {7, 0}}) {
        director->SetTime(time);
        director->Evaluate();
        EXPECT_EQ(box->Size().x, width) << time;
    }
    EXPECT_EQ(title->AnchoredPosition().y, 10);

    director->stopped.Add(Note('s'));
    // The time was left at 7, beyond the end, yet Play starts over: it still runs after 1 of 1.5
    // seconds.
    director->Play();
    Run(1);
    EXPECT_TRUE(director->IsPlaying());
    Run(0.5);
    EXPECT_FALSE(director->IsPlaying());
    EXPECT_EQ(calls, "s");

    // Without a timeline Bind takes any name instead of throwing, and playing is over within two
    // frames.
    director->SetTimeline("Nowhere");
    director->Bind("Anything", box);
    EXPECT_TRUE(director->PlayToEnd().IsDone() || (Run(0.125), true));
    EXPECT_FALSE(director->IsPlaying());
    EXPECT_EQ(Errors(), 0);
}

TEST_F(AnimatorTest, AuthoredTweensRestartFromTheirFirstValue)
{
    auto* tween = node->AddComponent<TweenAnimation>();
    // No first value is authored, so the tween takes the scale it finds at the first Restart.
    node->SetScale(0.5F);
    tween->property = "scale";
    tween->to = "1.5";
    tween->duration = 1;
    tween->delay = 0.25F;
    tween->ease = Ease::Linear;
    tween->completed.Add(Note('c'));
    tween->Restart();
    // The delay takes 0.25, and half of the tween leads from 0.5 to 1.
    Run(0.75);
    EXPECT_EQ(node->Scale(), (Vec2{1, 1}));
    tween->duration = 0.5F;
    // Restarts in mid-run: it goes back to 0.5, not on from 1, and the run cut short never reports
    // completion.
    tween->Restart();
    EXPECT_EQ(node->Scale(), (Vec2{0.5F, 0.5F}));
    Run(0.75);
    EXPECT_EQ(node->Scale(), (Vec2{1.5F, 1.5F}));
    EXPECT_EQ(calls, "c");
    tween->Restart();
    Run(1);
    EXPECT_EQ(calls, "cc");
}

TEST_F(AnimatorTest, SceneFilesHoldTweens)
{
    // A single number stands for both axes. The curve may overshoot: at 0.5 it gives 1.5, which
    // makes 1.5 and 3 of the target "1 2". Nobody calls Restart here, so the tween has to start by
    // itself.
    const std::string name = Write("templates", R"(<template><node>
        <TweenAnimation property="scale" from="0" to="1 2" duration="1" curve="0: 0; 0.5: 1.5 Linear; 1: 1"/>
    </node></template>)");
    Node* made = Instantiate(name, node);
    Run(0.5);
    EXPECT_EQ(made->Scale(), (Vec2{1.5F, 3}));
    EXPECT_EQ(Errors(), 0);
}
