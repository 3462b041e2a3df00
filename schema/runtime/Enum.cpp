/*
 * Both lookups scan the members in the order given and return a pointer into the caller's list, so
 * the first of several equal members wins.
 */
#include "schema/runtime/Enum.h"

#include <algorithm>

namespace k7n {

const EnumMember* FindMember(std::span<const EnumMember> members, std::int64_t value)
{
    const auto found = std::ranges::find(members, value, &EnumMember::value);
    return found == members.end() ? nullptr : &*found;
}

const EnumMember* FindMember(std::span<const EnumMember> members, std::string_view name)
{
    const auto found = std::ranges::find(members, name, &EnumMember::name);
    return found == members.end() ? nullptr : &*found;
}

} // namespace k7n
