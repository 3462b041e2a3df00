/*
 * Lets FFmpeg read a media file from memory or from the disk through callbacks of its own. Both
 * constructors set `size` and then call `Open`, which hands `ReadBytes`, `SeekBytes` and `this` to
 * the library. The callbacks share `at`, the only record of the position, whichever source is
 * used. After that, `Find` picks a stream and `OpenDecoder` makes a decoder for it.
 */
#include "engine/sound/MediaFile.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr int BufferSize = 32 * 1024;
constexpr const char* Containers =
    "matroska,webm,mov,mp4,m4a,3gp,3g2,mj2,mpeg,mpegts,avi,ogg,flac,wav,mp3,aac";

std::string Reason(int code)
{
    char text[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(code, text, sizeof text);
    return text;
}

} // namespace

MediaError::MediaError(const std::string& what, int code) : std::runtime_error(what + ": " + Reason(code)) {}

MediaFile::MediaFile(std::span<const std::uint8_t> bytes)
    : memory(bytes), size(static_cast<std::int64_t>(bytes.size()))
{
    Open();
}

MediaFile::MediaFile(const std::filesystem::path& path) : file(path, std::ios::binary)
{
    std::error_code error;
    size = static_cast<std::int64_t>(std::filesystem::file_size(path, error));
    // The size is checked too, as `file_size` reports its failure only through `error`.
    if (!file || error)
        throw std::runtime_error("can't open " + path.string() + (error ? ": " + error.message() : ""));
    Open();
}

void MediaFile::Open()
{
    // The library would complain on standard error of whatever it can't read; the exceptions say it better.
    av_log_set_level(AV_LOG_QUIET);
    // The buffer comes from `av_malloc` because the library may replace it by another while
    // reading.
    io = avio_alloc_context(static_cast<unsigned char*>(av_malloc(BufferSize)), BufferSize, 0, this,
                            ReadBytes, nullptr, SeekBytes);
    context = avformat_alloc_context();
    context->pb = io;
    // Tells the library that `io` is ours, so it leaves it for `Close` to free.
    context->flags |= AVFMT_FLAG_CUSTOM_IO;
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", Containers, 0);
    av_dict_set(&options, "protocol_whitelist", "", 0);
    // On failure this frees the context and sets it to null, which `Close` copes with.
    int result = avformat_open_input(&context, nullptr, nullptr, &options);
    av_dict_free(&options);
    if (result >= 0)
        result = avformat_find_stream_info(context, nullptr);
    if (result >= 0)
        return;
    // A constructor that throws runs no destructor, so this must be done by hand.
    Close();
    throw MediaError("no media file that can be read", result);
}

void MediaFile::Close()
{
    // The context goes first, as it still uses `io`. The buffer is freed through `io`, which knows
    // the present one, and `avio_context_free` doesn't do it.
    avformat_close_input(&context);
    if (io)
        av_freep(&io->buffer);
    avio_context_free(&io);
}

int MediaFile::ReadBytes(void* self, std::uint8_t* to, int wanted)
{
    auto& media = *static_cast<MediaFile*>(self);
    const auto count = static_cast<int>(std::min<std::int64_t>(wanted, media.size - media.at));
    // The end must be told by this code; 0 would not mean it.
    if (count <= 0)
        return AVERROR_EOF;
    if (media.file.is_open()) {
        // An earlier failed read would otherwise make this seek fail as well.
        media.file.clear();
        media.file.seekg(media.at);
        if (!media.file.read(reinterpret_cast<char*>(to), count))
            return AVERROR(EIO);
    } else {
        std::memcpy(to, media.memory.data() + media.at, static_cast<std::size_t>(count));
    }
    media.at += count;
    return count;
}

std::int64_t MediaFile::SeekBytes(void* self, std::int64_t offset, int whence)
{
    auto& media = *static_cast<MediaFile*>(self);
    // The flag may be added to any `whence` and would spoil the comparisons below.
    whence &= ~AVSEEK_FORCE;
    // A question for the size, which must not move `at`.
    if (whence == AVSEEK_SIZE)
        return media.size;
    const std::int64_t base = whence == SEEK_CUR ? media.at : whence == SEEK_END ? media.size : 0;
    // With 1000 bytes, -100 from the end leads to 900. Exactly 1000 is allowed, and the next read
    // then reports the end.
    if (base + offset < 0 || base + offset > media.size)
        return AVERROR(EINVAL);
    return media.at = base + offset;
}

AVStream* MediaFile::Find(AVMediaType type) const
{
    const int index = av_find_best_stream(context, type, -1, -1, nullptr, 0);
    // The stream belongs to the context and is gone once this object closes.
    return index < 0 ? nullptr : context->streams[index];
}

DecoderPtr MediaFile::OpenDecoder(const AVStream& stream, int threads)
{
    const AVCodec* codec = avcodec_find_decoder(stream.codecpar->codec_id);
    if (!codec)
        throw std::runtime_error(std::string("no decoder for ") +
                                 avcodec_get_name(stream.codecpar->codec_id));
    DecoderPtr decoder(avcodec_alloc_context3(codec));
    int result = avcodec_parameters_to_context(decoder.get(), stream.codecpar);
    // The time base and the threads must be set before `avcodec_open2`.
    decoder->pkt_timebase = stream.time_base;
    decoder->thread_count = threads;
    if (result >= 0)
        result = avcodec_open2(decoder.get(), codec, nullptr);
    if (result < 0)
        throw MediaError(std::string("can't decode ") + codec->name, result);
    return decoder;
}

} // namespace engine
