#pragma once

#include "engine/core/Cancellation.h"

#include <utility>

namespace engine {

/// Runs an action on every way out of a function or coroutine: `const Finally free([this] { isBusy = false;
/// });` What it would have tidied up may be gone by then, together with its screen.
template <class F>
class Finally
{
public:
    explicit Finally(F action) : action(std::move(action)) {}
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;
    ~Finally()
    {
        try {
            action();
        } catch (const OperationCanceled&) {
        }
    }

private:
    F action;
};

} // namespace engine
