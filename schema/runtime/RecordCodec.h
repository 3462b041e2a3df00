#pragma once

#include "engine/codec/Values.h"
#include "schema/runtime/Meta.h"

#include <variant>

/// What the generated readers and writers of records share.
namespace k7n {

using engine::codec::Read;
using engine::codec::Write;

/// Reads a field if its key comes next. Gives how many entries of the map that took.
template <std::size_t N, class T>
std::uint32_t ReadField(Reader& reader, const char (&key)[N], T& field)
{
    if (!reader.Take(key))
        return 0;
    Read(reader, field);
    return 1;
}

template <std::size_t N, class T>
void WriteField(Writer& writer, const char (&key)[N], const T& field)
{
    writer.Key(key);
    Write(writer, field);
}

/// The head of a record that is an array. Only one that is held by reference may be nil, and that is seen to
/// before this is called.
std::uint32_t EnterRecord(Reader& reader);

/// The case of a union, whose value follows. Closed by `Leave`.
std::int32_t EnterUnion(Reader& reader, const char* type);

template <class... Cases>
void WriteUnion(Writer& writer, const std::variant<std::monostate, Cases...>& value)
{
    const auto write = [&](const auto& record) {
        if constexpr (!std::is_same_v<std::decay_t<decltype(record)>, std::monostate>) {
            if (record) {
                writer.Array(2);
                writer.FixedI32(static_cast<std::int32_t>(value.index()) - 1);
                Write(writer, *record);
                return;
            }
        }
        writer.Nil();
    };
    std::visit(write, value);
}

/// Reads a whole table. `fullSize` is what a record with all its keys takes at least: the room for the
/// records is made by that, not by what the array claims.
template <class R>
Records ReadRecords(Reader& reader, std::size_t fullSize)
{
    const std::uint32_t count = reader.EnterArray();
    std::vector<R> records;
    records.reserve(std::min<std::size_t>(count, reader.Left() / fullSize + 1));
    for (std::uint32_t i = 0; i < count; ++i) {
        if (reader.TakeNil())
            throw engine::codec::InvalidData("record " + std::to_string(i) + " is nil");
        Read(reader, records.emplace_back());
    }
    reader.Leave();
    return Records::Of(std::move(records));
}

/// A key as the messages about it show it: "7", "Gacha", "(Gacha, 2)".
inline std::string KeyFieldText(bool value)
{
    return value ? "True" : "False";
}
inline std::string KeyFieldText(const engine::Text& value)
{
    return value;
}
template <class T>
std::string KeyFieldText(T value)
{
    if constexpr (std::is_enum_v<T>)
        return EnumText(value);
    else
        return std::to_string(value);
}
template <class T>
std::string KeyText(const T& field)
{
    return KeyFieldText(field);
}
template <class T, class... More>
std::string KeyText(const T& first, const More&... more)
{
    std::string text = "(" + KeyFieldText(first);
    ((text += ", " + KeyFieldText(more)), ...);
    return text + ")";
}

} // namespace k7n
