/*
 * Puts a document into one of three envelopes and takes it out again. Writing goes through `Wrap`,
 * which leaves short documents plain and hands the others to the writer for one block or for an
 * array of blocks. Reading needs no hint: `Unwrapped` tells the envelope by its first values, and
 * takes what it doesn't recognise for a plain document. Claimed lengths are checked before memory
 * is taken for them.
 */
#include "engine/codec/Envelope.h"

#include "engine/codec/Errors.h"
#include "engine/codec/Reader.h"

#include <lz4.h>

#include <algorithm>
#include <string>
#include <vector>

namespace engine::codec {

namespace {

using Data = std::span<const std::uint8_t>;

constexpr std::int8_t BlockType = 99;
constexpr std::int8_t BlockArrayType = 98;
constexpr std::size_t BlockSize = 32 * 1024;

std::unique_ptr<std::uint8_t[]> NewBytes(std::size_t size)
{
    // Unlike `make_unique`, this leaves the bytes unset, which saves clearing them; whoever asks
    // for them has to fill them before they are read.
    return std::unique_ptr<std::uint8_t[]>(new std::uint8_t[size]);
}

/// Gives the compressed size; `to` has room for the worst case.
std::size_t Compress(Data plain, std::uint8_t* to)
{
    const int size = LZ4_compress_default(reinterpret_cast<const char*>(plain.data()),
                                          reinterpret_cast<char*>(to), static_cast<int>(plain.size()),
                                          LZ4_compressBound(static_cast<int>(plain.size())));
    // LZ4 reports a failure as 0, not as a negative number.
    if (size <= 0)
        throw std::length_error("a document of " + std::to_string(plain.size()) +
                                " bytes is too long to compress");
    return static_cast<std::size_t>(size);
}

void WrapBlock(Writer& out, Data plain)
{
    const auto packed = NewBytes(static_cast<std::size_t>(LZ4_compressBound(static_cast<int>(plain.size()))));
    const std::size_t size = Compress(plain, packed.get());
    // The header needs the extension's length beforehand: five bytes for the fixed-width number,
    // its code and four bytes, then the packed data.
    out.Extension(BlockType, 5 + size);
    out.FixedI32(static_cast<std::int32_t>(plain.size()));
    out.Raw({packed.get(), size});
}

void WrapBlockArray(Writer& out, Data plain)
{
    std::vector<Data> blocks;
    for (std::size_t start = 0; start < plain.size(); start += BlockSize)
        blocks.push_back(plain.subspan(start, std::min(BlockSize, plain.size() - start)));
    // 70000 bytes make blocks of 32768, 32768 and 4464: an array of four, whose first element is
    // an extension of 15 bytes with the three lengths.
    out.Array(1 + blocks.size());
    out.Extension(BlockArrayType, 5 * blocks.size());
    for (const Data block : blocks)
        out.FixedI32(static_cast<std::int32_t>(block.size()));
    // One buffer serves all blocks, as none is longer than `BlockSize`. So `Binary` has to have
    // taken the bytes before the next round overwrites them.
    const auto packed = NewBytes(static_cast<std::size_t>(LZ4_compressBound(BlockSize)));
    for (const Data block : blocks)
        out.Binary({packed.get(), Compress(block, packed.get())});
}

/// The length that a block claims, if it can be true: LZ4 makes nothing more than 255 times shorter.
std::size_t PlainLength(Reader& reader, std::size_t packedSize, std::size_t limit)
{
    const std::int64_t length = reader.I64();
    // Ten packed bytes can claim 2550 at most. The sign is tested first, as a negative length
    // would turn huge in the casts.
    if (length < 0 || static_cast<std::uint64_t>(length) > 255 * std::uint64_t{packedSize} ||
        static_cast<std::uint64_t>(length) > limit)
        throw InvalidCompression("a compressed block of " + std::to_string(packedSize) +
                                 " bytes claims to hold " + std::to_string(length));
    return static_cast<std::size_t>(length);
}

void Decompress(Data packed, std::uint8_t* to, std::size_t length)
{
    const int size =
        LZ4_decompress_safe(reinterpret_cast<const char*>(packed.data()), reinterpret_cast<char*>(to),
                            static_cast<int>(packed.size()), static_cast<int>(length));
    // A shorter result is refused too, or the end of the buffer would stay unset.
    if (size < 0 || static_cast<std::size_t>(size) != length)
        throw InvalidCompression("a compressed block of " + std::to_string(packed.size()) +
                                 " bytes is broken");
}

} // namespace

void Wrap(Writer& out, Data plain, Compression compression)
{
    if (compression == Compression::None || plain.size() < MinCompressedSize)
        out.Raw(plain);
    else if (compression == Compression::Lz4Block)
        WrapBlock(out, plain);
    else
        WrapBlockArray(out, plain);
}

Unwrapped::Unwrapped(Data wrapped, std::size_t limit) : view(wrapped)
{
    // Keeps every accepted length within the `int` that LZ4 takes.
    limit = std::min<std::size_t>(limit, LZ4_MAX_INPUT_SIZE);
    Reader reader(wrapped);
    if (reader.IsExtension()) {
        const auto [type, data] = reader.Extension();
        if (type != BlockType)
            return; // Some other value, for the document's reader to judge.
        Reader block(data);
        const std::size_t length = PlainLength(block, data.size(), limit);
        own = NewBytes(length);
        // The packed data begins where the length number ended.
        Decompress(data.subspan(block.Position()), own.get(), length);
        view = {own.get(), length};
        return;
    }
    if (!reader.IsArray())
        return;
    const std::uint32_t count = reader.Array();
    if (!reader.IsExtension())
        return;
    const auto [type, data] = reader.Extension();
    if (type != BlockArrayType)
        return;

    std::vector<std::pair<Data, std::size_t>> blocks;
    std::size_t total = 0;
    Reader lengths(data);
    for (std::uint32_t i = 1; i < count; ++i) {
        const Data packed = reader.Binary();
        // Each block may claim only what the earlier ones left of the limit, so the subtraction
        // can't wrap below zero.
        blocks.emplace_back(packed, PlainLength(lengths, packed.size(), limit - total));
        total += blocks.back().second;
    }
    own = NewBytes(total);
    std::uint8_t* to = own.get();
    for (const auto& [packed, length] : blocks) {
        Decompress(packed, to, length);
        to += length;
    }
    view = {own.get(), total};
}

} // namespace engine::codec
