/*
 * Exercises the engine's core types through their public calls: object ownership, tasks and the
 * loop that drives them, cancellation, the container, semaphores and dates. Tests of delays step a
 * Loop by hand with Frame, so time passes in counted frames and not by the wall clock, and a
 * CompletionSource lets a test choose the moment at which something completes. The small services
 * below lean on one another: FixedClock gives 21 and Calendar doubles it, so a 42 in a container
 * test proves that both links were injected.
 */
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Delegate.h"
#include "engine/core/LazyTask.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Observable.h"
#include "engine/core/Semaphore.h"
#include "engine/core/Values.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

namespace {

struct Screen : Object
{
    // Borrowed, and null means that nothing is recorded. The vector must outlive the object, as
    // the destructor still writes to it.
    std::vector<std::string>* log = nullptr;
    int value = 7;
    ~Screen() override
    {
        if (log)
            log->push_back("freed");
    }
    // Runs when the last owner goes, while the memory may still be held. The destructor writes its
    // own word, so a log can tell the two moments apart.
    void OnDestroy() override
    {
        if (log)
            log->push_back("destroyed");
    }
    // Reads the member only after the wait, so the object's memory has to last until the coroutine
    // has ended.
    Task<int> ReadLater(Task<> signal)
    {
        co_await signal;
        co_return value;
    }
    int Value() { return value; }
};

} // namespace

TEST(Object, WeakReferencesReadEmptyAfterTheLastOwner)
{
    std::vector<std::string> log;
    auto owner = New<Screen>();
    owner->log = &log;
    const Ref<Screen> ref = owner;
    auto second = owner;
    // One of two owners goes, which must not end the object. Only the second assignment does, and
    // from then on using the reference throws.
    owner = nullptr;
    EXPECT_TRUE(ref);
    second = nullptr;
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->Value(), ObjectDestroyed);
    EXPECT_EQ(log, (std::vector<std::string>{"destroyed", "freed"}));
}

TEST(Task, MemberCoroutineKeepsItsObjectsMemoryUntilItEnds)
{
    const Loop loop;
    std::vector<std::string> log;
    auto screen = New<Screen>();
    screen->log = &log;
    CompletionSource<> signal;
    const auto task = screen->ReadLater(signal.GetTask());
    // The only owner goes while ReadLater is suspended. OnDestroy runs at once, but "freed" is
    // logged only after the signal has let the coroutine finish and read its 7.
    screen = nullptr;
    EXPECT_EQ(log, (std::vector<std::string>{"destroyed"}));
    signal.TrySetResult();
    EXPECT_EQ(task.Result(), 7);
    EXPECT_EQ(log.size(), 2U);
}

TEST(Task, SeveralMayAwaitAndAllGetTheException)
{
    const Loop loop;
    CompletionSource<int> source;
    const auto wait = [](Task<int> task) -> Task<int> { co_return co_await task + 1; };
    const auto a = wait(source.GetTask());
    const auto b = wait(source.GetTask());
    source.TrySetException(std::make_exception_ptr(std::runtime_error("no")));
    // The exception has already completed the source, so a later result is refused and both
    // waiters keep the exception.
    EXPECT_FALSE(source.TrySetResult(3));
    EXPECT_THROW(a.Result(), std::runtime_error);
    EXPECT_THROW(b.Result(), std::runtime_error);
}

namespace {

// Counts the copies on the way to this value: copying passes on the old count plus one, moving
// passes it on unchanged.
struct Counted
{
    int copies = 0;
    Counted() = default;
    Counted(const Counted& other) : copies(other.copies + 1) {}
    Counted(Counted&&) = default;
};
Task<Counted> GiveAfter(Task<> signal)
{
    co_await signal;
    co_return Counted();
}
Task<int> CopiesOf(Task<Counted> task)
{
    // Moving the task into the await lets its result be moved out if nobody else holds the task.
    co_return (co_await std::move(task)).copies;
}

} // namespace

TEST(Task, AResultIsCopiedOnlyForThoseWhoShareIt)
{
    CompletionSource<> signal;
    // This task is handed over as a temporary, so its result is moved and counts 0. The one below
    // is held by a variable and two waiters, so each of them gets a copy, counting 1, and the
    // original stays for the last check.
    const auto alone = CopiesOf(GiveAfter(signal.GetTask()));
    const auto shared = GiveAfter(signal.GetTask());
    const auto one = CopiesOf(shared);
    const auto other = CopiesOf(shared);
    signal.TrySetResult();
    EXPECT_EQ(alone.Result(), 0);
    EXPECT_EQ(one.Result(), 1);
    EXPECT_EQ(other.Result(), 1);
    EXPECT_EQ(shared.Result().copies, 1) << "it must still be there";
}

TEST(Task, OnlyForgottenFaultsAreLogged)
{
    const Loop loop;
    // The count is kept outside this test, so only its difference from here on says something.
    const int before = LoggedErrorCount();
    // The co_return that is never reached makes this a coroutine. Without it the exceptions would
    // leave the call itself instead of ending up in the task.
    const auto fail = [](bool cancel) -> Task<> {
        if (cancel)
            throw OperationCanceled();
        throw std::runtime_error("expected in this test");
        co_return;
    };
    fail(true).Forget();
    EXPECT_EQ(LoggedErrorCount(), before);
    fail(false).Forget();
    EXPECT_EQ(LoggedErrorCount(), before + 1);
}

TEST(Loop, DelaysFollowTheirClockAndCancellationEndsThem)
{
    Loop loop;
    CancellationSource stop;
    const auto scaled = Delay(100);
    const auto unscaled = DelayUnscaled(100);
    const auto cancelled = Delay(10'000, stop.Token());
    // At scale 0 ten frames of 0.01 s bring the unscaled delay to its 100 ms, while the scaled one
    // has not moved. Back at scale 1, nine frames give it 90 ms and the tenth completes it.
    loop.SetTimeScale(0);
    for (int i = 0; i < 10; ++i)
        loop.Frame(0.01);
    EXPECT_FALSE(scaled.IsDone());
    EXPECT_TRUE(unscaled.IsDone());
    loop.SetTimeScale(1);
    for (int i = 0; i < 9; ++i)
        loop.Frame(0.01);
    EXPECT_FALSE(scaled.IsDone());
    loop.Frame(0.01);
    EXPECT_TRUE(scaled.IsDone());
    stop.Cancel();
    loop.Frame();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Canceled);
}

TEST(Loop, PatienceHasAnEnd)
{
    Loop loop;
    const CompletionSource<> never;
    // After 25 frames, or 0.25 s, both tasks of the first wait are done, so it ends early. The
    // second holds a task that never completes, so only the limit of 0.5 s ends it, which 55
    // frames have passed.
    const auto soon = WaitAtMost(0.5, {Delay(100), NextFrame()});
    const auto late = WaitAtMost(0.5, {Delay(100), never.GetTask()});
    for (int i = 0; i < 25; ++i)
        loop.Frame(0.01);
    EXPECT_TRUE(soon.IsDone());
    EXPECT_FALSE(late.IsDone());
    for (int i = 0; i < 30; ++i)
        loop.Frame(0.01);
    EXPECT_TRUE(late.IsDone());

    // Whether it has come in time is told, also when the game stands still.
    bool hasCome = false;
    // The result is true if the condition held in time and false if the limit came first. With the
    // scale at 0, 60 frames are 0.6 s for the unscaled limit only, so the scaled wait can still
    // succeed later.
    const auto inTime = WaitUntil([&] { return hasCome; }, Within(0.5));
    loop.SetTimeScale(0);
    const auto tooLate = WaitUntil([] { return false; }, Within::Unscaled(0.5));
    for (int i = 0; i < 60; ++i)
        loop.Frame(0.01);
    EXPECT_FALSE(inTime.IsDone());
    EXPECT_FALSE(tooLate.Result());
    hasCome = true;
    loop.Frame(0.01);
    EXPECT_TRUE(inTime.Result());
}

TEST(Loop, AConditionThatFailsEndsItsOwnWaitOnly)
{
    Loop loop;
    auto watched = New<Screen>();
    // Once the object is gone, the arrow throws ObjectDestroyed inside the condition. That ends
    // this wait as cancelled, and the frame goes on to the other waits.
    const auto broken = WaitUntil([ref = Ref<Screen>(watched)] { return ref->IsDestroyed(); });
    const auto other = DelayFrames(2);
    watched = nullptr;
    loop.Frame();
    loop.Frame();
    EXPECT_EQ(broken.Status(), TaskStatus::Canceled);
    EXPECT_EQ(other.Status(), TaskStatus::Succeeded);
}

TEST(Loop, SteppedTimeWaitsForBackgroundWork)
{
    Loop loop;
    const auto main = std::this_thread::get_id();
    const auto chain = [](std::thread::id mainThread) -> Task<int> {
        const int first = co_await InBackground([] {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            return 20;
        });
        // After background work the coroutine goes on in the thread that steps the loop, so it may
        // touch the loop's objects without a lock.
        EXPECT_EQ(std::this_thread::get_id(), mainThread);
        co_return first + co_await InBackground([] { return 1; });
    };
    const auto task = chain(main);
    // This single frame has to see both background jobs through, the second being started only
    // after the first: 20 + 1 = 21.
    loop.Frame();
    EXPECT_EQ(task.Result(), 21);
}

TEST(Loop, BetweenFramesBackgroundWorkGoesOnAtOnce)
{
    Loop loop(Loop::Drive::RealTime);
    int steps = 0;
    // The counter is a parameter, not a capture: the closure is a temporary that is gone after the
    // call, while the coroutine still runs.
    const auto work = [](int& done) -> Task<> {
        for (; done < 50; ++done)
            co_await InBackground([] {});
    }(steps);
    // Each deadline is counted from the start, so 500 rounds of 20 ms limit the whole to 10 s. No
    // frame is run, so the 50 jobs can go on only through RunPostedUntil.
    const auto start = std::chrono::steady_clock::now();
    for (int i = 1; !work.IsDone() && i <= 500; ++i)
        loop.RunPostedUntil(start + std::chrono::milliseconds(20 * i));
    EXPECT_TRUE(work.IsDone()) << steps << " steps";
    EXPECT_EQ(loop.FrameCount(), 0U);
}

TEST(Loop, EndingCancelsWhatStillWaits)
{
    // Lives outside the block because the coroutine writes to it while the loop is being
    // destroyed.
    std::string end;
    {
        const Loop loop;
        const auto wait = [](std::string& out) -> Task<> {
            try {
                co_await Delay(1000);
            } catch (const OperationCanceled&) {
                out = "cancelled";
            }
        };
        wait(end).Forget();
    }
    EXPECT_EQ(end, "cancelled");
}

TEST(Loop, ConditionsMayStartWaits)
{
    Loop loop;
    int started = 0;
    // Starts 100 new waits while the loop is checking this one, so the loop must bear additions in
    // the middle of its round. The condition turns true on its third call.
    const auto wait = WaitUntil([&started] {
        for (int i = 0; i < 100; ++i)
            NextFrame().Forget();
        return ++started > 2;
    });
    for (int i = 0; i < 3; ++i)
        loop.Frame();
    EXPECT_TRUE(wait.IsDone());
    EXPECT_EQ(started, 3);
}

TEST(Loop, AHandlerMayAddOneThatComesBeforeIt)
{
    Loop loop;
    std::string calls;
    // Adds the earlier handler once, during its own first call. The new one sits out the running
    // frame, then comes first in the next: "b", then "ab".
    loop.AddHandler(Phase::Update, 5, [&] {
        calls += 'b';
        if (calls.size() == 1)
            loop.AddHandler(Phase::Update, 0, [&] { calls += 'a'; });
    });
    loop.Frame();
    EXPECT_EQ(calls, "b");
    loop.Frame();
    EXPECT_EQ(calls, "bab");
}

TEST(Loop, WhatIsCancelledAtTheEndMayStillSaveSomething)
{
    int saved = 0;
    {
        const Loop loop;
        const auto save = [](int& out) -> Task<> {
            try {
                co_await Delay(1000);
            } catch (const OperationCanceled&) {
            }
            // Started after the cancellation, while the loop is already ending, which therefore
            // has to wait for this work before it is gone.
            co_await InBackground([&out] { ++out; });
        };
        save(saved).Forget();
    }
    EXPECT_EQ(saved, 1);
}

TEST(Cancellation, OneTokenOfARenewedSourceIsGood)
{
    auto source = std::make_unique<CancellationSource>();
    std::vector<CancellationToken> tokens{source->Token()};
    // Renews the source again from within a callback of its own token, so renewals are nested.
    // After the final Cancel, the tokens from both levels must read as cancelled.
    const auto again = tokens.front().Register([&] { tokens.push_back(source->Renew()); });
    tokens.push_back(source->Renew());
    source->Cancel();
    for (const CancellationToken& token : tokens)
        EXPECT_TRUE(token.IsCancellationRequested());

    // This callback destroys the source while its Renew is still running. The call must
    // nevertheless return a token that is not cancelled.
    const auto end = source->Renew().Register([&] { source = nullptr; });
    EXPECT_FALSE(source->Renew().IsCancellationRequested());
}

TEST(Task, WhenAnyGivesTheFirstAndWhenAllTheFirstError)
{
    Loop loop;
    // Gives the index of the first to finish: after 30 ms that is 1, the delay of 20 ms. WhenAll
    // still waits for the one of 50 ms.
    const auto any = WhenAny({Delay(50), Delay(20), Delay(90)});
    const auto all = WhenAll({Delay(50), Delay(20)});
    for (int i = 0; i < 3; ++i)
        loop.Frame(0.01);
    EXPECT_EQ(any.Result(), 1);
    EXPECT_FALSE(all.IsDone());
    for (int i = 0; i < 8; ++i)
        loop.Frame(0.01);
    EXPECT_TRUE(all.IsDone());
}

TEST(Delegate, DoesNothingOnceItsObjectIsGone)
{
    auto screen = New<Screen>();
    const Delegate<int()> call = Bind(screen.Get(), &Screen::Value);
    EXPECT_EQ(call(), 7);
    screen = nullptr;
    // With the object gone nothing is called, and the caller gets a default value, here 0.
    EXPECT_EQ(call(), 0);
}

namespace {

struct IClock : Object
{
    virtual int Now() = 0;
};
struct Calendar : Object
{
    // Closes a circle, as the clock behind IClock needs a Calendar in turn. Making one must not
    // require the other to be complete.
    Inject<IClock> clock;
    int Today() { return clock->Now() * 2; }
};
struct FixedClock : IClock
{
    Inject<Calendar> calendar; // Services may need one another.
    int Now() override { return 21; }
    int Later() { return calendar->Today(); }
};
struct Entry : Object, IStartable
{
    Inject<Calendar> calendar;
    // Stays 0 unless Start has run, so 42 shows that the container started the entry.
    int seen = 0;
    void Start() override { seen = calendar->Today(); }
};

} // namespace

TEST(LazyTask, RunsOnceForAllWhoAwaitIt)
{
    const Loop loop;
    struct Reporter : Object
    {
        CompletionSource<> answer;
        int runs = 0;
        Task<> Report()
        {
            ++runs;
            return answer.GetTask();
        }
    };
    const auto reporter = New<Reporter>();
    // Binding calls nothing yet. The first await runs Report, and copies of the LazyTask share
    // that run, also when they are awaited after its end. An empty one counts as done.
    const LazyTask report = Bind(reporter.Get(), &Reporter::Report);
    const auto await = [](LazyTask task) -> Task<> { co_await task; };
    EXPECT_EQ(reporter->runs, 0);
    const auto first = await(report);
    const auto second = await(report);
    EXPECT_FALSE(first.IsDone() || second.IsDone());
    reporter->answer.TrySetResult();
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    EXPECT_TRUE(await(report).IsDone());
    EXPECT_EQ(reporter->runs, 1);
    EXPECT_TRUE(await({}).IsDone());
}

TEST(Container, InjectsAcrossScopesAndLifetimes)
{
    auto root = New<Container>();
    // Makes the one instance available under both types. Calendar below is registered in the root
    // too, but each scope gets its own.
    root->Register<FixedClock, IClock, FixedClock>(Lifetime::Single);
    root->Register<Calendar>(Lifetime::Scoped);
    auto child = New<Container>(root.Get());
    child->RegisterEntryPoint<Entry>();
    child->Build();
    EXPECT_EQ(child->Resolve<Entry>().seen, 42);
    EXPECT_EQ(root->Resolve<FixedClock>().Later(), 42);
    EXPECT_EQ(&child->Resolve<IClock>(), &root->Resolve<IClock>());
    EXPECT_NE(&child->Resolve<Calendar>(), &root->Resolve<Calendar>());
    EXPECT_EQ(&child->Resolve<Calendar>(), &child->Resolve<Calendar>());
    // Registrations are looked up from child to parent, not the other way, so the root does not
    // know the child's Entry.
    EXPECT_EQ(root->TryResolve<Entry>(), nullptr);
    EXPECT_THROW(root->Resolve<Entry>(), std::logic_error);
}

TEST(Container, ServicesOutliveTheirScopeWhileATaskRuns)
{
    const Loop loop;
    struct Model : Object
    {
        Inject<Calendar> calendar;
        Task<int> Leave(Task<> unloaded)
        {
            co_await unloaded;
            co_return calendar->Today();
        }
    };
    auto root = New<Container>();
    root->Register<FixedClock, IClock>(Lifetime::Single);
    auto scope = New<Container>(root.Get());
    scope->Register<Calendar>(Lifetime::Scoped);
    scope->Register<Model>(Lifetime::Scoped);
    CompletionSource<> unloaded;
    const auto task = scope->Resolve<Model>().Leave(unloaded.GetTask());
    // The scope goes while Leave is suspended and before its calendar has been used. The running
    // task must keep the model and the services it needs usable.
    scope = nullptr;
    unloaded.TrySetResult();
    EXPECT_EQ(task.Result(), 42);
}

namespace {

/// Has a last thing to do, for which it needs another service.
struct Farewell : Object
{
    Inject<Calendar> calendar;
    int* said = nullptr;
    void OnDestroy() override { *said += calendar->Today(); }
};

} // namespace

TEST(Container, ServicesMayNeedOthersForTheFirstTimeWhenTheyEnd)
{
    int said = 0;
    auto scope = New<Container>();
    scope->Register<FixedClock, IClock>(Lifetime::Single);
    scope->Register<Calendar>(Lifetime::Transient);
    scope->Register<Farewell>(Lifetime::Transient);
    // Each call makes a new Farewell, and the pointer must be set before the scope ends because
    // OnDestroy uses it unchecked. Each then asks for its first Calendar while the scope is going:
    // 20 times 42.
    for (int i = 0; i < 20; ++i)
        scope->Resolve<Farewell>().said = &said;
    scope = nullptr;
    EXPECT_EQ(said, 20 * 42);
}

TEST(Container, WhatWasMadeElsewhereIsThereUntilItsEnd)
{
    auto screen = New<Screen>();
    const auto scope = New<Container>();
    // The container does not own what is registered this way, so the test's own pointer still
    // decides when it ends.
    scope->RegisterInstance<Screen>(screen.Get());
    EXPECT_EQ(&scope->Resolve<Screen>(), screen.Get());
    screen = nullptr;
    EXPECT_THROW(scope->Resolve<Screen>(), ObjectDestroyed);
    EXPECT_EQ(scope->TryResolve<Screen>(), nullptr);
}

TEST(DateTime, ReadsWhatPeopleAndServersWrite)
{
    // The offset in the last row does not shift the time: 10:00 stays 10:00, with the quarter
    // second kept.
    const std::pair<const char*, DateTime> times[] = {
        {"2024-01-31", DateTime::FromDate(2024, 1, 31)},
        {"2024/1/5 9:05", DateTime::FromDate(2024, 1, 5, 9, 5)},
        {"2024-01-31T10:00:59", DateTime::FromDate(2024, 1, 31, 10, 0, 59)},
        {"2024-01-31T10:00:00.25+09:00", DateTime::FromDate(2024, 1, 31, 10) + TimeSpan::FromSeconds(0.25)},
    };
    for (const auto& [text, time] : times)
        EXPECT_EQ(DateTime::Parse(text), time) << text;
    // Refused are a day missing from its year, hour 24, an hour without minutes and anything left
    // over at the end.
    for (const char* text :
         {"", "2024", "2023-02-29", "2024-01-31T24:00", "2024-01-31T10", "2024-01-31 10:00 x"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
}

TEST(DateTime, CalendarAndFormats)
{
    const auto time = DateTime::FromDate(2026, 1, 31, 4, 5, 9);
    EXPECT_EQ(time.Format("yyyy.M.d  H:mm"), "2026.1.31  4:05");
    // February has no 31st, so the day is cut to the month's last, the 28th. The time of day
    // stays.
    EXPECT_EQ(time.AddMonths(1).Format("yyyy/MM/dd HH:mm:ss"), "2026/02/28 04:05:09");
    // Times before 1970 round down: -1 is the last second of 1969.
    EXPECT_EQ(DateTime::FromUnixSeconds(-1).Format("yyyy-MM-dd HH:mm:ss"), "1969-12-31 23:59:59");
    EXPECT_EQ(DateTime::FromUnixSeconds(-1).UnixSeconds(), -1);
    EXPECT_EQ(DateTime{}.Year(), 1);
    EXPECT_EQ(time.DayOfWeek(), 6);
}

TEST(Container, ObjectsMayOutliveTheScopeInWhichTheyWereMade)
{
    std::vector<std::string> log;
    auto container = New<Container>();
    // Declared outside the block, so it lives on past both the Use and the container.
    Own<Screen> screen;
    {
        const Container::Use use(container.Get());
        screen = New<Screen>();
    }
    screen->log = &log;
    container = nullptr;
    screen = nullptr;
    EXPECT_EQ(log, (std::vector<std::string>{"destroyed", "freed"}));
}

namespace {

// The semaphore and the log are held by reference across the waits, so both must outlive the task.
Task<> Work(Semaphore& semaphore, Task<> work, std::vector<int>& log, int number,
            CancellationToken token = {})
{
    // Holds the place until the coroutine ends. Without a name it would be given back at once.
    const auto place = co_await semaphore.Enter(std::move(token));
    log.push_back(number);
    co_await work;
}

} // namespace

TEST(Semaphore, LetsInAsManyAsItHasPlacesAndTheOthersInTheirOrder)
{
    const Loop loop;
    Semaphore semaphore(2);
    std::vector<int> log;
    CompletionSource<> work[4];
    CancellationSource impatient;
    const Task<> tasks[] = {Work(semaphore, work[0].GetTask(), log, 0),
                            Work(semaphore, work[1].GetTask(), log, 1),
                            Work(semaphore, work[2].GetTask(), log, 2, impatient.Token()),
                            Work(semaphore, work[3].GetTask(), log, 3)};
    EXPECT_EQ(log, (std::vector{0, 1}));
    EXPECT_FALSE(semaphore.TryEnter());

    // Number 2 leaves the queue without having entered, so the place freed by number 1 goes to
    // number 3.
    impatient.Cancel();
    EXPECT_EQ(tasks[2].Status(), TaskStatus::Canceled);
    work[1].TrySetResult();
    EXPECT_EQ(log, (std::vector{0, 1, 3}));
    work[0].TrySetResult();
    work[3].TrySetResult();
    EXPECT_EQ(semaphore.FreePlaces(), 2);
}

TEST(Values, ARecordThatIsMissingThrowsWhenItIsUsed)
{
    Shared<std::string> record;
    EXPECT_THROW(record->size(), std::logic_error);
    record = std::string("here");
    EXPECT_EQ(record->size(), 4u);
}
