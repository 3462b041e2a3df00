#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string_view>
#include <utility>

namespace engine {

struct EnumValue
{
    int value;
    std::string_view name;
};

namespace detail {

/// The compiler's own spelling of the value: a name if it has one, else a cast of its number.
template <class E, E value>
constexpr std::string_view EnumName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    text = text.substr(text.rfind(':') + 1);
    return text.find(')') == std::string_view::npos ? text : std::string_view();
}

constexpr int firstEnumValue = -1;
constexpr int enumValueCount = 34;

template <class E, std::size_t... I>
constexpr std::array<EnumValue, sizeof...(I)> MakeEnumValues(std::index_sequence<I...>)
{
    return {EnumValue{static_cast<int>(I) + firstEnumValue,
                      EnumName<E, static_cast<E>(static_cast<int>(I) + firstEnumValue)>()}...};
}

/// The names that scene files use for an enumeration's values, from -1 to 32. Larger values go by number, as
/// do enumerations that leave their underlying type open.
template <class E>
std::span<const EnumValue> EnumValues()
{
    if constexpr (requires { E{0}; }) {
        static constexpr auto values = MakeEnumValues<E>(std::make_index_sequence<enumValueCount>());
        return values;
    } else {
        return {};
    }
}

} // namespace detail

} // namespace engine
