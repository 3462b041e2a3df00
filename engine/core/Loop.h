#pragma once

#include "engine/core/Task.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace engine {

/// The steps of one frame, in their order. `FixedUpdate` runs 0 to n times a frame, 50 times a second of
/// game time.
enum class Phase
{
    FixedUpdate,
    Update,
    Tween,
    Animation,
    LateUpdate,
    Render,
    EndOfFrame
};

/// The app's one clock and frame loop. Everything that moves reads it: tweens, animators, delays,
/// particles, the silent sound driver.
///
/// A window drives it with real time. Tests step it: time then passes only by `Frame`, always in the same
/// way, and stands still while background work (files, decompression, transfers) is under way.
class Loop
{
public:
    enum class Drive
    {
        RealTime,
        Stepped
    };

    explicit Loop(Drive drive = Drive::Stepped);
    ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;

    /// The loop of this process. There is one at a time.
    static Loop& Get();
    static bool Exists();

    bool IsStepped() const { return drive == Drive::Stepped; }

    /// Runs one frame that is this long in unscaled seconds.
    void Frame(double seconds = 1.0 / 60);

    double Time() const { return time; }
    double DeltaTime() const { return delta; }
    double UnscaledTime() const { return unscaledTime; }
    double UnscaledDeltaTime() const { return unscaledDelta; }
    double TimeScale() const { return timeScale; }
    void SetTimeScale(double scale) { timeScale = scale; }
    std::uint64_t FrameCount() const { return frameCount; }
    static constexpr double FixedStep = 0.02;
    /// Monotonic seconds since the start, sleep included. In a stepped loop it is the unscaled time.
    double RealtimeSinceStartup() const;

    /// Calls a subsystem every frame; smaller orders first.
    int AddHandler(Phase phase, int order, std::function<void()> handler);
    void RemoveHandler(int id);

    /// Runs an action on the main thread, before the next frame's steps. Callable from any thread.
    void Post(std::function<void()> action);

    /// Runs a job on the thread pool; use `InBackground`.
    void RunOnPool(std::function<void()> job);

    /// While a hold exists, a stepped loop waits for it (and for what it posts) before time goes on.
    /// For work that other threads do, such as a transfer. May be released on any thread.
    using Hold = std::shared_ptr<void>;
    [[nodiscard]] Hold HoldTime();

    /// Runs what other threads posted, without a frame.
    void RunPosted();
    /// Spends the time between two frames on what other threads post: whoever waits for a file or a transfer
    /// goes on at once, not with the next frame.
    void RunPostedUntil(std::chrono::steady_clock::time_point end);

    /// Runs an action when the loop ends, while it still takes posts: for subsystems with threads of their
    /// own.
    void AtEnd(std::function<void()> action);
    /// Stops background work and cancels all that wait, while what they use still lives. The destructor does
    /// it too; no frame may follow.
    void End();

    /// Registers a wait that is looked at once in each such phase; use the functions below.
    Task<> Wait(Phase phase, std::function<bool()> isOver, CancellationToken token);

private:
    struct Impl;
    void RunPhase(Phase phase);

    Drive drive;
    double time = 0;
    double delta = 0;
    double unscaledTime = 0;
    double unscaledDelta = 0;
    double timeScale = 1;
    double fixedRest = 0;
    std::uint64_t frameCount = 0;
    std::unique_ptr<Impl> impl;
};

/// Waits for the next frame's update; `count` of them.
Task<> NextFrame(CancellationToken token = {});
Task<> DelayFrames(int count, CancellationToken token = {});
Task<> NextFixedUpdate(CancellationToken token = {});
/// Waits until this frame is drawn.
Task<> EndOfFrame(CancellationToken token = {});
/// Waits on game time, which stands still at time scale 0.
Task<> Delay(int milliseconds, CancellationToken token = {});
Task<> DelayUnscaled(int milliseconds, CancellationToken token = {});
/// Looks once a frame, the first time at once.
Task<> WaitUntil(std::function<bool()> condition, CancellationToken token = {});
/// For how long somebody waits at most.
struct Within
{
    explicit Within(double seconds, bool isUnscaled = false) : seconds(seconds), isUnscaled(isUnscaled) {}
    static Within Unscaled(double seconds) { return Within(seconds, true); }

    double seconds;
    bool isUnscaled;
};
/// The same with a limit. False when the time was over first.
Task<bool> WaitUntil(std::function<bool()> condition, Within limit, CancellationToken token = {});
/// Waits for all of them, but no longer than this in unscaled time. What becomes of them is not asked.
Task<> WaitAtMost(double seconds, std::vector<Task<>> tasks, CancellationToken token = {});
/// Ends with the task or, cancelled, with the token. The task itself goes on.
Task<> WithCancellation(Task<> task, CancellationToken token);

/// Runs a function on the thread pool and comes back to the main thread with its result.
template <class F, class R = std::invoke_result_t<F>>
Task<R> InBackground(F function)
{
    struct Job
    {
        explicit Job(F function) : function(std::move(function)) {}
        F function;
        std::conditional_t<std::is_void_v<R>, char, std::optional<R>> result{};
        std::exception_ptr error;
        CompletionSource<R> source;
    };
    auto job = std::make_unique<Job>(std::move(function));
    auto task = job->source.GetTask();
    Loop& loop = Loop::Get();
    // The job is owned by turns: waiters may only ever be resumed on the main thread.
    loop.RunOnPool([job = job.release(), &loop, hold = loop.HoldTime()]() mutable {
        try {
            if constexpr (std::is_void_v<R>)
                job->function();
            else
                job->result.emplace(job->function());
        } catch (...) {
            job->error = std::current_exception();
        }
        loop.Post([job = std::shared_ptr<Job>(job), hold = std::move(hold)] {
            if (job->error)
                job->source.TrySetException(job->error);
            else if constexpr (std::is_void_v<R>)
                job->source.TrySetResult();
            else
                job->source.TrySetResult(std::move(*job->result));
        });
    });
    return task;
}

} // namespace engine
