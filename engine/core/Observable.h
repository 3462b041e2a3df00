#pragma once

#include "engine/core/Delegate.h"

#include <cstddef>
#include <vector>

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

private:
    T value{};
    Event<const T&> changed;
};

/// A list that tells each time that it has changed.
template <class T>
class ObservableList
{
public:
    const std::vector<T>& Items() const { return items; }
    void Set(std::vector<T> next)
    {
        Change([&] { items = std::move(next); });
    }
    void Add(T item)
    {
        Change([&] { items.push_back(std::move(item)); });
    }
    void Insert(std::size_t index, T item)
    {
        Change([&] { items.insert(items.begin() + static_cast<std::ptrdiff_t>(index), std::move(item)); });
    }
    void RemoveAt(std::size_t index)
    {
        Change([&] { items.erase(items.begin() + static_cast<std::ptrdiff_t>(index)); });
    }
    void Clear() { Set({}); }

    Event<> changed;

private:
    template <class F>
    void Change(F change)
    {
        change();
        changed();
    }
    std::vector<T> items;
};

} // namespace engine
