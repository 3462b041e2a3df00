#pragma once

#include "engine/core/Cancellation.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace engine {

class Container;

/// A reference was used whose object is gone. It ends the task that used it, quietly: the usual reason is
/// that the player has left the screen.
class ObjectDestroyed : public OperationCanceled
{
public:
    const char* what() const noexcept override { return "the object is destroyed"; }
};

/// The base of everything with an identity: scene objects, components, models, presenters, services.
///
/// An object has two ends. `Destroy` is the logical one: weak references read as empty from then on, and
/// running tasks that were given its token are cancelled. The memory goes when nobody holds a count any
/// more; a running coroutine that is a member function holds one, so `this` stays valid inside it.
class Object
{
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void Destroy();
    bool IsDestroyed() const { return destroyed; }

    /// The container in whose scope this object was made, or none.
    Container* Scope() const { return scope; }

    /// Cancelled when this object is destroyed.
    CancellationToken DestroyToken();

protected:
    Object();
    /// Called once, before the weak references go empty.
    virtual void OnDestroy() {}

private:
    template <class T>
    friend class Own;
    template <class T>
    friend class Ref;
    friend class KeepAlive;
    friend class Container;

    /// Outlives the object for as long as weak references look at it.
    struct Life
    {
        std::uint32_t count = 1;
        bool alive = true;
    };

    void AddOwner() const
    {
        ++owners;
        ++count;
        owned = true;
    }
    void ReleaseOwner() const;
    void AddCount() const { ++count; }
    void ReleaseCount() const;
    static void ReleaseLife(Life* life)
    {
        if (life && --life->count == 0)
            delete life;
    }

    mutable std::uint32_t owners = 0;
    mutable std::uint32_t count = 0; ///< All who need the memory, owners among them.
    mutable bool owned = false;      ///< An object that never had an owner is not ours to delete.
    bool destroyed = false;
    Life* life;
    Container* scope;
    std::unique_ptr<CancellationSource> destroySource;
};

/// Owns: the object lives at least as long as this. Letting the last one go destroys the object.
template <class T>
class Own
{
public:
    Own() = default;
    Own(std::nullptr_t) {}
    explicit Own(T* object) : object(object)
    {
        if (object)
            AsObject()->AddOwner();
    }
    Own(const Own& other) : Own(other.object) {}
    Own(Own&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template <std::derived_from<T> U>
    requires(!std::same_as<U, T>) Own(const Own<U>& other) : Own(static_cast<T*>(other.Get())) {}
    Own& operator=(Own other) noexcept
    {
        std::swap(object, other.object);
        return *this;
    }
    ~Own()
    {
        if (object)
            AsObject()->ReleaseOwner();
    }

    T* Get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object != nullptr; }
    friend bool operator==(const Own& a, const Own& b) { return a.object == b.object; }

private:
    const Object* AsObject() const { return object; }
    T* object = nullptr;
};

template <class T, class... A>
Own<T> New(A&&... arguments)
{
    return Own<T>(new T(std::forward<A>(arguments)...));
}

/// Looks at an object without owning it; reads as empty once the object is destroyed.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object)
    {
        if (object) {
            life = static_cast<const Object*>(object)->life;
            ++life->count;
        }
    }
    template <std::derived_from<T> U>
    Ref(const Own<U>& owner) : Ref(static_cast<T*>(owner.Get()))
    {
    }
    Ref(const Ref& other) : object(other.object), life(other.life)
    {
        if (life)
            ++life->count;
    }
    template <std::derived_from<T> U>
    requires(!std::same_as<U, T>) Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref(Ref&& other) noexcept
        : object(std::exchange(other.object, nullptr)), life(std::exchange(other.life, nullptr))
    {
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(object, other.object);
        std::swap(life, other.life);
        return *this;
    }
    ~Ref() { Object::ReleaseLife(life); }

    T* Get() const { return life && life->alive ? object : nullptr; }
    T* operator->() const
    {
        if (!life)
            throw std::logic_error("a reference was used that is not set");
        if (!life->alive)
            throw ObjectDestroyed();
        return object;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    T* object = nullptr;
    Object::Life* life = nullptr;
};

/// Holds an object's memory, not its life: what a coroutine keeps of the object it runs in. The services
/// of the object's scope stay with it, so that the coroutine can still use them.
class KeepAlive
{
public:
    KeepAlive() = default;
    explicit KeepAlive(const Object* object);
    KeepAlive(const KeepAlive&) = delete;
    KeepAlive& operator=(const KeepAlive&) = delete;
    ~KeepAlive();

private:
    const Object* object = nullptr;
};

} // namespace engine
