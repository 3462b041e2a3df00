#pragma once

// A heavy header: for .cpp files only.
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

/// Keeps the members in the order in which they were set or read.
using Json = nlohmann::ordered_json;

/// Reads a document. The error names `what` it was ("the maintenance notice") and the place of the fault.
inline Json ParseJson(std::string_view text, std::string_view what)
{
    try {
        return Json::parse(text);
    } catch (const Json::exception& e) {
        throw std::runtime_error(std::string(what) + " is not valid JSON: " + e.what());
    }
}

/// A member of an object, or the fallback if it is absent or of another kind. Numbers that don't fit count as
/// another kind.
template <class T>
T JsonValue(const Json& object, std::string_view key, T fallback = {})
{
    const auto found = object.is_object() ? object.find(std::string(key)) : object.end();
    if (found == object.end())
        return fallback;
    const Json& value = *found;
    if constexpr (std::is_same_v<T, bool>) {
        return value.is_boolean() ? value.get<bool>() : fallback;
    } else if constexpr (std::is_integral_v<T>) {
        if (value.is_number_unsigned())
            return std::in_range<T>(value.get<std::uint64_t>()) ? value.get<T>() : fallback;
        if (value.is_number_integer())
            return std::in_range<T>(value.get<std::int64_t>()) ? value.get<T>() : fallback;
        return fallback;
    } else if constexpr (std::is_floating_point_v<T>) {
        return value.is_number() ? value.get<T>() : fallback;
    } else {
        return value.is_string() ? T(value.get_ref<const std::string&>()) : fallback;
    }
}

} // namespace engine
