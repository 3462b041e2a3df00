#pragma once

#include "engine/core/Object.h"
#include "engine/core/Strings.h"
#include "engine/core/Values.h"
#include "engine/math/Math.h"
#include "engine/scene/EnumNames.h"

#include <concepts>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class Component;
class Node;
class Sprite;

/// A field that a scene file may leave out: `Optional<Scrollbar> scrollbar;`. It then stays empty, and no
/// list of gaps names it.
template <class T>
class Optional : public Ref<T>
{
public:
    using Ref<T>::Ref;
};

/// Walks over the fields of a component that scene files fill. The loader is one, the list of what a scene
/// still lacks another.
class FieldVisitor
{
public:
    virtual ~FieldVisitor() = default;

    virtual void Field(std::string_view name, bool& value) = 0;
    virtual void Field(std::string_view name, int& value) = 0;
    /// An enumeration, with the names of its values.
    virtual void Field(std::string_view name, int& value, std::span<const EnumValue> /*names*/)
    {
        Field(name, value);
    }
    virtual void Field(std::string_view name, float& value) = 0;
    virtual void Field(std::string_view name, std::string& value) = 0;
    virtual void Field(std::string_view name, Vec2& value) = 0;
    virtual void Field(std::string_view name, Color& value) = 0;
    virtual void Field(std::string_view name, Own<Sprite>& value) = 0;
    virtual void Field(std::string_view name, Ref<Node>& value, bool isOptional = false) = 0;
    /// A component of some type: `matches` tells whether one is of that type, `set` stores it, `typeName` is
    /// the type that a default object gets when the scene has none.
    struct ComponentField
    {
        std::function<bool(Component*)> matches;
        std::function<void(Component*)> set;
        std::string_view typeName;
        bool isOptional = false;
    };
    virtual void Field(std::string_view name, const ComponentField& field) = 0;
    /// A type that reads itself from a text with `Parse`, which throws `std::invalid_argument` with the
    /// reason.
    struct TextField
    {
        std::function<void(std::string_view)> read;
    };
    virtual void Field(std::string_view /*name*/, const TextField& /*field*/) {}
    /// A list: `add` appends an entry and visits it under the given name.
    struct List
    {
        enum class Of
        {
            Values,
            Nodes,
            Components,
            Groups
        };
        std::function<void(FieldVisitor&, std::string_view)> add;
        Of of = Of::Values;
        std::function<bool(Component*)> matches = nullptr; ///< For components: whether one could be an entry.
        bool isOptional = false; ///< Lists of `Optional` references may be left out, like these.
    };
    virtual void ListField(std::string_view name, const List& list) = 0;
    /// A group of fields: names inside it are looked up below the object of this name.
    virtual void BeginGroup(std::string_view name) = 0;
    virtual void EndGroup() = 0;

    template <class T>
    void operator()(std::string_view name, T& value);
};

namespace detail {

template <class T>
concept HasTypeName = requires
{
    T::StaticTypeName;
};

/// Abstract bases have no name of their own; a default object can't be made for them.
template <class T>
constexpr std::string_view FieldTypeName()
{
    if constexpr (HasTypeName<T>)
        return T::StaticTypeName;
    else
        return {};
}

template <class T>
struct IsList : std::false_type
{
};
template <class T>
struct IsList<std::vector<T>> : std::true_type
{
    using Item = T;
};
template <class T>
struct IsRef : std::false_type
{
};
template <class T>
struct IsRef<Ref<T>> : std::true_type
{
    using Target = T;
    static constexpr bool isOptional = false;
};
template <class T>
struct IsRef<Optional<T>> : std::true_type
{
    using Target = T;
    static constexpr bool isOptional = true;
};

template <class T>
FieldVisitor::List DescribeList(std::vector<T>& value)
{
    using Of = FieldVisitor::List::Of;
    FieldVisitor::List list{[&value](FieldVisitor& visitor, std::string_view item) {
        value.emplace_back();
        visitor(item, value.back());
    }};
    if constexpr (IsRef<T>::value)
        list.isOptional = IsRef<T>::isOptional;
    if constexpr (std::is_same_v<T, Ref<Node>> || std::is_same_v<T, Optional<Node>>) {
        list.of = Of::Nodes;
    } else if constexpr (IsRef<T>::value) {
        list.of = Of::Components;
        list.matches = [](Component* c) { return dynamic_cast<typename IsRef<T>::Target*>(c) != nullptr; };
    } else if constexpr (requires(T & item, FieldVisitor & visitor) { item.VisitFields(visitor); }) {
        list.of = Of::Groups;
    }
    return list;
}

} // namespace detail

template <class T>
void FieldVisitor::operator()(std::string_view name, T& value)
{
    if constexpr (detail::IsList<T>::value) {
        ListField(name, detail::DescribeList(value));
    } else if constexpr (std::is_same_v<T, Optional<Node>>) {
        Field(name, value, true);
    } else if constexpr (detail::IsRef<T>::value && !std::is_same_v<T, Ref<Node>>) {
        using Target = typename detail::IsRef<T>::Target;
        Field(name, ComponentField{[](Component* c) { return dynamic_cast<Target*>(c) != nullptr; },
                                   [&value](Component* c) { value = dynamic_cast<Target*>(c); },
                                   detail::FieldTypeName<Target>(), detail::IsRef<T>::isOptional});
    } else if constexpr (std::is_enum_v<T>) {
        int number = static_cast<int>(value);
        Field(name, number, detail::EnumValues<T>());
        value = static_cast<T>(number);
    } else if constexpr (requires { value = T::Parse(std::string_view()); }) {
        Field(name, TextField{[&value](std::string_view text) { value = T::Parse(text); }});
    } else if constexpr (requires { value.VisitFields(*this); }) {
        BeginGroup(name);
        value.VisitFields(*this);
        EndGroup();
    } else {
        Field(name, value);
    }
}

/// Makes components by the name that scene files use.
class ComponentRegistry
{
public:
    using Factory = Own<Component> (*)();
    static void Add(std::string_view name, Factory factory);
    static Own<Component> Make(std::string_view name);
    static bool Has(std::string_view name);
};

} // namespace engine

/// Inside a component class. With the class's base and the fields that scene files fill, the list stands in
/// the header: `COMPONENT(Image, Graphic, sprite, type)`. Alone, the list stands in the .cpp file, in
/// `REGISTER_COMPONENT`, and the header needs no more than declarations of the fields' types.
#define COMPONENT(Class, ...)                                                                                \
public:                                                                                                      \
    static constexpr std::string_view StaticTypeName = #Class;                                               \
    std::string_view TypeName() const override                                                               \
    {                                                                                                        \
        return StaticTypeName;                                                                               \
    }                                                                                                        \
    COMPONENT_BASE(Class __VA_OPT__(, ) __VA_ARGS__)

/// The same for an abstract base, which has fields but can't be made by name.
#define COMPONENT_BASE(Class, ...)                                                                           \
public:                                                                                                      \
    void VisitFields(::engine::FieldVisitor& visitor) override __VA_OPT__({ENGINE_VISIT(__VA_ARGS__)});      \
                                                                                                             \
private:

/// Inside a plain struct that is used as a field: its own fields.
#define FIELDS(...)                                                                                          \
    void VisitFields(::engine::FieldVisitor& visitor)                                                        \
    {                                                                                                        \
        ::engine::detail::VisitAll(visitor, #__VA_ARGS__, __VA_ARGS__);                                      \
    }

/// In the .cpp file: lets scene files and templates find the class. With base and fields, see `COMPONENT`.
#define REGISTER_COMPONENT(Class, ...)                                                                       \
    __VA_OPT__(COMPONENT_FIELDS(Class, __VA_ARGS__))                                                         \
    static const bool registered##Class = [] {                                                               \
        ::engine::ComponentRegistry::Add(Class::StaticTypeName,                                              \
                                         [] { return ::engine::Own<::engine::Component>(new Class()); });    \
        return true;                                                                                         \
    }();

/// In the .cpp file, for an abstract base: its own base and fields.
#define COMPONENT_FIELDS(Class, ...)                                                                         \
    void Class::VisitFields(::engine::FieldVisitor& visitor)                                                 \
    {                                                                                                        \
        ENGINE_VISIT(__VA_ARGS__)                                                                            \
    }

#define ENGINE_VISIT(Base, ...)                                                                              \
    Base::VisitFields(visitor);                                                                              \
    __VA_OPT__(::engine::detail::VisitAll(visitor, #__VA_ARGS__, __VA_ARGS__);)

namespace engine::detail {

/// Splits the text "a, b, c" that the macros make of their field list, and visits each field by its name.
template <class... T>
void VisitAll(FieldVisitor& visitor, std::string_view names, T&... fields)
{
    const auto next = [&names] {
        const auto comma = names.find(',');
        const auto name = names.substr(0, comma);
        names.remove_prefix(comma == std::string_view::npos ? names.size() : comma + 1);
        return Trim(name);
    };
    (visitor(next(), fields), ...);
}

} // namespace engine::detail
