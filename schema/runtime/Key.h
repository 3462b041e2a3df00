#pragma once

#include "engine/core/Values.h"

#include <compare>
#include <cstdint>
#include <string>
#include <tuple>
#include <type_traits>

/// Keys of master tables, packed so that comparing them whole is comparing their fields one by one. That
/// leaves three kinds of key for all tables, and one search and one sort for each.
namespace k7n {

/// Fields of up to 64 bits together: nearly every key.
using NarrowKey = std::uint64_t;

struct WideKey
{
    std::uint64_t high = 0;
    std::uint64_t low = 0;
    auto operator<=>(const WideKey&) const = default;
};

/// Anything else, as bytes.
using TextKey = std::string;

/// A field as an unsigned number with the same order.
template <class T>
constexpr auto Ordered(T value)
{
    if constexpr (std::is_enum_v<T>)
        return Ordered(static_cast<std::underlying_type_t<T>>(value));
    else if constexpr (std::is_same_v<T, std::int32_t>)
        return static_cast<std::uint32_t>(value) ^ 0x8000'0000u;
    else if constexpr (std::is_same_v<T, bool>)
        return static_cast<std::uint8_t>(value);
    else
        return value;
}

inline void Append(NarrowKey& key, std::uint8_t field)
{
    key = key << 8 | field;
}
inline void Append(NarrowKey& key, std::uint32_t field)
{
    key = key << 32 | field;
}
inline void Append(WideKey& key, std::uint8_t field)
{
    key = {key.high << 8 | key.low >> 56, key.low << 8 | field};
}
inline void Append(WideKey& key, std::uint32_t field)
{
    key = {key.high << 32 | key.low >> 32, key.low << 32 | field};
}
void Append(TextKey& key, std::uint8_t field);
void Append(TextKey& key, std::uint32_t field);
/// Texts are ordered by their UTF-16 code units, none first, as the servers that write the files do.
void Append(TextKey& key, const engine::Text& field);

template <class K, class... Fields>
K PackKey(const Fields&... fields)
{
    K key{};
    const auto append = [&](const auto& field) {
        if constexpr (std::is_same_v<std::decay_t<decltype(field)>, engine::Text>)
            Append(key, field);
        else
            Append(key, Ordered(field));
    };
    (append(fields), ...);
    return key;
}

/// The same for a key that is held as one value, a tuple where it has several fields.
template <class K, class Field>
K PackWhole(const Field& field)
{
    return PackKey<K>(field);
}
template <class K, class... Fields>
K PackWhole(const std::tuple<Fields...>& fields)
{
    return std::apply([](const Fields&... each) { return PackKey<K>(each...); }, fields);
}

} // namespace k7n
