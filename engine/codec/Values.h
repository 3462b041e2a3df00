/*
 * Maps C++ types to MessagePack through two overload sets, `Write` and `Read`, picked by the type
 * of the value. Scalars go straight to the `Writer` or `Reader`, while enumerations, collections,
 * pairs and optionals call the same names again for what they hold, so nested types work without
 * further code. Nil stands for a null list, dictionary or record and for an empty optional, and is
 * tested before anything else is read. Reading a collection or pair enters a nesting level in the
 * `Reader`, and `Leave` must close it once the elements are done.
 */
#pragma once

#include "engine/codec/Errors.h"
#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Values.h"

#include <algorithm>
#include <optional>
#include <type_traits>
#include <utility>

/// `Write` and `Read` for the types that documents are made of. Records bring their own pair in their own
/// namespace, where the calls below find it.
namespace engine::codec {

// Keeps the enumeration templates below out of overload resolution for other types.
template <class E>
concept Enumeration = std::is_enum_v<E>;

inline void Write(Writer& writer, bool value)
{
    writer.Bool(value);
}
// The width isn't recorded: `U32` picks the form by the value, and `U8` checks the range when it
// is read back.
inline void Write(Writer& writer, std::uint8_t value)
{
    writer.U32(value);
}
inline void Write(Writer& writer, std::uint32_t value)
{
    writer.U32(value);
}
inline void Write(Writer& writer, std::int32_t value)
{
    writer.I32(value);
}
inline void Write(Writer& writer, std::uint64_t value)
{
    writer.U64(value);
}
inline void Write(Writer& writer, std::int64_t value)
{
    writer.I64(value);
}
inline void Write(Writer& writer, float value)
{
    writer.F32(value);
}
inline void Write(Writer& writer, double value)
{
    writer.F64(value);
}
inline void Write(Writer& writer, DateTime value)
{
    writer.Time(value);
}
// Goes out as its underlying number, through the overload for that type. Changing an enumeration's
// values therefore changes the data.
template <Enumeration E>
void Write(Writer& writer, E value)
{
    Write(writer, static_cast<std::underlying_type_t<E>>(value));
}
void Write(Writer& writer, const Text& value);

inline void Read(Reader& reader, bool& value)
{
    value = reader.Bool();
}
inline void Read(Reader& reader, std::uint8_t& value)
{
    value = reader.U8();
}
inline void Read(Reader& reader, std::uint32_t& value)
{
    value = reader.U32();
}
inline void Read(Reader& reader, std::int32_t& value)
{
    value = reader.I32();
}
inline void Read(Reader& reader, std::uint64_t& value)
{
    value = reader.U64();
}
inline void Read(Reader& reader, std::int64_t& value)
{
    value = reader.I64();
}
inline void Read(Reader& reader, float& value)
{
    value = reader.F32();
}
inline void Read(Reader& reader, double& value)
{
    value = reader.F64();
}
inline void Read(Reader& reader, DateTime& value)
{
    value = reader.Time();
}
template <Enumeration E>
void Read(Reader& reader, E& value)
{
    std::underlying_type_t<E> number;
    Read(reader, number);
    // The range check is that of the underlying type; a number without a named enumerator comes
    // through as it is.
    value = static_cast<E>(number);
}
void Read(Reader& reader, Text& value);

// Collections may hold one another, so all of them are declared before the first is defined.
template <class T>
void Write(Writer& writer, const List<T>& list);
template <class K, class V>
void Write(Writer& writer, const Dictionary<K, V>& dictionary);
template <class T>
void Write(Writer& writer, const Shared<T>& record);
template <class A, class B>
void Write(Writer& writer, const std::pair<A, B>& pair);
template <class T>
void Write(Writer& writer, const std::optional<T>& value);
template <class T>
void Read(Reader& reader, List<T>& list);
template <class K, class V>
void Read(Reader& reader, Dictionary<K, V>& dictionary);
template <class T>
void Read(Reader& reader, Shared<T>& record);
template <class A, class B>
void Read(Reader& reader, std::pair<A, B>& pair);
template <class T>
void Read(Reader& reader, std::optional<T>& value);

/// How many elements to make room for at once. A count from outside may be a lie as long as the data, so
/// more room than this comes only with the elements themselves.
template <class T>
std::size_t FirstRoom(std::size_t count)
{
    // At most 64 KiB at first: 4096 elements of 16 bytes. An element larger than that gives 0, and
    // the room then grows with the elements.
    return std::min(count, (std::size_t{1} << 16) / sizeof(T));
}

template <class T>
void Write(Writer& writer, const List<T>& list)
{
    // Null and empty stay different: nil for the one, an array of no elements for the other.
    if (list.IsNull())
        return writer.Nil();
    // The count has to come first and be exact, as nothing marks the end of an array.
    writer.Array(list.size());
    for (const T& element : list)
        Write(writer, element);
}

template <class T>
void Read(Reader& reader, List<T>& list)
{
    if (reader.TakeNil()) {
        list = nullptr;
        return;
    }
    // Each level of nested lists is a level of recursion here, so the limit in `EnterArray` bounds
    // the stack as well.
    const std::uint32_t count = reader.EnterArray();
    // From here on the old elements are gone, even if a later one fails to read.
    list.clear();
    list.reserve(FirstRoom<T>(count));
    // Elements are read in place, into a new one at the end.
    for (std::uint32_t i = 0; i < count; ++i)
        Read(reader, list.emplace_back());
    reader.Leave();
}

template <class K, class V>
void Write(Writer& writer, const Dictionary<K, V>& dictionary)
{
    if (dictionary.IsNull())
        return writer.Nil();
    writer.Map(dictionary.size());
    // Key and value alternate without anything between them, which is the order `Read` relies on.
    for (const auto& [key, value] : dictionary) {
        Write(writer, key);
        Write(writer, value);
    }
}

template <class K, class V>
void Read(Reader& reader, Dictionary<K, V>& dictionary)
{
    if (reader.TakeNil()) {
        dictionary = nullptr;
        return;
    }
    const std::uint32_t count = reader.EnterMap();
    // The entries are gathered aside, so data that breaks off midway leaves the dictionary as it
    // was.
    std::vector<std::pair<K, V>> entries;
    entries.reserve(FirstRoom<std::pair<K, V>>(count));
    for (std::uint32_t i = 0; i < count; ++i) {
        // The references point into `entries` and hold until the next `emplace_back`; reading the
        // key and value doesn't touch that vector.
        auto& [key, value] = entries.emplace_back();
        Read(reader, key);
        Read(reader, value);
    }
    reader.Leave();
    // Duplicates show up once the whole map has been read, so the position in the message is the
    // one behind the map.
    if (!dictionary.Assign(std::move(entries)))
        throw DuplicateKey("a dictionary holds the same key twice, before byte " +
                           std::to_string(reader.Position()));
}

template <class T>
void Write(Writer& writer, const Shared<T>& record)
{
    if (record)
        Write(writer, *record);
    else
        writer.Nil();
}

template <class T>
void Read(Reader& reader, Shared<T>& record)
{
    if (reader.TakeNil()) {
        record = nullptr;
        return;
    }
    // A new object always: whoever holds the old one keeps what it shows.
    record = Shared<T>(T{});
    // Fills the new object through the pair of functions that belongs to its type.
    Read(reader, *record);
}

template <class A, class B>
void Write(Writer& writer, const std::pair<A, B>& pair)
{
    // A pair has no form of its own: it is an array of two, first and then second.
    writer.Array(2);
    Write(writer, pair.first);
    Write(writer, pair.second);
}

template <class A, class B>
void Read(Reader& reader, std::pair<A, B>& pair)
{
    // The count is checked before either half is read. A third value left unread would be taken
    // for whatever comes after the pair.
    if (const std::uint32_t count = reader.EnterArray(); count != 2)
        throw InvalidData("a pair holds " + std::to_string(count) + " values, before byte " +
                          std::to_string(reader.Position()));
    Read(reader, pair.first);
    Read(reader, pair.second);
    reader.Leave();
}

// Nil belongs to the optional itself: one that holds a null text is also written as nil and reads
// back as empty.
template <class T>
void Write(Writer& writer, const std::optional<T>& value)
{
    if (value)
        Write(writer, *value);
    else
        writer.Nil();
}

// `emplace` starts from a new value, so nothing of a former one shows through.
template <class T>
void Read(Reader& reader, std::optional<T>& value)
{
    if (reader.TakeNil())
        value.reset();
    else
        Read(reader, value.emplace());
}

} // namespace engine::codec
