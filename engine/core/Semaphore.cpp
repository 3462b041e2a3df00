/*
 * Counts free places and queues those who wait. A place is a shared pointer whose deleter calls
 * Leave, which hands it straight to the first in the queue who still wants it.
 */
#include "engine/core/Semaphore.h"

namespace engine {

struct Semaphore::State
{
    int free;
    std::deque<CompletionSource<Place>> waiting;
};

Semaphore::Semaphore(int places) : state(std::make_shared<State>(State{places, {}})) {}

int Semaphore::FreePlaces() const
{
    return state->free;
}

Semaphore::Place Semaphore::Take(const std::shared_ptr<State>& state)
{
    --state->free;
    // The deleter holds the state, so a place may outlive the semaphore.
    return {state.get(), [state](void*) { Leave(state); }};
}

void Semaphore::Leave(const std::shared_ptr<State>& state)
{
    ++state->free;
    while (state->free > 0 && !state->waiting.empty()) {
        auto next = std::move(state->waiting.front());
        state->waiting.pop_front();
        // Who has been cancelled takes no place.
        if (!next.IsDone())
            next.TrySetResult(Take(state));
    }
}

Semaphore::Place Semaphore::TryEnter()
{
    return state->free > 0 ? Take(state) : nullptr;
}

Task<Semaphore::Place> Semaphore::Enter(CancellationToken token)
{
    return Wait(state, std::move(token));
}

// Static, with the state by value: a waiting coroutine keeps what it needs even when the semaphore
// itself has gone.
Task<Semaphore::Place> Semaphore::Wait(std::shared_ptr<State> state, CancellationToken token)
{
    token.ThrowIfCancellationRequested();
    if (state->free > 0)
        co_return Take(state);
    CompletionSource<Place> source;
    state->waiting.push_back(source);
    const auto registration = token.Register([source]() mutable { source.TrySetCanceled(); });
    co_return co_await source.GetTask();
}

} // namespace engine
