/*
 * Drives the app from one main thread: a frame runs what other threads posted, moves the clocks
 * on, then calls the handlers of each phase and resumes those waits of the phase whose condition
 * holds. The waiting functions further down build on Loop::Wait, which parks a condition until its
 * phase comes round. Pool threads take jobs from a queue and bring results back through Post, so
 * handlers and waits need no lock, unlike the posted actions, the jobs and the count of holds.
 */
#include "engine/core/Loop.h"

#include "engine/core/Log.h"

#include <time.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cassert>
#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <thread>

namespace engine {

namespace {

Loop* current = nullptr;

double MonotonicSeconds()
{
    // Unlike the steady clock of the library, this one also counts while the machine sleeps.
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

/// What fails must not keep the rest of the frame from running.
void Run(const std::function<void()>& step)
{
    try {
        step();
    } catch (const std::exception& e) {
        LogError(std::string("a frame step failed: ") + e.what());
    }
}

constexpr std::size_t PhaseCount = static_cast<std::size_t>(Phase::EndOfFrame) + 1;

} // namespace

struct Loop::Impl
{
    struct Handler
    {
        int id;
        int order;
        std::function<void()> call;
    };
    struct Waiter
    {
        std::function<bool()> isOver;
        CancellationToken token;
        CompletionSource<> source;
        std::exception_ptr error = nullptr; ///< What looking at it led to.

        // With a cancelled token the condition is not asked at all. One that throws counts as due
        // too, so that its error reaches the task that waits.
        bool IsDue()
        {
            try {
                return token.IsCancellationRequested() || isOver();
            } catch (...) {
                error = std::current_exception();
                return true;
            }
        }
    };

    std::array<std::list<Handler>, PhaseCount> handlers;
    /// Their conditions may start further waits, which must not move them.
    std::array<std::deque<Waiter>, PhaseCount> waiters;
    std::vector<Waiter> resumed; ///< Empty; its memory serves again in each frame.
    int nextHandler = 1;
    double started = MonotonicSeconds();

    std::mutex lock;
    std::condition_variable postedOrReleased;
    std::vector<std::function<void()>> posted;
    int holds = 0;

    std::condition_variable jobAdded;
    std::deque<std::function<void()>> jobs;
    std::vector<std::thread> threads;
    bool stopping = false;
    std::vector<std::function<void()>> atEnd;

    void Work()
    {
        std::unique_lock guard(lock);
        while (true) {
            jobAdded.wait(guard, [this] { return stopping || !jobs.empty(); });
            if (jobs.empty())
                return;
            auto job = std::move(jobs.front());
            jobs.pop_front();
            guard.unlock();
            job();
            // What the job captured goes before the lock is taken again: a Hold among it locks the
            // same mutex when released.
            job = nullptr;
            guard.lock();
        }
    }

    /// Once they have done all that there is.
    void StopThreads()
    {
        {
            const std::lock_guard guard(lock);
            stopping = true;
        }
        jobAdded.notify_all();
        for (std::thread& thread : std::exchange(threads, {}))
            thread.join();
    }

    void ResumeDue(std::deque<Waiter>& list)
    {
        // A resumed task may wait again: that is looked at in the next frame.
        std::vector<Waiter> due = std::exchange(resumed, {});
        // The size is read anew each time, since a condition may add waits. Erasing moves the next
        // waiter to place i, so i stays.
        for (std::size_t i = 0; i < list.size();) {
            if (list[i].IsDue()) {
                due.push_back(std::move(list[i]));
                list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
            } else {
                ++i;
            }
        }
        for (Waiter& waiter : due) {
            // The token is asked again: a waiter whose condition held, but whose token was
            // cancelled by one resumed before it, still ends as cancelled.
            if (waiter.token.IsCancellationRequested())
                waiter.source.TrySetCanceled();
            else if (waiter.error)
                waiter.source.TrySetException(waiter.error);
            else
                waiter.source.TrySetResult();
        }
        due.clear();
        resumed = std::move(due);
    }
};

Loop::Loop(Drive drive) : drive(drive), impl(std::make_unique<Impl>())
{
    assert(!current && "one loop at a time");
    current = this;
}

Loop::~Loop()
{
    End();
    current = nullptr;
}

void Loop::End()
{
    // Cancelled tasks may start further work and further waits.
    for (int round = 0; round < 100; ++round) {
        // A round runs the end actions, lets the pool finish its queue, then drops handlers, waits
        // and posts. Rounds repeat until one finds nothing left, and the limit of 100 stops work
        // that keeps renewing itself.
        const auto actions = std::exchange(impl->atEnd, {});
        bool any = !actions.empty();
        for (const auto& action : actions)
            action();
        impl->StopThreads();
        // Subsystems that live in their handlers go before those who wait.
        for (auto& list : impl->handlers)
            any |= !std::exchange(list, {}).empty();
        for (auto& list : impl->waiters) {
            for (auto& waiter : std::exchange(list, {})) {
                waiter.source.TrySetCanceled();
                any = true;
            }
        }
        // Posts left over are dropped without being run. They are destroyed outside the lock,
        // because releasing a Hold inside one takes it.
        std::vector<std::function<void()>> dropped;
        {
            const std::lock_guard guard(impl->lock);
            dropped.swap(impl->posted);
        }
        if (!any && dropped.empty())
            break;
    }
}

Loop& Loop::Get()
{
    assert(current);
    return *current;
}

bool Loop::Exists()
{
    return current != nullptr;
}

void Loop::Frame(double seconds)
{
    // Posts run while the clocks still show the previous frame, so a NextFrame asked for in one of
    // them is over in the Update of this very frame.
    RunPosted();
    ++frameCount;
    unscaledDelta = seconds;
    unscaledTime += seconds;
    delta = seconds * timeScale;
    time += delta;

    fixedRest += delta;
    // After a long stall the missed steps are dropped, or catching up would stall the next frame too.
    fixedRest = std::min(fixedRest, 0.34);
    // At 60 frames a second each frame adds about 0.0167: the first runs no step, the second
    // reaches 0.0333, runs one and leaves 0.0133. The cap above allows at most 17 steps. At time
    // scale 0 nothing is added and no step runs.
    while (fixedRest >= FixedStep) {
        fixedRest -= FixedStep;
        RunPhase(Phase::FixedUpdate);
    }
    for (auto phase :
         {Phase::Update, Phase::Tween, Phase::Animation, Phase::LateUpdate, Phase::Render, Phase::EndOfFrame})
        RunPhase(phase);
}

void Loop::RunPhase(Phase phase)
{
    auto& handlers = impl->handlers[static_cast<std::size_t>(phase)];
    for (const auto& handler : handlers) { // It may add others, before and after itself.
        if (handler.id != 0)
            Run(handler.call);
    }
    std::erase_if(handlers, [](const auto& handler) { return handler.id == 0; });
    impl->ResumeDue(impl->waiters[static_cast<std::size_t>(phase)]);
}

double Loop::RealtimeSinceStartup() const
{
    return IsStepped() ? unscaledTime : MonotonicSeconds() - impl->started;
}

int Loop::AddHandler(Phase phase, int order, std::function<void()> call)
{
    auto& list = impl->handlers[static_cast<std::size_t>(phase)];
    // Equal orders keep the sequence in which they were added: a new 5 among 0, 5, 9 lands between
    // 5 and 9. Added during its own phase, a handler runs in this pass only if it lands behind the
    // running one.
    const auto at = std::ranges::upper_bound(list, order, {}, &Impl::Handler::order);
    list.insert(at, {impl->nextHandler, order, std::move(call)});
    return impl->nextHandler++;
}

void Loop::RemoveHandler(int id)
{
    for (auto& list : impl->handlers) {
        for (auto& handler : list) {
            if (handler.id == id)
                handler.id = 0; // Taken out when its phase has run, which may be right now.
        }
    }
}

void Loop::Post(std::function<void()> action)
{
    {
        const std::lock_guard guard(impl->lock);
        impl->posted.push_back(std::move(action));
    }
    impl->postedOrReleased.notify_all();
}

void Loop::RunOnPool(std::function<void()> job)
{
    if (impl->stopping)
        return job(); // The little that is still to do at the end.
    {
        const std::lock_guard guard(impl->lock);
        if (impl->threads.empty()) {
            // The library may report 0 when it does not know the number, which gives 2 threads
            // here; 16 gives 8.
            const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2U, 8U);
            for (unsigned i = 0; i < count; ++i)
                impl->threads.emplace_back([this] { impl->Work(); });
        }
        impl->jobs.push_back(std::move(job));
    }
    impl->jobAdded.notify_one();
}

Loop::Hold Loop::HoldTime()
{
    // Real time waits for nobody.
    if (!IsStepped())
        return nullptr;
    {
        const std::lock_guard guard(impl->lock);
        ++impl->holds;
    }
    // The pointer is the Impl itself, which a hold does not own; the last copy only lowers the
    // count. A hold must therefore be released while the loop lives.
    return Hold(impl.get(), [](void* pointer) {
        auto* shared = static_cast<Impl*>(pointer);
        const std::lock_guard guard(shared->lock);
        --shared->holds;
        shared->postedOrReleased.notify_all();
    });
}

void Loop::RunPosted()
{
    std::unique_lock guard(impl->lock);
    while (true) {
        // A stepped loop blocks here while holds are open, wakes for each batch of posts and goes
        // round until neither is left. With real time one batch is enough, so actions that keep
        // posting cannot hold up the frame.
        if (IsStepped())
            impl->postedOrReleased.wait(guard, [this] { return impl->holds == 0 || !impl->posted.empty(); });
        if (impl->posted.empty())
            return;
        auto actions = std::exchange(impl->posted, {});
        guard.unlock();
        for (auto& action : actions) {
            Run(action);
            // Releases a captured Hold while the mutex is open. Left to the end of the scope, it
            // would lock a mutex that this thread already has.
            action = nullptr;
        }
        guard.lock();
        if (!IsStepped())
            return;
    }
}

void Loop::RunPostedUntil(std::chrono::steady_clock::time_point end)
{
    while (true) {
        {
            std::unique_lock guard(impl->lock);
            if (!impl->postedOrReleased.wait_until(guard, end, [this] { return !impl->posted.empty(); }))
                return;
        }
        RunPosted();
        // Past the end, the wait above still succeeds while something is posted, so a steady
        // stream of posts would otherwise keep the next frame from starting.
        if (std::chrono::steady_clock::now() >= end)
            return;
    }
}

void Loop::AtEnd(std::function<void()> action)
{
    impl->atEnd.push_back(std::move(action));
}

Task<> Loop::Wait(Phase phase, std::function<bool()> isOver, CancellationToken token)
{
    CompletionSource<> source;
    impl->waiters[static_cast<std::size_t>(phase)].push_back({std::move(isOver), std::move(token), source});
    return source.GetTask();
}

Task<> NextFrame(CancellationToken token)
{
    return DelayFrames(1, std::move(token));
}

Task<> DelayFrames(int count, CancellationToken token)
{
    Loop& loop = Loop::Get();
    // A count below 1 is taken as 1. Asked for in frame 10, a count of 3 ends in the Update of
    // frame 13.
    const std::uint64_t target = loop.FrameCount() + static_cast<std::uint64_t>(std::max(count, 1));
    return loop.Wait(
        Phase::Update, [&loop, target] { return loop.FrameCount() >= target; }, std::move(token));
}

Task<> NextFixedUpdate(CancellationToken token)
{
    return Loop::Get().Wait(
        Phase::FixedUpdate, [] { return true; }, std::move(token));
}

Task<> EndOfFrame(CancellationToken token)
{
    return Loop::Get().Wait(
        Phase::EndOfFrame, [] { return true; }, std::move(token));
}

Task<> Delay(int milliseconds, CancellationToken token)
{
    Loop& loop = Loop::Get();
    // A sum of frame lengths can fall just short of the exact time. The 1e-9 lets a delay of 100
    // begun between frames end with the sixth frame of 1/60, not the seventh.
    const double end = loop.Time() + milliseconds / 1000.0 - 1e-9;
    return loop.Wait(
        Phase::Update, [&loop, end] { return loop.Time() >= end; }, std::move(token));
}

Task<> DelayUnscaled(int milliseconds, CancellationToken token)
{
    Loop& loop = Loop::Get();
    const double end = loop.UnscaledTime() + milliseconds / 1000.0 - 1e-9;
    return loop.Wait(
        Phase::Update, [&loop, end] { return loop.UnscaledTime() >= end; }, std::move(token));
}

Task<> WaitUntil(std::function<bool()> condition, CancellationToken token)
{
    token.ThrowIfCancellationRequested();
    if (!condition())
        co_await Loop::Get().Wait(Phase::Update, std::move(condition), std::move(token));
}

Task<bool> WaitUntil(std::function<bool()> condition, Within limit, CancellationToken token)
{
    const auto now = [&loop = Loop::Get(), limit] {
        return limit.isUnscaled ? loop.UnscaledTime() : loop.Time();
    };
    const double end = now() + limit.seconds;
    // Shared, because the lambda moves into the waiter while this coroutine reads the outcome
    // afterwards.
    const auto hasCome = std::make_shared<bool>(false);
    co_await WaitUntil(
        [condition = std::move(condition), now, end, hasCome] {
            *hasCome = condition();
            // The condition is asked before the clock, so one that comes true at the last look
            // still counts. A limit of 0 gives it exactly one look.
            return *hasCome || now() >= end;
        },
        std::move(token));
    co_return *hasCome;
}

Task<> WaitAtMost(double seconds, std::vector<Task<>> tasks, CancellationToken token)
{
    co_await WaitUntil([tasks = std::move(tasks)] { return std::ranges::all_of(tasks, &Task<>::IsDone); },
                       Within::Unscaled(seconds), std::move(token));
}

namespace {

Task<> Forward(Task<> task, CompletionSource<> end)
{
    try {
        co_await task;
    } catch (...) {
        if (!end.TrySetException(std::current_exception()))
            throw; // Nobody waits any more, so that it goes to the log.
        co_return;
    }
    end.TrySetResult();
}

} // namespace

Task<> WithCancellation(Task<> task, CancellationToken token)
{
    CompletionSource<> end;
    Forward(std::move(task), end).Forget();
    // Task and token settle the same source, and whichever comes first decides how the wait below
    // ends.
    const auto registration = token.Register([end]() mutable { end.TrySetCanceled(); });
    co_await end.GetTask();
}

} // namespace engine
