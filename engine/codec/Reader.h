#pragma once

#include "engine/codec/Bytes.h"
#include "engine/codec/Forms.h"
#include "engine/core/DateTime.h"

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string_view>

namespace engine::codec {

/// Reads MessagePack values one after another from memory that stays the caller's.
///
/// The bytes come from outside: every count is held against the bytes that are left before anything is
/// reserved for it, and nesting has a limit. What can't be right throws an `Error`.
class Reader
{
public:
    /// What becomes of a negative number where an unsigned one belongs.
    enum class Negative
    {
        Wraps, ///< Its low bits are taken, as servers rely on in messages.
        Fails,
    };
    static constexpr int MaxDepth = 128;

    explicit Reader(std::span<const std::uint8_t> bytes, Negative negative = Negative::Wraps)
        : at(bytes.data()), end(at + bytes.size()), begin(at), negative(negative)
    {
    }

    std::size_t Left() const { return static_cast<std::size_t>(end - at); }
    /// Where the next value starts, counted from the first byte.
    std::size_t Position() const { return static_cast<std::size_t>(at - begin); }

    /// Steps over a nil; anything else stays.
    bool TakeNil()
    {
        const bool isNil = Peek() == 0xc0;
        at += isNil;
        return isNil;
    }
    bool Bool()
    {
        const std::uint8_t code = Peek();
        if ((code | 1) != 0xc3)
            ThrowCode("a boolean");
        ++at;
        return code & 1;
    }
    // Any integer form is good for any width, as long as the value is.
    std::uint8_t U8() { return static_cast<std::uint8_t>(Number<UINT8_MAX>()); }
    std::uint32_t U32() { return Number<UINT32_MAX>(); }
    std::int32_t I32()
    {
        const std::optional<std::uint32_t> usual = UsualNumber(INT32_MAX);
        return static_cast<std::int32_t>(usual ? *usual : Signed(INT32_MIN, INT32_MAX));
    }
    std::uint64_t U64() { return Unsigned(UINT64_MAX); }
    std::int64_t I64() { return Signed(INT64_MIN, INT64_MAX); }
    /// From any number, as its writer may have left out the fraction.
    float F32() { return static_cast<float>(F64()); }
    double F64();
    /// The calendar time of a timestamp in UTC.
    DateTime Time();
    /// The text's bytes, where they lie.
    std::string_view String()
    {
        const std::span<const std::uint8_t> text =
            Step(at != end && (*at & 0xe0) == 0xa0 ? *at++ & 0x1f : StringHead());
        return {reinterpret_cast<const char*>(text.data()), text.size()};
    }
    std::span<const std::uint8_t> Binary();

    // What the next value is, without a step; false at the end.
    bool IsExtension() const;
    bool IsArray() const;
    struct ExtensionValue
    {
        std::int8_t type;
        std::span<const std::uint8_t> data;
    };
    ExtensionValue Extension();

    /// The head of an array or map: how many elements or pairs follow.
    std::uint32_t Array()
    {
        const bool isShort = at != end && (*at & 0xf0) == 0x90;
        return isShort ? CheckCount(*at++ & 0x0f, 1) : LongArray();
    }
    std::uint32_t Map()
    {
        const bool isShort = at != end && (*at & 0xf0) == 0x80;
        return isShort ? CheckCount(*at++ & 0x0f, 2) : LongMap();
    }
    /// A map that is read with `Take`; closed by `Leave`.
    std::uint32_t EnterMap()
    {
        Enter();
        return Map();
    }
    std::uint32_t EnterArray()
    {
        Enter();
        return Array();
    }
    void Enter()
    {
        if (depth == MaxDepth)
            ThrowDepth();
        ++depth;
    }
    void Leave() { --depth; }

    /// Steps over the next key if it is this one. `encoded` is the whole MessagePack string, so that the
    /// usual case is a comparison of a few words.
    template <std::size_t N>
    bool Take(const char (&encoded)[N])
    {
        if (Left() >= N - 1 && __builtin_memcmp(at, encoded, N - 1) == 0) {
            at += N - 1;
            return true;
        }
        return !longKey.empty() && TakeLong({encoded, N - 1});
    }
    /// For a key that nobody took: steps over it and its value. A key written with a longer head than it
    /// needs gets another chance first; then this is false, and the keys are to be tried again.
    bool SkipEntry();

    /// Steps over one value, however deep.
    void Skip();

private:
    std::uint8_t Peek() const
    {
        if (at == end)
            ThrowEnd();
        return *at;
    }
    /// A number that isn't negative, has up to 32 bits and isn't above the maximum; others stay.
    std::optional<std::uint32_t> UsualNumber(std::uint32_t maximum)
    {
        if (Left() < sizeof(std::uint64_t))
            return {};
        const std::uint8_t length = NumberLength[*at];
        const auto word = static_cast<std::uint32_t>(LoadBig<std::uint64_t>(at) >> (64 - 8 * length & 63));
        const std::uint32_t number = word & NumberMask[length];
        if (length == 0 || number > maximum)
            return {};
        at += length;
        return number;
    }
    template <std::uint32_t Maximum>
    std::uint32_t Number()
    {
        const std::optional<std::uint32_t> usual = UsualNumber(Maximum);
        return usual ? *usual : static_cast<std::uint32_t>(Unsigned(Maximum));
    }

    struct Integer
    {
        std::uint64_t bits;
        bool isNegative;
    };
    Integer AnyInteger();
    std::uint64_t Unsigned(std::uint64_t maximum);
    std::int64_t Signed(std::int64_t minimum, std::int64_t maximum);
    template <class T>
    T Load();
    std::span<const std::uint8_t> Step(std::size_t count)
    {
        if (Left() < count)
            ThrowEnd();
        const std::span bytes(at, count);
        at += count;
        return bytes;
    }
    std::uint32_t CheckCount(std::uint32_t count, std::size_t bytesEach) const
    {
        if (Left() / bytesEach < count)
            ThrowEnd();
        return count;
    }
    std::uint32_t LongArray();
    std::uint32_t LongMap();
    /// The length of a string whose head is the next thing; the head is stepped over.
    std::size_t StringHead();
    bool TakeLong(std::string_view encoded);

    [[noreturn]] void ThrowEnd() const;
    [[noreturn]] void ThrowCode(const char* wanted) const;
    [[noreturn]] void ThrowOverflow(Integer value) const;
    [[noreturn]] static void ThrowDepth();

    const std::uint8_t* at;
    const std::uint8_t* end;
    const std::uint8_t* begin;
    Negative negative;
    int depth = 0;
    /// Set while the next key is one with a needlessly long head: its text, which ends where its value
    /// starts.
    std::span<const std::uint8_t> longKey;
};

} // namespace engine::codec
