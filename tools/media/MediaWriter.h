#pragma once

#include "engine/sound/MediaFile.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct SwsContext;

namespace k7n {

/// A named moment of a movie: the player tells it, and loops between "loopstart" and "loopend".
struct MovieCue
{
    std::string name;
    double seconds = 0;
};

/// Writes pictures and sound into a media file in memory.
class MediaWriter
{
public:
    struct Settings
    {
        std::string container = "matroska"; ///< As FFmpeg's libraries call it: "ogg", "flac", ...
        std::string soundCodec;             ///< "libvorbis", "flac", ...; empty: no sound.
        int samplingRate = 48000;
        int width = 0; ///< 0: no pictures.
        int height = 0;
        int framesPerSecond = 30;
        int quality = 26; ///< Of the pictures: higher is smaller and worse.
        std::vector<MovieCue> cues;
    };

    explicit MediaWriter(const Settings& settings);
    ~MediaWriter();
    MediaWriter(const MediaWriter&) = delete;
    MediaWriter& operator=(const MediaWriter&) = delete;

    /// Red, green, blue and an unused byte for each pixel, top row first.
    void AddPicture(std::span<const std::uint8_t> pixels);
    /// Interleaved stereo.
    void AddSound(std::span<const float> samples);
    std::vector<std::uint8_t> Finish();

private:
    struct Track
    {
        AVStream* stream = nullptr;
        std::unique_ptr<AVCodecContext, engine::FreeAv<avcodec_free_context>> encoder;
        engine::FramePtr frame;
        std::int64_t next = 0;
    };

    void OpenTrack(Track& track, const char* codec, auto setUp);
    void AddCues();
    void Encode(Track& track, AVFrame* frame);
    void SendSound(std::span<const float> samples);

    Settings settings;
    AVFormatContext* context = nullptr;
    Track pictures;
    Track sound;
    SwsContext* scaler = nullptr;
    std::vector<float> waiting; ///< Sound that doesn't fill an encoder's frame yet.
};

/// A whole piece of interleaved stereo as an Ogg Vorbis or, without loss, a FLAC file.
std::vector<std::uint8_t> EncodeOgg(std::span<const float> samples, int samplingRate);
std::vector<std::uint8_t> EncodeFlac(std::span<const float> samples, int samplingRate);

} // namespace k7n
