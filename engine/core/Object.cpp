/*
 * Ends an object in two steps: Destroy runs OnDestroy, empties the weak references and cancels the
 * token, while the memory goes when the count of all holders falls to zero. An owner is part of
 * both counts, so the last ReleaseOwner destroys first and then gives back its share of the
 * memory.
 */
#include "engine/core/Object.h"

#include "engine/core/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Scopes.h"
#include "engine/core/TypeName.h"

namespace engine {

Object::Object() : life(new Life), scope(Container::Current()) {}

Object::~Object()
{
    life->alive = false;
    ReleaseLife(life);
}

void Object::Destroy()
{
    if (destroyed)
        return;
    // Set before OnDestroy, so that a Destroy called from inside it returns at once.
    destroyed = true;
    const KeepAlive keep(this); // The last owner may let go while OnDestroy runs.
    try {
        OnDestroy();
    } catch (const std::exception& e) {
        LogError("the end of " + ReadableName(typeid(*this)) + ": " + e.what());
    }
    life->alive = false;
    if (destroySource)
        destroySource->Cancel();
}

CancellationToken Object::DestroyToken()
{
    if (!destroySource) {
        destroySource = std::make_unique<CancellationSource>();
        if (destroyed)
            destroySource->Cancel();
    }
    return destroySource->Token();
}

void Object::ReleaseOwner() const
{
    if (--owners == 0)
        const_cast<Object*>(this)->Destroy();
    ReleaseCount();
}

void Object::ReleaseCount() const
{
    if (--count > 0 || !owned)
        return;
    count = 1; // Destructors of members may take and give back a count.
    delete this;
}

KeepAlive::KeepAlive(const Object* object) : object(object)
{
    if (!object)
        return;
    object->AddCount();
    if (!IsScope(object->scope))
        const_cast<Object*>(object)->scope = nullptr;
    else
        static_cast<const Object*>(object->scope)->AddCount();
}

KeepAlive::~KeepAlive()
{
    if (!object)
        return;
    // Read first, because ReleaseCount may delete the object and this field with it.
    const Object* scope = object->scope;
    object->ReleaseCount();
    if (scope)
        scope->ReleaseCount();
}

} // namespace engine
