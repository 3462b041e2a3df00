#pragma once

#include "engine/core/Delegate.h"

namespace engine {

/// Ends when somebody calls what `start` is given; cancelled when nobody can do so any more.
///
///     co_await UntilCalled([&](Delegate<void()> close) { window->Open(close); });
template <class F>
Task<> UntilCalled(F start)
{
    // Who waits mustn't hold the way to the end: nobody would ever know that it is lost.
    CompletionSource<> end;
    start(Delegate<void()>(Lasting([end]() mutable { end.TrySetResult(); })));
    return end.GetTask();
}

} // namespace engine
