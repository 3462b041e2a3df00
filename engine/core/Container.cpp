#include "engine/core/Container.h"

#include "engine/core/Scopes.h"
#include "engine/core/TypeName.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

Container* current = nullptr;

/// Few at a time: the app's, and one for each screen.
std::vector<const Container*>& Scopes()
{
    static auto* scopes = new std::vector<const Container*>; // Objects may outlive all statics.
    return *scopes;
}

} // namespace

void AddScope(const Container* container)
{
    Scopes().push_back(container);
}

void RemoveScope(const Container* container)
{
    std::erase(Scopes(), container);
}

bool IsScope(const Container* container)
{
    return container && std::ranges::find(Scopes(), container) != Scopes().end();
}

Container* Container::Current()
{
    return current;
}

Container::Use::Use(Container* container) : before(current)
{
    current = container;
}

Container::Use::~Use()
{
    current = before;
}

Container::Container(Container* parent) : parent(parent), keepParent(parent)
{
    // A container must not keep itself or its maker's scope by the general rule.
    scope = nullptr;
    AddScope(this);
}

Container::~Container()
{
    while (!made.empty()) {
        const Own<Object> last = std::move(made.back());
        made.pop_back();
    }
    RemoveScope(this);
}

void Container::Build()
{
    for (const auto& resolve : std::exchange(entryPoints, {}))
        resolve(*this).Start();
}

void Container::OnDestroy()
{
    // The memory stays until this container's own goes: a task that still runs may use its services.
    // On its way out, one may ask for another that nobody has needed before.
    for (std::size_t i = made.size(); i-- > 0;)
        made[i]->Destroy();
}

void* Container::Find(std::type_index type, bool required)
{
    for (Container* at = this; at; at = at->parent) {
        const auto found = at->keys.find(type);
        if (found == at->keys.end())
            continue;
        Entry& entry = *found->second.entry;
        if (entry.elsewhere) {
            Object* instance = required ? &**entry.elsewhere : entry.elsewhere->Get();
            return instance ? found->second.convert(instance) : nullptr;
        }
        Container& home = entry.lifetime == Lifetime::Single ? *at : *this;
        return found->second.convert(home.Instance(entry, type));
    }
    if (required)
        throw std::logic_error("nobody registered " + ReadableName(type));
    return nullptr;
}

Object* Container::Instance(Entry& entry, std::type_index type)
{
    if (entry.lifetime == Lifetime::Transient)
        return Make(entry, type);
    Object*& instance = entry.lifetime == Lifetime::Single ? entry.instance : scoped[&entry];
    if (!instance)
        instance = Make(entry, type);
    return instance;
}

Object* Container::Make(Entry& entry, std::type_index type)
{
    if (entry.making)
        throw std::logic_error("a constructor needs its own object: " + ReadableName(type));
    entry.making = true;
    const Use use(this);
    try {
        made.push_back(entry.make(*this));
    } catch (...) {
        entry.making = false;
        throw;
    }
    entry.making = false;
    return made.back().Get();
}

} // namespace engine
