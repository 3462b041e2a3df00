/*
 * Packs and unpacks two forms: raw deflate through zlib, and "lzma alone" through liblzma. Both
 * unpackers run a loop that asks `Grow` for room, lets the library fill it and adds up what came
 * out, until the stream ends; then they check the size once more and cut off the spare room. Both
 * packers instead reserve enough for the worst case and need a single call. `LzmaHeader` reads and
 * writes the 13 bytes that liblzma's raw encoder leaves out. Failures are thrown, with
 * `std::bad_alloc` for the want of memory.
 */
#include "engine/io/Files.h"

#include <lzma.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <bit>
#include <memory>
#include <stdexcept>

namespace engine {

namespace {

void CheckSize(std::size_t size, std::size_t maxSize)
{
    if (size > maxSize)
        throw std::runtime_error("the data unpack to more than the allowed " + std::to_string(maxSize) +
                                 " bytes");
}

/// Takes memory as the data come out, so that a small file can't claim much of it. There is room for one byte
/// more than allowed: that tells a result of just the allowed size from a larger one.
void Grow(Bytes& out, std::size_t used, std::size_t maxSize)
{
    // The size about doubles: 65537 bytes, then 131075, and so on up to `maxSize + 1`. After the
    // check `used` is at most `maxSize`, so there is at least one free byte on return; the loops
    // rely on that to tell missing input from missing room.
    constexpr std::size_t FirstStep = 64U << 10;
    CheckSize(used, maxSize);
    if (used == out.size())
        out.resize(std::min(maxSize, std::max(FirstStep, used * 2)) + 1);
}

/// What "lzma alone" files start with: one byte and the dictionary's size, then the plain length.
struct LzmaHeader
{
    static constexpr std::size_t Size = 13;
    // All bits set: the length isn't known, and an end mark in the stream has to close it.
    static constexpr std::uint64_t UnknownLength = ~std::uint64_t{0};

    std::uint8_t properties = 0;
    std::uint32_t dictionary = 0;
    std::uint64_t length = UnknownLength;

    // Needs at least `Size` bytes; `DecodeLzma` checks that before. The properties are byte 0, the
    // dictionary bytes 1 to 4, the length bytes 5 to 12.
    explicit LzmaHeader(std::span<const std::uint8_t> data) : properties(data[0])
    {
        dictionary = static_cast<std::uint32_t>(Number(data.subspan(1, 4)));
        length = Number(data.subspan(5, 8));
    }
    LzmaHeader(std::uint8_t properties, std::uint32_t dictionary, std::uint64_t length)
        : properties(properties), dictionary(dictionary), length(length)
    {
    }

    std::array<std::uint8_t, Size> Write() const
    {
        std::array<std::uint8_t, Size> bytes{properties};
        for (std::size_t i = 0; i < 4; ++i)
            bytes[1 + i] = static_cast<std::uint8_t>(dictionary >> (8 * i));
        for (std::size_t i = 0; i < 8; ++i)
            bytes[5 + i] = static_cast<std::uint8_t>(length >> (8 * i));
        return bytes;
    }

private:
    static std::uint64_t Number(std::span<const std::uint8_t> littleEndian)
    {
        std::uint64_t number = 0;
        // Each byte is widened before the shift, which goes up to 56 bits. The bytes 00 00 80 00
        // give 0x800000, which is 8 MiB.
        for (std::size_t i = 0; i < littleEndian.size(); ++i)
            number |= std::uint64_t{littleEndian[i]} << (8 * i);
        return number;
    }
};

struct LzmaEnd
{
    void operator()(lzma_stream* stream) const { lzma_end(stream); }
};
using LzmaGuard = std::unique_ptr<lzma_stream, LzmaEnd>;

} // namespace

Bytes Inflate(std::span<const std::uint8_t> data, std::size_t maxSize)
{
    z_stream stream{};
    // The negative window size means raw deflate, without zlib's header and checksum.
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK)
        throw std::bad_alloc();
    // Made only once the stream is set up; from here on, each return and each throw frees zlib's
    // memory.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, inflateEnd);

    Bytes out;
    std::size_t read = 0;
    std::size_t written = 0;
    int result = Z_OK;
    while (result != Z_STREAM_END) {
        // zlib counts in 32 bits.
        const std::size_t input = std::min<std::size_t>(data.size() - read, 1U << 30);
        // zlib's field isn't const, but `inflate` only reads from it.
        stream.next_in = const_cast<Bytef*>(data.data() + read);
        stream.avail_in = static_cast<uInt>(input);
        Grow(out, written, maxSize);
        const std::size_t space = std::min<std::size_t>(out.size() - written, 1U << 30);
        stream.next_out = out.data() + written;
        stream.avail_out = static_cast<uInt>(space);
        result = inflate(&stream, Z_NO_FLUSH);
        // The counters are kept here and not taken from zlib's totals, which may have only 32
        // bits.
        const std::size_t taken = input - stream.avail_in;
        const std::size_t given = space - stream.avail_out;
        read += taken;
        written += given;
        if (result == Z_MEM_ERROR)
            throw std::bad_alloc();
        // `Z_BUF_ERROR` only says that this call couldn't get on; whether that is the end is
        // decided below.
        if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR)
            throw std::runtime_error(std::string("the compressed data are damaged: ") +
                                     (stream.msg ? stream.msg : "unknown form"));
        // There was room for output, so a call that neither takes nor gives has run out of input.
        if (result != Z_STREAM_END && taken == 0 && given == 0)
            throw std::runtime_error("the compressed data end too early");
    }
    // The last call may have filled the spare byte and ended the stream at once, without another
    // `Grow`: with 100 allowed, 101 bytes are caught here.
    CheckSize(written, maxSize);
    out.resize(written);
    return out;
}

Bytes Deflate(std::span<const std::uint8_t> data)
{
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, deflateEnd);
    // Asked after `deflateInit2`, as the bound depends on the settings. With that much room, one
    // call with `Z_FINISH` can complete the stream.
    Bytes out(deflateBound(&stream, data.size()));
    stream.next_in = const_cast<Bytef*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
    stream.next_out = out.data();
    stream.avail_out = static_cast<uInt>(out.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END)
        throw std::runtime_error("the data are too large to compress");
    out.resize(stream.total_out);
    return out;
}

Bytes DecodeLzma(std::span<const std::uint8_t> data, std::size_t maxSize)
{
    if (data.size() < LzmaHeader::Size)
        throw std::runtime_error("the compressed data end too early");
    LzmaHeader header(data);
    // A known length is refused before anything is unpacked, and then becomes the limit itself, so
    // that the output takes no more than one byte beyond it.
    if (header.length != LzmaHeader::UnknownLength) {
        CheckSize(header.length, maxSize);
        maxSize = header.length;
    }
    // No match can reach further back than there are data, so a header can't claim gigabytes for its
    // dictionary.
    header.dictionary = static_cast<std::uint32_t>(std::min<std::uint64_t>(header.dictionary, maxSize));

    lzma_stream stream = LZMA_STREAM_INIT;
    // `LZMA_STREAM_INIT` makes `lzma_end` valid even if the decoder can't be set up, so the guard
    // may come first.
    const LzmaGuard guard(&stream);
    if (lzma_alone_decoder(&stream, UINT64_MAX) != LZMA_OK)
        throw std::bad_alloc();
    // The decoder gets the header with the smaller dictionary in place of the original 13 bytes,
    // and then the rest of the data from where they lie, without a copy.
    const auto start = header.Write();
    const auto rest = data.subspan(LzmaHeader::Size);
    Bytes out;
    std::size_t written = 0;
    stream.next_in = start.data();
    stream.avail_in = start.size();
    bool isInHeader = true;
    while (true) {
        // Changes over once, when the header is used up. `LZMA_FINISH` must wait until then: it
        // promises that no more input will follow.
        if (isInHeader && stream.avail_in == 0) {
            isInHeader = false;
            stream.next_in = rest.data();
            stream.avail_in = rest.size();
        }
        Grow(out, written, maxSize);
        stream.next_out = out.data() + written;
        stream.avail_out = out.size() - written;
        const lzma_ret result = lzma_code(&stream, isInHeader ? LZMA_RUN : LZMA_FINISH);
        written = out.size() - stream.avail_out;
        if (result == LZMA_STREAM_END)
            break;
        if (result == LZMA_MEM_ERROR)
            throw std::bad_alloc();
        // As `Grow` left room, this can only mean missing input. liblzma reports it at the second
        // call in a row without progress; the first still gives `LZMA_OK` and goes round again.
        if (result == LZMA_BUF_ERROR)
            throw std::runtime_error("the compressed data end too early");
        if (result != LZMA_OK)
            throw std::runtime_error("the compressed data are damaged");
    }
    CheckSize(written, maxSize);
    out.resize(written);
    return out;
}

Bytes EncodeLzma(std::span<const std::uint8_t> data)
{
    lzma_options_lzma options{};
    if (lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT))
        throw std::runtime_error("the compression is not supported");
    // Whoever reads it takes so much memory.
    const std::size_t mostUseful = std::min<std::size_t>(data.size(), options.dict_size);
    // Rounded up to a power of two, but not below liblzma's minimum of 4096: 5000 bytes of data
    // get 8192, and 100 bytes, or none, get 4096.
    options.dict_size =
        std::max<std::uint32_t>(std::bit_ceil(static_cast<std::uint32_t>(mostUseful)), LZMA_DICT_SIZE_MIN);
    // With the length in the header, the stream needs no end mark.
    options.ext_flags = 0;
    // The encoder takes the plain length in two halves; without an end mark it has to know it.
    options.ext_size_low = static_cast<std::uint32_t>(data.size());
    options.ext_size_high = static_cast<std::uint32_t>(std::uint64_t{data.size()} >> 32);
    const std::array<lzma_filter, 2> filters{{{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}}};

    // Packs three settings into one byte, as the format wants it: `pb` 2, `lp` 0 and `lc` 3 give
    // (2 * 5 + 0) * 9 + 3 = 93.
    const auto properties = static_cast<std::uint8_t>((options.pb * 5 + options.lp) * 9 + options.lc);
    const auto header = LzmaHeader(properties, options.dict_size, data.size()).Write();
    Bytes out(header.begin(), header.end());
    std::size_t written = out.size();
    // The library's bound is for its newer format: this one makes what can't be compressed a little longer.
    out.resize(written + lzma_stream_buffer_bound(data.size()) + data.size() / 8);
    // `written` goes in as the place to start, just behind the header, and comes back as the end
    // of the stream, so the header counts in the final size.
    if (lzma_raw_buffer_encode(filters.data(), nullptr, data.data(), data.size(), out.data(), &written,
                               out.size()) != LZMA_OK)
        throw std::runtime_error("the data can't be compressed");
    out.resize(written);
    return out;
}

} // namespace engine
