/*
 * Keeps the table of component names and the functions that make them, which REGISTER_COMPONENT
 * fills during static initialization.
 */
#include "engine/scene/Fields.h"

#include "engine/core/Log.h"
#include "engine/scene/Component.h"

#include <map>

namespace engine {

namespace {

std::map<std::string_view, ComponentRegistry::Factory>& Factories()
{
    // Made at the first call, so it exists for registrations from any .cpp file, whatever their
    // order. The keys are views, so the names must outlive the table, as StaticTypeName does.
    static std::map<std::string_view, ComponentRegistry::Factory> factories;
    return factories;
}

} // namespace

void ComponentRegistry::Add(std::string_view name, Factory factory)
{
    // For a name that is already there, emplace changes nothing: the first class keeps it.
    if (!Factories().emplace(name, factory).second)
        LogError("two components are named " + std::string(name));
}

Own<Component> ComponentRegistry::Make(std::string_view name)
{
    const auto found = Factories().find(name);
    return found == Factories().end() ? nullptr : found->second();
}

bool ComponentRegistry::Has(std::string_view name)
{
    return Factories().contains(name);
}

} // namespace engine
