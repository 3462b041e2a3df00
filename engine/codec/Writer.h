#pragma once

#include "engine/codec/Bytes.h"
#include "engine/codec/Forms.h"
#include "engine/core/DateTime.h"
#include "engine/core/Values.h"

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <span>
#include <string_view>
#include <utility>

namespace engine::codec {

/// Writes MessagePack values one after another, each in its shortest form.
class Writer
{
public:
    Writer() = default;
    Writer(Writer&& other) noexcept { *this = std::move(other); }
    Writer& operator=(Writer&& other) noexcept;

    std::span<const std::uint8_t> View() const { return {buffer.get(), Size()}; }
    Bytes ToBytes() const { return {buffer.get(), at}; }
    std::size_t Size() const { return static_cast<std::size_t>(at - buffer.get()); }
    /// Starts again at the front and keeps the memory.
    void Clear() { at = buffer.get(); }

    void Nil() { Byte(0xc0); }
    void Bool(bool value) { Byte(value ? 0xc3 : 0xc2); }
    void U32(std::uint32_t value)
    {
        Reserve(5);
        const NumberForm form = NumberForms[static_cast<std::size_t>(std::bit_width(value))];
        *at = form.code ? form.code : static_cast<std::uint8_t>(value);
        // The number's own bytes move to the front; what is behind them gets overwritten by the next value.
        const auto tail =
            static_cast<std::uint32_t>(std::uint64_t{SwapBytes(value)} >> (32 - 8 * form.bytes));
        std::memcpy(at + 1, &tail, sizeof tail);
        at += 1 + form.bytes;
    }
    void I32(std::int32_t value)
    {
        if (value >= 0)
            U32(static_cast<std::uint32_t>(value));
        else
            NegativeI32(value);
    }
    void U64(std::uint64_t value);
    void I64(std::int64_t value);
    void F32(float value);
    void F64(double value);
    /// A timestamp of the time taken as UTC.
    void Time(DateTime value);
    void String(std::string_view value);
    void Binary(std::span<const std::uint8_t> value);
    void Array(std::size_t count);
    void Map(std::size_t count);
    /// An extension value's head; its `length` bytes follow through `Raw`.
    void Extension(std::int8_t type, std::size_t length);
    /// The five-byte form whatever the value: for places whose size must not depend on it.
    void FixedI32(std::int32_t value) { Tagged(0xd2, static_cast<std::uint32_t>(value)); }

    /// Bytes that are encoded already.
    void Raw(std::span<const std::uint8_t> bytes)
    {
        if (bytes.empty())
            return; // Nothing may have no address either, which a copy must not be given.
        Reserve(bytes.size());
        std::memcpy(at, bytes.data(), bytes.size());
        at += bytes.size();
    }
    /// An encoded key. Its length is known when this is compiled, which makes the copy a few moves.
    template <std::size_t N>
    void Key(const char (&encoded)[N])
    {
        Reserve(N - 1);
        std::memcpy(at, encoded, N - 1);
        at += N - 1;
    }
    /// Room for `size` bytes that the caller fills and then confirms with `Advance`.
    std::uint8_t* Room(std::size_t size)
    {
        Reserve(size);
        return at;
    }
    void Advance(std::size_t size) { at += size; }

private:
    struct Free
    {
        void operator()(std::uint8_t* memory) const { std::free(memory); }
    };

    void Reserve(std::size_t size)
    {
        if (static_cast<std::size_t>(end - at) < size)
            Grow(size);
    }
    void Grow(std::size_t size);
    void Byte(std::uint8_t value)
    {
        Reserve(1);
        *at++ = value;
    }
    template <class T>
    void Tagged(std::uint8_t code, T value);
    void NegativeI32(std::int32_t value);

    std::unique_ptr<std::uint8_t, Free> buffer;
    std::uint8_t* at = nullptr;
    std::uint8_t* end = nullptr;
};

} // namespace engine::codec
