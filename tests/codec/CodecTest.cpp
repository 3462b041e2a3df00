/*
 * Checks the MessagePack writer and reader byte by byte, and the LZ4 envelope around whole
 * documents. Written and ReadAs turn values into hex text and back, so that most cases fit on one
 * line with their bytes in sight, while MessageOf pins down both the type and the text of an
 * error. The cases lead from plain numbers through faulty input and impossible counts to times,
 * null values and compression. The tests share no state, so their order doesn't matter.
 */
#include "engine/codec/Envelope.h"
#include "engine/codec/Values.h"
#include "tests/codec/Hex.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;
using namespace engine::codec;

namespace {

template <class T>
std::string Written(const T& value)
{
    Writer writer;
    Write(writer, value);
    return ToHex(writer.View());
}

// Reads one value and expects no byte to be left, so input that is too long fails here even if the
// value is right. Errors of the reader pass through to the caller, which EXPECT_THROW and
// MessageOf rely on.
template <class T>
T ReadAs(std::string_view hex, Reader::Negative negative = Reader::Negative::Wraps)
{
    const Bytes bytes = FromHex(hex);
    Reader reader(bytes, negative);
    T value{};
    Read(reader, value);
    EXPECT_EQ(reader.Left(), 0u) << hex;
    return value;
}

// The handler for E stands first, so only errors of another type reach the second one and fail the
// test. Both failures return an empty text, which then also differs from the message the caller
// expects.
template <class E, class F>
std::string MessageOf(F action)
{
    try {
        action();
    } catch (const E& error) {
        return error.what();
    } catch (const std::exception& error) {
        ADD_FAILURE() << "another error: " << error.what();
        return {};
    }
    ADD_FAILURE() << "no error";
    return {};
}

// One member is enough: numbers such as 9 and 200 serve as values that have no name.
enum class Rank : std::uint8_t
{
    One = 1
};

} // namespace

TEST(Writer, TakesTheShortestForm)
{
    // The numbers stand on both sides of each limit: 127 is its own byte and 128 needs cc in
    // front; -32 still fits into one byte and -33 needs d0.
    const std::pair<std::int64_t, const char*> numbers[] = {
        {0, "00"},
        {127, "7f"},
        {128, "cc 80"},
        {255, "cc ff"},
        {256, "cd 01 00"},
        {65535, "cd ff ff"},
        {70000, "ce 00 01 11 70"},
        {-1, "ff"},
        {-32, "e0"},
        {-33, "d0 df"},
        {-128, "d0 80"},
        {-129, "d1 ff 7f"},
        {-32768, "d1 80 00"},
        {-32769, "d2 ff ff 7f ff"},
    };
    // The width of the C++ type must not show in the bytes: 127 is 7f from 32 and from 64 bits,
    // signed or unsigned.
    for (const auto& [number, hex] : numbers) {
        EXPECT_EQ(Written(static_cast<std::int32_t>(number)), hex);
        EXPECT_EQ(Written(number), hex);
        if (number >= 0) {
            EXPECT_EQ(Written(static_cast<std::uint32_t>(number)), hex);
        }
    }
    EXPECT_EQ(Written(std::uint64_t{1} << 32), "cf 00 00 00 01 00 00 00 00");
    EXPECT_EQ(Written(Rank{200}), "cc c8");
    EXPECT_EQ(Written(1.5f), "ca 3f c0 00 00");

    const std::pair<std::size_t, const char*> heads[] = {
        {31, "bf"}, {32, "d9 20"}, {255, "d9 ff"}, {256, "da 01 00"}, {65536, "db 00 01 00 00"}};
    for (const auto& [size, head] : heads) {
        Writer writer;
        writer.String(std::string(size, 'x'));
        // Cutting off the last size bytes, the characters, leaves the head: for 256 characters
        // that is da and the length 01 00.
        EXPECT_EQ(ToHex(writer.View().first(writer.Size() - size)), head);
    }
    Writer writer;
    // Only heads are written, without contents, so they follow each other directly. An array of 15
    // fits into 9f, while 16 needs dc 00 10; an extension of 16 bytes has the fixed form d8, while
    // 17 needs c7 and the length 11.
    writer.Array(15);
    writer.Array(16);
    writer.Map(15);
    writer.Map(65536);
    writer.Extension(99, 16);
    writer.Extension(99, 17);
    EXPECT_EQ(ToHex(writer.View()), "9f dc 00 10 8f df 00 01 00 00 d8 63 c7 11 63");
}

TEST(Reader, TakesEveryIntegerFormThatFits)
{
    // The number decides, not its width in the input: 200 spread over eight bytes still fits into
    // one.
    EXPECT_EQ(ReadAs<std::uint8_t>("cf 00 00 00 00 00 00 00 c8"), 200);
    EXPECT_EQ(ReadAs<std::uint32_t>("d3 00 00 00 00 ff ff ff ff"), 4294967295u);
    EXPECT_EQ(ReadAs<std::int32_t>("d1 ff 7f"), -129);
    EXPECT_EQ(ReadAs<Rank>("cc 09"), Rank{9}) << "a value without a member is kept";

    // Negative numbers where unsigned ones belong, as messages and as master records take them.
    EXPECT_EQ(ReadAs<std::uint8_t>("d0 ff"), 255);
    EXPECT_EQ(ReadAs<std::uint32_t>("ff"), 4294967295u);
    // Wrapping keeps the low 32 bits, here 00 00 00 07. With Negative::Fails the same bytes are an
    // overflow.
    EXPECT_EQ(ReadAs<std::int32_t>("d3 ff ff ff ff 00 00 00 07"), 7);
    EXPECT_THROW(ReadAs<std::uint32_t>("ff", Reader::Negative::Fails), Overflow);
    EXPECT_THROW(ReadAs<std::int32_t>("d3 ff ff ff ff 00 00 00 07", Reader::Negative::Fails), Overflow);
    // Fails concerns negative numbers that don't fit; a signed type still takes -1.
    EXPECT_EQ(ReadAs<std::int32_t>("ff", Reader::Negative::Fails), -1);
}

TEST(Reader, GivesEachFaultItsOwnError)
{
    // The position in an overflow is the one after the number, whose three bytes have been read by
    // then. An invalid code is reported at its own position instead, as the nil at byte 0 below.
    EXPECT_EQ(MessageOf<Overflow>([] { ReadAs<Rank>("cd 01 00"); }),
              "the number 256 before byte 3 doesn't fit its place");
    EXPECT_THROW(ReadAs<std::int32_t>("ce 80 00 00 00"), Overflow);
    EXPECT_THROW(ReadAs<std::uint32_t>("cf 00 00 00 01 00 00 00 00"), Overflow);
    EXPECT_EQ(MessageOf<InvalidCode>([] { ReadAs<Rank>("c0"); }), "code c0 at byte 0 is nil, not an integer");
    EXPECT_THROW(ReadAs<bool>("01"), InvalidCode);
    EXPECT_THROW(ReadAs<Text>("c4 01 41"), InvalidCode);
    EXPECT_THROW((ReadAs<std::pair<int, int>>("93 01 02 03")), InvalidData);
    EXPECT_THROW((ReadAs<Dictionary<Text, std::uint32_t>>("82 a1 6b 01 a1 6b 02")), DuplicateKey);
    // Each piece promises more than it brings: a5 announces five characters and one follows, 92
    // two elements and one follows, c7 04 four bytes and one follows.
    for (const char* cut : {"", "cc", "ce 00 01", "a5 41", "da 00", "c7 04 ff 00", "92 01", "81 01", "d9"})
        EXPECT_THROW(
            {
                const Bytes bytes = FromHex(cut);
                Reader reader(bytes);
                reader.Skip();
            },
            NotEnoughBytes)
            << cut;
}

TEST(Reader, TrustsNoCountAndNoDepth)
{
    // Two billion elements, of which none is there.
    EXPECT_THROW(ReadAs<List<Text>>("dd 7f ff ff ff"), NotEnoughBytes);
    EXPECT_THROW((ReadAs<Dictionary<int, int>>("df 7f ff ff ff 01 01")), NotEnoughBytes);

    // 0x91 is an array of one element, so these bytes are arrays nested a million deep, and the
    // innermost lacks its element. Skip gets to the end and misses just that.
    const Bytes deep(1'000'000, 0x91);
    Reader reader(deep);
    EXPECT_THROW(reader.Skip(), NotEnoughBytes) << "steps through without recursion";
    Reader nested(deep);
    // The loop has no end of its own: EnterArray throws once the depth passes 128, long before the
    // bytes run out.
    EXPECT_EQ(MessageOf<TooDeep>([&] {
                  for (;;)
                      nested.EnterArray();
              }),
              "This msgpack sequence has an object graph that exceeds the maximum depth allowed of 128.");
}

TEST(Values, TimesKeepTheirHundredNanoseconds)
{
    // Whole seconds below 2^32 take four bytes, later times or fractions take eight, and times
    // before 1970 take twelve. Half a second is 500,000,000 nanoseconds, which stand above two
    // bits of the seconds and so appear as 77 35 94 00. One tick before 1970 is second -1 plus
    // 999,999,900 nanoseconds.
    const std::pair<DateTime, const char*> times[] = {
        {DateTime::FromDate(2024, 1, 1), "d6 ff 65 92 00 80"},
        {DateTime::FromDate(2020, 1, 1), "d6 ff 5e 0b e1 00"},
        {DateTime::FromDate(2024, 1, 1) + TimeSpan::FromSeconds(0.5), "d7 ff 77 35 94 00 65 92 00 80"},
        {DateTime::FromDate(2107, 1, 1), "d7 ff 00 00 00 01 01 b0 11 00"},
        {DateTime{}, "c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00"},
        {DateTime{DateTime::UnixEpochTicks - 1}, "c7 0c ff 3b 9a c9 9c ff ff ff ff ff ff ff ff"},
    };
    for (const auto& [time, hex] : times) {
        EXPECT_EQ(Written(time), hex);
        EXPECT_EQ(ReadAs<DateTime>(hex), time);
    }
    EXPECT_EQ(MessageOf<InvalidData>([] { ReadAs<DateTime>("d6 05 00 00 00 00"); }),
              "Extension TypeCode is invalid. typeCode: 5");
    EXPECT_EQ(MessageOf<InvalidData>([] { ReadAs<DateTime>("d5 ff 00 00"); }),
              "Length of extension was 2. Either 4 or 8 were expected.");
    // The seconds are the largest 64-bit number, far beyond the last date a DateTime can hold.
    EXPECT_THROW(ReadAs<DateTime>("c7 0c ff 00 00 00 00 7f ff ff ff ff ff ff ff"), InvalidData);
    EXPECT_THROW(ReadAs<DateTime>("05"), InvalidCode);
}

TEST(Values, NoneIsNotEmpty)
{
    // Null is written as nil and an empty value as a head of length zero, so the difference
    // survives writing and reading.
    EXPECT_EQ(Written(Text()), "c0");
    EXPECT_EQ(Written(Text("")), "a0");
    EXPECT_EQ(Written(List<Rank>()), "c0");
    EXPECT_EQ(Written(List<Rank>(std::vector<Rank>())), "90");
    EXPECT_EQ(Written(List<List<std::int32_t>>{{1, -1}, nullptr}), "92 92 01 ff c0");
    // The entries keep the order in which they were given, b before a, and are not sorted by key.
    EXPECT_EQ(Written(Dictionary<Text, std::uint32_t>{{"b", 1}, {"a", 2}}), "82 a1 62 01 a1 61 02");
    EXPECT_EQ(Written(std::optional<DateTime>()), "c0");

    EXPECT_TRUE(ReadAs<Text>("c0").IsNull());
    EXPECT_FALSE(ReadAs<Text>("a0").IsNull());
    EXPECT_TRUE(ReadAs<List<Text>>("c0").IsNull());
    EXPECT_FALSE(ReadAs<List<Text>>("90").IsNull());
    EXPECT_TRUE((ReadAs<Dictionary<int, int>>("c0").IsNull()));
    EXPECT_FALSE((ReadAs<Dictionary<int, int>>("80").IsNull()));
    EXPECT_EQ(ReadAs<float>("01"), 1.0f);
    EXPECT_EQ(ReadAs<double>("ca 3f c0 00 00"), 1.5);
}

TEST(Envelope, WrapsFromSixtyFourBytesOn)
{
    for (const Compression form : {Compression::None, Compression::Lz4Block, Compression::Lz4BlockArray})
        for (const std::size_t size : {0, 1, 63, 64, 100'000}) {
            Bytes plain(size);
            for (std::size_t i = 0; i < size; ++i)
                plain[i] = static_cast<std::uint8_t>(i * i >> 7);
            if (size)
                plain[0] = 5; // A number, as no document starts with an extension of its own.
            Writer writer;
            Wrap(writer, plain, form);
            // The output equals the input in two cases only: without compression, or below 64
            // bytes. So 63 bytes stay as they are and 64 get an envelope.
            EXPECT_EQ(writer.ToBytes() == plain, form == Compression::None || size < 64);
            // The reading side isn't told the form; it has to recognise plain bytes and both
            // envelopes by itself.
            EXPECT_TRUE(std::ranges::equal(Unwrapped(writer.View()).View(), plain));
        }
    Writer writer;
    Wrap(writer, Bytes(64), Compression::Lz4Block);
    // An extension of 16 bytes with type 99, in which d2 and four bytes give the unpacked length
    // 64. The length keeps this wide form although 64 would fit into a single byte.
    EXPECT_EQ(ToHex(writer.View().first(7)), "d8 63 d2 00 00 00 40");
}

TEST(Envelope, RefusesWhatCantBeTrue)
{
    const char* broken[] = {
        "c7 06 63 d2 7f ff ff ff 00",       // Two gigabytes in one byte.
        "c7 06 63 d2 ff ff ff ff 00",       // A negative length.
        "c7 08 63 d2 00 00 00 40 11 22 33", // Not a block.
        "92 d4 62 7f c4 01 00",             // An array of blocks with the same fault.
    };
    for (const char* hex : broken)
        EXPECT_THROW(Unwrapped(FromHex(hex)), InvalidCompression) << hex;
    // Two lengths of 5 are announced, but only one block follows, so the input ends too early.
    EXPECT_THROW(Unwrapped(FromHex("93 d5 62 05 05 c4 01 00")), NotEnoughBytes);

    Writer writer;
    Wrap(writer, Bytes(1000), Compression::Lz4Block);
    // The second argument limits the unpacked size: 1000 bytes don't pass a limit of 999, although
    // the block itself is intact.
    EXPECT_THROW(Unwrapped(writer.View(), 999), InvalidCompression);
}
