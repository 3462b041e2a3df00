/*
 * Turns model data into bytes and back, with one list of fields per type for both directions. The
 * writer and the reader offer the same call operator; plain values, strings and lists go straight
 * to the codec, and any other type goes to its `Fields` overload, which calls the file again with
 * its members. No names are stored, so the order in a `Fields` list is the format: moving, adding
 * or removing a field makes existing files unreadable. The reader throws `InvalidData` for values
 * that don't fit, and its `End` belongs after the last field.
 */
#pragma once

#include "engine/anim/Curve.h"
#include "engine/codec/Errors.h"
#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/math/Math.h"

#include <cmath>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// One description of a file's fields serves reading and writing: `Fields(file, value)` lists them by
/// `file(value.a, value.b)`.
namespace engine::detail {

/// Places are kept to a sixteenth of a unit.
constexpr float PlaceSteps = 16;

class AssetWriter
{
public:
    // The fold over the comma runs from left to right, which keeps the fields in the order listed.
    // They come as plain references even for writing, since the same list also has to fill them.
    template <class... T>
    void operator()(T&... values)
    {
        (Put(values), ...);
    }
    Bytes Take() const { return writer.ToBytes(); }

private:
    void Put(std::string& value) { writer.String(value); }
    void Put(Bytes& value) { writer.Binary(value); }
    // Packs each point into four bytes, two per coordinate with the low one first: 1.5 becomes 24
    // steps, bytes 24 and 0. Coordinates are clamped to 2047.9375 either way, so that the steps
    // fit 16 bits.
    void Put(std::vector<Vec2>& values)
    {
        Bytes bytes;
        for (const Vec2& value : values) {
            for (const float part : {value.x, value.y}) {
                const long steps = std::lround(std::clamp(part * PlaceSteps, -32767.0F, 32767.0F));
                bytes.push_back(static_cast<std::uint8_t>(steps & 255));
                bytes.push_back(static_cast<std::uint8_t>(steps >> 8 & 255));
            }
        }
        writer.Binary(bytes);
    }
    template <class T>
    void Put(std::vector<T>& values)
    {
        writer.Array(values.size());
        for (T& value : values)
            Put(value);
    }
    template <class T>
    void Put(T& value)
    {
        if constexpr (std::is_same_v<T, bool>)
            writer.Bool(value);
        else if constexpr (std::is_same_v<T, float>)
            writer.F32(value);
        else if constexpr (std::is_same_v<T, double>)
            writer.F64(value);
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            writer.I64(static_cast<std::int64_t>(value));
        else
            Fields(*this, value);
    }
    codec::Writer writer;
};

class AssetReader
{
public:
    explicit AssetReader(std::span<const std::uint8_t> file) : reader(file) {}

    template <class... T>
    void operator()(T&... values)
    {
        (Get(values), ...);
    }
    // Call this after the last field: leftover bytes mean that the file and the field lists
    // disagree.
    void End() const
    {
        if (reader.Left() != 0)
            throw codec::InvalidData("something follows the end of the file");
    }

private:
    void Get(std::string& value) { value = reader.String(); }
    void Get(Bytes& value)
    {
        const auto bytes = reader.Binary();
        value.assign(bytes.begin(), bytes.end());
    }
    void Get(std::vector<Vec2>& values)
    {
        const auto bytes = reader.Binary();
        if (bytes.size() % 4 != 0)
            throw codec::InvalidData("half a point");
        const auto part = [&bytes](std::size_t at) {
            // The cast to 16 signed bits brings the sign back: bytes 0xF0 and 0xFF make 0xFFF0,
            // which is -16 steps or -1.
            return static_cast<float>(static_cast<std::int16_t>(bytes[at] | bytes[at + 1] << 8)) / PlaceSteps;
        };
        values.resize(bytes.size() / 4);
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = {part(i * 4), part(i * 4 + 2)};
    }
    template <class T>
    void Get(std::vector<T>& values)
    {
        values.resize(reader.Array());
        for (T& value : values)
            Get(value);
    }
    template <class T>
    void Get(T& value)
    {
        if constexpr (std::is_same_v<T, bool>) {
            value = reader.Bool();
        } else if constexpr (std::is_floating_point_v<T>) {
            value = static_cast<T>(reader.F64());
            // Checked after the narrowing, so a double too large for a float is refused as well.
            if (!std::isfinite(value))
                throw codec::InvalidData("a number that is none");
        } else if constexpr (std::is_enum_v<T>) {
            // Nothing here checks that the number is one of the enumerators; that is left to the
            // `Fields` overload, as the one for curves does with `Ease`.
            value = static_cast<T>(reader.U8());
        } else if constexpr (std::is_integral_v<T>) {
            const std::int64_t number = reader.I64();
            // Narrowing and comparing finds what doesn't fit: 300 read into a `std::uint8_t`
            // becomes 44, which differs, so it throws.
            value = static_cast<T>(number);
            if (static_cast<std::int64_t>(value) != number)
                throw codec::InvalidData("a number out of its bounds");
        } else {
            Fields(*this, value);
        }
    }
    codec::Reader reader;
};

// A single point is stored as two full floats; only lists of points are packed into sixteenths.
template <class File>
void Fields(File& file, Vec2& value)
{
    file(value.x, value.y);
}
template <class File>
void Fields(File& file, Rect& value)
{
    file(value.x, value.y, value.width, value.height);
}

struct CurveKey
{
    float time = 0;
    float value = 0;
    Ease ease = Ease::Default;
};
template <class File>
void Fields(File& file, CurveKey& key)
{
    file(key.time, key.value, key.ease);
}
/// The curves of models have one number at a time.
template <class File>
void Fields(File& file, Curve& curve)
{
    // In writing, these keys come from the curve; in reading, `file(keys)` replaces them with the
    // file's. Both ways then run the checks and rebuild the curve, so writing too throws for an
    // empty curve, and leaves all four numbers of a key equal to its first.
    std::vector<CurveKey> keys;
    for (const Curve::Key& key : curve.Keys())
        keys.push_back({key.time, static_cast<float>(key.value[0]), key.ease});
    file(keys);
    std::vector<Curve::Key> read;
    for (const CurveKey& key : keys) {
        // Two keys may share a time, which allows a jump, but none may lie before its predecessor.
        if (key.ease > Ease::Step || (!read.empty() && key.time < read.back().time))
            throw codec::InvalidData("a curve that runs backwards");
        read.push_back({key.time, {key.value, key.value, key.value, key.value}, key.ease});
    }
    if (read.empty())
        throw codec::InvalidData("an empty curve");
    curve = Curve(std::move(read));
}

/// Throws unless an index lies within its list.
inline void CheckIndex(std::int64_t index, std::size_t count, const char* what)
{
    if (index < 0 || static_cast<std::size_t>(index) >= count)
        throw codec::InvalidData(std::string("no such ") + what);
}

} // namespace engine::detail
