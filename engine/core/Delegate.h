#pragma once

#include "engine/core/Object.h"
#include "engine/core/Task.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

template <class Signature>
class Delegate;

/// Functions that can't hold anything that may be gone when they are called.
template <class F>
inline constexpr bool HoldsNothing = std::is_empty_v<F> || std::is_pointer_v<F>;
template <class Signature>
inline constexpr bool HoldsNothing<Delegate<Signature>> = true;

/// A call to somebody else's function, bound weakly: once its object is destroyed, the call does nothing
/// and gives a default value (for a task: one that is done).
///
/// This is the type of every callback that one object gives another. What captures anything has to say whose
/// it is, with `Bind`; what can't be gone when it is called says so with `Lasting`.
template <class R, class... A>
class Delegate<R(A...)>
{
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    /// A function without an object. One that captures anything goes through `Bind` or `Lasting`.
    template <class F>
    requires(HoldsNothing<F> && !std::is_same_v<F, Delegate> && std::is_invocable_r_v<R, F&, A...>)
        Delegate(F function)
        : call(Keep(std::move(function)))
    {
    }

    /// A member function, or any function, that works as long as `object` lives.
    template <class O, class F>
    Delegate(O* object, F function)
        : call(Keep([ref = Ref<O>(object), function = std::move(function)](A... arguments) -> R {
              if (O* target = ref.Get()) {
                  if constexpr (std::is_member_function_pointer_v<F>)
                      return std::invoke(function, target, std::forward<A>(arguments)...);
                  else
                      return function(std::forward<A>(arguments)...);
              }
              return R();
          }))
    {
    }

    explicit operator bool() const { return call != nullptr; }

    R operator()(A... arguments) const
    {
        if (!call)
            return R();
        // The call may replace this very delegate.
        const auto keep = call;
        return (*keep)(std::forward<A>(arguments)...);
    }

private:
    template <class F>
    friend struct LastingFunction;
    using Function = std::function<R(A...)>;
    static std::shared_ptr<const Function> Keep(Function function)
    {
        return function ? std::make_shared<const Function>(std::move(function)) : nullptr;
    }
    std::shared_ptr<const Function> call; ///< Calls share it: they take no memory.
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

/// A function whose captures outlive every call: values, `Ref`s, `Own`s, or what belongs to the caller's own
/// callers. `Bind` is the rule, this the exception.
template <class F>
struct LastingFunction
{
    F function;
    template <class R, class... A>
    requires std::is_invocable_r_v<R, F&, A...>
    operator Delegate<R(A...)>() const
    {
        Delegate<R(A...)> delegate;
        delegate.call = Delegate<R(A...)>::Keep(function);
        return delegate;
    }
};
template <class F>
LastingFunction<F> Lasting(F function)
{
    return {std::move(function)};
}

/// Several listeners, called in the order in which they came. Listeners may come and go during the call.
template <class... A>
class Event
{
public:
    using Listener = Delegate<void(A...)>;

    int Add(Listener listener)
    {
        Change().push_back({nextId, std::move(listener)});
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
        if (listeners)
            std::erase_if(Change(), [id](const Entry& entry) { return entry.id == id; });
    }
    void Clear() { listeners = nullptr; }
    bool IsEmpty() const { return !listeners || listeners->empty(); }

    void operator()(A... arguments) const
    {
        const auto now = listeners;
        if (!now)
            return;
        for (const Entry& entry : *now)
            entry.call(arguments...);
    }

private:
    struct Entry
    {
        int id;
        Listener call;
    };
    using Entries = std::vector<Entry>;
    /// A call that runs goes on with the listeners with which it began.
    Entries& Change()
    {
        if (!listeners || listeners.use_count() > 1)
            listeners = listeners ? std::make_shared<Entries>(*listeners) : std::make_shared<Entries>();
        return *listeners;
    }

    std::shared_ptr<Entries> listeners;
    int nextId = 1;
};

} // namespace engine
