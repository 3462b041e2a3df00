/*
 * Drives tweens, sequences and curves with hand-fed frame times and compares the values and
 * callbacks they produce. Most tweens here move the fixture's one number through To, while Note
 * adds a letter to the log, so that a string such as "CK" proves both which callbacks ran and in
 * what order. Steps are mostly binary fractions such as 0.125 s, which add up exactly and allow
 * values to be compared for equality.
 */
#include "engine/anim/Tween.h"

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct TweenTest : testing::Test
{
    // Declared first, so it exists before the scenes and outlives them. Tweens are never handed a
    // loop, yet they run on this one.
    Loop loop;
    Own<SceneManager> scenes = New<SceneManager>();
    Node* node = scenes->Persistent().AddRoot("Node");
    float value = 0;
    std::string log;

    Tween To(float end, float seconds)
    {
        return Tweens::To<float>([this] { return value; }, [this](const float& to) { value = to; }, end,
                                 seconds);
    }
    std::function<void()> Note(const char* what)
    {
        return [this, what] { log += what; };
    }
    void Run(double seconds, double step = 0.125)
    {
        for (double at = 0; at < seconds - 1e-9; at += step)
            loop.Frame(step);
    }
};

} // namespace

TEST_F(TweenTest, RunsFromWhatItFindsToItsEnd)
{
    auto tween = Tweens::Move(node, {100, 40}, 1).SetEase(Ease::Linear).SetDelay(0.5F);
    // The start value is read only after OnStart, when the delay is over: the node then goes from
    // {20, 0} to {100, 40} and is at {60, 20} halfway.
    tween.OnStart([this] { node->SetAnchoredPosition({20, 0}); }).OnComplete(Note("C")).OnKill(Note("K"));
    Run(0.5);
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{20, 0}));
    Run(0.5);
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{60, 20}));
    EXPECT_TRUE(tween.IsActive());
    Run(0.5);
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{100, 40}));
    EXPECT_FALSE(tween.IsActive());
    EXPECT_EQ(log, "CK");
}

TEST_F(TweenTest, EndsInTheFrameThatReachesItsTime)
{
    // 0.3 s are 18 frames; neither the sum of the steps nor the float may cost another one.
    To(1, 0.3F);
    for (int i = 0; i < 17; ++i)
        loop.Frame();
    EXPECT_LT(value, 1);
    loop.Frame();
    EXPECT_EQ(value, 1);
}

TEST_F(TweenTest, LoopsAndSettings)
{
    // Where two rounds meet, the value already belongs to the next one: Restart shows 10 after 1
    // s, not 20. Incremental adds the 10 gained to the second round and ends at 30. Relative makes
    // the end 10 + 20 = 30, and From swaps start and end. An ease that reaches only 0.5 leaves the
    // value at 15, since the end isn't forced.
    struct
    {
        std::function<void(Tween&)> set;
        std::vector<float> values; ///< After each quarter of a second, from 10 towards 20 in one second.
    } const cases[] = {
        {[](Tween& t) { t.SetLoops(2); }, {12.5F, 15, 17.5F, 10, 12.5F, 15, 17.5F, 20, 20}},
        {[](Tween& t) { t.SetLoops(2, LoopType::Yoyo); }, {12.5F, 15, 17.5F, 20, 17.5F, 15, 12.5F, 10, 10}},
        {[](Tween& t) { t.SetLoops(-1, LoopType::Yoyo); },
         {12.5F, 15, 17.5F, 20, 17.5F, 15, 12.5F, 10, 12.5F}},
        {[](Tween& t) { t.SetLoops(2, LoopType::Incremental); },
         {12.5F, 15, 17.5F, 20, 22.5F, 25, 27.5F, 30, 30}},
        {[](Tween& t) { t.From(); }, {17.5F, 15, 12.5F, 10, 10}},
        {[](Tween& t) { t.SetRelative(); }, {15, 20, 25, 30, 30}},
        {[](Tween& t) { t.SetRelative().From(); }, {25, 20, 15, 10, 10}},
        {[](Tween& t) { t.SetEase(Ease::InQuad); }, {10.625F, 12.5F, 15.625F, 20}},
        {[](Tween& t) { t.SetEase([](float x) { return x / 2; }); }, {11.25F, 12.5F, 13.75F, 15}},
    };
    for (int number = 0; const auto& [set, values] : cases) {
        value = 10;
        auto tween = To(20, 1).SetEase(Ease::Linear);
        set(tween);
        std::vector<float> seen;
        for (std::size_t i = 0; i < values.size(); ++i) {
            loop.Frame(0.25);
            seen.push_back(value);
        }
        EXPECT_EQ(seen, values) << "case " << number++;
        // The endless case would otherwise go on writing the value during the next one.
        tween.Kill();
    }
}

TEST_F(TweenTest, WithoutDurationActsAtOnceButNotBeforeItsDelay)
{
    To(5, 0).OnComplete(Note("C"));
    EXPECT_EQ(value, 5);
    loop.Frame();
    EXPECT_EQ(log, "C");
    // Waiting for a tween without duration finishes it on the spot, callback included; no frame
    // runs before the log is checked.
    EXPECT_TRUE(To(7, 0).OnComplete(Note("D")).Wait().IsDone());
    EXPECT_EQ(log, "CD");

    To(9, 0).SetDelay(0.5F);
    EXPECT_EQ(value, 7);
    Run(0.5);
    EXPECT_EQ(value, 9);
}

TEST_F(TweenTest, KillStopsAndCompletionJumpsWithCallbacks)
{
    for (const bool complete : {false, true}) {
        value = 0;
        log.clear();
        const Own<Node> target = New<Node>();
        const Own<Node> other = New<Node>();
        To(8, 1).SetEase(Ease::Linear).SetTarget(target.Get()).OnComplete(Note("C")).OnKill(Note("K"));
        To(100, 1).SetTarget(other.Get());
        Run(0.5);
        Tweens::Kill(other.Get());
        // Both tweens wrote to the same number. This puts back what the first alone would have
        // reached, 8 * 0.5, so that a mere kill can be told from a jump to 8.
        value = 4;
        EXPECT_EQ(Tweens::Kill(target.Get(), complete), 1);
        EXPECT_EQ(value, complete ? 8 : 4);
        EXPECT_EQ(log, complete ? "CK" : "K");
        EXPECT_EQ(Tweens::Kill(target.Get(), complete), 0);
        Run(1);
        EXPECT_EQ(value, complete ? 8 : 4);
    }
    auto endless = To(8, 1).SetLoops(-1).OnComplete(Note("never"));
    // There is no last round to jump to, so the tween just ends, without its callback.
    endless.Complete();
    EXPECT_FALSE(endless.IsActive());
    EXPECT_EQ(log, "CK");
}

TEST_F(TweenTest, WaitingGoesOnHoweverItEnds)
{
    // Captures nothing and takes the tween and token by value, as a coroutine's parameters must
    // last beyond its first suspension. It writes "!" if the tween is over by the time the wait
    // returns.
    const auto wait = [](Tween tween, CancellationToken token, bool complete, std::string& out) -> Task<> {
        co_await tween.Wait(token, complete);
        out += tween.IsActive() ? "?" : "!";
    };
    CancellationSource source;
    const auto ended = wait(To(1, 0.5F), {}, false, log);
    Tween slow = To(1, 9);
    const auto killed = wait(slow, {}, false, log);
    const auto orphaned = wait(Tweens::Scale(node, 3, 9), {}, false, log);
    Run(0.5);
    EXPECT_EQ(log, "!");
    slow.Kill();
    EXPECT_EQ(log, "!!");
    node->Destroy();
    loop.Frame();
    EXPECT_EQ(log, "!!!");

    value = 0;
    const auto cut = wait(To(10, 1).SetEase(Ease::Linear), source.Token(), false, log);
    Run(0.5);
    source.Cancel();
    EXPECT_EQ(value, 5);
    // The token is already cancelled, so the wait returns at once, and because of the true the
    // tween jumps to 10. The one before was cut off and stayed at 5.
    const auto jumped = wait(To(10, 1), source.Token(), true, log);
    EXPECT_EQ(value, 10);
    EXPECT_EQ(log, "!!!!!");
    EXPECT_TRUE(cut.IsDone() && jumped.IsDone() && ended.IsDone() && killed.IsDone() && orphaned.IsDone());
}

TEST_F(TweenTest, CallbacksMayStartAndKillTweens)
{
    // Each one starts the next and kills the other, many times over within one frame's step.
    int count = 0;
    Tween former;
    std::function<void()> next = [&] {
        ++count;
        // The first time round this is still an empty handle, on which Kill must do nothing.
        former.Kill();
        former = To(1, 0.1F);
        if (count < 50)
            To(1, 0).OnComplete(next);
    };
    To(1, 0).OnComplete(next);
    Run(10);
    EXPECT_EQ(count, 50);

    Tween self;
    self = Tweens::Progress([&](float) { self.Kill(); }, 1).OnComplete(Note("never"));
    Tween again;
    again = To(1, 0.25F).OnComplete([&] {
        log += "C";
        if (log.size() < 3)
            again.Restart();
    });
    Run(2);
    EXPECT_EQ(log, "CCC");
}

TEST_F(TweenTest, AFailingCallbackEndsItsTweenOnly)
{
    Tweens::Progress([](float) { throw std::runtime_error("broken"); }, 1);
    // The owner is a temporary, so the node is gone after this statement and the tween below works
    // with a dead reference. Four frames and two broken tweens may add just one error in all.
    const Ref<Node> gone = New<Node>();
    Tweens::Progress([gone](float) { gone->SetScale(1); }, 1);
    auto other = To(1, 1);
    const int errors = LoggedErrorCount();
    Run(0.5);
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
    EXPECT_TRUE(other.IsActive());
}

TEST_F(TweenTest, ClocksAndPause)
{
    float real = 0;
    Tweens::Progress([&](float part) { real = part; }, 1).SetEase(Ease::Linear).SetUnscaled();
    auto tween = To(1, 1).SetEase(Ease::Linear);
    loop.SetTimeScale(0);
    Run(0.5);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(real, 0.5F);
    loop.SetTimeScale(1);
    Run(0.25);
    tween.Pause();
    Run(0.25);
    EXPECT_EQ(value, 0.25F);
    tween.Play();
    Run(0.25);
    EXPECT_EQ(value, 0.5F);
}

TEST_F(TweenTest, SequencePlaysInOrder)
{
    Sequence sequence;
    // The parts lie at 0 to 1 s, with the scaling beside the first half, and at 1.5 to 2.5 s,
    // where the last one spends 0.5 s on its delay. The inserted callback at 0.5 s adds no length.
    sequence.Append(To(10, 1).SetEase(Ease::Linear))
        .Join(Tweens::Scale(node, 3, 0.5F).SetEase(Ease::Linear))
        .AppendCallback(Note("a"))
        .AppendInterval(0.5F)
        .Append(To(0, 0.5F).SetEase(Ease::Linear).SetDelay(0.5F).OnComplete(Note("c")))
        .InsertCallback(0.5F, Note("b"));
    sequence.OnComplete(Note("!"));
    EXPECT_EQ(sequence.Duration(), 2.5F);
    Run(0.5);
    EXPECT_EQ(value, 5);
    EXPECT_EQ(node->Scale(), (Vec2{3, 3}));
    EXPECT_EQ(log, "b");
    Run(0.5);
    value = 8; // Others may change it in between: each part starts from what it finds.
    Run(1.25);
    // The last part set out from 8 at 2 s, so at 2.25 s it is halfway to 0.
    EXPECT_EQ(value, 4);
    Run(0.25);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(log, "bac!");
}

TEST_F(TweenTest, SequencesLoop)
{
    struct
    {
        LoopType type;
        std::vector<float> values; ///< Each half second; up by 10 in one second, then to 50 in another.
        const char* calls;
    } const cases[] = {
        {LoopType::Restart, {5, 10, 30, 0, 5, 10, 30, 50, 50}, "xx"},
        {LoopType::Yoyo, {5, 10, 30, 50, 30, 10, 5, 0, 0}, "x"},
        {LoopType::Incremental, {5, 10, 30, 50, 55, 60, 55, 50, 50}, "xx"},
    };
    for (const auto& [type, values, calls] : cases) {
        value = 0;
        log.clear();
        // On the way back Yoyo skips the callback, hence one "x". The second Incremental round
        // sets out from 50: the relative part climbs to 60, but the other still heads for 50 and
        // so comes down again.
        Sequence()
            .Append(To(10, 1).SetEase(Ease::Linear).SetRelative())
            .AppendCallback(Note("x"))
            .Append(To(50, 1).SetEase(Ease::Linear))
            .SetLoops(2, type);
        std::vector<float> seen;
        for (std::size_t i = 0; i < values.size(); ++i) {
            Run(0.5, 0.25);
            seen.push_back(value);
        }
        EXPECT_EQ(seen, values) << static_cast<int>(type);
        EXPECT_EQ(log, calls) << static_cast<int>(type);
    }
}

TEST_F(TweenTest, ASequenceEndsWithTheLastOfWhatItMoves)
{
    Node* other = scenes->Persistent().AddRoot("Other");
    Sequence sequence;
    sequence.Append(Tweens::Scale(node, 2, 1))
        .Join(Tweens::Scale(other, 2, 1))
        .AppendInterval(1)
        .SetLoops(-1);
    // Has only the destroyed node as its target and ends with it, while the sequence still has the
    // other node to move.
    auto nested = Tweens::MoveX(node, 5, 9);
    node->Destroy();
    Run(3);
    EXPECT_TRUE(sequence.IsActive());
    EXPECT_FALSE(nested.IsActive());
    other->Destroy();
    loop.Frame();
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(TweenTest, NumbersAreRounded)
{
    // Too large for a signed 32-bit number, and a float couldn't tell it from the end. Halfway is
    // 1.5 more, which rounds to 2.
    unsigned count = 4'000'000'000;
    Tweens::To<unsigned>([&] { return count; }, [&](const unsigned& to) { count = to; }, 4'000'000'003, 1)
        .SetEase(Ease::Linear);
    Run(0.5);
    EXPECT_EQ(count, 4'000'000'002);
    Run(0.5);
    EXPECT_EQ(count, 4'000'000'003);
}

TEST_F(TweenTest, AShakeLeavesTheNodeInItsPlace)
{
    node->SetAnchoredPosition({10, 20});
    Tweens::Shake(node, 0.75F, 30);
    float furthest = 0;
    // 0.75 s are 45 frames; the last one, after this loop, must put the node back exactly.
    for (int i = 0; i < 44; ++i) {
        loop.Frame();
        furthest = std::max(furthest, (node->AnchoredPosition() - Vec2{10, 20}).Length());
    }
    EXPECT_GT(furthest, 15);
    EXPECT_LE(furthest, 30.01F);
    loop.Frame();
    EXPECT_EQ(node->AnchoredPosition(), (Vec2{10, 20}));
}

TEST(TweenLoop, AbandonedWaitsAreCancelledWithTheLoop)
{
    Task<> task;
    {
        const Loop loop;
        task = Tweens::DelayedCall(1, [] {}).Wait();
    }
    EXPECT_EQ(task.Status(), TaskStatus::Canceled);
}

TEST(Curve, EasesStartAndEndWhereTheyShould)
{
    // Relies on Step being the last ease and on the values counting up from 0.
    for (int i = 0; i <= static_cast<int>(Ease::Step); ++i) {
        const auto ease = static_cast<Ease>(i);
        EXPECT_EQ(Evaluate(ease, 0), 0) << i;
        EXPECT_EQ(Evaluate(ease, 1), 1) << i;
        // Jumps instead of nearing its end, so the checks just beside 0 and 1 don't apply.
        if (ease == Ease::Step)
            continue;
        EXPECT_NEAR(Evaluate(ease, 1e-4F), 0, 0.02) << i;
        EXPECT_NEAR(Evaluate(ease, 1 - 1e-4F), 1, 0.02) << i;
    }
    EXPECT_FLOAT_EQ(Evaluate(Ease::OutQuad, 0.5F), 0.75F);
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutCubic, 0.25F), 0.0625F);
    EXPECT_GT(Evaluate(Ease::OutBack, 0.7F), 1.05F);
    EXPECT_LT(Evaluate(Ease::OutBounce, 0.5F), 0.8F);
}

TEST(Curve, ReadsItsTextForm)
{
    // An ease shapes the way towards its own key: at 0.25 the values are halfway, 2 and 15, while
    // Step keeps 20 until time 1. Times after the last key give its values.
    const Curve curve = Curve::Parse("0: 0 10; 0.5: 4 20 Linear; 1: 4 0 Step ;");
    EXPECT_EQ(curve.At(0.25F)[0], 2);
    EXPECT_EQ(curve.At(0.25F)[1], 15);
    EXPECT_EQ(curve.At(0.75F)[1], 20);
    EXPECT_EQ(curve.At(9)[1], 0);
    EXPECT_FLOAT_EQ(static_cast<float>(Curve::Parse("0: #fff; 1: #ff0000 Linear").At(0.5F)[1]), 0.5F);
    EXPECT_FLOAT_EQ(Curve::Parse("InQuad")(0.5F), 0.25F);
    // Among these are falling and negative times, a fifth value and a key with an ease but no
    // value.
    for (const char* bad : {"abc", "0", "0:", "x: 1", "0: 1 Fast", "1: 0; 0.5: 1", "0: 1 2 3 4 5",
                            "0: Linear", "0: 1 2 3 4 true", "0: nan", "-1: 0"})
        EXPECT_THROW(Curve::Parse(bad), std::invalid_argument) << bad;
}
