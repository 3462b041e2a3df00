/*
 * Encodes values into one growing buffer, choosing the head by the size of the value or count.
 * Numbers with a code byte go through `Tagged`, single bytes through `Byte`, and both reserve room
 * before they write. `Grow` may move the buffer, so a pointer from `Room` is good until the next
 * reservation. Arrays, maps and extensions get just their head here; the caller must follow it
 * with exactly what it announced.
 */
#include "engine/codec/Writer.h"

#include <algorithm>
#include <new>
#include <stdexcept>

namespace engine::codec {

namespace {

constexpr std::int64_t SecondsFromYearOneTo1970 = DateTime::UnixEpochTicks / TimeSpan::TicksPerSecond;

// MessagePack lengths have at most 32 bits. The callers come here before their first byte, so a
// refusal leaves the output unchanged.
std::uint32_t Count(std::size_t count)
{
    if (count > UINT32_MAX)
        throw std::length_error("a MessagePack value holds at most 4294967295 bytes or elements");
    return static_cast<std::uint32_t>(count);
}

} // namespace

// `other` must lose its pointers along with its buffer, since `Size` subtracts one from the other.
// Afterwards it is an empty writer that can be used again.
Writer& Writer::operator=(Writer&& other) noexcept
{
    buffer = std::move(other.buffer);
    at = std::exchange(other.at, nullptr);
    end = std::exchange(other.end, nullptr);
    return *this;
}

void Writer::Grow(std::size_t size)
{
    // Taken before `realloc`, after which `at` may point into freed memory.
    const std::size_t used = Size();
    // Doubling keeps the number of copies low: a full 256 bytes that need 5 more become 512, not
    // 261.
    const std::size_t capacity =
        std::max({used + size, 2 * static_cast<std::size_t>(end - buffer.get()), std::size_t{256}});
    // With no buffer yet this is a plain allocation. If it fails, the old block is still valid and
    // still owned.
    auto* grown = static_cast<std::uint8_t*>(std::realloc(buffer.get(), capacity));
    if (!grown)
        throw std::bad_alloc();
    static_cast<void>(buffer.release()); // realloc has freed or reused it.
    buffer.reset(grown);
    at = grown + used;
    end = grown + capacity;
}

template <class T>
void Writer::Tagged(std::uint8_t code, T value)
{
    Reserve(1 + sizeof value);
    *at = code;
    StoreBig(at + 1, value);
    at += 1 + sizeof value;
}
// `FixedI32` calls this from the header, where the body can't be seen, so this instance has to
// exist for other source files.
template void Writer::Tagged(std::uint8_t, std::uint32_t);

// Expects a negative value. From -32 up the low byte is the whole encoding: -1 is ff. Below that
// the smallest width that holds it is used: -200 becomes d1 ff 38.
void Writer::NegativeI32(std::int32_t value)
{
    if (value >= -32)
        Byte(static_cast<std::uint8_t>(value));
    else if (value >= INT8_MIN)
        Tagged(0xd0, static_cast<std::uint8_t>(value));
    else if (value >= INT16_MIN)
        Tagged(0xd1, static_cast<std::uint16_t>(value));
    else
        Tagged(0xd2, static_cast<std::uint32_t>(value));
}

void Writer::U64(std::uint64_t value)
{
    if (value <= UINT32_MAX)
        U32(static_cast<std::uint32_t>(value));
    else
        Tagged(0xcf, value);
}

// Numbers that aren't negative take the unsigned forms, so 5 is the same single byte from any
// integer type.
void Writer::I64(std::int64_t value)
{
    if (value >= 0)
        U64(static_cast<std::uint64_t>(value));
    else if (value >= INT32_MIN)
        I32(static_cast<std::int32_t>(value));
    else
        Tagged(0xd3, static_cast<std::uint64_t>(value));
}

void Writer::F32(float value)
{
    Tagged(0xca, std::bit_cast<std::uint32_t>(value));
}

void Writer::F64(double value)
{
    Tagged(0xcb, std::bit_cast<std::uint64_t>(value));
}

void Writer::Time(DateTime value)
{
    // The ticks are split before the shift to 1970, so the fraction counts forward on both sides
    // of it: half a second before 1970 is -1 seconds and 500000000 nanoseconds.
    const std::int64_t seconds = value.ticks / TimeSpan::TicksPerSecond - SecondsFromYearOneTo1970;
    const auto nanoseconds = static_cast<std::uint32_t>(value.ticks % TimeSpan::TicksPerSecond * 100);
    // Negative seconds turn into huge unsigned ones, fail this test and take the 12-byte form.
    if (const auto unsignedSeconds = static_cast<std::uint64_t>(seconds); unsignedSeconds >> 34 == 0) {
        const std::uint64_t both = static_cast<std::uint64_t>(nanoseconds) << 34 | unsignedSeconds;
        // Any nanosecond sets a bit above the 34th, so this holds just for whole seconds that fit
        // in 32 bits.
        if (both <= UINT32_MAX) {
            Extension(-1, 4);
            StoreBig(Room(4), static_cast<std::uint32_t>(both));
            Advance(4);
        } else {
            Extension(-1, 8);
            StoreBig(Room(8), both);
            Advance(8);
        }
        return;
    }
    Extension(-1, 12);
    std::uint8_t* to = Room(12);
    // Here the nanoseconds come first, as `Reader::Time` expects.
    StoreBig(to, nanoseconds);
    StoreBig(to + 4, static_cast<std::uint64_t>(seconds));
    Advance(12);
}

void Writer::String(std::string_view value)
{
    // 31 bytes still fit a one-byte head, bf; 32 need d9 20.
    const std::uint32_t size = Count(value.size());
    if (size < 32)
        Byte(static_cast<std::uint8_t>(0xa0 | size));
    else if (size <= UINT8_MAX)
        Tagged(0xd9, static_cast<std::uint8_t>(size));
    else if (size <= UINT16_MAX)
        Tagged(0xda, static_cast<std::uint16_t>(size));
    else
        Tagged(0xdb, size);
    std::memcpy(Room(size), value.data(), size);
    Advance(size);
}

// There is no one-byte head as for strings: even empty data takes c4 00.
void Writer::Binary(std::span<const std::uint8_t> value)
{
    const std::uint32_t size = Count(value.size());
    if (size <= UINT8_MAX)
        Tagged(0xc4, static_cast<std::uint8_t>(size));
    else if (size <= UINT16_MAX)
        Tagged(0xc5, static_cast<std::uint16_t>(size));
    else
        Tagged(0xc6, size);
    Raw(value);
}

void Writer::Array(std::size_t count)
{
    const std::uint32_t size = Count(count);
    if (size < 16)
        Byte(static_cast<std::uint8_t>(0x90 | size));
    else if (size <= UINT16_MAX)
        Tagged(0xdc, static_cast<std::uint16_t>(size));
    else
        Tagged(0xdd, size);
}

// Counts pairs, so twice as many values have to follow.
void Writer::Map(std::size_t count)
{
    const std::uint32_t size = Count(count);
    if (size < 16)
        Byte(static_cast<std::uint8_t>(0x80 | size));
    else if (size <= UINT16_MAX)
        Tagged(0xde, static_cast<std::uint16_t>(size));
    else
        Tagged(0xdf, size);
}

void Writer::Extension(std::int8_t type, std::size_t length)
{
    const std::uint32_t size = Count(length);
    // Lengths of 1, 2, 4, 8 and 16 have codes of their own: 4 has two trailing zero bits and gives
    // 0xd6. A length of 12 becomes c7 0c.
    if (size >= 1 && size <= 16 && std::has_single_bit(size))
        Byte(static_cast<std::uint8_t>(0xd4 + std::countr_zero(size)));
    else if (size <= UINT8_MAX)
        Tagged(0xc7, static_cast<std::uint8_t>(size));
    else if (size <= UINT16_MAX)
        Tagged(0xc8, static_cast<std::uint16_t>(size));
    else
        Tagged(0xc9, size);
    Byte(static_cast<std::uint8_t>(type));
}

} // namespace engine::codec
