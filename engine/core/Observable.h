#pragma once

#include "engine/core/Delegate.h"

namespace engine {

/// A value that tells its subscribers each time it is set, also to the same value.
template <class T>
class Observable
{
public:
    Observable() = default;
    explicit Observable(T value) : value(std::move(value)) {}

    const T& Get() const { return value; }
    void Set(T next)
    {
        value = std::move(next);
        changed(value);
    }

    /// Delivers the current value at once, then each later one.
    int Subscribe(Delegate<void(const T&)> listener)
    {
        listener(value);
        return changed.Add(std::move(listener));
    }
    /// Delivers only later values.
    int SubscribeChanges(Delegate<void(const T&)> listener) { return changed.Add(std::move(listener)); }
    void Unsubscribe(int id) { changed.Remove(id); }

private:
    T value{};
    Event<const T&> changed;
};

} // namespace engine
