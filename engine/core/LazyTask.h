#pragma once

#include "engine/core/Delegate.h"

#include <concepts>
#include <memory>
#include <utility>

namespace engine {

/// An operation that one object hands another to run later. It begins when somebody awaits it for the first
/// time, and all who await it, then or afterwards, share that one run. Copies are the same operation; an
/// empty one has nothing to do.
///
///     view->CallAPITask = Bind(model, &StorySceneModel::CallStoryReadAPI);
class LazyTask
{
public:
    using Body = Delegate<Task<>()>;

    LazyTask() = default;
    template <std::convertible_to<Body> F>
    requires(!std::same_as<std::remove_cvref_t<F>, LazyTask>) LazyTask(F body)
        : run(std::make_shared<Run>(Run{std::move(body), {}}))
    {
    }

    explicit operator bool() const { return run != nullptr; }

    Task<>::Awaiter operator co_await() const
    {
        if (!run)
            return Task<>().operator co_await();
        if (run->body)
            run->task = std::exchange(run->body, nullptr)();
        return std::as_const(run->task).operator co_await();
    }

private:
    struct Run
    {
        Body body;
        Task<> task;
    };
    std::shared_ptr<Run> run;
};

} // namespace engine
