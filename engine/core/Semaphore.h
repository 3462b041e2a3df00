#pragma once

#include "engine/core/Task.h"

#include <deque>
#include <memory>

namespace engine {

/// Lets only so many in at a time; the others wait in the order in which they came. Main thread only.
///
///     const auto place = co_await connections.Enter(token);
class Semaphore
{
public:
    /// Free again once the last copy has gone.
    using Place = std::shared_ptr<void>;

    explicit Semaphore(int places);
    Task<Place> Enter(CancellationToken token = {});
    /// None if all are taken.
    Place TryEnter();
    int FreePlaces() const;

private:
    struct State;
    static Place Take(const std::shared_ptr<State>& state);
    static void Leave(const std::shared_ptr<State>& state);
    static Task<Place> Wait(std::shared_ptr<State> state, CancellationToken token);

    std::shared_ptr<State> state;
};

} // namespace engine
