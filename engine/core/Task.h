#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Object.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

/// What became of a task.
enum class TaskStatus
{
    Pending,
    Succeeded,
    Faulted,
    Canceled
};

namespace detail {

/// The shared end of a task: its outcome and whoever waits for it. Lives on the main thread.
class TaskStateBase
{
public:
    virtual ~TaskStateBase();

    TaskStatus Status() const;
    bool IsDone() const { return done; }
    void Fail(std::exception_ptr error);
    void Finish() { Resume(End()); }
    /// Marks the task as done and gives those who wait for it.
    using Waiting = std::vector<std::coroutine_handle<>>;
    Waiting End();
    static void Resume(const Waiting& waiting);
    void AddContinuation(std::coroutine_handle<> handle) { continuations.push_back(handle); }
    void RethrowError();
    /// An error that nobody asked for is logged once the task is forgotten.
    void MarkObserved() { observed = true; }

private:
    std::exception_ptr error;
    Waiting continuations;
    bool done = false;
    bool canceled = false;
    bool observed = false;
};

template <class T>
class TaskState : public TaskStateBase
{
public:
    std::optional<T> value;
    const T& Result()
    {
        RethrowError();
        return *value;
    }
};

template <>
class TaskState<void> : public TaskStateBase
{
public:
    void Result() { RethrowError(); }
};

template <class T>
using StatePtr = std::shared_ptr<TaskState<T>>;

/// A coroutine that is a member of an `Object` holds that object's memory until it ends.
template <class... A>
const Object* MemberOwner(const A&...)
{
    return nullptr;
}
template <class S, class... A>
requires std::is_convertible_v<S*, const Object*>
const Object* MemberOwner(S& self, const A&...)
{
    return &self;
}

} // namespace detail

/// A running operation on the main thread. It starts at once, may be awaited from several places, and
/// carries its result or exception; letting it go does not stop it.
template <class T = void>
class [[nodiscard]] Task
{
public:
    struct promise_type;

    /// A task that is done already.
    Task() requires std::is_void_v<T> : state(std::make_shared<detail::TaskState<T>>()) { state->Finish(); }
    explicit Task(detail::StatePtr<T> state) : state(std::move(state)) {}

    TaskStatus Status() const { return state->Status(); }
    bool IsDone() const { return state->IsDone(); }
    /// Starts and forgets; an exception goes to the log, unless it says "cancelled".
    void Forget() const {}

    struct Awaiter
    {
        detail::StatePtr<T> state;
        bool await_ready() const { return state->IsDone(); }
        void await_suspend(std::coroutine_handle<> handle) const { state->AddContinuation(handle); }
        decltype(auto) await_resume() const
        {
            state->MarkObserved();
            if constexpr (std::is_void_v<T>) {
                state->Result();
            } else {
                const T& result = state->Result();
                // Nobody else can ask for it any more: files and answers of many megabytes needn't be copied.
                if (state.use_count() == 1)
                    return T(std::move(*state->value));
                return T(result);
            }
        }
    };
    Awaiter operator co_await() const& { return {state}; }
    Awaiter operator co_await() && { return {std::move(state)}; }

    /// The result of a task that is done; throws what the task threw.
    decltype(auto) Result() const { return Awaiter{state}.await_resume(); }

private:
    detail::StatePtr<T> state;
};

namespace detail {

template <class T>
struct PromiseBase
{
    StatePtr<T> state = std::make_shared<TaskState<T>>();
    KeepAlive owner;

    template <class... A>
    explicit PromiseBase(A&... arguments) : owner(MemberOwner(arguments...))
    {
    }

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { state->Fail(std::current_exception()); }

    /// Frees the frame, then lets those who wait go on: they may destroy what the frame held. The result is
    /// theirs alone by then.
    struct FinalAwaiter
    {
        bool await_ready() noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> handle) noexcept
        {
            auto state = handle.promise().state;
            handle.destroy();
            const auto waiting = state->End();
            state = nullptr;
            TaskStateBase::Resume(waiting);
        }
        void await_resume() noexcept {}
    };
    FinalAwaiter final_suspend() noexcept { return {}; }
};

} // namespace detail

template <class T>
struct Task<T>::promise_type : detail::PromiseBase<T>
{
    template <class... A>
    explicit promise_type(A&... arguments) : detail::PromiseBase<T>(arguments...)
    {
    }
    Task get_return_object() { return Task(this->state); }
    template <class U>
    void return_value(U&& value)
    {
        this->state->value.emplace(std::forward<U>(value));
    }
};

template <>
struct Task<void>::promise_type : detail::PromiseBase<void>
{
    template <class... A>
    explicit promise_type(A&... arguments) : detail::PromiseBase<void>(arguments...)
    {
    }
    Task get_return_object() { return Task(state); }
    void return_void() {}
};

/// A result that somebody else sets, once. A second result is ignored. Copies share the one result;
/// when the last copy goes without a result, those who wait are cancelled.
template <class T = void>
class CompletionSource
{
public:
    CompletionSource() : shared(std::make_shared<Shared>()) {}

    Task<T> GetTask() const { return Task<T>(shared->state); }
    bool IsDone() const { return shared->state->IsDone(); }

    bool TrySetResult() requires std::is_void_v<T>
    {
        return End([](auto&) {});
    }
    template <class U>
    requires(!std::is_void_v<T>) bool TrySetResult(U&& value)
    {
        return End([&](auto& state) { state.value.emplace(std::forward<U>(value)); });
    }
    bool TrySetException(std::exception_ptr error)
    {
        return End([&](auto& state) { state.Fail(std::move(error)); });
    }
    bool TrySetCanceled() { return TrySetException(std::make_exception_ptr(OperationCanceled())); }

private:
    struct Shared
    {
        detail::StatePtr<T> state = std::make_shared<detail::TaskState<T>>();
        ~Shared()
        {
            if (!state->IsDone()) {
                state->Fail(std::make_exception_ptr(OperationCanceled()));
                state->Finish();
            }
        }
    };

    template <class F>
    bool End(F set)
    {
        const auto keep = shared;
        if (keep->state->IsDone())
            return false;
        set(*keep->state);
        keep->state->Finish();
        return true;
    }

    std::shared_ptr<Shared> shared;
};

/// Ends when all have ended; then throws the first exception among them.
Task<> WhenAll(std::vector<Task<>> tasks);
/// Ends with the first to end and gives its place in the list. The others go on.
Task<int> WhenAny(std::vector<Task<>> tasks);

/// A task as one without its result, for `WhenAll` and `WhenAny`.
template <class T>
Task<> WithoutResult(Task<T> task)
{
    co_await task;
}

} // namespace engine
