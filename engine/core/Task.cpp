/*
 * Holds what a task's outcome needs whatever its result type, and two ways to wait for several
 * tasks. An error is recorded with Fail, End marks the task as done, and Resume then continues
 * those who wait.
 */
#include "engine/core/Task.h"

#include "engine/core/Log.h"

#include <string>

namespace engine {

namespace detail {

TaskStateBase::~TaskStateBase()
{
    if (!error || observed || canceled)
        return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        LogError(std::string("a task that nobody awaits failed: ") + e.what());
    } catch (...) {
        LogError("a task that nobody awaits failed");
    }
}

TaskStatus TaskStateBase::Status() const
{
    if (!done)
        return TaskStatus::Pending;
    if (canceled)
        return TaskStatus::Canceled;
    return error ? TaskStatus::Faulted : TaskStatus::Succeeded;
}

void TaskStateBase::Fail(std::exception_ptr exception)
{
    error = std::move(exception);
    // Throwing it again reveals its type: OperationCanceled makes the task Canceled instead of
    // Faulted.
    try {
        std::rethrow_exception(error);
    } catch (const OperationCanceled&) {
        canceled = true;
    } catch (...) {
    }
}

TaskStateBase::Waiting TaskStateBase::End()
{
    done = true;
    // Moved out, so that each handle is resumed once and the list doesn't need this state to live
    // on.
    return std::exchange(continuations, {});
}

void TaskStateBase::Resume(const Waiting& waiting)
{
    for (const auto handle : waiting)
        handle.resume();
}

void TaskStateBase::RethrowError()
{
    if (error)
        std::rethrow_exception(error);
}

} // namespace detail

Task<> WhenAll(std::vector<Task<>> tasks)
{
    std::exception_ptr first;
    // The tasks run already, so awaiting them in turn costs no time; "first" means first in the
    // list.
    for (const Task<>& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            if (!first)
                first = std::current_exception();
        }
    }
    if (first)
        std::rethrow_exception(first);
}

namespace {

Task<> Report(Task<> task, int index, CompletionSource<int> first)
{
    try {
        co_await task;
    } catch (...) {
        // A failure that comes too late is thrown on, so that this forgotten task logs it.
        if (!first.TrySetException(std::current_exception()))
            throw;
        co_return;
    }
    first.TrySetResult(index);
}

} // namespace

Task<int> WhenAny(std::vector<Task<>> tasks)
{
    CompletionSource<int> first;
    for (int i = 0; i < static_cast<int>(tasks.size()); ++i)
        Report(tasks[i], i, first).Forget();
    co_return co_await first.GetTask();
}

} // namespace engine
