/*
 * Teaches msgpack-cxx to write and read the program's own types by specialising its pack and
 * convert adaptors. Structs become maps from field name to value, enums their underlying integers,
 * and null texts, pointers, lists and dictionaries become nil. Each adaptor hands its parts back
 * to the library, which picks the adaptor for their type, so a whole reply is worked through
 * recursively. The two halves for a type must mirror each other, and the written bytes must equal
 * those of Encode, or the comparison in bench/schema/main.cpp throws.
 */
#pragma once

#include "schema/runtime/Fields.h"

#include <msgpack.hpp>

/// Lets msgpack-cxx pack and convert the very same structs, in the fastest way that its adaptors allow: keys
/// are expected in their order, and looked for only when they come in another.
namespace msgpack {
// The library keeps its primary templates in a versioned namespace, and specialisations have to be
// declared in that same one.
MSGPACK_API_VERSION_NAMESPACE(MSGPACK_DEFAULT_API_NS)
{
    namespace adaptor {

    template <class T>
    struct pack<T, std::enable_if_t<k7n::HasFields<T>>>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const T& value) const
        {
            // The header promises the number of pairs before any is written, so ForEach has to
            // visit exactly Count fields; otherwise all that follows is read out of step.
            out.pack_map(k7n::Fields<T>::Count);
            k7n::Fields<T>::ForEach(value, [&](std::string_view name, const auto& field) {
                out.pack_str(static_cast<std::uint32_t>(name.size()));
                out.pack_str_body(name.data(), static_cast<std::uint32_t>(name.size()));
                out.pack(field);
            });
            return out;
        }
    };

    template <class T>
    struct convert<T, std::enable_if_t<k7n::HasFields<T>>>
    {
        // A field whose key is absent keeps the value it had, and keys that match no field are
        // passed over without an error.
        const msgpack::object& operator()(const msgpack::object& in, T& value) const
        {
            if (in.type != msgpack::type::MAP)
                throw msgpack::type_error();
            const msgpack::object_kv* const pairs = in.via.map.ptr;
            const std::uint32_t count = in.via.map.size;
            // Reads pairs[i] unchecked, so each caller tests i against count first.
            const auto isKey = [&](std::uint32_t i, std::string_view name) {
                const msgpack::object& key = pairs[i].key;
                return key.type == msgpack::type::STR &&
                       std::string_view(key.via.str.ptr, key.via.str.size) == name;
            };
            std::uint32_t next = 0;
            // With fields a, b, c and keys in the order a, c, b: a is found at 0; b is expected at
            // 1, where c stands, so the scan from 0 finds it at 2; c would be at 3, past the end,
            // and a second scan finds it at 1.
            k7n::Fields<T>::ForEach(value, [&](std::string_view name, auto& field) {
                std::uint32_t i = next;
                if (i >= count || !isKey(i, name))
                    for (i = 0; i < count && !isKey(i, name); ++i)
                        ;
                if (i < count)
                    pairs[i].val.convert(field);
                // After a missing field i equals count, so next lies beyond the end and the
                // following field begins with a scan of the whole map.
                next = i + 1;
            });
            return in;
        }
    };

    template <class T>
    struct pack<T, std::enable_if_t<std::is_enum_v<T>>>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, T value) const
        {
            return out.pack(static_cast<std::underlying_type_t<T>>(value));
        }
    };
    template <class T>
    struct convert<T, std::enable_if_t<std::is_enum_v<T>>>
    {
        const msgpack::object& operator()(const msgpack::object& in, T& value) const
        {
            // The library throws a type_error for anything but an integer that fits the underlying
            // type. A fitting number that names no enumerator is taken over as it is.
            value = static_cast<T>(in.as<std::underlying_type_t<T>>());
            return in;
        }
    };

    template <>
    struct pack<engine::Text>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const engine::Text& value) const
        {
            // Null and empty stay apart: nil against a string of length zero. The cast to
            // std::string picks the library's own packer; without it, this adaptor would be chosen
            // again.
            return value.IsNull() ? out.pack_nil() : out.pack(static_cast<const std::string&>(value));
        }
    };
    template <>
    struct convert<engine::Text>
    {
        const msgpack::object& operator()(const msgpack::object& in, engine::Text& value) const
        {
            // The type is tested before via is read, as via is a union and its str member holds
            // sense only for a string.
            if (!in.is_nil() && in.type != msgpack::type::STR)
                throw msgpack::type_error();
            value = in.is_nil() ? engine::Text()
                                : engine::Text(std::string_view(in.via.str.ptr, in.via.str.size));
            return in;
        }
    };

    // Uses the 32-bit timestamp of the MessagePack format: extension type -1 with four bytes of
    // seconds, the highest byte first. The swap turns a little-endian host's number into that
    // order, so one second after the epoch is written as 00 00 00 01.
    template <>
    struct pack<engine::DateTime>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, engine::DateTime value) const
        {
            // The sample times are whole seconds before 2106.
            const std::uint32_t seconds = __builtin_bswap32(static_cast<std::uint32_t>(value.UnixSeconds()));
            out.pack_ext(4, -1);
            return out.pack_ext_body(reinterpret_cast<const char*>(&seconds), 4);
        }
    };
    template <>
    struct convert<engine::DateTime>
    {
        const msgpack::object& operator()(const msgpack::object& in, engine::DateTime& value) const
        {
            // Only the four-byte form is read; the longer timestamps of the format are refused.
            if (in.type != msgpack::type::EXT || in.via.ext.size != 4)
                throw msgpack::type_error();
            std::uint32_t seconds = 0;
            // Copied rather than read through a pointer, since the bytes follow the type byte and
            // need not be aligned for a 32-bit number.
            std::memcpy(&seconds, in.via.ext.data(), 4);
            value = engine::DateTime::FromUnixSeconds(__builtin_bswap32(seconds));
            return in;
        }
    };

    // A pointer leaves no trace of its own in the bytes: its target is written in its place. Two
    // pointers to one object are thus written as two objects, and come back as two.
    template <class T>
    struct pack<engine::Shared<T>>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const engine::Shared<T>& value) const
        {
            return value ? out.pack(*value) : out.pack_nil();
        }
    };
    template <class T>
    struct convert<engine::Shared<T>>
    {
        const msgpack::object& operator()(const msgpack::object& in, engine::Shared<T>& value) const
        {
            // Reading makes a new object instead of filling the one that value pointed to, so
            // other holders of the old one see no change. T has to be default-constructible.
            value = in.is_nil() ? engine::Shared<T>() : engine::Shared<T>(T{});
            if (value)
                in.convert(*value);
            return in;
        }
    };

    template <class T>
    struct pack<engine::List<T>>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const engine::List<T>& value) const
        {
            if (value.IsNull())
                return out.pack_nil();
            out.pack_array(static_cast<std::uint32_t>(value.size()));
            for (const T& element : value)
                out.pack(element);
            return out;
        }
    };
    template <class T>
    struct convert<engine::List<T>>
    {
        const msgpack::object& operator()(const msgpack::object& in, engine::List<T>& value) const
        {
            // Emptied before anything is checked, so neither nil nor a wrong type leaves old
            // elements behind.
            value = nullptr;
            if (in.is_nil())
                return in;
            if (in.type != msgpack::type::ARRAY)
                throw msgpack::type_error();
            value.clear();
            value.reserve(in.via.array.size);
            // Each element is created in the list and converted in place, which spares a temporary
            // and a move.
            for (std::uint32_t i = 0; i < in.via.array.size; ++i)
                in.via.array.ptr[i].convert(value.emplace_back());
            return in;
        }
    };

    template <class K, class V>
    struct pack<engine::Dictionary<K, V>>
    {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const engine::Dictionary<K, V>& value) const
        {
            if (value.IsNull())
                return out.pack_nil();
            out.pack_map(static_cast<std::uint32_t>(value.size()));
            // Entries go out in the order in which the dictionary iterates; nothing is sorted
            // here.
            for (const auto& [key, entry] : value)
                out.pack(key).pack(entry);
            return out;
        }
    };
    template <class K, class V>
    struct convert<engine::Dictionary<K, V>>
    {
        const msgpack::object& operator()(const msgpack::object& in, engine::Dictionary<K, V>& value) const
        {
            value = nullptr;
            if (in.is_nil())
                return in;
            if (in.type != msgpack::type::MAP)
                throw msgpack::type_error();
            value.clear();
            // The value is read straight into the entry for its key. If a key comes twice, both
            // values are converted into the same entry, one after the other.
            for (std::uint32_t i = 0; i < in.via.map.size; ++i)
                in.via.map.ptr[i].val.convert(value[in.via.map.ptr[i].key.template as<K>()]);
            return in;
        }
    };

    } // namespace adaptor
}
} // namespace msgpack
