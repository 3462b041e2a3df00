/*
 * Tests file access, background reads and writes, compression, Base64, JSON and hashes. Tests that
 * touch the disk work in a temporary folder held by their fixture. The compression tests run once
 * for each packer, with the parameter choosing the pair of functions. Bad input is mostly expected
 * to throw, and ErrorOf turns the exception into text where the message matters.
 */
#include "engine/io/Files.h"

#include "engine/core/Loop.h"
#include "engine/io/Hash.h"
#include "engine/io/Json.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct Files : testing::Test
{
    k7n::TemporaryFolder folder;
};

Bytes Text(std::string_view text)
{
    return {text.begin(), text.end()};
}

/// Bytes that compress, but not to nothing.
Bytes Sample(std::size_t size)
{
    Bytes bytes(size);
    std::uint32_t state = 1;
    for (std::size_t i = 0; i < size; ++i) {
        // The product wraps at 32 bits, so the same size gives the same bytes on each run.
        state = state * 1664525 + 1013904223;
        // The top two bits, 0 to 3, are joined with a number that grows by one every 4096 bytes:
        // at 8192 it is 2, so the byte is 2 or 3. The cast keeps the low eight bits, so the number
        // starts over after 1 MiB.
        bytes[i] = static_cast<std::uint8_t>(state >> 30 | i >> 12);
    }
    return bytes;
}

template <class F>
std::string ErrorOf(F function)
{
    try {
        function();
    } catch (const std::exception& e) {
        return e.what();
    }
    // If nothing is thrown, this text makes a search for the expected words fail and shows why.
    return "no error";
}

} // namespace

TEST_F(Files, WritingReplacesTheWholeFileAndLeavesNothingElse)
{
    const fs::path path = folder / "cache" / "a.bin";
    WriteFile(path, Sample(100000));
    // Five bytes over 100000: a tail of the old content would show in the text read back. The
    // narrower rights must hold although the file was there before.
    WriteFile(path, "short", FileAccess::OwnerOnly);
    EXPECT_EQ(ReadTextFile(path), "short");
    EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    // One entry in the folder means that no helper file is left behind.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder / "cache"), {}), 1);
}

TEST_F(Files, ErrorsNameTheFileAndTheReason)
{
    const std::string missing = ErrorOf([&] { ReadFile(folder / "none.bin"); });
    EXPECT_NE(missing.find("none.bin"), std::string::npos) << missing;
    EXPECT_NE(missing.find("No such file"), std::string::npos) << missing;
    WriteFile(folder / "file", "x");
    // A plain file stands where the path needs a folder.
    const std::string blocked = ErrorOf([&] { WriteFile(folder / "file" / "below", "x"); });
    EXPECT_NE(blocked.find("file"), std::string::npos) << blocked;
}

TEST_F(Files, ContentPathsStayWithinTheContent)
{
    Folders::Get().content = folder / "content";
    WriteFile(folder / "content" / "scenes" / "Home.xml", "<scene/>");
    // This file exists outside the content folder, so the refusals below come from the path and
    // not from a missing file.
    WriteFile(folder / "secret", "x");
    EXPECT_EQ(ReadContent("scenes/Home.xml"), Text("<scene/>"));
    EXPECT_FALSE(HasContent("scenes"));
    // The second path enters a real folder before it climbs out. Such paths throw, while a mere
    // folder gives false.
    for (const char* path : {"../secret", "scenes/../../secret", "/etc/passwd", ""})
        EXPECT_THROW(HasContent(path), std::invalid_argument) << path;
}

TEST_F(Files, BackgroundWorkEndsBeforeTheNextFrameOfASteppedLoop)
{
    Loop loop;
    const auto written = WriteFileAsync(folder / "a", Sample(1000));
    // The read of the same file starts only after this frame, when the write is done.
    loop.Frame();
    ASSERT_EQ(written.Status(), TaskStatus::Succeeded);
    const auto read = ReadFileAsync(folder / "a");
    const auto missing = ReadFileAsync(folder / "b");
    loop.Frame();
    EXPECT_EQ(read.Result(), Sample(1000));
    // The failure is kept in the task and thrown when its result is asked for.
    EXPECT_THROW(missing.Result(), fs::filesystem_error);
}

// Both compressions: pack, unpack, the bound, and damage of every kind.
class Compression : public testing::TestWithParam<int>
{
protected:
    using Unpack = Bytes (*)(std::span<const std::uint8_t>, std::size_t);
    using Pack = Bytes (*)(std::span<const std::uint8_t>);
    // Both members test the same parameter, so packer and unpacker always match: 0 for Deflate, 1
    // for LZMA.
    Unpack unpack = GetParam() == 0 ? Inflate : DecodeLzma;
    Pack pack = GetParam() == 0 ? Deflate : EncodeLzma;
};

TEST_P(Compression, GivesBackWhatWasPackedUpToTheBound)
{
    for (const std::size_t size : {0, 1, 1000, 64 << 10, 3000000}) {
        const Bytes plain = Sample(size);
        const Bytes packed = pack(plain);
        EXPECT_EQ(unpack(packed, size), plain) << size;
        // A bound of exactly the size is enough and one less must throw. Size 0 is left out, as 0
        // - 1 would wrap round to the largest bound.
        if (size > 0)
            EXPECT_THROW(unpack(packed, size - 1), std::runtime_error) << size;
    }
    // The sample holds about two random bits in each byte, so half the size is a loose bound.
    EXPECT_LT(pack(Sample(1000000)).size(), 500000U);
}

TEST_P(Compression, TakesWhatCannotBePackedAnySmaller)
{
    // The fixed seed repeats the same bytes on each run. They have no pattern to use, so the
    // packed form needn't be smaller.
    std::mt19937 random(7);
    for (const std::size_t size : {20, 3000, 100000}) {
        Bytes plain(size);
        std::ranges::generate(plain, [&] { return static_cast<std::uint8_t>(random()); });
        EXPECT_EQ(unpack(pack(plain), size), plain) << size;
    }
}

TEST_P(Compression, FailsOnDamagedData)
{
    const Bytes plain = Sample(5000);
    const Bytes packed = pack(plain);
    for (std::size_t length = 0; length < packed.size(); length += 7)
        EXPECT_THROW(unpack({packed.data(), length}, 1 << 20), std::runtime_error) << length;
    for (std::size_t at = 0; at < packed.size(); at += 11) {
        Bytes damaged = packed;
        // Flips four of the eight bits. Any exception but runtime_error would escape the catch and
        // fail the test.
        damaged[at] ^= 0x55;
        try {
            unpack(damaged, 1 << 20); // May succeed with other content: there is no checksum.
        } catch (const std::runtime_error&) {
        }
    }
}

// Puts the packer's name in place of the parameter's index, as in
// "Io/Compression.FailsOnDamagedData/Lzma".
INSTANTIATE_TEST_SUITE_P(Io, Compression, testing::Values(0, 1),
                         [](const auto& info) { return info.param == 0 ? "Deflate" : "Lzma"; });

TEST(Lzma, ReadsStreamsOfUnknownLengthAndClaimsNoMoreMemoryThanTheDataNeed)
{
    // "hello\n" as other tools write it from a pipe: no length, an end mark.
    const Bytes piped = FromBase64("XQAAgAD//////////wA0GUnujd09Ot///90SAAA=");
    // The text has six bytes and the stream doesn't say so, so the bound has to act while
    // decoding.
    EXPECT_THROW(DecodeLzma(piped, 3), std::runtime_error);
    Bytes packed = EncodeLzma(Text("hello"));
    // The header keeps the dictionary size in bytes 1 to 4, lowest first, so this is its top byte.
    // Five bytes of text must still decode.
    packed[4] = 0xFF; // A dictionary of 4 GB.
    EXPECT_EQ(DecodeLzma(packed, 100), Text("hello"));
}

TEST(Base64, FollowsTheStandardAndRefusesTheRest)
{
    // The lengths cover no padding, one sign and two; the last case needs the character "/".
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xfe", "//4="}};
    for (const auto& [plain, encoded] : cases) {
        EXPECT_EQ(ToBase64(Text(plain)), encoded);
        EXPECT_EQ(FromBase64(encoded), Text(plain));
    }
    // Missing, early or lone padding, text after the padding, spaces and line breaks are all
    // refused.
    for (const char* bad : {"Zg", "Zg=", "=Zg=", "Zg==Zg==", "Zm9 ", "Zm\n9", "===="})
        EXPECT_THROW(FromBase64(bad), std::runtime_error) << bad;
}

TEST(Json, ReadsLeniently)
{
    const Json json =
        ParseJson(R"({"id": 7, "big": 5000000000, "name": "a", "on": true, "f": 0.5})", "a test");
    EXPECT_EQ(JsonValue(json, "id", 0), 7);
    // The number doesn't fit an int, so the default comes back and not a cut-off value. A value of
    // another type, as in the next line, gives the default too.
    EXPECT_EQ(JsonValue(json, "big", -1), -1);
    EXPECT_EQ(JsonValue(json, "name", 3), 3);
    EXPECT_EQ(JsonValue<std::string>(json, "name"), "a");
    EXPECT_EQ(JsonValue<std::string>(json, "none", "x"), "x");
    EXPECT_EQ(JsonValue(json, "on", false), true);
    EXPECT_EQ(JsonValue(json, "f", 0.0F), 0.5F);
    // The second argument names the source in the error message.
    EXPECT_NE(ErrorOf([] { ParseJson("{", "the notice"); }).find("the notice"), std::string::npos);
}

TEST(Hash, GivesTheKnownValues)
{
    // The expected values are the published ones for these inputs, so they don't depend on this
    // code.
    EXPECT_EQ(ToHex(Sha256(Text("abc"))), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(HmacSha256(Text("Jefe"), Text("what do ya want for nothing?"))),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}
