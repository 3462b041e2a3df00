#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

/// A file that FFmpeg's libraries could not read, with their reason.
class MediaError : public std::runtime_error
{
public:
    MediaError(const std::string& what, int code);
};

template <auto Free>
struct FreeAv
{
    template <class T>
    void operator()(T* object) const
    {
        Free(&object);
    }
};
using PacketPtr = std::unique_ptr<AVPacket, FreeAv<av_packet_free>>;
using FramePtr = std::unique_ptr<AVFrame, FreeAv<av_frame_free>>;
using DecoderPtr = std::unique_ptr<AVCodecContext, FreeAv<avcodec_free_context>>;

/// An audio or movie file, in memory or on the disk. Only plain containers are read, and nothing outside
/// the file itself: a downloaded file must not make the app open other files or addresses.
class MediaFile
{
public:
    explicit MediaFile(std::span<const std::uint8_t> bytes); ///< The bytes must outlive this.
    explicit MediaFile(const std::filesystem::path& path);
    ~MediaFile() { Close(); }
    MediaFile(const MediaFile&) = delete;
    MediaFile& operator=(const MediaFile&) = delete;

    AVFormatContext* operator->() const { return context; }
    AVFormatContext* Get() const { return context; }

    /// The stream of that kind which a player would choose, or none.
    AVStream* Find(AVMediaType type) const;
    /// `threads` 0 lets the library choose.
    static DecoderPtr OpenDecoder(const AVStream& stream, int threads = 1);

private:
    void Open();
    void Close();
    static int ReadBytes(void* self, std::uint8_t* to, int size);
    static std::int64_t SeekBytes(void* self, std::int64_t offset, int whence);

    std::span<const std::uint8_t> memory;
    std::ifstream file;
    std::int64_t size = 0;
    std::int64_t at = 0;
    AVIOContext* io = nullptr;
    AVFormatContext* context = nullptr;
};

} // namespace engine
