#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

enum class Lifetime
{
    Transient, ///< A new one for each request.
    Scoped,    ///< One for each container that asks.
    Single,    ///< One, in the container that registered it.
};

/// Something that a container starts once it is complete.
class IStartable
{
public:
    virtual ~IStartable() = default;
    virtual void Start() = 0;
};

/// Makes objects on first use and hands them out by type. A child asks its parent for what it lacks.
///
/// Objects name what they need as `Inject<ITextUtil> textUtil;` members. Those look the service up when they
/// are first used, so services may need one another.
class Container final : public Object
{
public:
    explicit Container(Container* parent = nullptr);
    ~Container() override;

    /// Makes a `T`, from `T(Container&)` where it has that and else from `T()`, for requests of the listed
    /// types, or of `T` itself when none is listed.
    template <class T, class... As>
    void Register(Lifetime lifetime)
    {
        RegisterFactory<T, As...>(lifetime, [](Container& container) {
            if constexpr (std::is_constructible_v<T, Container&>)
                return New<T>(container);
            else
                return New<T>();
        });
    }
    template <class T, class... As>
    void RegisterFactory(Lifetime lifetime, std::function<Own<T>(Container&)> make)
    {
        auto entry = std::make_shared<Entry>();
        entry->lifetime = lifetime;
        entry->make = [make = std::move(make)](Container& container) { return Own<Object>(make(container)); };
        AddKeys<T, As...>(entry);
    }
    /// Hands out an object that lives elsewhere, such as a scene's component, until its end.
    template <class T, class... As>
    void RegisterInstance(T* instance)
    {
        auto entry = std::make_shared<Entry>();
        entry->lifetime = Lifetime::Single;
        entry->elsewhere = instance;
        AddKeys<T, As...>(entry);
    }
    /// Registers a single object that is made and started by `Build`.
    template <class T, class... As>
    void RegisterEntryPoint()
    {
        Register<T, T, As...>(Lifetime::Single);
        entryPoints.push_back([](Container& container) -> IStartable& { return container.Resolve<T>(); });
    }

    /// Starts the entry points, in the order of their registration.
    void Build();

    /// Throws, naming the type, when nobody registered it; or `ObjectDestroyed`.
    template <class T>
    T& Resolve()
    {
        return *static_cast<T*>(Find(typeid(T), true));
    }
    template <class T>
    T* TryResolve()
    {
        return static_cast<T*>(Find(typeid(T), false));
    }

    Container* Parent() const { return parent; }

    /// The container whose objects are being made right now: what `Inject` members look things up in.
    static Container* Current();
    /// Makes a container the current one for as long as this lives.
    class Use
    {
    public:
        explicit Use(Container* container);
        Use(const Use&) = delete;
        Use& operator=(const Use&) = delete;
        ~Use();

    private:
        Container* before;
    };

protected:
    void OnDestroy() override;

private:
    struct Entry
    {
        Lifetime lifetime;
        std::function<Own<Object>(Container&)> make;
        Object* instance = nullptr;
        std::optional<Ref<Object>> elsewhere;
        bool making = false;
    };
    struct Key
    {
        std::shared_ptr<Entry> entry;
        void* (*convert)(Object*);
    };

    template <class T, class... As>
    void AddKeys(const std::shared_ptr<Entry>& entry)
    {
        if constexpr (sizeof...(As) == 0)
            AddKey<T, T>(entry);
        else
            (AddKey<T, As>(entry), ...);
    }
    template <class T, class A>
    void AddKey(const std::shared_ptr<Entry>& entry)
    {
        keys[typeid(A)] = {entry,
                           [](Object* object) -> void* { return static_cast<A*>(static_cast<T*>(object)); }};
    }

    void* Find(std::type_index type, bool required);
    Object* Instance(Entry& entry, std::type_index type);
    Object* Make(Entry& entry, std::type_index type);

    Container* parent;
    KeepAlive keepParent;
    std::map<std::type_index, Key> keys;
    std::map<Entry*, Object*> scoped;
    std::vector<Own<Object>> made;
    std::vector<std::function<IStartable&(Container&)>> entryPoints;
};

/// A member that is filled from the container in which its object was made.
template <class T>
class Inject
{
public:
    Inject() : container(Container::Current()) {}

    T* Get() const
    {
        if (!service) {
            if (!container)
                throw std::logic_error(std::string("no container to inject from: ") + typeid(T).name());
            service = &container->template Resolve<T>();
        }
        return service;
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    /// Whether there is such a service at all.
    explicit operator bool() const { return service || (container && container->template TryResolve<T>()); }

private:
    Container* container;
    mutable T* service = nullptr;
};

} // namespace engine
