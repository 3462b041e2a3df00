/*
 * Decodes MessagePack by moving one cursor, `at`, through the bytes. A typical method peeks at the
 * code byte, throws while the cursor still stands on it if the kind is wrong, then steps over the
 * head and loads the big-endian number behind it. Payload lengths go through `Step` and element
 * counts through `CheckCount`, which hold them against the bytes left. Map keys have a second
 * path: `SkipEntry` parks a key with an overlong head in `longKey`, and the next round of `Take`
 * calls resolves it through `TakeLong`.
 */
#include "engine/codec/Reader.h"

#include "engine/codec/Errors.h"

#include <algorithm>
#include <cstdio>

namespace engine::codec {

namespace {

// The order of the tests matters: once the integers are gone, an upper bound is enough to tell the
// next range. 0x85 is a map, 0x95 fails that test and is an array, 0xa5 is a string. What reaches
// `default` is 0xc7 to 0xc9 and 0xd4 to 0xd8.
const char* KindOf(std::uint8_t code)
{
    if (code < 0x80 || code >= 0xe0 || (code >= 0xcc && code <= 0xd3))
        return "an integer";
    if (code < 0x90 || code == 0xde || code == 0xdf)
        return "a map";
    if (code < 0xa0 || code == 0xdc || code == 0xdd)
        return "an array";
    if (code < 0xc0 || (code >= 0xd9 && code <= 0xdb))
        return "a string";
    switch (code) {
    case 0xc0:
        return "nil";
    case 0xc1:
        return "no value at all";
    case 0xc2:
    case 0xc3:
        return "a boolean";
    case 0xc4:
    case 0xc5:
    case 0xc6:
        return "binary data";
    case 0xca:
    case 0xcb:
        return "a floating-point number";
    default:
        return "an extension";
    }
}

std::string Hex(std::uint8_t code)
{
    // Two digits and the closing zero, which is all a byte can need.
    char text[3];
    std::snprintf(text, sizeof text, "%02x", code);
    return text;
}

} // namespace

void Reader::ThrowEnd() const
{
    throw NotEnoughBytes("the data ends inside a value, after " + std::to_string(end - begin) + " bytes");
}

void Reader::ThrowCode(const char* wanted) const
{
    // Reads the code from the cursor again, so a caller must not have stepped over it yet.
    const std::uint8_t code = Peek();
    throw InvalidCode("code " + Hex(code) + " at byte " + std::to_string(Position()) + " is " + KindOf(code) +
                      ", not " + wanted);
}

void Reader::ThrowOverflow(Integer value) const
{
    // A negative number's bits are sign-extended; printed unsigned, -1 would show as
    // 18446744073709551615.
    const std::string text =
        value.isNegative ? std::to_string(static_cast<std::int64_t>(value.bits)) : std::to_string(value.bits);
    throw Overflow("the number " + text + " before byte " + std::to_string(Position()) +
                   " doesn't fit its place");
}

void Reader::ThrowDepth()
{
    throw TooDeep("This msgpack sequence has an object graph that exceeds the maximum depth allowed of " +
                  std::to_string(MaxDepth) + ".");
}

template <class T>
T Reader::Load()
{
    if (Left() < sizeof(T))
        ThrowEnd();
    const T value = LoadBig<T>(at);
    at += sizeof(T);
    return value;
}

// The sign travels beside the bits because these alone can't tell -1 from 18446744073709551615.
// `Unsigned` and `Signed` judge the range afterwards.
Reader::Integer Reader::AnyInteger()
{
    // The signed forms can hold numbers that aren't negative, so the sign comes from the value and
    // not from the code: d0 05 is a plain 5.
    const auto negativeIf = [](std::int64_t value) {
        return Integer{static_cast<std::uint64_t>(value), value < 0};
    };
    const std::uint8_t code = Peek();
    if (code < 0x80 || code >= 0xe0) {
        ++at;
        return negativeIf(static_cast<std::int8_t>(code));
    }
    if (code < 0xcc || code > 0xd3)
        ThrowCode("an integer");
    ++at;
    switch (code) {
    case 0xcc:
        return {Load<std::uint8_t>(), false};
    case 0xcd:
        return {Load<std::uint16_t>(), false};
    case 0xce:
        return {Load<std::uint32_t>(), false};
    case 0xcf:
        return {Load<std::uint64_t>(), false};
    case 0xd0:
        // The cast to the signed type of the same width has to come before the widening: d1 ff fe
        // is -2, but would be 65534 without it.
        return negativeIf(static_cast<std::int8_t>(Load<std::uint8_t>()));
    case 0xd1:
        return negativeIf(static_cast<std::int16_t>(Load<std::uint16_t>()));
    case 0xd2:
        return negativeIf(static_cast<std::int32_t>(Load<std::uint32_t>()));
    default:
        return negativeIf(static_cast<std::int64_t>(Load<std::uint64_t>()));
    }
}

std::uint64_t Reader::Unsigned(std::uint64_t maximum)
{
    const Integer value = AnyInteger();
    // With `Wraps` a negative number passes whatever the maximum is, and the caller's narrowing
    // takes the low bits: -1 read by `U8` gives 255. A positive number above the maximum, such as
    // 256 there, throws in either mode.
    if (value.isNegative ? negative == Negative::Fails : value.bits > maximum)
        ThrowOverflow(value);
    return value.bits;
}

std::int64_t Reader::Signed(std::int64_t minimum, std::int64_t maximum)
{
    const Integer value = AnyInteger();
    const auto number = static_cast<std::int64_t>(value.bits);
    // Numbers that aren't negative are compared unsigned: 2^63 would turn negative in `number` and
    // slip under the maximum.
    if (value.isNegative ? number < minimum && negative == Negative::Fails
                         : value.bits > static_cast<std::uint64_t>(maximum))
        ThrowOverflow(value);
    return number;
}

double Reader::F64()
{
    const std::uint8_t code = Peek();
    if (code == 0xcb) {
        ++at;
        return std::bit_cast<double>(Load<std::uint64_t>());
    }
    if (code == 0xca) {
        ++at;
        return std::bit_cast<float>(Load<std::uint32_t>());
    }
    // Turned away here rather than in `AnyInteger`, so that the message asks for a number and not
    // for an integer.
    if (code >= 0x80 && code < 0xe0 && (code < 0xcc || code > 0xd3))
        ThrowCode("a number");
    const Integer value = AnyInteger();
    return value.isNegative ? static_cast<double>(static_cast<std::int64_t>(value.bits))
                            : static_cast<double>(value.bits);
}

DateTime Reader::Time()
{
    const auto [type, data] = Extension();
    if (type != -1)
        throw InvalidData("Extension TypeCode is invalid. typeCode: " + std::to_string(type));
    std::int64_t seconds;
    std::uint32_t nanoseconds;
    switch (data.size()) {
    case 4:
        seconds = LoadBig<std::uint32_t>(data.data());
        nanoseconds = 0;
        break;
    case 8: {
        const auto both = LoadBig<std::uint64_t>(data.data());
        // The low 34 bits are the seconds, the 30 above them the nanoseconds.
        seconds = static_cast<std::int64_t>(both & ((std::uint64_t{1} << 34) - 1));
        nanoseconds = static_cast<std::uint32_t>(both >> 34);
        break;
    }
    case 12:
        nanoseconds = LoadBig<std::uint32_t>(data.data());
        // The seconds are signed in this form, which lets it reach times before 1970.
        seconds = static_cast<std::int64_t>(LoadBig<std::uint64_t>(data.data() + 4));
        break;
    default:
        throw InvalidData("Length of extension was " + std::to_string(data.size()) +
                          ". Either 4 or 8 were expected.");
    }
    // The bounds are whole seconds relative to 1970: `first` is where the ticks are zero, `last`
    // the second that `MaxTicks` falls in. The 12-byte form can bring any 64-bit number, so this
    // is checked before the conversion.
    constexpr std::int64_t first = -DateTime::UnixEpochTicks / TimeSpan::TicksPerSecond;
    constexpr std::int64_t last = (DateTime::MaxTicks - DateTime::UnixEpochTicks) / TimeSpan::TicksPerSecond;
    if (seconds < first || seconds > last)
        throw InvalidData("the time " + std::to_string(seconds) +
                          " seconds from 1970 is outside the calendar");
    // A tick is 100 nanoseconds and the rest is dropped: 250 nanoseconds become 2 ticks.
    return DateTime::FromUnixSeconds(seconds) + TimeSpan{nanoseconds / 100};
}

std::size_t Reader::StringHead()
{
    const std::uint8_t code = Peek();
    if ((code & 0xe0) == 0xa0) {
        ++at;
        // The length sits in the low five bits: 0xa5 announces 5 bytes. Whether they are there is
        // for the caller's `Step` to check.
        return code & 0x1f;
    }
    if (code < 0xd9 || code > 0xdb)
        ThrowCode("a string");
    ++at;
    return code == 0xd9 ? Load<std::uint8_t>() : code == 0xda ? Load<std::uint16_t>() : Load<std::uint32_t>();
}

std::span<const std::uint8_t> Reader::Binary()
{
    const std::uint8_t code = Peek();
    if (code < 0xc4 || code > 0xc6)
        ThrowCode("binary data");
    ++at;
    // The length is loaded, and the cursor moved behind it, before `Step` starts to count.
    return Step(code == 0xc4   ? Load<std::uint8_t>()
                : code == 0xc5 ? Load<std::uint16_t>()
                               : Load<std::uint32_t>());
}

bool Reader::IsExtension() const
{
    // At the end 0 stands in for the code. It is an integer's, so the answer is false where `Peek`
    // would throw.
    const std::uint8_t code = at == end ? 0 : Peek();
    return (code >= 0xc7 && code <= 0xc9) || (code >= 0xd4 && code <= 0xd8);
}

bool Reader::IsArray() const
{
    const std::uint8_t code = at == end ? 0 : Peek();
    return (code & 0xf0) == 0x90 || code == 0xdc || code == 0xdd;
}

Reader::ExtensionValue Reader::Extension()
{
    // At the end of the data this branch is taken too, and the `Peek` in `ThrowCode` reports the
    // missing bytes.
    if (!IsExtension())
        ThrowCode("an extension");
    const std::uint8_t code = Peek();
    ++at;
    // The codes from 0xd4 on stand for 1, 2, 4, 8 and 16 bytes: 0xd6 gives 1 << 2, which is 4. The
    // other forms carry a length, which has to be loaded before the type that follows it.
    const std::size_t size = code >= 0xd4   ? std::size_t{1} << (code - 0xd4)
                             : code == 0xc7 ? Load<std::uint8_t>()
                             : code == 0xc8 ? Load<std::uint16_t>()
                                            : Load<std::uint32_t>();
    const auto type = static_cast<std::int8_t>(Load<std::uint8_t>());
    return {type, Step(size)};
}

std::uint32_t Reader::LongArray()
{
    const std::uint8_t code = Peek();
    if (code != 0xdc && code != 0xdd)
        ThrowCode("an array");
    ++at;
    return CheckCount(code == 0xdc ? Load<std::uint16_t>() : Load<std::uint32_t>(), 1);
}

std::uint32_t Reader::LongMap()
{
    const std::uint8_t code = Peek();
    if (code != 0xde && code != 0xdf)
        ThrowCode("a map");
    ++at;
    // A pair takes at least two bytes, so with 3 bytes left a count of 2 already throws.
    return CheckCount(code == 0xde ? Load<std::uint16_t>() : Load<std::uint32_t>(), 2);
}

bool Reader::TakeLong(std::string_view encoded)
{
    // `encoded` starts with its own head, one byte or two with 0xd9. No other head matters, as
    // `SkipEntry` parks no key above 255 bytes.
    const std::size_t head = static_cast<std::uint8_t>(encoded[0]) == 0xd9 ? 2 : 1;
    if (!std::ranges::equal(encoded.substr(head), longKey,
                            [](char a, std::uint8_t b) { return static_cast<std::uint8_t>(a) == b; }))
        return false;
    // The value starts right behind the key's text. Emptying `longKey` ends the second chance, so
    // that later keys are compared in the usual way.
    at = longKey.data() + longKey.size();
    longKey = {};
    return true;
}

bool Reader::SkipEntry()
{
    // The second round found no taker either, so the parked key is dropped along with its value.
    if (!longKey.empty()) {
        at = longKey.data() + longKey.size();
        longKey = {};
        Skip();
        return true;
    }
    // A nil key counts as an empty one, which is nobody's.
    if (!TakeNil()) {
        const std::uint8_t* start = at;
        const std::span key = Step(StringHead());
        const std::size_t head = static_cast<std::size_t>(key.data() - start);
        // The head length this key would have needed. "name" written as d9 04 has a head of 2
        // where 1 is enough, so it is parked. An empty key isn't, because an empty `longKey` means
        // that none is waiting.
        const std::size_t shortest = key.size() < 32 ? 1 : key.size() <= UINT8_MAX ? 2 : head;
        if (head > shortest && !key.empty()) {
            longKey = key;
            // Back to the key's head: from the value's first byte, `Take` could mistake a string
            // value for a key.
            at = start;
            return false;
        }
    }
    Skip();
    return true;
}

// `open` is the number of values still to step over. A container adds its children and the loop
// takes off the container itself: for 92 01 02 it goes from 1 to 3, then 2, 1 and 0. It has 64
// bits because a map's count is doubled.
void Reader::Skip()
{
    // Counted, not nested: depth costs nothing here, and every value takes at least a byte.
    for (std::uint64_t open = 1; open > 0; --open) {
        // The last branch gets the floating-point codes and the longer integers, which `F64` steps
        // over alike; its result isn't needed.
        const std::uint8_t code = Peek();
        if (code < 0x80 || code >= 0xe0 || code == 0xc0 || code == 0xc2 || code == 0xc3)
            ++at;
        else if (code < 0x90 || code == 0xde || code == 0xdf)
            open += 2 * std::uint64_t{Map()};
        else if (code < 0xa0 || code == 0xdc || code == 0xdd)
            open += Array();
        else if (code < 0xc0 || (code >= 0xd9 && code <= 0xdb))
            String();
        else if (code >= 0xc4 && code <= 0xc6)
            Binary();
        else if (IsExtension())
            Extension();
        else if (code == 0xc1)
            ThrowCode("a value");
        else
            F64();
    }
}

} // namespace engine::codec
