#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace k7n {

/// A named value of an enumeration. Every enumeration has `MembersOf(E)`, which lists its members as
/// declared; an id type has few or none.
struct EnumMember
{
    std::string_view name;
    std::int64_t value;
};

const EnumMember* FindMember(std::span<const EnumMember> members, std::int64_t value);
const EnumMember* FindMember(std::span<const EnumMember> members, std::string_view name);

/// The member's name; empty for a value that has none.
template <class E>
requires std::is_enum_v<E> std::string_view EnumName(E value)
{
    const EnumMember* member = FindMember(MembersOf(value), static_cast<std::int64_t>(value));
    return member ? member->name : std::string_view();
}

/// The member's name, or the number of a value that has none.
template <class E>
requires std::is_enum_v<E> std::string EnumText(E value)
{
    const std::string_view name = EnumName(value);
    return name.empty() ? std::to_string(static_cast<std::int64_t>(value)) : std::string(name);
}

template <class E>
requires std::is_enum_v<E>
bool TryParseEnum(std::string_view name, E& value)
{
    const EnumMember* member = FindMember(MembersOf(E{}), name);
    if (member)
        value = static_cast<E>(member->value);
    return member;
}

} // namespace k7n
