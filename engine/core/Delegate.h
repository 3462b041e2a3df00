#pragma once

#include "engine/core/Object.h"
#include "engine/core/Task.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

template <class Signature>
class Delegate;

/// A call to somebody else's function, bound weakly: once its object is destroyed, the call does nothing
/// and gives a default value (for a task: one that is done).
template <class R, class... A>
class Delegate<R(A...)>
{
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    /// A function without an object. What it captures must outlive the call.
    template <class F>
    requires std::is_invocable_v<F&, A...> &&(!std::is_same_v<std::decay_t<F>, Delegate>)Delegate(F function)
        : call(std::move(function))
    {
    }

    /// A member function, or any function, that works as long as `object` lives.
    template <class O, class F>
    Delegate(O* object, F function)
        : call([ref = Ref<O>(object), function = std::move(function)](A... arguments) -> R {
              if (O* target = ref.Get()) {
                  if constexpr (std::is_member_function_pointer_v<F>)
                      return std::invoke(function, target, std::forward<A>(arguments)...);
                  else
                      return function(std::forward<A>(arguments)...);
              }
              return R();
          })
    {
    }

    explicit operator bool() const { return static_cast<bool>(call); }

    R operator()(A... arguments) const
    {
        if (!call)
            return R();
        // The call may replace this very delegate.
        const auto keep = call;
        return keep(std::forward<A>(arguments)...);
    }

private:
    std::function<R(A...)> call;
};

/// Makes a delegate without naming its signature: `model->OnChange = Bind(view, &HomeSceneView::SetBgm);`
template <class O, class F>
struct Binding
{
    O* object;
    F function;
    template <class R, class... A>
    operator Delegate<R(A...)>() const
    {
        return Delegate<R(A...)>(object, function);
    }
};
template <class O, class F>
Binding<O, F> Bind(O* object, F function)
{
    return {object, function};
}
template <class O, class F>
Binding<O, F> Bind(const Ref<O>& object, F function)
{
    return {object.Get(), function};
}

/// Several listeners, called in the order in which they came. Listeners may come and go during the call.
template <class... A>
class Event
{
public:
    using Listener = Delegate<void(A...)>;

    int Add(Listener listener)
    {
        listeners.push_back(std::make_shared<Entry>(Entry{nextId, std::move(listener)}));
        return nextId++;
    }
    /// Replaces all listeners by this one.
    int Set(Listener listener)
    {
        Clear();
        return Add(std::move(listener));
    }
    void Remove(int id)
    {
        std::erase_if(listeners, [id](const auto& entry) { return entry->id == id; });
    }
    void Clear() { listeners.clear(); }
    bool IsEmpty() const { return listeners.empty(); }

    void operator()(A... arguments) const
    {
        const auto now = listeners;
        for (const auto& entry : now)
            entry->call(arguments...);
    }

private:
    struct Entry
    {
        int id;
        Listener call;
    };
    std::vector<std::shared_ptr<Entry>> listeners;
    int nextId = 1;
};

} // namespace engine
