#pragma once

#include <utility>

namespace engine {

/// Runs an action on every way out of a function or coroutine: `const Finally free([this] { isBusy = false;
/// });`
template <class F>
class Finally
{
public:
    explicit Finally(F action) : action(std::move(action)) {}
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;
    ~Finally() { action(); }

private:
    F action;
};

} // namespace engine
