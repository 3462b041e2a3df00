#pragma once

#include "engine/core/Loop.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace k7n {

/// Lets all who want the same thing at the same time wait for one load. Whoever is cancelled leaves; the load
/// itself is cancelled when the last has left, and a later one starts afresh.
template <class T>
class SharedLoads
{
public:
    using Start = std::function<engine::Task<T>(engine::CancellationToken)>;

    engine::Task<T> Join(std::string name, const Start& start, engine::CancellationToken token)
    {
        return Wait(Enter(name, start), std::move(token));
    }

private:
    struct Load
    {
        engine::CancellationSource source;
        std::optional<engine::Task<T>> task;
    };
    using Loads = std::map<std::string, std::weak_ptr<Load>>;

    /// One who waits. The last to go cancels what isn't done.
    using Place = std::shared_ptr<Load>;

    Place Enter(const std::string& name, const Start& start)
    {
        if (Place running = loads[name].lock(); running && !(running->task && running->task->IsDone()))
            return running;
        std::erase_if(loads, [](const auto& entry) { return entry.second.expired(); });
        const Place load(new Load, [](Load* last) {
            last->source.Cancel();
            delete last;
        });
        loads[name] = load;
        load->task = start(load->source.Token());
        return load;
    }

    static engine::Task<T> Wait(Place load, engine::CancellationToken token)
    {
        const engine::Task<T> task = *load->task;
        co_await engine::WithCancellation(engine::WithoutResult(task), token);
        co_return task.Result();
    }

    Loads loads;
};

} // namespace k7n
